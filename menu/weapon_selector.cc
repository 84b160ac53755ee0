/*
 * Shows the window in which a bonus weapon is chosen during a battle. The weapons' pictures lie in
 * a clipped row with one in the middle; arrows and swipes both lead to `move`, which sets
 * `current_` and with it the name, the description and the arrow covers. The equip button and a
 * double tap on a picture pass the weapon to the battle's bonus slot. Everything hangs on one
 * group and runs on the battle's scene timeline.
 */
#include "menu/weapon_selector.h"

#include <algorithm>
#include <cmath>

#include "shell/fit.h"
#include "shell/pieces.h"
#include "shell/press.h"
#include "shell/sound.h"
#include "shell/videos.h"

namespace menu {

using engine::Easing;
using engine::Property;
using engine::rgb;
using engine::TouchPhase;
using shell::PressOptions;

// A swipe must go further than 10 to change the weapon. The others wait 70 to the side of the
// middle at 0.8 of their size.
constexpr float swipe = 10, aside = 70, parkedScale = 0.8f;

WeaponSelector::WeaponSelector(battle::Battle& battle)
    : battle_(battle), game_(battle.game), time_(battle.sceneTime), all_(battle.view->group()) {
  all_->timeline = time_;
  auto backdrop = shell::addBackdrop(game_, all_, 0.01f, game_.theme.GC_levelBG);
  time_->to(backdrop, {{Property::alpha, 0.8f}}, {.ms = 120, .delay = 2});
  addWindow();
  // The picture is 256 high, so its lower edge starts about 50 above the visible top before the
  // window slides down.
  window_->y = game_.top() - 178.2f;
  time_->to(window_, {{Property::y, 240 + game_.bheight}},
            {.ms = 300, .delay = 122, .easing = Easing::outQuad});
}

// Takes the whole window away at once, without a closing animation, as backdrop and window are
// both parts of `all_`.
void WeaponSelector::hide() {
  if (all_) all_->remove();
}

void WeaponSelector::addWindow() {
  window_ = all_->group();
  window_->x = 160;
  window_->image("images/weaponselect/weaponselector.png", 297, 256);
  auto viewport = window_->group();
  viewport->y = -62;
  viewport->clip = {204, 128};
  for (int i = 0; i < weapons; ++i) {
    items_[i] = viewport->group();
    addItem(i);
  }
  name_ = window_->text("", {.size = 10});
  name_->y = -101;
  description_ = window_->text("");
  description_->y = 44;
  addArrows();
  addControls();
  // Starts with the second weapon, without animation. This must come last, because `move` uses the
  // items, both texts and the arrow covers.
  move(1, true);
}

void WeaponSelector::addItem(int index) {
  const int type = firstType + index;
  auto& item = items_[index];
  item->image("images/weaponselect/weapon" + std::to_string(type) + "_img.png", 64, 64);
  item->image("images/weaponselect/costBG.png", 66, 19)->y = 42;
  auto price = item->text(std::to_string(battle_.data.weaponInfo.weapon(type).costs), {.size = 17});
  price->moveTo(-6, 42);
  // The icon follows the width of the price: a price 30 wide ends at x 9, and the icon, centred at
  // 17, begins at 11.
  item->image("images/icon_credits.png", 12, 12)->moveTo(price->width() / 2 + 2, 42);
  item->onTouch = [this](const engine::TouchEvent& touch) { return slide(touch); };
  item->onTap = [this, type](const engine::TapEvent& tap) {
    // A single tap on a picture only centres it.
    if (tap.count == 2) battle_.bonusSlot->tap(type, 2, {});
    return true;
  };
}

void WeaponSelector::addArrows() {
  auto add = [this](const char* name, float x, int way) {
    auto area = window_->rectangle(32, 76);
    area->moveTo(x, -50);
    area->blend = engine::Blend::multiply;  // only takes taps: the window's picture shows the arrow
    area->name = name;
    area->onTap = [this, way](const engine::TapEvent& tap) {
      const int next = current_ + way;
      // The second tap of a double tap is ignored, so the row moves by one weapon. At either end
      // the tap does nothing.
      if (tap.count != 1 || next < 0 || next >= weapons) return true;
      game_.sounds->effect("click");
      move(next);
      return true;
    };
    // A black square over the drawn arrow; `move` shows it when there is no further weapon on that
    // side.
    auto cover = window_->rectangle(32, 32, {0, 0, 0});
    cover->moveTo(x * 105 / 110, -50);
    return cover;
  };
  leftCover_ = add("left", -110, -1);
  rightCover_ = add("right", 110, 1);
}

void WeaponSelector::addControls() {
  equip_ =
      window_->sprite({"images/weaponselect/equipsheet.png", 128, 82}, {{"equip", engine::frameRange(1, 4)}});
  equip_->setScale(0.5f);
  equip_->moveTo(-0.5f, 104);
  equip_->name = "equip";
  equip_->onTap = [this](const engine::TapEvent& tap) {
    // The slot gets the tap count unchanged, and the button's sprite with it. A double tap on a
    // picture passes an empty sprite instead.
    battle_.bonusSlot->tap(firstType + current_, tap.count, equip_);
    return true;
  };
  addRoundButton("shop", 13, -90, [this] {
    if (game_.shop) game_.shop->openPopup();
    game_.sounds->effect("showMainButton");
  });
  video_ = addRoundButton(
      "watchBonusWeaponAD", 9, 90,
      [this] {
        game_.sounds->effect("click");
        game_.videos->show();
      },
      [this] { return game_.videos->available(); });
  showVideo();
  addCaptions();
  // Ends with the button.
  auto check = time_->every(200, [this] { showVideo(); });
  // The timer runs on the scene's timeline, not on the window's own, so it would go on calling
  // `showVideo` after the button is gone.
  video_->onRemoved = [check] { check->cancel(); };

  auto close = window_->rectangle(32, 32);
  close->blend = engine::Blend::multiply;
  close->moveTo(128, -118);
  close->name = "cancelBW";
  shell::makePressable(game_, close,
                       [this] {
                         game_.sounds->effect("showMainButton");
                         battle_.overlays->deleteBWwindow();
                       },
                       {.takesPressOnlyWhileOpen = false,
                        .closeLock = PressOptions::CloseLock::never,
                        .click = PressOptions::Click::never,
                        .drop = 0});
}

// What the three buttons do, and what they cost or bring.
void WeaponSelector::addCaptions() {
  constexpr float width = 70, below = 64;  // beside the description
  const auto add = [this](const std::string& key, float x, float y, float size, float widest) {
    auto text = window_->text(game_.text(key), {.size = size});
    shell::fitLine(text, widest);
    text->moveTo(x, y);
    return text;
  };
  add("end.shop", -90, below, 10, width);
  add("end.video", 90, below, 10, width);
  add("end.earn", 90, below + 11, 8.5f, width)->fill = shell::palette::accent[5];
  auto equip = add("bonus.equip", -44, 104, 12, width + 8);
  // Set after the width was fitted, this makes -44 the right edge: longer words grow to the left,
  // away from the equip button, whose left edge is at -32.5.
  equip->anchorX = 1;
  auto price = window_->text(std::to_string(battle_.rules.bonusPrice), {.size = 15});
  price->moveTo(48, 104);
  window_->image("images/icon_nanites.png", 12, 12)->moveTo(61, 104);
}

Ref<engine::Sprite> WeaponSelector::addRoundButton(const std::string& name, int firstFrame, float x,
                                                   engine::Callback action, std::function<bool()> allowed) {
  auto button =
      window_->sprite({"images/missionEndButtons.png", 64, 64}, {{name, engine::frameRange(firstFrame, 4)}});
  button->moveTo(x, 30);
  button->name = name;
  shell::makePressable(game_, button, std::move(action),
                       {.takesPressOnlyWhileOpen = false,
                        .closeLock = PressOptions::CloseLock::never,
                        .click = PressOptions::Click::never,
                        .drop = 0,
                        .allowed = std::move(allowed)});
  return button;
}

// Polled five times a second while the window is open, because a video can become available or run
// out meanwhile. Frame 4 is the look without a video.
void WeaponSelector::showVideo() { video_->setFrame(game_.videos->available() ? 1 : 4); }

// `index` is not checked here: the arrows test it and `slide` clamps it. For index 1 the row
// becomes -70, 0, 70 with only the middle one visible. Calling it with the current index brings a
// dragged picture back.
void WeaponSelector::move(int index, bool quickly) {
  current_ = index;
  for (int i = 0; i < weapons; ++i) {
    const float x = i < index ? -aside : i > index ? aside : 0, scale = i == index ? 1 : parkedScale;
    const float alpha = i == index ? 1 : 0;
    // A picture may still be on its way from the last move, and two moves would pull it to
    // different places.
    time_->cancel(items_[i]);
    time_->to(
        items_[i],
        {{Property::x, x}, {Property::xScale, scale}, {Property::yScale, scale}, {Property::alpha, alpha}},
        {.ms = quickly ? 0. : 400., .easing = Easing::outExpo});
  }
  leftCover_->visible = index == 0;
  rightCover_->visible = index == weapons - 1;
  updateWeaponName();
}

void WeaponSelector::updateWeaponName() {
  constexpr engine::Color colors[] = {rgb(155, 57, 183), rgb(90, 200, 250), rgb(255, 120, 90)};
  name_->setText(battle_.data.weaponInfo.weapon(firstType + current_).name);
  // The table needs a colour for each weapon, so a new weapon needs a new entry.
  name_->fill = colors[current_];
  // Size and width are set anew each time, since `fitBox` may have changed them for the text
  // before. The text keys count from 1, so weapon 0 reads "bonus.1".
  description_->setOptions({.size = 9, .width = 102});
  description_->setText(game_.text("bonus." + std::to_string(current_ + 1)));
  shell::fitBox(description_, 60, 7);
}

// The picture follows the finger ever less and fades; a short way is enough for the next one.
bool WeaponSelector::slide(const engine::TouchEvent& touch) {
  const float way = touch.x - touch.xStart;
  auto& item = items_[current_];
  if (touch.phase == TouchPhase::began) {
    previousX_ = touch.x;
    slidingTouch_ = touch.id;
    // Ties the finger to this picture, so that its moves and its end still arrive when it slides
    // off; the end below releases it.
    game_.engine.stage->setFocus(touch.target, touch.id);
  } else if (slidingTouch_ != touch.id) {
    return true;  // it began elsewhere
  } else if (touch.phase == TouchPhase::moved) {
    // 30 away from the start the picture follows at 0.7 of the finger's speed with alpha 0.8; from
    // 100 on it stands still at alpha 0.1.
    const float follows = std::clamp(1 - 0.01f * std::abs(way), 0.f, 1.f);
    time_->cancel(item);
    item->x += (touch.x - previousX_) * follows;
    item->alpha = std::min(1.f, follows + 0.1f);
    previousX_ = touch.x;
  } else {
    slidingTouch_.reset();
    game_.engine.stage->setFocus({}, touch.id);
    const int next = way < -swipe ? current_ + 1 : way > swipe ? current_ - 1 : current_;
    // A touch that is cancelled rather than ended returns to the current weapon. A swipe of -12
    // goes to the next one, and past either end the clamp keeps the current one.
    move(touch.phase == TouchPhase::ended ? std::clamp(next, 0, weapons - 1) : current_);
  }
  return true;
}

}  // namespace menu
