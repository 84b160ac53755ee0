// The button that changes the weapon in the fifth slot of the buy bar, and the rules of that change. The
// window with the three weapons is one of the overlays.
#pragma once

#include <string>

#include "engine/display.h"

namespace battle {

using engine::Ref;

class Battle;

class BonusSlot {
 public:
  explicit BonusSlot(Battle& battle);  // no button where the rules offer none

  void showWeaponSelectWindow();
  // A tap in that window on the "equip" button or on a picture, with the weapon that it stands for (5 to 7).
  // Costs nanites, closes the window and resumes the battle; refusals are told in a dialog.
  // `equip`: the button, whose frames show the press; empty for a picture.
  void tap(int type, int count, const Ref<engine::Sprite>& equip);
  void switchButton(bool on);

 private:
  void equipPushed(int type);
  void refuse(const std::string& reason);
  // Shows the press, then goes on.
  void blink(const Ref<engine::Sprite>& equip, engine::Callback then);

  Battle& battle_;
  Ref<engine::Sprite> btn_bonusweapon_;
  bool isOn_ = true;     // the button
  bool isBusy_ = false;  // the window answers a tap
};

}  // namespace battle
