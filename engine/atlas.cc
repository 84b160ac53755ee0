#include "engine/atlas.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>

#include "engine/picture_decoder.h"

namespace engine {
namespace {

uint32_t average(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
  uint32_t result = 0;
  for (int shift = 0; shift < 32; shift += 8) {
    const auto part = [&](uint32_t pixel) { return pixel >> shift & 255; };
    result |= (part(a) + part(b) + part(c) + part(d) + 2) / 4 << shift;
  }
  return result;
}

Pixels half(const Pixels& full) {
  Pixels small((full.width + 1) / 2, (full.height + 1) / 2);
  for (int y = 0; y < small.height; ++y) {
    const int below = std::min(2 * y + 1, full.height - 1);
    for (int x = 0; x < small.width; ++x) {
      const int right = std::min(2 * x + 1, full.width - 1);
      small.at(x, y) =
          average(full.at(2 * x, 2 * y), full.at(right, 2 * y), full.at(2 * x, below), full.at(right, below));
    }
  }
  return small;
}

struct Box {
  int left, top, right, bottom;
  int width() const { return right - left; }
  int height() const { return bottom - top; }
};

// What is not transparent, with one transparent pixel around it where there is one. Empty when all is.
Box visiblePart(const Pixels& pixels, const Box& frame) {
  Box seen = {frame.right, frame.bottom, frame.left, frame.top};
  for (int y = frame.top; y < frame.bottom; ++y) {
    for (int x = frame.left; x < frame.right; ++x) {
      if (Pixels::alpha(pixels.at(x, y)) == 0) continue;
      seen = {std::min(seen.left, x), std::min(seen.top, y), std::max(seen.right, x + 1),
              std::max(seen.bottom, y + 1)};
    }
  }
  if (seen.width() <= 0) return {0, 0, 0, 0};
  return {std::max(seen.left - 1, frame.left), std::max(seen.top - 1, frame.top),
          std::min(seen.right + 1, frame.right), std::min(seen.bottom + 1, frame.bottom)};
}

Pixels copy(const Pixels& pixels, const Box& box) {
  Pixels part(box.width(), box.height());
  for (int y = 0; y < part.height; ++y) {
    std::copy_n(&pixels.at(box.left, box.top + y), part.width, &part.at(0, y));
  }
  return part;
}

Pixels withBorder(const Pixels& pixels) {
  Pixels result(pixels.width + 2, pixels.height + 2);
  for (int y = 0; y < pixels.height; ++y) std::copy_n(&pixels.at(0, y), pixels.width, &result.at(1, y + 1));
  return result;
}

bool hasHardEdges(const Pixels& pixels) {
  const auto isSolid = [&](int x, int y) { return Pixels::alpha(pixels.at(x, y)) > 40; };
  for (int x = 0; x < pixels.width; ++x) {
    if (isSolid(x, 0) || isSolid(x, pixels.height - 1)) return true;
  }
  for (int y = 0; y < pixels.height; ++y) {
    if (isSolid(0, y) || isSolid(pixels.width - 1, y)) return true;
  }
  return false;
}

unsigned newTexture(int width, int height, const void* data) {
  unsigned texture = 0;
  glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D, texture);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, data);
  for (const auto name : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
    glTexParameteri(GL_TEXTURE_2D, name, GL_LINEAR);
  }
  for (const auto name : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
    glTexParameteri(GL_TEXTURE_2D, name, GL_CLAMP_TO_EDGE);
  }
  return texture;
}

uint16_t fraction(float place, float whole) { return uint16_t(std::lround(place / whole * 65535)); }

// As a part of the texture.
double area(const Region& region) {
  return double(region.right - region.left) * (region.bottom - region.top) / 65535 / 65535;
}

}  // namespace

Atlas::~Atlas() {
  deleteUnused();
  for (const Page& page : pages_) glDeleteTextures(1, &page.texture);
}

void Atlas::addPage() {
  Page page;
  page.texture = newTexture(pageSize, pageSize, nullptr);
  page.outline = {{0, pageSize, 0}};
  pages_.push_back(page);
  Pixels spot(4, 4);
  std::fill(spot.data.begin(), spot.data.end(), 0xffffffff);
  Region white = placeOnPage(spot);
  // Its middle only: no neighbour shines in.
  white.left = white.right = (white.left + white.right) / 2;
  white.top = white.bottom = (white.top + white.bottom) / 2;
  pages_.back().white = white;
}

const Region& Atlas::white(unsigned texture) {
  if (pages_.empty()) addPage();
  for (const Page& page : pages_) {
    if (page.texture == texture) return page.white;
  }
  return pages_.back().white;
}

// Takes the highest place that is wide enough.
bool Atlas::findPlace(Page& page, int width, int height, int& x, int& y) const {
  std::vector<Step>& outline = page.outline;
  size_t best = outline.size();
  y = pageSize;
  for (size_t first = 0; first < outline.size() && outline[first].left + width <= pageSize; ++first) {
    int top = 0;
    for (size_t i = first; i < outline.size() && outline[i].left < outline[first].left + width; ++i) {
      top = std::max(top, outline[i].bottom);
    }
    if (top + height <= pageSize && top < y) best = first, y = top;
  }
  if (best == outline.size()) return false;
  x = outline[best].left;
  const int right = x + width;
  // The new step covers those below it; the last one may stick out to the right.
  size_t end = best;
  while (end < outline.size() && outline[end].left + outline[end].width <= right) ++end;
  if (end < outline.size() && outline[end].left < right) {
    outline[end].width -= right - outline[end].left;
    outline[end].left = right;
  }
  outline.erase(outline.begin() + best, outline.begin() + end);
  outline.insert(outline.begin() + best, {x, width, y + height});
  return true;
}

Region Atlas::placeOnPage(const Pixels& pixels) {
  // The border is repeated once around the pixels: filtering at the edge finds the right colour there.
  Pixels padded(pixels.width + 2, pixels.height + 2);
  for (int y = 0; y < padded.height; ++y) {
    for (int x = 0; x < padded.width; ++x) {
      padded.at(x, y) =
          pixels.at(std::clamp(x - 1, 0, pixels.width - 1), std::clamp(y - 1, 0, pixels.height - 1));
    }
  }
  int x = 0, y = 0;
  // The newest page first: what is loaded together is mostly shown together.
  auto page = pages_.rbegin();
  while (page != pages_.rend() && !findPlace(*page, padded.width, padded.height, x, y)) ++page;
  if (page == pages_.rend()) {
    addPage();
    page = pages_.rbegin();
    findPlace(*page, padded.width, padded.height, x, y);
  }
  glBindTexture(GL_TEXTURE_2D, page->texture);
  glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, padded.width, padded.height, GL_RGBA, GL_UNSIGNED_BYTE,
                  padded.data.data());
  Region region;
  region.texture = page->texture;
  region.left = fraction(x + 1, pageSize), region.right = fraction(x + 1 + pixels.width, pageSize);
  region.top = fraction(y + 1, pageSize), region.bottom = fraction(y + 1 + pixels.height, pageSize);
  return region;
}

Region Atlas::placeAlone(const Pixels& pixels) {
  Region region;
  region.texture = newTexture(pixels.width, pixels.height, pixels.data.data());
  region.right = region.bottom = 65535;
  return region;
}

Region Atlas::place(const Pixels& pixels) {
  return isLarge(pixels.width, pixels.height) ? placeAlone(pixels) : placeOnPage(pixels);
}

Frame Atlas::cut(Pixels& sheet, const Bounds& box, int finest) {
  const Box whole = {int(std::lround(box.left)), int(std::lround(box.top)),
                     std::min(int(std::lround(box.right)), sheet.width),
                     std::min(int(std::lround(box.bottom)), sheet.height)};
  Frame frame;
  const Box seen = visiblePart(sheet, whole);
  if (seen.width() <= 0) return frame;
  const Bounds part = {(seen.left - box.left) / box.width(), (seen.top - box.top) / box.height(),
                       (seen.right - box.left) / box.width(), (seen.bottom - box.top) / box.height()};
  Pixels pixels =
      seen.width() == sheet.width && seen.height() == sheet.height ? std::move(sheet) : copy(sheet, seen);
  const bool isHard = hasHardEdges(pixels);
  // Down to a few pixels: nothing is drawn smaller than that and still recognised. A level's width is not
  // always whole: the last pixel of an odd row is halved.
  float width = pixels.width, height = pixels.height;
  for (int level = 0;; ++level, width /= 2, height /= 2) {
    const bool isLast = std::min(pixels.width, pixels.height) < 8;
    if (level < finest && !isLast) {
      pixels = half(pixels);
      continue;
    }
    const Size texel = {part.width() / width, part.height() / height};
    const float border = isHard ? 1 : 0;
    Region region = place(isHard ? withBorder(pixels) : pixels);
    if (Page* page = pageOf(region)) ++page->pictures, page->taken += area(region);
    region.part = {part.left - border * texel.width, part.top - border * texel.height,
                   part.left + (pixels.width + border) * texel.width,
                   part.top + (pixels.height + border) * texel.height};
    if (isHard) region.border = texel;
    frame.levels.push_back(region);
    if (isLast) break;
    pixels = half(pixels);
  }
  return frame;
}

void Atlas::load(Picture& picture, int finest) {
  free(picture);
  picture.finestLevel = finest;
  Pixels sheet = picture.path.empty() ? Pixels() : decoder_.take(picture.path);
  if (sheet.data.empty()) {
    picture.frames.resize(picture.frameCount());
    return;
  }
  const float width = picture.frameSize.width * sheet.width / picture.size.width;
  const float height = picture.frameSize.height * sheet.height / picture.size.height;
  for (int row = 0; row < picture.rows; ++row) {
    for (int column = 0; column < picture.columns; ++column) {
      const Bounds box = {column * width, row * height, (column + 1) * width, (row + 1) * height};
      picture.frames.push_back(cut(sheet, box, finest));
    }
  }
}

Atlas::Page* Atlas::pageOf(const Region& region) {
  const auto page = std::find_if(pages_.begin(), pages_.end(),
                                 [&](const Page& page) { return page.texture == region.texture; });
  return page == pages_.end() ? nullptr : &*page;
}

void Atlas::free(Picture& picture) {
  for (const Frame& frame : picture.frames) {
    for (const Region& region : frame.levels) {
      if (Page* page = pageOf(region)) {
        --page->pictures, page->freed += area(region);
      } else {
        unused_.push_back(region.texture);
      }
    }
  }
  picture.frames.clear();
}

unsigned Atlas::wastefulPage() const {
  const auto waste = [](const Page& page) { return page.freed / std::max(page.taken, 0.3); };
  const auto worst = std::max_element(pages_.begin(), pages_.end(),
                                      [&](const Page& a, const Page& b) { return waste(a) < waste(b); });
  return worst != pages_.end() && waste(*worst) > 0.7 ? worst->texture : 0;
}

std::vector<unsigned> Atlas::dropEmptyPages() {
  std::vector<unsigned> dropped;
  std::erase_if(pages_, [&](const Page& page) {
    const bool isEmpty = page.freed > 0 && page.pictures == 0;
    if (isEmpty) dropped.push_back(page.texture);
    return isEmpty;
  });
  unused_.insert(unused_.end(), dropped.begin(), dropped.end());
  if (!dropped.empty()) ++generation_;
  return dropped;
}

void Atlas::deleteUnused() {
  glDeleteTextures(int(unused_.size()), unused_.data());
  unused_.clear();
}

void Atlas::clear() {
  for (const Page& page : pages_) glDeleteTextures(1, &page.texture);
  pages_.clear();
  ++generation_;
}

}  // namespace engine
