// What the older menus ask of the player, in the language of the device and not in the game's.
#pragma once

#include <string>

#include "shell/game.h"

namespace dormant {

// English where there is no text for the language.
std::string deviceText(const shell::Game& game, const std::string& key, const std::string& language);
std::string deviceText(const shell::Game& game, const std::string& key);

// `language` as the screen knows it: the code of a language differs from one to the other.
void askForFeedback(shell::Game& game, const std::string& language);
void askForCoffee(shell::Game& game, const std::string& language);
void mailAFriend(shell::Game& game);

// Asks again and again whether the player is still there, when nobody has touched the screen for a while.
void watchForPlayer(shell::Game& game, const engine::Ref<engine::Timeline>& time);

}  // namespace dormant
