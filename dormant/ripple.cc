/*
 * Shakes the battle's ground by moving the corners of its tiles. RipplingMap::place lays the tiles
 * and must come first, since it sets battle_ and the scale; shake starts a shock in the cloth's
 * own measure; frame ages the shocks by battle time, and bend writes the summed offsets into the
 * tiles. Ripple holds the running shocks and works out the offsets.
 */
#include "dormant/ripple.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "battle/battle.h"

namespace dormant {
namespace {

struct Ring {
  float reach;  // part of the radius; a corner belongs to the first ring that reaches it
  float scale;  // to which it grows
  double out, outDelay, back, backDelay;  // ms
};
constexpr Ring rings[] = {{0.25f, 1.6f, 250, 1, 550, 1},
                          {0.5f, 1.4f, 270, 2, 850, 2},
                          {0.75f, 1.15f, 270, 3, 700, 3},
                          {1, 1.05f, 280, 4, 960, 4}};
// 284 is 280 + 4 and 964 is 960 + 4 from the last ring, the slowest of the four. A slower ring in
// the table needs new numbers here, or advance() drops its shock too early.
constexpr double turn = 284, length = turn + 964;  // the outer ring has grown; it is back
constexpr float halfCorner = 1;

double springBack(double part) {
  if (part <= 0) return 0;
  if (part >= 1) return 1;
  // Runs past 1 and settles: at part 0.15 it is about 1.35, so the ground swings a little inwards.
  return 1 + std::pow(2, -10 * part) * std::sin((part - 0.075) * 2 * std::numbers::pi / 0.3);
}

float scaleOf(const Ring& ring, double age) {
  const double grown = std::clamp((std::min(age, turn) - ring.outDelay) / ring.out, 0.0, 1.0);
  const double back = springBack((age - turn - ring.backDelay) / ring.back);
  return 1 + (ring.scale - 1) * static_cast<float>(grown * grown * (1 - back));
}

}  // namespace

bool Ripple::start(Point centre, float radius) {
  // Takes the nearest corner on one axis, kept on the cloth: a middle at -10 has its nearest at 0,
  // too far for a radius of 8.
  const auto hasCorner = [radius](float middle, int last) {
    const float nearest = std::clamp(std::round(middle / tile), 0.f, static_cast<float>(last)) * tile;
    return std::abs(nearest - middle) < radius;
  };
  if (!hasCorner(centre.x, columns) || !hasCorner(centre.y, rows)) return false;
  shocks_.push_back({centre, radius});
  return true;
}

void Ripple::advance(double ms) {
  for (Shock& shock : shocks_) shock.age += ms;
  std::erase_if(shocks_, [](const Shock& shock) { return shock.age >= length; });
}

Point Ripple::offset(int column, int row) const {
  const Point place = {column * tile, row * tile};
  Point sum;
  for (const Shock& shock : shocks_) {
    const Point way = place - shock.centre;
    const float distance = std::hypot(way.x, way.y);
    for (const Ring& ring : rings) {
      // With radius 100 a corner 40 away is past the first ring (26) and in the second (51); fully
      // grown, that moves it 16 outwards.
      if (distance > ring.reach * shock.radius + halfCorner) continue;
      sum = sum + way * (scaleOf(ring, shock.age) - 1);
      break;
    }
  }
  return sum;
}

engine::Ref<engine::Group> RipplingMap::place(battle::Battle& battle) {
  battle_ = &battle;
  auto cloth = battle.map->group();
  cloth->moveTo(battle.game.left(), battle.game.top());
  scale_ = std::max(1.f, battle.game.height() / (Ripple::rows * Ripple::tile));
  cloth->setScale(scale_);
  for (int row = 0; row < Ripple::rows; ++row) {
    for (int column = 0; column < Ripple::columns; ++column) {
      // The picture has one more frame in a row than is laid, so row 1 begins at frame 25.
      const int frame = row * (Ripple::columns + 1) + column + 1;
      auto tile = cloth->sprite({"images/ordvane/emptylevelbg.png", Ripple::tile, Ripple::tile},
                                {{"ground", {frame}}});
      tile->moveTo((column + 0.5f) * Ripple::tile, (row + 0.5f) * Ripple::tile);
      tiles_.push_back(tile);
    }
  }
  return MapView::place(battle);
}

void RipplingMap::shake(Point inField, Shock shock) {
  const float radius = shock == Shock::shot ? radii_.shot : shock == Shock::wave ? radii_.wave : radii_.end;
  const Point corner = {battle_->game.left(), battle_->game.top()};
  if (radius > 0) ripple_.start((battle_->field->toScreen(inField) - corner) * (1 / scale_), radius / scale_);
}

void RipplingMap::frame() {
  const double now = battle_->time->now(), ms = now - lastFrame_;
  // Kept up even while the ground is still, or the next shock would jump ahead by the whole pause.
  lastFrame_ = now;
  if (ms <= 0 || ripple_.isStill()) return;
  ripple_.advance(ms);
  // Also runs after the last shock has ended, which sets the corners back to 0.
  bend();
}

void RipplingMap::bend() {
  constexpr int across = Ripple::columns + 1;
  std::vector<Point> offsets;  // each corner belongs to four tiles
  for (int row = 0; row <= Ripple::rows; ++row) {
    for (int column = 0; column < across; ++column) offsets.push_back(ripple_.offset(column, row));
  }
  for (int row = 0; row < Ripple::rows; ++row) {
    for (int column = 0; column < Ripple::columns; ++column) {
      auto& corners = tiles_[row * Ripple::columns + column]->corners;
      corners.clear();
      for (const auto& [right, down] : {std::pair{0, 0}, {1, 0}, {1, 1}, {0, 1}}) {
        const Point offset = offsets[(row + down) * across + column + right];
        corners.insert(corners.end(), {offset.x, offset.y});
      }
    }
  }
}

}  // namespace dormant
