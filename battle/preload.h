// Loads the pictures of a fight while the battle waits for its first tap. Else the game would halt for a
// moment when the first laser burns or the first creep explodes.
#pragma once

#include <string>
#include <vector>

#include "engine/display.h"

namespace battle {

class Battle;

class Preload {
 public:
  // The pictures are drawn once in this layer, under the card that still covers the battle.
  Preload(const Battle& battle, const engine::Ref<engine::Group>& layer);
  ~Preload() { pictures_->remove(); }
  void frame();  // one more

 private:
  struct Piece {
    std::string file;
    float width = 0, height = 0;  // of a sheet's frame
  };
  std::vector<Piece> waiting_;
  engine::Ref<engine::Group> pictures_;
};

}  // namespace battle
