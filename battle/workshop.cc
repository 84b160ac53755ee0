// Upgrades, sales and their speed-up. Both take a while, in which the weapon does nothing else.
#include "battle/battle.h"
#include "shell/sound.h"

namespace battle {
namespace {

// Progress grows from 0.01 to 1 by 0.01 a step.
constexpr double startProgress = 0.01;
// From 0.01 to 1 there are 99 steps: an upgrade from level 3 takes 99 * 75 = 7425 ms, and a sale
// at any level 99 * 150 = 14850.
constexpr double upgradeStep = 25;  // ms, times the level before the upgrade
constexpr double saleStep = 150;
constexpr int saleSpeedUpPrice = 2;  // nanites

constexpr float workBarWidth = 22, workBarHeight = 2.4f;
constexpr float barBelow = 13;  // at the platform's edge, where it leaves the weapon free

bool isLastLevel(const Weapon& weapon) { return weapon.level == campaign::weaponLevels; }

}  // namespace

int upgradePrice(const Weapon& weapon) {
  // The last level is tested first because there is no next one to look up.
  return isLastLevel(weapon) ? 0 : weapon.weaponInfo->level(weapon.level + 1).upgradeCosts;
}

int speedUpPrice(const Weapon& weapon) {
  if (weapon.state == WeaponState::selling) return saleSpeedUpPrice;
  // No test for the last level is needed: startWeaponUpgrade() does not let an upgrade begin
  // there.
  return weapon.state == WeaponState::upgrading ? weapon.weaponInfo->level(weapon.level + 1).nanitesCosts : 0;
}

// costs holds the building price and the finished upgrades: 75 rings give 37.5, rounded to 38.
int saleValue(const Weapon& weapon) { return roundHalfUp(weapon.costs / 2.0); }

void Weapons::startWeaponUpgrade(Weapon& weapon) {
  const int price = upgradePrice(weapon);
  // The last level needs a test of its own, as its price of 0 would pass the one for money.
  if (!weapon.isActive() || isFrozen_ || isLastLevel(weapon) || price > battle_.purse.money()) return;
  startWork(weapon, WeaponState::upgrading);
  battle_.purse.addMoney(-price);
}

void Weapons::startWeaponSale(Weapon& weapon) {
  if (weapon.isActive() && !isFrozen_) startWork(weapon, WeaponState::selling);
}

void Weapons::startWork(Weapon& weapon, WeaponState state) {
  const bool isUpgrade = state == WeaponState::upgrading;
  weapon.state = state;
  weapon.progress = startProgress;
  weapon.lockedOnEnemy = nullptr;
  weapon.transTo = 0;
  // While work runs aim() is not called, so the action could not turn its effects off by itself.
  weapon.action->freeze();

  const Point place = weapon.position;
  const auto& marks = battle_.field->layer(Layer::marks);
  weapon.updateBarBG =
      marks->roundedRectangle(workBarWidth + 4, workBarHeight + 3, 2.5f, {0.05f, 0.05f, 0.07f, 0.9f});
  weapon.updateBarBG->strokeWidth = 0.7f;
  weapon.updateBarBG->stroke = {1, 1, 1, 0.35f};
  weapon.updateBarBG->moveTo(place.x, place.y + barBelow);
  weapon.updateBar = marks->rectangle(workBarWidth, workBarHeight, isUpgrade ? upgradeColor : saleColor);
  // Anchored at its left edge, the bar grows to the right when only xScale changes.
  weapon.updateBar->anchorX = 0;
  weapon.updateBar->moveTo(place.x - workBarWidth / 2, place.y + barBelow);
  weapon.updateBar->xScale = startProgress;
  if (isUpgrade) {
    const auto& older = battle_.rules.older.weapon;
    weapon.toolSprite =
        marks->sprite({"images/tool.png", 16, 16}, {{"toolon", older.toolFrames, older.toolTime}});
    weapon.toolSprite->moveTo(place.x, place.y - 8);
    weapon.toolSprite->play();
  }
  battle_.windows->refresh();
}

void Weapons::advanceWork(Weapon& weapon, double ms) {
  const double step = weapon.state == WeaponState::selling ? saleStep : upgradeStep * weapon.level;
  // At level 2 a step is 50 ms, so a frame of 25 ms adds 0.005. Progress does not depend on the
  // frame rate.
  weapon.progress += 0.01 * ms / step;
  // Many small sums can end a hair below 1; the tolerance keeps that from costing another frame.
  if (weapon.progress > 1 - 1e-9) {
    finishWork(weapon);
  } else {
    weapon.updateBar->xScale = static_cast<float>(weapon.progress);
  }
}

void Weapons::speedUp(Weapon& weapon) {
  // Read before the work is finished: afterwards the state has changed and the price would be 0.
  const int price = speedUpPrice(weapon);
  if (price == 0 || price > battle_.purse.nanites() || isFrozen_) return;
  finishWork(weapon);
  battle_.purse.addNanites(-price);
}

void Weapons::finishWork(Weapon& weapon) {
  removeWork(weapon);
  if (weapon.state == WeaponState::upgrading) {
    finishUpgrade(weapon);
  } else {
    finishSale(weapon);
  }
}

void Weapons::removeWork(Weapon& weapon) {
  for (const auto& part : Pictures{weapon.updateBarBG, weapon.updateBar, weapon.toolSprite}) {
    // A sale has no tool, and explode() also comes here with weapons that were never worked on.
    if (part) part->remove();
  }
}

void Weapons::finishUpgrade(Weapon& weapon) {
  // Must come before the level rises, as upgradePrice() looks at the next one. After it, the sum
  // would add the wrong level's price, and the refund of a later sale would be wrong too.
  weapon.costs += upgradePrice(weapon);
  // Both become equal here: a weapon built at level 3 with lookLevel 1 has 4 in each.
  weapon.lookLevel = ++weapon.level;
  weapon.state = WeaponState::ready;
  weapon.rangeCircle->setScale(2.f * weapon.stats().visibilityRange / 256);
  weapon.showIdle();
  // The action reads the weapon's level, so it is told after the rise.
  weapon.action->levelUp();
  showCloud(weapon);
  if (!battle_.rules.older.weapon.isPlainlyHeard) battle_.game.sounds->effect("finishedupgradefx");
  battle_.game.sounds->voice("VO_updateFinished");
  battle_.windows->refresh();
}

void Weapons::finishSale(Weapon& weapon) {
  if (!battle_.rules.older.weapon.isPlainlyHeard) battle_.game.sounds->voice("destructionfinished");
  const int refund = saleValue(weapon);
  auto dust = battle_.field->burst("dust2.json", weapon.position);
  dust->design.tint(shell::palette::weapon[weapon.type]);
  dust->blend = battle_.glow();
  removeSoldWeapon(weapon);
  // The rings come only at the end of the sale; a weapon that explodes before that brings none.
  battle_.purse.addMoney(refund);
}

// It stays in the list: its shots may still fly.
void Weapons::removeSoldWeapon(Weapon& weapon) {
  battle_.windows->gone(weapon);
  // From here on frame() passes the weapon over, so its target, effects, boost and work bars have
  // to be cleared now.
  weapon.state = WeaponState::gone;
  weapon.lockedOnEnemy = nullptr;
  weapon.action->freeze();
  endBoost(weapon);
  removeWork(weapon);
  for (const auto& part : Pictures{weapon.platform, weapon.halo, weapon.sprite, weapon.rangeCircle}) {
    part->remove();
  }
}

}  // namespace battle
