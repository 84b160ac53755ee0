/*
 * Builds, draws, aims and fires the placed weapons, and brings them the drone's boost and the loss
 * of the reactor. In a frame a ready weapon first ends its interval, then keeps or chooses a
 * target, turns to it, lets its action aim and at last shoots; one in work only has that work
 * moved on. The steps talk through fields of the weapon: lockedOnEnemy, transTo, freqTimer,
 * allowed and shootingAllowed. The two timers hold points in battle time, not durations. Gone
 * weapons stay in the list, so loops over it meet them too.
 */
#include <algorithm>
#include <limits>

#include "battle/battle.h"
#include "shell/sound.h"
#include "shell/theme.h"

namespace battle {
namespace {

// Together with Weapon::radius, 13, this keeps a new weapon's centre 21 away from that of a
// standing one.
constexpr float dropRadius = 8;       // of what is tested against built weapons
constexpr double shortestTurn = 120;  // ms

std::string sequence(int level, const char* action) {
  return "weapon_lvl" + std::to_string(level) + "_" + action;
}

// Nine frames a level: the weapon idles on the first ones and shoots on the last two.
std::vector<engine::Sequence> weaponSequences(int type) {
  constexpr double ringIdleTimes[] = {1500, 1400, 1300, 1200, 1100, 900, 700, 500};
  const bool isSlowRing = type == campaign::slowRing;
  std::vector<engine::Sequence> sequences;
  for (int level = 1; level <= campaign::weaponLevels; ++level) {
    // Level 3 starts at 9 * 2 + 1 = 19: it idles on 19 to 25, a slow ring on 19 to 24, and shoots
    // on 26 and 27. The shot ends on 19 again, so it passes into idling without a jump.
    const int first = 9 * (level - 1) + 1;
    sequences.push_back({sequence(level, "normal"), engine::frameRange(first, isSlowRing ? 6 : 7),
                         isSlowRing ? ringIdleTimes[level - 1] : 900});
    sequences.push_back({sequence(level, "shoot"), {first + 7, first + 8, first}, 180, 1});
  }
  return sequences;
}

}  // namespace

Ref<engine::Sprite> drawWeapon(const Battle& battle, const Ref<engine::Group>& layer, int type) {
  auto sprite =
      layer->sprite({"images/weapons" + std::to_string(type) + ".png", 26, 26}, weaponSequences(type));
  sprite->setScale(battle.rules.older.weapon.scale);
  if (battle.rules.older.weapon.isTinted) sprite->fill = shell::palette::weapon[type];
  sprite->play();
  return sprite;
}

Ref<engine::Image> drawPlatform(const Battle& battle, const Ref<engine::Group>& layer, int type) {
  if (battle.rules.older.weapon.hasOwnPlatform && type > 1)
    return layer->image("images/weaponplatform" + std::to_string(type) + ".png", 32, 32);
  auto platform = layer->image("images/weaponplatform1.png", 36, 36);
  platform->fill = battle.isOnWhite() ? engine::rgb(235, 237, 235) : battle.roadColors().outer;
  return platform;
}

Ref<engine::Image> drawRange(const Battle& battle, const Ref<engine::Group>& layer, float range) {
  auto circle = layer->image(battle.game.themedFile("images/rangecircle.png"), 256, 256);
  circle->blend = battle.glow();
  // The picture is 256 wide and the range is a radius: a range of 64 gives a scale of 0.5.
  // finishUpgrade() repeats this sum for the new level.
  circle->setScale(2 * range / 256);
  return circle;
}

void Weapon::showIdle() {
  sprite->setSequence(sequence(level, "normal"));
  sprite->play();
}

void Weapon::showShot() {
  sprite->setSequence(sequence(level, "shoot"));
  sprite->play();
}

Weapons::Weapons(Battle& battle, std::unique_ptr<WeaponKit> kit)
    : battle_(battle),
      kit_(std::move(kit)),
      cloudColors_{battle.roadColors().outer, battle.roadColors().inner} {}

Weapons::~Weapons() {
  // A weapon may live on in a Ref that somebody else holds, but its action refers to the battle
  // and must end here.
  for (const Ref<Weapon>& weapon : weapons_) weapon->action.reset();
}

// Building.

bool Weapons::checkIfPosisTaken(Point position) const {
  return std::any_of(weapons_.begin(), weapons_.end(), [position](const Ref<Weapon>& weapon) {
    return weapon && isWithin(position, weapon->position, dropRadius + Weapon::radius);
  });
}

Ref<Weapon> Weapons::placeWeaponOnScreen(int type, Point position) {
  if (!battle_.canAct() || checkIfPosisTaken(position)) return {};
  battle_.touched();
  auto weapon = engine::make<Weapon>();
  weapon->type = type;
  // Types count from 1, the list of first levels from 0. A weapon can start above level 1, while
  // its lookLevel stays at 1 until an upgrade.
  weapon->level = battle_.rules.firstLevels[type - 1];
  weapon->weaponInfo = &battle_.data.weaponInfo.weapon(type);
  weapon->costs = weapon->weaponInfo->costs;
  weapon->position = position;
  draw(weapon);
  // The maker reads type, level and position for its effects, and they later follow the sprite's
  // rotation, so all of these are set before.
  weapon->action = kit_->make(battle_, *weapon);
  weapons_.push_back(weapon);
  // strengthen() only reaches weapons that stand already; one built while the boost runs gets it
  // here.
  if (boostRadius_ > 0 && isWithin(boostCentre_, position, boostRadius_ + Weapon::radius)) boost(*weapon);

  battle_.game.sounds->effect("build");
  battle_.purse.addMoney(-weapon->costs);
  return weapon;
}

void Weapons::draw(const Ref<Weapon>& weapon) {
  const Color color = shell::palette::weapon[weapon->type];
  const Field& field = *battle_.field;

  weapon->platform = drawPlatform(battle_, field.layer(Layer::platforms), weapon->type);
  weapon->halo = field.layer(Layer::weapons)->image("images/look/halo.png", 38, 38);
  weapon->halo->fill = color;
  weapon->halo->alpha = weapon->type == campaign::laser ? 0.14f : 0.4f;  // red would fill the dark plate
  weapon->halo->blend = battle_.glow();
  weapon->sprite = drawWeapon(battle_, field.layer(Layer::weapons), weapon->type);
  weapon->sprite->name = "weapon";
  weapon->rangeCircle = drawRange(battle_, field.layer(Layer::marks), weapon->stats().visibilityRange);
  weapon->rangeCircle->visible = false;
  for (const auto& part : Pictures{weapon->platform, weapon->halo, weapon->sprite, weapon->rangeCircle}) {
    part->moveTo(weapon->position.x, weapon->position.y);
  }
  weapon->showIdle();
  // Both callbacks hold plain pointers, so that the sprite does not become an owner of the weapon
  // that owns it. A gone weapon stays in weapons_, which keeps the pointers valid as long as this
  // object lives.
  weapon->sprite->onEnded = [weapon = weapon.get()] { weapon->showIdle(); };
  weapon->sprite->onTouch = [this, weapon = weapon.get()](const engine::TouchEvent& event) {
    return battle_.windows->statuslistener(*weapon, event);
  };
  showCloud(*weapon);
}

// Something has been built.
void Weapons::showCloud(const Weapon& weapon) {
  // Types above lastColored leave the colours alone: their cloud repeats those of the last weapon
  // that set them, or the road's if none has.
  if (weapon.type <= battle_.rules.older.weapon.lastColored)
    cloudColors_[0] = cloudColors_[1] = shell::palette::weapon[weapon.type];
  auto cloud = battle_.field->burst("buildcloud.json", weapon.position);
  cloud->design.startColor = cloudColors_[0];
  cloud->design.finishColor = cloudColors_[1];
}

// Aiming and shooting.

void Weapons::frame(double ms) {
  if (ms <= 0 || isFrozen_) return;
  // The weapon built last acts first. Gone ones match neither branch and are passed over.
  for (size_t i = weapons_.size(); i-- > 0;) {
    Weapon& weapon = *weapons_[i];
    if (weapon.isActive()) {
      aimAndShoot(weapon, ms);
    } else if (weapon.isAlive()) {
      advanceWork(weapon, ms);
    }
  }
}

void Weapons::aimAndShoot(Weapon& weapon, double ms) {
  const double now = battle_.time->now();
  if (weapon.freqTimer > 0 && now >= weapon.freqTimer) {
    // Keeps the planned end and not the present time, which is a little later; shootAtEnemy()
    // counts on from it.
    weapon.lastInterval = std::exchange(weapon.freqTimer, 0);
    weapon.allowed = true;
  }
  // A type that does not turn gets no target here, so its aim() is called without one and shoot()
  // is not reached. Its whole effect has to come from aim().
  if (weapon.action->turns()) {
    keepTarget(weapon);
    if (!weapon.lockedOnEnemy) targetInRange(weapon);
    if (weapon.lockedOnEnemy) face(weapon, ms);
  }
  const bool isOnTarget = weapon.lockedOnEnemy && weapon.transTo == 0;
  weapon.action->aim(isOnTarget ? weapon.lockedOnEnemy.get() : nullptr, ms);
  const bool isReady = weapon.shootingAllowed && weapon.transTo == 0 && weapon.freqTimer == 0;
  // aim() may have let go of the target, as the launcher's does, so the lock is tested again.
  if (weapon.lockedOnEnemy && isReady) shootAtEnemy(weapon, ms);
}

void Weapons::keepTarget(Weapon& weapon) {
  // A lock that was cleared on purpose, by a strike, a rocket or a new priority, ends here and
  // leaves the two flags as they are. Only a target that is lost below costs the weapon its
  // readiness.
  if (!weapon.lockedOnEnemy.isSet()) return;
  const Enemy& enemy = *weapon.lockedOnEnemy;
  // Measured to the enemy's edge: it is kept until it has left the circle completely.
  const float reach = weapon.stats().visibilityRange + Enemy::radius;
  if (enemy.isTarget() && isWithin(weapon.position, enemy.position, reach)) return;
  weapon.lockedOnEnemy = nullptr;
  // shootingAllowed returns when the next turn ends, allowed when an interval ends. If none is
  // running by then, shootAtEnemy() first starts an empty one, and the shot leaves after it.
  weapon.allowed = weapon.shootingAllowed = false;
}

// Among equals the one that has entered first.
void Weapons::targetInRange(Weapon& weapon) {
  const int aimprio = this->aimprio;
  const float range = weapon.stats().visibilityRange;
  // The smallest pair wins. For the strongest the sign is turned: 50 and 80 hitpoints become -50
  // and -80, and the 80 is chosen. With priority 1 all values are 0 and the index alone decides.
  const auto rank = [aimprio](const Enemy& enemy) {
    const double value = aimprio == 2   ? enemy.hitpoints
                         : aimprio == 3 ? -enemy.hitpoints
                         : aimprio == 4 ? enemy.remainingPath()
                                        : 0;
    return std::pair(value, enemy.theNewEnemyIndex);
  };
  Enemy* best = nullptr;
  std::pair<double, int> bestRank;
  battle_.enemies->near(weapon.position, range, [&](Enemy& enemy) {
    // Who only just touches the range beside or above the weapon would be lost again at once.
    const Point way = enemy.position - weapon.position;
    if (std::abs(way.x) >= range + 4 || std::abs(way.y) >= range + 4) return;
    const auto enemyRank = rank(enemy);
    if (best && enemyRank >= bestRank) return;
    best = &enemy;
    bestRank = enemyRank;
  });
  if (best) lock(weapon, *best);
}

// The turn takes longer the further the bearing, counted from 0 to 360, lies from the facing.
void Weapons::lock(Weapon& weapon, Enemy& enemy) {
  weapon.lockedOnEnemy = Ref<Enemy>(&enemy);
  float bearing = getAngle(weapon.position, enemy.position);
  if (bearing < 0) bearing += 360;
  // Facing 30 with the target at 90 takes 60 * 0.5 + 120 = 150 ms. While transTo is set, aim()
  // gets no target and no shot leaves.
  weapon.transTo = battle_.time->now() + std::abs(weapon.sprite->rotation - bearing) * 0.5 + shortestTurn;
}

// Turns the shorter way, so that the weapon faces its moving target when the turn ends, and then follows it.
void Weapons::face(Weapon& weapon, double ms) {
  const float bearing = getAngle(weapon.position, weapon.lockedOnEnemy->position);
  const double left = weapon.transTo - battle_.time->now();
  float& rotation = weapon.sprite->rotation;
  if (left > 0) {
    // The remainder lies between -180 and 180: from 170 to -170 it is 20 and not -340.
    const float way = std::remainder(bearing - rotation, 360.f);
    // This share gives even steps towards a target that stands still. With 40 degrees to go, 30 ms
    // left and frames of 10 ms, it turns 40 * 10 / 40 = 10, then 30 * 10 / 30 = 10, and so on. A
    // moving target changes the way, and the later steps make up for it.
    rotation = std::remainder(rotation + way * static_cast<float>(ms / (left + ms)), 360.f);
    return;
  }
  rotation = bearing;
  // Only the end of a turn gives permission. Without a turn transTo is 0 already, and the flag
  // stays as it was.
  if (std::exchange(weapon.transTo, 0) > 0) weapon.shootingAllowed = true;
}

void Weapons::shootAtEnemy(Weapon& weapon, double ms) {
  // An interval that follows another at once begins where that one ended, so that the rhythm does not drift.
  const double now = battle_.time->now();
  // An interval ended at 1000 and this frame of 16 ms is at 1008: the next one counts from 1000.
  // If the weapon had no target for longer than a frame, it counts from now.
  const double start = now - weapon.lastInterval < ms ? weapon.lastInterval : now;
  weapon.freqTimer = start + weapon.stats().shootFrequency;
  if (!std::exchange(weapon.allowed, false)) return;  // after a kill or a lost target an interval is lost
  weapon.action->shoot(*weapon.lockedOnEnemy);
}

void Weapons::stopweaponsnowfornewaimprio() {
  for (const Ref<Weapon>& weapon : weapons_) {
    if (!weapon->isActive()) continue;
    weapon->lockedOnEnemy = nullptr;
    // May be set at once: without a target nothing is shot, and lock() sets transTo, which holds
    // the shot back until the new turn ends. allowed is not touched, so the change costs no
    // interval.
    weapon->shootingAllowed = true;
  }
}

void Weapons::attackSelectedEnemy(Enemy& enemy) {
  // Under these rules an enemy that is visible but no target yet makes the weapons in reach drop
  // their locks; they choose again in the next frame.
  const bool breaksLocks =
      battle_.rules.older.weapon.turnsWhenOrdered && enemy.isVisible;  // also while it fades in
  if (!enemy.isTarget() && !breaksLocks) return;
  auto circle = enemy.unit->image("images/enemytargetcircle.png", 16, 16);
  circle->blend = engine::Blend::additive;
  circle->setScale(0.25f);
  battle_.time->to(
      circle, {{engine::Property::xScale, 2}, {engine::Property::yScale, 2}},
      {.ms = 260, .delay = 1, .easing = engine::Easing::outQuad, .done = [circle] { circle->remove(); }});
  for (const Ref<Weapon>& weapon : weapons_) {
    const float reach = weapon->stats().visibilityRange + Enemy::radius;
    const bool canAttack = weapon->isActive() && weapon->action->turns();
    if (!canAttack || !isWithin(weapon->position, enemy.position, reach)) continue;
    if (!enemy.isTarget()) {
      weapon->lockedOnEnemy = nullptr;
      continue;
    }
    // Here the weapon has to turn in its usual time and may not shoot before it has. The gatling
    // takes the quick way below.
    if (battle_.rules.older.weapon.turnsWhenOrdered && weapon->type != campaign::gatlingGun) {
      weapon->shootingAllowed = false;
      lock(*weapon, enemy);
      continue;
    }
    weapon->lockedOnEnemy = Ref<Enemy>(&enemy);
    // No turn is timed, so face() jumps to the bearing in the next frame. freqTimer still runs: an
    // order does not shorten the interval.
    weapon->transTo = 0;
    weapon->shootingAllowed = true;
  }
}

// The drone's boost.

void Weapons::strengthen(Point centre, float radius) {
  boostCentre_ = centre;
  boostRadius_ = radius;
  for (const Ref<Weapon>& weapon : weapons_) {
    // A weapon in the middle of an upgrade or a sale is left out, and finishing the work does not
    // bring the boost later.
    if (!weapon->isActive() || !isWithin(centre, weapon->position, radius + Weapon::radius)) continue;
    boost(*weapon);
    // Slow rings do no damage. Whoever builds one in the circle still sees that the boost reaches it.
    weapon->aweaponstrongeffect->visible = weapon->type != campaign::slowRing;
  }
}

void Weapons::boost(Weapon& weapon) {
  // Takes away the emitter of an earlier boost before its Ref is overwritten; otherwise it would
  // stay on the field.
  endBoost(weapon);
  weapon.doublestrengthby_sw3_weapon = true;
  weapon.aweaponstrongeffect = battle_.field->layer(Layer::effects)->emitter("p_strongerweapon.json");
  weapon.aweaponstrongeffect->moveTo(weapon.position.x, weapon.position.y);
  weapon.aweaponstrongeffect->design.startColor = shell::palette::weapon[weapon.type];
  weapon.aweaponstrongeffect->blend = battle_.glow();
}

void Weapons::endBoost(Weapon& weapon) {
  weapon.doublestrengthby_sw3_weapon = false;
  if (weapon.aweaponstrongeffect) weapon.aweaponstrongeffect->remove();
}

void Weapons::removeactiveweaponstrongeffects() {
  // With a radius of 0, placeWeaponOnScreen() boosts no further weapons.
  boostRadius_ = 0;
  for (const Ref<Weapon>& weapon : weapons_) endBoost(*weapon);
}

// The reactor is lost.

void Weapons::freeze() {
  // Nothing here clears this again. Frames, upgrades, sales and speed-ups all test it, so work
  // that was running stays where it is.
  isFrozen_ = true;
  removeactiveweaponstrongeffects();
  for (const Ref<Weapon>& weapon : weapons_) {
    weapon->lockedOnEnemy = nullptr;
    weapon->action->freeze();
    weapon->sprite->pause();
  }
}

void Weapons::explode(Weapon& weapon) {
  // Makes a second call for the same weapon harmless, as removeSoldWeapon() marks it gone. Weapons
  // in work explode too, and none of them pays a refund.
  if (!weapon.isAlive()) return;
  removeSoldWeapon(weapon);
  const Point place = weapon.position;
  auto crater = battle_.field->layer(Layer::decals)->image("images/weaponcrater.png", 32, 32);
  crater->blend = engine::Blend::multiply;
  crater->rotation = static_cast<float>(battle_.game.engine.random(1, 360));
  crater->moveTo(place.x, place.y);
  auto dust = battle_.field->burst("dust2.json", place);
  if (weapon.type <= battle_.rules.older.weapon.lastColoredDust)
    dust->design.startColor = dust->design.finishColor = shell::palette::weapon[weapon.type];
  battle_.field->burst("vehicle_explosion_1.json", place);
  battle_.game.sounds->effect("vehicleExplosion");
}

}  // namespace battle
