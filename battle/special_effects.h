// What happens on the field once a special weapon has been launched: its flight, its strike and its traces.
#pragma once

#include <vector>

#include "battle/geometry.h"
#include "engine/display.h"
#include "engine/timeline.h"

namespace battle {

using engine::Ref;

class Battle;

class SpecialEffects {
 public:
  explicit SpecialEffects(Battle& battle) : battle_(battle) {}

  // Places are in the field.
  void launchBomb(Point target);
  void launchBlackHole(Point target);
  void launchDrone(Point target);
  void stop();

 private:
  // Two rings that turn round the target until something arrives there, and a disc.
  struct Markers {
    Ref<engine::Image> outer, inner;
    Ref<engine::Shape> reach;
    void remove() const {
      outer->remove();
      inner->remove();
      reach->remove();
    }
  };
  Markers mark(Point target, float reach, engine::Color color);
  void add(const Ref<engine::Node>& flying);
  void turn(const Ref<engine::Image>& marker, float angle, double ms);
  Ref<engine::Group> drop(const char* file, engine::Size size, float& startX, Point target, double ms,
                          const Markers& markers, engine::Callback arrived);

  void explodeBomb(Point place);
  void flashUp(Point place);
  void flash(Point place);
  void spread(Point place);
  void checkbombradiusenemyhit(Point place, double age);
  void explode_sw2_Bomb(Point place);
  void checkBlackHoleEnemyHit(Point place, int check);
  void closeBlackHole();
  void destroyEnemyAfterBombHit(class Enemy& enemy);

  void pulse(bool grows);
  void explode_sw3_Bomb(Point place);
  void leave();

  Battle& battle_;
  float bombX_ = 0, blackHoleX_ = 0;  // where the last one landed, the next one starts
  Ref<engine::Timer> enemybombhittimer_, sw2_blackholetimer_, boostTimer_;
  Ref<engine::Image> SW2_blackholecircle_;
  Ref<engine::Emitter> SW2_blackholeparticle_, theringeffect_, SW3_blackholeparticle_;
  Ref<engine::Group> SW3_bomb_;              // the drone
  std::vector<Ref<engine::Node>> inFlight_;  // with the markers of their targets; old ones may have ended
};

}  // namespace battle
