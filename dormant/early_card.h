// An early card of a level: its number in Roman numerals, and always the same words.
#pragma once

#include <string>

#include "shell/scene.h"

namespace dormant {

// "I" to "XX"; for every other number "I".
std::string createromannumber(double number);

class EarlyCard : public shell::GameScene {
 public:
  explicit EarlyCard(shell::Game& game) : GameScene(game, "_original_textscreen", "") {}

 protected:
  void build() override;
  void opened() override;
  void closed() override;
};

}  // namespace dormant
