// Colours of everything that is drawn: mixing, and the palette of the game.
#pragma once

#include <algorithm>
#include <array>

namespace art {

struct Color {
  double red = 1, green = 1, blue = 1, alpha = 1;
};

constexpr Color rgb(int red, int green, int blue) { return {red / 255.0, green / 255.0, blue / 255.0}; }
constexpr Color gray(double value, double alpha = 1) { return {value, value, value, alpha}; }
constexpr Color faded(Color color, double alpha) {
  return {color.red, color.green, color.blue, color.alpha * alpha};
}
constexpr Color mix(Color a, Color b, double share) {
  return {a.red + (b.red - a.red) * share, a.green + (b.green - a.green) * share,
          a.blue + (b.blue - a.blue) * share, a.alpha + (b.alpha - a.alpha) * share};
}
constexpr Color shaded(Color color, double factor) {
  return {std::min(1.0, color.red * factor), std::min(1.0, color.green * factor),
          std::min(1.0, color.blue * factor), color.alpha};
}
constexpr Color tinted(Color color, Color tint) {
  return {color.red * tint.red, color.green * tint.green, color.blue * tint.blue, color.alpha * tint.alpha};
}

inline constexpr Color white = gray(1);
inline constexpr Color black = gray(0);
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

// weapon[1] plasma, 2 laser, 3 rocket, 4 slow ring, 5 gatling, 6 lightning, 7 shock ring
inline constexpr std::array<Color, 8> weapon = {white,
                                                rgb(92, 224, 72),
                                                rgb(255, 64, 92),
                                                rgb(255, 148, 44),
                                                rgb(160, 92, 255),
                                                rgb(64, 132, 255),
                                                rgb(64, 222, 255),
                                                rgb(255, 222, 72)};
// accent[1] danger, 2 warning, 3 normal, 4 healthy, 5 reactor and nanites, 6 language, 7 casual, 8 lost
inline constexpr std::array<Color, 9> accent = {white,
                                                rgb(255, 59, 48),
                                                rgb(255, 149, 0),
                                                rgb(255, 204, 0),
                                                rgb(76, 217, 100),
                                                rgb(90, 200, 250),
                                                rgb(24, 134, 255),
                                                rgb(124, 112, 255),
                                                rgb(255, 45, 85)};
}  // namespace palette

}  // namespace art
