// Earlier editions of today's main menu.
#pragma once

#include "menu/main_menu.h"

namespace dormant {

// One star system in nine pages, always in the same colours, and no game modes.
class MenuWithoutSystems : public menu::MainMenu {
 public:
  MenuWithoutSystems(shell::Game& game, const std::string& name);

 protected:
  void build() override;
  void applyColours() override;

 private:
  int chosenTheme_ = 1;
};

// Two star systems, but no news and no level creator.
menu::MenuRules rulesWithoutCreator();

// The menu as it is built: it stands still, and nothing answers.
class BareMenu : public menu::MainMenu {
 public:
  BareMenu(shell::Game& game, const std::string& name)
      : MainMenu(game, name, {.older = {.comesAlive = false}}) {}

 protected:
  void build() override;
  void opened() override {}
  void closed() override;
};

}  // namespace dormant
