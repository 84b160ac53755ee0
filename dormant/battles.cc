/*
 * Builds the battle plans of five registered scenes in layers. planWith starts from today's plan
 * and switches parts off, planWithTwoSpecialWeapons and planWithOneRoad each shape it for a family
 * of scenes, and the outer planners change what is left. A later layer overwrites what an earlier
 * one set, so the order of the calls and assignments decides the final values. registerBattles
 * hands each planner over together with the function that makes the card shown for the level.
 */
#include "dormant/battles.h"

#include <algorithm>

#include "battle/battle.h"
#include "battle/hud_kit.h"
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

// As the game's texts call it.
std::string deviceLanguage(const shell::Game& game) {
  const std::string code = game.engine.device->language();
  // The first pair is spelled out because the element type is deduced from it; the bare braces
  // then take that type. "ja" becomes "jp", while a code without a pair, such as "de", is returned
  // as it is.
  for (const auto& [other, own] : {std::pair{"sv", "se"}, {"ko", "kr"}, {"nb", "no"}, {"ja", "jp"}}) {
    if (code == other) return own;
  }
  return code;
}

// Every few seconds its three cartridges light up, one after the other.
void drawEmptySlot(engine::Group& slot) {
  slot.image("images/weapon5emptyslot.png", 48, 64);
  // 47 frames share the 4100 ms, about 87 ms each: the slot rests on frame 1 for some 3.8 s, then
  // frames 2 to 4 pass in about a quarter of a second.
  std::vector<int> frames(44, 1);
  frames.insert(frames.end(), {2, 3, 4});
  auto cartridges =
      slot.sprite({"images/weaponselect/SW_overlay.png", 95, 95}, {{"patronen", std::move(frames), 4100}});
  cartridges->setScale(0.29f);
  cartridges->y = -4;
  cartridges->play();
}

// Lightning coils and shock rings are sold under the same sign.
class AmmunitionBar final : public battle::BuyBar {
 public:
  using BuyBar::BuyBar;

 private:
  void drawSlot(Slot& slot, int type) override {
    // The base class goes first, for the picture must exist before its frame can be changed. Types
    // 6 and 7 then both show frame 5.
    BuyBar::drawSlot(slot, type);
    if (type > campaign::buyBarSlots) slot.weapontypimg->setFrame(5);
  }
};

class AmmunitionKit final : public battle::HudKit {
 public:
  std::unique_ptr<battle::BuyBar> buyBar(battle::Battle& battle) override {
    return std::make_unique<AmmunitionBar>(battle);
  }
};

// What an edition cannot play becomes the campaign's current level.
LevelOrder orderAmong(std::initializer_list<Mode> modes, const shell::Game& game, const LevelOrder& order) {
  if (std::find(modes.begin(), modes.end(), order.mode) != modes.end()) return order;
  // Only the battle is taken over from the order; the mode and whatever else is not named here get
  // their defaults.
  return {.battle = order.battle, .level = game.record.position};
}

BattlePlan planWith(shell::Game& game, const LevelOrder& order) {
  // The planners below rely on this running first: they switch some of these rules on again, such
  // as the bonus button.
  BattlePlan plan = battle::planLevel(game, order);
  plan.overlays = menu::missionOverlays;
  plan.older.returnTo = "";
  plan.staging.older.tellsErrors = false;
  plan.rules.tacticBox = false;
  plan.rules.weakLasers = false;
  plan.rules.bonusButton = false;
  plan.rules.bonusPrice = 2;
  plan.rules.bonusNeeded = {2, 2};
  // A finger that shows how to drag a weapon is kept; every other kind is dropped.
  if (plan.rules.finger != battle::Rules::Finger::dragAWeapon)
    plan.rules.finger = battle::Rules::Finger::none;
  return plan;
}

// Bomb and black hole; the bonus weapon can be changed in every level that has five slots.
BattlePlan planWithTwoSpecialWeapons(shell::Game& game, const LevelOrder& order) {
  // The order is narrowed before planning, so that the level in the plan already belongs to the
  // mode that will be played. planConflictCopy narrows it beforehand without creatorMap, and
  // passing through this wider list changes nothing more.
  BattlePlan plan = planWith(
      game, orderAmong({Mode::campaign, Mode::random, Mode::endlessTest, Mode::creatorMap}, game, order));
  const LevelIdentity& level = plan.level.identity;
  const bool isEndlessTest = level == shell::endlessTestLevel;
  // For the endless test the campaign's position counts as last played; planOriginal clears it
  // again.
  if (isEndlessTest) plan.staging.lastPlayed = game.record.position;
  plan.staging.music = LevelIdentity{};
  plan.staging.older.pictures = shell::Themed::mysticOnly;

  battle::Rules& rules = plan.rules;
  battle::OlderRules& older = rules.older;
  rules.specialWeapons[2] = false;
  // This can only take the help button away, never add one that the plan did not have.
  rules.helpButton = rules.helpButton && !isEndlessTest;
  // planWith has switched the button off. It returns only in kepler levels that allow exactly five
  // weapons; with four allowed it stays away.
  rules.bonusButton = level.system == progress::kepler && plan.level.weaponsallowed == campaign::buyBarSlots;
  older.bonus.appearsLate = false;
  if (level.system == progress::kepler) older.reactorLight = "labbackground";
  older.enemy.lastResistance = 3;
  older.enemy.lastBossLight = 24;
  older.weapon.lastColoredDust = 5;
  older.ringWave.glows = false;
  plan.older.hud = std::make_unique<AmmunitionKit>();
  plan.older.weapons = std::make_unique<OldWeapons>(OldWeapons::Sixth::flickeringBolt);
  return plan;
}

BattlePlan planConflictCopy(shell::Game& game, const LevelOrder& order) {
  BattlePlan plan = planWithTwoSpecialWeapons(
      game, orderAmong({Mode::campaign, Mode::random, Mode::endlessTest}, game, order));
  plan.rules.older.bonus.button = {.beside = 14, .above = 64, .scale = 0.65f};
  return plan;
}

// The fifth slot is empty until the player chooses a weapon for it.
BattlePlan planOriginal(shell::Game& game, const LevelOrder& order) {
  BattlePlan plan = planWithTwoSpecialWeapons(game, order);
  battle::Rules& rules = plan.rules;
  battle::OlderRules& older = rules.older;
  // This must follow the shared planner, which has just set lastPlayed for the same level.
  if (plan.level.identity == shell::endlessTestLevel) {
    rules.bombStrength = 25000;
    plan.staging.lastPlayed = {};
  }
  // The asked mode can be tested here because the shared planner accepts creatorMap and does not
  // replace such an order.
  if (order.mode == Mode::creatorMap) {
    rules.scorePerKill = {};
    battle::showEnemiesOf(game.record.position, plan.level);
  }
  // Takes back what the shared planner may have allowed in a kepler level.
  rules.bonusButton = false;
  older.bonus.drawEmptySlot = drawEmptySlot;
  older.bonus.speaks = false;
  older.weapon.lastColored = 5;
  older.ringWave.startsAtItsPortal = false;
  older.end.blowsUp = false;
  // Replaces the OldWeapons made by the shared planner; the unique_ptr frees the earlier ones.
  plan.older.weapons = std::make_unique<OldWeapons>(OldWeapons::Sixth::flash);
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
  // The system is tested before the worlds, so every kepler level is light, even one in world 3 or
  // 6.
  if (level.system == progress::kepler || level.world == 1) return light;
  if (level.world == 3) return {rgb(61, 50, 56), rgb(135, 91, 70)};
  if (level.world >= 6) return {rgb(104, 47, 144), rgb(35, 4, 39)};
  // Worlds such as 2, 4 and 5 get here. Levels 2 to 5 pick entries 0 to 3, so level 3 has the pair
  // that starts with rgb(25, 81, 56); the bounds keep the index inside the four entries, and level
  // 1 or 6 is plain.
  return level.level >= 2 && level.level <= 5 ? mossy[level.level - 2] : plain;
}

// One road, one special weapon, no resistances, and the dead stay where they fell.
BattlePlan planWithOneRoad(shell::Game& game, const LevelOrder& asked) {
  const LevelOrder order = orderAmong({Mode::campaign}, game, asked);
  BattlePlan plan = planWith(game, order);
  battle::Level& level = plan.level;
  // Keeps the first path only. Should there be none, this adds an empty one, so front() below has
  // something to refer to.
  level.paths.resize(1);
  level.portals = {};
  // Without a setup for the level the planned money and reactor health stand.
  if (const auto* setup = game.levelData().setup(level.identity)) {
    level.money = setup->startmoney;
    level.reactorHealth = setup->reactorhealth;
  }
  // Moves the road from level coordinates to the screen: with left() at -40 and visibleTop at 5,
  // the point (10, 20) becomes (-30, 25). The points are changed in place, so a second call on the
  // same level would shift them again. The level parameter hides the local reference of that name,
  // which is gone once this planner returns; the game is held by reference and must outlive the
  // plan.
  plan.older.layOut = [&game](battle::Level& level, float visibleTop, bool) {
    for (battle::Point& point : level.paths.front()) point = point + battle::Point{game.left(), visibleTop};
  };
  plan.staging.music = {};
  plan.staging.older.isLoudAtOnce = true;
  plan.staging.older.hearsSwitches = false;
  plan.staging.older.sinksUnderNotch = false;
  plan.staging.older.pictures = shell::Themed::none;

  battle::Rules& rules = plan.rules;
  battle::OlderRules& older = rules.older;
  // planLevelCopy switches the first of these on again.
  rules.specialWeapons = {false, false, false};
  rules.bombStrength = 50;
  rules.bomb = {.cooldown = 60000, .growthDelay = 500, .growthTime = 2000, .checks = 25};
  older.bomb = {.hitsNewcomers = true, .plainStatus = "images/weaponselect/sw_status.png"};
  older.bonus.drawEmptySlot = drawEmptySlot;
  older.bonus.speaks = false;
  older.bonus.language = deviceLanguage(game);
  rules.helpButton = level.identity.system == progress::sol && level.identity.world <= 3;
  older.stopLine = 86;
  older.showsStopLine = false;
  older.roads = roadsOf(level.identity);
  // Assigning the whole struct also resets the members that are not named here, so single changes
  // have to come after it, as planLevelCopy makes them. The same goes for bomb and ringWave.
  older.enemy = {.lastResistance = 0, .lastBossLight = 20, .spin = 0, .quickSpin = 0.1f, .bodiesStay = true};
  older.weapon.lastColored = 5;
  older.weapon.lastColoredDust = 0;
  older.weapon.isTinted = false;
  older.weapon.rocketReach = 0.5f;
  older.weapon.rocketsKeepTarget = true;
  older.weapon.slowRings = {{0.2f, 0, 1}};
  older.weapon.slowRingsGrow = false;
  // Brightens a colour part by part and stops at 1: a red of 0.88 with 0.6 added gives 1 instead
  // of 1.48.
  const auto lit = [](engine::Color color, float red, float green, float blue) {
    return engine::Color{std::min(1.f, color.r + red), std::min(1.f, color.g + green),
                         std::min(1.f, color.b + blue)};
  };
  // The impacts take their tint from the road, so older.roads must have been chosen before this
  // line.
  const engine::Color road = older.roads->inner;
  older.weapon.gatlingHits = {{lit(road, 0.1f, 0.1f, 0.1f), lit(road, 0.6f, 0.4f, 0.5f)}};
  older.weapon.isPlainlyHeard = older.weapon.turnsWhenOrdered = true;
  older.weapon.gatlingFlash = 1;
  older.weapon.laserFlash = 1;
  older.markerStays = true;
  older.ringWave = {.startsAtItsPortal = false, .isHeard = false};
  older.reactorLight = "labbackground";
  older.end.explodes = false;
  older.end.menuMusic = true;
  // Tutorials end like other levels. These are copies made now, so a later change of won or lost
  // would not reach them; planLevelCopy sets its own.
  older.end.wonTutorial = older.end.won;
  older.end.lostTutorial = older.end.lost;
  plan.older.weapons = std::make_unique<OldWeapons>(OldWeapons::Sixth::fire);
  return plan;
}

BattlePlan planNovember(shell::Game& game, const LevelOrder& order) {
  BattlePlan plan = planWithOneRoad(game, order);
  plan.older.hud = std::make_unique<PictureKit>();
  // Only the radius for shots is given, the others keep their defaults; planLevelCopy names all
  // three.
  plan.older.map = std::make_unique<RipplingMap>(RipplingMap::Radii{.shot = 36});
  return plan;
}

constexpr int lastLevel = 6;  // of a world, in the oldest edition
LevelOrder upToLast(LevelOrder order) {
  // Works on its own copy, so the caller's order stays as it was: level 8 becomes 6, level 4
  // remains 4.
  order.level.level = std::min(order.level.level, lastLevel);
  return order;
}

// The oldest one begins by itself and tells each level's story first.
BattlePlan planLevelCopy(shell::Game& game, const LevelOrder& asked, bool marksTargets) {
  // Capping the asked order is not enough: for a mode other than campaign, planWithOneRoad falls
  // back on this position. The game's record itself is changed, and stays so after planning. With
  // a position at level 8, a random order leads to level 6.
  game.record.position.level = std::min(game.record.position.level, lastLevel);
  BattlePlan plan = planWithOneRoad(game, upToLast(asked));
  plan.ending.older.lastLevel = lastLevel;
  const LevelIdentity level = plan.level.identity;
  const bool isTutorial = level.isTutorial();

  const bool isGerman = game.engine.device->language() == "de";
  // The list of older enemies is read only for a German tutorial; otherwise the kit gets an empty
  // one.
  plan.older.hud = std::make_unique<EarlyKit>(
      marksTargets, isGerman && isTutorial ? olderEnemies(*game.engine.files) : std::vector<OlderEnemy>{},
      "");
  plan.older.map = std::make_unique<RipplingMap>(RipplingMap::Radii{36, 96, 256});
  plan.older.returnTo = "levelselection_system";
  plan.staging.lastPlayed = {};
  plan.staging.older.startsByItself = true;
  // The pages are fetched now, while planning, and kept inside the function, which therefore needs
  // no reference to the game when the battle starts.
  plan.staging.older.story = [pages = storyOf(game, level)](battle::Battle& battle, engine::Callback done) {
    tellStory(battle, pages, std::move(done));
  };

  battle::Rules& rules = plan.rules;
  battle::OlderRules& older = rules.older;
  // Outside the tutorial it is there in every level. In the tutorial it needs a level above 5,
  // which with the cap at 6 means level 6 alone.
  rules.specialWeapons[0] = !isTutorial || level.level > 5;
  // Unlike in planWithTwoSpecialWeapons, the star system does not matter here.
  rules.bonusButton = plan.level.weaponsallowed == campaign::buyBarSlots;
  older.bonus.appearsLate = false;
  older.bonus.button = {.isLeft = true, .above = 76, .scale = 0.65f};
  rules.finger = battle::Rules::Finger::none;
  older.reactorNumbers = "images/reactornumbers.png";
  older.help = {"images/tutorial_explanation_early.png", "dormant.callwave"};
  older.fingerOffset = 40;
  older.enemy.quickSpin = 0;
  older.enemy.hidesBeside = false;
  older.weapon.lastColored = 0;
  // planWithOneRoad left a single entry; it is repeated until there are eight, one for each weapon
  // level.
  older.weapon.gatlingHits.resize(campaign::weaponLevels, older.weapon.gatlingHits.front());
  older.weapon.hasOwnPlatform = true;
  older.weapon.scale = 1;
  // Runs up and back down, so that a repeat starts on the frame where the last round ended.
  older.weapon.toolFrames = {1, 2, 3, 4, 5, 6, 7, 8, 8, 7, 6, 5, 4, 3, 2, 1};
  older.weapon.toolTime = 2000;
  // Eight entries, as many as weapon levels, in place of the single one from planWithOneRoad.
  older.weapon.slowRings = {{0.2f, 0, 1}, {0.3f, 0, 1},    {0.4f, 0, 1},    {0.5f, 0, 1},
                            {0.6f, 0, 1}, {0.8f, 0.1f, 1}, {0.9f, 0.2f, 1}, {1, 0.3f, 0.9f}};
  older.ringWave.fades = false;
  older.end.vibrates = false;
  older.end.ringAlpha = 1;
  older.end.hudStays = older.end.victimsBurst = true;
  // A tutorial keeps its roads and does not blow up; every other level does the reverse.
  older.end.roadsStay = isTutorial;
  older.end.blowsUp = !isTutorial;
  older.end.wonTutorial = "VO_goodjob";
  older.end.lostTutorial = "";
  return plan;
}

BattlePlan planAttractMenu(shell::Game& game, const LevelOrder& order) {
  BattlePlan plan = planLevelCopy(game, order, false);
  // Has to come after planLevelCopy, which sets returnTo to the level selection.
  plan.older.returnTo = "vekterrascreen";
  plan.ending.older.retry = LevelIdentity{};
  return plan;
}

}  // namespace

void registerBattles(shell::Game& game) {
  const auto add = [&game](const char* name, battle::Planner planner,
                           std::vector<Mode> startedOnLastPage = {Mode::random}, bool isShort = false) {
    // The battle code keeps this function after registerBattles has returned: isShort is copied,
    // while the game is referred to and must live on. For short editions the card caps the level
    // just as planLevelCopy does, so that an order for level 8 does not announce 8 and then play
    // 6.
    const auto subject = [&game, isShort](const LevelOrder& order) {
      return battle::levelCard(game, isShort ? upToLast(order) : order);
    };
    battle::registerBattle(game, name,
                           {.subject = subject, .startedOnLastPage = std::move(startedOnLastPage)},
                           std::move(planner));
  };
  add("level (MacBook-Pros in Konflikt stehende Kopie 2019-01-22)", planConflictCopy);
  add("level_original", planOriginal, {Mode::random, Mode::endlessTest});
  add("_OLD_nov2017_level", planNovember);
  // Fixes marksTargets at true, which leaves the two parameters that a planner takes;
  // planAttractMenu passes false instead.
  const auto planCopy = [](shell::Game& game, const LevelOrder& order) {
    return planLevelCopy(game, order, true);
  };
  add("level copy", planCopy, {Mode::random}, true);
  add("_original_newmainmenu", planAttractMenu, {Mode::random}, true);
}

}  // namespace dormant
