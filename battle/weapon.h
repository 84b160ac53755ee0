// Placed weapons: how they aim, keep their rhythm, get stronger and are sold.
#pragma once

#include <memory>
#include <vector>

#include "battle/enemy.h"
#include "campaign/weapons.h"

namespace battle {

class Weapon;

// What a weapon type does beyond turning and keeping its rhythm: its shots, beams, rings and their pictures.
// Each placed weapon has one of its own, which ends with the weapon.
class WeaponAction {
 public:
  virtual ~WeaponAction() = default;
  virtual bool turns() const { return true; }
  // The weapon faces its target, and its interval has passed.
  virtual void shoot(Enemy& /*target*/) {}
  // In every frame in which the weapon is ready: keeps the effects on the target, or off without one. While
  // the weapon turns towards a new target it has none.
  virtual void aim(Enemy* /*target*/, double /*ms*/) {}
  // An upgrade or a sale begins, or the reactor is lost: everything off until `aim` is called again, if at
  // all.
  virtual void freeze() {}
  virtual void levelUp() {}
};

// Makes the action of each type. Older forms of the battle bring kits of their own.
class WeaponKit {
 public:
  virtual ~WeaponKit() = default;
  virtual std::unique_ptr<WeaponAction> make(Battle& battle, Weapon& weapon);
};

enum class WeaponState { ready, upgrading, selling, gone };

class Weapon : public engine::Counted {
 public:
  static constexpr float radius = 13;  // of its sprite

  int type = campaign::plasmaCannon;
  int level = 1;  // 1 to 8
  int lookLevel =
      1;  // of its beams, rings and hits: one that is built stronger shows it with its first upgrade
  const campaign::WeaponInfo* weaponInfo = nullptr;
  const campaign::WeaponLevel& stats() const { return weaponInfo->level(level); }

  Point position;  // in the field
  int costs = 0;   // rings paid so far
  WeaponState state = WeaponState::ready;
  double progress = 0.01;  // of an upgrade or a sale, to 1
  bool isActive() const { return state == WeaponState::ready; }

  Ref<Enemy> lockedOnEnemy;
  // Doubled by the drone; damage() knows.
  bool doublestrengthby_sw3_weapon = false;

  Ref<engine::Sprite> sprite;  // its rotation is where the weapon faces
  Ref<engine::Image> platform, halo, rangeCircle;
  // Over a weapon that is being upgraded or sold.
  Ref<engine::Shape> updateBarBG, updateBar;
  Ref<engine::Sprite> toolSprite;
  Ref<engine::Emitter> aweaponstrongeffect;  // while the drone doubles its damage
  std::unique_ptr<WeaponAction> action;
  void showIdle();
  void showShot();  // idles again after it

  bool isAlive() const override { return state != WeaponState::gone; }

  // Rhythm. Times count the battle's ms; 0: nothing runs.
  bool allowed = true;           // the next shot may leave
  bool shootingAllowed = false;  // it has turned towards its target
  double freqTimer = 0;          // end of the interval between two shots
  double lastInterval = 0;       // when the one before ended
  double transTo = 0;            // end of the turn towards a new target
};

// Prices of what can be done with a weapon now.
int upgradePrice(const Weapon& weapon);  // rings to the next level; 0 at the last
int speedUpPrice(const Weapon& weapon);  // nanites to finish an upgrade or a sale at once; 0: nothing runs
int saleValue(const Weapon& weapon);     // rings

// Of the bars that show how far an upgrade or a sale has come.
inline constexpr Color upgradeColor = {0.3f, 0.2f, 1}, saleColor = engine::rgb(255, 9, 50);

// The pictures of a weapon and of what it stands on.
using Pictures = std::initializer_list<Ref<engine::Node>>;
Ref<engine::Sprite> drawWeapon(const Battle& battle, const Ref<engine::Group>& layer, int type);
Ref<engine::Image> drawPlatform(const Battle& battle, const Ref<engine::Group>& layer, int type);
Ref<engine::Image> drawRange(const Battle& battle, const Ref<engine::Group>& layer, float range);

class Weapons {
 public:
  Weapons(Battle& battle, std::unique_ptr<WeaponKit> kit);
  ~Weapons();

  // In order of building. A sold or destroyed one stays, `gone` and hidden.
  const std::vector<Ref<Weapon>>& all() const { return weapons_; }

  bool checkIfPosisTaken(Point position) const;
  // Builds and pays; the caller has checked the price. Empty when the spot is taken or the battle does not
  // run.
  Ref<Weapon> placeWeaponOnScreen(int type, Point position);

  void frame(double ms);  // of the battle, 0 in a pause

  // Each does nothing when it is not possible now.
  void startWeaponUpgrade(Weapon& weapon);
  void startWeaponSale(Weapon& weapon);
  void speedUp(Weapon& weapon);  // pays nanites and finishes what runs

  int aimprio = 1;                         // 1 spawned first, 2 weakest, 3 strongest, 4 near the reactor
  void stopweaponsnowfornewaimprio();      // everybody chooses a target anew
  void attackSelectedEnemy(Enemy& enemy);  // whoever reaches it changes to this target

  // The drone's boost: double damage for active weapons that touch this circle, and for those built in it
  // later.
  void strengthen(Point centre, float radius);
  void removeactiveweaponstrongeffects();

  void freeze();                 // the reactor is lost
  void explode(Weapon& weapon);  // the reactor's ring has reached it

 private:
  // weapons.cc
  void draw(const Ref<Weapon>& weapon);
  void showCloud(const Weapon& weapon);
  void aimAndShoot(Weapon& weapon, double ms);
  void keepTarget(Weapon& weapon);
  void targetInRange(Weapon& weapon);
  void lock(Weapon& weapon, Enemy& enemy);
  void face(Weapon& weapon, double ms);
  void shootAtEnemy(Weapon& weapon, double ms);
  void boost(Weapon& weapon);
  void endBoost(Weapon& weapon);

  // workshop.cc
  void startWork(Weapon& weapon, WeaponState state);
  void advanceWork(Weapon& weapon, double ms);
  void finishWork(Weapon& weapon);
  void removeWork(Weapon& weapon);
  void finishUpgrade(Weapon& weapon);
  void finishSale(Weapon& weapon);
  void removeSoldWeapon(Weapon& weapon);

  Battle& battle_;
  std::unique_ptr<WeaponKit> kit_;
  std::vector<Ref<Weapon>> weapons_;
  Color cloudColors_[2];  // of the last thing that was built: at first, in the end
  bool isFrozen_ = false;
  Point boostCentre_;
  float boostRadius_ = 0;  // 0: no boost runs
};

}  // namespace battle
