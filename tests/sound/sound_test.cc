// The made sounds, as the game hears them.
#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <sstream>

#include "sound/wave.h"
#include "tests/folders.h"

namespace sound {
namespace {

// Ends with a slash because the names in the code, which begin with "sfx/", are appended to it.
const std::string folder = folders::resources() + "/";

// All sound files that the game's sound service names.
std::set<std::string> named() {
  std::stringstream code;
  // The names are taken from the source text itself, so whatever stands there in quotes and begins
  // with "sfx/" counts. The set drops repeated ones.
  code << std::ifstream(folders::source() + "/shell/sound.cc").rdbuf();
  const std::string text = code.str();
  const std::regex name("\"(sfx/[^\"]+)\"");
  std::set<std::string> files;
  for (std::sregex_iterator at(text.begin(), text.end(), name), end; at != end; ++at) files.insert((*at)[1]);
  return files;
}

const std::set<std::string> music = {"sfx/MUSIC/Ordvane_BGM.mp3",
                                     "sfx/MUSIC/Hexmoor_Main_Menu.mp3",
                                     "sfx/MUSIC/Hexmoor_Battle.mp3",
                                     "sfx/mp3_music/Ordvane_BGM_2u.mp3",
                                     "sfx/mp3_music/Ordvane_BGM_3u.mp3",
                                     "sfx/mp3_music/Ordvane_ExtraBGM.mp3",
                                     "sfx/mp3_music/OV_HalloweenBGM_RMX_02.mp3"};
// These two are played in a loop, so they may be long and need not end in silence. They stand
// above the table of volumes because it copies laser when it is made.
const std::string laser = "sfx/SFX/Weapons/Laser/laser_07_test.mp3",
                  fireworks = "sfx/Ordvane/won_fireworks_02.mp3";

// Where the battle does not play them at full volume.
const std::map<std::string, double> volumes = {{"sfx/Ordvane/weapon_01_02.mp3", 0.2},
                                               {"sfx/SFX/Weapons/GatlingGun/gatlinggun_04b.mp3", 0.25},
                                               {"sfx/SFX/Weapons/Rocket/rocket_06.mp3", 0.25},
                                               {"sfx/SFX/Weapons/Rocket/rocket_02.mp3", 0.1},
                                               {"sfx/SFX/Weapons/Cannon/cannon_04.mp3", 0.25},
                                               {"sfx/SFX/fire_thrower_06.mp3", 0.06},
                                               {laser, 0.3}};

// How far the curve bends at a sample that has neighbours on both sides in the loop.
float bend(const Wave& loop, std::ptrdiff_t at) {
  // Places before the start count from the end: in a loop of 1000 samples, -2 is 998. The size is
  // added once, so a place may not lie further back than one whole loop.
  auto sample = [&](std::ptrdiff_t place) {
    return loop[static_cast<std::size_t>(place + static_cast<std::ptrdiff_t>(loop.size())) % loop.size()]
        .left;
  };
  // The third difference is 0 on a straight line or a parabola and large at a jump: 0, 1, 2, 3
  // gives 0, while 0, 0, 1, 1 gives 2.
  return std::abs(sample(at - 2) - 3 * sample(at - 1) + 3 * sample(at) - sample(at + 1));
}

void expectNoSeam(const Wave& loop) {
  // The small start value keeps the limit above 0 where the music around the seam is almost
  // silent.
  float seam = 0, around = 0.0002f;
  // The join lies between the last sample and the first. These five places cover each group of
  // four samples that reaches across it; the next loop measures the ordinary bends on both sides
  // for comparison.
  for (int at = -2; at <= 2; ++at) seam = std::max(seam, bend(loop, at));
  for (int at = 5; at < 500; ++at) around = std::max({around, bend(loop, at), bend(loop, -at)});
  EXPECT_LT(seam, 2 * around);
  // Silence has no seam either and would pass without this.
  EXPECT_GT(peak(loop), 0.05);
}

TEST(Sounds, EveryNamedSoundIsMadeAndNoOther) {
  const std::set<std::string> names = named();
  // If the pattern found next to nothing, the comparison below would say little.
  ASSERT_GT(names.size(), 70u);
  std::set<std::string> made;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder + "sfx")) {
    if (entry.is_regular_file()) made.insert(std::filesystem::relative(entry.path(), folder));
  }
  EXPECT_EQ(made, names);
}

TEST(Sounds, EffectsAndVoicesAreInBalance) {
  for (const std::string& name : named()) {
    if (music.contains(name)) continue;
    SCOPED_TRACE(name);
    const Wave wave = load(folder + name);
    auto volume = volumes.find(name);
    // The volume is turned into decibels and added: 0.1 is -20, so a wave of -10 is heard at -30,
    // still within the limits for effects.
    const double heard = loudness(wave) + 20 * std::log10(volume == volumes.end() ? 1 : volume->second);
    const bool voice = name.find("/VO/") != std::string::npos;
    EXPECT_GT(heard, voice ? -18 : -34);
    EXPECT_LT(heard, voice ? -16 : -14);
    EXPECT_GT(loudness(onPhone(wave)), loudness(wave) - 8)
        << "a phone, which plays no bass, would swallow it";
    EXPECT_LT(peak(wave), 0.9) << "it would be cut off";
    EXPECT_GT(peak(wave), 0.08) << "it would drown in the steps of 16 bits";
    if (name != laser && name != fireworks) {
      EXPECT_LT(std::abs(wave.back().left), 0.01) << "it ends with a click";
      EXPECT_LT(seconds(wave), 3.5);
    }
  }
}

TEST(Sounds, LoopingEffectsHaveNoSeam) {
  for (const std::string& name : {laser, fireworks}) {
    SCOPED_TRACE(name);
    expectNoSeam(load(folder + name));
  }
}

// The level starts when this word has ended.
TEST(Sounds, FirstWordOfAColonyIsShort) {
  EXPECT_LT(seconds(load(folder + "sfx/mp3_music/VO/level.mp3")), 1);
  EXPECT_LT(seconds(load(folder + "sfx/mp3_music/VO/tutorial.mp3")), 1);
}

// Makes a test of its own for each track, so that a failure names the one concerned.
class Music : public testing::TestWithParam<std::string> {};

TEST_P(Music, LoopsWithoutASeamUnderTheEffects) {
  const Wave loop = load(folder + GetParam());
  EXPECT_GE(seconds(loop), 60);
  expectNoSeam(loop);
  // Between -25 and -21, the music stays at least 3 decibels below the softest voice allowed
  // above, which is -18.
  EXPECT_NEAR(loudness(loop, seconds(loop)), -23, 2);
  EXPECT_LT(peak(loop), 0.9);
}

INSTANTIATE_TEST_SUITE_P(Tracks, Music, testing::ValuesIn(music));

}  // namespace
}  // namespace sound
