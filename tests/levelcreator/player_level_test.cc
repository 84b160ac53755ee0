// Levels of players: what a file may bring, what the battle gets, and that nothing built is lost.
#include "levelcreator/player_level.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

namespace levelcreator {
namespace {

using Json = nlohmann::json;

// The marks are spread out for the tests below: wave 2 plays 4 rows, its third row is an immune
// kind on sheet 8, and wave 3 begins with a boss. applyKind() must follow these settings because
// resistance and color come from the kind, and the rotation is worked out last.
PlayerLevel someLevel() {
  PlayerLevel level{.ringsatstart = 300,
                    .usedenemysheet = 8,
                    .maxwaves = 3,
                    .allowedweapons = 6,
                    .allowedreactorhits = 12,
                    .theusedexistingpathnumber = 95};
  addMissingWaves(level);
  level.waves[1].enemycount = 4;
  level.waves[1].rows[2] = {.enemies = 2, .hitpoints = 77, .spawnpoint = 3};
  level.waves[2].rows[0].bossnumber = 24;
  for (PlayerLevelWave& wave : level.waves) {
    for (EnemyRow& row : wave.rows) applyKind(level.usedenemysheet, row);
  }
  updaterotationinfos(level);
  return level;
}

// Other games of the same kind read these files.
TEST(PlayerLevelFile, HasAllMembersAndComesBackAsItWas) {
  const PlayerLevel level = someLevel();
  const Json file = writeLevel(level);
  ASSERT_EQ(file.size(), 3u);
  // Each wave is an object of lists with 13 entries, one per row, besides a few single values.
  // What belongs to the whole level, such as the path number, is repeated in each row, so entry 12
  // also says 95.
  for (const Json& wave : file) {
    EXPECT_EQ(wave.size(), 24u);
    EXPECT_TRUE(wave["waveSpawnTime"].is_number() && wave["enemycount"].is_number());
    EXPECT_EQ(wave["rowactive"], true);
    for (const auto& [name, list] : wave.items()) {
      EXPECT_TRUE(!list.is_array() || list.size() == 13) << name;
    }
  }
  EXPECT_EQ(file[2]["boss"][0], true);
  EXPECT_EQ(file[2]["boss"][1], false);
  EXPECT_EQ(file[1]["theusedexistingpathnumber"][12], 95);
  // The way back goes through text and compares the whole level, derived members included.
  EXPECT_EQ(readLevelText(file.dump()), level);
}

TEST(PlayerLevelFile, IsRefusedWhenItIsNoLevel) {
  const Json good = writeLevel(someLevel());
  // Each copy has just one mistake: a word among the numbers, an object where a list belongs, a
  // number where a wave belongs. One of these is enough to refuse the file.
  Json textInNumbers = good, noList = good, noWave = good;
  textInNumbers[1]["speed"][4] = "fast";
  noList[0]["hitpoints"] = {{"all", 5}};
  noWave.push_back(7);
  const std::string text = good.dump();
  // The last texts are about size and not about form: 10000 good waves, 100,000 nested brackets,
  // and a good level followed by 5 million spaces, which JSON itself would allow. Each must come
  // back empty and not as an exception.
  const std::string files[] = {"",
                               "null",
                               "true",
                               "[]",
                               "{}",
                               "[{}]",
                               R"([{"url": "http://a"}])",
                               "<html>not found</html>",
                               text.substr(0, text.size() / 2),
                               textInNumbers.dump(),
                               noList.dump(),
                               noWave.dump(),
                               Json(10000, good[0]).dump(),
                               std::string(100'000, '['),
                               text + std::string(5'000'000, ' ')};
  for (const std::string& file : files) EXPECT_FALSE(readLevelText(file)) << file.substr(0, 60);
}

TEST(PlayerLevelFile, IsFilledUpAndKeepsWhatTheEditorCanMend) {
  // Lists that are too short and numbers out of range do not refuse a file. What would point to
  // nothing is moved into range at once: sheet 12 becomes 11, kind 99 becomes 15, path 0 becomes
  // 1. Values the editor can show, such as 99999 rings or speed 5000, stay as they came.
  const auto level =
      readLevelText(R"([{"enemies": [3, 99, -4], "bossnumber": [0, 18, 16], "speed": [0, 5000, 1e300],
      "hitpoints": null, "colorID": [500], "resistance": [99], "spawnpoint": [9], "enemycount": 40, "waveSpawnTime": -5,
      "usedenemysheet": [12], "theusedexistingpathnumber": [0], "ringsatstart": [99999], "maxwaves": [900000]}])");
  ASSERT_TRUE(level);
  EXPECT_EQ(level->usedenemysheet, 11);
  EXPECT_EQ(level->theusedexistingpathnumber, 1);
  EXPECT_EQ(level->ringsatstart, 99999);
  // The file asks for 900000 waves but brings one, and the number never promises more than there
  // are.
  EXPECT_EQ(level->maxwaves, 1);
  const PlayerLevelWave& wave = level->waves.at(0);
  EXPECT_EQ(wave.enemycount, 13);
  EXPECT_EQ(wave.waveSpawnTime, -5);
  const auto& rows = wave.rows;
  EXPECT_EQ(rows[0].enemies, 3);
  EXPECT_EQ(rows[1].enemies, 15);
  EXPECT_EQ(rows[2].enemies, 1);
  EXPECT_EQ(rows[3].enemies, 4) << "on this sheet kinds 1 to 3 are immune";
  EXPECT_EQ(rows[1].bossnumber, 18);
  EXPECT_EQ(rows[2].bossnumber, 0) << "there is no such boss";
  EXPECT_EQ(rows[0].speed, 1);
  EXPECT_EQ(rows[1].speed, 5000);
  EXPECT_EQ(rows[0].hitpoints, 5);
  EXPECT_EQ(rows[0].colorID, 500);

  // The battle is stricter than the file: a spawn time of -5 becomes 1, and the speed of 1e300 is
  // held to an hour in milliseconds at most.
  const campaign::Wave played = returnWave(*level).at(0);
  EXPECT_EQ(played.waveSpawnTime, 1);
  EXPECT_EQ(played.enemies[0].resistance, 0) << "there is no such weapon";
  EXPECT_LE(played.enemies[2].speed, 3'600'000);
}

// The number of waves stands in every row, and not everybody who writes it writes it everywhere.
TEST(PlayerLevelFile, HasAsManyWavesAsItsHighestNumberSays) {
  Json file = writeLevel(someLevel());
  struct Case {
    Json first, second;
    int count;
  };
  // The highest number in any row counts, but no more than the three waves present. With 2
  // everywhere and a single 3 the level has 3 waves; 9 is cut to 3; 0 or null means all of them.
  for (const Case& one : {Case{2, 2, 2}, {2, 3, 3}, {3, 2, 3}, {9, 2, 3}, {0, 0, 3}, {nullptr, nullptr, 3}}) {
    for (Json& wave : file) wave["maxwaves"] = Json(13, one.first);
    // A single row of the second wave differs, so a reader that looked only at the first row or
    // the first wave would fail.
    file[1]["maxwaves"][4] = one.second;
    const auto level = readLevel(file);
    ASSERT_TRUE(level);
    EXPECT_EQ(level->maxwaves, one.count) << one.first << " " << one.second;
    EXPECT_EQ(returnWave(*level).size(), one.count);
    // A lower number hides waves and does not delete them: with maxwaves at 2 the third is still
    // in the level.
    EXPECT_EQ(level->waves.size(), 3u);
  }
}

TEST(PlayerLevel, PlaysTheRowsThatCount) {
  const PlayerLevel level = someLevel();
  const campaign::Waves waves = returnWave(level);
  ASSERT_EQ(waves.size(), 3u);
  // Waves 1 and 3 play all 13 rows and wave 2 only 4, which makes 30.
  EXPECT_EQ(countEnemies(waves), 13 + 4 + 13);
  // These are the third row of wave 2 and the first row of wave 3, as someLevel() set them. For a
  // boss, enemynumber holds the bossnumber.
  const campaign::WaveEnemy immune = waves[1].enemies[2], boss = waves[2].enemies[0];
  EXPECT_EQ(immune.resistance, 2);
  EXPECT_EQ(immune.colorID, 3);
  EXPECT_EQ(immune.spawnpoint, 3);
  EXPECT_EQ(immune.rotationON, 0) << "this kind spins";
  EXPECT_EQ(boss.enemynumber, 24);
  EXPECT_EQ(boss.colorID, 19);
  EXPECT_EQ(boss.resistance, 0);
  EXPECT_EQ(waves[0].enemies[0].rotationON, 1);

  // The second argument picks one wave and counts from 1, so 2 gives waves[1]. A number behind the
  // last wave gives an empty list and no error.
  EXPECT_EQ(returnWave(level, 2), campaign::Waves{waves[1]});
  EXPECT_TRUE(returnWave(level, 4).empty());
}

}  // namespace
}  // namespace levelcreator
