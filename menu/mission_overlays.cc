#include "menu/mission_overlays.h"

namespace menu {

void MissionOverlays::showMissionEndScreen(battle::Result result) {
  window_.reset();  // a battle can be decided while it is paused
  window_ = openMissionResult(battle_, result);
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
