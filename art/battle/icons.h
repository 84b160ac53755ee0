#pragma once

#include "art/kit/pen.h"

namespace art {

// Twelve units across, round the middle.
void drawRingIcon(Pen& pen);
void drawNaniteIcon(Pen& pen, Color color = palette::accent[5]);

// Points up and to the left, 46 units wide.
void drawHand(Pen& pen);

}  // namespace art
