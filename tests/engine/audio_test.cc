/*
 * Checks playing, mixing and decoding of sound. The AudioTest cases write their sound files first,
 * set their options, then call start() and drive channels of the audio service by wait(). One of
 * them lets SDL write the mixed sound to a file and looks at the samples. The last two tests need
 * no game: they pull samples straight from a mix or a stream and measure them.
 */
#include "engine/audio.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstring>
#include <thread>
#include <vector>

#include "engine/mp3_stream.h"
#include "engine/sound_mix.h"
#include "tests/engine/services_fixture.h"
#include "tests/folders.h"

using engine::Ref;
using engine::Sound;

namespace {

// A tone of full loudness as a WAV file.
std::string tone(int ms) {
  constexpr int rate = 8000;
  // Writes the low byte first, as WAV wants it: number(8000, 4) gives the bytes 40 1f 00 00 in
  // hex. A negative sample wraps to a large unsigned value, whose low two bytes are the right
  // 16-bit form.
  auto number = [](uint32_t value, int bytes) {
    std::string text;
    for (int i = 0; i < bytes; ++i) text += static_cast<char>(value >> (8 * i));
    return text;
  };
  std::string samples;
  // 200 ms give 1600 samples or 3200 bytes. The peak of 32000 stays just below the 16-bit limit of
  // 32767.
  for (int i = 0; i < rate * ms / 1000; ++i) samples += number(std::lround(32000 * std::sin(i * 0.3)), 2);
  // The header is 44 bytes long, and the first size counts what follows it, so 36 plus the
  // samples. The fields after "fmt " say: plain samples, one channel, the rate, bytes a second, 2
  // bytes a sample, 16 bits.
  return "RIFF" + number(36 + samples.size(), 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) +
         number(rate, 4) + number(rate * 2, 4) + number(2, 2) + number(16, 2) + "data" +
         number(samples.size(), 4) + samples;
}

}  // namespace

// SetUp() only writes files and leaves start() to the tests, so that a test can still change the
// options, as the one with options.sound does.
class AudioTest : public ServicesTest {
 protected:
  void SetUp() override {
    // WAV data under an mp3 name: these load only if the content decides, not the ending.
    put(options.resources + "/short.mp3", tone(200));
    put(options.resources + "/long.mp3", tone(1000));
    for (std::string name : {"beep.mp3", "beep.ogg"}) {
      put(options.resources + "/" + name, contentOf(folders::source() + "/tests/engine/data/" + name));
    }
    put(options.resources + "/noise.mp3", "this is no sound");
  }
};

TEST_F(AudioTest, aClipEndsAfterItsLengthAlsoWithoutADevice) {
  engine::Audio& audio = *start().audio;
  Ref<Sound> clip = audio.load("short.mp3");
  EXPECT_NEAR(clip->ms, 200, 1);
  int ends = 0;
  // The second clip is started without an onEnd, so ends must stay at 1 even after that one has
  // run out too.
  const int channel = audio.play(clip, {.onEnd = [&] {
                                   ++ends;
                                   // The channel is free for the next clip already.
                                   EXPECT_EQ(audio.play(clip, {.channel = 1}), 1);
                                 }});
  EXPECT_EQ(channel, 1);
  // 180 ms is short of the clip's 200, and 40 more are past it.
  wait(180);
  EXPECT_EQ(ends, 0);
  wait(40);
  EXPECT_EQ(ends, 1);
  wait(400);
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(audio.isPlaying(1));

  audio.play(clip, {.channel = 5, .onEnd = [&] { ++ends; }});
  wait(100);
  // Without the rewind the clip would be over at 200 ms, and the check comes at 250. With it, only
  // 150 ms of the new run have passed.
  audio.rewind(5);
  wait(150);
  EXPECT_TRUE(audio.isPlaying(5)) << "it began anew";
  audio.stop(5);
  wait(400);
  EXPECT_EQ(ends, 1) << "a stopped clip reports nothing";

  audio.play(clip, {.channel = 6, .endless = true, .onEnd = [&] { ++ends; }});
  // Five times the clip's length: an endless clip goes round without reporting an end.
  wait(1000);
  EXPECT_TRUE(audio.isPlaying(6));
  EXPECT_EQ(ends, 1);
}

TEST_F(AudioTest, soundsAreKnownByTheirContent) {
  engine::Audio& audio = *start().audio;
  for (std::string name : {"beep.mp3", "beep.ogg"}) {
    Ref<Sound> clip = audio.load(name);
    ASSERT_TRUE(clip) << name;
    EXPECT_NEAR(clip->ms, 500, 150) << name;
  }
  EXPECT_FALSE(audio.load("noise.mp3"));
  EXPECT_FALSE(audio.load("missing.mp3"));
  EXPECT_EQ(audio.play({}), 0);
}

TEST_F(AudioTest, thereAre32Channels) {
  engine::Audio& audio = *start().audio;
  Ref<Sound> clip = audio.load("long.mp3");
  EXPECT_EQ(audio.play(clip, {.channel = 4}), 4);
  // A busy channel that was asked for by number gives 0; the clip does not move to another one.
  EXPECT_EQ(audio.play(clip, {.channel = 4}), 0) << "busy";
  EXPECT_EQ(audio.findFree(4), 5);
  while (audio.findFree()) ASSERT_GT(audio.play(clip), 0);
  // The loop ran until findFree() gave 0, so the highest channel must be taken as well.
  EXPECT_TRUE(audio.isPlaying(32));
  EXPECT_EQ(audio.play(clip), 0);
  EXPECT_EQ(audio.play(clip, {.channel = 33}), 0);
  // Channels 4 and up fall silent while 1 to 3 play on, hence 4 is the first free one.
  audio.stopFrom(4);
  EXPECT_TRUE(audio.isPlaying(3));
  EXPECT_EQ(audio.findFree(1), 4);
  // Disposing of a clip also ends the channels that still play it.
  audio.dispose(clip);
  EXPECT_FALSE(audio.isPlaying(3));
  EXPECT_EQ(audio.play(clip), 0) << "disposed of";
}

TEST_F(AudioTest, aChannelKeepsItsVolume) {
  engine::Audio& audio = *start().audio;
  Ref<Sound> clip = audio.load("long.mp3");
  audio.play(clip, {.channel = 2, .endless = true});
  // Volumes above 1 are cut to 1, which is where the fade below begins.
  audio.setVolume(2, 3);
  EXPECT_EQ(audio.volume(2), 1);
  // From 1 to 0.5 in 200 ms: 0.75 at half time. The tolerance of 0.06 stands for 24 ms of the
  // fade.
  audio.fade(2, 200, 0.5f);
  wait(100);
  EXPECT_NEAR(audio.volume(2), 0.75, 0.06);
  wait(150);
  EXPECT_EQ(audio.volume(2), 0.5f);
  audio.fade(2, 50, 0);
  wait(100);
  EXPECT_EQ(audio.volume(2), 0);
  EXPECT_TRUE(audio.isPlaying(2)) << "silent, but it goes on";
  audio.stop(2);
  // Neither stop() nor a new clip resets the volume, and channel 3 is untouched by what happened
  // to channel 2.
  audio.play(clip, {.channel = 2});
  EXPECT_EQ(audio.volume(2), 0);
  EXPECT_EQ(audio.volume(3), 1);
}

// The device is a file here, to see what would be heard.
TEST_F(AudioTest, loudSoundsAreHeardTogetherWithoutCracking) {
  const std::string heard = folder / "heard.raw";
  // SDL reads these variables when it opens the device, so they must be set before start().
  setenv("SDL_AUDIODRIVER", "disk", 1);
  setenv("SDL_DISKAUDIOFILE", heard.c_str(), 1);
  options.sound = true;
  engine::Audio& audio = *start().audio;
  Ref<Sound> clip = audio.load("long.mp3");
  audio.play(clip);
  audio.play(clip);
  std::this_thread::sleep_for(std::chrono::milliseconds(300));
  // Ending the game closes the device, so the file is complete before it is read. The variables
  // are cleared afterwards so that later tests in this process don't write to it.
  game.reset();
  unsetenv("SDL_AUDIODRIVER");
  unsetenv("SDL_DISKAUDIOFILE");

  const std::string bytes = contentOf(heard);
  std::vector<int16_t> samples(bytes.size() / 2);
  std::memcpy(samples.data(), bytes.data(), samples.size() * 2);
  ASSERT_GT(samples.size(), 1000u);
  // Two equal tones of 32000 add up to 64000, far beyond 16 bits. The mix must stay loud, yet no
  // sample may sit at the limit of 32767, where a cut peak would end up.
  EXPECT_GT(*std::max_element(samples.begin(), samples.end()), 30000);
  EXPECT_EQ(std::count(samples.begin(), samples.end(), 32767), 0) << "peaks were cut off";
}

// A tick is a bend in the curve that the tone itself does not have.
TEST(SoundMix, NeitherVolumesNorEndsTick) {
  const auto hum = [at = 0](int16_t* samples, int count) mutable {
    // The whole-number division gives both samples of a stereo pair the same value: at 0 and 1
    // yield cos(0), 2 and 3 yield cos(0.1). The position lives on between calls, so the hum has no
    // seams of its own.
    for (int i = 0; i < count; ++i) samples[i] = int16_t(std::lround(9000 * std::cos(at++ / 2 * 0.1)));
    return count;
  };
  engine::SoundMix mix;
  std::vector<int16_t> heard, block(2048);
  const auto listen = [&](int blocks) {
    // block keeps just the last read, while heard collects everything. After listen(5) a gradual
    // change has had four blocks of time before the fifth is judged.
    for (int i = 0; i < blocks; ++i) {
      mix.read(block.data(), int(block.size()));
      heard.insert(heard.end(), block.begin(), block.end());
    }
  };
  const auto isSilent = [&] { return std::count(block.begin(), block.end(), 0) == std::ssize(block); };
  const auto voice = std::make_shared<engine::Voice>(hum, 1, true);
  mix.add(voice);
  listen(5);
  // Later bounds rest on this measured peak, not on the 9000 of the hum.
  const int steady = *std::max_element(block.begin(), block.end());
  EXPECT_GT(steady, 9000);
  voice->volume = 0.5f;
  listen(5);
  EXPECT_NEAR(*std::max_element(block.begin(), block.end()), steady / 2, 50);
  mix.setSuspended(true);
  listen(5);
  EXPECT_TRUE(isSilent());
  mix.setSuspended(false);
  listen(5);
  EXPECT_FALSE(isSilent());
  voice->stop();
  listen(5);
  EXPECT_TRUE(isSilent());

  int sharpest = 0;
  for (size_t i = 4; i < heard.size(); i += 2) {
    // Compares samples two apart, which belong to the same side of the stereo pair. For a wave
    // that advances 0.1 a step, this second difference is at most about peak * 0.1 * 0.1, so 100
    // for a peak of 10000. A sudden drop from the peak to silence would give about 10000; the
    // factor 1.3 leaves room for rounding and ramps.
    sharpest = std::max(sharpest, std::abs(heard[i] - 2 * heard[i - 2] + heard[i - 4]));
  }
  EXPECT_LT(sharpest, steady * 0.1 * 0.1 * 1.3);
}

// A tone of 0.52 s that fits into the loop 72 times.
TEST(Mp3Stream, loopsWithoutAGapAndEndsInSilence) {
  const std::string file = folders::source() + "/tests/engine/data/loop.mp3";
  // length counts stereo pairs and round the single samples in them, 46080.
  constexpr int length = 23040, round = length * 2;
  EXPECT_NEAR(engine::soundLength(file), length / 44.1, 0.01);
  const auto read = [&](bool endless) {
    engine::Mp3Stream stream(file, endless);
    std::vector<int16_t> samples(3 * round);
    // As a device does it, which knows no rounds.
    constexpr int part = 5000;
    // 46080 is no multiple of 5000, so the end of a round falls inside the tenth part and the
    // stream has to go on within one read.
    for (size_t at = 0; at < samples.size(); at += part) {
      stream.read(&samples[at], int(std::min<size_t>(part, samples.size() - at)));
    }
    return samples;
  };
  const std::vector<int16_t> endless = read(true), once = read(false);
  // Moved by one round, the endless sound must equal itself sample for sample.
  EXPECT_TRUE(std::equal(endless.begin(), endless.end() - round, endless.begin() + round));
  int highestStep = 0;
  for (int i = 2; i < 2 * round; i += 2)
    highestStep = std::max(highestStep, std::abs(endless[i] - endless[i - 2]));
  EXPECT_LT(highestStep, 400) << "a click";
  // Played once, the stream gives the same first round and then fills the other two with zeros.
  EXPECT_TRUE(std::equal(once.begin(), once.begin() + round, endless.begin()));
  EXPECT_EQ(std::count(once.begin() + round, once.end(), 0), 2 * round);
}
