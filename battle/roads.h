// The enemies' paths as they lie on the ground. Where they meet and cross they are one surface.
#pragma once

#include <vector>

#include "battle/level.h"
#include "engine/display.h"

namespace battle {

class Battle;

class Roads {
 public:
  Roads(Battle& battle, const std::vector<Path>& paths, const engine::Ref<engine::Group>& layer);

  // Nothing is left within this distance of the centre; what lies next to it glows in the fire's colour.
  void burn(Point centre, float radius, engine::Color fire);

 private:
  struct Stroke {
    float width;
    float beside;  // distance from the middle of the road to that of the stroke
    engine::Color color;
    float alpha = 1;
    engine::Blend blend = engine::Blend::normal;
    Point shift = {};
  };
  struct Band {
    Stroke stroke;
    std::vector<Path> lines;
    engine::Ref<engine::Group> group;
  };
  std::vector<Stroke> strokes() const;
  void draw(const Band& band, const Path& line);
  void addArrows(const engine::Ref<engine::Group>& layer);
  void addFlame(Point place, engine::Color fire);

  Battle& battle_;
  std::vector<Path> roads_;
  std::vector<Band> bands_;  // each lies over all roads, so that none cuts through another
  std::vector<engine::Ref<engine::Image>> arrows_;
  engine::Ref<engine::Group> embers_;
};

}  // namespace battle
