// The faces of the font "Rivedoza" and what stands in for the scripts that it lacks. Needs no display.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/atlas.h"

namespace engine {

// Lengths are fractions of the font's size.
struct Glyph {
  int face = 0;
  uint32_t id = 0;
  size_t character = 0;  // the first one that it stands for
  Point offset;
  float advance = 0;
};

struct DrawnGlyph {
  Pixels pixels;          // white, with a transparent border
  int left = 0, top = 0;  // from the pen on the base line, in pixels, downwards
};

class Fonts {
 public:
  // One for the whole process: faces are large and never change.
  static Fonts& shared();
  ~Fonts();

  static constexpr float ascent = 0.965f, lineHeight = 1.183f;

  // Glyphs of one line from left to right. `language` decides about Chinese characters.
  std::vector<Glyph> shape(std::u32string_view line, const std::string& language);
  // `shift`: a fraction of a pixel to the right.
  DrawnGlyph draw(int face, uint32_t glyph, float pixels, float shift);

 private:
  struct Face;
  Fonts();
  int open(const std::string& family, char32_t needed = 0);
  bool has(int face, char32_t character);
  int faceFor(char32_t character, const std::vector<int>& chain);
  std::vector<int> facesFor(std::u32string_view line, const std::vector<int>& chain);
  std::vector<int> chainFor(std::u32string_view line, const std::string& language);

  struct Library;
  std::unique_ptr<Library> library_;
  std::vector<std::unique_ptr<Face>> faces_;
  std::map<std::string, int> known_;   // by family
  std::map<char32_t, int> rareFaces_;  // of characters that no usual face has
};

// Broken bytes become U+FFFD, control characters other than "\n" vanish.
std::u32string decoded(std::string_view text);

// Chinese characters, kana, and their punctuation: a line may end after any of them.
bool isIdeographic(char32_t character);

}  // namespace engine
