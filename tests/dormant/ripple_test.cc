/*
 * Sends ripples over a grid of ground corners and reads how far each corner has been pushed after
 * a given time. A ripple does nothing until start() accepts its centre and radius; advance() then
 * adds up the time, and offset() tells the push at that moment.
 */
#include "dormant/ripple.h"

#include <gtest/gtest.h>

namespace dormant {
namespace {

// Both loops include their upper limit, because a grid has one more corner than cells in each
// direction.
float farthest(const Ripple& ripple) {
  float farthest = 0;
  for (int row = 0; row <= Ripple::rows; ++row) {
    for (int column = 0; column <= Ripple::columns; ++column) {
      const Point offset = ripple.offset(column, row);
      farthest = std::max(farthest, std::hypot(offset.x, offset.y));
    }
  }
  return farthest;
}

// Rings round corner 10, 10 at the moment when they have grown.
TEST(Ripple, PushesEachCornerAsFarAsItsRing) {
  struct Case {
    float radius;
    int column;  // beside the centre
    float distance;
  };
  // Corners are 16 apart. With radius 36 the first moves from 16 to 22.4, a push of 6.4, while the
  // third stays at 48, outside the ring.
  for (const Case& one : {Case{36, 1, 22.4f}, {36, 2, 33.6f}, {36, 3, 48}, {96, 1, 25.6f}, {96, 6, 100.8f}}) {
    Ripple ripple;
    ASSERT_TRUE(ripple.start({160, 160}, one.radius));
    ripple.advance(284);
    const Point offset = ripple.offset(10 + one.column, 10);
    EXPECT_NEAR(one.column * 16 + offset.x, one.distance, 0.1) << one.radius << ", " << one.column;
    EXPECT_EQ(offset.y, 0);
  }
}

TEST(Ripple, SpringsBackAndLeavesTheGroundAsItWas) {
  Ripple ripple;
  ripple.start({160, 160}, 36);
  ripple.advance(600);
  ripple.start({170, 150}, 96);  // over the first one
  ripple.advance(300);
  EXPECT_GT(farthest(ripple), 3);
  // The second ripple is 700 ms old here and still moves; at 1300 ms it has ended.
  ripple.advance(400);
  EXPECT_FALSE(ripple.isStill());
  ripple.advance(600);
  EXPECT_TRUE(ripple.isStill());
  EXPECT_EQ(farthest(ripple), 0);
}

TEST(Ripple, StartsOnlyWhereThereIsGround) {
  Ripple ripple;
  EXPECT_FALSE(ripple.start({-50, 100}, 36));
  EXPECT_FALSE(ripple.start({100, 700}, 96));
  EXPECT_FALSE(ripple.start({100, 100}, 0));
  EXPECT_TRUE(ripple.isStill());
  // The centre lies outside, but 36 to the right of -20 is 16, which is on the ground.
  EXPECT_TRUE(ripple.start({-20, 100}, 36));
}

}  // namespace
}  // namespace dormant
