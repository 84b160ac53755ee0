// How a control answers a finger: it drops by 2 units, lifts again when the finger leaves it, and acts on
// release. Screens differ in a few points, which the options name.
#pragma once

#include "engine/display.h"

namespace shell {

class Game;

struct PressOptions {
  // The button lock.
  bool takesPressOnlyWhileOpen = true;
  // atAction: until Game::endAction or the next scene.
  enum class CloseLock { never, whilePressed, atAction } closeLock = CloseLock::atAction;
  bool actsOnlyWhileOpen = false;  // the lock must still be open when the finger is lifted

  enum class Click { never, onPress, atAction } click = Click::atAction;
  const char* sound = "click";
  bool leavingCancels = true;
  float reach = 0.5f;      // of the control's size to each side: beyond, the finger has left it
  bool canReturn = false;  // a finger that comes back presses it again
  float drop = 2;
  engine::Callback pressed = {}, lifted = {};  // for a look of its own: pressed frames, glows
  std::function<bool()> allowed = {};          // asked at the press
};

// Makes `control` a button. The node's own listener is replaced. An interrupted touch only lifts it.
void makePressable(Game& game, const engine::Ref<engine::Node>& control, engine::Callback action,
                   PressOptions options = {});

}  // namespace shell
