// Every scene of the game, for the game itself and for the tools that play it.
#pragma once

#include "battle/scene.h"
#include "levelcreator/scenes.h"
#include "menu/mission_overlays.h"
#include "menu/scenes.h"
#include "modes/path_preview.h"
#include "modes/scenes.h"
#include "options/scenes.h"
#include "shell/game.h"

// Joins the parts that are handed to each other here: the battle gets its level card and its
// mission overlays through callbacks. The first one holds a reference to `game`, which must
// outlive it.
inline void registerAllScenes(shell::Game& game) {
  battle::registerBattle(game, shell::scene::battle,
                         {.subject = [&game](const auto& order) { return battle::levelCard(game, order); }},
                         [](shell::Game& game, const shell::LevelOrder& order) {
                           battle::BattlePlan plan = battle::planLevel(game, order);
                           plan.overlays = menu::missionOverlays;
                           return plan;
                         });
  menu::registerScenes(game);
  options::registerScenes(game);
  // One set of paths, shared by the modes and the level creator.
  const auto maps = std::make_shared<modes::MapPaths>(game);
  modes::registerScenes(game, maps);
  levelcreator::registerScenes(game, maps);
}
