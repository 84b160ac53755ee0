// All that sounds at the same time, mixed for the sound device.
#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

namespace engine {

// Fills this many samples, left and right in turn, and tells how many there were: fewer at its end.
using SampleSource = std::function<int(std::int16_t* samples, int count)>;

// One clip that is being heard. It never gets louder or softer at once, for a jump would tick.
class Voice {
 public:
  // Whatever goes on without end swells in; a single sound keeps its attack.
  Voice(SampleSource source, float volume, bool swells)
      : volume(volume), source_(std::move(source)), heard_(swells ? 0 : volume) {}

  std::atomic<float> volume;
  void stop() { isStopped_ = true; }

  // False when there is nothing more to hear.
  bool addTo(std::vector<float>& sum);

 private:
  const SampleSource source_;
  std::atomic<bool> isStopped_ = false;
  float heard_;  // the volume, a moment late
  std::vector<std::int16_t> samples_;
};

// The game starts the voices, the device's thread reads them.
class SoundMix {
 public:
  void add(std::shared_ptr<Voice> voice);
  void clear();
  void setSuspended(bool suspended) { isSuspended_ = suspended; }
  void read(std::int16_t* samples, int count);

 private:
  std::mutex mutex_;
  std::vector<std::shared_ptr<Voice>> voices_;
  std::vector<float> sum_;
  std::atomic<bool> isSuspended_ = false;
  float level_ = 1;  // sinks to 0 when the game is suspended
};

}  // namespace engine
