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
  explicit WaveBar(Battle& battle) : battle_(battle) {}
  virtual ~WaveBar() = default;
  virtual void draw();
  void frame();  // shows Battle::waves
  // The special weapons' panels hang below this.
  virtual float buttonY() const { return wavescreen_->y; }
  virtual void slide(bool /*out*/) {}  // while a detail window is open

 protected:
  virtual void showWave();
  virtual void showCallable(bool isCallable);
  void makeCallable(const Ref<engine::Node>& control);  // a touch calls the next wave

  Battle& battle_;
  Ref<engine::Group> waveinfogroup_;
  Ref<engine::Sprite> wavescreen_;
  Ref<engine::Shape> wavetimerpoint_, wavetimerpointBG_;  // a bar: the time until the next wave
  shell::TextPrinter WavePrint_, WavePrint1_;             // how many waves there are, and which one is fought
  int shownWave_ = -1;
  std::optional<bool> looksCallable_;

 private:
  void showNumbers(int current);
  bool waveButtonListener(const engine::TouchEvent& event);
  Ref<engine::Group> counter_;  // the plate below the numbers
};

}  // namespace battle
