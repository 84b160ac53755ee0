#include "battle/roads.h"

#include <algorithm>

#include "battle/battle.h"

namespace battle {
namespace {

constexpr float width = 12, halfWidth = width / 2;

float dot(Point a, Point b) { return a.x * b.x + a.y * b.y; }
float length(Point a) { return std::hypot(a.x, a.y); }
Point right(Point direction) { return {-direction.y, direction.x}; }
Point directionOf(Point from, Point to) { return (to - from) * (1 / std::max(getDistance(from, to), 0.01f)); }

bool liesOn(const Path& path, Point place) {
  for (size_t i = 1; i < path.size(); ++i) {
    if (touchesLine(path[i - 1], path[i], place, 0.5f)) return true;
  }
  return false;
}

// Roads that have met run on as one: the part that an earlier one draws is left out.
std::vector<Path> separate(const std::vector<Path>& paths) {
  std::vector<Path> parts;
  for (const Path& path : paths) {
    Path part = path;
    const auto isDrawn = [&](Point place) {
      return std::any_of(parts.begin(), parts.end(), [&](const Path& other) { return liesOn(other, place); });
    };
    while (part.size() >= 2 && isDrawn(part.back()) &&
           isDrawn((part.back() + part[part.size() - 2]) * 0.5f) && isDrawn(part[part.size() - 2])) {
      part.pop_back();
    }
    if (part.size() >= 2) parts.push_back(std::move(part));
  }
  return parts;
}

// Where a band is cut at a corner: its right and its left edge, seen from the corner along the way.
struct Cut {
  Point right, left;
};

Cut cutAt(const Path& path, size_t i) {
  const Point in = i > 0 ? directionOf(path[i - 1], path[i]) : directionOf(path[0], path[1]);
  const Point out = i + 1 < path.size() ? directionOf(path[i], path[i + 1]) : in;
  const Point across = right(in) + right(out);
  const float reach = 1 + dot(in, out);
  if (reach < 0.1f) return {right(in) * halfWidth, right(in) * -halfWidth};
  const Point inner = across * (halfWidth / reach), outer = across * (halfWidth / length(across));
  const bool turnsRight = dot(right(in), out) > 0;
  return {turnsRight ? inner : outer, (turnsRight ? outer : inner) * -1};
}

// Light falls from the top left, so the band's upper edge shades it.
void addDepth(const Ref<engine::Group>& layer, const Path& path, size_t i) {
  Point from = path[i - 1], to = path[i];
  Cut start = cutAt(path, i - 1), end = cutAt(path, i);
  if (dot(right(directionOf(from, to)), {0.4f, 1}) < 0) {
    std::swap(from, to);
    std::swap(start, end);
    std::swap(start.left, start.right);
    std::swap(end.left, end.right);
  }
  const Point way = directionOf(from, to), across = right(way);
  auto shade = layer->image("images/look/path_depth.png", 8, width);
  shade->setSize(getDistance(from, to), width);
  const Point middle = (from + to) * 0.5f;
  shade->moveTo(middle.x, middle.y);
  shade->rotation = getAngle(from, to) + 90;
  int number = 0;
  const auto moveCorner = [&](Point cut, float edge) {
    shade->corners[number++] = dot(cut, way);
    shade->corners[number++] = dot(cut, across) - edge;
  };
  moveCorner(start.left, -halfWidth);
  moveCorner(end.left, -halfWidth);
  moveCorner(end.right, halfWidth);
  moveCorner(start.right, halfWidth);
}

// Marks on the floor that point to the reactor.
void addArrows(const Ref<engine::Group>& layer, const Path& path) {
  constexpr float first = 10, distance = 13;
  float place = first;
  for (size_t i = 1; i < path.size(); ++i) {
    const float stretch = getDistance(path[i - 1], path[i]);
    const Point way = directionOf(path[i - 1], path[i]);
    for (; place < stretch; place += distance) {
      auto arrow = layer->image("images/look/path_arrow.png", 8, 8);
      const Point at = path[i - 1] + way * place;
      arrow->moveTo(at.x, at.y);
      arrow->rotation = getAngle(path[i - 1], path[i]) + 90;
    }
    place -= stretch;
  }
}

}  // namespace

void drawRoads(Battle& battle, const std::vector<Path>& paths, const Ref<engine::Group>& layer) {
  const shell::ThemeColors& theme = battle.game.theme;
  const ColorPair colors = battle.rules.roads.value_or(ColorPair{theme.GC_innerPath, theme.GC_outerPath});
  const Color light = battle.rules.roads ? colors.outer : theme.GC_wavetimerbar_clickable;
  const auto lighter = [](float part) { return part + (1 - part) * 0.12f; };
  const Color black = {0, 0, 0};
  struct Stroke {
    float width;
    Color color;
    float alpha = 1;
    engine::Blend blend = engine::Blend::normal;
    Point shift = {};
  };
  const engine::Blend glow = battle.glow();
  const Stroke strokes[] = {
      {23.5f, black, 0.05f, engine::Blend::normal, {1, 2}},
      {21.5f, black, 0.08f, engine::Blend::normal, {1, 2}},
      {19.5f, black, 0.11f, engine::Blend::normal, {1, 2}},
      {17.5f, black, 0.14f, engine::Blend::normal, {1, 2}},
      {24, light, 0.035f, glow},
      {20.5f, light, 0.05f, glow},
      {17.5f, light, 0.09f, glow},
      {14.4f, colors.outer},
      {13.2f, {lighter(light.r), lighter(light.g), lighter(light.b)}},
      {width, colors.inner},
  };
  const std::vector<Path> roads = separate(paths);
  for (const Stroke& stroke : strokes) {
    for (const Path& road : roads) {
      auto line = layer->line(road, stroke.width, stroke.color);
      line->alpha = stroke.alpha;
      line->blend = stroke.blend;
      line->moveTo(stroke.shift.x, stroke.shift.y);
    }
  }
  for (const Path& road : roads) {
    for (size_t i = 1; i < road.size(); ++i) addDepth(layer, road, i);
    addArrows(layer, road);
  }
}

}  // namespace battle
