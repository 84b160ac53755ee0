/*
 * Builds an endless level wave by wave from random draws. The constructor settles which waves
 * bring bosses and whether the first one does; `generate` then counts up from wave 1, and `next`
 * picks a boss wave, a handmade one or an ordinary one. What the enemies of a wave pay is added to
 * `money_`, and the hit points of later boss and ordinary waves grow with that sum, so the waves
 * have to be made in order.
 */
#include "campaign/generator.h"

#include <cmath>
#include <set>

#include "campaign/handmadelevels.h"

namespace campaign {
namespace {

struct Range {
  int lowest, highest;
};

// A table of bands must rise by `lastWave`, because `find` takes the first that fits: wave 12
// passes the ordinary bands up to 3 and 9 and pays 7 to 12 rings.
struct Band {
  int lastWave;  // 0: all that follow
  Range range;
};

constexpr Band ordinaryMoney[] = {{3, {4, 7}},    {9, {5, 8}},     {14, {7, 12}},   {24, {11, 16}},
                                  {29, {12, 19}}, {39, {12, 21}},  {59, {13, 22}},  {79, {14, 23}},
                                  {139, {14, 24}}, {199, {15, 25}}, {0, {16, 29}}};
constexpr Band bossMoney[] = {{49, {66, 86}}, {99, {76, 99}}, {0, {99, 130}}};
constexpr Band breathers[] = {{1, {10000, 20000}}, {9, {5000, 26000}}, {19, {7000, 30000}}, {39, {8000, 33000}}};

constexpr int firstBoss = 16, lastBoss = 23, openingBoss = 24;

// Null when the wave lies past a table that has no closing 0. The money tables have one, so their
// callers use the result unchecked; `breathers` has none.
template <size_t N>
const Band* find(const Band (&bands)[N], int wave) {
  for (const Band& band : bands)
    if (wave <= band.lastWave || band.lastWave == 0) return &band;
  return nullptr;
}

class Generator {
 public:
  Generator(const GeneratorRules& rules, const Random& random)
      : rules_(rules), random_(random), money_(rules.startmoney) {
    if (rules.bosses) {
      // 999 waves and a draw of 3 give 30 draws. Fewer bosses may come of them: the set merges
      // duplicates, and `chooseKind` does not look here below wave 10.
      long count = std::lround(rules.waveCount / 100.0 * draw({2, 5}));
      for (long i = 0; i < count; ++i) bossWaves_.insert(draw({1, rules.waveCount}));
    }
    opensWithBoss_ = oneIn(9);
  }

  Waves generate() {
    Waves waves;
    for (wave_ = 1; wave_ <= rules_.waveCount; ++wave_) waves.push_back(next());
    return waves;
  }

 private:
  int draw(Range range) const { return random_(range.lowest, range.highest); }
  bool oneIn(int count) const { return draw({1, count}) == 1; }

  Wave next() {
    int kind = chooseKind();
    Wave wave = kind >= firstBoss ? bossWave(kind) : oneIn(14) ? handmadeWave() : ordinaryWave(kind);
    for (const WaveEnemy& enemy : wave.enemies) money_ += enemy.deathmoney;
    return wave;
  }

  int chooseKind() const {
    int kind = draw({rules_.allTypes ? 1 : 4, 11});
    if (wave_ == 1 && opensWithBoss_) kind = openingBoss;
    if (!rules_.bosses) return kind;
    // Before wave 10 only the fifth wave from the end can get a boss here, such as wave 6 of 10,
    // so this half matters only in levels of up to 13 waves.
    bool boss = wave_ >= 10 ? bossWaves_.contains(wave_) : wave_ == rules_.waveCount - 4 && oneIn(3);
    return boss ? draw({firstBoss, lastBoss}) : kind;
  }

  int chooseSpeed() const {
    int speed;
    if (rules_.speedMode == SpeedMode::all) {
      speed = draw({16, 90});
      int change = draw({1, 12});
      if (change == 5) speed = draw({90, 150});
      if (change == 2 || change == 6 || change == 8) speed = draw({22, 68});
      if (wave_ >= 21 && draw({1, 1000}) <= 139) speed = draw({12, 25});
      return speed;
    }
    bool slow = rules_.speedMode == SpeedMode::slow;
    speed = draw(slow ? Range{30, 150} : Range{17, 96});
    if (draw({1, 1000}) <= 49) speed = draw(slow ? Range{14, 25} : Range{11, 19});
    return speed;
  }

  Wave ordinaryWave(int kind) const {
    int count = draw({2, 12});
    // A second draw makes columns of 9 to 11 rarer but not impossible: a 10 followed by a 3 still
    // ends as 11.
    if (count >= 9 && count <= 11) count = 14 - draw({2, 12});
    constexpr int offsets[] = {21, 13, 8, 29, 39, 0};
    bool colorRun = draw({1, 8}) <= 3;
    int offset = offsets[draw({0, 5})];

    WaveEnemy enemy;
    enemy.enemynumber = kind;
    enemy.resistance = kind <= 3 ? kind : 0;
    enemy.colorID = kind <= 3 ? immuneColors[kind] : draw({1, 48});
    enemy.rotationON = kind == 4 || kind == 5 || kind == 9;
    enemy.speed = chooseSpeed();
    enemy.deathmoney = enemy.scorePoints = draw(find(ordinaryMoney, wave_)->range);
    double speed = enemy.speed, wave = wave_;
    // Speed counts twice, so slow enemies are much tougher. Wave 10, speed 50 and 490 rings give
    // (500 + 500) * 50 * 0.001 * 10 * 0.1 = 50, and 51 with the last 1.
    enemy.hitpoints = int(std::lround((speed * wave + (wave + money_)) * speed * 0.001 * wave * 0.1)) + 1;

    // Scaled by speed so that the distance on the path does not depend on it: a draw of 10 is 20
    // units between neighbours at any speed.
    int gap = enemy.speed * draw({7, 30});
    Wave result = column(enemy, count, gap);
    // Kinds 1 to 3 keep their colour, since it tells the player which weapon does them no harm.
    if (colorRun && kind > 3)
      for (int i = 0; i < count; ++i) result.enemies[i].colorID = offset + i + 1;
    result.waveSpawnTime = timeToNext(count * gap);
    return result;
  }

  Wave handmadeWave() const {
    Wave wave = returnlevel(wave_, random_);
    int spawnSum = 0;
    for (const WaveEnemy& enemy : wave.enemies) spawnSum += enemy.spawntime;
    wave.waveSpawnTime = timeToNext(spawnSum);
    return wave;
  }

  Wave bossWave(int kind) const {
    WaveEnemy boss;
    boss.enemynumber = kind;
    boss.colorID = draw({1, 48});
    boss.rotationON = 1;
    boss.speed = draw({220, 410});
    boss.deathmoney = boss.scorePoints = draw(find(bossMoney, wave_)->range);
    boss.HP = boss.BarSpeed = 0;
    double speed = boss.speed;
    boss.hitpoints =
        int(std::lround(speed * 10 * money_ * 0.0001 * (wave_ / 20.0) + wave_ * 2)) + boss.speed * 2;
    int gap = boss.speed * draw({20, 40}) * 2;
    if (wave_ == 1 && opensWithBoss_) {
      boss.hitpoints = draw({250, 650});
      boss.speed = draw({320, 420});
    }
    int count = draw({1, 3});
    Wave result = column(boss, count, gap);
    result.waveSpawnTime = count * gap + draw({2000 + 20 * wave_, 4000 + 50 * wave_});
    return result;
  }

  Wave column(const WaveEnemy& enemy, int count, int gap) const {
    Wave wave;
    wave.enemies.assign(count, enemy);
    for (WaveEnemy& one : wave.enemies) one.spawntime = gap;
    wave.enemies[0].spawntime = draw({220, 500});
    return wave;
  }

  // `spawnSum` is how long the wave takes to come out; the next one may begin before that.
  int timeToNext(int spawnSum) const {
    int change = draw({1, 7});
    if (change == 1) return 15000;
    if (change == 2) return 20000;
    // Past wave 39 there is no band, and the pause comes from the two draws below. Their extremes,
    // 8000 - 7900, still leave 100 ms after the column.
    if (const Band* band = find(breathers, wave_)) return spawnSum + draw(band->range);
    return spawnSum + draw({8000, 40000}) - draw({6000, 7900});
  }

  const GeneratorRules& rules_;
  const Random& random_;
  double money_;  // what the player can have been paid before this wave: its enemies are as tough
  std::set<int> bossWaves_;
  bool opensWithBoss_;
  int wave_ = 0;
};

}  // namespace

Waves createnewrandomwave(const GeneratorRules& rules, const Random& random) {
  return Generator(rules, random).generate();
}

}  // namespace campaign
