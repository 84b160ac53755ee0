// The choosers of difficulty and language.
#pragma once

#include <vector>

#include "widgets/side_screen.h"

namespace options {

using namespace widgets;

class DifficultyScreen : public SideScreen {
 public:
  explicit DifficultyScreen(shell::Game& game) : SideScreen(game, shell::scene::difficulty) {}

 protected:
  void addContent() override;

 private:
  void addHint(const std::string& key, Color color, float top, float room);
  void choose(int difficulty);
  void showselecteddifficulty();

  // Index 0 to 2 stands for difficulty 1 to 3; these are the parts that are recoloured when the
  // choice changes.
  struct Choice {
    Ref<Node> frame, label, icon;
  } choices_[3];
};

class LanguageScreen : public SideScreen {
 public:
  explicit LanguageScreen(shell::Game& game) : SideScreen(game, shell::scene::language) {}

 protected:
  void addContent() override;

 private:
  void choose(const std::string& code);
  void showselectedlanguage();

  struct Cell {
    Ref<Node> frame, code, name;
  };
  // In the order of shell::languages: cells_[i] shows languages[i], which the marking relies on.
  std::vector<Cell> cells_;
  // Kept because its text changes with the chosen language while the screen is open.
  Ref<engine::Text> title_;
};

}  // namespace options
