// The one reader of wave files, the game's own and downloaded ones.
//
// A wave is an object of lists with one entry for each enemy; one number in place of a list stands for all of
// them. See infofiles/README.md.
#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>

#include "campaign/wave.h"

namespace campaign {

// Reads the waves of one level. Throws std::runtime_error that names `place` and the wave and list at fault.
// `random` draws the colours that a file leaves to chance ("any").
Waves readWaves(const nlohmann::json& level, const std::string& place, const Random& random = {});

// Reads a downloaded "creeps.json", whose list holds one level. Throws like `readWaves`.
// Read it once when the battle is set up: the file may change or go while it is played.
Waves readCreatorWaves(const std::string& text);

}  // namespace campaign
