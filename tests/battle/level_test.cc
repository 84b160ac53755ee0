/*
 * Checks how an order for a level becomes a Level that can be played, and which Rules go with it.
 * The LevelSources fixture hands a LevelSource the game's own set-ups and waves, but a tiny map
 * put together from strings, downloads from a map in memory and random numbers from a seeded
 * generator. The Maps tests call readMap, layOut and keepAbove directly. The last two tests are
 * tables of cases for applyDifficulty and rulesFor, with the case named in each failure.
 */
#include "battle/level.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <random>

#include "battle/rules.h"
#include "tests/folders.h"

namespace battle {
namespace {

using engine::Folder;
using shell::LevelIdentity;
using shell::Mode;

// A file that cannot be opened gives no value, an empty one gives an empty string, so callers can
// tell the two apart.
std::optional<std::string> readFile(const std::string& path) {
  std::ifstream file(path);
  if (!file) return {};
  return std::string(std::istreambuf_iterator<char>(file), {});
}

// Here the id is written as a string and the places as numbers. Tests that need another form write
// the JSON themselves.
std::string point(int id, int x, int y) {
  return R"({"x":)" + std::to_string(x) + R"(,"y":)" + std::to_string(y) + R"(,"properties":{"id":")" +
         std::to_string(id) + R"("}})";
}
// points is either empty or already joined with commas; the same goes for the layers handed to
// mapOf.
std::string layer(const std::string& name, const std::string& points) {
  return R"({"name":")" + name + R"(","objects":[)" + points + "]}";
}
std::string mapOf(const std::string& layers) { return R"({"height":15,"layers":[)" + layers + "]}"; }

// Stored with the second id first, so a reader that kept the order of the file would turn the path
// round.
const std::string twoPoints = point(2, 50, 60) + "," + point(1, 10, 20);
// One value is a string and the other a number, since a map may hold either.
const std::string values =
    R"({"name":"values","properties":{"reactor_healthnumber":"7","rings_startvalue":55}})";

// Weapons, waves and set-ups as they are; one small map for every level.
class LevelSources : public testing::Test {
 protected:
  static const campaign::LevelData& data() {
    // Loaded once and shared by all tests of the fixture, which is why it can only be read.
    static const campaign::LevelData data(
        [](const std::string& name) {
          // The name is tried from the source folder first and then below assets. If both fail,
          // the second result, without a value, is passed on.
          auto text = readFile(folders::source() + "/" + name);
          return text ? text : readFile(folders::source() + "/assets/" + name);
        },
        [](int lowest, int) { return lowest; });
    return data;
  }

  // Each call makes a new LevelSource, but the generator lives in the fixture and moves on, so two
  // calls in one test draw different numbers. Every test gets a fresh fixture and starts again
  // from the same seed.
  Level find(const shell::LevelOrder& order, int difficulty = 3) {
    auto random = [this](int lowest, int highest) {
      return std::uniform_int_distribution<int>(lowest, highest)(generator_);
    };
    auto read = [this](Folder folder, const std::string& file) -> std::optional<std::string> {
      // Remembers the last file asked for, from either folder. Every resource is answered with the
      // small map, so this name alone shows which map was chosen.
      lastMap = file;
      if (folder == Folder::resources) return mapOf(layer("Waypoints", twoPoints));
      auto found = documents.find(file);
      return found == documents.end() ? std::nullopt : std::optional(found->second);
    };
    return LevelSource(data(), read, random).find(order, difficulty);
  }

  std::map<std::string, std::string> documents;
  std::string lastMap;
  std::mt19937 generator_{7};
};

TEST_F(LevelSources, DifficultyChangesRingsAndReactor) {
  const campaign::LevelSetup& setup = *data().setup({1, 1, 3, 4});
  ASSERT_GE(setup.reactorhealth, 2);
  shell::LevelOrder order{.level = {1, 1, 3, 4}};
  for (int difficulty : {1, 2, 3}) {
    Level level = find(order, difficulty);
    // Each step down in difficulty adds 8 rings and 1 to the reactor: difficulty 1 gives 16 and 2
    // more than the set-up, difficulty 3 gives the set-up itself.
    EXPECT_EQ(level.money, setup.startmoney + 8 * (3 - difficulty));
    EXPECT_EQ(level.reactorHealth, setup.reactorhealth + 3 - difficulty);
  }
  EXPECT_EQ(lastMap, "maps/galaxy_1_system_1_world_3_level_4.json");

  order.mode = Mode::casual;
  order.money = 700;
  Level casual = find(order, 1);
  // The money is the order's own 700, without the 16 that difficulty 1 adds in the campaign.
  EXPECT_EQ(casual.money, 700);
  EXPECT_EQ(casual.reactorHealth, 10);
  EXPECT_EQ(casual.weaponsallowed, 5);
  order.endless = true;
  EXPECT_EQ(find(order).waves.size(), 999u) << "in place of the world's own waves";
}

TEST_F(LevelSources, ARetryPlaysTheLevelThatWasDrawn) {
  for (Mode mode : {Mode::random, Mode::endlessTest}) {
    shell::LevelOrder order{.mode = mode};
    const Level first = find(order, 1);
    EXPECT_EQ(first.identity, mode == Mode::random ? shell::randomLevel : shell::endlessTestLevel);
    // The level that was drawn goes along with the order. The second find must hand it out as it
    // is, without drawing again and without adding the help of difficulty 1 once more.
    order.again = std::make_shared<const Level>(first);
    const Level second = find(order, 1);
    EXPECT_EQ(second.waves, first.waves);
    EXPECT_EQ(second.money, first.money);
    EXPECT_EQ(second.reactorHealth, first.reactorHealth);

    order.again = nullptr;
    bool changes = false;
    // A single new draw could happen to give the same waves, so one difference in five is enough.
    for (int i = 0; i < 5; ++i) changes |= find(order, 1).waves != first.waves;
    EXPECT_TRUE(changes);
  }
  EXPECT_EQ(find({.mode = Mode::endlessTest}).waves.size(), 999u);
  EXPECT_EQ(find({.mode = Mode::endlessTest}).money, 69);
}

TEST_F(LevelSources, EveryRandomMapIsPlayed) {
  const auto read = [this](Folder, const std::string& file) {
    lastMap = file;
    return mapOf(layer("Waypoints", twoPoints));
  };
  // This random always takes the top of the range, so the map with the highest number is asked
  // for.
  LevelSource(data(), read, [](int, int highest) { return highest; }).find({.mode = Mode::random}, 3);
  const std::filesystem::directory_iterator maps(folders::source() + "/assets/maps/randommaps");
  // The highest number has to equal the count of entries in the folder. A map added there without
  // widening the range fails here, and so does any other file put beside the maps.
  EXPECT_EQ(lastMap, "maps/randommaps/randommap_" + std::to_string(std::distance(maps, {})) + ".json");
}

TEST_F(LevelSources, DownloadedLevels) {
  const std::string wave = R"({"enemies":[1,2],"speed":80,"spawntime":500,"hitpoints":9,"deathmoney":1,
      "scorePoints":10,"colorID":8,"rotationON":0,"HP":1,"BarSpeed":1,"waveSpawnTime":9000})";
  const shell::LevelOrder order{.mode = Mode::creatorMap};
  EXPECT_THROW(find(order, 2), std::runtime_error) << "nothing has been downloaded";
  documents["creeps.json"] = "[[" + wave + "]]";
  documents["HXMap.json"] = mapOf(layer("Waypoints", twoPoints));
  // A downloaded level has no set-up to fall back on, so its map must bring the reactor's health
  // and the money itself.
  EXPECT_THROW(find(order, 2), std::runtime_error) << "the map has no values";
  documents["HXMap.json"] = mapOf(layer("Waypoints", twoPoints) + "," + values);
  Level level = find(order, 2);
  // Difficulty 2 helps as in the campaign, with 8 rings and 1 health on top of the map's own
  // values.
  EXPECT_EQ(level.money, 55 + 8);
  EXPECT_EQ(level.reactorHealth, 7 + 1);
  EXPECT_EQ(level.waves.size(), 1u);
  // Numbers that can be read but are far too large do not refuse the level: they are cut to
  // 1,000,000 rings and 999 health.
  documents["HXMap.json"] =
      mapOf(layer("Waypoints", twoPoints) +
            R"(,{"name":"values","properties":{"reactor_healthnumber":5000,"rings_startvalue":1000000000}})");
  EXPECT_EQ(find(order, 3).money, 1'000'000) << "more than a battle can show";
  EXPECT_EQ(find(order, 3).reactorHealth, 999);
  // A list where a number belongs must end in the same exception as a missing file, not in a wave
  // with odd values.
  documents["creeps.json"] = R"([[{"enemies":[1,2],"speed":[80]}]])";
  EXPECT_THROW(find(order, 2), std::runtime_error);
}

TEST(Maps, PointsFollowTheirIds) {
  MapFile map = readMap(mapOf(layer("Waypoints", twoPoints) + "," + layer("Trees", "") + "," +
                              layer("Waypoints3", point(1, 5, 6) + "," + point(2, 7, 8)) + "," + values));
  ASSERT_EQ(map.paths.size(), 2u);
  EXPECT_EQ(map.paths[0], (Path{{10, 20}, {50, 60}}));
  // Waypoints3 is the second path that was found, so the third portal holds index 1. The second
  // and the fourth have no layer of their own and hold 0. The Trees layer adds no path.
  EXPECT_EQ(map.portals, (std::array<int, 4>{0, 0, 1, 0})) << "a path that is missing is the first one";
  EXPECT_EQ(map.reactorHealth, 7);
  EXPECT_EQ(map.money, 55);
}

// As a tile-map editor saved it: properties are lists.
TEST(Maps, ComeBackFromAnEditor) {
  std::ifstream file(folders::source() + "/tests/battle/saved_by_editor.json");
  MapFile map = readMap({std::istreambuf_iterator<char>(file), {}});
  EXPECT_EQ(map.paths, (std::vector<Path>{{{10, 20}, {50.5f, 60}}}));
  EXPECT_EQ(map.reactorHealth, 7);
  // readMap passes on the number as it stands; the limit of 1,000,000 comes later, when
  // LevelSource makes the level.
  EXPECT_EQ(map.money, 2'000'000);
}

// The rows for world 10 and the endless level fit the smaller of -top and top + 64: a top of -50
// gives the smaller of 50 and 14, so 14, and -16 gives the smaller of 16 and 48. A usual world
// without a notch moves by the top itself. With a notch, -106 becomes -42 for both kinds.
TEST(Maps, LieWhereTheScreenLeavesRoom) {
  struct Case {
    LevelIdentity level;
    float visibleTop;
    bool hasNotch;
    float shift;
  };
  const LevelIdentity usual = {1, 1, 5, 1}, last = {1, 1, 10, 1}, endless = {999, 999, 999, 999};
  for (const Case& c : {Case{usual, 0, false, 0},
                        {usual, -50, false, -50},
                        {last, -50, false, 14},
                        {endless, -50, false, 14},
                        {last, 0, false, 0},
                        {last, -1, false, 1},
                        {endless, -16, false, 16},
                        {usual, -106, true, -42},
                        {last, -106, true, -42},
                        {usual, 0, true, 0}}) {
    // Both points have to move by the same amount and only in y.
    Level level{.identity = c.level, .paths = {{{10, 100}, {50, 200}}}};
    layOut(level, c.visibleTop, c.hasNotch);
    EXPECT_EQ(level.paths[0], (Path{{10, 100 + c.shift}, {50, 200 + c.shift}}))
        << "world " << c.level.world << ", top " << c.visibleTop << (c.hasNotch ? ", notch" : "");
  }
}

TEST(Maps, ShrinkWhereTheBuyBarWouldCoverThem) {
  Level level{.paths = {{{10, 100}, {50, 200}}, {{10, 40}, {50, 340}}}};
  const std::vector<Path> before = level.paths;
  // The lowest point lies exactly on this line, which still counts as above it, so nothing
  // changes.
  keepAbove(level, 340);
  EXPECT_EQ(level.paths, before);
  keepAbove(level, 280);
  // Everything is squeezed towards the highest point, at 40, by one factor for all paths: (280 -
  // 40) / (340 - 40) = 0.8. So 100 becomes 40 + 60 * 0.8 = 88, 200 becomes 168 and 340 becomes
  // 280. The x values stay.
  EXPECT_EQ(level.paths, (std::vector<Path>{{{10, 88}, {50, 168}}, {{10, 40}, {50, 280}}}));
}

TEST(Maps, BrokenOnesAreRefused) {
  std::string zigzag;
  // The ids run from 1 to 400 without a gap, so what is refused is the size of the path: 399
  // stretches of about 6000 each, some 2.4 million in all.
  for (int i = 1; i <= 400; ++i) zigzag += (i > 1 ? "," : "") + point(i, i % 2 ? -3000 : 3000, i);
  // A good map has the Waypoints layer itself, as missing paths fall back on it, with two points
  // or more. Their ids are whole numbers from 1 upwards, without a gap or a double, and their
  // places are numbers of a sensible size. Each text breaks one of these rules or the form of the
  // file.
  const std::string faults[] = {
      "",
      "[]",
      mapOf(layer("Waypoints", zigzag)),
      R"({"layers":7})",
      mapOf(layer("Waypoints2", twoPoints)),
      mapOf(layer("Waypoints", point(1, 5, 6))),
      mapOf(layer("Waypoints", point(1, 5, 6) + "," + point(1, 7, 8))),
      mapOf(layer("Waypoints", point(1, 5, 6) + "," + point(3, 7, 8))),
      mapOf(layer("Waypoints", point(0, 5, 6) + "," + point(1, 7, 8))),
      mapOf(layer("Waypoints", point(1, 5, 6) + R"(,{"x":"1e99","y":1,"properties":{"id":2}})")),
      mapOf(layer("Waypoints", point(1, 5, 6) + R"(,{"x":1e30,"y":1,"properties":{"id":2}})")),
      mapOf(layer("Waypoints", point(1, 5, 6) + R"(,{"x":1,"y":1,"properties":{"id":1.5}})")),
      mapOf(layer("Waypoints", twoPoints) + R"(,{"name":"values","properties":{"rings_startvalue":"many"}})"),
  };
  for (const std::string& fault : faults) EXPECT_THROW(readMap(fault), std::runtime_error) << fault;
}

TEST(Difficulty, WeakEnemiesStayAsTheyAre) {
  struct Case {
    int difficulty, hitpoints, expected;
  };
  // At difficulty 1 three quarters remain, so 8 becomes 6 and 100 becomes 75. For 7 that would be
  // 5.25, and the enemy keeps its 7 instead. At difficulty 2 the 7 still drops to 6, but 6 stays.
  for (Case c : {Case{1, 8, 6}, {1, 7, 7}, {1, 6, 6}, {1, 100, 75}, {2, 7, 6}, {2, 6, 6}, {3, 100, 100}}) {
    campaign::WaveEnemy enemy{.speed = 80, .hitpoints = c.hitpoints};
    applyDifficulty(enemy, c.difficulty);
    EXPECT_EQ(enemy.hitpoints, c.expected) << c.hitpoints << " at difficulty " << c.difficulty;
    // The speed changes even where the hitpoints stay: 100, 90 and 80 for difficulties 1, 2 and 3.
    EXPECT_EQ(enemy.speed, 80 + 10 * (3 - c.difficulty));
  }
}

TEST(BattleRules, SpecialWeaponsComeOneAfterTheOther) {
  struct Case {
    Mode mode;
    LevelIdentity level, position;
    std::array<bool, 3> specials;
    int bomb;
    bool tactics, bonus;
  };
  // The identity of a random level says nothing about how far the player has come. The two random
  // rows differ only in position, and the bonus button follows that.
  const LevelIdentity random = {99, 99, 99, 1};
  const Case cases[] = {
      {Mode::campaign, {1, 1, 1, 8}, {1, 1, 1, 8}, {false, false, false}, 50, false, false},
      {Mode::campaign, {1, 1, 1, 9}, {1, 1, 1, 9}, {true, false, false}, 50, false, false},
      {Mode::campaign, {1, 1, 8, 3}, {1, 1, 8, 3}, {true, true, false}, 800, false, false},
      {Mode::campaign, {1, 2, 1, 1}, {1, 2, 1, 1}, {true, true, true}, 50, false, false},
      {Mode::campaign, {1, 2, 1, 2}, {1, 2, 1, 2}, {true, true, true}, 50, false, true},
      {Mode::campaign, {1, 2, 1, 3}, {1, 2, 1, 3}, {true, true, true}, 50, true, true},
      {Mode::random, random, {1, 1, 5, 1}, {true, true, true}, 500, false, false},
      {Mode::random, random, {1, 2, 1, 1}, {true, true, true}, 500, false, true},
      {Mode::casual, {1, 1, 2, 1}, {1, 1, 4, 1}, {true, true, true}, 400, true, true},
  };
  for (const Case& c : cases) {
    Rules rules = rulesFor(c.mode, c.level, c.position, 5);
    std::string name = "system " + std::to_string(c.level.system) + ", world " +
                       std::to_string(c.level.world) + ", level " + std::to_string(c.level.level);
    EXPECT_EQ(rules.specialWeapons, c.specials) << name;
    EXPECT_EQ(rules.bombStrength, c.bomb) << name;
    EXPECT_EQ(rules.tacticBox, c.tactics) << name;
    EXPECT_EQ(rules.bonusButton, c.bonus) << name;
  }
}

}  // namespace
}  // namespace battle
