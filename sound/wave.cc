/*
 * Measures and shapes whole stereo recordings in memory, and moves them between memory and files.
 * Loudness comes from running both channels through second-order filters and sliding a window over
 * their summed power; the setter repeats that measurement to correct its own gain. Filters
 * remember earlier samples, so each channel of each pass starts with a new one and feeds it in
 * order.
 */
#include "sound/wave.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <memory>
#include <numbers>
#include <stdexcept>

#include "sound/mp3.h"

namespace sound {
namespace {

// A filter of second order, made from its analogue form (b0 s² + b1 s + b2) / (s² + s/q + 1).
class Biquad {
 public:
  // Bilinear transform: s becomes (1 - 1/z) / (k (1 + 1/z)). The tangent places the corner exactly
  // at `hertz`, which must stay below half of sampleRate.
  Biquad(double hertz, double q, double b0, double b1, double b2) {
    double k = std::tan(std::numbers::pi * hertz / sampleRate);
    double scale = 1 / (1 + k / q + k * k);
    in_[0] = (b0 + b1 * k + b2 * k * k) * scale;
    in_[1] = 2 * (b2 * k * k - b0) * scale;
    in_[2] = (b0 - b1 * k + b2 * k * k) * scale;
    out_[0] = 2 * (k * k - 1) * scale;
    out_[1] = (1 - k / q + k * k) * scale;
  }

  double next(double in) {
    double out = in_[0] * in + first_;
    // Must come before second_ is set, because it takes in what the sample before left there.
    first_ = in_[1] * in - out_[0] * out + second_;
    second_ = in_[2] * in - out_[1] * out;
    return out;
  }

 private:
  double in_[3], out_[2], first_ = 0, second_ = 0;
};

// The ear's weighting of BS.1770: treble counts more, deep bass less.
class Ear {
 public:
  double next(double in) { return bass_.next(treble_.next(in)); }

 private:
  static constexpr double gain = 1.58486, slope = 1.25872, q = 0.707175;
  Biquad treble_{1681.97, q, gain, slope / q, 1};
  Biquad bass_{38.1355, 0.500327, 1, 0, 0};
};

float rounded(float sample) {
  // With highestPeak 0.84 the knee lies at 0.504 and rest is 0.336: 0.3 passes unchanged, while
  // 0.84 becomes 0.504 + 0.336 * tanh(1), about 0.76. The slope at the knee is 1, so the curve has
  // no corner there.
  constexpr float knee = 0.6f * highestPeak, rest = highestPeak - knee;
  float size = std::abs(sample);
  return size <= knee ? sample : std::copysign(knee + rest * std::tanh((size - knee) / rest), sample);
}

}  // namespace

Stereo panned(float sample, float pan) {
  // The squares of cosine and sine add up to 1, which keeps the power equal for every pan. The
  // root of 2 makes the middle neutral: at 45 degrees both channels get the sample itself.
  float angle = (pan + 1) * std::numbers::pi_v<float> / 4;
  return Stereo(std::cos(angle), std::sin(angle)) * (sample * std::numbers::sqrt2_v<float>);
}

double wholeGranules(double seconds) {
  constexpr double granule = 576.0 / sampleRate;
  // One second is 76.56 granules, which becomes 77, or 44352 samples.
  return std::round(seconds / granule) * granule;
}

float peak(const Wave& wave) {
  float highest = 0;
  for (Stereo s : wave) highest = std::max({highest, std::abs(s.left), std::abs(s.right)});
  return highest;
}

double loudness(const Wave& wave, double stretch) {
  const std::size_t window = samples(stretch);
  std::vector<double> power(wave.size());
  Ear left, right;
  double sum = 0, loudest = 0;
  for (std::size_t i = 0; i < wave.size(); ++i) {
    double l = left.next(wave[i].left), r = right.next(wave[i].right);
    power[i] = l * l + r * r;
    // The sum over the last `window` samples, kept by adding the newest and taking off the one
    // that leaves.
    sum += power[i] - (i >= window ? power[i - window] : 0);
    loudest = std::max(loudest, sum);
  }
  // 1e-12 keeps the logarithm finite: silence gives about -120.7. The window is the divisor, so
  // `stretch` must span at least one sample.
  return -0.691 + 10 * std::log10(loudest / static_cast<double>(window) + 1e-12);
}

Wave onPhone(const Wave& wave) {
  Biquad left(550, 0.707, 1, 0, 0), right = left;
  Wave result;
  result.reserve(wave.size());
  for (Stereo s : wave) {
    result.push_back({static_cast<float>(left.next(s.left)), static_cast<float>(right.next(s.right))});
  }
  return result;
}

void setLoudness(Wave& wave, double decibels, double stretch) {
  // Rounding takes some loudness away, so that one step seldom gets there.
  const Wave original = wave;
  double gain = 1;
  for (int attempt = 0; attempt < 4; ++attempt) {
    const double missing = decibels - loudness(wave, stretch);
    if (std::abs(missing) < 0.05) return;
    // The gain adds up over the attempts but is applied to the original, or peaks would be rounded
    // twice. 6 dB missing multiplies it by 1.995.
    gain *= std::pow(10, missing / 20);
    for (std::size_t i = 0; i < wave.size(); ++i) {
      Stereo s = original[i] * static_cast<float>(gain);
      wave[i] = {rounded(s.left), rounded(s.right)};
    }
  }
}

Wave trimmed(const Wave& wave, float silence) {
  auto heard = [silence](Stereo s) { return std::max(std::abs(s.left), std::abs(s.right)) > silence; };
  auto first = std::find_if(wave.begin(), wave.end(), heard);
  // The search from the back stops at `first`, so a silent recording gives an empty one.
  auto last = std::find_if(wave.rbegin(), std::make_reverse_iterator(first), heard).base();
  return {first, last};
}

void fadeEnds(Wave& wave, double in, double out) {
  const std::size_t rise = std::min(samples(in), wave.size()), fall = std::min(samples(out), wave.size());
  for (std::size_t i = 0; i < rise; ++i) wave[i] = wave[i] * (static_cast<float>(i) / rise);
  for (std::size_t i = 0; i < fall; ++i) {
    Stereo& sample = wave[wave.size() - 1 - i];
    sample = sample * (static_cast<float>(i) / fall);
  }
}

Wave load(const std::string& file) {
  // Decoding needs an open device, and the silent one is always there.
  struct Device {
    Device() {
      SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
      if (Mix_OpenAudioDevice(sampleRate, AUDIO_F32SYS, 2, 256, nullptr, 0) != 0) {
        throw std::runtime_error(std::string("No sound: ") + SDL_GetError());
      }
    }
    ~Device() {
      Mix_CloseAudio();
      SDL_Quit();
    }
  };
  // Opened by the first load and kept until the program ends. No change of format is allowed, so
  // decoded chunks are float stereo at sampleRate, which the cast below relies on.
  static Device device;
  std::unique_ptr<Mix_Chunk, void (*)(Mix_Chunk*)> chunk(Mix_LoadWAV(file.c_str()), Mix_FreeChunk);
  if (!chunk) throw std::runtime_error(file + ": " + SDL_GetError());
  const Stereo* first = reinterpret_cast<const Stereo*>(chunk->abuf);
  return {first, first + chunk->alen / sizeof(Stereo)};
}

void save(const Wave& wave, const std::string& file, Ends ends) {
  const std::vector<unsigned char> bytes = encodeMp3(wave, ends == Ends::meet);
  std::filesystem::create_directories(std::filesystem::path(file).parent_path());
  std::ofstream stream(file, std::ios::binary);
  stream.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
  if (!stream.flush()) throw std::runtime_error("Cannot write " + file);
  std::cout << file << "\n";
}

}  // namespace sound
