/*
 * Makes texts fit by scaling them or by setting them in smaller type.
 */
#include "shell/fit.h"

#include <algorithm>

namespace shell {

// Shorter lines keep scale 1. The inner max keeps an empty text from dividing by zero.
void fitLine(const engine::Ref<engine::Text>& text, float width) {
  text->setScale(std::min(1.f, width / std::max(1.f, text->width())));
}

void fitBox(const engine::Ref<engine::Text>& text, float height, float smallest) {
  text->setScale(1);
  engine::TextOptions options = text->options();
  // Takes over the present fill, which may differ from the colour in the options.
  options.color = text->fill;
  while (text->height() > height && options.size > smallest) {
    options.size = std::max(smallest, options.size - 0.5f);
    text->setOptions(options);
  }
  text->setScale(std::min(1.f, height / std::max(1.f, text->height())));
  if (options.align == engine::Align::centre) balanceLines(text);
}

void balanceLines(const engine::Ref<engine::Text>& text) {
  engine::TextOptions options = text->options();
  options.color = text->fill;
  options.isBalanced = true;
  text->setOptions(options);
}

}  // namespace shell
