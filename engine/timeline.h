// Time: timers, transitions and per-frame listeners, each belonging to a timeline that can be paused and
// that ends all it holds when it ends.
//
// Logic runs in fixed frames of 1/60 s. Order inside a frame: input, timers, transitions, per-frame
// listeners, sprites and particles, drawing.
//
// Timers fire in the first frame at or after their due time, at most once a frame. A repeating timer's next
// due time is its last one plus the period; when that has already passed it fires in the next frame, without
// bursts. Due timers of all timelines fire in order of due time, equal ones in the order in which they were
// started, also after a pause. A timer armed in a callback fires in a later frame.
#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

#include "engine/ref.h"

namespace engine {

class Node;
class Clock;

using Callback = std::function<void()>;

// Cancel, pause and resume of a timer that has fired or was cancelled do nothing. The Ref is false then.
class Timer : public Counted {
 public:
  virtual void cancel() = 0;
  virtual void pause() = 0;
  virtual void resume() = 0;
};

// What a transition can move.
enum class Property {
  x, y, alpha, xScale, yScale, rotation,
  maskX, maskY, maskScaleX, maskScaleY,
  // Offsets of an image's corners, clockwise from the top left.
  corner1X, corner1Y, corner2X, corner2Y, corner3X, corner3Y, corner4X, corner4Y,
};

enum class Easing { linear, inQuad, outQuad, inOutQuad, outExpo, outElastic };

using Targets = std::initializer_list<std::pair<Property, float>>;

struct TransitionOptions {
  double ms = 500;
  double delay = 0;
  Easing easing = Easing::linear;
  std::string tag = {};
  Callback done = {};  // runs once at the end; never when the transition is cancelled or its object removed
};

// Start values are read when the delay ends, end values are set exactly. When two transitions want the same
// number, it follows the one that began last; the other goes on without it. Cancelling is legal anywhere, also
// in a completion. A removed object ends its transitions silently.
class Transition : public Counted {
 public:
  virtual void cancel() = 0;
  virtual void pause() = 0;
  virtual void resume() = 0;
};

// A per-frame listener; it ends with `cancel` or with its timeline.
class FrameListener : public Counted {
 public:
  virtual void cancel() = 0;
};

class Timeline : public Counted {
 public:
  explicit Timeline(Clock& clock);
  ~Timeline() override;

  Ref<Timer> after(double ms, Callback action);
  // `times` 0 repeats for ever.
  Ref<Timer> every(double ms, Callback action, int times = 0);
  Ref<Transition> to(const Ref<Node>& object, Targets targets, TransitionOptions options = {});
  // Runs in every frame, also while the timeline is paused.
  Ref<FrameListener> onFrame(Callback action);

  // All transitions of this timeline with a tag, or on an object, delayed ones included.
  void cancel(std::string_view tag);
  void pause(std::string_view tag);
  void resume(std::string_view tag);
  void cancel(const Ref<Node>& object);

  // Stops and resumes the whole timeline: timers, transitions, and the sprites and emitters that belong to it
  // (see Node::timeline). What was paused for a reason of its own stays paused. Idempotent.
  void pause();
  void resume();
  bool isPaused() const { return paused_; }

  // Milliseconds that this timeline has run.
  double now() const;

  // Cancels everything. An ended timeline takes no new timers or transitions: they are empty handles' like,
  // already ended.
  void end();
  bool isAlive() const override { return !ended_; }

 private:
  friend class Clock;
  void forTag(std::string_view tag, void (Transition::*action)());

  Clock* clock_;  // none once the engine has ended
  bool paused_ = false;
  bool ended_ = false;
  std::int64_t now_ = 0;  // in ticks of the clock
};

}  // namespace engine
