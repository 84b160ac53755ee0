#include "dormant/battles.h"

#include "battle/scene.h"
#include "menu/mission_overlays.h"

namespace dormant {
namespace {

using battle::BattlePlan;
using shell::LevelOrder;
using shell::Mode;

// What an edition cannot play becomes the campaign's current level.
LevelOrder orderAmong(std::initializer_list<Mode> modes, const shell::Game& game, LevelOrder order) {
  if (std::find(modes.begin(), modes.end(), order.mode) != modes.end()) return order;
  return {.battle = order.battle, .level = game.position()};
}

// Two special weapons, and no tactics.
BattlePlan planWithTwoSpecialWeapons(shell::Game& game, const LevelOrder& order) {
  BattlePlan plan =
      battle::planLevel(game, orderAmong({Mode::campaign, Mode::random, Mode::endlessTest}, game, order));
  plan.overlays = menu::missionOverlays;
  plan.rules.specialWeapons[2] = false;
  plan.rules.tacticBox = false;
  plan.rules.weakLasers = false;
  return plan;
}

BattlePlan planOriginal(shell::Game& game, const LevelOrder& order) {
  BattlePlan plan = planWithTwoSpecialWeapons(game, order);
  if (plan.level.identity == shell::endlessTestLevel) plan.rules.bombStrength = 25000;
  return plan;
}

}  // namespace

void registerBattles(shell::Game& game) {
  const auto add = [&game](const char* name, battle::Planner planner) {
    battle::registerBattle(game, name,
                           {.subject = [&game](const auto& order) { return battle::levelCard(game, order); }},
                           std::move(planner));
  };
  add("level (MacBook-Pros in Konflikt stehende Kopie 2019-01-22)", planWithTwoSpecialWeapons);
  add("level_original", planOriginal);
}

}  // namespace dormant
