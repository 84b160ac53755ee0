/*
 * Turns the "galaxy.json" resource into nested galaxies, systems and worlds, and gives every world
 * its own copy of one common list of level names.
 */
#include "dormant/galaxy.h"

#include <nlohmann/json.hpp>

namespace dormant {

using engine::Json;

std::vector<GalaxyInfo> createGalaxyInfo(const engine::Files& files) {
  const Json description = files.resource("galaxy.json");
  const std::vector<std::string> levelNames = description.at("levels");
  std::vector<GalaxyInfo> galaxies;
  for (const Json& galaxy : description.at("galaxies")) {
    // The reference holds for this round only, as the next emplace_back may move the elements. A
    // missing key makes at() throw.
    GalaxyInfo& info = galaxies.emplace_back(GalaxyInfo{galaxy.at("name"), galaxy.at("knownSystems"), {}});
    for (const Json& system : galaxy.at("systems")) {
      info.systems.push_back({system.at("name"), system.at("knownPlanets"), system.at("knownMoons"), {}});
      for (const Json& world : system.at("worlds")) {
        info.systems.back().worlds.push_back({world.at("name"), world.at("type"), levelNames});
      }
    }
  }
  return galaxies;
}

}  // namespace dormant
