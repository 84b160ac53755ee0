// Which colonies there are. Scenes, save files and campaign data all count them by these numbers.
#pragma once

namespace progress {

// Star systems of galaxy 1, the only ones with a campaign. Sol's first world is the tutorial.
inline constexpr int sol = 1, kepler = 2;
inline constexpr int maxworldsinsystem1 = 10, maxworldsinsystem2 = 3;
inline constexpr int levelsInWorld = 9;
// Maps are numbered from 1 on, Sol's first.
inline constexpr int campaignMaps = (maxworldsinsystem1 + maxworldsinsystem2) * levelsInWorld;

// A colony, or with any level its world.
struct LevelIdentity {
  int galaxy = 1, system = sol, world = 1, level = 1;
  bool operator==(const LevelIdentity&) const = default;

  constexpr bool isIn(int starSystem) const { return galaxy == 1 && system == starSystem; }
  constexpr bool isTutorial() const { return isIn(sol) && world == 1; }
};

inline constexpr int worldsIn(int system) {
  return system == kepler ? maxworldsinsystem2 : maxworldsinsystem1;
}

// The save files have room for more.
inline constexpr int galaxies = 3, systems = 5, worlds = 20;
constexpr bool hasRoomFor(const LevelIdentity& world) {
  return world.galaxy >= 1 && world.galaxy <= galaxies && world.system >= 1 && world.system <= systems &&
         world.world >= 1 && world.world <= worlds;
}

}  // namespace progress
