/*
 * Lets the player change the bonus weapon in mid-battle. A press on the button pauses the battle
 * and opens the overlay window; a tap there reaches tap(), which either refuses with a dialog or
 * equips, charges and closes. isOn_ decides whether the window may open, and isBusy_ holds back
 * taps while a press is being shown. Delayed steps run on the battle's scene time and first check
 * that the gui still exists.
 */
#include "battle/bonus_slot.h"

#include "battle/battle.h"
#include "shell/press.h"
#include "shell/sound.h"

namespace battle {

using engine::Easing;
using engine::Property;

namespace {

constexpr double openingTime = 400;  // the buttons are off while the window opens
constexpr double pressTime = 200;

}  // namespace

BonusSlot::BonusSlot(Battle& battle) : battle_(battle) {
  if (!battle.rules.bonusButton) return;
  shell::Game& game = battle.game;
  btn_bonusweapon_ =
      battle.gui->sprite({game.themedFile("images/weaponselect/ChooseWeaponSheet.png"), 64, 64},
                         {{"bonusweapon", engine::frameRange(1, 4)}});
  const auto& look = battle.rules.older.bonus.button;
  btn_bonusweapon_->anchorX = look.isLeft ? 0 : 1;
  btn_bonusweapon_->anchorY = 1;
  btn_bonusweapon_->moveTo(look.isLeft ? game.left() + look.beside : game.right() - look.beside,
                           game.bottom() - look.above - game.topInset);
  btn_bonusweapon_->setScale(look.scale);
  // The area is kept clear while the button has its final scale; only then is it shrunk for its
  // entrance.
  battle.placement->keepClear(btn_bonusweapon_);
  btn_bonusweapon_->setScale(0.15f);
  btn_bonusweapon_->alpha = 0;
  btn_bonusweapon_->name = "bonusweapon";
  const bool isLate = battle.rules.older.bonus.appearsLate;
  // A late button waits 3800 ms and grows for 600, so it is complete after 4400 ms. Otherwise both
  // times are 0.
  battle.time->to(btn_bonusweapon_,
                  {{Property::alpha, 1}, {Property::xScale, look.scale}, {Property::yScale, look.scale}},
                  {.ms = isLate ? 600. : 0, .delay = isLate ? 3800. : 0, .easing = Easing::outQuad});

  shell::PressOptions options;
  options.closeLock = shell::PressOptions::CloseLock::never;
  options.leavingCancels = false;
  options.drop = 0;
  options.allowed = [this] { return isOn_; };
  options.pressed = [this] { btn_bonusweapon_->setFrame(pressed); };
  // The button may have been switched off while it was held, so the frame follows isOn_.
  options.lifted = [this] { btn_bonusweapon_->setFrame(isOn_ ? normal : off); };
  shell::makePressable(
      game, btn_bonusweapon_, [this] { showWeaponSelectWindow(); }, options);
}

void BonusSlot::switchButton(bool on) {
  isOn_ = on;
  // The flag is kept even without a button: the empty slot of the buy bar opens the same window,
  // and showWeaponSelectWindow() checks it.
  if (btn_bonusweapon_) btn_bonusweapon_->setFrame(on ? normal : off);
}

void BonusSlot::showWeaponSelectWindow() {
  if (!isOn_ || !battle_.canAct() || !battle_.overlays) return;
  battle_.pausegame();
  battle_.hud->switchButtons(false);
  switchButton(false);
  isBusy_ = false;
  battle_.overlays->showBWwindow();
  battle_.sceneTime->after(openingTime, [this, gui = battle_.gui] {
    if (!gui || battle_.isDecided()) return;
    battle_.hud->switchButtons(true);
    switchButton(true);
  });
}

// A double tap arrives as a single one first.
void BonusSlot::tap(int type, int count, const Ref<engine::Sprite>& equip) {
  if (isBusy_ || !battle_.overlays || (count < 2 && !equip)) return;
  battle_.touched();
  battle_.game.sounds->effect("click");
  // The nanites needed depend on the tap, entry 0 for a single and 1 for a double one; the charge
  // is bonusPrice either way.
  if (battle_.purse.nanites() < battle_.rules.bonusNeeded[count < 2 ? 0 : 1]) {
    if (battle_.rules.older.bonus.speaks) battle_.game.sounds->answer("notenoughnanites");
    refuse("battle.nonanites");
    if (equip) blink(equip, [] {});
  } else if (type == battle_.buyBar->equipped()) {
    refuse("battle.inuse");
  } else {
    // Equipped and paid at once. With a button only the closing waits for the blink, and isBusy_
    // ignores further taps in those 200 ms.
    equipPushed(type);
    if (equip) {
      blink(equip, [this] { battle_.overlays->deleteBWwindow(); });
    } else {
      battle_.overlays->deleteBWwindow();
    }
  }
}

void BonusSlot::equipPushed(int type) {
  battle_.buyBar->equip(type);
  battle_.purse.addNanites(-battle_.rules.bonusPrice);
}

void BonusSlot::refuse(const std::string& reason) {
  const shell::Game& game = battle_.game;
  // The rules may fix the language of these dialogs. The reason is a key prefix: "battle.inuse"
  // leads to "battle.inuse.title" and so on.
  const std::string language = battle_.rules.older.bonus.language.value_or(game.language);
  const auto text = [&](const char* part) { return game.textIn(language, reason + part); };
  game.engine.dialogs->alert({text(".title"), text(".text"), {text(".button")}});
}

void BonusSlot::blink(const Ref<engine::Sprite>& equip, engine::Callback then) {
  isBusy_ = true;
  equip->setFrame(pressed);
  battle_.sceneTime->after(pressTime, [this, equip, then = std::move(then), gui = battle_.gui] {
    if (!gui) return;  // the battle has ended
    isBusy_ = false;
    if (equip) equip->setFrame(normal);
    then();
  });
}

}  // namespace battle
