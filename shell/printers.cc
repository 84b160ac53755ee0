/*
 * Keeps one text node and rewrites it at each print, setting the content before the width limits
 * are measured against it.
 */
#include "shell/printers.h"

#include "shell/fit.h"

namespace shell {

TextPrinter::TextPrinter(Game& game, const engine::Ref<engine::Group>& parent, const PrintStyle& style)
    : game_(&game), style_(style), text_(parent->text("", {.size = style.size})) {
  text_->anchorX = style.anchorX;
  text_->anchorY = style.anchorY;
}

void TextPrinter::print(const std::string& text, float x, float y, const engine::Ref<engine::Node>& icon) {
  if (!text_) return;
  text_->setText(text);
  text_->fill = style_.color ? game_->theme.*style_.color : Color{};
  text_->moveTo(x + style_.dx, y + style_.dy);
  text_->toFront();
  if (style_.widest > 0) fitLine(text_, style_.widest);
  // Reckons from a text centred on x: drawn 40 wide, icon 20, gap -4 gives x + 26.4.
  if (icon) icon->x = x + text_->width() * text_->xScale / 2 + 0.52f * icon->width() + style_.iconGap;
  if (style_.squeezeAbove > 0 && text_->width() > style_.squeezeAbove) text_->xScale = 0.6f;
}

}  // namespace shell
