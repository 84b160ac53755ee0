// Letters on the shared texture pages. Each is drawn once for a size.
#pragma once

#include <cstdint>
#include <unordered_map>

#include "engine/fonts.h"

namespace engine {

class Glyphs {
 public:
  explicit Glyphs(Atlas& atlas) : atlas_(atlas) {}

  struct Entry {
    Region region;
    int left = 0, top = 0, width = 0, height = 0;  // from the pen, in pixels
  };
  // Letters of small texts exist at four places within a pixel, so that their spacing is even.
  static constexpr int shifts = 4;
  const Entry& find(int face, uint32_t glyph, float pixels, int shift);

  bool isCrowded() const { return entries_.size() > 8000; }
  void clear() { entries_.clear(); }
  void forget(unsigned texture) {
    std::erase_if(entries_, [&](const auto& entry) { return entry.second.region.texture == texture; });
  }

 private:
  Atlas& atlas_;
  std::unordered_map<uint64_t, Entry> entries_;
};

inline const Glyphs::Entry& Glyphs::find(int face, uint32_t glyph, float pixels, int shift) {
  const uint64_t size = uint64_t(pixels * 16 + 0.5f);
  const uint64_t key = uint64_t(shift) << 62 | uint64_t(face) << 44 | size << 24 | glyph;
  const auto [place, isNew] = entries_.try_emplace(key);
  Entry& entry = place->second;
  if (!isNew) return entry;
  const DrawnGlyph drawn = Fonts::shared().draw(face, glyph, size / 16.f, float(shift) / shifts);
  entry.left = drawn.left, entry.top = drawn.top;
  entry.width = drawn.pixels.width, entry.height = drawn.pixels.height;
  if (entry.width > 0) entry.region = atlas_.place(drawn.pixels);
  return entry;
}

}  // namespace engine
