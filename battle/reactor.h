// The reactor at the end of the paths: its machine with the health that is left, and its end.
#pragma once

#include <vector>

#include "battle/geometry.h"
#include "engine/display.h"

namespace battle {

using engine::Color;
using engine::Ref;

class Battle;

class Reactor {
 public:
  // Its number stands on the core's light, in front of everybody who arrives and of their flashes.
  Reactor(Battle& battle, Point place, const Ref<engine::Group>& ground, const Ref<engine::Group>& above,
          const Ref<engine::Group>& inFront);

  void frame(double now);     // of the battle's time
  void showHealth(int left);  // 0: no number
  void flash(Color color);
  void openRing();  // that takes everybody along
  void explode();
  void blowUp();
  float ringRadius() const;
  void hideRing() { reactorRingWave_->visible = false; }
  Color fire() const;  // in which it blows up

 private:
  void drawMachine(const Ref<engine::Group>& ground);
  void pulse(bool shrinks);
  void addBlast(const Ref<engine::Group>& ground);
  void smoulder();
  bool isInKepler() const;
  void flicker(const Ref<engine::Image>& glow, bool brightens);

  Battle& battle_;
  const Point place_;
  const Ref<engine::Group> health_;  // the core with the number
  Ref<engine::Group> reactorcircle_;
  std::vector<Ref<engine::Image>> rings_;
  Ref<engine::Text> reactornumber_;
  Ref<engine::Sprite> reactornumbers_;     // in place of the text
  Ref<engine::Emitter> enemyStartEffect_;  // the light behind it
  Ref<engine::Image> reactorflash_, reactorRingWave_;
  Ref<engine::Group> blast_;
};

}  // namespace battle
