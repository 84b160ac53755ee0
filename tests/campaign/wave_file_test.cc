/*
 * Feeds small pieces of JSON to the wave readers and checks what they accept, mend or refuse.
 * sound() gives a wave without faults, and most tests change single entries of it, so that a
 * failure points to the change. readCreatorWaves takes text that holds a list of levels, readWaves
 * a parsed list of waves and the place that its error messages begin with.
 */
#include "campaign/wave_file.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

namespace campaign {
namespace {

using Json = nlohmann::json;

// The lists are columns: the same index in each belongs to one enemy. The third enemy, of kind 17,
// is a boss.
Json sound() {
  return {{"enemies", {4, 4, 17}},    {"speed", {80, 90, 300}},   {"spawntime", {500, 1000, 2000}},
          {"hitpoints", {6, 8, 900}}, {"deathmoney", {2, 3, 60}}, {"scorePoints", {10, 10, 60}},
          {"colorID", {14, 15, 2}},   {"rotationON", {1, 1, 0}},  {"HP", {2, 2, 5}},
          {"BarSpeed", {7, 7, 7}},    {"resistance", {0, 2, 0}},  {"resstrength", {0, 1, 0}},
          {"spawnpoint", {2, 2, 3}},  {"waveSpawnTime", 12000}};
}

// An empty result means that the level was accepted. Any other type of exception passes through
// and fails the test.
std::string complaint(const Json& level) {
  try {
    readWaves(level, "waves.json, level 2");
  } catch (const std::runtime_error& error) {
    return error.what();
  }
  return "";
}

TEST(WaveFile, ReadsEveryEnemyOfAWave) {
  Waves waves = readCreatorWaves(Json::array({Json::array({sound(), sound()})}).dump());
  ASSERT_EQ(waves.size(), 2u);
  EXPECT_EQ(waves[1].waveSpawnTime, 12000);
  EXPECT_EQ(countEnemies(waves), 6);
  // The second entry of each list in the order of WaveEnemy's fields; resstrength has no field
  // there.
  WaveEnemy second{4, 90, 1000, 8, 3, 10, 15, 1, 2, 7, 2, 2};
  EXPECT_EQ(waves[0].enemies[1], second);
  EXPECT_TRUE(waves[0].enemies[2].isBoss());
}

TEST(WaveFile, OneNumberStandsForAllEnemies) {
  Json wave = sound();
  wave["speed"] = 75;
  // Digits in quotes are accepted for this value, though not inside a list such as hitpoints.
  wave["waveSpawnTime"] = "12000";
  wave.erase("resistance");
  wave.erase("spawnpoint");
  Waves waves = readWaves(Json::array({wave}), "");
  EXPECT_EQ(waves[0].waveSpawnTime, 12000);
  for (const WaveEnemy& enemy : waves[0].enemies) {
    EXPECT_EQ(enemy.speed, 75);
    EXPECT_EQ(enemy.resistance, 0);
    EXPECT_EQ(enemy.spawnpoint, 1);
  }
}

TEST(WaveFile, NamesThePlaceOfWhatCannotBePlayed) {
  const struct {
    const char* name;
    Json value;
    const char* complaint;
  } cases[] = {
      {"enemies", Json::array(), "has 0 enemies"},
      {"enemies", std::vector<int>(1001, 1), "has 1001 enemies"},
      {"enemies", {1, 2, 0}, "has 0 in \"enemies\""},
      {"enemies", 4, "needs the list \"enemies\""},
      {"speed", {80, 90}, "2 entries in \"speed\""},
      {"speed", {80, 0, 80}, "has 0 in \"speed\""},
      {"hitpoints", {6, "8", 9}, "has \"8\" in \"hitpoints\""},
      {"hitpoints", {6, 1e300, 9}, "absurd value in \"hitpoints\""},
      {"deathmoney", nullptr, "has null in \"deathmoney\""},
      {"spawntime", {1, -1, 1}, "has -1 in \"spawntime\""},
      {"colorID", "any", "has \"any\" in \"colorID\""},
      {"waveSpawnTime", 0, "has 0 in \"waveSpawnTime\""},
      {"waveSpawnTime", {12000}, "\"waveSpawnTime\""},
  };
  for (const auto& fault : cases) {
    Json broken = sound();
    broken[fault.name] = fault.value;
    // The sound wave in front shows that the message counts the waves, from 1, and names the
    // faulty one.
    std::string found = complaint(Json::array({sound(), broken}));
    EXPECT_TRUE(found.starts_with("waves.json, level 2, wave 2 ")) << found;
    EXPECT_NE(found.find(fault.complaint), std::string::npos) << found;
  }
  // colorID, resistance and spawnpoint are not among these, since a wave may lack them and gets
  // defaults.
  for (const char* name : {"enemies", "speed", "spawntime", "hitpoints", "deathmoney", "scorePoints",
                           "rotationON", "HP", "BarSpeed", "waveSpawnTime"}) {
    Json broken = sound();
    broken.erase(name);
    EXPECT_NE(complaint(Json::array({broken})).find(name), std::string::npos) << name;
  }
}

TEST(WaveFile, TakesMoreThanTheGamesOwnWavesHave) {
  Json wave = {{"enemies", std::vector<int>(200, 1)}};
  for (const char* list : {"speed", "spawntime", "hitpoints", "deathmoney", "scorePoints", "rotationON", "HP",
                           "BarSpeed", "waveSpawnTime"})
    wave[list] = 1;
  wave["enemies"][7] = 99;
  auto enemies = readCreatorWaves(Json{{wave}}.dump())[0].enemies;
  ASSERT_EQ(enemies.size(), 200u);
  EXPECT_TRUE(enemies[7].isBoss());
  // The wave has no colorID, so the default is expected.
  EXPECT_EQ(enemies[7].colorID, 8);
}

TEST(WaveFile, RefusesWhatIsNoListOfWaves) {
  for (const char* text : {"", "{", "{}", "[]", "[[]]", "[5]", "[[5]]", "[{\"enemies\": [1]}]"})
    EXPECT_THROW(readCreatorWaves(text), std::runtime_error) << text;
  // Each wave is sound by itself, but 5000 of them, with 15000 enemies, are too many together.
  EXPECT_THROW(readCreatorWaves(Json::array({std::vector<Json>(5000, sound())}).dump()), std::runtime_error);
}

TEST(WaveFile, MendsOddLooks) {
  // Values like these are corrected instead of refused. HP moves to the nearer end of 0 to 25, so
  // 26 becomes 25, while a spawnpoint outside 1 to 4 falls back to 1, so 5 becomes 1 and not 4.
  Json wave = sound();
  wave["colorID"] = {0, -3, 200};
  wave["spawnpoint"] = {0, 5, 4};
  wave["HP"] = {-1, 26, 25};
  wave["resistance"] = {99, -1, 3};
  auto enemies = readWaves(Json::array({wave}), "")[0].enemies;
  EXPECT_EQ(enemies[0].colorID, 8);
  EXPECT_EQ(enemies[1].colorID, 8);
  EXPECT_EQ(enemies[2].colorID, 200);  // the palette has an answer for these
  EXPECT_EQ(enemies[0].spawnpoint, 1);
  EXPECT_EQ(enemies[1].spawnpoint, 1);
  EXPECT_EQ(enemies[2].spawnpoint, 4);
  EXPECT_EQ(enemies[0].resistance, 0) << "there is no such weapon";
  EXPECT_EQ(enemies[1].resistance, 0);
  EXPECT_EQ(enemies[2].resistance, 3);
  EXPECT_EQ(enemies[0].HP, 0);
  EXPECT_EQ(enemies[1].HP, 25);
}

}  // namespace
}  // namespace campaign
