// The planet map of the older level selection: its sky, planets, selector, rows and bars.
#include <cmath>

#include "art/dormant/older.h"
#include "art/menu/worlds.h"

namespace art {
namespace {

using namespace older;

// Has to stand above planetMap: globals of one file are built from top to bottom, so the name is
// ready when the chapter is.
const std::string folder = "images/levelmenu/levelselection/";

// Tiles of the sky. Nothing touches the edges, so that any two fit together.
void sky(Pen& pen, int frame) {
  constexpr double half = 80;
  // The seed depends on the frame alone, which gives each tile its own sky. The numbers are drawn
  // in sequence, so one more call to chance changes everything after it in that tile.
  Chance chance(40 + frame);
  // Four frames of each kind: 1 to 4 have many faint stars, 5 to 8 a few large ones with a glow, 9
  // to 12 clouds with three large stars over them.
  const int kind = (frame - 1) / 4;
  if (kind == 2) {
    const Color colors[] = {rgb(50, 70, 220), rgb(130, 50, 200), rgb(30, 110, 190), rgb(90, 40, 170)};
    for (int i = 0; i < 9; ++i) {
      // The larger the cloud, the less its middle may wander: with a radius of 46 it stays within
      // 34 units, so its rim reaches 80 at most.
      const double radius = chance.between(24, 46), room = half - radius;
      pen.cloud(chance.between(-room, room), chance.between(-room, room), radius, colors[frame - 9], .16);
    }
  }
  const int count = kind == 0 ? 34 : kind == 1 ? 7 : 3;
  for (int i = 0; i < count; ++i) {
    // Nine sizes are kept free because the glow is eight wide. A star of size 2 stays within 62
    // units and its glow ends at 78, short of the edge at 80.
    const double size = kind == 0 ? chance.between(.4, 1.1) : chance.between(1.1, 2.1),
                 room = half - 9 * size;
    const double x = chance.between(-room, room), y = chance.between(-room, room);
    // Two stars in three lean to blue, the rest to orange.
    const Color color = mix(white, chance.below(3) ? rgb(140, 180, 255) : rgb(255, 190, 140), .6);
    if (kind > 0) pen.glow(x, y, 8 * size, color, .35);
    pen.dot(x, y, size, faded(color, kind == 0 ? chance.between(.25, .8) : .95));
  }
}

// Of the pictures on the intro cards, where there is one.
const char* const solWorlds[] = {"img_moon",  "",       "img_mars",      "img_phobos",     "img_asteroid",
                                 "img_titan", "img_io", "img_ghostship", "img_ghostship2", "img_theportal"};
const char* const keplerWorlds[] = {"keplerplanet_1", "keplerplanet_1b", "keplerplanet_3"};

void earth(Pen& pen) {
  drawGlobe(pen,
            {rgb(66, 132, 240), rgb(6, 22, 78), rgb(235, 245, 255), 0, 4, 0, rgb(110, 180, 255), 17,
             rgb(70, 150, 70)},
            8);
}

// Shrinks a picture from the level cards to fit the tile. A name without characters gets the globe
// from earth() at the same scale.
void planet(Pen& pen, const char* name) {
  constexpr double shown = .49;
  pen.scale(shown);
  *name ? gallery().pictures().at("images/levelinfoimages/" + std::string(name) + ".png").draw(pen, 1)
        : earth(pen);
}

// A locked planet is a dark violet shape.
void inDark(Pen& pen, const std::function<void()>& draw) {
  const Color dark = rgb(8, 7, 35), light = rgb(25, 23, 72);
  // Each color is replaced by its brightness on a scale from dark to light. The weights add up to
  // 1, so white becomes exactly `light`, black becomes `dark`, and pure green lies .59 of the way
  // between.
  pen.recoloured(draw, [=](Color color) {
    const double share = .3 * color.red + .59 * color.green + .11 * color.blue;
    return mix(dark, light, share);
  });
}

// Makes an open and a locked sheet from the same drawing. The lambdas keep the pointer and not the
// names, so the array must live as long as the gallery draws; `count` must not exceed its length.
void planetSheets(Gallery& gallery, const std::string& system, const char* const* names, int count) {
  const auto draw = [=](Pen& pen, int frame) {
    // The sheet has 16 tiles; those beyond the count stay empty.
    if (frame <= count) planet(pen, names[frame - 1]);
  };
  gallery.sheet(folder + system + "_planetsheet.png", 256, 256, 4, 4, draw);
  gallery.sheet(folder + system + "_planetsheet_locked.png", 256, 256, 4, 4,
                [=](Pen& pen, int frame) { inDark(pen, [&] { draw(pen, frame); }); });
}

void outerRing(Pen& pen) {
  pen.neon(arcs(116, 3, 1.5), orange, {.width = 3, .heat = .35});
  pen.around(
      3,
      [&](int) {
        // Points inward and ends at 102, just outside the inner ring, whose line reaches 101.
        pen.fill(polygon({{112, -7}, {102, 0}, {112, 7}}, 1), hot(orange, .5));
      },
      .75);
}

void innerRing(Pen& pen) { pen.neon(arcs(100, 6, .7), pale, {.width = 2, .strength = .8, .heat = .4}); }

void infoBox(Pen& pen, int frame) {
  const Color color = frame == 1 ? rgb(120, 70, 170) : blue;
  // This name hides the function box() for the rest of the body.
  const Shape box = cutBox(134, 68, 7, 7, 1);
  pen.move(0, -5.5);
  pen.fill(box, faded(mix(space, color, .22), .86));
  pen.neon(box, color, {.width = 1.1, .strength = .7, .heat = .35});
}

// Ends and middle of a row; the chosen row is orange.
void rowPiece(Pen& pen, int frame) {
  const bool isChosen = frame > 3;
  // 0 is the left end, 1 the middle and 2 the right end. Frame 6 gives 5 % 3 = 2, the right end of
  // a chosen row.
  const int piece = (frame - 1) % 3;
  constexpr double half = 24;
  const Color edge = isChosen ? orange : blue;
  const Paint fill = isChosen ? vertical(-half, half, hot(orange, .35), shaded(orange, .8))
                              : vertical(-half, half, mix(space, blue, .55), mix(space, blue, .22));
  if (piece == 1) {
    // Fills the tile from side to side, so that middles can be set next to each other without a
    // seam.
    pen.fill(box(-16, -half, 32, 2 * half), fill);
    for (double y : {-half, half - 2.4}) pen.fill(box(-16, y, 32, 2.4), hot(edge, .45));
    return;
  }
  // The right end is the left one mirrored, so all coordinates below are those of a left end.
  pen.scale(piece == 0 ? 1 : -1, 1);
  const Shape end =
      polygon({{16, -half}, {-2, -half}, {-13, -half + 11}, {-13, half - 11}, {-2, half}, {16, half}});
  // The edge line runs on to x = 18 and is cut at 16, the side of the tile, which hides its ends.
  // It is 2.4 wide round y = -22.8 and so covers -24 to -21.6, just like the strip on the middle
  // piece it meets.
  pen.inside(box(-16, -32, 32, 64), [&] {
    pen.fill(end, fill);
    pen.stroke(line({{18, -half + 1.2},
                     {-2, -half + 1.2},
                     {-12, -half + 11.5},
                     {-12, half - 11.5},
                     {-2, half - 1.2},
                     {18, half - 1.2}}),
               2.4, hot(edge, .45), false);
  });
  // Only the right end carries this mark.
  if (piece == 2) pen.fill(box(-4, -9, 7, 18, 2), isChosen ? white : hot(edge, .6));
}

void bottomBar(Pen& pen) {
  const Points edge = {{-316, -42}, {-150, -42}, {-118, -58}, {118, -58}, {150, -42}, {316, -42}};
  Points body = edge;
  // Goes on from the last point of the edge, right corner before left, or the outline would cross
  // itself. The corners lie at 70, below the image's end at 64, so the bar has no visible lower
  // border.
  body.insert(body.end(), {{316, 70}, {-316, 70}});
  pen.fill(polygon(body), vertical(-58, 64, mix(space, blue, .20), mix(space, blue, .05)));
  // Just the upper edge is lit, which is why it is kept apart from the closed body.
  pen.neon(line(edge), blue, {.width = 1.8, .heat = .5});
  pen.stroke(line({{-230, 8}, {230, 8}}), 1.2, faded(blue, .45));
}

void topBar(Pen& pen) {
  const Points edge = {{-192, 25}, {-112, 25}, {-104, 31}, {104, 31}, {112, 25}, {192, 25}};
  Points body = edge;
  body.insert(body.end(), {{192, -32}, {-192, -32}});
  pen.fill(polygon(body), mix(space, blue, .14));
  pen.stroke(line(edge), 1.2, hot(blue, .3));
}

void windowFrame(Pen& pen) {
  const Shape outer = box(-22, -16, 44, 32), inner = box(-18, -14, 36, 28, 2);
  pen.inside(outer, [&] { pen.stroke(inner, 2, hot(blue, .3)); });
}

void surfaceFrame(Pen& pen) {
  const Shape frame = cutBox(142, 82, 6, 6, 1);
  pen.fill(frame, faded(mix(space, blue, .3), .8));
  pen.innerStroke(frame, 1.4, hot(blue, .35));
}

void arrow(Pen& pen) {
  // Here y is the tip and the legs end 10 units lower, so both angles point up, one 14 units below
  // the other.
  for (double y : {-10., 4.})
    pen.neon(line({{-9, y + 10}, {0, y}, {9, y + 10}}), blue, {.width = 3, .heat = .6});
}

// The name serves as file name and as text. The text starts at the left side and is not fitted to
// the image, so the width has to be chosen to suit the word.
void label(Gallery& gallery, const std::string& name, double width) {
  gallery.image("images/txt_" + name + ".png", width, 9,
                [=](Pen& pen) { pen.text(name, -width / 2, 3, 9, pale, Align::left); });
}

void pointsSign(Pen& pen) { pen.fill(star(5, 3.9, 1.7, -pi / 2), orange); }

const Chapter planetMap(
    [](Gallery& gallery) {
      gallery.sheet("images/levelmenu/stars.png", 160, 160, 4, 3, sky);
      // The numbers are the lengths of the two arrays and have to change with them.
      planetSheets(gallery, "galaxy_1_system_1", solWorlds, 10);
      planetSheets(gallery, "galaxy_1_system_2", keplerWorlds, 3);
      gallery.image(folder + "planetselection_outerRing.png", 256, 256, outerRing);
      gallery.image(folder + "planetselection_innerRing.png", 256, 256, innerRing);
      gallery.image(folder + "planetselection_inactive.png", 256, 256,
                    [](Pen& pen) { pen.stroke(circle(0, 0, 108), 2.4, pale); });
      gallery.image(folder + "ringwave.png", 256, 256,
                    [](Pen& pen) { pen.neon(circle(0, 0, 100), blue, {.width = 5}); });
      gallery.sheet(folder + "planetinfobox.png", 140, 128, 2, 1, infoBox);
      gallery.image(folder + "arrows.png", 32, 48, arrow);
      gallery.sheet(folder + "listbuttons.png", 32, 64, 3, 2, rowPiece);
      gallery.image(folder + "surfaceimagebg.png", 144, 84, surfaceFrame);
      gallery.image(folder + "selectionhud.png", 632, 128, bottomBar);
      gallery.image(folder + "hud_topbar.png", 384, 64, topBar);
      gallery.image(folder + "blackrect.png", 44, 32, windowFrame);
      label(gallery, "score", 35);
      label(gallery, "credits", 43);
      label(gallery, "nanites", 45);
      gallery.image("images/icon_points.png", 8, 8, pointsSign);

      const auto keys = [&](const std::string& file, double width, double height,
                            std::vector<const char*> words, double size) {
        // One row of four tiles for each word. Frame 6 gives 5 / 4 = 1, the second word, and 5 % 4
        // = 1, the second column, which is the lit one. This inner lambda copies what it uses,
        // since the parameters of `keys` are gone once it returns.
        gallery.sheet(folder + file, width, height, 4, int(words.size()), [=](Pen& pen, int frame) {
          // The key is smaller than its tile to leave room for the halo of the glass: 8 units at
          // the sides, 7 above and below.
          wordKey(pen, width - 16, height - 14, words[(frame - 1) / 4], size, (frame - 1) % 4 == 1);
        });
      };
      keys("buttons_main.png", 156, 56, {"main menu"}, 20);
      keys("buttons_shop.png", 156, 56, {"shop"}, 20);
      keys("buttons.png", 128, 64, {"galaxy", "system", "world", "levels"}, 20);
      gallery.sheet(folder + "buttons_start.png", 256, 128, 2, 1, [](Pen& pen, int frame) {
        glass(pen, cutBox(168, 62, 14, 14, 2), frame == 1 ? orange : white, 1.2);
        pen.text("START", 0, 10.5, 31, white);
      });
    },
    dormantGallery());

}  // namespace
}  // namespace art
