// The ground as a cloth of small tiles: something that shakes it pushes their corners outwards in four rings,
// and they spring back.
#pragma once

#include <vector>

#include "battle/field.h"

namespace dormant {

using battle::Point;

// The corners, without a picture. Places are relative to the cloth's top left one.
class Ripple {
 public:
  static constexpr int columns = 23, rows = 37;  // of tiles
  static constexpr float tile = 16;

  // False when there is no corner in the square round the circle. Several can run at the same time.
  bool start(Point centre, float radius);
  void advance(double ms);
  bool isStill() const { return shocks_.empty(); }
  // How far a corner is from its place; counted from 0, there is one more of them than of tiles.
  Point offset(int column, int row) const;

 private:
  struct Shock {
    Point centre;
    float radius;
    double age = 0;  // ms
  };
  std::vector<Shock> shocks_;
};

class RipplingMap : public battle::MapView {
 public:
  struct Radii {
    float shot = 0, wave = 0, end = 0;  // 0: the ground stays still
  };
  explicit RipplingMap(Radii radii) : radii_(radii) {}

  engine::Ref<engine::Group> place(battle::Battle& battle) override;
  void frame() override;
  bool hasOwnGround() const override { return true; }
  void shake(Point inField, Shock shock) override;

 private:
  void bend();

  const Radii radii_;
  battle::Battle* battle_ = nullptr;
  Ripple ripple_;
  std::vector<engine::Ref<engine::Sprite>> tiles_;
  double lastFrame_ = 0;
  float scale_ = 1;  // of the cloth, which covers long screens too
};

}  // namespace dormant
