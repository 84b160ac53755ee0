// The first controls, the platforms and the ground of the oldest battles.
#include <cmath>

#include "art/battle/scenes.h"
#include "art/battle/weapons.h"
#include "art/kit/gallery.h"

namespace art {
namespace {

constexpr Color steel = gray(.30), deep = gray(.09);

// A bar with a step in the middle; the bright edge is on the field's side.
void drawTopBar(Pen& pen) {
  const Points edge = {{-192, 12}, {-62, 12}, {-58, 15}, {58, 15}, {62, 12}, {192, 12}};
  Points plate = edge;
  plate.push_back({192, -16});
  plate.push_back({-192, -16});
  pen.fill(polygon(plate), vertical(-16, 15, gray(.16), gray(.26)));
  pen.halo(line(edge), .6, palette::accent[5], .6);
  pen.stroke(line(edge), 1, faded(palette::accent[5], .75));
}

void drawBottomBar(Pen& pen) {
  const Points edge = {{-180, -28}, {-120, -28}, {-108, -36}, {180, -36}};
  Points plate = edge;
  plate.push_back({180, 37});
  plate.push_back({-180, 37});
  pen.fill(polygon(plate), vertical(-37, 37, gray(.24), gray(.10)));
  pen.halo(line(edge), .6, palette::accent[5], .6);
  pen.stroke(line(edge), 1, faded(palette::accent[5], .75));
}

// Off, on, the bar's bed, the same filled, an empty slot; then each weapon lit and dark.
void drawBuyButton(Pen& pen, int frame) {
  constexpr double width = 46, height = 62;
  Shape plate = cutBox(width, height, 6, 6, 1);
  const auto body = [&](Color top, Color edge) {
    pen.fill(plate, vertical(-height / 2, height / 2, top, deep));
    pen.innerStroke(plate, 1.1, edge);
  };
  if (frame == 1) return body(gray(.17), gray(.3));
  if (frame == 2) return body(mix(steel, palette::accent[5], .25), palette::accent[5]);
  if (frame == 3 || frame == 4) {
    pen.fill(box(-21.5, 24.6, 43, 4.8, 1), frame == 3 ? gray(0, .75) : faded(palette::accent[4], .5));
    return;
  }
  if (frame == 5) {
    pen.stroke(plate, 1, gray(.4));
    return;
  }
  const bool isLit = (frame >= 6 && frame <= 10) || (frame >= 16 && frame <= 20);
  const int type = frame <= 15 ? (frame - 6) % 5 + 1 : (frame - 16) % 5 + 6;
  if (type > 7) return;
  pen.move(0, -9);
  if (isLit) pen.glow(0, 0, 20, palette::weapon[type], .4);
  pen.scale(1.45).tint(isLit ? palette::weapon[type] : gray(.42));
  drawWeapon(pen, type);
}

// A band of light that runs over a lit button; the game tints it. After the eleventh frame there is none.
void drawShimmer(Pen& pen, int frame) {
  constexpr int last = 11;
  if (frame > last) return;
  constexpr double width = 46, height = 62, slope = 14;
  const double x = -width / 2 - slope + (width + 2 * slope) * (frame - 1) / (last - 1);
  constexpr Point side = {13, 13 * 2 * slope / height};  // square to the band
  pen.fill(cutBox(width, height, 6, 6, 1), Paint({x - side.x, -side.y}, {x + side.x, side.y},
                                                 {{0, gray(1, 0)}, {.5, gray(1, .45)}, {1, gray(1, 0)}}));
}

void drawFillBar(Pen& pen) {
  pen.fill(box(-42.5, -3.5, 85, 7), vertical(-3.5, 3.5, hot(palette::accent[4], .3), palette::accent[4]));
}

// Back of the wave display, twice; then its frame: still, and when a wave can be called.
void drawWaveDisplay(Pen& pen, int frame) {
  Shape disc = regular(6, 29, pi / 6, 3);
  if (frame <= 2) return pen.fill(disc, gray(.05));
  const Color light = frame == 3 ? palette::accent[5] : palette::accent[2];
  pen.stroke(disc, 4.5, gray(.2));
  if (frame == 4) pen.halo(disc, 1, light, 1);
  pen.innerStroke(disc, 1.3, light);
  pen.stroke(line({{-12, 1}, {12, 1}}), .8, gray(1, .5));
}

// Each weapon stands on one of its own.
void drawPlatform(Pen& pen, int type) {
  const Color color = palette::weapon[type];
  const int corners = type == 1 ? 6 : type == 2 ? 8 : type == 3 ? 4 : type == 4 ? 12 : type == 5 ? 5 : type;
  Shape plate = regular(corners, 15, corners == 4 ? pi / 4 : 0, 2);
  pen.apart([&] { pen.move(.6, 1.2).fill(plate, gray(0, .4)); });
  pen.fill(plate, vertical(-15, 15, mix(gray(.34), color, .25), gray(.12)));
  pen.innerStroke(plate, 1.4, mix(color, gray(.5), .25));
  pen.around(corners, [&](int) { pen.dot(10.4, 0, .8, color); });
}

// The cartridges in its middle are a picture of their own.
void drawEmptySlot(Pen& pen) {
  pen.stroke(arcs(20, 12, .32, 0, 0, -4), 1.6, gray(.5));
  pen.dot(0, -4, 17, gray(.05, .7));
  pen.dot(13, 10, 7, gray(.05));
  for (Points bar : {Points{{8.5, 10}, {17.5, 10}}, Points{{13, 5.5}, {13, 14.5}}})
    pen.stroke(line(bar), 2.4, palette::accent[4], false);
}

// Three cartridges of which one after the other lights up; in the first frame they rest.
void drawCartridges(Pen& pen, int frame) {
  for (int i = 0; i < 3; ++i) {
    const bool isLit = frame == i + 2;
    const Color color = isLit ? palette::accent[2] : mix(gray(.5), palette::accent[2], .3);
    pen.apart([&] {
      pen.move((i - 1) * 25, 0);
      if (isLit) pen.glow(0, -6, 22, color, .9);
      const Shape tip = path("M-9 -12 C-9 -26 -4 -35 0 -38 C4 -35 9 -26 9 -12 Z");
      pen.fill(tip, isLit ? hot(color, .6) : gray(.62));
      pen.fill(box(-9, -9, 18, 36, 1.5), isLit ? hot(color, .25) : color);
      pen.fill(box(-11, 30, 22, 6, 1.5), isLit ? color : shaded(color, .7));
    });
  }
}

// Cut into tiles of 16 units.
void drawGround(Pen& pen) {
  constexpr double width = 384, height = 608, side = 16;
  pen.fill(box(-width / 2, -height / 2, width, height), palette::ground);
  pen.dot(0, 0, 340, Paint({0, 0}, 0, 340, {{0, gray(1, .05)}, {1, gray(0, .25)}}));
  Chance chance(9);
  for (int column = -9; column <= 9; ++column) {
    for (int row = -12; row <= 12; ++row) {
      const double x = column * side * 1.5, y = (row + (column % 2 ? .5 : 0)) * side * std::sqrt(3);
      if (chance.below(5) == 0)
        pen.fill(regular(6, side - 1.5, 0, 0, x, y), gray(1, chance.between(.01, .035)));
      pen.stroke(regular(6, side, 0, 0, x, y), .6, gray(1, .055));
    }
  }
}

// Today's help, with the wave display in place of today's wave button.
void drawHelp(Pen& pen) {
  gallery().pictures().at("images/tutorial_explanation.png").draw(pen, 1);
  const Color orange = rgb(255, 168, 16);
  pen.move(-94, 103).scale(37. / 97);
  lookThroughWindow(pen, 97, orange, [&] {
    pen.scale(1.9);
    const Shape display = regular(6, 29, pi / 6, 3);
    pen.fill(display, orange);
    pen.stroke(display, 4.5, gray(.2));
    pen.halo(display, 1, orange, 1);
    pen.innerStroke(display, 1.3, hot(orange, .5));
    pen.text("1", 0, -5, 15, white);
    pen.stroke(line({{-12, 1}, {12, 1}}), 1, white);
    pen.text("8", 0, 17, 15, white);
  });
}

// The reactor's health from 20 down to 0, then nothing.
void drawReactorNumber(Pen& pen, int frame) {
  if (frame > 21) return;
  const std::string number = std::to_string(21 - frame);
  pen.layer(2, .8, [&] { pen.text(number, 0, 17, 48, white); });
  pen.text(number, 0, 17, 48, shaded(palette::accent[1], .8));
}

const Chapter hud(
    [](Gallery& gallery) {
      gallery.image("images/hud_topbar.png", 384, 32, drawTopBar);
      gallery.image("images/gui_bg.png", 360, 74, drawBottomBar);
      gallery.sheet("images/weaponbuttons2.png", 48, 64, 5, 8, drawBuyButton);
      gallery.sheet("images/weaponbuttons_animoverlay.png", 48, 64, 5, 3, drawShimmer);
      gallery.image("images/btn_fillbar.png", 85, 7, drawFillBar);
      gallery.sheet("images/wavegui.png", 64, 64, 2, 2, drawWaveDisplay);
      gallery.image("images/wavemask.png", 128, 128, [](Pen& pen) {
        pen.fill(box(-64, -64, 128, 128), black);
        pen.fill(regular(6, 55, pi / 6, 6), white);
      });
      for (int type = 2; type <= 7; ++type) {
        gallery.image("images/weaponplatform" + std::to_string(type) + ".png", 32, 32,
                      [type](Pen& pen) { drawPlatform(pen, type); });
      }
      gallery.sheet("images/reactornumbers.png", 73, 64, 6, 4, drawReactorNumber);
      gallery.image("images/weapon5emptyslot.png", 48, 64, drawEmptySlot);
      gallery.sheet("images/weaponselect/SW_overlay.png", 95, 95, 4, 1, drawCartridges);
      gallery.image("images/ordvane/emptylevelbg.png", 384, 608, drawGround);
      gallery.image("images/tutorial_explanation_early.png", 270, 480, drawHelp);
    },
    dormantGallery());

}  // namespace
}  // namespace art
