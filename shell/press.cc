/*
 * Turns a control into a button: one finger presses it, and the action runs on release.
 * `makePressable` gives the control a `Press`, whose `touch` handles the events and whose `isOpen`
 * tells whether a press may start. The options decide how the game's button lock takes part, when
 * the click sounds and what happens when the finger leaves the control.
 */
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
        release(control, touch.phase == TouchPhase::cancelled);
      } else if (options_.leavingCancels) {
        follow(control, engine::Stage::fingerIsOn(*control, touch.x, touch.y, options_.reach));
      }
    }
    // The touch is taken even when it starts no press, as with a closed button or a second finger.
    return true;
  }

  bool isOpen() const {
    const bool isFree = !options_.takesPressOnlyWhileOpen || game_.lock.isOpen();
    return isFree && (!options_.allowed || options_.allowed());
  }

 private:
  void begin(const Ref<Node>& control, const TouchEvent& touch) {
    if (isDown_ || !isOpen()) return;
    isDown_ = true;
    touchId_ = touch.id;
    game_.timewithoutpush = game_.engine.device->seconds();
    game_.engine.stage->setFocus(control, touch.id);
    show(control, true);
    if (options_.closeLock == PressOptions::CloseLock::whilePressed) lock_ = game_.lock.hold();
    if (options_.click == PressOptions::Click::onPress) game_.sounds->effect(options_.sound);
  }

  void show(const Ref<Node>& control, bool isPressed) {
    // `y` is shifted from where it stands, so a repeated state must change nothing, or the control
    // would drift.
    if (isPressed == looksPressed_) return;
    looksPressed_ = isPressed;
    control->y += isPressed ? options_.drop : -options_.drop;
    const engine::Callback& look = isPressed ? options_.pressed : options_.lifted;
    if (look) look();
  }

  void follow(const Ref<Node>& control, bool fingerIsOn) {
    if (options_.canReturn) {
      show(control, fingerIsOn);
    } else if (!fingerIsOn) {
      // After this `isDown_` is false, so the finger's later release finds no press and runs
      // nothing.
      lift(control);
    }
  }

  void lift(const Ref<Node>& control) {
    isDown_ = false;
    lock_ = nullptr;
    show(control, false);
    game_.engine.stage->setFocus({}, touchId_);
  }

  void release(const Ref<Node>& control, bool isInterrupted) {
    // Read before `lift`, which resets the look. `lift` also lets go of this press's own lock, so
    // the check below does not count it.
    const bool fingerIsAway = !looksPressed_;
    lift(control);
    if (isInterrupted || fingerIsAway || (options_.actsOnlyWhileOpen && !game_.lock.isOpen())) return;
    if (options_.closeLock == PressOptions::CloseLock::atAction) game_.beginAction();
    if (options_.click == PressOptions::Click::atAction) game_.sounds->effect(options_.sound);
    // The action may end this control and with it this object.
    engine::Callback action = action_;
    action();
  }

  Game& game_;
  engine::Callback action_;
  PressOptions options_;
  bool isDown_ = false, looksPressed_ = false;
  int touchId_ = 0;
  ButtonLock::Hold lock_;
};

}  // namespace

void makePressable(Game& game, const Ref<Node>& control, engine::Callback action, PressOptions options) {
  auto press = std::make_shared<Press>(game, std::move(action), std::move(options));
  // Both handlers share the press and so keep it alive; it takes the control from each touch and
  // stores no reference back.
  control->onTouch = [press](const TouchEvent& touch) { return press->touch(touch); };
  control->isEnabled = [press] { return press->isOpen(); };
}

}  // namespace shell
