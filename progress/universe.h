// Which colonies there are. Scenes, save files and campaign data all count them by these numbers.
#pragma once

namespace progress {

// Star systems of galaxy 1, the only ones with a campaign. Sol's first world is the tutorial.
inline constexpr int sol = 1, kepler = 2;
inline constexpr int maxworldsinsystem1 = 10, maxworldsinsystem2 = 3;
inline constexpr int levelsInWorld = 9;

inline constexpr int worldsIn(int system) {
  return system == kepler ? maxworldsinsystem2 : maxworldsinsystem1;
}

// The save files have room for more.
inline constexpr int galaxies = 3, systems = 5, worlds = 20;

}  // namespace progress
