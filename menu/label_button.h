// The one wide button of the game: a tinted plate that a long label widens, with the label and its shadow.
#pragma once

#include <string>

#include "engine/display.h"
#include "shell/game.h"

namespace menu {

using engine::Color;
using engine::Group;
using engine::Ref;

struct LabelButtonStyle {
  float xScale = 0.4f, yScale = 0.4f;  // of the plate, 393 by 113 units
  float fontSize = 24;
  float shadowAlpha = 0.2f, shadowOffset = 1;
  // The plate becomes `widenTo` times as wide as its label when `widenAt` times the label is wider than it;
  // 0: it keeps its width, and a label that is too long is squeezed.
  float widenAt = 2 / 0.65f, widenTo = 3;
  bool hasSecondLine = false;  // smaller, below the first
};

// On the screens over a battle.
inline constexpr LabelButtonStyle overlayButton;
inline constexpr LabelButtonStyle overlayButtonTwoLines{.hasSecondLine = true};
// In menus: flatter, with a deeper shadow.
inline constexpr LabelButtonStyle menuButton{.yScale = 0.3f, .fontSize = 16.5f, .shadowAlpha = 0.25f,
                                             .shadowOffset = 2, .widenAt = 0, .widenTo = 0};
inline constexpr LabelButtonStyle widerMenuButton{.yScale = 0.3f, .fontSize = 16.5f, .shadowAlpha = 0.25f,
                                                  .shadowOffset = 2, .widenAt = 2.75f, .widenTo = 2.75f};

struct LabelButton {
  Ref<Group> all;  // takes the touches
  Ref<engine::Image> plate;
  Ref<engine::Text> label, shadow, label2, shadow2;

  void setText(const std::string& text);
};

LabelButton addLabelButton(const Ref<Group>& parent, float x, float y, const std::string& text, Color tint,
                           const LabelButtonStyle& style = overlayButton, const std::string& secondLine = {});

}  // namespace menu
