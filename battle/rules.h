// What one kind of battle does differently from another. The defaults are a campaign battle in Sol.
#pragma once

#include <array>
#include <optional>

#include "battle/older_rules.h"
#include "campaign/wave.h"
#include "campaign/weapons.h"
#include "shell/game.h"

namespace battle {

struct Rules {
  // Waves.
  bool easierByDifficulty = true;   // enemies are slower and weaker below "hard"
  std::optional<int> scorePerKill;  // else what the wave says

  // Weapons.
  std::array<int, campaign::weaponTypes> firstLevels = {1, 1, 1, 1, 1, 1, 1};  // at which each type is built
  bool weakLasers = false;  // below level 7 a laser does 0.8 of its damage

  // Special weapons: bomb, black hole, drone.
  std::array<bool, 3> specialWeapons = {true, false, false};
  int bombStrength = 50;  // hit points taken at each of its checks
  struct {
    double cooldown = 120000, growthDelay = 360, growthTime = 1100;  // ms
    int checks = 14;                                                 // every 100 ms
  } bomb;
  bool blackHoleComplains = true;  // when nanites are short, as the others do

  // Controls.
  bool tacticBox = false, helpButton = true;
  bool bonusButton = false;                 // changes the weapon in the fifth slot
  int bonusPrice = 1;                       // nanites for that
  std::array<int, 2> bonusNeeded = {1, 2};  // of them, for one tap and for two
  enum class Finger { none, dragAWeapon, bonusButton, tacticBox } finger = Finger::none;

  OlderRules older;
};

// Today's battles. `level` is the one that is played, `position` the record's current place in the campaign:
// the bomb's strength and, for the campaign, the special weapons follow that.
Rules rulesFor(shell::Mode mode, const shell::LevelIdentity& level, const shell::LevelIdentity& position,
               int weaponsallowed);

// Below "hard" enemies are slower and have fewer hit points.
void applyDifficulty(campaign::WaveEnemy& enemy, int difficulty);

}  // namespace battle
