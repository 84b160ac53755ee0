// Outlines. A shape is not drawn yet: a pen fills it, strokes it or makes a plate of it.
#pragma once

#include <cairo.h>

#include <functional>
#include <numbers>
#include <string>
#include <vector>

namespace art {

inline constexpr double pi = std::numbers::pi;

struct Point {
  double x = 0, y = 0;
};
using Points = std::vector<Point>;
using Shape = std::function<void(cairo_t*)>;

Point polar(double radius, double angle);
double wave(double phase);  // a sine that comes back at 1

// `corner` rounds the corners with that radius.
Shape polygon(Points points, double corner = 0);
Shape line(Points points, double corner = 0);
// Left and top, not the centre.
Shape box(double x, double y, double width, double height, double corner = 0);
// Round its own middle, with cut corners.
Shape cutBox(double width, double height, double cutX, double cutY, double corner = 0);
Shape circle(double x, double y, double radius);
Shape arc(double radius, double from, double to, double x = 0, double y = 0);
// `count` arcs of that length, evenly round their middle.
Shape arcs(double radius, int count, double length, double start = 0, double x = 0, double y = 0);
Shape regular(int corners, double radius, double turn = 0, double corner = 0, double x = 0, double y = 0);
Shape star(int tips, double outer, double inner, double turn = 0, double corner = 0);
Shape both(Shape one, Shape other);

// Mirrors the right half of an outline, given from one end of the axis to the other.
Points symmetric(Points half);

// Letters as in an SVG path, absolute places only: "M0 7 L3 4 C5 2 5 0 4 -3 Z".
Shape path(const std::string& letters);

}  // namespace art
