// What the planet map tells of the campaign's galaxies, star systems and worlds.
#pragma once

#include <string>
#include <vector>

#include "engine/files.h"

namespace dormant {

struct WorldInfo {
  std::string name, type;
  std::vector<std::string> levelNames;  // one for each colony
};

struct SystemInfo {
  std::string name;
  int knownPlanets = 0, knownMoons = 0;
  std::vector<WorldInfo> worlds;
};

struct GalaxyInfo {
  std::string name;
  int knownSystems = 0;
  std::vector<SystemInfo> systems;
};

std::vector<GalaxyInfo> createGalaxyInfo(const engine::Files& files);

}  // namespace dormant
