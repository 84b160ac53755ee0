/*
 * Checks timers, frame listeners and transitions against a clock that is moved by hand. A test
 * orders work from a timeline, steps the clock with frames, and compares the words that callbacks
 * noted, in order, with what it expects. Reading the log empties it, so a later check sees just
 * what came since. The expected counts fit a frame of about 16.67 ms, 60 to the second.
 */
#include "world.h"

namespace engine {
namespace {

class TimeTest : public World {
 protected:
  Ref<Shape> shape() { return stage.top->rectangle(10, 10); }
};

// 360 calls of 42 ms need 15120 ms, and 907 frames last 15116.7 ms, so one call is still to come;
// frame 908 brings it. Lateness within a frame thus does not add up. Periods of 0 and NAN count as
// shorter than a frame: 3 frames, 3 calls.
TEST_F(TimeTest, TimersKeepTheirScheduleWithoutBursts) {
  struct Case {
    double period;
    int frames, calls;
  };
  // 360 turns of an icon take 15.12 s; whatever is shorter than a frame comes once a frame.
  for (const Case& c : {Case{42, 907, 359},
                        {42, 908, 360},
                        {1000, 60, 1},
                        {1000, 6000, 100},
                        {100, 5, 0},
                        {100, 6, 1},
                        {10, 100, 100},
                        {2, 100, 100},
                        {0, 100, 100},
                        {NAN, 3, 3}}) {
    int calls = 0;
    const auto timer = time->every(c.period, [&] { ++calls; });
    frames(c.frames);
    EXPECT_EQ(calls, c.calls) << c.period << " ms in " << c.frames << " frames";
    // The callback refers to a counter that dies with this turn of the loop, so the timer has to
    // end first.
    timer->cancel();
  }
  int calls = 0;
  // The last argument limits the number of calls. 148 frames last 2466.7 ms: past call 98 at 2450
  // ms, short of call 99 at 2475 ms. After call 99 the handle turns false.
  const auto sale = time->every(
      25, [&] { ++calls; }, 99);  // 2475 ms
  frames(148);
  EXPECT_EQ(calls, 98);
  EXPECT_TRUE(sale);
  frames(100);
  EXPECT_EQ(calls, 99);
  EXPECT_FALSE(sale);
}

TEST_F(TimeTest, DueTimersFireInOrderOfTimeThenOfStart) {
  const auto other = make<Timeline>(clock);
  const auto first = time->after(600, noting("first"));
  const auto second = other->after(600, noting("second"));
  time->after(599, noting("earlier"));
  time->after(600, noting("third"));
  frames(10);
  // Whatever pauses and goes on at the same time keeps its place, one by one or all together.
  first->pause();
  time->pause(), other->pause();
  frames(5);
  other->resume(), time->resume();
  first->resume();
  // With the 10 frames before the pause these make 36, or 600 ms; the 5 paused ones do not count.
  // The timer of 599 ms falls due in the same frame and still goes first, although two others were
  // started before it.
  frames(26);
  EXPECT_EQ(log(), "earlier first second third");
  EXPECT_FALSE(first);
  first->resume(), first->pause(), second->cancel();  // does nothing any more
  frames(100);
  EXPECT_EQ(log(), "");
}

TEST_F(TimeTest, TimersOfEqualPeriodStayInStep) {
  // A weapon's shot ends before its next one begins, for as long as the battle lasts.
  time->every(700, noting("end"));
  time->every(700, noting("shoot"));
  // 700 ms are 42 frames, so the first 10 of a round bring nothing. The pause grows by one frame a
  // round; if it shifted the two timers differently, they would fire in separate frames and the
  // log would hold a single word.
  for (int round = 0; round < 50; ++round) {
    frames(10);
    time->pause();
    frames(round);
    time->resume();
    std::string happened;
    while ((happened = log()).empty()) frame();
    ASSERT_EQ(happened, "end shoot") << "round " << round;
  }
}

TEST_F(TimeTest, CallbacksMayChangeWhatIsDueWithThem) {
  Ref<Timer> own, cancelled, paused;
  // The three timers are due in the same frame, and this one runs first because it was started
  // first. What it cancels or pauses must not run after it, and a new timer waits for the next
  // frame even with a delay of 0. The handles are captured by reference, as they are filled in
  // later.
  own = time->every(10, [&] {
    note("own");
    own->cancel();
    cancelled->cancel();
    paused->pause();
    time->after(0, noting("new"));
  });
  cancelled = time->after(10, noting("cancelled"));
  paused = time->after(10, noting("paused"));
  frame();
  EXPECT_EQ(log(), "own");
  frame();
  EXPECT_EQ(log(), "new");
  paused->resume();
  frame();
  EXPECT_EQ(log(), "paused");
}

TEST_F(TimeTest, FrameListenersRunAlsoWhileTheirTimelineIsPaused) {
  Ref<FrameListener> second;
  // A listener cancelled by an earlier one is skipped in that same frame, and one added during a
  // frame starts with the next.
  time->onFrame([&] {
    note("first");
    second->cancel();
    if (time->now() < 20) time->onFrame(noting("new"));
  });
  second = time->onFrame(noting("second"));
  time->pause();
  frame();
  EXPECT_EQ(log(), "first");
  frame();
  EXPECT_EQ(log(), "first new");
  time->end();
  frame();
  EXPECT_EQ(log(), "");
}

TEST_F(TimeTest, TransitionsStartFromWhereTheObjectIsAndEndExactly) {
  const auto object = shape();
  object->alpha = 0;
  // In, and out again: both started at once.
  time->to(object, {{Property::alpha, 0.7f}, {Property::xScale, 3}},
           {.ms = 320, .delay = 4, .done = noting("in")});
  // Its starting value is taken when the delay is over, not when it is ordered: the first
  // transition ends at 4 + 320 = 324 ms and leaves alpha at 0.7, from where this one sets out at
  // 330 ms.
  time->to(object, {{Property::alpha, 0}},
           {.ms = 8000, .delay = 330, .easing = Easing::inQuad, .done = noting("out")});
  frames(10);
  EXPECT_NEAR(object->alpha, 0.7 * (10 * Clock::frameMs - 4) / 320, 1e-4);
  object->y = 5;  // nobody moves this
  // 20 frames are 333.3 ms. The second transition is then 3.3 ms under way, and inQuad has moved
  // alpha by far less than the tolerance.
  frames(10);
  EXPECT_EQ(log(), "in");
  EXPECT_NEAR(object->alpha, 0.7, 1e-4);
  EXPECT_EQ(object->xScale, 3);
  frames(480);
  EXPECT_EQ(log(), "out");
  EXPECT_EQ(object->alpha, 0);
  EXPECT_EQ(object->y, 5);
}

TEST_F(TimeTest, ANumberFollowsTheTransitionThatBeganLast) {
  const auto object = shape();
  time->to(object, {{Property::x, 100}, {Property::y, 100}}, {.ms = 1000, .done = noting("slow")});
  frames(6);
  // Takes x over from 100 ms to 300 ms. The slow transition goes on moving y and still reports its
  // end at 1000 ms, but must not pull x back to 100.
  time->to(object, {{Property::x, 0}}, {.ms = 200, .done = noting("quick")});
  frames(12);
  EXPECT_EQ(object->x, 0);
  frames(42);
  EXPECT_EQ(object->x, 0);
  EXPECT_EQ(object->y, 100);
  EXPECT_EQ(log(), "quick slow");
}

TEST_F(TimeTest, EasingsBeginAndEndAtTheirPlaces) {
  struct Case {
    Easing easing;
    float quarter, half;
  };
  // Shares of the way after a quarter and half of the time. For inQuad 0.25 squared is 0.0625, so
  // x is 106.25 after 10 of 40 frames. With outElastic x is beyond its goal halfway, at about
  // 201.56.
  for (const Case& c : {Case{Easing::linear, 0.25f, 0.5f},
                        {Easing::inQuad, 0.0625f, 0.25f},
                        {Easing::outQuad, 0.4375f, 0.75f},
                        {Easing::inOutQuad, 0.125f, 0.5f},
                        {Easing::outExpo, 0.8232f, 0.9688f},
                        {Easing::outElastic, 0.9116f, 1.0156f}}) {
    const auto object = shape();
    object->x = 100;
    time->to(object, {{Property::x, 200}}, {.ms = 40 * Clock::frameMs, .easing = c.easing});
    frames(10);
    EXPECT_NEAR(object->x, 100 + 100 * c.quarter, 0.1) << int(c.easing);
    frames(10);
    EXPECT_NEAR(object->x, 100 + 100 * c.half, 0.1) << int(c.easing);
    frames(20);
    EXPECT_EQ(object->x, 200);
  }
}

TEST_F(TimeTest, TransitionsAreCancelledPausedAndResumedByTagObjectOrAll) {
  const auto a = shape(), b = shape();
  const auto other = make<Timeline>(clock);
  const auto start = [&](const char* name, const Ref<Timeline>& timeline, const Ref<Node>& object,
                         const std::string& tag, double delay = 0) {
    return timeline->to(object, {{Property::x, 1}},
                        {.ms = 50, .delay = delay, .tag = tag, .done = noting(name)});
  };
  start("a", time, a, "one");
  start("b", time, b, "one", 10);
  start("c", time, a, "two", 20);
  start("d", other, b, "one");
  // Reaches a and b. The tag of d belongs to the other timeline, so d ends at 50 ms, and c after
  // it at 20 + 50 = 70 ms.
  time->pause("one");
  frames(10);
  EXPECT_EQ(log(), "d c");  // in the order in which they end
  time->cancel(Ref<Node>(a));
  time->resume("one");
  frames(10);
  EXPECT_EQ(log(), "b");

  // A pause that has its own reason outlasts that of the whole timeline.
  const auto kept = start("kept", time, a, "");
  start("went on", time, b, "");
  kept->pause();
  time->pause();
  frames(10);
  start("menu", other, a, "");
  frames(10);
  EXPECT_EQ(log(), "menu");
  time->resume();
  frames(10);
  EXPECT_EQ(log(), "went on");
  kept->resume();
  frames(10);
  EXPECT_EQ(log(), "kept");

  start("a", time, a, "");
  start("b", other, b, "", 1000);
  time->cancel(Ref<Node>()), other->cancel("no such tag");
  // Reaches both timelines. Without it the 100 frames would suffice even for the transition that
  // is delayed by 1000 ms.
  clock.cancelAllTransitions();
  frames(100);
  EXPECT_EQ(log(), "");
}

TEST_F(TimeTest, CompletionsMayCancelTheirOwnTagAndGoOnWithTheObject) {
  const auto object = shape();
  // Runs as the completion of the very transition it starts. The cancelling also catches the
  // second "pulse" transition, which would end in the same frame, before that one can report.
  const std::function<void()> again = [&] {
    note(object->x);
    time->cancel("pulse");
    time->to(object, {{Property::x, 1 - object->x}}, {.ms = 15, .tag = "pulse", .done = again});
  };
  again();
  time->to(shape(), {}, {.ms = 15, .tag = "pulse", .done = noting("cancelled")});
  frames(3);
  EXPECT_EQ(log(), "0 1 0 1");
  // An object that is gone ends the pulse without a word.
  object->remove();
  frames(3);
  EXPECT_EQ(log(), "");
  // A removed object yields an empty handle, a null reference an exception.
  EXPECT_FALSE(time->to(object, {{Property::x, 1}}, {.done = noting("removed")}));
  EXPECT_THROW(time->to(Ref<Shape>(), {}), MissingObject);
}

TEST_F(TimeTest, AnEndedTimelineHoldsNothing) {
  struct Witness : Counted {
    explicit Witness(int& count) : count(count) { ++count; }
    ~Witness() override { --count; }
    int& count;
  };
  int living = 0;
  const auto object = shape();
  {
    const auto witness = make<Witness>(living);
    // Ends the timeline from within one of its own timers, while the callback that holds a witness
    // is still running.
    time->after(10, [witness, this] { time->end(); });
    time->every(10, [witness] {});
    time->after(20, [witness, this] { note("never"); });
    time->onFrame([witness] {});
    time->to(object, {{Property::x, 1}}, {.done = [witness] {}});
  }
  EXPECT_GT(living, 0);
  frame();
  EXPECT_EQ(living, 0);
  EXPECT_FALSE(time);
  // Late orders are accepted and come to nothing.
  const auto late = time->after(1, noting("late"));
  EXPECT_FALSE(late);
  late->cancel(), late->pause(), late->resume();
  time->to(object, {{Property::x, 1}}, {.done = noting("late")});
  time->onFrame(noting("late"));
  time->cancel("tag"), time->pause("tag"), time->cancel(object), time->end();
  frames(60);
  EXPECT_EQ(log(), "");
}

TEST(TimeWithoutClockTest, TimelinesMayOutliveTheirClock) {
  Ref<Timeline> time;
  Ref<Timer> timer;
  {
    Clock clock;
    // Goes out of scope before the clock does, so that the reference captured by the callback is
    // the last one left when the clock is destroyed.
    const auto own = make<Timeline>(clock);  // held by nobody but its timer
    own->after(1, [own] {});
    time = make<Timeline>(clock);
    timer = time->after(1, [] {});
  }
  EXPECT_FALSE(time);
  timer->cancel();
  time->after(1, [] {})->pause();
  time->cancel("tag");
}

}  // namespace
}  // namespace engine
