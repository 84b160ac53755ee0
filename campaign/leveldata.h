// The battle's one door to the campaign data: weapons, level setups and waves.
#pragma once

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "campaign/wave.h"
#include "campaign/weapons.h"
#include "progress/universe.h"

namespace campaign {

struct LevelSetup {
  int startmoney = 0;                // rings, before the bonus of the easier difficulties, as is the next
  int reactorhealth = 1;             // enemies that may reach the reactor; the last one destroys it
  int weaponsallowed = buyBarSlots;  // from 1 on
};

using progress::levelsInWorld;
inline constexpr int randomWaveFiles = 3;

class LevelData {
 public:
  // Gives the text of a resource such as "infofiles/weapons.json", or nothing when it cannot be read.
  using Loader = std::function<std::optional<std::string>(const std::string& name)>;

  // Reads everything at once, so that a broken file is named here and not in the middle of a battle: throws
  // std::runtime_error with the file and the place in it. Build it once in a run: `random` draws the colours
  // that stay the same until the game ends.
  LevelData(const Loader& load, const Random& random);

  WeaponCatalogue weaponInfo;

  // Null where there is no colony, and for a level of Sol's world 9 whose file is missing: generate 99 waves
  // for it.
  const Waves* waves(const progress::LevelIdentity& colony) const;
  const LevelSetup* setup(const progress::LevelIdentity& colony) const;

  // Waves of a random level: file 1 to 3, level 1 to 9.
  const Waves& randomWaves(int file, int level) const;

 private:
  struct World {
    std::array<LevelSetup, levelsInWorld> setups;
    std::array<Waves, levelsInWorld> waves;
  };
  const World* find(const progress::LevelIdentity& colony) const;

  std::map<std::array<int, 3>, World> worlds_;  // by galaxy, system and world
  std::array<std::array<Waves, levelsInWorld>, randomWaveFiles> randomWaves_;
};

}  // namespace campaign
