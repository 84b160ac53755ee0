// Weapons 6 and 7 as they were: both pour something over one enemy.
#pragma once

#include "battle/weapon.h"

namespace dormant {

class OldWeapons : public battle::WeaponKit {
 public:
  enum class Sixth { flickeringBolt, flash, fire };
  explicit OldWeapons(Sixth sixth) : sixth_(sixth) {}
  std::unique_ptr<battle::WeaponAction> make(battle::Battle& battle, battle::Weapon& weapon) override;

 private:
  const Sixth sixth_;
};

}  // namespace dormant
