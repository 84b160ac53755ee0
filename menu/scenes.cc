/*
 * Registers the main menu and a short flight between star systems as scenes, and adds a keeper
 * that records a decided battle. The flight prepares a resting storm in build(), runs it by timers
 * set in opened(), and then relays to the main menu by itself. closed() brings back the ground
 * that build() has hidden.
 */
#include "menu/scenes.h"

#include "battle/player.h"
#include "menu/main_menu.h"
#include "shell/sound.h"

namespace menu {
namespace {

using engine::Property;

// Three seconds of star storm between two star systems.
class HyperdriveScene : public shell::GameScene {
 public:
  explicit HyperdriveScene(shell::Game& game) : GameScene(game, shell::scene::hyperdrive, "") {}

 protected:
  void build() override {
    game.engine.stage->background = {0, 0, 0};
    game.ground->visible = false;
    game.bheight = 0;
    game.run.soundmodechangedetected = true;
    // Looks up the music by the position the record holds now.
    game.sounds->lookupmusic(game.record.position);
    storm_ = view->emitter("p_starstorm.json");
    storm_->moveTo(160, 240);
    // Held back until opened() starts it, 600 ms into the scene.
    storm_->stop();
  }

  void opened() override {
    time->after(600, [this] {
      game.sounds->effect("hyperdrive", 2);
      storm_->start();
    });
    // Streaks rush past, one veil of them after the other.
    constexpr double first = 500, last = 2000, pause = 170;
    // Nine veils start, at 500, 670 and so on up to 1860 ms. The last one is gone by 2760, before
    // the scene changes at 3000.
    for (double delay = first; delay < last; delay += pause) time->after(delay, [this] { addStreaks(); });
    time->after(last, [this] { storm_->stop(); });
    time->after(3000, [this] { game.relay(shell::scene::mainMenu); });
  }

  void closed() override { game.ground->visible = true; }

 private:
  void addStreaks() {
    auto streaks = view->image("images/look/star_streaks.png", 320, 320);
    streaks->moveTo(160, 240);
    // A random turn keeps veils made from the same picture from looking alike.
    streaks->rotation = static_cast<float>(game.engine.random(0, 359));
    streaks->blend = engine::Blend::additive;
    streaks->setScale(0.2f);
    streaks->alpha = 0;
    time->to(streaks, {{Property::alpha, 1}}, {.ms = 260});
    // Grows thirtyfold, from 0.2 to 6, ever faster, and then removes itself.
    time->to(streaks, {{Property::xScale, 6}, {Property::yScale, 6}},
             {.ms = 900, .easing = engine::Easing::inQuad, .done = [streaks] { streaks->remove(); }});
  }

  engine::Ref<engine::Emitter> storm_;
};

}  // namespace

void registerScenes(shell::Game& game) {
  auto& scenes = *game.engine.scenes;
  scenes.add(shell::scene::mainMenu, [&game] { return std::make_unique<MainMenu>(game); });
  scenes.add(shell::scene::hyperdrive, [&game] { return std::make_unique<HyperdriveScene>(game); });
  // What is decided counts, also when the game ends before the result opens.
  game.keepers.push_back([&game] {
    const battle::Battle* battle = battle::currentBattle(game);
    // The result is read just when the battle is decided and has overlays to take it. keepResult
    // returns at once if the result is already recorded, so a keeper that runs after the result
    // window has opened adds nothing twice.
    if (battle && battle->isDecided() && battle->overlays) battle->overlays->keepResult(*battle->result());
  });
}

}  // namespace menu
