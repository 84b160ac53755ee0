// Rings, score and nanites of a battle. Everything that earns or spends goes through here; who shows a
// balance is told.
#pragma once

#include <algorithm>
#include <functional>

#include "shell/game.h"

namespace battle {

class Purse {
 public:
  explicit Purse(shell::Game& game) : game_(game) {}
  std::function<void()> onChange;

  // A new battle. A score that nobody has raised yet must not count again.
  void begin(int money) {
    game_.sceneState.money = money;
    game_.sceneState.levelscore = game_.record.actualLevelScore = 0;
  }

  int money() const { return game_.sceneState.money; }
  int score() const { return game_.sceneState.levelscore; }
  int nanites() const { return game_.nanites(); }

  void addMoney(int rings) {
    game_.sceneState.money = std::max(0, money() + rings);
    changed();
  }
  void addReward(int rings, int points) {
    game_.sceneState.levelscore += points;
    game_.record.actualLevelScore = std::max(0, score());
    addMoney(rings);
  }
  // Never below 0; the record follows.
  void addNanites(int count) {
    game_.setNanites(std::max(0, nanites() + count));
    changed();
  }

 private:
  void changed() {
    if (onChange) onChange();
  }
  shell::Game& game_;
};

}  // namespace battle
