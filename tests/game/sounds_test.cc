// The whole game: what is heard when a battle is paused and left.
#include <gtest/gtest.h>

#include "shell/sound.h"
#include "tests/tools/game_run.h"

namespace {

bool isHeard(GameRun& run, int firstChannel) {
  const engine::Audio& audio = *run.engine().audio;
  for (int channel = firstChannel; channel <= engine::Audio::channels; ++channel) {
    if (audio.isPlaying(channel) && audio.volume(channel) > 0) return true;
  }
  return false;
}

// A laser that burns does not stop by itself while the battle stands still.
TEST(Sounds, APausedBattleObeysTheMusicButton) {
  GameRun run(plainOptions());
  battle::Battle& battle = run.openBattle({1, 1, 2, 3});
  battle::Player player(battle);
  battle.purse.begin(5000);
  player.start();
  for (float y = 60; y < 400; y += 30) {
    for (float x = 30; x < 300; x += 30) player.place(campaign::laser, {x, y});
  }
  const auto burns = [&] {
    for (int channel = shell::firstEffectChannel; channel <= engine::Audio::channels; ++channel) {
      if (run.engine().audio->playing(channel).endless) return true;
    }
    return false;
  };
  ASSERT_TRUE(run.waitUntil(burns, 60000));
  battle.overlays->handleThePauseScreen();
  run.wait(1000);
  ASSERT_TRUE(burns());
  EXPECT_TRUE(isHeard(run, shell::firstEffectChannel));
  run.tap(160, 480 * 0.55f);
  run.wait(300);
  EXPECT_FALSE(isHeard(run, 1));
}

TEST(Sounds, MusicThatIsSwitchedOnIsHeardAtOnce) {
  GameRun run(plainOptions());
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
  ASSERT_FALSE(isHeard(run, 1));
  run.tap(160, 454);
  run.wait(300);
  EXPECT_TRUE(run.game().musicOn);
  EXPECT_TRUE(isHeard(run, 1));
}

TEST(Sounds, MysticMusicEndsWithMysticMode) {
  GameRun run(plainOptions());
  const auto menuMusic = [&] { return run.engine().audio->playing(shell::menuMusicChannel).file; };
  run.open("newmainmenu");
  const std::string usual = menuMusic();
  run.game().run.halloweenstatus = true;
  run.open("hyperdrivescreen");  // loads it anew
  ASSERT_NE(menuMusic(), usual);
  run.game().direct("vekterrascreen");  // forgets what was not saved
  ASSERT_TRUE(run.waitUntil([&] { return run.isShown("vekterrascreen"); }, 5000));
  ASSERT_TRUE(run.waitUntil([&] { return run.isShown("newmainmenu"); }, 12000));
  EXPECT_EQ(menuMusic(), usual);
}

}  // namespace
