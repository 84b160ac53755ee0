// The planets of a star system, one for each world, on a map that follows the finger up and down.
#pragma once

#include <functional>
#include <vector>

#include "dormant/galaxy.h"
#include "dormant/tile_map.h"
#include "shell/game.h"

namespace dormant {

using engine::Group;
using engine::Ref;

class PlanetView {
 public:
  struct Actions {
    std::function<void(int world)> choose;  // a tap on an open planet
    std::function<void()> openLevels;       // the second tap
  };

  PlanetView(shell::Game& game, const Ref<Group>& view, const Ref<engine::Timeline>& time,
             const SystemInfo& system, Actions actions);

  void select(int world);  // the selector flies there
  // The chosen planet comes forward into a corner of `overlay`, and the other ones make room.
  void bringForward(const Ref<Group>& overlay, engine::Point corner);
  void putBack();
  void frame();

 private:
  struct Planet {
    Ref<Group> all;
    Ref<engine::Node> ring;              // shown while another planet is chosen
    std::vector<Ref<engine::Node>> way;  // from the planet before it
    engine::Point place;
    bool isOpen = false;
  };
  // What moves between the map and the overlay, and where it stands on the map.
  struct Moving {
    Ref<engine::Node> node;
    engine::Point place;
    float scale;    // on the map
    float forward;  // in the overlay
  };

  void addSelector();
  void addPlanet(int world, const WorldInfo& info);
  void addInfo(const Planet& planet, const WorldInfo& info);
  void addWay(const Planet& from, Planet& to);
  bool drag(const engine::TouchEvent& touch);
  void keepInside();
  void setOthersVisible(bool visible);
  void returnToMap();

  shell::Game& game_;
  Ref<engine::Timeline> time_;
  Actions actions_;
  TileMap map_;
  Ref<Group> layer_;
  std::vector<Planet> planets_;
  int chosen_ = 1;
  Ref<Group> selector_;
  Ref<engine::Node> outerRing_, innerRing_, ringWave_, across_, down_;
  std::vector<Moving> forward_;  // empty: all stand on the map
  bool isDragged_ = false;
  float dragStart_ = 0;  // of the map's focus
};

}  // namespace dormant
