/*
 * Builds two shared pieces and adds them to the caller's group: a backdrop that swallows touches
 * and taps, and the back arrow.
 */
#include "shell/pieces.h"

namespace shell {

engine::Ref<engine::Shape> addBackdrop(Game& game, const engine::Ref<engine::Group>& parent, float alpha,
                                       Color color) {
  auto backdrop = parent->rectangle(game.width() + 256, game.height() + 512, color);
  backdrop->moveTo(160, 240);
  backdrop->alpha = alpha;
  backdrop->onTouch = [](const engine::TouchEvent&) { return true; };
  backdrop->onTap = [](const engine::TapEvent&) { return true; };
  return backdrop;
}

engine::Ref<engine::Image> addBackArrow(Game& game, const engine::Ref<engine::Group>& parent) {
  // Half the drawn arrow is 19.2 units, so its edge stays 1 unit off the screen's.
  constexpr float size = 64, scale = 0.6f, margin = 1 + scale * size / 2;
  auto arrow = parent->image("images/ordvane/btn_back.png", size, size);
  arrow->setScale(scale);
  arrow->moveTo(game.left() + margin, game.top() + margin);
  // An inset of 44 moves the arrow 44 - 14.08 = 29.92 down.
  if (game.hasNotch) arrow->moveTo(arrow->x + 4, arrow->y + game.topInset - 0.22f * size);
  arrow->fill = game.theme.GC_notsolvedcolor;
  arrow->name = "back";
  return arrow;
}

}  // namespace shell
