/*
 * Turns the end of a battle into changes of the player's record and into prompts for the result
 * window. recordResult first does what wins and losses share, then what a win brings, and last
 * what a win in the campaign brings. The campaign's position moves at the very end, since the
 * earlier steps still use it to find the colony played. The counters in game.run decide which
 * prompts appear, and countHardHint and countTip change them once a hint has opened.
 */
#include "menu/mission_result.h"

#include <algorithm>

namespace menu {
namespace {

using shell::LevelIdentity;

using progress::kepler;
using progress::sol;

// With the count of shown hints starting at 0, the hint can open four times, at counts 0 to 3.
// countHardHint also resets the row of losses, so three new ones are needed before the next.
bool needsHelp(const shell::Game& game, const LevelIdentity& level) {
  constexpr int hard = 3;
  return game.run.lostthreetimesinarow >= 3 && game.difficulty == hard &&
         game.run.showedlostwindowmessagethreetimes <= 3 && level.isIn(sol);
}

// Certain colonies ask for a rating; each group of them once between two splashes.
bool asksForRating(shell::RunningGlobals& run, const LevelIdentity& level) {
  struct Row {
    int world;
    std::initializer_list<int> levels;
    int flag;
  };
  static const Row rows[] = {
      {2, {2, 4, 5}, 0}, {3, {3, 5, 7, 9}, 1}, {7, {3, 5, 7, 9}, 1}, {9, {1, 4, 9}, 2}};
  if (!level.isIn(sol)) return false;
  for (const Row& row : rows) {
    bool matches = row.world == level.world &&
                   std::find(row.levels.begin(), row.levels.end(), level.level) != row.levels.end();
    // Asking sets the flag at once. Worlds 3 and 7 share flag 1, so a rating asked for in one of
    // them silences the other.
    if (matches && !run.starrate_shown[row.flag]) return run.starrate_shown[row.flag] = true;
  }
  return false;
}

bool asksForReminder(shell::RunningGlobals& run, const LevelIdentity& level) {
  bool matches = level.isIn(kepler) && level.world == 1 && level.level >= 3 && level.level <= 5;
  if (!matches || run.showedkeplerreminderforratinggame) return false;
  // Set on asking, so levels 3 to 5 bring one reminder between them until the flag is cleared.
  return run.showedkeplerreminderforratinggame = true;
}

// For the share mail.
void rememberWin(shell::Game& game, bool isCampaign) {
  auto& won = game.run.wonScreenshot;
  const progress::Record& record = game.record;
  // Difficulty counts from 1, the table of words from 0.
  won.difficulty = progress::difficultyWords[game.difficulty - 1];
  won.system = isCampaign ? record.position.system : 0;
  won.world = isCampaign ? record.position.world : 0;
  won.level = isCampaign ? record.position.level : 0;
}

// True when the won colony was its world's last.
bool openNextColony(shell::Game& game, const LevelIdentity& won, int lastLevel) {
  // Works on the live position, while won is a copy that stays as it was. With lastLevel 9,
  // winning level 8 moves to level 9 of the same world, and winning level 9 moves to level 1 of
  // the next world.
  progress::Record& record = game.record;
  LevelIdentity& position = record.position;
  const int next = won.level + 1;
  record.unlockLevel({won.galaxy, won.system, won.world, next});
  const bool isWorldFinished = next > lastLevel;
  if (isWorldFinished) {
    ++position.world;
    if (auto* world = record.servedWorld(position)) world->unlocked = world->levels[0] = true;
    // After the last world of the star system the step above overshoots, and this brings the
    // position back to that last world.
    position.world = std::min(position.world, progress::worldsIn(position.system));
  }
  position.level = isWorldFinished ? 1 : next;
  // Looks the world up again, because the position may have changed since.
  if (auto* world = record.servedWorld(position)) world->currentSelectedLevel = position.level;
  return isWorldFinished;
}

}  // namespace

Prompts recordResult(shell::Game& game, const battle::Ending& ending, battle::Result result) {
  Prompts prompts;
  progress::Record& record = game.record;
  const LevelIdentity level = ending.place;
  const bool isWon = result == battle::Result::won, isCampaign = ending.countsInCampaign;

  if (!isWon) {
    ++game.run.lostthreetimesinarow;
    prompts.hardHint = needsHelp(game, level);
  }
  // Points count for the total after a loss too, as does the high score below.
  record.totalGameHighScore += record.actualLevelScore;
  progress::World* world = record.servedWorld(record.position);
  // A level of 0 wraps to a huge index, which the size checks below turn away.
  const size_t index = record.position.level - 1;
  if (isCampaign && world && index < world->levelhighscore.size()) {
    world->levelhighscore[index] = std::max(world->levelhighscore[index], record.actualLevelScore);
  }
  if (!isWon) return prompts;

  rememberWin(game, isCampaign);
  const int wins = ++game.run.wonalevelcount;
  const bool takesTips = ending.hintsAfterWins && level.isIn(sol);
  // A tip that falls due stays due until countTip takes it off, so one from the first win can
  // still show after the second.
  if (takesTips && (wins == 1 || wins == 3)) ++game.run.tipsDue;
  prompts.winHint = takesTips && game.run.tipsDue > 0;
  prompts.ratingPopup = asksForRating(game.run, level);
  prompts.ratingReminder = asksForReminder(game.run, level);
  game.run.lostthreetimesinarow = 0;
  if (!isCampaign) return prompts;

  progress::WonTable won = game.wonTable();
  // Needs the position of the colony just won, so it comes before openNextColony.
  won.mark(record.position, game.difficulty);
  game.saveWonTable(won);
  if (world && index < world->mastered.size()) world->mastered[index] = true;
  prompts.nextColony = true;
  prompts.worldFinished = openNextColony(game, level, ending.older.lastLevel);
  return prompts;
}

int nextTip(const progress::Record& record) {
  constexpr int tips = 10;
  // Runs from 1 to 10 and around: 0 seen gives 1, 9 gives 10, and 10 gives 1 again. countTip
  // stores the result, so tipsSeen holds the number of the last tip, not a total.
  return record.tipsSeen % tips + 1;
}

void countHardHint(shell::Game& game) {
  game.run.lostthreetimesinarow = 0;
  ++game.run.showedlostwindowmessagethreetimes;
}

void countTip(shell::Game& game) {
  --game.run.tipsDue;
  game.record.tipsSeen = nextTip(game.record);
  game.saveProgress();
}

}  // namespace menu
