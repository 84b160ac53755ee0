// A clock and a stage without a display, moved by hand.
#pragma once

#include <gtest/gtest.h>

#include <sstream>
#include <string>

#include "engine/clock.h"
#include "engine/stage_impl.h"

namespace engine {

class World : public testing::Test {
 protected:
  virtual void frame() {
    clock.advance();
    clock.fireTimers();
    clock.moveTransitions();
    clock.callFrameListeners();
    stage.advance(Clock::frameMs);
  }
  void frames(int count) {
    for (int i = 0; i < count; ++i) frame();
  }

  // What happened since the last call, in order.
  template <class... Words>
  void note(const Words&... words) {
    if (log_.tellp() > 0) log_ << " ";
    (log_ << ... << words);
  }
  Callback noting(const std::string& text) {
    return [this, text] { note(text); };
  }
  std::string log() {
    const std::string text = log_.str();
    log_.str("");
    return text;
  }

  static Options withoutDisplay() {
    Options options;
    options.display = Options::Display::none;
    return options;
  }

  Clock clock;
  StageImpl stage{withoutDisplay()};
  Ref<Timeline> time = make<Timeline>(clock);

 private:
  std::ostringstream log_;
};

}  // namespace engine
