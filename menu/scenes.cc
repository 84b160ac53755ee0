#include "menu/scenes.h"

#include "menu/intro_card.h"
#include "menu/main_menu.h"
#include "shell/sound.h"

namespace menu {
namespace {

// Three seconds of star storm between two star systems.
class HyperdriveScene : public shell::GameScene {
 public:
  explicit HyperdriveScene(shell::Game& game) : GameScene(game, "hyperdrivescreen") { keepsChangeMark = true; }

 protected:
  void build() override {
    game.engine.stage->background = {0, 0, 0};
    game.ground->visible = false;
    game.bheight = 0;
    game.run.soundmodechangedetected = true;
    game.sounds->lookupmusic(game.record.actualGalaxy, game.record.actualSystem);
    storm_ = view->emitter("p_starstorm.json");
    storm_->moveTo(160, 240);
    storm_->stop();
  }

  void opened() override {
    time->after(600, [this] {
      game.sounds->effect("hyperdrive", 2);
      storm_->start();
    });
    time->after(2000, [this] { storm_->stop(); });
    time->after(3000, [this] { game.relay("newmainmenu"); });
  }

  void closed() override { game.ground->visible = true; }

 private:
  engine::Ref<engine::Emitter> storm_;
};

}  // namespace

void registerScenes(shell::Game& game) {
  auto& scenes = *game.engine.scenes;
  scenes.add("newmainmenu", [&game] { return std::make_unique<MainMenu>(game); });
  scenes.add("textscreen", [&game] { return std::make_unique<IntroCardScene>(game); });
  scenes.add("hyperdrivescreen", [&game] { return std::make_unique<HyperdriveScene>(game); });
}

}  // namespace menu
