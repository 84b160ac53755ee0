// A player who knows a few plain strategies, for the tools and tests that need battles to be won or lost.
#pragma once

#include <algorithm>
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

// Builds and upgrades as money comes in, a decision a second.
class Strategist {
 public:
  Strategist(battle::Battle& battle, std::string name)
      : battle_(battle), player_(battle), ground_(player_.paths()), name_(std::move(name)) {}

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
  void decide() {
    if (name_ == "nothing") return;
    for (int i = 0; i < 4 && act(); ++i) {
    }
  }

  int nextType() const {
    if (name_.rfind("only", 0) == 0) return name_[4] - '0';
    // What a player learns soon: cheap cannons first, then a mixture, more of what hits crowds.
    static constexpr int plan[] = {1, 1, 2, 3, 1, 4, 5, 2, 3, 5, 1, 3, 2, 5};
    const int offered = std::min(battle_.level.weaponsallowed, 5);
    for (size_t i = 0;; ++i) {
      int type = plan[(built_ + i) % std::size(plan)];
      if (type <= offered) return type;
    }
  }

  // The best upgrade for its price: strong weapons with much road in reach.
  int upgradeOf(const battle::Report& report) const {
    int best = -1;
    float bestWorth = 0;
    for (const auto& weapon : report.weapons) {
      if (weapon.state != battle::WeaponState::ready || weapon.level >= 8) continue;
      const auto& each = *battle_.weapons->all()[weapon.index];
      const int price = battle::upgradePrice(each);
      if (price <= 0) continue;
      float worth = ground_.worth({weapon.x, weapon.y}, static_cast<float>(each.stats().visibilityRange)) / price;
      if (worth > bestWorth) best = weapon.index, bestWorth = worth;
    }
    return best;
  }

  bool act() {
    const battle::Report report = player_.report();
    const int standing = static_cast<int>(report.weapons.size());
    int levels = 0;
    for (const auto& weapon : report.weapons) levels += weapon.level;
    // Some weapons first, then each is upgraded a little before the next is built.
    const bool wantsUpgrade = standing >= 3 && levels < standing * std::min(8, 1 + standing / 2);
    if (wantsUpgrade || isFull_) {
      const int index = upgradeOf(report);
      if (index >= 0) {
        const int price = battle::upgradePrice(*battle_.weapons->all()[index]);
        if (report.money < price || !player_.upgrade(index)) return false;
        spent_ += price;
        return true;
      }
      if (isFull_) return false;
    }
    return build(nextType(), report.money);
  }

  bool build(int type, int money) {
    const auto& info = battle_.data.weaponInfo.weapon(type);
    if (money < info.costs) return false;
    const float range = static_cast<float>(info.level(1).visibilityRange);
    for (const battle::Point& spot : ground_.spots(range)) {
      if (ground_.worth(spot, range) < 3) break;
      if (!player_.place(type, spot)) continue;
      ground_.cover(spot, range);
      spent_ += info.costs;
      ++built_;
      return true;
    }
    isFull_ = true;
    return false;
  }

  battle::Battle& battle_;
  battle::Player player_;
  Ground ground_;
  std::string name_;
  int spent_ = 0, built_ = 0;
  bool isFull_ = false;
};
