/*
 * Tests text from bytes to pixels: decoding, choice of letters, measuring, line breaking and
 * drawing. Most tests need no display and compare sizes with those of other texts, so they do not
 * depend on the exact widths of a font. Those that look at ink open an offscreen stage, draw it
 * and count pixels. Options must be set before the stage is opened.
 */
#include <set>

#include "engine/fonts.h"
#include "tests/engine/display_fixture.h"

using namespace engine;

namespace {

class TextTest : public DisplayTest {
 protected:
  // Measuring is the default; a test that draws replaces this before it opens the stage.
  TextTest() { options.display = Options::Display::none; }

  void openToDraw() {
    options.display = Options::Display::offscreen;
    options.width = 640, options.height = 960;
    open();
  }

  // Counts the strongly inked pixels in a part of the stage. The picture of 640 by 960 pixels has
  // two for each stage unit, hence the factor of 2 on every edge.
  int inked(float left, float right, float top, float bottom) {
    stage->draw();
    const Pixels pixels = stage->renderer()->read();
    int count = 0;
    for (int y = int(top * 2); y < int(bottom * 2); ++y) {
      for (int x = int(left * 2); x < int(right * 2); ++x) count += (pixels.at(x, y) & 255) > 128;
    }
    return count;
  }
};

const struct {
  const char *language, *text;
} samples[] = {
    {"en", "Place a weapon next to the path."},
    {"de", "Größere Waffen stören die Übertragung – prüfen!"},
    {"fr", "Où êtes-vous ? L’œil du réacteur s'éteint déjà…"},
    {"es", "¿Cuántos años? ¡El reactor explotó mañana!"},
    {"it", "Perché non c'è più energia? È così, però"},
    {"jp", "武器を道の横に置いてください。レベル３クリア！"},
    {"no", "Våpen på øya gjør dårlig ære"},
    {"ru", "Разместите оружие рядом с дорогой. Ёж, съешь!"},
    {"vn", "Đặt vũ khí cạnh đường đi. Những lượt tấn công tiếp theo"},
    {"se", "Placera vapnet bredvid vägen, tack så mycket, Åsa"},
    {"nl", "Plaats een wapen naast het pad, coördinatie één"},
    {"kr", "길 옆에 무기를 배치하세요. 레벨 3 완료!"},
    {"dk", "Placér våben ved siden af vejen, sød kærlighed"},
    {"fi", "Aseta ase polun viereen, äänekäs yö Ålandissa"},
    {"pt", "Coloque a arma ao lado do caminho. Ação, coração"},
    {"tr", "Silahı yolun yanına yerleştir. Işık İğne Şığı çok güçlü"},
    {"cn", "把武器放在道路旁边。第三关完成！重新开始游戏"},
    {"cz", "Umístěte zbraň vedle cesty. Příliš žluťoučký kůň"},
    {"pl", "Umieść broń obok ścieżki. Zażółć gęślą jaźń"},
    {"in", "हथियार को रास्ते के पास रखें। स्तर ३ पूर्ण हुआ!"},
};

TEST_F(TextTest, EveryLanguageHasItsLetters) {
  for (const auto& [language, text] : samples) {
    std::set<int> faces;
    for (const Glyph& glyph : Fonts::shared().shape(decoded(text), language)) {
      // Glyph 0 is what a font gives for a character it does not have.
      EXPECT_NE(glyph.id, 0u) << language << " lacks a letter";
      faces.insert(glyph.face);
    }
    // No mixture of faces within a language, apart from the usual one for spaces and figures.
    EXPECT_LE(faces.size(), 2u) << language;
  }
  // Vowel signs and joined consonants need shaping: "क्षि" is one sign with its vowel in front.
  const auto joined = Fonts::shared().shape(U"\u0915\u094d\u0937\u093f", "in");
  // Four characters go in, two consonants, the sign that joins them and a vowel, and two glyphs
  // come out.
  EXPECT_EQ(joined.size(), 2u);
  // The same character is written differently in Chinese and Japanese.
  EXPECT_NE(Fonts::shared().shape(U"直", "jp")[0].face, Fonts::shared().shape(U"直", "cn")[0].face);
}

TEST_F(TextTest, MeasuresWithoutADisplay) {
  open();
  const auto text = stage->scenes->text("Reactor", {.size = 10});
  const Size small = text->size();
  EXPECT_GT(small.width, 30);
  EXPECT_LT(small.width, 60);
  text->setOptions({.size = 20});
  EXPECT_NEAR(text->width(), small.width * 2, 0.01f);
  EXPECT_NEAR(text->height(), small.height * 2, 0.01f);
  text->setText("Reactor\n\nReactor");
  // Three lines, the empty one included, at twice the original size make 3 * 2 = 6 times the small
  // height.
  EXPECT_NEAR(text->height(), small.height * 6, 0.01f);
  EXPECT_NEAR(text->width(), small.width * 2, 0.01f);
  text->setText("10  ");  // spaces make room for what stands beside a text
  const float withSpaces = text->width();
  text->setText("10");
  EXPECT_GT(withSpaces, text->width() + 5);
  text->setText("");
  EXPECT_EQ(text->width(), 0);
}

TEST_F(TextTest, WrapsAtItsWidth) {
  open();
  const float line = stage->scenes->text("x", {.size = 10})->height();
  const auto lines = [&](const std::string& content, float width, float height = 0) {
    const auto text = stage->scenes->text(content, {.size = 10, .width = width, .height = height});
    EXPECT_EQ(text->width(), width);
    // The half rounds to the nearest whole number, so that a tiny error in the height does not
    // lose a line.
    return int(text->height() / line + 0.5f);
  };
  // The extra unit keeps rounding from pushing a word that just fits onto the next line.
  const float word = stage->scenes->text("weapon", {.size = 10})->width() + 1;
  EXPECT_EQ(lines("weapon weapon weapon", word), 3);
  EXPECT_EQ(lines("weapon weapon weapon", word * 2 + 5), 2);
  EXPECT_EQ(lines("weapon   ", word), 1);         // spaces at the end take no room
  EXPECT_EQ(lines("weaponweapon", word), 2);      // too long for any line
  EXPECT_EQ(lines("武器放在道路旁", 31), 3);      // no spaces, three characters a line
  // Filling up to three characters a line would need only three lines for these nine. Whole
  // phrases take four.
  EXPECT_EQ(lines("武器を道の横に置く", 31), 4);  // phrases stay whole
  // Plain filling would give two lines, the second starting with the full stop.
  EXPECT_EQ(lines("武器を。置く", 31), 3);        // no line begins with a full stop
  const float hyphen = stage->scenes->text("on weapon-", {.size = 10})->width() + 1;
  EXPECT_EQ(lines("on weapon-weapon", hyphen), 2);
  // Breaking after the hyphen would give "on weapon-" and "s now", which is only two lines.
  EXPECT_EQ(lines("on weapon-s now", hyphen), 3);  // the "s" is not left alone
  const float stroke = stage->scenes->text("to load", {.size = 10})->width() + 1;
  EXPECT_EQ(lines("to load / save", stroke), 3);  // no line begins with a stroke
  // Even a letter wider than the room gets a line, without an empty one before it.
  EXPECT_EQ(lines("W", 1), 1);
  // With a height given, the text reports that height, although these words need three lines at
  // this width.
  EXPECT_EQ(lines("weapon weapon weapon", word, line * 2), 2);
}

// A balanced text is as wide as its widest line.
TEST_F(TextTest, BalancesItsLines) {
  open();
  const auto width = [&](const std::string& content, float room = 0) {
    return stage->scenes->text(content, {.size = 10, .width = room, .isBalanced = true})->width();
  };
  // In the first case plain filling would leave "bend" alone on the second line. Balanced, the
  // lines are "place your weapons" and "near a bend", so the first of them sets the width.
  const struct {
    const char *text, *room, *widest;  // with room for this much, the text's widest line is that
  } cases[] = {
      {"place your weapons near a bend", "place your weapons near a", "place your weapons"},
      {"an extraordinarily long one", "an extraordinarily long", "an extraordinarily"},
      {"the Smart-Placement it", "the Smart-Placement", "Smart-Placement it"},
      {"意见请发送。谢谢你们！", "意见请发送。谢谢你", "意见请发送。"},
      {"これはご提案です", "これはご提案", "ご提案です"},
      {"これは（テスト）レベル", "これは（テスト）レ", "（テスト）レベル"},
  };
  for (const auto& [text, room, widest] : cases) {
    // Without a room the text stays on one line, so the inner calls give the natural widths to
    // compare with.
    EXPECT_NEAR(width(text, width(room) + 1), width(widest), 0.1f) << text;
  }
}

TEST_F(TextTest, BrokenBytesBecomeReplacementCharacters) {
  // The literal is split because "\xffb" would be read as one longer escape.
  EXPECT_EQ(decoded("a\xff"
                    "b"),
            U"a\ufffdb");
  EXPECT_EQ(decoded("\xe6\xad"), U"\ufffd");                          // cut off
  EXPECT_EQ(decoded("\xc0\xaf\xed\xa0\x80"), U"\ufffd\ufffd\ufffd");  // overlong, half a pair
  // The carriage return and the control character vanish, the line break stays and the tab becomes
  // a space.
  EXPECT_EQ(decoded("a\r\n\tb\x01"), U"a\n b");
  EXPECT_EQ(decoded("\xf0\x9f\x9a\x80"), U"\U0001f680");
  open();
  EXPECT_GT(stage->scenes->text("\xff\xfe")->width(), 0);
}

TEST_F(TextTest, DrawsAlignedLinesOfTheRightSize) {
  openToDraw();
  const auto text = stage->scenes->text("H\nHHHHHH", {.size = 20, .align = Align::right});
  text->moveTo(160, 240);
  const Bounds box = text->stageBounds();
  const int all = inked(0, 320, 0, 480);
  EXPECT_GT(all, 500);
  EXPECT_EQ(inked(box.left, box.right, box.top, box.bottom), all);
  const int first = inked(box.left, box.right, box.top, 240);
  // One H is about a sixth of the width of the six below it, so right-aligned it lies wholly
  // within the last quarter.
  EXPECT_EQ(inked(box.right - box.width() / 4, box.right, box.top, 240), first);
  // There are seven equal letters in all and one of them is in the first line.
  EXPECT_NEAR(first * 7, all, all * 0.05);
  // Half as large, a quarter of the ink, whichever way it became so small.
  text->setScale(0.5f);
  EXPECT_NEAR(inked(0, 320, 0, 480), all / 4, all * 0.05);
}

TEST_F(TextTest, BalancesAParagraphBesideALongerOne) {
  openToDraw();
  // Just enough for the first paragraph, which therefore stays on one line.
  const float room = stage->scenes->text("HHHHHHHHHHH", {.size = 20})->width() + 1;
  const auto text = stage->scenes->text("HHHHHHHHHHH\nHHHH HHHH H",
                                        {.size = 20, .width = room, .isBalanced = true});
  text->moveTo(160, 240);
  const float line = text->height() / 3, top = text->stageBounds().top;
  EXPECT_GT(inked(0, 320, top + 2 * line, top + 3 * line), inked(0, 320, top + line, top + 2 * line));
}

TEST_F(TextTest, SignsBelowALineStayClearOfTheNext) {
  options.display = Options::Display::offscreen;
  options.width = 640, options.height = 960;
  open();
  stage->scenes->text("हुरी\nहुरी", {.size = 40})->moveTo(160, 240);
  stage->draw();
  const Pixels pixels = stage->renderer()->read();
  int lines = 0;
  // Counts bands of inked rows from top to bottom. Lines that touch would make one band, and a
  // sign cut off from its own line would add a third.
  for (int y = 0, wasInked = 0; y < 960; ++y) {
    bool isInked = false;
    // The threshold is lower than in inked, so that faint edges count as touching too.
    for (int x = 0; x < 640; ++x) isInked |= (pixels.at(x, y) & 255) > 32;
    lines += isInked && !wasInked;
    wasInked = isInked;
  }
  EXPECT_EQ(lines, 2);
}

}  // namespace
