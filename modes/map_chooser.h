// The campaign's maps as cards, one of them in the middle; arrows and swipes bring the others. Its number
// stands below.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "modes/path_preview.h"
#include "widgets/carousel.h"

namespace modes {

using engine::Group;
using engine::Ref;

struct MapChooserOptions {
  float y, numberY;
  float scale = 0.33f;  // of a card and of the map on it, which is 320 by 400 units large
  std::string ground = "images/ordvane/casualbg.png";
  std::function<bool(int)> canBeSelected = {};  // every map without
  std::function<void(int)> whenMoved = {};      // with the map that comes to the middle
  std::function<void(int)> whenChosen = {};     // by a tap; the button lock is closed
};

class MapChooser {
 public:
  MapChooser(shell::Game& game, const Ref<engine::Timeline>& time, const Ref<Group>& parent,
             std::shared_ptr<MapPaths> maps, int map, MapChooserOptions options);

  int map() const { return map_; }

 private:
  void addCard();
  Ref<engine::Node> addArrow(const std::string& name, float x, bool next);
  void drawAround(int map);
  void follow();
  void showArrows();
  bool canBeSelected(int map) const { return !options_.canBeSelected || options_.canBeSelected(map); }

  shell::Game& game_;
  Ref<engine::Timeline> time_;
  Ref<Group> parent_;
  std::shared_ptr<MapPaths> maps_;
  MapChooserOptions options_;
  widgets::Carousel carousel_;
  std::vector<Ref<Group>> cards_;
  Ref<engine::Text> number_;
  Ref<engine::Node> left_, right_;
  int map_;
};

}  // namespace modes
