// The battle of a level that a player has built: today's, with other data and other ways out.
#pragma once

#include "battle/plan.h"

namespace levelcreator {

// What the draft holds is played, whole or one wave of it.
void playLevel(shell::Game& game);
void playShownWave(shell::Game& game);

battle::BattlePlan planOwnLevel(shell::Game& game, const shell::LevelOrder& order);
shell::CardSubject ownLevelCard(const shell::Game& game);

// How the kinds of a sheet walk and die, and what they are called.
std::vector<engine::Sequence> enemySequences(int sheet);
std::string enemyTitle(int sheet, int kind);

}  // namespace levelcreator
