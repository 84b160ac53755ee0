/*
 * Calls what falls due once a frame: timers, transitions and frame listeners, each bound to one
 * timeline and kept in its own list. A Timeline creates them through Clock::start and counts its
 * own time, which advance moves on unless it is paused. The three lists go through the same
 * Clock::run, which collects what is due, sorts it by the clock's time and calls it through guard.
 * Ending an item only cuts it from its timeline and empties its callback; the entry stays until
 * run next passes over that list, so callbacks may end items while a list is being walked.
 */
#include "engine/clock.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/display.h"

namespace engine {
namespace {

using Ticks = Clock::Ticks;

// The cap keeps the product inside 64 bits: 1e12 ms are 3e15 ticks. Zero and negative times give
// 0.
Ticks ticks(double ms) {
  const double longest = 1e12;                                                  // some thirty years
  return ms > 0 ? std::llround(std::min(ms, longest) * Clock::ticksPerMs) : 0;  // also when it is no number
}

// How far a movement has come after a part of its time, both from 0 to 1.
float ease(Easing easing, float t) {
  // outElastic runs past 1 before it settles, and outExpo only comes to about 0.999 at t = 1, so
  // move() sets the exact target at the end instead of asking here.
  switch (easing) {
    case Easing::linear:
      return t;
    case Easing::inQuad:
      return t * t;
    case Easing::outQuad:
      return t * (2 - t);
    case Easing::inOutQuad:
      return t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
    case Easing::outExpo:
      return 1 - std::exp2(-10 * t);
    case Easing::outElastic: {
      const float period = 0.3f;
      return std::exp2(-10 * t) * std::sin((t - period / 4) * 2 * std::numbers::pi_v<float> / period) + 1;
    }
  }
  return t;
}

}  // namespace

// What happens at a time of its timeline. Without a timeline it has ended.
template <class Interface>
class Clock::Scheduled : public Interface {
 public:
  Scheduled(Timeline& timeline, Ticks at) : timeline_(&timeline), at_(at) {}

  bool isAlive() const override { return timeline_; }
  void cancel() override { end(); }
  void pause() override {
    if (!timeline_ || paused_) return;
    paused_ = true;
    // From here at_ is a remainder: due at 100 and paused at 40 leaves 60, and resumed at 90 it is
    // due at 150. elapsed() means nothing meanwhile, so isRunning() is asked first.
    at_ -= timeline_->now_;
  }
  void resume() override {
    if (!timeline_ || !paused_) return;
    paused_ = false;
    at_ += timeline_->now_;
  }

  // Lets go of the callback too, which may hold what would otherwise hold this.
  void end() {
    // Cleared before the callback goes, because destroying the callback may run code that asks
    // this item whether it is alive.
    timeline_ = nullptr;
    const Callback released = std::exchange(callback_, {});
  }

  bool belongsTo(const Timeline& timeline) const { return timeline_ == &timeline; }
  bool isRunning() const { return timeline_ && !paused_ && !timeline_->paused_; }

 protected:
  Ticks elapsed() const { return timeline_->now_ - at_; }

  Timeline* timeline_;
  Ticks at_;  // of the timeline; while it is paused, how long until then
  bool paused_ = false;
  Callback callback_;
};

class Clock::TimerItem final : public Scheduled<Timer> {
 public:
  TimerItem(Timeline& timeline, Ticks period, Callback action, int times)
      : Scheduled(timeline, timeline.now_ + period), period_(period), timesLeft_(times) {
    callback_ = std::move(action);
  }

  bool isDue() const { return isRunning() && elapsed() >= 0; }
  Ticks overdue() const { return elapsed(); }

  void run(const Clock& clock) {
    // The action may end this timer, which lets go of the action.
    Callback action = std::move(callback_);
    // The count and the next due time are settled before the action runs, so an action that pauses
    // or cancels its own timer works on the new state.
    const bool isLast = timesLeft_ > 0 && --timesLeft_ == 0;
    if (isLast) end();
    // What has already passed is not made up for.
    if (!isLast) at_ = std::max(at_ + period_, timeline_->now_);
    clock.guard(action);
    // An action that ended the timer has cleared timeline_, and then it is not put back.
    if (timeline_) callback_ = std::move(action);
  }

 private:
  const Ticks period_;
  int timesLeft_;  // 0: for ever
};

class Clock::TransitionItem final : public Scheduled<Transition> {
 public:
  // The object must not be empty, as it is dereferenced here. Properties that the node does not
  // know are left out, and the start values stay 0 until begin() reads them.
  TransitionItem(Timeline& timeline, const Ref<Node>& object, Targets targets, TransitionOptions options)
      : Scheduled(timeline, timeline.now_ + ticks(options.delay)),
        tag(std::move(options.tag)),
        object_(object),
        length_(ticks(options.ms)),
        easing_(options.easing) {
    Node& node = *object;
    callback_ = std::move(options.done);
    moves_.reserve(targets.size());
    for (const auto& [property, value] : targets) {
      if (float* number = node.property(property)) moves_.push_back({number, 0, value});
    }
  }

  bool isAlive() const override { return timeline_ && object_; }
  // A length of 0 is due as soon as the delay is over; move() then takes its isAtEnd branch and
  // never divides by that length.
  bool isDue() const { return isAlive() && isRunning() && elapsed() >= length_; }
  Ticks overdue() const { return elapsed() - length_; }

  // Called by run() before it asks isDue(), so the final values are in place when the done
  // callback is called in the same frame.
  void move(Clock& clock) {
    if (!isRunning() || elapsed() < 0) return;
    if (!hasBegun_) begin(clock);
    const bool isAtEnd = elapsed() >= length_;
    const float part = isAtEnd ? 1 : ease(easing_, float(double(elapsed()) / double(length_)));
    for (const Move& move : moves_) {
      *move.number = isAtEnd ? move.to : move.from + (move.to - move.from) * part;
    }
  }

  void run(const Clock& clock) {
    // Taken out first, since end() would drop it. The transition has already ended when its
    // callback runs.
    const Callback done = std::move(callback_);
    end();
    if (done) clock.guard(done);
  }

  // Gives up the numbers that the successor moves too. A transition that has not begun keeps its
  // own and will take over in its turn; one that has lost all its numbers still runs to its end
  // and calls done.
  void giveWayTo(const TransitionItem& successor) {
    if (!hasBegun_ || &successor == this) return;
    std::erase_if(moves_, [&](const Move& mine) {
      return std::any_of(successor.moves_.begin(), successor.moves_.end(),
                         [&](const Move& other) { return other.number == mine.number; });
    });
  }

  const std::string tag;

 private:
  struct Move {
    float* number;  // in the object
    float from, to;
  };

  // The start values are read only now, after the delay, so the movement goes on from wherever
  // earlier transitions have brought the numbers.
  void begin(Clock& clock) {
    hasBegun_ = true;
    clock.takeOver(*this, object_.get());
    for (Move& move : moves_) move.from = *move.number;
  }

  const Ref<Node> object_;
  const Ticks length_;
  const Easing easing_;
  bool hasBegun_ = false;
  std::vector<Move> moves_;
};

class Clock::ListenerItem final : public FrameListener {
 public:
  ListenerItem(Timeline& timeline, Callback action) : timeline_(&timeline), action_(std::move(action)) {}

  bool isAlive() const override { return timeline_; }
  void cancel() override { end(); }
  void end() {
    timeline_ = nullptr;
    const Callback released = std::exchange(action_, {});
  }
  bool belongsTo(const Timeline& timeline) const { return timeline_ == &timeline; }

  // Does not ask whether the timeline is paused, so listeners go on being called then. With
  // overdue() at 0 they all share one time and run in the order in which they were started.
  bool isDue() const { return timeline_; }
  Ticks overdue() const { return 0; }
  void run(const Clock& clock) {
    Callback action = std::move(action_);
    clock.guard(action);
    if (timeline_) action_ = std::move(action);
  }

 private:
  Timeline* timeline_;
  Callback action_;
};

Clock::Clock() = default;

// What a timeline lets go of may be the last handle to another one, or to itself.
Clock::~Clock() {
  while (!timelines_.empty()) {
    // Holds the timeline through its own end. The loop asks for the last one anew each time,
    // because ending one can remove others from the list.
    const Ref<Timeline> timeline(timelines_.back());
    timeline->end();
    timeline->clock_ = nullptr;
    std::erase(timelines_, timeline.get());
  }
}

void Clock::advance() {
  now_ += ticksPerFrame;
  for (Timeline* timeline : timelines_) {
    if (!timeline->paused_) timeline->now_ += ticksPerFrame;
  }
}

// Callbacks may start, pause and end anything: what is due is settled first and asked again before its turn.
template <class Item, class Prepare>
void Clock::run(List<Item>& list, const Prepare& prepare) {
  due_.clear();
  bool isAnyOver = false;
  // By index, and with the size read each time, because a callback that is let go can add entries
  // and move the vector's storage. The items themselves stay where they are.
  for (size_t i = 0; i < list.size(); ++i) {
    Item& item = *list[i].item;
    if (item.isAlive()) {
      prepare(item);
      // Turns lateness into the clock's time, which can be compared across timelines: at 100000,
      // an item 40000 ticks late was due at 60000 and runs before one due at 75000.
      if (item.isDue()) due_.push_back({now_ - item.overdue(), due_.size(), &item});
    } else {
      item.end();  // letting go of a callback can reach this list again
      list[i].isOver = isAnyOver = true;
    }
  }
  if (isAnyOver) std::erase_if(list, [](const auto& entry) { return entry.isOver; });
  std::sort(due_.begin(), due_.end(), [](const Due& a, const Due& b) {
    // std::sort does not keep equal elements in order, so the place decides between them.
    return a.time != b.time ? a.time < b.time : a.place < b.place;
  });
  for (const Due& due : due_) {
    Item& item = static_cast<Item&>(*due.item);
    // The raw pointer still holds here: entries leave the list only in its next run, even if a
    // callback drops the last outside handle.
    if (item.isDue()) item.run(*this);
  }
}

void Clock::fireTimers() {
  run(timers_, [](TimerItem&) {});
}

void Clock::moveTransitions() {
  run(transitions_, [this](TransitionItem& transition) { transition.move(*this); });
}

void Clock::callFrameListeners() {
  run(listeners_, [](ListenerItem&) {});
}

void Clock::takeOver(const TransitionItem& transition, const Node* object) {
  for (const auto& other : transitions_) {
    if (other.object == object) other.item->giveWayTo(transition);
  }
}

// Gives back the item in both cases, so the caller has a handle to ask or cancel. An ended
// timeline's clock_ may be null and is not touched.
template <class Item>
Ref<Item> Clock::start(List<Item> Clock::*list, Timeline& timeline, Ref<Item> item, const Node* object) {
  if (timeline.ended_) {
    item->end();
  } else {
    (timeline.clock_->*list).push_back({item, object});
  }
  return item;
}

// Erases nothing. Callbacks let go here may start new items, but on this timeline those end at
// once because ended_ is already set.
void Clock::end(const Timeline& timeline) {
  const auto endIn = [&](auto& list) {
    for (size_t i = 0; i < list.size(); ++i) {
      if (list[i].item->belongsTo(timeline)) list[i].item->end();
    }
  };
  endIn(timers_);
  endIn(transitions_);
  endIn(listeners_);
}

template <class Choice>
void Clock::forTransitions(const Node* object, const Choice& isMeant, void (Transition::*action)()) {
  for (size_t i = 0; i < transitions_.size(); ++i) {
    if (object && transitions_[i].object != object) continue;
    TransitionItem& transition = *transitions_[i].item;
    if (isMeant(transition)) (transition.*action)();
  }
}

// Reaches across all timelines, and the done callbacks are dropped without being called.
void Clock::cancelAllTransitions() {
  forTransitions(
      nullptr, [](const TransitionItem&) { return true; }, &Transition::cancel);
}

// Timeline.

Timeline::Timeline(Clock& clock) : clock_(&clock) { clock.timelines_.push_back(this); }

Timeline::~Timeline() {
  end();
  if (clock_) std::erase(clock_->timelines_, this);
}

Ref<Timer> Timeline::after(double ms, Callback action) { return every(ms, std::move(action), 1); }

// A new timer waits for a later frame at least.
Ref<Timer> Timeline::every(double ms, Callback action, int times) {
  // At least one tick, so that even 0 ms is due after the present time and not at it.
  const Ticks period = std::max<Ticks>(ticks(ms), 1);
  return Clock::start(&Clock::timers_, *this,
                      make<Clock::TimerItem>(*this, period, std::move(action), times));
}

Ref<Transition> Timeline::to(const Ref<Node>& object, Targets targets, TransitionOptions options) {
  return Clock::start(&Clock::transitions_, *this,
                      make<Clock::TransitionItem>(*this, object, targets, std::move(options)), object.get());
}

Ref<FrameListener> Timeline::onFrame(Callback action) {
  return Clock::start(&Clock::listeners_, *this, make<Clock::ListenerItem>(*this, std::move(action)));
}

void Timeline::forTag(std::string_view tag, void (Transition::*action)()) {
  // Also guards clock_, which is null once the clock has gone.
  if (ended_) return;
  clock_->forTransitions(
      nullptr, [&](const auto& transition) { return transition.belongsTo(*this) && transition.tag == tag; },
      action);
}

void Timeline::cancel(std::string_view tag) { forTag(tag, &Transition::cancel); }
void Timeline::pause(std::string_view tag) { forTag(tag, &Transition::pause); }
void Timeline::resume(std::string_view tag) { forTag(tag, &Transition::resume); }
void Timeline::cancel(const Ref<Node>& object) {
  // An empty object must stop here: forTransitions would take null as every object and cancel all
  // transitions of this timeline.
  if (ended_ || !object.get()) return;
  clock_->forTransitions(
      object.get(), [&](const auto& transition) { return transition.belongsTo(*this); }, &Transition::cancel);
}

// Independent of the pause of single items: one that was paused by itself stays so when the
// timeline resumes.
void Timeline::pause() { paused_ = true; }
void Timeline::resume() { paused_ = false; }
double Timeline::now() const { return double(now_) / Clock::ticksPerMs; }

void Timeline::end() {
  if (ended_) return;
  // Set before the items end, so that a released callback which comes back here returns at once.
  ended_ = true;
  clock_->end(*this);
}

}  // namespace engine
