#include "menu/far_roads.h"

#include <cmath>
#include <numbers>

namespace menu {
namespace {

using engine::Color;
using engine::Point;
using engine::Ref;
using engine::rgb;

using Road = std::vector<Point>;

struct Creep {
  int kind;  // on its sheet, which has eight pictures for each, four of them steps
  Color color;
  float start;  // how far along the road it is when the screen opens
  float speed;  // units a second
};

Color mix(Color a, Color b, float share) {
  return {a.r + (b.r - a.r) * share, a.g + (b.g - a.g) * share, a.b + (b.b - a.b) * share};
}

float distance(Point a, Point b) { return std::hypot(b.x - a.x, b.y - a.y); }

float length(const Road& road) {
  float sum = 0;
  for (size_t i = 1; i < road.size(); ++i) sum += distance(road[i - 1], road[i]);
  return sum;
}

// Puts a creep where it is after `way` units and turns it along the road; it is drawn facing down.
void place(const Ref<engine::Sprite>& creep, const Road& road, float way) {
  for (size_t i = 1; i < road.size(); ++i) {
    const Point from = road[i - 1], to = road[i];
    const float step = distance(from, to);
    if (way > step && i + 1 < road.size()) {
      way -= step;
      continue;
    }
    creep->moveTo(from.x + (to.x - from.x) * way / step, from.y + (to.y - from.y) * way / step);
    creep->rotation = std::atan2(to.y - from.y, to.x - from.x) * 180 / std::numbers::pi_v<float> - 90;
    return;
  }
}

void addRoad(shell::Game& game, const Ref<engine::Group>& roads, const Ref<engine::Timeline>& time,
             const Road& road, const std::vector<Creep>& creeps) {
  const Color ground = game.theme.GC_levelBG;
  roads->line(road, 15.2f, mix(ground, game.theme.GC_wavetimerbar_clickable, 0.3f));
  roads->line(road, 13.8f, ground);
  for (const Creep& creep : creeps) {
    auto sprite = roads->sprite({"images/enemysheets/enemies_creatormap_sheet.png", 16, 16},
                                {{"walk", engine::frameRange((creep.kind - 1) * 8 + 1, 4), 480}});
    sprite->fill = creep.color;
    sprite->alpha = 0.4f;
    sprite->play();
    time->onFrame([=, way = creep.start, whole = length(road), speed = creep.speed / 60]() mutable {
      way = std::fmod(way + speed, whole);
      place(sprite, road, way);
    });
  }
}

}  // namespace

Ref<engine::Group> addFarRoads(shell::Game& game, const Ref<engine::Group>& view,
                               const Ref<engine::Timeline>& time) {
  auto roads = view->group();
  // They come from beyond the edges, wherever these are.
  const float left = game.left() - 12, right = game.right() + 12;
  addRoad(game, roads, time, {{left, 196}, {38, 196}, {62, 237.6f}, {20, 310.3f}, {44, 351.9f}, {left, 450}},
          {{4, rgb(32, 159, 255), 62, 9}, {4, rgb(32, 159, 255), 80, 9}, {9, rgb(76, 217, 100), 210, 6}});
  addRoad(
      game, roads, time,
      {{right, 354.4f}, {304, 354.4f}, {276, 305.9f}, {300, 264.3f}, {262, 198.5f}, {290, 150}, {right, 150}},
      {{9, rgb(178, 110, 255), 120, 6},
       {10, rgb(255, 138, 0), 190, 7.5f},
       {10, rgb(255, 138, 0), 208, 7.5f}});
  return roads;
}

}  // namespace menu
