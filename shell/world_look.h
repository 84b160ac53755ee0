// What tells the campaign's worlds apart: on the map, and on the ground of their colonies.
#pragma once

#include <optional>
#include <string>

#include "shell/level_order.h"

namespace shell {

struct WorldLook {
  Color light;
  std::string picture;  // small and sharp
  std::string ground;   // to be shown large and faint
  bool isGlobe;         // else a rock, a wreck or a portal
};
// Nothing for random levels and the like.
std::optional<WorldLook> lookOf(const LevelIdentity& level);

}  // namespace shell
