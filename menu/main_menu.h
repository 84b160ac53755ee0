/*
 * Declares the scene that owns the title screen, the map and the window for changing the system,
 * and that alone switches between them.
 */
#pragma once

#include <memory>

#include "menu/system_window.h"
#include "menu/title_screen.h"
#include "menu/world_map.h"
#include "shell/scene.h"

namespace menu {

// The hub of the game: title screen and campaign map on one display.
class MainMenu : public shell::GameScene {
 public:
  // The defaults make the ordinary menu; a derived scene can pass its own name and rules and
  // replace the colours.
  explicit MainMenu(shell::Game& game, const std::string& name = shell::scene::mainMenu,
                    const MenuRules& rules = {})
      : GameScene(game, name, shell::scene::splash), rules_(rules) {}

 protected:
  void build() override;
  void opened() override;
  void closed() override;
  virtual void applyColours();  // of the theme or of mystic mode

 private:
  void forgetLastBattle();
  // Asked by voice callbacks, which may arrive after the player has left.
  bool isShown() const { return game.engine.scenes->currentScene() == this; }

  void openMap();
  void showMap();
  void closeMap();
  void askForRating();
  TitleScreen::Actions titleActions();

  void startColony(const shell::LevelIdentity& colony, engine::Color color);
  void announce(const shell::LevelOrder& order);
  void startGenerated(shell::Mode mode);
  void openSystemWindow();

  const MenuRules rules_;
  // These exist from build() to closed(); the system window exists only from its opening to its
  // closing.
  std::unique_ptr<TitleScreen> title_;
  std::unique_ptr<WorldMap> map_;
  std::unique_ptr<SystemWindow> systemWindow_;
};

}  // namespace menu
