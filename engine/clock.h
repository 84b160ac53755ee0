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

  void end(const Timeline& timeline);
  // What begins on a timeline that has ended has ended too.
  template <class Item>
  static Ref<Item> start(std::vector<Ref<Item>> Clock::*list, Timeline& timeline, Ref<Item> item);
  template <class Choice>
  void forTransitions(const Choice& isMeant, void (Transition::*action)());
  // A number follows the transition that began last.
  void takeOver(const TransitionItem& transition);
  template <class Item>
  static void sweep(std::vector<Ref<Item>>& items);
  template <class Item>
  void runDue(std::vector<Ref<Item>>& items);

  Ticks now_ = 0;
  std::vector<Timeline*> timelines_;
  // Each in the order in which they were started. What has ended stays until the next frame.
  std::vector<Ref<TimerItem>> timers_;
  std::vector<Ref<TransitionItem>> transitions_;
  std::vector<Ref<ListenerItem>> listeners_;

  struct Due {
    Ticks time;    // of the clock, which all timelines share
    size_t place;  // in its list
  };
  std::vector<Due> due_;
};

}  // namespace engine
