/*
 * Loads the campaign data at construction and afterwards only hands out pointers and references
 * into it. `Files` turns a resource name into checked records: `json` loads and parses, `world`
 * splits a file into its levels, and `readWaves` or `readSetup` reads each one. The constructor
 * files the worlds under galaxy, system and world, and the lookups go through `find`, which also
 * checks the level number. Errors end the construction, except in the waves of Sol's world 9,
 * where a level may stay empty.
 */
#include "campaign/leveldata.h"

#include <iostream>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "campaign/wave_file.h"

namespace campaign {
namespace {

using Json = nlohmann::json;
using progress::LevelIdentity;

// Reads files into records; whatever is wrong is thrown with the name of its file.
struct Files {
  const LevelData::Loader& load;
  const Random& random;

  Json json(const std::string& name) const {
    auto text = load(name);
    if (!text) throw std::runtime_error(name + " is missing");
    try {
      return Json::parse(*text);
    } catch (const Json::parse_error& error) {
      throw std::runtime_error(name + " is broken: " + error.what());
    }
  }

  Waves level(const std::string& name) const { return readWaves(json(name), name, random); }

  // Files of a whole world hold one entry for each level.
  template <typename Result, typename Read>
  std::array<Result, levelsInWorld> world(const std::string& name, Read read) const {
    // The exact length is demanded because the results go into a fixed array: a shorter list would
    // leave levels with default values. Places in messages count from 1, as players do.
    Json levels = json(name);
    if (!levels.is_array() || levels.size() != levelsInWorld)
      throw std::runtime_error(name + " needs a list of " + std::to_string(levelsInWorld) + " levels");
    std::array<Result, levelsInWorld> results;
    for (int i = 0; i < levelsInWorld; ++i)
      results[i] = read(levels[i], name + ", level " + std::to_string(i + 1));
    return results;
  }

  std::array<Waves, levelsInWorld> waves(const std::string& name) const {
    return world<Waves>(
        name, [this](const Json& json, const std::string& place) { return readWaves(json, place, random); });
  }

  std::array<LevelSetup, levelsInWorld> setups(const std::string& name) const {
    return world<LevelSetup>(name, readSetup);
  }

  static LevelSetup readSetup(const Json& json, const std::string& place) {
    LevelSetup setup;
    try {
      // A missing key and a value of the wrong type both throw a `Json::exception`, which does not
      // know the file. It is thrown again with the place in front.
      setup = {json.at("startmoney"), json.at("reactorhealth"), json.at("weaponsallowed")};
    } catch (const Json::exception& error) {
      throw std::runtime_error(place + ": " + error.what());
    }
    if (setup.startmoney < 0 || setup.reactorhealth < 1 || setup.weaponsallowed < 1 ||
        setup.weaponsallowed > buyBarSlots)
      throw std::runtime_error(place + " has a value that cannot be played");
    return setup;
  }

  // The levels of this world can be played without their files, on generated waves.
  std::array<Waves, levelsInWorld> ninthWorld() const {
    std::array<Waves, levelsInWorld> levels;
    for (int i = 0; i < levelsInWorld; ++i) {
      // Each level is tried separately, so one that fails costs only itself. It stays empty, which
      // cannot be mistaken for a file's content because `readWaves` refuses an empty list;
      // `LevelData::waves` turns it into null.
      try {
        levels[i] = level("autolevels/G1_S1_W9_L" + std::to_string(i + 1) + ".json");
      } catch (const std::runtime_error& error) {
        std::cerr << error.what() << "\n";
      }
    }
    return levels;
  }
};

}  // namespace

LevelData::LevelData(const Loader& load, const Random& random) {
  Files files{load, random};
  const std::string weapons = "infofiles/weapons.json";
  weaponInfo = WeaponCatalogue::fromJson(files.json(weapons), weapons);

  for (int number = 1; number <= progress::maxworldsinsystem1; ++number) {
    const std::string folder = "infofiles/Galaxy_1/System_1/", id = "_G1_S1_World" + std::to_string(number);
    World& world = worlds_[{1, progress::sol, number}];
    world.setups = files.setups(folder + "WorldInfo" + id + ".json");
    world.waves = number == 9 ? files.ninthWorld() : files.waves(folder + "WaveInfo" + id + ".json");
  }
  for (int number = 1; number <= progress::maxworldsinsystem2; ++number) {
    const std::string folder = "infofiles/Galaxy_1/System_2/", id = "_G1_S2_World" + std::to_string(number);
    World& world = worlds_[{1, progress::kepler, number}];
    world.setups = files.setups(folder + "WorldInfo" + id + ".json");
    // Here each level has its own wave file, while the setups still share one for the world. Level
    // 2 of world 3 is "World3/WaveInfo_G1_S2_World3_Level2.json" inside `folder`.
    for (int i = 0; i < levelsInWorld; ++i)
      world.waves[i] = files.level(folder + "World" + std::to_string(number) + "/WaveInfo" + id + "_Level" +
                                   std::to_string(i + 1) + ".json");
  }
  randomWaves_ = {files.waves("infofiles/randomwaves.json"), files.waves("infofiles/randomwaves2.json"),
                  files.waves("infofiles/randomwaves3.json")};
}

// The level is checked along with the world because `waves` and `setup` index their arrays with
// `level - 1` and rely on this.
const LevelData::World* LevelData::find(const LevelIdentity& colony) const {
  auto found = worlds_.find({colony.galaxy, colony.system, colony.world});
  return found == worlds_.end() || colony.level < 1 || colony.level > levelsInWorld ? nullptr
                                                                                    : &found->second;
}

const Waves* LevelData::waves(const LevelIdentity& colony) const {
  const World* found = find(colony);
  return found && !found->waves[colony.level - 1].empty() ? &found->waves[colony.level - 1] : nullptr;
}

// Also answers for a level of world 9 without waves, so its money and reactor health still apply
// when the waves are generated.
const LevelSetup* LevelData::setup(const LevelIdentity& colony) const {
  const World* found = find(colony);
  return found ? &found->setups[colony.level - 1] : nullptr;
}

const Waves& LevelData::randomWaves(int file, int level) const {
  // `at` throws std::out_of_range for a wrong number; a 0 becomes a huge index and is caught as
  // well.
  return randomWaves_.at(file - 1).at(level - 1);
}

}  // namespace campaign
