// Flags for the languages of the game, in the order of the older menu.
#include <cmath>

#include "art/kit/gallery.h"

namespace art {
namespace {

// Flags are painted round the origin, from -54 to 54 on both axes, which leaves 10 units free on
// each side of the 128 unit tile. Their shapes may run over the circle, since the chapter below
// clips them to it.
constexpr double half = 54;  // of a flag's height; it is round

// Splits the square into equal bands from the top down: three colors give bands 36 high, and a
// single color fills the whole ground. The .5 added to the height lets each band run under the
// next one, so that no gap shows between them.
void rows(Pen& pen, const std::vector<Color>& colors) {
  const double height = 2 * half / colors.size();
  for (size_t i = 0; i < colors.size(); ++i)
    pen.fill(box(-half, -half + i * height, 2 * half, height + .5), colors[i]);
}

// Turns the bands of rows() a quarter so that the first color comes to the left. The turn stays
// within apart, so what is painted afterwards, such as the dot of frame 15, is placed in upright
// coordinates again.
void columns(Pen& pen, const std::vector<Color>& colors) {
  pen.apart([&] { rows(pen.turn(-pi / 2), colors); });
}

// Nordic: its upright stands left of the middle.
void cross(Pen& pen, Color ground, Color outer, Color inner) {
  pen.fill(box(-half, -half, 2 * half, 2 * half), ground);
  // Both bars of the outer color must be down before the inner ones, or the second outer bar would
  // cut through the inner cross. A border of (26 - 13) / 2 = 6.5 units remains; with the same
  // color twice the cross is plain.
  for (auto [color, width] : {std::pair{outer, 26.}, {inner, 13.}}) {
    pen.stroke(line({{-14, -half}, {-14, half}}), width, color, false);
    pen.stroke(line({{-half, 0}, {half, 0}}), width, color, false);
  }
}

void britain(Pen& pen) {
  const Color blue = rgb(1, 33, 105), red = rgb(200, 16, 46);
  pen.fill(box(-half, -half, 2 * half, 2 * half), blue);
  const auto both = [&](double width, Color color, const Points& a, const Points& b) {
    pen.stroke(line(a), width, color, false);
    pen.stroke(line(b), width, color, false);
  };
  // Each pair covers the one before, so the diagonals have to come first and the upright cross
  // last. Of the white, 6.5 units stay visible on either side of the red diagonals and 7 beside
  // the red cross.
  both(20, white, {{-half, -half}, {half, half}}, {{-half, half}, {half, -half}});
  both(7, red, {{-half, -half}, {half, half}}, {{-half, half}, {half, -half}});
  both(32, white, {{0, -half}, {0, half}}, {{-half, 0}, {half, 0}});
  both(18, red, {{0, -half}, {0, half}}, {{-half, 0}, {half, 0}});
}

void korea(Pen& pen) {
  rows(pen, {white});
  const Color red = rgb(205, 46, 58), blue = rgb(0, 71, 160);
  pen.apart([&] {
    pen.turn(.55);
    pen.dot(0, 0, 24, blue);
    // Red covers one half of the blue disc along a straight line. The two dots of half its radius,
    // which touch in the middle and at the rim, then bend that line into an S.
    pen.inside(box(-24, -24, 48, 24), [&] { pen.dot(0, 0, 24, red); });
    pen.dot(-12, 0, 12, red);
    pen.dot(12, 0, 12, blue);
  });
  // The angles, about 40, 140, 220 and 320 degrees, lead to the four corners. The outermost bar
  // ends some 48 units from the middle, still within the circle of 54.
  for (double angle : {.7, 2.44, 3.84, 5.58}) {
    pen.apart([&] {
      pen.turn(angle);
      for (double x : {35., 40.5, 46.}) pen.stroke(line({{x, -9}, {x, 9}}), 3, black, false);
    });
  }
}

void turkey(Pen& pen) {
  const Color red = rgb(227, 10, 23);
  rows(pen, {red});
  pen.dot(-10, 0, 26, white);
  // The red disc sits 7 units to the right and reaches x = 18, beyond the white one's 16, so the
  // crescent is open on that side. The star follows last because it overlaps this disc.
  pen.dot(-3, 0, 21, red);
  pen.apart([&] { pen.move(23, 0).fill(star(5, 13, 5, pi), white); });
}

void china(Pen& pen) {
  const Color yellow = rgb(255, 222, 0);
  rows(pen, {rgb(222, 41, 16)});
  pen.apart([&] { pen.move(-18, -10).fill(star(5, 19, 7.4, -pi / 2), yellow); });
  for (double angle : {-1., -.35, .3, .95}) {
    // Counted from the middle of the large star at (-18, -10): the angle .3 gives about (32.5, 10)
    // and so a place near (14.5, 0). The same angle turns the small star.
    const Point place = polar(34, angle);
    pen.apart([&] { pen.move(place.x - 18, place.y - 10).fill(star(5, 6.4, 2.5, angle), yellow); });
  }
}

void india(Pen& pen) {
  const Color blue = rgb(0, 0, 128);
  rows(pen, {rgb(255, 153, 51), white, rgb(19, 136, 8)});
  pen.stroke(circle(0, 0, 14), 2.4, blue);
  // The spokes end at 13, just under the ring, whose inner edge is at 14 - 1.2 = 12.8.
  pen.around(12, [&](int) { pen.stroke(line({{0, 0}, {0, -13}}), 1.1, blue); });
}

// The frame number picks the flag, so the order of the cases is the order on the sheet. Where a
// return holds two calls, the comma runs the left one first, which puts the emblem on top of its
// ground.
void drawFlag(Pen& pen, int frame) {
  const Color red = rgb(206, 17, 38), blue = rgb(0, 56, 147);
  switch (frame) {
    case 1:
      return britain(pen);
    case 2:
      return rows(pen, {rgb(12, 12, 12), rgb(221, 0, 0), rgb(255, 206, 0)});
    case 3:
      return columns(pen, {rgb(0, 35, 149), white, rgb(237, 41, 57)});
    case 4:
      // Yellow is named twice to get a band of double height: 27, 54 and 27 units.
      return rows(pen, {rgb(198, 11, 30), rgb(255, 196, 0), rgb(255, 196, 0), rgb(198, 11, 30)});
    case 5:
      return columns(pen, {rgb(0, 146, 70), white, red});
    case 6:
      return rows(pen, {white}), pen.dot(0, 0, 30, rgb(188, 0, 45));
    case 7:
      return cross(pen, rgb(186, 12, 47), white, rgb(0, 32, 91));
    case 8:
      return rows(pen, {white, blue, rgb(213, 43, 30)});
    case 9:
      return rows(pen, {rgb(218, 37, 29)}), pen.fill(star(5, 32, 12.6, -pi / 2), rgb(255, 255, 0));
    case 10:
      return cross(pen, rgb(0, 106, 167), rgb(254, 204, 0), rgb(254, 204, 0));
    case 11:
      return rows(pen, {rgb(174, 28, 40), white, rgb(33, 70, 139)});
    case 12:
      return korea(pen);
    case 13:
      return cross(pen, rgb(200, 16, 46), white, white);
    case 14:
      return cross(pen, white, rgb(0, 47, 108), rgb(0, 47, 108));
    case 15:
      return columns(pen, {rgb(0, 102, 0), red, red}), pen.dot(-18, 0, 14, rgb(255, 220, 0));
    case 16:
      return turkey(pen);
    case 17:
      return china(pen);
    case 18:
      rows(pen, {white, rgb(215, 20, 26)});
      return pen.fill(polygon({{-half, -half}, {2, 0}, {-half, half}}), rgb(17, 69, 126));
    case 19:
      return rows(pen, {white, rgb(220, 20, 60)});
    default:
      return india(pen);
  }
}

const Chapter flags(
    [](Gallery& gallery) {
      gallery.sheet("images/ordvane/languageflagsheet.png", 128, 128, 4, 5, [](Pen& pen, int frame) {
        const Shape button = circle(0, 0, half);
        // The clip rounds off the square flag. Shading and rim come after it, so they lie over
        // every flag alike.
        pen.inside(button, [&] { drawFlag(pen, frame); });
        pen.fill(button, vertical(-half, half, gray(1, .22), gray(0, .3)));
        pen.innerStroke(button, 3, gray(.9));
      });
    },
    dormantGallery());

}  // namespace
}  // namespace art
