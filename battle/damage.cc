/*
 * Works out what one hit takes off: resistance first, then the weapon's damage with its modifiers,
 * and last the quartering.
 */
#include "battle/damage.h"

namespace battle {

double damage(const Weapon& weapon, const Enemy& enemy, Hit hit, bool weakLasers) {
  constexpr int strongLaser = 7;  // level
  const bool canBeResisted = weapon.type <= campaign::rocketLauncher || weapon.type == campaign::lightning;
  if (hit != Hit::splash && canBeResisted && enemy.resistance == weapon.type) return 0;
  double damage = weapon.stats().damage;
  if (weapon.type == campaign::laser && weakLasers && weapon.level < strongLaser) damage *= 0.8;
  if (weapon.doublestrengthby_sw3_weapon) damage *= 2;
  if (hit == Hit::gatling) return damage / 4;
  // Only a splash is rounded: damage 11 gives 2.75 for a gatling hit, 3 as a splash.
  return hit == Hit::splash ? roundHalfUp(damage / 4) : damage;
}

}  // namespace battle
