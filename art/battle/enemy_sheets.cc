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
  std::array<EnemyDrawer, 16> kinds;  // as their names say; the last one is every boss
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
     {.finish = Finish::torch, .body = .08, .roundness = .6, .arms = 3},
     {drawSpinner, drawRing, drawSquare, drawDelta, drawSquares, drawRings, drawTictoc, drawBlock, drawGhost,
      drawDrill, drawMine, drawCrab, drawMoth, drawShield, drawComet, drawCrusher}},
    {"G1_S1_W4_level1",
     {.finish = Finish::doubled, .eye = Eye::slit, .body = -.06, .roundness = 1.3, .arms = 5},
     {drawMite, drawRing, drawSquare, drawDelta, drawSprinter, drawRings, drawTictoc, drawBlock, drawGhost,
      drawBeetle, drawMoth, drawNeedle, drawCrab, drawSaw, drawStarCreep, drawHive}},
    {"G1_S1_W5_level1",
     {.finish = Finish::slanted, .eye = Eye::wedge, .body = .12, .roundness = .3, .arms = 4},
     {drawMite, drawRings, drawSquare, drawDelta, drawSprinter, drawRing, drawTictoc, drawBlock, drawGhost,
      drawBeetle, drawMoth, drawDrill, drawCrab, drawSaw, drawCrystal, drawFortress}},
    {"G1_S1_W6_level1",
     {.finish = Finish::solid, .eye = Eye::bar, .body = .2, .roundness = .8, .arms = 6},
     {drawMite, drawRing, drawSquare, drawCrystal, drawSprinter, drawRings, drawTictoc, drawBlock, drawGhost,
      drawBeetle, drawMoth, drawNeedle, drawCrab, drawSaw, drawStarCreep, drawCrusher}},
    {"G1_S1_W7_level1",
     {.finish = Finish::banded, .eye = Eye::spark, .body = -.1, .roundness = .5, .arms = 5},
     {drawMite, drawRing, drawSquare, drawComet, drawSprinter, drawRings, drawMine, drawBlock, drawGhost,
      drawBeetle, drawMoth, drawNeedle, drawCrab, drawSpinner, drawStarCreep, drawKraken}},
    {"G1_S1_W8_level1",
     {.finish = Finish::hollow, .eye = Eye::ring, .body = -.16, .roundness = 1.2, .arms = 4},
     {drawMite, drawRing, drawSquare, drawDelta, drawSprinter, drawTwin, drawTictoc, drawBlock, drawGhost,
      drawBeetle, drawMoth, drawTrident, drawCrab, drawSpinner, drawMine, drawSkull}},
    {"G1_S1_W9_level1",
     {.finish = Finish::split, .eye = Eye::cross, .body = -.12, .roundness = .4, .arms = 3},
     {drawMite, drawRing, drawShield, drawDelta, drawSprinter, drawRings, drawTictoc, drawBlock, drawGhost,
      drawBeetle, drawMoth, drawNeedle, drawScorpion, drawSaw, drawStarCreep, drawSkull}},
    {"G1_S1_W10_level1",
     {.finish = Finish::doubled, .eye = Eye::spark, .body = .16, .roundness = .2, .arms = 6},
     {drawMite, drawRing, drawSquares, drawDelta, drawSprinter, drawRings, drawTictoc, drawBlock, drawGhost,
      drawBeetle, drawMoth, drawTrident, drawCrab, drawSaw, drawFlower, drawGate}},
    {"G1_S2_W1_level1",
     {.finish = Finish::torch, .eye = Eye::dot, .body = -.04, .roundness = 1.6, .arms = 5},
     {drawMite, drawMine, drawTwin, drawTrident, drawSprinter, drawRings, drawCrawler, drawBlock, drawGhost,
      drawBeetle, drawMoth, drawNeedle, drawCrab, drawFlower, drawStarCreep, drawHive}},
    {"G1_S2_W2_level1",
     {.finish = Finish::slanted, .eye = Eye::slit, .body = .1, .roundness = .9, .arms = 6},
     {drawMite, drawSpinner, drawMine, drawDelta, drawSprinter, drawRings, drawTictoc, drawBlock, drawGhost,
      drawBeetle, drawMoth, drawNeedle, drawCrab, drawSaw, drawCrystal, drawKraken}},
    {"G1_S2_W3_level1",
     {.finish = Finish::solid, .eye = Eye::wedge, .body = -.14, .roundness = 1.1, .arms = 4},
     {drawMite, drawRing, drawCrystal, drawDelta, drawSprinter, drawRings, drawTrident, drawBlock, drawJelly,
      drawCrab, drawManta, drawMine, drawScorpion, drawFlower, drawStarCreep, drawGate}},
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
