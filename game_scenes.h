// Every scene of the game, for the game itself and for the tools that play it.
#pragma once

#include "battle/scene.h"
#include "menu/mission_overlays.h"
#include "menu/scenes.h"
#include "modes/scenes.h"
#include "options/scenes.h"
#include "shell/game.h"

inline void registerAllScenes(shell::Game& game) {
  battle::registerScenes(
      game, [](battle::Battle& battle) { return std::make_unique<menu::MissionOverlays>(battle); });
  menu::registerScenes(game);
  options::registerScenes(game);
  modes::registerScenes(game);
}
