/*
 * Tests the bomb, the black hole and the drone in running battles. A weapon goes from ready to
 * armed when its panel is pressed and to launched when a place is given, and it is ready again
 * after recharging. Arming takes the price from the battle's purse, while the game's own account
 * follows at the launch. Most tests hold a crowd at the portal and compare the player's report
 * before and after the effect, with waits chosen just short of a deadline and just beyond it.
 */
#include <gtest/gtest.h>

#include "fixture.h"

namespace battle {
namespace {

using State = SpecialWeapons::State;
constexpr Point bombPanel = {295, 100}, holePanel = {295, 170};
constexpr int price = shell::specialWeaponNanitesCosts;

Rules allWeapons() {
  Rules rules;
  rules.specialWeapons = {true, true, true};
  return rules;
}

// Enemies that hardly move: they crowd round the portal.
campaign::Wave crowd(campaign::WaveEnemy enemy, int count = 3) {
  // A larger speed value means slower movement, so 5000 keeps the enemies near the portal for the
  // length of a test. They follow one another after 50 ms, and the next wave is 300000 ms away.
  enemy.speed = 5000;
  enemy.spawntime = 50;
  return waveOf(count, enemy, 300000);
}
constexpr Point portalOnScreen = {50, 174};

// Follows the nanites in both accounts: the purse pays when a weapon is armed and gets the price
// back when it is disarmed, whereas the game's account changes at the launch. That is why leaving
// with an armed weapon costs nothing.
TEST(SpecialWeapons, ArePaidWhenTheyAreLaunched) {
  BattleRun run(smallLevel({crowd({.hitpoints = 1000000})}), allWeapons(), {.nanites = price});
  SpecialWeapons& weapons = *run.battle().specialWeapons;
  run.start();
  run.wait(4100);

  run.tap(bombPanel);
  EXPECT_EQ(weapons.state(SpecialWeapons::bomb), State::armed);
  EXPECT_EQ(run.battle().purse.nanites(), 0);
  EXPECT_EQ(run.game().nanites(), price) << "a game that ends now has spent nothing";
  run.tap(bombPanel);
  EXPECT_EQ(weapons.state(SpecialWeapons::bomb), State::ready);
  EXPECT_EQ(run.battle().purse.nanites(), price);

  // With a second price in the purse the black hole could be paid for, so its refusal can come
  // only from the bomb that is already armed.
  run.battle().purse.addNanites(price);
  run.tap(bombPanel);
  run.tap(holePanel);
  EXPECT_EQ(weapons.state(SpecialWeapons::blackHole), State::ready) << "one at a time";
  run.tap({150, 250});
  EXPECT_EQ(weapons.state(SpecialWeapons::bomb), State::launched);
  // One price was added and one was spent, so the account shows the same sum as at the start.
  EXPECT_EQ(run.game().nanites(), price);
  run.tap(holePanel);
  EXPECT_EQ(weapons.state(SpecialWeapons::blackHole), State::armed);

  run.end();
  EXPECT_EQ(run.game().nanites(), price) << "the battle was left with an armed weapon";
}

// Other voices repeat themselves seldom.
TEST(SpecialWeapons, EveryRefusalIsHeard) {
  // One nanite short of the price.
  BattleRun run(smallLevel({crowd({.hitpoints = 1000000})}), allWeapons(), {.nanites = price - 1});
  run.start();
  for (const auto kind : {SpecialWeapons::bomb, SpecialWeapons::bomb, SpecialWeapons::drone}) {
    run.wait(3000);
    // Drops the sounds that have started so far, so that the single one found afterwards belongs
    // to this press. The bomb is pressed twice because a repeated refusal must be heard too.
    run.engine().audio->takeStarted();
    run.battle().specialWeapons->press(kind);
    const auto started = run.engine().audio->takeStarted();
    ASSERT_EQ(started.size(), 1u);
    EXPECT_TRUE(started[0].file.ends_with("not_enough_nanites.mp3"));
  }
}

TEST(SpecialWeapons, RechargeInBattleTime) {
  BattleRun run(smallLevel({crowd({.hitpoints = 1000000})}), allWeapons());
  SpecialWeapons& weapons = *run.battle().specialWeapons;
  run.start();
  weapons.press(SpecialWeapons::bomb);
  weapons.launch({300, 400});
  // The battle's time adds up to 60000 + 59000 = 119000 ms at the first check and 120100 ms at the
  // second. If the pause counted, the bomb would be ready long before the first.
  run.wait(60000);
  run.battle().pausegame();
  run.wait(100000);
  run.start();
  run.wait(59000);
  weapons.press(SpecialWeapons::bomb);
  EXPECT_EQ(weapons.state(SpecialWeapons::bomb), State::launched);
  run.wait(1100);
  weapons.press(SpecialWeapons::bomb);
  EXPECT_EQ(weapons.state(SpecialWeapons::bomb), State::armed);
}

TEST(SpecialWeapons, TheBombHitsAgainAndAgain) {
  // Fourteen hits of 50 take 700 from 701 hit points and leave 1, so a fifteenth hit would kill
  // this enemy. Those with 120 have 20 left after two hits and die from the third.
  BattleRun run(smallLevel({crowd({.hitpoints = 14 * 50 + 1, .deathmoney = 4, .scorePoints = 10}, 1),
                            crowd({.hitpoints = 120, .deathmoney = 4, .scorePoints = 10})}),
                allWeapons());
  run.start();
  Player player = run.player();
  player.callNextWave();
  // The second wave can be called only when enough of the countdown has passed; 200000 of 300000
  // ms is more than the half that is needed.
  run.battle().waves.advance(200000);
  player.callNextWave();
  ASSERT_TRUE(run.waitUntil([&] { return player.report().enemies.size() == 4; }, 3000));
  run.wait(500);
  const int money = player.report().money;
  run.battle().specialWeapons->press(SpecialWeapons::bomb);
  run.battle().specialWeapons->launch(portalOnScreen);
  run.wait(3700);
  EXPECT_EQ(player.report().enemies.size(), 4u) << "it is still falling";
  run.wait(350);
  EXPECT_EQ(player.report().money, money) << "two hits of 50 leave 20 hit points";
  run.wait(2000);
  ASSERT_EQ(player.report().enemies.size(), 1u);
  EXPECT_EQ(player.report().enemies[0].hitpoints, 1) << "fourteen hits, and no more";
  const auto lifeBars = run.battle().field->layer(Layer::enemies)->children().back().as<engine::Group>();
  // One hit point of 701 is a share of about 0.0014.
  EXPECT_LT(lifeBars->children().at(0)->xScale, 0.01f) << "its life bar shows it";
  EXPECT_EQ(player.report().money, money + 3 * 4);
  EXPECT_EQ(player.report().score, 3 * 10);
}

TEST(SpecialWeapons, TheBlackHoleSwallowsAllButBosses) {
  campaign::Wave wave = crowd({.hitpoints = 100000});
  // Number 17 is a boss and has to survive the hole without losing a hit point.
  wave.enemies[1].enemynumber = 17;
  wave.enemies.push_back(wave.enemies[0]);
  wave.enemies.back().spawntime = 9000;  // enters into the open hole
  wave.enemies.push_back(wave.enemies[0]);
  wave.enemies.back().spawntime = 5000;  // after it has closed
  BattleRun run(smallLevel({wave}), allWeapons());
  run.start();
  Player player = run.player();
  player.callNextWave();
  run.wait(600);
  run.battle().specialWeapons->press(SpecialWeapons::blackHole);
  run.battle().specialWeapons->launch(portalOnScreen);
  // The checks come about 5.6, 10.6 and 16.6 s after the wave was called. The late enemies enter
  // after about 9 and 14 s, so the first of them is gone again by the second check and the last
  // one is still there at the third.
  run.wait(5000);
  ASSERT_EQ(player.report().enemies.size(), 1u);
  EXPECT_EQ(player.report().enemies[0].kind, 17);
  EXPECT_EQ(player.report().enemies[0].hitpoints, 100000);
  run.wait(5000);
  EXPECT_EQ(player.report().enemies.size(), 1u);
  run.wait(6000);
  EXPECT_EQ(player.report().enemies.size(), 2u);
}

TEST(SpecialWeapons, TheDroneStrengthensWhatStandsNearIt) {
  BattleRun run(smallLevel({crowd({.hitpoints = 1000000})}), allWeapons());
  run.start();
  Player player = run.player();
  ASSERT_TRUE(player.place(1, {150, 300}));
  ASSERT_TRUE(player.place(1, {60, 300}));
  // The index follows the order of building: 0 stands 20 units from the drone, 1 about 92 units
  // away, and 2 is built when the drone is already at work.
  const auto isStrong = [&](int index) {
    return run.battle().weapons->all()[index]->doublestrengthby_sw3_weapon;
  };
  run.battle().specialWeapons->press(SpecialWeapons::drone);
  run.battle().specialWeapons->launch({150, 320});
  run.wait(3100);
  EXPECT_TRUE(isStrong(0));
  EXPECT_FALSE(isStrong(1));
  ASSERT_TRUE(player.place(2, {150, 340}));
  EXPECT_TRUE(isStrong(2));
  // The boost is still there 23.4 s after the launch and has ended at 23.7 s, for the weapon that
  // was added later as well.
  run.wait(20300);
  EXPECT_TRUE(isStrong(0));
  run.wait(300);
  EXPECT_FALSE(isStrong(0) || isStrong(2));
}

TEST(SpecialWeapons, EndWithTheReactor) {
  BattleRun run(smallLevel({crowd({.hitpoints = 10, .deathmoney = 5})}), allWeapons());
  run.start();
  run.player().callNextWave();
  run.wait(600);
  run.battle().specialWeapons->press(SpecialWeapons::bomb);
  run.battle().specialWeapons->launch(portalOnScreen);
  run.wait(3000);
  const int money = run.player().report().money;
  // With one point of health left, the next enemy that hits the reactor ends the battle while the
  // bomb is falling. The wait that follows is long enough for several strikes, which would kill
  // these weak enemies and raise the money.
  run.battle().reactorHealth = 1;
  run.battle().hitReactor(*run.battle().enemies->all().front());
  run.wait(3500);
  EXPECT_EQ(run.player().report().money, money) << "a bomb in the air does not strike any more";
  EXPECT_TRUE(run.errors.empty());
}

}  // namespace
}  // namespace battle
