// A level that leaves the device by mail.
#pragma once

#include "shell/game.h"

namespace levelcreator {

// Both open the player's mail program with the level in memory attached. False when it could not be written.
bool mailToFriend(shell::Game& game);
bool mailToMakers(shell::Game& game);

}  // namespace levelcreator
