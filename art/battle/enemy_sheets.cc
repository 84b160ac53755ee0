// Which enemies live in which world, and the sheets with their steps and deaths.
#include <array>
#include <string>

#include "art/battle/enemies.h"
#include "art/kit/gallery.h"

namespace art {
namespace {

struct World {
  const char* sheet;
  Family family;
  std::array<EnemyDrawer, 16> kinds;  // the last one is every boss
};

const World worlds[] = {
    {"tutorialsheet",
     {},
     {drawRing, drawDelta, drawSquare, drawSpinner, drawSprinter, drawTwin, drawBlock, drawMine, drawJelly,
      drawComet, drawTrident, drawSaw, drawManta, drawCrystal, drawGhost, drawWarden}},
    {"G1_S1_W2_level1",
     {},
     {drawSpinner, drawRing, drawSquare, drawDelta, drawSprinter, drawTwin, drawMine, drawBlock, drawJelly,
      drawComet, drawTrident, drawCrystal, drawManta, drawSaw, drawMoth, drawWarden}},
    {"G1_S1_W3_level1",
     {.eye = Eye::dot, .body = .08, .roundness = .6, .arms = 3},
     {drawSpinner, drawRing, drawSquare, drawDelta, drawSquares, drawRings, drawTictoc, drawBlock, drawGhost,
      drawDrill, drawMine, drawCrab, drawMoth, drawShield, drawComet, drawCrusher}},
    {"G1_S1_W4_level1",
     {.eye = Eye::slit, .body = -.06, .roundness = 1.3, .arms = 5},
     {drawSpinner, drawMine, drawFlower, drawManta, drawSprinter, drawJelly, drawCrawler, drawBeetle, drawGhost,
      drawMoth, drawSpider, drawCrystal, drawTrident, drawSaw, drawRings, drawHive}},
    {"G1_S1_W5_level1",
     {.eye = Eye::wedge, .body = .12, .roundness = .3, .arms = 4},
     {drawSaw, drawCrystal, drawSquares, drawDelta, drawDrill, drawComet, drawTictoc, drawBlock, drawShield,
      drawTwin, drawCrab, drawMine, drawSprinter, drawSpinner, drawBeetle, drawFortress}},
    {"G1_S1_W6_level1",
     {.eye = Eye::bar, .body = .04, .roundness = .8, .arms = 6},
     {drawRing, drawSpinner, drawBlock, drawSprinter, drawManta, drawRings, drawSquare, drawBeetle, drawShield,
      drawTrident, drawScorpion, drawDelta, drawMoth, drawTwin, drawSaw, drawCrusher}},
    {"G1_S1_W7_level1",
     {.eye = Eye::spark, .body = -.1, .roundness = .5, .arms = 5},
     {drawFlower, drawSaw, drawMine, drawComet, drawSpinner, drawDrill, drawSpider, drawBlock, drawDelta,
      drawCrystal, drawScorpion, drawTrident, drawCrawler, drawJelly, drawCrab, drawKraken}},
    {"G1_S1_W8_level1",
     {.eye = Eye::ring, .body = -.16, .roundness = 1.2, .arms = 4},
     {drawShield, drawRing, drawMine, drawGhost, drawRings, drawJelly, drawMoth, drawTictoc, drawManta,
      drawSpinner, drawDelta, drawSquares, drawComet, drawTwin, drawFlower, drawSkull}},
    {"G1_S1_W9_level1",
     {.eye = Eye::cross, .body = -.12, .roundness = .4, .arms = 3},
     {drawShield, drawSaw, drawSquare, drawCrystal, drawSpinner, drawGhost, drawTrident, drawBlock, drawSpider,
      drawTictoc, drawScorpion, drawRing, drawDelta, drawDrill, drawMoth, drawSkull}},
    {"G1_S1_W10_level1",
     {.eye = Eye::spark, .body = .16, .roundness = .2, .arms = 6},
     {drawShield, drawRings, drawFlower, drawCrystal, drawSquares, drawManta, drawSprinter, drawBlock, drawComet,
      drawSpinner, drawTrident, drawRing, drawMoth, drawTwin, drawSaw, drawGate}},
    {"G1_S2_W1_level1",
     {.eye = Eye::dot, .body = -.04, .roundness = 1.6, .arms = 5},
     {drawShield, drawMine, drawFlower, drawBeetle, drawCrawler, drawSpider, drawMoth, drawRing, drawScorpion,
      drawSprinter, drawJelly, drawCrab, drawManta, drawGhost, drawSpinner, drawHive}},
    {"G1_S2_W2_level1",
     {.eye = Eye::slit, .body = .1, .roundness = .9, .arms = 6},
     {drawShield, drawSpinner, drawSaw, drawCrab, drawRings, drawMine, drawScorpion, drawFlower, drawBeetle,
      drawSpider, drawTrident, drawCrawler, drawDrill, drawCrystal, drawSquares, drawKraken}},
    {"G1_S2_W3_level1",
     {.eye = Eye::wedge, .body = -.14, .roundness = .2, .arms = 4},
     {drawShield, drawSquares, drawSaw, drawDelta, drawFlower, drawTictoc, drawDrill, drawFortress, drawScorpion,
      drawMoth, drawBlock, drawSpinner, drawGhost, drawComet, drawCrystal, drawGate}},
    {"creatormap_sheet",
     {.eye = Eye::ring, .arms = 5},
     {drawSpinner, drawRing, drawSquare, drawDelta, drawSprinter, drawRings, drawTictoc, drawBlock, drawGhost,
      drawBeetle, drawSpider, drawCrawler, drawManta, drawSaw, drawCrystal, drawFortress}},
};

// Eight frames a kind: four steps, then it breaks apart.
void drawFrame(Pen& pen, const World& world, int frame) {
  EnemyDrawer draw = world.kinds[(frame - 1) / 8];
  int step = (frame - 1) % 8;
  auto body = [&] { draw(pen, {world.family, std::min(step, 3)}); };
  if (step < 4) return body();
  double gone = (step - 3) / 5.0;
  pen.shatter(6, gone * 4.5, gone * .9, 1 - gone, body);
}

const Chapter enemies([](Gallery& gallery) {
  for (const World& world : worlds) {
    gallery.sheet(std::string("images/enemysheets/enemies_") + world.sheet + ".png", 16, 16, 16, 8,
                  [&](Pen& pen, int frame) { drawFrame(pen, world, frame); });
  }
});

}  // namespace
}  // namespace art
