// A player who knows a few plain strategies, for the tools and tests that need battles to be won or lost.
#pragma once

#include <algorithm>
#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "battle/player.h"
#include "game_run.h"

// Where weapons pay: spots beside the paths, judged by how much road lies in reach and how well it is covered.
class Ground {
 public:
  explicit Ground(const std::vector<battle::Path>& paths) {
    for (const battle::Path& path : paths) {
      for (size_t i = 1; i < path.size(); ++i) {
        const float length = battle::getDistance(path[i - 1], path[i]);
        for (float way = 0; way < length; way += step) {
          const float share = way / length;
          road_.push_back({{path[i - 1].x + (path[i].x - path[i - 1].x) * share,
                            path[i - 1].y + (path[i].y - path[i - 1].y) * share}});
        }
      }
    }
  }

  float worth(battle::Point spot, float range) const {
    float worth = 0;
    for (const Piece& piece : road_) {
      if (battle::getDistance(spot, piece.place) <= range) worth += 1 / (1 + 0.25f * piece.covered);
    }
    return worth;
  }

  void cover(battle::Point spot, float range) {
    for (Piece& piece : road_) {
      if (battle::getDistance(spot, piece.place) <= range) ++piece.covered;
    }
  }

  // Best first.
  std::vector<battle::Point> spots(float range) const {
    std::vector<std::pair<float, battle::Point>> judged;
    for (float y = 50; y < 400; y += 9) {
      for (float x = 16; x < 306; x += 9) judged.push_back({worth({x, y}, range), {x, y}});
    }
    std::sort(judged.begin(), judged.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
    std::vector<battle::Point> spots;
    for (const auto& [worth, place] : judged) spots.push_back(place);
    return spots;
  }

 private:
  static constexpr float step = 5;
  struct Piece {
    battle::Point place;
    int covered = 0;
  };
  std::vector<Piece> road_;
};

// What a weapon does to the road in its reach, as a player feels it after some battles.
inline float strengthOf(const campaign::WeaponInfo& info, int type, int level) {
  const campaign::WeaponLevel& stats = info.level(level);
  const float perSecond = 1000.f * stats.damage / std::max(1, stats.shootFrequency);
  switch (type) {
    case 2: return perSecond * 1.6f;   // the beam goes through
    case 3: return perSecond * 2.2f;   // the blast hits the neighbours
    case 4: return 3.f + 2.f * level;  // harmless, but everything else hits longer
    case 5: return perSecond * 2;      // two barrels
    case 7: return perSecond * 2.5f;   // the whole ring
    default: return perSecond;
  }
}

// Buys what gives most for its price, a new weapon or an upgrade, a decision a second; saves up for it when it is
// worth waiting. "nothing" buys nothing, "only1" to "only7" one type of weapon.
class Strategist {
 public:
  Strategist(battle::Battle& battle, std::string name)
      : battle_(battle), player_(battle), ground_(player_.paths()), name_(std::move(name)) {
    for (const campaign::Wave& wave : battle.level.waves) {
      for (const auto& enemy : wave.enemies) {
        ++enemies_;
        if (enemy.resistance >= 1 && enemy.resistance < types) ++immune_[enemy.resistance];
      }
    }
  }

  // From the first tap until the battle is decided, or for that long.
  void play(GameRun& run, double ms) {
    player_.start();
    for (const double end = run.engine().now() + ms; !battle_.isDecided() && run.engine().now() < end;) {
      decide();
      // The last wave of a short level waits for the button.
      if (battle_.enemies->all().empty()) player_.callNextWave();
      run.wait(1000);
    }
  }
  int spent() const { return spent_; }
  int built() const { return built_; }

 private:
  static constexpr int types = 8;  // from 1
  struct Choice {
    float worth = 0;  // for each ring
    int price = 0, type = 0;
    int weapon = -1;  // to upgrade; none: a new one
    battle::Point spot;
  };

  void decide() {
    if (name_ == "nothing") return;
    for (int i = 0; i < 4 && act(); ++i) {
    }
  }

  bool mayBuild(int type) const {
    if (name_.rfind("only", 0) == 0) return type == name_[4] - '0';
    return type <= std::min(battle_.level.weaponsallowed, 5);
  }

  float worth(int type, int level, battle::Point spot) const {
    const auto& info = battle_.data.weaponInfo.weapon(type);
    // Creeps that it cannot harm make a type worth less.
    const float use = enemies_ ? 1 - 0.9f * immune_[type] / enemies_ : 1;
    return use * strengthOf(info, type, level) *
           ground_.worth(spot, static_cast<float>(info.level(level).visibilityRange));
  }

  Choice bestUpgrade(const battle::Report& report, int money) const {
    Choice best;
    for (const auto& weapon : report.weapons) {
      if (weapon.state != battle::WeaponState::ready || weapon.level >= campaign::weaponLevels) continue;
      const int price = battle::upgradePrice(*battle_.weapons->all()[weapon.index]);
      const battle::Point spot{weapon.x, weapon.y};
      const float gain = worth(weapon.type, weapon.level + 1, spot) - worth(weapon.type, weapon.level, spot);
      if (price > 0 && price <= money && gain / price > best.worth) best = {gain / price, price, weapon.type, weapon.index, spot};
    }
    return best;
  }

  Choice bestBuilding(int money) {
    Choice best;
    for (int type = 1; type < types; ++type) {
      // One slow ring serves many weapons, a second one few.
      const bool isEnough = type == 4 && name_ != "only4" && (built_ < 3 || rings_ >= 2);
      if (!mayBuild(type) || isEnough) continue;
      const auto& info = battle_.data.weaponInfo.weapon(type);
      if (info.costs > money) continue;
      const auto spot = freeSpot(static_cast<float>(info.level(1).visibilityRange));
      if (!spot) continue;
      const float forARing = worth(type, 1, *spot) / info.costs;
      if (forARing > best.worth) best = {forARing, info.costs, type, -1, *spot};
    }
    return best;
  }

  std::optional<battle::Point> freeSpot(float range) {
    if (spotsFor_ != built_) spots_.clear();
    spotsFor_ = built_;
    auto& spots = spots_[static_cast<int>(range)];
    if (spots.empty()) spots = ground_.spots(range);
    for (const battle::Point& spot : spots) {
      if (ground_.worth(spot, range) < 3) break;
      if (player_.isFree(battle_.field->toField(spot))) return spot;
    }
    return {};
  }

  bool act() {
    const battle::Report report = player_.report();
    // With a few weapons standing it can wait for something better than the money is good for now.
    const int money = report.weapons.size() < 3 ? report.money : report.money * 3 / 2 + 10;
    Choice best = bestUpgrade(report, money);
    if (const Choice building = bestBuilding(money); building.worth > best.worth) best = building;
    if (best.worth <= 0 || best.price > report.money) return false;
    if (best.weapon >= 0) {
      if (!player_.upgrade(best.weapon)) return false;
    } else {
      if (!player_.place(best.type, best.spot)) return false;
      const auto& stats = battle_.data.weaponInfo.weapon(best.type).level(1);
      ground_.cover(best.spot, static_cast<float>(stats.visibilityRange));
      ++built_;
      rings_ += best.type == 4;
    }
    spent_ += best.price;
    return true;
  }

  battle::Battle& battle_;
  battle::Player player_;
  Ground ground_;
  std::string name_;
  int enemies_ = 0;
  std::array<int, types> immune_{};
  std::map<int, std::vector<battle::Point>> spots_;  // by range, until something is built
  int spotsFor_ = 0;
  int spent_ = 0, built_ = 0, rings_ = 0;
};
