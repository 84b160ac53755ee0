/*
 * Shows score, rings and nanites with their bars and buttons, and turns taps on the buttons or the
 * bare field into actions. draw must come first, since it makes the icon, text group and printers
 * that updateTexts and fadeIn use. Touches run through ELcatch, which pairs a release with a press
 * it accepted and then runs the button's action or closes the detail windows. switchButtons blocks
 * new presses through a flag that ELcatch reads.
 */
#include "battle/hud.h"

#include <algorithm>

#include "battle/battle.h"
#include "shell/sound.h"
#include "shell/theme.h"

namespace battle {

using engine::Property;

namespace {

constexpr float bottomBar = 56;
constexpr float buttonScale = 0.5f;  // of frames 64 wide

}  // namespace

// Starting from the current money keeps the first updateTexts from popping the icon for rings the
// player already had.
Hud::Hud(Battle& battle)
    : battle_(battle), shownMoney_(battle.purse.money()), behindBars_(battle.gui->group()) {
  behindBars_->toBack();
}

void Hud::draw() {
  const shell::Game& game = battle_.game;
  const float top = game.top() + game.bheight;
  auto bg = battle_.map->rectangle(game.width(), game.height());
  bg->moveTo(160, 240);
  // Invisible, yet it has to be hit: this rectangle catches the taps that nothing above it on the
  // map takes.
  bg->alpha = 0;
  bg->hitTestable = true;
  bg->toBack();
  bg->name = "bg";
  bg->onTouch = [this](const engine::TouchEvent& event) { return ELcatch(event); };

  drawBars();
  drawButtons(top);
  drawLabels(top);
}

void Hud::drawButtons(float top) {
  const shell::Game& game = battle_.game;
  addPauseButton(game.left(), top);
  addButton("getmorenanites", "morenanites", game.right() - 32, top, [this] {
    battle_.overlays->handleThePauseScreen();
    if (battle_.game.shop) battle_.game.shop->openPopup();
  });
  if (battle_.rules.helpButton) {
    // This button hangs below the bar, on the field itself, so its spot is kept clear.
    battle_.placement->keepClear(addHelpButton(game.left(), barBottom(game)));
  }
}

Ref<engine::Sprite> Hud::addPauseButton(float x, float y) {
  return addButton("pausegame", "pause", x, y, [this] { battle_.overlays->handleThePauseScreen(); });
}

Ref<engine::Sprite> Hud::addHelpButton(float x, float y) {
  return addButton("showtutscreen", "tutorial", x, y,
                   [this] { battle_.overlays->handleTheTutorialScreen(); });
}

void Hud::drawBars() {
  const shell::Game& game = battle_.game;
  const float width = game.width() + 128;
  const float top = barBottom(game);
  const float bottom = game.safeBottom() - bottomBar;
  auto topguibg = battle_.gui->rectangle(width, 128, game.theme.GC_outerPath);
  // Centred 64 above the edge, a height of 128 ends exactly at barBottom. The lower bar likewise
  // begins at its edge, 256 high and centred 128 below.
  topguibg->moveTo(160, top - 64);
  auto bottomguibg = battle_.gui->rectangle(width, 256, game.theme.GC_outerPath);
  bottomguibg->moveTo(160, bottom + 128);
  addEdge(top, true);
  addEdge(bottom, false);
}

// A soft shadow falls from the bar's edge onto the field.
void Hud::addEdge(float y, bool lightBelow) {
  const shell::Game& game = battle_.game;
  const float width = game.width();
  // Centred on the edge in the group behind the bars, so only the half of its 20 units that lies
  // over the field shows.
  auto shadow = behindBars_->image("images/look/path_shadow.png", width, 20);
  shadow->moveTo(160, y);
  if (battle_.isOnWhite()) shadow->alpha = 0.5f;
  auto line = battle_.gui->rectangle(width, 0.8f, {1, 1, 1, 0.13f});
  line->moveTo(160, y + (lightBelow ? -0.4f : 0.4f));
}

Ref<engine::Sprite> Hud::addButton(const std::string& name, const std::string& sequence, float x, float y,
                                   engine::Callback action) {
  using engine::frameRange;
  auto button = battle_.gui->sprite(
      {battle_.game.themedFile("images/btn_pause_stats.png"), 64, 64},
      {{"pause", frameRange(1, 4)}, {"tutorial", frameRange(5, 4)}, {"morenanites", frameRange(9, 4)}});
  button->setSequence(sequence);
  button->setScale(buttonScale);
  // Positions mean the top left corner: 64 wide at half scale makes 32, so an x of right() - 32
  // ends flush with the screen.
  button->anchorX = button->anchorY = 0;
  button->moveTo(x, y);
  button->name = name;
  button->onTouch = [this, action = std::move(action)](const engine::TouchEvent& event) {
    return ELcatch(event, action);
  };
  buttons_.push_back(button);
  return button;
}

void Hud::addLabel(const std::string& balance, float x, float anchor, float y) {
  const shell::Game& game = battle_.game;
  auto text = battle_.gui->text(game.text("battle." + balance), {.size = 13, .color = game.theme.GC_hudtext});
  text->anchorX = anchor;
  text->anchorY = 1;
  text->moveTo(x, y);
}

void Hud::drawLabels(float top) {
  shell::Game& game = battle_.game;
  addLabel("points", game.left() + 35, 0, top + 16);
  addLabel("rings", 160, 0.5f, top + 16);
  addLabel("nanites", game.right() - 35, 1, top + 16);
  icon_credits_ = battle_.gui->image("images/icon_credits.png", 12, 12);
  icon_credits_->moveTo(172, top + 23);
  battle_.gui->image("images/icon_nanites.png", 12, 12)->moveTo(game.right() - 41, top + 22.5f);

  textgroup_ = battle_.gui->group();
  textgroup_->alpha = 0;
  ManiacPrint_ = {game, textgroup_, shell::printStyles::rings};
  ManiacPrint1_ = {game, textgroup_, shell::printStyles::score};
  ManiacPrint2_ = {game, textgroup_, shell::printStyles::nanites};
}

void Hud::fadeIn() { battle_.time->to(textgroup_, {{Property::alpha, 1}}, {.ms = 750, .delay = 1003}); }

void Hud::updateTexts() {
  const shell::Game& game = battle_.game;
  const float y = game.top() + game.bheight + 6;
  const auto number = [](int balance) { return std::to_string(std::max(0, balance)); };
  ManiacPrint_.print(number(battle_.purse.money()), 160, y, icon_credits_);
  // Compared before shownMoney_ is overwritten; spending only updates the stored amount and pops
  // nothing.
  if (battle_.purse.money() > shownMoney_) popRings();
  shownMoney_ = battle_.purse.money();
  ManiacPrint1_.print(number(battle_.purse.score()) + " ", game.left() + 35, y);
  ManiacPrint2_.print(number(battle_.purse.nanites()), game.right() - 32, y);
}

// Something has been earned.
void Hud::popRings() {
  icon_credits_->setScale(1.5f);
  // An earlier shrink that is still running would pull against the new one when earnings follow
  // closely.
  battle_.time->cancel(icon_credits_);
  battle_.time->to(icon_credits_, {{Property::xScale, 1}, {Property::yScale, 1}},
                   {.ms = 260, .easing = engine::Easing::outQuad});
}

void Hud::switchButtons(bool on) {
  isOn_ = on;
  for (const auto& button : buttons_) button->setFrame(on ? normal : off);
}

// Touches.

bool Hud::ELcatch(const engine::TouchEvent& event, const engine::Callback& action) {
  auto button = event.target.as<engine::Sprite>();
  if (event.phase == engine::TouchPhase::began) {
    if (!battle_.isOpen() || (button && !isOn_)) return true;
    battle_.touched();
    if (event.target->name == "bg" && battle_.windows->pick({event.x, event.y})) return true;
    // From here on the finger's events come to this target even when it slides off, so the release
    // that resets the frame is not lost.
    battle_.game.engine.stage->setFocus(event.target, event.id);
    presses_.push_back(event.id);
    if (button) button->setFrame(pressed);
  } else if (event.isRelease() && std::erase(presses_, event.id) > 0) {
    battle_.game.engine.stage->setFocus({}, event.id);
    if (button) button->setFrame(isOn_ ? normal : off);
    if (event.phase == engine::TouchPhase::cancelled) return true;
    if (action) {
      press(action);
    } else {
      battle_.windows->close();
    }
  }
  return true;
}

void Hud::press(const engine::Callback& action) {
  battle_.game.sounds->effect("click");
  // The click sounds even if the action is held back. The buttons' actions use overlays unchecked,
  // so null is ruled out here.
  if (battle_.canAct() && battle_.overlays) action();
}

}  // namespace battle
