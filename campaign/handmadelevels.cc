/*
 * Holds designed waves of nine enemies as tables and turns one into a `Wave`. `returnlevel` draws
 * one of three variants, `choose` finds the band of the wave number, and the design is then copied
 * enemy by enemy. Up to wave 50 the designs stand complete in `bands`; after that `withBoss` puts
 * them together from a shape in `bossDesigns` and the toughness in `bossBands`. The same variant
 * number picks both halves, so the order of variants must agree in the two tables.
 */
#include "campaign/handmadelevels.h"

#include <array>

namespace campaign {
namespace {

using Nine = std::array<int, 9>;  // one value for each enemy

constexpr Nine all(int value) {
  Nine nine{};
  nine.fill(value);
  return nine;
}

constexpr Nine from(int first) {
  Nine nine{};
  for (int i = 0; i < 9; ++i) nine[i] = first + i;
  return nine;
}

// Suits spawn times, where the first entry is the wait from the start of the wave and the others
// are gaps: `ringGaps` is 350 and then eight times 1200, 9950 ms in all.
constexpr Nine firstThen(int first, int others) {
  Nine nine = all(others);
  nine[0] = first;
  return nine;
}

// Entry i of each list belongs to the same enemy, in the order in which they enter. Designs that
// leave out `resistance` get enemies that every weapon can harm.
struct Design {
  Nine enemies;
  Nine speed, spawntime, hitpoints, deathmoney, colorID;
  int rotationON;
  Nine resistance = all(0);
};

constexpr int variants = 3;

struct WorldBand {
  int lastWave;
  std::array<Design, variants> designs;
};

constexpr Nine ghostColors = {3, 8, 3, 8, 3, 8, 3, 8, 3};
constexpr Nine ringGaps = firstThen(350, 1200), ghostGaps = firstThen(300, 790),
               blockGaps = firstThen(340, 990);
constexpr Nine sprinterGaps = firstThen(300, 1390);

// The three variants that come back with more hit points: slow rings, fast ghosts, quick blocks.
constexpr std::array<Design, variants> ringsGhostsBlocks(int rings, int ghosts, int ghostSpeed, int blocks) {
  return {{{all(10), all(65), ringGaps, all(rings), all(4), from(14), 0},
           {all(9), all(ghostSpeed), ghostGaps, all(ghosts), all(4), ghostColors, 1},
           {all(12), all(52), blockGaps, all(blocks), all(4), from(11), 0}}};
}

// Bands must rise by `lastWave`, as `choose` takes the first that fits. In the first design the
// colours 4, 3 and 6 are those of `immuneColors` for the resistances 1, 2 and 3, and have to
// change together with them.
constexpr WorldBand bands[] = {
    {5,
     {{{{1, 1, 1, 2, 2, 2, 3, 3, 3},
        all(45),
        firstThen(300, 900),
        all(20),
        all(4),
        {4, 4, 4, 3, 3, 3, 6, 6, 6},
        0,
        {1, 1, 1, 2, 2, 2, 3, 3, 3}},
       {{4, 4, 4, 5, 5, 5, 4, 4, 4},
        all(55),
        firstThen(300, 990),
        {20, 20, 20, 22, 22, 22, 20, 20, 20},
        all(4),
        {2, 2, 2, 1, 1, 1, 2, 2, 2},
        1},
       {{6, 7, 8, 6, 7, 8, 6, 7, 8},
        all(50),
        firstThen(340, 950),
        {22, 21, 20, 22, 21, 22, 22, 21, 20},
        all(4),
        {8, 7, 5, 8, 7, 5, 8, 7, 5},
        0}}}},
    {10, ringsGhostsBlocks(35, 16, 36, 34)},
    {15, ringsGhostsBlocks(55, 28, 36, 64)},
    {20, ringsGhostsBlocks(75, 37, 36, 78)},
    {30, ringsGhostsBlocks(135, 47, 33, 138)},
    {40,
     {{{all(10), all(65), ringGaps, all(135), all(4), from(14), 0},
       {all(5), all(63), sprinterGaps, all(189), all(5), from(21), 1},
       {all(12), all(48), blockGaps, all(188), all(6), from(30), 0}}}},
    {50,
     {{{all(6), all(99), firstThen(350, 1800), all(280), all(5), {39, 39, 40, 40, 41, 41, 42, 42, 43}, 0},
       {all(5), all(63), sprinterGaps, all(229), all(5), {24, 24, 25, 25, 26, 26, 27, 27, 28}, 1},
       {all(12), all(48), blockGaps, all(228), all(6), from(30), 0}}}},
};

struct Toughness {
  int hitpoints, deathmoney;
};

struct BossBand {
  int lastWave;
  int boss;  // kind
  // The array hides the constant of the same name inside this struct, hence the qualified
  // `campaign::variants`.
  struct {
    Toughness boss, escort;
  } variants[campaign::variants];
};

constexpr BossBand bossBands[] = {
    {60, 24, {{{16000, 55}, {580, 5}}, {{16000, 55}, {570, 5}}, {{16000, 55}, {398, 6}}}},
    {70, 24, {{{24000, 55}, {880, 5}}, {{25000, 55}, {870, 5}}, {{25000, 55}, {498, 6}}}},
    {80, 24, {{{29000, 55}, {2280, 5}}, {{29000, 55}, {1870, 5}}, {{29000, 55}, {898, 6}}}},
    {90, 24, {{{33000, 65}, {3280, 5}}, {{33000, 65}, {2870, 5}}, {{33000, 65}, {1398, 6}}}},
    {100, 22, {{{56000, 65}, {5280, 8}}, {{56000, 65}, {3870, 7}}, {{56000, 65}, {1998, 6}}}},
    {110, 22, {{{59000, 65}, {5280, 8}}, {{59000, 65}, {3870, 7}}, {{59000, 65}, {1998, 6}}}},
    {0, 22, {{{66000, 125}, {5880, 12}}, {{66000, 115}, {4170, 11}}, {{66000, 99}, {2198, 9}}}},
};

// A boss among eight escorts. Hit points and rings come from the band.
struct BossDesign {
  // `spawntime` and `colorID` are written out with the boss already in this place, so moving it
  // means moving their entries too. In the first shape it enters second, after 350 + 1800 ms, and
  // the long 5800 holds back the escort behind it.
  int bossPlace;  // in the wave, from 0
  int escort;     // kind
  int escortSpeed;
  Nine spawntime, colorID;
  int rotationON;
};

constexpr int bossSpeed = 320;

constexpr BossDesign bossDesigns[variants] = {
    {1, 6, 99, {350, 1800, 5800, 1800, 1800, 1800, 1800, 1800, 1800}, {39, 2, 40, 40, 41, 41, 42, 42, 43}, 0},
    {0, 5, 63, {500, 5390, 1390, 1390, 1390, 1390, 1390, 1390, 1390}, {3, 24, 25, 25, 26, 26, 27, 27, 28}, 1},
    {0, 12, 48, {500, 5390, 990, 990, 990, 990, 990, 990, 990}, {3, 31, 32, 33, 34, 35, 36, 37, 38}, 0},
};

// Wave 65 with variant 1 uses the band up to 70: a boss of kind 24 with 25000 hit points enters
// first, followed by eight escorts of kind 5 with 870 each.
Design withBoss(const BossBand& band, int variant) {
  const BossDesign& shape = bossDesigns[variant];
  auto [boss, escort] = band.variants[variant];
  auto place = [&](int ofBoss, int ofEscort) {
    Nine nine = all(ofEscort);
    nine[shape.bossPlace] = ofBoss;
    return nine;
  };
  return {place(band.boss, shape.escort),
          place(bossSpeed, shape.escortSpeed),
          shape.spawntime,
          place(boss.hitpoints, escort.hitpoints),
          place(boss.deathmoney, escort.deathmoney),
          shape.colorID,
          shape.rotationON};
}

Design choose(int waveNumber, int variant) {
  for (const WorldBand& band : bands)
    if (waveNumber <= band.lastWave) return band.designs[variant];
  for (const BossBand& band : bossBands)
    if (waveNumber <= band.lastWave) return withBoss(band, variant);
  // The closing band has `lastWave` 0, which no wave number from 1 on matches in the loop above.
  // It is reached here instead, for wave 111 and later.
  return withBoss(std::end(bossBands)[-1], variant);
}

}  // namespace

Wave returnlevel(int waveNumber, const Random& random) {
  // `random` includes both bounds, so 1 to 3 becomes the index 0 to 2.
  Design design = choose(waveNumber, random(1, variants) - 1);
  Wave wave;
  for (int i = 0; i < 9; ++i) {
    WaveEnemy enemy;
    enemy.enemynumber = design.enemies[i];
    enemy.speed = design.speed[i];
    enemy.spawntime = design.spawntime[i];
    enemy.hitpoints = design.hitpoints[i];
    enemy.deathmoney = enemy.scorePoints = design.deathmoney[i];
    enemy.colorID = design.colorID[i];
    enemy.rotationON = design.rotationON;
    enemy.resistance = design.resistance[i];
    wave.enemies.push_back(enemy);
  }
  return wave;
}

}  // namespace campaign
