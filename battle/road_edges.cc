/*
 * Traces the outline that runs at a fixed distance round a network of roads. Paths are first cut
 * into straight stretches; these offer side lines, bends offer an arc on their outer side and road
 * ends a half circle. add() cuts from such a candidate what lies nearer to another stretch, and
 * lines() strings the remaining pieces together. Candidates run with the road on their right, so
 * the end of one piece can be matched with the start of the next.
 */
#include "battle/road_edges.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>

namespace battle {
namespace {

struct Stretch {
  Point from, to;
};
// A part of a stretch, as shares of its way.
struct Span {
  float from, to;
};

// An empty span has from behind to. The calculations below yield other such pairs, so emptiness is
// tested by from >= to.
constexpr Span nothing = {1, 0};

float along(Point a, Point b) { return a.x * b.x + a.y * b.y; }
// Unit vector a quarter turn from the way: (0, 0) to (10, 0) gives (0, 1). The lower limit avoids
// a division by zero when both points coincide.
Point sideways(Point from, Point to) {
  const float length = std::max(getDistance(from, to), 0.01f);
  return {(from.y - to.y) / length, (to.x - from.x) / length};
}

// Where `start + share * step` lies between the two limits.
Span between(float start, float step, float lowest, float highest) {
  if (std::abs(step) < 1e-6f) return start >= lowest && start <= highest ? Span{0, 1} : nothing;
  // With start -5, step 20 and limits 0 and 10 the span is 0.25 to 0.75. A negative step swaps a
  // and b; a line that misses the limits ends up with from above to.
  const float a = (lowest - start) / step, b = (highest - start) / step;
  return {std::max(0.f, std::min(a, b)), std::min(1.f, std::max(a, b))};
}

// Solves the quadratic equation for the crossings. From (-10, 0) to (10, 0) and radius 5 round the
// origin, half is -0.5 and root 0.0625: the span is 0.25 to 0.75.
Span withinCircle(const Stretch& line, Point centre, float radius) {
  const Point way = line.to - line.from, start = line.from - centre;
  const float square = std::max(along(way, way), 1e-6f), half = along(start, way) / square;
  const float root = half * half - (along(start, start) - radius * radius) / square;
  if (root <= 0) return nothing;
  return {std::max(0.f, -half - std::sqrt(root)), std::min(1.f, -half + std::sqrt(root))};
}

constexpr float samePlace = 0.3f;

bool isFarFrom(const Stretch& road, const Stretch& line, float distance) {
  const auto isApart = [distance](float a, float b, float c, float d) {
    return std::min(a, b) > std::max(c, d) + distance || std::min(c, d) > std::max(a, b) + distance;
  };
  return isApart(road.from.x, road.to.x, line.from.x, line.to.x) ||
         isApart(road.from.y, road.to.y, line.from.y, line.to.y);
}

// The part of the line that lies nearer to the road than that. An arc round the road's end is not near to
// that end.
Span nearTo(const Stretch& road, const Stretch& line, float distance, const std::optional<Point>& arcCentre) {
  // Everything near a stretch forms a rectangle along it with a disc at either end. That shape is
  // convex, so a straight line is inside for one unbroken span, and the parts can be joined by
  // their outermost limits.
  const Point across = sideways(road.from, road.to), ahead = {across.y, -across.x};
  const Point start = line.from - road.from, way = line.to - line.from;
  const Span beside = between(along(start, across), along(way, across), -distance, distance);
  const Span level = between(along(start, ahead), along(way, ahead), 0, getDistance(road.from, road.to));
  Span near = {std::max(beside.from, level.from), std::min(beside.to, level.to)};
  for (const Point end : {road.from, road.to}) {
    const Span round = withinCircle(line, end, distance);
    // The chords of an arc cut slightly inside their own circle and would otherwise be dropped as
    // covered by it.
    if (round.from >= round.to || (arcCentre && isWithin(end, *arcCentre, samePlace))) continue;
    near = near.from >= near.to ? round : Span{std::min(near.from, round.from), std::max(near.to, round.to)};
  }
  return near;
}

class Outline {
 public:
  // stretches_ must be complete before the first piece is made: add() compares with all roads and
  // knows a side's owner by its address, which growth of the vector could change.
  Outline(const std::vector<Path>& roads, float distance) : distance_(distance) {
    for (const Path& road : roads) {
      for (size_t i = 1; i < road.size(); ++i) stretches_.push_back({road[i - 1], road[i]});
    }
    size_t index = 0;
    for (const Path& road : roads) {
      first_ = index;
      for (size_t i = 1; i < road.size(); ++i, ++index) {
        addSides(index);
        if (i + 1 < road.size()) addBend(index);
      }
      if (index > first_) addEnds(first_, index - 1);
    }
  }

  // Pieces that follow each other become one line.
  std::vector<Path> lines() {
    constexpr float gap = 0.5f;
    std::vector<Path> lines;
    while (!pieces_.empty()) {
      Path line = std::move(pieces_.back());
      pieces_.pop_back();
      const auto follows = [&](const Path& piece) { return isWithin(piece.front(), line.back(), gap); };
      const auto leads = [&](const Path& piece) { return isWithin(piece.back(), line.front(), gap); };
      for (auto next = pieces_.end(); (next = std::ranges::find_if(pieces_, follows)) != pieces_.end();) {
        line.insert(line.end(), next->begin() + 1, next->end());
        pieces_.erase(next);
      }
      for (auto last = pieces_.end(); (last = std::ranges::find_if(pieces_, leads)) != pieces_.end();) {
        line.insert(line.begin(), last->begin(), last->end() - 1);
        pieces_.erase(last);
      }
      // Two-point lines are exempt, as a short piece would collapse into a dot.
      if (line.size() > 2 && isWithin(line.front(), line.back(), gap)) line.back() = line.front();
      lines.push_back(std::move(line));
    }
    return lines;
  }

 private:
  // The road lies to the right of both.
  void addSides(size_t index) {
    const auto& [from, to] = stretches_[index];
    const Point aside = sideways(from, to) * distance_;
    add({to + aside, from + aside}, &stretches_[index]);
    add({from - aside, to - aside}, &stretches_[index]);
  }

  // Round the outer side of a bend.
  void addBend(size_t index) {
    const auto& [before, place] = stretches_[index];
    const Point in = sideways(before, place), out = sideways(place, stretches_[index + 1].to);
    // For a way right and then down this is +pi/2, and the outer arc runs from -in to -out; for a
    // negative turn it runs from out to in. Both sweep towards growing angles, which keeps the
    // road on the right. Straight on gives 0 and no chords.
    const float turn = std::atan2(in.x * out.y - in.y * out.x, along(in, out));
    if (turn > 0) {
      addArc(place, in * -1, turn);
    } else {
      addArc(place, out, -turn);
    }
  }

  void addEnds(size_t first, size_t last) {
    constexpr float half = std::numbers::pi_v<float>;
    addArc(stretches_[first].from, sideways(stretches_[first].from, stretches_[first].to), half);
    addArc(stretches_[last].to, sideways(stretches_[last].to, stretches_[last].from), half);
  }

  // Of several roads that pass the same place, the first one has the arcs round it.
  void addArc(Point centre, Point start, float turn) {
    constexpr float widest = 0.2f;  // radians
    const auto isThere = [centre](const Stretch& other) {
      return touchesLine(other.from, other.to, centre, samePlace);
    };
    if (std::any_of(stretches_.begin(), stretches_.begin() + first_, isThere)) return;
    const int steps = static_cast<int>(std::ceil(turn / widest));
    const auto at = [&](int i) {
      const float angle = std::atan2(start.y, start.x) + turn * i / steps;
      return centre + Point{std::cos(angle), std::sin(angle)} * distance_;
    };
    for (int i = 0; i < steps; ++i) add({at(i), at(i + 1)}, nullptr, centre);
  }

  // What lies nearer to another stretch is left out.
  void add(const Stretch& line, const Stretch* owner, const std::optional<Point>& arcCentre = {}) {
    // The tolerance spares lines that lie exactly at the distance from being cut by rounding.
    constexpr float tolerance = 0.002f, shortest = 0.1f;
    std::vector<Span> covered;
    for (const Stretch& stretch : stretches_) {
      if (&stretch == owner || isFarFrom(stretch, line, distance_)) continue;
      const Span span = nearTo(stretch, line, distance_ - tolerance, arcCentre);
      if (span.from <= 0 && span.to >= 1) return;
      if (span.from < span.to) covered.push_back(span);
    }
    std::ranges::sort(covered, {}, &Span::from);
    // An end mark, so that the rest behind the last span is kept too. With 0.2 to 0.5 and 0.4 to
    // 0.7 covered, 0 to 0.2 and 0.7 to 1 remain.
    covered.push_back({1, 1});
    const Point way = line.to - line.from;
    const float length = getDistance(line.from, line.to);
    float place = 0;
    for (const Span& span : covered) {
      if ((span.from - place) * length > shortest)
        pieces_.push_back({line.from + way * place, line.from + way * span.from});
      place = std::max(place, span.to);
    }
  }

  const float distance_;
  std::vector<Stretch> stretches_;
  size_t first_ = 0;  // of the road that is being gone round
  std::vector<Path> pieces_;
};

}  // namespace

std::vector<Path> linesBeside(const std::vector<Path>& roads, float distance) {
  return Outline(roads, distance).lines();
}

}  // namespace battle
