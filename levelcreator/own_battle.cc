/*
 * Turns the draft into a battle. `playLevel` and `playShownWave` note in the draft whether one
 * wave or all are meant and have the game start; `planOwnLevel` builds level, rules and ways out
 * from that same draft. The rest supplies the walking and dying sequences and the titles for the
 * enemies of the chosen sheet.
 */
#include "levelcreator/own_battle.h"

#include <algorithm>
#include <stdexcept>

#include "levelcreator/draft.h"
#include "levelcreator/scenes.h"
#include "menu/mission_overlays.h"
#include "modes/path_preview.h"

namespace levelcreator {
namespace {

// Ground, reactor and bomb know these levels by their first colony.
constexpr shell::LevelIdentity plain = {1, progress::sol, 1, 1};
constexpr int testMoney = 20000;

// The order for the game names only the scene, the mode and the map. Whether one wave is meant
// reaches `planOwnLevel` through the draft, so the flag is set before the game is told to play.
void play(shell::Game& game, bool onlyShownWave) {
  Draft& draft = draftOf(game);
  draft.testingonlyonelevelnow = onlyShownWave;
  const int map = draft.level.theusedexistingpathnumber;
  game.play(
      {.battle = scenes::battle, .mode = shell::Mode::casual, .level = modes::levelOfMap(map), .map = map});
}

battle::Level levelOf(const shell::Game& game, const Draft& draft) {
  const PlayerLevel& from = draft.level;
  const std::string file = battle::campaignMap(modes::levelOfMap(from.theusedexistingpathnumber));
  const auto map = game.engine.files->read(engine::Folder::resources, file);
  if (!map) throw std::runtime_error(file + " is missing");

  battle::Level level;
  level.identity = plain;
  level.waves = draft.testingonlyonelevelnow ? returnWave(from, draft.actualwaveindex) : returnWave(from);
  if (level.waves.empty()) throw std::runtime_error("the level has no waves");
  battle::MapFile roads = battle::readMap(*map);
  level.paths = std::move(roads.paths);
  level.portals = roads.portals;
  // A setting of 0 or less counts as not made and is replaced by what a fresh `PlayerLevel` holds.
  // The limits are applied after that.
  const PlayerLevel normal;
  const auto setting = [&](int PlayerLevel::*value) { return from.*value > 0 ? from.*value : normal.*value; };
  // A test of one wave gets a fixed sum, whatever the level says; otherwise the level's own is
  // kept between the fewest and the most rings.
  level.money = draft.testingonlyonelevelnow
                    ? testMoney
                    : std::clamp(setting(&PlayerLevel::ringsatstart), fewestRings, mostRings);
  level.reactorHealth = std::min(setting(&PlayerLevel::allowedreactorhits), mostReactorHits);
  level.weaponsallowed = std::min(setting(&PlayerLevel::allowedweapons), campaign::buyBarSlots);
  level.enemySheet = enemySheet(from.usedenemysheet).file();
  // The sheet number is copied into the function, which therefore does not depend on the draft
  // when it is called later.
  level.enemyTitle = [sheet = from.usedenemysheet](int kind) { return enemyTitle(sheet, kind); };
  level.enemySequences = enemySequences(from.usedenemysheet);
  return level;
}

}  // namespace

void playLevel(shell::Game& game) { play(game, false); }
void playShownWave(shell::Game& game) { play(game, true); }

battle::BattlePlan planOwnLevel(shell::Game& game, const shell::LevelOrder& order) {
  const Draft& draft = draftOf(game);
  battle::BattlePlan plan;
  plan.level = levelOf(game, draft);
  plan.rules = battle::rulesFor(shell::Mode::casual, plain, game.record.position, plan.level.weaponsallowed);
  // Asks the draft and not the plan: `levelOf` has already cut the plan's number to `buyBarSlots`,
  // so it could never be greater.
  plan.rules.bonusButton = draft.level.allowedweapons > campaign::buyBarSlots;
  plan.rules.firstLevels = draft.weapon_strength;
  plan.rules.blackHoleComplains = false;
  plan.staging.music = game.record.position;
  plan.ending = {.place = order.level,
                 .hintsAfterWins = false,
                 .leaveTo = scenes::waves,
                 .leaveAtEnd = "title.creator",
                 .leaveInPause = "lc.pause.creator"};
  plan.overlays = menu::missionOverlays;
  return plan;
}

shell::CardSubject ownLevelCard(const shell::Game& game) {
  return {.title = game.text("level.1.1.1.title"),
          .text = game.text("lc.card.text"),
          .color = game.theme.GC_levelcolor,
          .titleColor = shell::palette::accent[8],
          .picture = {.file = "creatoreffect.json"}};
}

std::vector<engine::Sequence> enemySequences(int sheet) {
  constexpr double walk = 300, slowWalk = 500, death = 300;  // ms
  constexpr int boss = 16;
  std::vector<engine::Sequence> sequences;
  for (int kind = 1; kind <= boss; ++kind) {
    // Kind 1 has the frames 1 to 8, kind 2 those from 9 to 16. The first four are for walking and
    // the last five for dying, so the fourth serves both.
    const int first = 8 * kind - 7;
    const std::string name = "enemy" + std::to_string(kind);
    // Kind 1 would step 1, 2, 3, 4, 3, 2. Neither end is listed twice, so no frame is held longer
    // when the sequence starts over.
    if (enemySheet(sheet).stepping.contains(kind)) {
      sequences.push_back(
          {name, {first, first + 1, first + 2, first + 3, first + 2, first + 1}, slowWalk, 0});
    } else {
      sequences.push_back({name, engine::frameRange(first, 4), kind == boss ? slowWalk : walk, 0});
    }
    sequences.push_back({name + " Death", engine::frameRange(first + 3, 5), death, 1});
  }
  return sequences;
}

// Kinds above 15 are bosses: 17 becomes "BOSS Creep 2". Immunity is asked before the numbering,
// which leaves out the immune kinds: on a sheet that begins with them, kind 4 is "Color Creep 1".
std::string enemyTitle(int sheet, int kind) {
  if (kind > enemyKinds) return "BOSS Creep " + std::to_string(kind - enemyKinds);
  if (immunityOf(sheet, {.enemies = kind})) return "Immune Creep";
  return "Color Creep " + std::to_string(enemySheet(sheet).beginsWithImmune ? kind - immuneKinds : kind);
}

}  // namespace levelcreator
