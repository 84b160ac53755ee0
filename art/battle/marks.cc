// Rings, markers and craters: what the battle lays on the field round weapons and enemies.

#include "art/kit/gallery.h"

namespace art {
namespace {

// Draws range circles, shock waves, a platform, craters, stains, target markers and screen glows,
// and registers them under their image names in the Chapter at the end. The shapes are laid out
// round (0, 0), and their radii stay a little below half the picture's side, so that edges and
// glows have room. Parts that repeat round the middle are drawn once along the x axis and turned
// by around. Irregular shapes take their numbers from a Chance seeded with a constant or with the
// frame number.
const Color faintBlue = rgb(120, 150, 255);

// A circle whose edge touches the frame: the game scales it to a weapon's range. Seen on black and on white.
void drawRange(Pen& pen, Color color) {
  constexpr double radius = 127;
  pen.dot(0, 0, radius,
          Paint({0, 0}, radius * .3, radius,
                {{0, faded(color, .05)}, {.7, faded(color, .1)}, {1, faded(color, .3)}}));
  // Kept inside the circle, a stroke on its edge shows only its inner half, so widths 9 and 4.4
  // come out as 4.5 and 2.2 and nothing passes the radius.
  pen.inside(circle(0, 0, radius), [&] {
    pen.stroke(circle(0, 0, radius), 9, faded(color, .18));
    pen.stroke(circle(0, 0, radius), 4.4, color);
  });
  pen.around(24, [&](int i) {
    // Every sixth tick is longer, which gives four long ones: they run from 115 to 123, the others
    // from 120 to 123.
    pen.stroke(line({{radius - (i % 6 ? 7 : 12), 0}, {radius - 4, 0}}), 1.2, faded(color, .8));
  });
}

// A ring that grows from a weapon to its range, a little light behind its front.
void drawPulse(Pen& pen, double radius, double width) {
  pen.inside(circle(0, 0, radius), [&] {
    pen.apart([&] {
      pen.additive();
      pen.dot(0, 0, radius, Paint({0, 0}, radius * .45, radius, {{0, gray(1, 0)}, {1, gray(1, .3)}}));
    });
    // The line is set back by 1.4 times its width, so its bright core stays within the radius: for
    // 31.7 and .8 it lies at 30.58.
    pen.neon(circle(0, 0, radius - width * 1.4), white, {.width = width, .heat = 0});
  });
}

// The shock ring carries splinters and a second front.
void drawShockwave(Pen& pen) {
  constexpr double radius = 63.5;
  drawPulse(pen, radius, 1.7);
  pen.neon(arcs(radius - 9, 8, .5), white, {.width = 1, .strength = .7, .heat = 0});
  pen.around(16, [&](int i) {
    // The splinters point inwards from a base at 59.5, with tips at 54.5 and 49.5 by turns.
    pen.fill(polygon({{radius - 4, -1.6}, {radius - (i % 2 ? 14 : 9), 0}, {radius - 4, 1.6}}), gray(1, .75));
  });
}

// A ring drawn large and shown small: as wide as the art can be without being cut.
void drawAnnouncement(Pen& pen) {
  // In a picture of 256 units this leaves 17 beyond the front for the halo.
  constexpr double front = 111;
  pen.dot(
      0, 0, front,
      Paint({0, 0}, 0, front,
            {{0, gray(1, 0)}, {.72, gray(1, 0)}, {.9, gray(1, .16)}, {.975, gray(1, .5)}, {1, gray(1, .7)}}));
  pen.stroke(circle(0, 0, front), 1.6, white);
  pen.halo(circle(0, 0, front), 1.6, white, .8);
}

// Runs over the whole field when the reactor bursts: a sharp front, pressed air behind it.
void drawPressureWave(Pen& pen) {
  constexpr double front = 124;
  // The light rises towards the rim and is full white only at the front itself; the middle stays
  // clear.
  pen.dot(0, 0, front,
          Paint({0, 0}, 0, front,
                {{0, gray(1, 0)}, {.5, gray(1, .05)}, {.8, gray(1, .3)}, {.94, gray(1, .75)}, {1, white}}));
  pen.inside(circle(0, 0, front), [&] { pen.stroke(arcs(front - 17, 9, .32), 1.6, gray(1, .5)); });
  pen.halo(circle(0, 0, front), 1.2, white, 1);
}

void drawPlatform(Pen& pen) {
  constexpr double radius = 17.2;
  pen.apart([&] {
    // The shadow is shifted to the lower right and drawn first, so the plate leaves only a narrow
    // edge of it in sight.
    pen.move(.6, 1.2);
    pen.fill(regular(6, radius, 0, 2.2), gray(0, .35));
  });
  Shape hexagon = regular(6, radius, 0, 2.2);
  pen.fill(hexagon, gray(.55));
  pen.innerStroke(hexagon, 1.1, white);
  Shape inner = regular(6, radius - 3.7, 0, 1.4);
  pen.fill(inner, vertical(-14, 14, gray(.24), gray(.40)));
  pen.stroke(inner, .5, gray(.2));
  // The bolts sit at 14.6, on the rim between the inner plate's 13.5 and the outer 17.2.
  pen.around(6, [&](int) { pen.dot(radius - 2.6, 0, .75, gray(.2)); });
}

void drawWeaponCrater(Pen& pen) {
  Chance chance(4);
  pen.cloud(0, 0, 15.5, black, 1);
  for (int i = 0; i < 22; ++i) {
    double angle = chance.between(0, 2 * pi), far = chance.between(9, 14), half = chance.between(.1, .22);
    // Each ray is a triangle with its wide base at distance 5 and its tip at 9 to 14. The fill is
    // faint, so the ground gets darker where rays overlap near the middle.
    pen.fill(polygon({polar(5, angle - half * 3), polar(far, angle), polar(5, angle + half * 3)}, 1),
             gray(0, .2));
  }
  for (int i = 0; i < 9; ++i) {
    Point chip = polar(chance.between(7, 13), chance.between(0, 2 * pi));
    pen.dot(chip.x, chip.y, chance.between(.4, 1), gray(0, .7));
  }
  pen.dot(0, 0, 5.5, Paint({0, 0}, 0, 5.5, {{0, gray(0, .8)}, {1, gray(0, 0)}}));
}

void drawBombCrater(Pen& pen) {
  // The crater is laid out for 32 units, and this scale fills the picture of 128. What follows is
  // in small units too: the ring of 6.8 comes out at 27.2.
  pen.scale(4);
  drawWeaponCrater(pen);
  pen.stroke(circle(0, 0, 6.8), .4, gray(0, .5));
}

// 64 different stains: a blot, drops that flew off, a few streaks.
void drawSplash(Pen& pen, int frame) {
  // The frame number is the seed, so each tile of the sheet gets its own stain. Adding or moving a
  // call on chance changes all that is drawn after it.
  Chance chance(frame * 13);
  double blot = chance.between(6, 11);
  int lobes = 7 + chance.below(6);
  Points edge;
  for (int i = 0; i < lobes * 2; ++i) {
    // Points alternate between far and near, two for each lobe, and i * pi / lobes takes them once
    // round the circle. The longest lobe is 11 * 1.9 = 20.9, within the tile's 32.
    edge.push_back(polar(blot * (i % 2 ? chance.between(.55, .85) : chance.between(1, 1.9)), i * pi / lobes));
  }
  pen.fill(polygon(edge, 5), white);
  for (int i = 0; i < 20; ++i) {
    double angle = chance.between(0, 2 * pi), distance = chance.between(blot * 1.2, 29);
    // Drops shrink with distance: at 29 the factor is 1 - 29 / 46, about .37, so even the largest
    // is under 1 and stays inside the tile.
    double size = chance.between(.6, 2.6) * (1 - distance / 46);
    Point at = polar(distance, angle);
    pen.dot(at.x, at.y, size, white);
    // Every third drop drags a tail, four times its size, back towards the middle.
    if (i % 3 == 0) {
      Point back = polar(distance - size * 4, angle);
      pen.stroke(line({back, at}), size, gray(1, .8));
    }
  }
}

// Four brackets round a target; the second picture turns round the first.
void drawSelector(Pen& pen, double radius, bool isTurning) {
  if (isTurning) {
    // Starting at minus half the arc's width centres the brackets on the axes. The wedges below
    // are turned by pi / 4 to stand between them and point inwards.
    pen.neon(arcs(radius, 4, .7, -.35), white, {.width = 1.1, .strength = .8, .heat = 0});
    pen.around(
        4,
        [&](int) {
          pen.fill(polygon({{radius - 3.4, 0}, {radius - .8, -1.6}, {radius - .8, 1.6}}), white);
        },
        pi / 4);
  } else {
    pen.neon(circle(0, 0, radius), white, {.width = .7, .strength = .7, .heat = 0});
  }
}

// The outer one is shown much larger than it is drawn, the inner one smaller: both end with lines of a unit.
void drawOuterMarker(Pen& pen) {
  constexpr double radius = 60;
  pen.stroke(circle(0, 0, radius), .4, gray(1, .9));
  pen.neon(arcs(radius, 4, .5, -.25), white, {.width = 1, .strength = .9, .heat = 0});
  pen.around(60, [&](int i) {
    // Every fifteenth tick is left out to make room for the four wedges drawn below. Of the rest,
    // every fifth is longer, 2.8 against 1.4 from the edge.
    if (i % 15)
      pen.stroke(line({{radius - (i % 5 ? 1.4 : 2.8), 0}, {radius - .6, 0}}), .4, gray(1, .7), false);
  });
  pen.around(4, [&](int) {
    pen.fill(polygon({{radius - 7, 0}, {radius - 2, -2}, {radius - 2, 2}}, .3), white);
  });
}

void drawInnerMarker(Pen& pen) {
  constexpr double radius = 46;
  // An arc of 1.1 that starts at .235 has its middle at pi / 4, so the gaps fall on the axes,
  // where the four lines pass through.
  pen.neon(arcs(radius, 4, 1.1, .235), white, {.width = 2.6, .heat = 0});
  pen.around(4, [&](int) { pen.stroke(line({{radius - 15, 0}, {radius + 9, 0}}), 2.4, white); });
  pen.neon(circle(0, 0, 17), white, {.width = 1.8, .strength = .7, .heat = 0});
  pen.dot(0, 0, 4, white);
}

// The sweep over the whole field while a special weapon looks for its target: a sight with its lines.
void drawTargetSweep(Pen& pen) {
  Color color = rgb(255, 70, 110);
  // The gradient ends at 430, just short of the corners at about 436, so the colour is at its
  // strongest there.
  pen.fill(box(-245.5, -360, 491, 720),
           Paint({0, 0}, 90, 430, {{0, faded(color, 0)}, {.5, faded(color, .16)}, {1, faded(color, .75)}}));
  for (double y = -360; y < 360; y += 6) pen.fill(box(-245.5, y, 491, 1), faded(color, .10));
  for (double radius : {70.0, 130.0, 200.0}) pen.stroke(circle(0, 0, radius), 1, faded(color, .4));
  pen.stroke(arcs(130, 4, .5, -.25), 3, faded(color, .8));
  pen.around(4, [&](int) { pen.stroke(line({{84, 0}, {360, 0}}), 1, faded(color, .5)); });
}

// Light that comes in from the edges of the screen; the middle stays empty.
void drawScreenGlow(Pen& pen, double width, double height, double depth) {
  constexpr int steps = 64;
  // Light adds up over 64 nested frames. A point near the edge lies in nearly all of them and gets
  // about .85; halfway into the depth only the later, weaker ones cover it, which leaves about .1.
  // The hole's corners get rounder as it shrinks.
  for (int i = 0; i < steps; ++i) {
    const double share = double(i) / steps, inset = depth * share;
    Shape middle = box(-width / 2 + inset, -height / 2 + inset, width - 2 * inset, height - 2 * inset,
                       1 + depth * 1.6 * share);
    pen.apart([&] {
      pen.additive();
      // With the even-odd rule the area inside both boxes counts as a hole, so only the frame
      // between them is lit.
      cairo_set_fill_rule(pen.cairo(), CAIRO_FILL_RULE_EVEN_ODD);
      pen.fill(both(box(-width / 2, -height / 2, width, height), middle),
               gray(1, 2.6 / steps * (1 - share) * (1 - share)));
    });
  }
}

void drawShieldFlash(Pen& pen) {
  pen.glow(0, 0, 15.5, white, .55);
  // The hexagon and the six short lines inside it take the same turn of pi / 6; change both or
  // they drift apart.
  pen.neon(regular(6, 10, pi / 6, 1), white, {.width = 1, .heat = 0});
  pen.around(
      6,
      [&](int) {
        pen.stroke(line({{6.2, 0}, {8.6, 0}}), .8, white);
      },
      pi / 6);
}

const Chapter marks([](Gallery& gallery) {
  gallery.image("images/rangecircle.png", 256, 256, [](Pen& pen) { drawRange(pen, faintBlue); });
  gallery.image("images/rangecircle_h.png", 256, 256, [](Pen& pen) { drawRange(pen, rgb(255, 140, 90)); });
  gallery.image("images/moneycircle.png", 256, 256, [](Pen& pen) { drawRange(pen, palette::accent[2]); });
  gallery.image("images/weaponcircle.png", 24, 24, [](Pen& pen) {
    pen.dot(0, 0, 11.7, faded(faintBlue, .6));
    pen.innerStroke(circle(0, 0, 11.7), 1, faintBlue);
  });
  gallery.image("images/weaponplatform1.png", 36, 36, drawPlatform);
  gallery.image("images/weaponwave.png", 64, 64, [](Pen& pen) { drawPulse(pen, 31.7, .8); });
  gallery.image("images/ordvane/shockwave.png", 128, 128, drawShockwave);
  gallery.image("images/ringwavenext.png", 256, 256, drawAnnouncement);
  gallery.image("images/reactorRingWave.png", 256, 256, drawPressureWave);

  gallery.image("images/reactorflash.png", 128, 128, [](Pen& pen) {
    pen.glow(0, 0, 63.5, white, .9);
    pen.glow(0, 0, 26, white, .8);
  });
  gallery.image("images/ordvane/gloweffect.png", 32, 32, [](Pen& pen) {
    pen.glow(0, 0, 15.5, white, 1);
    pen.glow(0, 0, 8, white, .8);
  });
  gallery.image("images/ordvane/rocketresimpact.png", 32, 32, drawShieldFlash);
  // The depth is given apart from the size: the picture twice as large has a glow of 56, not 68.
  gallery.image("images/borderflash.png", 160, 240, [](Pen& pen) { drawScreenGlow(pen, 160, 240, 34); });
  gallery.image("images/borderflash2.png", 320, 480, [](Pen& pen) { drawScreenGlow(pen, 320, 480, 56); });
  gallery.image("images/weaponselect/bombglow.png", 256, 256,
                [](Pen& pen) { pen.glow(0, 0, 127, white, 1); });

  gallery.image("images/enemyselector1.png", 32, 32, [](Pen& pen) { drawSelector(pen, 12, false); });
  gallery.image("images/enemyselector2.png", 32, 32, [](Pen& pen) { drawSelector(pen, 12.4, true); });
  gallery.image("images/enemytargetcircle.png", 16, 16, [](Pen& pen) {
    pen.neon(circle(0, 0, 5.4), rgb(255, 80, 100), {.width = .8, .strength = .9, .heat = .4});
    pen.around(4, [&](int) { pen.stroke(line({{4.2, 0}, {7.2, 0}}), .9, rgb(255, 170, 180)); });
  });
  gallery.image("images/weaponselect/SW_marker1.png", 128, 128, drawOuterMarker);
  gallery.image("images/weaponselect/SW_marker2.png", 128, 128, drawInnerMarker);
  gallery.image("images/weaponselect/SW_markerswipe.png", 491, 720, drawTargetSweep);

  gallery.image("images/weaponcrater.png", 32, 32, drawWeaponCrater);
  gallery.image("images/weaponselect/bombcrater.png", 128, 128, drawBombCrater);
  // The sheet calls drawSplash with a frame number for each of its 8 by 8 tiles.
  gallery.sheet("images/quillmere/splashs.png", 64, 64, 8, 8, drawSplash);
});

}  // namespace
}  // namespace art
