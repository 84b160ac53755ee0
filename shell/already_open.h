#pragma once

#include "engine/engine.h"

namespace shell {

// Another running game has the player's saves. This stands in place of a second one: it says so and ends with
// the answer.
void sayAlreadyOpen(engine::Engine& engine);

}  // namespace shell
