/*
 * Turns rounded boxes and lines into triangles with soft edges. Shape builds an Outline and asks
 * it for several contours, a little inside and outside of the edge, which are tied together as
 * rings; Line hands its points to a Band, which lays cuts across the line and ties each to the one
 * before. All offsets and widths are in pixels, so the matrix is applied before a vertex reaches
 * the mesh. Coverage falls to 0 at the outermost vertices, which makes the seam.
 */
#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/display.h"
#include "engine/renderer.h"

namespace engine {
namespace {

float lengthOf(Point p) { return std::hypot(p.x, p.y); }
float dot(Point a, Point b) { return a.x * b.x + a.y * b.y; }
float cross(Point a, Point b) { return a.x * b.y - a.y * b.x; }

// The outline of a rounded box, which can also be drawn a little inside or outside of itself.
class Outline {
 public:
  // The box must not have a negative size, or the limits of the clamp would be reversed. A box of
  // 100 by 40 with radius 30 gets radius 20, which leaves straight_ at 30 by 0. The fields are
  // initialised in the order of their declaration, and straight_ needs radius_.
  Outline(const Renderer& renderer, const Bounds& box, float cornerRadius)
      : matrix_(renderer.matrix()),
        xScale_(matrix_.xScale()),
        yScale_(matrix_.yScale()),
        centre_(box.centre()),
        radius_(std::clamp(cornerRadius, 0.f, std::min(box.width(), box.height()) / 2)),
        straight_{box.width() / 2 - radius_, box.height() / 2 - radius_} {
    // So many that the corners between them cannot be seen.
    const float pixels = radius_ * std::max(xScale_, yScale_);
    // The error of a chord grows with the radius and shrinks with the square of the steps, hence
    // the root. A radius of 16 pixels gives 8 steps, less than a tenth of a pixel off the true
    // arc.
    const int steps = radius_ > 0 ? std::clamp(int(std::ceil(1.8f * std::sqrt(pixels))), 2, 48) : 0;
    for (int i = 0; i <= steps; ++i) {
      const float angle = steps ? std::numbers::pi_v<float> / 2 * i / steps : 0;
      // A sharp corner moves diagonally.
      quarter_.push_back(steps ? Point{std::cos(angle), std::sin(angle)} : Point{1, 1});
    }
  }

  // Half the smaller side, in pixels.
  float thickness() const {
    return std::min((straight_.x + radius_) * xScale_, (straight_.y + radius_) * yScale_);
  }

  // Adds one contour, moved outwards by that many pixels, or inwards when negative. Each contour
  // of an outline has the same number of points in the same order, which addRing() relies on. The
  // offset is divided by each axis's own scale, so the seam is equally wide on both sides of a
  // stretched box.
  std::vector<uint32_t> add(Renderer::Mesh& mesh, float pixelsOutwards, float coverage) const {
    std::vector<uint32_t> points;
    const Point grown = {pixelsOutwards / xScale_, pixelsOutwards / yScale_};
    const Point radius = {radius_ > 0 ? std::max(0.f, radius_ + grown.x) : grown.x,
                          radius_ > 0 ? std::max(0.f, radius_ + grown.y) : grown.y};
    for (int corner = 0; corner < 4; ++corner) {
      // From the bottom right by way of the bottom left and top left to the top right.
      const float signX = corner == 0 || corner == 3 ? 1 : -1, signY = corner < 2 ? 1 : -1;
      for (size_t i = 0; i < quarter_.size(); ++i) {
        // Every second quarter runs backwards, so that all points follow one way round.
        const Point unit = quarter_[corner % 2 ? quarter_.size() - 1 - i : i];
        const Point place = {signX * (straight_.x + unit.x * radius.x),
                             signY * (straight_.y + unit.y * radius.y)};
        points.push_back(mesh.add(matrix_(centre_ + place), coverage));
      }
    }
    return points;
  }

 private:
  const Matrix matrix_;
  const float xScale_, yScale_;
  const Point centre_;
  const float radius_;
  const Point straight_;
  std::vector<Point> quarter_;
};

// Both contours must come from the same outline: points are paired by their index, and the last
// pair is joined to the first.
void addRing(Renderer::Mesh& mesh, const std::vector<uint32_t>& inner, const std::vector<uint32_t>& outer) {
  for (size_t i = 0; i < inner.size(); ++i) {
    const size_t next = (i + 1) % inner.size();
    mesh.triangle(inner[i], outer[i], outer[next]);
    mesh.triangle(inner[i], outer[next], inner[next]);
  }
}

// A box 0.4 pixels high has half = 0.2: the inner contour shrinks to the middle line with coverage
// 0.4, and the seam reaches 0.8 pixels beyond the edge.
void addFill(Renderer::Mesh mesh, const Outline& outline) {
  const float half = outline.thickness();
  const auto inner = outline.add(mesh, -std::min(0.5f, half), std::min(1.f, 2 * half));
  // A fan from one point is enough because the outline is convex.
  for (size_t i = 2; i < inner.size(); ++i) mesh.triangle(inner[0], inner[i - 1], inner[i]);
  addRing(mesh, inner, outline.add(mesh, seam(half), 0));
}

// The stroke lies half outside and half inside of the edge. At 4 pixels the contours are at 2.5,
// 1.5, -1.5 and -2.5; at 0.5 pixels the middle two coincide with coverage 0.5, and only the seams
// have an area.
void addStroke(Renderer::Mesh mesh, const Outline& outline, float pixels) {
  const float half = pixels / 2, full = std::max(0.f, half - 0.5f), coverage = std::min(1.f, pixels);
  const auto outside = outline.add(mesh, half + seam(half), 0), outer = outline.add(mesh, full, coverage);
  const auto inner = outline.add(mesh, -full, coverage), inside = outline.add(mesh, -half - seam(half), 0);
  addRing(mesh, outer, outside);
  addRing(mesh, inner, outer);
  addRing(mesh, inside, inner);
}

// A band along a line, with round joints that do not cover each other: it can be transparent.
class Band {
 public:
  Band(Renderer::Mesh mesh, float pixels)
      : mesh_(mesh), half_(pixels / 2), coverage_(std::min(1.f, pixels)) {}

  // Takes one line in pixels. A Band is for a single line, since a second one would be tied to the
  // last cut of the first.
  void add(std::vector<Point> points) {
    // Closed takes at least four points, as a triangle repeats its first one. This is decided
    // before near duplicates go.
    const bool isClosed = points.size() > 3 && points.front() == points.back();
    // Points that nearly coincide would give a way of no length, by which the directions are
    // divided.
    points.erase(
        std::unique(points.begin(), points.end(), [](Point a, Point b) { return lengthOf(b - a) < 0.01f; }),
        points.end());
    if (points.size() < 2) return;
    const size_t count = points.size();
    const auto direction = [&](size_t i) {
      const Point way = points[i + 1] - points[i];
      return way * (1 / lengthOf(way));
    };
    if (isClosed) {
      // The band starts with the cut that the joint at the last point will end with, so the two
      // meet without a gap. The point before the first is count - 2, because the last repeats the
      // first.
      addJoint(points[0], points[count - 2], points[1], true);
    } else {
      addEnd(points[0], direction(0), -1);
    }
    for (size_t i = 1; i + 1 < count; ++i) addJoint(points[i], points[i - 1], points[i + 1]);
    if (isClosed) {
      addJoint(points[count - 1], points[count - 2], points[1]);
    } else {
      addEnd(points[count - 1], direction(count - 2), 1);
    }
  }

 private:
  // The end fades out over one pixel, half of it outside.
  void addEnd(Point place, Point way, float outwards) {
    const Point across = {-way.y, way.x};
    const Point full = place - way * (0.5f * outwards), empty = place + way * (0.5f * outwards);
    // Rows must follow each other along the line: at the start the empty one comes first, at the
    // end last.
    if (outwards < 0) addRow(empty, across, across * -1, 0);
    addRow(full, across, across * -1, coverage_);
    if (outwards > 0) addRow(empty, across, across * -1, 0);
  }

  // `leavingOnly`: just the cut at which the band goes on from here.
  void addJoint(Point place, Point before, Point after, bool leavingOnly = false) {
    const Point in = place - before, out = after - place;
    const float inLength = lengthOf(in), outLength = lengthOf(out);
    const Point from = in * (1 / inLength), to = out * (1 / outLength);
    const Point fromAcross = {-from.y, from.x}, toAcross = {-to.y, to.x};
    // Positive is a turn to the right on the screen, where y points down; the inner side is then
    // the right one.
    const float turn = std::atan2(cross(from, to), dot(from, to));
    // The inner side meets in one point, which lies at most as far along the line as that is long there.
    const Point middle = fromAcross + toAcross;
    const float reach = 1 + dot(fromAcross, toAcross);
    // For a right angle reach is 1 and inner has length 1.41, the corner where both inner edges
    // cross. When the line turns straight back they do not cross, and the point itself is used.
    Point inner = reach > 0.01f ? middle * (1 / reach) : Point{};
    const float farthest = std::min(inLength, outLength) / (half_ + 0.5f);
    if (dot(inner, inner) > 1 + farthest * farthest) inner = inner * (farthest / lengthOf(inner));
    // A nearly straight joint gets one cut at half the angle. A right angle with half_ = 8 gets 5
    // steps, so 6 cuts.
    const int steps = std::abs(turn) < 0.05f ? 0 : 1 + int(std::abs(turn) * std::sqrt(half_ + 1));
    for (int i = leavingOnly ? steps : 0; i <= steps; ++i) {
      const float angle = steps ? turn * i / steps : turn / 2;
      const float sine = std::sin(angle), cosine = std::cos(angle);
      const Point outer = {fromAcross.x * cosine - fromAcross.y * sine,
                           fromAcross.x * sine + fromAcross.y * cosine};
      if (turn > 0) {
        addRow(place, inner, outer * -1, coverage_);
      } else {
        addRow(place, outer, inner * -1, coverage_);
      }
    }
  }

  // A cut through the band; each one is tied to the last.
  void addRow(Point place, Point right, Point left, float coverage) {
    const float full = std::max(0.f, half_ - 0.5f), empty = half_ + seam(half_);
    const uint32_t row[] = {mesh_.add(place + right * empty, 0), mesh_.add(place + right * full, coverage),
                            mesh_.add(place + left * full, coverage), mesh_.add(place + left * empty, 0)};
    for (int i = 0; hasLast_ && i < 3; ++i) {
      mesh_.triangle(last_[i], row[i], row[i + 1]);
      mesh_.triangle(last_[i], row[i + 1], last_[i + 1]);
    }
    std::copy_n(row, 4, last_);
    hasLast_ = true;
  }

  Renderer::Mesh mesh_;
  const float half_, coverage_;
  uint32_t last_[4] = {};
  bool hasLast_ = false;
};

}  // namespace

Shape::Shape(Stage& stage, Size size, float cornerRadius)
    : Node(stage), cornerRadius(cornerRadius), size_(size) {}

void Shape::draw(Renderer& renderer) {
  const Bounds box = localBounds();
  const bool isFilled = !renderer.leavesNoTrace(fill),
             hasStroke = strokeWidth > 0 && !renderer.leavesNoTrace(stroke);
  if (size_.width <= 0 || size_.height <= 0 || !(isFilled || hasStroke)) return;
  const float around = hasStroke ? strokeWidth / 2 : 0;
  if (!renderer.canShow({box.left - around, box.top - around, box.right + around, box.bottom + around}))
    return;
  // A plain box without a stroke needs no outline.
  if (cornerRadius <= 0 && !hasStroke) {
    renderer.rectangle(box, renderer.ink(fill));
    return;
  }
  const Outline outline(renderer, box, cornerRadius);
  if (isFilled) addFill(renderer.mesh(renderer.ink(fill)), outline);
  // The stroke has one width all round, so the smaller scale decides: width 2 at scales 3 and 2 is
  // 4 pixels.
  const float scale = std::min(renderer.matrix().xScale(), renderer.matrix().yScale());
  if (hasStroke) addStroke(renderer.mesh(renderer.ink(stroke)), outline, strokeWidth * scale);
}

Line::Line(Stage& stage, std::vector<Point> points, float width)
    : Node(stage), points(std::move(points)), strokeWidth(width) {}

// The stroke widens the box on all sides, beyond the ends too: (0, 0) to (10, 0) with width 4
// gives -2, -2, 12, 2. A negative width counts as 0.
Bounds Line::localBounds() const {
  if (points.empty()) return {};
  Bounds box = {points[0].x, points[0].y, points[0].x, points[0].y};
  for (const Point p : points) {
    box = {std::min(box.left, p.x), std::min(box.top, p.y), std::max(box.right, p.x),
           std::max(box.bottom, p.y)};
  }
  const float half = std::max(0.f, strokeWidth) / 2;
  return {box.left - half, box.top - half, box.right + half, box.bottom + half};
}

Size Line::size() const {
  const Bounds box = localBounds();
  return {box.width(), box.height()};
}

void Line::draw(Renderer& renderer) {
  if (strokeWidth <= 0 || renderer.leavesNoTrace(fill) || !renderer.canShow(localBounds())) return;
  const Matrix& matrix = renderer.matrix();
  std::vector<Point> pixels;
  // Moved to pixels first, because Band measures its seam and joints there.
  std::transform(points.begin(), points.end(), std::back_inserter(pixels), matrix);
  const float scale = std::sqrt(std::abs(matrix.area()));
  Band(renderer.mesh(renderer.ink(fill)), strokeWidth * scale).add(std::move(pixels));
}

}  // namespace engine
