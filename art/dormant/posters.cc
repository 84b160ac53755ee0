// Pictures with words on them that open over the planet map: the thanks at the end of the test, and the help.
#include "art/dormant/older.h"

namespace art {
namespace {

using namespace older;

// A world of the intro cards.
void world(Pen& pen, const char* name, double x, double y, double radius) {
  // The move and scale must end with this block: endPoster() places several planets in a row by
  // coordinates of one origin.
  pen.apart([&] {
    // A radius of 82 means scale 1, so 41 would draw the planet at half size.
    pen.move(x, y).scale(radius / 82);
    // Taken from gallery(), even when the dormant pictures are drawn. The look-up happens at
    // drawing time, not at registration; at() throws if no picture has that path.
    gallery().pictures().at("images/levelinfoimages/" + std::string(name) + ".png").draw(pen, 1);
  });
}

// The field is centred on the origin. Callers clip it to their sheet, as it knows nothing of cut
// corners.
void stars(Pen& pen, double width, double height, int count, unsigned seed) {
  Chance chance(seed);
  for (int i = 0; i < count; ++i) {
    pen.dot(chance.between(-width / 2, width / 2), chance.between(-height / 2, height / 2),
            chance.between(.4, 1.2), gray(1, chance.between(.15, .5)));
  }
}

// `y` belongs to the first line; the next ones follow 1.35 sizes lower, so size 18 steps by 24.3.
// An empty text still takes its step and leaves a gap.
void lines(Pen& pen, const std::vector<const char*>& texts, double x, double y, double size, Color color,
           Align align = Align::centre) {
  for (const char* text : texts) {
    pen.text(text, x, y, size, color, align);
    y += size * 1.35;
  }
}

// `sign` draws around the origin, which is moved to the middle of the key first.
void roundKey(Pen& pen, double x, double y, const char* name, void (*sign)(Pen&)) {
  pen.apart([&] {
    pen.move(x, y);
    glass(pen, circle(0, 0, 40), blue, 1.1);
    sign(pen);
    pen.text(name, 0, 60, 15, pale);
  });
}

void controllerSign(Pen& pen) {
  pen.fill(path("M-12 -10 L12 -10 C22 -10 25 14 18 14 C13 14 12 6 7 6 L-7 6 C-12 6 -13 14 -18 14 C-25 14 -22 "
                "-10 -12 -10 Z"),
           pale);
  // The cross and the dots have the dark colour of the sheet, so they look like holes in the pale
  // body and must come after it.
  pen.stroke(line({{-14, -3}, {-6, -3}}), 2.6, space);
  pen.stroke(line({{-10, -7}, {-10, 1}}), 2.6, space);
  for (auto [x, y] : {std::pair{8., -6.}, {13., -1.}}) pen.dot(x, y, 2.2, space);
}

void endPoster(Pen& pen) {
  // Leaves 2 units on each side of the 512 by 751 picture, room for the glowing rim.
  const Shape sheet = cutBox(508, 747, 26, 26, 3);
  pen.fill(sheet, vertical(-370, 370, mix(space, blue, .22), space));
  // The clip is needed: the planet at x -196 with radius 78 reaches -274, while the sheet ends at
  // -254.
  pen.inside(sheet, [&] {
    stars(pen, 508, 747, 90, 5);
    pen.glow(0, -230, 240, blue, .35);
    world(pen, "img_titan", -196, -330, 78);
    world(pen, "img_moon", 206, -210, 26);
    world(pen, "img_mars", -196, -192, 30);
  });
  // Drawn after the planets, so that the rim runs over their cut edges.
  pen.neon(sheet, blue, {.width = 2.4, .heat = .4});
  pen.text("THANK YOU", 14, -262, 56, white);
  lines(pen, {"for testing HEXMOOR!"}, 14, -224, 24, orange);
  lines(pen, {"You have reached the end of this version.", "Would you like to help us?"}, 0, -140, 18, pale);
  roundKey(pen, -152, -44, "tell a friend", friendSign);
  roundKey(pen, -52, -44, "feedback", speechSign);
  roundKey(pen, 52, -44, "a coffee", cupSign);
  roundKey(pen, 152, -44, "more games", controllerSign);

  pen.text("What comes next?", -226, 122, 23, orange, Align::left);
  // Seven entries at a pitch of about 23.6 bring the last one to y 298; a longer list comes close
  // to the lower edge at 373.
  lines(pen,
        {"More worlds to defend,", "new weapons, stronger", "creeps, and a second", "star system.", "",
         "Your ideas decide", "what we build first!"},
        -226, 156, 17.5, pale, Align::left);
  pen.apart([&] {
    pen.move(128, 236);
    const Shape card = cutBox(216, 222, 14, 14, 2);
    glass(pen, card, orange, .9);
    // Clipped as well: the planet reaches x 120 and the card ends at 108.
    pen.inside(card, [&] { world(pen, "img_io", 62, 76, 58); });
    lines(pen, {"News from", "the makers"}, 0, -66, 25, white);
    pen.text("our blog", -50, 88, 21, orange);
  });
  pen.apart([&] {
    pen.move(228, -342);
    pen.fill(circle(0, 0, 19), space);
    pen.neon(circle(0, 0, 19), orange, {.width = 2});
    // Negative `side` swaps the x values, which gives the second diagonal of the cross.
    for (double side : {-1., 1.}) pen.stroke(line({{-7 * side, -7}, {7 * side, 7}}), 4, white);
  });
}

void finger(Pen& pen, double x, double y) {
  pen.dot(x, y, 8, faded(orange, .35));
  pen.stroke(circle(x, y, 8), 1.6, orange);
}

// Four steps, each with a small picture at its left.
void helpSheet(Pen& pen) {
  const Shape sheet = cutBox(266, 436, 14, 14, 2);
  pen.fill(sheet, vertical(-218, 218, mix(space, blue, .24), mix(space, blue, .06)));
  pen.inside(sheet, [&] { stars(pen, 266, 436, 60, 9); });
  pen.neon(sheet, blue, {.width = 1.6, .heat = .4});
  pen.text("The planet map", 0, -182, 20, orange);

  // The picture is drawn around its own origin at x -84, the text in the coordinates of the sheet.
  // Starting the text 3 above `y` sets two lines about level with the picture.
  const auto step = [&](double y, const std::vector<const char*>& text,
                        const std::function<void()>& picture) {
    pen.apart([&] {
      pen.move(-84, y);
      picture();
    });
    lines(pen, text, -34, y - 3, 12.5, white, Align::left);
  };
  step(-130, {"Drag the map", "up and down."}, [&] {
    finger(pen, 0, 0);
    // y grows downwards, so side -1 gives the arrow that points up.
    for (double side : {-1., 1.})
      pen.neon(line({{-6, side * 17}, {0, side * 24}, {6, side * 17}}), blue, {.width = 2});
  });
  step(-50, {"Tap a planet", "to choose its world."}, [&] {
    world(pen, "img_mars", 0, 0, 18);
    pen.neon(arcs(25, 3, 1.5), orange, {.width = 1.6});
  });
  step(30, {"Tap it twice to see", "the levels there."}, [&] {
    world(pen, "img_moon", -14, -8, 12);
    for (int row = 0; row < 3; ++row) {
      pen.fill(box(-4, -6 + row * 10, 34, 7, 2), row == 1 ? orange : mix(space, blue, .6));
    }
  });
  step(110, {"Tap a level twice or", "press START to play."},
       [&] { wordKey(pen, 62, 26, "START", 13, true); });
  pen.text("Tap to close", 0, 192, 12, pale);
}

// Registered in dormantGallery(), so run() finds these pictures only after --dormant.
const Chapter posters(
    [](Gallery& gallery) {
      gallery.image("images/splash_endpopup.png", 512, 751, endPoster);
      gallery.image("images/tutorial_explanation2.png", 270, 480, helpSheet);
    },
    dormantGallery());

}  // namespace
}  // namespace art
