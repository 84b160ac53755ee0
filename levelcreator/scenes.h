// The level creator: players build levels, test, play, keep and send them.
#pragma once

#include <memory>

#include "shell/scene_names.h"

namespace modes {
class MapPaths;
}
namespace shell {
class Game;
}

namespace levelcreator {

void registerScenes(shell::Game& game, const std::shared_ptr<modes::MapPaths>& maps);

// The screens in the order in which a level is made, and what leads to its battle.
namespace scenes {
inline constexpr const char* home = shell::scene::levelCreator;
inline constexpr const char* path = "levelcreator.levelcreatorscreen_step2";
inline constexpr const char* settings = "levelcreator.levelcreatorscreen_step3";
inline constexpr const char* waves = "levelcreator.levelcreatorscreen_step4";
inline constexpr const char* last = "levelcreator.levelcreatorscreen_step5";
inline constexpr const char* strength = "levelcreator.weaponselectscreen";  // before one wave is tested
inline constexpr const char* download = "levelcreator.loadplayerlevel";
inline constexpr const char* card = "levelcreator.textscreen";
inline constexpr const char* hop = "levelcreator.loadplaynow";
inline constexpr const char* battle = "levelcreator.level";
}  // namespace scenes

}  // namespace levelcreator
