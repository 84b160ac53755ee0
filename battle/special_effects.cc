/*
 * Carries out the three special weapons: bomb, black hole and drone. A launch marks the target and
 * sends something flying there; when the flight ends, its callback removes the markers and starts
 * the effect. Bomb and black hole then look for enemies every 100 ms on a repeating timer, while
 * the drone strengthens the weapons round it once and flies off later. The stages are chained by
 * transitions and timers of battle_.time, so the timers and nodes kept in members are what stop()
 * needs to break off an effect halfway.
 */
#include "battle/special_effects.h"

#include <algorithm>

#include "battle/battle.h"
#include "shell/sound.h"

namespace battle {

using engine::Easing;
using engine::Property;

namespace {

constexpr double checkTime = 100;  // ms between two looks for enemies

constexpr double bombFlight = 3800;
// The bomb's circle grows from 32 to 32 * 3 = 96.
constexpr float bombReach = 32, bombGrowth = 3;

constexpr double blackHoleFlight = 3000;
// The reach is 29.44 at scale 1, thus about 10.6 at the full scale of 0.36.
constexpr float blackHoleReach = 128 * 0.23f, blackHoleSize = 0.36f;  // the reach at scale 1; the scale
// At one check per 100 ms the hole stays open for 8 s.
constexpr int blackholeChecks = 80;

constexpr double droneFlight = 3000, boostTime = 20500, pulseTime = 800;
constexpr float boostReach = 36;

}  // namespace

// Aiming and flight.

// The outer marker closes in on what the weapon will reach, which a disc in its colour shows.
SpecialEffects::Markers SpecialEffects::mark(Point target, float reach, Color color) {
  // All three weapons are marked here. The disc is drawn with the reach as its radius, so callers
  // pass the largest one that the effect grows to.
  const auto& layer = battle_.field->layer(Layer::marks);
  auto disc = layer->circle(reach, {color.r, color.g, color.b, 0.12f});
  disc->strokeWidth = 1.5f;
  disc->stroke = color;
  disc->moveTo(target.x, target.y);
  disc->alpha = 0;
  add(disc);
  battle_.time->to(disc, {{Property::alpha, 0.9f}}, {.ms = 300, .delay = 250});
  const auto marker = [&](const char* file, float scale) {
    auto image = layer->image(file, 128, 128);
    image->moveTo(target.x, target.y);
    image->alpha = 0.3f;
    image->setScale(scale);
    add(image);
    return image;
  };
  const Markers markers = {marker("images/weaponselect/SW_marker1.png", 1.7f),
                           marker("images/weaponselect/SW_marker2.png", 0.5f), disc};
  constexpr float outerRadius = 60, innerRadius = 46, gap = 4;  // as drawn
  const auto close = [this](const Ref<engine::Image>& marker, float scale) {
    battle_.time->to(marker, {{Property::xScale, scale}, {Property::yScale, scale}},
                     {.ms = 550, .easing = Easing::outQuad});
  };
  // The gap keeps the ring outside the disc: for the bomb (96 + 4) / 60 = 1.67, for the drone (36
  // + 4) / 60 = 0.67.
  close(markers.outer, (reach + gap) / outerRadius);
  // It starts at 0.5 and must not grow: the drone's 36 / 46 = 0.78 is held at 0.5, while the black
  // hole's shrinks to 0.23.
  close(markers.inner, std::min(0.5f, reach / innerRadius));
  turn(markers.outer, 360, 3000);
  turn(markers.inner, -360, 3300);
  battle_.game.sounds->effect("markhitarea");
  // The older bomb rule decides this for the other two weapons as well.
  if (!battle_.rules.older.bomb.isPlain())
    battle_.time->after(500, [this] { battle_.game.sounds->effect("bombstart", 2); });
  return markers;
}

// Remembers what stop() has to remove if the reactor is lost in mid-flight. Empty references are
// swept out on each call, so the list does not grow throughout the battle.
void SpecialEffects::add(const Ref<engine::Node>& flying) {
  std::erase_if(inFlight_, [](const Ref<engine::Node>& node) { return !node; });
  inFlight_.push_back(flying);
}

void SpecialEffects::turn(const Ref<engine::Image>& marker, float angle, double ms) {
  // The end of a turn starts the next one; the jump from 360 back to 0 cannot be seen.
  marker->rotation = 0;
  battle_.time->to(marker, {{Property::rotation, angle}},
                   {.ms = ms, .done = [this, marker, angle, ms] { turn(marker, angle, ms); }});
}

// Falls from above the screen and seems to go down to the ground.
Ref<engine::Group> SpecialEffects::drop(const char* file, engine::Size size, float& startX, Point target,
                                        double ms, const Markers& markers, engine::Callback arrived) {
  // startX refers to a member, bombX_ or blackHoleX_. It is read here and then set to the target's
  // x, so the next weapon of that kind falls from above this target.
  const Point start = battle_.field->toField({startX, battle_.game.top() - 32});
  startX = target.x;
  auto projectile = battle_.field->layer(Layer::marks)->group();
  add(projectile);
  projectile->image(file, size.width, size.height)->anchorY = 0.6f;
  projectile->moveTo(start.x, start.y);
  projectile->rotation = getAngle(start, target);
  // With inQuad the way covered is the square of the time share: a bomb has gone a quarter of it
  // after 1900 of 3800 ms and gathers speed as it seems to fall.
  battle_.time->to(
      projectile,
      {{Property::x, target.x}, {Property::y, target.y}, {Property::xScale, 0.1f}, {Property::yScale, 0.1f}},
      {.ms = ms, .easing = Easing::inQuad, .done = [projectile, markers, arrived] {
         projectile->remove();
         markers.remove();
         arrived();
       }});
  return projectile;
}

// Used by the bomb and by the black hole, so both report to the windows as a bombing.
void SpecialEffects::destroyEnemyAfterBombHit(Enemy& enemy) {
  battle_.windows->bombed();
  battle_.enemies->wreck(enemy);
  battle_.enemies->kill(enemy);
}

// Bomb.

void SpecialEffects::launchBomb(Point target) {
  drop("images/weaponselect/SW1_bomb.png", {78, 128}, bombX_, target, bombFlight,
       mark(target, bombReach * bombGrowth, shell::palette::accent[1]),
       [this, target] { explodeBomb(target); });
}

void SpecialEffects::flashUp(Point place) {
  // Where light cannot be added it is a stain that lasts: it must not cover weapons and enemies.
  const Layer layer = battle_.isOnWhite() ? Layer::decals : Layer::effects;
  auto glow = battle_.field->layer(layer)->image("images/weaponselect/bombglow.png", 256, 256);
  glow->moveTo(place.x, place.y);
  glow->fill = engine::rgb(47, 0, 170);
  glow->blend = battle_.glow();
  glow->alpha = 0;
  glow->setScale(0.25f);
  // The fade starts only when the rise is done, so the two do not pull at alpha together; the glow
  // is gone after about 8.3 s.
  battle_.time->to(glow, {{Property::alpha, 1}, {Property::xScale, 1}, {Property::yScale, 1}},
                   {.ms = 320, .delay = 4, .easing = Easing::inQuad, .done = [this, glow] {
                      battle_.time->to(
                          glow, {{Property::alpha, 0}},
                          {.ms = 8000, .easing = Easing::outQuad, .done = [glow] { glow->remove(); }});
                    }});
}

void SpecialEffects::explodeBomb(Point place) {
  auto crater = battle_.field->layer(Layer::ground)->image("images/weaponselect/bombcrater.png", 128, 128);
  crater->moveTo(place.x, place.y);
  crater->blend = engine::Blend::multiply;
  crater->alpha = 0;
  battle_.time->to(crater, {{Property::alpha, 0.3f}}, {.ms = 300, .delay = 200});

  const auto& effects = battle_.field->layer(Layer::effects);
  if (!battle_.rules.older.bomb.isPlain()) {
    flashUp(place);
    flash(place);
    spread(place);
    battle_.field->push();
  }
  for (const char* design : {"pbomb3.json", "pbomb2.json", "pbomb1.json", "bombdebris.json"})
    battle_.field->burst(design, place);
  auto bombsprite = effects->sprite({"images/weaponselect/bombsprite.png", 128, 128},
                                    {{"explosion", engine::frameRange(1, 16), 500, 1}});
  bombsprite->moveTo(place.x, place.y);
  // A plain pointer, as a reference held in the sprite's own callback would make the sprite keep
  // itself alive.
  bombsprite->onEnded = [bombsprite = bombsprite.get()] { bombsprite->remove(); };
  bombsprite->play();

  // age lives in the callback and counts 100, 200 and so on, up to 1400 ms with the default 14
  // checks.
  enemybombhittimer_ = battle_.time->every(
      checkTime, [this, place, age = 0.0]() mutable { checkbombradiusenemyhit(place, age += checkTime); },
      battle_.rules.bomb.checks);
  if (!battle_.rules.older.bomb.isPlain()) battle_.game.engine.device->vibrate();
  battle_.game.sounds->effect("bombhit");
}

// For a moment it outshines everything.
void SpecialEffects::flash(Point place) {
  auto light = battle_.field->layer(Layer::effects)->image("images/weaponselect/bombglow.png", 256, 256);
  light->moveTo(place.x, place.y);
  light->fill = engine::rgb(255, 214, 160);
  light->blend = battle_.glow();
  light->setScale(0.9f);
  battle_.time->to(light, {{Property::alpha, 0}, {Property::xScale, 2.8f}, {Property::yScale, 2.8f}},
                   {.ms = 420, .delay = 30, .easing = Easing::outQuad, .done = [light] { light->remove(); }});
}

// A ring of fire, as far as the bomb reaches at that moment.
void SpecialEffects::spread(Point place) {
  const auto& bomb = battle_.rules.bomb;
  constexpr float radius = 124;  // as drawn
  auto ring = battle_.field->layer(Layer::effects)->image("images/reactorRingWave.png", 256, 256);
  ring->moveTo(place.x, place.y);
  ring->fill = engine::rgb(255, 132, 40);
  ring->blend = battle_.glow();
  ring->setScale(0.05f);
  const auto grow = [this, ring](float reach, double ms, Easing easing, engine::Callback done) {
    battle_.time->to(ring, {{Property::xScale, reach / radius}, {Property::yScale, reach / radius}},
                     {.ms = ms, .easing = easing, .done = std::move(done)});
  };
  // The same delay, time and linear growth as in checkbombradiusenemyhit(): if only one is
  // changed, the ring no longer shows where enemies are hit. The scale is the reach over the drawn
  // radius, 96 / 124 = 0.77 at the end.
  grow(bombReach, bomb.growthDelay, Easing::outQuad, [=, this] {
    grow(bombReach * bombGrowth, bomb.growthTime, Easing::linear, [ring] { ring->remove(); });
    battle_.time->to(ring, {{Property::alpha, 0.15f}}, {.ms = bomb.growthTime, .easing = Easing::inQuad});
  });
}

// The circle grows, and everybody in it is hit again at every check.
void SpecialEffects::checkbombradiusenemyhit(Point place, double age) {
  const auto& bomb = battle_.rules.bomb;
  // With the defaults the reach stays 32 up to 360 ms; at 900 ms grown is 0.49 and the reach 63.4,
  // and the last check at 1400 ms has 92.5.
  const double grown = std::clamp((age - bomb.growthDelay) / bomb.growthTime, 0.0, 1.0);
  const float reach = bombReach * static_cast<float>(1 + (bombGrowth - 1) * grown);
  battle_.enemies->stopHitSmoke();
  const auto hit = [this](Enemy& enemy) {
    // The damage adds up over the checks: with the defaults 14 times 50 takes 700 from an enemy
    // that is inside throughout.
    enemy.hitpoints -= battle_.rules.bombStrength;
    if (enemy.hitpoints <= 0) {
      destroyEnemyAfterBombHit(enemy);
    } else {
      battle_.enemies->showHit(enemy);
    }
  };
  battle_.enemies->near(place, reach, hit);
  if (!battle_.rules.older.bomb.hitsNewcomers) return;
  for (const Ref<Enemy>& enemy : battle_.enemies->all()) {
    // Only those not yet attackable are taken. Their radius is added, so it is enough when the
    // body touches the circle.
    const bool isNew = enemy->isVisible && !enemy->isAttackable;
    if (isNew && isWithin(place, enemy->position, reach + Enemy::radius)) hit(*enemy);
  }
}

// Black hole.

void SpecialEffects::launchBlackHole(Point target) {
  auto projectile = drop("images/weaponselect/SW2_bomb.png", {89, 89}, blackHoleX_, target, blackHoleFlight,
                         mark(target, blackHoleReach * blackHoleSize, shell::palette::weapon[4]),
                         [this, target] { explode_sw2_Bomb(target); });
  // drop() has turned the projectile along its way; this transition replaces that angle by a
  // random one in the course of the same flight.
  const float angle = static_cast<float>(battle_.game.engine.random(1, 360));
  battle_.time->to(projectile, {{Property::rotation, angle}},
                   {.ms = blackHoleFlight, .easing = Easing::inQuad});
}

void SpecialEffects::explode_sw2_Bomb(Point place) {
  // Under the enemies: a boss passes over it.
  const auto& layer = battle_.field->layer(Layer::rings);
  SW2_blackholeparticle_ = layer->emitter("sw2.json");
  SW2_blackholeparticle_->moveTo(place.x, place.y);
  SW2_blackholecircle_ = layer->image("images/weaponselect/blackhole_sw2.png", 128, 128);
  SW2_blackholecircle_->moveTo(place.x, place.y);
  SW2_blackholecircle_->rotation = static_cast<float>(battle_.game.engine.random(1, 360));
  SW2_blackholecircle_->setScale(0.05f);
  SW2_blackholecircle_->alpha = 0;
  battle_.time->to(SW2_blackholecircle_, {{Property::alpha, 1}}, {.ms = 180, .easing = Easing::inQuad});
  battle_.time->to(SW2_blackholecircle_,
                   {{Property::xScale, blackHoleSize}, {Property::yScale, blackHoleSize}},
                   {.ms = 750, .delay = 80, .easing = Easing::inQuad});
  // The repeat count and the test for the last check use the same constant and must go on doing
  // so, or the hole might never close.
  sw2_blackholetimer_ = battle_.time->every(
      checkTime, [this, place, check = 0]() mutable { checkBlackHoleEnemyHit(place, ++check); },
      blackholeChecks);
  battle_.game.engine.device->vibrate();
  battle_.game.sounds->effect("blackhole");
}

void SpecialEffects::checkBlackHoleEnemyHit(Point place, int check) {
  // The last check only closes the hole, so 79 of the 80 take enemies.
  if (check == blackholeChecks) {
    closeBlackHole();
    return;
  }
  battle_.enemies->stopHitSmoke();
  // The reach follows the picture while it grows, from 1.5 at scale 0.05 to 10.6 at 0.36. Bosses
  // are spared.
  battle_.enemies->near(place, blackHoleReach * SW2_blackholecircle_->xScale, [this](Enemy& enemy) {
    if (!enemy.isBoss()) destroyEnemyAfterBombHit(enemy);
  });
}

void SpecialEffects::closeBlackHole() {
  SW2_blackholeparticle_->removeWhenDone = true;
  SW2_blackholeparticle_->stop();
  battle_.time->cancel(SW2_blackholecircle_);
  // The callback has its own reference, as the member may already belong to the next black hole by
  // then.
  battle_.time->to(
      SW2_blackholecircle_, {{Property::xScale, 0.01f}, {Property::yScale, 0.01f}},
      {.ms = 540, .easing = Easing::inQuad, .done = [hole = SW2_blackholecircle_] { hole->remove(); }});
}

// Drone.

void SpecialEffects::launchDrone(Point target) {
  const shell::Game& game = battle_.game;
  const int highest = static_cast<int>(game.top() + 48 + game.bheight);
  const float y = static_cast<float>(game.engine.random(highest, 480 - 128));
  const Point start = battle_.field->toField({game.left() - 64, y});
  SW3_bomb_ = battle_.field->layer(Layer::marks)->group();
  add(SW3_bomb_);
  SW3_bomb_->moveTo(start.x, start.y);
  SW3_bomb_->emitter("ufo.json")->absolute = true;  // the trail
  auto sprite =
      SW3_bomb_->sprite({"images/weaponselect/powerdrone.png", 64, 64}, {{"fly", {1, 1, 1, 2, 3, 4}, 730}});
  sprite->play();
  SW3_bomb_->setScale(0.15f);
  pulse(true);
  // Two transitions with opposite easings bend the flight: at half time the drone has gone 75 % of
  // the way in y but 25 % in x.
  battle_.time->to(SW3_bomb_, {{Property::y, target.y}}, {.ms = droneFlight, .easing = Easing::outQuad});
  // mark() runs while the callback is being made, so the markers appear at launch and not on
  // arrival.
  battle_.time->to(SW3_bomb_, {{Property::x, target.x}},
                   {.ms = droneFlight,
                    .easing = Easing::inQuad,
                    .done = [this, target, markers = mark(target, boostReach, shell::palette::weapon[1])] {
                      markers.remove();
                      explode_sw3_Bomb(target);
                    }});
}

// Calls itself at the end of each half, so the drone goes on growing, shrinking and turning, also
// while it waits over the weapons. Each quarter turn is added to the present rotation, which
// avoids a jump.
void SpecialEffects::pulse(bool grows) {
  const float scale = grows ? 0.3f : 0.15f;
  battle_.time->to(
      SW3_bomb_,
      {{Property::xScale, scale}, {Property::yScale, scale}, {Property::rotation, SW3_bomb_->rotation + 90}},
      {.ms = pulseTime, .done = [this, grows] { pulse(!grows); }});
}

void SpecialEffects::explode_sw3_Bomb(Point place) {
  const auto& layer = battle_.field->layer(Layer::rings);
  auto disc = layer->image("images/weaponselect/blackhole_sw2.png", 128, 128);
  disc->moveTo(place.x, place.y);
  disc->rotation = static_cast<float>(battle_.game.engine.random(1, 360));
  disc->setScale(0.05f);
  battle_.time->to(disc, {{Property::xScale, 0.66f}, {Property::yScale, 0.66f}},
                   {.ms = 600, .delay = 30, .easing = Easing::inQuad});
  battle_.time->to(disc, {{Property::alpha, 0}},
                   {.ms = 1300, .delay = 100, .easing = Easing::outQuad, .done = [disc] { disc->remove(); }});
  theringeffect_ = layer->emitter("p_spw3ring.json");
  theringeffect_->moveTo(place.x, place.y);
  theringeffect_->design.startColor = engine::rgb(96, 255, 0);
  theringeffect_->design.finishColor = engine::rgb(23, 0, 0);
  theringeffect_->alpha = 0.1f;
  SW3_blackholeparticle_ = layer->emitter("sw3.json");
  SW3_blackholeparticle_->moveTo(place.x, place.y);
  SW3_blackholeparticle_->alpha = 0.05f;
  battle_.game.sounds->effect("makeweapnsstrong");
  battle_.weapons->strengthen(place, boostReach);
  // The drone itself stays over the place while its boost lasts; after 20.5 s leave() ends both.
  boostTimer_ = battle_.time->after(boostTime, [this] { leave(); });
}

void SpecialEffects::leave() {
  battle_.weapons->removeactiveweaponstrongeffects();
  for (const auto& emitter : {theringeffect_, SW3_blackholeparticle_}) {
    emitter->removeWhenDone = true;
    emitter->stop();
  }
  const shell::Game& game = battle_.game;
  const float y = static_cast<float>(game.engine.random(static_cast<int>(game.top()) + 64, 480 - 88));
  const Point goal = battle_.field->toField({game.right() + 64, y});
  battle_.time->to(SW3_bomb_, {{Property::x, goal.x}}, {.ms = 3100, .delay = 2, .easing = Easing::inQuad});
  battle_.time->to(SW3_bomb_, {{Property::y, goal.y}}, {.ms = 3000, .delay = 1, .easing = Easing::outQuad});
  // The later of the two transitions ends after 3102 ms, so at 4700 ms the drone is already beyond
  // the right edge.
  battle_.time->after(4700, [this] { SW3_bomb_->remove(); });
}

// The reactor is lost.

void SpecialEffects::stop() {
  // A timer is null as long as its weapon has not struck. Cancelling boostTimer_ also means that a
  // pending leave() no longer comes.
  for (const auto& timer : {enemybombhittimer_, sw2_blackholetimer_, boostTimer_}) {
    if (timer) timer->cancel();
  }
  for (const auto& node : inFlight_) node->remove();
  if (SW2_blackholecircle_) SW2_blackholecircle_->remove();
  for (const auto& emitter : {SW2_blackholeparticle_, theringeffect_, SW3_blackholeparticle_}) {
    if (emitter) emitter->stop();
  }
}

}  // namespace battle
