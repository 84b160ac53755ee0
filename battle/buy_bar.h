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
  explicit BuyBar(Battle& battle) : battle_(battle) {}
  virtual ~BuyBar() = default;
  void draw();

  void updateStatusBarAndButton();            // after every change of the rings
  void equip(int type);                       // a bonus weapon in the fifth slot
  int equipped() const { return equipped_; }  // 0: the slot is empty
  // The bar moves out of the way of a detail window.
  void slide(bool out);

 protected:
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
  struct Measures {
    float fromBottom, slotWidth, overlap;  // overlap: of neighbours in a full bar
    bool isAtTheRight = false;             // each slot has its place there; else in the middle
  };
  virtual Measures measures() const;
  virtual void drawSlot(Slot& slot, int type);  // into its group
  virtual void show(Slot& slot, int type, bool isAffordable);
  virtual void growWeaponMask(Slot& slot, float ratio);

  Battle& battle_;
  std::array<Slot, campaign::weaponTypes> slots_;

 private:
  void build(int type, float x);
  void buildEmptySlot(float x);
  void addDiscs(Slot& slot, int type);
  void addPrice(Slot& slot, int price);
  void showSlot(Slot& slot, bool isOffered);

  Ref<engine::Group> weaponbuttons_;
  Ref<engine::Group> bonusweaponemptyslot_;
  float originalPos_ = 0;
  int equipped_ = campaign::firstBonusWeapon;
};

}  // namespace battle
