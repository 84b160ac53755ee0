// A level that a player builds: its settings, and waves of up to 13 enemies each.
//
// The names are those of the files that players keep, mail and put on the web.
#pragma once

#include <array>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <vector>

#include "campaign/wave.h"
#include "levelcreator/enemy_sheets.h"

namespace levelcreator {

inline constexpr int rowsInWave = 13, fewestWaves = 2, mostWaves = 200;
inline constexpr int fewestRings = 20, mostRings = 2000, mostReactorHits = 80;

// One enemy of a wave.
struct EnemyRow {
  int enemies = 1;     // kind 1 to 15 of the level's enemy sheet; a boss keeps the one that stood there
  int bossnumber = 0;  // of `bosses`; 0: no boss
  int hitpoints = 5;
  int speed = 50;        // ms for 2 units of path: more is slower
  int deathmoney = 10;   // rings
  int spawntime = 1000;  // ms after the enemy before
  int colorID = 2;       // as battle::getColor knows it
  int spawnpoint = 1;    // path 1 to 4
  int rotationON = 1;    // 1: it faces its way, 0: it spins
  int resistance = 0;    // weapon type that does it no harm

  bool isBoss() const { return bossnumber != 0; }
  bool operator==(const EnemyRow&) const = default;
};

struct PlayerLevelWave {
  int waveSpawnTime = 16000;    // ms until the next wave
  int enemycount = rowsInWave;  // so many rows are played; the others keep their values
  std::array<EnemyRow, rowsInWave> rows;
  bool operator==(const PlayerLevelWave&) const = default;
};

struct PlayerLevel {
  int ringsatstart = 20;
  int usedenemysheet = 1;  // 1 to 11
  // The number of waves that the player has asked for. `waves` may hold more, which come back when it is
  // raised again, or fewer until `addMissingWaves`.
  int maxwaves = fewestWaves;
  int allowedweapons = 5;  // types from 1 on; 6: also the bonus weapons
  int allowedreactorhits = 5;
  int theusedexistingpathnumber = 1;  // the campaign map whose paths it uses
  std::vector<PlayerLevelWave> waves;
  bool operator==(const PlayerLevel&) const = default;
};

PlayerLevelWave blankWave(int sheet);
// Adds blank waves until there are `maxwaves`.
void addMissingWaves(PlayerLevel& level);
// Sets `rotationON` everywhere.
void updaterotationinfos(PlayerLevel& level);
// Both of these: to be done before a level is kept or played.
void finish(PlayerLevel& level);

// The weapon type that does it no harm, or 0.
int immunityOf(int sheet, const EnemyRow& row);
// Gives bosses and immune enemies the colour and the resistance that belong to them.
void applyKind(int sheet, EnemyRow& row);
// Another sheet changes who resists a weapon. The colours stay, for the case that the old sheet comes back.
void updateResistances(PlayerLevel& level);

// Reads what a player, a friend or a stranger has sent. What is missing comes from a blank wave, and numbers
// that name something get one that exists; others stay as they are, also out of the editor's range. Nothing
// when it is no level at all.
std::optional<PlayerLevel> readLevel(const nlohmann::json& file);
std::optional<PlayerLevel> readLevelText(const std::string& text);
nlohmann::json writeLevel(const PlayerLevel& level);

// What the battle plays: as many waves as the player has asked for, or only wave `only`, with numbers that
// can be played.
campaign::Waves returnWave(const PlayerLevel& level, std::optional<int> only = {});

}  // namespace levelcreator
