// Money, score, warnings and the other small signs of the battle.
#include "art/battle/icons.h"

#include "art/kit/gallery.h"

namespace art {

// The dark ring is 1 wider than the golden one on the same circle, which leaves a rim of .5 inside
// and outside. It ends at 3.9 + 1.6 = 5.5, within the 6 that a 12 unit image has to each side.
void drawRingIcon(Pen& pen) {
  pen.stroke(circle(0, 0, 3.9), 3.2, Color{.30, .19, .02});
  pen.stroke(circle(0, 0, 3.9), 2.2,
             Paint({-4, -4}, {4, 4},
                   {{0, Color{1, .93, .55}}, {.5, Color{1, .78, .10}}, {1, Color{.86, .50, .04}}}));
}

void drawNaniteIcon(Pen& pen, Color color) {
  for (int i = 0; i < 3; ++i) {
    Point at = polar(2.9, i * 2 * pi / 3 - pi / 2);
    // One cell sits at -2.9 and two at 1.45, so the group reaches further up than down; the shift
    // brings it nearer the middle.
    at.y += .5;
    Shape cell = regular(6, 2.85, pi / 6, .3, at.x, at.y);
    pen.fill(cell, Paint({at.x - 2, at.y - 2}, {at.x + 2, at.y + 2},
                         {{0, hot(color, .55)}, {1, shaded(color, .72)}}));
    pen.stroke(cell, .7, Color{.03, .12, .17});
  }
}

void drawHand(Pen& pen) {
  Shape hand = path(
      "M-23 -15 C-21 -18 -17 -17 -15 -14.5 L-6 -5 C-4 -8 0 -8 2 -5.5 C4 -8 8 -7.6 9.4 -5 C11.5 -7 15 -6 16 "
      "-3.4 "
      "C20 2 23 6 22 12 C21 18 14 19.6 8 18.6 C1 17.6 -5 13 -9 9 C-13 5.6 -15.6 4 -14 1.6 C-12.6 -.4 -9.6 .2 "
      "-7.4 1.6 "
      "L-20 -10.4 C-22.6 -12.4 -24 -13.4 -23 -15 Z");
  // The shadow goes first and in its own state, so that its offset does not move the hand drawn
  // over it.
  pen.apart([&] {
    pen.move(1, 1.8);
    pen.fill(hand, gray(0, .5));
  });
  pen.fill(hand, vertical(-17, 19, white, gray(.78)));
  pen.stroke(hand, 1.3, gray(.08));
  for (Points fold :
       {Points{{-1.8, -3}, {1.6, 2}}, Points{{5.6, -3.8}, {8.6, 1}}, Points{{12.4, -2.6}, {14.6, 1.6}}}) {
    pen.stroke(line(fold), 1, gray(.45));
  }
}

namespace {

// Lies over the picture of the weapon that does no harm, and is tinted in its colour.
void drawResistanceSign(Pen& pen) {
  constexpr double radius = 10.3;
  const Shape bar = line({polar(radius, -pi / 4), polar(radius, pi * .75)});
  // Both dark strokes come before both white ones; otherwise the bar's rim would cut through the
  // white circle.
  pen.stroke(circle(0, 0, radius), 3, gray(0, .75));
  pen.stroke(bar, 3.4, gray(0, .85));
  pen.stroke(circle(0, 0, radius), 1.7, white);
  pen.stroke(bar, 1.7, white);
}

// An open spanner that swings to and fro round its jaw. The dark rim keeps it apart from any weapon below.
void drawTool(Pen& pen, int frame) {
  constexpr double jaw = 1.75, head = 4.3, shaft = 1.35, end = 10.6;
  // Right half of the outline, from the floor of the jaw over its tip, round the head and down the
  // shaft. It begins and ends at x = 0, where the mirrored half joins it.
  Points half = {{0, .9}, {jaw * .6, .9}, {jaw, 0}, {jaw, -3.6}, {jaw + 1, -3.5}};
  for (double angle = -.75; angle < 1.2; angle += .19) half.push_back(polar(head, angle));
  for (Point corner : Points{{shaft, head + .4}, {shaft, end - 1}, {shaft - .7, end}, {0, end}})
    half.push_back(corner);
  const Shape spanner = polygon(symmetric(half), .25);
  // The move comes last and so acts within the turned axes: the point 3.2 down the spanner, near
  // the middle of its length from -3.6 to 10.6, lands on the pivot.
  pen.turn(-.78 + .25 * wave((frame - 1) / 4.0)).scale(.95).move(0, -3.2);
  pen.stroke(spanner, 2.2, gray(.04));
  pen.fill(spanner, Paint({-4, 0}, {4, 0}, {{0, white}, {1, gray(.72)}}));
}

const Chapter icons([](Gallery& gallery) {
  gallery.image("images/icon_credits.png", 12, 12, drawRingIcon);
  gallery.image("images/icon_nanites.png", 64, 64, [](Pen& pen) {
    // The icon is drawn for a frame of 12 units, so it is enlarged to fill 64.
    pen.scale(64 / 12.0);
    drawNaniteIcon(pen);
  });
  gallery.image("images/txt_loading.png", 72, 24,
                [](Pen& pen) { pen.text("loading", 0, 5, 17, palette::caption); });
  gallery.image("images/ordvane/resistance_warning_symbol.png", 24, 24, drawResistanceSign);
  gallery.image("images/quillmere/hand.png", 53, 42, drawHand);
  gallery.sheet("images/tool.png", 16, 16, 5, 2, drawTool);
  gallery.image("images/enemystatusbar_fill.png", 12, 2, [](Pen& pen) {
    pen.fill(box(-6, -1, 12, 2), gray(0, .9));  // keeps the bars of a crowd apart
    pen.fill(box(-5.2, -1, 10.4, 2, .4), white);
  });
});

}  // namespace
}  // namespace art
