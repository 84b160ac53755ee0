#pragma once

#include "modes/link_page.h"
#include "shell/scene_names.h"

namespace modes {

// Plays a wave file and a map that somebody made with the creator kit.
class CreatorScreen : public LinkPage {
 public:
  explicit CreatorScreen(shell::Game& game) : LinkPage(game, shell::scene::download) {}

 protected:
  void addContent() override;
  void play() override;

 private:
  void addExplanation(float top, float bottom);
};

}  // namespace modes
