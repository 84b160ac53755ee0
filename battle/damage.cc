#include "battle/damage.h"

namespace battle {

double damage(const Weapon& weapon, const Enemy& enemy, Hit hit, bool weakLasers) {
  const bool canBeResisted = weapon.type <= 3 || weapon.type == 6;
  if (hit != Hit::splash && canBeResisted && enemy.resistance == weapon.type) return 0;
  double damage = weapon.stats().damage;
  if (weapon.type == 2 && weakLasers && weapon.level < 7) damage *= 0.8;
  if (weapon.doublestrengthby_sw3_weapon) damage *= 2;
  if (hit == Hit::gatling) return damage / 4;
  return hit == Hit::splash ? roundHalfUp(damage / 4) : damage;
}

}  // namespace battle
