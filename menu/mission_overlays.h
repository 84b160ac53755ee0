// What a battle shows over itself, one at a time: its result, the pause menu, the help sheet and the selector
// of bonus weapons.
#pragma once

#include <memory>

#include "menu/mission_window.h"
#include "menu/weapon_selector.h"

namespace menu {

class MissionOverlays : public battle::Overlays {
 public:
  explicit MissionOverlays(battle::Battle& battle) : battle_(battle) {}

  void showMissionEndScreen(battle::Result result) override;
  void keepResult(battle::Result result) override;
  void handleThePauseScreen() override;
  void handleTheTutorialScreen() override;
  void showBWwindow() override;
  void deleteBWwindow() override;

 private:
  void record(battle::Result result);
  void resume();

  battle::Battle& battle_;
  std::unique_ptr<MissionWindow> window_;
  std::unique_ptr<WeaponSelector> selector_;
  std::optional<RecordedResult> recorded_;
};

inline std::unique_ptr<battle::Overlays> missionOverlays(battle::Battle& battle) {
  return std::make_unique<MissionOverlays>(battle);
}

}  // namespace menu
