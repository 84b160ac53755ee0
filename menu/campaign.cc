#include "menu/campaign.h"

#include <algorithm>

#include "shell/game.h"

namespace menu {

constexpr int sol = 1, kepler = 2, coloniesForKepler = 27;

int pagesOf(int system) {
  return (system == kepler ? shell::maxworldsinsystem2 : shell::maxworldsinsystem1) + 1;
}

bool isKeplerOpen(progress::Record& record, const progress::WonTable& won) {
  if (record.actualSystem == kepler) return true;
  int mastered = 0;
  for (int world = 1; world <= pagesOf(sol); ++world) {
    const auto& colonies = record.world(1, sol, world)->mastered;
    mastered += static_cast<int>(std::count(colonies.begin(), colonies.end(), true));
  }
  auto last = won.at(1, sol, shell::maxworldsinsystem1, colonies);
  return mastered >= coloniesForKepler && (last[0] || last[1] || last[2]);
}

int badgeFrame(const progress::WonTable::Wins& wins) {
  constexpr int frames[] = {1, 2, 3, 5, 4, 6, 7, 8};  // by easy + 2 normal + 4 hard
  return frames[wins[0] + 2 * wins[1] + 4 * wins[2]];
}

}  // namespace menu
