/*
 * Builds the row of weapon buttons and keeps it in step with the money. draw() comes first and
 * lays out the slots; updateStatusBarAndButton() then compares prices with the purse, calls show()
 * when a weapon becomes affordable or stops being so, and lets growWeaponMask() move the colour.
 * Slot::ratio remembers what was last shown, so unchanged slots are skipped. Bonus weapons share
 * the last place, where equip() shows one at most. Measures, drawing and display are virtual, so a
 * derived bar can look different.
 */
#include "battle/buy_bar.h"

#include <algorithm>

#include "battle/battle.h"
#include "shell/press.h"

namespace battle {

using engine::Easing;
using engine::Property;

namespace {

constexpr float discScale = 0.54f, slotWidth = 128 * discScale;
constexpr float glowAlpha = 0.22f;
constexpr float emptyMask = 0.91f * 128;
constexpr int lastSlot = campaign::buyBarSlots;
const std::vector<engine::Sequence> frames = {{"all", engine::frameRange(1, 5)}};

// What cannot be paid yet shows a little of its colour.
engine::Color hinted(engine::Color off, engine::Color full) {
  // A quarter of the way to the full colour: 0.2 and 0.6 give 0.3.
  constexpr float share = 0.25f;
  const auto mix = [](float a, float b) { return a + (b - a) * share; };
  return {mix(off.r, full.r), mix(off.g, full.g), mix(off.b, full.b)};
}

}  // namespace

BuyBar::Measures BuyBar::measures() const { return {48, slotWidth, 6}; }

void BuyBar::draw() {
  const shell::Game& game = battle_.game;
  const Measures measures = this->measures();
  weaponbuttons_ = battle_.gui->group();
  originalPos_ = game.safeBottom() - measures.fromBottom;
  weaponbuttons_->y = originalPos_;

  const int count = std::clamp(battle_.level.weaponsallowed, 1, lastSlot);
  // Only a full bar is tightened, here from 69.12 to 63.12 between centres.
  const float distance = measures.slotWidth - (count == lastSlot ? measures.overlap : 0);
  // At the right the count cancels out in place(): a slot's centre is right - (lastSlot - slot +
  // 0.5) * distance, so it doesn't move with the number of weapons offered, apart from the
  // overlap.
  const float middle = measures.isAtTheRight ? game.right() - (lastSlot - count / 2.f) * distance : 160;
  // In the middle, three slots get the centres 160 - distance, 160 and 160 + distance.
  const auto place = [&](int slot) { return middle + (slot - (count + 1) / 2.f) * distance; };
  for (int type = 1; type <= count; ++type) build(type, place(type));
  const bool isEmpty = count == lastSlot && battle_.rules.older.bonus.drawEmptySlot;
  if (battle_.rules.bonusButton || isEmpty) {
    // These lie on top of each other in the last place and start hidden, so that equip() can swap
    // them by visibility alone.
    for (int type = campaign::firstBonusWeapon + 1; type <= campaign::weaponTypes; ++type) {
      build(type, place(lastSlot));
      showSlot(slots_[type - 1], false);
    }
  }
  if (isEmpty) buildEmptySlot(place(lastSlot));
}

void BuyBar::buildEmptySlot(float x) {
  // 0 matches no weapon: the bonus slots are hidden and equipped() reports an empty slot until a
  // real type is equipped.
  equip(0);
  bonusweaponemptyslot_ = weaponbuttons_->group();
  bonusweaponemptyslot_->moveTo(x, -2);
  bonusweaponemptyslot_->name = "emptyslot";
  battle_.rules.older.bonus.drawEmptySlot(*bonusweaponemptyslot_);
  shell::PressOptions options;
  options.closeLock = shell::PressOptions::CloseLock::never;
  options.drop = 0;
  shell::makePressable(
      battle_.game, bonusweaponemptyslot_, [this] { battle_.bonusSlot->showWeaponSelectWindow(); }, options);
}

void BuyBar::build(int type, float x) {
  Slot& slot = slots_[type - 1];
  slot.btn_weapon = weaponbuttons_->group();
  const auto& group = slot.btn_weapon;
  group->moveTo(x, -2);
  group->name = "Weapon" + std::to_string(type);
  group->onTouch = [this, type](const engine::TouchEvent& event) {
    return battle_.placement->buttonlistener(type, event);
  };

  // Not in the slot's group: that takes the touches.
  slot.glow = weaponbuttons_->image("images/look/halo.png", 84, 84);
  slot.glow->toBack();
  slot.glow->moveTo(x, -6);
  slot.glow->blend = battle_.glow();
  slot.glow->alpha = glowAlpha;
  drawSlot(slot, type);
  battle_.placement->keepClear(group);
}

void BuyBar::drawSlot(Slot& slot, int type) {
  addDiscs(slot, type);
  // Only the discs are moved. The price is added afterwards because its parts have their own
  // heights, which this loop would overwrite.
  for (const auto& child : slot.btn_weapon->children()) child->y = -4;
  addPrice(slot, battle_.data.weaponInfo.weapon(type).costs);
}

void BuyBar::addDiscs(Slot& slot, int type) {
  const shell::ThemeColors& theme = battle_.game.theme;
  const auto disc = [&](const char* file, int frame, engine::Color color) {
    auto sprite = slot.btn_weapon->sprite({file, 128, 128}, frames);
    sprite->setFrame(frame);
    sprite->setScale(discScale);
    sprite->fill = color;
    return sprite;
  };
  const char* discs = "images/ordvane/weaponbuttonsheet.png";
  // Stacked from back to front: background, masked filling, border, weapon picture. Where the mask
  // hides the filling, the background shows. The colours left empty here are set by show().
  disc(discs, 2, theme.GC_W1_fillBG);
  slot.fillArea = disc(discs, 2, {});
  slot.fillArea->setMask("images/ordvane/weaponbuttonmask.png");
  slot.fillArea->maskScaleX = slot.fillArea->maskScaleY = 0.5f;
  disc(discs, 1, theme.GC_W1_borderCircle);
  // The second sheet starts again at frame 1, for the type after lastSlot.
  slot.weapontypimg = type <= lastSlot
                          ? disc("images/ordvane/weaponbuttonsweapons.png", type, {})
                          : disc("images/ordvane/weaponbuttonsweapons_keplerabove.png", type - lastSlot, {});
}

void BuyBar::addPrice(Slot& slot, int price) {
  const auto& group = slot.btn_weapon;
  slot.priceTxt = group->text(std::to_string(price) + " ", {.size = 15});
  slot.priceTxt->anchorY = 1;
  slot.priceTxt->y = 45;
  slot.priceRing = group->image("images/icon_credits.png", 12, 12);
  slot.priceRing->moveTo(12, 36);
  // Takes the same place as priceRing; show() makes one of the two visible.
  slot.priceRingOff = group->circle(3.4f, {0, 0, 0, 0});
  slot.priceRingOff->moveTo(12, 36);
  slot.priceRingOff->strokeWidth = 1.8f;
  slot.priceRingOff->stroke = shell::palette::priceTooHigh;
}

void BuyBar::updateStatusBarAndButton() {
  const int money = battle_.purse.money();
  for (int type = 1; type <= campaign::weaponTypes; ++type) {
    Slot& slot = slots_[type - 1];
    if (!slot.btn_weapon) continue;
    const int price = battle_.data.weaponInfo.weapon(type).costs;
    // 50 saved for a price of 200 gives 0.25. Once the money suffices it is exactly 1, so the
    // comparisons with 1 hold.
    const float ratio = price > money ? static_cast<float>(money) / price : 1;
    if (ratio == slot.ratio) continue;
    // A ratio below 0 means never shown, so the first update sets the colours. Later only a change
    // of affordability does, or the glow would flare at every ring. This must precede
    // growWeaponMask(), which overwrites the old ratio.
    if (slot.ratio < 0 || (ratio < 1) != (slot.ratio < 1)) show(slot, type, ratio == 1);
    growWeaponMask(slot, ratio);
  }
}

void BuyBar::show(Slot& slot, int type, bool isAffordable) {
  const shell::ThemeColors& theme = battle_.game.theme;
  const engine::Color color = shell::palette::weapon[type];
  slot.glow->fill = color;
  slot.glow->visible = isAffordable && slot.btn_weapon->visible;
  if (isAffordable) {  // it flares up
    // A fade still running would pull at the same alpha.
    battle_.time->cancel(slot.glow);
    slot.glow->alpha = 1;
    battle_.time->to(slot.glow, {{Property::alpha, glowAlpha}}, {.ms = 700, .easing = Easing::outQuad});
  }
  slot.priceRing->visible = isAffordable;
  slot.priceRingOff->visible = !isAffordable;
  // Types above lastColored keep the hinted filling even when they can be paid.
  const bool isColored = isAffordable && type <= battle_.rules.older.weapon.lastColored;
  slot.fillArea->fill = isColored ? color : hinted(theme.GC_W1_fillArea_OFF, color);
  const Color icon = shell::palette::weaponIcon;
  slot.weapontypimg->fill = isAffordable ? icon : hinted(theme.GC_W1_weapontypimg_OFF, icon);
  slot.priceTxt->fill = isAffordable ? shell::palette::priceText : shell::palette::priceTooHigh;
}

// Stores the ratio as well; an override has to do the same, or every update would treat the slot
// as changed.
void BuyBar::growWeaponMask(Slot& slot, float ratio) {
  slot.ratio = ratio;
  battle_.time->cancel(slot.fillArea);
  // The mask moves up as money comes in: maskY is about 118.8 at ratio 0, 60.6 at 0.5 and 2.3 at
  // 1.
  battle_.time->to(slot.fillArea, {{Property::maskY, emptyMask * (1.02f - ratio)}}, {.ms = 299, .delay = 1});
}

void BuyBar::showSlot(Slot& slot, bool isOffered) {
  slot.btn_weapon->visible = isOffered;
  // The glow is outside the group, so it has to be hidden separately.
  slot.glow->visible = isOffered && slot.ratio == 1;
}

void BuyBar::equip(int type) {
  for (int other = campaign::firstBonusWeapon; other <= campaign::weaponTypes; ++other) {
    if (slots_[other - 1].btn_weapon) showSlot(slots_[other - 1], other == type);
  }
  equipped_ = type;
  if (bonusweaponemptyslot_ && type > 0) bonusweaponemptyslot_->remove();
}

void BuyBar::slide(bool out) {
  battle_.time->cancel(weaponbuttons_);
  // Sliding in aims at the stored place, not back by the height, so a slide cut short leaves no
  // offset.
  const float y = out ? weaponbuttons_->y + weaponbuttons_->height() : originalPos_;
  battle_.time->to(weaponbuttons_, {{Property::y, y}},
                   {.ms = 200, .delay = 2, .easing = out ? Easing::inQuad : Easing::outQuad});
}

}  // namespace battle
