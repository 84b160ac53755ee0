// Colours of everything that is drawn: mixing, and the palette of the game.
#pragma once

#include <algorithm>
#include <array>

#include "shell/palette.h"

namespace art {

// Parts run from 0 to 1; the default is opaque white.
struct Color {
  double red = 1, green = 1, blue = 1, alpha = 1;
};

constexpr Color rgb(int red, int green, int blue) { return {red / 255.0, green / 255.0, blue / 255.0}; }
constexpr Color gray(double value, double alpha = 1) { return {value, value, value, alpha}; }
// Multiplies the opacity instead of setting it: .8 faded by .5 gives .4.
constexpr Color faded(Color color, double alpha) {
  return {color.red, color.green, color.blue, color.alpha * alpha};
}
// Opacity is mixed too. A share of 0 gives `a`, 1 gives `b`; shares outside that range are not
// held back and overshoot.
constexpr Color mix(Color a, Color b, double share) {
  return {a.red + (b.red - a.red) * share, a.green + (b.green - a.green) * share,
          a.blue + (b.blue - a.blue) * share, a.alpha + (b.alpha - a.alpha) * share};
}
constexpr Color shaded(Color color, double factor) {
  return {std::min(1.0, color.red * factor), std::min(1.0, color.green * factor),
          std::min(1.0, color.blue * factor), color.alpha};
}
// A white opaque tint changes nothing.
constexpr Color tinted(Color color, Color tint) {
  return {color.red * tint.red, color.green * tint.green, color.blue * tint.blue, color.alpha * tint.alpha};
}

inline constexpr Color white = gray(1);
inline constexpr Color black = gray(0);
// The white takes the colour's own opacity, so a clear colour gets lighter but no denser.
constexpr Color hot(Color color, double share) { return mix(color, {1, 1, 1, color.alpha}, share); }

namespace palette {
inline constexpr Color ground = rgb(22, 22, 23);
inline constexpr Color pathFill = rgb(52, 51, 53);
inline constexpr Color pathBorder = rgb(38, 38, 38);  // bars and platforms too
inline constexpr Color nextWave = rgb(88, 86, 214);
inline constexpr Color quiet = rgb(66, 63, 68);
inline constexpr Color start = rgb(255, 204, 0);
inline constexpr Color rate = rgb(255, 45, 85);
inline constexpr Color label = rgb(100, 102, 100);
inline constexpr Color caption = rgb(150, 150, 150);
inline constexpr Color sign = {.86, .87, .90};  // the marks on buttons

// The game's own, by the same numbers.
constexpr Color fromGame(shell::Color color) {
  // The cast cuts off, so .5 is added to round: a part of .5 gives 128. Opacity is not carried
  // over; the result is opaque.
  const auto byte = [](float part) { return static_cast<int>(part * 255 + .5f); };
  return rgb(byte(color.r), byte(color.g), byte(color.b));
}
// The length comes from the game's array, so indices stay the same on both sides.
template <size_t count>
constexpr std::array<Color, count> fromGame(const shell::Color (&colors)[count]) {
  std::array<Color, count> result;
  for (size_t i = 0; i < count; ++i) result[i] = fromGame(colors[i]);
  return result;
}
inline constexpr auto weapon = fromGame(shell::palette::weapon);
inline constexpr auto accent = fromGame(shell::palette::accent);
inline constexpr Color kepler = fromGame(shell::palette::kepler);
}  // namespace palette

}  // namespace art
