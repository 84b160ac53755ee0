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

constexpr campaign::LevelSetup endlessSetup = {
    .startmoney = 69, .reactorhealth = 19, .weaponsallowed = campaign::buyBarSlots};
constexpr int endlessWaveCount = 999, madnessWaveCount = 99;
constexpr int randomMaps = 48, toughWaveFile = 3;
constexpr int casualReactorHealth = 10;
constexpr LevelIdentity endlessEnemies = {1, progress::sol, 9, 1};  // the world that lends its creeps
constexpr float lowered = 64;                                       // units, of maps under a notch

std::string enemySheet(const LevelIdentity& world) {
  std::string name = "G" + std::to_string(world.galaxy) + "_S" + std::to_string(world.system) + "_W" +
                     std::to_string(world.world) + "_level1.png";
  if (world.system == progress::sol && world.world == 1) name = "tutorialsheet.png";
  return "images/enemysheets/enemies_" + name;
}

// Lower difficulties begin with more rings and a stronger reactor.
void applyDifficulty(Level& level, int difficulty) {
  const int steps = 3 - difficulty;
  level.money += 8 * steps;
  if (level.reactorHealth >= 2) level.reactorHealth += steps;
}

void showEnemiesOf(const LevelIdentity& world, Level& level) {
  level.enemySheet = enemySheet(world);
  level.enemyNames = world;
}

void lay(MapFile map, Level& level) {
  level.paths = std::move(map.paths);
  level.portals = map.portals;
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

Level LevelSource::find(const LevelRequest& request, RandomDraw& lastRandom,
                        std::shared_ptr<EndlessLevel>& lastEndless) const {
  Level level;
  switch (request.mode) {
    case Mode::random:
      if (!request.again) lastRandom = drawRandom();
      level = findRandom(lastRandom);
      break;
    case Mode::endlessTest:
      level = findEndlessTest(request, lastEndless);
      break;
    case Mode::creatorMap:
      level = findDownloaded();
      break;
    case Mode::campaign:
    case Mode::casual:
      level = findInCampaign(request, lastEndless);
      break;
  }
  if (request.mode != Mode::casual) applyDifficulty(level, request.difficulty);
  return level;
}

RandomDraw LevelSource::drawRandom() const {
  RandomDraw draw;
  draw.waveFile = random_(1, campaign::randomWaveFiles);
  draw.level = random_(1, campaign::levelsInWorld);
  draw.map = random_(1, randomMaps);
  draw.reactorHealth = random_(1, 4);
  draw.money = draw.waveFile == toughWaveFile ? random_(49, 62) : random_(28, 48);
  return draw;
}

Level LevelSource::findRandom(const RandomDraw& draw) const {
  Level level;
  level.identity = shell::randomLevel;
  level.waves = data_.randomWaves(draw.waveFile, draw.level);
  sendAllAlongFirstPath(level.waves);
  lay(map(Folder::resources, "maps/randommaps/randommap_" + std::to_string(draw.map) + ".json"), level);
  level.money = draw.money;
  level.reactorHealth = draw.reactorHealth;
  const bool isTough = draw.waveFile == toughWaveFile;
  level.enemySheet = enemySheet({1, progress::sol, isTough ? 8 : 6, 1});
  level.enemyNames = {1, progress::sol, isTough ? 8 : 4, 1};
  return level;
}

Level LevelSource::findEndlessTest(const LevelRequest& request, std::shared_ptr<EndlessLevel>& last) const {
  // The choice of endless waves in casual play lasts until the menu, and draws a new level for every start.
  if (!last || request.endless) {
    last = std::make_shared<EndlessLevel>();
    last->waves = endlessWaves(endlessSetup.startmoney, endlessWaveCount);
  }
  if (!last->world) {
    last->world = random_(2, 8);
    last->level = random_(1, campaign::levelsInWorld);
  }
  Level level;
  level.identity = shell::endlessTestLevel;
  level.waves = last->waves;
  lay(map(Folder::resources, campaignMap({1, progress::sol, last->world, last->level})), level);
  level.money = endlessSetup.startmoney;
  level.reactorHealth = endlessSetup.reactorhealth;
  showEnemiesOf(endlessEnemies, level);
  return level;
}

Level LevelSource::findDownloaded() const {
  auto waves = read_(Folder::documents, "creeps.json");
  if (!waves) throw std::runtime_error("creeps.json is missing");
  Level level;
  level.identity = shell::randomLevel;
  level.waves = campaign::readCreatorWaves(*waves);
  MapFile map = this->map(Folder::documents, "HXMap.json");
  if (!map.reactorHealth || !map.money) throw std::runtime_error("HXMap.json: there is no layer \"values\"");
  if (*map.reactorHealth < 1) throw std::runtime_error("HXMap.json: the reactor has no health");
  level.money = std::max(0, *map.money);
  level.reactorHealth = *map.reactorHealth;
  lay(std::move(map), level);
  level.enemySheet = "images/enemysheets/enemies_creatormap_sheet.png";
  level.enemyNames = {1, progress::kepler, 1, 1};
  return level;
}

Level LevelSource::findInCampaign(const LevelRequest& request, std::shared_ptr<EndlessLevel>& last) const {
  LevelIdentity id = request.identity;
  id.world = std::min(id.world, progress::worldsIn(id.system));
  const campaign::LevelSetup* setup = data_.setup(id.galaxy, id.system, id.world, id.level);
  if (!setup) throw std::runtime_error("there is no such level");
  const bool isCasual = request.mode == Mode::casual, isEndless = isCasual && request.endless;
  Level level;
  level.identity = id;
  if (isEndless) {
    level.waves = endlessWaves(setup->startmoney, endlessWaveCount);
    last = std::make_shared<EndlessLevel>(EndlessLevel{level.waves});
  } else {
    const campaign::Waves* waves = data_.waves(id.galaxy, id.system, id.world, id.level);
    level.waves = waves ? *waves : endlessWaves(setup->startmoney, madnessWaveCount);
  }
  lay(map(Folder::resources, campaignMap(id)), level);
  level.money = isCasual ? request.casualMoney : setup->startmoney;
  level.reactorHealth = isCasual ? casualReactorHealth : setup->reactorhealth;
  level.weaponsallowed = isCasual ? campaign::buyBarSlots : setup->weaponsallowed;
  showEnemiesOf(isEndless ? endlessEnemies : id, level);
  return level;
}

// Tall screens show more above the content area. Maps move up into that room, and down again under a notch. A
// tablet with a notch is no taller than the content: its maps stay, or they would reach under the buy bar.
void layOut(Level& level, float visibleTop, bool hasNotch) {
  const LevelIdentity& id = level.identity;
  const bool isLow = (id.system == progress::sol && id.world == progress::maxworldsinsystem1) ||
                     id == shell::endlessTestLevel;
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
