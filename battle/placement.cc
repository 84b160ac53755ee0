/*
 * Turns touches on the buy bar into a preview on the field and, at the release, into a weapon.
 * buttonlistener() opens a Drag and then only notes where the finger is; frame() moves the
 * pictures, and build() asks for the place once more. Room is judged in two parts: hasRoom()
 * covers roads, portals, the reactor and controls and is sampled once into `places_`, while
 * isBuiltUp() looks at the weapons anew each time. Controls therefore have to be announced through
 * keepClear() before the first frame(), since the sample is not taken again.
 */
#include "battle/placement.h"

#include <algorithm>
#include <limits>

#include "battle/battle.h"
#include "shell/fit.h"
#include "shell/sound.h"

namespace battle {

using engine::TouchPhase;

namespace {

constexpr float steadyFinger = 8;   // a tap that strays no farther is no drag
constexpr float controlGap = 5;     // from a control to a weapon's centre: most of the weapon takes taps
constexpr double reopenDelay = 20;  // ms until the buttons work again

}  // namespace

// One drag. The platform shows where the weapon would stand.
struct Placement::Drag {
  int touch;  // id of the finger; others do not disturb it
  int type, costs;
  bool hasMoved = false;
  Point start, finger;  // in the field
  Ref<engine::Sprite> sprite;
  Ref<engine::Image> fingerCircle, platform, rangeCircle, moneycircle;

  // The picture is itself the flag: showWeapon() sets it, and frame() clears it once the purse
  // holds the price.
  bool isTooExpensive() const { return moneycircle->visible; }
  // Whoever drops the Drag clears the field with it, so cancel() and release() need no tidying of
  // these pictures.
  ~Drag() {
    for (const auto& part : Pictures{sprite, fingerCircle, platform, rangeCircle, moneycircle}) {
      part->remove();
    }
  }
};

Placement::Placement(Battle& battle) : battle_(battle) {
  for (const Path& path : battle.level.paths) {
    // A portal is a piece of no length, its two ends being one point. A path of three points thus
    // gives three obstacles: the portal and two pieces of road.
    obstacles_.push_back({path.front(), path.front(), portalRadius});
    for (size_t i = 1; i < path.size(); ++i) obstacles_.push_back({path[i - 1], path[i], pathRadius});
  }
  obstacles_.push_back({battle.field->reactor(), battle.field->reactor(), reactorRadius});

  const shell::Game& game = battle.game;
  stopline_ = battle.gui->image("images/ordvane/stopline.png", 512, 8);
  stopline_->moveTo(160, stopLine());
  stoplinetext_ = battle.gui->text(game.text("battle.stopline"), {.size = 10});
  shell::fitLine(stoplinetext_, game.width() - 12);
  stoplinetext_->moveTo(160, stopLine() - 3);
  stoplinetext_->anchorY = 1;
  for (const auto& part : Pictures{stopline_, stoplinetext_}) {
    part->fill = game.theme.GC_wavetimerbar_clickable;
    part->alpha = 0.3f;
    part->blend = battle.glow();
    part->visible = false;
  }
  // After the loop, which has given both parts 0.3.
  stoplinetext_->alpha = 0.8f;  // to be read
}

Placement::~Placement() = default;

float Placement::stopLine() const {
  const shell::Game& game = battle_.game;
  return game.safeBottom() - battle_.rules.older.stopLine;
}

// Sides and top only. A finger below the stop line is left there, so that placeFor() can tell that
// it has left the field.
Point Placement::keepInSight(Point place) const {
  const shell::Game& game = battle_.game;
  const float top = battle_.field->toField({0, Hud::barBottom(game)}).y;
  return {std::clamp(place.x, game.left() + previewRadius, game.right() - previewRadius),
          std::max(place.y, top + previewRadius)};
}

// Free places.

void Placement::keepClear(const Ref<engine::Node>& control) {
  // The box is copied as numbers, so the control must already stand where it will stay.
  const engine::Bounds onScreen = control->stageBounds();
  const Point from = battle_.field->toField({onScreen.left, onScreen.top}),
              to = battle_.field->toField({onScreen.right, onScreen.bottom});
  controls_.push_back({from.x, from.y, to.x, to.y});
}

bool Placement::hasRoom(Point place) const {
  const auto isNear = [place](const engine::Bounds& box) {
    // Clamping gives the point of the box that is nearest to the place, or the place itself when
    // it lies inside. Beside a box that ends at x = 150, a place at 153 is 3 away and too near.
    const Point nearest = {std::clamp(place.x, box.left, box.right),
                           std::clamp(place.y, box.top, box.bottom)};
    return isWithin(place, nearest, controlGap);
  };
  const auto isOn = [place](const Obstacle& obstacle) {
    return touchesLine(obstacle.from, obstacle.to, place, obstacle.radius + previewRadius);
  };
  // A place is in sight when clamping does not move it.
  return keepInSight(place) == place && battle_.field->toScreen(place).y <= stopLine() &&
         std::ranges::none_of(obstacles_, isOn) && std::ranges::none_of(controls_, isNear);
}

bool Placement::isBuiltUp(Point place) const {
  // Centres must lie 14 + 9 = 23 apart. The list can hold empty entries.
  return std::ranges::any_of(battle_.weapons->all(), [place](const Ref<Weapon>& weapon) {
    return weapon && isWithin(place, weapon->position, placedRadius + previewRadius);
  });
}

bool Placement::isFree(Point place) const { return hasRoom(place) && !isBuiltUp(place); }

// Once for the whole battle: a drag asks in every frame, also where nothing is free.
void Placement::findRoom() {
  // Coarse, because every point is tested against all obstacles: 320 by 400 units already make
  // about 32,000 points. approach() makes up for the gaps.
  constexpr float step = 2;
  const shell::Game& game = battle_.game;
  const Point end = battle_.field->toField({game.right(), stopLine()});
  // Set before the search, so that a field without room leaves an empty list and is not searched
  // again in each frame.
  places_.emplace();
  for (float y = battle_.field->toField({0, Hud::barBottom(game)}).y; y <= end.y; y += step) {
    for (float x = game.left(); x <= end.x; x += step) {
      if (hasRoom({x, y})) places_->push_back({x, y});
    }
  }
}

std::optional<Point> Placement::nearestFree(Point goal) const {
  if (isFree(goal)) return goal;
  std::optional<Point> nearest;
  float distance = std::numeric_limits<float>::max();
  // Needs findRoom() to have run; the first frame() sees to that.
  for (const Point place : *places_) {
    const Point way = place - goal;
    const float square = way.x * way.x + way.y * way.y;
    // The cheap comparison comes first and spares farther places the walk through all weapons.
    if (square >= distance || isBuiltUp(place)) continue;
    distance = square;
    nearest = place;
  }
  return nearest ? std::optional(approach(goal, *nearest)) : std::nullopt;
}

// From a free place as near to the goal as small steps lead.
Point Placement::approach(Point goal, Point place) const {
  // Steps of 1, 0.5, 0.25, 0.125 and 0.0625. A move must be free and strictly nearer, so the
  // result is as free as the start and the search comes to an end.
  for (float step = 1; step > 0.05f; step /= 2) {
    for (float angle = 0; angle < 360; angle += 45) {
      const Point next = pointAhead(place, angle, step);
      if (getDistance(next, goal) >= getDistance(place, goal) || !isFree(next)) continue;
      place = next;
      // The loop adds 45 before the next test, which makes this 0.
      angle = -45;  // all directions again
    }
  }
  return place;
}

// The drag.

bool Placement::buttonlistener(int type, const engine::TouchEvent& event) {
  engine::Stage& stage = *battle_.game.engine.stage;
  // The offset is taken off on the screen, before the conversion: with 62, a touch at y = 300
  // points to 238.
  const Point finger =
      keepInSight(battle_.field->toField({event.x, event.y - battle_.rules.older.fingerOffset}));
  if (event.phase == TouchPhase::began) {
    if (!battle_.isOpen() || drag_) return true;
    lock_ = battle_.game.lock.hold();
    stage.setFocus(event.target, event.id);
    battle_.touched();
    battle_.hand->hide();
    showWeapon(type, finger);
    // Only now, as showWeapon() creates the Drag.
    drag_->touch = event.id;
  } else if (drag_ && drag_->touch != event.id) {
    return true;
  } else if (event.phase == TouchPhase::moved) {
    if (drag_) moveNewWeapon(finger);
  } else {
    // Also when cancel() has already taken the drag away, for the finger still has the focus then.
    stage.setFocus({}, event.id);
    if (drag_) release(event.phase == TouchPhase::cancelled);
  }
  return true;
}

void Placement::showWeapon(int type, Point finger) {
  const campaign::WeaponInfo& info = battle_.data.weaponInfo.weapon(type);
  const float range = static_cast<float>(info.level(1).visibilityRange);
  const auto& marks = battle_.field->layer(Layer::marks);
  drag_ = std::make_unique<Drag>();
  Drag& drag = *drag_;
  drag.type = type;
  drag.costs = info.costs;

  drag.fingerCircle = marks->image("images/weaponcircle.png", 24, 24);
  drag.fingerCircle->alpha = 0.2f;
  drag.platform = drawPlatform(battle_, marks, type);
  drag.rangeCircle = drawRange(battle_, marks, range);
  drag.moneycircle = marks->image("images/moneycircle.png", 256, 256);
  drag.moneycircle->setScale(drag.rangeCircle->xScale);
  drag.fingerCircle->blend = drag.moneycircle->blend = battle_.glow();
  drag.moneycircle->visible = battle_.purse.money() < drag.costs;
  drag.sprite = drawWeapon(battle_, marks, type);

  drag.start = drag.finger = finger;
  stopline_->visible = stoplinetext_->visible = battle_.rules.older.showsStopLine;
  // Puts the parts in place at once, and fills `places_` if no frame has done so yet.
  frame();
}

void Placement::moveNewWeapon(Point finger) {
  // Stays true once set: a finger that goes far out and comes back has still dragged.
  drag_->hasMoved |= getDistance(drag_->start, finger) > steadyFinger;
  drag_->finger = finger;
}

void Placement::frame() {
  // Before the question for a drag, so that the search falls into the first frame and not into the
  // first press.
  if (!places_) findRoom();
  if (!drag_) return;
  Drag& drag = *drag_;
  if (battle_.purse.money() >= drag.costs) drag.moneycircle->visible = false;
  drag.rangeCircle->visible = !drag.isTooExpensive();
  drag.fingerCircle->moveTo(drag.finger.x, drag.finger.y);
  // Without a free place the preview follows the finger, though a release there builds nothing.
  const Point place = placeFor(drag.finger).value_or(drag.finger);
  for (const auto& part : Pictures{drag.platform, drag.rangeCircle, drag.moneycircle, drag.sprite}) {
    part->moveTo(place.x, place.y);
  }
}

// None when the finger has left the field again.
std::optional<Point> Placement::placeFor(Point finger) const {
  return battle_.field->toScreen(finger).y <= stopLine() ? nearestFree(finger) : std::nullopt;
}

void Placement::release(bool isInterrupted) {
  // Taken out first: isDragging() is false while the weapon is built, and the pictures go when
  // this function ends.
  const auto drag = std::move(drag_);
  stopline_->visible = stoplinetext_->visible = false;
  battle_.time->after(reopenDelay, [this] { lock_ = nullptr; });
  if (!isInterrupted) build(*drag);
  battle_.hand->remind();
}

void Placement::build(const Drag& drag) {
  if (!drag.hasMoved) return;
  if (drag.isTooExpensive()) {
    battle_.game.sounds->answer("notenoughrings");
  } else if (const auto place = placeFor(drag.finger)) {
    battle_.weapons->placeWeaponOnScreen(drag.type, *place);
  }
}

void Placement::cancel() {
  drag_.reset();
  lock_ = nullptr;
}

}  // namespace battle
