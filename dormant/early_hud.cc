/*
 * Draws the first controls by overriding single steps of the current bars and leaving their flow
 * to the base classes. EarlyKit hands out the three parts for a battle. The overrides fill members
 * that the base classes own, such as the slots' pictures and the wave bar's printers, so drawing
 * has to come before any update. Changes of state mostly switch a sprite between two frames: 1 for
 * the plain look, 2 for lit, affordable or callable.
 */
#include "dormant/early_hud.h"

#include <algorithm>
#include <array>

#include "battle/battle.h"

namespace dormant {
namespace {

using battle::Battle;
using engine::Ref;

class EarlyHud final : public battle::Hud {
 public:
  using Hud::Hud;

 private:
  void drawBars() override {
    const shell::Game& game = battle_.game;
    auto top = battle_.gui->image("images/hud_topbar.png", 384, 36);  // its edge runs below the numbers
    top->moveTo(160, barBottom(game) - 14);
    auto bottom = battle_.gui->image("images/gui_bg.png", 360, 74);
    bottom->anchorY = 1;
    bottom->moveTo(160, game.safeBottom());
    auto rest = battle_.gui->rectangle(game.width(), 64, engine::rgb(25, 25, 25));
    // Anchored at its top edge, it hangs down from the line where the bottom bar, anchored at its
    // lower edge, ends; together they leave no gap below the safe area.
    rest->anchorY = 0;
    rest->moveTo(160, game.safeBottom());
    battle_.gui->image("images/icon_points.png", 10, 10)->moveTo(game.left() + 22, barBottom(game) - 10);
  }

  void drawButtons(float /*top*/) override {
    const shell::Game& game = battle_.game;
    const float x = game.right() - 32, y = barBottom(game);
    Ref<engine::Sprite> buttons[] = {addPauseButton(x, y), addHelpButton(x, y + 34)};
    // The help button is made even if the rules hide it, and keepClear below is called for it all
    // the same.
    buttons[1]->visible = battle_.rules.helpButton;
    for (const auto& button : buttons) {
      button->alpha = 0.6f;
      button->blend = battle_.glow();
      battle_.placement->keepClear(button);
    }
  }

  void addLabel(const std::string& balance, float x, float anchor, float y) override {
    // Any balance other than points and rings gets the picture for nanites.
    const char* file = balance == "points"  ? "images/txt_score.png"
                       : balance == "rings" ? "images/txt_credits.png"
                                            : "images/txt_nanites.png";
    auto word = battle_.gui->image(file);
    word->anchorX = anchor;
    word->moveTo(x, y - 6);
  }
};

class EarlyBuyBar final : public battle::BuyBar {
 public:
  using BuyBar::BuyBar;

 private:
  Measures measures() const override { return {34, 50, 0, true}; }

  void drawSlot(Slot& slot, int type) override {
    constexpr float width = 48, height = 64;
    // Makes a sprite from chosen frames of the sheet. setFrame later counts within this list, not
    // within the sheet.
    const auto part = [&](std::vector<int> frames) {
      return slot.btn_weapon->sprite({"images/weaponbuttons2.png", width, height}, {{"part", frames}});
    };
    slot.glow->alpha = 0;
    slot.fillArea = part({1, 2});
    // The sheet holds the pictures in groups, with the one for "too expensive" five frames after
    // the one for "affordable". Type 1 uses 11 and 6, type 5 uses 15 and 10; types 6 and 7 skip
    // the frames already taken and use 21 and 16, 22 and 17. The expensive one is listed first, so
    // show() picks it with frame 1.
    const int picture = type <= campaign::buyBarSlots ? type + 5 : type + 10;
    slot.weapontypimg = part({picture + 5, picture});
    part({3});
    // Kept by type, so that growWeaponMask can find the bar of a slot again.
    auto& bar = fillbars_[type - 1];
    bar = slot.btn_weapon->image("images/btn_fillbar.png", 85, 7);
    // Anchored at the left edge, so that a change of xScale makes the bar grow to the right only.
    bar->anchorX = 0;
    bar->moveTo(-barWidth / 2, 27);
    bar->yScale = 0.5f;
    slot.priceTxt =
        slot.btn_weapon->text(std::to_string(battle_.data.weaponInfo.weapon(type).costs), {.size = 12});
    slot.priceTxt->y = 17;

    auto shimmer = slot.btn_weapon->sprite({"images/weaponbuttons_animoverlay.png", width, height},
                                           {{"wbtnanim", engine::frameRange(1, 11), 1000}});
    shimmer->fill = shimmerColor(type);
    shimmer->blend = engine::Blend::additive;
    shimmer->play();
    // The handler already on the button is copied into drag before the new one takes its place.
    // The new one lights the button on the first touch, then passes every event on and returns the
    // old handler's answer, so dragging still works.
    slot.btn_weapon->onTouch = [this, type,
                                drag = slot.btn_weapon->onTouch](const engine::TouchEvent& event) {
      if (event.phase == engine::TouchPhase::began && battle_.isOpen()) light(type);
      return drag(event);
    };
  }

  static engine::Color shimmerColor(int type) {
    using engine::rgb;
    constexpr engine::Color colors[] = {rgb(20, 40, 255), rgb(255, 40, 20), rgb(10, 127, 10),
                                        rgb(127, 127, 15), rgb(135, 38, 255)};
    // Types 5, 6 and 7 share the last colour: for 7, min(7, 5) - 1 is 4. The type must be at least
    // 1.
    return colors[std::min<size_t>(type, std::size(colors)) - 1];
  }

  // The button that was pressed last; weapons 6 and 7 have no light.
  void light(int chosen) {
    // Goes through all types, so that the button lit before goes dark again. Slots without a
    // background have not been drawn and are skipped.
    for (int type = 1; type <= campaign::weaponTypes; ++type) {
      const bool isLit = type == chosen && type <= campaign::buyBarSlots;
      if (auto& background = slots_[type - 1].fillArea) background->setFrame(isLit ? 2 : 1);
    }
  }

  void show(Slot& slot, int /*type*/, bool isAffordable) override {
    slot.weapontypimg->setFrame(isAffordable ? 2 : 1);
    slot.priceTxt->fill = isAffordable ? shell::palette::priceText : shell::palette::priceTooHigh;
  }

  void growWeaponMask(Slot& slot, float ratio) override {
    slot.ratio = ratio;
    // The slot's distance from the start of slots_ is its index, so the slot must be an element of
    // that array and not a copy. The picture is 85 wide and a full bar 42: at a ratio of 0.5 the
    // scale is about 0.247, which makes 21 units. The lower limit of 0.01 keeps the scale from
    // becoming 0.
    fillbars_[&slot - slots_.data()]->xScale = std::max(0.01f, ratio) * barWidth / 85;
  }

  static constexpr float barWidth = 42;
  std::array<Ref<engine::Image>, campaign::weaponTypes> fillbars_;
};

// Fills up until the next wave; slides out beside an open window.
class EarlyWaveBar final : public battle::WaveBar {
 public:
  using WaveBar::WaveBar;

  void draw() override {
    shell::Game& game = battle_.game;
    waveinfogroup_ = battle_.gui->group();
    waveinfogroup_->moveTo(game.left() + 34, game.safeBottom() - 34);
    // Takes two neighbouring frames of the sheet: 1 and 2 for the backdrop, 3 and 4 for the part
    // that can be touched.
    const auto frame = [this](int first) {
      return waveinfogroup_->sprite({"images/wavegui.png", 64, 64}, {{"bg", engine::frameRange(first, 2)}});
    };
    frame(1);
    // The mask applies to this group alone, so it trims the coloured rectangle but not the frames
    // around it.
    auto fill = waveinfogroup_->group();
    fill->setMask("images/wavemask.png");
    fill->maskScaleX = fill->maskScaleY = 0.5f;
    wavetimerpoint_ = fill->rectangle(50, 48);
    wavetimerpoint_->alpha = 0.4f;  // the numbers have its colour
    wavescreen_ = frame(3);
    wavescreen_->name = "nextwave";
    makeCallable(wavescreen_);
    WavePrint_ = {game, waveinfogroup_, shell::printStyles::waves};
    WavePrint1_ = {game, waveinfogroup_, shell::printStyles::currentWave};
  }

  float buttonY() const override { return battle::Hud::barBottom(battle_.game) + 60; }

  void slide(bool out) override {
    // A slide that is still running is stopped first, or both would move x at once. 34 is the
    // place that draw() gives the group.
    battle_.time->cancel(waveinfogroup_);
    const float x = battle_.game.left() + (out ? -40 : 34);
    battle_.time->to(
        waveinfogroup_, {{engine::Property::x, x}},
        {.ms = 202, .delay = 2, .easing = out ? engine::Easing::inQuad : engine::Easing::outQuad});
  }

 private:
  void showWave() override {
    WavePrint1_.print(std::to_string(battle_.waves.started()) + " ", 0, -7);
    WavePrint_.print(std::to_string(battle_.waves.count()) + " ", 0, 9);
    // The colour is put on again after printing, so that new digits have it too.
    colorNumbers();
  }

  // Orange while a wave can be called, else blue.
  void showCallable(bool isCallable) override {
    wavescreen_->setFrame(isCallable ? 2 : 1);
    color_ = isCallable ? engine::rgb(255, 168, 16) : engine::rgb(40, 170, 235);
    wavetimerpoint_->fill = color_;
    colorNumbers();
  }

  void colorNumbers() {
    for (const shell::TextPrinter* printer : {&WavePrint_, &WavePrint1_}) printer->node()->fill = color_;
  }

  // Remembered between calls, because showWave does not know whether a wave can be called.
  engine::Color color_;
};

}  // namespace

std::unique_ptr<battle::Hud> EarlyKit::hud(Battle& battle) { return std::make_unique<EarlyHud>(battle); }
std::unique_ptr<battle::BuyBar> EarlyKit::buyBar(Battle& battle) {
  return std::make_unique<EarlyBuyBar>(battle);
}
std::unique_ptr<battle::WaveBar> EarlyKit::waveBar(Battle& battle) {
  return std::make_unique<EarlyWaveBar>(battle);
}

}  // namespace dormant
