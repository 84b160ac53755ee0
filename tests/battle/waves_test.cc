/*
 * Tests the countdown between waves without a battle, by feeding a WaveChain with milliseconds.
 * advance tells whether a wave has started, and call starts one early if the bar allows it; both
 * begin the next countdown.
 */
#include "battle/waves.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

// The times at which waves start, in steps of 10 ms.
std::vector<int> starts(WaveChain& chain, int ms) {
  std::vector<int> times;
  for (int time = 10; time <= ms; time += 10) {
    if (chain.advance(10)) times.push_back(time);
  }
  return times;
}

// The first wave starts after its own 1000 ms, the second 1000 ms later and the third after
// another 500. The last value starts nothing.
TEST(WaveChain, EachWaveGivesTheTimeUntilTheNext) {
  WaveChain chain({1000, 500, 2000});
  EXPECT_EQ(starts(chain, 9000), (std::vector<int>{1000, 2000, 2500}));
  EXPECT_EQ(chain.started(), 3);
  EXPECT_DOUBLE_EQ(chain.width(), WaveChain::restWidth);
  EXPECT_FALSE(chain.isCallable());
  EXPECT_FALSE(chain.call());
}

TEST(WaveChain, ThePlayerCallsEarly) {
  WaveChain chain({1000, 1000, 1000});
  EXPECT_TRUE(chain.call()) << "at once, before the first countdown has run";
  EXPECT_FALSE(chain.call()) << "the bar has to pass its half first";
  starts(chain, 440);
  EXPECT_FALSE(chain.isCallable());
  // These 10 ms make the difference: the bar is callable 450 ms after the last call, but not yet
  // after 440.
  starts(chain, 10);
  EXPECT_TRUE(chain.call());
  EXPECT_EQ(starts(chain, 2000), std::vector<int>{1000}) << "the bar has begun anew";
}

TEST(WaveChain, ASingleWaveWaitsForThePlayer) {
  WaveChain chain({1000});
  EXPECT_TRUE(starts(chain, 5000).empty());
  EXPECT_TRUE(chain.call());
  EXPECT_EQ(chain.started(), 1);
}

TEST(WaveChain, LongFramesDoNotDelayLaterWaves) {
  WaveChain chain({1000, 1000, 1000, 1000});
  int started = 0;
  // Six frames make 4200 ms, enough for starts at 1000, 2000, 3000 and 4000. If the surplus of a
  // frame were dropped, a countdown would take 1400 ms and only three waves would start.
  for (int i = 0; i < 6; ++i) started += chain.advance(700);
  EXPECT_EQ(started, 4);
}

}  // namespace
}  // namespace battle
