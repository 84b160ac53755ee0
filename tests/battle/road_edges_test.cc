/*
 * Checks the lines that linesBeside draws round a set of roads against a measurement of its own.
 * distanceTo gives the distance of a place from the nearest road, and the test uses it twice: for
 * places on the lines, and for a grid over the whole area. The first pass finds lines that run in
 * the wrong place, the second finds gaps and doubled stretches, which the first cannot notice.
 */
#include "battle/road_edges.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace battle {
namespace {

float distanceTo(const std::vector<Path>& roads, Point place) {
  float nearest = 1000;
  for (const Path& road : roads) {
    for (size_t i = 1; i < road.size(); ++i) {
      const Point way = road[i] - road[i - 1], there = place - road[i - 1];
      // How far along the piece the nearest place lies: from (0, 0) to (200, 0), a place at (50,
      // 20) gives 10000 / 40000 = 0.25 and so a distance of 20. Two equal points in a row would
      // divide by zero.
      const float share = (there.x * way.x + there.y * way.y) / (way.x * way.x + way.y * way.y);
      nearest = std::min(nearest, getDistance(road[i - 1] + way * std::clamp(share, 0.f, 1.f), place));
    }
  }
  return nearest;
}

// Light that runs on behind a junction, twice along a road or not at all beside a bend is seen at once.
TEST(RoadEdges, GoRoundAllRoadsTogether) {
  struct Case {
    const char* name;
    std::vector<Path> roads;
  };
  const Case cases[] = {
      {"a bend", {{{0, 0}, {100, 0}, {150, 87}}}},
      {"a road that joins another one", {{{0, 0}, {200, 0}}, {{50, 87}, {100, 0}}}},
      {"a road that joins another one's bend", {{{0, 0}, {100, 0}, {150, 87}}, {{200, 0}, {100, 0}}}},
      {"the same from inside", {{{0, 0}, {100, 0}, {50, 87}}, {{0, 58}, {100, 0}}}},
      {"another one's bend, on its outer side", {{{150, 87}, {100, 0}, {200, 0}}, {{150, -87}, {100, 0}}}},
      {"three at one place", {{{0, 0}, {100, 0}, {200, 0}}, {{50, -87}, {100, 0}}, {{150, 87}, {100, 0}}}},
      {"a crossing", {{{0, 0}, {200, 0}}, {{60, -80}, {140, 80}}}},
      {"two that run closely side by side", {{{0, 0}, {200, 0}}, {{0, 15}, {200, 15}}}},
  };
  for (const Case& one : cases) {
    // The two roads that lie 15 apart need both values: at 6 a gap of 3 stays open between their
    // lines, at 11 the space between them is covered and no line may run there.
    for (const float distance : {6.f, 11.f}) {
      const std::vector<Path> lines = linesBeside(one.roads, distance);
      for (const Path& line : lines) {
        for (size_t i = 1; i < line.size(); ++i) {
          for (const float share : {0.1f, 0.5f, 0.9f}) {
            const Point place = line[i - 1] + (line[i] - line[i - 1]) * share;
            EXPECT_NEAR(distanceTo(one.roads, place), distance, 0.3)
                << one.name << ": " << place.x << ", " << place.y;
          }
        }
      }
      // A narrow strip along them has the area that their length tells: nothing is missing, nothing is there
      // twice.
      constexpr float step = 0.25f, halfStrip = 0.5f;
      float length = 0, area = 0;
      for (const Path& line : lines) {
        for (size_t i = 1; i < line.size(); ++i) length += getDistance(line[i - 1], line[i]);
      }
      // The grid takes the middles of its cells. The strip is 1 wide, so its area equals the
      // length of the lines, and the bounds leave room for 11 units round the outermost roads.
      for (float x = -20.125f; x < 220; x += step) {
        for (float y = -100.125f; y < 100; y += step) {
          if (std::abs(distanceTo(one.roads, {x, y}) - distance) < halfStrip) area += step * step;
        }
      }
      EXPECT_NEAR(length, area / (2 * halfStrip), 6) << one.name;
    }
  }
}

}  // namespace
}  // namespace battle
