// A question or a hint in a band across the screen.
#pragma once

#include <string>
#include <vector>

#include "widgets/band_window.h"

namespace widgets {

struct MessageButton {
  std::string label;
  engine::Callback action;  // runs when the window has closed
  bool leaves = false;      // the action leaves the scene
};

class MessageWindow {
 public:
  // One or two buttons, from left to right. The window opens after the delay, and keeps touches from what
  // lies below from then on. `whenOpen` runs when it can be read.
  MessageWindow(shell::Game& game, const Ref<Group>& parent, const Ref<Timeline>& time,
                const std::string& title, const std::string& text, std::vector<MessageButton> buttons,
                double delay = 0, engine::Callback whenOpen = {});

 private:
  void addButton(float x, float y, const MessageButton& button);
  void close(const MessageButton& button);

  shell::Game& game_;
  Ref<Timeline> time_;
  BandWindow window_;
  std::vector<Ref<Group>> buttons_;
  Ref<engine::Text> text_;
};

}  // namespace widgets
