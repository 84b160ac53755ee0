// Makes up the waves of endless levels.
#pragma once

#include "campaign/wave.h"

namespace campaign {

enum class SpeedMode { all, slow, fast };

struct GeneratorRules {
  int startmoney = 30;  // what the player starts with: enemies get tougher with the money paid out so far
  int waveCount = 999;
  bool bosses = true;
  SpeedMode speedMode = SpeedMode::all;
  bool allTypes = true;  // with the kinds 1 to 3, which resist a weapon
};

Waves createnewrandomwave(const GeneratorRules& rules, const Random& random);

}  // namespace campaign
