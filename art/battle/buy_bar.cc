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

// What a slot shows whose weapon is still to come.
void drawLock(Pen& pen) {
  pen.stroke(arc(11, pi, 2 * pi, 0, -8), 6, white);
  pen.plate(box(-19, -8, 38, 31, 5), {.base = .5, .width = 2.4, .outline = 2});
  pen.dot(0, 5, 4.4, white);
  pen.fill(box(-1.9, 5, 3.8, 10, 1.9), white);
}

void drawWeaponIcon(Pen& pen, int type) {
  pen.scale(2.63);
  drawWeapon(pen, type);
}

const Chapter buyBar([](Gallery& gallery) {
  gallery.sheet("images/ordvane/weaponbuttonsheet.png", 128, 128, 2, 1,
                [](Pen& pen, int frame) { frame == 1 ? drawBorder(pen) : drawDisc(pen); });
  gallery.sheet("images/ordvane/weaponbuttonsweapons.png", 128, 128, 5, 1, drawWeaponIcon);
  gallery.sheet("images/ordvane/weaponbuttonsweapons_keplerabove.png", 128, 128, 5, 1,
                [](Pen& pen, int frame) { frame <= 2 ? drawWeaponIcon(pen, frame + 5) : drawLock(pen); });
  // Shown at half its size and moved down by up to 116.48. Its upper edge starts 60.6 above the disc's
  // middle, so that the level passes the middle of the disc when half of the price is there.
  gallery.image("images/ordvane/weaponbuttonmask.png", 256, 256, [](Pen& pen) {
    pen.fill(box(-128, -128, 256, 256), black);
    pen.fill(box(-128, -121.2, 256, 250), white);
  });
});

}  // namespace
}  // namespace art
