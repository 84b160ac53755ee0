// Small geometry of the battlefield. Pictures that turn face down the screen at rotation 0.
#pragma once

#include <cmath>
#include <numbers>

#include "engine/geometry.h"

namespace battle {

using engine::Point;

inline float getDistance(Point a, Point b) { return std::hypot(b.x - a.x, b.y - a.y); }

// Rotation that turns a picture facing down so that it faces `to`: 0 below, 90 left, -90 right, -180 above.
// Pictures that face right (shots, beams) take 90 more.
inline float getAngle(Point from, Point to) {
  float angle = std::atan2(to.y - from.y, to.x - from.x) * 180 / std::numbers::pi_v<float> + 90;
  return std::fmod(angle < 0 ? angle + 360 : angle, 360.f) - 180;
}

// The point `length` away from `from`, where a picture with this rotation faces.
inline Point pointAhead(Point from, float rotation, float length) {
  float angle = (rotation + 90) * std::numbers::pi_v<float> / 180;
  return {from.x + std::cos(angle) * length, from.y + std::sin(angle) * length};
}

// Touching counts.
inline bool isWithin(Point a, Point b, float reach) {
  float dx = a.x - b.x, dy = a.y - b.y;
  return dx * dx + dy * dy <= reach * reach;
}

// Whether a circle touches the line from `a` to `b`.
inline bool touchesLine(Point a, Point b, Point centre, float radius) {
  Point way = b - a, there = centre - a;
  float square = way.x * way.x + way.y * way.y;
  float part = square > 0 ? (there.x * way.x + there.y * way.y) / square : 0;
  part = part < 0 ? 0 : part > 1 ? 1 : part;
  return isWithin(a + way * part, centre, radius);
}

// Half a ring counts as a whole one.
inline int roundHalfUp(double value) { return static_cast<int>(std::floor(value + 0.5)); }

}  // namespace battle
