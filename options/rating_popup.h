// Five stars: few lead to a feedback mail, many to the store page.
#pragma once

#include "shell/game.h"

namespace options {

class StarPopup : public shell::RatingPopup {
 public:
  explicit StarPopup(shell::Game& game) : game_(game) {}
  void showratingpopup(const engine::Ref<engine::Group>& parent) override;
  void closeratingpopup() override;

 private:
  static constexpr int stars = 5;
  engine::Ref<engine::Shape> addPanel(engine::Color color, float height);
  void showStars();
  void chosen(int count);
  void offer(bool inStore);

  shell::Game& game_;
  engine::Ref<engine::Group> all_;
  engine::Ref<engine::Text> question_;
  struct Star {
    engine::Ref<engine::Group> all;
    engine::Ref<engine::Node> off, on;
  } stars_[stars];
};

}  // namespace options
