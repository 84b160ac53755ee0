#pragma once

namespace shell {
class Game;
}

namespace menu {

// Main menu, intro card and hyperdrive.
void registerScenes(shell::Game& game);

}  // namespace menu
