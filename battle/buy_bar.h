// The round buttons from which weapons are dragged onto the field. Their colour rises with the rings saved
// up.
#pragma once

#include <array>

#include "campaign/weapons.h"
#include "engine/display.h"

namespace battle {

using engine::Ref;

class Battle;

class BuyBar {
 public:
  explicit BuyBar(Battle& battle);

  void updateStatusBarAndButton();  // after every change of the rings
  void equip(int type);             // a bonus weapon in the fifth slot
  int equipped() const { return equipped_; }
  // The bar moves out of the way of a detail window.
  void slide(bool out);

 private:
  // None for the types that this level does not offer.
  struct Slot {
    Ref<engine::Group> btn_weapon;
    Ref<engine::Image> glow;
    Ref<engine::Sprite> fillArea, weapontypimg;
    Ref<engine::Text> priceTxt;
    Ref<engine::Image> priceRing;
    Ref<engine::Shape> priceRingOff;
    float ratio = -1;  // of the price that is saved up, as shown
  };
  void build(int type, float x);
  void addDiscs(Slot& slot, int type);
  void addPrice(Slot& slot, int price);
  void growWeaponMask(Slot& slot, float ratio);
  void show(Slot& slot, int type, bool isAffordable);
  void showSlot(Slot& slot, bool isOffered);

  Battle& battle_;
  Ref<engine::Group> weaponbuttons_;
  float originalPos_;
  std::array<Slot, campaign::weaponTypes> slots_;
  int equipped_ = campaign::firstBonusWeapon;
};

}  // namespace battle
