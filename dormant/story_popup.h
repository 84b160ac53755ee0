// A level's story, told by its characters page by page before the player may act.
#pragma once

#include <string>
#include <vector>

#include "battle/battle.h"

namespace dormant {

struct StoryPage {
  std::string text;  // key; "#" in the text starts a line
  std::string name;  // who speaks
  int portrait = 1;  // 1 to 4
  engine::Color color, nameColor;
};

// Empty when the level has no story. Throws std::runtime_error when the file is broken.
std::vector<StoryPage> storyOf(const shell::Game& game, const shell::LevelIdentity& level);

// Pauses the battle until the popup is closed, then calls `closed`. Without pages it calls it at once.
void tellStory(battle::Battle& battle, std::vector<StoryPage> pages, engine::Callback closed);

}  // namespace dormant
