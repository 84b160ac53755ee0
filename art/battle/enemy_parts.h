#pragma once

#include "art/battle/enemies.h"

namespace art {

// A plate as the family makes them.
void hull(Pen& pen, const Walk& walk, const Shape& shape, double base, double width = .85);
// An outline whose corners follow the family.
Shape cut(const Walk& walk, Points points, double corner);
// The one bright eye, and plain pairs of eyes.
void eye(Pen& pen, const Walk& walk, double x, double y, double radius);
void eyes(Pen& pen, double x, double y, double radius);
void leg(Pen& pen, Points points, double width = 1.25, double light = .8);

}  // namespace art
