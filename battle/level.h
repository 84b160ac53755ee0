// What is played: waves, paths, money and reactor. Where a level comes from depends on the game mode; the
// battle itself does not know.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "battle/geometry.h"
#include "campaign/leveldata.h"
#include "shell/game.h"

namespace battle {

using Path = std::vector<Point>;  // from the portal to the reactor, at least two points

// A map file: up to four paths, and the values that a downloaded map brings along. The first path ends at the
// reactor.
struct MapFile {
  std::vector<Path> paths;
  std::array<int, 4> portals = {};  // index in `paths` of spawnpoint 1 to 4; one that is missing is the first
  std::optional<int> reactorHealth, money;
};
// Throws std::runtime_error that says what is wrong.
MapFile readMap(const std::string& text);
std::string campaignMap(const shell::LevelIdentity& level);  // the resource with the map of a campaign level

struct Level {
  shell::LevelIdentity identity;
  campaign::Waves waves;
  std::vector<Path> paths;          // in the field's units
  std::array<int, 4> portals = {};  // index in `paths` of spawnpoint 1 to 4
  int money = 0, reactorHealth = 1;
  int weaponsallowed = campaign::buyBarSlots;
  std::string enemySheet;           // picture of its enemies
  shell::LevelIdentity enemyNames;  // the world whose names they bear
  // Both in place of what every other level has: how a kind is called, how all of them walk and die.
  std::function<std::string(int kind)> enemyTitle;
  std::vector<engine::Sequence> enemySequences;

  const Path& path(int spawnpoint) const {
    return paths[spawnpoint >= 1 && spawnpoint <= 4 ? portals[spawnpoint - 1] : 0];
  }
};

void showEnemiesOf(const shell::LevelIdentity& world, Level& level);  // their pictures and names

// Moves the paths to where they lie on this screen; `visibleTop` is its upper edge, 0 or above the content
// area.
void layOut(Level& level, float visibleTop, bool hasNotch);
// Makes a map lower that would reach below this height; its upper edge stays.
void keepAbove(Level& level, float lowest);

// Works out everything but where the map lies on the screen. Throws std::runtime_error when a file is missing
// or broken.
class LevelSource {
 public:
  using Read = std::function<std::optional<std::string>(engine::Folder folder, const std::string& file)>;
  LevelSource(const campaign::LevelData& data, Read read, campaign::Random random)
      : data_(data), read_(std::move(read)), random_(std::move(random)) {}

  // A retry gets the level that was played.
  Level find(const shell::LevelOrder& order, int difficulty) const;

 private:
  MapFile map(engine::Folder folder, const std::string& file) const;
  campaign::Waves endlessWaves(int money, int count) const;
  Level findRandom() const;
  Level findEndlessTest() const;
  Level findDownloaded() const;
  Level findInCampaign(const shell::LevelOrder& order) const;

  const campaign::LevelData& data_;
  Read read_;
  campaign::Random random_;
};

}  // namespace battle
