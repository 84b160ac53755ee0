#pragma once

#include "engine/display.h"
#include "shell/game.h"

namespace menu {

// What the player has reached at a colony.
struct ColonyState {
  shell::LevelIdentity colony;
  bool mastered = false;
  progress::WonTable::Wins wins = {};
};
ColonyState colonyState(shell::Game& game, const progress::WonTable& won, const shell::LevelIdentity& colony);

// A colony as on the campaign map: its number, lit when it has been won, and one light for each difficulty.
engine::Ref<engine::Group> addColonyPlate(shell::Game& game, const engine::Ref<engine::Group>& parent,
                                          const ColonyState& state);

}  // namespace menu
