// The bar along the bottom edge that grows until the next wave, and the button that calls it early.
#pragma once

#include <optional>

#include "engine/display.h"
#include "shell/printers.h"

namespace battle {

using engine::Ref;

class Battle;

class WaveBar {
 public:
  explicit WaveBar(Battle& battle);
  void frame();                                     // shows Battle::waves
  float buttonY() const { return wavescreen_->y; }  // the special weapons' panels hang below it

 private:
  void showWave();
  void showCallable(bool isCallable);
  bool waveButtonListener(const engine::TouchEvent& event);

  Battle& battle_;
  Ref<engine::Group> waveinfogroup_;
  Ref<engine::Sprite> wavescreen_;
  Ref<engine::Shape> wavetimerpoint_, wavetimerpointBG_;
  shell::TextPrinter WavePrint_, WavePrint1_;
  int shownWave_ = -1;
  std::optional<bool> looksCallable_;
};

}  // namespace battle
