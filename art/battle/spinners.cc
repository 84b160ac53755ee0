// Enemies that can be spun: the same from every side. One silhouette each, three tones, one bright eye.
#include <cmath>

#include "art/battle/enemy_parts.h"

namespace art {

// Hooked blades.
void drawSpinner(Pen& pen, const Walk& walk) {
  int arms = walk.family.arms;
  // The count given to turned is the one given to around, here and in most spinners below. Change
  // both together, or the turn no longer fits the spacing of the arms.
  pen.turn(walk.turned(arms));
  pen.around(arms, [&](int) {
    hull(pen, walk, path("M1.2 -2.6 C4.6 -4.6 7.4 -3.4 7.6 1.2 C6.2 -.8 4.6 -.6 2.4 1.6 Z"), .36, .75);
  });
  // The blades' roots, (1.2, -2.6) and (2.4, 1.6), lie just under 2.9 from the middle, so this hub
  // covers them as long as it is drawn later.
  hull(pen, walk, circle(0, 0, 2.9), .2, .8);
  eye(pen, walk, 0, 0, 1.3);
}

// A ring with a beating heart.
void drawRing(Pen& pen, const Walk& walk) {
  int arms = walk.family.arms;
  // Three strokes on one circle, wide to narrow: the dark one covers radii 3.5 to 7.9, the white
  // one 4.2 to 7.2, the grey one 5 to 6.4. What sticks out of each becomes the rim of the next.
  pen.stroke(circle(0, 0, 5.7), 4.4, gray(0, .85));
  pen.stroke(circle(0, 0, 5.7), 3, white);
  pen.stroke(circle(0, 0, 5.7), 1.4, gray(.28 + walk.family.body));
  pen.around(
      arms, [&](int) { hull(pen, walk, box(4.1, -1, 3.4, 2, .5), .95, .3); }, walk.turned(arms));
  // 2 - |step - 2| runs 0, 1, 2, 1 over the four steps, so the size goes 1.9, 2.35, 2.8, 2.35 and
  // the loop closes without a jump. The other breathing shapes use the same term.
  eye(pen, walk, 0, 0, 1.9 + .45 * (2 - std::abs(walk.step - 2)));
}

// A turning square in a square that stands on four feet.
void drawSquare(Pen& pen, const Walk& walk) {
  pen.around(4, [&](int i) {
    // Neighbouring feet move against each other and opposite ones together. With a swing of 1 the
    // odd feet reach out to 5.7 and the even ones draw in to 4.7.
    double reach = 5.2 + (i % 2 ? .5 : -.5) * walk.swing();
    hull(pen, walk, box(reach - 1.7, reach - 1.7, 3.4, 3.4, .8), .75, .4);
  });
  hull(pen, walk, box(-5.6, -5.6, 11.2, 11.2, 1.4 * walk.family.roundness), .2, 1);
  // This turn has to follow the feet and the body: it stays in force for what comes after, so just
  // the inner square and the eye turn.
  pen.turn(pi / 4 + walk.turned(4));
  hull(pen, walk, box(-2.6, -2.6, 5.2, 5.2, .5), .9, .5);
  if (walk.family.eye != Eye::dot) eye(pen, walk, 0, 0, .9);
}

// Small squares that circle round a common lamp.
void drawSquares(Pen& pen, const Walk& walk) {
  int count = walk.family.arms;
  pen.turn(walk.turned(count));
  pen.around(count, [&](int) { pen.outlined(line({{0, 0}, {4, 0}}), .9, gray(.7), .5); });
  // More squares need shorter sides. Four of them, 4.9 from the middle, have centres 6.9 apart; a
  // side of 4.4 has a diagonal of 6.2, so they clear each other even corner to corner.
  double side = count > 4 ? 3.5 : count == 4 ? 4.4 : 5;
  pen.around(count, [&](int) {
    // Move first, then turn, so that each square tips about its own middle: flat on even steps, on
    // its corner on odd ones.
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
      // Restoring the matrix does not drop the path. It keeps the second ellipse from being turned
      // and squashed twice, and it lets the later stroke have an even width instead of one
      // flattened to .42.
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
        // The orbits' long ends lie 6.5 out at 45 degrees and every quarter turn from there. Four
        // dots starting at pi / 4 therefore sit on them.
        pen.dot(6.3, 0, 1.75, gray(0, .8));
        pen.dot(6.3, 0, 1.2, white);
      },
      pi / 4);
  hull(pen, walk, circle(0, 0, 2.7), .25, .8);
  eye(pen, walk, 0, 0, 1.2);
}

// A saw blade whose teeth lean one way. Each tooth gives three rim points: the tip, a foot close
// behind it, and the end of the flat, from which the edge slants up to the next tip. With four
// arms there are eight teeth of 45 degrees: tip at 0, foot at 6.3, flat until 31.5, next tip at
// 45.
void drawSaw(Pen& pen, const Walk& walk) {
  int teeth = walk.family.arms * 2;
  pen.turn(walk.turned(teeth));
  Points rim;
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
  // One shard less than arms, but at least three: both 3 and 4 arms give three shards, 5 arms give
  // four.
  int count = std::max(3, walk.family.arms - 1);
  // Fewer shards are wider. The widest point is (2.6, half): with four shards it lies 43.9 degrees
  // off the axis, just inside the 45 that each has to itself.
  double out = .45 * (2 - std::abs(walk.step - 2)), half = count == 3 ? 3.1 : count == 4 ? 2.5 : 2;
  pen.around(
      count,
      [&](int) {
        pen.move(out, 0);
        hull(pen, walk, polygon({{6.7, 0}, {2.6, half}, {.3, 0}, {2.6, -half}}, .25), .4, .8);
        // The facet takes in one side of the shard and stops at three quarters of its width, so a
        // darker edge remains.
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
        // Neighbours take turns and swap at each step. With an odd number of studs the first and
        // the last have the same parity, so those two neighbours come out together.
        double reach = (i + walk.step) % 2 ? 7.6 : 6.9;
        pen.outlined(line({{4, 0}, {reach - .8, 0}}), 1.5, gray(.85), .6);
      },
      pi / 2);
  hull(pen, walk, circle(0, 0, 5), .24, 1);
  // The studs keep their places and a plain ball cannot show a turn, so these three arcs carry it.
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
        // The shift runs -.8, -.4, 0, -.4: a closed flower is pulled inwards, and an open one
        // stands where its petals are drawn, with the tips at 7.6.
        pen.move(open * .8 - .8, 0);
        // Petals share the circle: 2.35 for four, 1.88 for five. The curve bulges to about .95 of
        // this value on either side, since its control points pull it without being reached.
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
  double shine = .35 * (2 - std::abs(walk.step - 2));
  pen.turn(pi / 2 + walk.turned(tips) / 2);
  // While it shines the star loses length and gains body: the tips go from 7.7 to 7.42, the
  // notches between them from 3.5 to 4.2.
  hull(pen, walk, star(tips, 7.7 - shine * .4, 3.5 + shine, 0, .5 * walk.family.roundness), .3, .9);
  pen.around(tips, [&](int) { pen.stroke(line({{3, 0}, {5, 0}}), .8, gray(.9)); });
  eye(pen, walk, 0, 0, 1.5);
}

// An hourglass that tips from side to side.
void drawTictoc(Pen& pen, const Walk& walk) {
  // Indexed by step, so there must be an entry for each of the four. The order swings over and
  // back, with a middle position on each way instead of a jump from end to end.
  constexpr double tilt[] = {-.42, -.14, .42, .14};
  pen.turn(tilt[walk.step]);
  hull(pen, walk, cut(walk, {{-5.4, -7}, {5.4, -7}, {.9, 0}, {5.4, 7}, {-5.4, 7}, {-.9, 0}}, .8), .26, .95);
  pen.fill(polygon({{-2.9, -5.2}, {2.9, -5.2}, {0, -1.4}}, .3), white);
  eye(pen, walk, 0, 4.5, 1.1);
}

// Two pods that push each other along.
void drawTwin(Pen& pen, const Walk& walk) {
  double shift = walk.swing() * 1.1;
  pen.outlined(line({{-4, shift}, {4, -shift}}), 2, gray(.7), .6);
  pen.mirrored([&](int side) {
    // Mirroring flips x but not y, so the side has to turn the shift round. At a shift of 1.1 the
    // right pod sits at -1.1 and the left one at 1.1, the heights at which the bar ends.
    pen.move(4.2, -shift * side);
    hull(pen, walk,
         cut(walk, {{0, 6.2}, {2.6, 3}, {2.6, -3.6}, {1.2, -5.8}, {-1.2, -5.8}, {-2.6, -3.6}, {-2.6, 3}}, 1),
         .32, .9);
    pen.stroke(line({{0, -3.6}, {0, -1}}), .9, gray(.9));
    pen.dot(0, 2, 1.05, white);
  });
  eye(pen, walk, 0, 0, .95);
}

// Three lobes with feet between them.
void drawMite(Pen& pen, const Walk& walk) {
  const double swing = walk.swing();
  pen.around(
      6,
      [&](int i) {
        // Legs start at 30 degrees and lobes at -90. The even legs therefore run out along the
        // lobes and the odd ones through the gaps, and the two groups swing against each other.
        const double way = i % 2 ? swing : -swing;
        leg(pen, {{3, 0}, {5.8, 1.3 + way * .5}, {7.4, -.2 + way}}, 1.2, .9);
      },
      pi / 6);
  pen.around(
      3, [&](int) { hull(pen, walk, circle(2.9, 0, 3), .3, .9); }, -pi / 2);
  hull(pen, walk, circle(0, 0, 2.6), .2, .7);
  eye(pen, walk, 0, 0, 1.3);
}

// Long legs that run round a small body.
void drawRunner(Pen& pen, const Walk& walk) {
  // Held between 3 and 5 whatever the family asks for: 2 arms give three legs, 7 give five. The
  // turn below uses the held number too.
  const int legs = std::clamp(walk.family.arms, 3, 5);
  pen.turn(walk.turned(legs));
  pen.around(legs, [&](int) {
    pen.outlined(line({{2, 0}, {5, 2.6}, {6.9, .2}, {5.7, -1.9}}, 1), 1.55, white, .7);
  });
  hull(pen, walk, circle(0, 0, 3.2), .3, .9);
  eye(pen, walk, 0, 0, 1.3);
}

// Four wings with a spot on each; they beat in pairs.
void drawMoth(Pen& pen, const Walk& walk) {
  pen.around(
      4,
      [&](int i) {
        // Just the width of a wing changes, not its length. Opposite wings share a factor: at a
        // swing of 1 one pair has 1.16 and the other .84.
        pen.scale(1, 1 + (i % 2 ? .16 : -.16) * walk.swing());
        hull(pen, walk, cut(walk, {{.8, 0}, {4.6, -3.3}, {7.6, -2.6}, {6.7, 0}, {7.6, 2.6}, {4.6, 3.3}}, 1),
             .3, .85);
        pen.dot(5, 0, 1.05, white);
      },
      pi / 4);
  pen.around(
      2,
      [&](int) {
        leg(pen, {{1.4, 0}, {5.2, 0}}, .9, 1);
      },
      pi / 2);
  hull(pen, walk, circle(0, 0, 2), .14, .7);
  eye(pen, walk, 0, 0, .95);
}

// Long thorns, every other one short, and a ring that holds them.
void drawNeedles(Pen& pen, const Walk& walk) {
  const int count = std::clamp(walk.family.arms, 3, 5);
  pen.turn(pi / 4 + walk.turned(count));
  // The ring goes under the star. The notches reach in to 1.9, so the band at 4.5 shows between
  // the thorns, while the thorns cross over it.
  pen.stroke(circle(0, 0, 4.5), 2.6, gray(0, .85));
  pen.stroke(circle(0, 0, 4.5), 1.2, gray(.8));
  hull(pen, walk, star(count, 7.75, 1.9, 0, .1), .45, .8);
  eye(pen, walk, 0, 0, 1.1);
}

// Pincers that snap at everything around.
void drawClaws(Pen& pen, const Walk& walk) {
  const double open = .14 * walk.swing();
  pen.around(
      3,
      [&](int) {
        for (int side : {1, -1}) {
          pen.apart([&] {
            // The flip comes before the turn, so the second half opens the opposite way and the
            // pair moves like scissors.
            pen.scale(1, side).turn(open);
            hull(pen, walk, path("M2 .2 C3 3.8 6.2 4.6 7.7 1.2 C6.4 2 5.2 1.6 4.6 .2 Z"), .55, .75);
          });
        }
      },
      -pi / 2);
  hull(pen, walk, regular(6, 3.4, 0, .6 * walk.family.roundness), .22, .9);
  eye(pen, walk, 0, 0, 1.4);
}

// Six branched arms of ice.
void drawSnowflake(Pen& pen, const Walk& walk) {
  const double reach = 7.5 - .25 * (2 - std::abs(walk.step - 2));
  // One pass draws all six arms in one tone. The dark pass has to be complete before the light
  // one, or the rim of a later arm would cut across the light line of an earlier one in the
  // middle.
  auto arms = [&](double width, Color color) {
    pen.around(6, [&](int) {
      pen.stroke(line({{0, 0}, {reach, 0}}), width, color);
      for (int side : {1, -1}) pen.stroke(line({{6.5, 2.3 * side}, {4.5, 0}}), width, color);
    });
  };
  arms(2.7, gray(0, .85));
  arms(1.35, gray(.95));
  hull(pen, walk, regular(6, 2.9, pi / 6, .2), .3, .8);
  eye(pen, walk, 0, 0, 1.1);
}

// Square teeth, and the hands of a clock.
void drawGear(Pen& pen, const Walk& walk) {
  const int teeth = walk.family.arms * 2;
  // The turn is shut in here so that the dial and the hands drawn afterwards do not go round with
  // the teeth.
  pen.apart([&] {
    pen.turn(walk.turned(teeth));
    Points rim;
    for (int i = 0; i < teeth; ++i) {
      const double at = i * 2 * pi / teeth, half = pi / teeth;
      // The corners must come in rising angle or the outline crosses itself. With eight teeth half
      // is 22.5 degrees: the flank climbs from -22.5 to -16.2, the top lasts to 6.75 and the foot
      // is reached at 13.05.
      for (auto [radius, angle] :
           {std::pair{5.6, -half}, {7.6, -half * .72}, {7.6, half * .3}, {5.6, half * .58}}) {
        rim.push_back(polar(radius, at + angle));
      }
    }
    hull(pen, walk, polygon(rim, .25), .55, 1);
  });
  pen.dot(0, 0, 3.9, gray(0, .92));
  pen.stroke(circle(0, 0, 3.7), .6, gray(.8));
  // The long hand goes a quarter turn per step, hence once round in a loop of four; the short one
  // stands still.
  pen.stroke(line({polar(2.9, -walk.step * pi / 2), {0, 0}, polar(2, .8)}), 1.3, white);
}

// Nobody lies in it any more.
void drawCoffin(Pen& pen, const Walk& walk) {
  const double lid = .7 * walk.swing();
  Points half = {{0, 7.6}, {2.3, 7.6}, {4.6, 2.4}, {2.9, -7.6}, {0, -7.6}};
  hull(pen, walk, cut(walk, symmetric(half), .6), .08, .8);
  // These changes stay in force to the end, so the cross slides, tilts and shrinks with the lid.
  pen.move(lid, 0).turn(lid * .09).scale(.8);
  hull(pen, walk, cut(walk, symmetric(half), .6), .42, 1);
  pen.outlined(line({{0, 5.4}, {0, -4.6}}), 1.5, white, .6);
  pen.outlined(line({{-2.4, 2}, {2.4, 2}}), 1.5, white, .6);
}

// Bones tied together crosswise.
void drawBones(Pen& pen, const Walk& walk) {
  pen.turn(pi / 4 + walk.turned(4));
  Shape bones = [](cairo_t* cairo) {
    for (int i = 0; i < 2; ++i) {
      // The rotations add up: one bone at 90 degrees, the next at 180. Half a turn is left over,
      // under which the crossed pair looks the same.
      cairo_rotate(cairo, pi / 2);
      for (int end : {1, -1}) {
        for (int side : {1, -1}) circle(end * 6.1, side * 1.15, 1.5)(cairo);
      }
      box(-6, -1.1, 12, 2.2)(cairo);
    }
  };
  // Stroke before fill: the fill hides the inner half of the stroke and the seams between knobs
  // and shafts, which leaves a dark rim of .8 round one silhouette.
  pen.stroke(bones, 1.6, gray(0, .85));
  pen.fill(bones, gray(.88));
  hull(pen, walk, circle(0, 0, 2.7), .2, .8);
  eye(pen, walk, 0, 0, 1.2);
}

// Tendrils that wind outwards, a leaf on each.
void drawVine(Pen& pen, const Walk& walk) {
  pen.turn(walk.turned(3));
  pen.around(3, [&](int) {
    pen.outlined(path("M1.5 0 C5 -3.6 8.4 .6 6 3.6 C4.8 5 3 4.4 3.4 2.8"), 1.3, gray(.9), .6);
    hull(pen, walk, path("M5.6 -2 C5.4 -4.4 6.6 -5.6 4 -6.6 C2.8 -4.8 3.4 -2.6 5.6 -2 Z"), .5, .6);
  });
  hull(pen, walk, circle(0, 0, 2.6), .25, .8);
  eye(pen, walk, 0, 0, 1.2);
}

// A grapnel: arms with barbed ends.
void drawAnchor(Pen& pen, const Walk& walk) {
  pen.turn(pi / 2 + .12 * walk.swing());
  pen.around(3, [&](int) {
    pen.outlined(line({{0, 0}, {6, 0}}), 1.6, white, .7);
    pen.outlined(arc(6.6, -.5, .5), 1.6, white, .7);
    // Barbs begin at the ends of the arc above, so the radius 6.6 and the angle .5 have to agree
    // in both lines.
    for (int side : {1, -1}) pen.outlined(line({polar(6.6, .5 * side), {4.3, 2.5 * side}}), 1.1, white, .5);
  });
  hull(pen, walk, circle(0, 0, 2.7), .2, .9);
  eye(pen, walk, 0, 0, 1.15);
}

}  // namespace art
