#pragma once

#include "widgets/label_button.h"
#include "widgets/side_screen.h"

namespace modes {

using engine::Color;
using engine::Ref;

// The way to casual play, the endless test level and downloaded levels.
class ModesScreen : public widgets::SideScreen {
 public:
  explicit ModesScreen(shell::Game& game) : SideScreen(game, shell::scene::modes) {}

 protected:
  void addContent() override;
  void opened() override;

 private:
  void addMode(const std::string& name, const std::string& key, float top, float room, Color color,
               engine::Callback action);

  std::vector<widgets::LabelButton> buttons_;
};

}  // namespace modes
