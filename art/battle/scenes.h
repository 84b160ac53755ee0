#pragma once

#include "art/battle/enemies.h"
#include "art/kit/pen.h"

namespace art {

// Pieces of a battle in any size, for cards and for the help sheet. Angles: 0 looks down, as the pieces are
// drawn.

// A hexagonal window with flat top and bottom through which one looks at the field.
void lookThroughWindow(Pen& pen, double radius, Color frame, const std::function<void()>& draw);

// The light line is the outermost, `width` that of the fill.
void drawRoad(Pen& pen, const Points& points, double width);

struct Placed {
  Point at;
  double size = 1;  // times as large as on the field
  double facing = 0;
};
void drawCreep(Pen& pen, const Placed& place, EnemyDrawer draw, Color color, double health = 1);
void drawPlacedWeapon(Pen& pen, const Placed& place, int type, int level);

// How to turn what stands at `from` so that it looks at `to`.
double facing(Point from, Point to);

}  // namespace art
