/*
 * Draws many generated and designed waves and tests the ranges their values fall in. The fixture's
 * random source is seeded, so a run repeats itself. Where an exact value matters, a test passes a
 * source of its own: share() takes the same part of every range, and a plain lambda names the
 * variant of a designed wave. With such a source the hitpoints can be calculated in the test and
 * compared.
 */
#include "campaign/generator.h"

#include <gtest/gtest.h>

#include <map>
#include <random>
#include <set>

#include "campaign/handmadelevels.h"

namespace campaign {
namespace {

class Generated : public testing::Test {
 protected:
  std::mt19937 engine{7};
  // The lambda holds this, so the source may not outlive its fixture. A range with lowest above
  // highest is undefined for the distribution and is therefore reported here.
  Random random = [this](int lowest, int highest) {
    EXPECT_LE(lowest, highest);
    return std::uniform_int_distribution(lowest, highest)(engine);
  };
};

// A source that always draws the same share of each range makes single values predictable.
Random share(double part) {
  // Adding 0.5 before the cut rounds to the nearest number: with part 0.4 the range 1 to 3 gives 1
  // + int(1.3) = 2, and 1 to 2 gives 1 + int(0.9) = 1.
  return [part](int lowest, int highest) { return lowest + int(part * (highest - lowest) + 0.5); };
}

void expectUniform(const Wave& wave) {
  for (const WaveEnemy& enemy : wave.enemies) {
    EXPECT_EQ(enemy.hitpoints, wave.enemies[0].hitpoints);
    EXPECT_EQ(enemy.speed, wave.enemies[0].speed);
    EXPECT_EQ(enemy.scorePoints, enemy.deathmoney);
  }
}

TEST_F(Generated, WavesStayInTheirRanges) {
  std::set<int> kinds;
  int openings = 0, handmade = 0;
  const int battles = 60;
  for (int battle = 0; battle < battles; ++battle) {
    Waves waves = createnewrandomwave({69, 999, true, SpeedMode::all, true}, random);
    ASSERT_EQ(waves.size(), 999u);
    int bossWaves = 0;
    for (int number = 1; number <= 999; ++number) {
      const Wave& wave = waves[number - 1];
      const WaveEnemy& first = wave.enemies[0];
      EXPECT_GT(wave.waveSpawnTime, 100);
      for (const WaveEnemy& enemy : wave.enemies) {
        EXPECT_GE(enemy.hitpoints, 1);
        EXPECT_EQ(enemy.spawnpoint, 1);
        EXPECT_GE(enemy.colorID, 1);
        EXPECT_LE(enemy.colorID, 51);
      }
      // A wave carries no mark of its origin, so nine enemies with a filled bar count as designed.
      // A random wave that happens to have nine is counted with them.
      const bool isDesigned = wave.enemies.size() == 9 && first.BarSpeed != 0;
      if (!isDesigned) {
        EXPECT_GE(first.spawntime, 220);
        EXPECT_LE(first.spawntime, 500);
      }
      if (first.BarSpeed == 0) {  // only boss waves have an empty bar
        EXPECT_LE(wave.enemies.size(), 3u);
        EXPECT_TRUE(number == 1 || number >= 10) << number;
        number == 1 ? ++openings : ++bossWaves;
        expectUniform(wave);
        EXPECT_GE(first.enemynumber, number == 1 ? 24 : 16);
        EXPECT_LE(first.enemynumber, number == 1 ? 24 : 23);
        EXPECT_GE(first.speed, number == 1 ? 320 : 220);
        EXPECT_LE(first.speed, number == 1 ? 420 : 410);
        EXPECT_GE(first.deathmoney, 66);
        EXPECT_LE(first.deathmoney, 130);
        EXPECT_GE(wave.waveSpawnTime, 220 * 40);
      } else if (isDesigned) {
        ++handmade;
      } else {
        EXPECT_GE(wave.enemies.size(), 2u);
        EXPECT_LE(wave.enemies.size(), 12u);
        expectUniform(wave);
        kinds.insert(first.enemynumber);
        // Kinds 1 to 3 resist the weapon of the same number, the other kinds none.
        EXPECT_EQ(first.resistance, first.enemynumber <= 3 ? first.enemynumber : 0);
        EXPECT_GE(first.speed, number < 21 ? 16 : 12);
        EXPECT_LE(first.speed, 150);
        EXPECT_GE(first.deathmoney, number <= 3 ? 4 : 5);
        EXPECT_LE(first.deathmoney, 29);
        // The first enemy has a spawntime of its own, so the gap is read from the second. It grows
        // with the speed value: at speed 16 it must lie between 112 and 480.
        const int gap = wave.enemies[1].spawntime;
        EXPECT_GE(gap, 7 * first.speed);
        EXPECT_LE(gap, 30 * first.speed);
        EXPECT_EQ(gap, wave.enemies.back().spawntime);
      }
    }
    EXPECT_LE(bossWaves, 50);
    EXPECT_GE(bossWaves, 10);
  }
  EXPECT_EQ(kinds.size(), 11u);
  // Summed over all battles, unlike bossWaves: 60 / 9 is nearly 7, with a wide margin for so few
  // draws.
  EXPECT_NEAR(openings, battles / 9.0, 8);
  EXPECT_GT(handmade, battles * 999 / 14 / 2);
}

TEST_F(Generated, RulesLimitKindsSpeedsAndBosses) {
  for (int battle = 0; battle < 200; ++battle) {
    Waves waves = createnewrandomwave({30, 40, false, SpeedMode::fast, false}, random);
    for (size_t i = 1; i < waves.size(); ++i) {
      if (waves[i].enemies.size() == 9) continue;  // may be a designed wave
      // Shuts out kinds 1 to 3, which have a resistance, and the bosses from 16 up.
      EXPECT_GE(waves[i].enemies[0].enemynumber, 4);
      EXPECT_LE(waves[i].enemies[0].enemynumber, 11);
      EXPECT_LE(waves[i].enemies[0].speed, 96);
    }
  }
  EXPECT_TRUE(createnewrandomwave({30, 0, true}, random).empty());
}

TEST_F(Generated, EnemiesGetTougherWithTheMoneyPaidOut) {
  // Always the lower middle of every range: no bosses, no designed waves, the same kind and speed throughout.
  GeneratorRules rules{69, 30, false};
  Waves poor = createnewrandomwave(rules, share(0.4));
  rules.startmoney = 5000;
  Waves rich = createnewrandomwave(rules, share(0.4));
  double money = 69;
  for (int i = 0; i < 30; ++i) {
    const WaveEnemy& enemy = poor[i].enemies[0];
    double s = enemy.speed, w = i + 1;
    // Here money is the 69 from the start plus the payout of all earlier waves; this wave's own is
    // added only afterwards. Hitpoints are whole numbers, so rounding may shift them by half a
    // point, and the extra 0.0001 absorbs floating-point error.
    EXPECT_NEAR(enemy.hitpoints, (s * w + w + money) * s * 0.0001 * w + 1, 0.5001) << i;
    EXPECT_GT(rich[i].enemies[0].hitpoints, enemy.hitpoints);
    money += enemy.deathmoney * double(poor[i].enemies.size());
  }
}

TEST_F(Generated, DesignedWavesFollowTheWaveNumber) {
  const struct {
    int number, variant, enemy, kind, hitpoints, money;
  } cases[] = {
      {1, 1, 9, 3, 20, 4},        {5, 3, 6, 8, 22, 4},       {6, 2, 1, 9, 16, 4},
      {15, 3, 9, 12, 64, 4},      {30, 2, 4, 9, 47, 4},      {31, 2, 1, 5, 189, 5},
      {50, 3, 2, 12, 228, 6},     {51, 1, 2, 24, 16000, 55}, {51, 1, 1, 6, 580, 5},
      {65, 1, 2, 24, 24000, 55},  {65, 2, 1, 24, 25000, 55}, {110, 3, 1, 22, 59000, 65},
      {111, 3, 1, 22, 66000, 99}, {999, 1, 3, 6, 5880, 12},
  };
  for (const auto& row : cases) {
    // Ignores the range it is offered and always answers with the wanted variant.
    Wave wave = returnlevel(row.number, [&](int, int) { return row.variant; });
    ASSERT_EQ(wave.enemies.size(), 9u);
    const WaveEnemy& enemy = wave.enemies[row.enemy - 1];
    EXPECT_EQ(enemy.enemynumber, row.kind) << row.number;
    EXPECT_EQ(enemy.hitpoints, row.hitpoints) << row.number;
    EXPECT_EQ(enemy.deathmoney, row.money) << row.number;
  }
  std::map<int, int> drawn;
  for (int i = 0; i < 3000; ++i) ++drawn[returnlevel(8, random).enemies[0].enemynumber];
  // A third of 3000 draws is 1000 with a standard deviation of about 26, so 150 leaves chance
  // hardly any room.
  for (int kind : {9, 10, 12}) EXPECT_NEAR(drawn[kind], 1000, 150);
}

}  // namespace
}  // namespace campaign
