/*
 * Draws shapes through cairo: a fill or stroke traces the shape as the current path, sets its
 * paint with the pen's tint worked in, and lets cairo use the path up. Plates, halos, neon lines,
 * swirls and text are built from those two calls, stacked from back to front. Place, clip and
 * operator live in the cairo context but the tint lives in the pen, so apart() keeps and puts back
 * both. Blurring, recolouring and shattering first collect a drawing in a cairo group, then paint
 * that group back.
 */
#include "art/kit/pen.h"

#include <cmath>

#include "art/kit/blur.h"

namespace art {
namespace {

// A halo is a pile of strokes; each is `widths` of the line across.
struct HaloStroke {
  double widths, alpha;
};
constexpr HaloStroke haloStrokes[] = {{13, .010},  {10.4, .014}, {8.3, .020}, {6.6, .030},
                                      {5.1, .046}, {3.8, .075},  {2.7, .13},  {1.8, .30}};
// The light that falls from the edge of a plate into its body.
constexpr HaloStroke innerLight[] = {{6.6, .036}, {5.9, .04},  {5.2, .044}, {4.5, .05},
                                     {3.8, .058}, {3.1, .068}, {2.5, .08},  {2.0, .095}};

}  // namespace

Paint vertical(double top, double bottom, Color first, Color last) {
  return Paint({0, top}, {0, bottom}, {{0, first}, {1, last}});
}

void Pen::apart(const std::function<void()>& draw) {
  cairo_save(cairo_);
  Color tint = tint_;
  draw();
  tint_ = tint;
  cairo_restore(cairo_);
}

Pen& Pen::move(double x, double y) {
  cairo_translate(cairo_, x, y);
  return *this;
}

Pen& Pen::turn(double angle) {
  cairo_rotate(cairo_, angle);
  return *this;
}

Pen& Pen::scale(double x, double y) {
  cairo_scale(cairo_, x, y);
  return *this;
}

Pen& Pen::tint(Color color) {
  tint_ = tinted(tint_, color);
  return *this;
}

Pen& Pen::additive(bool on) {
  cairo_set_operator(cairo_, on ? CAIRO_OPERATOR_ADD : CAIRO_OPERATOR_OVER);
  return *this;
}

void Pen::mirrored(const std::function<void(int)>& draw) {
  for (int side : {1, -1}) {
    apart([&] {
      scale(side, 1);
      draw(side);
    });
  }
}

void Pen::around(int count, const std::function<void(int)>& draw, double start) {
  for (int i = 0; i < count; ++i) {
    // An apart() for each copy keeps the turns from adding up. With a count of 5 they are 0, 72,
    // 144, 216 and 288 degrees, on top of `start`.
    apart([&] {
      turn(start + i * 2 * pi / count);
      draw(i);
    });
  }
}

void Pen::inside(const Shape& shape, const std::function<void()>& draw) {
  apart([&] {
    trace(shape);
    cairo_clip(cairo_);
    draw();
  });
}

void Pen::layer(double sigma, double strength, const std::function<void()>& draw) {
  cairo_push_group(cairo_);
  apart([&] {
    // Within the group the parts cover one another as usual. The operator set outside still holds
    // when the group is painted back, so a layer under additive() is added as a whole.
    additive(false);
    draw();
  });
  cairo_pattern_t* group = cairo_pop_group(cairo_);
  if (sigma > 0) {
    cairo_surface_t* surface = nullptr;
    cairo_pattern_get_surface(group, &surface);
    cairo_matrix_t matrix;
    cairo_get_matrix(cairo_, &matrix);
    // The surface holds pixels but sigma is in content units; the root of the determinant is the
    // mean scale. At scale 2 by 2 the determinant is 4, so sigma 3 becomes 6.
    blur(surface, sigma * std::sqrt(std::abs(matrix.xx * matrix.yy - matrix.xy * matrix.yx)));
  }
  cairo_set_source(cairo_, group);
  cairo_paint_with_alpha(cairo_, strength);
  cairo_pattern_destroy(group);
}

void Pen::recoloured(const std::function<void()>& draw, const std::function<Color(Color)>& change) {
  cairo_push_group(cairo_);
  apart(draw);
  cairo_pattern_t* group = cairo_pop_group(cairo_);
  cairo_surface_t* surface = nullptr;
  cairo_pattern_get_surface(group, &surface);
  // The pixels are read and written directly from here on, so cairo must finish its drawing first
  // and be told of the change afterwards. This needs a pen on an image surface.
  cairo_surface_flush(surface);
  const int stride = cairo_image_surface_get_stride(surface), width = cairo_image_surface_get_width(surface);
  for (int y = 0; y < cairo_image_surface_get_height(surface); ++y) {
    // Each part has been multiplied with the point's alpha: blue, green, red, alpha.
    unsigned char* point = cairo_image_surface_get_data(surface) + y * stride;
    for (int x = 0; x < width; ++x, point += 4) {
      // Dividing by alpha undoes the multiplication and gives parts from 0 to 1: red 64 at alpha
      // 128 is .5. `change` must answer in that range too, as a part above alpha is no valid
      // colour; the alpha it returns is not read.
      const double alpha = point[3];
      if (alpha == 0) continue;
      const Color color = change({point[2] / alpha, point[1] / alpha, point[0] / alpha});
      point[2] = static_cast<unsigned char>(color.red * alpha);
      point[1] = static_cast<unsigned char>(color.green * alpha);
      point[0] = static_cast<unsigned char>(color.blue * alpha);
    }
  }
  cairo_surface_mark_dirty(surface);
  cairo_set_source(cairo_, group);
  cairo_paint(cairo_);
  cairo_pattern_destroy(group);
}

void Pen::shatter(int pieces, double distance, double turn, double strength,
                  const std::function<void()>& draw) {
  constexpr double far = 1000;
  cairo_push_group(cairo_);
  apart(draw);
  cairo_pattern_t* whole = cairo_pop_group(cairo_);
  for (int i = 0; i < pieces; ++i) {
    // `half` is half a wedge's angle and `direction` its middle: 4 pieces give 45 degrees, and 45,
    // 135, 225 and 315. It takes at least three pieces, since with two the wedge's three points
    // lie on one line and enclose nothing.
    double half = pi / pieces, direction = (2 * i + 1) * half;
    Point centre = polar(4, direction), away = polar(distance * (i % 2 ? 1 : .7), direction);
    apart([&] {
      // Read from the right: bring the pivot to the origin, turn, then carry it out to its new
      // place. The pivot lies 4 units out on the wedge's middle line.
      move(away.x + centre.x, away.y + centre.y).turn(i % 2 ? turn : -turn).move(-centre.x, -centre.y);
      inside(polygon({{0, 0}, polar(far, direction - half), polar(far, direction + half)}), [&] {
        // Set after the move, so the picture travels with the wedge; set before, the wedge would
        // be a window sliding over a picture at rest.
        cairo_set_source(cairo_, whole);
        cairo_paint_with_alpha(cairo_, strength);
      });
    });
  }
  cairo_pattern_destroy(whole);
}

void Pen::use(const Paint& paint) {
  if (paint.stops.size() == 1) {
    Color c = tinted(paint.stops[0].color, tint_);
    cairo_set_source_rgba(cairo_, c.red, c.green, c.blue, c.alpha);
    return;
  }
  cairo_pattern_t* pattern =
      paint.outerRadius > 0 ? cairo_pattern_create_radial(paint.from.x, paint.from.y, paint.innerRadius,
                                                          paint.to.x, paint.to.y, paint.outerRadius)
                            : cairo_pattern_create_linear(paint.from.x, paint.from.y, paint.to.x, paint.to.y);
  for (const Paint::Stop& stop : paint.stops) {
    Color c = tinted(stop.color, tint_);
    cairo_pattern_add_color_stop_rgba(pattern, stop.place, c.red, c.green, c.blue, c.alpha);
  }
  cairo_set_source(cairo_, pattern);
  cairo_pattern_destroy(pattern);
}

void Pen::trace(const Shape& shape) {
  cairo_new_path(cairo_);
  shape(cairo_);
}

void Pen::fill(const Shape& shape, const Paint& paint) {
  trace(shape);
  use(paint);
  cairo_fill(cairo_);
}

void Pen::stroke(const Shape& shape, double width, const Paint& paint, bool roundEnds) {
  trace(shape);
  use(paint);
  cairo_set_line_cap(cairo_, roundEnds ? CAIRO_LINE_CAP_ROUND : CAIRO_LINE_CAP_BUTT);
  cairo_set_line_join(cairo_, roundEnds ? CAIRO_LINE_JOIN_ROUND : CAIRO_LINE_JOIN_MITER);
  cairo_set_line_width(cairo_, width);
  cairo_stroke(cairo_);
}

void Pen::innerStroke(const Shape& shape, double width, const Paint& paint) {
  // The clip cuts off the outer half, hence the double width: for 5, 10 is drawn and 5 is seen.
  inside(shape, [&] { stroke(shape, width * 2, paint); });
}

void Pen::outlined(const Shape& shape, double width, Color color, double gap) {
  stroke(shape, width + gap * 2, gray(0, .8));
  stroke(shape, width, color);
}

void Pen::dot(double x, double y, double radius, const Paint& paint) { fill(circle(x, y, radius), paint); }

void Pen::plate(const Shape& shape, const PlateStyle& style) {
  // The body covers the inner half later, which leaves `style.outline` showing outside.
  if (style.outline > 0) stroke(shape, style.outline * 2, gray(0, .85));
  trace(shape);
  double left, top, right, bottom;
  cairo_path_extents(cairo_, &left, &top, &right, &bottom);
  // With base .30 and shade .10 the body is .31 and runs from .21 at the top to .41 at the bottom.
  // The bounds keep very dark and very bright plates within 0 to 1.
  double body = style.base * .8 + .07;
  fill(shape, vertical(top, bottom, gray(std::max(0.0, body - style.shade)),
                       gray(std::min(1.0, body + style.shade))));
  if (style.width <= 0) return;
  inside(shape, [&] {
    for (const HaloStroke& light : innerLight) {
      stroke(shape, style.width * light.widths, gray(style.edge, light.alpha * style.light));
    }
    Paint edge({0, top}, {0, bottom},
               {{0, gray(style.edge * .66)}, {.55, gray(style.edge)}, {1, gray(style.edge)}});
    stroke(shape, style.width * 1.45, edge);
  });
}

void Pen::halo(const Shape& shape, double width, Color color, double strength) {
  apart([&] {
    additive();
    for (const HaloStroke& stroke : haloStrokes) {
      this->stroke(shape, width * stroke.widths, faded(color, std::min(1.0, stroke.alpha * strength)));
    }
  });
}

void Pen::neon(const Shape& shape, Color color, const NeonStyle& style) {
  halo(shape, style.width, color, style.strength);
  // Comes after the halo so that it lies on top. The core stops at 1; more strength can only
  // brighten the light around it.
  stroke(shape, style.width, faded(hot(color, style.heat), std::min(1.0, style.strength)));
}

void Pen::softCircle(double x, double y, double radius, Color color, double strength) {
  fill(circle(x, y, radius), Paint({x, y}, 0, radius,
                                   {{0, faded(color, strength)},
                                    {.35, faded(color, strength * .36)},
                                    {.68, faded(color, strength * .08)},
                                    {1, faded(color, 0)}}));
}

void Pen::glow(double x, double y, double radius, Color color, double strength) {
  apart([&] {
    additive();
    softCircle(x, y, radius, color, strength);
  });
}

void Pen::cloud(double x, double y, double radius, Color color, double strength) {
  softCircle(x, y, radius, color, strength);
}

void Pen::swirl(Color color, const SwirlStyle& style) {
  double inner = std::min(style.from, style.to), outer = std::max(style.from, style.to);
  Color first = faded(color, style.strengthFrom), last = faded(color, style.strengthTo);
  // The gradient runs outwards from the smaller radius, so an arm that winds inwards needs its
  // colours swapped to keep `strengthFrom` at its start.
  if (style.from > style.to) std::swap(first, last);
  Paint paint({0, 0}, inner, outer, {{0, first}, {1, last}});
  constexpr int steps = 26;
  around(
      style.arms,
      [&](int) {
        Points arm, back;
        for (int i = 0; i <= steps; ++i) {
          double share = double(i) / steps, radius = style.from + (style.to - style.from) * share;
          // The sine is 0 at both ends, so an arm tapers to points, and the last factor thins it
          // along the way. Width 2 gives a half of .825 at the middle.
          double half = style.width * std::pow(std::sin(pi * share), .8) * (1 - .35 * share) / 2;
          arm.push_back(polar(radius + half, style.turn * share));
          back.push_back(polar(radius - half, style.turn * share));
        }
        // The second edge is added in reverse, so that the outline runs out along one side and
        // back along the other.
        arm.insert(arm.end(), back.rbegin(), back.rend());
        fill(polygon(arm), paint);
      },
      style.start);
}

double Pen::textWidth(const std::string& text, double size) {
  cairo_select_font_face(cairo_, "Jura", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_BOLD);
  cairo_set_font_size(cairo_, size);
  cairo_text_extents_t extents;
  cairo_text_extents(cairo_, text.c_str(), &extents);
  return extents.x_advance;
}

double Pen::text(const std::string& text, double x, double y, double size, Color color, Align align) {
  // Measuring also selects the font and size that cairo_text_path uses below, so it has to come
  // first.
  double width = textWidth(text, size);
  double share = align == Align::left ? 0 : align == Align::centre ? .5 : 1;
  fill(
      [&](cairo_t* cairo) {
        cairo_move_to(cairo, x - width * share, y);
        cairo_text_path(cairo, text.c_str());
      },
      color);
  return width;
}

}  // namespace art
