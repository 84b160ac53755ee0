// When the waves come. Plain rules; the wave bar shows them.
//
// A bar grows from a tenth to its full width in the time that the started wave gives, then the next one
// starts. Before the first wave the bar runs the first wave's time too. Past half its width the player may
// call the next wave early.
#pragma once

#include <vector>

namespace battle {

class WaveChain {
 public:
  static constexpr double restWidth = 0.1;

  explicit WaveChain(std::vector<int> times) : times_(std::move(times)) {}  // ms, one for each wave

  // Moves the bar on. True when a wave starts now.
  bool advance(double ms);
  // The player calls the next wave. False when that is not possible yet.
  bool call();
  void stop() { isRunning_ = isCallable_ = false; }

  int started() const { return started_; }  // waves so far
  int count() const { return static_cast<int>(times_.size()); }
  double width() const { return width_; }  // of the bar, 0.1 to 1
  bool isCallable() const { return isCallable_; }
  // When its time is over, a single wave waits for the player.
  bool waitsForCall() const { return isCallable_ && !isRunning_; }

 private:
  void startWave();

  std::vector<int> times_;
  int started_ = 0;
  double width_ = restWidth;
  double elapsed_ = 0;
  bool isRunning_ = true, isCallable_ = true;
};

}  // namespace battle
