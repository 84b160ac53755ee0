#pragma once

#include "art/kit/pen.h"

namespace art {

// Falls nose down: a skull with fins, 30 units wide and 56 long, white and grey.
void drawBomb(Pen& pen);

}  // namespace art
