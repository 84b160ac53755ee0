// Older editions of the game's screens. Nothing in the game leads to them.
#pragma once

#include "shell/game.h"

namespace dormant {

void registerScenes(shell::Game& game);

}  // namespace dormant
