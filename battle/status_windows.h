// The windows about one weapon or one enemy: a strip at the top that names it, a panel at the bottom with
// what can be done. Only one object is shown at a time.
#pragma once

#include <memory>

#include "battle/weapon.h"
#include "shell/printers.h"

namespace battle {

class StatusWindows {
 public:
  class Nameplate;
  class TopBar;
  class WeaponPanel;
  class EnemyPanel;
  struct Parts;
  StatusWindows(Battle& battle, Parts parts);
  ~StatusWindows();

  // Touches on a placed weapon, and on an enemy.
  bool statuslistener(Weapon& weapon, const engine::TouchEvent& event);
  bool statuslistener2(Enemy& enemy, const engine::TouchEvent& event);
  // A touch on the bare field. True when it meant a weapon or an enemy close by, which is shown now.
  bool pick(Point onScreen);

  void show(Weapon& weapon);
  void show(Enemy& enemy);
  void close();
  void gone(const Weapon& weapon);  // about to be taken from the field
  void bombed();                    // a special weapon destroys an enemy
  // The shown object, false when there is none.
  const Ref<Weapon>& weapon() const { return weapon_; }
  const Ref<Enemy>& ActualSelectedEnemy() const { return enemy_; }

  // Brings buttons, prices and bars in line with the shown object and the balances. Called after every change
  // of a balance or of a weapon's state.
  void refresh();
  void frame();  // progress, life bar, the marker on the enemy

 private:
  class Selector;
  bool press(const engine::TouchEvent& event);
  bool showNearest(Point onScreen, float reach);  // false: nothing is so near
  const char* weaponSound() const;
  void deselect();
  void makeRoom(bool isOpen);

  Battle& battle_;
  std::unique_ptr<Nameplate> topinfobg_;
  std::unique_ptr<WeaponPanel> statuswindow_weapon_;
  std::unique_ptr<EnemyPanel> statuswindow_enemy_;
  std::unique_ptr<Selector> enemyselector_;
  Ref<Weapon> weapon_;
  Ref<Enemy> enemy_;
};

}  // namespace battle
