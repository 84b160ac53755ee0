/*
 * Registers a factory for each of three scenes, which makes a new screen whenever it is called.
 */
#include "modes/scenes.h"

#include "modes/casual_screen.h"
#include "modes/creator_screen.h"
#include "modes/modes_screen.h"

namespace modes {
void registerScenes(shell::Game& game, const std::shared_ptr<MapPaths>& maps) {
  auto& scenes = *game.engine.scenes;
  scenes.add(shell::scene::modes, [&game] { return std::make_unique<ModesScreen>(game); });
  // Holds a share of the maps, so paths once read outlast the single screen.
  scenes.add(shell::scene::casual, [&game, maps] { return std::make_unique<CasualScreen>(game, maps); });
  scenes.add(shell::scene::download, [&game] { return std::make_unique<CreatorScreen>(game); });
}

}  // namespace modes
