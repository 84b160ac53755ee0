// Small things that earlier editions brought along: level data, enemies, and two ways to begin anew.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "campaign/leveldata.h"
#include "shell/game.h"

namespace dormant {

engine::Color colorFrom(const engine::Json& parts);  // [red, green, blue], 0 to 255

// Waves of a whole Kepler world, by level. Only the first level was ever filled in.
std::vector<campaign::Waves> olderKeplerWaves(const engine::Files& files);

struct OlderWeapon {
  int costs = 0;
  std::array<campaign::WeaponLevel, campaign::weaponLevels> levels;
  std::array<int, campaign::weaponLevels> laseractivetime{}, canshootagainafter{};  // the laser's
};
// Plasma cannon and laser.
std::vector<OlderWeapon> olderWeapons(const engine::Files& files);

struct OlderLevel {
  campaign::LevelSetup setup;
  engine::Color innerPath, borderPath;
  campaign::Waves waves;  // of the first level only
};
// By world and level.
std::vector<std::vector<OlderLevel>> olderLevels(const engine::Files& files);

struct OlderEnemy {
  std::string name, description;
  engine::Color dangerColor;
  int resistanceCount = 0;
};
// Of the first world, by kind.
std::vector<OlderEnemy> olderEnemies(const engine::Files& files);

// Leaves the battle for the card of the level that is to be played, and saves nothing.
void retryMission(shell::Game& game);

// What the splash did before there were modes, themes and own levels: their values stay. Kepler had one
// world, and the last random level is forgotten.
void resetGlobals(shell::Game& game);
// The colours of an edition without themes.
void resetColours(shell::Game& game);

}  // namespace dormant
