// What a finished battle changes in the player's record, and which prompts follow from it. No pictures.
#pragma once

#include "battle/plan.h"
#include "menu/colony_plate.h"
#include "shell/game.h"

namespace menu {

struct Prompts {
  bool hardHint = false;  // three losses in a row on hard
  bool winHint = false;   // the first and the third win since the splash
  bool ratingPopup = false;
  bool ratingReminder = false;
  bool nextColony = false;     // the campaign goes on
  bool worldFinished = false;  // it goes on in the next world, chosen on the map
};

// Adds the score, raises the high score, marks the colony, opens the next one and moves the campaign's
// position to it. Saves nothing: the caller does, once the screen stands.
Prompts recordResult(shell::Game& game, const battle::Ending& ending, battle::Result result);

// The tip that comes after a win: each time another one, from a beginner's to Kepler's.
int nextTip(const progress::Record& record);
// A hint counts when it has opened; before that it comes again after the next result that it fits.
void countHardHint(shell::Game& game);
void countTip(shell::Game& game);

// What the result's window tells of it.
struct RecordedResult {
  std::optional<ColonyState> before, after;  // of the campaign's colony
  Prompts prompts;
};

}  // namespace menu
