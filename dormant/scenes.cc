#include "dormant/scenes.h"

#include "dormant/battles.h"

namespace dormant {

void registerScenes(shell::Game& game) {
  game.addTexts("dormant");
  registerBattles(game);
}

}  // namespace dormant
