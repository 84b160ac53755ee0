// A battle as tools and tests see and play it. The commands go the way that a player's touches allow.
#pragma once

#include <optional>
#include <vector>

#include "battle/battle.h"

namespace battle {

struct Report {
  int money = 0, score = 0, reactorHealth = 0;  // health that is left
  int wave = 0, waves = 0;                      // started, all
  bool paused = true;
  std::optional<Result> result;

  struct EnemyReport {
    int kind;
    float x, y;  // on the screen, as everything here
    double hitpoints;
    int speed;
    bool attackable;
  };
  std::vector<EnemyReport> enemies;

  struct WeaponReport {
    int index;  // for the commands; stays the same
    int type, level;
    float x, y;
    WeaponState state;
  };
  std::vector<WeaponReport> weapons;  // sold ones are missing
};

class Player {
 public:
  explicit Player(Battle& battle) : battle_(battle) {}

  Report report() const;
  std::vector<Path> paths() const;

  void start();  // the first tap
  // False when it cannot be paid, the place is taken or the buy bar does not offer this type.
  bool place(int type, Point onScreen);
  bool upgrade(int index);
  bool sell(int index);
  bool callNextWave();

 private:
  Weapon* weapon(int index) const;
  Battle& battle_;
};

// The battle that is being shown, null when there is none.
Battle* currentBattle(shell::Game& game);

}  // namespace battle
