// Which enemies live in which world, and the sheets with their steps and deaths. The waves let the kinds 4,
// 8, 9, 10 and 15 face their way and spin the others.
#include <array>
#include <string>

#include "art/battle/enemies.h"
#include "art/kit/gallery.h"

namespace art {
namespace {

// Kinds count from 1 but the array from 0, so the kinds that face their way, 4, 8, 9, 10 and 15,
// sit at places 3, 7, 8, 9 and 14. A row needs all sixteen drawers: a shorter one still compiles,
// but leaves null pointers at its end.
struct World {
  const char* sheet;
  Family family;
  std::array<EnemyDrawer, 16> kinds;  // as their names say; the last one is every boss
};

// Whatever a row leaves out of its family keeps the default from Family, so {} is a plain finish,
// a dot eye and four arms. Named fields must stay in the order in which Family declares them. The
// order of the rows is also the order of the names from enemySheets. Each Walk only refers to its
// family, which works because these rows last as long as the program.
const World worlds[] = {
    {"tutorialsheet",
     {},
     {drawRing, drawDelta, drawSquare, drawSpinner, drawRunner, drawTwin, drawBlock, drawMine, drawJelly,
      drawComet, drawMoth, drawSaw, drawClaws, drawCrystal, drawGhost, drawWarden}},
    {"G1_S1_W2_level1",
     {},
     {drawSpinner, drawRing, drawSquare, drawDelta, drawRunner, drawTwin, drawMine, drawBlock, drawJelly,
      drawComet, drawMoth, drawNeedles, drawClaws, drawSaw, drawStarCreep, drawWarden}},
    {"G1_S1_W3_level1",
     {.finish = Finish::torch, .body = .08, .roundness = .6, .arms = 3},
     {drawSpinner, drawRing, drawSquare, drawDelta, drawSquares, drawRings, drawTictoc, drawBlock, drawGhost,
      drawDrill, drawMoth, drawNeedles, drawClaws, drawMine, drawStarCreep, drawCrusher}},
    {"G1_S1_W4_level1",
     {.finish = Finish::doubled, .eye = Eye::slit, .body = -.06, .roundness = 1.3, .arms = 5},
     {drawMite, drawRing, drawSquare, drawDelta, drawRunner, drawRings, drawTictoc, drawBlock, drawGhost,
      drawSnail, drawMoth, drawNeedles, drawClaws, drawSaw, drawStarCreep, drawHorns}},
    {"G1_S1_W5_level1",
     {.finish = Finish::slanted, .eye = Eye::wedge, .body = .12, .roundness = .3, .arms = 4},
     {drawMite, drawRings, drawSquare, drawShard, drawRunner, drawRing, drawTictoc, drawBlock, drawGhost,
      drawBeetle, drawMoth, drawSaw, drawClaws, drawGear, drawCrystal, drawFortress}},
    {"G1_S1_W6_level1",
     {.finish = Finish::solid, .eye = Eye::bar, .body = .2, .roundness = .8, .arms = 6},
     {drawMite, drawRing, drawSquare, drawShard, drawSprinter, drawRings, drawTictoc, drawBlock, drawGhost,
      drawBeetle, drawMoth, drawSnowflake, drawClaws, drawSaw, drawCrystal, drawCrusher}},
    {"G1_S1_W7_level1",
     {.finish = Finish::banded, .eye = Eye::spark, .body = -.1, .roundness = .5, .arms = 5},
     {drawMite, drawRing, drawSquare, drawComet, drawRunner, drawRings, drawMine, drawBlock, drawGhost,
      drawBeetle, drawMoth, drawNeedles, drawClaws, drawSpinner, drawStarCreep, drawKraken}},
    {"G1_S1_W8_level1",
     {.finish = Finish::hollow, .eye = Eye::ring, .body = -.16, .roundness = 1.2, .arms = 4},
     {drawMite, drawRing, drawSquare, drawScrew, drawRunner, drawTwin, drawGear, drawBlock, drawGhost,
      drawBeetle, drawMoth, drawNeedles, drawClaws, drawSpinner, drawMine, drawFortress}},
    {"G1_S1_W9_level1",
     {.finish = Finish::split, .eye = Eye::cross, .body = -.12, .roundness = .4, .arms = 3},
     {drawMite, drawRing, drawCoffin, drawBat, drawRunner, drawRings, drawTictoc, drawTomb, drawGhost,
      drawBeetle, drawMoth, drawBones, drawClaws, drawSaw, drawStarCreep, drawReaper}},
    {"G1_S1_W10_level1",
     {.finish = Finish::doubled, .eye = Eye::spark, .body = .16, .roundness = .2, .arms = 6},
     {drawMite, drawRing, drawSquares, drawDelta, drawRunner, drawRings, drawTictoc, drawBlock, drawGhost,
      drawBeetle, drawMoth, drawNeedles, drawClaws, drawSaw, drawFlower, drawGate}},
    {"G1_S2_W1_level1",
     {.finish = Finish::torch, .eye = Eye::dot, .body = -.04, .roundness = 1.6, .arms = 5},
     {drawMite, drawMine, drawTwin, drawShard, drawRunner, drawRings, drawVine, drawBlock, drawGhost,
      drawLeaf, drawMoth, drawNeedles, drawClaws, drawFlower, drawCrystal, drawHorns}},
    {"G1_S2_W2_level1",
     {.finish = Finish::slanted, .eye = Eye::slit, .body = .1, .roundness = .9, .arms = 6},
     {drawMite, drawSpinner, drawMine, drawBolt, drawRunner, drawRings, drawTictoc, drawCloud, drawGhost,
      drawBeetle, drawMoth, drawNeedles, drawClaws, drawSaw, drawCrystal, drawKraken}},
    {"G1_S2_W3_level1",
     {.finish = Finish::solid, .eye = Eye::wedge, .body = -.14, .roundness = 1.1, .arms = 4},
     {drawMite, drawRing, drawCrystal, drawManta, drawRunner, drawRings, drawAnchor, drawWreck, drawJelly,
      drawCrab, drawMoth, drawMine, drawClaws, drawFlower, drawStarCreep, drawGate}},
    {"creatormap_sheet",
     {.eye = Eye::ring, .arms = 5},
     {drawSpinner, drawRing, drawSquare, drawDelta, drawSprinter, drawRings, drawTictoc, drawBlock, drawGhost,
      drawBeetle, drawSpider, drawCrawler, drawManta, drawSaw, drawCrystal, drawFortress}},
};

// Eight frames a kind: four steps, then it breaks apart.
void drawFrame(Pen& pen, const World& world, int frame) {
  // Frames count from 1: frames 1 to 8 belong to kind 1, frame 9 starts kind 2, and frame 128 is
  // the last of kind 16.
  EnemyDrawer draw = world.kinds[(frame - 1) / 8];
  int step = (frame - 1) % 8;
  // Stays at step 3 while breaking apart, so the pieces come from the last pose of the walk and
  // the legs stop moving.
  auto body = [&] { draw(pen, {world.family, std::min(step, 3)}); };
  if (step < 4) return body();
  // Runs through .2, .4, .6 and .8 for steps 4 to 7. It stops short of 1, so the last factor given
  // to shatter falls from .8 to .2 and does not reach 0.
  double gone = (step - 3) / 5.0;
  pen.shatter(6, gone * 4.5, gone * .9, 1 - gone, body);
}

// Built during static initialisation, after worlds, which stands above it in the same file. The
// inner function captures world by reference; that refers to a row of the table and not to
// something local to the loop, so it stays valid after the loop has ended.
const Chapter enemies([](Gallery& gallery) {
  for (const World& world : worlds) {
    gallery.sheet(std::string("images/enemysheets/enemies_") + world.sheet + ".png", 16, 16, 16, 8,
                  [&](Pen& pen, int frame) { drawFrame(pen, world, frame); });
  }
});

}  // namespace

// Gives the bare names, without the folder, the "enemies_" prefix or the ending that the image
// paths add. These are the names that drawEnemy compares with.
std::vector<std::string> enemySheets() {
  std::vector<std::string> names;
  for (const World& world : worlds) names.push_back(world.sheet);
  return names;
}

// Draws one standing enemy outside any sheet. The kind must lie between 1 and 16, as it is used as
// an index without a check; a name that matches no row draws nothing.
void drawEnemy(Pen& pen, const std::string& sheet, int kind) {
  for (const World& world : worlds) {
    // The comparison is of text, as one side is a std::string. The Walk gets no step and so stays
    // at 0, where swing and turned both give 0.
    if (world.sheet == sheet) world.kinds[kind - 1](pen, {world.family});
  }
}

}  // namespace art
