/*
 * Reads older levels, weapons and enemies out of JSON resources into plain structs, and puts a
 * running game's state or colours back to set values. The readers share no state: each asks
 * `files` for one resource and builds its result anew, with two small helpers for colours and for
 * numbers that may vary by level. Keys are mostly read with at(), so a file that lacks one throws
 * instead of yielding a half-filled entry. The two resets write straight into the game they are
 * given.
 */
#include "dormant/leftovers.h"

#include <nlohmann/json.hpp>

#include "campaign/wave_file.h"

namespace dormant {

using engine::Json;
using engine::rgb;

engine::Color colorFrom(const Json& json) { return rgb(json.at(0), json.at(1), json.at(2)); }

namespace {

// A list with a value for each level, or one for all of them.
int valueAt(const Json& list, size_t level) { return list.is_array() ? list.at(level) : list; }

}  // namespace

std::vector<campaign::Waves> olderKeplerWaves(const engine::Files& files) {
  const std::string name = "infofiles/Galaxy_1/System_2/WaveInfo_G1_S2_World1.json";
  std::vector<campaign::Waves> levels;
  for (const Json& level : files.resource(name)) levels.push_back(campaign::readWaves(level, name));
  return levels;
}

std::vector<OlderWeapon> olderWeapons(const engine::Files& files) {
  using campaign::WeaponLevel;
  // Each entry pairs a JSON key with a pointer to the member that takes its value, so one more
  // field needs one more line here and no change to the loops.
  constexpr std::pair<const char*, int WeaponLevel::*> fields[] = {
      {"bulletspeed", &WeaponLevel::bulletspeed},
      {"shootFrequency", &WeaponLevel::shootFrequency},
      {"damage", &WeaponLevel::damage},
      {"visibilityRange", &WeaponLevel::visibilityRange},
      {"upgradeCosts", &WeaponLevel::upgradeCosts},
      {"nanitesCosts", &WeaponLevel::nanitesCosts}};
  std::vector<OlderWeapon> weapons;
  for (const Json& json : files.resource("infofiles/leveldata copy.json")) {
    OlderWeapon& weapon = weapons.emplace_back();
    weapon.costs = json.at("costs");
    for (size_t level = 0; level < weapon.levels.size(); ++level) {
      // At level 2 a list [10, 20, 30] gives 30, while a lone 7 gives 7 at every level. A list
      // shorter than the levels throws.
      for (const auto& [name, field] : fields) weapon.levels[level].*field = valueAt(json.at(name), level);
      // Without this key both laser arrays keep their zeros. The test has to come first, because
      // operator[] on a const object must not be asked for a missing key.
      if (!json.contains("laseractivetime")) continue;
      weapon.laseractivetime[level] = valueAt(json["laseractivetime"], level);
      weapon.canshootagainafter[level] = valueAt(json.at("canshootagainafter"), level);
    }
  }
  return weapons;
}

std::vector<std::vector<OlderLevel>> olderLevels(const engine::Files& files) {
  const std::string name = "infofiles/leveldata_WIP.json";
  const Json data = files.resource(name);
  std::vector<std::vector<OlderLevel>> worlds;
  for (const Json& world : data.at("levels")) {
    worlds.emplace_back();
    for (const Json& level : world) {
      // The braces fill OlderLevel by position, so their order must follow its members. The waves
      // start out empty.
      worlds.back().push_back(
          {{level.at("startmoney"), level.at("reactorhealth"), level.at("weaponsallowed")},
           colorFrom(level.at("innerpath")),
           colorFrom(level.at("borderpath")),
           {}});
    }
  }
  // The file has a single set of waves, beside the levels and not inside them. at() throws if
  // there is no first level to take it.
  worlds.at(0).at(0).waves = campaign::readWaves(data.at("waves"), name);
  return worlds;
}

std::vector<OlderEnemy> olderEnemies(const engine::Files& files) {
  const Json data = files.resource("infofiles/enemyInfo_de/enemyInfo.json");
  std::vector<OlderEnemy> enemies;
  for (const Json& name : data.at("names")) {
    // Only the name differs from one enemy to the next: the other three values stand once in the
    // file and are repeated for each.
    enemies.push_back(
        {name, data.at("description"), colorFrom(data.at("dangerColor")), data.at("resistanceCount")});
  }
  return enemies;
}

void retryMission(shell::Game& game) { game.relay("textscreen"); }

void resetGlobals(shell::Game& game) {
  game.prepare({.level = game.record.position});
  shell::RunningGlobals& run = game.run;
  // A newly made object supplies the starting values, so they are written down in one place. They
  // are copied field by field because assigning the whole would also wipe the values that are to
  // stay.
  const shell::RunningGlobals fresh;
  run.older.keplerPages = 2;
  run.systemchanged = fresh.systemchanged;
  run.worldplayed = fresh.worldplayed;
  run.lostthreetimesinarow = fresh.lostthreetimesinarow;
  run.showedlostwindowmessagethreetimes = fresh.showedlostwindowmessagethreetimes;
  run.wonalevelcount = fresh.wonalevelcount;
  run.wonScreenshot = fresh.wonScreenshot;
  run.halloweenstatus = fresh.halloweenstatus;
  run.savesettings = fresh.savesettings;
  run.hasReadSettings = fresh.hasReadSettings;
  run.soundmodechangedetected = fresh.soundmodechangedetected;
}

void resetColours(shell::Game& game) {
  game.sceneState.textColor = rgb(182, 176, 191);
  shell::ThemeColors& theme = game.theme;
  theme.GC_wavetimerbar_clickable = rgb(255, 168, 16);
  theme.GC_wavetimerpoint_val1 = rgb(0, 125, 182);
  // The braces take fractions of 1 where rgb() takes parts up to 255: 0.04 is about 10 of 255.
  theme.GC_wacetpointBG = {0.04f, 0.03f, 0.09f};
  theme.GC_W1_fillBG = rgb(25, 24, 28);
  theme.GC_W1_borderCircle = rgb(82, 192, 39);
  theme.GC_W1_fillArea_OFF = rgb(51, 51, 59);
  theme.GC_W1_weapontypimg_OFF = rgb(75, 75, 84);
}

}  // namespace dormant
