// The frame that all side screens share: background, mystic particles, back button, title, and controls that
// click and drop when they are pressed.
#pragma once

#include "shell/press.h"
#include "shell/scene.h"

namespace widgets {

using engine::Color;
using engine::Group;
using engine::Node;
using engine::Ref;
using engine::rgb;
using shell::PressOptions;

class SideScreen : public shell::GameScene {
 public:
  using GameScene::GameScene;

 protected:
  void build() final;
  virtual void addContent() = 0;
  virtual void addWindows() {}  // that open over everything, the back button too
  virtual void leave();         // by the back button
  bool keepsMusic = false;      // also when the menu has asked for other music

  // Where the content goes: the safe part of the screen. Its origin is the middle of the upper edge, 320
  // units fit in across, and `height()` is 480 or more; on a smaller screen all of it is made smaller.
  Ref<Group> sheet;
  Ref<Node> backArrow;  // lies over it
  float height() const { return height_; }
  float width() const { return width_; }

  // Top centre, in the colour of secondary texts.
  Ref<engine::Text> addTitle(const std::string& text);
  Color ink(Color color) const;  // as shell::ink
  // A line of text in such a colour, made smaller when it is wider than `room`.
  Ref<engine::Text> addLine(const std::string& text, float x, float y, Color color, float size,
                            float room = 300);
  // A frame with cut corners, as wide as the screen allows; what stands in it is added afterwards.
  void addPanel(float top, float height, Color edge);
  // The control's action closes the lock; `reopenLater` or the next scene opens it.
  void makeButton(const Ref<Node>& control, const std::string& name, engine::Callback action,
                  PressOptions options = {.closeLock = PressOptions::CloseLock::atAction,
                                          .actsOnlyWhileOpen = true,
                                          .click = PressOptions::Click::onPress});

 private:
  std::string backTarget_;
  float height_ = 480, width_ = 320;
};

// A link acts on every release and leaves the lock alone.
inline const PressOptions linkPress{.closeLock = PressOptions::CloseLock::never,
                                    .click = PressOptions::Click::onPress,
                                    .leavingCancels = false};

}  // namespace widgets
