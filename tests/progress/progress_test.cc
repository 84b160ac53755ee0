/*
 * Checks what the player's progress becomes when it is written as JSON and read back. Record holds
 * the balance, the position, the worlds and the purchases already credited; WonTable holds the
 * difficulties at which each level was won. Most tests go from an object to toJson(), look at the
 * stored form, and return through fromJson(), because a restart takes the same way. Others begin
 * with odd or incomplete JSON, from which reading has to make a usable object without an
 * exception.
 */
#include "progress/progress.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "progress/won.h"

namespace progress {
namespace {

using Json = nlohmann::json;

TEST(Record, HoldsWhatAFirstStartNeeds) {
  const Json record = Record::firstStart().toJson();
  const Json& values = record["values"];
  // The balance is stored as hexadecimal text: "64" is 6 * 16 + 4 = 100.
  EXPECT_EQ(values["actualnanites"], "64");
  for (const char* name : {"actualGalaxy", "actualSystem", "actualWorld", "actualLevel", "startedGame"}) {
    EXPECT_EQ(values[name], 1) << name;
  }
  const Json world = {{"unlocked", true},
                      {"Levels", std::vector<bool>(9, true)},
                      {"mastered", std::vector<bool>(9, false)},
                      {"currentSelectedLevel", 1},
                      {"levelhighscore", std::vector<int>(9, 0)}};
  EXPECT_EQ(record["theuniverse"]["galaxy1"]["system1"]["world5"], world);
  EXPECT_EQ(record["theuniverse"]["galaxy1"]["system2"]["world4"], world);
  EXPECT_EQ(record["theuniverse"]["galaxy3"]["system5"]["world20"], world);
}

TEST(Record, StoresNanitesInHexadecimalAndNeverOwesAny) {
  // 255 is "ff", and 1700 is 6 * 256 + 10 * 16 + 4, "6a4". A debt of 5 is stored as "0" and read
  // back as 0.
  for (auto [balance, text] : {std::pair{0, "0"}, {100, "64"}, {255, "ff"}, {1700, "6a4"}, {-5, "0"}}) {
    Record record = Record::firstStart();
    record.setNanites(balance);
    const Json json = record.toJson();
    EXPECT_EQ(json["values"]["actualnanites"], text);
    EXPECT_EQ(Record::fromJson(json).nanites(), std::max(0, balance));
  }
}

// A file that was edited, cut or written by another version must not stop the game, nor lose what it holds.
TEST(Record, FillsWhatIsMissingOrOdd) {
  // The wrong type comes at each depth in turn: the whole document, its two groups, a system,
  // single values, the lists of a world.
  const char* odd[] = {
      "null",
      "[]",
      "7",
      "{}",
      R"({"values": 3, "theuniverse": []})",
      R"({"theuniverse": {"galaxy1": {"system1": 5}}})",
      R"({"values": {"actualWorld": "two", "actualLevel": null, "actualSystem": -3, "actualGalaxy": 1e300}})",
      R"({"theuniverse": {"galaxy1": {"system1": {"world1": {"mastered": "all", "Levels": {}, "levelhighscore": [null]}}}}})"};
  for (const char* text : odd) {
    Record record = Record::fromJson(Json::parse(text));
    EXPECT_EQ(record.position.world, 1) << text;
    EXPECT_EQ(record.position.level, 1) << text;
    EXPECT_EQ(record.position.system, 1) << text;
    // The lines below go through this result, so a world that is not there has to end the test
    // here.
    ASSERT_TRUE(record.world({1, 1, 1})) << text;
    EXPECT_EQ(record.world({1, 1, 1})->mastered, std::vector<bool>(9, false)) << text;
    EXPECT_EQ(record.world({1, 1, 1})->levelhighscore, std::vector<int>(9, 0)) << text;
    // No int can hold 1e300. Which galaxy it becomes is left open, as long as it is one of the
    // three.
    EXPECT_GE(record.position.galaxy, 1);
    EXPECT_LE(record.position.galaxy, 3);
  }

  // Keys that the game does not know have to survive reading and writing. In "mastered" the 1 is a
  // number, not a boolean, and becomes false; the six missing flags are filled with false.
  const Json partial = Json::parse(R"({"values": {"actualnanites": "ff", "oldCounter": 12, "ratedGame": true},
      "theuniverse": {"galaxy1": {"system1": {"world3": {"mastered": [true, 1, true]}}}}, "notes": "mine"})");
  const Json json = Record::fromJson(partial).toJson();
  EXPECT_EQ(json["values"]["actualnanites"], "ff");
  EXPECT_EQ(json["values"]["oldCounter"], 12);
  EXPECT_EQ(json["values"]["ratedGame"], true);
  EXPECT_EQ(json["notes"], "mine");
  EXPECT_EQ(json["theuniverse"]["galaxy1"]["system1"]["world3"]["mastered"],
            Json::parse("[true,false,true,false,false,false,false,false,false]"));
}

TEST(Record, UnlocksLevelsWhereTheCampaignHasWorlds) {
  struct Case {
    int level, galaxy, system, world;
    bool unlocks;
  };
  // The level stands first in these rows, but last in the identity given to unlockLevel(). The
  // limits show in pairs: in galaxy 1, system 3 takes world 12 and refuses 13.
  for (const Case& one : {Case{4, 1, 2, 3, true},
                          {10, 1, 1, 3, true},
                          {2, 1, 1, 20, true},
                          {2, 1, 3, 12, true},
                          {2, 1, 3, 13, false},
                          {2, 2, 1, 13, false},
                          {2, 99, 99, 99, false},
                          {0, 1, 1, 1, false}}) {
    Record record = Record::firstStart();
    const Json before = record.toJson();
    EXPECT_EQ(record.unlockLevel({one.galaxy, one.system, one.world, one.level}), one.unlocks);
    if (!one.unlocks) {
      // A refusal must leave no trace, not even an empty world made on the way.
      EXPECT_EQ(record.toJson(), before);
      continue;
    }
    const World& world = *record.world({one.galaxy, one.system, one.world});
    EXPECT_EQ(world.currentSelectedLevel, one.level);
    // Level 4 leaves the nine flags of a first start; level 10 makes the list grow to ten.
    EXPECT_EQ(world.levels.size(), std::max(9, one.level));
    // The tenth flag after a world's last level is stored and read again.
    EXPECT_EQ(Record::fromJson(record.toJson()).world({one.galaxy, one.system, one.world})->levels,
              world.levels);
  }
}

TEST(Record, CreditsAPurchaseOnceAlsoAfterARestart) {
  Record record = Record::firstStart();
  EXPECT_TRUE(record.creditPurchase("a", 400));
  EXPECT_FALSE(record.creditPurchase("a", 400));
  // The names of credited purchases travel in the JSON, so "a" is still refused after reading. The
  // balance is 100 + 400 + 100 = 600.
  record = Record::fromJson(record.toJson());
  EXPECT_FALSE(record.creditPurchase("a", 400));
  EXPECT_TRUE(record.creditPurchase("b", 100));
  EXPECT_EQ(record.nanites(), 600);
}

TEST(WonTable, KeepsEachDifficultyApart) {
  WonTable table = WonTable::fromJson({});
  table.mark({1, 1, 10, 9}, 3);
  table.mark({1, 1, 10, 9}, 1);
  table.mark({1, 1, 10, 10}, 1);  // there is none
  const Json json = table.toJson();
  // Each index is one less than the number in the identity: world 10 is at 9, level 9 at 8.
  // Difficulty 1 fills the first word and 3 the third; neither wipes out the other.
  EXPECT_EQ(json[0][0][9][8], Json::parse(R"(["EASY", "empty", "HARD"])"));
  EXPECT_EQ(WonTable::fromJson(json).at({1, 1, 10, 9}), (WonTable::Wins{true, false, true}));
  EXPECT_EQ(json.size(), 3u);
  EXPECT_EQ(json[2][4].size(), 20u);
}

TEST(WonTable, CountsOnlyWordsInTheirPlaces) {
  // One wrong word spoils the whole entry: in the second one "EASY" stands in its place, yet does
  // not count because "easy" follows. A list that is too short counts for nothing either.
  for (const char* entry :
       {R"(["NORMAL", "empty", "empty"])", R"(["EASY", "easy", "empty"])", R"(["EASY"])", "null"}) {
    Json json = WonTable().toJson();
    json[0][0][9][8] = Json::parse(entry);
    EXPECT_EQ(WonTable::fromJson(json).at({1, 1, 10, 9}), WonTable::Wins{}) << entry;
  }
}

}  // namespace
}  // namespace progress
