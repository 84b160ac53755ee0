/*
 * Lays out a text and its buttons in a band window and shows them once the band stands open. One
 * button makes a hint with a taller band and smaller text, two make a question. A press goes to
 * close(), which clears the content and hands the button's action to the band window.
 */
#include "widgets/message_window.h"

#include "shell/fit.h"
#include "shell/press.h"
#include "widgets/label_button.h"

namespace widgets {

using engine::Property;
using shell::PressOptions;

MessageWindow::MessageWindow(shell::Game& game, const Ref<Group>& parent, const Ref<Timeline>& time,
                             const std::string& title, const std::string& text,
                             std::vector<MessageButton> buttons, double delay, engine::Callback whenOpen)
    : game_(game), time_(time), window_(game, parent, time, buttons.size() == 1 ? 196 : 148) {
  const bool isHint = buttons.size() == 1;
  const float halfHeight = window_.band->height() / 2, buttonY = 240 + halfHeight - 26;
  text_ =
      window_.all->text(title + "\n\n" + text, {.size = isHint ? 13.f : 16.f, .width = game.width() - 58});
  text_->moveTo(160, 240 - 20);
  shell::fitBox(text_, 2 * halfHeight - 56);
  text_->alpha = 0;
  // From the second on, buttons are put at 230, so there is room for two at most.
  for (size_t i = 0; i < buttons.size(); ++i)
    addButton(isHint ? 160 : i == 0 ? 90 : 230, buttonY, buttons[i]);

  // Captures this, so the window must stay where it is in memory until the band has opened.
  auto showContent = [this, whenOpen = std::move(whenOpen)] {
    time_->to(text_, {{Property::alpha, 1}}, {.ms = 100});
    for (const auto& button : buttons_) time_->to(button, {{Property::alpha, 1}}, {.ms = 100, .delay = 60});
    if (whenOpen) whenOpen();
  };
  window_.open(showContent, delay);
}

void MessageWindow::addButton(float x, float y, const MessageButton& button) {
  constexpr LabelButtonStyle style{.xScale = 0.31f, .yScale = 0.32f, .fontSize = 17, .widest = 144};
  auto control = addLabelButton(window_.all, x, y, button.label, game_.theme.GC_startbtn, style).all;
  control->alpha = 0;
  // These buttons work whatever the state of the lock and leave it alone; isClosing() is there to
  // refuse a press on the other button afterwards.
  shell::makePressable(game_, control, [this, button] { close(button); },
                       {.takesPressOnlyWhileOpen = false,
                        .closeLock = PressOptions::CloseLock::never,
                        .allowed = [this] { return !window_.isClosing(); }});
  buttons_.push_back(control);
}

void MessageWindow::close(const MessageButton& pressed) {
  text_->remove();
  // Gone after 70 ms, about when the band begins to squeeze at 69.
  for (const auto& button : buttons_) time_->to(button, {{Property::alpha, 0}}, {.ms = 70});
  window_.close({.darkens = pressed.leaves}, pressed.action);
}

}  // namespace widgets
