// What sounds are made of: tones, noise, filters and curves over time.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

#include "sound/wave.h"

namespace sound {

// Curves over time, all in seconds. They meet with *: rise(t, 0.01) * fall(t, 0.2).
inline float fall(double t, double length) { return t < 0 ? 0.f : static_cast<float>(std::exp(-t / length)); }
inline float rise(double t, double length) { return static_cast<float>(std::clamp(t / length, 0.0, 1.0)); }
// From 0 at the start to 1 at the end, without corners.
inline float glide(double t, double start, double end) {
  double x = std::clamp((t - start) / (end - start), 0.0, 1.0);
  return static_cast<float>(x * x * (3 - 2 * x));
}
// A swell in the middle of a stretch of time.
inline float hump(double t, double start, double end) {
  return t <= start || t >= end
             ? 0.f
             : static_cast<float>(std::sin(std::numbers::pi * (t - start) / (end - start)));
}

// Of a key of the piano, 69 is the tuning A of 440.
inline double hertz(double key) { return 440 * std::exp2((key - 69) / 12); }

// sin(2 pi x), quick and exact enough for the ear.
inline float sine(double turns) {
  float x = static_cast<float>(turns - std::floor(turns + 0.5));  // -0.5 to 0.5
  x = x * (8 - 16 * std::abs(x));
  return x * (0.775f + 0.225f * std::abs(x));
}

// Evenly spread from -1 to 1; the same seed gives the same noise.
class Noise {
 public:
  explicit Noise(std::uint32_t seed = 1) : state_(seed * 2654435761u | 1) {}
  float next() {
    state_ ^= state_ << 13;
    state_ ^= state_ >> 17;
    state_ ^= state_ << 5;
    return static_cast<std::int32_t>(state_) * (1.f / 2147483648.f);
  }

 private:
  std::uint32_t state_;
};

// Each call moves it on by one sample, so call one shape a sample.
class Oscillator {
 public:
  explicit Oscillator(double phase = 0) : phase_(phase) {}

  float sine(double hertz) { return sound::sine(advance(hertz)); }
  // A sine whose phase is bent by another tone, in turns: bells, electric pianos.
  float bentSine(double hertz, double bend) { return sound::sine(advance(hertz) + bend); }
  float triangle(double hertz) { return 1 - 4 * static_cast<float>(std::abs(advance(hertz) - 0.5)); }
  float saw(double hertz) {
    double step = hertz / sampleRate, at = advance(hertz);
    return static_cast<float>(2 * at - 1) - corner(at, step);
  }
  float pulse(double hertz, double width = 0.5) {
    double step = hertz / sampleRate, at = advance(hertz);
    double down = at + 1 - width;
    down -= std::floor(down);
    return (at < width ? 1.f : -1.f) + corner(at, step) - corner(down, step);
  }

 private:
  double advance(double hertz) {
    double now = phase_;
    phase_ += hertz / sampleRate;
    phase_ -= std::floor(phase_);
    return now;
  }
  // Rounds off a jump, which would otherwise whistle with tones that do not belong to the note.
  static float corner(double at, double step) {
    if (at < step) return static_cast<float>(-(1 - at / step) * (1 - at / step));
    if (at > 1 - step) return static_cast<float>((1 - (1 - at) / step) * (1 - (1 - at) / step));
    return 0;
  }

  double phase_;
};

// One input, three outputs. The resonance goes from 0.5 (none) upwards.
class Filter {
 public:
  void tune(double hertz, double resonance = 0.7) {
    k_ = static_cast<float>(1 / resonance);
    float g = static_cast<float>(std::tan(std::numbers::pi * std::clamp(hertz, 10.0, 18000.0) / sampleRate));
    a1_ = 1 / (1 + g * (g + k_));
    a2_ = g * a1_;
    a3_ = g * a2_;
  }
  void feed(float in) {
    float v3 = in - s2_;
    band_ = a1_ * s1_ + a2_ * v3;
    low_ = s2_ + a2_ * s1_ + a3_ * v3;
    high_ = in - k_ * band_ - low_;
    s1_ = 2 * band_ - s1_;
    s2_ = 2 * low_ - s2_;
  }
  float low(float in) { return feed(in), low_; }
  float band(float in) { return feed(in), band_ * k_; }
  float high(float in) { return feed(in), high_; }

  float low(float in, double hertz, double resonance = 0.7) { return tune(hertz, resonance), low(in); }
  float band(float in, double hertz, double resonance = 0.7) { return tune(hertz, resonance), band(in); }
  float high(float in, double hertz, double resonance = 0.7) { return tune(hertz, resonance), high(in); }

 private:
  float k_ = 1, a1_ = 0, a2_ = 0, a3_ = 0, s1_ = 0, s2_ = 0, low_ = 0, band_ = 0, high_ = 0;
};

// Calls the function with the time of each sample.
template <typename Function>
Wave record(double length, Function&& at) {
  Wave wave(samples(length));
  for (std::size_t i = 0; i < wave.size(); ++i) wave[i] = Stereo(at(static_cast<double>(i) / sampleRate));
  return wave;
}

}  // namespace sound
