// A recording in stereo, and what is done with recordings as a whole.
#pragma once

#include <cstddef>
#include <string>
#include <vector>

namespace sound {

constexpr int sampleRate = 44100;

struct Stereo {
  float left = 0, right = 0;

  Stereo() = default;
  Stereo(float both) : left(both), right(both) {}
  Stereo(float left, float right) : left(left), right(right) {}

  Stereo& operator+=(Stereo other) { return *this = {left + other.left, right + other.right}; }
  friend Stereo operator+(Stereo a, Stereo b) { return a += b; }
  friend Stereo operator*(Stereo a, float gain) { return {a.left * gain, a.right * gain}; }
};

// From -1 (left) to 1 (right), equally loud everywhere.
Stereo panned(float sample, float pan);

using Wave = std::vector<Stereo>;

inline std::size_t samples(double seconds) { return static_cast<std::size_t>(seconds * sampleRate + 0.5); }
inline double seconds(const Wave& wave) { return static_cast<double>(wave.size()) / sampleRate; }

// The nearest length of whole granules, which MP3 encodes at a time. A loop of such a length has the same
// tiny errors on both sides of its seam, which is not heard then.
double wholeGranules(double seconds);

float peak(const Wave& wave);

// How loud the loudest stretch of this length sounds, in decibels below full scale (LUFS, ITU-R BS.1770
// without its gate). Shorter recordings count as followed by silence.
double loudness(const Wave& wave, double stretch = 0.4);

// As the loudspeaker of a phone plays it, which leaves out the bass.
Wave onPhone(const Wave& wave);

// Brings the recording to this loudness. Peaks that would then go too high are rounded off.
void setLoudness(Wave& wave, double decibels, double stretch = 0.4);

inline constexpr float highestPeak = 0.84f;

// Without the silence before and after.
Wave trimmed(const Wave& wave, float silence = 0.004f);
void fadeEnds(Wave& wave, double in, double out);

// As the game hears it, whatever the format. Throws when there is no such recording.
Wave load(const std::string& file);
// Writes MP3 with the exact number of samples, and prints the file's name. The ends of a loop meet: they are
// encoded as one sound.
enum class Ends { apart, meet };
void save(const Wave& wave, const std::string& file, Ends ends = Ends::apart);

}  // namespace sound
