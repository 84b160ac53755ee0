/*
 * Finds fonts, shapes lines of text into placed glyphs and draws single glyphs. In shape(),
 * chainFor() names the candidate faces for a line, facesFor() gives each character a face, and
 * HarfBuzz lays out each stretch of one face and script. The resulting glyphs carry a face index
 * and a glyph number, which is what draw() takes. Faces are opened on demand and stay in faces_,
 * so an index remains valid. The faces and the shaping buffer are shared without a lock, so calls
 * must not overlap.
 */
#include "engine/fonts.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace engine {
namespace {

const char* const usual = "Jura";

template <class T, void (*release)(T*)>
struct Release {
  void operator()(T* object) const { release(object); }
};
template <class T, void (*release)(T*)>
using Owned = std::unique_ptr<T, Release<T, release>>;

struct FontFile {
  std::string path;
  int index = 0;
};

// A font of the family, or the best one that has the character.
FontFile findFile(const std::string& family, char32_t needed) {
  const Owned<FcPattern, FcPatternDestroy> wish(FcPatternCreate());
  if (!family.empty()) {
    FcPatternAddString(wish.get(), FC_FAMILY, reinterpret_cast<const FcChar8*>(family.c_str()));
  }
  FcPatternAddInteger(wish.get(), FC_WEIGHT, family == usual ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR);
  FcPatternAddBool(wish.get(), FC_SCALABLE, FcTrue);
  const Owned<FcCharSet, FcCharSetDestroy> characters(FcCharSetCreate());
  if (needed) {
    FcCharSetAddChar(characters.get(), needed);
    FcPatternAddCharSet(wish.get(), FC_CHARSET, characters.get());
  }
  // Fontconfig needs both substitutions before it matches. It answers with the nearest font, so a
  // family that is not installed can still yield a file, and even a needed character may be
  // lacking in it.
  FcConfigSubstitute(nullptr, wish.get(), FcMatchPattern);
  FcDefaultSubstitute(wish.get());
  FcResult result = FcResultMatch;
  const Owned<FcPattern, FcPatternDestroy> found(FcFontMatch(nullptr, wish.get(), &result));
  FcChar8* path = nullptr;
  FontFile file;
  if (!found || FcPatternGetString(found.get(), FC_FILE, 0, &path) != FcResultMatch) return file;
  file.path = reinterpret_cast<const char*>(path);
  FcPatternGetInteger(found.get(), FC_INDEX, 0, &file.index);
  return file;
}

bool isBetween(char32_t c, char32_t first, char32_t last) { return c >= first && c <= last; }
bool isKana(char32_t c) { return isBetween(c, 0x3040, 0x30ff) || isBetween(c, 0xff66, 0xff9f); }
bool isHangul(char32_t c) { return isBetween(c, 0xac00, 0xd7a3) || isBetween(c, 0x1100, 0x11ff); }

}  // namespace

bool isIdeographic(char32_t c) {
  return isKana(c) || isBetween(c, 0x2e80, 0x303f) || isBetween(c, 0x3100, 0x312f) ||
         isBetween(c, 0x3400, 0x9fff) || isBetween(c, 0xf900, 0xfaff) || isBetween(c, 0xff00, 0xff65) ||
         isBetween(c, 0x20000, 0x3ffff);
}

std::u32string decoded(std::string_view text) {
  std::u32string result;
  const auto isRest = [&](size_t i) { return i < text.size() && (text[i] & 0xc0) == 0x80; };
  for (size_t i = 0; i < text.size();) {
    const unsigned char first = text[i++];
    const int rest = first < 0x80                    ? 0
                     : first >= 0xf0 && first < 0xf5 ? 3
                     : first >= 0xe0                 ? 2
                     : first >= 0xc2                 ? 1
                                                     : -1;
    // Keeps the value bits of the first byte: for C3 A9, 0xc3 & 0x1f is 3, and 3 << 6 | 0x29 makes
    // 0xe9. A byte that is no continuation is left for the next round, so C3 41 becomes a
    // replacement mark and an A.
    char32_t character = rest <= 0 ? first : first & (0x3f >> rest);
    int read = 0;
    for (; read < rest && isRest(i); ++read) character = character << 6 | (text[i++] & 0x3f);
    // The smallest value that needs each length. E0 80 80 would make 0, below 0x800, and is
    // refused as too long a spelling.
    static constexpr char32_t lowest[] = {0, 0x80, 0x800, 0x10000};
    const bool isSound = rest >= 0 && first < 0xf5 && read == rest && character >= lowest[rest] &&
                         character <= 0x10ffff && !isBetween(character, 0xd800, 0xdfff);
    if (!isSound) {
      result += U'\ufffd';
    } else if (character == '\t') {
      result += U' ';
    } else if (character >= ' ' || character == '\n') {
      if (character != 0x7f && character != 0xfeff) result += character;
    }
  }
  return result;
}

struct Fonts::Library {
  FT_Library types = nullptr;
  Library() {
    if (FT_Init_FreeType(&types) != 0 || !FcInit())
      throw std::runtime_error("the font libraries do not start");
  }
  ~Library() {
    FT_Done_FreeType(types);
    FcFini();
  }
};

struct Fonts::Face {
  FT_Face drawn = nullptr;
  Owned<hb_font_t, hb_font_destroy> shaped;

  Face(FT_Library library, const FontFile& file) {
    if (FT_New_Face(library, file.path.c_str(), file.index, &drawn) != 0) {
      throw std::runtime_error("cannot read the font " + file.path);
    }
    const Owned<hb_blob_t, hb_blob_destroy> bytes(hb_blob_create_from_file(file.path.c_str()));
    const Owned<hb_face_t, hb_face_destroy> face(hb_face_create(bytes.get(), file.index));
    shaped.reset(hb_font_create(face.get()));
  }
  ~Face() { FT_Done_Face(drawn); }
  float unitsPerEm() const { return float(hb_face_get_upem(hb_font_get_face(shaped.get()))); }
};

Fonts& Fonts::shared() {
  static Fonts fonts;
  return fonts;
}

// draw() tells the usual font by index 0, so it has to be the first one opened.
Fonts::Fonts() : library_(std::make_unique<Library>()) { open(usual); }
Fonts::~Fonts() = default;

// known_ holds two kinds of keys: families that were asked for, and "path#index" for faces that
// are open. When a missing family is answered with the file of face 0, both names lead to 0. A
// search for a character is not kept under its family, as the next character may need another
// font.
int Fonts::open(const std::string& family, char32_t needed) {
  if (!needed && known_.count(family)) return known_[family];
  const FontFile file = findFile(family, needed);
  // Several wishes can lead to the same file.
  const std::string name = file.path + "#" + std::to_string(file.index);
  if (!known_.count(name)) {
    faces_.push_back(std::make_unique<Face>(library_->types, file));
    known_[name] = int(faces_.size()) - 1;
  }
  if (!needed) known_[family] = known_[name];
  return known_[name];
}

bool Fonts::has(int face, char32_t character) {
  hb_codepoint_t glyph = 0;
  return hb_font_get_nominal_glyph(faces_[face]->shaped.get(), character, &glyph) && glyph != 0;
}

std::vector<int> Fonts::chainFor(std::u32string_view line, const std::string& language) {
  std::vector<int> chain = {open(usual)};
  const auto contains = [&](auto test) { return std::any_of(line.begin(), line.end(), test); };
  if (!contains([&](char32_t c) { return !has(chain[0], c); })) return chain;
  if (contains([](char32_t c) { return isBetween(c, 0x0900, 0x097f); }))
    chain.push_back(open("Noto Sans Devanagari"));
  if (contains([](char32_t c) { return isIdeographic(c) || isHangul(c); })) {
    // Chinese, Japanese and Korean share code points but draw some of them differently, so the
    // language or the line's own kana or hangul decides. Japanese is preferred when both fit;
    // without a hint the simplified Chinese face is asked for.
    const bool isJapanese = language == "jp" || language == "ja" || contains(isKana);
    const bool isKorean = language == "kr" || language == "ko" || contains(isHangul);
    chain.push_back(open(isJapanese ? "Noto Sans CJK JP"
                         : isKorean ? "Noto Sans CJK KR"
                                    : "Noto Sans CJK SC"));
  }
  chain.push_back(open("Noto Sans"));
  return chain;
}

int Fonts::faceFor(char32_t character, const std::vector<int>& chain) {
  for (const int face : chain) {
    if (has(face, character)) return face;
  }
  if (!rareFaces_.count(character)) rareFaces_[character] = open("", character);
  return rareFaces_[character];
}

// One face for each word where one has all its characters: letters of two faces side by side look broken.
std::vector<int> Fonts::facesFor(std::u32string_view line, const std::vector<int>& chain) {
  std::vector<int> faces(line.size(), chain[0]);
  for (size_t first = 0; first < line.size();) {
    size_t end = first + 1;
    // A space or an ideograph stands alone, other characters gather into a word: "ab 漢字" gives ab,
    // the space, 漢 and 字. When the usual face lacks one letter, the whole word moves to the first
    // face in the chain that has them all; without one, each letter is looked up by itself.
    const auto isPart = [&](size_t i) { return line[i] != ' ' && !isIdeographic(line[i]); };
    while (isPart(first) && end < line.size() && isPart(end)) ++end;
    const auto word = line.substr(first, end - first);
    const auto whole = std::find_if(chain.begin(), chain.end(), [&](int face) {
      return std::all_of(word.begin(), word.end(), [&](char32_t c) { return has(face, c); });
    });
    for (size_t i = first; i < end; ++i) faces[i] = whole != chain.end() ? *whole : faceFor(line[i], chain);
    first = end;
  }
  return faces;
}

std::vector<Glyph> Fonts::shape(std::u32string_view line, const std::string& language) {
  static hb_unicode_funcs_t* const unicode = hb_unicode_funcs_get_default();
  const std::vector<int> faces = facesFor(line, chainFor(line, language));
  const auto scriptOf = [&](size_t i) { return hb_unicode_script(unicode, line[i]); };
  const auto isNeutral = [](hb_script_t script) {
    return script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN;
  };
  std::vector<Glyph> result;
  static const Owned<hb_buffer_t, hb_buffer_destroy> buffer(hb_buffer_create());
  for (size_t first = 0; first < line.size();) {
    hb_script_t script = scriptOf(first);
    size_t end = first + 1;
    // Neutral characters such as brackets and spaces join the stretch. One that begins with them
    // takes the first real script it meets: "(ab" becomes Latin at the a. Another script after
    // that begins a new stretch, as does another face.
    for (; end < line.size() && faces[end] == faces[first]; ++end) {
      const hb_script_t next = scriptOf(end);
      if (isNeutral(next) || next == script) continue;
      if (!isNeutral(script)) break;
      script = next;
    }
    const Face& face = *faces_[faces[first]];
    hb_buffer_clear_contents(buffer.get());
    // The whole line goes in with the stretch marked, so that HarfBuzz sees the neighbours and
    // cluster counts from the start of the line.
    hb_buffer_add_utf32(buffer.get(), reinterpret_cast<const uint32_t*>(line.data()), int(line.size()),
                        unsigned(first), int(end - first));
    hb_buffer_set_direction(buffer.get(), HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer.get(), isNeutral(script) ? HB_SCRIPT_LATIN : script);
    hb_buffer_set_language(buffer.get(), hb_language_get_default());
    hb_shape(face.shaped.get(), buffer.get(), nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer.get(), &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer.get(), &count);
    const float em = 1 / face.unitsPerEm();
    for (unsigned i = 0; i < count; ++i) {
      // HarfBuzz counts y upwards, the result downwards, hence the minus. Positions come in font
      // units: with 1000 to the em, an advance of 600 becomes 0.6.
      result.push_back({faces[first],
                        infos[i].codepoint,
                        infos[i].cluster,
                        {places[i].x_offset * em, -places[i].y_offset * em},
                        places[i].x_advance * em});
    }
    first = end;
  }
  return result;
}

DrawnGlyph Fonts::draw(int face, uint32_t glyph, float pixels, float shift) {
  const FT_Face drawn = faces_[face]->drawn;
  FT_Set_Char_Size(drawn, 0, FT_F26Dot6(std::lround(pixels * 64)), 72, 72);
  DrawnGlyph result;
  // Light hinting moves letters onto whole pixels up and down only, so that their spacing stays right.
  if (FT_Load_Glyph(drawn, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return result;
  if (drawn->glyph->format == FT_GLYPH_FORMAT_OUTLINE) {
    FT_Outline& outline = drawn->glyph->outline;
    // The other scripts' regular faces are a little thinner than the usual one, their bold ones far heavier.
    const FT_Pos bolder = face == 0 ? 0 : std::lround(pixels * 64 * 0.022f);
    // At 20 pixels bolder is 28 units of 1/64 pixel. Emboldening grows the outline to the right
    // and up, so half of it, 14, is taken back to keep the letter centred. The shift goes in
    // before rendering, so that it can be finer than a pixel.
    FT_Outline_Embolden(&outline, bolder);
    FT_Outline_Translate(&outline, std::lround(shift * 64) - bolder / 2, -bolder / 2);
  }
  if (FT_Render_Glyph(drawn->glyph, FT_RENDER_MODE_NORMAL) != 0) return result;
  const FT_Bitmap& bitmap = drawn->glyph->bitmap;
  if (bitmap.width == 0 || bitmap.rows == 0) return result;
  // The picture is one pixel larger on each side, so its corner moves by one. FreeType measures
  // the top upwards from the baseline: 12 becomes -13.
  result.left = drawn->glyph->bitmap_left - 1, result.top = -drawn->glyph->bitmap_top - 1;
  result.pixels = Pixels(int(bitmap.width) + 2, int(bitmap.rows) + 2);
  for (unsigned y = 0; y < bitmap.rows; ++y) {
    for (unsigned x = 0; x < bitmap.width; ++x) {
      // Coverage goes into all four bytes, which is white with premultiplied alpha: 0x80 becomes
      // 0x80808080. Rows are pitch bytes apart, which can be more than width.
      result.pixels.at(x + 1, y + 1) = bitmap.buffer[y * bitmap.pitch + x] * 0x01010101u;
    }
  }
  return result;
}

}  // namespace engine
