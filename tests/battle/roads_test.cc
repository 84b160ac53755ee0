#include "battle/roads.h"

#include <gtest/gtest.h>

#include "fixture.h"

namespace battle {
namespace {

// The ends and corners of all lines that are drawn.
std::vector<Point> pointsOf(const engine::Group& group) {
  std::vector<Point> points;
  for (const auto& child : group.children()) {
    if (auto inner = child.as<engine::Group>()) {
      for (const Point point : pointsOf(*inner)) points.push_back(point);
    } else if (auto line = child.as<engine::Line>()) {
      points.insert(points.end(), line->points.begin(), line->points.end());
    }
  }
  return points;
}

// Two roads: one crosses the ring twice, the other one ends in its middle.
TEST(Roads, BurnFromTheReactorOutwards) {
  BattleRun run(smallLevel());
  const Point reactor{160, 200};
  const std::vector<Path> paths = {{{20, 200}, reactor}, {{20, 240}, {300, 240}, {300, 400}}};
  auto layer = run.view()->group();
  Roads roads(run.battle(), paths, layer);
  for (float radius : {30.f, 60.f, 120.f}) {
    roads.burn(reactor, radius, {});
    float nearest = 1000;
    for (const Point point : pointsOf(*layer)) nearest = std::min(nearest, getDistance(point, reactor));
    EXPECT_NEAR(nearest, radius, 0.1);
  }
  roads.burn(reactor, 400, {});
  EXPECT_TRUE(pointsOf(*layer).empty());
}

}  // namespace
}  // namespace battle
