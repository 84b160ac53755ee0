// Above the result of a battle: its points run into the player's total score, and a colony that was won
// lights up as it will stand on the campaign map.
#pragma once

#include <optional>

#include "menu/colony_plate.h"

namespace menu {

class ResultRow {
 public:
  // `before` and `after` the battle; none where no colony was at stake.
  ResultRow(shell::Game& game, const engine::Ref<engine::Group>& parent,
            const engine::Ref<engine::Timeline>& time, float y, const std::optional<ColonyState>& before,
            const std::optional<ColonyState>& after);
  void play();

 private:
  engine::Ref<engine::Text> addNumber(const std::string& label, float x, long number);
  void countUp(const engine::Ref<engine::Text>& text, long from, long to);
  void lightColony();

  shell::Game& game_;
  engine::Ref<engine::Timeline> time_;
  engine::Ref<engine::Group> all_, before_, after_;
  engine::Ref<engine::Text> points_, total_;
};

}  // namespace menu
