// Pictures that the game loads and never shows: they have the right size and a plain look.
#include "art/kit/gallery.h"

namespace art {
namespace {

struct Hidden {
  const char* path;
  double width, height;  // of a frame
  int columns = 1, rows = 1;
};

constexpr Hidden hidden[] = {
    {"images/btn_fillbar.png", 85, 7},
    {"images/btn_replay.png", 32, 32},
    {"images/nextwavetimer.png", 98, 28, 10, 3},
    {"images/ordvane/emptylevelbg.png", 360, 570},
    {"images/status_glowbars.png", 154, 23, 1, 26},
    {"images/textbox/boxbuttons.png", 95, 95, 4, 3},
    {"images/textbox/playbutton.png", 285, 95, 1, 2},
    {"images/textbox/textpopup.png", 320, 256},
    {"images/textbox/textpopup_namefield.png", 98, 18},
    {"images/tutorialhand.png", 32, 32},
    {"images/tutorialscreen_new.png", 360, 570},
    {"images/weapon5emptyslot.png", 48, 64},
    {"images/weaponbuttons2.png", 48, 64, 5, 8},
    {"images/weaponbuttons_animoverlay.png", 48, 64, 5, 3},
    {"images/weaponselect/SW_overlay.png", 95, 95, 4, 1},
};

const Chapter plain([](Gallery& gallery) {
  for (const Hidden& picture : hidden) {
    gallery.sheet(picture.path, picture.width, picture.height, picture.columns, picture.rows, [&picture](Pen& pen, int) {
      Shape plate = box(1 - picture.width / 2, 1 - picture.height / 2, picture.width - 2, picture.height - 2, 4);
      pen.fill(plate, gray(.15));
      pen.innerStroke(plate, 1, gray(.4));
    });
  }
});

}  // namespace
}  // namespace art
