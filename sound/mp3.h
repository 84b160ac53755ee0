// Recordings as MP3, which keep their exact length.
#pragma once

#include <vector>

#include "sound/wave.h"

namespace sound {

// What a loop is encoded between: each of its ends leads into the other one, so that no seam can be heard.
std::vector<unsigned char> encodeMp3(const Wave& wave, bool loops);

}  // namespace sound
