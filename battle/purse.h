// Rings, score and nanites of a battle. Everything that earns or spends goes through here; who shows a
// balance is told.
#pragma once

#include <functional>

#include "shell/game.h"

namespace battle {

class Purse {
 public:
  explicit Purse(shell::Game& game) : game_(game) {}
  std::function<void()> onChange;

  // A new battle. A score that nobody has raised yet must not count again.
  void begin(int money) {
    money_ = money;
    score_ = game_.record.actualLevelScore = 0;
  }

  int money() const { return money_; }
  int score() const { return score_; }
  int nanites() const { return game_.nanites() - reserved_; }  // that can be spent

  void addMoney(int rings) {
    money_ = progress::balanceAfter(money_, rings);
    changed();
  }
  void addReward(int rings, int points) {
    score_ = game_.record.actualLevelScore = progress::balanceAfter(score_, points);
    addMoney(rings);
  }
  // Never below 0; the record follows.
  void addNanites(int count) {
    game_.setNanites(progress::balanceAfter(game_.nanites(), count));
    changed();
  }
  // For something that the player may still take back. They stay the player's until it is launched.
  void reserveNanites(int count) {
    reserved_ = count;
    changed();
  }

 private:
  void changed() {
    if (onChange) onChange();
  }
  shell::Game& game_;
  int money_ = 0, score_ = 0, reserved_ = 0;
};

}  // namespace battle
