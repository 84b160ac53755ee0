#include "engine/sound_mix.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float inaudible = 1e-4f;

// A volume's way to a new one takes some hundredths of a second.
void approach(float& heard, float volume) {
  constexpr float pace = 0.003f;  // of the distance, each sample
  heard += (volume - heard) * pace;
}

// A phone's loudspeaker is small and the street is loud, so the sum is lifted. Few peaks reach beyond the
// knee; they are bent below the limit: cut off, they would crack.
std::int16_t lifted(float sample) {
  constexpr float lift = 1.4f, knee = 0.6f, limit = 32767;
  float size = std::abs(sample * lift / limit);
  if (size > knee) size = 1 - (1 - knee) * std::exp((knee - size) / (1 - knee));
  return static_cast<std::int16_t>(std::copysign(size * limit, sample));
}

}  // namespace

bool Voice::addTo(std::vector<float>& sum) {
  samples_.resize(sum.size());
  const int count = source_(samples_.data(), static_cast<int>(sum.size()));
  const float goal = isStopped_ ? 0 : volume.load();
  for (int i = 0; i + 1 < count; i += 2) {
    approach(heard_, goal);
    sum[i] += heard_ * samples_[i];
    sum[i + 1] += heard_ * samples_[i + 1];
  }
  return count == static_cast<int>(sum.size()) && !(isStopped_ && heard_ < inaudible);
}

void SoundMix::add(std::shared_ptr<Voice> voice) {
  std::lock_guard lock(mutex_);
  voices_.push_back(std::move(voice));
}

void SoundMix::clear() {
  std::lock_guard lock(mutex_);
  voices_.clear();
}

void SoundMix::read(std::int16_t* samples, int count) {
  sum_.assign(count, 0);
  const bool isSuspended = isSuspended_;
  if (!isSuspended || level_ > inaudible) {
    std::lock_guard lock(mutex_);
    std::erase_if(voices_, [this](const auto& voice) { return !voice->addTo(sum_); });
  }
  for (int i = 0; i < count; ++i) {
    if (i % 2 == 0) approach(level_, isSuspended ? 0 : 1);
    samples[i] = lifted(sum_[i] * level_);
  }
}

}  // namespace engine
