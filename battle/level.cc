#include "battle/level.h"

#include <algorithm>
#include <stdexcept>

#include "campaign/generator.h"
#include "campaign/wave_file.h"

namespace battle {
namespace {

using engine::Folder;
using shell::LevelIdentity;
using shell::Mode;

constexpr campaign::LevelSetup endlessSetup = {.startmoney = 69, .reactorhealth = 19, .weaponsallowed = 5};
constexpr int endlessWaveCount = 999, madnessWaveCount = 99;
constexpr int randomMaps = 48;
constexpr int casualReactorHealth = 10;
constexpr float lowered = 64;  // units, of maps under a notch

std::string enemySheet(const LevelIdentity& world) {
  std::string name = "G" + std::to_string(world.galaxy) + "_S" + std::to_string(world.system) + "_W" +
                     std::to_string(world.world) + "_level1.png";
  if (world.galaxy == 1 && world.system == 1 && world.world == 1) name = "tutorialsheet.png";
  return "images/enemysheets/enemies_" + name;
}

// Lower difficulties begin with more rings and a stronger reactor.
void applyDifficulty(Level& level, int difficulty) {
  const int steps = 3 - difficulty;
  level.money += 8 * steps;
  if (level.reactorHealth >= 2) level.reactorHealth += steps;
}

void sendAllAlongFirstPath(campaign::Waves& waves) {
  for (auto& wave : waves) {
    for (auto& enemy : wave.enemies) enemy.spawnpoint = 1;
  }
}

}  // namespace

std::string campaignMap(const LevelIdentity& level) {
  return "maps/galaxy_" + std::to_string(level.galaxy) + "_system_" + std::to_string(level.system) +
         "_world_" + std::to_string(level.world) + "_level_" + std::to_string(level.level) + ".json";
}

MapFile LevelSource::map(Folder folder, const std::string& file) const {
  auto text = read_(folder, file);
  if (!text) throw std::runtime_error(file + " is missing");
  try {
    return readMap(*text);
  } catch (const std::runtime_error& error) {
    throw std::runtime_error(file + ": " + error.what());
  }
}

campaign::Waves LevelSource::endlessWaves(int money, int count) const {
  return campaign::createnewrandomwave({.startmoney = money, .waveCount = count}, random_);
}

void LevelSource::drawRandom(const LevelRequest& request, RandomDraw& draw) const {
  if (request.again) return;
  draw.waveFile = random_(1, campaign::randomWaveFiles);
  draw.level = random_(1, campaign::levelsInWorld);
  draw.map = random_(1, randomMaps);
  draw.reactorHealth = random_(1, 4);
  draw.money = draw.waveFile == 3 ? random_(49, 62) : random_(28, 48);
}

Level LevelSource::find(const LevelRequest& request, RandomDraw& lastRandom,
                        std::shared_ptr<EndlessLevel>& lastEndless) const {
  Level level;
  MapFile map;
  LevelIdentity world = request.identity;  // whose enemies these are
  switch (request.mode) {
    case Mode::random:
      drawRandom(request, lastRandom);
      level.identity = {99, 99, 99, 99};
      level.waves = data_.randomWaves(lastRandom.waveFile, lastRandom.level);
      level.money = lastRandom.money;
      level.reactorHealth = lastRandom.reactorHealth;
      map = this->map(Folder::resources,
                      "maps/randommaps/randommap_" + std::to_string(lastRandom.map) + ".json");
      level.enemySheet = enemySheet({1, 1, lastRandom.waveFile == 3 ? 8 : 6, 1});
      level.enemyNames = {1, 1, lastRandom.waveFile == 3 ? 8 : 4, 1};
      sendAllAlongFirstPath(level.waves);
      break;

    case Mode::endlessTest:
      level.identity = {999, 999, 999, 999};
      // The choice of endless waves in casual play lasts until the menu, and draws a new level for every
      // start.
      if (!lastEndless || request.endless) {
        lastEndless = std::make_shared<EndlessLevel>();
        lastEndless->waves = endlessWaves(endlessSetup.startmoney, endlessWaveCount);
      }
      if (!lastEndless->world) {
        lastEndless->world = random_(2, 8);
        lastEndless->level = random_(1, campaign::levelsInWorld);
      }
      level.waves = lastEndless->waves;
      level.money = endlessSetup.startmoney;
      level.reactorHealth = endlessSetup.reactorhealth;
      map = this->map(Folder::resources, campaignMap({1, 1, lastEndless->world, lastEndless->level}));
      world = {1, 1, 9, 1};
      break;

    case Mode::creatorMap: {
      level.identity = {99, 99, 99, 99};
      auto waves = read_(Folder::documents, "creeps.json");
      if (!waves) throw std::runtime_error("creeps.json is missing");
      level.waves = campaign::readCreatorWaves(*waves);
      map = this->map(Folder::documents, "HXMap.json");
      if (!map.reactorHealth || !map.money)
        throw std::runtime_error("HXMap.json: there is no layer \"values\"");
      if (*map.reactorHealth < 1) throw std::runtime_error("HXMap.json: the reactor has no health");
      level.money = std::max(0, *map.money);
      level.reactorHealth = *map.reactorHealth;
      level.enemySheet = "images/enemysheets/enemies_creatormap_sheet.png";
      level.enemyNames = {1, 2, 1, 1};
      break;
    }

    case Mode::campaign:
    case Mode::casual: {
      level.identity = request.identity;
      level.identity.world = std::min(level.identity.world, progress::worldsIn(level.identity.system));
      const LevelIdentity& id = level.identity;
      const campaign::LevelSetup* setup = data_.setup(id.galaxy, id.system, id.world, id.level);
      if (!setup) throw std::runtime_error("there is no such level");
      const bool isEndless = request.mode == Mode::casual && request.endless;
      const campaign::Waves* waves = data_.waves(id.galaxy, id.system, id.world, id.level);
      if (isEndless) {
        lastEndless = std::make_shared<EndlessLevel>();
        lastEndless->waves = level.waves = endlessWaves(setup->startmoney, endlessWaveCount);
      } else {
        level.waves = waves ? *waves : endlessWaves(setup->startmoney, madnessWaveCount);
      }
      map = this->map(Folder::resources, campaignMap(id));
      level.money = setup->startmoney;
      level.reactorHealth = setup->reactorhealth;
      level.weaponsallowed = setup->weaponsallowed;
      world = isEndless ? LevelIdentity{1, 1, 9, 1} : id;
      if (request.mode == Mode::casual) {
        level.money = request.casualMoney;
        level.reactorHealth = casualReactorHealth;
        level.weaponsallowed = 5;
      }
      break;
    }
  }
  if (level.enemySheet.empty()) {
    level.enemySheet = enemySheet(world);
    level.enemyNames = world;
  }
  if (request.mode != Mode::casual) applyDifficulty(level, request.difficulty);
  level.paths = std::move(map.paths);
  level.portals = map.portals;
  return level;
}

// Tall screens show more above the content area. Maps move up into that room, and down again under a notch. A
// tablet with a notch is no taller than the content: its maps stay, or they would reach under the buy bar.
void layOut(Level& level, float visibleTop, bool hasNotch) {
  const LevelIdentity& id = level.identity;
  const bool isLow = (id.galaxy == 1 && id.system == 1 && id.world == 10) || id.galaxy == 999;
  float shift = visibleTop;
  if (hasNotch) {
    shift += std::min(lowered, -visibleTop);
  } else if (visibleTop != 0 && isLow) {
    shift += lowered;
  }
  for (Path& path : level.paths) {
    for (Point& point : path) point.y += shift;
  }
}

}  // namespace battle
