// Small pictures of the campaign's paths, for screens on which a map is chosen.
#pragma once

#include <optional>
#include <vector>

#include "battle/level.h"
#include "engine/display.h"
#include "shell/game.h"

namespace modes {

using progress::campaignMaps;

shell::LevelIdentity levelOfMap(int number);

// The paths of all campaign maps; each file is read once. Empty for a map that cannot be read.
class MapPaths {
 public:
  explicit MapPaths(shell::Game& game) : game_(game), paths_(campaignMaps) {}
  const std::vector<battle::Path>& paths(int number);

 private:
  shell::Game& game_;
  std::vector<std::optional<std::vector<battle::Path>>> paths_;
};

// Draws a map round the card's origin, 320 by 400 units large: a red circle where enemies enter, a yellow one
// at the reactor.
void drawPathPreview(shell::Game& game, const engine::Ref<engine::Group>& card,
                     const std::vector<battle::Path>& paths);

}  // namespace modes
