// Every scene of the game, for the game itself and for the tools that play it.
#pragma once

#include "menu/scenes.h"
#include "shell/game.h"

inline void registerAllScenes(shell::Game& game) { menu::registerScenes(game); }
