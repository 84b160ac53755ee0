// Draws shapes the way this game looks: machined plates, neon lines, glows and swirls.
// Lengths are content units, angles radians, clockwise.
#pragma once

#include <cairo.h>

#include <functional>
#include <random>
#include <string>
#include <vector>

#include "art/kit/color.h"
#include "art/kit/shape.h"

namespace art {

// What a shape is filled with: a colour or a gradient.
struct Paint {
  struct Stop {
    double place;
    Color color;
  };
  Point from, to;
  double innerRadius = 0, outerRadius = 0;  // set: a gradient from circle to circle
  std::vector<Stop> stops;

  Paint(Color color) : stops{{0, color}} {}
  Paint(Point from, Point to, std::vector<Stop> stops) : from(from), to(to), stops(std::move(stops)) {}
  Paint(Point centre, double inner, double outer, std::vector<Stop> stops)
      : from(centre), to(centre), innerRadius(inner), outerRadius(outer), stops(std::move(stops)) {}
};
Paint vertical(double top, double bottom, Color first, Color last);

struct PlateStyle {
  double base = .30;    // grey of the body
  double width = .95;   // of the bright edge
  double outline = .9;  // black, outside
  double edge = 1;      // grey of the edge
  double shade = .10;   // how much lighter the body gets towards its front
  double light = 1;     // that falls inwards from the edge
};

struct NeonStyle {
  double width = 1;
  double strength = 1;
  double heat = .75;  // how white the core is; 0 in art that the game tints
};

struct SwirlStyle {
  int arms = 5;
  double from = 0, to = 0;  // radii
  double turn = 2.3;        // how far an arm winds
  double width = 2;
  double start = 0;
  double strengthFrom = 1, strengthTo = 1;
};

enum class Align { left, centre, right };

class Pen {
 public:
  explicit Pen(cairo_t* cairo) : cairo_(cairo) {}

  // Place, size, rotation, tint and blending that `draw` changes go back afterwards.
  void apart(const std::function<void()>& draw);
  Pen& move(double x, double y);
  Pen& turn(double angle);
  Pen& scale(double x, double y);
  Pen& scale(double both) { return scale(both, both); }
  Pen& tint(Color color);  // multiplies everything that is drawn
  Pen& additive(bool on = true);

  // Draws the right side, then the left one: `side` is 1, then -1.
  void mirrored(const std::function<void(int side)>& draw);
  // Draws `count` times, turned evenly round the middle.
  void around(int count, const std::function<void(int index)>& draw, double start = 0);
  void inside(const Shape& shape, const std::function<void()>& draw);
  // As one layer: blurred by `sigma`, then laid on with that strength.
  void layer(double sigma, double strength, const std::function<void()>& draw);
  // As one layer in which every point takes another colour; how transparent it is stays.
  void recoloured(const std::function<void()>& draw, const std::function<Color(Color)>& change);

  // Breaks what `draw` draws into wedges that fly `distance` outwards, turn and fade to `strength`.
  void shatter(int pieces, double distance, double turn, double strength, const std::function<void()>& draw);

  void fill(const Shape& shape, const Paint& paint);
  void stroke(const Shape& shape, double width, const Paint& paint, bool roundEnds = true);
  // A stroke that lies wholly inside the shape.
  void innerStroke(const Shape& shape, double width, const Paint& paint);
  // A line with a black gap around it.
  void outlined(const Shape& shape, double width, Color color, double gap = .8);
  void dot(double x, double y, double radius, const Paint& paint);
  void plate(const Shape& shape, const PlateStyle& style = {});

  // Soft light round a stroke, and the whole neon line: that light and a hot core.
  void halo(const Shape& shape, double width, Color color, double strength = 1);
  void neon(const Shape& shape, Color color, const NeonStyle& style = {});
  // Round glow, added to what is below.
  void glow(double x, double y, double radius, Color color, double strength);
  // The same fall-off, laid over what is below: a soft shadow when black.
  void cloud(double x, double y, double radius, Color color, double strength);
  void swirl(Color color, const SwirlStyle& style);

  // `y` is the baseline. Returns the width.
  double text(const std::string& text, double x, double y, double size, Color color,
              Align align = Align::centre);
  double textWidth(const std::string& text, double size);

  cairo_t* cairo() const { return cairo_; }

 private:
  void use(const Paint& paint);
  void trace(const Shape& shape);
  void softCircle(double x, double y, double radius, Color color, double strength);

  cairo_t* cairo_;
  Color tint_;
};

// The same numbers on every machine, which the distributions of the library do not promise.
class Chance {
 public:
  explicit Chance(unsigned seed) : engine_(seed) {}
  double between(double low, double high) { return low + (high - low) * (engine_() / 4294967296.0); }
  int below(int limit) { return int(between(0, limit)); }

 private:
  std::mt19937 engine_;
};

}  // namespace art
