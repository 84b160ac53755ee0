// Bosses fill their frame. They spin.
#include <cmath>

#include "art/battle/enemy_parts.h"

namespace art {

// An eye in an armoured hull on four claws.
void drawWarden(Pen& pen, const Walk& walk) {
  for (int front : {1, -1}) {
    pen.mirrored([&](int side) {
      // front cancels out of the tip's height: front * (4.2 + swing) moves it by .35 * swing() *
      // side. Both claws of one side therefore shift the same way in y, and the other side shifts
      // the opposite way.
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
    if (i % 3) pen.stroke(line({{3.6, 0}, {4.6, 0}}), .8, gray(.8));
  });
  eye(pen, walk, 0, 0, 2.1 + .2 * (2 - std::abs(walk.step - 2)));
}

// Two stars that turn against each other.
void drawCrusher(Pen& pen, const Walk& walk) {
  int tips = walk.family.arms + 4;
  // Each star turns in an apart of its own; otherwise the second turn would add to the first and
  // the eye would turn as well.
  pen.apart([&] {
    pen.turn(walk.turned(tips));
    hull(pen, walk, star(tips, 7.75, 4.8, 0, .2), .3, .8);
  });
  pen.apart([&] {
    pen.turn(-walk.turned(tips - 2));
    // Its tips at 5.3 reach past the outer star's notches at 4.8, so it has to be drawn second to
    // stay whole.
    hull(pen, walk, star(tips - 2, 5.3, 3.4, 0, .2), .6, .7);
  });
  eye(pen, walk, 0, 0, 1.8);
}

// One eye, arms all round.
void drawKraken(Pen& pen, const Walk& walk) {
  int arms = walk.family.arms + 3;
  pen.around(
      arms,
      [&](int i) {
        // Neighbours bend opposite ways and every step flips them all. With an odd count the first
        // and last arm bend alike: of seven, arms 0 and 6 are both even.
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
  // This turn has no apart round it, so it has to follow the towers and walls, which must stand
  // still.
  pen.turn(walk.turned(4) * .5);
  hull(pen, walk, regular(4, 3.6, 0, .5), .6, .6);
  eye(pen, walk, 0, 0, 1.3);
}

// A broken ring that holds a storm.
void drawGate(Pen& pen, const Walk& walk) {
  int parts = walk.family.arms;
  pen.dot(0, 0, 5.6, gray(0, .9));
  pen.swirl(white,
            {.arms = parts, .from = 5, .to = .8, .turn = 2, .width = 1.7, .start = -walk.turned(parts) * 2});
  pen.around(
      parts,
      [&](int) {
        // Each gap is .44 radians wide. Four parts give a half of .785 - .22 = .565; from 15 parts
        // on it would be negative.
        double half = pi / parts - .22;
        hull(
            pen, walk,
            [half](cairo_t* cairo) {
              cairo_arc(cairo, 0, 0, 7.7, -half, half);
              cairo_arc_negative(cairo, 0, 0, 4.9, half * .9, -half * .9);
              cairo_close_path(cairo);
            },
            .4, .75);
        pen.dot(6.3, 0, .7, white);
      },
      walk.turned(parts));
  eye(pen, walk, 0, 0, 1.2);
}

// Great horns all round, each with a smaller one in its bend.
void drawHorns(Pen& pen, const Walk& walk) {
  const int horns = std::clamp(walk.family.arms, 4, 5);
  pen.turn(walk.turned(horns));
  pen.around(horns, [&](int) {
    hull(pen, walk, path("M2 -3.4 C6.4 -4.6 8.6 -.6 6.6 4 C6.4 1 5 -.4 2.6 .2 Z"), .6, .8);
    hull(pen, walk, polygon({{3, .6}, {5, 3.4}, {2.2, 2.4}}, .2), .9, .5);
  });
  hull(pen, walk, circle(0, 0, 4), .22, 1);
  // The frame has already been turned by turned(horns), so these arcs get both turns together.
  pen.stroke(arcs(2.9, 3, 1, -walk.turned(3)), .6, gray(.7));
  eye(pen, walk, 0, 0, 1.7);
}

// Scythes round one eye.
void drawReaper(Pen& pen, const Walk& walk) {
  pen.turn(walk.turned(3));
  pen.around(3, [&](int) {
    // The shaft starts at 1.6, inside the body's radius of 3.5, and the body drawn later covers
    // that end.
    pen.outlined(line({{1.6, 0}, {7, 0}}), 1.3, gray(.8), .6);
    hull(pen, walk, path("M7.7 -1 C8 3 4.8 6.6 .4 6.2 C3.8 5 5.4 2.6 5.6 -.6 Z"), .7, .8);
  });
  hull(pen, walk, circle(0, 0, 3.5), .18, 1);
  eye(pen, walk, 0, 0, 1.6);
}

}  // namespace art
