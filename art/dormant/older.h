// How the older menus look: blue glass over deep space, and orange for what is chosen.
#pragma once

#include "art/kit/gallery.h"

namespace art::older {

inline constexpr Color space = rgb(8, 8, 28), blue = rgb(58, 108, 235), pale = rgb(165, 198, 255),
                       orange = rgb(255, 150, 48);

// A key of blue glass; `strength` 1 at rest.
void glass(Pen& pen, const Shape& shape, Color color = blue, double strength = 1);
// A key with a word on it; pressed or chosen it is orange.
void wordKey(Pen& pen, double width, double height, const std::string& word, double size, bool isLit);

// The signs of the round keys, about 40 units wide.
void speechSign(Pen& pen);
void friendSign(Pen& pen);
void cupSign(Pen& pen);

}  // namespace art::older
