/*
 * Plays sounds on numbered channels. SDL_mixer opens the device and decodes clips, but the mixing
 * is done by a SoundMix that the device's thread reads through a hook. Playing fills a channel,
 * adds a voice to the mix and starts a timer on the game's clock; the timer, not the device, ends
 * the clip and calls the listener. A further thread decodes short clips ahead of time. Without a
 * device there are no voices, and channels, timers and fades work the same.
 */
#include "engine/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <condition_variable>
#include <deque>
#include <iostream>
#include <mutex>
#include <stop_token>
#include <thread>

#include "engine/mp3_stream.h"
#include "engine/parts.h"
#include "engine/sound_mix.h"

namespace engine {
namespace {

constexpr int sampleRate = 44100;
constexpr double longestClip = 20000;  // ms: what is longer is no effect but music

// Decoded sound, in the device's format. Decoding takes a while, so it happens on another thread, or at the
// latest when the sound is played.
class Samples {
 public:
  explicit Samples(std::string path) : path_(std::move(path)) {}
  ~Samples() { Mix_FreeChunk(chunk_); }

  // Called from several threads: whoever comes second waits until the first has decoded. A failure
  // leaves null and is not tried again.
  Mix_Chunk* chunk() {
    std::call_once(decoded_, [this] { chunk_ = Mix_LoadWAV(path_.c_str()); });
    return chunk_;
  }

 private:
  const std::string path_;
  std::once_flag decoded_;
  Mix_Chunk* chunk_ = nullptr;
};

class Decoder {
 public:
  void add(std::shared_ptr<Samples> samples) {
    std::lock_guard lock(mutex_);
    waiting_.push_back(std::move(samples));
    changed_.notify_one();
  }

 private:
  void run(std::stop_token stop) {
    while (!stop.stop_requested()) {
      std::shared_ptr<Samples> next;
      {
        std::unique_lock lock(mutex_);
        // A request to stop wakes this too. It gives false only when nothing is waiting, else one
        // more entry is taken before the loop ends.
        if (!changed_.wait(lock, stop, [this] { return !waiting_.empty(); })) return;
        // Moved out under the lock but decoded after it, so that add does not wait for a whole
        // clip.
        next = std::move(waiting_.front());
        waiting_.pop_front();
      }
      // Nobody wants it any more when only this thread still holds it.
      if (next.use_count() > 1) next->chunk();
    }
  }

  std::mutex mutex_;
  std::condition_variable_any changed_;
  std::deque<std::shared_ptr<Samples>> waiting_;
  // Has to stay the last member: the thread starts when the queue and the lock exist, and is
  // stopped and joined before they go.
  std::jthread thread_{[this](std::stop_token stop) { run(stop); }};
};

class Clip : public Sound {
 public:
  bool isAlive() const override { return !path.empty(); }
  std::string path;                  // empty: disposed of
  std::shared_ptr<Samples> samples;  // missing for music, which is decoded while it plays
};

// From the clip's beginning.
SampleSource samplesOf(const Clip& clip, bool endless) {
  if (!clip.samples) {
    return [stream = std::make_shared<Mp3Stream>(clip.path, endless)](std::int16_t* next, int count) {
      return stream->read(next, count);
    };
  }
  // Holds the samples itself, so they outlive the disposal of the clip while a voice still reads
  // them. The position counts 16-bit values, not bytes or stereo pairs.
  return [samples = clip.samples, at = 0, endless](std::int16_t* next, int count) mutable {
    const Mix_Chunk* chunk = samples->chunk();
    const auto* all = chunk ? reinterpret_cast<const std::int16_t*>(chunk->abuf) : nullptr;
    const int size = chunk ? static_cast<int>(chunk->alen / sizeof(std::int16_t)) : 0;
    int done = 0;
    // With 1000 values, position 900 and 300 wanted, an endless clip gives its last 100 and then
    // its first 200; another gives 100, and 0 from then on. A clip that failed to decode has size
    // 0 and ends the loop at once.
    while (done < count && at < size) {
      const int part = std::min(count - done, size - at);
      std::copy_n(all + at, part, next + done);
      done += part;
      at += part;
      if (at == size && endless) at = 0;
    }
    return done;
  };
}

class Mixer : public Audio {
 public:
  Mixer(const Files& files, const Ref<Timeline>& time, bool withDevice)
      : files_(files), time_(time), audible_(withDevice && open(1024)), isOpen_(audible_ || openSilently()) {
    if (!isOpen_) std::cerr << "No sound: " << SDL_GetError() << "\n";
    if (audible_) {
      // The library gets no channels of its own, as all sound comes from the mix.
      Mix_AllocateChannels(0);
      Mix_SetPostMix(
          [](void* mix, Uint8* stream, int bytes) {
            // The length comes in bytes, and a value has two.
            static_cast<SoundMix*>(mix)->read(reinterpret_cast<std::int16_t*>(stream), bytes / 2);
          },
          &mix_);
      decoder_ = std::make_unique<Decoder>();
    }
    frames_ = time_->onFrame([this] { advanceFades(); });
  }

  ~Mixer() override {
    // The order matters. No fade may run on channels being emptied, and the decoder is joined
    // while the library it uses is still open. The hook is removed before the mix is cleared and
    // destroyed, since the device's thread reads from it.
    frames_->cancel();
    decoder_.reset();
    stopFrom(1);
    if (audible_) Mix_SetPostMix(nullptr, nullptr);
    mix_.clear();
    if (isOpen_) Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }

  Ref<Sound> load(const std::string& file) override {
    const std::string path = files_.path(Folder::resources, file);
    if (!isOpen_ || !files_.exists(Folder::resources, file)) return {};
    const double length = soundLength(path);
    if (length <= 0) {
      std::cerr << file << " is no sound that can be played.\n";
      return {};
    }
    auto clip = make<Clip>();
    clip->file = file;
    clip->ms = length;
    clip->path = path;
    // An MP3 of three minutes is streamed, while a long file of another kind is still decoded
    // whole. Without a device nothing is decoded.
    if (audible_ && !(length > longestClip && Mp3Stream::canRead(path))) {
      clip->samples = std::make_shared<Samples>(path);
      decoder_->add(clip->samples);
    }
    return clip;
  }

  void dispose(const Ref<Sound>& sound) override {
    auto clip = sound.as<Clip>();
    if (!clip) return;
    for (int number = 1; number <= channels; ++number) {
      // The channels have to let go first, for they use the clip until they are stopped.
      if (at(number)->sound == sound) stop(number);
    }
    // If the samples still wait for decoding, the queue is now their only holder, and the decoder
    // skips them.
    clip->samples.reset();
    clip->path.clear();
  }

  int play(const Ref<Sound>& sound, PlayOptions options) override {
    if (!sound) return 0;
    // Channel 0 asks for any free one. A busy channel is not interrupted: the call gives 0 and
    // plays nothing, as it does when all are taken.
    int number = options.channel ? options.channel : findFree(1);
    Channel* channel = at(number);
    if (!channel || channel->sound.isSet()) return 0;
    channel->sound = sound.as<Clip>();
    channel->endless = options.endless;
    channel->onEnd = std::move(options.onEnd);
    constexpr size_t most = 100000;  // nobody reads them in a normal game
    if (started_.size() >= most) started_.clear();
    started_.push_back({number, sound});
    begin(number);
    return number;
  }

  int findFree(int from) const override {
    for (int number = std::max(from, 1); number <= channels; ++number) {
      if (!isPlaying(number)) return number;
    }
    return 0;
  }

  bool isPlaying(int number) const override { return at(number) && at(number)->sound.isSet(); }

  void stop(int number) override {
    if (!isPlaying(number)) return;
    Channel& channel = *at(number);
    if (channel.voice) channel.voice->stop();
    if (channel.end) channel.end->cancel();
    // The listener that release returns is dropped on purpose here: it hears only of clips that
    // ran to their end.
    release(channel);
  }

  void stopFrom(int number) override {
    for (number = std::max(number, 1); number <= channels; ++number) stop(number);
  }

  // Starts the same clip again with a new voice and a new timer, while the listener, the volume
  // and a running fade stay. The old timer must be cancelled, or it would end the clip too early.
  void rewind(int number) override {
    if (!isPlaying(number)) return;
    if (at(number)->voice) at(number)->voice->stop();
    if (at(number)->end) at(number)->end->cancel();
    begin(number);
  }

  void setVolume(int number, float volume) override {
    if (!at(number)) return;
    // A running fade would overwrite the new volume in the next frame.
    at(number)->fade = {};
    apply(number, volume);
  }

  float volume(int number) const override { return at(number) ? at(number)->volume : 0; }

  void fade(int number, double ms, float volume) override {
    if (!at(number)) return;
    if (ms <= 0) return setVolume(number, volume);
    // Starts from the present volume, so a fade that replaces another one does not jump.
    at(number)->fade = {time_->now(), ms, at(number)->volume, limited(volume)};
  }

  void setSuspended(bool suspended) override { mix_.setSuspended(suspended); }

  Playing playing(int number) const override {
    return isPlaying(number) ? Playing{at(number)->sound->file, at(number)->endless} : Playing{};
  }

  std::vector<Started> takeStarted() override {
    std::vector<Started> list;
    for (const auto& [channel, sound] : std::exchange(started_, {})) list.push_back({channel, sound->file});
    return list;
  }

 private:
  struct Fade {
    double start = 0, ms = 0;  // 0: none
    float from = 0, to = 0;
  };
  struct Channel {
    Ref<Clip> sound;  // empty: free
    bool endless = false;
    Callback onEnd;
    Ref<Timer> end;
    std::shared_ptr<Voice> voice;  // missing without a device
    float volume = 1;
    Fade fade;
  };

  static bool open(int bufferSize) {
    return Mix_OpenAudioDevice(sampleRate, AUDIO_S16SYS, 2, bufferSize, nullptr, 0) == 0;
  }
  // The silent driver still tells how long a clip is. Its small buffer lets it close quickly.
  static bool openSilently() {
    // SDL chooses its driver when its audio part starts, so that part is shut down first and the
    // hint set before opening. The hint is reset so that it does not bind a later start.
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    bool opened = open(256);
    SDL_ResetHint(SDL_HINT_AUDIODRIVER);
    return opened;
  }
  // The finite test comes first because clamp would let a NaN through. So 2.5 becomes 1, -1
  // becomes 0, and NaN or infinity becomes 1.
  static float limited(float volume) { return std::isfinite(volume) ? std::clamp(volume, 0.f, 1.f) : 1; }

  const Channel* at(int number) const {
    // Channels count from 1, which leaves 0 free to mean none.
    return number >= 1 && number <= channels ? &channels_[number - 1] : nullptr;
  }
  Channel* at(int number) { return const_cast<Channel*>(std::as_const(*this).at(number)); }

  void apply(int number, float volume) {
    // Kept in the channel even when nothing plays: release does not reset it, so the next clip
    // starts at this volume.
    at(number)->volume = limited(volume);
    if (at(number)->voice) at(number)->voice->volume = at(number)->volume;
  }

  void begin(int number) {
    Channel& channel = *at(number);
    if (audible_) {
      if (channel.sound->samples) channel.sound->samples->chunk();  // the device's thread cannot wait for it
      channel.voice = std::make_shared<Voice>(samplesOf(*channel.sound, channel.endless), channel.volume,
                                              channel.endless);
      mix_.add(channel.voice);
    }
    // The game hears of the end from its own clock, with or without a device.
    if (channel.endless) return;
    // The reference stays good because the channels are a fixed array. Every way to stop or
    // restart a clip cancels this timer, as it would otherwise release whatever plays there next.
    channel.end = time_->after(channel.sound->ms, [this, &channel] {
      // The channel is free first, for the listener may play the next clip on it.
      if (Callback onEnd = release(channel)) onEnd();
    });
  }

  Callback release(Channel& channel) {
    channel.sound = nullptr;
    channel.end = nullptr;
    channel.voice = nullptr;
    channel.fade = {};
    // Empties the listener while handing it over, so it cannot be called twice.
    return std::exchange(channel.onEnd, nullptr);
  }

  void advanceFades() {
    for (int number = 1; number <= channels; ++number) {
      const Fade fade = at(number)->fade;
      if (fade.ms <= 0) continue;
      // A fade from 1 to 0 over 1000 ms is at 0.75 after 250 ms. The cap at 1 makes a late frame
      // end on the target and not beyond it.
      double done = std::min((time_->now() - fade.start) / fade.ms, 1.0);
      apply(number, fade.from + (fade.to - fade.from) * static_cast<float>(done));
      if (done >= 1) at(number)->fade = {};
    }
  }

  const Files& files_;
  Ref<Timeline> time_;
  SoundMix mix_;
  // Declared in this order because the constructor sets the second from the first: the silent
  // driver is opened only when the real device is not.
  const bool audible_, isOpen_;
  std::unique_ptr<Decoder> decoder_;
  std::vector<std::pair<int, Ref<Sound>>> started_;
  Ref<FrameListener> frames_;
  Channel channels_[channels];
};

}  // namespace

std::unique_ptr<Audio> makeAudio(const Files& files, const Ref<Timeline>& time, bool withDevice) {
  return std::make_unique<Mixer>(files, time, withDevice);
}

}  // namespace engine
