/*
 * Gives the scene system a factory for each of four side screens and puts the rating popup and the
 * shop into game. Each factory call makes a new screen. Factories, popup and shop keep a reference
 * to game, which must outlive them.
 */
#include "options/scenes.h"

#include "options/choosers.h"
#include "options/news_screen.h"
#include "options/rating_popup.h"
#include "options/settings_screen.h"
#include "options/shop_popup.h"

namespace options {

void registerScenes(shell::Game& game) {
  auto& scenes = *game.engine.scenes;
  scenes.add(shell::scene::settings, [&game] { return std::make_unique<SettingsScreen>(game); });
  scenes.add(shell::scene::difficulty, [&game] { return std::make_unique<DifficultyScreen>(game); });
  scenes.add(shell::scene::language, [&game] { return std::make_unique<LanguageScreen>(game); });
  scenes.add(shell::scene::news, [&game] { return std::make_unique<NewsScreen>(game); });
  game.ratingPopup = std::make_unique<StarPopup>(game);
  game.shop = std::make_unique<ShopPopup>(game);
  // Comes last, as it goes through the shop that was just stored.
  game.shop->initstore();
}

}  // namespace options
