// The round buttons that sell weapons, and the masks of what fills up.
#include "art/battle/weapons.h"
#include "art/kit/gallery.h"

namespace art {
namespace {

constexpr double discRadius = 50.4;  // 27 units on the screen, where a button is shown at 0.54

void drawDisc(Pen& pen) {
  pen.dot(0, 0, discRadius,
          Paint({0, -6}, 3, discRadius + 6,
                {{0, gray(.50)}, {.56, gray(.53)}, {.78, gray(.68)}, {.90, gray(.94)}, {1, white}}));
}

void drawBorder(Pen& pen) {
  pen.stroke(circle(0, 0, discRadius + 2.4), 5.2, white);
  pen.stroke(circle(0, 0, discRadius - .6), 1.6, gray(.25));
}

// Three cartridges: a bonus weapon, whichever it is.
void drawAmmunition(Pen& pen) {
  for (int i = -1; i <= 1; ++i) {
    pen.apart([&] {
      pen.move(14.5 * i, 0);
      pen.plate(path("M-5 -8 C-5 -16 -2 -21 0 -23 C2 -21 5 -16 5 -8 L5 17 L-5 17 Z"),
                {.base = .62, .width = 2, .outline = 2});
      pen.fill(box(-5.5, 18.5, 11, 4, 1), white);
    });
  }
}

void drawWeaponIcon(Pen& pen, int type) {
  pen.scale(2.63);
  drawWeapon(pen, type);
}

const Chapter buyBar([](Gallery& gallery) {
  gallery.sheet("images/ordvane/weaponbuttonsheet.png", 128, 128, 2, 1,
                [](Pen& pen, int frame) { frame == 1 ? drawBorder(pen) : drawDisc(pen); });
  gallery.sheet("images/ordvane/weaponbuttonsweapons.png", 128, 128, 5, 1, drawWeaponIcon);
  gallery.sheet(
      "images/ordvane/weaponbuttonsweapons_keplerabove.png", 128, 128, 5, 1,
      [](Pen& pen, int frame) { frame <= 2 ? drawWeaponIcon(pen, frame + 5) : drawAmmunition(pen); });
  // Shown at half its size and moved down by up to 116.48. Its upper edge starts 60.6 above the disc's
  // middle, so that the level passes the middle of the disc when half of the price is there.
  gallery.image("images/ordvane/weaponbuttonmask.png", 256, 256, [](Pen& pen) {
    pen.fill(box(-128, -128, 256, 256), black);
    pen.fill(box(-128, -121.2, 256, 250), white);
  });
});

}  // namespace
}  // namespace art
