// The player's settings as they are kept in "savesettingsinfo.json".
#pragma once

namespace shell {

class Game;

// Brings the file up to date: with "save settings" on it takes every running value, else only that switch.
void saveSettings(Game& game);
// Gives the running values what the file holds, if the player wanted them kept: once after each splash, since
// later changes count.
void restoreSettings(Game& game);

}  // namespace shell
