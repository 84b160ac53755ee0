#include "campaign/weapons.h"

#include <stdexcept>

namespace campaign {
namespace {

using Json = nlohmann::json;

// Members of one object, read with its place in the file for the message when something is wrong.
class Members {
 public:
  Members(const Json& json, std::string place) : json_(json), place_(std::move(place)) {}

  template <typename T>
  T get(const char* name) const {
    try {
      return json_.at(name).get<T>();
    } catch (const Json::exception&) {
      throw std::runtime_error(place_ + ": \"" + name + "\" is missing or of the wrong type");
    }
  }

  int number(const char* name, int lowest, int highest = 1'000'000) const {
    int value = get<int>(name);
    if (value < lowest || value > highest)
      throw std::runtime_error(place_ + ": \"" + name + "\" is " + std::to_string(value));
    return value;
  }

  bool has(const char* name) const { return json_.contains(name); }

 private:
  const Json& json_;
  std::string place_;
};

WeaponLevel readLevel(const Members& members, bool first) {
  constexpr int lastBarStep = 25;
  WeaponLevel level;
  level.damage = members.number("damage", 0);
  level.shootFrequency = members.number("shootFrequency", 1);
  level.visibilityRange = members.number("visibilityRange", 1, 1000);
  level.bulletspeed = members.number("bulletspeed", 1);
  level.FB_damage = members.number("FB_damage", 0, lastBarStep);
  level.FB_visRange = members.number("FB_visRange", 0, lastBarStep);
  level.FB_bulSpeed = members.number("FB_bulSpeed", 0, lastBarStep);
  level.FB_shootFreq = members.number("FB_shootFreq", 0, lastBarStep);
  if (members.has("slowDownFactor")) {
    level.slowDownFactor = members.get<double>("slowDownFactor");
    level.howLongIsEnemySlow = members.number("howLongIsEnemySlow", 1);
  }
  if (!first) {
    level.upgradeCosts = members.number("upgradeCosts", 1);
    level.nanitesCosts = members.number("nanitesCosts", 1);
  }
  return level;
}

WeaponInfo readWeapon(const Json& json, const std::string& place) {
  Members members(json, place);
  WeaponInfo weapon;
  weapon.name = members.get<std::string>("name");
  weapon.description = members.get<std::string>("description");
  weapon.costs = members.number("costs", 1);
  if (members.has("hitradius")) weapon.hitradius = members.number("hitradius", 1, 1000);
  auto levels = members.get<Json::array_t>("levels");
  if (levels.size() != weaponLevels)
    throw std::runtime_error(place + " has " + std::to_string(levels.size()) + " levels");
  for (int i = 0; i < weaponLevels; ++i)
    weapon.levels[i] = readLevel({levels[i], place + ", level " + std::to_string(i + 1)}, i == 0);
  return weapon;
}

}  // namespace

WeaponCatalogue WeaponCatalogue::fromJson(const Json& json, const std::string& place) {
  WeaponCatalogue catalogue;
  for (int type = 1; type <= weaponTypes; ++type) {
    std::string name = "weapon" + std::to_string(type);
    if (!json.contains(name)) throw std::runtime_error(place + " has no " + name);
    catalogue.weapons_[type - 1] = readWeapon(json[name], place + ", " + name);
  }
  return catalogue;
}

}  // namespace campaign
