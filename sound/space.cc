/*
 * Each effect here keeps past samples in delay lines and builds its output from them, returning
 * only its own sound, so the caller mixes in the dry signal. Chorus writes first and then reads at
 * a moving distance. Echo and Room read first, because what they write contains what they have
 * just read. Delay positions, filters and the oscillator carry over from call to call, so samples
 * must come in order, one call for each, and separate sounds need separate objects.
 */
#include "sound/space.h"

namespace sound {

Stereo Chorus::next(Stereo in) {
  left_.write(in.left);
  right_.write(in.right);
  // The lag swings between 0.006 seconds and 0.006 plus twice the depth: a depth of 0.0012 gives 6
  // to 8.4 milliseconds. The delay lines hold 0.04 seconds, so the depth must stay below 0.017.
  const double swing = turn_.sine(hertz_) * depth_, middle = depth_ + 0.006;
  // The sides swing in opposite directions, so while one copy rises in pitch the other falls.
  return {left_.readBetween((middle + swing) * sampleRate),
          right_.readBetween((middle - swing) * sampleRate)};
}

Stereo Echo::next(Stereo in) {
  // Nothing is written yet in this call, so read(0) is the sample of the call before, and time_ -
  // 1 reaches back exactly time_ samples. The subtraction is unsigned, so the time must be at
  // least one sample.
  Stereo out(left_.read(time_ - 1), right_.read(time_ - 1));
  auto worn = [this](float sample, int side) {
    // Filters remember their last samples, so each side has its own pair and feeds it once a call.
    return thin_[side].high(dark_[side].low(sample)) * feedback_;
  };
  // The input enters only the left line, and each line feeds the other. With a feedback of 0.5, a
  // click of 1 on both sides returns left at 1, then right at 0.5, then left at 0.25, before the
  // filters take their share.
  left_.write((in.left + in.right) * 0.5f + worn(out.right, 0));
  right_.write(worn(out.left, 1));
  return out;
}

Room::Room(double time, float darkness) : damping_(darkness) {
  for (std::size_t length : smearLengths) smear_.emplace_back(static_cast<double>(length) / sampleRate);
  for (std::size_t i = 0; i < count; ++i) {
    delays_.emplace_back(static_cast<double>(lengths[i]) / sampleRate);
    // The gain of one pass is chosen so that all passes within the time multiply to 0.001,
    // whatever the length of the delay. A delay of a tenth of the time gets about 0.5, and ten
    // passes of that give 0.001.
    gains_[i] = static_cast<float>(std::pow(0.001, lengths[i] / (time * sampleRate)));
  }
}

float Room::smeared(float sample, std::size_t side) {
  // Side 0 uses smears 0 to 2 and side 1 uses 3 to 5, so left and right are spread differently.
  for (std::size_t i = side * smears; i < (side + 1) * smears; ++i) {
    // An all-pass step: the same 0.6, once subtracted and once added, leaves all frequencies
    // equally loud and only spreads them in time. Different factors in the two places would colour
    // the sound.
    const float old = smear_[i].read(smearLengths[i] - 1), kept = sample - 0.6f * old;
    smear_[i].write(kept);
    sample = old + 0.6f * kept;
  }
  return sample;
}

Stereo Room::next(Stereo in) {
  in = {smeared(in.left, 0), smeared(in.right, 1)};
  std::array<float, count> heard;
  float sum = 0;
  for (std::size_t i = 0; i < count; ++i) {
    // A low-pass inside the loop, so high tones die sooner with every round. Darkness 0 lets the
    // delay through unchanged; at 1 lows_ would stay at 0 and the room would be silent.
    lows_[i] += (delays_[i].read(lengths[i] - 1) - lows_[i]) * (1 - damping_);
    heard[i] = lows_[i] * gains_[i];
    sum += heard[i];
  }
  // Taking away a quarter of the sum mixes the eight delays without adding or losing energy. If
  // only heard[0] is 1, its delay gets 0.75 and the others -0.25, and the squares still add up to
  // 1. The 2 / count belongs to this balance, so more feedback here could make the room grow
  // louder instead of dying away.
  const float shared = sum * (2.f / count);
  // A loop of its own, because the sum must hold all eight delays before the first of them is
  // written.
  for (std::size_t i = 0; i < count; ++i) delays_[i].write((i % 2 ? in.right : in.left) + heard[i] - shared);
  return {(heard[0] + heard[2] - heard[4] - heard[6]) * 0.5f,
          (heard[1] + heard[3] - heard[5] - heard[7]) * 0.5f};
}

}  // namespace sound
