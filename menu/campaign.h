// Rules of the campaign map, without pictures.
#pragma once

#include "progress/progress.h"
#include "progress/won.h"

namespace menu {

// Worlds of a star system with the last page, which holds no colonies.
int pagesOf(int system);

// Kepler opens once 27 Sol colonies, the tutorial's included, are mastered and the last colony of Sol's last
// world has been won, or when the player is there already.
bool isKeplerOpen(progress::Record& record, const progress::WonTable& won);

// Frame 1 to 8 of the badge that shows at which difficulties a colony was won.
int badgeFrame(const progress::WonTable::Wins& wins);

}  // namespace menu
