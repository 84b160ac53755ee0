// People who play their first battles, without nanites:
//
//   reader    does what the card says, and nothing cleverer
//   placer    finds sensible places, but never upgrades
//   dabbler   builds anywhere beside the road, and is slow
//   stubborn  a reader who never builds the first weapon that the card names: if he wins as often, the colony
//             does not teach it
//
// What the reader does in a colony stands in advice.json, beside the card's words: "WEAPON at PLACE", one
// step after the other and then from the beginning again. Weapons are plasma, laser, rocket, ring, gatling,
// or gun: any that shoots. Places are found on the road itself:
//
//   hand        where the hand leads the weapon          bend       inside one
//   lanes       between the two that are closest         end        behind a long straight
//   crossing    where the road crosses itself or others  loop       within one
//   middle      of the whole road                        tip        inside the sharpest bends
//   same        beside the last weapon
//
// "upper" or "lower" before a place takes those in that half. "upgrade" improves a weapon, "upgrade in a
// pause" only while no creep is near; he goes on doing so, after each round, in the colonies that follow.
// "nothing more" is the end. When a card changes, its advice is refused until somebody has looked at it.
#pragma once

#include <algorithm>
#include <fstream>
#include <nlohmann/json.hpp>
#include <random>
#include <string>
#include <vector>

#include "battle/player.h"
#include "battle/tutorial_hand.h"
#include "tests/folders.h"
#include "tests/on_clock.h"

// What people see when they look at the roads.
class Sights {
 public:
  explicit Sights(const std::vector<battle::Path>& paths) : paths_(paths) {
    for (const battle::Path& path : paths) {
      for (size_t i = 1; i < path.size(); ++i) roads_.push_back({path[i - 1], path[i]});
    }
  }

  std::vector<battle::Point> find(const std::string& place) const {
    if (place == "bend") return bends(0);
    if (place == "tip") return bends(1.6f);
    if (place == "lanes") return lanes();
    if (place == "end") return ends();
    if (place == "crossing") return crossings(false);
    if (place == "loop") return crossings(true);
    if (place == "middle") return {middle()};
    throw std::invalid_argument("nobody knows the place \"" + place + "\"");
  }

  battle::Point middle() const {
    battle::Point least = paths_[0][0], most = least;
    for (const battle::Path& path : paths_) {
      for (const battle::Point& point : path) {
        least = {std::min(least.x, point.x), std::min(least.y, point.y)};
        most = {std::max(most.x, point.x), std::max(most.y, point.y)};
      }
    }
    return (least + most) * 0.5f;
  }

  // How much road lies within reach, in units.
  float roadNear(battle::Point spot, float reach) const {
    constexpr float step = 8;
    float length = 0;
    for (const Road& road : roads_) {
      for (float way = step / 2; way < road.length(); way += step)
        length += battle::isWithin(spot, road.at(way), reach) ? step : 0;
    }
    return length;
  }

 private:
  static constexpr float aside = 22;  // from a road's middle to a weapon beside it
  struct Road {
    battle::Point from, to;
    float length() const { return battle::getDistance(from, to); }
    battle::Point direction() const { return (to - from) * (1 / length()); }
    battle::Point at(float way) const { return from + direction() * way; }
  };
  static float cross(battle::Point a, battle::Point b) { return a.x * b.y - a.y * b.x; }
  static float dot(battle::Point a, battle::Point b) { return a.x * b.x + a.y * b.y; }

  // 2: those where the road turns back, 0: all.
  std::vector<battle::Point> bends(float sharpness) const {
    std::vector<battle::Point> places;
    for (size_t i = 1; i < roads_.size(); ++i) {
      if (!(roads_[i - 1].to == roads_[i].from)) continue;
      const battle::Point inside = roads_[i].direction() - roads_[i - 1].direction();
      const float turn = std::hypot(inside.x, inside.y);
      if (turn > sharpness) places.push_back(roads_[i].from + inside * (aside / turn));
    }
    return places;
  }

  std::vector<battle::Point> ends() const {
    const float longest = std::ranges::max(roads_, {}, &Road::length).length();
    std::vector<battle::Point> places;
    for (const Road& road : roads_) {
      if (road.length() > longest * 0.7f) places.push_back(road.at(road.length() + aside));
    }
    return places;
  }

  std::vector<battle::Point> lanes() const {
    std::vector<std::pair<float, battle::Point>> found;  // by the way between the lanes
    for (size_t i = 0; i < roads_.size(); ++i) {
      for (size_t j = 0; j < i; ++j) {
        const Road &one = roads_[i], &other = roads_[j];
        const battle::Point direction = one.direction();
        const float gap = cross(direction, other.from - one.from);
        if (std::abs(cross(direction, other.direction())) > 0.01f || std::abs(gap) < aside) continue;
        const float from = dot(direction, other.from - one.from), to = dot(direction, other.to - one.from);
        const float begin = std::max(0.f, std::min(from, to)),
                    end = std::min(one.length(), std::max(from, to));
        for (float way = begin + aside; way < end - aside; way += aside) {
          const battle::Point across = battle::Point{-direction.y, direction.x} * (gap / 2);
          found.emplace_back(std::abs(gap), one.at(way) + across);
        }
      }
    }
    if (found.empty()) return bends(0);
    const float closest = std::ranges::min(found, {}, &std::pair<float, battle::Point>::first).first;
    std::vector<battle::Point> places;
    for (const auto& [gap, place] : found) {
      if (gap < closest + aside / 2) places.push_back(place);
    }
    return places;
  }

  // Where a road meets one that it has nothing to do with, or the middle of what lies between the two times.
  std::vector<battle::Point> crossings(bool middleOfLoop) const {
    std::vector<battle::Point> places;
    for (size_t i = 0; i < roads_.size(); ++i) {
      for (size_t j = i + 2; j < roads_.size(); ++j) {
        const Road &one = roads_[i], &other = roads_[j];
        const float turn = cross(one.direction(), other.direction());
        if (std::abs(turn) < 0.01f) continue;
        const float way = cross(other.from - one.from, other.direction()) / turn;
        const float otherWay = cross(other.from - one.from, one.direction()) / turn;
        if (way < 1 || way > one.length() - 1 || otherWay < 1 || otherWay > other.length() - 1) continue;
        battle::Point sum = one.at(way);
        for (size_t bend = i; bend < j && middleOfLoop; ++bend) sum = sum + roads_[bend].to;
        places.push_back(sum * (1 / (middleOfLoop ? static_cast<float>(j - i) + 1 : 1)));
      }
    }
    return places.empty() ? bends(0) : places;
  }

  std::vector<battle::Path> paths_;
  std::vector<Road> roads_;
};

class Newcomer {
 public:
  static bool is(const std::string& name) { return std::ranges::find(names, name) != names.end(); }
  static inline const std::vector<std::string> names = {"reader", "placer", "dabbler", "stubborn"};

  // The colonies whose cards have advice.
  static bool knows(const shell::LevelIdentity& level) {
    return level.galaxy == 1 && level.system == progress::sol && level.world <= 2;
  }

  Newcomer(battle::Battle& battle, const std::string& name, unsigned seed)
      : battle_(battle), player_(battle), name_(name), sights_(player_.paths()), random_(seed) {
    if (name == "reader" || name == "stubborn") readCards();
    for (float y = 40; y < 480; y += 6) {
      for (float x = 6; x < 320; x += 6) {
        if (isFree({x, y})) spots_.push_back({x, y});
      }
    }
  }

  // From the first tap until the battle is decided, or for that long.
  void play(OnClock& run, double ms) {
    player_.start();
    for (const double end = run.engine().now() + ms; !battle_.isDecided() && run.engine().now() < end;) {
      run.wait(name_ == "dabbler" ? anyOf(4000, 9000) : anyOf(1500, 4000));
      if (battle_.isDecided()) break;
      if (steps_.empty()) {
        buildSomething();
      } else {
        obey();
      }
      if (battle_.waves.count() == 1) player_.callNextWave();
    }
  }

 private:
  int anyOf(int first, int last) { return std::uniform_int_distribution(first, last)(random_); }
  bool isFree(battle::Point spot) const { return battle_.placement->isFree(battle_.field->toField(spot)); }
  const campaign::WeaponInfo& info(int type) const { return battle_.data.weaponInfo.weapon(type); }

  // Those of the colony, and what the ones before it have taught.
  void readCards() {
    std::ifstream file(folders::source() + "/tests/tools/advice.json");
    const auto advice = nlohmann::json::parse(file);
    const shell::LevelIdentity& id = battle_.level.identity;
    for (int world = 1; world <= id.world; ++world) {
      for (int level = 1; level <= (world < id.world ? progress::levelsInWorld : id.level); ++level) {
        const std::string key = "level.1." + std::to_string(world) + "." + std::to_string(level);
        const std::string text = battle_.game.text(key + ".text");
        if (advice.at(key).at("text") != text)
          throw std::runtime_error("The card " + key +
                                   " has changed. Does advice.json still do what it says?");
        steps_ = advice.at(key).at("does").get<std::vector<std::string>>();
        for (const std::string& step : steps_) {
          if (step.starts_with("upgrade")) upgrade_ = step;
        }
      }
    }
    const auto again = std::ranges::find(steps_, "again");
    if (again != steps_.end()) first_ = static_cast<size_t>(steps_.erase(again) - steps_.begin());
    if (!upgrade_.empty() && !steps_.back().starts_with("upgrade")) steps_.push_back(upgrade_);
  }

  void obey() {
    if (next_ == steps_.size()) next_ = first_;
    const std::string& step = steps_[next_];
    if (step == "nothing more") return;
    const size_t at = step.find(" at ");
    if (at == std::string::npos ? upgrade() : build(step.substr(0, at), step.substr(at + 4))) ++next_;
  }

  // True also when it cannot be done now: something else may help more.
  bool upgrade() {
    const battle::Report report = player_.report();
    std::vector<int> affordable;
    for (const auto& weapon : report.weapons) {
      if (weapon.level == campaign::weaponLevels || weapon.state != battle::WeaponState::ready) continue;
      if (info(weapon.type).level(weapon.level + 1).upgradeCosts > report.money) continue;
      const float reach = static_cast<float>(info(weapon.type).level(weapon.level).visibilityRange);
      const bool isBusy = std::ranges::any_of(report.enemies, [&](const auto& enemy) {
        return battle::isWithin({weapon.x, weapon.y}, {enemy.x, enemy.y}, reach + 30);
      });
      if (!isBusy || upgrade_ != "upgrade in a pause") affordable.push_back(weapon.index);
    }
    if (!affordable.empty()) player_.upgrade(affordable[anyOf(0, static_cast<int>(affordable.size()) - 1)]);
    return true;
  }

  static int typeOf(const std::string& step) {
    static const std::vector<std::string> names = {"", "plasma", "laser", "rocket", "ring", "gatling"};
    const auto found = std::ranges::find(names, step.substr(0, step.find(' ')));
    return found == names.end() ? 0 : static_cast<int>(found - names.begin());
  }

  bool build(const std::string& weapon, const std::string& place) {
    if (!type_) type_ = typeOf(weapon);
    if (!type_ || isRefused(type_)) type_ = anyGun();
    if (!type_) return false;
    if (info(type_).costs > battle_.purse.money()) return false;
    const battle::Point goal = look(place);
    // Fingers are not exact.
    const bool isShown = place == "hand";
    const battle::Point there = isShown ? goal : goal + battle::Point{1.f * anyOf(-8, 8), 1.f * anyOf(-8, 8)};
    if (!placeNear(there)) return false;
    type_ = 0;
    return true;
  }

  battle::Point look(const std::string& place) {
    if (place == "hand") return battle_.hand->goal();
    if (place == "same") return last_;
    const bool isUpper = place.starts_with("upper "), isLower = place.starts_with("lower ");
    std::vector<battle::Point> places = sights_.find(isUpper || isLower ? place.substr(6) : place);
    const float middle = sights_.middle().y;
    const auto isWrong = [&](battle::Point point) { return isUpper ? point.y > middle : point.y < middle; };
    if (isUpper || isLower) std::erase_if(places, isWrong);
    return places.at(anyOf(0, static_cast<int>(places.size()) - 1));
  }

  bool placeNear(battle::Point goal) {
    std::ranges::sort(spots_, {}, [&](battle::Point spot) { return battle::getDistance(spot, goal); });
    // The circle round the weapon shows whether it reaches the road.
    const float reach = static_cast<float>(info(type_).level(1).visibilityRange);
    for (const battle::Point& spot : spots_) {
      if (sights_.roadNear(spot, reach) < reach || !player_.place(type_, spot)) continue;
      last_ = spot;
      return true;
    }
    return false;
  }

  bool isRefused(int type) const {
    const auto named = std::ranges::find_if(steps_, typeOf);
    return name_ == "stubborn" && named != steps_.end() && type == typeOf(*named);
  }
  int anyGun() {
    std::vector<int> guns;
    for (int type = 1; type <= battle_.level.weaponsallowed; ++type) {
      if (type != campaign::slowRing && !isRefused(type)) guns.push_back(type);
    }
    return guns.empty() ? 0 : guns[anyOf(0, static_cast<int>(guns.size()) - 1)];
  }

  void buildSomething() {
    // Whoever has read anything knows that a slow ring alone kills nobody.
    const bool needsGun = name_ == "placer" || player_.report().weapons.empty();
    if (!type_) type_ = needsGun ? anyGun() : anyOf(1, battle_.level.weaponsallowed);
    if (info(type_).costs > battle_.purse.money()) return;
    const float reach = static_cast<float>(info(type_).level(1).visibilityRange);
    battle::Point best;
    float most = 0;
    for (int tries = name_ == "placer" ? 3 : 1; tries > 0 || most == 0; --tries) {
      const battle::Point spot = spots_[anyOf(0, static_cast<int>(spots_.size()) - 1)];
      const float road = sights_.roadNear(spot, reach);
      if (road > most && isFree(spot)) best = spot, most = road;
    }
    if (player_.place(type_, best)) type_ = 0;
  }

  battle::Battle& battle_;
  battle::Player player_;
  const std::string name_;
  Sights sights_;
  std::mt19937 random_;
  std::vector<battle::Point> spots_;  // free ones, when the battle begins
  std::vector<std::string> steps_;
  size_t next_ = 0, first_ = 0;  // of them; the first one of the next round
  std::string upgrade_;          // how he has learned to do it
  int type_ = 0;                 // what he wants to build and saves for
  battle::Point last_;
};
