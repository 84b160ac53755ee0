// How a battle is played. A planner makes a plan from an order; a kind of battle is a name and a planner.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "battle/field.h"
#include "battle/level.h"
#include "battle/overlays.h"
#include "battle/rules.h"
#include "battle/weapon.h"

namespace battle {

// What follows from the result, and where the player goes then.
struct Ending {
  bool countsInCampaign = false;  // high score, badge, next colony; the progress is saved
  shell::LevelIdentity place;     // whose colours, voices and questions the result takes
  bool hintsAfterWins = true;
  std::string leaveTo = shell::scene::mainMenu;  // the scene behind the way out that is no retry
  std::string leaveAtEnd = "end.menu", leaveInPause = "end.menu";  // that way's names: keys of texts
};

struct BattlePlan {
  Level level;
  Rules rules;
  Ending ending;

  // Parts that can be replaced. Empty ones are today's.
  OverlaysFactory overlays;
  std::unique_ptr<MapView> map;
  std::unique_ptr<WeaponKit> weapons;
  void (*layOut)(Level& level, float visibleTop, bool hasNotch) = battle::layOut;
  std::string returnTo =
      shell::scene::mainMenu;  // where the back key leads; from a battle to the menu it asks
};

// Throws std::runtime_error when the level cannot be played.
using Planner = std::function<BattlePlan(shell::Game&, const shell::LevelOrder&)>;

// Campaign, random, endless, casual and downloaded levels, and what their card tells.
BattlePlan planLevel(shell::Game& game, const shell::LevelOrder& order);
shell::CardSubject levelCard(const shell::Game& game, const shell::LevelOrder& order);

}  // namespace battle
