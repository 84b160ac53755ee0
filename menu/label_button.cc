/*
 * Builds a button from a tinted plate and a label with a shadow, which is a second copy of the
 * same text and therefore has to get each change of words and scale too. addLabelButton() fits
 * plate and label to each other once; setText() changes the words without measuring again.
 */
#include "menu/label_button.h"

namespace menu {
namespace {

constexpr float plateWidth = 393, plateHeight = 113, roomForText = 0.86f;

Ref<engine::Text> addText(const Ref<Group>& parent, const std::string& text, float y, float size, Color color) {
  auto node = parent->text(text, {.size = size, .color = color});
  node->y = y;
  return node;
}

}  // namespace

void LabelButton::setText(const std::string& text) {
  label->setText(text);
  shadow->setText(text);
}

LabelButton addLabelButton(const Ref<Group>& parent, float x, float y, const std::string& text, Color tint,
                           const LabelButtonStyle& style, const std::string& secondLine) {
  LabelButton button;
  button.all = parent->group();
  button.all->moveTo(x, y);
  button.plate = button.all->image("images/ordvane/startbutton.png", plateWidth, plateHeight);
  button.plate->fill = tint;
  button.plate->xScale = style.xScale;
  button.plate->yScale = style.yScale;

  auto addPair = [&](const std::string& line, float lineY, float size, auto& label, auto& shadow) {
    // The shadow is added first, so that the label lies over it.
    shadow = addText(button.all, line, lineY + style.shadowOffset, size, {0, 0, 0});
    shadow->x = style.shadowOffset;
    shadow->alpha = style.shadowAlpha;
    label = addText(button.all, line, lineY, size, {});
  };
  addPair(text, style.hasSecondLine ? -6 : 0, style.fontSize, button.label, button.shadow);
  if (style.hasSecondLine) addPair(secondLine, 11, 13, button.label2, button.shadow2);

  // In the default style a label of 150 units gives 461 against 393, so the plate is set to 450.
  // Where widenAt is 0, the room at scale 0.4 is about 135 units, and the same label shrinks to
  // 0.9.
  float width = button.label->width();
  if (style.widenAt > 0 && width * style.widenAt > plateWidth) {
    button.plate->setSize(width * style.widenTo, plateHeight);
  } else if (float room = plateWidth * style.xScale * roomForText; width > room) {
    button.label->setScale(room / width);
    button.shadow->setScale(room / width);
  }
  return button;
}

}  // namespace menu
