// Settings, rating, shop and casual play.
#include <algorithm>

#include "art/kit/gallery.h"

namespace art {
namespace {

using namespace palette;

// 1 music, 2 voice, 3 effects.
void speaker(Pen& pen, int kind) {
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
  const bool isChosen = frame % 2 == 0;
  Shape swatch = regular(6, 27, 0, 4);
  pen.fill(swatch, white);
  pen.stroke(swatch, isChosen ? 3 : 1.6, gray(isChosen ? 1 : .6));
  if (isChosen) pen.outlined(line({{-10, 1}, {-3, 8}, {11, -8}}), 4, white, 2);
}

void rateStar(Pen& pen, bool isLit) {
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

// A lit plate, set into a dark frame; the icon lies in a window at the left, the price in one at the lower
// right.
void pack(Pen& pen, Color top, Color bottom, Color rim, bool hasPrice) {
  constexpr double width = 800, height = 194;
  Shape frame = cutBox(width, height, 36, 36, 8), plate = cutBox(width - 34, height - 34, 28, 28, 5);
  pen.layer(5, .55, [&] { pen.stroke(frame, 8, rim); });
  pen.fill(frame, vertical(-height / 2, height / 2, shaded(bottom, .42), shaded(bottom, .2)));
  pen.innerStroke(frame, 5, rim);
  pen.fill(plate, vertical(-height / 2, height / 2, top, bottom));
  pen.inside(plate, [&] {
    for (int i = 0; i < 14; ++i) {
      for (int j = -2; j <= 2; ++j) {
        const double x = -190 + i * 48, y = j * 55.4 + (i % 2 ? 27.7 : 0);
        const double nearer = std::max(0., (x - 40) / 400);
        pen.fill(regular(6, 27, 0, 3, x, y), gray(1, (i * 7 + j * 3) % 4 ? .05 * nearer : .3 * nearer));
        pen.stroke(regular(6, 32, 0, 0, x, y), 2, gray(1, .06 + .12 * nearer));
      }
    }
    pen.fill(box(-width / 2, -height / 2, width, height * .46), gray(1, .13));
    pen.layer(7, .6, [&] { pen.stroke(plate, 14, hot(top, .55)); });
  });
  auto window = [&](const Shape& shape) {
    pen.fill(shape, gray(.055, .94));
    pen.inside(shape, [&] { pen.layer(5, .5, [&] { pen.stroke(shape, 10, shaded(rim, .7)); }); });
    pen.innerStroke(shape, 3.4, shaded(bottom, .5));
  };
  pen.apart([&] {
    pen.move(-302, 0);
    window(cutBox(154, 154, 26, 26, 5));
    pen.glow(0, 0, 76, accent[5], .3);
  });
  if (hasPrice) {
    pen.apart([&] {
      pen.move(212, 43);
      window(cutBox(330, 74, 16, 16, 4));
    });
  }
}

void normalPack(Pen& pen) { pack(pen, rgb(150, 232, 120), rgb(76, 168, 66), rgb(190, 255, 160), true); }
void bestPack(Pen& pen) { pack(pen, rgb(255, 224, 104), rgb(226, 148, 22), rgb(255, 243, 180), true); }
void videoPack(Pen& pen) { pack(pen, rgb(104, 98, 232), rgb(52, 44, 140), rgb(160, 156, 255), false); }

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
  for (int side : {1, -1}) pen.stroke(line({{-5, -5. * side}, {5, 5. * side}}), 2.8, white);
}

void cardGround(Pen& pen) {
  Shape card = cutBox(424, 462, 26, 26, 8);
  pen.fill(card, vertical(-231, 231, gray(.135), gray(.07)));
  pen.inside(card, [&] {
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
  pen.text(letter, 0, 17, 48, white);
}

void applicationIcon(Pen& pen) {
  pen.fill(box(-96, -96, 192, 192, 36), vertical(-96, 96, rgb(38, 36, 74), ground));
  pen.glow(0, 0, 92, accent[5], .6);
  for (auto [radius, width] : {std::pair{72., 10.}, {54., 3.}}) {
    pen.stroke(regular(6, radius, 0, 3), width, radius > 60 ? hot(accent[5], .35) : faded(accent[5], .6));
  }
  pen.stroke(arcs(40, 3, 1.45, .3), 5, hot(accent[5], .3));
  pen.dot(0, 0, 24, Paint({0, 0}, 0, 25, {{0, white}, {.66, hot(accent[5], .92)}, {1, accent[5]}}));
}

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
  gallery.image("images/ordvane/casualbg.png", 432, 470, cardGround);
  gallery.image("images/ordvane/logo-twitter.png", 86, 86, [](Pen& pen) { socialPage(pen, accent[5], "t"); });
  gallery.image("images/ordvane/logo-instagram.png", 86, 86,
                [](Pen& pen) { socialPage(pen, accent[8], "i"); });
  gallery.image("images/ordvane/logo-facebook.png", 86, 86,
                [](Pen& pen) { socialPage(pen, accent[6], "f"); });
  gallery.image("Icon-xxxhdpi.png", 192, 192, applicationIcon);
});

}  // namespace
}  // namespace art
