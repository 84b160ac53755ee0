// The main menu of the earlier game: its names, round keys, and the letter that greets testers.
#include <cmath>

#include "art/dormant/older.h"

namespace art {
namespace {

using namespace older;

void drawWord(Pen& pen, const std::string& text, double y, double size, Color color) {
  pen.layer(3.2, .9, [&] { pen.text(text, 0, y, size, color); });
  pen.text(text, 0, y, size, hot(color, .75));
}

// Letters with cells for the Os.
void title(Pen& pen) {
  const std::string letters = "HEXMOOR";
  constexpr double size = 40, gap = 8, radius = 15;
  // A cell turned by pi / 6 stands on a corner and is the square root of 3 times its radius wide;
  // 1.74 * 15 = 26.1 rounds that up a little.
  const auto widthOf = [&](char letter) {
    return letter == 'O' ? 1.74 * radius : pen.textWidth(std::string(1, letter), size);
  };
  // Starts at minus one gap because the loop adds a gap after every letter, the last one included:
  // seven letters have six gaps between them.
  double whole = -gap;
  for (char letter : letters) whole += widthOf(letter) + gap;
  // Every pass starts at the same x and steps by the same widths, so strokes of different width
  // lie exactly over one another.
  const auto draw = [&](double width, const Paint& paint) {
    double x = -whole / 2;
    for (char letter : letters) {
      if (letter == 'O') {
        pen.stroke(regular(6, radius, pi / 6, 0, x + widthOf(letter) / 2, 0), width, paint, false);
      } else {
        // cairo_text_path takes font and size from the context and starts at the current point,
        // here the left end of the baseline. The size used for measuring is not passed on here, so
        // both must agree for the letters to fit their places.
        const auto outline = [&](cairo_t* cairo) {
          cairo_move_to(cairo, x, 14);
          cairo_text_path(cairo, std::string(1, letter).c_str());
        };
        // Letters get a much thinner line than the cells: a width of 7 becomes about 2.9.
        pen.stroke(outline, width / 2.4, paint, false);
      }
      x += widthOf(letter) + gap;
    }
  };
  pen.layer(5, .9, [&] { draw(9, blue); });
  // The dark pass is wider than the bright one after it and leaves a border of 1.3 units round the
  // cells. The bright paint drops from pale to blue between y = 0 and 1.6, which makes a hard
  // horizon across the word.
  draw(7, space);
  draw(4.4, Paint({0, -16}, {0, 16}, {{0, white}, {.5, pale}, {.55, blue}, {1, hot(blue, .4)}}));
}

// What is white lets an image show through; its soft sides wipe over it.
void textMask(Pen& pen) {
  // The ends are white without opacity, not black, so the fade changes only how much shows. Each
  // one takes 15 percent of the width, about 154 units.
  pen.fill(box(-512, -64, 1024, 128),
           Paint({-512, 0}, {512, 0}, {{0, gray(1, 0)}, {.15, white}, {.85, white}, {1, gray(1, 0)}}));
}

// Frame 1 is the whole key. Frames 2 and 3 hold just a glow, orange or white, and a ring of the
// same radius; the fourth tile of the sheet stays empty.
void startKey(Pen& pen, int frame) {
  if (frame == 1) {
    pen.glow(0, 0, 62, orange, .3);
    pen.dot(0, 0, 50, vertical(-50, 50, mix(space, orange, .30), space));
    pen.neon(circle(0, 0, 50), orange, {.width = 2.6, .heat = .4});
    pen.stroke(arcs(42, 4, 1.1, .25), 2.4, hot(orange, .4));
    pen.fill(polygon({{-13, -21}, {24, 0}, {-13, 21}}, 3), white);
  } else if (frame < 4) {
    pen.glow(0, 0, 62, frame == 2 ? orange : white, .7);
    pen.neon(circle(0, 0, 50), orange, {.width = 1.8});
  }
}

void roundKey(Pen& pen, int frame) {
  // Frames go in pairs, one pair to a sign: odd at rest, even pressed. Frame 4 is thus the pressed
  // key with friendSign.
  const bool isPressed = frame % 2 == 0;
  glass(pen, circle(0, 0, 40), isPressed ? orange : blue, isPressed ? 1.3 : 1);
  // Scaled after the glass, so only the sign grows and the key keeps its radius of 40.
  pen.scale(1.1);
  (frame < 3 ? speechSign : frame < 5 ? friendSign : cupSign)(pen);
}

// Its three texts go round the large words: "Welcome to the OPEN BETA of HEXMOOR".
void letter(Pen& pen) {
  const Shape sheet = cutBox(296, 456, 16, 16, 2);
  pen.fill(sheet, vertical(-228, 228, mix(space, blue, .3), mix(space, blue, .08)));
  pen.neon(sheet, blue, {.width = 2, .heat = .4});
  drawWord(pen, "OPEN BETA", -167, 30, orange);
  // The move comes before the scale, so -128 counts in the sheet's own units.
  pen.apart([&] { title(pen.move(0, -128).scale(.72)); });
}

void cornerSign(Pen& pen) {
  for (double radius : {20., 15.}) pen.stroke(regular(6, radius), 1, faded(blue, .5));
  pen.stroke(line({{-6, -6}, {0, 7}, {6, -6}}), 2.4, faded(pale, .6));
}

const Chapter oldMenu(
    [](Gallery& gallery) {
      gallery.image("images/Vekterragames_text_1.png", 160, 64,
                    [](Pen& pen) { drawWord(pen, "VEKTERRA", 9, 27, blue); });
      gallery.image("images/Vekterragames_text_2.png", 160, 64,
                    [](Pen& pen) { drawWord(pen, "games", 8, 27, blue); });
      gallery.image("images/Vekterragames_text_3.png", 256, 64, title);
      gallery.image("images/VekterraTextmask.png", 1024, 128, textMask);
      const std::string folder = "images/levelmenu/levelselection/";
      gallery.sheet(folder + "newstartbutton.png", 128, 128, 2, 2, startKey);
      gallery.sheet(folder + "newstart_buttons.png", 102, 102, 2, 3, roundKey);
      gallery.image("Icon-167.png", 167, 167, [](Pen& pen) {
        pen.scale(167 / 192.);
        // The parameter hides the function of the same name, hence the full art::gallery(). The
        // picture is looked up when this one is drawn, so it has to be in that gallery by then.
        art::gallery().pictures().at("Icon-xxxhdpi.png").draw(pen, 1);
      });
      gallery.image("images/openbeta_window.png", 300, 460, letter);
      gallery.image("images/ordvane/choosedifficulty.png", 48, 48, cornerSign);
    },
    dormantGallery());

}  // namespace
}  // namespace art
