// A player who knows a few plain strategies, for the tools and tests that need battles to be won or lost.
#pragma once

#include <algorithm>
#include <array>
#include <numeric>
#include <random>
#include <string>
#include <vector>

#include "battle/player.h"
#include "campaign/wave_file.h"
#include "tests/on_clock.h"

// What the creeps that come next are like, for somebody who has read the level's card or tried it before.
struct Crowd {
  double hitpoints = 10;  // of one of them
  double together = 1;    // how many walk within a weapon's reach, as long as there is one
  double speed = 80;      // ms for 2 units of road
  struct Part {
    size_t path;
    int resistance;  // weapon type that does them no harm, or 0
    double share = 0;
  };
  std::vector<Part> parts;
  Part& part(size_t path, int resistance) {
    for (Part& part : parts) {
      if (part.path == path && part.resistance == resistance) return part;
    }
    return parts.emplace_back(Part{path, resistance});
  }
};

// Hit points that a weapon takes in a second from creeps in its reach, as a player feels it after some
// battles.
inline double strengthOf(const campaign::WeaponInfo& info, int type, int level, const Crowd& crowd) {
  const campaign::WeaponLevel& stats = info.level(level);
  const double interval = stats.shootFrequency / 1000.0, damage = stats.damage;
  // Turning to the next creep takes time, and what a shot has too much is lost.
  const auto oneByOne = [&](double hit, double pause) {
    const double shots = std::ceil(crowd.hitpoints / hit);
    return crowd.hitpoints / (shots * interval + pause);
  };
  switch (type) {
    case 1:
      return oneByOne(damage, interval);
    case 2:
      // Few others stand in the beam.
      return oneByOne(damage, 0.3) * (1 + 0.15 * (crowd.together - 1));
    case 3:
      return oneByOne(damage, 0.5) +
             std::min(damage / 4, crowd.hitpoints) / interval * (crowd.together - 1) * 0.7;
    case 5:
      return oneByOne(damage / 2, 0.4);
    case 6:
      return oneByOne(damage, 0.4);
    case 7:
      return crowd.hitpoints / std::ceil(crowd.hitpoints / damage) * crowd.together *
             std::min(1.0, 1000.0 / (stats.shootFrequency + stats.bulletspeed));
    default:
      return 0.01;  // a slow ring does no harm, but somebody who builds nothing else needs a place for it
  }
}

// The roads in small pieces, and what the weapons built so far do to a creep on each of them.
class Ground {
 public:
  explicit Ground(const std::vector<battle::Path>& paths) {
    for (size_t number = 0; number < paths.size(); ++number) {
      const battle::Path& path = paths[number];
      for (size_t i = 1; i < path.size(); ++i) {
        const float length = battle::getDistance(path[i - 1], path[i]);
        for (float way = step / 2; way < length; way += step) {
          road_.push_back({path[i - 1] + (path[i] - path[i - 1]) * (way / length), number});
        }
      }
    }
  }

  void forget() {
    for (Piece& piece : road_) piece.strength = {}, piece.slowness = 1;
    damage_ = {};
  }
  void add(battle::Point spot, int type, const campaign::WeaponLevel& stats, double strength) {
    for (Piece& piece : road_) {
      if (!piece.isInReach(spot, stats)) continue;
      for (int resistance = 0; resistance < types; ++resistance) {
        double& damage = damage_[piece.path][resistance];
        damage -= piece.strength[resistance] * piece.slowness;
        if (resistance != type) piece.strength[resistance] += strength;
        damage += piece.strength[resistance] * std::max(piece.slowness, stats.slowDownFactor);
      }
      piece.slowness = std::max(piece.slowness, stats.slowDownFactor);
    }
  }

  // What one more weapon would add. A slow ring lets all others shoot for longer. The second weapon on a road
  // is worth less than the first one on another, or against other creeps: the defence must hold them all.
  double gain(battle::Point spot, int type, const campaign::WeaponLevel& stats, double strength,
              const Crowd& crowd) const {
    Damage more = {};
    for (const Piece& piece : road_) {
      if (!piece.isInReach(spot, stats)) continue;
      const double slowness = std::max(piece.slowness, stats.slowDownFactor);
      for (const Crowd::Part& part : crowd.parts) {
        if (part.path != piece.path) continue;
        const double now = piece.strength[part.resistance];
        const double then = part.resistance == type ? now : now + strength;
        more[part.path][part.resistance] += then * slowness - now * piece.slowness;
      }
    }
    // Half dead is not dead: what is missing to kill a creep counts most, anything beyond that little.
    const auto killed = [kills = step / 2 * crowd.speed / 1000 / crowd.hitpoints](double damage) {
      const double part = std::pow(kills * damage, 1.4);
      return part / (1 + part);
    };
    double gain = 0;
    for (const Crowd::Part& part : crowd.parts) {
      const double now = damage_[part.path][part.resistance];
      gain += part.share * (killed(now + more[part.path][part.resistance]) - killed(now));
    }
    return gain;
  }

 private:
  static constexpr float step = 8;
  static constexpr int types = 8;
  struct Piece {
    battle::Point place;
    size_t path;
    std::array<double, types> strength = {};  // by what a creep resists
    double slowness = 1;
    bool isInReach(battle::Point spot, const campaign::WeaponLevel& stats) const {
      return battle::isWithin(spot, place, static_cast<float>(stats.visibilityRange));
    }
  };

  std::vector<Piece> road_;
  using Damage = std::array<std::array<double, types>, 4>;  // on each path, by what a creep resists
  Damage damage_ = {};
};

// What one player likes better than another: factors on the worth of things.
struct Taste {
  static constexpr int types = 8;  // from 1
  std::array<double, types> weapons = {1, 1, 1, 1, 1, 1, 1, 1};
  double upgrades = 1;
  double saving = 4 / 3.0;  // looks at what costs that much more than there is
  int foresight = 1;        // upgrades that a weapon is judged by
  int bonusWeapon = campaign::firstBonusWeapon;
  float lastStand = 0;  // so close to the reactor creeps meet a special weapon; 0: never
  struct Place {
    battle::Point centre;
    double liking;
  };
  std::vector<Place> places;

  // Relies on one type of weapon; 0: on none in particular.
  static Taste fondOf(int type) {
    Taste taste;
    taste.weapons[type] = 4;
    taste.bonusWeapon = std::max(type, campaign::firstBonusWeapon);
    return taste;
  }

  double of(battle::Point spot) const {
    double liking = 1;
    for (const Place& place : places) {
      if (battle::isWithin(spot, place.centre, 40)) liking *= place.liking;
    }
    return liking;
  }

  // Somebody who learns from the last battle: a little of everything is different.
  Taste changed(std::mt19937& random) const {
    const auto factor = [&](double spread) {
      return std::exp(std::normal_distribution(0.0, spread)(random));
    };
    const auto anyOf = [&](int first, int last) {
      return std::uniform_int_distribution(first, last)(random);
    };
    Taste other = *this;
    for (double& weapon : other.weapons) weapon *= anyOf(0, 1) ? factor(0.5) : 1;
    other.upgrades *= factor(0.4);
    other.saving = std::clamp(saving * factor(0.2), 1.0, 4.0);
    if (!anyOf(0, 5)) other.bonusWeapon = anyOf(campaign::firstBonusWeapon, campaign::weaponTypes);
    if (!anyOf(0, 2)) other.foresight = anyOf(1, campaign::weaponLevels - 1);
    if (!anyOf(0, 2)) other.lastStand = static_cast<float>(anyOf(0, 300));
    other.places.push_back(
        {{static_cast<float>(anyOf(0, 320)), static_cast<float>(anyOf(40, 400))}, factor(0.7)});
    return other;
  }
};

// Builds and upgrades what gives most for its price, one thing at a time, and saves up a little for something
// better; upgrades weapons while nobody is near. It needs no special weapons. "nothing" builds nothing,
// "only1" to "only7" one type of weapon.
class Strategist {
 public:
  Strategist(battle::Battle& battle, std::string name, Taste taste = {})
      : battle_(battle),
        player_(battle),
        name_(std::move(name)),
        taste_(std::move(taste)),
        ground_(player_.paths()) {
    if (onlyType() >= campaign::firstBonusWeapon) {
      battle.buyBar->equip(onlyType());
    } else if (battle.rules.bonusButton) {
      battle.buyBar->equip(taste_.bonusWeapon);
    }
    for (float y = 50; y < 400; y += 12) {
      for (float x = 16; x < 306; x += 12) {
        if (battle_.placement->isFree(battle_.field->toField({x, y}))) spots_.push_back({x, y});
      }
    }
  }

  // From the first tap until the battle is decided, or for that long.
  void play(OnClock& run, double ms) {
    player_.start();
    const engine::Ref<engine::Group> gui = battle_.gui;  // ends with the battle, which the player may leave
    for (const double end = run.engine().now() + ms;
         gui && !battle_.isDecided() && run.engine().now() < end;) {
      if (name_ != "nothing") act();
      // A single wave waits for the button; all others come soon enough.
      if (battle_.waves.count() == 1) player_.callNextWave();
      run.wait(timeToThink);
    }
  }
  int spent() const { return std::accumulate(spent_.begin(), spent_.end(), 0); }
  int built() const { return built_; }
  // The type that most rings went into.
  int mainWeapon() const { return static_cast<int>(std::ranges::max_element(spent_) - spent_.begin()); }
  // Units of road that lay before the foremost creep, on average: how far from the reactor the defence held.
  double distance() const { return distance_ / std::max(1, timesNear_); }
  // How many creeps have been destroyed, with the parts of those that were still on their way.
  double progress() const {
    const int lost = battle_.level.reactorHealth - battle_.reactorHealth;
    return campaign::countEnemies(battle_.level.waves) - battle_.enemies->enemyCount - lost + hurt_;
  }

 private:
  static constexpr double timeToThink = 1200;  // ms, with the finger's way
  static constexpr int types = Taste::types;

  struct Choice {
    double worth = 0;  // for each ring
    int price = 0, type = 0;
    int weapon = -1;  // to upgrade; none: a new one
    battle::Point spot;
  };

  Crowd expected() const {
    const auto& waves = battle_.level.waves;
    const size_t nextWave = std::min<size_t>(battle_.waves.started(), waves.size() - 1);
    Crowd crowd;
    // Those that are on their way or come soon count most.
    double all = 0;
    for (size_t i = nextWave - std::min<size_t>(nextWave, 3); i < waves.size(); ++i) {
      const double distance = std::abs(static_cast<double>(i) - static_cast<double>(nextWave));
      const double weight = std::pow(0.6, distance) / static_cast<double>(waves[i].enemies.size());
      for (const auto& enemy : waves[i].enemies) {
        all += weight;
        crowd.part(&battle_.level.path(enemy.spawnpoint) - battle_.level.paths.data(), enemy.resistance)
            .share += weight;
      }
    }
    for (Crowd::Part& part : crowd.parts) part.share /= all;

    const auto& next = waves[nextWave].enemies;
    double gaps = 0;
    crowd.hitpoints = crowd.speed = 0;
    for (const auto& enemy : next) {
      crowd.hitpoints += enemy.hitpoints / static_cast<double>(next.size());
      crowd.speed += enemy.speed / static_cast<double>(next.size());
      if (&enemy != &next.front()) gaps += enemy.spawntime;
    }
    const double passing = 80 * crowd.speed / 2;  // ms in a weapon's reach
    crowd.together = static_cast<double>(next.size()) * passing / (passing + gaps);
    return crowd;
  }

  // With all upgrades up to that level.
  static int price(const campaign::WeaponInfo& info, int level) {
    int price = info.costs;
    for (int upgrade = 2; upgrade <= level; ++upgrade) price += info.level(upgrade).upgradeCosts;
    return price;
  }

  int onlyType() const { return name_.starts_with("only") ? name_.at(4) - '0' : 0; }
  bool mayBuild(int type) const {
    if (onlyType()) return type == onlyType();
    if (name_ == "without" + std::to_string(type)) return false;
    if (type >= campaign::firstBonusWeapon && type != battle_.buyBar->equipped()) return false;
    return std::min(type, campaign::buyBarSlots) <= battle_.level.weaponsallowed;
  }

  double strength(int type, int level) const {
    return strengthOf(battle_.data.weaponInfo.weapon(type), type, level, crowd_);
  }

  bool isNeeded(battle::Point spot, float reach, const battle::Report& report) const {
    return std::any_of(report.enemies.begin(), report.enemies.end(), [&](const auto& enemy) {
      return battle::isWithin(spot, {enemy.x, enemy.y}, reach + 30);
    });
  }

  void consider(Choice& best, const Choice& other) const {
    if (other.price > 0 && other.worth > best.worth) best = other;
  }

  Choice bestUpgrade(const battle::Report& report, int money) {
    Choice best;
    for (const auto& weapon : report.weapons) {
      if (weapon.state != battle::WeaponState::ready || weapon.level >= campaign::weaponLevels) continue;
      const auto& info = battle_.data.weaponInfo.weapon(weapon.type);
      const int price = info.level(weapon.level + 1).upgradeCosts;
      const battle::Point spot{weapon.x, weapon.y};
      if (price > money ||
          isNeeded(spot, static_cast<float>(info.level(weapon.level).visibilityRange), report))
        continue;
      think(report, weapon.index);
      const auto worth = [&](int level) {
        return ground_.gain(spot, weapon.type, info.level(level), strength(weapon.type, level), crowd_);
      };
      const double now = worth(weapon.level);
      double gain = 0;  // for each ring
      const int last = std::min(weapon.level + taste_.foresight, campaign::weaponLevels);
      for (int level = weapon.level + 1, sum = 0; level <= last; ++level) {
        sum += info.level(level).upgradeCosts;
        gain = std::max(gain, (worth(level) - now) / sum);
      }
      gain *= taste_.upgrades * taste_.weapons[weapon.type] * taste_.of(spot);
      consider(best, {gain, price, weapon.type, weapon.index, spot});
    }
    return best;
  }

  Choice bestBuilding(const battle::Report& report, int money) {
    Choice best;
    think(report, -1);
    for (int type = 1; type < types; ++type) {
      const auto& info = battle_.data.weaponInfo.weapon(type);
      if (!mayBuild(type) || info.costs > money) continue;
      for (int level : {1, 1 + taste_.foresight}) {
        const double strength = this->strength(type, level),
                     liking = taste_.weapons[type] / price(info, level);
        for (const battle::Point& spot : spots_) {
          const double worth =
              ground_.gain(spot, type, info.level(level), strength, crowd_) * liking * taste_.of(spot);
          if (worth > best.worth && battle_.placement->isFree(battle_.field->toField(spot)))
            best = {worth, info.costs, type, -1, spot};
        }
      }
    }
    return best;
  }

  // The defence as it stands, perhaps without one weapon.
  void think(const battle::Report& report, int without) {
    ground_.forget();
    for (const auto& weapon : report.weapons) {
      if (weapon.index == without) continue;
      const auto& stats = battle_.data.weaponInfo.weapon(weapon.type).level(weapon.level);
      ground_.add({weapon.x, weapon.y}, weapon.type, stats, strength(weapon.type, weapon.level));
    }
  }

  // Bombs and black holes need some seconds to arrive.
  void makeLastStand() {
    using Special = battle::SpecialWeapons;
    constexpr double flight = 3500;
    for (const auto& enemy : battle_.enemies->all()) {
      if (!enemy->isTarget() || enemy->remainingPath() > taste_.lastStand) continue;
      for (auto kind : {Special::blackHole, Special::bomb}) {
        const bool isOffered = battle_.rules.specialWeapons[kind];
        if (!isOffered || (kind == Special::blackHole && enemy->isBoss())) continue;
        battle_.specialWeapons->press(kind);
        if (battle_.specialWeapons->state(kind) != Special::State::armed) continue;
        battle_.specialWeapons->launch(battle_.field->toScreen(enemy->placeIn(flight)));
        return;
      }
    }
  }

  void act() {
    const battle::Report report = player_.report();
    hurt_ = 0;
    double nearest = -1;
    for (const auto& enemy : battle_.enemies->all()) {
      if (!enemy->isTarget()) continue;
      hurt_ += 1 - enemy->hitpoints / enemy->maxhitpoints;
      const double way = enemy->remainingPath();
      nearest = nearest < 0 ? way : std::min(nearest, way);
    }
    if (nearest >= 0) distance_ += nearest, ++timesNear_;
    makeLastStand();
    if (report.money == moneyThen_ && report.enemies.size() == enemiesThen_) return;
    moneyThen_ = report.money, enemiesThen_ = report.enemies.size();
    crowd_ = expected();
    // With a weapon standing it can wait for something better than the money is good for now.
    const int money =
        report.weapons.empty() ? report.money : static_cast<int>(report.money * taste_.saving) + 5;
    Choice best = bestUpgrade(report, money);
    consider(best, bestBuilding(report, money));
    if (best.worth <= 0 || best.price > report.money) return;
    const bool isNew = best.weapon < 0;
    if (!(isNew ? player_.place(best.type, best.spot) : player_.upgrade(best.weapon))) return;
    built_ += isNew;
    spent_[best.type] += best.price;
  }

  battle::Battle& battle_;
  battle::Player player_;
  std::string name_;
  Taste taste_;
  Ground ground_;
  Crowd crowd_;
  std::vector<battle::Point> spots_;  // where something can be built
  int moneyThen_ = -1;
  size_t enemiesThen_ = 0;
  std::array<int, types> spent_ = {};  // rings, by weapon type
  int built_ = 0;
  double hurt_ = 0;  // of the creeps on the field, as parts of them
  double distance_ = 0;
  int timesNear_ = 0;
};
