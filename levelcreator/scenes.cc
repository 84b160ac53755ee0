/*
 * Registers the creator's screens and its battle, each screen as a function that builds it when
 * called. A last step adds a keeper that saves the draft.
 */
#include "levelcreator/scenes.h"

#include "battle/scene.h"
#include "levelcreator/final_screen.h"
#include "levelcreator/home_screen.h"
#include "levelcreator/loader_screen.h"
#include "levelcreator/own_battle.h"
#include "levelcreator/path_screen.h"
#include "levelcreator/settings_screen.h"
#include "levelcreator/strength_screen.h"
#include "levelcreator/wave_editor.h"

namespace levelcreator {

// The functions hold `game` by reference, so it must outlive them. `maps` is copied as a shared
// pointer, so the paths live as long as the functions that use them.
void registerScenes(shell::Game& game, const std::shared_ptr<modes::MapPaths>& maps) {
  auto& manager = *game.engine.scenes;
  manager.add(scenes::home, [&game] { return std::make_unique<HomeScreen>(game); });
  manager.add(scenes::path, [&game, maps] { return std::make_unique<PathScreen>(game, maps); });
  manager.add(scenes::settings, [&game] { return std::make_unique<SettingsScreen>(game); });
  manager.add(scenes::waves, [&game, maps] { return std::make_unique<WaveEditor>(game, maps); });
  manager.add(scenes::strength, [&game] { return std::make_unique<StrengthScreen>(game); });
  manager.add(scenes::last, [&game] { return std::make_unique<FinalScreen>(game); });
  manager.add(scenes::download, [&game] { return std::make_unique<LoaderScreen>(game); });

  battle::registerBattle(game, scenes::battle,
                         {.card = scenes::card,
                          .hop = scenes::hop,
                          .returnTo = scenes::home,
                          .subject = [&game](const shell::LevelOrder&) { return ownLevelCard(game); }},
                         planOwnLevel);
  // Tests first, so that a draft already saved is not written again. The draft is looked up at the
  // call, not at registration.
  game.keepers.push_back([&game] {
    if (!draftOf(game).isSaved()) draftOf(game).save();
  });
}

}  // namespace levelcreator
