// Textures. Small pictures and letters share pages, so that one draw call can show many of them.
#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "engine/pictures.h"

namespace engine {

// Pixels with colours multiplied by their alpha, rows from top to bottom.
struct Pixels {
  int width = 0, height = 0;
  std::vector<uint32_t> data;

  Pixels() = default;
  Pixels(int width, int height) : width(width), height(height), data(size_t(width) * height) {}
  uint32_t& at(int x, int y) { return data[size_t(y) * width + x]; }
  const uint32_t& at(int x, int y) const { return data[size_t(y) * width + x]; }
  static int alpha(uint32_t pixel) { return pixel >> 24; }
};

class Atlas {
 public:
  explicit Atlas(int pageSize) : pageSize_(pageSize) {}
  ~Atlas();

  // `finest`: the level that is needed first; finer ones are left out.
  void load(Picture& picture, int finest);
  void free(Picture& picture);
  // Between two frames: what has been freed may still be about to be drawn before.
  void deleteUnused();
  Region place(const Pixels& pixels);

  // A white spot of this texture, or of a page when it has none.
  const Region& white(unsigned texture);

  // Empties the shared pages when most of them has become useless: all regions end, and `generation` changes.
  bool isWasteful() const { return pages_.size() > 1 && freed_ > placed_ / 2; }
  void clear();
  int generation() const { return generation_; }

 private:
  // Pages fill up from the top. The outline of what is taken is a row of steps from left to right.
  struct Step {
    int left = 0, width = 0, bottom = 0;
  };
  struct Page {
    unsigned texture = 0;
    std::vector<Step> outline;
    Region white;
  };

  bool isLarge(int width, int height) const {
    return width * height > pageSize_ * pageSize_ / 8 || std::max(width, height) + 2 > pageSize_;
  }
  bool isOnPage(const Region& region) const;
  bool findPlace(Page& page, int width, int height, int& x, int& y) const;
  void addPage();
  Region placeOnPage(const Pixels& pixels);
  Region placeAlone(const Pixels& pixels);
  Frame cut(const Pixels& sheet, const Bounds& box, int finest);

  const int pageSize_;
  std::vector<Page> pages_;
  std::vector<unsigned> unused_;
  double placed_ = 0, freed_ = 0;  // pixels on the pages
  int generation_ = 1;
};

}  // namespace engine
