/*
 * Builds the level to be played: find picks a source by game mode, which gathers waves, map,
 * money, reactor and enemy pictures, and then adds the bonus for lower difficulties. Missing files
 * and unknown campaign levels end in a std::runtime_error. Afterwards layOut and keepAbove fit the
 * paths to the screen, changing the level in place.
 */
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
constexpr int mostMoney = 1'000'000, mostReactorHealth = 999;       // of a downloaded map
constexpr LevelIdentity endlessEnemies = {1, progress::sol, 9, 1};  // the world that lends its creeps
constexpr float lowered = 64;                                       // units, of maps under a notch

std::string enemySheet(const LevelIdentity& world) {
  std::string name = "G" + std::to_string(world.galaxy) + "_S" + std::to_string(world.system) + "_W" +
                     std::to_string(world.world) + "_level1.png";
  if (world.isTutorial()) name = "tutorialsheet.png";
  return "images/enemysheets/enemies_" + name;
}

// Lower difficulties begin with more rings and a stronger reactor.
void applyDifficulty(Level& level, int difficulty) {
  // Difficulty 3 adds nothing; difficulty 1 makes two steps, so 16 rings and 2 health.
  const int steps = 3 - difficulty;
  level.money += 8 * steps;
  // A reactor with a single point of health keeps just that, whatever the difficulty.
  if (level.reactorHealth >= 2) level.reactorHealth += steps;
}

// Portals are indices into the paths, so both have to come from the same map.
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

void showEnemiesOf(const LevelIdentity& world, Level& level) {
  level.enemySheet = enemySheet(world);
  level.enemyNames = world;
}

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
    // readMap gets only the text, so the file's name is added to its message here.
    throw std::runtime_error(file + ": " + error.what());
  }
}

campaign::Waves LevelSource::endlessWaves(int money, int count) const {
  return campaign::createnewrandomwave({.startmoney = money, .waveCount = count}, random_);
}

Level LevelSource::find(const shell::LevelOrder& order, int difficulty) const {
  // Returned before applyDifficulty, which would otherwise add its bonus a second time.
  if (order.again) return *order.again;
  Level level = order.mode == Mode::random        ? findRandom()
                : order.mode == Mode::endlessTest ? findEndlessTest()
                : order.mode == Mode::creatorMap  ? findDownloaded()
                                                  : findInCampaign(order);
  // Casual levels take their money from the order and have a fixed reactor, which no difficulty
  // changes.
  if (order.mode != Mode::casual) applyDifficulty(level, difficulty);
  return level;
}

Level LevelSource::findRandom() const {
  const int waveFile = random_(1, campaign::randomWaveFiles);
  const bool isTough = waveFile == toughWaveFile;
  Level level;
  level.identity = shell::randomLevel;
  level.waves = data_.randomWaves(waveFile, random_(1, campaign::levelsInWorld));
  // The waves are drawn apart from the map, so their own spawnpoints need not suit its portals.
  sendAllAlongFirstPath(level.waves);
  const int number = random_(1, randomMaps);
  lay(map(Folder::resources, "maps/randommaps/randommap_" + std::to_string(number) + ".json"), level);
  level.reactorHealth = random_(1, 4);
  level.money = isTough ? random_(49, 62) : random_(28, 48);
  // Unless the level is tough, pictures and names come from different worlds, so showEnemiesOf,
  // which takes one world for both, does not fit.
  level.enemySheet = enemySheet({1, progress::sol, isTough ? 8 : 6, 1});
  level.enemyNames = {1, progress::sol, isTough ? 8 : 4, 1};
  return level;
}

Level LevelSource::findEndlessTest() const {
  Level level;
  level.identity = shell::endlessTestLevel;
  level.waves = endlessWaves(endlessSetup.startmoney, endlessWaveCount);
  const int world = random_(2, 8), colony = random_(1, campaign::levelsInWorld);
  lay(map(Folder::resources, campaignMap({1, progress::sol, world, colony})), level);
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
  // Money of -5 becomes 0, and health of 5000 becomes 999 below; the difficulty bonus is added on
  // top afterwards.
  level.money = std::clamp(*map.money, 0, mostMoney);
  level.reactorHealth = std::min(*map.reactorHealth, mostReactorHealth);
  lay(std::move(map), level);
  level.enemySheet = "images/enemysheets/enemies_creatormap_sheet.png";
  level.enemyNames = {1, progress::kepler, 1, 1};
  return level;
}

Level LevelSource::findInCampaign(const shell::LevelOrder& order) const {
  LevelIdentity id = order.level;
  // A world beyond the system's last becomes the last one. Setup, waves, map and identity all
  // follow this corrected id.
  id.world = std::min(id.world, progress::worldsIn(id.system));
  const campaign::LevelSetup* setup = data_.setup(id);
  if (!setup) throw std::runtime_error("there is no such level");
  const bool isCasual = order.mode == Mode::casual, isEndless = isCasual && order.endless;
  Level level;
  level.identity = id;
  if (isEndless) {
    level.waves = endlessWaves(setup->startmoney, endlessWaveCount);
  } else {
    const campaign::Waves* waves = data_.waves(id);
    // A level without stored waves gets 99 generated ones, based on its starting money.
    level.waves = waves ? *waves : endlessWaves(setup->startmoney, madnessWaveCount);
  }
  lay(map(Folder::resources, campaignMap(id)), level);
  level.money = isCasual ? order.money : setup->startmoney;
  level.reactorHealth = isCasual ? casualReactorHealth : setup->reactorhealth;
  level.weaponsallowed = isCasual ? campaign::buyBarSlots : setup->weaponsallowed;
  showEnemiesOf(isEndless ? endlessEnemies : id, level);
  return level;
}

// Tall screens show more above and below the content area. Maps move up into that room, and down again under
// a notch; those of the last worlds lie lower everywhere. No map goes down farther than the screen does.
void layOut(Level& level, float visibleTop, bool hasNotch) {
  const LevelIdentity& id = level.identity;
  const bool isLow = (id.system == progress::sol && id.world == progress::maxworldsinsystem1) ||
                     id == shell::endlessTestLevel;
  float shift = visibleTop;
  if (hasNotch) {
    // With visibleTop at -44 the map stays where it was drawn, as -44 + 44 is 0; at -80 the limit
    // of 64 leaves it 16 higher.
    shift += std::min(lowered, -visibleTop);
  } else if (isLow) {
    // These maps may end up lower than drawn: -20 gives -20 + 40, so 20 lower, while -80 gives -80
    // + 64, so 16 higher.
    shift += std::min(lowered, -2 * visibleTop);
  }
  for (Path& path : level.paths) {
    for (Point& point : path) point.y += shift;
  }
}

void keepAbove(Level& level, float lowest) {
  float top = lowest, bottom = lowest;
  for (const Path& path : level.paths) {
    for (const Point& point : path) top = std::min(top, point.y), bottom = std::max(bottom, point.y);
  }
  // Nothing reaches below the limit, so the map stays as it is. Past this line bottom is greater
  // than top, which keeps the divisor from being zero.
  if (bottom == lowest) return;
  for (Path& path : level.paths) {
    // Squeezed evenly towards the upper edge: with top 100, bottom 500 and lowest 400, a point at
    // 300 goes to 100 + 200 * 300 / 400 = 250, and one at 500 to 400.
    for (Point& point : path) point.y = top + (point.y - top) * (lowest - top) / (bottom - top);
  }
}

}  // namespace battle
