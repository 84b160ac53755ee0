#pragma once

#include "art/kit/pen.h"

namespace art {

enum class Eye { dot, slit, ring, bar, spark, wedge, cross };

// How the plates of a family are made.
enum class Finish {
  plain,
  hollow,   // nearly black between bright edges
  solid,    // bright, with a thin edge
  torch,    // dark behind, bright in front
  doubled,  // a second line inside the edge
  banded,   // dark bands across
  slanted,  // dark bands from corner to corner
  split,    // a dark seam from front to back
};

// What the enemies of one world have in common.
struct Family {
  Finish finish = Finish::plain;
  Eye eye = Eye::dot;
  double body = 0;       // lighter or darker than usual
  double roundness = 1;  // of all corners
  int arms = 4;          // of blades, spikes and the like
};

struct Walk {
  const Family& family;
  int step = 0;  // 0 to 3

  double swing() const { return step == 1 ? 1 : step == 3 ? -1 : 0; }
  double turned(int arms) const { return step * 2 * pi / arms / 4; }  // one arm further in four steps
};

// Seen from above within 7.7 units round the middle, walking down; white and grey.
using EnemyDrawer = void (*)(Pen& pen, const Walk& walk);

// Can be spun: the same from every side.
void drawSpinner(Pen&, const Walk&);
void drawRing(Pen&, const Walk&);
void drawSquare(Pen&, const Walk&);
void drawSquares(Pen&, const Walk&);
void drawRings(Pen&, const Walk&);
void drawSaw(Pen&, const Walk&);
void drawCrystal(Pen&, const Walk&);
void drawMine(Pen&, const Walk&);
void drawFlower(Pen&, const Walk&);
void drawStarCreep(Pen&, const Walk&);
void drawTictoc(Pen&, const Walk&);
void drawTwin(Pen&, const Walk&);
void drawMite(Pen&, const Walk&);
void drawRunner(Pen&, const Walk&);
void drawMoth(Pen&, const Walk&);
void drawNeedles(Pen&, const Walk&);
void drawClaws(Pen&, const Walk&);
void drawSnowflake(Pen&, const Walk&);
void drawGear(Pen&, const Walk&);
void drawCoffin(Pen&, const Walk&);
void drawBones(Pen&, const Walk&);
void drawVine(Pen&, const Walk&);
void drawAnchor(Pen&, const Walk&);

// Have a front.
void drawDelta(Pen&, const Walk&);
void drawSprinter(Pen&, const Walk&);
void drawBlock(Pen&, const Walk&);
void drawGhost(Pen&, const Walk&);
void drawBeetle(Pen&, const Walk&);
void drawSpider(Pen&, const Walk&);
void drawCrawler(Pen&, const Walk&);
void drawManta(Pen&, const Walk&);
void drawJelly(Pen&, const Walk&);
void drawDrill(Pen&, const Walk&);
void drawCrab(Pen&, const Walk&);
void drawComet(Pen&, const Walk&);
void drawShard(Pen&, const Walk&);
void drawBat(Pen&, const Walk&);
void drawBolt(Pen&, const Walk&);
void drawScrew(Pen&, const Walk&);
void drawTomb(Pen&, const Walk&);
void drawCloud(Pen&, const Walk&);
void drawWreck(Pen&, const Walk&);
void drawSnail(Pen&, const Walk&);
void drawLeaf(Pen&, const Walk&);

// Bosses fill the frame.
void drawWarden(Pen&, const Walk&);
void drawCrusher(Pen&, const Walk&);
void drawKraken(Pen&, const Walk&);
void drawFortress(Pen&, const Walk&);
void drawGate(Pen&, const Walk&);
void drawHorns(Pen&, const Walk&);
void drawReaper(Pen&, const Walk&);

// The worlds' sheets by name, and their sixteen kinds.
std::vector<std::string> enemySheets();
void drawEnemy(Pen& pen, const std::string& sheet, int kind);

}  // namespace art
