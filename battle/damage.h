// What a hit takes off an enemy. Plain rules without pictures.
#pragma once

#include "battle/weapon.h"

namespace battle {

enum class Hit { full, splash, gatling };  // a gatling hits twice a shot, a quarter each

// 0 when the enemy resists this weapon type; a splash always hurts.
double damage(const Weapon& weapon, const Enemy& enemy, Hit hit, bool weakLasers);

}  // namespace battle
