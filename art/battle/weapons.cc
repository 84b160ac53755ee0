// The seven weapons. Each level adds a part or makes one grow, so that the outline tells the level.
#include "art/battle/weapons.h"

#include <cmath>

#include "art/kit/gallery.h"

namespace art {
namespace {

// Half the size of the square that parts are drawn for. With the margin of .6 that drawWeapon adds
// it gives 13 to each side, the 26 of a cell in the sheets, so these numbers belong together.
constexpr double outermost = 12.4;

// A part appears small at one level and is full-grown two levels later.
void part(Pen& pen, const WeaponLook& look, int firstLevel, Point root, const std::function<void()>& draw) {
  if (look.level < firstLevel) return;
  // For a part that starts at level 2 the size is .74 there, .87 at level 3 and 1 from level 4 on.
  double size = std::min(1.0, .74 + .13 * (look.level - firstLevel));
  pen.apart([&] {
    // Moving to the root and back round the scaling keeps the root fixed, so a small part still
    // sits on the housing and grows out of it.
    pen.move(root.x, root.y).scale(size).move(-root.x, -root.y);
    draw();
  });
}

// A bar with fully rounded ends, as the radius is half the shorter side. Note that x is its middle
// while top is its edge with the smallest y.
void slot(Pen& pen, double x, double top, double width, double height, double light = 1) {
  pen.fill(box(x - width / 2, top, width, height, std::min(width, height) / 2), gray(light));
}

// A lamp in a black socket.
void core(Pen& pen, double x, double y, double radius) {
  // Largest disc first, since each one covers the middle of the one before. A radius of 3 gives
  // 4.15, 3.45 and 2.85.
  pen.dot(x, y, radius + 1.15, gray(0, .9));
  pen.dot(x, y, radius + .45, gray(.42));
  pen.dot(x, y, radius - .15, white);
}

// Heavy mortar: a round chamber behind, a wide muzzle in front.
void drawPlasma(Pen& pen, const WeaponLook& look) {
  pen.mirrored([&](int) {
    part(pen, look, 6, {6, -7}, [&] {
      pen.plate(polygon({{3, -12.4}, {9.4, -10.6}, {11.8, -5.2}, {7, -6}}, .7), {.base = .5, .width = .75});
    });
    part(pen, look, 2, {6, -2}, [&] {
      pen.plate(polygon({{6, -7.4}, {10.4, -5}, {12, 0}, {11.2, 6.2}, {8.2, 4.2}, {6, 2}}, .9),
                {.base = .22, .width = .9});
      slot(pen, 9.2, -2.6, 1.3, 3.6, .85);
    });
    part(pen, look, 4, {7, 6}, [&] {
      pen.plate(polygon({{7.2, 5.2}, {11.2, 7.2}, {8.8, 12.4}, {6.6, 10.4}}, .5),
                {.base = .62, .width = .65});
    });
  });
  pen.plate(polygon(symmetric({{3.6, -12.2}, {7.6, -8.6}, {7.6, -.2}, {4.9, 4.2}, {4.9, 8.8}, {0, 8.8}}), 1),
            {.base = .26, .width = 1.1});
  // The charge runs from the chamber to the muzzle.
  slot(pen, 0, 1.8, 2.4, 5.8, .45);
  // The channel runs from 1.8 to 7.6. A bar 2.2 long that travels 3.6 would end exactly there at
  // phase 1, so it stays inside.
  slot(pen, 0, 1.8 + 3.6 * look.phase, 2.4, 2.2, 1);
  pen.apart([&] {
    // The recoil pulls the muzzle and its slot back over the barrel; the move ends with the block
    // and leaves the chamber in place.
    pen.move(0, -1.7 * look.recoil);
    pen.plate(polygon(symmetric({{5.2, 7.4}, {6.4, 8.6}, {6.4, 10.8}, {5, 12.4}, {0, 12.4}}), .6),
              {.base = .42, .width = .85});
    slot(pen, 0, 10.2, 7.2 + look.level * .2, 1.3);
  });
  double chamber = 2.6 + look.level * .15;
  pen.dot(0, -4.4, 5.3, gray(0, .9));
  pen.stroke(circle(0, -4.4, 4.6), 1, gray(.62));
  if (look.level >= 7) {
    pen.apart([&] {
      pen.move(0, -4.4);
      // Three equal arcs turned by a third of a circle per loop: at the end each stands where the
      // next one began.
      pen.stroke(arcs(4.6, 3, .9, look.phase * 2 * pi / 3), 1.1, white);
    });
  }
  pen.dot(0, -4.4, chamber * (1 + .08 * wave(look.phase) + .16 * look.recoil), white);
}

// Two long rails, the beam slit glows between them; cooling fins behind.
void drawLaser(Pen& pen, const WeaponLook& look) {
  // Whole-number division: two fins at levels 1 and 2, then one more at 3, 5 and 7. Level 8 has
  // five and so uses the whole table of reaches.
  int fins = 1 + (look.level + 1) / 2;
  constexpr double reach[] = {7.4, 9, 10.4, 11.2, 10};
  pen.mirrored([&](int) {
    for (int i = 0; i < fins; ++i) {
      double y = -10.4 + i * 3.2, x = reach[i] + (look.level > 1 ? .5 : 0);
      // One fin after the other lights up.
      bool isLit = int(look.phase * fins) == i;
      pen.plate(polygon({{2, y}, {x, y - 1.3}, {x + .7, y + .9}, {2, y + 2.5}}, .5),
                {.base = isLit ? .55 : .26, .width = .75});
    }
    part(pen, look, 6, {5.2, 5}, [&] {
      pen.plate(polygon({{5.2, 4.2}, {7.8, 5.6}, {6.8, 12.2}, {5.2, 12.2}}, .5), {.base = .6, .width = .6});
    });
    pen.apart([&] {
      // Inside the mirroring, so a positive x means outwards on both sides: the rails spread apart
      // and slip back at the shot.
      pen.move(.5 * look.recoil, -1.2 * look.recoil);
      pen.plate(polygon({{.9, -3}, {4.4, -3}, {4.4, 8.2}, {3.4, 12.4}, {1.5, 12.4}, {.9, 10}}, .5),
                {.base = .3, .width = .85});
    });
  });
  pen.plate(polygon(symmetric({{2.6, -12.2}, {5, -9.6}, {5, -2.6}, {2.6, -.2}, {0, -.2}}), .7),
            {.base = .24, .width = 1});
  double slit = 1.4 + look.level * .07 + .7 * look.recoil;
  pen.outlined(line({{0, -8}, {0, 10.6}}), slit, white, .65);
  if (look.level >= 7) pen.dot(0, -7, 1.3 + .1 * look.level, white);
  if (look.level == 8) {
    pen.plate(polygon(symmetric({{3.6, 5.2}, {4.6, 6.2}, {3.6, 7.6}, {0, 7.6}}), .5),
              {.base = .7, .width = .6});
  }
}

// An open rack, the rockets' noses stick out. At the shot one is gone and slides in again.
void drawRockets(Pen& pen, const WeaponLook& look) {
  // One entry per level from 1 to 8; the level is not checked before it is used as an index, here
  // and in the tables further down.
  constexpr int counts[] = {2, 2, 3, 3, 4, 4, 5, 5};
  int count = counts[look.level - 1];
  // Here thick is half a rocket's width. Two rockets have 2.45 and a step of 6.6, which makes the
  // rack 6.9 to each side; five have 1.6 and a step of 4.05, which makes it 10.425.
  double thick = count == 2 ? 2.45 : count == 3 ? 2.2 : count == 4 ? 1.85 : 1.6;
  double step = thick * 2 + (count == 2 ? 1.7 : .85), half = step * count / 2 + .3;
  pen.mirrored([&](int) {
    part(pen, look, 2, {half - 1, -2}, [&] {
      // Five rockets would push the side plate out to 13.125, so it is held at 12.4.
      double x = half - 1.2, wide = std::min(12.4, half + 2.7);
      pen.plate(polygon({{x, -9}, {wide, -6.6}, {wide, 3.2}, {wide - 1.6, 7}, {x, 7}}, .7),
                {.base = .5, .width = .8});
    });
    part(pen, look, 6, {3, -10}, [&] {
      pen.plate(polygon({{3, -12.4}, {8.4, -12.4}, {9.6, -9}, {3, -9}}, .5), {.base = .7, .width = .6});
    });
  });
  pen.plate(polygon(symmetric({{half - 2, -11.6}, {half, -9.6}, {half, 4.4}, {half - 1.6, 6}, {0, 6}}), .6),
            {.base = .18, .width = 1.05});
  for (int i = 0; i < count; ++i) {
    // The 2.0 matters: in whole numbers an even count would sit off centre. Four rockets stand at
    // -1.5, -.5, .5 and 1.5 steps.
    double x = (i - (count - 1) / 2.0) * step;
    double tip = std::abs(x) < half / 2 ? 12.3 : 10.6;
    // The full recoil draws one nose back from 12.3 to 2.3, and at .45 it has returned to 7.8. For
    // an even count the rocket just right of the middle is chosen.
    if (i == count / 2) tip -= 10 * look.recoil;
    pen.plate(polygon({{x - thick, -6.4},
                       {x + thick, -6.4},
                       {x + thick, tip - 4.6},
                       {x + thick * .6, tip - 1.5},
                       {x, tip},
                       {x - thick * .6, tip - 1.5},
                       {x - thick, tip - 4.6}},
                      .7),
              {.base = .5, .width = .7, .outline = .8});
    pen.fill(box(x - thick + .3, tip - 6.6, 2 * thick - .6, 1.3), gray(.06));
  }
  // A light that walks along the head of the rack.
  double length = 2 * half - 5;
  slot(pen, 0, -9.9, length, 1.7, .5);
  // The cosine takes the light from the left end to the right at half a loop and back. The 1.2 and
  // 2.4 allow for its own width, so it does not leave the strip.
  slot(pen, -length / 2 + 1.2 + (length - 2.4) * (.5 - .5 * std::cos(look.phase * 2 * pi)), -9.9, 2.4, 1.7,
       1);
}

// A coil ring with clamps round a core; it has no front and turns by one clamp in a loop.
void drawSlowRing(Pen& pen, const WeaponLook& look) {
  constexpr double ring = 8.9;
  constexpr int clamps[] = {3, 3, 4, 4, 5, 6, 6, 8};
  int count = clamps[look.level - 1];
  pen.turn(pi / 2 + look.phase * 2 * pi / count);
  pen.stroke(circle(0, 0, ring), 5.6, gray(0, .88));
  pen.stroke(circle(0, 0, ring), 3.9, white);
  pen.stroke(circle(0, 0, ring), 2.3, gray(.2));
  if (look.level >= 2) {
    // Spikes grow both ways with the level: from 7.9 to 11.56 at level 2, from 6.4 to 12.64 at
    // level 8. They stand half a place off the clamps, in the gaps.
    double tip = 11.2 + look.level * .18, foot = 8.4 - look.level * .25, half = .9 + look.level * .13;
    pen.around(
        count,
        [&](int) {
          pen.plate(polygon({{foot, -half}, {tip, 0}, {foot, half}}, .3), {.base = .85, .width = .5});
        },
        pi / count);
  }
  pen.around(count, [&](int) { pen.outlined(line({{3, 0}, {7, 0}}), 1.3, gray(.6), .7); });
  // Just level 8 has more than six clamps. At their inner edge, 5.9 out, eight of them have about
  // 4.9 of room each, so they are made lower to keep clear gaps.
  double clampHeight = count > 6 ? 3.2 : 4.4;
  pen.around(count, [&](int) {
    pen.plate(box(ring - 3 - .5 * look.recoil, -clampHeight / 2, 6, clampHeight, 1.1),
              {.base = .9, .width = .5, .outline = .8});
  });
  core(pen, 0, 0, 2.9 + look.level * .1 + .25 * wave(look.phase) + .6 * look.recoil);
}

// A round magazine that turns by one chamber in a loop, a bundle of barrels in clamps.
void drawGatling(Pen& pen, const WeaponLook& look) {
  constexpr int counts[] = {2, 2, 3, 3, 3, 4, 4, 4};
  int count = counts[look.level - 1];
  // Here half is the reach of the clamps: the centre of the outer barrel, its half width and .9 to
  // spare. That makes 4.5, 5.9 and 7.725 for two, three and four barrels.
  double thick = count == 2 ? 1.5 : 1.35, step = count == 2 ? 4.2 : 3.65,
         half = step * (count - 1) / 2 + thick + .9;
  pen.mirrored([&](int) {
    part(pen, look, 2, {5, -5}, [&] {
      pen.plate(polygon({{5.2, -9.6}, {10.8, -8.4}, {11.8, -3}, {8.6, .6}, {5, -1}}, .9),
                {.base = .2, .width = .9});
      if (look.level >= 4) slot(pen, 8.6, -6.8, 2.2, 3.4);
    });
    part(pen, look, 7, {8, 3}, [&] {
      pen.plate(polygon({{7.4, .8}, {11.6, 1.6}, {10.8, 8.4}, {7.8, 9.6}}, .6), {.base = .6, .width = .65});
    });
  });
  for (int i = 0; i < count; ++i) {
    double x = (i - (count - 1) / 2.0) * step;
    // Barrels near the middle are longer. Odd ones jump back three times as far as even ones, so
    // the bundle does not move as a block.
    double tip = (std::abs(x) < 3 ? 12.3 : 11) - (i % 2 ? 1.8 : .6) * look.recoil;
    pen.plate(box(x - thick, -2, 2 * thick, tip + 2, .6), {.base = .55, .width = .62, .outline = .8});
    pen.fill(box(x - thick + .5, tip - 1.1, 2 * thick - 1, .6), gray(0, .8));
  }
  int clamps = look.level < 3 ? 1 : 2;
  for (int i = 0; i < clamps; ++i) {
    double top = clamps == 1 ? 6.4 : 3.2 + i * 3.9;
    pen.plate(box(-half, top, 2 * half, clamps == 1 ? 2.2 : 1.9, .8), {.base = .18, .width = .7});
  }
  pen.plate(circle(0, -5.2, 6.9), {.base = .22, .width = 1.15});
  pen.apart([&] {
    // A sixth of a circle per loop brings each chamber to the place of the next. The shot adds
    // half a chamber at full recoil.
    pen.move(0, -5.2).turn(pi / 6 + look.phase * pi / 3 + look.recoil * pi / 6);
    pen.around(6, [&](int) { pen.dot(3.9, 0, 1.25, white); });
  });
  pen.dot(0, -5.2, 1.4, gray(look.level >= 5 ? 1 : .6));
}

// A horn from its root at (x, y) out to the tip and back along the inner side. The points bend and
// inner steer the curves and are not passed through. The values are captured as copies, because
// the shape is run after this function has returned.
Shape horn(double x, double y, Point bend, Point tip, Point inner) {
  return [=](cairo_t* cairo) {
    cairo_move_to(cairo, x, y);
    cairo_curve_to(cairo, bend.x, y - 1, bend.x + 2.2, bend.y + 3, tip.x, tip.y);
    cairo_curve_to(cairo, inner.x + 2.2, inner.y + 2, inner.x + 1, inner.y - 3, x - 1, y + 4.6);
    cairo_close_path(cairo);
  };
}

// Curved horns; the arc jumps from tip to tip.
void drawLightning(Pen& pen, const WeaponLook& look) {
  pen.mirrored([&](int) {
    part(pen, look, 5, {3, -10}, [&] {
      pen.plate(polygon({{2.4, -12.4}, {8.2, -12.2}, {10.8, -7.6}, {5, -8}}, .6), {.base = .6, .width = .65});
    });
    part(pen, look, 3, {4, -7}, [&] {
      pen.plate(horn(4, -9, {12.3, -3}, {9.6, 7.6}, {7, -1}), {.base = .24, .width = .85});
    });
    // Up to level 2 the horn bows far out, to 10.9 and 11.2. From level 3 a second horn grows
    // outside it, so it draws in to 9.4.
    double bend = look.level < 3 ? 10.6 + look.level * .3 : 9.4;
    pen.plate(horn(3.4, -5.5, {bend, 1.5}, {2.2 + .6 * look.recoil, 12.2}, {4.6, 3}),
              {.base = .34, .width = .95});
  });
  if (look.level >= 7) {
    pen.plate(polygon(symmetric({{1.5, -1}, {1.3, 6.6}, {0, look.level == 8 ? 10.6 : 8.6}}), .3),
              {.base = .8, .width = .5});
  }
  pen.plate(circle(0, -5.4, 6.3), {.base = .22, .width = 1.1});
  pen.stroke(circle(0, -5.4, 3.9), .9, gray(.5));
  pen.apart([&] {
    pen.move(0, -5.4).turn(look.phase * 2 * pi / 3);
    pen.around(3, [&](int) { pen.stroke(arc(3.9, 0, .9), 1, white); });
  });
  pen.dot(0, -5.4, 2.2 + look.level * .08 + .5 * look.recoil, white);
  pen.dot(0, 1.6, 1.9, gray(0, .8));
  pen.dot(0, 1.6, 1.3, white);
  // A small spark wanders down between the horns.
  double y = 4 + 6 * look.phase;
  Points spark = {{-2.2, y}, {-.6, y + .8}, {.5, y - .7}, {2.2, y + .2}};
  // At the shot the wandering spark gives way to a fixed arc between the horn tips, which have
  // moved apart to 2.8 at full recoil.
  if (look.recoil > 0) spark = {{-2, 10.8}, {-.8, 9.4}, {.5, 11.4}, {2, 10.2}};
  pen.stroke(line(spark), .7 + .5 * look.recoil, white);
}

// Wedge plates round a hub that open like a flower; it has no front.
void drawShockRing(Pen& pen, const WeaponLook& look) {
  constexpr int counts[] = {4, 4, 5, 5, 6, 6, 8, 8};
  int count = counts[look.level - 1];
  // An angle, not a length. Plates would touch at pi / count; 2.2 / count leaves about three
  // tenths of the circle open.
  double half = 2.2 / count, inner = 5, outer = 11.3 + (look.level % 2 ? 0 : .5);
  double open = .35 * (1 + wave(look.phase)) / 2 + .7 * look.recoil;
  pen.around(
      count,
      [&](int) {
        pen.move(open, 0);
        Point a = polar(inner, half * .8), b = polar(outer, half);
        pen.plate(polygon({{a.x, -a.y}, {b.x, -b.y}, {outer + .4, 0}, {b.x, b.y}, a}, .5),
                  {.base = .26, .width = .9});
        pen.stroke(arc(8.4, -half * .5, half * .5), 1.7, white);
        if (look.level >= 4) pen.stroke(arc(6.1, -half * .35, half * .35), .8, gray(.8));
      },
      count == 4 ? pi / 4 : 0);
  if (look.level >= 2) {
    // Half a place further round than the plates, so the dots fall into the gaps. The extra pi / 4
    // for four plates must match the start angle used above.
    pen.around(
        count, [&](int) { pen.dot(11.2, 0, .55 + look.level * .07, white); },
        (count == 4 ? pi / 4 : 0) + pi / count);
  }
  pen.plate(regular(8, 5.2, pi / 8, .5), {.base = .24, .width = .9});
  pen.dot(0, 0, 2 + look.level * .12 + .3 * wave(look.phase) + .5 * look.recoil, white);
}

// The order is the type number less one. The slow ring has to stay fourth, because lookOfFrame
// treats type 4 differently.
constexpr void (*drawers[])(Pen&, const WeaponLook&) = {
    drawPlasma, drawLaser, drawRockets, drawSlowRing, drawGatling, drawLightning, drawShockRing};

// Frames 1 to 7 idle (of the slow ring 1 to 6), 8 and 9 are the shot.
WeaponLook lookOfFrame(int type, int frame) {
  // Nine frames per level: frame 9 is still level 1, frame 10 is level 2. A sheet of 9 by 9 has
  // one row more than there are levels, so frames 73 to 81 repeat level 8.
  WeaponLook look{.level = std::min(8, (frame - 1) / 9 + 1)};
  int step = (frame - 1) % 9;
  int idleFrames = type == 4 ? 6 : 7;
  // The phase stops short of 1, which would show the start twice. With six idle frames the seventh
  // comes back to phase 0, so it equals the first.
  if (step < 7) look.phase = double(step % idleFrames) / idleFrames;
  if (step == 7) look.recoil = 1;
  if (step == 8) look.recoil = .45;
  return look;
}

const Chapter weapons([](Gallery& gallery) {
  for (int type = 1; type <= 7; ++type) {
    // Each sheet has a row per level and a column per frame. The frame number goes on unchanged,
    // and lookOfFrame counts it from 1.
    gallery.sheet("images/weapons" + std::to_string(type) + ".png", 26, 26, 9, 9,
                  [type](Pen& pen, int frame) { drawWeapon(pen, type, lookOfFrame(type, frame)); });
  }
});

}  // namespace

// Draws one weapon round the origin, clipped to its 26 by 26 cell so that nothing spills into a
// neighbour, and puts the pen back afterwards. The type must be 1 to 7 and the level 1 to 8, since
// both are used as table indexes without a check.
void drawWeapon(Pen& pen, int type, const WeaponLook& look) {
  pen.apart([&] {
    pen.inside(box(-outermost - .6, -outermost - .6, 2 * outermost + 1.2, 2 * outermost + 1.2),
               [&] { drawers[type - 1](pen, look); });
  });
}

}  // namespace art
