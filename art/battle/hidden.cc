// Pictures that the game loads and never shows: they have the right size and a plain look.
#include "art/kit/gallery.h"

namespace art {
namespace {

// The size is that of one frame, not of the whole picture; an entry without columns and rows is a
// single frame.
struct Hidden {
  const char* path;
  double width, height;  // of a frame
  int columns = 1, rows = 1;
};

constexpr Hidden hidden[] = {
    {"BitmapFont/font_2.png", 8, 11, 10, 1},
    {"BitmapFont/nuggetsfont.png", 8, 11, 10, 1},
    {"BitmapFont/smallfont_1.png", 320, 480},
    {"BitmapFont/wavefont.png", 8, 11, 10, 1},
    {"images/VekterragamesBanner.png", 512, 52},
    {"images/VekterragamesBanner2.png", 512, 52},
    {"images/VekterragamesBanner3.png", 512, 52},
    {"images/ordvane/emptylevelbg.png", 360, 570},
    {"images/textbox/boxbuttons.png", 95, 95, 4, 3},
    {"images/textbox/playbutton.png", 285, 95, 1, 2},
    {"images/textbox/textpopup.png", 320, 256},
    {"images/textbox/textpopup_namefield.png", 98, 18},
    {"images/tutorialhand.png", 32, 32},
    {"images/tutorialscreen_new.png", 360, 570},
};

// Gives each entry the same plate in all its frames, as the frame number is ignored. The reference
// to picture outlives the loop because the table is static.
const Chapter plain([](Gallery& gallery) {
  for (const Hidden& picture : hidden) {
    gallery.sheet(picture.path, picture.width, picture.height, picture.columns, picture.rows,
                  [&picture](Pen& pen, int) {
                    // The origin is the middle of the frame, and the plate keeps 1 unit free on
                    // each side: a frame of 8 by 11 gets a box of 6 by 9 from (-3, -4.5).
                    Shape plate = box(1 - picture.width / 2, 1 - picture.height / 2, picture.width - 2,
                                      picture.height - 2, 4);
                    pen.fill(plate, gray(.15));
                    pen.innerStroke(plate, 1, gray(.4));
                  });
  }
});

}  // namespace
}  // namespace art
