// Points, sizes and colours. Lengths are content units (the screen is 320 by 480), angles degrees clockwise.
#pragma once

namespace engine {

struct Point {
  float x = 0, y = 0;
  bool operator==(const Point&) const = default;
};
inline Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
inline Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
inline Point operator*(Point a, float f) { return {a.x * f, a.y * f}; }

struct Size {
  float width = 0, height = 0;
  bool operator==(const Size&) const = default;
};

struct Bounds {
  float left = 0, top = 0, right = 0, bottom = 0;
  float width() const { return right - left; }
  float height() const { return bottom - top; }
  Point centre() const { return {(left + right) / 2, (top + bottom) / 2}; }
  bool contains(Point p) const { return p.x >= left && p.x <= right && p.y >= top && p.y <= bottom; }
};

// Fractions 0 to 1.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  bool operator==(const Color&) const = default;
};
constexpr Color rgb(int r, int g, int b) { return {r / 255.f, g / 255.f, b / 255.f, 1}; }

// The safe area's distance from each edge of the screen, in content units.
struct Insets {
  float top = 0, left = 0, bottom = 0, right = 0;
};

}  // namespace engine
