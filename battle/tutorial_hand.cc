/*
 * Shows a hand that either points at a control and fades, or drags a weapon up from the bottom
 * again and again, as rules.finger says. The constructor calls show, so the battle's gui and
 * timeline must exist by then. hide removes the group with the dragged weapon in it, and remind
 * builds a new one through show.
 */
#include "battle/tutorial_hand.h"

#include "battle/battle.h"

namespace battle {

using engine::Easing;
using engine::Property;

void TutorialHand::show() {
  const Rules& rules = battle_.rules;
  const shell::Game& game = battle_.game;
  const Ref<engine::Timeline>& time = battle_.time;
  if (rules.finger == Rules::Finger::none) return;
  tutfinger_ = battle_.gui->group();
  tutfinger_->name = "tutfinger";
  auto hand = tutfinger_->image("images/quillmere/hand.png", 53, 42);
  hand->setScale(0.8f);
  hand->anchorX = 0, hand->anchorY = 1;
  tutfinger_->alpha = 0;
  if (rules.finger == Rules::Finger::dragAWeapon) {
    draggedWeapon_ = tutfinger_->group();
    draggedWeapon_->y = weaponAbove;
    drawPlatform(battle_, draggedWeapon_, campaign::plasmaCannon);
    drawWeapon(battle_, draggedWeapon_, campaign::plasmaCannon);
    draggedWeapon_->alpha = 0;
    tutfinger_->moveTo(160, game.bottom() - 52);
    time->to(tutfinger_, {{Property::alpha, 1}},
             {.ms = 300, .delay = 450, .easing = Easing::outQuad, .done = [this] { drag(); }});
    return;
  }
  if (rules.finger == Rules::Finger::bonusButton) {
    // From below; the button ends 90 above the bottom.
    tutfinger_->moveTo(game.right() - 38, game.bottom() - 76 - game.topInset);
    // Mirrored about its anchored left edge, the hand now reaches to the left of the group's
    // place.
    hand->xScale = -0.8f;
  } else {
    tutfinger_->moveTo(game.left() + 12, game.top() + 98 + game.bheight);
  }
  // The hand is gone again after 6700 ms: 3200 of waiting, 600 to appear, 2000 of rest, 900 to
  // fade.
  time->to(
      tutfinger_, {{Property::alpha, 1}},
      {.ms = 600, .delay = 3200, .easing = Easing::outQuad, .done = [this, time] {
         time->to(tutfinger_, {{Property::alpha, 0}}, {.ms = 900, .delay = 2000, .easing = Easing::outQuad});
       }});
}

// 169.6 across and 192 + bheight down; goal lies 90 higher, at 102 + bheight.
engine::Point TutorialHand::end() const { return {320 * 0.53f, 480 * 0.4f + battle_.game.bheight}; }

void TutorialHand::drag() {
  const shell::Game& game = battle_.game;
  const Ref<engine::Timeline>& time = battle_.time;
  tutfinger_->moveTo(160, game.bottom() - 52);
  draggedWeapon_->alpha = 0;
  time->to(draggedWeapon_, {{Property::alpha, 0.8f}}, {.ms = 300, .delay = 800});
  // Starts drag again when done, so a pass takes 3000 ms and repeats.
  time->to(tutfinger_, {{Property::x, end().x}, {Property::y, end().y}},
           {.ms = 2200, .delay = 800, .easing = Easing::inOutQuad, .done = [this] { drag(); }});
}

void TutorialHand::hide() {
  if (tutfinger_) tutfinger_->remove();
}

void TutorialHand::remind() {
  if (battle_.rules.finger == Rules::Finger::dragAWeapon && battle_.weapons->all().empty()) show();
}

}  // namespace battle
