#include "options/scenes.h"

#include "options/choosers.h"
#include "options/news_screen.h"
#include "options/rating_popup.h"
#include "options/settings_screen.h"
#include "options/shop_popup.h"

namespace options {

void registerScenes(shell::Game& game) {
  auto& scenes = *game.engine.scenes;
  scenes.add("settingsscreen", [&game] { return std::make_unique<SettingsScreen>(game); });
  scenes.add("difficultyscreen", [&game] { return std::make_unique<DifficultyScreen>(game); });
  scenes.add("languagescreen", [&game] { return std::make_unique<LanguageScreen>(game); });
  scenes.add("urlscreen", [&game] { return std::make_unique<NewsScreen>(game); });
  game.ratingPopup = std::make_unique<StarPopup>(game);
  game.shop = std::make_unique<ShopPopup>(game);
  game.shop->initstore();
}

}  // namespace options
