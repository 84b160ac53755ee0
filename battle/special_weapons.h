// Bomb, black hole and drone: bought with nanites one use at a time, aimed with a tap.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>

#include "battle/geometry.h"
#include "engine/display.h"

namespace battle {

using engine::Ref;

class Battle;
class SpecialEffects;

class SpecialWeapons {
 public:
  explicit SpecialWeapons(Battle& battle);
  ~SpecialWeapons();

  enum Kind { bomb, blackHole, drone };
  enum class State { ready, armed, launched };  // `launched` lasts until it has recharged

  State state(Kind kind) const;
  // What a tap on the panel does: arms, or cancels and pays back.
  void press(Kind kind);
  // What the tap on the target does, with a place on the screen.
  void launch(Point target);

  void refresh();  // after every change of the nanites
  void frame(double ms);
  void toFront();  // the panels stay above an armed weapon's touch area
  void stop();     // the reactor is lost: effects end, the panels leave

 private:
  struct Panel;
  void addPanel(Kind kind);
  void show(Panel& panel);
  double cooldown(const Panel& panel) const;
  void showStatus(Panel& panel, const std::string& status);
  void arm(Panel& panel);
  void disarm();
  void aim(const engine::TouchEvent& event);

  Battle& battle_;
  std::unique_ptr<SpecialEffects> effects_;
  Ref<engine::Image> markerswipe_;  // colours the screen while a weapon is armed
  Ref<engine::Shape> gethitrect_;   // takes the tap on the target
  std::array<std::unique_ptr<Panel>, 3> panels_;
  Panel* armed_ = nullptr;
  std::optional<int> finger_;  // that chooses the target
  bool isStopped_ = false;
};

}  // namespace battle
