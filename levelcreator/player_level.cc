/*
 * Reads a player's level from JSON, repairs it, writes it back and turns it into waves for the
 * battle. Text goes through `readLevelText` to `readLevel`, which takes the level's own values
 * from the first wave and lays each wave over a blank one. A wrong shape throws `NoLevel`, which
 * ends there as an empty result. The two member tables drive both reading and writing.
 * `returnWave` limits the numbers once more, because reading leaves some of them large.
 */
#include "levelcreator/player_level.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "campaign/weapons.h"
#include "engine/files.h"
#include "progress/universe.h"

namespace levelcreator {
namespace {

using Json = nlohmann::json;

using campaign::immuneColors;

// The file has a list of 13 numbers for each of these, the level's own values too.
struct RowMember {
  const char* name;
  int EnemyRow::*value;
};
// A line here makes a member both read and written. The "boss" list is missing because it follows
// from `bossnumber` and is not read back.
constexpr RowMember rowMembers[] = {
    {"enemies", &EnemyRow::enemies},       {"bossnumber", &EnemyRow::bossnumber},
    {"hitpoints", &EnemyRow::hitpoints},   {"speed", &EnemyRow::speed},
    {"deathmoney", &EnemyRow::deathmoney}, {"spawntime", &EnemyRow::spawntime},
    {"colorID", &EnemyRow::colorID},       {"spawnpoint", &EnemyRow::spawnpoint},
    {"rotationON", &EnemyRow::rotationON}, {"resistance", &EnemyRow::resistance}};

struct LevelMember {
  const char* name;
  int PlayerLevel::*value;
};
constexpr LevelMember levelMembers[] = {
    {"ringsatstart", &PlayerLevel::ringsatstart},
    {"usedenemysheet", &PlayerLevel::usedenemysheet},
    {"maxwaves", &PlayerLevel::maxwaves},
    {"allowedweapons", &PlayerLevel::allowedweapons},
    {"allowedreactorhits", &PlayerLevel::allowedreactorhits},
    {"theusedexistingpathnumber", &PlayerLevel::theusedexistingpathnumber}};

// The same for every enemy of every level; other readers expect them.
constexpr std::pair<const char*, int> constants[] = {
    {"scorePoints", 10}, {"resstrength", 0}, {"HP", 2}, {"BarSpeed", 7}};

struct NoLevel : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// 2.7 becomes 2 and 1e12 becomes 1e9. The limit comes before the cast, since casting a double that
// does not fit an int is undefined; NaN would pass through `clamp`, so it is tested apart.
int number(const Json& value) {
  constexpr double most = 1e9;
  if (!value.is_number()) throw NoLevel("no number");
  const double number = value.get<double>();
  return std::isnan(number) ? 0 : static_cast<int>(std::clamp(number, -most, most));
}

// Missing entries keep what `value` holds.
void readMember(const Json& wave, const char* name, int& value) {
  const auto found = wave.find(name);
  if (found != wave.end() && !found->is_null()) value = number(*found);
}

// Entry `row` of a list.
void readEntry(const Json& wave, const char* name, size_t row, int& value) {
  const auto list = wave.find(name);
  if (list == wave.end() || list->is_null()) return;
  if (!list->is_array()) throw NoLevel("no list");
  // A short list is no error: with 5 entries, rows 5 to 12 keep their blank values.
  if (row < list->size() && !(*list)[row].is_null()) value = number((*list)[row]);
}

// Only lower limits for the last three, so that a level keeps numbers beyond the editor's range;
// `returnWave` cuts them for the battle.
void mend(EnemyRow& row) {
  row.enemies = std::clamp(row.enemies, 1, enemyKinds);
  if (!findBoss(row.bossnumber)) row.bossnumber = 0;
  for (int* value : {&row.hitpoints, &row.speed, &row.spawntime}) *value = std::max(1, *value);
}

// What a weapon cannot harm bears that weapon's colour, whatever the wave says: nobody may have looked at it
// since the sheet was changed.
int colorInBattle(const EnemyRow& row) {
  // The range test also guards the index into `immuneColors`.
  return row.resistance >= 1 && row.resistance <= immuneKinds ? immuneColors[row.resistance] : row.colorID;
}

// A wave that was pasted can hold an older, lower number than the others. Without a number every wave counts.
int readWaveCount(const Json& file) {
  int most = 0;
  for (const Json& wave : file) {
    for (int row = 0; row < rowsInWave; ++row) {
      int count = 0;
      readEntry(wave, "maxwaves", row, count);
      most = std::max(most, count);
    }
  }
  const int waves = file.size();
  // In a file of 10 waves, a highest number of 8 gives 8, 30 gives 10, and 0 or 1 gives 10.
  return most < fewestWaves ? waves : std::min(most, waves);
}

PlayerLevelWave readWave(const Json& json, int sheet) {
  if (!json.is_object() || !json.contains("enemies")) throw NoLevel("no wave");
  PlayerLevelWave wave = blankWave(sheet);
  readMember(json, "waveSpawnTime", wave.waveSpawnTime);
  readMember(json, "enemycount", wave.enemycount);
  // `returnWave` counts up to this in an array of 13 rows, so it must not be larger.
  wave.enemycount = std::clamp(wave.enemycount, 1, rowsInWave);
  // Rows beyond `enemycount` are read and mended too, as they come back when the count is raised.
  for (size_t i = 0; i < wave.rows.size(); ++i) {
    for (const RowMember& member : rowMembers) readEntry(json, member.name, i, wave.rows[i].*member.value);
    mend(wave.rows[i]);
  }
  return wave;
}

}  // namespace

PlayerLevelWave blankWave(int sheet) {
  PlayerLevelWave wave;
  // Where a sheet begins with immune kinds, the first kind after them is taken, which fits the
  // row's default resistance of 0.
  for (EnemyRow& row : wave.rows) row.enemies = enemySheet(sheet).beginsWithImmune ? immuneKinds + 1 : 1;
  return wave;
}

void addMissingWaves(PlayerLevel& level) {
  // The cast keeps the comparison signed: a negative `maxwaves` would otherwise count as huge and
  // the loop would go on adding. Surplus waves are not removed.
  while (static_cast<int>(level.waves.size()) < level.maxwaves) {
    level.waves.push_back(blankWave(level.usedenemysheet));
  }
}

void updaterotationinfos(PlayerLevel& level) {
  const EnemySheet::Kinds& spinning = enemySheet(level.usedenemysheet).spinning;
  for (PlayerLevelWave& wave : level.waves) {
    for (EnemyRow& row : wave.rows) {
      row.rotationON = row.isBoss() || spinning.contains(row.enemies) ? 0 : 1;
    }
  }
}

// The order matters: waves added first get their `rotationON` in the second step.
void finish(PlayerLevel& level) {
  addMissingWaves(level);
  updaterotationinfos(level);
}

// On a sheet with immune kinds the kind's number is also the weapon type: kind 3 resists type 3. A
// boss is ruled out first, because its row still holds the kind that stood there before.
int immunityOf(int sheet, const EnemyRow& row) {
  const bool isImmune = enemySheet(sheet).beginsWithImmune && !row.isBoss() && row.enemies <= immuneKinds;
  return isImmune ? row.enemies : 0;
}

void applyKind(int sheet, EnemyRow& row) {
  row.resistance = immunityOf(sheet, row);
  if (row.resistance != 0) row.colorID = immuneColors[row.resistance];
  // A boss has resistance 0 from above, so the two colours never compete. An ordinary enemy keeps
  // the colour it has.
  if (const Boss* boss = findBoss(row.bossnumber)) row.colorID = boss->colorID;
}

void updateResistances(PlayerLevel& level) {
  for (PlayerLevelWave& wave : level.waves) {
    for (EnemyRow& row : wave.rows) row.resistance = immunityOf(level.usedenemysheet, row);
  }
}

// The `try` spans the whole body, so one bad wave rejects the entire file rather than leaving a
// gap.
std::optional<PlayerLevel> readLevel(const Json& file) try {
  if (!file.is_array() || file.empty() || file.size() > mostWaves || !file[0].is_object()) return {};
  PlayerLevel level;
  for (const LevelMember& member : levelMembers) readEntry(file[0], member.name, 0, level.*member.value);
  // Must come before the waves are read, since the sheet decides what their blank rows hold.
  level.usedenemysheet = std::clamp(level.usedenemysheet, 1, enemySheets);
  level.theusedexistingpathnumber = std::clamp(level.theusedexistingpathnumber, 1, progress::campaignMaps);
  for (const Json& wave : file) level.waves.push_back(readWave(wave, level.usedenemysheet));
  // Replaces the `maxwaves` taken from the first wave above, which alone may be too low or exceed
  // the waves in the file.
  level.maxwaves = readWaveCount(file);
  return level;
} catch (const NoLevel&) {
  return {};
}

std::optional<PlayerLevel> readLevelText(const std::string& text) {
  constexpr size_t largest = 2 << 20;  // several times what the largest level needs
  // Tested before parsing, so that an oversized text costs no parsing time or memory.
  if (text.size() > largest) return {};
  return readLevel(engine::parseJson(text));
}

// Writes the waves beyond `maxwaves` as well, so they survive being kept. Level values are
// repeated in each wave, which lets `readLevel` take them from whichever wave is first.
Json writeLevel(const PlayerLevel& level) {
  // The parentheses choose the constructor that repeats a value 13 times; braces would make a list
  // of two entries.
  const auto thirteen = [](const Json& value) { return Json(rowsInWave, value); };
  Json file = Json::array();
  for (const PlayerLevelWave& wave : level.waves) {
    Json json = {{"waveSpawnTime", wave.waveSpawnTime}, {"enemycount", wave.enemycount}, {"rowactive", true}};
    for (const EnemyRow& row : wave.rows) {
      // The first `push_back` on a new key turns its null into an array.
      json["boss"].push_back(row.isBoss());
      for (const RowMember& member : rowMembers) json[member.name].push_back(row.*member.value);
    }
    for (const auto& [name, value] : constants) json[name] = thirteen(value);
    for (const LevelMember& member : levelMembers) json[member.name] = thirteen(level.*member.value);
    file.push_back(std::move(json));
  }
  return file;
}

campaign::Waves returnWave(const PlayerLevel& level, std::optional<int> only) {
  const auto isWeapon = [](int type) { return type >= 1 && type <= campaign::weaponTypes; };
  constexpr int longest = campaign::longestTime, most = campaign::mostPoints;
  campaign::Waves waves;
  // `waves` can be longer or shorter than `maxwaves`; the smaller number keeps the index below
  // valid. An `only` outside 1 to `count` gives no waves.
  const int count = std::min<int>(level.maxwaves, level.waves.size());
  for (int number = 1; number <= count; ++number) {
    if (only && *only != number) continue;
    const PlayerLevelWave& from = level.waves[number - 1];
    campaign::Wave& wave = waves.emplace_back();
    wave.waveSpawnTime = std::clamp(from.waveSpawnTime, 1, longest);
    for (int i = 0; i < from.enemycount; ++i) {
      const EnemyRow& row = from.rows[i];
      // A boss number takes the place of the kind. Money may be 0, while speed, time and hitpoints
      // are at least 1, and a resistance that is no weapon type becomes 0.
      wave.enemies.push_back({.enemynumber = row.isBoss() ? row.bossnumber : row.enemies,
                              .speed = std::clamp(row.speed, 1, longest),
                              .spawntime = std::clamp(row.spawntime, 1, longest),
                              .hitpoints = std::clamp(row.hitpoints, 1, most),
                              .deathmoney = std::clamp(row.deathmoney, 0, most),
                              .colorID = colorInBattle(row),
                              .rotationON = row.rotationON == 0 ? 0 : 1,
                              .resistance = isWeapon(row.resistance) ? row.resistance : 0,
                              .spawnpoint = row.spawnpoint});
    }
  }
  return waves;
}

}  // namespace levelcreator
