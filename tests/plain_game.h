// How tests and tools start a game: the same way every time, in English, on a day without a holiday.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

#include "engine/engine.h"

inline engine::Options plainOptions(engine::Options::Display display = engine::Options::Display::none) {
  engine::Options options;
  options.display = display;
  options.sound = false;
  options.seed = 1;
  options.language = "en";
  options.date = "2026-06-15";
  return options;
}

// A new one; whoever asks for it removes it.
inline std::filesystem::path makeFolder() {
  std::string name = (std::filesystem::temp_directory_path() / "ordvane-XXXXXX").string();
  if (!mkdtemp(name.data())) throw std::runtime_error("no temporary folder");
  return name;
}
