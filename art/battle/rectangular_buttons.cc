// The rectangular kind of buy button, with the bars and clocks that go with it.
#include <cmath>

#include "art/battle/shots.h"
#include "art/battle/weapons.h"
#include "art/kit/gallery.h"

namespace art {
namespace {

void drawButtonGround(Pen& pen, bool isOn) {
  Shape button = cutBox(46, 62, 6, 6, 1.5);
  pen.fill(button, vertical(-31, 31, gray(isOn ? .27 : .15), gray(isOn ? .13 : .09)));
  pen.innerStroke(button, 1.4, isOn ? palette::accent[5] : gray(.3));
  pen.fill(box(-18, 15, 36, 11, 2), gray(0, .5));  // the price lies here
}

// 1 off, 2 on, 3 and 4 the bar below the price, 5 an empty slot; then five weapons on, five off, and the rest
// likewise.
void drawButtonPart(Pen& pen, int frame) {
  if (frame <= 2) return drawButtonGround(pen, frame == 2);
  if (frame <= 4) {
    pen.fill(box(-20, 26, 40, 3, 1), frame == 3 ? gray(.25) : palette::accent[4]);
  } else if (frame == 5) {
    pen.stroke(cutBox(42, 58, 6, 6, 1.5), 1.2, gray(1, .2));
    for (Points bar : {Points{{-6, -5}, {6, -5}}, Points{{0, -11}, {0, 1}}})
      pen.stroke(line(bar), 2.4, gray(1, .25));
  } else if (frame <= 25) {
    int place = frame - 6;
    int type = place % 5 + 1 + place / 10 * 5;
    if (type > 7) return;
    bool isOn = place / 5 % 2 == 0;
    pen.tint(isOn ? palette::weapon[type] : gray(.42)).move(0, -8).scale(1.4);
    drawWeapon(pen, type);
  }
}

// A light that runs up a button.
void drawShimmer(Pen& pen, int frame) {
  if (frame > 11) return;
  double y = 38 - frame * 7;
  pen.inside(cutBox(46, 62, 6, 6, 1.5), [&] {
    pen.apart([&] {
      pen.additive();
      pen.fill(box(-24, y - 12, 48, 24),
               Paint({0, y - 12}, {0, y + 12}, {{0, gray(1, 0)}, {.5, gray(1, .6)}, {1, gray(1, 0)}}));
    });
  });
}

// A scale of 25 steps, of which the first ones are lit.
void drawRating(Pen& pen, int frame) {
  for (int i = 0; i < 25; ++i) {
    bool isLit = i < frame - 1;
    Color color = mix(palette::accent[4], palette::accent[5], i / 24.0);
    pen.fill(box(-74 + i * 6, -7, 4.4, 14, 1), isLit ? color : gray(.2));
  }
}

// A clock that empties in 24 steps; frame 25 is off.
void drawCountdown(Pen& pen, int frame) {
  Shape frameLine = cutBox(94, 24, 5, 5, 1);
  pen.fill(frameLine, gray(.1, .8));
  pen.innerStroke(frameLine, 1.4, gray(frame >= 25 ? .4 : .9));
  for (int i = 0; i < 24 && frame < 25; ++i) {
    if (i >= frame - 1) pen.fill(box(-42 + i * 3.5, -7, 2.4, 14, .5), white);
  }
}

// Cartridges in the empty slot: frame 1 rests, the others glint.
void drawCartridges(Pen& pen, int frame) {
  for (int i = 0; i < 3; ++i) {
    pen.apart([&] {
      pen.move((i - 1) * 20, 0).turn(-pi / 2).scale(3);
      pen.tint(i == frame - 2 ? white : gray(.6));
      drawRocket(pen);
    });
  }
}

void drawReplay(Pen& pen) {
  pen.stroke(arc(8.5, -.4, pi * 1.35), 3, palette::sign, false);
  pen.apart([&] {
    pen.turn(-.4).move(8.5, 0);
    pen.fill(polygon({{-5.5, 1}, {5.5, 1}, {0, -6.5}}, .6), palette::sign);
  });
}

const Chapter rectangularButtons([](Gallery& gallery) {
  gallery.sheet("images/weaponbuttons2.png", 48, 64, 5, 8, drawButtonPart);
  gallery.sheet("images/weaponbuttons_animoverlay.png", 48, 64, 5, 3, drawShimmer);
  gallery.image("images/weapon5emptyslot.png", 48, 64, [](Pen& pen) { drawButtonPart(pen, 5); });
  gallery.image("images/btn_fillbar.png", 85, 7,
                [](Pen& pen) { pen.fill(box(-42, -3, 84, 6, 1.5), vertical(-3, 3, white, gray(.75))); });
  gallery.sheet("images/status_glowbars.png", 154, 23, 1, 26, drawRating);
  gallery.sheet("images/nextwavetimer.png", 98, 28, 10, 3, drawCountdown);
  gallery.sheet("images/weaponselect/SW_overlay.png", 95, 95, 4, 1, drawCartridges);
  gallery.image("images/btn_replay.png", 32, 32, drawReplay);
});

}  // namespace
}  // namespace art
