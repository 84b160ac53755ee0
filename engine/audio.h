// Sound: 32 channels, each with a volume that it keeps from one clip to the next.
#pragma once

#include <string>
#include <vector>

#include "engine/ref.h"
#include "engine/timeline.h"

namespace engine {

class Sound : public Counted {
 public:
  std::string file;
  double ms = 0;  // its length
};

struct PlayOptions {
  int channel = 0;  // 0: the lowest free one
  bool endless = false;
  Callback onEnd = {};  // after its natural end only, also without an audio device
};

// Volumes above 1 are clamped. Without a sound device everything behaves the same, silently.
class Audio {
 public:
  static constexpr int channels = 32;
  virtual ~Audio() = default;

  virtual Ref<Sound> load(const std::string& file) = 0;  // empty when there is no such file
  virtual void dispose(const Ref<Sound>& sound) = 0;

  // The channel, or 0 when the sound is missing or the channel is busy.
  virtual int play(const Ref<Sound>& sound, PlayOptions options = {}) = 0;
  virtual int findFree(int from = 1) const = 0;  // 0: none
  virtual bool isPlaying(int channel) const = 0;
  virtual void stop(int channel) = 0;
  virtual void stopFrom(int channel) = 0;  // this one and all above it
  virtual void rewind(int channel) = 0;
  virtual void setVolume(int channel, float volume) = 0;
  virtual float volume(int channel) const = 0;
  virtual void fade(int channel, double ms, float volume) = 0;  // goes on playing at 0

  virtual void setSuspended(bool suspended) = 0;  // silent, and everything goes on later where it was

  // For the tools: what a channel plays, and what has been started since the last call.
  struct Playing {
    std::string file;  // empty: silence
    bool endless = false;
  };
  virtual Playing playing(int channel) const = 0;
  struct Started {
    int channel = 0;
    std::string file;
  };
  virtual std::vector<Started> takeStarted() = 0;
};

}  // namespace engine
