/*
 * Shows a tile map by covering only the part the camera sees with a reused set of sprites. The
 * constructor reads the file into one group for each layer, with numbers for tile layers and
 * positions for named objects, then lays the first view. From then on a caller changes the focus
 * and calls updateView once a frame. That moves the root group first and lays the tiles second,
 * since laying asks the moved groups which part of the map is visible.
 */
#include "dormant/tile_map.h"

#include <cmath>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace dormant {

using engine::Json;
using engine::Point;

TileMap::TileMap(engine::Engine& engine, const engine::Ref<engine::Group>& parent, const std::string& file,
                 float scale)
    : stage_(*engine.stage), scale_(scale) {
  const Json map = engine.files->resource(file);
  tileSize_ = {map.at("tilewidth"), map.at("tileheight")};
  size_ = {tileSize_.width * map.at("width").get<int>(), tileSize_.height * map.at("height").get<int>()};
  for (const Json& set : map.at("tilesets")) {
    // Named as seen from the map's folder.
    const auto folder = std::filesystem::path(file).parent_path();
    tileSheet_ = (folder / set.at("image").get<std::string>()).lexically_normal();
    tileCount_ = set.at("tilecount");
  }
  all = parent->group();
  all->setScale(scale);
  for (const Json& layer : map.at("layers")) {
    // The group has to be there before the layer is read, because addTiles looks it up by name.
    layers_[layer.at("name")] = all->group();
    layer.at("type") == "tilelayer" ? addTiles(layer) : addPlaces(layer);
  }
  focus = {size_.width / 2, size_.height / 2};
  lookAtFocus();
}

void TileMap::addTiles(const Json& layer) {
  Tiles tiles{layer.at("width"), layer.at("height"), layer.at("data"), layers_.at(layer.at("name")), {}};
  // Laying takes remainders by columns and rows and indexes the numbers without a check, so a zero
  // size or a short list must not get past here.
  if (tiles.columns < 1 || tiles.rows < 1 || tiles.numbers.size() != size_t(tiles.columns) * tiles.rows)
    throw std::runtime_error("a tile layer has another size than it says");
  tiles_.push_back(std::move(tiles));
}

void TileMap::addPlaces(const Json& layer) {
  for (const Json& object : layer.at("objects")) {
    // Names are shared by all layers: a later object of the same name replaces the earlier one.
    places_[object.value("name", "")] = {object.at("x"), object.at("y")};
  }
}

const engine::Ref<engine::Group>& TileMap::layer(const std::string& name) const {
  const auto found = layers_.find(name);
  if (found == layers_.end()) throw std::runtime_error("the map has no layer \"" + name + "\"");
  return found->second;
}

std::optional<Point> TileMap::place(const std::string& name) const {
  const auto found = places_.find(name);
  return found == places_.end() ? std::nullopt : std::optional(found->second);
}

void TileMap::lookAtFocus() {
  // With camera and focus equal, the step in updateView is zero whatever the tracking.
  camera_ = focus;
  updateView();
}

void TileMap::updateView() {
  // With tracking 0.25, a camera at 100 and a focus at 200, the camera goes to 125, then to
  // 143.75.
  camera_ = camera_ + (focus - camera_) * tracking;
  all->moveTo(160 - scale_ * camera_.x, 240 - scale_ * camera_.y);
  for (Tiles& tiles : tiles_) lay(tiles);
}

// Covers what the camera sees. The sprites are taken again for other places.
void TileMap::lay(Tiles& tiles) {
  const engine::Bounds& seen = stage_.visible();
  const Point from = tiles.group->fromStage({seen.left, seen.top}),
              to = tiles.group->fromStage({seen.right, seen.bottom});
  size_t used = 0;
  // The remainder of a negative index is negative in C++, so the count is added: index -1 of 10
  // becomes 9.
  const auto wrapped = [](int index, int count) { return (index % count + count) % count; };
  // Rounds down, not towards zero: a view from -5 with tiles 32 high starts at row -1, else a
  // strip would stay bare.
  for (int row = std::floor(from.y / tileSize_.height); row * tileSize_.height < to.y; ++row) {
    for (int column = std::floor(from.x / tileSize_.width); column * tileSize_.width < to.x; ++column) {
      const int number =
          tiles.numbers[wrapped(row, tiles.rows) * tiles.columns + wrapped(column, tiles.columns)];
      if (number < 1 || number > tileCount_) continue;
      // Sprites are only added when all are in use, so their number settles at the most tiles seen
      // at once.
      if (used == tiles.sprites.size()) {
        auto sprite = tiles.group->sprite({tileSheet_, tileSize_.width, tileSize_.height},
                                          {{"tiles", engine::frameRange(1, tileCount_)}});
        sprite->toBack();
        tiles.sprites.push_back(sprite);
      }
      const auto& sprite = tiles.sprites[used++];
      sprite->setFrame(number);
      sprite->moveTo((column + 0.5f) * tileSize_.width, (row + 0.5f) * tileSize_.height);
      sprite->visible = true;
    }
  }
  for (; used < tiles.sprites.size(); ++used) tiles.sprites[used]->visible = false;
}

}  // namespace dormant
