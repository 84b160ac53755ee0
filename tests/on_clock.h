// A game on the virtual clock: time passes when the test says so, and a finger does what the test tells it.
#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/engine.h"

// What a callback throws does not stop the game, and players are told as little as possible. A test has to
// hear of it: the next `wait` throws, unless the error was announced.
class OnClock {
 public:
  virtual ~OnClock() = default;
  virtual engine::Engine& engine() = 0;

  void wait(double ms) {
    run([] { return false; }, ms);
  }

  // False when it has not come true within the time.
  template <class Condition>
  bool waitUntil(Condition condition, double ms) {
    return run(condition, ms);
  }

  void tap(engine::Point place) { tap(place.x, place.y); }
  void tap(float x, float y) {
    engine().touch(engine::TouchPhase::began, x, y);
    wait(50);
    engine().touch(engine::TouchPhase::ended, x, y);
    wait(20);
  }

  // Pulls something over the screen, a weapon for example, and holds it there for a moment.
  void drag(engine::Point from, engine::Point to) {
    engine().touch(engine::TouchPhase::began, from.x, from.y);
    for (int step = 1; step <= 10; ++step) {
      const engine::Point place = from + (to - from) * (step / 10.f);
      engine().touch(engine::TouchPhase::moved, place.x, place.y);
      wait(17);
    }
    wait(200);
    engine().touch(engine::TouchPhase::ended, to.x, to.y);
    wait(50);
  }

  bool isSuspended = false;  // the system stops a suspended game: no time passes in it

  // Errors are part of the test from now on; it looks at them itself.
  void expectErrors() { expectsErrors_ = true; }
  void check() {
    if (errors.empty() || expectsErrors_) return;
    const std::string first = errors.front();
    errors.clear();
    throw std::runtime_error("the game has met an error: " + first);
  }
  std::vector<std::string> errors;

 protected:
  // To be called for every engine that the test starts.
  void listen() {
    engine().onError = [this](const std::string& message, const std::string&) { errors.push_back(message); };
  }

 private:
  template <class Condition>
  bool run(Condition condition, double ms) {
    // Half a frame early, or rounding would add one.
    constexpr double early = 0.01;
    const double end = engine().now() + ms - early;
    while (!condition()) {
      check();
      if (isSuspended || engine().now() >= end || !engine().isRunning()) return false;
      engine().frame();
    }
    check();
    return true;
  }

  bool expectsErrors_ = false;
};
