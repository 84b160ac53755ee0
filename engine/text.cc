#include <algorithm>
#include <cmath>

#include "engine/display.h"
#include "engine/fonts.h"
#include "engine/glyphs.h"
#include "engine/renderer.h"

namespace engine {
namespace {

struct Letter {
  int face;
  uint32_t glyph;
  Point pen;  // from the top left of the text, in content units
};

struct Row {
  size_t first, end;  // glyphs
  float width;        // as a fraction of the font's size; in a box without the spaces at its end
};

bool isOneOf(char32_t character, std::u32string_view list) { return list.find(character) != list.npos; }

bool mayBreakBefore(std::u32string_view text, size_t place) {
  if (place == 0) return false;
  const char32_t before = text[place - 1], next = text[place];
  if (next == ' ') return false;
  if (before == ' ') return next != '/';  // "load / save" breaks behind the stroke
  if (before == '-') {
    // A short end stays with its word, as in "edite-o", and so does a bracket.
    const bool isLongEnough = text.size() >= place + 3 && text.substr(place, 3).find(' ') == text.npos;
    return place > 1 && text[place - 2] != ' ' && isLongEnough && next != ')';
  }
  if (!isIdeographic(before) && !isIdeographic(next)) return false;
  // These stay with the character that they follow, or precede.
  return !isOneOf(next,
                  U"、。，．・：；？！）」』】》〉”’々ーぁぃぅぇぉっゃゅょァィゥェォッャュョ％!?,.:;)%…") &&
         !isOneOf(before, U"（「『【《〈“‘(");
}

bool isHiragana(char32_t character) { return character >= 0x3041 && character <= 0x309f; }

bool isJapanese(std::u32string_view text) { return std::any_of(text.begin(), text.end(), isHiragana); }

// Japanese phrases end with hiragana, others with a space, and all with a mark.
bool mayEndPhrase(std::u32string_view text, size_t place) {
  const auto beginsPolitely = [&](size_t i) {  // the "go" of "goiken" belongs to the word that follows
    return isOneOf(text[i], U"おご") && i + 1 < text.size() && !isHiragana(text[i + 1]);
  };
  const char32_t before = text[place - 1];
  if (beginsPolitely(place - 1)) return false;
  return isOneOf(before, U" 、。，．・：；？！") ||
         (isHiragana(before) && (!isHiragana(text[place]) || beginsPolitely(place)));
}

// Between two lines, as a fraction of the font's size. Devanagari's signs reach far up and down.
float airBetweenLines(std::u32string_view text) {
  const auto isDevanagari = [](char32_t c) { return c >= 0x0900 && c <= 0x097f; };
  return std::any_of(text.begin(), text.end(), isDevanagari) ? 0.14f : 0;
}

// Breaks after spaces, in Chinese between characters, in Japanese between phrases, and within a word only
// when it is longer than a line. `inPhrases`: also elsewhere between phrases, where a line holds one.
std::vector<Row> wrapped(std::u32string_view text, const std::vector<Glyph>& glyphs, float limit,
                         bool inPhrases) {
  std::vector<Row> rows;
  size_t first = 0, lastBreak = 0, lastPhrase = 0;
  float width = 0;
  const auto startsCharacter = [&](size_t i) {
    return i == 0 || glyphs[i].character != glyphs[i - 1].character;
  };
  const auto endLine = [&](size_t end) {
    float all = 0, visible = 0;
    for (size_t i = first; i < end; ++i) {
      all += glyphs[i].advance;
      if (limit <= 0 || text[glyphs[i].character] != ' ') visible = all;
    }
    rows.push_back({first, end, visible});
    first = lastBreak = end;
    width = 0;
  };
  for (size_t i = 0; i < glyphs.size(); ++i) {
    const bool isSpace = text[glyphs[i].character] == ' ';
    if (startsCharacter(i) && mayBreakBefore(text, glyphs[i].character)) {
      lastBreak = i;
      if (!inPhrases || mayEndPhrase(text, glyphs[i].character)) lastPhrase = i;
    }
    if (!isSpace && limit > 0 && width + glyphs[i].advance > limit + 0.001f) {
      size_t end = lastPhrase > first ? lastPhrase : lastBreak;
      if (end <= first) {
        for (end = i; end > first && !startsCharacter(end);) --end;
      }
      if (end > first) {
        endLine(end);
        i = end - 1;  // its glyphs are measured again, for the new line
        continue;
      }
    }
    width += glyphs[i].advance;
  }
  endLine(glyphs.size());
  return rows;
}

// What stays whole: a phrase, or else whatever holds no break.
float longestPiece(std::u32string_view text, const std::vector<Glyph>& glyphs, bool inPhrases) {
  float longest = 0, width = 0;
  for (size_t i = 0; i < glyphs.size(); ++i) {
    const size_t place = glyphs[i].character;
    const bool isNext = i == 0 || place != glyphs[i - 1].character;
    if (isNext && mayBreakBefore(text, place) && (!inPhrases || mayEndPhrase(text, place))) width = 0;
    width += glyphs[i].advance;
    if (text[place] != ' ') longest = std::max(longest, width);
  }
  return longest;
}

// No more lines than needed, but about as long as each other, so that none holds a lonely word; whole phrases
// if they fit.
std::vector<Row> balanced(std::u32string_view text, const std::vector<Glyph>& glyphs, float limit) {
  bool inPhrases = isJapanese(text);
  std::vector<Row> rows = wrapped(text, glyphs, limit, inPhrases);
  const size_t count = rows.size();
  if (count < 2) return rows;
  const auto fits = [&](float width) {
    std::vector<Row> tried = wrapped(text, glyphs, width, inPhrases);
    if (tried.size() > count) return false;
    rows = std::move(tried);
    return true;
  };
  if (!inPhrases && longestPiece(text, glyphs, true) <= limit) {
    inPhrases = true;
    inPhrases = fits(limit);
  }
  constexpr float precision = 0.05f;
  float narrow = longestPiece(text, glyphs, inPhrases), wide = limit;
  while (wide - narrow > precision) {
    const float between = (wide + narrow) / 2;
    (fits(between) ? wide : narrow) = between;
  }
  return rows;
}

}  // namespace

struct Text::Layout {
  std::vector<Letter> letters;
  Size size;

  // As it was last drawn: letters at this many pixels, from the top left of the text.
  struct Drawn {
    Region region;
    float left, top, width, height;
  };
  std::vector<Drawn> drawn;
  float pixels = 0, wantedPixels = 0;
  int generation = 0;
  Point origin;

  Layout(const std::string& text, const TextOptions& options, const std::string& language);
  void addLine(const std::vector<Glyph>& glyphs, const Row& row, float top, const TextOptions& options);
  void rasterize(Renderer& renderer, float fontSize);
  void prepare(Renderer& renderer, float wanted, float fontSize);
  void draw(Renderer& renderer, const Matrix& place, const Color& color) const;
};

Text::Layout::Layout(const std::string& utf8, const TextOptions& options, const std::string& language) {
  const std::u32string text = decoded(utf8);
  if (options.size <= 0) return;
  const float limit = options.width / options.size, height = Fonts::lineHeight * options.size;
  const float air = airBetweenLines(text) * options.size, step = height + air;
  size_t room = size_t(-1);
  // A line may stick out a little: its lower part is mostly empty.
  if (options.height > 0) room = size_t(std::max(1.f, std::floor((options.height + air) / step + 0.15f)));

  struct Placed {
    std::vector<Glyph> glyphs;
    std::vector<Row> rows;
  };
  std::vector<Placed> paragraphs;
  size_t count = 0;
  for (size_t first = 0; first <= text.size() && count < room;) {
    const size_t end = std::min(text.find(U'\n', first), text.size());
    const auto paragraph = std::u32string_view(text).substr(first, end - first);
    Placed placed = {Fonts::shared().shape(paragraph, language), {}};
    placed.rows = options.isBalanced && limit > 0
                      ? balanced(paragraph, placed.glyphs, limit)
                      : wrapped(paragraph, placed.glyphs, limit, isJapanese(paragraph));
    if (placed.rows.size() > room - count) placed.rows.resize(room - count);
    for (const Row& row : placed.rows) size.width = std::max(size.width, row.width * options.size);
    count += placed.rows.size();
    paragraphs.push_back(std::move(placed));
    first = end + 1;
  }
  if (options.width > 0 && !options.isBalanced) size.width = options.width;
  size.height = options.height > 0 ? options.height : float(count) * step - air;
  float top = 0;
  for (const Placed& paragraph : paragraphs) {
    for (const Row& row : paragraph.rows) {
      addLine(paragraph.glyphs, row, top, options);
      top += step;
    }
  }
}

void Text::Layout::addLine(const std::vector<Glyph>& glyphs, const Row& row, float top,
                           const TextOptions& options) {
  const float room = size.width - row.width * options.size;
  float x = options.align == Align::left ? 0 : options.align == Align::right ? room : room / 2;
  const float baseLine = top + Fonts::ascent * options.size;
  for (size_t i = row.first; i < row.end; ++i) {
    const Glyph& glyph = glyphs[i];
    letters.push_back({glyph.face, glyph.id, Point{x, baseLine} + glyph.offset * options.size});
    x += glyph.advance * options.size;
  }
}

void Text::Layout::rasterize(Renderer& renderer, float fontSize) {
  drawn.clear();
  generation = renderer.atlas.generation();
  const float factor = pixels / fontSize;
  const int shifts = pixels < 40 ? Glyphs::shifts : 1;
  for (const Letter& letter : letters) {
    const int quarter = int(std::lround(letter.pen.x * factor * shifts));
    const int whole = int(std::floor(float(quarter) / shifts));
    const Glyphs::Entry& entry =
        renderer.glyphs->find(letter.face, letter.glyph, pixels, quarter - whole * shifts);
    if (entry.width == 0) continue;
    drawn.push_back({entry.region, float(whole + entry.left), std::round(letter.pen.y * factor) + entry.top,
                     float(entry.width), float(entry.height)});
  }
}

// While a text grows or shrinks its letters are only stretched; it gets sharp ones when it rests.
void Text::Layout::prepare(Renderer& renderer, float wanted, float fontSize) {
  const bool rests = wantedPixels == wanted || wantedPixels == 0;
  wantedPixels = wanted;
  const bool isFar = wanted > pixels * 1.5f || wanted < pixels * 0.6f;
  if (isFar || (rests && pixels != wanted)) pixels = wanted, generation = 0;
  if (generation != renderer.atlas.generation()) rasterize(renderer, fontSize);
}

void Text::Layout::draw(Renderer& renderer, const Matrix& place, const Color& color) const {
  const uint32_t ink = renderer.ink(color);
  for (const Drawn& letter : drawn) {
    const float right = letter.left + letter.width, bottom = letter.top + letter.height;
    renderer.quad(letter.region,
                  {{place({letter.left, letter.top}), place({right, letter.top}), place({right, bottom}),
                    place({letter.left, bottom})}},
                  ink);
  }
}

Text::Text(Stage& stage, std::string text, const TextOptions& options)
    : Node(stage), text_(std::move(text)), options_(options) {
  fill = options.color;
}
Text::~Text() = default;

Size Text::size() const {
  if (!layout_) layout_ = std::make_unique<Layout>(text_, options_, removed_ ? "" : stage_.language);
  return layout_->size;
}

void Text::setText(const std::string& text) {
  if (text == text_) return;
  text_ = text;
  layout_.reset();
}

void Text::setOptions(const TextOptions& options) {
  options_ = options;
  fill = options.color;
  layout_.reset();
}

void Text::draw(Renderer& renderer) {
  const Bounds box = localBounds();  // makes the layout
  Layout& layout = *layout_;
  const Matrix& matrix = renderer.matrix();
  const float xScale = matrix.xScale(), yScale = matrix.yScale();
  const float wanted = std::min(options_.size * std::max(xScale, yScale), 500.f);
  if (wanted < 1 || layout.letters.empty() || renderer.leavesNoTrace(fill)) return;

  layout.prepare(renderer, wanted, options_.size);

  const Point corner = {box.left, box.top};
  const float toUnits = options_.size / layout.pixels;
  Matrix place = matrix * Matrix{toUnits, 0, 0, toUnits, corner.x, corner.y};
  const Point origin = {place.x, place.y};
  const bool isExact =
      matrix.isUpright() && matrix.a > 0 && matrix.d > 0 && xScale == yScale && layout.pixels == wanted;
  // Whole pixels make sharp letters, but a moving text would tremble.
  if (isExact && (origin == layout.origin || layout.origin == Point{})) {
    place = {1, 0, 0, 1, std::round(origin.x), std::round(origin.y)};
  }
  layout.origin = origin;

  if (options_.embossed) {
    const float depth = std::max(1.f, layout.pixels / 24);
    layout.draw(renderer, place.moved({0, -depth}), {1, 1, 1, fill.a * 0.5f});
    layout.draw(renderer, place.moved({0, depth}), {0, 0, 0, fill.a * 0.6f});
  }
  layout.draw(renderer, place, fill);
}

}  // namespace engine
