#pragma once

#include "art/kit/pen.h"

namespace art {

struct WeaponLook {
  int level = 1;      // 1 to 8
  double phase = 0;   // of the idle movement, 0 to 1
  double recoil = 0;  // 1 right at the shot
};

// Seen from above within 12.4 units round the middle, its front down; white and grey.
void drawWeapon(Pen& pen, int type, const WeaponLook& look = {});

}  // namespace art
