#pragma once

#include <cairo.h>

namespace art {

// Blurs an ARGB32 image surface; `sigma` in pixels.
void blur(cairo_surface_t* surface, double sigma);

}  // namespace art
