// The one wide button of the game: a tinted plate that grows with its label, with the label and its shadow.
#pragma once

#include <string>
#include <vector>

#include "engine/display.h"
#include "shell/game.h"

namespace widgets {

using engine::Color;
using engine::Group;
using engine::Ref;

struct LabelButtonStyle {
  float xScale = 0.4f, yScale = 0.4f;  // of the plate, 393 by 113 units
  float fontSize = 24;
  float shadowAlpha = 0.2f, shadowOffset = 1;
  // The plate grows up to this width, so that the label stays between its grips; 0: it does not. A label that
  // is longer still is made smaller.
  float widest = 296;
  bool hasSecondLine = false;  // smaller, below the first
};

// On the screens over a battle.
inline constexpr LabelButtonStyle overlayButton;
inline constexpr LabelButtonStyle overlayButtonTwoLines{.fontSize = 21, .hasSecondLine = true};
// In menus: flatter, with a deeper shadow.
inline constexpr LabelButtonStyle menuButton{
    .yScale = 0.3f, .fontSize = 16.5f, .shadowAlpha = 0.25f, .shadowOffset = 2, .widest = 0};
inline constexpr LabelButtonStyle widerMenuButton{
    .yScale = 0.3f, .fontSize = 16.5f, .shadowAlpha = 0.25f, .shadowOffset = 2};

struct LabelButton {
  Ref<Group> all;  // takes the touches
  Ref<engine::Image> plate;
  Ref<engine::Text> label, shadow, label2, shadow2;
  float plateScale = 0.4f;  // across, when it does not move

  void setText(const std::string& text);
  float width() const { return plate->width() * plateScale; }
  void setWidth(float width) { plate->setSize(width / plateScale, plate->height()); }
};

LabelButton addLabelButton(const Ref<Group>& parent, float x, float y, const std::string& text, Color tint,
                           const LabelButtonStyle& style = overlayButton, const std::string& secondLine = {});

// Gives the buttons of a column the width of the widest.
void alignWidths(std::vector<LabelButton>& buttons);

// Lets the control breathe that the player will most likely want next.
void invite(const Ref<engine::Timeline>& time, const Ref<engine::Node>& control);

}  // namespace widgets
