// The level creator's buttons, value cells and marks.
#include "art/battle/weapons.h"
#include "art/kit/gallery.h"

namespace art {
namespace {

using namespace palette;

// Dark glass with a bright rim like the buttons of the title, with room for three lines. Tinted.
void bigButton(Pen& pen) {
  constexpr double width = 246, height = 54;
  Shape plate = cutBox(width, height, 13, 13, 2.5);
  pen.layer(2, .55, [&] { pen.stroke(plate, 4, white); });
  pen.fill(plate, Paint({0, -height / 2}, {0, height / 2},
                        {{0, gray(.44)}, {.48, gray(.30)}, {.52, gray(.23)}, {1, gray(.30)}}));
  pen.inside(plate, [&] { pen.layer(4, .42, [&] { pen.stroke(plate, 9, white); }); });
  pen.innerStroke(plate, 2.4, white);
}

// The keyboard goes down.
void closeKeyboard(Pen& pen) {
  Shape board = cutBox(66, 34, 6, 6, 2);
  pen.move(0, -7);
  pen.fill(board, vertical(-17, 17, gray(.28), gray(.15)));
  pen.innerStroke(board, 2, accent[5]);
  for (int row = 0; row < 2; ++row) {
    for (int key = 0; key < 6; ++key) pen.fill(box(-26.5 + key * 9, -11 + row * 8, 6.4, 5.4, 1), gray(.86));
  }
  pen.fill(box(-15, 5, 30, 5.4, 1), gray(.86));
  pen.fill(polygon({{-7, 24}, {7, 24}, {0, 33}}, 1), accent[5]);
}

// Counters that run while they are held have a lit face; the others step once.
void counterKey(Pen& pen, bool isPlus, bool runs) {
  Shape key = cutBox(30, 30, 5, 5, 1.6);
  pen.fill(key, runs ? vertical(-15, 15, shaded(accent[7], .85), shaded(accent[7], .45))
                     : vertical(-15, 15, gray(.27), gray(.13)));
  pen.innerStroke(key, 1.9, runs ? hot(accent[7], .45) : accent[7]);
  pen.stroke(line({{-7, 0}, {7, 0}}), 3.4, white);
  if (isPlus) pen.stroke(line({{0, -7}, {0, 7}}), 3.4, white);
}

// Tinted, and shown at different widths: its edge has to bear that.
void valueCell(Pen& pen) {
  Shape cell = box(-31, -15, 62, 30, 5);
  pen.fill(cell, vertical(-15, 15, gray(.84), gray(.70)));
  pen.innerStroke(cell, 2.2, white);
}

void chosenLevel(Pen& pen) {
  Shape frame = regular(6, 14, 0, 2);
  pen.fill(frame, faded(accent[6], .35));
  pen.halo(frame, 1.6, accent[5], .8);
  pen.stroke(frame, 3, shaded(accent[6], .7));
  pen.stroke(frame, 1.4, hot(accent[5], .4));
}

const Chapter creator([](Gallery& gallery) {
  gallery.image("images/ordvane/bigbutton.png", 256, 64, bigButton);
  gallery.image("images/ordvane/closekeyboard.png", 80, 64, closeKeyboard);
  gallery.image("images/ordvane/minus_2.png", 32, 32, [](Pen& pen) { counterKey(pen, false, true); });
  gallery.image("images/ordvane/plus_2.png", 32, 32, [](Pen& pen) { counterKey(pen, true, true); });
  gallery.image("images/ordvane/minus_3.png", 32, 32, [](Pen& pen) { counterKey(pen, false, false); });
  gallery.image("images/ordvane/plus_3.png", 32, 32, [](Pen& pen) { counterKey(pen, true, false); });
  gallery.image("images/ordvane/ringfield2.png", 64, 32, valueCell);
  gallery.image("images/ordvane/creator_selector.png", 32, 32, chosenLevel);
  // The strip has room for one more.
  gallery.sheet("images/ordvane/allweapons.png", 32, 32, 8, 1, [](Pen& pen, int type) {
    if (type <= 7) drawWeapon(pen.scale(1.2), type);
  });
});

}  // namespace
}  // namespace art
