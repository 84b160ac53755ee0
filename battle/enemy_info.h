// How enemies are called and how they move on their sheets.
#pragma once

#include <string>
#include <vector>

#include "engine/display.h"
#include "shell/game.h"

namespace battle {

// Kinds 1 to 32; "Creep" where a world has no name for one.
std::string enemyName(const shell::LevelIdentity& world, int kind);

// "enemy1" to "enemy16" (every boss) walk, "enemy1 Death" ... die.
const std::vector<engine::Sequence>& getEnemySequenceData();
std::string enemySequence(int kind);

}  // namespace battle
