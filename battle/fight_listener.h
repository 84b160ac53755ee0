// What the fight tells to whoever shows its weapons and enemies in windows.
#pragma once

#include "engine/touch.h"

namespace battle {

struct Weapon;
struct Enemy;

class FightListener {
 public:
  virtual ~FightListener() = default;
  // Touches on a placed weapon, and on an enemy.
  virtual bool statuslistener(Weapon& weapon, const engine::TouchEvent& event) = 0;
  virtual bool statuslistener2(Enemy& enemy, const engine::TouchEvent& event) = 0;

  virtual void changed(Weapon& weapon) = 0;  // begins or ends an upgrade or a sale
  virtual void gone(Weapon& weapon) = 0;     // about to be taken from the field
  virtual void bombed(Enemy& enemy) = 0;     // about to be destroyed by a special weapon
};

}  // namespace battle
