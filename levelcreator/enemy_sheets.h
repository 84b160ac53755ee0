// What is known of the enemies that a level can have: eleven sheets of 15 kinds, and the bosses.
#pragma once

#include <array>
#include <set>
#include <string>

#include "engine/geometry.h"

namespace levelcreator {

inline constexpr int enemySheets = 11, enemyKinds = 15, immuneKinds = 3;

struct EnemySheet {
  using Kinds = std::set<int>;

  std::string world;      // whose enemies they are
  int offered;            // the first so many kinds can be chosen
  bool beginsWithImmune;  // kinds 1 to 3 resist the weapon of that number
  Kinds spinning;         // instead of facing their way
  Kinds animated;         // in the level creator
  Kinds stepping;         // in battle, where all are animated: forth and back, and slowly

  std::string file() const { return "images/enemysheets/enemies_" + world + "_level1.png"; }
};
// From 1; what is no sheet gets the nearest one.
const EnemySheet& enemySheet(int number);

struct Boss {
  int number;           // its kind in battle
  int colorID;          // its own, which the player cannot change
  engine::Color color;  // as the level creator shows it; several share a `colorID`
};
inline constexpr std::array<Boss, 10> bosses = {{{17, 23, engine::rgb(238, 78, 251)},
                                                 {18, 23, engine::rgb(254, 137, 254)},
                                                 {19, 23, engine::rgb(184, 50, 219)},
                                                 {20, 50, engine::rgb(80, 232, 33)},
                                                 {21, 46, engine::rgb(138, 19, 221)},
                                                 {22, 1, engine::rgb(255, 159, 15)},
                                                 {23, 12, engine::rgb(44, 170, 241)},
                                                 {24, 19, engine::rgb(255, 147, 10)},
                                                 {25, 14, engine::rgb(241, 255, 88)},
                                                 {32, 21, engine::rgb(252, 69, 140)}}};
// Nothing when there is no such boss.
const Boss* findBoss(int number);

}  // namespace levelcreator
