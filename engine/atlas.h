// Textures. Small pictures and letters share pages, so that one draw call can show many of them.
#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/pictures.h"

namespace engine {

// Pixels with colours multiplied by their alpha, rows from top to bottom. Copies share them.
struct Pixels {
  int width = 0, height = 0;
  std::shared_ptr<uint32_t[]> data;

  Pixels() = default;
  Pixels(int width, int height) : Pixels(width, height, new uint32_t[size_t(width) * height]()) {}
  // To be filled: fresh memory costs more than most of what is done with it.
  static Pixels unset(int width, int height) { return {width, height, new uint32_t[size_t(width) * height]}; }
  template <class Delete = std::default_delete<uint32_t[]>>
  Pixels(int width, int height, uint32_t* data, Delete release = {})
      : width(width), height(height), data(data, release) {}

  uint32_t& at(int x, int y) const { return data[size_t(y) * width + x]; }
  size_t count() const { return size_t(width) * height; }
  static int alpha(uint32_t pixel) { return pixel >> 24; }
};

// A rectangle of pixels.
struct PixelBox {
  int left = 0, top = 0, right = 0, bottom = 0;
  int width() const { return right - left; }
  int height() const { return bottom - top; }
};

class PictureDecoder;

class Atlas {
 public:
  explicit Atlas(PictureDecoder& decoder) : decoder_(decoder) {}
  ~Atlas();

  // From this level on; a large picture gets this level alone.
  void load(Picture& picture, int level);
  void loadAll(Picture& picture);
  bool isReady(const Picture& picture) const;  // to be loaded without waiting
  void free(Picture& picture);
  // Between two frames: what has been freed may still be about to be drawn before.
  void deleteUnused();
  Region place(const Pixels& pixels) {
    return placeOnPage(pixels, {0, 0, pixels.width, pixels.height}, false);
  }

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
  // `isHard`: with a transparent border, one pixel wide.
  Region placeOnPage(const Pixels& pixels, const PixelBox& part, bool isHard);
  Region placeAlone(const Pixels& pixels, const PixelBox& part, bool isHard);
  void load(Picture& picture, int finest, int coarsest);
  Frame cut(const Pixels& sheet, const Bounds& box, int finest, int coarsest);

  PictureDecoder& decoder_;
  std::vector<Page> pages_;
  std::vector<unsigned> spare_;  // textures of pages that were given up: the next scene soon needs some
  std::vector<unsigned> unused_;
  int generation_ = 1;
};

}  // namespace engine
