#include "shell/fit.h"

#include <algorithm>

namespace shell {

void fitLine(const engine::Ref<engine::Text>& text, float width) {
  text->setScale(std::min(1.f, width / std::max(1.f, text->width())));
}

void fitBox(const engine::Ref<engine::Text>& text, float height, float smallest) {
  text->setScale(1);
  engine::TextOptions options = text->options();
  options.color = text->fill;
  while (text->height() > height && options.size > smallest) {
    options.size = std::max(smallest, options.size - 0.5f);
    text->setOptions(options);
  }
  text->setScale(std::min(1.f, height / std::max(1.f, text->height())));
  if (options.align == engine::Align::centre) balanceLines(text);
}

// The narrowest box that needs no further line.
void balanceLines(const engine::Ref<engine::Text>& text) {
  engine::TextOptions options = text->options();
  options.color = text->fill;
  const float height = text->height();
  auto fits = [&](float width) {
    options.width = width;
    text->setOptions(options);
    return text->height() <= height;
  };
  constexpr float precision = 4;
  float wide = options.width, narrow = wide / 2;
  while (wide - narrow > precision) {
    const float between = (wide + narrow) / 2;
    (fits(between) ? wide : narrow) = between;
  }
  fits(wide);
}

}  // namespace shell
