/*
 * Opens and closes what lies over a battle and carries the battle's result into the player's
 * record. The pause menu and the help sheet stop the battle first, and resume() drops their window
 * before the battle goes on. Both ways to a result share recorded_, whichever comes first.
 */
#include "menu/mission_overlays.h"

namespace menu {

void MissionOverlays::showMissionEndScreen(battle::Result result) {
  window_.reset();  // a battle can be decided while it is paused
  // recordResult adds points and counts the win or loss, so a second call would count the same
  // battle twice.
  if (!recorded_) record(result);
  window_ = openMissionResult(battle_, result, *recorded_);
}

void MissionOverlays::keepResult(battle::Result result) {
  if (recorded_) return;
  record(result);
  battle_.game.saveProgress();
}

void MissionOverlays::record(battle::Result result) {
  const auto colony = [this]() -> std::optional<ColonyState> {
    if (!battle_.ending.countsInCampaign) return {};
    return colonyState(battle_.game, battle_.game.wonTable(), battle_.ending.place);
  };
  // Must be read before recordResult, which changes what colonyState looks at.
  const auto before = colony();
  const Prompts prompts = recordResult(battle_.game, battle_.ending, result);
  recorded_ = {before, colony(), prompts};
}

void MissionOverlays::handleThePauseScreen() {
  battle_.pausegame();
  window_ = openPauseMenu(battle_, [this] { resume(); });
}

void MissionOverlays::handleTheTutorialScreen() {
  battle_.pausegame();
  window_ = openHelpSheet(battle_, [this] { resume(); });
}

void MissionOverlays::resume() {
  window_.reset();
  battle_.resumegame();
}

void MissionOverlays::showBWwindow() { selector_ = std::make_unique<WeaponSelector>(battle_); }

void MissionOverlays::deleteBWwindow() {
  if (!selector_) return;
  // It may be closing itself from one of its own buttons.
  battle_.sceneTime->after(1, [this] { selector_.reset(); });
  selector_->hide();
  battle_.resumegame();
}

}  // namespace menu
