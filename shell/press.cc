#include "shell/press.h"

#include <memory>

#include "shell/game.h"
#include "shell/sound.h"

namespace shell {
namespace {

using engine::Node;
using engine::Ref;
using engine::TouchEvent;
using engine::TouchPhase;

class Press {
 public:
  Press(Game& game, engine::Callback action, PressOptions options)
      : game_(game), action_(std::move(action)), options_(std::move(options)) {}

  bool touch(const TouchEvent& touch) {
    Ref<Node> control = touch.target;
    if (touch.phase == TouchPhase::began) {
      begin(control, touch);
    } else if (isDown_ && touch.id == touchId_) {
      if (touch.isRelease()) {
        release(control);
      } else if (options_.leavingCancels && !engine::Stage::fingerIsOn(*control, touch.x, touch.y)) {
        lift(control);
        reopenLock();
      }
    }
    return true;
  }

  bool isOpen() const {
    const bool isFree = !options_.takesPressOnlyWhileOpen || game_.sceneState.buttonsactive;
    return isFree && (!options_.allowed || options_.allowed());
  }

 private:
  void begin(const Ref<Node>& control, const TouchEvent& touch) {
    if (isDown_ || !isOpen()) return;
    isDown_ = true;
    touchId_ = touch.id;
    game_.engine.stage->setFocus(control, touch.id);
    control->y += options_.drop;
    if (options_.pressed) options_.pressed();
    if (options_.closeLock == PressOptions::CloseLock::onPress) game_.sceneState.buttonsactive = false;
    if (options_.click == PressOptions::Click::onPress) game_.sounds->effect("click");
  }

  void lift(const Ref<Node>& control) {
    isDown_ = false;
    control->y -= options_.drop;
    if (options_.lifted) options_.lifted();
    game_.engine.stage->setFocus({}, touchId_);
  }

  void reopenLock() {
    if (options_.closeLock == PressOptions::CloseLock::onPress) game_.sceneState.buttonsactive = true;
  }

  void release(const Ref<Node>& control) {
    lift(control);
    if (options_.actsOnlyWhileOpen && !game_.sceneState.buttonsactive) return;
    if (options_.closeLock == PressOptions::CloseLock::atAction) game_.sceneState.buttonsactive = false;
    if (options_.click == PressOptions::Click::atAction) game_.sounds->effect("click");
    // The action may end this control and with it this object.
    engine::Callback action = action_;
    action();
  }

  Game& game_;
  engine::Callback action_;
  PressOptions options_;
  bool isDown_ = false;
  int touchId_ = 0;
};

}  // namespace

void makePressable(Game& game, const Ref<Node>& control, engine::Callback action, PressOptions options) {
  auto press = std::make_shared<Press>(game, std::move(action), std::move(options));
  control->onTouch = [press](const TouchEvent& touch) { return press->touch(touch); };
  control->isEnabled = [press] { return press->isOpen(); };
}

}  // namespace shell
