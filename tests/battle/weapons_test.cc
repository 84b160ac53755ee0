/*
 * Tests the weapons that players build: their rhythm, damage, choice of targets, sounds, slowing
 * rings, workshop and boost. Range sets up a battle with enemies that stand almost still at the
 * portal, so that a test can build a weapon beside them and read its work from the hit points they
 * lose. Where distance matters, tests move the enemies by hand. Time passes only through wait and
 * waitUntil, which makes intervals exact enough to count shots. The damage formula alone is tested
 * without a battle.
 */
#include <gtest/gtest.h>

#include "battle/damage.h"
#include "shell/sound.h"
#include "tests/battle/fixture.h"

namespace battle {
namespace {

constexpr Point portal = {50, 150};  // where the enemies of `Range` stand

// Enemies that hardly move and can take a lot.
campaign::WaveEnemy target() {
  // The values keep the enemies out of the way of what is measured: they arrive almost together,
  // hardly leave their place, survive any number of shots and bring no money that would disturb
  // the purse.
  campaign::WaveEnemy enemy;
  enemy.speed = 100'000'000;
  enemy.spawntime = 1;
  enemy.hitpoints = 1'000'000'000;
  enemy.deathmoney = 0;
  return enemy;
}

// A battle whose first wave has just come through the portal.
struct Range : BattleRun {
  // The battle has to run before the wave is called, and the 400 ms let the enemies come through.
  // The huge time after the wave keeps the battle from moving on while a test waits.
  explicit Range(std::vector<campaign::WaveEnemy> enemies, Rules rules = {})
      : BattleRun(smallLevel({{std::move(enemies), 1'000'000'000}}), rules) {
    start();
    battle().startTheNextWaveNow();
    wait(400);
  }

  // Without a place the weapon stands 30 units from the portal, near enough for the types tested
  // here to reach the enemies.
  Weapon& build(int type, Point place = portal + Point{0, 30}) {
    Ref<Weapon> weapon = battle().weapons->placeWeaponOnScreen(type, place);
    EXPECT_TRUE(weapon);
    return *weapon;
  }
  Enemy& enemy(size_t index = 0) { return *battle().enemies->all().at(index); }
  // What an enemy has lost since the start, including hits from other weapons. The enemy has to be
  // alive, since at() fails for an index that is no longer in the list.
  double lost(size_t index = 0) { return enemy(index).maxhitpoints - enemy(index).hitpoints; }
};

// Weapons are then built at this level at once, without upgrades and their waiting time.
Rules atLevel(int level) {
  Rules rules;
  rules.firstLevels.fill(level);
  return rules;
}

// Rhythm.

struct Rhythm {
  int type;
  float share;  // of the catalogue's damage that one shot does
};

class WeaponType : public testing::TestWithParam<Rhythm> {};

// Counts shots by the damage done since the first hit. The pause in the middle must neither
// swallow a shot nor add one, so the count goes from 10 to 30 as if there had been no pause.
TEST_P(WeaponType, KeepsTheCataloguesIntervalsAlsoThroughAPause) {
  const auto [type, share] = GetParam();
  for (int level : {1, 8}) {
    SCOPED_TRACE("type " + std::to_string(type) + ", level " + std::to_string(level));
    Range range({target()}, atLevel(level));
    const campaign::WeaponLevel& stats = range.build(type).stats();
    const bool isRing = type == 7;
    // A ring needs the time of its growth on top of the pause between pulses; for the other types
    // the flight of a shot does not lengthen the interval.
    const double interval = stats.shootFrequency + (isRing ? stats.bulletspeed : 0);
    const double shot = stats.damage * share;

    ASSERT_TRUE(range.waitUntil([&] { return range.lost() > 0; }, 4000 + 2 * interval));
    // The first hit is the zero point, which takes aiming, loading and flight out of the count.
    const double first = range.lost();
    const auto shots = [&] { return (range.lost() - first) / shot; };
    // Half an interval more than ten puts the check midway between two shots, where small delays
    // cannot change the count. The later check lies at 30.5 intervals for the same reason.
    range.wait(10.5 * interval);
    EXPECT_EQ(shots(), 10);

    range.battle().pausegame();
    range.wait(777);
    EXPECT_EQ(shots(), 10);
    // Pauses do not add up: after two calls a single resumegame lets the battle run on.
    range.battle().pausegame();  // a second window over the first
    range.battle().resumegame();
    range.wait(20 * interval);
    EXPECT_EQ(shots(), 30);
  }
}

// Type 4 is left out because it does no damage that could be counted; the next test watches its
// ring instead.
INSTANTIATE_TEST_SUITE_P(FireRhythm, WeaponType,
                         testing::Values(Rhythm{1, 1}, Rhythm{2, 1}, Rhythm{3, 1}, Rhythm{5, 0.5},
                                         Rhythm{6, 1}, Rhythm{7, 1}),
                         [](const auto& info) { return "Type" + std::to_string(info.param.type); });

// The ring that hurts nobody is seen to pulse.
TEST(FireRhythm, SlowRingsPulseAsTheCatalogueSaysAlsoThroughAPause) {
  for (int level : {1, 8}) {
    SCOPED_TRACE("level " + std::to_string(level));
    Range range({target()}, atLevel(level));
    const campaign::WeaponLevel& stats = range.build(4).stats();
    const double cycle = stats.shootFrequency + stats.bulletspeed;
    // The ring of the weapon just built is the last one in its layer.
    const auto ring = range.battle().field->layer(Layer::rings)->children().back();
    range.wait(20);
    int pulses = 0;
    float scale = ring->xScale;
    const auto watch = [&](double ms) {
      // A pulse shows when the ring gets smaller than it was a moment ago. The comma expressions
      // compare first, then store the new size and finally give false, so that waitUntil never
      // stops early and looks on for the whole time.
      range.waitUntil([&] { return pulses += ring->xScale < scale, scale = ring->xScale, false; }, ms);
    };
    // The ring grows for bulletspeed ms and then falls back, so just after that time one pulse has
    // been counted. Ten and twenty further cycles bring it to 11 and 31.
    watch(stats.bulletspeed + 50);
    EXPECT_EQ(pulses, 1) << "the first one does not wait";
    watch(10 * cycle);
    EXPECT_EQ(pulses, 11);
    range.battle().pausegame();
    watch(3333);
    EXPECT_EQ(pulses, 11);
    range.battle().resumegame();
    watch(20 * cycle);
    EXPECT_EQ(pulses, 31);
  }
}

// The cannon has to find a new target then, and to load again.
TEST(FireRhythm, ACannonsKillCostsItMoreThanAnInterval) {
  // With one hit point, any hit is a kill, so the time between the two deaths is the time from one
  // target to the next.
  campaign::WaveEnemy weak = target();
  weak.hitpoints = 1;
  Range range(std::vector(2, weak));
  const Weapon& weapon = range.build(1);
  const auto killed = [&](int left) {
    return range.waitUntil([&] { return range.battle().enemies->enemyCount == left; }, 3000);
  };
  ASSERT_TRUE(killed(1));
  const double first = range.engine().now();
  ASSERT_TRUE(killed(0));
  // Both bounds matter: the search for a target and the loading cost more than 120 ms beyond an
  // interval, but they must not cost another whole interval and 300 ms.
  EXPECT_GT(range.engine().now() - first, weapon.stats().shootFrequency + 120);
  EXPECT_LT(range.engine().now() - first, weapon.stats().shootFrequency * 2 + 300);
}

TEST(FireRhythm, LightningChargesAnewForEveryTarget) {
  campaign::WaveEnemy weak = target();
  weak.hitpoints = 1;
  Range range({weak, target()});
  // Holds on to the second enemy itself, because its index may change when the first one dies.
  const Ref<Enemy> second(&range.enemy(1));
  const Weapon& weapon = range.build(6);
  ASSERT_TRUE(range.waitUntil([&] { return range.battle().enemies->enemyCount == 1; }, 3000));
  // If the charge for the dead enemy were kept, the second one would be hit within this time. It
  // takes longer, but no more than another 500 ms.
  EXPECT_FALSE(range.waitUntil([&] { return second->hitpoints < second->maxhitpoints; },
                               weapon.stats().shootFrequency + 100));
  EXPECT_TRUE(range.waitUntil([&] { return second->hitpoints < second->maxhitpoints; }, 500));
}

// Damage.

TEST(Damage, FollowsTypeResistanceBoostAndGalaxy) {
  struct Case {
    int type, level, damage, resistance;
    Hit hit;
    bool weakLasers;
    double expected, boosted;
  };
  // A laser of level 6 drops from 10 to 8 where lasers are weak, and one of level 7 does not. A
  // splash does a quarter: 2.5 becomes 3. The boost doubles before the rounding, which is why the
  // boosted splash is 20 / 4 = 5 and not 6. Rings of type 7 hurt even those with resistance 7.
  constexpr Case cases[] = {
      {1, 1, 10, 0, Hit::full, false, 10, 20},
      {1, 1, 10, 1, Hit::full, false, 0, 0},
      {2, 6, 10, 0, Hit::full, false, 10, 20},
      {2, 6, 10, 0, Hit::full, true, 8, 16},
      {2, 7, 10, 0, Hit::full, true, 10, 20},  // the last levels keep their strength everywhere
      {2, 7, 10, 2, Hit::full, false, 0, 0},
      {3, 1, 10, 3, Hit::full, false, 0, 0},
      {3, 1, 10, 3, Hit::splash, false, 3, 5},  // half a point counts as a whole one, and nobody resists a
                                                // splash
      {5, 1, 8, 5, Hit::gatling, false, 2, 4},
      {6, 1, 10, 6, Hit::full, false, 0, 0},
      {7, 1, 10, 7, Hit::full, true, 10, 20},
  };
  for (const Case& test : cases) {
    SCOPED_TRACE("type " + std::to_string(test.type) + ", resistance " + std::to_string(test.resistance));
    campaign::WeaponInfo info;
    // Only the level under test gets a damage value, so a lookup at a wrong level would show.
    info.levels[test.level - 1].damage = test.damage;
    Weapon weapon;
    weapon.type = test.type;
    weapon.level = test.level;
    weapon.weaponInfo = &info;
    Enemy enemy;
    enemy.resistance = test.resistance;
    EXPECT_DOUBLE_EQ(damage(weapon, enemy, test.hit, test.weakLasers), test.expected);
    weapon.doublestrengthby_sw3_weapon = true;
    EXPECT_DOUBLE_EQ(damage(weapon, enemy, test.hit, test.weakLasers), test.boosted);
  }
}

TEST(Damage, EachWeaponReachesWhomItShould) {
  const Point beside = {20, 0}, farAway = {120, 0};
  struct Case {
    int type;
    bool hurtsNeighbour, hurtsFarAway;
  };
  // From the weapon the enemies stand at 14, 34 and 134 units on one line. Type 2 goes through all
  // three, types 3 and 7 reach the neighbour as well, and the others hurt their target alone.
  for (const Case& test : {Case{1, false, false}, Case{2, true, true}, Case{3, true, false},
                           Case{5, false, false}, Case{6, false, false}, Case{7, true, false}}) {
    SCOPED_TRACE("type " + std::to_string(test.type));
    Range range({target(), target(), target()});
    range.enemy(1).position = portal + beside;
    range.enemy(2).position = portal + farAway;
    range.build(test.type, portal - Point{14, 0});  // in one line with them
    range.wait(4000);
    EXPECT_GT(range.lost(0), 0);
    EXPECT_EQ(range.lost(1) > 0, test.hurtsNeighbour);
    EXPECT_EQ(range.lost(2) > 0, test.hurtsFarAway);
  }
}

TEST(Damage, RocketsMeetQuickEnemies) {
  // A smaller value is a quicker enemy, so the list goes from slow to fast.
  for (int speed : {120, 60, 30, 20}) {
    campaign::WaveEnemy runner = target();
    runner.speed = speed;
    Range range({runner});
    range.build(3, {150, 195});
    const auto& shots = *range.battle().projectiles;
    ASSERT_TRUE(range.waitUntil([&] { return shots.count() == 1; }, 10000)) << speed;
    // A rocket that vanishes has not necessarily hit, so the damage is checked as well.
    EXPECT_TRUE(range.waitUntil([&] { return shots.count() == 0; }, 700)) << speed;
    EXPECT_GT(range.lost(), 0) << speed;
  }
}

// Half way round, hardly anything is left of a rocket's speed.
TEST(Damage, RocketsWhoseTargetDiesLeaveQuickly) {
  // The target dies after 0, 50 and so on up to 1500 ms of turning, so that a rocket is caught in
  // each phase of its curve, including the slow one.
  for (int turning = 0; turning <= 1500; turning += 50) {
    Range range({target(), target()});
    range.enemy(1).position = {-2000, -2000};  // keeps the battle going
    range.build(3);
    const auto& shots = *range.battle().projectiles;
    ASSERT_TRUE(range.waitUntil([&] { return shots.count() == 1; }, 5000));
    range.wait(100);
    // The rocket is already on its way and now has to turn round for its target. That makes it
    // slow down before the target dies.
    range.enemy().position = portal + Point{0, 200};  // behind it
    range.wait(turning);
    // Twice the hit points, so that this one blow kills.
    range.battle().enemies->hurt(range.enemy(), 2e9);
    EXPECT_TRUE(range.waitUntil([&] { return shots.count() == 0; }, 5000)) << turning;
  }
}

// The second enemy stands 20 units away, where the splash of a rocket would hurt it. That both
// lose nothing shows that the rocket does not burst at all.
TEST(Damage, RocketsBounceOffWhoResistsThem) {
  campaign::WaveEnemy armoured = target();
  armoured.resistance = 3;
  Range range({armoured, target()});
  range.enemy(1).position = portal + Point{20, 0};
  // Priority 1 takes the first enemy, which is the armoured one; otherwise the rocket might fly to
  // the other.
  range.battle().weapons->aimprio = 1;
  range.build(3);
  ASSERT_TRUE(range.waitUntil([&] { return range.battle().projectiles->count() == 1; }, 1000));
  ASSERT_TRUE(range.waitUntil([&] { return range.battle().projectiles->count() == 0; }, 1000));
  EXPECT_EQ(range.lost(0), 0);
  EXPECT_EQ(range.lost(1), 0);
}

// Targets.

TEST(Targets, AreChosenByAimPriority) {
  std::vector<campaign::WaveEnemy> enemies(4, target());
  const int hitpoints[] = {500'000, 300'000, 900'000, 700'000};
  for (size_t i = 0; i < enemies.size(); ++i) enemies[i].hitpoints = hitpoints[i];
  // The hit points make enemy 1 the weakest with 300000 and enemy 2 the strongest with 900000.
  // Enemy 3 is neither, but it is moved 12 units ahead, so a different enemy is right for each
  // priority.
  constexpr size_t expected[] = {0, 1, 2, 3};  // first, weakest, strongest, nearest to the reactor
  Range range(enemies);
  range.enemy(3).position = portal + Point{12, 0};
  Weapon& weapon = range.build(1);
  for (int aimprio = 1; aimprio <= 4; ++aimprio) {
    range.battle().weapons->aimprio = aimprio;
    // Makes the weapons give up their targets, so that the lock found 50 ms later was chosen by
    // the new priority.
    range.battle().weapons->stopweaponsnowfornewaimprio();
    range.wait(50);
    EXPECT_EQ(weapon.lockedOnEnemy, Ref<Enemy>(&range.enemy(expected[aimprio - 1])))
        << "priority " << aimprio;
  }
}

TEST(Targets, AreLetGoBeyondTheReach) {
  Range range({target()});
  Weapon& weapon = range.build(1);
  ASSERT_TRUE(range.waitUntil([&] { return range.lost() > 0; }, 3000));
  // Puts the enemy 20 units outside the circle that the weapon can see, measured from the weapon
  // and not from the portal.
  range.enemy().position = weapon.position + Point{weapon.stats().visibilityRange + 20.f, 0};
  range.wait(50);
  EXPECT_FALSE(weapon.lockedOnEnemy);
  range.wait(2000);  // what was under way has arrived
  const double lost = range.lost();
  range.wait(3000);
  EXPECT_EQ(range.lost(), lost);
}

TEST(Targets, AnAttackOrderCountsForWeaponsInReachThatAreReady) {
  Range range({target(), target()});
  Weapon& near = range.build(1);
  Weapon& busy = range.build(1, portal + Point{-30, 0});
  Weapon& far = range.build(1, portal + Point{32, 0});
  // The chosen enemy is about 33 units from the first weapon and 46 from the far one, which is too
  // much for it. The far weapon therefore stays with enemy 0, at 32 units.
  range.enemy(1).position = portal + Point{-14, 0};
  range.wait(50);
  // A weapon in the workshop has no target and must not get one through the order either.
  range.battle().weapons->startWeaponUpgrade(busy);
  range.battle().weapons->attackSelectedEnemy(range.enemy(1));
  EXPECT_EQ(near.lockedOnEnemy, Ref<Enemy>(&range.enemy(1)));
  EXPECT_FALSE(busy.lockedOnEnemy.isSet());
  EXPECT_EQ(far.lockedOnEnemy, Ref<Enemy>(&range.enemy(0)));
}

TEST(Targets, ShotsOutliveTheirTargetAndTheirWeapon) {
  for (int type : {1, 3}) {
    SCOPED_TRACE("type " + std::to_string(type));
    Range range({target()});
    Weapon& weapon = range.build(type);
    ASSERT_TRUE(range.waitUntil([&] { return range.battle().projectiles->count() == 1; }, 1000));
    // Sale and speed-up together remove the weapon at once, while its shot is in the air. Then the
    // target dies too, and the shot has to end by itself without an error.
    range.battle().weapons->startWeaponSale(weapon);
    range.battle().weapons->speedUp(weapon);
    EXPECT_EQ(weapon.state, WeaponState::gone);
    range.battle().enemies->kill(range.enemy());
    EXPECT_TRUE(range.waitUntil([&] { return range.battle().projectiles->count() == 0; }, 5000));
    EXPECT_TRUE(range.errors.empty());
  }
}

TEST(Targets, AHitMayReleaseFurtherShots) {
  campaign::WaveEnemy weak = target();
  weak.hitpoints = 1;
  Range range({weak, target()});
  Weapon& weapon = range.build(1);
  Enemy& next = range.enemy(1);
  // The first kill changes the purse, so nine new shots are added while the hit that caused it is
  // still being worked on. The former handler is kept in the capture and called first, so that
  // what listened before still hears of the change.
  range.battle().purse.onChange = [&, onChange = range.battle().purse.onChange] {
    onChange();
    for (int shot = 0; shot < 9; ++shot) range.battle().projectiles->shootBullet(weapon, next);
  };
  ASSERT_TRUE(range.waitUntil([&] { return range.battle().projectiles->count() >= 9; }, 3000));
  range.waitUntil([&] { return next.hitpoints <= next.maxhitpoints - 9; }, 3000);
  // A bullet takes at least one hit point, so nine shots cost nine or more. None of them may be
  // lost.
  EXPECT_GE(next.maxhitpoints - next.hitpoints, 9);
}

// Sounds.

TEST(Sounds, ASlowRingIsHeardFromItsFirstPulseOn) {
  Range range({target()});
  range.game().sounds->init();
  // Clears the sounds of the arriving wave, so that the list read later begins with the building
  // of the ring.
  range.engine().audio->takeStarted();
  range.build(campaign::slowRing);
  range.wait(50);
  const auto started = range.engine().audio->takeStarted();
  EXPECT_TRUE(std::ranges::any_of(started,
                                  [](const auto& sound) { return sound.file.ends_with("weapon_4_01.mp3"); }));
}

// It pulses as long as the battle lasts.
TEST(Sounds, ASlowRingIsSoftWhileNobodyIsNear) {
  const auto volumeAt = [](Point place) {
    Range range({target()});
    range.game().sounds->init();
    range.build(campaign::slowRing, place);
    range.wait(900);  // the first pulse tells that it has been built
    float volume = 0;
    range.waitUntil(
        [&] {
          const engine::Audio& audio = *range.engine().audio;
          // Both ends count: the last channel has the number Audio::channels. The channels before
          // the first effect channel are not searched.
          for (int channel = shell::firstEffectChannel; channel <= engine::Audio::channels; ++channel) {
            if (audio.playing(channel).file.ends_with("weapon_4_01.mp3")) volume = audio.volume(channel);
          }
          return volume > 0;
        },
        2000);
    return volume;
  };
  const float alone = volumeAt(portal + Point{150, 150});
  // volumeAt gives 0 if nothing was heard within its 2 seconds. Without this check a silent ring
  // would pass as a soft one.
  EXPECT_GT(alone, 0);
  // The lonely ring stands about 212 units from the enemy, the other one 30.
  EXPECT_LT(alone, 0.5f * volumeAt(portal + Point{0, 30}));
}

TEST(Sounds, ABurningLaserFollowsThePlayersSwitch) {
  Range range({target()});
  range.game().sounds->init();
  range.build(campaign::laser);
  // Adds up the endless sounds, which tell the burning laser from single shots. The 50 ms before
  // give the sound time to follow the switch.
  const auto hum = [&] {
    range.wait(50);
    float volume = 0;
    for (int channel = shell::firstEffectChannel; channel <= engine::Audio::channels; ++channel) {
      if (range.engine().audio->playing(channel).endless) volume += range.engine().audio->volume(channel);
    }
    return volume;
  };
  ASSERT_TRUE(range.waitUntil([&] { return hum() > 0; }, 3000));
  range.game().soundFXOn = false;
  EXPECT_EQ(hum(), 0);
  range.game().soundFXOn = true;
  EXPECT_GT(hum(), 0);
}

// Rings.

TEST(Rings, SlowDownWhoTheyReach) {
  campaign::WaveEnemy walker = target();
  walker.speed = 200;  // 10 units a second
  Range range({walker});
  Weapon& weapon = range.build(4, portal + Point{20, 30});
  ASSERT_TRUE(range.waitUntil([&] { return range.enemy().isSlowed(); }, 2000));
  const float from = range.enemy().position.x;
  range.wait(1000);
  // The enemy would walk 10 units in this second; with a factor of 2, for example, it would get 5
  // units far.
  EXPECT_NEAR(range.enemy().position.x - from, 10 / weapon.stats().slowDownFactor, 0.2);
  EXPECT_EQ(range.lost(), 0);

  range.battle().weapons->startWeaponUpgrade(weapon);  // a closed workshop slows nobody
  EXPECT_TRUE(range.waitUntil([&] { return !range.enemy().isSlowed(); }, 1500));
  // The effect has worn off by now. Half a second more shows that no further pulse slows the enemy
  // again.
  range.wait(500);
  EXPECT_FALSE(range.enemy().isSlowed());
}

TEST(Rings, StayOffThroughAPauseWhileTheirWeaponIsWorkedOnOrSold) {
  for (int type : {4, 7}) {
    for (bool isSale : {false, true}) {
      SCOPED_TRACE("type " + std::to_string(type) + (isSale ? ", sold" : ", upgraded"));
      Range range({target()}, atLevel(4));
      // Enough for the upgrade in one of the two rounds; a refused upgrade would leave the ring
      // working.
      range.battle().purse.addMoney(10000);
      Weapon& weapon = range.build(type);
      Weapons& weapons = *range.battle().weapons;
      double lost = 0;
      // Covers both kinds of ring: type 7 is noticed by damage, type 4 by the slowed enemy. The
      // damage is compared with the variable above, which is set anew once the ring is off.
      const auto acts = [&] { return range.lost() > lost || range.enemy().isSlowed(); };
      ASSERT_TRUE(range.waitUntil(acts, 3000));
      isSale ? weapons.startWeaponSale(weapon) : weapons.startWeaponUpgrade(weapon);
      // What the last pulse has done still lasts for a while and would look like a ring at work,
      // so it has to fade before the damage is noted.
      range.waitUntil([&] { return !range.enemy().isSlowed(); }, 4000);
      lost = range.lost();
      const auto pauseAndWait = [&] {
        // The pause is the point of this step: resuming starts the rings again, but not those
        // whose weapon is closed or gone.
        range.battle().pausegame();
        range.wait(500);
        range.battle().resumegame();
        return range.waitUntil(acts, 3000);
      };
      EXPECT_FALSE(pauseAndWait());
      weapons.speedUp(weapon);
      // Finishing at once brings an upgraded weapon back to work, so its ring acts again, while a
      // sold one stays silent.
      EXPECT_EQ(pauseAndWait(), !isSale);
    }
  }
}

TEST(Rings, LetGoOfWhomTheyHaveSlowedAlsoBesideTheScreen) {
  campaign::WaveEnemy walker = target();
  walker.speed = 200;  // 10 units a second
  Range range({walker});
  // Slowed to a third for 500 ms and then moved off the screen. The enemy must recover there too:
  // at full speed it walks 10 units a second, still slowed it would walk about 3.3.
  range.battle().enemies->slow(range.enemy(), 3, 500, {});
  range.enemy().position.x = -60;
  range.wait(600);
  const float from = range.enemy().position.x;
  range.wait(1000);
  EXPECT_FALSE(range.enemy().isVisible);
  EXPECT_NEAR(range.enemy().position.x - from, 10, 0.2);
}

// The workshop.

TEST(Workshop, UpgradesTakeLongerWithTheLevelAndRaiseTheValue) {
  Range range({target()});
  range.battle().purse.addMoney(1000);
  Weapon& weapon = range.build(1);
  const campaign::WeaponInfo& info = *weapon.weaponInfo;
  int paid = info.costs;
  // Half of what was paid, rounded up: 25 paid would give 13 back.
  EXPECT_EQ(saleValue(weapon), (paid + 1) / 2);
  for (int level = 1; level < campaign::weaponLevels; ++level) {
    const int price = upgradePrice(weapon), money = range.battle().purse.money();
    EXPECT_EQ(price, info.level(level + 1).upgradeCosts);
    range.battle().weapons->startWeaponUpgrade(weapon);
    EXPECT_EQ(range.battle().purse.money(), money - price);
    range.wait(300);  // what flies may still hit
    const double lost = range.lost();
    // An upgrade takes 2475 ms times the present level. With the 300 ms before, the check comes 50
    // ms ahead of the end, and the next one 50 ms after it: at 2425 and 2525 ms for level 1.
    range.wait(level * 2475 - 350);
    EXPECT_EQ(weapon.state, WeaponState::upgrading);
    EXPECT_EQ(range.lost(), lost);
    range.wait(100);
    EXPECT_EQ(weapon.state, WeaponState::ready);
    EXPECT_EQ(weapon.level, level + 1);
    paid += price;
    EXPECT_EQ(saleValue(weapon), (paid + 1) / 2);
  }
  EXPECT_EQ(upgradePrice(weapon), 0);
  // At the highest level the price is 0, but this must not start an upgrade for nothing.
  range.battle().weapons->startWeaponUpgrade(weapon);
  EXPECT_TRUE(weapon.isActive());
}

TEST(Workshop, SellsForHalfAndFreesThePlace) {
  Range range({target()});
  Weapon& weapon = range.build(1);
  // The refund is read before the sale begins, while the weapon is still in normal use.
  const int money = range.battle().purse.money(), refund = saleValue(weapon);
  range.battle().weapons->startWeaponSale(weapon);
  // A weapon that is being sold cannot be upgraded, so this call must change neither its state nor
  // the money.
  range.battle().weapons->startWeaponUpgrade(weapon);
  // The sale ends between 14.8 and 14.9 s. Until then the money is not paid and the place stays
  // taken, and both change together with the state.
  range.wait(14'800);
  EXPECT_EQ(weapon.state, WeaponState::selling);
  EXPECT_EQ(range.battle().purse.money(), money);
  EXPECT_TRUE(range.battle().weapons->checkIfPosisTaken(weapon.position));
  range.wait(100);
  EXPECT_EQ(weapon.state, WeaponState::gone);
  EXPECT_EQ(range.battle().purse.money(), money + refund);
  EXPECT_FALSE(range.battle().weapons->checkIfPosisTaken(weapon.position));
}

TEST(Workshop, SpeedUpCostsNanites) {
  Range range({target()});
  Weapon& weapon = range.build(1);
  Weapons& weapons = *range.battle().weapons;
  EXPECT_EQ(speedUpPrice(weapon), 0);
  weapons.startWeaponUpgrade(weapon);
  // The price has to be read after the upgrade has begun, since a weapon that is not in the
  // workshop has none.
  const int price = speedUpPrice(weapon), nanites = range.battle().purse.nanites();
  EXPECT_EQ(price, weapon.weaponInfo->level(2).nanitesCosts);
  weapons.speedUp(weapon);
  EXPECT_EQ(weapon.level, 2);
  EXPECT_EQ(range.battle().purse.nanites(), nanites - price);

  // Leaves exactly one nanite, one less than the sale's speed-up costs. The refusal must not take
  // that last one either.
  range.battle().purse.addNanites(-range.battle().purse.nanites() + 1);
  weapons.startWeaponSale(weapon);
  weapons.speedUp(weapon);  // costs 2
  EXPECT_EQ(weapon.state, WeaponState::selling);
  EXPECT_EQ(range.battle().purse.nanites(), 1);
}

TEST(Workshop, NothingStartsWithoutMoney) {
  Range range({target()});
  Weapon& weapon = range.build(1);
  // Sets the money to one less than the price, whatever the battle started with.
  range.battle().purse.addMoney(upgradePrice(weapon) - 1 - range.battle().purse.money());
  range.battle().weapons->startWeaponUpgrade(weapon);
  EXPECT_TRUE(weapon.isActive());
}

// The drone's boost.

TEST(Boost, CountsForWeaponsInTheCircleAlsoForLaterOnes) {
  Range range({target()});
  Weapon& inside = range.build(1);
  Weapon& outside = range.build(1, {250, 50});
  Weapon& slowRing = range.build(4, inside.position + Point{0, 40});
  // The circle stays in force after this call, so a weapon built 40 units from its middle gets the
  // boost too, while the one far outside does not.
  range.battle().weapons->strengthen(inside.position, 60);
  Weapon& later = range.build(4, inside.position + Point{40, 0});
  EXPECT_TRUE(inside.doublestrengthby_sw3_weapon);
  EXPECT_FALSE(outside.doublestrengthby_sw3_weapon);
  EXPECT_TRUE(later.doublestrengthby_sw3_weapon);
  EXPECT_TRUE(inside.aweaponstrongeffect->visible && later.aweaponstrongeffect->visible);
  // A slow ring that stood in the circle beforehand shows no effect, although one that is built
  // later does.
  EXPECT_FALSE(slowRing.aweaponstrongeffect->visible);
  range.battle().weapons->removeactiveweaponstrongeffects();
  EXPECT_FALSE(inside.doublestrengthby_sw3_weapon || later.doublestrengthby_sw3_weapon);
  // The circle has to go together with the effects; otherwise a weapon built 40 units from its
  // middle would still be boosted.
  EXPECT_FALSE(range.build(1, inside.position - Point{40, 0}).doublestrengthby_sw3_weapon);
}

}  // namespace
}  // namespace battle
