// Texts that change all the time: rings, score, nanites, wave numbers, prices. A printer owns one text and
// replaces it; theme colours are read at every print.
#pragma once

#include "engine/display.h"
#include "shell/game.h"

namespace shell {

struct PrintStyle {
  float size;
  Color ThemeColors::*color;  // null: white
  float anchorX, anchorY;     // the point of the text that lies on the place given, moved by dx, dy
  float dx, dy;
  float iconGap;           // an icon given follows the text's right edge, moved by this
  float squeezeAbove = 0;  // wider texts are squeezed to 0.6 of their width, and stay so
  float widest = 0;        // wider texts are made smaller; 0: none
};

namespace printStyles {
inline constexpr PrintStyle rings{15, &ThemeColors::GC_topguinumber, 0.5f, 1, 0, 26, 0, 0, 62};
inline constexpr PrintStyle score{15, &ThemeColors::GC_hudtext, 0, 1, 0, 26, 0, 0, 62};
inline constexpr PrintStyle nanites{15, &ThemeColors::GC_topguinumber, 1, 1, -16, 26, 0, 0, 62};
inline constexpr PrintStyle waves{10, nullptr, 0.5f, 0.5f, 4, 0, 0, 18};
inline constexpr PrintStyle currentWave{10, nullptr, 0.5f, 0.5f, 0, 0, 0, 18};
inline constexpr PrintStyle price{18, &ThemeColors::GC_topguinumber, 0.5f, 1, 2, 11, -4};
inline constexpr PrintStyle menuScore{20, &ThemeColors::GC_hudtext, 0.5f, 0, 0, 6, 0};
}  // namespace printStyles

class TextPrinter {
 public:
  TextPrinter() = default;
  TextPrinter(Game& game, const engine::Ref<engine::Group>& parent, const PrintStyle& style);
  // Does nothing before the printer has been built and after its text has been removed.
  void print(const std::string& text, float x, float y, const engine::Ref<engine::Node>& icon = {});
  const engine::Ref<engine::Text>& node() const { return text_; }

 private:
  Game* game_ = nullptr;
  PrintStyle style_{};
  engine::Ref<engine::Text> text_;
};

}  // namespace shell
