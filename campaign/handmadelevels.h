// Designed waves of nine enemies that the generator mixes among its own.
#pragma once

#include "campaign/wave.h"

namespace campaign {

// One of three waves that suit the given wave number (from 1). `waveSpawnTime` is left to the caller.
Wave returnlevel(int waveNumber, const Random& random);

}  // namespace campaign
