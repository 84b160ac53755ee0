#include <gtest/gtest.h>

#include "battle/damage.h"
#include "tests/battle/fixture.h"

namespace battle {
namespace {

constexpr Point portal = {50, 150};  // where the enemies of `Range` stand

// Enemies that hardly move and can take a lot.
campaign::WaveEnemy target() {
  campaign::WaveEnemy enemy;
  enemy.speed = 100'000'000;
  enemy.spawntime = 1;
  enemy.hitpoints = 1'000'000'000;
  enemy.deathmoney = 0;
  return enemy;
}

// A battle whose first wave has just come through the portal.
struct Range : BattleRun {
  explicit Range(std::vector<campaign::WaveEnemy> enemies, Rules rules = {})
      : BattleRun(smallLevel({{std::move(enemies), 1'000'000'000}}), rules) {
    start();
    battle().startTheNextWaveNow();
    wait(400);
  }

  Weapon& build(int type, Point place = portal + Point{0, 30}) {
    Ref<Weapon> weapon = battle().weapons->placeWeaponOnScreen(type, place);
    EXPECT_TRUE(weapon);
    return *weapon;
  }
  Enemy& enemy(size_t index = 0) { return *battle().enemies->all().at(index); }
  double lost(size_t index = 0) { return enemy(index).maxhitpoints - enemy(index).hitpoints; }
  double now() { return battle().time->now(); }
};

Rules atLevel(int level) {
  Rules rules;
  rules.firstLevels.fill(level);
  return rules;
}

// Rhythm.

struct Rhythm {
  int type;
  double share;  // of the catalogue's damage that one shot does
};

class FireRhythm : public testing::TestWithParam<Rhythm> {};

TEST_P(FireRhythm, KeepsTheCataloguesIntervalsAlsoThroughAPause) {
  const auto [type, share] = GetParam();
  for (int level : {1, 8}) {
    SCOPED_TRACE("type " + std::to_string(type) + ", level " + std::to_string(level));
    Range range({target()}, atLevel(level));
    const campaign::WeaponLevel& stats = range.build(type).stats();
    const bool isRing = type == 7;
    const double interval = stats.shootFrequency + (isRing ? stats.bulletspeed : 0);
    const double shot = stats.damage * share;

    ASSERT_TRUE(range.waitUntil([&] { return range.lost() > 0; }, 4000 + 2 * interval));
    const double first = range.lost();
    const auto shots = [&] { return (range.lost() - first) / shot; };
    range.wait(10.5 * interval);
    EXPECT_EQ(shots(), 10);

    range.battle().pausegame();
    range.wait(777);
    EXPECT_EQ(shots(), 10);
    range.battle().resumegame();
    range.wait(20 * interval);
    EXPECT_EQ(shots(), 30);
  }
}

INSTANTIATE_TEST_SUITE_P(Types, FireRhythm,
                         testing::Values(Rhythm{1, 1}, Rhythm{2, 1}, Rhythm{3, 1}, Rhythm{5, 0.5}, Rhythm{6, 1},
                                         Rhythm{7, 1}),
                         [](const auto& info) { return "Type" + std::to_string(info.param.type); });

}  // namespace
}  // namespace battle
