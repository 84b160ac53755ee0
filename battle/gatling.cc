/*
 * Shows and deals the rapid fire of one weapon. shoot() starts the emitters, lights the hit and
 * strikes the target; aim() then keeps the effects on the turning weapon and the moving target.
 * The emitters run on between shots until freeze() stops them, which aim() also calls when there
 * is no target. levelUp() colours the hits by the weapon's look level.
 */
#include "battle/weapon_actions.h"
#include "shell/sound.h"

namespace battle {
namespace {

constexpr float hitTime = 100;  // ms that a hit shines

class Gatling final : public WeaponAction {
 public:
  Gatling(Battle& battle, Weapon& weapon)
      : battle_(battle), weapon_(weapon), muzzle_(battle, weapon, battle.rules.older.weapon.gatlingFlash) {
    const auto& layer = battle.field->layer(Layer::effects);
    gattlingGroup_ = layer->group();
    gattlingGroup_->moveTo(weapon.position.x, weapon.position.y);
    gattlingleft_ = gattlingGroup_->emitter("gattling.json");
    gattlingleft_->moveTo(-4, 7);
    gattlingright_ = gattlingGroup_->emitter("gattling1.json");
    gattlingright_->moveTo(4, 7);
    // These follow the target, so they lie in the layer itself and not in the group that turns
    // with the weapon.
    gattlinghit_ = layer->emitter("gattlinghit.json");
    gattlingspark_ = layer->emitter("gattlingspark.json");
    for (const auto& emitter : emitters()) emitter->stop();
    hitlight_ = layer->image("images/particles/star.png", 15, 15);
    hitlight_->blend = battle.glow();
    hitlight_->alpha = 0;
    // Comes last, since it colours the emitters and the light made above.
    levelUp();
  }

  void shoot(Enemy& target) override {
    weapon_.showShot();
    battle_.game.sounds->effect("gattlingGun1", weapon_.level < 5 ? 0.25f : 0.5f);
    muzzle_.burn();
    for (const auto& emitter : emitters()) {
      if (!emitter->isPlaying()) emitter->start();
    }
    hitlight_->alpha = 1;
    hitlight_->rotation += 50;
    // Two barrels.
    strike(battle_, weapon_, target, Hit::gatling);
    strike(battle_, weapon_, target, Hit::gatling);
  }

  void aim(Enemy* target, double ms) override {
    // Done before the check for a target, so the light also fades when the target is lost: a frame
    // of 20 ms takes 0.2 off it.
    hitlight_->alpha = std::max(0.f, hitlight_->alpha - static_cast<float>(ms) / hitTime);
    if (!target) return freeze();
    const float rotation = weapon_.sprite->rotation;
    muzzle_.turn();
    gattlingGroup_->rotation = rotation;
    gattlinghit_->moveTo(target->position.x, target->position.y);
    gattlingspark_->moveTo(target->position.x, target->position.y);
    hitlight_->moveTo(target->position.x, target->position.y);
    gattlingspark_->rotation = rotation;
    gattlingspark_->design.tint(target->color);
  }

  void freeze() override {
    muzzle_.hide();
    for (const auto& emitter : emitters()) emitter->stop();
  }

  void levelUp() override {
    using engine::rgb;
    constexpr Color colors[] = {rgb(255, 232, 150), rgb(255, 216, 120), rgb(255, 198, 96), rgb(255, 178, 78),
                                rgb(255, 156, 66),  rgb(255, 132, 62),  rgb(255, 106, 70), rgb(255, 84, 104)};
    // Look levels count from 1 and there are eight colours, so the level has to stay within 1 to
    // 8.
    gattlinghit_->design.tint(colors[weapon_.lookLevel - 1]);
    hitlight_->fill = colors[weapon_.lookLevel - 1];
    // The rules may bring a list of their own, even a short one: it replaces the tint for the
    // levels it reaches, and the others keep the colour set above.
    const auto& own = battle_.rules.older.weapon.gatlingHits;
    if (weapon_.lookLevel <= static_cast<int>(own.size()))
      gattlinghit_->design.tint(own[weapon_.lookLevel - 1].inner, own[weapon_.lookLevel - 1].outer);
    muzzle_.levelUp();
  }

 private:
  std::array<Ref<engine::Emitter>, 4> emitters() const {
    return {gattlingleft_, gattlingright_, gattlinghit_, gattlingspark_};
  }

  Battle& battle_;
  Weapon& weapon_;
  Muzzle muzzle_;
  Ref<engine::Group> gattlingGroup_;  // the fire of both barrels
  Ref<engine::Emitter> gattlingleft_, gattlingright_, gattlinghit_, gattlingspark_;
  Ref<engine::Image> hitlight_;  // flickers on the target
};

}  // namespace

// The action keeps references to both, so the battle and the weapon must outlive it.
std::unique_ptr<WeaponAction> makeGatling(Battle& battle, Weapon& weapon) {
  return std::make_unique<Gatling>(battle, weapon);
}

}  // namespace battle
