// Enemies with a front, which face their way.
#include <cmath>

#include "art/battle/enemy_parts.h"

namespace art {

// An arrow head with a flickering engine.
void drawDelta(Pen& pen, const Walk& walk) {
  // One length per step, so four entries are needed. The tip wanders between -5.6 and -7, while
  // the base at -3.2 stays hidden: the hull, drawn later, reaches back to -4.24 at x = 1.5.
  constexpr double flames[] = {1.2, 2.2, 1.6, 2.6};
  pen.fill(polygon({{-1.5, -3.2}, {1.5, -3.2}, {0, -4.4 - flames[walk.step]}}, .3), white);
  hull(pen, walk, cut(walk, {{0, 7.7}, {6.9, -5.6}, {4.6, -6.8}, {0, -3}, {-4.6, -6.8}, {-6.9, -5.6}}, .7),
       .34, .95);
  // A family with a dot for an eye gets a slit along the nose instead.
  if (walk.family.eye == Eye::dot) {
    pen.stroke(line({{0, 4.2}, {0, -.6}}), 1.3, white);
  } else {
    eye(pen, walk, 0, 1, 1.1);
  }
}

// A dart on swept legs.
void drawSprinter(Pen& pen, const Walk& walk) {
  pen.mirrored([&](int side) {
    // Mirroring flips x alone, so without the side both flanks would step in time. The hind leg
    // below takes the swing with the opposite sign, which makes legs that stand diagonally move
    // together.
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
      // Four steps of .9 make 3.6, the distance between two marks, so the track runs on without a
      // jump when the loop starts again.
      double y = -6.6 + i * 3.6 + walk.step * .9;
      // The last mark would hang over the end: at step 3 it stands at 6.9 and would reach 8, but
      // the track ends at 7.2.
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
  // The sway moves the hem and leaves the hood alone. The points take different shares of it, so
  // the veil ripples instead of shifting as a piece: at w = 1 the middle tip goes from .2 to 1.6,
  // a notch just from 2.4 to 3.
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
    // Dark sockets, painted before the eyes so that these stand out from the hood.
    pen.fill(polygon({{.9, 2.6}, {3.9, 1.2}, {3.7, 4}, {1.7, 4.6}}, .5), gray(0, .95));
  });
  eyes(pen, 2.5, 3.1, .75);
}

// Split shell, six legs, mandibles.
void drawBeetle(Pen& pen, const Walk& walk) {
  pen.mirrored([&](int side) {
    for (int i = 0; i < 3; ++i) {
      // The signs of side and row together give two groups of three: front and hind leg of one
      // flank go with the middle leg of the other.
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
  // Knees and feet of the right half, front to back. Both lists are read with the same index, so
  // they must keep the same order and length.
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
  // From tail to head, so that each segment lies over the one behind it and the head, number 0,
  // ends up on top.
  for (int i = 4; i >= 0; --i) {
    // The phase makes a full circle in four steps, and the lag of 1.25 per segment sends the bend
    // along the body. Neighbours differ by at most 1.46 in x, so the last two, 2.9 apart in y,
    // have centres within 3.25 of each other; their radii add up to 3.45 and the chain holds
    // together.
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
  // The squeeze is confined to the wings. The eyes below move inwards by the same factor, from
  // 1.25 to .9 at the narrowest, but stay round because they are drawn outside it.
  pen.apart([&] {
    pen.scale(wings, 1);
    hull(pen, walk,
         polygon(symmetric({{0, 6.6}, {2.2, 4.4}, {7.7, -1.8}, {7.2, -4.6}, {3.2, -2}, {0, -3.6}}), .7), .34,
         .95);
  });
  eyes(pen, 1.25 * wings, 3.4, .7);
  pen.stroke(line({{0, 1.2}, {0, -1.4}}), 1.1, white);
}

// A bell that pumps, tentacles trail behind.
void drawJelly(Pen& pen, const Walk& walk) {
  double pump = .5 * (2 - std::abs(walk.step - 2));
  for (int i = 0; i < 4; ++i) {
    // Four tentacles at -3.75, -1.25, 1.25 and 3.75, neighbours swaying against each other. They
    // start at y = 0, where the bell drawn later covers their roots.
    double x = (i - 1.5) * 2.5, sway = walk.swing() * (i % 2 ? 1 : -1);
    pen.outlined(
        [=](cairo_t* cairo) {
          cairo_move_to(cairo, x, 0);
          cairo_curve_to(cairo, x + sway, -3, x - sway * 1.5, -4.5, x + sway * .8, -7);
        },
        1, gray(.85), .5);
  }
  // Set after the tentacles, so just the bell with its shine and eye pumps: at the peak it has .92
  // of its width and 1.05 of its length.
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
  // The thread lines run straight from -5 to 5 and past the cone's flanks; the clip trims them to
  // its outline.
  pen.inside(cone, [&] {
    for (int i = -1; i < 4; ++i) {
      // Four steps of .8 add up to the spacing of 3.2, so each line arrives where the next one
      // started and the thread seems endless.
      double y = -3 + i * 3.2 + walk.step * .8;
      pen.stroke(line({{-5, y - 1}, {5, y + 1.2}}), 1.1, gray(.02));
    }
  });
  eye(pen, walk, 0, -4.8, 1);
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
  // Legs and claws are already drawn, so this rocks the body and the eye alone.
  pen.turn(snap * .2);
  hull(pen, walk, cut(walk, {{-2.6, 2.6}, {2.6, 2.6}, {4.8, 0}, {3.6, -4.4}, {-3.6, -4.4}, {-4.8, 0}}, 1.4),
       .26, 1);
  eye(pen, walk, 0, -.6, 1.4);
}

// A hot head and a torn tail.
void drawComet(Pen& pen, const Walk& walk) {
  for (int i = 0; i < 3; ++i) {
    // The remainder is taken before the product. At step 0 the middle streak is 6.3 long and the
    // outer ones 5.2, at step 1 they are 7.4 and 4.1: the middle grows while its neighbours
    // shrink.
    double x = (i - 1) * 3, length = (i == 1 ? 7.4 : 5.2) - (walk.step + i) % 2 * 1.1;
    pen.outlined(line({{x, 1}, {x * .75, -length}}), 1.4, gray(i == 1 ? 1 : .75), .6);
  }
  hull(pen, walk,
       path("M0 7.6 C4.6 7.6 6.4 3.4 4.6 -.4 C3.4 .6 2.4 .2 1.8 -1.4 C1.2 0 -1.2 0 -1.8 -1.4 C-2.4 .2 -3.4 "
            ".6 -4.6 -.4 C-6.4 3.4 -4.6 7.6 0 7.6 Z"),
       .34, .95);
  eye(pen, walk, 0, 3.5, 1.6);
}

// A cluster of splinters.
void drawShard(Pen& pen, const Walk& walk) {
  const double slip = .5 * walk.swing();
  pen.mirrored([&](int side) {
    // The outer two corners slide, up on one side and down on the other. The inner two stay put
    // beneath the core drawn next, so no gap opens.
    hull(pen, walk, polygon({{1.4, 3}, {5.4, -1.6 + slip * side}, {6, -6 + slip * side}, {1, -3.4}}, .2), .3,
         .8);
  });
  hull(pen, walk, polygon({{0, 7.7}, {2.7, 0}, {1.7, -7.4}, {-1.7, -7.4}, {-2.7, 0}}, .2), .42, .95);
  pen.fill(polygon({{.2, 6}, {1.9, .2}, {.2, -1}}, .1), gray(1, .6));
  eye(pen, walk, 0, -2.6, 1.05);
}

// Scalloped wings that beat, ears in front.
void drawBat(Pen& pen, const Walk& walk) {
  // Used without the side, so both wings beat together. Each corner takes a larger share the
  // farther out it lies, from none at the body to the whole at the tip, which bends the wing.
  const double beat = .9 * walk.swing();
  pen.mirrored([&](int) {
    hull(pen, walk,
         polygon({{.8, 3},
                  {4, 3.8 + beat * .4},
                  {7.6, 1 + beat},
                  {7.3, -4.8 + beat},
                  {5.6, -2 + beat * .6},
                  {4.2, -4.6 + beat * .5},
                  {2.8, -1.8},
                  {.8, -3}},
                 .3),
         .3, .85);
    hull(pen, walk, polygon({{.4, 4.6}, {1.9, 7.6}, {2.3, 3.6}}, .2), .6, .5);
  });
  hull(pen, walk, cut(walk, symmetric({{0, 5.6}, {2, 4.4}, {1.9, 0}, {0, -5}}), .9), .2, .85);
  eyes(pen, .95, 3.2, .7);
}

// A lightning that came to stay.
void drawBolt(Pen& pen, const Walk& walk) {
  // One entry per step. Hull gets .4, .7, .5 and .8 in turn, an uneven order that reads as flicker
  // rather than as a pulse.
  constexpr double flash[] = {0, .3, .1, .4};
  hull(pen, walk,
       polygon({{2.8, -7.6}, {-3.4, -7.2}, {-5, .6}, {-1.2, .2}, {-1.6, 7.7}, {5.2, -2}, {1.2, -1.8}}, .3),
       .4 + flash[walk.step], 1.05);
  eye(pen, walk, -.7, -3.2, 1.2);
}

// A bolt that screws itself along.
void drawScrew(Pen& pen, const Walk& walk) {
  // The same shape serves as the body and as the clip for the thread, so the two cannot drift
  // apart.
  Shape shaft = polygon({{-2.3, -3}, {2.3, -3}, {2.3, 5}, {0, 7.7}, {-2.3, 5}}, .3);
  hull(pen, walk, shaft, .5, .8);
  pen.inside(shaft, [&] {
    for (int i = -1; i < 5; ++i) {
      // As with the drill, four steps of .65 make up the spacing of 2.6. The head is drawn
      // afterwards, over the rear end of the shaft.
      const double y = -3.4 + i * 2.6 + walk.step * .65;
      pen.stroke(line({{-3, y - .7}, {3, y + .7}}), 1, gray(.04));
    }
  });
  hull(pen, walk,
       cut(walk, {{-5.8, -5}, {-3.2, -7.4}, {3.2, -7.4}, {5.8, -5}, {3.6, -2.4}, {-3.6, -2.4}}, .5), .3, 1);
  eye(pen, walk, 0, -4.8, 1.25);
}

// A stone with a cross; it hops.
void drawTomb(Pen& pen, const Walk& walk) {
  // Turned before anything is drawn, so plinth, stone and cross rock as one piece.
  pen.turn(.12 * walk.swing());
  hull(pen, walk, box(-6.2, -7.5, 12.4, 3.6, .6), .16, .8);
  hull(pen, walk, path("M-5 -4.6 L-5 2.4 C-5 5.8 -2.8 7.6 0 7.6 C2.8 7.6 5 5.8 5 2.4 L5 -4.6 Z"), .36, 1.05);
  pen.outlined(line({{0, 5.2}, {0, -2.4}}), 1.6, white, .7);
  pen.outlined(line({{-2.6, 2.4}, {2.6, 2.4}}), 1.6, white, .7);
}

// It carries its lightning in front.
void drawCloud(Pen& pen, const Walk& walk) {
  const double swell = .25 * walk.swing();
  // Drawn before the cloud, whose lower edge lies near 3.5, so the start of the lightning at 2.6
  // is hidden and it seems to come out of it.
  pen.outlined(line({{1.4, 2.6}, {-1.2, 4.8}, {1.4, 5.2}, {-.6, 7.3}}), 1.3, white, .7);
  hull(
      pen, walk,
      [swell](cairo_t* cairo) {
        // Cairo joins each arc to the end of the one before with a straight line, so the order and
        // the angles make the outline. The swell is added on the left and taken off on the right:
        // at a swing of 1 the radii are 3.25 and 2.85.
        cairo_arc(cairo, -4.4, .6, 3 + swell, pi / 2, pi * 1.45);
        cairo_arc(cairo, -.8, -3.2, 4, pi * 1.05, pi * 1.85);
        cairo_arc(cairo, 4.4, .4, 3.1 - swell, -pi * .55, pi / 2);
        cairo_close_path(cairo);
      },
      .4, 1);
  pen.mirrored([&](int) { pen.dot(2.2, .4, 1.5, gray(0, .95)); });
  eyes(pen, 2.1, .7, .8);
}

// The hull of a boat with a hole in its deck.
void drawWreck(Pen& pen, const Walk& walk) {
  pen.turn(.09 * walk.swing());
  hull(pen, walk,
       path("M0 7.7 C3.8 4.4 4.8 .4 4 -5.2 L2.4 -7.4 L.8 -4.6 L-1 -7 L-2.8 -5.4 L-4 -6.4 C-4.8 .4 -3.8 4.4 0 "
            "7.7 Z"),
       .22, 1.1);
  pen.outlined(line({{-6.8, 1.6}, {6.8, .2}}), 1.3, white, .6);
  pen.stroke(line({{0, 5.4}, {0, 2.8}}), 1, gray(.9));
  eye(pen, walk, 0, -2.4, 1.4);
}

// A wound shell on a soft foot, two feelers.
void drawSnail(Pen& pen, const Walk& walk) {
  const double stretch = .5 * walk.swing();
  pen.mirrored([&](int side) {
    leg(pen, {{.9, 4}, {2.6, 6.9 + stretch * side * .5}}, 1, .95);
    // The knob has to carry the same stretch term as the feeler's end, or it would come loose from
    // it.
    pen.dot(2.7, 7 + stretch * side * .5, .85, white);
  });
  hull(pen, walk, polygon(symmetric({{0, 6}, {2.2, 4}, {2, -5}, {0, -7.6 - stretch * .1}}), 1.2), .6, .7);
  hull(pen, walk, circle(0, -1.2, 5), .28, 1);
  pen.apart([&] {
    pen.move(0, -1.2);
    pen.outlined(
        [](cairo_t* cairo) {
          // The radius grows by .3 per radian, from .5 to 3.65 at the last point, 10.5, so the
          // spiral stays well within the shell of radius 5.
          for (double turn = 0; turn < 10.6; turn += .3) {
            const Point at = polar(.5 + turn * .3, turn);
            // The comparison with zero is exact because the loop starts at 0 and then grows. The
            // first point must open the path without a line leading to it.
            turn == 0 ? cairo_move_to(cairo, at.x, at.y) : cairo_line_to(cairo, at.x, at.y);
          }
        },
        .95, white, .4);
  });
}

// Looks like a leaf until it moves.
void drawLeaf(Pen& pen, const Walk& walk) {
  pen.mirrored([&](int side) {
    for (int i = 0; i < 3; ++i) {
      // The gait of the beetle: on each flank the middle leg goes against the outer two, and the
      // flanks go against each other.
      const double y = 3.2 - i * 3.2, swing = walk.swing() * side * (i % 2 ? -1 : 1);
      leg(pen, {{2.4, y}, {6.2, y + .9 + swing * .8}, {7.3, y - .4 + swing}}, 1, .85);
    }
  });
  hull(pen, walk, path("M0 7.7 C5.6 5 6 -1.4 0 -7.7 C-6 -1.4 -5.6 5 0 7.7 Z"), .3, 1);
  pen.stroke(line({{0, 2.2}, {0, -6}}), .9, white);
  for (double y : {-.4, -3.2}) pen.stroke(line({{-2.5, y + 1.6}, {0, y}, {2.5, y + 1.6}}), .8, gray(.85));
  eyes(pen, 1.3, 4.2, .75);
}

}  // namespace art
