// Screens of all shapes, for tests that run once on each.
#pragma once

#include <ostream>

#include "tests/plain_game.h"

struct Device {
  const char* name;
  int width, height;
  engine::Insets insets;
};

inline void PrintTo(const Device& device, std::ostream* stream) { *stream << device.name; }

inline engine::Options optionsFor(const Device& device) {
  engine::Options options = plainOptions();
  options.width = device.width;
  options.height = device.height;
  options.insets = device.insets;
  return options;
}
