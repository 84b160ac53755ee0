// The round buttons from which weapons are dragged onto the field. Their colour rises with the rings saved up.
#pragma once

#include <array>

#include "engine/display.h"

namespace battle {

using engine::Ref;

class Battle;

class BuyBar {
 public:
  explicit BuyBar(Battle& battle);

  void updateStatusBarAndButton();  // after every change of the rings
  void equip(int type);             // 5, 6 or 7 in the fifth slot
  int equipped() const { return equipped_; }
  // The bar moves out of the way of a detail window.
  void slide(bool out);

 private:
  struct Slot {
    Ref<engine::Group> btn_weapon;
    Ref<engine::Sprite> fillBG, fillArea, borderCircle, weapontypimg;
    Ref<engine::Text> priceTxt;
    Ref<engine::Image> priceRing;
    float fill = -1;  // where its mask moves to
  };
  void build(int type);
  void growWeaponMask(Slot& slot, float ratio);

  Battle& battle_;
  Ref<engine::Group> weaponbuttons_;
  std::array<Slot, 7> slots_;
  int equipped_ = 5;
};

}  // namespace battle
