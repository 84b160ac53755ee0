#pragma once

namespace shell {
class Game;
}

namespace modes {

// Casual play, the endless test level and downloaded levels.
void registerScenes(shell::Game& game);

}  // namespace modes
