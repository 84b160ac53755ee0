// What one kind of battle does differently from another. The defaults are a campaign battle in Sol.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "campaign/wave.h"
#include "campaign/weapons.h"
#include "shell/game.h"

namespace battle {

// The records below are for older forms of the battle; their defaults are today's values.

struct ColorPair {
  engine::Color inner, outer;
};

struct EnemyRules {
  int lastResistance = campaign::weaponTypes;  // later types harm everybody
  int lastBossLight = 25;                      // later bosses share one
  float spin = 300, quickSpin = 0;             // degrees a frame: spin / speed + quickSpin * speed
  bool hidesBeside = true;                     // nobody is a target beside the screen
  bool bodiesStay = false;                     // where they died, on a stain that does not fade
};

struct WeaponRules {
  int lastColored = campaign::weaponTypes;  // later types leave clouds, names, marks and slots as they are
  int lastColoredDust = campaign::weaponTypes;
  bool isTinted = true, hasOwnPlatform = false;  // hasOwnPlatform: each type but the first
  float scale = 0.8f;
  std::optional<float> rocketReach;      // else by level
  std::vector<engine::Color> slowRings;  // their colours on the first levels; later ones have today's
  bool slowRingsGrow = true;             // in what they do to enemies
  std::vector<ColorPair> gatlingHits;    // what a hit begins and ends with on the first levels; then as today
  bool turnsWhenOrdered = false;         // an order to attack does not turn it at once
  bool isPlainlyHeard = false;  // a click when touched, a voice after an upgrade, nothing after a sale
  std::vector<int> toolFrames = {1, 2, 3, 4};  // over an upgrade
  double toolTime = 400;
};

struct BombRules {
  double cooldown = 120000, growthDelay = 360, growthTime = 1100;  // ms
  int checks = 14;                                                 // every 100 ms
  bool hitsNewcomers = false;                                      // enemies that still fade in
  // Panel and target act on the press, and there are no voices, no light and no vibration. Ten frames: to
  // cancel, a turning one to choose it, off.
  std::string plainStatus;
  bool isPlain() const { return !plainStatus.empty(); }
};

struct BonusRules {
  // Empty: the fifth weapon stands in its slot at first. Else this does, and a tap on it opens the selector.
  std::string emptySlot;
  bool appearsLate = true, isLeft = false;   // the button
  int price = 1;                             // nanites
  std::array<int, 2> needed = {1, 2};        // for one tap and for two
  bool speaks = true;                        // the refusal
  std::optional<std::string> language = {};  // of the refusals, else the game's
};

struct RingWaveRules {
  bool startsAtItsPortal = true, isHeard = true, fades = true;
};

struct EndRules {
  bool blowsUp = true;     // the reactor, else it stays
  bool explodes = true;    // a burst over it
  float ringAlpha = 0.4f;  // of the ring that grows from it
  bool roadsStay = false, hudStays = false, vibrates = true;
  bool menuMusic = false;     // after the result; a loss silences the battle's at once
  bool victimsBurst = false;  // in the ring of the lost reactor, and leave no stain
  std::string won = "VO_savedColony", wonTutorial = "VO_goodjob";
  std::string lost = "VO_lostColony", lostTutorial = "reactorwasdestroyed";  // empty: silence
};

struct Rules {
  // Waves.
  bool easierByDifficulty = true;   // enemies are slower and weaker below "hard"
  std::optional<int> scorePerKill;  // else what the wave says

  // Weapons.
  std::array<int, campaign::weaponTypes> firstLevels = {1, 1, 1, 1, 1, 1, 1};  // at which each type is built
  bool weakLasers = false;  // below level 7 a laser does 0.8 of its damage

  // Special weapons: bomb, black hole, drone.
  std::array<bool, 3> specialWeapons = {true, false, false};
  int bombStrength = 50;           // hit points taken at each of its checks
  bool blackHoleComplains = true;  // when nanites are short, as the others do

  // Controls.
  bool tacticBox = false, helpButton = true;
  bool bonusButton = false;  // changes the weapon in the fifth slot
  enum class Finger { none, dragAWeapon, bonusButton, tacticBox } finger = Finger::none;
  float stopLine = 80;  // above the bottom edge; nothing is built below it
  bool showsStopLine = true;

  EnemyRules enemy;
  WeaponRules weapon;
  BombRules bomb;
  BonusRules bonus;
  RingWaveRules ringWave;
  EndRules end;
  std::optional<ColorPair> roads;  // else the theme's
  std::string reactorLight;        // particle design; empty: by world
  std::string reactorNumbers;      // sheet with the reactor's health from 20 down to 0; empty: a text
};

// Today's battles. `level` is the one that is played, `position` the record's current place in the campaign:
// the bomb's strength and, for the campaign, the special weapons follow that.
Rules rulesFor(shell::Mode mode, const shell::LevelIdentity& level, const shell::LevelIdentity& position,
               int weaponsallowed);

// Below "hard" enemies are slower and have fewer hit points.
void applyDifficulty(campaign::WaveEnemy& enemy, int difficulty);

}  // namespace battle
