#include "campaign/leveldata.h"

#include <iostream>
#include <stdexcept>

#include "campaign/wave_file.h"

namespace campaign {
namespace {

using Json = nlohmann::json;

constexpr int solWorlds = 10, keplerWorlds = 3;
constexpr int madeToOrderWorld = 9;  // Sol's world whose levels have a file each

Json parse(const std::optional<std::string>& text, const std::string& name) {
  if (!text) throw std::runtime_error(name + " is missing");
  try {
    return Json::parse(*text);
  } catch (const Json::parse_error& error) {
    throw std::runtime_error(name + " is broken: " + error.what());
  }
}

// A file that holds one entry for each level of a world.
Json::array_t parseLevels(const std::optional<std::string>& text, const std::string& name) {
  Json json = parse(text, name);
  if (!json.is_array() || json.size() != levelsInWorld)
    throw std::runtime_error(name + " needs a list of " + std::to_string(levelsInWorld) + " levels");
  return json;
}

std::string levelPlace(const std::string& name, int level) {
  return name + ", level " + std::to_string(level);
}

LevelSetup readSetup(const Json& json, const std::string& place) {
  LevelSetup setup;
  try {
    setup.startmoney = json.at("startmoney").get<int>();
    setup.weaponsallowed = json.at("weaponsallowed").get<int>();
    setup.reactorhealth = json.at("reactorhealth").get<int>();
  } catch (const Json::exception& error) {
    throw std::runtime_error(place + ": " + error.what());
  }
  if (setup.startmoney < 0 || setup.reactorhealth < 1 || setup.weaponsallowed < 1 || setup.weaponsallowed > 5)
    throw std::runtime_error(place + " has a value that cannot be played");
  return setup;
}

}  // namespace

LevelData::LevelData(const Loader& load, const Random& random) {
  std::string name = "infofiles/weapons.json";
  weaponInfo = WeaponCatalogue::fromJson(parse(load(name), name), name);

  for (auto [system, worlds] : {std::pair(1, solWorlds), std::pair(2, keplerWorlds)}) {
    std::string folder = "infofiles/Galaxy_1/System_" + std::to_string(system) + "/";
    for (int world = 1; world <= worlds; ++world) {
      std::string id = "_G1_S" + std::to_string(system) + "_World" + std::to_string(world);
      name = folder + "WorldInfo" + id + ".json";
      Json::array_t setups = parseLevels(load(name), name);
      for (int level = 1; level <= levelsInWorld; ++level)
        setups_[{1, system, world, level}] = readSetup(setups[level - 1], levelPlace(name, level));

      if (system == 1 && world == madeToOrderWorld) {
        loadMadeToOrder(load, random);
      } else if (system == 1) {
        name = folder + "WaveInfo" + id + ".json";
        Json::array_t levels = parseLevels(load(name), name);
        for (int level = 1; level <= levelsInWorld; ++level)
          waves_[{1, 1, world, level}] = readWaves(levels[level - 1], levelPlace(name, level), random);
      } else {
        for (int level = 1; level <= levelsInWorld; ++level) {
          name = folder + "World" + std::to_string(world) + "/WaveInfo" + id + "_Level" +
                 std::to_string(level) + ".json";
          waves_[{1, system, world, level}] = readWaves(parse(load(name), name), name, random);
        }
      }
    }
  }

  for (int file = 1; file <= randomWaveFiles; ++file) {
    name = "infofiles/randomwaves" + (file == 1 ? "" : std::to_string(file)) + ".json";
    Json::array_t levels = parseLevels(load(name), name);
    for (int level = 1; level <= levelsInWorld; ++level)
      randomWaves_[file - 1][level - 1] = readWaves(levels[level - 1], levelPlace(name, level), random);
  }
}

// These levels can be played without their file, on waves made up for them.
void LevelData::loadMadeToOrder(const Loader& load, const Random& random) {
  for (int level = 1; level <= levelsInWorld; ++level) {
    std::string name = "autolevels/G1_S1_W9_L" + std::to_string(level) + ".json";
    try {
      waves_[{1, 1, madeToOrderWorld, level}] = readWaves(parse(load(name), name), name, random);
    } catch (const std::runtime_error& error) {
      std::cerr << error.what() << "\n";
    }
  }
}

const Waves* LevelData::waves(int galaxy, int system, int world, int level) const {
  auto found = waves_.find({galaxy, system, world, level});
  return found == waves_.end() ? nullptr : &found->second;
}

const LevelSetup* LevelData::setup(int galaxy, int system, int world, int level) const {
  auto found = setups_.find({galaxy, system, world, level});
  return found == setups_.end() ? nullptr : &found->second;
}

const Waves& LevelData::randomWaves(int file, int level) const {
  return randomWaves_.at(file - 1).at(level - 1);
}

}  // namespace campaign
