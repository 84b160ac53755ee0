#include "battle/roads.h"

#include <algorithm>

#include "battle/battle.h"
#include "battle/road_edges.h"

namespace battle {
namespace {

constexpr float width = 12;
constexpr float arrowRoom = 11;
constexpr float emberReach = 55;  // of the glow beside the fire

float dot(Point a, Point b) { return a.x * b.x + a.y * b.y; }
Point directionOf(Point from, Point to) { return (to - from) * (1 / std::max(getDistance(from, to), 0.01f)); }

// 1: the colour itself; more: as of embers that cool down; less: as of something white-hot.
Color deepened(Color color, float power) {
  return {std::pow(color.r, power), std::pow(color.g, power), std::pow(color.b, power)};
}

bool liesOn(const Path& path, Point place, float reach = 0.5f) {
  for (size_t i = 1; i < path.size(); ++i) {
    if (touchesLine(path[i - 1], path[i], place, reach)) return true;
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

// The shares of the way from `a` to `b` at which it crosses the circle.
void addCrossings(Point a, Point b, Point centre, float radius, std::vector<float>& shares) {
  const Point way = b - a, start = a - centre;
  const float square = dot(way, way), half = dot(start, way);
  const float root = half * half - square * (dot(start, start) - radius * radius);
  if (square <= 0 || root <= 0) return;
  for (float sign : {-1.f, 1.f}) {
    const float share = (-half + sign * std::sqrt(root)) / square;
    if (share > 0 && share < 1) shares.push_back(share);
  }
}

// The parts of a path that lie in the ring between two distances from the centre.
std::vector<Path> partsInRing(const Path& path, Point centre, float from, float to) {
  std::vector<Path> parts;
  bool isOpen = false;
  for (size_t i = 1; i < path.size(); ++i) {
    const Point a = path[i - 1], way = path[i] - a;
    std::vector<float> shares = {0, 1};
    for (float radius : {from, to}) addCrossings(a, path[i], centre, radius, shares);
    std::sort(shares.begin(), shares.end());
    for (size_t k = 1; k < shares.size(); ++k) {
      const float distance = getDistance(a + way * ((shares[k - 1] + shares[k]) / 2), centre);
      const bool isInside = distance >= from && distance < to;
      if (isInside && !isOpen) parts.push_back({a + way * shares[k - 1]});
      if (isInside) parts.back().push_back(a + way * shares[k]);
      isOpen = isInside;
    }
  }
  return parts;
}

}  // namespace

Roads::Roads(Battle& battle, const std::vector<Path>& paths, const Ref<engine::Group>& layer)
    : battle_(battle), roads_(separate(paths)) {
  for (const Stroke& stroke : strokes()) {
    bands_.push_back(
        {stroke, stroke.beside > 0 ? linesBeside(roads_, stroke.beside) : roads_, layer->group()});
    for (const Path& line : bands_.back().lines) draw(bands_.back(), line);
  }
  addArrows(layer);
  embers_ = layer->group();
}

std::vector<Roads::Stroke> Roads::strokes() const {
  const shell::ThemeColors& theme = battle_.game.theme;
  const ColorPair colors = battle_.roadColors();
  const Color light = battle_.rules.older.roads ? colors.outer : theme.GC_wavetimerbar_clickable;
  const Color fill = colors.inner;
  const auto lighter = [](float part) { return part + (1 - part) * 0.12f; };
  const Color black = {0, 0, 0};
  const engine::Blend glow = battle_.glow();
  // Shadow and light begin below the road and fade beside it, step by step.
  const auto beside = [](float from, float to, Color color, float alpha, engine::Blend blend,
                         Point shift = {}) {
    return Stroke{to - from, (from + to) / 2, color, alpha, blend, shift};
  };
  constexpr Point shadow = {1, 2};
  std::vector<Stroke> strokes = {
      beside(4.5f, 11.75f, black, 0.05f, engine::Blend::normal, shadow),
      beside(4.5f, 10.75f, black, 0.08f, engine::Blend::normal, shadow),
      beside(4.5f, 9.75f, black, 0.11f, engine::Blend::normal, shadow),
      beside(4.5f, 8.75f, black, 0.14f, engine::Blend::normal, shadow),
      beside(6, 12, light, 0.035f, glow),
      beside(6, 10.25f, light, 0.05f, glow),
      beside(6, 8.75f, light, 0.09f, glow),
      {14.4f, 0, colors.outer},
      {13.2f, 0, {lighter(light.r), lighter(light.g), lighter(light.b)}},
  };
  // Light falls from the top left: the upper edge shades a floor that lies deeper than the ground. Each
  // stroke is narrower by as much as it is moved, and so stays within the first.
  constexpr int steps = 9;
  for (int i = 0; i <= steps; ++i) {
    const float share = static_cast<float>(i) / steps, shade = 0.5f + 0.58f * share;
    const Point shift = Point{1.3f, 1.7f} * share;
    strokes.push_back(
        {width - 2 * getDistance({}, shift),
         0,
         {std::min(1.f, fill.r * shade), std::min(1.f, fill.g * shade), std::min(1.f, fill.b * shade)},
         1,
         engine::Blend::normal,
         shift});
  }
  return strokes;
}

void Roads::draw(const Band& band, const Path& line) {
  auto stroke = band.group->line(line, band.stroke.width, band.stroke.color);
  stroke->alpha = band.stroke.alpha;
  stroke->blend = band.stroke.blend;
  stroke->moveTo(band.stroke.shift.x, band.stroke.shift.y);
}

// Marks on the floor that point to the reactor. Where roads meet, the first one's stay.
void Roads::addArrows(const Ref<engine::Group>& layer) {
  constexpr float first = 10, distance = 13;
  for (size_t number = 0; number < roads_.size(); ++number) {
    const Path& path = roads_[number];
    const auto isFree = [&](Point at) {
      return std::none_of(roads_.begin(), roads_.begin() + number,
                          [at](const Path& other) { return liesOn(other, at, width / 2 + 1); }) &&
             std::none_of(arrows_.begin(), arrows_.end(), [at](const auto& arrow) {
               return isWithin({arrow->x, arrow->y}, at, arrowRoom);
             });
    };
    float place = first;
    for (size_t i = 1; i < path.size(); ++i) {
      const float stretch = getDistance(path[i - 1], path[i]);
      const Point way = directionOf(path[i - 1], path[i]);
      for (; place < stretch; place += distance) {
        const Point at = path[i - 1] + way * place;
        if (!isFree(at)) continue;
        auto arrow = layer->image("images/look/path_arrow.png", 8, 8);
        arrow->moveTo(at.x, at.y);
        arrow->rotation = getAngle(path[i - 1], path[i]) + 90;
        arrows_.push_back(arrow);
      }
      place -= stretch;
    }
  }
}

void Roads::burn(Point centre, float radius, Color fire) {
  const auto leftOf = [&](const std::vector<Path>& lines) {
    constexpr float everywhere = 10000;
    std::vector<Path> left;
    for (const Path& line : lines)
      std::ranges::move(partsInRing(line, centre, radius, everywhere), std::back_inserter(left));
    return left;
  };
  const std::vector<Path> roads = leftOf(roads_);
  for (const Band& band : bands_) {
    band.group->removeChildren();
    for (const Path& part : band.stroke.beside > 0 ? leftOf(band.lines) : roads) draw(band, part);
  }
  for (const auto& arrow : arrows_) arrow->visible = getDistance({arrow->x, arrow->y}, centre) > radius;

  embers_->removeChildren();
  constexpr int steps = 20;
  constexpr float brightest = 1.5f;   // right at the fire
  for (int i = 1; i <= steps; ++i) {  // they lie on each other, closest at the fire, and end in nothing
    const float share = static_cast<float>(i) / steps;
    const Color color = deepened(fire, 1.2f + 1.6f * share);
    for (const Path& road : roads_) {
      for (const Path& part : partsInRing(road, centre, radius, radius + emberReach * share)) {
        auto ember = embers_->line(part, width, color);
        ember->alpha = brightest * (2 * (1 - share) + 1.f / steps) / steps;
        ember->blend = battle_.glow();
      }
    }
  }
  for (const Path& part : roads) {
    for (const Point end : {part.front(), part.back()}) {
      if (std::abs(getDistance(end, centre) - radius) < 1) addFlame(end, fire);
    }
  }
}

// Hides the straight cut.
void Roads::addFlame(Point place, Color fire) {
  const auto light = [&](float size, Color color) {
    auto image = embers_->image("images/look/light.png", size, size);
    image->moveTo(place.x, place.y);
    image->fill = color;
    image->blend = battle_.glow();
  };
  light(64, deepened(fire, 1.8f));
  light(27, deepened(fire, 0.6f));
  light(17, deepened(fire, 0.08f));
}

}  // namespace battle
