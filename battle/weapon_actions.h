// What the weapon types share, and the makers of those with a file of their own. Only the kit needs this.
#pragma once

#include "battle/battle.h"
#include "battle/damage.h"

namespace battle {

std::unique_ptr<WeaponAction> makeLaser(Battle& battle, Weapon& weapon);
std::unique_ptr<WeaponAction> makeSlowRing(Battle& battle, Weapon& weapon);
std::unique_ptr<WeaponAction> makeShockRing(Battle& battle, Weapon& weapon);
std::unique_ptr<WeaponAction> makeGatling(Battle& battle, Weapon& weapon);
std::unique_ptr<WeaponAction> makeLightning(Battle& battle, Weapon& weapon);

// A hit without a shot that flies. The weapon lets go of a target that it kills.
void strike(Battle& battle, Weapon& weapon, Enemy& enemy, Hit hit = Hit::full);

// The laser's beam on its sheet.
inline constexpr float beamLength = 512, beamWidth = 16;
const char* beamFile(const Battle& battle);

// The flash at the barrel: a part of a second for a shot, or for as long as the weapon fires.
class Muzzle {
 public:
  // `gatlingLevel`: it burns like a gatling's of that level; 0: as its own type's does.
  Muzzle(Battle& battle, const Weapon& weapon, int gatlingLevel = 0);
  void flash();  // from its first frame
  void burn();   // starts unless it burns already
  void turn();   // with the weapon
  void hide();
  void levelUp();
  void tint(Color color) { firingeffect_->fill = color; }

 private:
  const Weapon& weapon_;
  const int gatlingLevel_;
  Ref<engine::Sprite> firingeffect_;
};

}  // namespace battle
