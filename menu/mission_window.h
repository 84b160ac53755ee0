// What lies over a stopped battle: the result, the pause menu and the help sheet. Each is a window with a
// time of its own; whoever lets go of it closes it, and nothing of it is left.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "battle/battle.h"
#include "menu/mission_result.h"
#include "widgets/label_button.h"
#include "widgets/message_window.h"

namespace menu {

using namespace widgets;

class MissionWindow {
 public:
  virtual ~MissionWindow();

 protected:
  // `shift`: of the buttons, by a part of the height taken at the top of the screen.
  MissionWindow(battle::Battle& battle, float shift);

  // The column of buttons, from top to bottom. All but "music" are off while one of them acts or a video is
  // shown, and all while the battle is being left.
  LabelButton addButton(const std::string& name, float fraction, const std::string& text, engine::Color color,
                        engine::Callback action, const std::string& secondLine = {});
  void addShopButton(float fraction);
  void addVideoButton(float fraction);

  // The ways out.
  void askToLeave(engine::Callback leave);
  void playAgain();
  void leaveLevel();
  void hideBattle();

  battle::Battle& battle_;
  shell::Game& game_;
  const Ref<engine::Timeline> time_;
  const Ref<Group> all_;
  const float shift_;
  std::vector<LabelButton> column_;
  std::unique_ptr<MessageWindow> message_;
  bool isBusy_ = false;

 private:
  void watchVideo();
  void showVideo();
  void showGain(int nanites);

  LabelButton video_;
  std::optional<int> nanitesBeforeVideo_;  // while one is being watched
};

// Saves what has been recorded.
std::unique_ptr<MissionWindow> openMissionResult(battle::Battle& battle, battle::Result result,
                                                 const RecordedResult& recorded);
// These call `resume` when the player wants to go on.
std::unique_ptr<MissionWindow> openPauseMenu(battle::Battle& battle, engine::Callback resume);
std::unique_ptr<MissionWindow> openHelpSheet(battle::Battle& battle, engine::Callback resume);

}  // namespace menu
