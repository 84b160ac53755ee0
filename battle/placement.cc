#include "battle/placement.h"

#include <algorithm>

#include "battle/battle.h"
#include "shell/fit.h"
#include "shell/sound.h"

namespace battle {

using engine::TouchPhase;

namespace {

constexpr float fingerOffset = 62;  // from the finger up to the preview, on the screen
constexpr float longestLag = 48;    // of the platform behind the finger, on either axis
constexpr float steadyFinger = 8;   // a tap that strays no farther is no drag
constexpr double reopenDelay = 20;  // ms until the buttons work again
constexpr double stepTime = 1.0 / 60;
constexpr unsigned short obstacle = 1, preview = 2;  // collision categories

engine::BodyOptions obstacleAt(Point place) {
  return {
      .friction = 0.2f, .bounce = 0.1f, .x = place.x, .y = place.y, .category = obstacle, .mask = preview};
}

}  // namespace

// One drag. The platform shows where the weapon would stand.
struct Placement::Drag {
  int touch;  // id of the finger; others do not disturb it
  int type, costs;
  bool hasMoved = false;
  int fingerOverlapCount = 0;  // obstacles under the finger's circle
  Point start, finger;         // in the field
  Ref<engine::Body> weaponColCircle, objectsColCircle;
  Ref<engine::TouchJoint> touchJoint;
  Ref<engine::Sprite> sprite;
  Ref<engine::Image> fingerCircle, platform, rangeCircle, moneycircle;

  bool isTooExpensive() const { return moneycircle->visible; }
  ~Drag() {
    touchJoint->remove();
    weaponColCircle->remove();
    objectsColCircle->remove();
    for (const auto& part : Pictures{sprite, fingerCircle, platform, rangeCircle, moneycircle}) {
      part->remove();
    }
  }
};

Placement::Placement(Battle& battle) : battle_(battle), world_(engine::makePhysicsWorld()) {
  for (const Path& path : battle.level.paths) blockPath(path);
  world_->circle(reactorRadius, obstacleAt(battle.field->reactor()));
  blockCorners();
  world_->onContact = [this](const engine::Contact& contact) {
    if (!drag_ || (contact.first != drag_->weaponColCircle && contact.second != drag_->weaponColCircle))
      return;
    drag_->fingerOverlapCount += contact.began ? 1 : -1;
    if (!contact.began) setNewWeaponPosition();
  };

  const shell::Game& game = battle.game;
  stopline_ = battle.gui->image("images/ordvane/stopline.png", 512, 8);
  stopline_->moveTo(160, stopLine());
  stoplinetext_ = battle.gui->text(game.text("battle.stopline"), {.size = 10});
  shell::fitLine(stoplinetext_, game.right() - game.left() - 12);
  stoplinetext_->moveTo(160, stopLine() - 3);
  stoplinetext_->anchorY = 1;
  for (const auto& part : Pictures{stopline_, stoplinetext_}) {
    part->fill = game.theme.GC_wavetimerbar_clickable;
    part->alpha = 0.3f;
    part->blend = battle.glow();
    part->visible = false;
  }
  stoplinetext_->alpha = 0.8f;  // to be read
}

Placement::~Placement() = default;

float Placement::stopLine() const {
  const shell::Game& game = battle_.game;
  return game.bottom() - 80 - (game.hasNotch ? game.bottomInset : 0);
}

Point Placement::keepInSight(Point place) const {
  const shell::Game& game = battle_.game;
  const float top = battle_.field->toField({0, Hud::barBottom(game)}).y;
  return {std::clamp(place.x, game.left() + previewRadius, game.right() - previewRadius),
          std::max(place.y, top + previewRadius)};
}

// Obstacles.

void Placement::blockPath(const Path& path) {
  world_->circle(portalRadius, obstacleAt(path.front()));
  for (size_t i = 1; i < path.size(); ++i) {
    const Point from = path[i - 1], to = path[i];
    engine::BodyOptions stretch = obstacleAt((from + to) * 0.5f);
    stretch.rotation = getAngle(from, to) + 90;
    world_->rectangle(getDistance(from, to), 2 * pathRadius, stretch);
    if (i + 1 < path.size()) world_->circle(pathRadius, obstacleAt(to));
  }
}

// The buttons there would hide a weapon and keep every tap from it.
void Placement::blockCorners() {
  constexpr float button = 32;
  const shell::Game& game = battle_.game;
  for (float x : {game.left() + button / 2, game.right() - button / 2}) {
    const Point place = battle_.field->toField({x, Hud::barBottom(game) + button / 2});
    world_->rectangle(button, button, obstacleAt(place));
  }
}

void Placement::block(const Weapon& weapon) {
  placed_[&weapon] = world_->circle(placedRadius, obstacleAt(weapon.position));
}

void Placement::unblock(const Weapon& weapon) {
  if (auto body = placed_.extract(&weapon)) body.mapped()->remove();
}

// The drag.

bool Placement::buttonlistener(int type, const engine::TouchEvent& event) {
  engine::Stage& stage = *battle_.game.engine.stage;
  const Point finger = keepInSight(battle_.field->toField({event.x, event.y - fingerOffset}));
  if (event.phase == TouchPhase::began) {
    if (!battle_.isOpen() || drag_) return true;
    lock_ = battle_.game.lock.hold();
    stage.setFocus(event.target, event.id);
    battle_.touched();
    battle_.hand->hide();
    showWeapon(type, finger);
    drag_->touch = event.id;
  } else if (drag_ && drag_->touch != event.id) {
    return true;
  } else if (event.phase == TouchPhase::moved) {
    if (drag_) moveNewWeapon(finger);
  } else {
    stage.setFocus({}, event.id);
    if (drag_) release();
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
  drag.platform = drawPlatform(battle_, marks);
  drag.rangeCircle = drawRange(battle_, marks, range);
  drag.moneycircle = marks->image("images/moneycircle.png", 256, 256);
  drag.moneycircle->setScale(drag.rangeCircle->xScale);
  drag.fingerCircle->blend = drag.moneycircle->blend = battle_.glow();
  drag.moneycircle->visible = battle_.purse.money() < drag.costs;
  drag.sprite = drawWeapon(marks, type);

  engine::BodyOptions body{.dynamic = true,
                           .friction = 0.2f,
                           .bounce = 0.1f,
                           .x = finger.x,
                           .y = finger.y,
                           .category = preview,
                           .mask = obstacle};
  drag.objectsColCircle = world_->circle(previewRadius, body);
  body.sensor = body.bullet = true;
  drag.weaponColCircle = world_->circle(previewRadius, body);
  drag.touchJoint = world_->drag(drag.objectsColCircle, finger, 500, 0.2f);
  drag.start = drag.finger = finger;
  stopline_->visible = stoplinetext_->visible = true;
  frame();
}

void Placement::moveNewWeapon(Point finger) {
  drag_->hasMoved |= getDistance(drag_->start, finger) > steadyFinger;
  drag_->finger = finger;
  drag_->weaponColCircle->setPosition(finger);
  drag_->touchJoint->setTarget(finger);
}

// Where the finger's circle is clear of everything the weapon jumps to it.
void Placement::setNewWeaponPosition() {
  if (drag_->fingerOverlapCount == 0) drag_->objectsColCircle->setPosition(drag_->finger);
}

void Placement::frame() {
  if (!drag_) return;
  world_->step(stepTime);
  Drag& drag = *drag_;
  const Point lag = drag.objectsColCircle->position() - drag.finger;
  if (std::abs(lag.x) > longestLag || std::abs(lag.y) > longestLag) setNewWeaponPosition();
  if (battle_.purse.money() >= drag.costs) drag.moneycircle->visible = false;
  drag.rangeCircle->visible = !drag.isTooExpensive();
  drag.fingerCircle->moveTo(drag.finger.x, drag.finger.y);
  const Point place = drag.objectsColCircle->position();
  for (const auto& part : Pictures{drag.platform, drag.rangeCircle, drag.moneycircle, drag.sprite}) {
    part->moveTo(place.x, place.y);
  }
}

void Placement::release() {
  const auto drag = std::move(drag_);
  stopline_->visible = stoplinetext_->visible = false;
  battle_.time->after(reopenDelay, [this] { lock_ = nullptr; });
  build(*drag);
  battle_.hand->remind();
}

void Placement::build(const Drag& drag) {
  if (!drag.hasMoved) return;
  const Point place = drag.objectsColCircle->position();
  if (drag.isTooExpensive()) {
    battle_.game.sounds->voice("notenoughrings");
  } else if (battle_.field->toScreen(place).y <= stopLine()) {
    battle_.weapons->placeWeaponOnScreen(drag.type, place);
  }
}

void Placement::cancel() {
  drag_.reset();
  lock_ = nullptr;
}

}  // namespace battle
