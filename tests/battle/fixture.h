// A battle on the virtual clock, with a small level of its own.
#pragma once

#include "battle/player.h"
#include "shell/scene.h"
#include "tests/folders.h"
#include "tests/on_clock.h"
#include "tests/plain_game.h"

namespace battle {

// A path with one bend, 300 units long, far from the edges; the reactor is at 250, 250.
inline Level smallLevel(campaign::Waves waves = {}) {
  Level level;
  // One assignment fills both fields, so the enemies are named after the level's own identity.
  level.identity = level.enemyNames = {1, 1, 2, 1};
  level.waves = std::move(waves);
  level.paths = {{{50, 150}, {250, 150}, {250, 250}}};
  level.money = 1000;
  level.reactorHealth = 3;
  level.enemySheet = "images/enemysheets/enemies_G1_S1_W2_level1.png";
  return level;
}

// The enemies are equal copies. waveSpawnTime belongs to the wave as a whole, while the spawntime
// between its enemies comes with the enemy itself.
inline campaign::Wave waveOf(int count, campaign::WaveEnemy enemy, int waveSpawnTime = 1000) {
  return {std::vector<campaign::WaveEnemy>(count, enemy), waveSpawnTime};
}

// The game without its menus, on the virtual clock and with a fresh folder for its documents.
class GameOnClock : public OnClock {
 public:
  explicit GameOnClock(engine::Options::Display display = engine::Options::Display::none, unsigned seed = 1) {
    engine::Options options = plainOptions(display);
    options.resources = folders::resources();
    options.documents = folder_ / "documents";
    options.temporary = folder_ / "temporary";
    options.seed = seed;
    engine_ = engine::Engine::start(options);
    listen();
    game_ = std::make_unique<shell::Game>(*engine_);
    // Controls act once a scene is shown.
    engine_->scenes->add("empty", [this] { return std::make_unique<shell::GameScene>(*game_, "empty"); });
    engine_->scenes->goTo("empty", 0);
    // The lock has to be open before the constructor returns, as tests send touches right away.
    // The wait gives up after 100 on the virtual clock.
    waitUntil([this] { return game_->lock.isOpen(); }, 100);
  }
  // The game holds on to the engine, so it goes first; the folder goes last, when neither can
  // write to it any more. The error code keeps a file error from throwing out of the destructor.
  ~GameOnClock() override {
    game_.reset();
    engine_.reset();
    std::error_code ignored;
    std::filesystem::remove_all(folder_, ignored);
  }

  engine::Engine& engine() override { return *engine_; }
  shell::Game& game() { return *game_; }

 private:
  const std::filesystem::path folder_ = makeFolder();
  std::unique_ptr<engine::Engine> engine_;
  std::unique_ptr<shell::Game> game_;
};

// One battle without its scene.
class BattleRun : public GameOnClock {
 public:
  struct Options {
    engine::Options::Display display = engine::Options::Display::none;
    unsigned seed = 1;
    int difficulty = 3;
    int nanites = 100;
    OverlaysFactory overlays;
  };

  explicit BattleRun(Level level, Rules rules = {}) : BattleRun(std::move(level), rules, Options()) {}
  // Difficulty and nanites are set before the Battle is made, so its constructor already finds
  // them in the game.
  BattleRun(Level level, Rules rules, const Options& options) : GameOnClock(options.display, options.seed) {
    game().difficulty = options.difficulty;
    game().setNanites(options.nanites);
    view_ = engine().stage->scenes->group();
    sceneTime_ = engine().newTimeline();
    view_->timeline = sceneTime_;
    BattlePlan plan;
    plan.level = std::move(level);
    plan.rules = rules;
    // Read from the plan, because level has been moved from by now.
    plan.ending.place = plan.level.identity;
    plan.overlays = options.overlays;
    battle_ = std::make_unique<Battle>(game(), game().levelData(), view_, sceneTime_, std::move(plan));
  }
  // The battle was given the view and the game, so it goes before the view is removed and before
  // the base class ends game and engine. After end() the reset does nothing.
  ~BattleRun() override {
    battle_.reset();
    view_->remove();
  }

  Battle& battle() { return *battle_; }
  Player player() { return Player(*battle_); }
  const engine::Ref<engine::Group>& view() { return view_; }
  // Also lets the battle go on after a window has paused it.
  void start() { battle_->resumegame(); }
  // Ends the battle while game, engine and view stay. battle() and player() must not be called
  // afterwards, as they dereference the pointer that is now empty.
  void end() { battle_.reset(); }

 private:
  engine::Ref<engine::Group> view_;
  engine::Ref<engine::Timeline> sceneTime_;
  std::unique_ptr<Battle> battle_;
};

}  // namespace battle
