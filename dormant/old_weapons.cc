/*
 * Replaces the actions of two weapons with streams that stay on one enemy, and leaves the others
 * to the base kit. The common base handles shooting, aiming and damage, and asks its subclasses
 * only to pour over a distance, to turn and to stop. One subclass stretches a picture to the
 * target, the other sets the speed of an emitter. Each makes its effect once, unseen or stopped,
 * at the weapon's position and reuses it for every shot.
 */
#include "dormant/old_weapons.h"

#include "battle/weapon_actions.h"

namespace dormant {

using battle::Battle;
using battle::Enemy;
using battle::Layer;
using battle::Weapon;
using engine::Ref;

namespace {

// Pours something over its target, silently: a quarter of its damage a shot, whatever resists it.
class Stream : public battle::WeaponAction {
 public:
  // Weapons 6 and 7 thus ask for muzzles 2 and 3.
  Stream(Battle& battle, Weapon& weapon)
      : battle_(battle), weapon_(weapon), muzzle_(battle, weapon, weapon.type - 4) {}

  void shoot(Enemy& target) final {
    weapon_.showShot();
    muzzle_.burn();
    // The distance is measured anew at each shot, so the stream keeps reaching a target that
    // moves.
    pour(battle::getDistance(weapon_.position, target.position));
    battle::strike(battle_, weapon_, target, battle::Hit::gatling);
  }
  void aim(Enemy* target, double /*ms*/) final {
    // No target means the stream must end: without this the bolt or spray would stay on after the
    // last enemy is gone.
    if (!target) return freeze();
    muzzle_.turn();
    turn(weapon_.sprite->rotation);
  }
  void freeze() final {
    muzzle_.hide();
    stop();
  }

 protected:
  virtual void pour(float distance) = 0;
  virtual void turn(float rotation) = 0;
  virtual void stop() = 0;

 private:
  Battle& battle_;
  Weapon& weapon_;
  battle::Muzzle muzzle_;
};

// A bolt that reaches from the weapon to its target.
class Bolt final : public Stream {
 public:
  Bolt(Battle& battle, Weapon& weapon, bool flickers) : Stream(battle, weapon) {
    std::vector<int> frames = {1, 2, 3, 4, 5, 2, 4, 3, 5, 4, 1, 2, 3, 4, 3, 5, 4, 3, 2, 1, 4};
    // The flash gets three more frames, 24 in 160 ms, against 21 in 960 ms for the flickering
    // bolt.
    if (!flickers) frames.insert(frames.end(), {6, 7, 8});
    gattlingleft_ = battle.field->layer(Layer::effects)
                        ->sprite({"images/electricBolt.png", 32, 256},
                                 {{"Weapon6_fire", frames, flickers ? 960. : 160., flickers ? 0 : 1}});
    // The picture hangs by its lower end, so the scaling in pour() lengthens it away from the
    // weapon and not to both sides.
    gattlingleft_->anchorY = 1;
    gattlingleft_->moveTo(weapon.position.x, weapon.position.y);
    if (flickers) {
      gattlingleft_->fill = engine::rgb(66, 16, 255);
      gattlingleft_->blend = engine::Blend::additive;
    }
    // Must come after the colours above, which it overrides. Additive light cannot be seen on
    // white, hence the normal blend.
    if (battle.isOnWhite()) {
      gattlingleft_->fill = engine::rgb(flickers ? 150 : 70, flickers ? 80 : 120, 255);
      gattlingleft_->blend = engine::Blend::normal;
    }
    gattlingleft_->visible = false;
  }

 private:
  void stop() override { gattlingleft_->visible = false; }
  void pour(float distance) override {
    constexpr float length = 0.004f;  // of the picture for each unit
    // The picture is 256 high. At a distance of 100 the scale is 0.4 and the bolt about 102 long,
    // so it just reaches the target.
    gattlingleft_->yScale = length * distance;
    gattlingleft_->visible = true;
    // A bolt that is still running is only stretched. Playing it again at each shot would throw it
    // back to its first frame.
    if (!gattlingleft_->isPlaying()) gattlingleft_->play();
  }
  void turn(float rotation) override { gattlingleft_->rotation = rotation + 180; }

  Ref<engine::Sprite> gattlingleft_;
};

// Drops that fly from the barrel to the target.
class Spray final : public Stream {
 public:
  Spray(Battle& battle, Weapon& weapon, const char* design) : Stream(battle, weapon) {
    gattlingleft_ = battle.field->layer(Layer::effects)->emitter(design);
    gattlingleft_->moveTo(weapon.position.x, weapon.position.y);
    if (battle.isOnWhite()) {
      gattlingleft_->design.tint(engine::rgb(70, 150, 0), engine::rgb(20, 90, 10));
      gattlingleft_->blend = engine::Blend::normal;
    }
    gattlingleft_->stop();
  }

 private:
  void stop() override { gattlingleft_->stop(); }
  void pour(float distance) override {
    // Drops live for a fixed time, so their speed decides where they end. With a distance of 120
    // and a lifespan of 0.5 they fly at 240 and vanish at the target.
    gattlingleft_->design.speed = distance / gattlingleft_->design.lifespan;
    if (!gattlingleft_->isPlaying()) gattlingleft_->start();
  }
  void turn(float rotation) override { gattlingleft_->rotation = rotation; }

  Ref<engine::Emitter> gattlingleft_;
};

}  // namespace

std::unique_ptr<battle::WeaponAction> OldWeapons::make(Battle& battle, Weapon& weapon) {
  if (weapon.type == campaign::shockRing) return std::make_unique<Spray>(battle, weapon, "acid.json");
  // Past this line only the lightning weapon is left, so the choice of `sixth_` has no effect on
  // any other.
  if (weapon.type != campaign::lightning) return WeaponKit::make(battle, weapon);
  if (sixth_ == Sixth::fire) return std::make_unique<Spray>(battle, weapon, "fire.json");
  return std::make_unique<Bolt>(battle, weapon, sixth_ == Sixth::flickeringBolt);
}

}  // namespace dormant
