// The windows about one weapon or one enemy: a strip at the top that names it, a panel at the bottom with what
// can be done. Only one object is shown at a time.
#pragma once

#include "battle/weapon.h"
#include "shell/printers.h"

namespace battle {

class StatusWindows {
 public:
  explicit StatusWindows(Battle& battle);

  // Touch listeners of placed weapons and of enemies.
  bool statuslistener(Weapon& weapon, const engine::TouchEvent& event);
  bool statuslistener2(Enemy& enemy, const engine::TouchEvent& event);

  void show(Weapon& weapon);
  void show(Enemy& enemy);
  void close();
  // The shown object, false when there is none.
  const Ref<Weapon>& weapon() const { return weapon_; }
  const Ref<Enemy>& ActualSelectedEnemy() const { return enemy_; }

  // Brings buttons, prices and bars in line with the shown object and the balances. Called after every change of
  // a balance or of a weapon's state.
  void refresh();
  void frame();  // progress, life bar, the marker on the enemy

 private:
  struct Parts;  // the display objects
  void slide();
  void refreshWeapon();
  void refreshEnemy();

  Battle& battle_;
  std::shared_ptr<Parts> parts_;
  Ref<Weapon> weapon_;
  Ref<Enemy> enemy_;
};

}  // namespace battle
