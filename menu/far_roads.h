#pragma once

#include "engine/display.h"
#include "shell/game.h"

namespace menu {

// Two faint roads at the sides of the title screen, on which a few creeps are on their way.
engine::Ref<engine::Group> addFarRoads(shell::Game& game, const engine::Ref<engine::Group>& view,
                                       const engine::Ref<engine::Timeline>& time);

}  // namespace menu
