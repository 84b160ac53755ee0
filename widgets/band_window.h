// A dark band that opens across the screen, over a backdrop that takes every touch: questions, hints and the
// choice of a star system.
#pragma once

#include "engine/display.h"
#include "shell/game.h"

namespace widgets {

using engine::Group;
using engine::Ref;
using engine::Timeline;

struct BandClosing {
  double squeezeAfter = 69, squeezeMs = 280, fadeAfter = 200, fadeMs = 140, goneAfter = 349;
  bool darkens = false;  // what lies below, because it is left
};

class BandWindow {
 public:
  BandWindow(shell::Game& game, const Ref<Group>& parent, const Ref<Timeline>& time, float height);
  ~BandWindow() { remove(); }

  // `whenOpen` runs when the band stands open, 548 ms after the delay.
  void open(engine::Callback whenOpen, double delay = 0);
  void close(const BandClosing& times = {}, engine::Callback whenGone = {});
  void remove();
  bool isClosing() const { return closing_; }

  Ref<Group> all;  // for the content, above the band
  Ref<engine::Shape> backdrop, band;

 private:
  Ref<Timeline> time_;
  bool closing_ = false;
};

}  // namespace widgets
