/*
 * Turns the look stored in a Walk's family into the pieces that enemies are assembled from. A
 * plate is toned first, gets the family's dark pattern only if it is broad enough, and has its
 * edge redrawn last. Corners and the bright eye also follow the family, while the plain eye pairs
 * and the legs take no Walk and so look alike everywhere.
 */
#include "art/battle/enemy_parts.h"

namespace art {
namespace {

// Measures the bare path in the pen's present units. The old path is cleared first, or its
// leftovers would widen the box. The narrower side decides: a plate 12 by 4 is not broad.
bool isBroad(Pen& pen, const Shape& shape) {
  double left, top, right, bottom;
  cairo_new_path(pen.cairo());
  shape(pen.cairo());
  cairo_path_extents(pen.cairo(), &left, &top, &right, &bottom);
  return std::min(right - left, bottom - top) > 4.4;
}

void drawBands(Pen& pen, const Shape& shape, double slope) {
  pen.inside(shape, [&] {
    // Starts far above the frame because a slope of .8 shifts each end by 6.4.
    for (double y = -16.6; y < 16; y += 2.7)
      pen.stroke(line({{-8, y - 8 * slope}, {8, y + 8 * slope}}), 1.05, gray(0, .72));
  });
}

}  // namespace

void hull(Pen& pen, const Walk& walk, const Shape& shape, double base, double width) {
  Finish finish = walk.family.finish;
  PlateStyle style{.base = std::clamp(base + walk.family.body, .05, .95), .width = width, .outline = .7};
  if (finish == Finish::hollow) style.base = .02, style.width *= 1.1, style.shade = .02, style.light = .7;
  // Capped again, since the sum can pass the clamp: base .5 with body .2 gives .7, then 1.12, and
  // ends at .95. Hollow and torch replace the base, so body has no effect there.
  if (finish == Finish::solid) style.base = std::min(.95, style.base + .42), style.width *= .7;
  if (finish == Finish::torch) style.base = .42, style.shade = .4, style.light = .6;
  pen.plate(shape, style);
  // Relies on the order in Finish: the patterned finishes stand from doubled onwards, and a new
  // one without a pattern belongs before it.
  if (finish < Finish::doubled || !isBroad(pen, shape)) return;
  if (finish == Finish::doubled) pen.innerStroke(shape, width * 2.1, gray(0, .85));
  if (finish == Finish::banded) drawBands(pen, shape, 0);
  if (finish == Finish::slanted) drawBands(pen, shape, .8);
  if (finish == Finish::split)
    pen.inside(shape, [&] { pen.stroke(line({{0, -8}, {0, 8}}), 1.1, gray(0, .85)); });
  // Comes after the pattern, whose dark strokes would otherwise cover the edge.
  pen.innerStroke(shape, width * .72, white);
}

Shape cut(const Walk& walk, Points points, double corner) {
  return polygon(std::move(points), corner * walk.family.roundness);
}

void eye(Pen& pen, const Walk& walk, double x, double y, double radius) {
  pen.apart([&] {
    pen.move(x, y);
    // The dark disc sets the eye off from the plate. It reaches a fixed .75 past the radius while
    // a spark's tips reach 1.55 radii, so above a radius of about 1.36 the tips stick out.
    pen.dot(0, 0, radius + .75, gray(0, .95));
    double r = radius;
    switch (walk.family.eye) {
      case Eye::dot:
        pen.dot(0, 0, r, white);
        break;
      case Eye::slit:
        pen.dot(0, 0, r * 1.1, white);
        pen.fill(polygon({{0, -r}, {r * .4, 0}, {0, r}, {-r * .4, 0}}), black);
        break;
      case Eye::ring:
        pen.stroke(circle(0, 0, r * .75), r * .65, white);
        break;
      case Eye::bar:
        pen.fill(box(-r * 1.35, -r * .5, r * 2.7, r, r * .4), white);
        break;
      case Eye::spark:
        pen.fill(star(4, r * 1.55, r * .6), white);
        break;
      case Eye::wedge:
        pen.fill(polygon({{0, r * 1.35}, {r * 1.2, -r * .75}, {-r * 1.2, -r * .75}}, .2), white);
        break;
      case Eye::cross:
        pen.stroke(line({{-r * .8, -r * .8}, {r * .8, r * .8}}), r * .6, white);
        pen.stroke(line({{-r * .8, r * .8}, {r * .8, -r * .8}}), r * .6, white);
        break;
    }
  });
}

void eyes(Pen& pen, double x, double y, double radius) {
  pen.mirrored([&](int) { pen.dot(x, y, radius, white); });
}

void leg(Pen& pen, Points points, double width, double light) {
  pen.outlined(line(std::move(points), .5), width, gray(light), .55);
}

}  // namespace art
