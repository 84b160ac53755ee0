/*
 * Builds shapes as functions that keep copies of their numbers and append an outline to a cairo
 * path when they are called. They neither clear the path nor paint, which lets both() and arcs()
 * put several outlines into one path. Polygons and lines share trace(), while cutBox(), regular()
 * and star() just work out points for polygon(). The letters of path() are read whenever the shape
 * is drawn, so a bad string throws then and not when the shape is made.
 */
#include "art/kit/shape.h"

#include <cmath>
#include <sstream>
#include <stdexcept>

namespace art {
namespace {

// The point `length` away from `from` on the way to `to`.
Point towards(Point from, Point to, double length) {
  double whole = std::hypot(to.x - from.x, to.y - from.y);
  if (whole == 0) return from;
  return {from.x + (to.x - from.x) * length / whole, from.y + (to.y - from.y) * length / whole};
}

void roundCorner(cairo_t* cairo, Point before, Point corner, Point after, double radius) {
  // A corner takes at most half of its shorter side, so neighbours cannot overlap: sides of 10 and
  // 6 bring a radius of 5 down to 3.
  double room = std::min(std::hypot(before.x - corner.x, before.y - corner.y),
                         std::hypot(after.x - corner.x, after.y - corner.y)) /
                2;
  Point in = towards(corner, before, std::min(radius, room));
  Point out = towards(corner, after, std::min(radius, room));
  auto control = [&](Point end) {
    return Point{end.x + (corner.x - end.x) * .56, end.y + (corner.y - end.y) * .56};
  };
  Point a = control(in), b = control(out);
  cairo_line_to(cairo, in.x, in.y);
  cairo_curve_to(cairo, a.x, a.y, b.x, b.y, out.x, out.y);
}

void trace(cairo_t* cairo, const Points& points, double corner, bool closed) {
  // Without a new sub path the first line would run on from the previous outline.
  cairo_new_sub_path(cairo);
  size_t count = points.size();
  for (size_t i = 0; i < count; ++i) {
    bool isEnd = !closed && (i == 0 || i + 1 == count);
    if (corner <= 0 || isEnd) {
      cairo_line_to(cairo, points[i].x, points[i].y);
    } else {
      // The remainder wraps round to the last and the first point; adding `count` before
      // subtracting keeps the unsigned index from going below zero.
      roundCorner(cairo, points[(i + count - 1) % count], points[i], points[(i + 1) % count], corner);
    }
  }
  if (closed) cairo_close_path(cairo);
}

}  // namespace

Point polar(double radius, double angle) { return {radius * std::cos(angle), radius * std::sin(angle)}; }

double wave(double phase) { return std::sin(phase * 2 * pi); }

Shape polygon(Points points, double corner) {
  return [=](cairo_t* cairo) { trace(cairo, points, corner, true); };
}

Shape line(Points points, double corner) {
  return [=](cairo_t* cairo) { trace(cairo, points, corner, false); };
}

Shape box(double x, double y, double width, double height, double corner) {
  // At half the shorter side the ends become semicircles; a larger radius would make the arcs
  // overlap.
  double r = std::min({corner, width / 2, height / 2});
  return [=](cairo_t* cairo) {
    if (r <= 0) return cairo_rectangle(cairo, x, y, width, height);
    cairo_new_sub_path(cairo);
    // Cairo joins an arc to the end of the one before with a straight line, and so the sides
    // appear.
    cairo_arc(cairo, x + width - r, y + r, r, -pi / 2, 0);
    cairo_arc(cairo, x + width - r, y + height - r, r, 0, pi / 2);
    cairo_arc(cairo, x + r, y + height - r, r, pi / 2, pi);
    cairo_arc(cairo, x + r, y + r, r, pi, pi * 1.5);
    cairo_close_path(cairo);
  };
}

Shape cutBox(double width, double height, double cutX, double cutY, double corner) {
  double a = width / 2, b = height / 2;
  return polygon({{-a + cutX, -b},
                  {a - cutX, -b},
                  {a, -b + cutY},
                  {a, b - cutY},
                  {a - cutX, b},
                  {-a + cutX, b},
                  {-a, b - cutY},
                  {-a, -b + cutY}},
                 corner);
}

Shape circle(double x, double y, double radius) { return arc(radius, 0, 2 * pi, x, y); }

Shape arc(double radius, double from, double to, double x, double y) {
  return [=](cairo_t* cairo) {
    cairo_new_sub_path(cairo);
    cairo_arc(cairo, x, y, radius, from, to);
    // A full turn is closed so that its ends join; closing a shorter arc would draw its chord.
    if (to - from >= 2 * pi) cairo_close_path(cairo);
  };
}

Shape arcs(double radius, int count, double length, double start, double x, double y) {
  return [=](cairo_t* cairo) {
    for (int i = 0; i < count; ++i) {
      double from = start + i * 2 * pi / count;
      arc(radius, from, from + length, x, y)(cairo);
    }
  };
}

Shape regular(int corners, double radius, double turn, double corner, double x, double y) {
  Points points;
  for (int i = 0; i < corners; ++i) {
    Point p = polar(radius, turn + i * 2 * pi / corners);
    points.push_back({x + p.x, y + p.y});
  }
  return polygon(points, corner);
}

Shape star(int tips, double outer, double inner, double turn, double corner) {
  Points points;
  // Even points are the tips: 5 tips give 10 points, 36 degrees apart.
  for (int i = 0; i < 2 * tips; ++i) points.push_back(polar(i % 2 ? inner : outer, turn + i * pi / tips));
  return polygon(points, corner);
}

Shape both(Shape one, Shape other) {
  return [=](cairo_t* cairo) {
    one(cairo);
    other(cairo);
  };
}

Points symmetric(Points half) {
  Points whole = half;
  for (auto point = half.rbegin(); point != half.rend(); ++point) {
    // A point on the axis is its own mirror image and would come twice: (0, -5), (4, 0), (0, 5)
    // gains just (-4, 0). Going backwards carries the outline on round the left side.
    if (std::abs(point->x) > 1e-6) whole.push_back({-point->x, point->y});
  }
  return whole;
}

Shape path(const std::string& letters) {
  return [=](cairo_t* cairo) {
    std::istringstream in(letters);
    char letter = 0;
    double v[6];
    auto read = [&](int count) {
      for (int i = 0; i < count; ++i) {
        if (!(in >> v[i])) throw std::runtime_error("Not a path: " + letters);
      }
    };
    while (in >> std::ws && !in.eof()) {
      // A number where a letter may stand repeats the letter before it.
      if (std::isalpha(in.peek())) in >> letter;
      if (letter == 'M') {
        read(2);
        cairo_move_to(cairo, v[0], v[1]);
      } else if (letter == 'L') {
        read(2);
        cairo_line_to(cairo, v[0], v[1]);
      } else if (letter == 'C') {
        read(6);
        cairo_curve_to(cairo, v[0], v[1], v[2], v[3], v[4], v[5]);
      } else if (letter == 'Z') {
        cairo_close_path(cairo);
      } else {
        throw std::runtime_error("Not a path: " + letters);
      }
    }
  };
}

}  // namespace art
