// The older menus and the level selection, as scenes that only tools and tests can open.
#pragma once

namespace shell {
class Game;
}

namespace dormant {

void registerMenus(shell::Game& game);

}  // namespace dormant
