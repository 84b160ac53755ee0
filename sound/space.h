// What gives sounds width and a place: chorus, echo, room. Each takes one sample at a time.
#pragma once

#include <array>
#include <cstddef>
#include <vector>

#include "sound/synth.h"

namespace sound {

class Delay {
 public:
  explicit Delay(double longest) : memory_(samples(longest) + 2) {}
  void write(float in) {
    at_ = at_ + 1 == memory_.size() ? 0 : at_ + 1;
    memory_[at_] = in;
  }
  float read(std::size_t ago) const { return memory_[(at_ >= ago ? at_ : at_ + memory_.size()) - ago]; }
  float readBetween(double ago) const {
    auto whole = static_cast<std::size_t>(ago);
    float part = static_cast<float>(ago - static_cast<double>(whole));
    return read(whole) * (1 - part) + read(whole + 1) * part;
  }

 private:
  std::vector<float> memory_;
  std::size_t at_ = 0;
};

// Two slightly detuned copies, one on each side.
class Chorus {
 public:
  Chorus(double hertz, double depth) : hertz_(hertz), depth_(depth) {}
  Stereo next(Stereo in);

 private:
  double hertz_, depth_;  // the depth in seconds
  Oscillator turn_;
  Delay left_{0.04}, right_{0.04};
};

// Repeats that wander from side to side and grow darker.
class Echo {
 public:
  Echo(double time, float feedback) : time_(samples(time)), feedback_(feedback), left_(time), right_(time) {
    for (Filter& filter : dark_) filter.tune(2400);
    for (Filter& filter : thin_) filter.tune(220);
  }
  Stereo next(Stereo in);

 private:
  std::size_t time_;
  float feedback_;
  Delay left_, right_;
  Filter dark_[2], thin_[2];
};

// The echo of a room: the sound is smeared, then runs round eight delays that feed each other.
// The time is how long it takes to die away; darkness goes from 0 to 1.
class Room {
 public:
  Room(double time, float darkness);
  Stereo next(Stereo in);

 private:
  static constexpr std::size_t count = 8, smears = 3;
  // In samples, without a common measure, so that the repeats do not pile up into a tone.
  static constexpr std::array<std::size_t, count> lengths = {1237, 1381, 1607, 1861, 2053, 2251, 2423, 2647};
  static constexpr std::array<std::size_t, 2 * smears> smearLengths = {142, 379, 641, 107, 277, 557};

  float smeared(float in, std::size_t side);

  std::vector<Delay> delays_, smear_;
  std::array<float, count> gains_{}, lows_{};
  float damping_;
};

// Only the effect's own sound, of a recording that is played in a loop: what rings on at the end is heard
// at the start. The time is how long the effect rings.
template <typename Effect>
Wave aroundLoop(const Wave& loop, Effect effect, double ringing) {
  Wave result(loop.size());
  const std::size_t before = std::min(samples(ringing), loop.size());
  for (std::size_t i = loop.size() - before; i < loop.size(); ++i) effect.next(loop[i]);
  for (std::size_t i = 0; i < loop.size(); ++i) result[i] = effect.next(loop[i]);
  return result;
}

}  // namespace sound
