// The card that tells about a level. It lies above every scene while its battle is prepared; the battle waits
// for the first tap and then fades it out.
#pragma once

#include "engine/display.h"

namespace shell {

struct IntroCard {
  engine::Ref<engine::Group> all;  // the background and everything below
  engine::Ref<engine::Node> background;
  engine::Ref<engine::Emitter> halloweenfx;           // in mystic mode only
  engine::Ref<engine::Group> textgroup1, textgroup2;  // lines, hourglass and number; title, text and picture
  engine::Ref<engine::Node> hourglass;
  engine::Ref<engine::Text> taptostarttext;  // hidden until the battle is ready

  void remove() {
    if (all) all->remove();
    *this = {};
  }
};

}  // namespace shell
