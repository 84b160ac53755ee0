// Four older editions of the battle and a menu that plays one behind its buttons: today's battle, with other
// values and a few other parts.
#pragma once

#include "shell/game.h"

namespace dormant {

void registerBattles(shell::Game& game);

}  // namespace dormant
