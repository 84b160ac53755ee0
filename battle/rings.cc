// Two weapons that fire no shots: a ring grows from them over and over and acts on whom it reaches.
#include "battle/weapon_actions.h"
#include "shell/sound.h"

namespace battle {
namespace {

constexpr double sweepTime = 100;
constexpr float idle = 0.3f;  // part of its volume at which a ring is heard that reaches nobody

struct RingLook {
  const char* file;
  float size, smallest;  // smallest: scale at the weapon
  float faintest;        // alpha at the weapon's range
  float reach;           // part of the ring's radius that acts
  const char* sound;
  float volume;
};

class Ring : public WeaponAction {
 public:
  Ring(Battle& battle, Weapon& weapon, const RingLook& look) : battle_(battle), weapon_(weapon), look_(look) {
    traktorWave_ = battle.field->layer(Layer::rings)->image(look.file, look.size, look.size);
    traktorWave_->moveTo(weapon.position.x, weapon.position.y);
    traktorWave_->rotation = static_cast<float>(battle.game.engine.random(1, 360));
    traktorWave_->blend = battle.glow();
    startPulse();
    pause_ = 0;
  }

  void aim(Enemy* /*target*/, double ms) override {
    traktorWave_->visible = true;
    const bool wasWaiting = elapsed_ < pause_;
    elapsed_ += ms;
    if (wasWaiting && elapsed_ >= pause_) {
      weapon_.showShot();
      // It goes on under the result, but quietly.
      if (!battle_.isDecided())
        battle_.game.sounds->effect(look_.sound, look_.volume * (isAlone() ? idle : 1));
    }
    if (elapsed_ >= pause_ + length_) {
      elapsed_ -= pause_ + length_;
      startPulse();
    }
    const float part = elapsed_ < pause_ ? 0 : static_cast<float>((elapsed_ - pause_) / length_);
    const float grown = part * (2 - part);
    traktorWave_->setScale(look_.smallest + (range_ * 2 / look_.size - look_.smallest) * grown);
    traktorWave_->alpha = 1 + (look_.faintest - 1) * grown;

    if ((sweepIn_ -= ms) > 0) return;
    sweepIn_ += sweepTime;
    battle_.enemies->stopHitSmoke();
    battle_.enemies->near(weapon_.position, look_.size * traktorWave_->xScale * look_.reach / 2 - 4,
                          [this](Enemy& enemy) { touch(enemy); });
  }

  void freeze() override { traktorWave_->visible = false; }

 protected:
  virtual void touch(Enemy& enemy) = 0;

  Battle& battle_;
  Weapon& weapon_;
  Ref<engine::Image> traktorWave_;  // the ring itself, of either kind

 private:
  bool isAlone() const {
    bool isAlone = true;
    battle_.enemies->near(weapon_.position, range_, [&](const Enemy&) { isAlone = false; });
    return isAlone;
  }

  // An upgrade counts from the next pulse on.
  void startPulse() {
    const campaign::WeaponLevel& stats = weapon_.stats();
    pause_ = stats.shootFrequency;
    length_ = stats.bulletspeed;
    range_ = static_cast<float>(stats.visibilityRange);
  }

  const RingLook& look_;
  double elapsed_ = 0, pause_ = 0, length_ = 0;  // ms of this pulse
  float range_ = 0;
  double sweepIn_ = sweepTime;
};

constexpr RingLook slowLook = {"images/weaponwave.png", 64, 0.2f, 0.025f, 0.8f, "traktorray", 1};
constexpr RingLook shockLook = {"images/ordvane/shockwave.png", 128, 0.1f, 0.1f, 0.9f, "shockwave", 0.06f};

class SlowRing final : public Ring {
 public:
  SlowRing(Battle& battle, Weapon& weapon) : Ring(battle, weapon, slowLook) {
    levelUp();
    // Its first pulse starts at once.
    if (!battle.rules.older.weapon.isPlainlyHeard)
      battle.game.sounds->effect(slowLook.sound, slowLook.volume);
  }
  bool turns() const override { return false; }

  void levelUp() override {
    using engine::rgb;
    constexpr Color colors[] = {rgb(126, 0, 0),  rgb(126, 0, 0),  rgb(121, 1, 52),  rgb(121, 1, 52),
                                rgb(121, 1, 74), rgb(121, 1, 74), rgb(121, 1, 116), rgb(2, 128, 89)};
    const auto& own = battle_.rules.older.weapon.slowRings;
    if (weapon_.lookLevel <= static_cast<int>(own.size())) {
      traktorWave_->fill = own[weapon_.lookLevel - 1];
      return;
    }
    // These are too dark to be seen without the weapon's own light.
    const Color color = colors[weapon_.lookLevel - 1], light = shell::palette::weapon[campaign::slowRing];
    const auto lit = [](float part, float light) { return std::min(1.f, part + 0.7f * light); };
    traktorWave_->fill = {lit(color.r, light.r), lit(color.g, light.g), lit(color.b, light.b)};
  }

 private:
  void touch(Enemy& enemy) override {
    const bool grows = battle_.rules.older.weapon.slowRingsGrow;
    const campaign::WeaponLevel& stats = grows ? weapon_.stats() : weapon_.weaponInfo->level(1);
    battle_.enemies->slow(enemy, stats.slowDownFactor, stats.howLongIsEnemySlow, traktorWave_->fill);
  }
};

// Hits each enemy at most once a second.
class ShockRing final : public Ring {
 public:
  ShockRing(Battle& battle, Weapon& weapon) : Ring(battle, weapon, shockLook) { levelUp(); }

  void levelUp() override {
    using engine::rgb;
    constexpr Color colors[] = {rgb(255, 222, 72), rgb(255, 206, 64), rgb(255, 188, 58), rgb(255, 168, 56),
                                rgb(255, 146, 60), rgb(255, 122, 70), rgb(255, 96, 96),  rgb(255, 72, 140)};
    traktorWave_->fill = colors[weapon_.lookLevel - 1];
  }

 private:
  static constexpr double restTime = 1000;
  struct Affected {
    int enemy;  // theNewEnemyIndex
    double until;
  };

  void touch(Enemy& enemy) override {
    const double now = battle_.time->now();
    std::erase_if(w7_affectedby_, [now](const Affected& mark) { return mark.until <= now; });
    for (const Affected& mark : w7_affectedby_) {
      if (mark.enemy == enemy.theNewEnemyIndex) return;
    }
    w7_affectedby_.push_back({enemy.theNewEnemyIndex, now + restTime});
    showHit(enemy);
    battle_.game.sounds->effect("rocket2", 0.1f);
    strike(battle_, weapon_, enemy);
  }

  // Behind the enemy, which stays to be seen, and on its way with it.
  void showHit(const Enemy& enemy) {
    auto burst = enemy.unit->sprite({"images/ordvane/shockwaveexplosionsheet.png", 64, 64},
                                    {{"burst", engine::frameRange(1, 40), 750, 1}});
    burst->toBack();
    burst->setScale(0.5f);
    burst->rotation = static_cast<float>(battle_.game.engine.random(1, 360));
    burst->blend = battle_.glow();
    burst->onEnded = [burst = burst.get()] { burst->remove(); };
    burst->play();
  }

  std::vector<Affected> w7_affectedby_;
};

}  // namespace

std::unique_ptr<WeaponAction> makeSlowRing(Battle& battle, Weapon& weapon) {
  return std::make_unique<SlowRing>(battle, weapon);
}
std::unique_ptr<WeaponAction> makeShockRing(Battle& battle, Weapon& weapon) {
  return std::make_unique<ShockRing>(battle, weapon);
}

}  // namespace battle
