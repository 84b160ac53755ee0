// The frame that all side screens share: background, mystic particles, back button, title, and controls that
// click and drop when they are pressed.
#pragma once

#include "shell/press.h"
#include "shell/scene.h"

namespace options {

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
  virtual void leave();  // by the back button

  // Top centre, in the colour of secondary texts. A line that is too long is made smaller.
  Ref<engine::Text> addTitle(const std::string& text);
  // The control's action closes the lock; `reopenLater` or the next scene opens it.
  void makeButton(const Ref<Node>& control, const std::string& name, engine::Callback action,
                  PressOptions options = {.closeLock = PressOptions::CloseLock::atAction,
                                          .actsOnlyWhileOpen = true,
                                          .click = PressOptions::Click::onPress});
  void reopenLater(double ms);

 private:
  std::string backTarget_;
};

// A link acts on every release and leaves the lock alone.
inline const PressOptions linkPress{.closeLock = PressOptions::CloseLock::never,
                                    .click = PressOptions::Click::onPress,
                                    .leavingCancels = false};

}  // namespace options
