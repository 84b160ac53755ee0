#include "dormant/battles.h"

#include <algorithm>

#include "battle/scene.h"
#include "dormant/early_hud.h"
#include "dormant/leftovers.h"
#include "dormant/old_weapons.h"
#include "dormant/ripple.h"
#include "dormant/story_popup.h"
#include "menu/mission_overlays.h"

namespace dormant {
namespace {

using battle::BattlePlan;
using shell::LevelIdentity;
using shell::LevelOrder;
using shell::Mode;

constexpr const char* emptySlot = "images/weapon5emptyslot.png";

// As the game's texts call it.
std::string deviceLanguage(const shell::Game& game) {
  const std::string code = game.engine.device->language();
  for (const auto& [other, own] : {std::pair{"sv", "se"}, {"ko", "kr"}, {"nb", "no"}, {"ja", "jp"}}) {
    if (code == other) return own;
  }
  return code;
}

// What an edition cannot play becomes the campaign's current level.
LevelOrder orderAmong(std::initializer_list<Mode> modes, const shell::Game& game, const LevelOrder& order) {
  if (std::find(modes.begin(), modes.end(), order.mode) != modes.end()) return order;
  return {.battle = order.battle, .level = game.position()};
}

BattlePlan planWith(shell::Game& game, const LevelOrder& order) {
  BattlePlan plan = battle::planLevel(game, order);
  plan.overlays = menu::missionOverlays;
  plan.returnTo = "";
  plan.staging.tellsErrors = false;
  plan.rules.tacticBox = false;
  plan.rules.weakLasers = false;
  plan.rules.bonusButton = false;
  plan.rules.bonus.price = 2;
  plan.rules.bonus.needed = {2, 2};
  if (plan.rules.finger != battle::Rules::Finger::dragAWeapon)
    plan.rules.finger = battle::Rules::Finger::none;
  return plan;
}

// Bomb and black hole; the bonus weapon can be changed in every level that has five slots.
BattlePlan planWithTwoSpecialWeapons(shell::Game& game, const LevelOrder& order) {
  BattlePlan plan = planWith(
      game, orderAmong({Mode::campaign, Mode::random, Mode::endlessTest, Mode::creatorMap}, game, order));
  const LevelIdentity& level = plan.level.identity;
  const bool isEndlessTest = level == shell::endlessTestLevel;
  if (isEndlessTest) plan.staging.lastPlayed = game.position();
  plan.staging.music = LevelIdentity{};
  plan.staging.pictures = shell::Themed::mysticOnly;

  battle::Rules& rules = plan.rules;
  rules.specialWeapons[2] = false;
  rules.helpButton = rules.helpButton && !isEndlessTest;
  rules.bonusButton = level.system == progress::kepler && plan.level.weaponsallowed == campaign::buyBarSlots;
  rules.bonus.appearsLate = false;
  if (level.system == progress::kepler) rules.reactorLight = "labbackground";
  rules.enemy.lastResistance = 3;
  rules.enemy.lastBossLight = 24;
  rules.weapon.lastColoredDust = 5;
  plan.weapons = std::make_unique<OldWeapons>(OldWeapons::Sixth::flickeringBolt);
  return plan;
}

BattlePlan planConflictCopy(shell::Game& game, const LevelOrder& order) {
  return planWithTwoSpecialWeapons(
      game, orderAmong({Mode::campaign, Mode::random, Mode::endlessTest}, game, order));
}

// The fifth slot is empty until the player chooses a weapon for it.
BattlePlan planOriginal(shell::Game& game, const LevelOrder& order) {
  BattlePlan plan = planWithTwoSpecialWeapons(game, order);
  battle::Rules& rules = plan.rules;
  if (plan.level.identity == shell::endlessTestLevel) {
    rules.bombStrength = 25000;
    plan.staging.lastPlayed = {};
  }
  if (order.mode == Mode::creatorMap) {
    rules.scorePerKill = {};
    battle::showEnemiesOf(game.position(), plan.level);
  }
  rules.bonusButton = false;
  rules.bonus.emptySlot = emptySlot;
  rules.bonus.speaks = false;
  rules.weapon.lastColored = 5;
  rules.ringWave.startsAtItsPortal = false;
  rules.end.blowsUp = false;
  plan.weapons = std::make_unique<OldWeapons>(OldWeapons::Sixth::flash);
  return plan;
}

// The roads had colours of their own in each level.
battle::ColorPair roadsOf(const LevelIdentity& level) {
  using engine::rgb;
  constexpr battle::ColorPair light = {rgb(224, 226, 235), rgb(204, 208, 222)},
                              plain = {rgb(60, 64, 50), rgb(27, 49, 33)};
  constexpr battle::ColorPair mossy[] = {{rgb(41, 60, 44), rgb(17, 29, 0)},
                                         {rgb(25, 81, 56), rgb(6, 51, 0)},
                                         {rgb(77, 79, 79), rgb(46, 47, 53)},
                                         {rgb(69, 84, 52), rgb(29, 53, 22)}};
  if (level.system == progress::kepler || level.world == 1) return light;
  if (level.world == 3) return {rgb(61, 50, 56), rgb(135, 91, 70)};
  if (level.world >= 6) return {rgb(104, 47, 144), rgb(35, 4, 39)};
  return level.level >= 2 && level.level <= 5 ? mossy[level.level - 2] : plain;
}

// One road, one special weapon, no resistances, and the dead stay where they fell.
BattlePlan planWithOneRoad(shell::Game& game, const LevelOrder& asked) {
  const LevelOrder order = orderAmong({Mode::campaign}, game, asked);
  BattlePlan plan = planWith(game, order);
  battle::Level& level = plan.level;
  level.paths.resize(1);
  level.portals = {};
  if (const auto* setup = game.levelData().setup(level.identity.galaxy, level.identity.system,
                                                 level.identity.world, level.identity.level)) {
    level.money = setup->startmoney;
    level.reactorHealth = setup->reactorhealth;
  }
  plan.layOut = [&game](battle::Level& level, float visibleTop, bool) {
    for (battle::Point& point : level.paths.front()) point = point + battle::Point{game.left(), visibleTop};
  };
  plan.staging.music = {};
  plan.staging.isLoudAtOnce = true;
  plan.staging.hearsSwitches = false;
  plan.staging.sinksUnderNotch = false;
  plan.staging.pictures = shell::Themed::none;

  battle::Rules& rules = plan.rules;
  rules.specialWeapons = {false, false, false};
  rules.bombStrength = 50;
  rules.bomb = {.cooldown = 60000,
                .growthDelay = 500,
                .growthTime = 2000,
                .checks = 25,
                .hitsNewcomers = true,
                .plainStatus = "images/weaponselect/sw_status.png"};
  rules.bonus.emptySlot = emptySlot;
  rules.bonus.speaks = false;
  rules.bonus.language = deviceLanguage(game);
  rules.helpButton = level.identity.system == progress::sol && level.identity.world <= 3;
  rules.stopLine = 86;
  rules.showsStopLine = false;
  rules.roads = roadsOf(level.identity);
  rules.enemy = {.lastResistance = 0, .lastBossLight = 20, .spin = 0, .quickSpin = 0.1f, .bodiesStay = true};
  rules.weapon.lastColored = 5;
  rules.weapon.lastColoredDust = 0;
  rules.weapon.isTinted = false;
  rules.weapon.rocketReach = 0.5f;
  rules.weapon.slowRings = {{0.2f, 0, 1}};
  rules.weapon.slowRingsGrow = false;
  const auto lit = [](engine::Color color, float red, float green, float blue) {
    return engine::Color{std::min(1.f, color.r + red), std::min(1.f, color.g + green),
                         std::min(1.f, color.b + blue)};
  };
  const engine::Color road = rules.roads->inner;
  rules.weapon.gatlingHits = {{lit(road, 0.1f, 0.1f, 0.1f), lit(road, 0.6f, 0.4f, 0.5f)}};
  rules.weapon.isPlainlyHeard = rules.weapon.turnsWhenOrdered = true;
  rules.ringWave = {.startsAtItsPortal = false, .isHeard = false};
  rules.reactorLight = "labbackground";
  rules.end.explodes = false;
  rules.end.menuMusic = true;
  rules.end.wonTutorial = rules.end.won;
  rules.end.lostTutorial = rules.end.lost;
  plan.weapons = std::make_unique<OldWeapons>(OldWeapons::Sixth::fire);
  return plan;
}

BattlePlan planNovember(shell::Game& game, const LevelOrder& order) {
  BattlePlan plan = planWithOneRoad(game, order);
  plan.hud = std::make_unique<PictureKit>();
  plan.map = std::make_unique<RipplingMap>(RipplingMap::Radii{.shot = 36});
  return plan;
}

// The oldest one begins by itself and tells each level's story first.
BattlePlan planLevelCopy(shell::Game& game, const LevelOrder& asked, bool marksTargets) {
  constexpr int lastLevel = 6;
  game.record.actualLevel = std::min(game.record.actualLevel, lastLevel);
  LevelOrder order = asked;
  order.level.level = std::min(order.level.level, lastLevel);
  BattlePlan plan = planWithOneRoad(game, order);
  const LevelIdentity level = plan.level.identity;
  const bool isTutorial = battle::isTutorial(level);

  const bool isGerman = game.engine.device->language() == "de";
  plan.hud = std::make_unique<EarlyKit>(
      marksTargets, isGerman && isTutorial ? olderEnemies(*game.engine.files) : std::vector<OlderEnemy>{});
  plan.map = std::make_unique<RipplingMap>(RipplingMap::Radii{36, 96, 256});
  plan.returnTo = "levelselection_system";
  plan.staging.lastPlayed = {};
  plan.staging.startsByItself = true;
  plan.staging.story = [pages = storyOf(game, level)](battle::Battle& battle, engine::Callback done) {
    tellStory(battle, pages, std::move(done));
  };

  battle::Rules& rules = plan.rules;
  rules.specialWeapons[0] = !isTutorial || level.level > 5;
  rules.bonusButton = plan.level.weaponsallowed == campaign::buyBarSlots;
  rules.bonus.appearsLate = false;
  rules.bonus.isLeft = true;
  rules.finger = battle::Rules::Finger::none;
  rules.reactorNumbers = "images/reactornumbers.png";
  rules.enemy.quickSpin = 0;
  rules.enemy.hidesBeside = false;
  rules.weapon.lastColored = 0;
  rules.weapon.gatlingHits.resize(campaign::weaponLevels, rules.weapon.gatlingHits.front());
  rules.weapon.hasOwnPlatform = true;
  rules.weapon.scale = 1;
  rules.weapon.toolFrames = {1, 2, 3, 4, 5, 6, 7, 8, 8, 7, 6, 5, 4, 3, 2, 1};
  rules.weapon.toolTime = 2000;
  rules.weapon.slowRings = {{0.2f, 0, 1}, {0.3f, 0, 1},    {0.4f, 0, 1},    {0.5f, 0, 1},
                            {0.6f, 0, 1}, {0.8f, 0.1f, 1}, {0.9f, 0.2f, 1}, {1, 0.3f, 0.9f}};
  rules.ringWave.fades = false;
  rules.end.vibrates = false;
  rules.end.ringAlpha = 1;
  rules.end.hudStays = rules.end.victimsBurst = true;
  rules.end.roadsStay = isTutorial;
  rules.end.blowsUp = !isTutorial;
  rules.end.wonTutorial = "VO_goodjob";
  rules.end.lostTutorial = "";
  return plan;
}

BattlePlan planAttractMenu(shell::Game& game, const LevelOrder& order) {
  BattlePlan plan = planLevelCopy(game, order, false);
  plan.returnTo = "vekterrascreen";
  plan.ending.retry = LevelIdentity{};
  return plan;
}

}  // namespace

void registerBattles(shell::Game& game) {
  const auto add = [&game](const char* name, battle::Planner planner,
                           std::vector<Mode> startedOnLastPage = {Mode::random}) {
    battle::registerBattle(game, name,
                           {.subject = [&game](const auto& order) { return battle::levelCard(game, order); },
                            .startedOnLastPage = std::move(startedOnLastPage)},
                           std::move(planner));
  };
  add("level (MacBook-Pros in Konflikt stehende Kopie 2019-01-22)", planConflictCopy);
  add("level_original", planOriginal, {Mode::random, Mode::endlessTest});
  add("_OLD_nov2017_level", planNovember);
  add("level copy",
      [](shell::Game& game, const LevelOrder& order) { return planLevelCopy(game, order, true); });
  add("_original_newmainmenu", planAttractMenu);
}

}  // namespace dormant
