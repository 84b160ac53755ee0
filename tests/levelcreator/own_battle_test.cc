// The battle of an own level: what the level says, and nothing of the campaign.
#include "levelcreator/own_battle.h"

#include <gtest/gtest.h>

#include "levelcreator/draft.h"
#include "levelcreator/scenes.h"
#include "shell/sound.h"
#include "tests/tools/game_run.h"

namespace levelcreator {
namespace {

using battle::Battle;

// The campaign stands at a position of its own, so a battle that took its values from there, or
// wrote to it, would be noticed. Wave 2 has 3 enemies to tell it from the others.
class OwnBattle : public testing::Test {
 protected:
  OwnBattle() : run(plainOptions()) {
    run.open("newmainmenu");
    run.game().record.position = {1, 2, 2, 3};
    draft().level = {.ringsatstart = 300, .allowedreactorhits = 7, .theusedexistingpathnumber = 100};
    addMissingWaves(draft().level);
    draft().level.waves[1].enemycount = 3;
  }
  Draft& draft() { return draftOf(run.game()); }

  // A battle that does not come ends the test with an exception instead of a null reference. Each
  // new battle needs a new call, since the reference is to the one current at that moment.
  Battle& arrive() {
    run.waitUntil([&] { return run.isShown(scenes::battle); }, 20000);
    Battle* battle = battle::currentBattle(run.game());
    if (!battle) throw std::runtime_error("the own level is not played");
    return *battle;
  }

  GameRun run;
};

TEST_F(OwnBattle, FollowsTheLevelAndNoDifficulty) {
  run.game().difficulty = 1;
  struct Case {
    int allowed, inBuyBar;
    bool hasBonusButton;
  };
  // The buy bar holds at most 5 weapons, and a number above 5 adds the bonus button: 6 gives 5 and
  // the button. A number below the range, such as -3, counts as 5 without it.
  for (const Case& one : {Case{1, 1, false}, {5, 5, false}, {6, 5, true}, {99, 5, true}, {-3, 5, false}}) {
    draft().level.allowedweapons = one.allowed;
    // The plan is asked for level 1 while the campaign stands at 3. The differing last number
    // shows that the music follows the campaign's position.
    const battle::BattlePlan plan = planOwnLevel(run.game(), {.level = {1, 2, 2, 1}});
    EXPECT_EQ(plan.level.weaponsallowed, one.inBuyBar) << one.allowed;
    EXPECT_EQ(plan.rules.bonusButton, one.hasBonusButton) << one.allowed;
    EXPECT_EQ(plan.level.money, 300);
    EXPECT_EQ(plan.level.reactorHealth, 7);
    EXPECT_FALSE(plan.rules.easierByDifficulty);
    EXPECT_FALSE(plan.rules.weakLasers) << "the map lies in Kepler, the battle does not";
    EXPECT_EQ(plan.staging.music, run.game().record.position);
  }
}

TEST_F(OwnBattle, KeepsALevelFromElsewhereWithinWhatTheEditorAllows) {
  // The limits are applied to the plan and not to the draft: 5000 hits become 80 in the battle,
  // and the level still says 5000 afterwards.
  draft().level.ringsatstart = 1'000'000'000;
  draft().level.allowedreactorhits = 5000;
  const battle::BattlePlan plan = planOwnLevel(run.game(), {.level = {1, 2, 2, 1}});
  EXPECT_EQ(plan.level.money, 2000);
  EXPECT_EQ(plan.level.reactorHealth, 80);
  EXPECT_EQ(draft().level.allowedreactorhits, 5000) << "the level keeps its values";
}

TEST_F(OwnBattle, ATestPlaysOneWaveWithStrongerWeapons) {
  draft().actualwaveindex = 2;
  // Index 0 belongs to weapon 1, the one placed below. The test also starts with 20000 in money
  // instead of the level's 300.
  draft().weapon_strength[0] = 6;
  playShownWave(run.game());
  Battle& battle = arrive();
  EXPECT_EQ(battle.enemies->enemyCount, 3);
  battle::Player player(battle);
  player.start();
  run.wait(2000);
  EXPECT_EQ(player.report().waves, 1);
  EXPECT_EQ(player.report().money, 20000);
  bool isPlaced = false;
  // The road may cover some places, so the loop tries x = 160 at y = 100, 120 and so on up to 360,
  // and stops at the first that takes the weapon.
  for (float y = 100; y < 380 && !isPlaced; y += 20) isPlaced = player.place(1, {160, y});
  ASSERT_TRUE(isPlaced);
  EXPECT_EQ(player.report().weapons.at(0).level, 6);
  const int price = battle.data.weaponInfo.weapon(1).costs;
  EXPECT_EQ(player.report().money, 20000 - price) << "at the price of the first level";
  // The wait runs 2 seconds past the wave's own spawn time. A battle of several waves could have
  // gone on by then; this one must still stand at wave 0.
  run.wait(draft().level.waves[1].waveSpawnTime + 2000.);
  EXPECT_EQ(player.report().wave, 0) << "a single wave waits for the button";
  EXPECT_TRUE(player.callNextWave());
}

TEST_F(OwnBattle, BackFromItsCardLeadsHome) {
  playLevel(run.game());
  ASSERT_TRUE(run.waitUntil([&] { return run.isShown(scenes::card); }, 5000));
  for (bool isDown : {true, false}) run.engine().key("back", isDown);
  ASSERT_TRUE(run.waitUntil([&] { return run.isShown(scenes::home); }, 5000));
  // Nine seconds give a start that was still pending on the card the time to show itself.
  run.wait(9000);
  EXPECT_EQ(run.engine().scenes->current(), scenes::home) << "the battle does not start behind it";
  EXPECT_FALSE(run.game().card.isShown());
}

TEST_F(OwnBattle, ItsMusicEndsWithIt) {
  playLevel(run.game());
  battle::Player(arrive()).start();
  run.wait(3000);
  const engine::Audio& audio = *run.engine().audio;
  EXPECT_EQ(audio.volume(shell::levelMusicChannel), 1);
  // Leaving the battle must silence its channel and bring back the menu's. The waits before the
  // checks leave both time to change.
  run.game().relay(scenes::waves);
  run.wait(2500);
  EXPECT_EQ(audio.volume(shell::levelMusicChannel), 0);
  EXPECT_EQ(audio.volume(shell::menuMusicChannel), 1);
}

// A call comes in, and the system ends the game that waits behind it.
TEST_F(OwnBattle, ASuspendedGameKeepsTheLevel) {
  const PlayerLevel built = draft().level;
  // No save() is called, so the level has to be stored when the system suspends the game. The copy
  // in built is what the new run is compared with.
  run.engine().system(engine::SystemEvent::suspend);
  run.restart(true);
  run.open(scenes::home);
  EXPECT_EQ(draft().level.waves.size(), built.waves.size());
  EXPECT_EQ(draft().level.ringsatstart, 300);
}

TEST_F(OwnBattle, NamesEnemiesByTheirSheet) {
  struct Case {
    int sheet, kind;
    const char* title;
  };
  // Sheets 7 and up start with three immune kinds, so kind 4 there is creep 4 - 3 = 1, while sheet
  // 6 counts straight through to 15. Bosses follow after 15: kind 17 is boss 17 - 15 = 2.
  for (const Case& one : {Case{1, 1, "Color Creep 1"},
                          {6, 15, "Color Creep 15"},
                          {7, 3, "Immune Creep"},
                          {7, 4, "Color Creep 1"},
                          {11, 17, "BOSS Creep 2"}}) {
    EXPECT_EQ(enemyTitle(one.sheet, one.kind), one.title) << one.sheet;
  }
}

TEST_F(OwnBattle, CountsNothingInTheCampaign) {
  // An absent file reads as "missing", so a file that appears or vanishes counts as a change too.
  const auto campaign = [this] {
    std::string files;
    for (const char* file : {"JsonCrashInfoFileprem.json", "woninfosaveprem.json"}) {
      files += run.engine().files->read(engine::Folder::documents, file).value_or("missing");
    }
    return files;
  };
  // Progress is saved once before the comparison, so that the later saves would write the same
  // text if the battles left the campaign alone.
  run.game().saveProgress();
  const auto before = campaign();
  playLevel(run.game());
  for (bool isWon : {true, false}) {
    Battle& battle = arrive();
    battle::Player(battle).start();
    run.wait(1000);
    // The first round is won by taking away the enemies. The second is left undefended until it is
    // decided, and playAgain() leads to it, with a new Battle that arrive() has to fetch.
    if (isWon) battle.enemies->enemyCount = 0;
    ASSERT_TRUE(run.waitUntil([&] { return battle.isDecided(); }, 200'000));
    run.wait(9000);
    run.game().saveProgress();
    EXPECT_EQ(campaign(), before);
    EXPECT_EQ(run.game().record.position, (shell::LevelIdentity{1, 2, 2, 3}));
    if (isWon) run.game().playAgain();
  }
}

}  // namespace
}  // namespace levelcreator
