// Dragging a weapon from the buy bar onto the field.
//
// The preview hangs above the finger, at the free place nearest to where the finger points: it slides along
// the edges of paths, portals, the reactor, built weapons and controls, and jumps over what the finger has
// crossed.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "battle/geometry.h"
#include "battle/level.h"
#include "engine/display.h"

namespace battle {

class Battle;

// What keeps a weapon's centre away: this preview's radius plus theirs.
inline constexpr float previewRadius = 9, placedRadius = 14;
inline constexpr float pathRadius = 6, portalRadius = 16, reactorRadius = 18;

class Placement {
 public:
  explicit Placement(Battle& battle);
  ~Placement();

  // Every touch on a button of the buy bar comes here.
  bool buttonlistener(int type, const engine::TouchEvent& event);
  bool isDragging() const { return drag_ != nullptr; }
  void frame();   // in every frame
  void cancel();  // the reactor is lost: the preview goes, nothing is built

  // Nothing is built under a control: it would hide the weapon and keep every tap from it.
  void keepClear(const engine::Ref<engine::Node>& control);
  bool isFree(Point inField) const;  // for a weapon's centre

 private:
  struct Drag;
  float stopLine() const;  // on the screen; nothing is built below it
  Point keepInSight(Point place) const;
  std::optional<Point> placeFor(Point finger) const;
  bool hasRoom(Point place) const;  // among all that was there when the battle began
  bool isBuiltUp(Point place) const;
  void findRoom();
  std::optional<Point> nearestFree(Point goal) const;
  Point approach(Point goal, Point place) const;
  void showWeapon(int type, Point finger);
  void moveNewWeapon(Point finger);
  void release(bool isInterrupted);  // which builds nothing
  void build(const Drag& drag);

  Battle& battle_;
  // A straight piece of what lies on the field; its ends are round.
  struct Obstacle {
    Point from, to;
    float radius;
  };
  std::vector<Obstacle> obstacles_;
  std::vector<engine::Bounds> controls_;      // in the field
  std::optional<std::vector<Point>> places_;  // that have room, in narrow rows; none until the first frame
  std::unique_ptr<Drag> drag_;
  shell::ButtonLock::Hold lock_;  // from the press until shortly after the release
  engine::Ref<engine::Image> stopline_;
  engine::Ref<engine::Text> stoplinetext_;
};

}  // namespace battle
