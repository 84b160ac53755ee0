// The shapes of the enemies. One silhouette each, three tones, one bright eye.
#include "art/battle/enemies.h"

#include <cmath>

namespace art {
namespace {

// Measures the bare path: cairo's path extents leave out line width and clipping. Both sides of
// the box must pass 4.4, so a circle of radius 2.3 (4.6 across) is broad and one of 1.95 (3.9) is
// not. The shape stays behind as the current path, so whatever draws next has to begin a path of
// its own.
bool isBroad(Pen& pen, const Shape& shape) {
  double left, top, right, bottom;
  cairo_new_path(pen.cairo());
  shape(pen.cairo());
  cairo_path_extents(pen.cairo(), &left, &top, &right, &bottom);
  return std::min(right - left, bottom - top) > 4.4;
}

// Rules dark lines across the shape, which inside clips. The ends of a line lie 8 * slope above
// and below its middle, so at slope .8 the middles must run past -14.4 and 14.4 to fill the
// corners of a 16 unit square; that is why y goes so far beyond the shape.
void drawBands(Pen& pen, const Shape& shape, double slope) {
  pen.inside(shape, [&] {
    for (double y = -16.6; y < 16; y += 2.7)
      pen.stroke(line({{-8, y - 8 * slope}, {8, y + 8 * slope}}), 1.05, gray(0, .72));
  });
}

// Draws one plate of a body in the family's finish; base is its tone before family.body is added.
// First the finish adjusts the style, then the plate is drawn, and only broad shapes get the finer
// markings on top, since small ones would be filled up by them.
void hull(Pen& pen, const Walk& walk, const Shape& shape, double base, double width = .85) {
  Finish finish = walk.family.finish;
  PlateStyle style{.base = std::clamp(base + walk.family.body, .05, .95), .width = width, .outline = .7};
  // hollow and torch replace the tone after the clamp, so the base a caller passes has no effect
  // for them; hollow's .02 even lies below the clamp's floor. solid instead lifts it, say from .2
  // to .62, and caps it again at .95.
  if (finish == Finish::hollow) style.base = .02, style.width *= 1.1, style.shade = .02, style.light = .7;
  if (finish == Finish::solid) style.base = std::min(.95, style.base + .42), style.width *= .7;
  if (finish == Finish::torch) style.base = .42, style.shade = .4, style.light = .6;
  pen.plate(shape, style);
  // Rests on the order of the enum: a finish declared before doubled ends here, while one declared
  // after it gets at least the white rim on broad shapes.
  if (finish < Finish::doubled || !isBroad(pen, shape)) return;
  if (finish == Finish::doubled) pen.innerStroke(shape, width * 2.1, gray(0, .85));
  if (finish == Finish::banded) drawBands(pen, shape, 0);
  if (finish == Finish::slanted) drawBands(pen, shape, .8);
  if (finish == Finish::split)
    pen.inside(shape, [&] { pen.stroke(line({{0, -8}, {0, 8}}), 1.1, gray(0, .85)); });
  // The rim comes last so that it runs unbroken over the bands. For doubled it is about a third of
  // the dark line's width, so some dark stays visible.
  pen.innerStroke(shape, width * .72, white);
}

// Corners follow the family.
Shape cut(const Walk& walk, Points points, double corner) {
  return polygon(std::move(points), corner * walk.family.roundness);
}

// Draws the family's eye at the given place, with radius as a measure rather than a limit. A spark
// reaches 1.55 times as far, so above a radius of about 1.36 its tips leave the dark disc, which
// is only .75 larger.
void eye(Pen& pen, const Walk& walk, double x, double y, double radius) {
  pen.apart([&] {
    pen.move(x, y);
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

// Its callers draw legs before the body, whose hull then covers the ends that meet it.
void leg(Pen& pen, Points points, double width = 1.25, double light = .8) {
  pen.outlined(line(std::move(points), .5), width, gray(light), .55);
}

}  // namespace

// Hooked blades.
void drawSpinner(Pen& pen, const Walk& walk) {
  int arms = walk.family.arms;
  pen.turn(walk.turned(arms));
  pen.around(arms, [&](int) {
    hull(pen, walk, path("M1.2 -2.6 C4.6 -4.6 7.4 -3.4 7.6 1.2 C6.2 -.8 4.6 -.6 2.4 1.6 Z"), .36, .75);
  });
  hull(pen, walk, circle(0, 0, 2.9), .2, .8);
  eye(pen, walk, 0, 0, 1.3);
}

// A ring with a beating heart.
void drawRing(Pen& pen, const Walk& walk) {
  int arms = walk.family.arms;
  // Three strokes on one circle, each narrower than the last. What remains is .7 of dark on each
  // rim, .8 of white and a 1.4 core that takes the family's tone.
  pen.stroke(circle(0, 0, 5.7), 4.4, gray(0, .85));
  pen.stroke(circle(0, 0, 5.7), 3, white);
  pen.stroke(circle(0, 0, 5.7), 1.4, gray(.28 + walk.family.body));
  pen.around(
      arms, [&](int) { hull(pen, walk, box(4.1, -1, 3.4, 2, .5), .95, .3); }, walk.turned(arms));
  // Steps 0 to 3 give radii of 1.9, 2.35, 2.8 and 2.35. 2 - abs(step - 2) counts 0, 1, 2, 1, so
  // the last step leads back to the first; other shapes here use it too.
  eye(pen, walk, 0, 0, 1.9 + .45 * (2 - std::abs(walk.step - 2)));
}

// A turning square in a square that stands on four feet.
void drawSquare(Pen& pen, const Walk& walk) {
  pen.around(4, [&](int i) {
    double reach = 5.2 + (i % 2 ? .5 : -.5) * walk.swing();
    hull(pen, walk, box(reach - 1.7, reach - 1.7, 3.4, 3.4, .8), .75, .4);
  });
  hull(pen, walk, box(-5.6, -5.6, 11.2, 11.2, 1.4 * walk.family.roundness), .2, 1);
  pen.turn(pi / 4 + walk.turned(4));
  hull(pen, walk, box(-2.6, -2.6, 5.2, 5.2, .5), .9, .5);
  // The light inner square already serves as the eye of a dot family.
  if (walk.family.eye != Eye::dot) eye(pen, walk, 0, 0, .9);
}

// Small squares that circle round a common lamp.
void drawSquares(Pen& pen, const Walk& walk) {
  int count = walk.family.arms;
  pen.turn(walk.turned(count));
  pen.around(count, [&](int) { pen.outlined(line({{0, 0}, {4, 0}}), .9, gray(.7), .5); });
  // More squares on the same orbit need to be smaller: 5 up to three, 4.4 for four, 3.5 from five
  // on.
  double side = count > 4 ? 3.5 : count == 4 ? 4.4 : 5;
  pen.around(count, [&](int) {
    // Moving first sets the square on its orbit, and the turn then spins it in place by an eighth
    // on odd steps.
    pen.move(4.9, 0).turn(pi / 4 * (walk.step % 2));
    hull(pen, walk, box(-side / 2, -side / 2, side, side, .6 * walk.family.roundness), .4, .8);
  });
  eye(pen, walk, 0, 0, 1.35);
}

// Two orbits round a heart.
void drawRings(Pen& pen, const Walk& walk) {
  pen.turn(walk.turned(2) / 2);
  Shape orbits = [](cairo_t* cairo) {
    for (int i = 0; i < 2; ++i) {
      // The squashed frame is needed only for the path. It is restored before the stroke, so the
      // line keeps the same width all along the ellipse.
      cairo_save(cairo);
      cairo_rotate(cairo, pi / 4 + i * pi / 2);
      cairo_scale(cairo, 1, .42);
      circle(0, 0, 6.5)(cairo);
      cairo_restore(cairo);
    }
  };
  pen.stroke(orbits, 2.9, gray(0, .85));
  pen.stroke(orbits, 1.3, white);
  pen.around(
      4,
      [&](int) {
        pen.dot(6.3, 0, 1.75, gray(0, .8));
        pen.dot(6.3, 0, 1.2, white);
      },
      pi / 4);
  hull(pen, walk, circle(0, 0, 2.7), .25, .8);
  eye(pen, walk, 0, 0, 1.2);
}

void drawSaw(Pen& pen, const Walk& walk) {
  int teeth = walk.family.arms * 2;
  pen.turn(walk.turned(teeth));
  Points rim;
  // Each tooth adds a tip at 7.7 and two points on the floor at 5.3. They stand at .14 and .7 of
  // its angle, so one flank is steep and the other long: with eight teeth, tips are 45 degrees
  // apart and the floor runs from 6.3 to 31.5.
  for (int i = 0; i < teeth; ++i) {
    double at = i * 2 * pi / teeth, width = 2 * pi / teeth;
    rim.push_back(polar(7.7, at));
    rim.push_back(polar(5.3, at + width * .14));
    rim.push_back(polar(5.3, at + width * .7));
  }
  hull(pen, walk, polygon(rim, .15), .36);
  pen.dot(0, 0, 3.5, gray(0, .9));
  pen.stroke(circle(0, 0, 2.8), .9, gray(.9));
  eye(pen, walk, 0, 0, .95);
}

// Shards that breathe.
void drawCrystal(Pen& pen, const Walk& walk) {
  int count = std::max(3, walk.family.arms - 1);
  double out = .45 * (2 - std::abs(walk.step - 2)), half = count == 3 ? 3.1 : count == 4 ? 2.5 : 2;
  pen.around(
      count,
      [&](int) {
        pen.move(out, 0);
        hull(pen, walk, polygon({{6.7, 0}, {2.6, half}, {.3, 0}, {2.6, -half}}, .25), .4, .8);
        pen.fill(polygon({{6.1, 0}, {2.6, half * .75}, {2.6, 0}}, .1), gray(1, .55));
      },
      pi / 2);
  eye(pen, walk, 0, 0, 1.05 + out * .3);
}

// A ball with studs that come out one after the other.
void drawMine(Pen& pen, const Walk& walk) {
  int studs = walk.family.arms + 2;
  pen.around(
      studs,
      [&](int i) {
        double reach = (i + walk.step) % 2 ? 7.6 : 6.9;
        pen.outlined(line({{4, 0}, {reach - .8, 0}}), 1.5, gray(.85), .6);
      },
      pi / 2);
  hull(pen, walk, circle(0, 0, 5), .24, 1);
  pen.stroke(arcs(3.4, 3, 1.1, walk.turned(3)), .7, gray(.6));
  eye(pen, walk, 0, 0, 1.7);
}

// Petals that open and close.
void drawFlower(Pen& pen, const Walk& walk) {
  int petals = walk.family.arms + 1;
  double open = .5 * (2 - std::abs(walk.step - 2));
  pen.around(
      petals,
      [&](int) {
        // The petals slide from -.8 through -.4 to 0 and back, so they are never farther out than
        // the drawn path.
        pen.move(open * .8 - .8, 0);
        double half = 9.4 / petals;
        hull(
            pen, walk,
            [=](cairo_t* cairo) {
              cairo_move_to(cairo, 1.6, 0);
              cairo_curve_to(cairo, 3, -half * 1.5, 7, -half, 7.6, 0);
              cairo_curve_to(cairo, 7, half, 3, half * 1.5, 1.6, 0);
            },
            .32, .8);
        pen.stroke(line({{4, 0}, {5.8, 0}}), .8, white);
      },
      pi / 2);
  eye(pen, walk, 0, 0, 1.5);
}

// A star that shrinks and shines.
void drawStarCreep(Pen& pen, const Walk& walk) {
  int tips = walk.family.arms + 1;
  // As shine goes from 0 to .7 the tips draw in from 7.7 to 7.42 and the notches rise from 3.5 to
  // 4.2, so the star gets rounder.
  double shine = .35 * (2 - std::abs(walk.step - 2));
  pen.turn(pi / 2 + walk.turned(tips) / 2);
  hull(pen, walk, star(tips, 7.7 - shine * .4, 3.5 + shine, 0, .5 * walk.family.roundness), .3, .9);
  pen.around(tips, [&](int) { pen.stroke(line({{3, 0}, {5, 0}}), .8, gray(.9)); });
  eye(pen, walk, 0, 0, 1.5);
}

// An hourglass that tips from side to side.
void drawTictoc(Pen& pen, const Walk& walk) {
  // Indexed by the step, which must be 0 to 3. The small angles come between the large ones, -.14
  // on the way over and .14 on the way back.
  constexpr double tilt[] = {-.42, -.14, .42, .14};
  pen.turn(tilt[walk.step]);
  hull(pen, walk, cut(walk, {{-5.4, -7}, {5.4, -7}, {.9, 0}, {5.4, 7}, {-5.4, 7}, {-.9, 0}}, .8), .26, .95);
  pen.fill(polygon({{-2.9, -5.2}, {2.9, -5.2}, {0, -1.4}}, .3), white);
  eye(pen, walk, 0, 4.5, 1.1);
}

// An arrow head with a flickering engine.
void drawDelta(Pen& pen, const Walk& walk) {
  constexpr double flames[] = {1.2, 2.2, 1.6, 2.6};
  // The tip ends between y = -5.6 and -7, and the uneven order of the lengths makes it flicker.
  // The hull drawn next covers the corners of the base.
  pen.fill(polygon({{-1.5, -3.2}, {1.5, -3.2}, {0, -4.4 - flames[walk.step]}}, .3), white);
  hull(pen, walk, cut(walk, {{0, 7.7}, {6.9, -5.6}, {4.6, -6.8}, {0, -3}, {-4.6, -6.8}, {-6.9, -5.6}}, .7),
       .34, .95);
  if (walk.family.eye == Eye::dot) {
    pen.stroke(line({{0, 4.2}, {0, -.6}}), 1.3, white);
  } else {
    eye(pen, walk, 0, 1, 1.1);
  }
}

// A dart on swept legs.
void drawSprinter(Pen& pen, const Walk& walk) {
  pen.mirrored([&](int side) {
    // Fore legs add the swing and hind legs subtract it, and side flips both, so the legs move in
    // diagonal pairs.
    double swing = walk.swing() * side;
    leg(pen, {{1.4, 1.6}, {5, 2.8 + swing * .8}, {7, .6 + swing * 1.3}}, 1.2);
    leg(pen, {{1.4, -1.4}, {4.9, -2.6 - swing * .8}, {6.4, -6 - swing * 1.2}}, 1.2);
  });
  hull(pen, walk, cut(walk, {{0, 7.7}, {2.9, 1.6}, {2.4, -3.4}, {0, -7.4}, {-2.4, -3.4}, {-2.9, 1.6}}, .9),
       .36, .9);
  eye(pen, walk, 0, 2.2, .95);
  pen.stroke(line({{0, -1.2}, {0, -4}}), .9, gray(.9));
}

// An armoured crate on tracks.
void drawBlock(Pen& pen, const Walk& walk) {
  pen.mirrored([&](int) {
    hull(pen, walk, box(4.6, -7.2, 3, 14.4, 1), .12, .6);
    for (int i = 0; i < 4; ++i) {
      // The cleats are 3.6 apart and move .9 a step, so four steps shift them by one full gap and
      // the loop shows no jump. On step 3 the last one would be at 6.9 and stick out past the
      // track's end at 7.2, hence the check below.
      double y = -6.6 + i * 3.6 + walk.step * .9;
      if (y < 6) pen.fill(box(5, y, 2.2, 1.1), gray(.9));
    }
  });
  hull(pen, walk,
       cut(walk,
           {{-3.4, -6.6},
            {3.4, -6.6},
            {5.2, -4.6},
            {5.2, 4.6},
            {3.4, 6.6},
            {-3.4, 6.6},
            {-5.2, 4.6},
            {-5.2, -4.6}},
           .5),
       .36, 1.05);
  if (walk.family.eye == Eye::dot) {
    pen.fill(box(-2.9, 1.8, 5.8, 1.7, .6), white);
  } else {
    eye(pen, walk, 0, 2.2, 1.3);
  }
  pen.fill(box(-3.1, -3.2, 6.2, .9), gray(.08));
}

// A hood with two eyes, a ragged veil waves behind it.
void drawGhost(Pen& pen, const Walk& walk) {
  // w enters the hem's points but not the hood's, so the face stays still. The middle tip sways by
  // 1.4 w and the notches by only .6 w, which makes the veil trail.
  double w = walk.swing();
  hull(
      pen, walk,
      [w](cairo_t* cairo) {
        cairo_move_to(cairo, 0, 7.2);
        cairo_curve_to(cairo, 4.4, 7.2, 6.4, 4.4, 6.2, 1);
        cairo_curve_to(cairo, 6, -1.6, 4.6, -2.8, 5 + w, -6.6);
        cairo_curve_to(cairo, 3.6 + w, -5.4, 3 + w, -4.2, 2.4 + w * .6, -3.4);
        cairo_curve_to(cairo, 1.4 + w, -4.6, .9 + w, -6.4, .2 + w * 1.4, -7.6);
        cairo_curve_to(cairo, -.7 + w, -6.2, -1.6 + w, -4.6, -2.4 + w * .6, -3.4);
        cairo_curve_to(cairo, -3.2 + w, -4.4, -3.8 + w, -5.4, -5.2 + w, -6.6);
        cairo_curve_to(cairo, -4.6, -2.8, -6, -1.6, -6.2, 1);
        cairo_curve_to(cairo, -6.4, 4.4, -4.4, 7.2, 0, 7.2);
        cairo_close_path(cairo);
      },
      .42, .95);
  pen.mirrored([&](int) {
    pen.fill(polygon({{.9, 2.6}, {3.9, 1.2}, {3.7, 4}, {1.7, 4.6}}, .5), gray(0, .95));
  });
  eyes(pen, 2.5, 3.1, .75);
}

// Split shell, six legs, mandibles.
void drawBeetle(Pen& pen, const Walk& walk) {
  pen.mirrored([&](int side) {
    for (int i = 0; i < 3; ++i) {
      // The middle leg goes against its two neighbours and side flips all three, so the outer legs
      // of one side step together with the middle leg of the other.
      double y = 3 - i * 3.4, swing = walk.swing() * side * (i % 2 ? -1 : 1);
      leg(pen, {{2.6, y}, {6.2, y + .6 + swing * .9}, {7.3, y - 1.2 + swing * 1.5}}, 1.1, .85);
    }
    leg(pen, {{1.2, 4.6}, {2.6, 6.4}, {1.3, 7.4}}, 1, 1);
  });
  hull(pen, walk, polygon(symmetric({{0, 5.8}, {3.2, 4.4}, {4.9, .6}, {4.2, -4.2}, {0, -7.4}}), 1.9), .34,
       .95);
  pen.stroke(line({{0, 1.6}, {0, -6.4}}), 1, gray(0, .9));
  pen.stroke(line({{-3.5, 2}, {0, 3.2}, {3.5, 2}}), 1, white);
}

// A small body on eight long legs.
void drawSpider(Pen& pen, const Walk& walk) {
  // Knees and feet belong together by index, front leg first. Both shift by the same amount in the
  // loop, so only the thigh changes its slope and the lower leg keeps its own.
  constexpr Point knees[] = {{3.6, 4.6}, {5.6, 2.6}, {5.6, -2.4}, {3.8, -5.2}};
  constexpr Point feet[] = {{4.2, 7.1}, {7.1, 4.4}, {7.1, -2}, {5.6, -7.1}};
  pen.mirrored([&](int side) {
    for (int i = 0; i < 4; ++i) {
      double swing = walk.swing() * side * (i % 2 ? 1 : -1);
      leg(pen,
          {{1.6, knees[i].y * .35},
           {knees[i].x, knees[i].y + swing * .5},
           {feet[i].x, feet[i].y + swing * .5}},
          .95, .95);
    }
  });
  hull(pen, walk, circle(0, -2.2, 3.3), .3);
  hull(pen, walk, circle(0, 2, 2.3), .3, .8);
  eyes(pen, .9, 2.8, .6);
  eye(pen, walk, 0, -2.4, 1);
}

// A chain of segments that winds along.
void drawCrawler(Pen& pen, const Walk& walk) {
  constexpr double radii[] = {2.8, 2.5, 2.3, 1.95, 1.5};
  // Goes from the tail to the head so that each segment overlaps the one behind it and the head
  // lies on top.
  for (int i = 4; i >= 0; --i) {
    // A step adds a quarter of a wave, so four steps close it. Each segment is 1.25 radians out of
    // phase with the next, and the chain reaches from y = 4.8 at the head to -6.8 at the tail.
    double y = 4.8 - i * 2.9, x = 1.25 * std::sin(walk.step * pi / 2 + i * 1.25);
    pen.apart([&] {
      pen.move(x, y);
      if (i > 0) pen.mirrored([&](int) { leg(pen, {{radii[i] - .6, 0}, {radii[i] + 1.5, -.9}}, .8, .9); });
      hull(pen, walk, circle(0, 0, radii[i]), i ? .34 : .2, .8);
      if (i == 0) eyes(pen, 1.1, .9, .7);
      if (i > 0) pen.dot(0, 0, radii[i] * .32, gray(.9));
    });
  }
}

// Wide wings that beat, a long tail.
void drawManta(Pen& pen, const Walk& walk) {
  double wings = 1 - .14 * (2 - std::abs(walk.step - 2));
  pen.outlined(line({{0, -2}, {-walk.swing(), -7}}), .95, white, .5);
  pen.apart([&] {
    pen.scale(wings, 1);
    hull(pen, walk,
         polygon(symmetric({{0, 6.6}, {2.2, 4.4}, {7.7, -1.8}, {7.2, -4.6}, {3.2, -2}, {0, -3.6}}), .7), .34,
         .95);
  });
  // The eyes are outside the scaled frame to stay round, so their x takes the wing factor by hand:
  // 1.25 at step 0, .9 at step 2.
  eyes(pen, 1.25 * wings, 3.4, .7);
  pen.stroke(line({{0, 1.2}, {0, -1.4}}), 1.1, white);
}

// A bell that pumps, tentacles trail behind.
void drawJelly(Pen& pen, const Walk& walk) {
  double pump = .5 * (2 - std::abs(walk.step - 2));
  for (int i = 0; i < 4; ++i) {
    double x = (i - 1.5) * 2.5, sway = walk.swing() * (i % 2 ? 1 : -1);
    pen.outlined(
        [=](cairo_t* cairo) {
          cairo_move_to(cairo, x, 0);
          cairo_curve_to(cairo, x + sway, -3, x - sway * 1.5, -4.5, x + sway * .8, -7);
        },
        1, gray(.85), .5);
  }
  // From here on everything is squeezed, at most to .92 wide and 1.05 high. The tentacles are
  // already drawn and keep their shape.
  pen.scale(1 - pump * .08, 1 + pump * .05);
  hull(pen, walk,
       path("M-6.4 -.6 C-6.6 4.4 -3.6 7.2 0 7.2 C3.6 7.2 6.6 4.4 6.4 -.6 C4.6 .8 3.4 -1.2 2 -.4 C.8 .4 -.8 "
            ".4 -2 -.4 C-3.4 -1.2 -4.6 .8 -6.4 -.6 Z"),
       .3, .95);
  pen.stroke(arc(4.6, .5, 1.2, 0, .6), .8, white);
  eye(pen, walk, 0, 2.7, 1.4);
}

// A cone with a winding thread.
void drawDrill(Pen& pen, const Walk& walk) {
  hull(pen, walk,
       cut(walk, {{-4.6, -7.2}, {4.6, -7.2}, {6.2, -4.6}, {5.4, -2.6}, {-5.4, -2.6}, {-6.2, -4.6}}, .6), .2,
       .85);
  Shape cone = polygon({{-5, -2.4}, {5, -2.4}, {0, 7.7}}, .5);
  hull(pen, walk, cone, .4, .9);
  pen.inside(cone, [&] {
    for (int i = -1; i < 4; ++i) {
      // Threads are 3.2 apart and advance .8 a step, so after four steps each one lies where the
      // next began.
      double y = -3 + i * 3.2 + walk.step * .8;
      pen.stroke(line({{-5, y - 1}, {5, y + 1.2}}), 1.1, gray(.02));
    }
  });
  eye(pen, walk, 0, -4.8, 1);
}

// Three prongs on a round hilt.
void drawTrident(Pen& pen, const Walk& walk) {
  double push = .5 * walk.swing();
  pen.mirrored([&](int side) {
    hull(pen, walk, path("M1.4 -3.4 C5 -4.4 7.6 -1.6 7.2 1.6 C6.9 3.6 6 5 5 6.6 C5 3.4 5.2 1 3 0 Z"), .5,
         .75);
    leg(pen, {{2, -4}, {4.4, -5 + push * side}, {5, -7.2 + push * side}}, 1, .9);
  });
  hull(pen, walk, polygon({{-1.3, -2}, {1.3, -2}, {1.5, 4}, {0, 7.7}, {-1.5, 4}}, .4), .55, .7);
  hull(pen, walk, circle(0, -2.8, 3.2), .22, .9);
  eye(pen, walk, 0, -2.8, 1.3);
}

// Four wings that flap.
void drawMoth(Pen& pen, const Walk& walk) {
  double wings = 1 - .16 * (2 - std::abs(walk.step - 2));
  pen.mirrored([&](int) {
    // Scaling towards x = 0 folds the wings without pulling them off the body, which is drawn
    // later, unscaled. The factors run 1, .84, .68, .84.
    pen.scale(wings, 1);
    hull(pen, walk, cut(walk, {{.8, -1}, {5.4, -2.4}, {6, -6.4}, {3, -7.4}, {.8, -4.4}}, 1), .22, .8);
    hull(pen, walk, cut(walk, {{.8, 3}, {4.6, 5.6}, {7.7, 3.8}, {7, -.6}, {.8, -1.6}}, 1.1), .4, .9);
    pen.dot(4.9, 2.4, 1, white);
    leg(pen, {{.6, 4.6}, {1.8, 7.2}}, .7, .9);
  });
  hull(pen, walk, cut(walk, {{0, 5.8}, {1.6, 3.6}, {1.3, -3}, {0, -6}, {-1.3, -3}, {-1.6, 3.6}}, .8), .2, .7);
}

// Two claws that snap.
void drawCrab(Pen& pen, const Walk& walk) {
  double snap = .35 * walk.swing();
  pen.mirrored([&](int side) {
    for (int i = 0; i < 2; ++i) {
      double swing = walk.swing() * side * (i ? -1 : 1) * .8;
      leg(pen, {{3, -1.6 - i * 2.4}, {6, -2.2 - i * 2.4 + swing}, {7.1, -4.2 - i * 2 + swing}}, 1, .85);
    }
    leg(pen, {{3.4, 1}, {6, 2.2}}, 1.6, .8);
    hull(pen, walk,
         path("M4 2.4 C7.4 .4 8.4 4.6 5.6 7.5 C6 5.4 5.4 4.8 4.6 4.6 C4.4 5.8 3.8 6.6 2.6 7.2 C2 5.4 2.4 3.4 "
              "4 2.4 Z"),
         .6, .7);
  });
  // Placed after the legs and claws, the turn rocks only the shell and the eye, by .07 * swing().
  pen.turn(snap * .2);
  hull(pen, walk, cut(walk, {{-2.6, 2.6}, {2.6, 2.6}, {4.8, 0}, {3.6, -4.4}, {-3.6, -4.4}, {-4.8, 0}}, 1.4),
       .26, 1);
  eye(pen, walk, 0, -.6, 1.4);
}

// A hot head and a torn tail.
void drawComet(Pen& pen, const Walk& walk) {
  for (int i = 0; i < 3; ++i) {
    // The remainder is taken before the product, so a tail loses 0 or 1.1. The middle one switches
    // between 7.4 and 6.3 and the outer ones between 5.2 and 4.1, in the opposite phase.
    double x = (i - 1) * 3, length = (i == 1 ? 7.4 : 5.2) - (walk.step + i) % 2 * 1.1;
    pen.outlined(line({{x, 1}, {x * .75, -length}}), 1.4, gray(i == 1 ? 1 : .75), .6);
  }
  hull(pen, walk,
       path("M0 7.6 C4.6 7.6 6.4 3.4 4.6 -.4 C3.4 .6 2.4 .2 1.8 -1.4 C1.2 0 -1.2 0 -1.8 -1.4 C-2.4 .2 -3.4 "
            ".6 -4.6 -.4 C-6.4 3.4 -4.6 7.6 0 7.6 Z"),
       .34, .95);
  eye(pen, walk, 0, 3.5, 1.6);
}

// Two pods that push each other along.
void drawTwin(Pen& pen, const Walk& walk) {
  double shift = walk.swing() * 1.1;
  pen.outlined(line({{-4, shift}, {4, -shift}}), 2, gray(.7), .6);
  pen.mirrored([&](int side) {
    // Mirroring flips x but not y, so side has to flip the shift. The pods then stay on the ends
    // of the bar, at -shift for one and shift for the other.
    pen.move(4.2, -shift * side);
    hull(pen, walk,
         cut(walk, {{0, 6.2}, {2.6, 3}, {2.6, -3.6}, {1.2, -5.8}, {-1.2, -5.8}, {-2.6, -3.6}, {-2.6, 3}}, 1),
         .32, .9);
    pen.stroke(line({{0, -3.6}, {0, -1}}), .9, gray(.9));
    pen.dot(0, 2, 1.05, white);
  });
  eye(pen, walk, 0, 0, .95);
}

// A broad plate in front, a small runner behind it.
void drawShield(Pen& pen, const Walk& walk) {
  pen.mirrored([&](int side) {
    double swing = walk.swing() * side;
    leg(pen, {{2, -3}, {4.8, -4 + swing}, {5.4, -7 + swing * .5}}, 1.2);
  });
  hull(pen, walk, cut(walk, {{-2.6, 1}, {2.6, 1}, {3, -4.4}, {0, -6.6}, {-3, -4.4}}, .8), .3, .85);
  eye(pen, walk, 0, -2.9, 1.15);
  double bow = .3 * walk.swing();
  // The runner is complete at this point, so the bobbing moves only the plate and its highlight.
  pen.move(0, bow);
  hull(pen, walk,
       path("M-7.5 .2 C-5.4 3.2 -3 4 0 4 C3 4 5.4 3.2 7.5 .2 C7.4 4.4 4.4 7.2 0 7.3 C-4.4 7.2 -7.4 4.4 -7.5 "
            ".2 Z"),
       .55, .9);
  pen.stroke(arc(6.6, pi / 2 - .45, pi / 2 + .45, 0, -1), .7, white);
}

// A round little beast on short legs.
void drawMite(Pen& pen, const Walk& walk) {
  int pairs = std::clamp(walk.family.arms - 1, 2, 4);
  pen.mirrored([&](int side) {
    for (int i = 0; i < pairs; ++i) {
      // Spreads the legs evenly over 2.2 radians: three pairs stand at about -.73, 0 and .73. The
      // .5 centres them and keeps the division out of whole numbers. Only the foot gets the swing,
      // so the root stays in place.
      double angle = (i + .5) / pairs * 2.2 - 1.1, swing = walk.swing() * side * (i % 2 ? -1 : 1) * .12;
      leg(pen, {polar(4, angle), polar(7.1, angle + swing)}, 1.3, .85);
    }
    leg(pen, {{1.3, 4.4}, {2.2, 7}}, .9, 1);
  });
  hull(pen, walk, cut(walk, symmetric({{0, 5.6}, {3.6, 4.2}, {5.2, .4}, {3.8, -4}, {0, -5.6}}), 2), .3, 1);
  pen.stroke(arc(3.6, pi * 1.2, pi * 1.8, 0, .4), .8, gray(.8));
  eye(pen, walk, 0, 1.6, 1.5);
}

// Long and thin, with fins that beat.
void drawNeedle(Pen& pen, const Walk& walk) {
  double beat = .7 * walk.swing();
  pen.mirrored([&](int side) {
    hull(pen, walk, polygon({{1, .6}, {5.4, -2.4 + beat * side}, {4.6, -4.6 + beat * side}, {1, -2.6}}, .4),
         .55, .7);
    hull(pen, walk, polygon({{.8, -4}, {3.6, -6.2 - beat * side}, {2.8, -7.5}, {.8, -6.4}}, .3), .55, .6);
  });
  hull(pen, walk,
       polygon({{0, 7.7}, {1.7, 2}, {2.1, -2.6}, {1.2, -7.4}, {-1.2, -7.4}, {-2.1, -2.6}, {-1.7, 2}}, .5),
       .36, .8);
  eye(pen, walk, 0, -1.6, .95);
}

// Pincers in front, a curved sting behind.
void drawScorpion(Pen& pen, const Walk& walk) {
  double sway = walk.swing() * .8;
  pen.outlined(
      [sway](cairo_t* cairo) {
        cairo_move_to(cairo, 0, -2);
        cairo_curve_to(cairo, 3 + sway, -4, 3 + sway, -7, sway, -7);
      },
      1.8, gray(.85), .6);
  // Has to follow the sway of the tail's end at (sway, -7), or the sting would come loose.
  pen.dot(sway, -6.8, 1.3, white);
  pen.mirrored([&](int side) {
    double swing = walk.swing() * side;
    leg(pen, {{2, 0}, {5.4, .6 + swing * .8}, {7, -1.4 + swing}}, 1);
    leg(pen, {{2, -1.6}, {5, -2.4 - swing * .8}, {6.2, -4.8 - swing}}, 1);
    leg(pen, {{1.6, 2.4}, {4.8, 3.6}, {4.6, 7}}, 1.5, .95);
    leg(pen, {{4.6, 5.4}, {2.6, 7}}, 1.1, .95);
  });
  hull(pen, walk, cut(walk, {{0, 5}, {2.5, 3.2}, {2.7, -1}, {0, -3.8}, {-2.7, -1}, {-2.5, 3.2}}, .9), .26,
       .9);
  eye(pen, walk, 0, 1.6, 1.05);
}

// An eye in an armoured hull on four claws.
void drawWarden(Pen& pen, const Walk& walk) {
  for (int front : {1, -1}) {
    pen.mirrored([&](int side) {
      double swing = walk.swing() * .35 * side * front;
      hull(pen, walk,
           polygon({{2.6, front * 3.4},
                    {5, front * 2.0},
                    {7.6, front * (4.2 + swing)},
                    {6.6, front * 7.6},
                    {5.9, front * 5.4},
                    {4, front * 5.6}},
                   .4),
           .62, .7);
    });
  }
  hull(pen, walk, regular(6, 6.3, 0, .9), .26, 1);
  pen.around(6, [&](int i) {
    // i % 3 is 0 for marks 0 and 3, so four of the six are drawn: 1, 2, 4 and 5.
    if (i % 3) pen.stroke(line({{3.6, 0}, {4.6, 0}}), .8, gray(.8));
  });
  eye(pen, walk, 0, 0, 2.1 + .2 * (2 - std::abs(walk.step - 2)));
}

// Two stars that turn against each other.
void drawCrusher(Pen& pen, const Walk& walk) {
  // The inner star has two tips fewer, so each star must be turned by its own count: with four
  // arms, 8 and 6.
  int tips = walk.family.arms + 4;
  pen.apart([&] {
    pen.turn(walk.turned(tips));
    hull(pen, walk, star(tips, 7.75, 4.8, 0, .2), .3, .8);
  });
  pen.apart([&] {
    pen.turn(-walk.turned(tips - 2));
    hull(pen, walk, star(tips - 2, 5.3, 3.4, 0, .2), .6, .7);
  });
  eye(pen, walk, 0, 0, 1.8);
}

// Two great horns in front, blades behind.
void drawHive(Pen& pen, const Walk& walk) {
  pen.mirrored([&](int side) {
    for (double x : {1.7, 4.6}) {
      double sway = walk.swing() * .5 * side * (x < 3 ? 1 : -1);
      hull(pen, walk,
           polygon({{x - 1.3, -2}, {x + 1.3, -2.4}, {x + 1 + sway, -7.6}, {x - .3 + sway, -6}}, .3), .55, .6);
    }
    hull(pen, walk, path("M3.4 -1.4 C8.2 -1.6 9 4 3.6 7.7 C5.4 4.6 4.8 2.6 2.4 2.2 Z"), .62, .75);
  });
  hull(pen, walk, polygon(symmetric({{0, 5.4}, {2.6, 3.6}, {5, -.6}, {4.2, -3.6}, {0, -4.6}}), .9), .24, 1);
  pen.mirrored([&](int) { pen.fill(polygon({{.7, 1.6}, {3, -.3}, {2.7, 1.3}, {1.2, 2.7}}, .2), white); });
  pen.stroke(line({{0, -2.9}, {0, -.8}}), 1, gray(.9));
}

// One eye, arms all round.
void drawKraken(Pen& pen, const Walk& walk) {
  int arms = walk.family.arms + 3;
  pen.around(
      arms,
      [&](int i) {
        double curl = ((i + walk.step) % 2 ? 1 : -1) * 1.5;
        pen.outlined(
            [curl](cairo_t* cairo) {
              cairo_move_to(cairo, 3, 0);
              cairo_curve_to(cairo, 5, curl, 5.6, -curl, 7, curl * .6);
            },
            1.7, gray(.85), .6);
      },
      pi / 2);
  hull(pen, walk, circle(0, 0, 4.6), .24, 1);
  pen.stroke(arcs(3.6, 4, .7, walk.turned(4)), .6, gray(.7));
  eye(pen, walk, 0, 0, 2);
}

// Four towers round a keep.
void drawFortress(Pen& pen, const Walk& walk) {
  pen.around(
      4,
      [&](int i) {
        pen.move(4.9, 0);
        hull(pen, walk, circle(0, 0, 2.7), .5, .8);
        pen.dot(0, 0, (i + walk.step) % 2 ? 1.2 : .7, white);
      },
      pi / 4);
  hull(pen, walk, cutBox(10.6, 10.6, 2.6, 2.6, .6), .2, 1);
  pen.around(4, [&](int) { pen.outlined(line({{4.6, 0}, {6.9, 0}}), 1.6, white, .6); });
  pen.turn(walk.turned(4) * .5);
  hull(pen, walk, regular(4, 3.6, 0, .5), .6, .6);
  eye(pen, walk, 0, 0, 1.3);
}

// A skull whose jaw works.
void drawSkull(Pen& pen, const Walk& walk) {
  double jaw = .45 * (2 - std::abs(walk.step - 2));
  pen.mirrored([&](int) {
    hull(pen, walk, polygon({{3.6, -3}, {7.5, -7.4}, {7, -1.6}, {5, 1}}, .4), .6, .7);
  });
  // The jaw goes under the skull, which ends at 4.4 and hides the jaw's fixed upper edge at 2.
  hull(pen, walk, polygon({{-3, 2}, {3, 2}, {2.6, 6.6 + jaw}, {-2.6, 6.6 + jaw}}, .7), .5, .8);
  hull(pen, walk,
       path("M0 -7.2 C5 -7.2 6.8 -3.4 6.2 0 C5.8 2.2 4.2 2.6 3.6 4.4 L-3.6 4.4 C-4.2 2.6 -5.8 2.2 -6.2 0 "
            "C-6.8 -3.4 -5 -7.2 0 -7.2 Z"),
       .3, 1);
  pen.mirrored([&](int) {
    pen.fill(polygon({{.9, .8}, {4.4, -1.4}, {4.8, 1}, {3, 2.6}}, .6), gray(0, .95));
  });
  eyes(pen, 2.9, .9, .95);
  // The upper ends are fixed and the lower ones follow the jaw, so the gaps between the teeth
  // stretch by up to .9.
  for (double x : {-1.6, 0.0, 1.6}) pen.stroke(line({{x, 4.2}, {x, 5.8 + jaw}}), .7, black, false);
}

// A broken ring that holds a storm.
void drawGate(Pen& pen, const Walk& walk) {
  int parts = walk.family.arms;
  pen.dot(0, 0, 5.6, gray(0, .9));
  // Starts at twice the ring's angle with the sign reversed, so the storm turns against the ring.
  // Its outer ends at 5 lie under the ring, which begins at 4.9.
  pen.swirl(white,
            {.arms = parts, .from = 5, .to = .8, .turn = 2, .width = 1.7, .start = -walk.turned(parts) * 2});
  pen.around(
      parts,
      [&](int) {
        double half = pi / parts - .22;
        hull(
            pen, walk,
            [half](cairo_t* cairo) {
              cairo_arc(cairo, 0, 0, 7.7, -half, half);
              // Runs backwards so that closing the path gives a band; a tenth less angle slants
              // its ends.
              cairo_arc_negative(cairo, 0, 0, 4.9, half * .9, -half * .9);
              cairo_close_path(cairo);
            },
            .4, .75);
        pen.dot(6.3, 0, .7, white);
      },
      walk.turned(parts));
  eye(pen, walk, 0, 0, 1.2);
}

}  // namespace art
