// Lines beside the roads, for what lies round them: light and shadow.
#pragma once

#include <vector>

#include "battle/level.h"

namespace battle {

// All places at this distance from the nearest road, as lines. Where roads meet, the lines go round all of
// them: none runs across a road or twice along it.
std::vector<Path> linesBeside(const std::vector<Path>& roads, float distance);

}  // namespace battle
