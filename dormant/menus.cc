/*
 * Loads the settings and texts of the older menus and registers each of their scenes under a name,
 * with a function that makes it. Those functions hold the game by reference, so it must outlive
 * the scene registry.
 */
#include "dormant/menus.h"

#include <nlohmann/json.hpp>

#include "dormant/early_card.h"
#include "dormant/old_menu.h"
#include "dormant/older_main_menus.h"
#include "dormant/planet_map.h"

namespace dormant {

void registerMenus(shell::Game& game) {
  const engine::Json settings = game.engine.files->resource("older_settings.json");
  for (const auto& [name, value] : settings.items()) game.setSetting(name, value);
  auto& scenes = *game.engine.scenes;
  scenes.add("levelselection_system", [&game] { return std::make_unique<PlanetMap>(game); });
  scenes.add("_original_textscreen", [&game] { return std::make_unique<EarlyCard>(game); });
  // Both names of the old menu share this flag. Whichever is opened first shows the letter, and
  // the other then goes straight to its buttons.
  const auto isFirst = std::make_shared<bool>(true);
  // The planet map calls it "mainmenu".
  for (const char* name : {"_old_mainmenu", "mainmenu"})
    scenes.add(name, [&game, isFirst] { return std::make_unique<OldMenu>(game, isFirst); });

  game.addTexts("dormant_menus");
  const auto addMenu = [&](const std::string& name, auto make) {
    // The name and `make` are captured by value because the function outlives this call. Passing
    // the name on lets one menu class serve under several names.
    scenes.add(name, [&game, name, make] { return make(game, name); });
  };
  addMenu("__load_newmainmenugfx_inConflict", [](shell::Game& game, const std::string& name) {
    return std::make_unique<MenuWithoutSystems>(game, name);
  });
  addMenu("showratingpopup", [](shell::Game& game, const std::string& name) {
    return std::make_unique<menu::MainMenu>(game, name, rulesWithoutCreator());
  });
  addMenu("_backup_newmainmenu",
          [](shell::Game& game, const std::string& name) { return std::make_unique<BareMenu>(game, name); });
  addMenu("_original_load_newmainmenugfx", [](shell::Game& game, const std::string& name) {
    return std::make_unique<shell::GameScene>(game, name);  // an empty screen
  });
}

}  // namespace dormant
