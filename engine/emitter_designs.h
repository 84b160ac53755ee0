// Particle design files. Explosions are made many times a second, so each file is read once.
#pragma once

#include <map>
#include <string>

#include "engine/display.h"
#include "engine/resource_folders.h"

namespace engine {

class EmitterDesigns {
 public:
  struct Entry {
    EmitterDesign design;
    Blend blend = Blend::normal;
  };
  explicit EmitterDesigns(ResourceFolders folders) : folders_(std::move(folders)) {}

  // Members that a file lacks keep their defaults. A missing or broken file gives an emitter without
  // particles.
  const Entry& find(const std::string& file);

 private:
  const ResourceFolders folders_;
  std::map<std::string, Entry> known_;
};

}  // namespace engine
