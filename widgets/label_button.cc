/*
 * Builds a wide button from a tinted plate and one or two lines of text, each with a shadow.
 * addLabelButton() makes the texts first, widens the plate to suit the wider line, then fits the
 * texts to the room the plate ended with. alignWidths() levels finished buttons, and invite()
 * keeps a control pulsing.
 */
#include "widgets/label_button.h"

#include <algorithm>

#include "shell/fit.h"

namespace widgets {

// Of the plate; the grips at its ends leave this share to the label.
constexpr float plateWidth = 393, plateHeight = 113, roomForText = 0.76f;

// The plate and the text size stay as addLabelButton() fitted them, and the second line is not
// touched.
void LabelButton::setText(const std::string& text) {
  label->setText(text);
  shadow->setText(text);
}

LabelButton addLabelButton(const Ref<Group>& parent, float x, float y, const std::string& text, Color tint,
                           const LabelButtonStyle& style, const std::string& secondLine) {
  LabelButton button;
  button.plateScale = style.xScale;
  button.all = parent->group();
  button.all->moveTo(x, y);
  button.plate = button.all->image("images/ordvane/startbutton.png", plateWidth, plateHeight);
  button.plate->fill = tint;
  button.plate->xScale = style.xScale;
  button.plate->yScale = style.yScale;

  float width = 0;  // that the labels need
  auto addPair = [&](const std::string& line, float lineY, float size, auto& label, auto& shadow) {
    shadow = button.all->text(line, {.size = size, .color = {0, 0, 0}});
    shadow->moveTo(style.shadowOffset, lineY + style.shadowOffset);
    shadow->alpha = style.shadowAlpha;
    label = button.all->text(line, {.size = size});
    label->y = lineY;
    width = std::max(width, label->width());
  };
  addPair(text, style.hasSecondLine ? -7 : 0, style.fontSize, button.label, button.shadow);
  if (style.hasSecondLine) addPair(secondLine, 11, 12, button.label2, button.shadow2);

  // In the default style the plate is 157.2 wide. A label of 150 needs 150 / 0.76 = 197.4 and gets
  // it; one of 300 would need 394.7 and is held at 296. With widest 0 the outer max keeps the
  // plate as it is.
  if (float needed = width / roomForText; needed > button.width()) {
    button.setWidth(std::max(button.width(), std::min(needed, style.widest)));
  }
  const float room = button.width() * roomForText;
  // For that label of 300, room is 225 and the limit 281, so it breaks into two lines; on plates
  // flatter than 0.4 the text shrinks instead.
  const bool needsTwoLines = !style.hasSecondLine && width > 1.25f * room && style.yScale >= 0.4f;
  for (const auto& line : {button.label, button.shadow, button.label2, button.shadow2}) {
    if (!line) continue;
    if (needsTwoLines) {
      line->setOptions({.size = style.fontSize, .color = line->fill, .width = room});
      shell::fitBox(line, 0.72f * plateHeight * style.yScale);
    } else {
      shell::fitLine(line, room);
    }
  }
  return button;
}

void alignWidths(std::vector<LabelButton>& buttons) {
  float widest = 0;
  for (const LabelButton& button : buttons) widest = std::max(widest, button.width());
  for (LabelButton& button : buttons) button.setWidth(widest);
}

void invite(const Ref<engine::Timeline>& time, const Ref<engine::Node>& control) {
  using engine::Property;
  auto scaleTo = [=](float scale, engine::Callback done) {
    time->to(control, {{Property::xScale, scale}, {Property::yScale, scale}},
             {.ms = 800, .easing = engine::Easing::inOutQuad, .done = std::move(done)});
  };
  // Up and back take 1600 ms, then it starts over; nothing in here ends it.
  scaleTo(1.07f, [=] { scaleTo(1, [=] { invite(time, control); }); });
}

}  // namespace widgets
