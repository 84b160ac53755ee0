/*
 * Blurs the pixels of a cairo surface in place by three box blurs, whose cost hardly grows with
 * the radius. blur() copies the bytes into floats, takes the radii from boxRadii() and sends all
 * rows, then all columns, through blurLine() for each radius. Rounding happens once, on the way
 * back to bytes. What lies beyond the edges counts as clear, so the picture fades towards them.
 */
#include "art/kit/blur.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

namespace art {
namespace {

using Pixel = std::array<float, 4>;

// Radii of three box blurs that together come close to a Gaussian one.
std::array<int, 3> boxRadii(double sigma) {
  // Box widths must be odd to have a middle pixel. Sigma 2 gives 4, lowered to 3; `ideal` is then
  // 1.5, so two boxes are 3 wide and one 5: radii 1, 1 and 2.
  int small = int(std::sqrt(4 * sigma * sigma + 1));
  if (small % 2 == 0) --small;
  double ideal = (12 * sigma * sigma - 3.0 * small * small - 12 * small - 9) / (-4.0 * small - 4);
  int smallOnes = int(std::lround(ideal));
  std::array<int, 3> radii;
  for (int i = 0; i < 3; ++i) radii[i] = ((i < smallOnes ? small : small + 2) - 1) / 2;
  return radii;
}

// One line of `count` pixels that lie `step` apart.
void blurLine(Pixel* pixels, int count, int step, int radius, std::vector<Pixel>& line) {
  // The pixels are overwritten below while the sum still needs their old values. `line` must hold
  // at least `count`.
  for (int i = 0; i < count; ++i) line[i] = pixels[size_t(i) * step];
  Pixel sum{};
  auto add = [&](int i, float sign) {
    if (i < 0 || i >= count) return;
    for (int c = 0; c < 4; ++c) sum[c] += sign * line[i][c];
  };
  // The loop below adds the pixel at i + radius before it writes and drops i - radius after, so
  // the sum spans 2 * radius + 1 places.
  for (int i = 0; i < radius; ++i) add(i, 1);
  float share = 1.0f / (2 * radius + 1);
  for (int i = 0; i < count; ++i) {
    add(i + radius, 1);
    for (int c = 0; c < 4; ++c) pixels[size_t(i) * step][c] = sum[c] * share;
    add(i - radius, -1);
  }
}

}  // namespace

void blur(cairo_surface_t* surface, double sigma) {
  // Cairo must finish pending drawing before its bytes are read, and be told at the end that they
  // changed.
  cairo_surface_flush(surface);
  int width = cairo_image_surface_get_width(surface), height = cairo_image_surface_get_height(surface);
  int stride = cairo_image_surface_get_stride(surface);
  unsigned char* data = cairo_image_surface_get_data(surface);
  std::vector<Pixel> pixels(size_t(width) * height), line(std::max(width, height));
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      for (int c = 0; c < 4; ++c) pixels[size_t(y) * width + x][c] = data[y * stride + x * 4 + c];
    }
  }
  for (int radius : boxRadii(sigma)) {
    // A box of radius 0 would change nothing.
    if (radius < 1) continue;
    for (int y = 0; y < height; ++y) blurLine(&pixels[size_t(y) * width], width, 1, radius, line);
    for (int x = 0; x < width; ++x) blurLine(&pixels[x], height, width, radius, line);
  }
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const Pixel& pixel = pixels[size_t(y) * width + x];
      // Premultiplied: no colour may exceed the opacity (the last byte), not even by rounding.
      int opacity = std::clamp(int(pixel[3] + .5f), 0, 255);
      unsigned char* out = data + y * stride + x * 4;
      for (int c = 0; c < 3; ++c) out[c] = std::clamp(int(pixel[c] + .5f), 0, opacity);
      out[3] = opacity;
    }
  }
  cairo_surface_mark_dirty(surface);
}

}  // namespace art
