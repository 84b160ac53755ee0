/*
 * Turns the JSON of one level into checked waves. `readWaves` makes a `WaveReader` for each wave:
 * its constructor fixes the number of enemies, and `read` then fills them one list at a time, so
 * each list must match that number. Values that would make a wave unplayable throw with the place
 * in the file, while `mend` quietly replaces those that only affect looks or have a sensible
 * fallback.
 */
#include "campaign/wave_file.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "campaign/weapons.h"
#include "engine/files.h"

namespace campaign {
namespace {

using Json = nlohmann::json;

constexpr int maxWaves = 999;
constexpr int firstAnyColor = 14, lastAnyColor = 80;

// The pointer to member lets one loop read and check different fields of `WaveEnemy`; a further
// rule needs only a line in the table.
struct Field {
  const char* name;
  int WaveEnemy::*value;
  int lowest, highest;
};

// A value outside of these bounds cannot be played.
constexpr Field rules[] = {
    {"enemies", &WaveEnemy::enemynumber, 1, mostPoints},
    {"speed", &WaveEnemy::speed, 1, longestTime},
    {"spawntime", &WaveEnemy::spawntime, 0, longestTime},
    {"hitpoints", &WaveEnemy::hitpoints, 1, mostPoints},
    {"deathmoney", &WaveEnemy::deathmoney, 0, mostPoints},
    {"scorePoints", &WaveEnemy::scorePoints, 0, mostPoints},
    {"rotationON", &WaveEnemy::rotationON, 0, 1},
};

class WaveReader {
 public:
  WaveReader(const Json& wave, std::string place, const Random& random)
      : wave_(wave), place_(std::move(place)), random_(random) {
    if (!wave.is_object()) fail("is not an object");
    auto enemies = wave.find("enemies");
    if (enemies == wave.end() || !enemies->is_array()) fail("needs the list \"enemies\"");
    if (enemies->empty() || enemies->size() > maxEnemiesInWave)
      fail("has " + std::to_string(enemies->size()) + " enemies, but 1 to " +
           std::to_string(maxEnemiesInWave) + " can be played");
    // The enemies start with the defaults of `WaveEnemy`, which is what remains where an optional
    // list is left out.
    result_.enemies.resize(enemies->size());
  }

  Wave read() {
    for (const Field& field : rules) {
      readList(field.name, field.value);
      for (const WaveEnemy& enemy : result_.enemies) check(field, enemy.*field.value);
    }
    readList("HP", &WaveEnemy::HP);
    readList("BarSpeed", &WaveEnemy::BarSpeed);
    // These three may be absent, unlike "HP" and "BarSpeed" above. They are mended in the end, so
    // a bad number in them does not stop the level.
    if (wave_.contains("colorID")) readList("colorID", &WaveEnemy::colorID);
    if (wave_.contains("resistance")) readList("resistance", &WaveEnemy::resistance);
    if (wave_.contains("spawnpoint")) readList("spawnpoint", &WaveEnemy::spawnpoint);
    for (WaveEnemy& enemy : result_.enemies) mend(enemy);

    // Must come before the `[]` below, which on a constant object is undefined for a missing key.
    if (!wave_.contains("waveSpawnTime")) fail("needs \"waveSpawnTime\"");
    Json time = wave_["waveSpawnTime"];  // players may write it as a text
    // The text "15000" becomes the number 15000. Any other kind of content is turned down by
    // `number`.
    if (time.is_string()) time = engine::parseJson(time.get<std::string>());
    result_.waveSpawnTime = number(time, "waveSpawnTime");
    check({"waveSpawnTime", nullptr, 1, longestTime}, result_.waveSpawnTime);
    // Moves the wave out, so a reader can be read only once.
    return std::move(result_);
  }

 private:
  [[noreturn]] void fail(const std::string& problem) const {
    throw std::runtime_error(place_ + " " + problem);
  }

  void readList(const std::string& name, int WaveEnemy::*value) {
    auto list = wave_.find(name);
    if (list == wave_.end()) fail("needs the list \"" + name + "\"");
    auto& enemies = result_.enemies;
    if (list->is_array() && list->size() != enemies.size())
      fail("has " + std::to_string(enemies.size()) + " enemies, but " + std::to_string(list->size()) +
           " entries in \"" + name + "\"");
    // A single value is read anew for each enemy, so one "any" in place of the list still draws a
    // colour for every enemy.
    for (size_t i = 0; i < enemies.size(); ++i)
      enemies[i].*value = number(list->is_array() ? (*list)[i] : *list, name);
  }

  int number(const Json& value, const std::string& name) const {
    // Without a `random`, as in `readCreatorWaves`, "any" falls through to the next line and is
    // refused like any other text.
    if (random_ && name == "colorID" && value == "any") return random_(firstAnyColor, lastAnyColor);
    if (!value.is_number()) fail("has " + value.dump() + " in \"" + name + "\" where a number belongs");
    double found = value.get<double>();
    // Has to precede the rounding, since a huge value would not fit the integer. Bounds are
    // checked after rounding: 0.5 hit points become 1 and pass, 0.4 become 0 and fail.
    if (std::abs(found) > mostPoints) fail("has an absurd value in \"" + name + "\": " + value.dump());
    return int(std::lround(found));
  }

  void check(const Field& field, int value) const {
    if (value < field.lowest || value > field.highest)
      fail("has " + std::to_string(value) + " in \"" + field.name + "\", but " +
           std::to_string(field.lowest) + " to " + std::to_string(field.highest) + " can be played");
  }

  // What only looks odd does not keep a level from being played.
  static void mend(WaveEnemy& enemy) {
    enemy.HP = std::clamp(enemy.HP, 0, 25);
    enemy.BarSpeed = std::clamp(enemy.BarSpeed, 0, 25);
    if (enemy.colorID < 1) enemy.colorID = 8;
    if (enemy.spawnpoint < 1 || enemy.spawnpoint > 4) enemy.spawnpoint = 1;
    if (enemy.resistance < 0 || enemy.resistance > weaponTypes) enemy.resistance = 0;
  }

  const Json& wave_;
  std::string place_;
  const Random& random_;
  Wave result_;
};

}  // namespace

Waves readWaves(const Json& level, const std::string& place, const Random& random) {
  if (!level.is_array() || level.empty() || level.size() > maxWaves)
    throw std::runtime_error(place + " needs a list of 1 to " + std::to_string(maxWaves) + " waves");
  Waves waves;
  // The size is taken before the new wave is added, hence the + 1: messages call the first one
  // wave 1.
  for (const Json& wave : level)
    waves.push_back(WaveReader(wave, place + ", wave " + std::to_string(waves.size() + 1), random).read());
  return waves;
}

Waves readCreatorWaves(const std::string& text) {
  Json file = engine::parseJson(text);
  if (!file.is_array() || file.empty()) throw std::runtime_error("creeps.json holds no list of waves");
  return readWaves(file[0], "creeps.json");
}

int countEnemies(const Waves& waves) {
  size_t count = 0;
  for (const Wave& wave : waves) count += wave.enemies.size();
  return int(count);
}

}  // namespace campaign
