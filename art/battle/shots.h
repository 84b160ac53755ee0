#pragma once

#include "art/kit/pen.h"

namespace art {

// Flies to the right, 14 units long, white and grey.
void drawRocket(Pen& pen, int level = 1, int step = 0);
void drawPlasmaBall(Pen& pen, int level = 1, double phase = 0);

}  // namespace art
