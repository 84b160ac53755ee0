// Colours that no theme changes. The programs that draw the pictures use them too.
#pragma once

#include "engine/geometry.h"

namespace shell {

using engine::Color;
using engine::rgb;

namespace palette {
// Weapon types 1 to 7: plasma, laser, rocket, slow ring, gatling, lightning, shock ring. A creep that a
// weapon cannot harm bears that weapon's colour.
inline constexpr Color weapon[8] = {{},
                                    rgb(92, 224, 72),
                                    rgb(255, 64, 92),
                                    rgb(64, 132, 255),
                                    rgb(160, 92, 255),
                                    rgb(255, 148, 44),
                                    rgb(64, 222, 255),
                                    rgb(255, 222, 72)};
inline constexpr Color kepler = rgb(255, 148, 44);  // the tutorial world and its lessons too
// Accents 1 to 8: danger, warning, normal, healthy, reactor, language, casual, lost.
inline constexpr Color accent[9] = {{},
                                    rgb(255, 59, 48),
                                    rgb(255, 149, 0),
                                    rgb(255, 204, 0),
                                    rgb(76, 217, 100),
                                    rgb(90, 200, 250),
                                    rgb(24, 134, 255),
                                    rgb(124, 112, 255),
                                    rgb(255, 45, 85)};
inline constexpr Color priceText = rgb(255, 255, 255), weaponIcon = rgb(255, 255, 255);
inline constexpr Color priceTooHigh = rgb(152, 149, 156);
}  // namespace palette

}  // namespace shell
