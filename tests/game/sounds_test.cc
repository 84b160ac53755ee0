// The whole game: what is heard when a battle is paused and left.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "shell/sound.h"
#include "tests/tools/game_run.h"

namespace {

// A channel that plays at volume 0 is silent to the player and doesn't count. Starting from 1
// covers all channels, starting from `firstEffectChannel` leaves out those before it.
bool isHeard(GameRun& run, int firstChannel) {
  const engine::Audio& audio = *run.engine().audio;
  for (int channel = firstChannel; channel <= engine::Audio::channels; ++channel) {
    if (audio.isPlaying(channel) && audio.volume(channel) > 0) return true;
  }
  return false;
}

// Volumes of the lasers that burn.
std::vector<float> lasers(GameRun& run) {
  const engine::Audio& audio = *run.engine().audio;
  std::vector<float> volumes;
  for (int channel = shell::firstEffectChannel; channel <= engine::Audio::channels; ++channel) {
    // A laser is told by its endless sound. Muted ones are returned too, with volume 0, so the
    // size of the list says how many burn and not how many are heard.
    if (audio.playing(channel).endless) volumes.push_back(audio.volume(channel));
  }
  return volumes;
}

// A battle full of lasers.
battle::Battle& openLaserBattle(GameRun& run) {
  battle::Battle& battle = run.openBattle({1, 1, 2, 3});
  battle::Player player(battle);
  // The purse is filled before anything is placed, so that money doesn't limit the number of
  // lasers.
  battle.purse.begin(5000);
  player.start();
  // Tries 12 rows from 60 to 390 with 9 places from 30 to 270 each, 108 in all.
  for (float y = 60; y < 400; y += 30) {
    for (float x = 30; x < 300; x += 30) player.place(campaign::laser, {x, y});
  }
  return battle;
}

// A laser that burns does not stop by itself while the battle stands still.
TEST(Sounds, APausedBattleObeysTheMusicButton) {
  GameRun run(plainOptions());
  battle::Battle& battle = openLaserBattle(run);
  ASSERT_TRUE(run.waitUntil([&] { return !lasers(run).empty(); }, 60000));
  battle.overlays->handleThePauseScreen();
  run.wait(1000);
  // If the lasers had stopped with the pause, the silence checked at the end would prove nothing
  // about the button.
  ASSERT_FALSE(lasers(run).empty());
  EXPECT_TRUE(isHeard(run, shell::firstEffectChannel));
  run.tap(160, 480 * 0.55f);
  run.wait(300);
  // From channel 1, so music and burning lasers both have to be silent.
  EXPECT_FALSE(isHeard(run, 1));
}

TEST(Sounds, ManyLasersAreAboutAsLoudAsOne) {
  GameRun run(plainOptions());
  battle::Battle& battle = openLaserBattle(run);
  const auto manyBurn = [&] {
    // Repeated at each check, so that no enemy dies under the fire and at least five lasers come
    // to burn at the same time.
    for (const auto& enemy : battle.enemies->all()) enemy->hitpoints = 1e6;
    return lasers(run).size() >= 5;
  };
  ASSERT_TRUE(run.waitUntil(manyBurn, 60000));
  run.wait(20);
  float power = 0;
  // Separate sounds add up by their power, the square of the volume. Five lasers at about 0.134
  // each give 0.09, whose root is 0.3; at full 0.3 each they would reach 0.67.
  for (const float volume : lasers(run)) power += volume * volume;
  EXPECT_NEAR(std::sqrt(power), 0.3f, 0.03f);
}

// What the ship's computer says until it has been silent for a while; never two sentences at once.
std::vector<std::string> sentences(GameRun& run) {
  std::vector<std::string> said;
  engine::Audio& audio = *run.engine().audio;
  // Empties the list first: a sentence that began before the call is not returned, even if it is
  // still being spoken.
  audio.takeStarted();
  int mostAtOnce = 0;
  // Ends after 60 looks in a row without speech, 10 ms apart. Any speech sets the count back to 0,
  // so pauses shorter than 0.6 s between two sentences don't end it.
  for (int silence = 0; silence < 60; run.wait(10)) {
    for (const auto& sound : audio.takeStarted()) {
      if (sound.file.find("/VO/") != std::string::npos)
        said.push_back(sound.file.substr(sound.file.rfind('/') + 1));
    }
    int speaking = 0;
    for (int channel = shell::firstEffectChannel; channel <= engine::Audio::channels; ++channel) {
      speaking += audio.playing(channel).file.find("/VO/") != std::string::npos;
    }
    mostAtOnce = std::max(mostAtOnce, speaking);
    silence = speaking ? 0 : silence + 1;
  }
  // Checked here, so that each test that listens also checks for overlapping speech.
  EXPECT_LE(mostAtOnce, 1);
  return said;
}

TEST(Sounds, ABattlesSentencesWaitForEachOther) {
  using Said = std::vector<std::string>;
  const std::string ready = "special_weapon_ready_2.mp3", poor = "not_enough_nanites.mp3",
                    won = "you_have_saved_the_colony.mp3";
  // Asks for three sentences at once. The first is spoken, the wave's gives way, and the `answer`
  // waits for its turn. What the battle itself has started is taken off the list before.
  const auto speak = [](GameRun& run) {
    battle::Battle& battle = run.openBattle({1, 1, 2, 3});
    battle::Player(battle).start();
    run.wait(1500);
    run.engine().audio->takeStarted();
    run.game().sounds->voice("VO_newWave");
    run.game().sounds->voice("specialweaponready");
    run.game().sounds->answer("notenoughnanites");
  };
  GameRun run(plainOptions());
  speak(run);
  EXPECT_EQ(sentences(run), (Said{ready, poor}));

  run.restart();
  speak(run);
  const auto isSaid = [&](const std::string& sentence) {
    // Taking the list empties it, so the sentence found here can't turn up again in `sentences`
    // below.
    const auto started = run.engine().audio->takeStarted();
    return std::any_of(started.begin(), started.end(),
                       [&](const auto& sound) { return sound.file.ends_with(sentence); });
  };
  ASSERT_TRUE(run.waitUntil([&] { return isSaid(poor); }, 6000));
  run.wait(300);
  run.game().sounds->answer("notenoughnanites");
  EXPECT_EQ(sentences(run), Said()) << "it does not repeat itself at once";

  run.restart();
  speak(run);
  // "ready" has begun in `speak` and is no longer listed, so the empty result shows that the
  // waiting answer is dropped.
  run.game().voiceFXOn = false;
  EXPECT_EQ(sentences(run), Said());

  run.restart();
  speak(run);
  battle::Battle& battle = *battle::currentBattle(run.game());
  // The news of the win takes the place of the answer that was waiting.
  battle.enemies->enemyCount = 0;
  EXPECT_EQ(sentences(run), Said{won});

  run.restart();
  speak(run);
  // An answer that waits belongs to its battle and must not be spoken in the menu.
  run.open("newmainmenu");
  EXPECT_EQ(sentences(run), Said());
}

// Of two waves 20 s apart both are announced, also when something else was being said at the first.
TEST(Sounds, ASentenceThatHadToWaitComesBackInTime) {
  GameRun run(plainOptions());
  run.open("newmainmenu");
  shell::SoundService& sounds = *run.game().sounds;
  sounds.voice("specialweaponready");
  // 0 means that nothing was started. The 20 s count from this refused call: the same sentence is
  // refused again after 19.9 s and spoken at 20 s, so the second refusal doesn't start the time
  // anew.
  EXPECT_EQ(sounds.voice("VO_newWave"), 0) << "it waits";
  run.wait(19900);
  EXPECT_EQ(sounds.voice("VO_newWave"), 0) << "too soon";
  run.wait(100);
  EXPECT_NE(sounds.voice("VO_newWave"), 0);
}

TEST(Sounds, MusicThatIsSwitchedOnIsHeardAtOnce) {
  GameRun run(plainOptions());
  // Switched off before the battle opens, so its music has to become audible through the button
  // alone.
  run.game().musicOn = false;
  battle::Battle& battle = run.openBattle({1, 1, 2, 3});
  battle::Player(battle).start();
  run.wait(3000);
  battle.overlays->handleThePauseScreen();
  run.wait(1000);
  run.tap(160, 480 * 0.55f);
  run.wait(1000);
  EXPECT_TRUE(run.game().musicOn);
  EXPECT_GT(run.engine().audio->volume(shell::levelMusicChannel), 0);
  EXPECT_TRUE(run.engine().audio->isPlaying(shell::levelMusicChannel));

  run.restart();
  run.game().musicOn = false;
  run.open("settingsscreen");
  // The settings have to start in silence too, or the last check would hold without the tap.
  ASSERT_FALSE(isHeard(run, 1));
  run.tap(160, 454);
  run.wait(300);
  EXPECT_TRUE(run.game().musicOn);
  EXPECT_TRUE(isHeard(run, 1));
}

// Also where the settings are kept, whose file still says otherwise, and when that cannot be written.
TEST(Sounds, MusicThatAPauseSwitchesOffStaysOff) {
  const std::filesystem::path documents = makeFolder();
  engine::Options options = plainOptions();
  options.documents = documents;
  {
    // The inner block ends the game before its folder is removed.
    GameRun run(options);
    run.open("settingsscreen");
    // With this set, leaving the settings writes them while the music is still on. Opening the
    // menu later must not bring that older state back.
    run.game().run.savesettings = true;
    run.open("newmainmenu");
    run.openBattle({1, 1, 2, 3}).overlays->handleThePauseScreen();
    run.wait(1000);
    run.tap(160, 480 * 0.55f);
    run.wait(300);
    ASSERT_FALSE(run.game().musicOn);
    run.open("newmainmenu");
    EXPECT_FALSE(run.game().musicOn);
    EXPECT_FALSE(isHeard(run, 1));

    std::filesystem::remove(documents / "savesettingsinfo.json");
    // A folder with something in it takes the file's place, so the settings can't be written
    // there. The theme chosen next must then last in memory.
    std::filesystem::create_directories(documents / "savesettingsinfo.json" / "taken");
    run.open("settingsscreen");
    run.game().run.currenttheme = 4;
    run.open("newmainmenu");
    EXPECT_EQ(run.game().run.currenttheme, 4);
  }
  std::filesystem::remove_all(documents);
}

TEST(Sounds, KeplersMusicStaysOnSideScreens) {
  GameRun run(plainOptions());
  const auto menuMusic = [&] { return run.engine().audio->playing(shell::menuMusicChannel).file; };
  run.open("newmainmenu");
  const std::string sols = menuMusic();
  run.game().record.position = {1, progress::kepler, 1, 1};
  run.open("hyperdrivescreen");
  const std::string keplers = menuMusic();
  // If both systems had the same piece, the last comparison could not tell which one is playing.
  ASSERT_NE(keplers, sols);
  run.open("newmainmenu");
  // The flag asks for a check of the music, and the side screen must answer it with Kepler's piece
  // and not with Sol's.
  run.game().run.soundmodechangedetected = true;  // by the window with the star systems
  run.open("specialmodesscreen");
  EXPECT_EQ(menuMusic(), keplers);
}

TEST(Sounds, MysticMusicEndsWithMysticMode) {
  GameRun run(plainOptions());
  const auto menuMusic = [&] { return run.engine().audio->playing(shell::menuMusicChannel).file; };
  run.open("newmainmenu");
  const std::string usual = menuMusic();
  // Set only in memory, so the way through "vekterrascreen" has to take it back, and the menu that
  // follows by itself has to load the usual piece.
  run.game().run.halloweenstatus = true;
  run.open("hyperdrivescreen");  // loads it anew
  ASSERT_NE(menuMusic(), usual);
  run.game().direct("vekterrascreen");  // forgets what was not saved
  ASSERT_TRUE(run.waitUntil([&] { return run.isShown("vekterrascreen"); }, 5000));
  ASSERT_TRUE(run.waitUntil([&] { return run.isShown("newmainmenu"); }, 12000));
  EXPECT_EQ(menuMusic(), usual);
}

}  // namespace
