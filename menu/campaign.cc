/*
 * Works out how many pages a system has, whether kepler may be entered, and which badge frame fits
 * the wins of a level.
 */
#include "menu/campaign.h"

#include <algorithm>

namespace menu {

using progress::kepler;
using progress::sol;

constexpr int coloniesForKepler = 27;

int pagesOf(int system) { return progress::worldsIn(system) + 1; }

bool isKeplerOpen(progress::Record& record, const progress::WonTable& won) {
  if (record.position.system == kepler) return true;
  int mastered = 0;
  for (int world = 1; world <= pagesOf(sol); ++world) {
    const auto& colonies = record.world({1, sol, world})->mastered;
    mastered += static_cast<int>(std::count(colonies.begin(), colonies.end(), true));
  }
  const auto last = won.at({1, sol, progress::maxworldsinsystem1, progress::levelsInWorld});
  // Both are needed: 27 mastered colonies and a win, at whichever difficulty, on the last level of
  // sol's last world.
  return mastered >= coloniesForKepler && (last[0] || last[1] || last[2]);
}

int badgeFrame(const progress::WonTable::Wins& wins) {
  // Frames 4 and 5 are swapped against the count: easy with normal gives index 3 and frame 5, hard
  // alone index 4 and frame 4.
  constexpr int frames[] = {1, 2, 3, 5, 4, 6, 7, 8};  // by easy + 2 normal + 4 hard
  return frames[wins[0] + 2 * wins[1] + 4 * wins[2]];
}

}  // namespace menu
