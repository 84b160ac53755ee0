// Plasma bullets and homing rockets.
#pragma once

#include <memory>
#include <vector>

#include "battle/weapon.h"

namespace battle {

class Projectile;  // one in flight

class Projectiles {
 public:
  explicit Projectiles(Battle& battle);
  ~Projectiles();

  void shootBullet(Weapon& weapon, Enemy& target);
  void shootRocket(Weapon& weapon, Enemy& target);
  void frame(double ms);
  void clear();  // the reactor is lost
  size_t count() const { return flying_.size(); }

 private:
  Battle& battle_;
  std::vector<std::unique_ptr<Projectile>> flying_;
};

}  // namespace battle
