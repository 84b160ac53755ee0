/*
 * Packs pictures and letters into shared square textures and gives large pictures textures of
 * their own. Loading decodes a sheet, cuts each frame down to its visible part, halves it level by
 * level and places each wanted level, which yields a region in texture coordinates. Pages keep
 * count of what pictures took and freed on them, from which the wasteful and the empty ones are
 * found. Textures of given up pages wait to be used again, while freed textures of single pictures
 * wait for deleteUnused. Nearly everything here calls OpenGL, so its context must be current.
 */
#include "engine/atlas.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>

#include "engine/picture_decoder.h"

namespace engine {
namespace {

// Takes the mean of each of the four bytes by itself; adding 2 rounds to the nearest, so 255, 255,
// 0 and 0 give 128. As colours are already multiplied by alpha, transparent pixels do not tint the
// result.
uint32_t average(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
  uint32_t result = 0;
  for (int shift = 0; shift < 32; shift += 8) {
    const auto part = [&](uint32_t pixel) { return pixel >> shift & 255; };
    result |= (part(a) + part(b) + part(c) + part(d) + 2) / 4 << shift;
  }
  return result;
}

// An odd size is rounded up, 5 pixels to 3, and the last one is averaged with itself. No pixel
// outside the box is read, so neighbouring frames of the sheet do not mix in. The result starts at
// 0, 0, wherever the box was.
Pixels half(const Pixels& full, const PixelBox& box) {
  Pixels small = Pixels::unset((box.width() + 1) / 2, (box.height() + 1) / 2);
  for (int y = 0; y < small.height; ++y) {
    const int top = box.top + 2 * y, below = std::min(top + 1, box.bottom - 1);
    for (int x = 0; x < small.width; ++x) {
      const int left = box.left + 2 * x, right = std::min(left + 1, box.right - 1);
      small.at(x, y) =
          average(full.at(left, top), full.at(right, top), full.at(left, below), full.at(right, below));
    }
  }
  return small;
}

// What is not transparent, with one transparent pixel around it where there is one. Empty when all is.
PixelBox visiblePart(const Pixels& pixels, const PixelBox& frame) {
  // Starts inside out, so the first visible pixel sets all four sides. When there is none, the
  // width stays negative or zero, which is the test below.
  PixelBox seen = {frame.right, frame.bottom, frame.left, frame.top};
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

// With what lies around it on a page, so that filtering at its edge finds the right colour there: a
// transparent border of two pixels when it is hard, else its own edge once more.
Pixels framed(const Pixels& pixels, const PixelBox& part, bool isHard) {
  const int ring = isHard ? 2 : 1, width = part.width() + 2 * ring, height = part.height() + 2 * ring;
  // The hard case needs the zeros for its border. The other one overwrites every pixel, so it can
  // do without them.
  Pixels result = isHard ? Pixels(width, height) : Pixels::unset(width, height);
  for (int y = 0; y < part.height(); ++y) {
    uint32_t* row = &result.at(0, y + ring);
    std::copy_n(&pixels.at(part.left, part.top + y), part.width(), row + ring);
    if (!isHard) row[0] = row[1], row[width - 1] = row[width - 2];
  }
  // Comes after the sides are filled, so that the copied rows bring the corners along.
  if (!isHard) {
    std::copy_n(&result.at(0, 1), width, &result.at(0, 0));
    std::copy_n(&result.at(0, height - 2), width, &result.at(0, height - 1));
  }
  return result;
}

// Tells whether the picture is cut off at its box instead of fading out. After visiblePart this
// happens only where it touches the edge of its frame, as elsewhere a transparent pixel lies
// around it.
bool hasHardEdges(const Pixels& pixels, const PixelBox& box) {
  const auto isSolid = [&](int x, int y) { return Pixels::alpha(pixels.at(x, y)) > 40; };
  for (int x = box.left; x < box.right; ++x) {
    if (isSolid(x, box.top) || isSolid(x, box.bottom - 1)) return true;
  }
  for (int y = box.top; y < box.bottom; ++y) {
    if (isSolid(box.left, y) || isSolid(box.right - 1, y)) return true;
  }
  return false;
}

// Leaves the new texture bound, which placeAlone relies on for its upload. The memory is not
// cleared. There are no mipmaps, so the filter has to be set: the default one would make the
// texture incomplete.
unsigned newTexture(int width, int height) {
  unsigned texture = 0;
  glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D, texture);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  for (const auto name : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
    glTexParameteri(GL_TEXTURE_2D, name, GL_LINEAR);
  }
  for (const auto name : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
    glTexParameteri(GL_TEXTURE_2D, name, GL_CLAMP_TO_EDGE);
  }
  return texture;
}

// Into the texture that is bound.
void upload(int x, int y, int width, int height, const uint32_t* pixels) {
  glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

// Spreads 0 to the whole over the 16-bit range: 512 of 1024 becomes 32768.
uint16_t fraction(float place, float whole) { return uint16_t(std::lround(place / whole * 65535)); }

// As a part of the texture.
double area(const Region& region) {
  return double(region.right - region.left) * (region.bottom - region.top) / 65535 / 65535;
}

}  // namespace

Atlas::~Atlas() {
  // Each step feeds the last one: clear only moves the textures of the pages to the spare ones,
  // which are then deleted together.
  deleteUnused();
  clear();
  glDeleteTextures(int(spare_.size()), spare_.data());
}

void Atlas::addPage() {
  Page page;
  if (spare_.empty()) {
    page.texture = newTexture(pageSize, pageSize);
  } else {
    page.texture = spare_.back();
    spare_.pop_back();
  }
  // One step over the full width at height 0: nothing is taken yet.
  page.outline = {{0, pageSize, 0}};
  // Must come before the spot is placed, as placing looks for room in this list. The new page has
  // it, so addPage is not entered again.
  pages_.push_back(page);
  Pixels spot(4, 4);
  std::fill_n(spot.data.get(), spot.count(), 0xffffffff);
  // The 4 by 4 spot takes 6 by 6 pixels with its ring, and its region runs from 1 to 5. The middle
  // is therefore at 3, a full pixel or more from anything else.
  Region white = place(spot);
  // Its middle only: no neighbour shines in.
  white.left = white.right = (white.left + white.right) / 2;
  white.top = white.bottom = (white.top + white.bottom) / 2;
  pages_.back().white = white;
}

// A texture that is no page gets the spot of the newest page, so the caller has to draw with the
// texture named in the region. The reference points into the list of pages and ends when a page is
// added or dropped.
const Region& Atlas::white(unsigned texture) {
  if (pages_.empty()) addPage();
  for (const Page& page : pages_) {
    if (page.texture == texture) return page.white;
  }
  return pages_.back().white;
}

// Takes the highest place that is wide enough.
bool Atlas::findPlace(Page& page, int width, int height, int& x, int& y) const {
  // The steps lie side by side without gaps and together span the page, which the changes below
  // preserve. With steps 0 to 100 at height 50 and 100 to 1024 at height 20, a box 80 wide and 10
  // high goes to 100, 20. The second step then starts at 180, and a new one from 100 to 180 ends
  // at height 30.
  std::vector<Step>& outline = page.outline;
  size_t best = outline.size();
  y = pageSize;
  for (size_t first = 0; first < outline.size() && outline[first].left + width <= pageSize; ++first) {
    int top = 0;
    for (size_t i = first; i < outline.size() && outline[i].left < outline[first].left + width; ++i) {
      // The box must clear the lowest of the steps it spans; the room above the others is lost.
      top = std::max(top, outline[i].bottom);
    }
    // Only a strictly higher place replaces the best one, so among equals the leftmost wins.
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

Region Atlas::placeOnPage(const Pixels& pixels, const PixelBox& part, bool isHard) {
  const Pixels whole = framed(pixels, part, isHard);
  int x = 0, y = 0;
  // The newest page first: what is loaded together is mostly shown together.
  auto page = pages_.rbegin();
  while (page != pages_.rend() && !findPlace(*page, whole.width, whole.height, x, y)) ++page;
  if (page == pages_.rend()) {
    addPage();
    // Taken afresh, because adding a page may move the list and end the old iterators.
    page = pages_.rbegin();
    findPlace(*page, whole.width, whole.height, x, y);
  }
  glBindTexture(GL_TEXTURE_2D, page->texture);
  upload(x, y, whole.width, whole.height, whole.data.get());
  Region region;
  region.texture = page->texture;
  // Leaves out the outermost pixel, which is there for filtering only. A hard part 10 wide at x
  // 100 takes 14 pixels, and its region runs from 101 to 113, with one transparent pixel on either
  // side.
  region.left = fraction(x + 1, pageSize), region.right = fraction(x + whole.width - 1, pageSize);
  region.top = fraction(y + 1, pageSize), region.bottom = fraction(y + whole.height - 1, pageSize);
  return region;
}

Region Atlas::placeAlone(const Pixels& pixels, const PixelBox& part, bool isHard) {
  // One transparent pixel is enough here, since clamping repeats the edge of the texture.
  const int border = isHard ? 1 : 0, width = part.width() + 2 * border, height = part.height() + 2 * border;
  Region region;
  region.texture = newTexture(width, height);
  region.right = region.bottom = 65535;
  // The part is a window in a wider sheet, so its rows lie a whole sheet width apart. The setting
  // is global and goes back to 0 for the uploads of tightly packed pixels.
  glPixelStorei(GL_UNPACK_ROW_LENGTH, pixels.width);
  upload(border, border, part.width(), part.height(), &pixels.at(part.left, part.top));
  glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
  if (isHard) {
    // The border has to be written, as a new texture has undefined contents.
    const std::vector<uint32_t> nothing(std::max(width, height));
    for (const int y : {0, height - 1}) upload(0, y, width, 1, nothing.data());
    for (const int x : {0, width - 1}) upload(x, 0, 1, height, nothing.data());
  }
  return region;
}

Frame Atlas::cut(const Pixels& sheet, const Bounds& box, int finest, int coarsest) {
  const PixelBox whole = {int(std::lround(box.left)), int(std::lround(box.top)),
                          std::min(int(std::lround(box.right)), sheet.width),
                          std::min(int(std::lround(box.bottom)), sheet.height)};
  Frame frame;
  PixelBox seen = visiblePart(sheet, whole);
  // A fully transparent frame has no levels and takes no room.
  if (seen.width() <= 0) return frame;
  // The visible part as shares of the frame: a left edge 10 pixels into a frame of 40 gives 0.25.
  // This keeps the trimmed picture in its place.
  const Bounds part = {(seen.left - box.left) / box.width(), (seen.top - box.top) / box.height(),
                       (seen.right - box.left) / box.width(), (seen.bottom - box.top) / box.height()};
  const bool isHard = hasHardEdges(sheet, seen);
  // With all its levels: a page that is given up must not cost the largest pictures.
  bool isAlone = false;
  // Down to a few pixels: nothing is drawn smaller than that and still recognised. A level's width is not
  // always whole: the last pixel of an odd row is halved.
  Pixels pixels = sheet;
  float width = seen.width(), height = seen.height();
  for (int level = 0;; ++level, width /= 2, height /= 2) {
    const bool isLast = std::min(seen.width(), seen.height()) < 8;
    // Finer levels are halved but not stored. A picture that becomes too small before the finest
    // level is still stored once, so that it does not vanish.
    if (level >= finest || isLast) {
      // Uses the exact width, not the rounded one: 5 pixels are 2.5 at the next level but stored
      // as 3, so the region spans 1.2 times the part.
      const Size texel = {part.width() / width, part.height() / height};
      const float border = isHard ? 1 : 0;
      isAlone = isAlone || isLarge(seen.width(), seen.height());
      Region region = isAlone ? placeAlone(pixels, seen, isHard) : placeOnPage(pixels, seen, isHard);
      // Textures of single pictures and letters placed from outside are not counted.
      if (Page* page = pageOf(region)) ++page->pictures, page->taken += area(region);
      region.part = {part.left - border * texel.width, part.top - border * texel.height,
                     part.left + (seen.width() + border) * texel.width,
                     part.top + (seen.height() + border) * texel.height};
      if (isHard) region.border = texel;
      frame.levels.push_back(region);
    }
    if (isLast || level >= coarsest) break;
    pixels = half(pixels, seen);
    seen = {0, 0, pixels.width, pixels.height};
  }
  return frame;
}

// Small pictures get the coarser levels too. For a large one the finest and the coarsest level are
// the same, so changing its level means loading it again.
void Atlas::load(Picture& picture, int level) {
  const Size size = picture.frameSize;
  const float scale = picture.fineness / float(1 << level);
  load(picture, level,
       isLarge(int(size.width * scale), int(size.height * scale)) ? level : Picture::levels - 1);
}
void Atlas::loadAll(Picture& picture) { load(picture, 0, Picture::levels - 1); }

void Atlas::load(Picture& picture, int finest, int coarsest) {
  // Gives back what an earlier load took, and empties the list that the frames are appended to.
  free(picture);
  picture.finestLevel = finest, picture.coarsestLevel = coarsest;
  const Pixels sheet = picture.path.empty() ? Pixels() : decoder_.take(picture.path);
  if (!sheet.data) {
    // Without pixels each frame is still there, but empty, so indexes by frame number stay valid.
    picture.frames.resize(picture.frameCount());
    return;
  }
  // From the picture's units to pixels of the sheet: a frame 20 wide in a picture of 100 is 40
  // wide when the sheet has 200.
  const float width = picture.frameSize.width * sheet.width / picture.size.width;
  const float height = picture.frameSize.height * sheet.height / picture.size.height;
  for (int row = 0; row < picture.rows; ++row) {
    for (int column = 0; column < picture.columns; ++column) {
      const Bounds box = {column * width, row * height, (column + 1) * width, (row + 1) * height};
      picture.frames.push_back(cut(sheet, box, finest, coarsest));
    }
  }
}

bool Atlas::isReady(const Picture& picture) const {
  return picture.path.empty() || decoder_.isReady(picture.path);
}

Atlas::Page* Atlas::pageOf(const Region& region) {
  const auto page = std::find_if(pages_.begin(), pages_.end(),
                                 [&](const Page& page) { return page.texture == region.texture; });
  return page == pages_.end() ? nullptr : &*page;
}

// Room on a page is only counted as freed, not handed out again; it comes back when the whole page
// is dropped.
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

// The floor of 0.3 keeps a page that was hardly filled from looking wasteful: more than 0.21 of a
// page must be freed. With 0.8 taken and 0.6 freed the waste is 0.75, which is enough.
unsigned Atlas::wastefulPage() const {
  const auto waste = [](const Page& page) { return page.freed / std::max(page.taken, 0.3); };
  const auto worst = std::max_element(pages_.begin(), pages_.end(),
                                      [&](const Page& a, const Page& b) { return waste(a) < waste(b); });
  return worst != pages_.end() && waste(*worst) > 0.7 ? worst->texture : 0;
}

std::vector<unsigned> Atlas::dropEmptyPages() {
  std::vector<unsigned> dropped;
  std::erase_if(pages_, [&](const Page& page) {
    // Without the first condition a page that holds only letters, or is still new, would be
    // dropped, as its count of pictures is zero as well.
    const bool isEmpty = page.freed > 0 && page.pictures == 0;
    if (isEmpty) dropped.push_back(page.texture);
    return isEmpty;
  });
  spare_.insert(spare_.end(), dropped.begin(), dropped.end());
  if (!dropped.empty()) ++generation_;
  return dropped;
}

void Atlas::deleteUnused() {
  glDeleteTextures(int(unused_.size()), unused_.data());
  unused_.clear();
}

// Pictures should be freed before this: afterwards their regions match no page, and free would
// hand the textures over for deletion although they are kept as spare.
void Atlas::clear() {
  for (const Page& page : pages_) spare_.push_back(page.texture);
  pages_.clear();
  ++generation_;
}

}  // namespace engine
