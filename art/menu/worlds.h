// Planets as the intro cards show them.
#pragma once

#include "art/kit/gallery.h"

namespace art {

struct Surface {
  Color light, dark, mark;
  int craters = 0, bands = 0, veins = 0;
  Color air = faded(white, 0);  // a thin rim of atmosphere
  int lands = 0;                // that rise from a sea
  Color land = white;
};

// 82 units in radius.
void drawGlobe(Pen& pen, const Surface& surface, unsigned seed);

}  // namespace art
