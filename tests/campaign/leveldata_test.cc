/*
 * Loads the real campaign data and checks it from two sides: rules that each level must keep, such
 * as using all paths of its map, and a written record, fixed_levels.txt, that the listed waves and
 * setups must match word for word. The fixture loads the data once and its tests share it, so they
 * must only read it; forEachLevel walks through both systems. The last tests load the data again
 * through a reader that spoils one file, to see whether the loader refuses it or leaves it out.
 */
#include "campaign/leveldata.h"

#include <gtest/gtest.h>

#include <fstream>
#include <nlohmann/json.hpp>
#include <random>
#include <set>
#include <sstream>

#include "tests/folders.h"

namespace campaign {
namespace {

// Names under infofiles/ are looked up at the root of the source folder, others such as
// maps/paths.json under assets/. A file that cannot be opened gives an empty optional, not an
// empty text.
std::optional<std::string> readFile(const std::string& name) {
  std::ifstream file(folders::source() + (name.starts_with("infofiles/") ? "/" : "/assets/") + name);
  if (!file) return {};
  std::stringstream text;
  text << file.rdbuf();
  return text.str();
}

int draw(int lowest, int highest) {
  // The engine outlives the call, so each draw continues one sequence and its result depends on
  // how many came before.
  static std::mt19937 engine(3);
  return std::uniform_int_distribution(lowest, highest)(engine);
}

class CampaignData : public testing::Test {
 protected:
  static void SetUpTestSuite() { data = new LevelData(readFile, draw); }
  static void TearDownTestSuite() { delete data; }
  static LevelData* data;

  template <typename Check>
  static void forEachLevel(Check check) {
    for (auto [system, worlds] : {std::pair(1, 10), std::pair(2, 3)})
      for (int world = 1; world <= worlds; ++world)
        for (int level = 1; level <= levelsInWorld; ++level) {
          SCOPED_TRACE("system " + std::to_string(system) + " world " + std::to_string(world) + " level " +
                       std::to_string(level));
          const Waves* waves = data->waves({1, system, world, level});
          // ASSERT leaves only this function: a missing level ends the walk, but the calling test
          // goes on after it. It also keeps the dereferences below from meeting null.
          ASSERT_TRUE(waves);
          ASSERT_TRUE(data->setup({1, system, world, level}));
          check(system, world, level, *waves, *data->setup({1, system, world, level}));
        }
  }
};

LevelData* CampaignData::data = nullptr;

TEST_F(CampaignData, WavesUseAllPathsOfTheirMap) {
  auto paths = nlohmann::json::parse(*readFile("maps/paths.json"));
  forEachLevel([&](int system, int world, int level, const Waves& waves, const LevelSetup&) {
    // Without a matching row this stays 0 and the comparison with the used paths fails. With 3 the
    // waves must use exactly 1, 2 and 3, so neither an idle path nor one beyond the count passes.
    int count = 0;
    for (const auto& row : paths)
      if (row["system"] == system && row["world"] == world) count = row["paths"][level - 1];
    std::set<int> used, all;
    for (const Wave& wave : waves)
      for (const WaveEnemy& enemy : wave.enemies) used.insert(enemy.spawnpoint);
    for (int path = 1; path <= count; ++path) all.insert(path);
    EXPECT_EQ(used, all) << system << ", " << world << ", " << level;
  });
}

TEST_F(CampaignData, WithoutWeaponsEveryLevelIsLost) {
  const int easyBonus = 2;
  forEachLevel([&](int, int, int, const Waves& waves, const LevelSetup& setup) {
    bool boss = false;
    for (const Wave& wave : waves)
      for (const WaveEnemy& enemy : wave.enemies) boss = boss || enemy.isBoss();
    // At a reactorhealth of 20, a level without a boss needs at least 22 enemies.
    EXPECT_TRUE(boss || countEnemies(waves) >= setup.reactorhealth + easyBonus);
  });
}

TEST_F(CampaignData, SomethingCanBeBoughtAtOnce) {
  forEachLevel([&](int, int, int, const Waves&, const LevelSetup& setup) {
    EXPECT_GE(setup.startmoney, data->weaponInfo.weapon(1).costs);
  });
}

TEST_F(CampaignData, LevelsAreFoundByTheirNumbers) {
  EXPECT_EQ(data->setup({1, 1, 5, 5})->startmoney, 410);
  EXPECT_EQ(data->setup({1, 1, 9, 1})->weaponsallowed, 3);
  EXPECT_EQ(data->setup({1, 1, 9, 4})->reactorhealth, 14);
  EXPECT_EQ(data->setup({1, 2, 2, 6})->startmoney, 55);
  EXPECT_EQ(data->setup({1, 2, 3, 7})->reactorhealth, 20);

  EXPECT_EQ(countEnemies(*data->waves({1, 1, 1, 1})), 16);
  EXPECT_EQ(countEnemies(*data->waves({1, 1, 1, 2})), 19);
  EXPECT_EQ(data->waves({1, 1, 2, 1})->back().enemies.back().hitpoints, 180);
  const struct {
    int level;
    size_t waves;
    int enemies;
  } keplers3[] = {{1, 13, 75}, {2, 8, 46}, {3, 13, 70}, {4, 12, 75}, {9, 16, 68}};
  for (auto [level, waves, enemies] : keplers3) {
    EXPECT_EQ(data->waves({1, 2, 3, level})->size(), waves) << level;
    EXPECT_EQ(countEnemies(*data->waves({1, 2, 3, level})), enemies) << level;
  }
  const WaveEnemy& boss = (*data->waves({1, 2, 3, 3}))[2].enemies[0];
  EXPECT_EQ(boss.enemynumber, 23);
  EXPECT_EQ(boss.hitpoints, 14050);

  // The last wave of the siege comes in colours that are drawn when the game starts.
  std::set<int> colors;
  // A set is sorted, so begin and rbegin below give the lowest and the highest colour.
  for (const WaveEnemy& enemy : data->waves({1, 1, 10, 4})->back().enemies) colors.insert(enemy.colorID);
  EXPECT_GT(colors.size(), 3u);
  EXPECT_GE(*colors.begin(), 14);
  EXPECT_LE(*colors.rbegin(), 80);

  // Numbers just past the end, such as world 11 or level 10, must give null like the far-off ones,
  // not the data of a neighbour.
  for (auto [galaxy, system, world, level] : std::vector<std::array<int, 4>>{
           {1, 1, 11, 1}, {1, 2, 4, 1}, {1, 2, 3, 10}, {99, 99, 99, 99}, {999, 999, 999, 999}}) {
    EXPECT_FALSE(data->waves({galaxy, system, world, level}));
    EXPECT_FALSE(data->setup({galaxy, system, world, level}));
  }
}

// "speed 80x5 85x2, ": one property of all enemies of a wave. What is alike for all is said once, what is
// usual not at all.
std::string propertyText(const char* name, const Wave& wave, int WaveEnemy::*value) {
  const size_t count = wave.enemies.size();
  std::string text = name;
  // Each turn takes one run of equal neighbours, which keeps the order of the enemies: 80 80 85 80
  // becomes "80x2 85 80". A run that covers the whole wave is written without its count, or
  // dropped altogether if it equals the default of WaveEnemy.
  for (size_t first = 0, next = 0; first < count; first = next) {
    int number = wave.enemies[first].*value;
    while (next < count && wave.enemies[next].*value == number) ++next;
    size_t alike = next - first;
    if (alike == count && number == WaveEnemy{}.*value) return "";
    text += " " + std::to_string(number) + (alike > 1 && alike < count ? "x" + std::to_string(alike) : "");
  }
  return text + ", ";
}

struct Property {
  const char* name;
  int WaveEnemy::*value;
};
// Names and order are part of the lines in fixed_levels.txt, so changing either means changing the
// record too. A field that is not in this table is not compared.
constexpr Property properties[] = {
    {"kind", &WaveEnemy::enemynumber},
    {"speed", &WaveEnemy::speed},
    {"gap", &WaveEnemy::spawntime},
    {"hp", &WaveEnemy::hitpoints},
    {"rings", &WaveEnemy::deathmoney},
    {"score", &WaveEnemy::scorePoints},
    {"color", &WaveEnemy::colorID},
    {"turns", &WaveEnemy::rotationON},
    {"bar", &WaveEnemy::HP},
    {"speedbar", &WaveEnemy::BarSpeed},
    {"resists", &WaveEnemy::resistance},
    {"path", &WaveEnemy::spawnpoint},
};

std::string waveText(const Wave& wave) {
  std::string text = std::to_string(wave.enemies.size()) + " enemies, ";
  for (auto [name, value] : properties) text += propertyText(name, wave, value);
  return text + "next " + std::to_string(wave.waveSpawnTime);
}

// Rings, reactor hits and slots of a world's nine levels.
std::string setupsText(const LevelData& levels, int system, int world) {
  std::string text;
  for (int level = 1; level <= levelsInWorld; ++level) {
    const LevelSetup& setup = *levels.setup({1, system, world, level});
    text += (level > 1 ? " " : "") + std::to_string(setup.startmoney) + "/" +
            std::to_string(setup.reactorhealth) + "/" + std::to_string(setup.weaponsallowed);
  }
  return text;
}

TEST_F(CampaignData, FixedWavesAndSetupsStayAsTheyAre) {
  const int anyColor = 999;
  // Every draw of the loader gives 999, so drawn colours appear in the text as a fixed number
  // instead of changing with the engine.
  LevelData levels(readFile, [](int, int) { return anyColor; });
  std::ifstream file(folders::source() + "/tests/campaign/fixed_levels.txt");
  int waveCount = 0, setupCount = 0;
  for (std::string line; std::getline(file, line);) {
    if (line.starts_with("#")) continue;
    std::istringstream place(line);
    std::string name;
    int world = 0, level = 0, wave = 0;  // a line without level holds setups
    // Reading stops at the colon. "Sol 1 2 5: ..." fills all three numbers, while "Sol 3: ..."
    // leaves level and wave at 0, so that waves() finds nothing and the line is checked as setups.
    // For "Random" the first number is the file, not a world.
    place >> name >> world >> level >> wave;
    int system = name == "Kepler" ? 2 : 1;
    const Waves* waves =
        name == "Random" ? &levels.randomWaves(world, level) : levels.waves({1, system, world, level});
    std::string found = waves ? waveText(waves->at(wave - 1)) : setupsText(levels, system, world);
    EXPECT_EQ(line.substr(0, line.find(':')) + ": " + found, line);
    ++(waves ? waveCount : setupCount);
  }
  // One line for each of the 10 + 3 worlds. The counts also catch a record that cannot be opened,
  // since the loop would then not run at all.
  EXPECT_EQ(setupCount, 13);
  EXPECT_GT(waveCount, 200);
}

// Whoever has learned that red creeps resist lasers relies on it. Only some fixed waves know better.
TEST_F(CampaignData, OnlyImmuneCreepsWearTheirColours) {
  std::set<std::string> fixed;
  std::ifstream file(folders::source() + "/tests/campaign/fixed_levels.txt");
  // Keeps the part before the colon, such as "Sol 1 2 5", which is the form check() builds for its
  // names. Comment and setup lines get in too, but match no wave.
  for (std::string line; std::getline(file, line);) fixed.insert(line.substr(0, line.find(':')));
  const auto check = [&](const std::string& level, const Waves& waves) {
    for (size_t i = 0; i < waves.size(); ++i) {
      const std::string name = level + " " + std::to_string(i + 1);
      if (fixed.contains(name)) continue;
      // The comparison below works both ways: an enemy in the colour of weapon 2 must resist that
      // weapon, and one that resists it must wear the colour.
      for (const WaveEnemy& enemy : waves[i].enemies) {
        for (const int weapon : {1, 2, 3})
          ASSERT_EQ(enemy.colorID == immuneColors[weapon], enemy.resistance == weapon) << name;
      }
    }
  };
  forEachLevel([&](int system, int world, int level, const Waves& waves, const LevelSetup&) {
    check((system == 2 ? "Kepler " : "Sol ") + std::to_string(world) + " " + std::to_string(level), waves);
  });
  for (int file = 1; file <= randomWaveFiles; ++file)
    for (int level = 1; level <= levelsInWorld; ++level)
      check("Random " + std::to_string(file) + " " + std::to_string(level), data->randomWaves(file, level));
}

TEST_F(CampaignData, RandomLevelsHaveWavesInAllThreeFiles) {
  for (int file = 1; file <= randomWaveFiles; ++file)
    for (int level = 1; level <= levelsInWorld; ++level) EXPECT_GE(data->randomWaves(file, level).size(), 5u);
  EXPECT_EQ(data->randomWaves(1, 1)[4].enemies[0].speed, 20);
  EXPECT_EQ(data->randomWaves(2, 1)[2].enemies.size(), 14u);
}

TEST_F(CampaignData, WeaponsGetBetterWithEachLevel) {
  const WeaponCatalogue& weapons = data->weaponInfo;
  const auto plasma = nlohmann::json::parse(*readFile("infofiles/weapons.json"))["weapon1"];
  EXPECT_EQ(weapons.weapon(1).costs, plasma["costs"]);
  // Level 8 is index 7 in damage, which starts with level 1, but index 6 in nanitesCosts: that
  // list and upgradeCosts start with level 2.
  EXPECT_EQ(weapons.weapon(1).level(8).damage, plasma["damage"][7]);
  EXPECT_EQ(weapons.weapon(1).level(4).upgradeCosts, plasma["upgradeCosts"][2]);
  EXPECT_EQ(weapons.weapon(1).level(8).nanitesCosts, plasma["nanitesCosts"][6]);
  EXPECT_GT(weapons.weapon(3).hitradius, 0);
  for (int type = 1; type <= weaponTypes; ++type)
    for (int number = 2; number <= weaponLevels; ++number) {
      const WeaponLevel &before = weapons.weapon(type).level(number - 1),
                        &now = weapons.weapon(type).level(number);
      bool slows = type == 4;
      // Compares damage divided by shootFrequency: going from 10 / 100 to 12 / 80 is a gain of
      // 1.5. The cast comes first so that no step is an integer division.
      double gain = slows ? now.slowDownFactor / before.slowDownFactor
                          : double(now.damage) / now.shootFrequency / before.damage * before.shootFrequency;
      EXPECT_GT(gain, 1.05) << type << " " << number;
      EXPECT_GT(now.visibilityRange, before.visibilityRange) << type << " " << number;
    }
}

TEST(BrokenCampaignData, IsNamedWhenTheGameLoadsIt) {
  // Each fault replaces the first match of from. The null for costs keeps the old number under
  // "was", so the file still parses and only the value is wrong. Taking away "[" breaks the
  // syntax, and "[[]," puts an empty level in front, which makes ten.
  const struct {
    std::string name, from, to, complaint;
  } cases[] = {
      {"infofiles/weapons.json", "\"costs\": ", "\"costs\": null, \"was\": ", "weapon1: \"costs\""},
      {"infofiles/Galaxy_1/System_1/WorldInfo_G1_S1_World4.json", "59", "-1", "level 4"},
      {"infofiles/Galaxy_1/System_1/WaveInfo_G1_S1_World2.json", "\"speed\": 90", "\"speed\": [90]",
       "level 1, wave 1"},
      {"infofiles/Galaxy_1/System_2/World3/WaveInfo_G1_S2_World3_Level9.json", "[", "", "is broken"},
      {"infofiles/randomwaves2.json", "[", "[[],", "needs a list of 9 levels"},
  };
  for (const auto& fault : cases) {
    auto load = [&](const std::string& name) {
      auto text = readFile(name);
      // If from no longer occurs in the file, find gives npos and replace throws out_of_range.
      // That is no runtime_error, so the test fails instead of passing without a fault.
      if (name == fault.name) text->replace(text->find(fault.from), fault.from.size(), fault.to);
      return text;
    };
    try {
      LevelData data(load, draw);
      ADD_FAILURE() << fault.name << " was taken";
    } catch (const std::runtime_error& error) {
      std::string found = error.what();
      EXPECT_TRUE(found.starts_with(fault.name)) << found;
      EXPECT_NE(found.find(fault.complaint), std::string::npos) << found;
    }
  }
}

// The ninth world can be played on generated waves, so the game starts without its files; they must be sound
// all the same.
TEST(BrokenCampaignData, OfTheNinthWorldIsLeftOut) {
  const std::string broken = "autolevels/G1_S1_W9_L4.json";
  LevelData data([&](const std::string& name) { return name == broken ? std::string("[") : readFile(name); },
                 draw);
  // Only the level with the broken file is left out; its neighbour must still be there.
  EXPECT_FALSE(data.waves({1, 1, 9, 4}));
  EXPECT_TRUE(data.waves({1, 1, 9, 5}));
}

}  // namespace
}  // namespace campaign
