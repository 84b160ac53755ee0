// A map from a tile-map editor on the display: tiles for the ground, named places for what a scene puts on
// it, and a camera.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/engine.h"

namespace dormant {

class TileMap {
 public:
  // Throws when the file is missing or is no map. The map is shown at this scale.
  TileMap(engine::Engine& engine, const engine::Ref<engine::Group>& parent, const std::string& file,
          float scale);

  // A layer of either kind, to put objects on it in the map's own units. Throws when there is none.
  const engine::Ref<engine::Group>& layer(const std::string& name) const;
  // Where an object of this name lies, in any layer.
  std::optional<engine::Point> place(const std::string& name) const;
  engine::Size size() const { return size_; }

  // What the camera brings to the middle of the screen, in the map's units.
  engine::Point focus;
  // The share of the way to its focus that the camera goes in a frame.
  float tracking = 1;
  void lookAtFocus();  // at once
  void updateView();   // once a frame

  engine::Ref<engine::Group> all;

 private:
  // The ground has no end: tiles go on from the beginning beyond the layer's edges.
  struct Tiles {
    int columns, rows;
    std::vector<int> numbers;  // in the tile set; 0: none
    engine::Ref<engine::Group> group;
    std::vector<engine::Ref<engine::Sprite>> sprites;
  };
  void addTiles(const engine::Json& layer);
  void addPlaces(const engine::Json& layer);
  void lay(Tiles& tiles);

  const engine::Stage& stage_;
  const float scale_;
  engine::Size size_, tileSize_;
  std::string tileSheet_;
  int tileCount_ = 0;
  engine::Point camera_;
  std::map<std::string, engine::Ref<engine::Group>> layers_;
  std::map<std::string, engine::Point> places_;
  std::vector<Tiles> tiles_;
};

}  // namespace dormant
