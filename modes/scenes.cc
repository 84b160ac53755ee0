#include "modes/scenes.h"

#include "modes/casual_screen.h"
#include "modes/creator_screen.h"
#include "modes/modes_screen.h"

namespace modes {
namespace {

// Until the level creator is there, its button leads here.
class LevelCreatorScreen : public widgets::SideScreen {
 public:
  explicit LevelCreatorScreen(shell::Game& game) : SideScreen(game, "levelcreator.levelcreatorscreen") {}

 protected:
  void addContent() override { addTitle(game.text("title.creator")); }
  void opened() override {
    if (game.hourglass) game.hourglass->remove();
  }
};

}  // namespace

void registerScenes(shell::Game& game) {
  auto& scenes = *game.engine.scenes;
  auto maps = std::make_shared<MapPaths>(game);
  scenes.add("specialmodesscreen", [&game] { return std::make_unique<ModesScreen>(game); });
  scenes.add("casualplayscreen", [&game, maps] { return std::make_unique<CasualScreen>(game, maps); });
  scenes.add("creatormodescreen", [&game] { return std::make_unique<CreatorScreen>(game); });
  scenes.add("levelcreator.levelcreatorscreen",
             [&game] { return std::make_unique<LevelCreatorScreen>(game); });
}

}  // namespace modes
