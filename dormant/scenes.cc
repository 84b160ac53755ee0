/*
 * Registers the dormant texts first, then the battles and the menus.
 */
#include "dormant/scenes.h"

#include "dormant/battles.h"
#include "dormant/menus.h"

namespace dormant {

void registerScenes(shell::Game& game) {
  game.addTexts("dormant");
  registerBattles(game);
  registerMenus(game);
}

}  // namespace dormant
