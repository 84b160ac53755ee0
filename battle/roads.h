// The enemies' paths as they lie on the ground.
#pragma once

#include <vector>

#include "battle/level.h"
#include "engine/display.h"

namespace battle {

class Battle;

void drawRoads(Battle& battle, const std::vector<Path>& paths, const engine::Ref<engine::Group>& layer);

}  // namespace battle
