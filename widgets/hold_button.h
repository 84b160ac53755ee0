// A button that acts on the press and again and again while the finger stays: the keys beside a number, the
// arrows of a carousel.
#pragma once

#include <functional>
#include <vector>

#include "engine/display.h"
#include "shell/press.h"

namespace widgets {

// How fast it repeats. The band is chosen by how far the value has moved since the press.
struct HoldBand {
  int upTo;
  int step;
  double ms;  // until the next step
};
struct HoldSchedule {
  double firstMs;
  std::vector<HoldBand> bands;  // the last one has no end
};

// Gets the size of the step, 1 for the press itself. False: it goes no further, and the repetition ends.
using HoldAction = std::function<bool(int step, bool isRepeated)>;

void makeHoldable(shell::Game& game, const engine::Ref<engine::Timeline>& time,
                  const engine::Ref<engine::Node>& control, HoldSchedule schedule, HoldAction act);

}  // namespace widgets
