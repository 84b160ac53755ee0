/*
 * Builds a half-size box of which one strip shows at the left edge, slides it in and out, and
 * passes the chosen aim on to the weapons. The number lives in battle_.weapons, not here: choose
 * writes it, and showChosen reads it back to mark a button and set the text. A touch on the strip
 * starts a slide, and isOpen_ changes only when that slide ends.
 */
#include "battle/tactic_box.h"

#include "battle/battle.h"
#include "shell/press.h"
#include "shell/sound.h"

namespace battle {

using engine::Easing;
using engine::Property;

namespace {

constexpr float scale = 0.5f;
constexpr engine::Size boxSize = {288, 96};
constexpr float stripWidth = 32;  // stays on the screen while the box is closed

}  // namespace

TacticBox::TacticBox(Battle& battle) : battle_(battle) {
  // The refs stay empty then, which is why rightEdge and choose test tacticbtns_.
  if (!battle.rules.tacticBox) return;
  const shell::Game& game = battle.game;
  tacticbtns_ = battle.gui->group();
  tacticbtns_->setScale(scale);
  // Closed, the middle lies at left - 56, from (32 - 144) * 0.5, so the right edge is at left + 16
  // and just the strip shows.
  tacticbtns_->moveTo(game.left() + (stripWidth - boxSize.width / 2) * scale,
                      Hud::barBottom(game) + boxSize.height / 2 * scale);
  tacticbtns_->image(game.themedFile("images/ordvane/btn_tacticselection_bg.png"), boxSize.width,
                     boxSize.height);
  for (int aimprio = 1; aimprio <= 4; ++aimprio) addButton(aimprio);
  whichtactictext_ = tacticbtns_->text("", {.size = 20, .align = engine::Align::left});
  whichtactictext_->anchorX = 0;
  whichtactictext_->anchorY = 1;
  whichtactictext_->moveTo(-136, 44);

  arrow_ = tacticbtns_->image(game.themedFile("images/ordvane/btn_tacticselection_arrow.png"), stripWidth,
                              stripWidth);
  arrow_->x = (boxSize.width - stripWidth) / 2;

  auto opencloserect = tacticbtns_->rectangle(stripWidth, boxSize.height);
  opencloserect->x = arrow_->x;
  // Invisible, but it still takes the touches for the strip.
  opencloserect->alpha = 0;
  opencloserect->hitTestable = true;
  opencloserect->name = "tacticbox";
  battle.placement->keepClear(opencloserect);
  opencloserect->onTouch = [this](const engine::TouchEvent& event) { return tacticboxlistener(event); };
  showChosen();
}

void TacticBox::addButton(int aimprio) {
  auto button =
      tacticbtns_->sprite({battle_.game.themedFile("images/ordvane/btn_tacticselection.png"), 64, 64},
                          {{"tacbtn", engine::frameRange(4 * aimprio - 3, 4)}});
  btn_tactic_[aimprio - 1] = button;
  // The middles are -112, -48, 16 and 80, so the four buttons fill the box from -144 up to the
  // strip at 112.
  button->moveTo(64.f * aimprio - 176, -12);
  button->name = "aimstrategy" + std::to_string(aimprio);
  shell::PressOptions options;
  options.closeLock = shell::PressOptions::CloseLock::never;
  options.click = shell::PressOptions::Click::onPress;
  options.sound = "showMainButton";
  options.canReturn = true;
  options.drop = 0;
  options.allowed = [this] { return battle_.isOpen(); };
  options.pressed = [button] { button->setFrame(pressed); };
  // Takes the pressed look off again by redrawing the four buttons from the stored aim.
  options.lifted = [this] { showChosen(); };
  shell::makePressable(
      battle_.game, button, [this, aimprio] { choose(aimprio); }, options);
}

float TacticBox::rightEdge() const {
  return tacticbtns_ ? tacticbtns_->x + boxSize.width / 2 * scale : battle_.game.left();
}

void TacticBox::choose(int aimprio) {
  // Stored before showChosen, which reads it back.
  battle_.weapons->aimprio = aimprio;
  if (tacticbtns_) showChosen();
  battle_.weapons->stopweaponsnowfornewaimprio();
}

void TacticBox::showChosen() {
  const int aimprio = battle_.weapons->aimprio;
  for (int i = 1; i <= 4; ++i) btn_tactic_[i - 1]->setFrame(i == aimprio ? chosen : normal);
  whichtactictext_->setText(battle_.game.text("battle.aim" + std::to_string(aimprio)));
}

// The strip acts at the first touch.
bool TacticBox::tacticboxlistener(const engine::TouchEvent& event) {
  if (event.phase != engine::TouchPhase::began || isSliding_ || !battle_.isOpen()) return true;
  battle_.touched();
  battle_.game.sounds->effect("showMainButton");
  changeboxstatus(!isOpen_);
  return true;
}

void TacticBox::changeboxstatus(bool open) {
  isSliding_ = true;
  const float way = (boxSize.width - stripWidth) * scale;
  const Easing easing = open ? Easing::outQuad : Easing::inQuad;
  battle_.time->to(arrow_, {{Property::rotation, open ? 180 : 0}}, {.ms = 440, .delay = 1, .easing = easing});
  // The way is added to the present x: 128 opens the box from left - 56 to left + 72. A second
  // slide begun halfway would end in the wrong place, so isSliding_ blocks the strip from the
  // start, the delay included.
  battle_.time->to(tacticbtns_, {{Property::x, tacticbtns_->x + (open ? way : -way)}},
                   {.ms = 440, .delay = 1, .easing = easing, .done = [this, open] {
                      isOpen_ = open;
                      isSliding_ = false;
                    }});
}

}  // namespace battle
