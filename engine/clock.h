// Moves every timeline on, one logic frame at a time. The game sees only its Timelines.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/timeline.h"

namespace engine {

class Clock {
 public:
  // Time is counted in whole ticks: both a millisecond and a frame of 1/60 s are whole numbers of them, so
  // due times stay exact and equal ones are equal.
  using Ticks = std::int64_t;
  static constexpr Ticks ticksPerMs = 3000, ticksPerFrame = 50000;
  static constexpr double frameMs = double(ticksPerFrame) / ticksPerMs;

  Clock();
  Clock(const Clock&) = delete;
  Clock& operator=(const Clock&) = delete;
  ~Clock();

  // Runs every callback; the engine catches here what they throw.
  std::function<void(const Callback&)> guard = [](const Callback& callback) { callback(); };

  // The steps of a logic frame, in this order.
  void advance();
  void fireTimers();
  void moveTransitions();
  void callFrameListeners();

  double now() const { return double(now_) / ticksPerMs; }
  void cancelAllTransitions();

 private:
  friend class Timeline;
  template <class Interface>
  class Scheduled;
  class TimerItem;
  class TransitionItem;
  class ListenerItem;

  template <class Item>
  struct Entry {
    Ref<Item> item;
    const Node* object = nullptr;  // of a transition; here it is found without a visit to each
    bool isOver = false;
  };
  // In the order in which they were started. What has ended stays until the next frame.
  template <class Item>
  using List = std::vector<Entry<Item>>;
  struct Due {
    Ticks time;  // of the clock, which all timelines share
    size_t place;
    Counted* item;
  };

  // What begins on a timeline that has ended has ended too.
  template <class Item>
  static Ref<Item> start(List<Item> Clock::*list, Timeline& timeline, Ref<Item> item,
                         const Node* object = nullptr);
  void end(const Timeline& timeline);
  template <class Item, class Prepare>
  void run(List<Item>& list, const Prepare& prepare);
  // Without an object: those of all.
  template <class Choice>
  void forTransitions(const Node* object, const Choice& isMeant, void (Transition::*action)());
  // A number follows the transition that began last.
  void takeOver(const TransitionItem& transition, const Node* object);

  Ticks now_ = 0;
  std::vector<Timeline*> timelines_;
  List<TimerItem> timers_;
  List<TransitionItem> transitions_;
  List<ListenerItem> listeners_;
  std::vector<Due> due_;
};

}  // namespace engine
