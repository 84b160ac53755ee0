#pragma once

namespace shell {

class Game;

void registerScenes(Game& game);

}  // namespace shell
