/*
 * Opens the same window twice, the second time 150 ms after the first, and taps on and around its
 * panel. One counter belongs to the veils and one to the cancel button, so the totals show which
 * of them answered each tap.
 */
#include "dormant/selector_frame.h"

#include <gtest/gtest.h>

#include "tests/battle/fixture.h"

namespace dormant {
namespace {

TEST(SelectorFrame, OnlyCancelAnswersAndASecondCallLeavesTheFirstVeil) {
  battle::GameOnClock run;
  SelectorFrame frame(run.game());
  const auto view = run.engine().stage->scenes->group();
  int veils = 0, cancels = 0;
  const auto open = [&] {
    // Only releases count, so a tap adds one.
    const auto count = [](int& number) {
      return [&number](const engine::TouchEvent& touch) { return number += touch.isRelease(), true; };
    };
    frame.showBWwindow(view, count(veils), count(cancels));
  };
  open();
  run.wait(150);
  open();
  run.wait(400);
  EXPECT_EQ(view->children().size(), 3u);  // two veils and one panel
  EXPECT_NEAR(frame.overlayscreen->alpha, 0.7, 0.001);

  run.tap(160 + 128, 240 - 118);
  EXPECT_EQ(cancels, 1);
  for (const auto& [x, y] :
       {std::pair{50.f, 190.f}, {270.f, 190.f}, {70.f, 270.f}, {250.f, 270.f}, {160.f, 344.f}})
    run.tap(x, y);
  EXPECT_EQ(cancels, 1);
  // Five taps give five, although two veils lie there: each tap reached just one of them.
  EXPECT_EQ(veils, 5);
}

}  // namespace
}  // namespace dormant
