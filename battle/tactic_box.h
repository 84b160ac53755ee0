// A panel at the left edge where the player chooses which enemies the weapons prefer.
#pragma once

#include <array>

#include "engine/display.h"

namespace battle {

using engine::Ref;

class Battle;

class TacticBox {
 public:
  explicit TacticBox(Battle& battle);  // builds nothing where the rules offer no box

  void choose(int aimprio);
  float rightEdge() const;  // on the screen; moves while the box opens or closes

 private:
  void addButton(int aimprio);
  bool tacticboxlistener(const engine::TouchEvent& event);
  void changeboxstatus(bool open);
  void showChosen();

  Battle& battle_;
  Ref<engine::Group> tacticbtns_;
  std::array<Ref<engine::Sprite>, 4> btn_tactic_;
  Ref<engine::Text> whichtactictext_;
  Ref<engine::Image> arrow_;  // where the box goes next
  bool isOpen_ = false, isSliding_ = false;
};

}  // namespace battle
