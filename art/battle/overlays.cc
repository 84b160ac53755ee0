// Pictures of the windows over a battle: result, bonus-weapon selector and help sheet.
#include <cmath>

#include "art/battle/icons.h"
#include "art/battle/scenes.h"
#include "art/battle/weapons.h"
#include "art/kit/gallery.h"

namespace art {
namespace {

using namespace palette;

// The wipe over the result word: white shows, with soft ends.
void wipe(Pen& pen) {
  // The gradient spans the full 512 units, so the soft width must be halved again to become a
  // share: 60 / 256 / 2 is about .117 at either end.
  constexpr double half = 256, soft = 60;
  pen.fill(box(-half, -128, 2 * half, 256), black);
  // The inset of 2 leaves a plain black border on all sides, whatever the gradient does at its
  // ends.
  pen.fill(box(-half + 2, -126, 2 * half - 4, 252),
           Paint({-half, 0}, {half, 0},
                 {{0, black}, {soft / half / 2, white}, {1 - soft / half / 2, white}, {1, black}}));
}

void weaponPicture(Pen& pen, int type) {
  const Color colors[] = {rgb(155, 57, 183), rgb(90, 200, 250), rgb(255, 120, 90)};
  // Only types 5, 6 and 7 have a colour here; any other type would index outside the array. A new
  // type needs an entry as well as a place in the list in the chapter below.
  const Color color = colors[type - 5];
  Shape platform = regular(6, 27, 0, 2);
  pen.glow(0, 0, 32, color, .6);
  pen.fill(platform, vertical(-27, 27, shaded(color, .36), shaded(color, .08)));
  // The wide dark stroke goes first and the narrow bright one over it, so a dark band remains
  // inside the rim.
  pen.innerStroke(platform, 4.4, shaded(color, .2));
  pen.innerStroke(platform, 1.6, color);
  pen.apart([&] {
    pen.tint(hot(color, .45)).scale(1.75);
    drawWeapon(pen, type, {.level = 6});
  });
}

// Carousel above, text field below, arrows and close button where the game takes their taps.
void selectorWindow(Pen& pen) {
  // Two units smaller than the picture on each side.
  constexpr double width = 293, height = 252;
  Shape frame = cutBox(width, height, 12, 12, 3);
  pen.fill(frame, vertical(-height / 2, height / 2, gray(.145), gray(.06)));
  pen.innerStroke(frame, 4.4, gray(.04));
  pen.innerStroke(frame, 1.8, gray(.4));
  // The game covers an arrow that leads nowhere with a black square, so the stage is black there.
  Shape stage = cutBox(252, 112, 10, 10, 3);
  pen.apart([&] {
    pen.move(0, -59).fill(stage, black);
    pen.inside(stage, [&] {
      for (int column = -3; column <= 3; ++column) {
        for (int row = -3; row <= 3; ++row) {
          // Hexagons of radius 15 tile with columns 1.5 radii apart, 22.5, and rows about 26
          // apart, odd columns shifted by half a row. For column -3 the remainder is -1, which
          // still counts as true.
          const double x = column * 22.5, y = (row + (column % 2 ? .5 : 0)) * 26;
          // The honeycomb fades to the sides: .13 in the middle column, about .026 at x 67.5.
          pen.stroke(regular(6, 15, 0, 0, x, y), .7, gray(1, .13 * std::max(0., 1 - std::abs(x) / 84)));
        }
      }
      pen.apart([&] { pen.scale(1, .8).glow(0, 0, 74, accent[5], .3); });
    });
    pen.innerStroke(stage, 1.2, gray(.3));
  });
  pen.mirrored([&](int) {
    const Shape arrow = line({{101, -60}, {109, -50}, {101, -40}});
    // The dark, wide stroke lies under the bright one and gives the arrow its outline.
    pen.stroke(arrow, 7, shaded(accent[5], .3));
    pen.stroke(arrow, 3.4, accent[5]);
  });
  pen.fill(box(-54, 13, 108, 66, 5), gray(.03));
  pen.innerStroke(box(-54, 13, 108, 66, 5), 1, gray(.22));
  Shape close = cutBox(24, 24, 4, 4, 1);
  pen.apart([&] {
    pen.move(128, -112).fill(close, gray(.17));
    pen.innerStroke(close, 1.2, accent[8]);
    // The sign flips the slope, so the two passes make the two strokes of the cross.
    for (int side : {1, -1}) pen.stroke(line({{-5, -5. * side}, {5, 5. * side}}), 2.6, white);
  });
}

void equipButton(Pen& pen, int frame) {
  // Frames count from 1. Frames 1 and 3 look the same; 2 is brighter with a stronger halo, and 4
  // turns gray.
  const bool isPressed = frame == 2, isOff = frame == 4;
  const Color color = isOff ? gray(.4) : start;
  Shape plate = cutBox(120, 58, 14, 14, 3);
  pen.halo(plate, 3, color, isPressed ? 1 : .5);
  pen.fill(plate,
           vertical(-29, 29, shaded(color, isPressed ? .7 : .46), shaded(color, isPressed ? .45 : .22)));
  pen.innerStroke(plate, 3.4, color);
  pen.stroke(line({{-17, 1}, {-5, 13}, {19, -13}}), 7, white, false);
}

void roundButton(Pen& pen, int frame) {
  // The sheet has four columns, so a row is one sign and a column one state: frame 12 gives sign
  // 2, state 3.
  const int sign = (frame - 1) / 4, state = (frame - 1) % 4;  // 0 normal, 3 off
  // The first two rows, frames 1 to 8, are left empty.
  if (sign < 2) return;
  const Color color = sign == 2 ? accent[4] : accent[5];
  // State 2 shares the normal strength of 1. The off state is dimmed to .28 and also loses its
  // halo.
  const double strength = state == 3 ? .28 : state == 1 ? 1.3 : 1;
  if (state != 3) pen.halo(circle(0, 0, 26), 1, color, strength);
  pen.dot(0, 0, 27, vertical(-27, 27, shaded(color, .34 * strength), shaded(color, .1 * strength)));
  pen.stroke(circle(0, 0, 26), 2.4, shaded(color, strength));
  if (sign == 2) {
    pen.fill(box(-15, -10, 20, 20, 3), shaded(hot(color, .4), strength));
    pen.fill(polygon({{7, -3}, {16, -9}, {16, 9}, {7, 3}}, 1), shaded(hot(color, .4), strength));
  } else {
    pen.apart([&] {
      pen.scale(2.7);
      drawNaniteIcon(pen, shaded(color, strength));
    });
  }
}

// The help sheet's five little scenes, each in a window as wide as a lesson's.
void tapAWeapon(Pen& pen) {
  drawPlacedWeapon(pen, {{-14, 0}, 3.1, pi}, 1, 3);
  for (double y : {-34., -20.}) pen.outlined(line({{44, y + 8}, {57, y - 5}, {70, y + 8}}), 7, accent[4], 2);
  pen.apart([&] {
    // The ring icon is twelve units across, so it comes out about 41 wide, right under the
    // chevrons.
    pen.move(57, 22).scale(3.4);
    drawRingIcon(pen);
  });
}

void tapACreep(Pen& pen) {
  drawRoad(pen, {{-110, 0}, {110, 0}}, 40);
  drawCreep(pen, {{0, 0}, 3.6, -pi / 2}, drawBeetle, accent[2]);
  pen.neon(circle(0, 0, 44), accent[1], {.width = 4});
  pen.around(
      4,
      [&](int) {
        // The four ticks cross the ring of 44, from 38 to 58, and are turned onto the diagonals.
        pen.stroke(line({{38, 0}, {58, 0}}), 6, accent[1]);
      },
      pi / 4);
}

// Dropped on the road, it stands beside it.
void placeItBeside(Pen& pen) {
  drawRoad(pen, {{-110, -34}, {-10, -34}, {50, 70}, {70, 110}}, 34);
  // The faint copy on the road is where the weapon was dropped; the solid one below the road is
  // where it ends up, and the arrow leads from one to the other.
  pen.layer(0, .35, [&] { drawPlacedWeapon(pen, {{-24, -34}, 2}, 5, 2); });
  drawPlacedWeapon(pen, {{-30, 38}, 2.2, pi}, 5, 2);
  pen.outlined(path("M20 -52 C62 -40 40 26 12 36 M26 20 L11 36 L32 43"), 6, start, 2);
}

void callTheWave(Pen& pen) {
  Shape key = cutBox(94, 94, 15, 15, 3);
  pen.halo(key, 4, nextWave, .9);
  pen.fill(key, vertical(-47, 47, shaded(nextWave, .72), shaded(nextWave, .28)));
  pen.innerStroke(key, 4.4, hot(nextWave, .3));
  for (double x : {-22., 4.}) pen.stroke(line({{x, -21}, {x + 20, 0}, {x, 21}}), 8, white, false);
}

void spendNanites(Pen& pen) {
  pen.glow(0, 0, 84, accent[5], .5);
  // Scaling comes after the glow, so the glow's 84 is in window units while the icon grows from 12
  // to 108.
  pen.scale(9);
  drawNaniteIcon(pen);
}

// The texts stand at the right, between the lines.
void helpSheet(Pen& pen) {
  struct Scene {
    double y;
    Color frame;
    void (*draw)(Pen&);
  };
  constexpr double left = -94, radius = 37;
  // Top to bottom, with the window's centre height first. Moving a scene may also call for moving
  // the dividing lines further down, whose heights are set by hand.
  for (const Scene& scene : {Scene{-189, weapon[1], tapAWeapon},
                             {-92, accent[1], tapACreep},
                             {7, start, placeItBeside},
                             {103, hot(nextWave, .2), callTheWave},
                             {193, accent[5], spendNanites}}) {
    pen.apart([&] {
      // Scenes are drawn in a window of radius 97 and shrunk to 37, a factor of about .38, so they
      // can use the same sizes as the lessons.
      pen.move(left, scene.y).scale(radius / 97);
      lookThroughWindow(pen, 97, scene.frame, [&] { scene.draw(pen); });
    });
  }
  for (double y : {-137., -48., 61., 146.}) {
    pen.fill(
        box(-128, y - .4, 256, .8),
        Paint({-128, 0}, {128, 0}, {{0, gray(1, 0)}, {.2, gray(1, .2)}, {.8, gray(1, .2)}, {1, gray(1, 0)}}));
  }
}

const Chapter overlays([](Gallery& gallery) {
  gallery.image("images/missionTextMask.png", 512, 256, wipe);
  gallery.image("images/weaponselect/weaponselector.png", 297, 256, selectorWindow);
  for (int type : {5, 6, 7}) {
    gallery.image("images/weaponselect/weapon" + std::to_string(type) + "_img.png", 64, 64,
                  [type](Pen& pen) { weaponPicture(pen, type); });
  }
  gallery.image("images/weaponselect/costBG.png", 66, 19, [](Pen& pen) {
    pen.fill(box(-32, -9, 64, 18, 5), gray(.09));
    pen.innerStroke(box(-32, -9, 64, 18, 5), 1, start);
  });
  // The tiles are larger than the plate of 120 by 58, which leaves room for its halo.
  gallery.sheet("images/weaponselect/equipsheet.png", 128, 82, 2, 2, equipButton);
  gallery.sheet("images/missionEndButtons.png", 64, 64, 4, 4, roundButton);
  gallery.image("images/tutorial_explanation.png", 270, 480, helpSheet);
});

}  // namespace
}  // namespace art
