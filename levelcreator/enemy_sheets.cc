/*
 * Holds the fixed tables of sheets and the two lookups into them. Both hand out static data, so
 * what they return stays valid for the whole run and is not the caller's to free.
 */
#include "levelcreator/enemy_sheets.h"

#include <algorithm>

namespace levelcreator {

const EnemySheet& enemySheet(int number) {
  static const EnemySheet sheets[enemySheets] = {
      {"G1_S1_W2", 11, false, {1, 3, 5, 6, 10}, {8}, {8}},
      {"G1_S1_W3", 11, false, {1, 3, 5, 6, 10, 11}, {7, 8}, {7, 8}},
      {"G1_S1_W4", 14, false, {1, 3, 5, 6, 10, 11, 12, 13, 14}, {7, 8}, {7, 8}},
      {"G1_S1_W5", 14, false, {1, 3, 5, 6, 8, 10, 11, 12, 13, 14}, {7, 8}, {7, 8}},
      {"G1_S1_W6", 14, false, {1, 3, 5, 6, 10, 11, 12, 13, 14}, {7, 8}, {7, 8}},
      {"G1_S1_W7", 15, false, {1, 3, 6, 11, 12, 13, 14, 15}, {5, 8, 10}, {5, 8}},
      {"G1_S1_W8", 12, true, {1, 2, 3, 4, 6, 7, 8, 10, 11, 12}, {1, 2, 3, 5, 10, 12}, {5}},
      {"G1_S1_W9", 12, true, {1, 2, 3, 6, 7, 8, 10, 11, 12}, {1, 2, 3, 4, 5}, {4, 5}},
      {"G1_S1_W10", 15, true, {1, 2, 3, 5, 7, 9, 10, 11, 13, 14, 15}, {1, 2, 3, 4, 5, 12}, {4, 12}},
      {"G1_S2_W1", 15, true, {1, 2, 3, 5, 6, 7, 11, 12, 13, 14}, {1, 2, 3, 8, 15}, {8, 15}},
      {"G1_S2_W2", 15, true, {1, 2, 3, 5, 6, 7, 11, 12, 13, 14}, {1, 2, 3, 5, 6, 8, 14, 15}, {5, 8, 15}},
  };
  // Numbers count from 1 and rows from 0: 3 gives the third row, 0 the first and 99 the eleventh,
  // so the index is always in range.
  return sheets[std::clamp(number, 1, enemySheets) - 1];
}

// The numbers jump from 25 to 32 and cannot serve as an index, hence the search.
const Boss* findBoss(int number) {
  const auto isIt = [=](const Boss& boss) { return boss.number == number; };
  const auto found = std::find_if(bosses.begin(), bosses.end(), isIt);
  return found == bosses.end() ? nullptr : &*found;
}

}  // namespace levelcreator
