// How a battle is played. A planner makes a plan from an order; a kind of battle is a name and a planner.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "battle/field.h"
#include "battle/hud_kit.h"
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

  // What only older forms of the battle change.
  struct {
    int lastLevel = campaign::levelsInWorld;    // whose win finishes the world
    std::optional<shell::LevelIdentity> retry;  // what a retry plays; empty: the same level
  } older;
};

// What the scene does around the battle.
struct Staging {
  std::optional<shell::LevelIdentity> lastPlayed;  // the main menu tells it from now on
  std::optional<shell::LevelIdentity> music;       // whose music plays; none: what was chosen before

  // What only older forms of the battle change.
  struct {
    bool startsByItself = false;  // else with the first tap
    // Called 1500 ms after that; controls stay locked until `done`.
    std::function<void(Battle&, engine::Callback done)> story;
    bool isLoudAtOnce = false;  // the music does not fade in, and everything else stops
    bool hearsSwitches = true;  // the player's, for sounds and voices
    bool tellsErrors = true;    // in a dialog, which leads out; else only the analytics service hears of them
    bool sinksUnderNotch = true;
    shell::Themed pictures = shell::Themed::all;
  } older;
};

struct BattlePlan {
  Level level;
  Rules rules;
  Ending ending;
  Staging staging;

  OverlaysFactory overlays;  // none: the battle opens nothing over itself

  // Parts that only older forms of the battle replace. Empty ones are today's.
  struct {
    std::unique_ptr<MapView> map;
    std::unique_ptr<WeaponKit> weapons;
    std::unique_ptr<HudKit> hud;
    std::function<void(Level& level, float visibleTop, bool hasNotch)> layOut = battle::layOut;
    // Where the back key leads; from a battle to the menu it asks. Empty: nowhere.
    std::string returnTo = shell::scene::mainMenu;
  } older;
};

// Throws std::runtime_error when the level cannot be played.
using Planner = std::function<BattlePlan(shell::Game&, const shell::LevelOrder&)>;

// Campaign, random, endless, casual and downloaded levels, and what their card tells.
BattlePlan planLevel(shell::Game& game, const shell::LevelOrder& order);
shell::CardSubject levelCard(const shell::Game& game, const shell::LevelOrder& order);

}  // namespace battle
