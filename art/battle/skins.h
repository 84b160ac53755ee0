// The battle's controls exist once for each look of the game.
#pragma once

#include <functional>
#include <string>

#include "art/kit/gallery.h"

namespace art {

struct Skin {
  Color top, bottom;  // of a key, from above to below
  Color accent;       // what may be used now
  Color sign = palette::sign;
  Color edge = gray(1, .16);
};

inline const Skin plainSkin{{.205, .205, .215}, {.105, .105, .112}, palette::nextWave};
inline const Skin lightSkin{
    {.30, .30, .32}, {.17, .17, .18}, rgb(88, 86, 214), white, gray(1, .3)};  // on white
inline const Skin theme3Skin{rgb(70, 56, 75), rgb(30, 23, 33), rgb(116, 255, 182)};
inline const Skin theme4Skin{rgb(92, 45, 182), rgb(34, 16, 78), rgb(255, 197, 69), white, gray(1, .24)};
inline const Skin theme5Skin{rgb(104, 76, 29), rgb(44, 31, 8), rgb(181, 255, 69), rgb(255, 240, 214),
                             gray(1, .2)};
inline const Skin mysticSkin{rgb(74, 48, 128), rgb(28, 15, 56), rgb(255, 116, 96), rgb(240, 226, 255),
                             gray(1, .22)};

// "name.png" and its variants "name_h.png", "name_theme3.png" to "name_theme5.png".
inline void addSkinned(const std::string& name,
                       const std::function<void(const std::string& path, const Skin&)>& add) {
  add(name + ".png", plainSkin);
  add(name + "_h.png", mysticSkin);
  add(name + "_theme3.png", theme3Skin);
  add(name + "_theme4.png", theme4Skin);
  add(name + "_theme5.png", theme5Skin);
}

// Frames of every button, in fours.
enum class Press { normal, pressed, chosen, off };
inline Press pressOf(int frame) { return Press((frame - 1) % 4); }

}  // namespace art
