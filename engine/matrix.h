// Moves, turns and scales points.
#pragma once

#include <cmath>

#include "engine/geometry.h"

namespace engine {

struct Matrix {
  float a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;

  Point operator()(Point p) const { return {a * p.x + c * p.y + x, b * p.x + d * p.y + y}; }
  // First the other one, then this one.
  Matrix operator*(const Matrix& o) const {
    return {a * o.a + c * o.b, b * o.a + d * o.b,     a * o.c + c * o.d,
            b * o.c + d * o.d, a * o.x + c * o.y + x, b * o.x + d * o.y + y};
  }
  Matrix moved(Point by) const { return {a, b, c, d, a * by.x + c * by.y + x, b * by.x + d * by.y + y}; }

  float area() const { return a * d - b * c; }
  // How much longer things get along the object's own axes.
  float xScale() const { return b == 0 ? std::abs(a) : std::hypot(a, b); }
  float yScale() const { return c == 0 ? std::abs(d) : std::hypot(c, d); }
  bool isUpright() const { return b == 0 && c == 0; }

  // Of a matrix without area: all zero.
  Matrix inverse() const {
    const float size = area();
    if (size == 0) return {0, 0, 0, 0, 0, 0};
    const Matrix turned = {d / size, -b / size, -c / size, a / size, 0, 0};
    const Point origin = turned({x, y});
    return {turned.a, turned.b, turned.c, turned.d, -origin.x, -origin.y};
  }

  // The upright box around a box that has been moved.
  Bounds around(const Bounds& box) const {
    const Point corners[] = {(*this)({box.left, box.top}), (*this)({box.right, box.top}),
                             (*this)({box.right, box.bottom}), (*this)({box.left, box.bottom})};
    Bounds result = {corners[0].x, corners[0].y, corners[0].x, corners[0].y};
    for (const Point& p : corners) {
      result.left = std::fmin(result.left, p.x), result.right = std::fmax(result.right, p.x);
      result.top = std::fmin(result.top, p.y), result.bottom = std::fmax(result.bottom, p.y);
    }
    return result;
  }
};

}  // namespace engine
