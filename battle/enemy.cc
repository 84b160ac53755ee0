/*
 * Takes the enemies of a battle from their portals to their death or to the reactor.
 * startNewWave() queues records with a countdown, and frame() drives the rest: it admits those
 * that are due, fades them in, walks and shows them, then drops the gone and rebuilds the cells of
 * targets. Hits, slowing and smoke arrive through hurt(), slow() and burn(). A dead enemy is first
 * marked as dying and stays in the list until its time is up. stop() ends entering and walking,
 * while the dying are still cleared away by frame().
 */
#include "battle/enemy.h"

#include <algorithm>

#include "battle/battle.h"
#include "battle/colortype.h"
#include "battle/enemy_info.h"
#include "shell/sound.h"
#include "shell/theme.h"

namespace battle {
namespace {

using engine::Easing;
using engine::Property;

constexpr size_t mostOnField = campaign::maxEnemiesInWave;  // the others wait at their portals
constexpr double fadeInTime = 300;
constexpr double removalDelay = 240;  // of a killed enemy
constexpr double ringDeathTime = 500;
constexpr float lifeBarHeight = 10;  // above the enemy
constexpr double hitLightTime = 110;
constexpr float bossSize = 1.45f;  // only to the eye: they are hit like the others
constexpr float haloAlpha = 0.55f;

const std::vector<engine::Sequence>& electricity() {
  static const std::vector<engine::Sequence> sequences = {
      {"electro",
       {1, 2, 3, 4, 5, 6, 7, 8, 2, 4, 6, 1, 3, 5, 7, 8, 1, 2, 3, 6,
        7, 4, 5, 8, 2, 3, 5, 6, 1, 4, 7, 3, 8, 4, 5, 6, 2, 4, 7},
       2500}};
  return sequences;
}

float sizeOf(const Enemy& enemy) { return enemy.isBoss() ? bossSize : 1; }

// `part` 0 is the colour itself, 1 white.
Color lighter(Color color, float part) {
  // 0.2 with part 0.5 gives 0.6.
  const auto lit = [part](float value) { return value + (1 - value) * part; };
  return {lit(color.r), lit(color.g), lit(color.b), color.a};
}

// Dark colours would drown on the road.
Color readable(Color color) {
  constexpr float darkest = 0.48f;
  const float brightness = 0.3f * color.r + 0.59f * color.g + 0.11f * color.b;
  // The part is chosen so that the result has exactly the brightness `darkest`: black becomes a
  // grey of 0.48. The weights add up to 1, which makes this work out.
  return brightness < darkest ? lighter(color, (darkest - brightness) / (1 - brightness)) : color;
}

std::string bossEffect(int kind, int lastOfItsOwn) {
  // Kinds from 17 to lastOfItsOwn have an effect of their own; the others share number 32. With
  // lastOfItsOwn at 20, kind 18 gives boss18.json and 21 gives boss32.json.
  return "boss" + std::to_string(kind > 16 && kind <= lastOfItsOwn ? kind : 32) + ".json";
}

}  // namespace

float Enemy::remainingPath() const {
  if (!waypoints || waypointindex >= waypoints->size()) return 0;
  // The rest of the current leg, then the whole legs after it.
  float way = getDistance(position, (*waypoints)[waypointindex]);
  for (size_t i = waypointindex + 1; i < waypoints->size(); ++i)
    way += getDistance((*waypoints)[i - 1], (*waypoints)[i]);
  return way;
}

// Only calculates, so it can also look into the future; walk() stores the result. Unlike
// remainingPath() it needs waypoints to be set.
Enemy::Place Enemy::ahead(double ms) const {
  Place place = {position, waypointindex};
  // speed is a time per distance, so a higher value is slower: at speed 40, 20 ms make 1 unit, and
  // a slowDownFactor of 2 halves that.
  float way = static_cast<float>(2 * ms / (speed * slowDownFactor));
  for (; place.waypointindex < waypoints->size(); ++place.waypointindex) {
    const Point goal = (*waypoints)[place.waypointindex];
    const float distance = getDistance(place.position, goal);
    // With 4 left to walk and 10 to the goal, it ends at 0.4 of the leg. A way that just reaches
    // the goal counts as passing it, so an index equal to the size means the end of the path.
    // Points that coincide never lead to a division by 0.
    if (way < distance) {
      place.position = place.position + (goal - place.position) * (way / distance);
      break;
    }
    way -= distance;
    place.position = goal;
  }
  return place;
}

Enemies::Enemies(Battle& battle)
    : battle_(battle),
      halos_(battle.field->layer(Layer::enemies)->group()),
      units_(battle.field->layer(Layer::enemies)->group()),
      lifeBars_(battle.field->layer(Layer::enemies)->group()) {
  // Covers all waves in advance, including enemies still to come. explodeEnemy() and an arrival at
  // the reactor each take one off.
  enemyCount = campaign::countEnemies(battle_.level.waves);
}

// Entering.

void Enemies::startNewWave(const campaign::Wave& wave) {
  if (isStopped_) return;
  double startsIn = 0;
  for (const campaign::WaveEnemy& enemy : wave.enemies) {
    // Spawn times are gaps between neighbours: 500, 300, 300 start at 500, 800 and 1100 ms.
    startsIn += enemy.spawntime;
    // Only a pointer to the record is kept, so the wave must stay where it is until its enemies
    // have entered or stop() clears the list.
    waiting_.push_back({&enemy, startsIn, ++entered_});
  }
}

void Enemies::admitWaiting(double ms) {
  bool somebodyEnters = false;
  // |= evaluates its right side each time, which is needed here: all countdowns must go down, also
  // after one has run out or while the field is full.
  for (Waiting& next : waiting_) somebodyEnters |= (next.startsIn -= ms) <= 0;
  if (!somebodyEnters || enemies_.size() >= mostOnField) return;
  std::erase_if(waiting_, [this](const Waiting& next) {
    // Checked again for each enemy, as every one admitted takes up a place. Those left over keep
    // their countdown below 0 and enter once a place is free.
    if (next.startsIn > 0 || enemies_.size() >= mostOnField) return false;
    createEnemyUnit(next);
    return true;
  });
}

void Enemies::createEnemyUnit(const Waiting& next) {
  // A copy, because the difficulty changes it and the record of the level must stay as it was.
  campaign::WaveEnemy record = *next.record;
  if (battle_.rules.easierByDifficulty) applyDifficulty(record, battle_.game.difficulty);

  auto enemy = engine::make<Enemy>();
  enemy->enemyIndex = record.enemynumber;
  enemy->theNewEnemyIndex = next.order;
  enemy->hitpoints = enemy->maxhitpoints = record.hitpoints;
  // At least 1, since ahead() divides by it.
  enemy->speed = std::max(record.speed, 1);
  enemy->deathmoney = record.deathmoney;
  enemy->scorePoints = battle_.rules.scorePerKill.value_or(record.scorePoints);
  if (record.resistance <= battle_.rules.older.enemy.lastResistance) enemy->resistance = record.resistance;
  enemy->rotationON = record.rotationON;
  enemy->color = getColor(record.colorID);
  // Points into the level's data. The path needs two points or more: draw() takes the first
  // direction from them.
  enemy->waypoints = &battle_.level.path(record.spawnpoint);
  enemy->position = enemy->waypoints->front();
  // The time since it was due counts towards the fade: a countdown of -20 starts at 20 of the 300
  // ms.
  enemy->fadedIn = -next.startsIn;
  draw(*enemy);
  enemies_.push_back(enemy);
}

void Enemies::draw(Enemy& enemy) {
  enemy.unit = units_->group();
  enemy.unit->name = "enemy";
  enemy.unit->alpha = 0;
  enemy.unit->moveTo(enemy.position.x, enemy.position.y);
  const float size = sizeOf(enemy);
  auto touchArea = enemy.unit->rectangle(26 * size, 26 * size);
  // Invisible, but hitTestable keeps it touchable; it is larger than the 16-point sprite to make
  // it easier to hit.
  touchArea->alpha = 0;
  touchArea->hitTestable = true;
  if (enemy.isBoss()) {
    enemy.bossappearance =
        enemy.unit->emitter(bossEffect(enemy.enemyIndex, battle_.rules.older.enemy.lastBossLight));
    enemy.bossappearance->absolute = true;
    enemy.bossappearance->setScale(size);
  }
  enemy.halo = halos_->image("images/look/halo.png", 26 * size, 26 * size);
  enemy.halo->fill = enemy.color;
  enemy.halo->blend = battle_.glow();
  const auto& sequences = battle_.level.enemySequences;
  enemy.newEnemySprite = enemy.unit->sprite({battle_.level.enemySheet, 16, 16},
                                            sequences.empty() ? getEnemySequenceData() : sequences);
  enemy.newEnemySprite->setSequence(enemySequence(enemy.enemyIndex));
  enemy.newEnemySprite->fill = readable(enemy.color);
  enemy.newEnemySprite->rotation = getAngle((*enemy.waypoints)[0], (*enemy.waypoints)[1]);
  enemy.newEnemySprite->setScale(size);
  enemy.newEnemySprite->play();
  enemy.statusbarFill = lifeBars_->image("images/enemystatusbar_fill.png", 12 * size, 2);
  enemy.statusbarFill->fill = shell::palette::accent[4];

  // The enemy is captured by reference: a Ref held by its own unit would keep it alive in a
  // circle.
  enemy.unit->onTouch = [this, &enemy](const engine::TouchEvent& event) {
    return battle_.windows->statuslistener2(enemy, event);
  };
}

void Enemies::fadeIn(Enemy& enemy, double ms) {
  // The cap makes the comparison with fadeInTime below exact. At 150 ms part is 0.5, which gives
  // an alpha of 0.25 and a scale of 0.625.
  enemy.fadedIn = std::min(enemy.fadedIn + ms, fadeInTime);
  const float part = static_cast<float>(enemy.fadedIn / fadeInTime);
  enemy.unit->alpha = enemy.statusbarFill->alpha = part * part;
  enemy.halo->alpha = haloAlpha * part * part;
  enemy.unit->setScale(0.5f + 0.5f * part * part);
  if (enemy.fadedIn == fadeInTime) enemy.isAttackable = true;
}

// Walking.

void Enemies::frame(double ms) {
  if (ms > 0 && !isStopped_) admitWaiting(ms);
  for (size_t i = 0; i < enemies_.size(); ++i) {
    Enemy& enemy = *enemies_[i];
    // Comes before the check of isStopped_, so that victims of the ring are cleared away after
    // stop() too.
    if (enemy.isDying) {
      if ((enemy.goneIn -= ms) <= 0) removeEnemyUnit(enemy);
      continue;
    }
    if (!isStopped_ && ms > 0) {
      if (!enemy.isAttackable) {
        fadeIn(enemy, ms);
      } else if (!walk(enemy, ms)) {
        removeEnemyUnit(enemy);
        // The enemy is still part of enemyCount during this call; it is taken off afterwards.
        battle_.hitReactor(enemy);
        --enemyCount;
        continue;
      }
    }
    show(enemy);
    showHit(enemy, ms);
  }
  // Only now, as the loop above goes by index. The cells hold bare pointers and are therefore
  // rebuilt right after.
  std::erase_if(enemies_, [](const Ref<Enemy>& enemy) { return enemy->isGone; });
  sortIntoCells();
}

bool Enemies::walk(Enemy& enemy, double ms) {
  // The slowing ends before the step, so the frame in which it runs out is walked at full speed.
  if (enemy.slowedFor > 0 && (enemy.slowedFor -= ms) <= 0) {
    enemy.slowDownFactor = 1;
    if (enemy.electricWaveFX) enemy.electricWaveFX->visible = false, enemy.electricWaveFX->pause();
  }
  const auto [position, waypointindex] = enemy.ahead(ms);
  const bool hasPassedAPoint = waypointindex > enemy.waypointindex;
  enemy.position = position;
  enemy.waypointindex = waypointindex;
  // Must come before turn(), which reads the waypoint at this index.
  if (waypointindex == enemy.waypoints->size()) return false;
  if (hasPassedAPoint) turn(enemy);
  return true;
}

// The shorter way round.
void Enemies::turn(Enemy& enemy) {
  if (!enemy.rotationON) return;
  const Path& path = *enemy.waypoints;
  float goal = getAngle(path[enemy.waypointindex - 1], path[enemy.waypointindex]);
  float& rotation = enemy.newEnemySprite->rotation;
  // Brings the angle into 0 to 360: 730 becomes 10, and -30 becomes 330, as fmod keeps the sign.
  rotation = std::fmod(rotation, 360.f);
  if (rotation < 0) rotation += 360;
  // From 350 to 10 the goal becomes 370: a turn of 20 instead of 340 back.
  if (rotation - goal > 180) goal += 360;
  battle_.time->to(enemy.newEnemySprite, {{Property::rotation, goal}}, {.ms = 200});
}

void Enemies::show(Enemy& enemy) {
  if (isStopped_) return;
  enemy.unit->moveTo(enemy.position.x, enemy.position.y);
  enemy.halo->moveTo(enemy.position.x, enemy.position.y);
  enemy.statusbarFill->moveTo(enemy.position.x, enemy.position.y - lifeBarHeight * sizeOf(enemy));
  const bool isBeside = enemy.position.x < battle_.game.left() - Enemy::radius ||
                        enemy.position.x > battle_.game.right() + Enemy::radius;
  const auto& older = battle_.rules.older.enemy;
  enemy.isVisible = !isBeside || !older.hidesBeside;
  enemy.unit->visible = enemy.halo->visible = enemy.statusbarFill->visible = enemy.isVisible;
  // Enemies that do not face their way spin a little in each frame. The first term grows for fast
  // walkers, the second for slow ones, since a high speed value means slow.
  if (!enemy.rotationON)
    enemy.newEnemySprite->rotation += older.spin / enemy.speed + older.quickSpin * enemy.speed;
}

// Every hit is seen on the enemy itself, whatever else flashes around it.
void Enemies::showHit(Enemy& enemy, double ms) {
  if (enemy.hitLight <= 0) return;
  // Fades from 1 to 0 in 110 ms. Stopping at exactly 0 matters: that last pass restores the plain
  // colour before the early return above takes over.
  enemy.hitLight = std::max(0.f, enemy.hitLight - static_cast<float>(ms / hitLightTime));
  enemy.newEnemySprite->fill = lighter(readable(enemy.color), 0.55f * enemy.hitLight);
}

void Enemies::sortIntoCells() {
  for (auto& cell : cells_) cell.clear();
  for (const Ref<Enemy>& enemy : enemies_) {
    if (enemy->isTarget())
      cells_[row(enemy->position.y) * columns + column(enemy->position.x)].push_back(enemy.get());
  }
}

void Enemies::slow(Enemy& enemy, double factor, double ms, Color color) {
  // A slowing that is under way is neither extended nor strengthened by another.
  if (enemy.isSlowed() || !enemy.isTarget()) return;
  enemy.slowDownFactor = factor;
  enemy.slowedFor = ms;
  // Made at the first slowing and then reused; walk() hides and pauses it when the time is over.
  if (!enemy.electricWaveFX) {
    enemy.electricWaveFX = enemy.unit->sprite({"images/electricHit.png", 16, 16}, electricity());
    enemy.electricWaveFX->blend = engine::Blend::additive;
  }
  enemy.electricWaveFX->fill = color;
  enemy.electricWaveFX->visible = true;
  enemy.electricWaveFX->play();
}

void Enemies::burn(Enemy& enemy) {
  if (!enemy.hitsmoke) {
    const bool resists = enemy.resistance == campaign::laser;
    enemy.hitsmoke = enemy.unit->emitter(resists ? "laserres.json" : "groundsmoke.json");
    enemy.hitsmoke->absolute = !resists;
  } else if (!enemy.hitsmoke->isPlaying()) {
    enemy.hitsmoke->start();
  }
  Ref<Enemy> handle(&enemy);
  // Each enemy is listed once. The Ref keeps it valid here even after frame() has dropped it,
  // until stopHitSmoke() lets it go.
  if (std::find(burning_.begin(), burning_.end(), handle) == burning_.end()) burning_.push_back(handle);
}

void Enemies::stopHitSmoke(const std::vector<Enemy*>& except) {
  std::erase_if(burning_, [&](const Ref<Enemy>& enemy) {
    if (std::find(except.begin(), except.end(), enemy.get()) != except.end()) return false;
    if (enemy->hitsmoke) enemy->hitsmoke->stop();
    return true;
  });
}

// Dying.

bool Enemies::hurt(Enemy& enemy, double damage) {
  // True is returned only for the hit that kills; a hit on something that is no target changes
  // nothing.
  if (!enemy.isTarget()) return false;
  enemy.hitpoints -= damage;
  if (enemy.hitpoints <= 0) {
    kill(enemy);
    return true;
  }
  showHit(enemy);
  return false;
}

void Enemies::showHit(Enemy& enemy) {
  enemy.hitLight = 1;
  const float part = static_cast<float>(enemy.hitpoints / enemy.maxhitpoints);
  enemy.statusbarFill->xScale = part;
  enemy.statusbarFill->fill = lifeColor(part);
}

// The limits belong to the upper colour: 0.6 still gives entry 4 and 0.3 entry 2, while 0.29 gives
// entry 1.
Color lifeColor(float part) { return shell::palette::accent[part >= 0.6f ? 4 : part >= 0.3f ? 2 : 1]; }

void Enemies::kill(Enemy& enemy) {
  // Keeps the reward and the count from being booked twice for one enemy.
  if (enemy.isDying || enemy.isGone) return;
  // A kill with hitpoints left brings them to 0; a value already below 0 stays.
  enemy.hitpoints = std::min(enemy.hitpoints, 0.0);
  explodeEnemy(enemy);
  battle_.purse.addReward(enemy.deathmoney, enemy.scorePoints);
}

void Enemies::explodeEnemy(Enemy& enemy) {
  enemy.isAttackable = enemy.isVisible = false;
  enemy.isDying = true;
  // The entry remains in the list for this time; frame() counts it down and removes the unit.
  enemy.goneIn = removalDelay;
  enemy.unit->visible = enemy.halo->visible = enemy.statusbarFill->visible = false;
  enemy.unit->onTouch = nullptr;
  if (enemy.hitsmoke) enemy.hitsmoke->stop();
  --enemyCount;

  const bool bodyStays = battle_.rules.older.enemy.bodiesStay;
  if (!bodyStays) burst(enemy, {{"explosionparticel3", 1, true}});
  burst(enemy, {{"explosionparticel2", 1, false},
                {"explosionparticel", 0.75f, true},
                {"explosionparticel", 1, false}});
  glow(enemy);
  battle_.field->splash(enemy.position, enemy.color, !bodyStays);
  if (bodyStays) leaveEnemyCorpse(enemy);
  battle_.game.sounds->effect(enemy.isBoss() ? "vehicleExplosion" : "explosion1");
}

void Enemies::leaveEnemyCorpse(const Enemy& enemy) {
  auto body =
      battle_.field->layer(Layer::decals)->sprite({battle_.level.enemySheet, 16, 16}, getEnemySequenceData());
  // Newer bodies lie below the older ones.
  body->toBack();
  body->setSequence(enemySequence(enemy.enemyIndex) + " Death");
  body->play();
  constexpr double cracked = 150;  // ms; soon after, it is in pieces that reach beyond their frame
  battle_.time->after(cracked, [body] { body->pause(); });
  body->moveTo(enemy.position.x, enemy.position.y);
  body->fill = readable(enemy.color);
  body->alpha = 0.6f;
  // A scale from 1 to 1.5, so that bodies of the same kind differ.
  body->setScale(static_cast<float>(battle_.game.engine.random(100, 150)) / 100);
  body->rotation = static_cast<float>(battle_.game.engine.random(1, 360));
}

void Enemies::burst(const Enemy& enemy, std::initializer_list<Burst> bursts) {
  const char* ending = battle_.isOnWhite() ? "_opaque.json" : ".json";
  for (const Burst& burst : bursts) {
    auto effect = battle_.field->layer(Layer::effects)->emitter(std::string(burst.design) + ending);
    effect->moveTo(enemy.position.x, enemy.position.y);
    effect->setScale(burst.scale);
    effect->design.tint(enemy.color);
    // Ends almost transparent instead of at the design's own final alpha.
    if (burst.staysFaint) effect->design.finishColor.a = 0.05f;
    battle_.time->after(1500, [effect] { effect->remove(); });
  }
}

void Enemies::glow(const Enemy& enemy) {
  auto light = battle_.field->layer(Layer::effects)->image("images/reactorflash.png", 64, 64);
  light->moveTo(enemy.position.x, enemy.position.y);
  light->fill = enemy.color;
  light->blend = battle_.glow();
  light->alpha = 0.5f;
  light->setScale(0.1f);
  battle_.time->to(light, {{Property::alpha, 0}, {Property::xScale, 3}, {Property::yScale, 3}},
                   {.ms = 1000, .delay = 1, .easing = Easing::outQuad, .done = [light] { light->remove(); }});
}

// Halo and life bar are in groups of their own and don't go with the unit. The list entry is only
// marked; frame() erases it.
void Enemies::removeEnemyUnit(Enemy& enemy) {
  enemy.isGone = true;
  enemy.isAttackable = enemy.isVisible = false;
  enemy.unit->remove();
  enemy.halo->remove();
  enemy.statusbarFill->remove();
}

void Enemies::stop() {
  isStopped_ = true;
  // Also drops the pointers to wave records.
  waiting_.clear();
  for (const Ref<Enemy>& enemy : enemies_) {
    enemy->newEnemySprite->pause();
    if (enemy->electricWaveFX) enemy->electricWaveFX->visible = false;
    if (!enemy->bossappearance) continue;
    // Bosses vanish at once; the ring still finds where they stood.
    enemy->bossappearance->stop();
    enemy->newEnemySprite->visible = enemy->halo->visible = enemy->statusbarFill->visible = false;
  }
}

// Death by the ring at the end. Unlike kill() it gives no reward and leaves enemyCount alone. The
// 500 ms until removal match the fade of the unit below.
void Enemies::DestroyThisEnemy(Enemy& enemy) {
  enemy.isAttackable = enemy.isVisible = false;
  enemy.isDying = true;
  enemy.goneIn = ringDeathTime;
  enemy.hitpoints = 0;
  enemy.newEnemySprite->setSequence(enemySequence(enemy.enemyIndex) + " Death");
  enemy.newEnemySprite->play();
  enemy.halo->visible = enemy.statusbarFill->visible = false;
  if (enemy.hitsmoke) enemy.hitsmoke->stop();
  if (battle_.rules.older.end.victimsBurst) {
    // The body on the decal layer takes over, so the unit is hidden at once instead of fading.
    enemy.unit->visible = false;
    leaveEnemyCorpse(enemy);
    return wreck(enemy);
  }
  battle_.time->to(enemy.unit, {{Property::alpha, 0}}, {.ms = ringDeathTime});
  burst(enemy, {{"explosionparticel", 0.75f, true}, {"explosionparticel", 1, false}});
  battle_.field->splash(enemy.position, enemy.color, false);
  battle_.game.sounds->effect("explosion1");
}

void Enemies::wreck(const Enemy& enemy) {
  // The vehicle look needs both the rule and a tutorial level.
  const bool isVehicle = battle_.rules.older.end.victimsBurst && battle_.level.identity.isTutorial();
  for (const char* design : {isVehicle ? "dust2.json" : "dust.json",
                             isVehicle ? "vehicle_explosion_1.json" : "enemy_explosion_1.json"})
    battle_.field->burst(design, enemy.position);
  battle_.game.sounds->effect(isVehicle ? "vehicleExplosion" : "explosion1");
}

}  // namespace battle
