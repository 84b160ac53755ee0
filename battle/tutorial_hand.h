// A hand shows what is new in three early levels.
#pragma once

#include "engine/display.h"

namespace battle {

class Battle;

class TutorialHand {
 public:
  explicit TutorialHand(Battle& battle) : battle_(battle) { show(); }
  // It goes with the first touch of the buy bar.
  void hide();
  // It comes back when that has built nothing in the level that teaches how to build.
  void remind();
  // Where the weapon that it drags lies at the end of its way, on the screen.
  engine::Point goal() const { return end() + engine::Point{0, weaponAbove}; }

 private:
  static constexpr float weaponAbove = -90;
  void show();
  void drag();
  engine::Point end() const;

  Battle& battle_;
  engine::Ref<engine::Group> tutfinger_, draggedWeapon_;
};

}  // namespace battle
