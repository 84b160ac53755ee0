// The top bar: score, rings, nanites, and the buttons for pause, help and more nanites.
#pragma once

#include "engine/display.h"
#include "shell/printers.h"

namespace battle {

using engine::Ref;

class Battle;

class Hud {
 public:
  explicit Hud(Battle& battle);

  void updateTexts();           // after every change of a balance
  void fadeIn();                // with the first tap
  // While the selector opens, and for good once the battle is decided: the buttons look and are switched off.
  void switchButtons(bool on);

  // Touches of the buttons, and of everything that closes the detail windows when it is tapped: the bare field
  // and the windows' own backgrounds.
  bool ELcatch(const engine::TouchEvent& event);

 private:
  void press(const std::string& name);

  Battle& battle_;
  Ref<engine::Group> textgroup_;
  shell::TextPrinter ManiacPrint_, ManiacPrint1_, ManiacPrint2_;
  Ref<engine::Image> icon_credits_, icon_score_, icon_nanites_;
  Ref<engine::Sprite> btn_pause_status_, btn_showtutinfo_, btn_morenanites_;
};

}  // namespace battle
