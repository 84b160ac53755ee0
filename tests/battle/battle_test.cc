/*
 * Plays small battles on a BattleRun and checks what the player's report, the battle and the
 * screens it opens say afterwards. A test typically builds a level from waves, starts the run,
 * acts through the player or by touch, and lets engine time pass in milliseconds before it looks.
 * OverlayLog takes the place of the real screens: its factory goes into the run's options, and
 * what the battle opens writes into the log. The log must therefore outlive the run and is
 * declared before it.
 */
#include "battle/battle.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "battle/scene.h"
#include "fixture.h"
#include "shell/sound.h"

namespace battle {
namespace {

using campaign::WaveEnemy;

// Notes what the battle opens over itself.
struct OverlayLog {
  std::vector<std::pair<double, Result>> results;  // battle's end, by engine time
  // Recorders made less recorders destroyed. It is 0 again once the battle has let go of its
  // overlays.
  int alive = 0;

  OverlaysFactory factory() {
    // Holds the address of this log, so the log must not be moved or copied in its place while the
    // battle lives.
    return [this](Battle& battle) -> std::unique_ptr<Overlays> {
      return std::make_unique<Recorder>(*this, battle);
    };
  }

 private:
  struct Recorder : Overlays {
    Recorder(OverlayLog& log, Battle& battle) : log(log), battle(battle) { ++log.alive; }
    ~Recorder() override { --log.alive; }
    void showMissionEndScreen(Result result) override {
      log.results.push_back({battle.game.engine.now(), result});
    }
    // Nothing is shown, but the battle stops as under a real screen; going on is left to the test.
    void handleThePauseScreen() override { battle.pausegame(); }
    void handleTheTutorialScreen() override { battle.pausegame(); }
    void showBWwindow() override {}
    void deleteBWwindow() override { battle.resumegame(); }
    OverlayLog& log;
    Battle& battle;
  };
};

// 300 frames of a sixtieth make 5 seconds, and a flash is asked for every 15 frames, 20 times in
// all. Three a second allow 15 of them; the lower bound shows that flashes do come.
TEST(Battle, FlashesAtMostThreeTimesASecondHoweverManyEnemiesArrive) {
  BattleRun run(smallLevel());
  run.start();
  const auto light = run.battle().specials->children().front();  // over the whole screen
  int flashes = 0;
  bool isRising = false;
  float last = 0;
  for (int frame = 0; frame < 300; ++frame) {
    if (frame % 15 == 0) run.battle().field->flashReactor({});
    run.wait(1000 / 60.);
    // Counts once per flash, at the frame where the light turns brighter after standing still or
    // fading.
    if (light->alpha > last && !isRising) ++flashes;
    isRising = light->alpha > last;
    last = light->alpha;
  }
  EXPECT_GE(flashes, 5);
  EXPECT_LE(flashes, 15);
}

TEST(Battle, IsWonWhenTheLastEnemyIsGone) {
  OverlayLog log;
  BattleRun run(smallLevel({waveOf(
                    4, {.speed = 80, .spawntime = 300, .hitpoints = 4, .deathmoney = 3, .scorePoints = 10})}),
                {}, {.overlays = log.factory()});
  run.start();
  Player player = run.player();
  const int money = player.report().money;
  for (float x : {90.f, 150.f, 210.f}) ASSERT_TRUE(player.place(1, {x, 200}));
  const int price = run.battle().data.weaponInfo.weapon(1).costs;
  // The price is paid on placing, before any wave has come, so the reward can be told apart from
  // it below.
  EXPECT_EQ(player.report().money, money - 3 * price);

  ASSERT_TRUE(player.callNextWave());
  ASSERT_TRUE(run.waitUntil([&] { return run.battle().isDecided(); }, 60000));
  const double end = run.engine().now();
  EXPECT_EQ(run.battle().result(), Result::won);
  // Four enemies bring 3 each, so 12 come on top of what the weapons left; at 10 points each the
  // score is 40. The reactor keeps its full 3.
  EXPECT_EQ(player.report().money, money - 3 * price + 4 * 3);
  EXPECT_EQ(player.report().score, 40);
  EXPECT_EQ(player.report().reactorHealth, 3);
  EXPECT_FALSE(run.battle().isOpen());
  run.wait(1400);
  ASSERT_EQ(log.results.size(), 1u);
  EXPECT_EQ(log.results[0].second, Result::won);
  // The battle is decided first and shows its result 1300 ms later. The tolerance is about two
  // frames of a sixtieth.
  EXPECT_NEAR(log.results[0].first, end + 1300, 34);
  // The text behind the check is put together on failure alone, so errors[0] is not touched while
  // the list is empty.
  EXPECT_TRUE(run.errors.empty()) << run.errors[0];
}

// A level from elsewhere may send more than a phone can show.
TEST(Battle, HoldsBackWhomTheFieldHasNoRoomFor) {
  // Three waves of 1000 send their enemies 1 ms apart, far more than the 1000 the field takes at
  // once.
  BattleRun run(smallLevel(campaign::Waves(3, waveOf(1000, {.speed = 400, .spawntime = 1}, 1))));
  run.start();
  run.wait(2000);
  Enemies& enemies = *run.battle().enemies;
  EXPECT_EQ(enemies.all().size(), 1000u);
  for (int wave = 0; wave < 3; ++wave) {
    run.wait(1000);
    // A copy, so that the loop does not depend on kill leaving the list alone. Three rounds of up
    // to 1000 kills are needed for all 3000, and the battle may not be won before the last of them
    // has come.
    const std::vector<Ref<Enemy>> onField = enemies.all();
    for (const Ref<Enemy>& enemy : onField) enemies.kill(*enemy);
  }
  run.wait(100);
  EXPECT_EQ(run.battle().result(), Result::won) << "everybody has come";
}

TEST(Battle, IsLostWithTheReactor) {
  OverlayLog log;
  // With a million hit points the one weapon cannot stop them, so the reactor falls hit by hit.
  BattleRun run(smallLevel({waveOf(5, {.speed = 40, .spawntime = 400, .hitpoints = 1000000})}), {},
                {.overlays = log.factory()});
  run.start();
  Player player = run.player();
  ASSERT_TRUE(player.place(1, {150, 200}));
  player.callNextWave();
  ASSERT_TRUE(run.waitUntil([&] { return player.report().reactorHealth == 1; }, 20000));
  // One point left is not yet a defeat; the next hit must decide it.
  EXPECT_FALSE(run.battle().isDecided());
  ASSERT_TRUE(run.waitUntil([&] { return run.battle().isDecided(); }, 2000));
  const double end = run.engine().now();
  EXPECT_EQ(player.report().reactorHealth, 0);
  // A defeat shows its result 5300 ms after the decision, so at 4100 the weapons are gone but
  // nothing is logged. The 1400 that follow lead past it, to 5500.
  run.wait(4100);
  EXPECT_TRUE(player.report().weapons.empty()) << "the reactor's ring takes everything along";
  EXPECT_TRUE(log.results.empty());
  run.wait(1400);
  ASSERT_EQ(log.results.size(), 1u);
  EXPECT_EQ(log.results[0].second, Result::failed);
  EXPECT_NEAR(log.results[0].first, end + 5300, 50);
}

TEST(Battle, WarnsOfTheLastHitAloudAlsoSoonAfterTheLastBattle) {
  BattleRun run(smallLevel({waveOf(5, {.speed = 40, .spawntime = 400, .hitpoints = 1000000})}));
  engine::Audio& audio = *run.engine().audio;
  run.game().sounds->init();
  // The same warning as in an earlier battle. The one to come 20.5 seconds and more later must
  // again have full volume.
  run.game().sounds->voice("VO_reactorCritical");
  run.wait(20500);
  run.start();
  run.player().callNextWave();
  // Dropped on purpose: the list taken further down should begin with the battle and not with the
  // warning above.
  audio.takeStarted();
  ASSERT_TRUE(run.waitUntil([&] { return run.player().report().reactorHealth == 1; }, 20000));
  const auto started = audio.takeStarted();
  const auto warning = std::ranges::find_if(
      started, [](const auto& sound) { return sound.file.ends_with("reactor_critical.mp3"); });
  ASSERT_NE(warning, started.end());
  EXPECT_EQ(audio.volume(warning->channel), 1);
}

TEST(Battle, ABossDestroysTheReactorAtOnce) {
  BattleRun run(smallLevel({waveOf(2, {.enemynumber = 16, .speed = 20, .spawntime = 500})}));
  run.start();
  run.player().callNextWave();
  // The answer is not checked here, because an undecided battle fails at the result below.
  run.waitUntil([&] { return run.battle().isDecided(); }, 10000);
  EXPECT_EQ(run.battle().result(), Result::failed);
  // The second enemy, sent 500 ms after the first, which has ended the battle by itself.
  EXPECT_FALSE(run.battle().enemies->all().back()->newEnemySprite->visible) << "the others vanish with it";
}

TEST(Battle, APauseStopsEverything) {
  BattleRun run(smallLevel({waveOf(8, {.speed = 100, .spawntime = 500, .hitpoints = 500}, 4000),
                            waveOf(8, {.speed = 100, .spawntime = 500, .hitpoints = 500}, 4000)}));
  run.start();
  Player player = run.player();
  for (int type : {1, 2, 3, 4}) ASSERT_TRUE(player.place(type, {50.f + 45 * type, 200}));
  // An upgrade, a sale and a wave are begun right before the pause, so that it meets all three at
  // work.
  player.upgrade(0);
  player.sell(1);
  player.callNextWave();
  run.battle().pausegame();
  run.wait(5000);
  // Enemies 500 ms apart would long have come in these 5 seconds.
  EXPECT_TRUE(player.report().enemies.empty());
  run.battle().resumegame();
  run.wait(2500);

  // Taken without letting time pass before the pause, so the two reports may be compared for exact
  // equality.
  const Report before = player.report();
  const double width = run.battle().waves.width();
  ASSERT_GE(before.enemies.size(), 3u);
  run.battle().pausegame();
  run.wait(20000);
  const Report after = player.report();
  EXPECT_EQ(run.battle().waves.width(), width);
  ASSERT_EQ(after.enemies.size(), before.enemies.size());
  for (size_t i = 0; i < before.enemies.size(); ++i) {
    EXPECT_EQ(after.enemies[i].x, before.enemies[i].x);
    EXPECT_EQ(after.enemies[i].hitpoints, before.enemies[i].hitpoints);
  }
  EXPECT_EQ(after.weapons.size(), before.weapons.size());
  EXPECT_EQ(after.money, before.money);

  run.battle().resumegame();
  run.wait(500);
  // The enemies go on from where they stood, which shows that the pause held them and did not end
  // them.
  EXPECT_GT(player.report().enemies[0].x, before.enemies[0].x);
}

// A new player who only taps the buy bar is shown again how to drag.
TEST(Battle, TheTutorialsHandStaysUntilAWeaponStands) {
  Rules rules;
  rules.finger = Rules::Finger::dragAWeapon;
  Level level = smallLevel({waveOf(1, {}, 60000)});
  level.weaponsallowed = 1;
  BattleRun run(std::move(level), rules);
  // A hand that is fading or gone counts as not shown, since alpha must be exactly 1.
  const auto isShown = [&] {
    const auto& controls = run.battle().gui->children();
    return std::any_of(controls.begin(), controls.end(),
                       [](const auto& node) { return node->name == "tutfinger" && node->alpha == 1; });
  };
  run.start();
  run.wait(1000);
  EXPECT_TRUE(isShown());
  // A tap on the bar hides the hand at once but places nothing, so within a second it is back. The
  // drag from the same spot to the field leaves a weapon, and then it stays away.
  run.tap({160, 430});
  EXPECT_FALSE(isShown());
  run.wait(1000);
  EXPECT_TRUE(isShown());
  run.drag({160, 430}, {150, 290});
  ASSERT_EQ(run.player().report().weapons.size(), 1u);
  run.wait(1000);
  EXPECT_FALSE(isShown());
}

// What a scene change can interrupt.
TEST(Battle, CanBeLeftAtEveryMoment) {
  // `reach` takes a fresh run to the moment at which it will be left.
  struct Moment {
    const char* name;
    std::function<void(BattleRun&)> reach;
  };
  auto fight = [](BattleRun& run) {
    run.start();
    Player player = run.player();
    for (int type : {1, 2, 3, 4, 5}) player.place(type, {40.f + 42 * type, 200});
    player.callNextWave();
    run.wait(3000);
  };
  int paid = 0;
  // Notes the price in `paid`, so that the balance can be checked after the run has ended.
  auto launch = [&paid](BattleRun& run, SpecialWeapons::Kind kind, double ms) {
    run.battle().specialWeapons->press(kind);
    run.wait(100);
    run.battle().specialWeapons->launch({150, 170});
    paid = shell::specialWeaponNanitesCosts;
    run.wait(ms);
  };
  Rules rules;
  rules.specialWeapons = {true, true, true};
  rules.bonusButton = true;
  const Moment moments[] = {
      {"before the first tap", [](BattleRun&) {}},
      {"in the fight", fight},
      {"paused in the fight", [&](BattleRun& run) { fight(run), run.battle().pausegame(); }},
      {"upgrading and selling",
       [&](BattleRun& run) {
         fight(run);
         run.player().upgrade(0);
         run.player().sell(2);
         run.wait(500);
       }},
      {"with a finger on a weapon from the buy bar",
       [&](BattleRun& run) {
         fight(run);
         run.engine().touch(engine::TouchPhase::began, 34, 430);
         run.engine().touch(engine::TouchPhase::moved, 100, 300);
         run.wait(100);
       }},
      {"while choosing a bonus weapon",
       [&](BattleRun& run) {
         fight(run);
         run.battle().bonusSlot->showWeaponSelectWindow();
         run.wait(100);
       }},
      {"with an armed bomb",
       [&](BattleRun& run) {
         fight(run);
         run.battle().specialWeapons->press(SpecialWeapons::bomb);
         run.wait(100);
       }},
      {"under a bomb", [&](BattleRun& run) { fight(run), launch(run, SpecialWeapons::bomb, 4300); }},
      {"around a black hole",
       [&](BattleRun& run) { fight(run), launch(run, SpecialWeapons::blackHole, 5000); }},
      {"beside a drone", [&](BattleRun& run) { fight(run), launch(run, SpecialWeapons::drone, 5000); }},
      {"while the reactor blows up",
       [&](BattleRun& run) {
         fight(run);
         // With one point left, a single hit destroys the reactor. The 1500 ms end well within the
         // 5300 that a defeat waits before its result.
         run.battle().reactorHealth = 1;
         run.battle().hitReactor(*run.battle().enemies->all().front());
         run.wait(1500);
       }},
      {"before the result is shown",
       [&](BattleRun& run) {
         fight(run);
         // Lets the battle count as won without killing anybody. After 200 ms the result, due 1300
         // ms after the decision, is still to come.
         run.battle().enemies->enemyCount = 0;
         run.wait(200);
       }},
  };
  for (const Moment& moment : moments) {
    OverlayLog log;
    BattleRun run(smallLevel({waveOf(12, {.speed = 100, .spawntime = 200, .hitpoints = 300}, 9000)}), rules,
                  {.overlays = log.factory()});
    // Reset for each moment: where no special weapon is launched, leaving must not change the
    // nanites.
    paid = 0;
    const int nanites = run.game().nanites();
    moment.reach(run);
    run.end();
    EXPECT_EQ(run.view()->children().size(), 0u) << moment.name;
    EXPECT_EQ(log.alive, 0) << moment.name;
    EXPECT_EQ(run.game().nanites(), nanites - paid) << moment.name;
    // Longer than either result waits, so a timer that outlived its battle would show up as a
    // result or an error.
    run.wait(12000);
    EXPECT_TRUE(log.results.empty()) << moment.name;
    EXPECT_TRUE(run.errors.empty()) << moment.name << ": " << run.errors[0];
  }
}

TEST(Purse, BalancesStopAtTheirHighestValue) {
  BattleRun run(smallLevel());
  constexpr int most = std::numeric_limits<int>::max();
  Purse& purse = run.battle().purse;
  // 30 times 100 million is 3 billion, above the 2147483647 of a 32-bit int. The limit is reached
  // by the 22nd round at the latest, and the others show that the balances stay there and do not
  // wrap round.
  for (int kill = 0; kill < 30; ++kill) {
    purse.addReward(100'000'000, 100'000'000);
    purse.addNanites(100'000'000);
  }
  EXPECT_EQ(purse.money(), most);
  EXPECT_EQ(purse.score(), most);
  EXPECT_EQ(purse.nanites(), most);
}

}  // namespace
}  // namespace battle
