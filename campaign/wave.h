// A wave of enemies. Campaign, random levels, the generator, downloaded levels and own levels all play these.
#pragma once

#include <functional>
#include <vector>

namespace campaign {

struct WaveEnemy {
  int enemynumber = 1;   // kind: 1 to 15 ordinary, from 16 on bosses
  int speed = 80;        // ms for 2 units of path: more is slower
  int spawntime = 1000;  // ms after the previous enemy, for the first one after the start of the wave
  int hitpoints = 1;
  int deathmoney = 0;  // rings for the kill
  int scorePoints = 10;
  int colorID = 8;           // of the enemy palette, from 1
  int rotationON = 0;        // 1: it faces its way, 0: it spins
  int HP = 2, BarSpeed = 7;  // bars of the detail window, 0 to 25
  int resistance = 0;        // WeaponType that does it no harm: cannon, laser, rockets or lightning; 0: none
  int spawnpoint = 1;        // path 1 to 4; a map without that path uses its first one

  bool isBoss() const { return enemynumber >= 16; }
  bool operator==(const WaveEnemy&) const = default;
};

// What can be played.
inline constexpr int maxEnemiesInWave = 1000;   // more would bring a phone to a standstill
inline constexpr int longestTime = 3'600'000;   // ms
inline constexpr int mostPoints = 100'000'000;  // hit points, rings: sums over a battle still fit

// The colour of a creep tells which weapon does it no harm: 1, 2 or 3.
inline constexpr int immuneColors[] = {0, 4, 3, 6};

struct Wave {
  std::vector<WaveEnemy> enemies;  // in the order in which they enter
  int waveSpawnTime = 15000;       // ms until the next wave; the first wave's is also the wait before it
  bool operator==(const Wave&) const = default;
};

using Waves = std::vector<Wave>;  // of one level

int countEnemies(const Waves& waves);

// Draws a whole number between two bounds, both included.
using Random = std::function<int(int lowest, int highest)>;

}  // namespace campaign
