#pragma once

namespace shell {
class Game;
}

namespace options {

// The side screens of the main menu, the shop and the rating popup. Starts the store.
void registerScenes(shell::Game& game);

}  // namespace options
