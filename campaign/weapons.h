// The weapon catalogue: what each weapon can do at each of its eight levels, and its prices.
#pragma once

#include <array>
#include <nlohmann/json_fwd.hpp>
#include <string>

namespace campaign {

// The types, as files, waves and the buy bar number them.
enum WeaponType { plasmaCannon = 1, laser, rocketLauncher, slowRing, gatlingGun, lightning, shockRing };
// The buy bar has a slot for each of the first types; the bonus weapons share its last one.
inline constexpr int buyBarSlots = 5, firstBonusWeapon = gatlingGun;
inline constexpr int weaponTypes = shockRing, weaponLevels = 8;  // every weapon can reach the last level

// One level of a weapon. Times are in ms, lengths in units.
struct WeaponLevel {
  int bulletspeed = 0;     // time factor of a shot: more is slower; for the rings the length of a pulse
  int shootFrequency = 0;  // between two shots or pulses
  int damage = 0;
  int visibilityRange = 0;
  // Bars of the weapon window, 0 to 25.
  int FB_damage = 0, FB_visRange = 0, FB_bulSpeed = 0, FB_shootFreq = 0;

  double slowDownFactor = 1;  // slow ring only, as is the next: its prey takes that much longer
  int howLongIsEnemySlow = 0;

  int upgradeCosts = 0;  // rings for the upgrade to this level; 0 for level 1
  int nanitesCosts = 0;  // nanites for finishing that upgrade at once
};

struct WeaponInfo {
  std::string name, description;
  int costs = 0;      // rings
  int hitradius = 0;  // splash of the rocket launcher, the same at every level
  std::array<WeaponLevel, weaponLevels> levels;

  const WeaponLevel& level(int number) const { return levels.at(number - 1); }  // 1 to 8
};

class WeaponCatalogue {
 public:
  const WeaponInfo& weapon(int type) const { return weapons_.at(type - 1); }

  // Throws std::runtime_error that names the weapon and the value at fault.
  static WeaponCatalogue fromJson(const nlohmann::json& json, const std::string& place);

 private:
  std::array<WeaponInfo, weaponTypes> weapons_;
};

}  // namespace campaign
