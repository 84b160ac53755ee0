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

class PictureDecoder;

class Atlas {
 public:
  explicit Atlas(PictureDecoder& decoder) : decoder_(decoder) {}
  ~Atlas();

  // `finest`: the level that is needed first; finer ones are left out.
  void load(Picture& picture, int finest);
  void free(Picture& picture);
  // Between two frames: what has been freed may still be about to be drawn before.
  void deleteUnused();
  Region place(const Pixels& pixels);

  // A white spot of this texture, or of a page when it has none.
  const Region& white(unsigned texture);

  // The shared page that holds the least for its size, or 0 when none is worth emptying.
  unsigned wastefulPage() const;
  // Gives up the pages that no picture uses any more. What else lay on them has to be placed again, which
  // `generation` tells.
  std::vector<unsigned> dropEmptyPages();
  void clear();
  int generation() const { return generation_; }

 private:
  static constexpr int pageSize = 1024;
  // Pages fill up from the top. The outline of what is taken is a row of steps from left to right.
  struct Step {
    int left = 0, width = 0, bottom = 0;
  };
  struct Page {
    unsigned texture = 0;
    std::vector<Step> outline;
    Region white;
    int pictures = 0;             // regions in use
    double taken = 0, freed = 0;  // parts of the page by pictures so far
  };

  static bool isLarge(int width, int height) {
    return width * height > pageSize * pageSize / 4 || std::max(width, height) + 2 > pageSize;
  }
  Page* pageOf(const Region& region);
  bool findPlace(Page& page, int width, int height, int& x, int& y) const;
  void addPage();
  Region placeOnPage(const Pixels& pixels);
  Region placeAlone(const Pixels& pixels);
  // May take the pixels of a sheet that is one frame.
  Frame cut(Pixels& sheet, const Bounds& box, int finest);

  PictureDecoder& decoder_;
  std::vector<Page> pages_;
  std::vector<unsigned> unused_;
  int generation_ = 1;
};

}  // namespace engine
