/*
 * Maps a level's system and world, both counted from 1, to a light colour, two picture paths and a
 * shape flag.
 */
#include "shell/world_look.h"

#include <vector>

namespace shell {

std::optional<WorldLook> lookOf(const LevelIdentity& level) {
  static const std::vector<Color> systems[] = {
      {palette::kepler, rgb(176, 200, 240), rgb(255, 112, 56), rgb(214, 158, 112), rgb(112, 140, 240),
       rgb(255, 184, 70), rgb(226, 232, 70), rgb(70, 240, 180), rgb(255, 62, 84), rgb(160, 96, 255)},
      {rgb(84, 220, 110), rgb(214, 110, 255), rgb(64, 150, 255)},
  };
  if (level.system < 1 || level.system > 2) return {};
  const std::vector<Color>& lights = systems[level.system - 1];
  // Each system has its own number of worlds, ten and three, so world 3 of system 2 gives
  // "2_3.png" and world 4 gives nothing.
  if (level.world < 1 || level.world > static_cast<int>(lights.size())) return {};
  const std::string name = std::to_string(level.system) + "_" + std::to_string(level.world) + ".png";
  const bool isGlobe = level.system == 2 || level.world <= 3 || level.world == 6 || level.world == 7;
  return WorldLook{lights[level.world - 1], "images/look/world_" + name, "images/look/ground_" + name,
                   isGlobe};
}

}  // namespace shell
