// The colours that wave records name by number.
#pragma once

#include "engine/geometry.h"

namespace battle {

inline constexpr int enemyColors = 106;  // the last six are black

// Ids count from 1; any other gives colour 8.
engine::Color getColor(int id);

}  // namespace battle
