/*
 * Gives a placed weapon the action that suits its type, and holds the cannon's and the launcher's
 * actions together with the muzzle flash and the direct hit that others can share. Weapons asks
 * the kit once while it builds a weapon; afterwards aim() runs while the weapon is ready, and
 * shoot() follows it in a frame in which a shot may leave. Actions keep references to the battle
 * and to their weapon, so both must outlive them.
 */
#include "battle/weapon_actions.h"
#include "shell/sound.h"

namespace battle {
namespace {

// Runs of frames on the sheet of all muzzle flashes.
std::vector<engine::Sequence> flashSequences(int type) {
  constexpr int cannonStarts[] = {1, 7, 12, 17, 22, 27, 33, 38},
                laserStarts[] = {49, 54, 59, 65, 70, 75, 81, 86};
  constexpr double cannonTimes[] = {90, 230, 200, 180, 160, 160, 160, 160};
  constexpr double laserTimes[] = {360, 330, 300, 280, 260, 240, 220, 200};
  constexpr int nothing = 6;  // an empty frame
  std::vector<engine::Sequence> sequences;
  for (int level = 0; level < campaign::weaponLevels; ++level) {
    engine::Sequence sequence{std::to_string(level + 1)};
    if (type == campaign::plasmaCannon) {
      sequence.frames = engine::frameRange(cannonStarts[level], 5);
      // The cannon does not hide its flash after a shot, so the single run has to end on the empty
      // frame.
      sequence.frames.push_back(nothing);
      sequence.ms = cannonTimes[level];
      sequence.loops = 1;
    } else if (type == campaign::laser) {
      sequence.frames = engine::frameRange(laserStarts[level], 5);
      sequence.ms = laserTimes[level];
    } else if (type == campaign::gatlingGun) {
      // Sixteen frames a level, one run after the other: level 3 has index 2 and starts at 97 + 32
      // = 129.
      sequence.frames = engine::frameRange(97 + 16 * level, 16);
      sequence.ms = 290;
    } else {
      sequence.frames = engine::frameRange(225, 3);
      sequence.ms = 60;
    }
    sequences.push_back(sequence);
  }
  return sequences;
}

class Cannon final : public WeaponAction {
 public:
  Cannon(Battle& battle, Weapon& weapon) : battle_(battle), weapon_(weapon), muzzle_(battle, weapon) {}

  void shoot(Enemy& target) override {
    weapon_.showShot();
    muzzle_.flash();
    const bool resists = target.resistance == weapon_.type;
    battle_.game.sounds->effect(resists ? "resistanceeffect" : "cannonshot1", resists ? 0.3f : 0.2f);
    battle_.projectiles->shootBullet(weapon_, target);
  }
  void aim(Enemy* /*target*/, double /*ms*/) override { muzzle_.turn(); }
  void freeze() override { muzzle_.hide(); }
  void levelUp() override { muzzle_.levelUp(); }

 private:
  Battle& battle_;
  Weapon& weapon_;
  Muzzle muzzle_;
};

// Chooses a target anew for each rocket: half way to the next one it lets go of the last.
class Launcher final : public WeaponAction {
 public:
  Launcher(Battle& battle, Weapon& weapon) : battle_(battle), weapon_(weapon) {}

  void shoot(Enemy& target) override {
    weapon_.showShot();
    battle_.game.sounds->effect("rocket1", 0.25f);
    battle_.projectiles->shootRocket(weapon_, target);
    // shoot() comes after aim() in a frame, so the countdown starts with the next one. An interval
    // of 1000 ms lets go after 500, which leaves the other half for the turn to a new target.
    if (!battle_.rules.older.weapon.rocketsKeepTarget) letsGoIn_ = weapon_.stats().shootFrequency / 2.0;
  }
  void aim(Enemy* /*target*/, double ms) override {
    // The first test stops the countdown once it has run out, until the next rocket sets it again.
    // From 500, frames of 16 ms let go in the 32nd.
    if (letsGoIn_ > 0 && (letsGoIn_ -= ms) <= 0) weapon_.lockedOnEnemy = nullptr;
  }

 private:
  Battle& battle_;
  Weapon& weapon_;
  double letsGoIn_ = 0;
};

}  // namespace

std::unique_ptr<WeaponAction> WeaponKit::make(Battle& battle, Weapon& weapon) {
  switch (weapon.type) {
    case campaign::plasmaCannon:
      return std::make_unique<Cannon>(battle, weapon);
    case campaign::laser:
      return makeLaser(battle, weapon);
    case campaign::rocketLauncher:
      return std::make_unique<Launcher>(battle, weapon);
    case campaign::slowRing:
      return makeSlowRing(battle, weapon);
    case campaign::gatlingGun:
      return makeGatling(battle, weapon);
    case campaign::lightning:
      return makeLightning(battle, weapon);
    default:
      return makeShockRing(battle, weapon);
  }
}

void strike(Battle& battle, Weapon& weapon, Enemy& enemy, Hit hit) {
  const double loss = damage(weapon, enemy, hit, battle.rules.weakLasers);
  // The enemy that is hit need not be the one the weapon aims at, so the lock is only dropped when
  // they are the same.
  if (loss > 0 && battle.enemies->hurt(enemy, loss) && weapon.lockedOnEnemy.get() == &enemy) {
    weapon.lockedOnEnemy = nullptr;
  }
}

Muzzle::Muzzle(Battle& battle, const Weapon& weapon, int gatlingLevel)
    : weapon_(weapon), gatlingLevel_(gatlingLevel) {
  firingeffect_ = battle.field->layer(Layer::effects)
                      ->sprite({"images/firingeffects.png", 32, 32},
                               flashSequences(gatlingLevel > 0 ? campaign::gatlingGun : weapon.type));
  firingeffect_->blend = engine::Blend::additive;
  firingeffect_->moveTo(weapon.position.x, weapon.position.y);
  firingeffect_->visible = false;
  // Anchored at its top edge, the picture turns about the weapon's centre. The comparison leans on
  // the order of the type numbers.
  if (weapon.type >= campaign::gatlingGun) firingeffect_->anchorY = 0;
  if (weapon.type == campaign::laser) firingeffect_->yScale = battle.rules.older.weapon.laserFlash;
  levelUp();
}

void Muzzle::levelUp() {
  firingeffect_->setSequence(std::to_string(gatlingLevel_ > 0 ? gatlingLevel_ : weapon_.level));
}

void Muzzle::flash() {
  // Choosing the sequence anew rewinds it; burn() alone would leave a flash that still plays where
  // it is.
  levelUp();
  burn();
}

void Muzzle::burn() {
  turn();
  firingeffect_->visible = true;
  if (!firingeffect_->isPlaying()) firingeffect_->play();
}

// The laser's picture faces right, the others down.
void Muzzle::turn() {
  firingeffect_->rotation = weapon_.sprite->rotation + (weapon_.type == campaign::laser ? 90 : 0);
}

void Muzzle::hide() {
  firingeffect_->visible = false;
  // Paused as well as hidden, because burn() only starts a sprite that is not playing.
  firingeffect_->pause();
}

}  // namespace battle
