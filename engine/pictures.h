// Image files: their sizes, which every layout needs, and the pieces of textures that hold their pixels.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <tuple>
#include <vector>

#include "engine/geometry.h"
#include "engine/resource_folders.h"

namespace engine {

// A rectangle of a texture.
struct Region {
  unsigned texture = 0;                               // 0: nothing to see
  uint16_t left = 0, top = 0, right = 0, bottom = 0;  // 65535 is the texture's whole width or height
  Bounds part = {0, 0, 1, 1};                         // of the frame; what lies around it is transparent
  // Above 0: the frame is not transparent along its border, and the region has one more row of transparent
  // pixels on each side, this wide and high as a part of the frame.
  Size border;
};

// A picture at its full size, at a half, a quarter ..., so that it stays clean when it is drawn small.
struct Frame {
  std::vector<Region> levels;
};

// A file, cut into equal frames when it is a sheet.
struct Picture {
  static constexpr int levels = 7;

  std::string path;  // empty when the file is missing
  Size size;         // of the whole file in content units
  Size frameSize;
  float fineness = 1;  // pixels a content unit
  int columns = 1, rows = 1;
  // Empty until it is drawn. Levels that are finer than anything drawn so far are missing; large pictures
  // have only the level that they are drawn at.
  std::vector<Frame> frames;
  int finestLevel = 0, coarsestLevel = levels - 1;

  int frameCount() const { return columns * rows; }
  bool isOn(unsigned texture) const;
};

class PictureDecoder;

class Pictures {
 public:
  // `fine`: the screen has at least 1.5 pixels a content unit, files with "@2x" are taken where they exist.
  // `decoder`: begins with what is named; none when nothing is drawn.
  Pictures(ResourceFolders folders, bool fine, PictureDecoder* decoder)
      : folders_(std::move(folders)), fine_(fine), decoder_(decoder) {}

  // Never empty. A frame size of 0 makes one frame of the whole file.
  std::shared_ptr<Picture> find(const std::string& file, Size frame = {});

  // Forgets what no object uses.
  std::vector<std::shared_ptr<Picture>> takeUnused();
  template <class Action>
  void forEach(Action action) {
    for (auto& [key, picture] : known_) action(*picture);
  }

 private:
  ResourceFolders folders_;
  bool fine_;
  PictureDecoder* decoder_;
  std::map<std::tuple<std::string, float, float>, std::shared_ptr<Picture>> known_;
};

}  // namespace engine
