// What flies: plasma balls, rockets, laser beams and lightning. All of it faces right.
#include "art/battle/shots.h"

#include <cmath>

#include "art/kit/gallery.h"

namespace art {
namespace {

// The beam's brightness across, from the middle (0) to the edge (1).
double beamProfile(double distance) {
  // A narrow bell for the core and a wider one for the soft light. The factor (1 - distance)
  // brings the wide one to 0 at the edge, so the beam ends without a visible border.
  return .6 * std::exp(-std::pow(distance * 4.4, 2)) +
         .3 * std::exp(-std::pow(distance * 2, 2)) * (1 - distance);
}

struct Beam {
  int level;
  double phase;
  bool isOnWhite;  // laid over a white ground instead of added to a dark one
};

// The beam is as long as its picture is wide, and drawBeam moves the pen back by half of that so
// that x counts from the picture's left edge.
constexpr double beamLength = 512, muzzle = 8;

// Thins out far away, begins softly at the weapon.
Paint along(Color color) {
  return Paint({muzzle, 0}, {beamLength, 0},
               {{0, faded(color, 0)}, {.012, color}, {.4, faded(color, .85)}, {1, faded(color, .3)}});
}

void drawBeam(Pen& pen, const Beam& beam) {
  Color color = mix(palette::weapon[2], rgb(255, 60, 200), (beam.level - 1) / 14.0);
  // The picture is 16 units high, so the half height is held at 7.9. Level 7 reaches that, and
  // level 8 would otherwise be 8.2.
  double core = .8 + .14 * beam.level + .2 * wave(beam.phase), reach = std::min(7.9, 5.8 + beam.level * .3);
  auto strip = [](double half) { return box(muzzle, -half, beamLength - muzzle, half * 2); };
  pen.move(-beamLength / 2, 0);
  pen.apart([&] {
    pen.additive();
    constexpr int steps = 24;
    double before = 0;
    // The strips lie on one another from wide to narrow and their light adds up. Each therefore
    // brings only what its profile exceeds the wider one by, and the sum at any height follows
    // beamProfile.
    for (int i = steps; i > 0; --i) {
      double light = beamProfile(double(i) / steps);
      pen.fill(strip(reach * i / steps), along(faded(color, std::max(0.0, light - before))));
      before = light;
    }
    if (beam.level >= 3) {  // pulses that run away from the weapon
      // Pulses stand 64 units apart and move by 64 over one phase, so the last frame leads back
      // into the first. Their strength starts at 0 at the muzzle and is full after 64 units, so a
      // new one doesn't pop up.
      for (double x = muzzle + 64 * beam.phase; x < beamLength; x += 64) {
        pen.apart([&] {
          pen.move(x, 0).scale(9, 1);
          pen.glow(0, 0, reach * .6, color,
                   .6 * std::min(1.0, (x - muzzle) / 64) * (1 - x / beamLength * .6));
        });
      }
    }
  });
  if (beam.level >= 5) {  // strands wind round the core
    for (int strand = 0; strand < (beam.level >= 7 ? 2 : 1); ++strand) {
      Points points;
      for (double x = muzzle; x <= beamLength; x += 2) {
        // Over the first 20 units the strand swings out from the axis, so it starts at the
        // muzzle's middle. A second strand runs half a turn behind, and phase 1 moves both by one
        // whole wave of 32.
        double fade = std::min(1.0, (x - muzzle) / 20);
        points.push_back(
            {x, (1.1 + beam.level * .17) * fade * std::sin((x / 32 - beam.phase + strand * .5) * 2 * pi)});
      }
      pen.stroke(line(points), .55, along(faded(hot(color, beam.isOnWhite ? 0 : .35), .8)));
    }
  }
  pen.fill(strip(core / 2 + .35), along(faded(color, .8)));
  // On white a lighter core would vanish, so it is darkened there instead.
  pen.fill(strip(core / 2), along(beam.isOnWhite ? shaded(color, .85) : hot(color, .9)));
}

// Frame 1 is level 1, then four frames for each level.
void drawBeamFrame(Pen& pen, int frame, bool isOnWhite) {
  // The sheet has 32 rows but 29 are drawn: frame 7 is level (7 - 2) / 4 + 2 = 3 at phase .25, and
  // frame 29 is level 8 at phase .75.
  if (frame > 29) return;
  int level = frame == 1 ? 1 : (frame - 2) / 4 + 2;
  drawBeam(pen, {level, frame == 1 ? 0 : (frame - 2) % 4 / 4.0, isOnWhite});
}

void drawBullets(Pen& pen, int frame) {
  // Eight levels of eight phases for the balls. Then each rocket family has eight levels of four
  // steps: frame 102 gives 37 % 32 = 5, so level 2, step 1. Frames past 128 stay empty.
  if (frame <= 64) {
    drawPlasmaBall(pen, (frame - 1) / 8 + 1, (frame - 1) % 8 / 8.0);
  } else if (frame <= 128) {  // two families that look the same
    drawRocket(pen, (frame - 65) % 32 / 4 + 1, (frame - 65) % 4);
  }
}

// The tip of a bolt, then a strip one unit wide that the game stretches: a bright core in soft light.
void drawLightningPieces(Pen& pen) {
  constexpr double half = 19, tipWidth = 21;
  pen.move(-11, 0);
  auto piece = [&](double left, double right, bool isPointed) {
    constexpr int steps = 30;
    double before = 0;
    for (int i = steps; i > 0; --i) {
      double share = double(i) / steps, height = half * share;
      // As in drawBeam, each layer adds the difference to the wider one. The extra 1 below .28
      // makes the core solid, and the clamp holds that layer to full strength.
      double light = .5 * std::pow(1 - share, 2) + (share < .28 ? 1 : 0);
      Shape shape = isPointed ? polygon({{left, 0},
                                         {(left + right) / 2, -height * .8},
                                         {right, -height},
                                         {right, height},
                                         {(left + right) / 2, height * .8}})
                              : box(left, -height, right - left, height * 2);
      pen.apart([&] {
        pen.additive();
        pen.fill(shape, gray(1, std::clamp(light - before, 0.0, 1.0)));
      });
      before = light;
    }
  };
  pen.inside(box(0, -half, tipWidth, half * 2), [&] { piece(0, tipWidth, true); });
  // Uses the same heights and light as the tip has at its right end, so the stretched strip joins
  // it without a step.
  piece(tipWidth, tipWidth + 1, false);
}

const Chapter shots([](Gallery& gallery) {
  gallery.sheet("images/smallbullets.png", 16, 16, 16, 16, drawBullets);
  gallery.sheet("images/laserrays.png", 512, 16, 1, 32,
                [](Pen& pen, int frame) { drawBeamFrame(pen, frame, false); });
  gallery.sheet("images/laserrays2.png", 512, 16, 1, 32,
                [](Pen& pen, int frame) { drawBeamFrame(pen, frame, true); });
  gallery.image("images/ordvane/lightningsheet.png", 22, 38, drawLightningPieces);
});

}  // namespace

void drawPlasmaBall(Pen& pen, int level, double phase) {
  Color color = mix(palette::weapon[1], rgb(40, 255, 170), (level - 1) / 9.0);
  pen.scale(.84 + .04 * level + .03 * wave(phase));
  // The tail's wave runs a quarter of a cycle apart from that of the size, and its length varies
  // between 6.8 and 7.6 for a wave of 1 and -1.
  double tail = 7.6 - .8 * (1 + wave(phase + .25)) / 2;
  pen.apart([&] {
    pen.additive();
    pen.fill(
        [tail](cairo_t* cairo) {
          cairo_move_to(cairo, -tail, 0);
          cairo_curve_to(cairo, -2, -1.1, 0, -3.1, 2.9, -3);
          cairo_arc(cairo, 2.9, 0, 3, -pi / 2, pi / 2);
          cairo_curve_to(cairo, 0, 3.1, -2, 1.1, -tail, 0);
        },
        Paint({-tail, 0}, {4, 0}, {{0, faded(color, 0)}, {.6, faded(color, .38)}, {1, faded(color, .9)}}));
    pen.glow(2.6, 0, 5.2, color, .7);
  });
  if (level >= 4) {  // sparks that orbit the ball
    // Integer halves: one spark at level 4, two at 6, three at 8, spread evenly round the ball.
    // Below level 4 the divisor could be 0, so the condition above must stay.
    for (int i = 0; i < level / 2 - 1; ++i) {
      Point at = polar(3.9, (phase + i / (level / 2 - 1.0)) * 2 * pi);
      pen.dot(2.4 + at.x * .75, at.y, .55, hot(color, .6));
    }
  }
  pen.dot(2.8, 0, 1.9, hot(color, .85));
}

void drawRocket(Pen& pen, int level, int step) {
  // `step` indexes this table directly and must be 0 to 3; drawBullets ensures that with its % 4.
  constexpr double flicker[] = {0, .9, .3, 1.3};
  double girth = 1.55 + level * .06, back = -4.4 - level * .08;
  pen.glow(-6, 0, 3.4 + flicker[step] * .4, white, .9);
  pen.fill(polygon({{back + .6, -girth * .8}, {-6.4 - flicker[step], 0}, {back + .6, girth * .8}}, .3),
           white);
  PlateStyle fin{.base = .5, .width = .5, .outline = .6};
  for (int side : {1, -1}) {
    pen.plate(polygon({{-1.6, side * 1.0}, {back, side * (3.2 + level * .1)}, {back - .4, side * 1.0}}, .3),
              fin);
    if (level >= 4)
      pen.plate(polygon({{3.4, side * .8}, {.6, side * (2.4 + level * .1)}, {.4, side * .8}}, .2), fin);
  }
  double nose = 6.2 + level * .12;
  pen.plate(polygon({{back, -girth},
                     {2.6, -girth},
                     {5.2, -girth * .6},
                     {nose, 0},
                     {5.2, girth * .6},
                     {2.6, girth},
                     {back, girth}},
                    .6),
            {.base = .55, .width = .7, .outline = .7});
  // One ring at levels 1 to 3, two at 4 to 6, three at 7 and 8.
  for (int ring = 0; ring < (level + 2) / 3; ++ring)
    pen.fill(box(1.2 - ring * 2, -girth + .3, .9, 2 * girth - .6), gray(.08));
}

}  // namespace art
