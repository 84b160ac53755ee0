// What a battle shows over itself: the result, the pause menu, the help sheet and the bonus-weapon selector.
#pragma once

#include <memory>
#include <optional>

#include "battle/battle.h"
#include "menu/result_row.h"
#include "menu/weapon_selector.h"
#include "widgets/label_button.h"
#include "widgets/message_window.h"

namespace menu {

using namespace widgets;

class MissionOverlays : public battle::Overlays {
 public:
  explicit MissionOverlays(battle::Battle& battle);
  ~MissionOverlays() override;

  void showMissionEndScreen(battle::Result result) override;
  void handleThePauseScreen() override;
  void handleTheTutorialScreen() override;
  void showBWwindow() override;
  void deleteBWwindow() override;

 private:
  // The window over the battle; there is one at a time.
  void openWindow();
  void closeWindow();
  void resume();

  // Buttons that lead out of the window are off while one of them acts or a video is shown.
  LabelButton addButton(const std::string& name, float fraction, const std::string& text, engine::Color color,
                        engine::Callback action, const std::string& secondLine = {});
  void addVideoButton(float fraction);
  void watchVideo();
  void showVideo();
  void showGain(int nanites);
  void openShop();

  void addResultText(bool won);
  void addBorderFlash();
  void pulseBorderFlash(const Ref<engine::Node>& flash, bool grow);
  void addEndButtons(bool won, bool hasNextColony);
  void popUpColumn(const engine::Callback& whenDone);
  void addWord(const Ref<Group>& group, const std::string& word, engine::Color color);
  void addFireworks();
  void burst(const Ref<engine::Emitter>& firework);
  void silenceFireworks();
  void takePicture();
  void playRow();
  void showPrompts(const struct Prompts& prompts);

  void switchMusic(const LabelButton& button);
  void askToLeave(engine::Callback leave);
  void playAgain();
  void leaveLevel();
  void playNextColony();
  void hideBattle();

  battle::Battle& battle_;
  shell::Game& game_;
  Ref<engine::Timeline> time_;
  Ref<Group> window_;
  float shift_ = 0;  // of the buttons, by the height taken at the top of the screen
  std::unique_ptr<MessageWindow> message_;
  std::unique_ptr<ResultRow> row_;
  std::unique_ptr<WeaponSelector> selector_;
  LabelButton video_;
  std::optional<int> sheetTouch_;          // on the help sheet
  std::optional<int> nanitesBeforeVideo_;  // while one is being watched
  std::vector<LabelButton> column_;
  Ref<engine::Timer> videoCheck_;
  bool isBusy_ = false, musicMaySwitch_ = true, worldFinished_ = false;
  int fireworksChannel_ = 0;
};

inline std::unique_ptr<battle::Overlays> missionOverlays(battle::Battle& battle) {
  return std::make_unique<MissionOverlays>(battle);
}

}  // namespace menu
