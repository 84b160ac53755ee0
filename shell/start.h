#pragma once

namespace shell {

class Game;

// Relay, hop to the battle, splash and the question about tailored ads.
void registerScenes(Game& game);

}  // namespace shell
