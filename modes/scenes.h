#pragma once

#include <memory>

namespace shell {
class Game;
}

namespace modes {

class MapPaths;

// Casual play, the endless test level and downloaded levels.
void registerScenes(shell::Game& game, const std::shared_ptr<MapPaths>& maps);

}  // namespace modes
