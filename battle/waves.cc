/*
 * Measures battle time against an entry of times_ and starts the next wave when it is over or when
 * the player calls.
 */
#include "battle/waves.h"

#include <algorithm>

namespace battle {

bool WaveChain::advance(double ms) {
  if (!isRunning_ || times_.empty()) return false;
  const double time = times_[std::max(started_, 1) - 1];
  elapsed_ += ms;
  if (elapsed_ < time) {
    width_ = restWidth + (1 - restWidth) * elapsed_ / time;
    if (width_ > 0.5) isCallable_ = true;
    return false;
  }
  width_ = restWidth;
  if (count() == 1) {  // a single wave waits for the player
    isRunning_ = false;
    return false;
  }
  // startWave() zeroes the clock, so the overshoot is put back after it: 1030 ms against 1000
  // leaves 30.
  const double late = elapsed_ - time;
  startWave();
  elapsed_ = late;
  return true;
}

bool WaveChain::call() {
  if (!isCallable_ || started_ == count()) return false;
  startWave();
  return true;
}

void WaveChain::startWave() {
  ++started_;
  isCallable_ = false;
  isRunning_ = started_ < count();
  width_ = restWidth;
  elapsed_ = 0;
}

}  // namespace battle
