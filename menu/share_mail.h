#pragma once

#include "shell/game.h"

namespace menu {

// Recommends the game to a friend and tells of the last won level, with its picture.
engine::Mail shareMail(const shell::Game& game);

}  // namespace menu
