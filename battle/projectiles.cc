#include <algorithm>
#include <cmath>
#include <numbers>

#include "battle/weapon_actions.h"
#include "shell/sound.h"

namespace battle {

using engine::Easing;
using engine::Property;

namespace {

// Eight frames for each level of bullets, then four for each of rockets.
constexpr const char* bulletSheet = "images/smallbullets.png";
constexpr float bulletReach = 3;  // beyond the target's own radius
constexpr double burnOut = 100;   // ms that a bullet goes on without its target

Color rocketColor(int level) {
  using engine::rgb;
  constexpr Color colors[] = {shell::palette::weapon[3], rgb(0, 170, 255), rgb(10, 218, 244),
                              rgb(0, 223, 191),          rgb(0, 247, 155), rgb(92, 250, 99),
                              rgb(236, 255, 2),          rgb(250, 75, 219)};
  return colors[level - 1];
}

Color trailEnd(int level) {
  using engine::rgb;
  constexpr Color colors[] = {shell::palette::weapon[3], rgb(0, 170, 255),  rgb(0, 196, 220),
                              rgb(14, 218, 163),         rgb(21, 237, 128), rgb(65, 237, 73),
                              rgb(239, 248, 6),          rgb(238, 53, 205)};
  return colors[level - 1];
}

Color dimmed(Color color) { return {color.r / 2, color.g / 2, color.b / 2, color.a}; }

}  // namespace

class Projectile {
 public:
  Projectile(Battle& battle, Weapon& weapon, Enemy& target)
      : battle_(battle), shotFromWeapon_(&weapon), isAimingAtTarget_(&target), position_(weapon.position) {}
  virtual ~Projectile() { myBullet_->remove(); }
  // False when it is gone.
  virtual bool move(double ms) = 0;

 protected:
  void draw(engine::Sequence frames) {
    myBullet_ = battle_.field->layer(Layer::effects)->sprite({bulletSheet, 16, 16}, {std::move(frames)});
    myBullet_->play();
  }
  void show(float rotation, double alpha) {
    myBullet_->moveTo(position_.x, position_.y);
    myBullet_->rotation = rotation;
    myBullet_->alpha = static_cast<float>(std::clamp(alpha, 0.0, 1.0));
  }

  // The burst where the shot meets its target, and a light over the target that grows.
  void burst(const Enemy& enemy, const char* design, const engine::Color* color) {
    auto effect = battle_.field->burst(design, (position_ + enemy.position) * 0.5f);
    if (color) effect->design.tint(dimmed(*color), *color);
  }
  void glow(const Enemy& enemy, float size, float scale, Color color, float growsTo, double ms) {
    auto light = battle_.field->layer(Layer::effects)->image("images/ordvane/gloweffect.png", size, size);
    light->moveTo(enemy.position.x, enemy.position.y);
    light->fill = color;
    light->blend = battle_.glow();
    light->setScale(scale);
    battle_.time->to(light, {{Property::alpha, 0}, {Property::xScale, growsTo}, {Property::yScale, growsTo}},
                     {.ms = ms, .delay = 1, .easing = Easing::outQuad, .done = [light] { light->remove(); }});
  }

  // A kill also ends the weapon's interval; the next one passes without a shot.
  void strike(Enemy& enemy) {
    Weapon& weapon = *shotFromWeapon_;
    const double loss = damage(weapon, enemy, Hit::full, battle_.rules.weakLasers);
    if (loss <= 0) return;
    if (!battle_.enemies->hurt(enemy, loss)) {
      battle_.field->shake(enemy.position, MapView::Shock::shot);
      return;
    }
    weapon.freqTimer = 0;
    weapon.lockedOnEnemy = nullptr;
  }

  Battle& battle_;
  Ref<Weapon> shotFromWeapon_;
  Ref<Enemy> isAimingAtTarget_;
  Point position_;
  Ref<engine::Sprite> myBullet_;
  double age_ = 0;
};

namespace {

// Flies in ten ever shorter steps, each towards where its target is then: on the target after five, past it
// after that.
class Bullet final : public Projectile {
 public:
  Bullet(Battle& battle, Weapon& weapon, Enemy& target) : Projectile(battle, weapon, target) {
    const int level = weapon.level;
    constexpr double frameTimes[] = {600, 500, 490, 470, 440, 420, 400, 380};
    draw({"bullet", engine::frameRange(8 * level - 7, 8), frameTimes[level - 1]});
    myBullet_->blend = battle.glow();
    if (isHeavy()) myBullet_->setScale(1.7f);
    bulletspeed_ = weapon.stats().bulletspeed;
    startStep();
    show(facing(), 0);
  }

  bool move(double ms) override {
    if (ms <= 0) return true;
    age_ += ms;
    Enemy& target = *isAimingAtTarget_;
    if (!target.isTarget()) return flyOff(ms);
    stepAge_ += ms;
    while (stepAge_ >= stepTime_) {
      position_ = to_;
      stepAge_ -= stepTime_;
      if (++steps_ == 10) return false;
      startStep();
    }
    position_ = from_ + (to_ - from_) * static_cast<float>(stepAge_ / stepTime_);
    show(facing(), age_ / 30);
    if (!isWithin(position_, target.position, bulletReach + Enemy::radius)) return true;
    hit(target);
    return false;
  }

 private:
  void startStep() {
    const float part = 0.2f * (steps_ + 1);  // of the way that is left
    const Point goal = isAimingAtTarget_->position;
    from_ = position_;
    to_ = from_ + (goal - from_) * part;
    stepTime_ = std::max(1.0, bulletspeed_ * 50 * (0.2 - 0.1 * part));
  }
  float facing() const { return getAngle(position_, isAimingAtTarget_->position) + 90; }

  // Its target is dead: it burns out on its way. Or it has reached the reactor: the bullet leaves the field.
  bool flyOff(double ms) {
    if (!isLost_) {
      isLost_ = true;
      const bool isDead = isAimingAtTarget_->hitpoints <= 0;
      if (!isDead) to_ = battle_.field->toField(battle_.field->toScreen(to_) * 5);
      stepTime_ = isDead ? burnOut : 5 * stepTime_;
      stepAge_ = 0;
      from_ = position_;
    }
    stepAge_ += ms;
    const double part = std::min(stepAge_ / stepTime_, 1.0);
    position_ = from_ + (to_ - from_) * static_cast<float>(part);
    show(myBullet_->rotation, 1 - part);
    return part < 1;
  }

  void hit(Enemy& enemy) {
    constexpr float growsTo[] = {1, 1, 1.4f, 1.4f, 2, 2, 3, 4};
    const bool resists = enemy.resistance == campaign::plasmaCannon;
    burst(enemy, resists ? "hitparticles_resistant.json" : "hitparticles.json",
          resists ? &enemy.color : nullptr);
    glow(enemy, 24, 0.6f, dimmed(enemy.color), growsTo[shotFromWeapon_->level - 1], 70);
    if (isHeavy() && !resists) {
      const Color light = shell::palette::weapon[campaign::plasmaCannon];
      burst(enemy, "hitparticles_rocket.json", &light);
      glow(enemy, 32, 1, light, 6, 320);
    }
    strike(enemy);
  }

  // The last upgrade turns a hail of small shots into a few that hit harder than a rocket.
  bool isHeavy() const { return shotFromWeapon_->level == campaign::weaponLevels; }

  double bulletspeed_;
  int steps_ = 0;
  Point from_, to_;
  double stepTime_ = 1, stepAge_ = 0;
  bool isLost_ = false;
};

// Starts slowly towards the place where it should meet its target, then gains speed and turns ever more
// sharply.
class Rocket final : public Projectile {
 public:
  Rocket(Battle& battle, Weapon& weapon, Enemy& target)
      : Projectile(battle, weapon, target), level_(weapon.level) {
    const Color color = rocketColor(level_);
    bulletTrailEffect_ =
        battle.field->layer(Layer::effects)->emitter("rocketsmoke" + std::to_string(level_) + ".json");
    bulletTrailEffect_->absolute = true;
    if (battle.game.hasNotch) bulletTrailEffect_->design.maxParticles *= 2;
    bulletTrailEffect_->design.tint(color, trailEnd(level_));
    draw({"rocket", engine::frameRange(61 + 4 * level_, 4), 310. - 10 * level_});
    myBullet_->fill = color;
    myBullet_->anchorX = 0.4f;
    bulletspeed_ = weapon.stats().bulletspeed;
    heading_ = wayTo(meetingPlace(target));
    show(0, 0);
  }

  ~Rocket() override {
    bulletTrailEffect_->stop();
    bulletTrailEffect_->removeWhenDone = true;
  }

  // In a pause it goes on gaining speed where it is.
  bool move(double ms) override {
    accelerate();
    if (turnValue_ > 0.7f) turnValue_ -= 0.0004f;
    if (ms <= 0) return true;
    age_ += ms;
    Enemy* target = findTarget();
    if (!target) return flyOff();
    if (!moveOutOfScreen_) steer(*target);
    if (target->resistance == campaign::rocketLauncher &&
        isWithin(position_, target->position, 12 + Enemy::radius)) {
      bounceOff(*target);
      return false;
    }
    advance();
    if (!isWithin(position_, target->position, hitReach() + Enemy::radius)) return isNearTheField();
    hit(*target);
    return false;
  }

 private:
  static constexpr float acceleration = 0.2f;  // units a frame
  void accelerate() { currentSpeed_ = std::min(currentSpeed_ + acceleration, bulletspeed_); }

  // It hardly turns at first and would fly past the quick ones.
  Point meetingPlace(const Enemy& target) const {
    constexpr double frame = 1000 / 60.0;
    Point place = target.position;
    for (int guess = 0; guess < 3; ++guess) {
      const float frames = getDistance(position_, place) / bulletspeed_ + bulletspeed_ / (2 * acceleration);
      place = target.placeIn(frames * frame);
    }
    return place;
  }

  Enemy* findTarget() {
    if (isAimingAtTarget_->isTarget()) return isAimingAtTarget_.get();
    Enemy* found = nullptr;
    battle_.enemies->near(position_, 64, [&found](Enemy& enemy) {
      if (!found || enemy.theNewEnemyIndex < found->theNewEnemyIndex) found = &enemy;
    });
    if (found) isAimingAtTarget_ = Ref<Enemy>(found);
    return found;
  }

  Point wayTo(Point place) const {
    const float distance = getDistance(position_, place);
    return distance > 0 ? (place - position_) * (1 / distance) : heading_;
  }

  // The heading is not made longer again: a rocket that turns is slower.
  void steer(const Enemy& target) {
    heading_ = heading_ * turnValue_ + wayTo(target.position) * (1 - turnValue_);
  }

  // Turning has shortened the heading, at worst to nothing, and the rocket would creep across the field.
  void regainSpeed() {
    constexpr float least = 0.01f, full = 0.99f, growth = 1.03f;  // each frame
    const float length = std::hypot(heading_.x, heading_.y);
    if (length > full) return;  // it may not have turned yet, nor its picture
    heading_ = pointAhead({}, myBullet_->rotation - 90, std::min(std::max(length, least) * growth, 1.f));
  }

  void advance() {
    if (moveOutOfScreen_) regainSpeed();
    position_ = position_ + heading_ * currentSpeed_;
    const float rotation = std::atan2(heading_.y, heading_.x) * 180 / std::numbers::pi_v<float>;
    show(rotation, (age_ - bulletspeed_ * 2.5) / 60);
    const Point tail = pointAhead(position_, rotation - 90, -6);
    bulletTrailEffect_->moveTo(tail.x, tail.y);
  }

  // Nobody is near: it leaves the field ever faster. It does not steer any more, but hits whom it meets on
  // its way.
  bool flyOff() {
    moveOutOfScreen_ = true;
    accelerate();
    advance();
    return isNearTheField();
  }

  float hitReach() const {
    constexpr float sizes[] = {2, 3, 5, 6, 7, 8, 9, 10};
    return battle_.rules.older.weapon.rocketReach.value_or(sizes[level_ - 1] / 2);
  }

  void hit(Enemy& enemy) {
    constexpr float growsTo[] = {2, 3, 4, 5, 6, 7, 8, 10};
    burst(enemy, "hitparticles_rocket.json", nullptr);
    glow(enemy, 32, 1, rocketColor(level_), growsTo[level_ - 1], 360);
    battle_.game.sounds->effect("cannonshot1", 0.2f);
    rocketSplash(enemy);
    strike(enemy);
  }

  void rocketSplash(const Enemy& hitEnemy) {
    const Weapon& weapon = *shotFromWeapon_;
    const float hitradius = static_cast<float>(weapon.weaponInfo->hitradius);
    battle_.enemies->near(hitEnemy.position, hitradius, [&](Enemy& enemy) {
      if (&enemy == &hitEnemy) return;
      burst(enemy, "hitparticles.json", nullptr);
      battle_.enemies->hurt(enemy, damage(weapon, enemy, Hit::splash, false));
    });
  }

  void bounceOff(const Enemy& enemy) {
    auto rocketresshield =
        battle_.field->layer(Layer::effects)->image("images/ordvane/rocketresimpact.png", 32, 32);
    rocketresshield->moveTo(enemy.position.x, enemy.position.y);
    rocketresshield->rotation = getAngle(position_, enemy.position);
    rocketresshield->fill = enemy.color;
    rocketresshield->blend = battle_.glow();
    rocketresshield->alpha = 0.6f;
    battle_.time->after(50, [rocketresshield] { rocketresshield->remove(); });
    battle_.game.sounds->effect("resistanceeffect");
  }

  bool isNearTheField() const {
    constexpr float far = 640;
    const shell::Game& game = battle_.game;
    const Point place = battle_.field->toScreen(position_);
    const bool isBeside = place.x < game.left() || place.x > game.right(),
               isAboveOrBelow = place.y < game.top() || place.y > game.bottom();
    return !(isBeside && isAboveOrBelow) && std::abs(place.x) < far && std::abs(place.y) < far;
  }

  const int level_;
  float bulletspeed_;
  Ref<engine::Emitter> bulletTrailEffect_;
  float currentSpeed_ = 0.01f, turnValue_ = 0.999f;
  Point heading_;
  bool moveOutOfScreen_ = false;
};

}  // namespace

Projectiles::Projectiles(Battle& battle) : battle_(battle) {}
Projectiles::~Projectiles() = default;

void Projectiles::shootBullet(Weapon& weapon, Enemy& target) {
  flying_.push_back(std::make_unique<Bullet>(battle_, weapon, target));
}

void Projectiles::shootRocket(Weapon& weapon, Enemy& target) {
  flying_.push_back(std::make_unique<Rocket>(battle_, weapon, target));
}

// A hit may release further shots, which wait for the next frame.
void Projectiles::frame(double ms) {
  const size_t count = flying_.size();
  for (size_t i = 0; i < count; ++i) {
    if (!flying_[i]->move(ms)) flying_[i].reset();
  }
  std::erase(flying_, nullptr);
}

void Projectiles::clear() { flying_.clear(); }

}  // namespace battle
