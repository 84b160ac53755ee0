/*
 * Reads the weapons from JSON objects named "weapon1", "weapon2" and so on. `fromJson` hands each
 * to a `WeaponReader`, which takes single values with `get` and spreads each list over the levels
 * of the weapon with `list`. `number` checks the bounds, and whatever is missing, of the wrong
 * type or out of range throws with the weapon and the key, so no half-read catalogue is returned.
 */
#include "campaign/weapons.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

namespace campaign {
namespace {

using Json = nlohmann::json;

constexpr int highest = 1'000'000, lastBarStep = 25;

class WeaponReader {
 public:
  WeaponReader(const Json& json, std::string place) : json_(json), place_(std::move(place)) {}

  WeaponInfo read() {
    WeaponInfo weapon;
    weapon.name = get<std::string>("name");
    weapon.description = get<std::string>("description");
    weapon.costs = number(get<int>("costs"), "costs", 1, highest);
    if (json_.contains("hitradius"))
      weapon.hitradius = number(get<int>("hitradius"), "hitradius", 1, highest);

    auto& levels = weapon.levels;
    list("damage", &WeaponLevel::damage, levels, 0, highest);
    list("shootFrequency", &WeaponLevel::shootFrequency, levels, 1, highest);
    list("visibilityRange", &WeaponLevel::visibilityRange, levels, 1, highest);
    list("bulletspeed", &WeaponLevel::bulletspeed, levels, 1, highest);
    // The two lists belong together: a weapon that has the first must have the second as well.
    // Without the first, the second is not looked at and both fields keep their defaults.
    if (json_.contains("slowDownFactor")) {
      list("slowDownFactor", &WeaponLevel::slowDownFactor, levels, 1, 100);
      list("howLongIsEnemySlow", &WeaponLevel::howLongIsEnemySlow, levels, 1, highest);
    }
    list("FB_damage", &WeaponLevel::FB_damage, levels, 0, lastBarStep);
    list("FB_visRange", &WeaponLevel::FB_visRange, levels, 0, lastBarStep);
    list("FB_bulSpeed", &WeaponLevel::FB_bulSpeed, levels, 0, lastBarStep);
    list("FB_shootFreq", &WeaponLevel::FB_shootFreq, levels, 0, lastBarStep);
    // The final 2 means that these lists begin at level 2 and are one shorter; level 1 keeps its
    // default.
    list("upgradeCosts", &WeaponLevel::upgradeCosts, levels, 1, highest, 2);
    list("nanitesCosts", &WeaponLevel::nanitesCosts, levels, 1, highest, 2);
    return weapon;
  }

 private:
  [[noreturn]] void fail(const std::string& name, const std::string& problem) const {
    throw std::runtime_error(place_ + ": \"" + name + "\" " + problem);
  }

  // Catches both a missing key and a wrong type. Fractions asked for as `int` are cut, not
  // rounded: costs of 2.7 are read as 2.
  template <typename T>
  T get(const std::string& name) const {
    try {
      return json_.at(name).get<T>();
    } catch (const Json::exception&) {
      fail(name, "is missing or of the wrong type");
    }
  }

  template <typename T>
  T number(T value, const std::string& name, int lowest, int highest) const {
    if (value < lowest || value > highest) fail(name, "cannot be " + std::to_string(value));
    return value;
  }

  // One value for each level from `firstLevel` on.
  template <typename T>
  void list(const std::string& name, T WeaponLevel::*value, std::array<WeaponLevel, weaponLevels>& levels,
            int lowest, int highest, int firstLevel = 1) const {
    auto values = get<std::vector<T>>(name);
    // From level 2 on this is `weaponLevels - 1`, and the first value lands in `levels[1]`. An
    // exact match is needed, or prices would shift to other levels unnoticed.
    size_t wanted = weaponLevels + 1 - firstLevel;
    if (values.size() != wanted) fail(name, "needs " + std::to_string(wanted) + " values");
    for (size_t i = 0; i < wanted; ++i)
      levels[firstLevel - 1 + i].*value = number(values[i], name, lowest, highest);
  }

  const Json& json_;
  std::string place_;
};

}  // namespace

WeaponCatalogue WeaponCatalogue::fromJson(const Json& json, const std::string& place) {
  WeaponCatalogue catalogue;
  for (int type = 1; type <= weaponTypes; ++type) {
    std::string name = "weapon" + std::to_string(type);
    // Also catches JSON that is not an object, for which `contains` is false. The `[]` below
    // relies on this check.
    if (!json.contains(name)) throw std::runtime_error(place + " has no " + name);
    catalogue.weapons_[type - 1] = WeaponReader(json[name], place + ", " + name).read();
  }
  return catalogue;
}

}  // namespace campaign
