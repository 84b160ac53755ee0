// Dragging a weapon from the buy bar onto the field.
//
// The preview hangs above the finger. Paths, portals, the reactor and built weapons are solid: the preview
// slides along their edges and jumps to the finger once that is clear of them.
#pragma once

#include <map>
#include <memory>

#include "battle/geometry.h"
#include "battle/level.h"
#include "engine/display.h"
#include "engine/physics.h"

namespace battle {

class Battle;
class Weapon;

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

  float stopLine() const;  // on the screen; nothing is built below it
  // The nearest place in the field where a weapon is neither behind the top bar nor beside the screen.
  Point keepInSight(Point place) const;

  // A built weapon stands in the way from now on, until it is sold.
  void block(const Weapon& weapon);
  void unblock(const Weapon& weapon);

 private:
  struct Drag;
  void blockCorners();
  void blockPath(const Path& path);
  void showWeapon(int type, Point finger);
  void moveNewWeapon(Point finger);
  void setNewWeaponPosition();
  void release();
  void build(const Drag& drag);

  Battle& battle_;
  std::unique_ptr<engine::PhysicsWorld> world_;
  std::map<const Weapon*, engine::Ref<engine::Body>> placed_;
  std::unique_ptr<Drag> drag_;
  shell::ButtonLock::Hold lock_;  // from the press until shortly after the release
  engine::Ref<engine::Image> stopline_;
  engine::Ref<engine::Text> stoplinetext_;
};

}  // namespace battle
