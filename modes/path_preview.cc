/*
 * Turns a map's number into its place in the campaign, reads the paths from that level's file on
 * first use and draws them small on a card. MapPaths keeps what it has read, so the drawing can be
 * repeated without touching the files.
 */
#include "modes/path_preview.h"

namespace modes {

constexpr int levels = progress::levelsInWorld, solMaps = progress::maxworldsinsystem1 * levels;

shell::LevelIdentity levelOfMap(int number) {
  const bool isKepler = number > solMaps;
  // Numbers start at 1 and run on from sol into kepler: solMaps + 1 gives index 0, which is world
  // 1, level 1 of kepler.
  const int index = number - 1 - (isKepler ? solMaps : 0);
  return {1, isKepler ? progress::kepler : progress::sol, index / levels + 1, index % levels + 1};
}

const std::vector<battle::Path>& MapPaths::paths(int number) {
  auto& entry = paths_.at(number - 1);
  if (entry) return *entry;
  // Filled before the reading, so a file that is missing or broken leaves an empty list and is not
  // tried again.
  entry.emplace();
  if (auto text =
          game_.engine.files->read(engine::Folder::resources, battle::campaignMap(levelOfMap(number)))) {
    try {
      *entry = battle::readMap(*text).paths;
    } catch (const std::exception& error) {
      game_.reportError("maps", error.what());
    }
  }
  return *entry;
}

void drawPathPreview(shell::Game& game, const engine::Ref<engine::Group>& card,
                     const std::vector<battle::Path>& paths) {
  constexpr float width = 14, centreX = 160, centreY = 196;
  auto circle = [&](battle::Point at, float size, engine::Color fill) {
    auto image = card->image("images/ordvane/pathcircle.png", size, size);
    image->moveTo(at.x - centreX, at.y - centreY);
    image->fill = fill;
  };
  // Roads as in battle: a light edge round a dark lane. The cards are dark in every theme.
  auto roads = [&](float roadWidth, engine::Color color) {
    for (const battle::Path& path : paths) {
      std::vector<engine::Point> points;
      for (const auto& point : path) points.push_back({point.x - centreX, point.y - centreY});
      card->line(points, roadWidth, color);
    }
  };
  // All edges come before all lanes; where paths cross or join, no edge then cuts through another
  // path's lane.
  roads(width * 1.5f, game.theme.GC_wavetimerbar_clickable);
  roads(width * 0.8f, engine::rgb(52, 51, 53));
  // Each path needs at least one point here. Only the first path's end is marked as the reactor.
  for (const battle::Path& path : paths) circle(path.front(), width * 1.5f, {1, 0, 0});
  if (!paths.empty()) circle(paths.front().back(), width * 1.7f, {1, 1, 0});
}

}  // namespace modes
