// The player's campaign record: the nanite balance, the current position and what was reached in each world.
#pragma once

#include <algorithm>
#include <limits>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

#include "progress/universe.h"

namespace progress {

// Rings, points and nanites stop at 0 and at their highest value.
inline int balanceAfter(int balance, int change) {
  return int(std::clamp(0LL + balance + change, 0LL, 0LL + std::numeric_limits<int>::max()));
}

struct World {
  bool unlocked = true;
  std::vector<bool> levels = std::vector<bool>(levelsInWorld, true);  // can grow by one
  std::vector<bool> mastered = std::vector<bool>(levelsInWorld, false);
  int currentSelectedLevel = 1;
  std::vector<int> levelhighscore = std::vector<int>(levelsInWorld, 0);
};

// The names in the file are kept: "JsonCrashInfoFileprem.json" of an older version must load.
class Record {
 public:
  LevelIdentity position;  // the colony that was played or chosen last
  int actualLevelScore = 0;
  int tipsSeen = 0;  // after wins: the next one is told the next time
  long totalGameHighScore = 0;

  int nanites() const { return nanites_; }
  void setNanites(int balance) { nanites_ = balance < 0 ? 0 : balance; }

  // Store purchases whose nanites are in the balance already. A purchase that the store tells again after a
  // crash must not be credited twice. False: this one has been credited before.
  bool creditPurchase(const std::string& identifier, int nanites);

  // The entry of a world, or null when the record has none.
  World* world(const LevelIdentity& world);
  // The same, limited to the worlds whose scores, won colonies and selected level the campaign keeps.
  World* servedWorld(const LevelIdentity& world);

  // Opens a level and makes it the world's selected one. 10, the level after a world's last, counts as open
  // too: the mission end moves on to the next world then. False when there is no such world.
  bool unlockLevel(const LevelIdentity& colony);

  // Missing or wrongly typed members take their first-start values; unknown ones are kept for saving.
  static Record fromJson(const nlohmann::json& json);
  static Record firstStart();
  nlohmann::json toJson() const;

 private:
  void readValues(const nlohmann::json& values);
  void readUniverse(const nlohmann::json& universe);

  int nanites_ = 100;
  std::vector<std::string> creditedPurchases_;             // the latest ones
  std::vector<std::vector<std::vector<World>>> universe_;  // galaxy, system, world, from 0
  std::string others_ = "{}";                              // what the file held beyond this, as JSON
};

}  // namespace progress
