// The level that the player is building, wherever in the level creator they are, and the files that keep it.
#pragma once

#include <array>
#include <string>

#include "campaign/weapons.h"
#include "levelcreator/player_level.h"
#include "shell/game.h"

namespace levelcreator {

inline constexpr int slots = 6;
inline constexpr const char* autosaveFile = "mytestleveldata.json";

class Draft {
 public:
  explicit Draft(engine::Files& files) : files_(files) {}

  // Without waves there is no level yet, only the settings for it.
  PlayerLevel level;
  bool hasLevel() const { return !level.waves.empty(); }

  // The wave that the wave editor shows, from 1.
  int actualwaveindex = 1;
  PlayerLevelWave& shownWave() { return level.waves.at(actualwaveindex - 1); }

  // How it is played: whole, or only that wave, with weapons that begin at these levels.
  bool testingonlyonelevelnow = false;
  std::array<int, campaign::weaponTypes> weapon_strength = untrained;
  static constexpr std::array<int, campaign::weaponTypes> untrained = {1, 1, 1, 1, 1, 1, 1};

  // The last step sends the player home to save the level: the slots are open there, until the path chooser,
  // the wave editor or the last step is shown.
  bool calledfromstep5 = false;

  // Begins a level without waves. The old one stays in the autosave until the new one is saved.
  void startNew();

  // The autosave. What cannot be written stays in memory, and the next call tries again.
  bool save();
  bool isSaved() const { return !hasLevel() || level == saved_; }
  // Back at home: the level in memory is saved, or taken from the autosave when there is none.
  void open();

  // The slots, 1 to 6.
  bool isFilled(int slot) const;
  bool saveTo(int slot);
  // Makes the slot's level the one in memory. False, and nothing happens, when there is none in it.
  bool loadFrom(int slot);
  // The same for a level from elsewhere, which is kept as it came.
  void take(PlayerLevel level);
  // Whether the level in memory can be had again: from a slot, or from where it came.
  bool isKept() const;

 private:
  bool write();

  engine::Files& files_;
  PlayerLevel saved_;  // as the autosave holds it
  PlayerLevel taken_;  // from a slot or from elsewhere
};

// There is one from each splash to the next.
Draft& draftOf(shell::Game& game);

}  // namespace levelcreator
