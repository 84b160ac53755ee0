// Settings, rating, shop and casual play.
#include <algorithm>

#include "art/kit/gallery.h"

namespace art {
namespace {

using namespace palette;

// 1 music, 2 voice, 3 effects.
void speaker(Pen& pen, int kind) {
  // The cone is shared by the three kinds; the sign to its right differs. A kind other than 1 or 2
  // gets the waves.
  pen.fill(polygon({{-16, -6}, {-9, -6}, {0, -14}, {0, 14}, {-9, 6}, {-16, 6}}, 1.4), white);
  if (kind == 1) {
    pen.stroke(line({{8, 9}, {8, -10}, {17, -13}, {17, 6}}), 2.6, white, false);
    pen.dot(5.6, 9.4, 3.2, white);
    pen.dot(14.6, 6.4, 3.2, white);
  } else if (kind == 2) {
    pen.stroke(path("M6 -9 L18 -9 L18 5 L12 5 L8 10 L8 5 L6 5 Z"), 2.4, white);
  } else {
    for (double radius : {8., 14.}) pen.stroke(arc(radius, -.8, .8, 2, 0), 2.8, white);
  }
}

void themeButton(Pen& pen, int frame) {
  // Even frames show the chosen state and odd ones the resting state. Nothing else depends on the
  // frame, so the five pairs of the sheet look alike.
  const bool isChosen = frame % 2 == 0;
  Shape swatch = regular(6, 27, 0, 4);
  pen.fill(swatch, white);
  pen.stroke(swatch, isChosen ? 3 : 1.6, gray(isChosen ? 1 : .6));
  // White on a white swatch, the tick depends on its outline to be seen.
  if (isChosen) pen.outlined(line({{-10, 1}, {-3, 8}, {11, -8}}), 4, white, 2);
}

void rateStar(Pen& pen, bool isLit) {
  // An angle of -pi / 2 puts the first tip straight up. Both states share this shape, so swapping
  // the pictures does not shift the star.
  Shape shape = star(5, 44, 20, -pi / 2, 3);
  if (isLit) {
    pen.glow(0, 0, 47, start, .5);
    pen.fill(shape, vertical(-44, 40, hot(start, .5), shaded(start, .85)));
    pen.innerStroke(shape, 3.4, hot(start, .7));
  } else {
    pen.fill(shape, gray(.13));
    pen.innerStroke(shape, 3.4, gray(.42));
  }
}

// Dark glass in a lit rim, like every wide button. The icon lies in a window at the left, the price on the
// glass; the label, which is dark, gets a lit strip above it.
void pack(Pen& pen, Color color, bool hasPrice) {
  // The image is 824 by 218, which leaves 12 on each side for the blurred rim. right, at 381, is
  // where the price strip ends, 19 inside the frame.
  constexpr double width = 800, height = 194, right = width / 2 - 19;
  Shape frame = cutBox(width, height, 36, 36, 8);
  pen.layer(6, .6, [&] { pen.stroke(frame, 8, color); });
  pen.fill(frame, Paint({0, -height / 2}, {0, height / 2},
                        {{0, shaded(color, .5)},
                         {.49, shaded(color, .32)},
                         {.51, shaded(color, .2)},
                         {1, shaded(color, .3)}}));
  pen.inside(frame, [&] {
    for (int i = 0; i < 14; ++i) {
      for (int j = -2; j <= 2; ++j) {
        // Columns up to 4 get 0 and the last gets .9, so the pattern strengthens to the right,
        // away from the icon. The point in 10. is needed: in integers the quotient would be 0 for
        // all 14 columns. Steps of 48 and 55.4 are 1.5 and sqrt(3) times the side of 32.
        const double nearer = std::max(0., (i - 4) / 10.), x = -190 + i * 48,
                     y = j * 55.4 + (i % 2 ? 27.7 : 0);
        pen.stroke(regular(6, 32, 0, 0, x, y), 2, faded(color, .05 + .2 * nearer));
        // Picks one cell in four along each column. The test against 0 also holds for the negative
        // sums that a negative j can give.
        if ((i * 7 + j * 3) % 4 == 0) pen.fill(regular(6, 27, 0, 3, x, y), faded(color, .22 * nearer));
      }
    }
    pen.layer(12, .45, [&] { pen.stroke(frame, 30, color); });
  });
  if (hasPrice) {
    // Cut like the frame where it meets its corner.
    Shape strip =
        polygon({{-200, -78}, {right - 22, -78}, {right, -56}, {right, -9}, {-186, -9}, {-200, -23}}, 4);
    pen.fill(strip, vertical(-78, -9, hot(color, .62), hot(color, .12)));
    // The gloss is wider than the strip and relies on the clip to take the strip's cut corners.
    pen.inside(strip, [&] { pen.fill(box(-200, -78, width, 31), gray(1, .2)); });
    pen.innerStroke(strip, 2.6, hot(color, .75));
  }
  pen.apart([&] {
    // The window spans -379 to -225, so it ends 25 before the strip begins at -200.
    pen.move(-302, 0);
    Shape window = cutBox(154, 154, 26, 26, 5);
    pen.fill(window, gray(.04, .9));
    pen.glow(0, 0, 80, accent[5], .5);
    pen.innerStroke(window, 3.4, faded(color, .6));
  });
  // Drawn last, so that the pattern and the inner glow do not cover the rim.
  pen.innerStroke(frame, 6, hot(color, .25));
}

void normalPack(Pen& pen) { pack(pen, accent[4], true); }
void bestPack(Pen& pen) { pack(pen, rgb(255, 190, 30), true); }
void videoPack(Pen& pen) { pack(pen, accent[7], false); }

void film(Pen& pen) {
  pen.fill(box(-27, -19, 54, 38, 5), accent[5]);
  for (double x = -22; x < 26; x += 9.4) {
    for (double y : {-16., 11.}) pen.fill(box(x, y, 5, 5, 1), gray(.08));
  }
  pen.fill(polygon({{-6, -9}, {10, 0}, {-6, 9}}, 1), white);
}

void closeShop(Pen& pen) {
  pen.dot(0, 0, 14.6, gray(.13));
  pen.stroke(circle(0, 0, 14), 1.8, accent[8]);
  // side flips the slope, which gives the two strokes of the cross. -5. has to be a double,
  // because an int product may not be narrowed inside braces.
  for (int side : {1, -1}) pen.stroke(line({{-5, -5. * side}, {5, 5. * side}}), 2.8, white);
}

void cardGround(Pen& pen, double height) {
  Shape card = cutBox(424, height, 26, 26, 8);
  pen.fill(card, vertical(-height / 2, height / 2, gray(.135), gray(.07)));
  pen.inside(card, [&] {
    // The range is fixed, so it limits the card's height. At 504 the odd columns begin at -228.8 -
    // 20.8 = -249.6, and the 2.4 left bare below the edge at -252 disappears under the rim of 5. A
    // taller card needs more rows.
    for (int i = -6; i <= 6; ++i) {
      for (int j = -6; j <= 6; ++j) {
        pen.stroke(regular(6, 24, 0, 0, i * 36, j * 41.6 + (i % 2 ? 20.8 : 0)), .8, gray(1, .035));
      }
    }
  });
  pen.innerStroke(card, 5, gray(.34));
}

void socialPage(Pen& pen, Color color, const std::string& letter) {
  pen.fill(cutBox(80, 80, 14, 14, 4), vertical(-40, 40, shaded(color, .75), shaded(color, .4)));
  pen.innerStroke(cutBox(80, 80, 14, 14, 4), 4, color);
  // The text is set 17 below the middle for a size of 48, about a third, so that the letter looks
  // centred.
  pen.text(letter, 0, 17, 48, white);
}

// The reactor of the name, as on the title, over the ground of the battle.
void applicationIcon(Pen& pen) {
  constexpr double side = 192, cell = 34;
  Shape card = box(-side / 2, -side / 2, side, side, 40);
  pen.inside(card, [&] {
    pen.fill(card, vertical(-side / 2, side / 2, rgb(70, 60, 190), rgb(16, 14, 44)));
    pen.glow(0, -6, 150, accent[7], .7);
    for (int column = -3; column <= 3; ++column) {
      for (int row = -3; row <= 3; ++row) {
        // 1.732 stands for sqrt(3). Negative odd columns give -1, which counts as true, so they
        // shift as well.
        const double x = column * cell * 1.5, y = (row + (column % 2 ? .5 : 0)) * cell * 1.732;
        if ((column * 5 + row * 3) % 4 == 0) pen.fill(regular(6, cell, 0, 0, x, y), gray(1, .05));
        pen.stroke(regular(6, cell, 0, 0, x, y), 1.4, gray(1, .10));
      }
    }
    pen.layer(9, .9, [&] { pen.stroke(regular(6, 68, 0, 3), 20, accent[5]); });
  });
  // The shadow has the same width of 25 as the dark ring drawn over it, so what shows is the part
  // pushed out by the move and the blur.
  pen.layer(2.4, .8, [&] {
    pen.move(3, 6);
    pen.stroke(regular(6, 68, 0, 2), 25, black);
  });
  Shape ring = regular(6, 68, 0, 1.5);
  pen.fill(ring, rgb(8, 13, 24));
  pen.stroke(ring, 25, rgb(5, 5, 18));
  // Width 18 over 25 leaves a dark rim of 3.5 on both sides. The flat sides lie 58.9 from the
  // middle and reach 67.9 with half the stroke, so the gradient from -68 to 68 spans the whole
  // band.
  pen.stroke(ring, 18,
             Paint({0, -68}, {0, 68},
                   {{0, white},
                    {.36, hot(accent[5], .6)},
                    {.55, accent[5]},
                    {.75, mix(nextWave, accent[5], .35)},
                    {1, hot(nextWave, .5)}}));
  pen.stroke(ring, 2.6, Paint({0, -68}, {0, 68}, {{0, shaded(accent[5], .6)}, {1, shaded(nextWave, .4)}}));
  pen.glow(0, 0, 62, accent[5], 1);
  pen.neon(arcs(37, 3, 1.45, .3), hot(accent[5], .3), {.width = 4.6});
  pen.dot(0, 0, 24, Paint({0, 0}, 0, 25, {{0, white}, {.7, hot(accent[5], .92)}, {1, accent[5]}}));
  // Follows the card's edge once the rest is in place, brighter at the top than at the bottom.
  pen.innerStroke(card, 2.2, vertical(-side / 2, side / 2, gray(1, .4), gray(1, .04)));
}

// image calls its drawer with the pen alone, so drawers that need more arguments are wrapped;
// sheet also passes the frame, which themeButton takes directly.
const Chapter sideScreens([](Gallery& gallery) {
  gallery.image("images/quillmere/lautsprecher.png", 42, 42, [](Pen& pen) { speaker(pen, 1); });
  gallery.image("images/quillmere/lautsprecher2.png", 42, 42, [](Pen& pen) { speaker(pen, 2); });
  gallery.image("images/quillmere/lautsprecher3.png", 42, 42, [](Pen& pen) { speaker(pen, 3); });
  gallery.sheet("images/ordvane/theme_buttons.png", 64, 64, 2, 5, themeButton);
  gallery.image("images/ordvane/theme_selector.png", 64, 64,
                [](Pen& pen) { pen.neon(regular(6, 28, 0, 4), start, {.width = 2.6}); });
  gallery.image("images/ratingpopup/ratestar_on.png", 98, 98, [](Pen& pen) { rateStar(pen, true); });
  gallery.image("images/ratingpopup/ratestar_off.png", 98, 98, [](Pen& pen) { rateStar(pen, false); });
  gallery.image("images/newshop/btn_normal_purchase.png", 824, 218, normalPack);
  gallery.image("images/newshop/btn_premium_purchase.png", 824, 218, bestPack);
  gallery.image("images/newshop/btn_video_watch.png", 824, 218, videoPack);
  gallery.image("images/newshop/videoicn.png", 64, 64, film);
  gallery.image("images/newshop/btn_closeshop.png", 32, 32, closeShop);
  // The height passed is 8 less than the image's, which leaves a margin of 4 at the top and
  // bottom, as the width of 424 in 432 does at the sides.
  gallery.image("images/ordvane/casualbg.png", 432, 470, [](Pen& pen) { cardGround(pen, 462); });
  gallery.image("images/ordvane/casualbg_lc.png", 432, 512, [](Pen& pen) { cardGround(pen, 504); });
  gallery.image("images/ordvane/logo-twitter.png", 86, 86, [](Pen& pen) { socialPage(pen, accent[5], "t"); });
  gallery.image("images/ordvane/logo-instagram.png", 86, 86,
                [](Pen& pen) { socialPage(pen, accent[8], "i"); });
  gallery.image("images/ordvane/logo-facebook.png", 86, 86,
                [](Pen& pen) { socialPage(pen, accent[6], "f"); });
  gallery.image("Icon-xxxhdpi.png", 192, 192, applicationIcon);
});

}  // namespace
}  // namespace art
