/*
 * Turns a touch into one chosen weapon or enemy and moves the top strip, the bottom panels and the
 * marker to match. The touch listeners, and pick for the bare field, lead to a show method, which
 * clears the old choice with deselect, stores the new one, then fills and slides the parts; close
 * takes them away again. The other methods read weapon_ and enemy_, so these are set before
 * refresh runs.
 */
#include "battle/status_windows.h"

#include <algorithm>

#include "battle/status_panels.h"
#include "shell/sound.h"

namespace battle {

// A distance on the field: showNearest converts the touch before it measures.
constexpr float fingerReach = 22;

StatusWindows::StatusWindows(Battle& battle, Parts parts)
    : battle_(battle),
      topinfobg_(std::move(parts.names)),
      statuswindow_weapon_(std::move(parts.weapon)),
      statuswindow_enemy_(std::move(parts.enemy)),
      enemyselector_(std::make_unique<Selector>(battle)) {}

// Stands here because unique_ptr can delete the parts only where their classes are complete; the
// header merely declares them.
StatusWindows::~StatusWindows() = default;

bool StatusWindows::press(const engine::TouchEvent& event) {
  if (event.phase != engine::TouchPhase::began || !battle_.isOpen()) return false;
  battle_.touched();
  return true;
}

const char* StatusWindows::weaponSound() const {
  return battle_.rules.older.weapon.isPlainlyHeard ? "click" : "selectPlacedWeapon";
}

bool StatusWindows::statuslistener(Weapon& weapon, const engine::TouchEvent& event) {
  if (!press(event)) return true;
  battle_.game.sounds->effect(weaponSound());
  show(weapon);
  return true;
}

// Enemies are quick, so they take touches on more than their picture, but not from a weapon beside the road.
bool StatusWindows::statuslistener2(Enemy& enemy, const engine::TouchEvent& event) {
  if (!press(event)) return true;
  const Point place = {event.x, event.y};
  // Only something strictly nearer than the touched enemy is taken instead. Touched 15 from its
  // position, the enemy loses to a weapon 10 away and wins over one 18 away.
  if (showNearest(place, getDistance(battle_.field->toField(place), enemy.position))) return true;
  battle_.game.sounds->effect("click");
  show(enemy);
  return true;
}

void StatusWindows::gone(const Weapon& weapon) {
  if (weapon_.get() == &weapon) close();
}

void StatusWindows::bombed() {
  if (enemy_) close();
}

bool StatusWindows::pick(Point onScreen) {
  const bool isOpen = weapon_.isSet() || enemy_.isSet();
  return !isOpen && showNearest(onScreen, fingerReach);  // else it closes the window
}

// A finger is wider than a weapon or an enemy: it means the nearest one.
bool StatusWindows::showNearest(Point onScreen, float reach) {
  const Point place = battle_.field->toField(onScreen);
  float nearest = std::min(reach, fingerReach);
  Ref<Weapon> weapon;
  Ref<Enemy> enemy;
  for (const Ref<Weapon>& other : battle_.weapons->all()) {
    if (!other || getDistance(place, other->position) >= nearest) continue;
    nearest = getDistance(place, other->position);
    weapon = other;
  }
  battle_.enemies->near(place, nearest - Enemy::radius, [&](Enemy& other) {
    if (getDistance(place, other.position) >= nearest) return;
    nearest = getDistance(place, other.position);
    enemy = Ref<Enemy>(&other);
  });
  // Both can be set. An enemy was accepted only if it beat the nearest weapon, so it is asked
  // first; at equal distance the weapon stays.
  if (enemy) {
    battle_.game.sounds->effect("click");
    show(*enemy);
  } else if (weapon) {
    battle_.game.sounds->effect(weaponSound());
    show(*weapon);
  }
  return enemy || weapon;
}

void StatusWindows::makeRoom(bool isOpen) {
  battle_.buyBar->slide(isOpen);
  battle_.waveBar->slide(isOpen);
}

void StatusWindows::deselect() {
  if (weapon_) weapon_->rangeCircle->visible = false;
  weapon_ = nullptr;
  enemy_ = nullptr;
  enemyselector_->hide();
}

void StatusWindows::show(Weapon& weapon) {
  // Kept before deselect clears it. With the rule on, both refs can be set, and frame goes on
  // following the enemy beside the shown weapon.
  const Ref<Enemy> marked = battle_.rules.older.markerStays ? enemy_ : nullptr;
  deselect();
  enemy_ = marked;
  weapon_ = Ref<Weapon>(&weapon);
  weapon.rangeCircle->visible = true;
  weapon.rangeCircle->toBack();  // under the bars of weapons that are worked on
  topinfobg_->show(weapon);
  refresh();
  makeRoom(true);
  statuswindow_weapon_->slide(true);
  statuswindow_enemy_->slide(false);
}

void StatusWindows::show(Enemy& enemy) {
  deselect();
  enemy_ = Ref<Enemy>(&enemy);
  topinfobg_->show(enemy);
  enemyselector_->follow(enemy);
  refresh();
  makeRoom(true);
  statuswindow_weapon_->slide(false);
  statuswindow_enemy_->slide(true);
}

void StatusWindows::close() {
  // isSet still holds for an enemy that no longer exists, while a plain test is false. With the
  // plain test, frame could not close the window of such an enemy.
  if (!weapon_.isSet() && !enemy_.isSet()) return;
  deselect();
  topinfobg_->close();
  makeRoom(false);
  statuswindow_weapon_->slide(false);
  statuswindow_enemy_->slide(false);
}

void StatusWindows::refresh() {
  if (weapon_) {
    topinfobg_->name(*weapon_);
    statuswindow_weapon_->refresh(*weapon_);
  }
  statuswindow_enemy_->refresh();
}

void StatusWindows::frame() {
  topinfobg_->makeRoom();
  if (weapon_ && !weapon_->isActive()) statuswindow_weapon_->showProgress(*weapon_);
  if (!enemy_.isSet()) return;
  if (!enemy_ || !enemy_->isVisible) {
    close();
  } else {
    topinfobg_->showLife(*enemy_);
    enemyselector_->follow(*enemy_);
  }
}

}  // namespace battle
