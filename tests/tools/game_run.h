// A game on the virtual clock, for the tools and tests that play it.
#pragma once

#include <memory>
#include <stdexcept>
#include <string>

#include "battle/player.h"
#include "game_scenes.h"
#include "tests/plain_game.h"

class GameRun {
 public:
  // Without a folder for the documents a fresh one is made, and removed at the end.
  explicit GameRun(engine::Options options) : options_(std::move(options)) {
    options_.resources = RESOURCES_DIR;
    if (options_.documents.empty()) options_.documents = folder_ / "documents";
    if (options_.temporary.empty()) options_.temporary = folder_ / "temporary";
    begin();
  }

  ~GameRun() {
    end();
    std::error_code ignored;
    std::filesystem::remove_all(folder_, ignored);
  }

  // The game as it starts the next time, with the files of this one; `killed`: this one ends without a word.
  void restart(bool killed = false) {
    if (!killed) engine_->quit();
    end();
    begin();
  }

  engine::Engine& engine() { return *engine_; }
  shell::Game& game() { return *game_; }

  // The system stops a suspended game: no time passes in it until it resumes.
  void setSuspended(bool suspended) {
    isSuspended_ = suspended;
    engine_->system(suspended ? engine::SystemEvent::suspend : engine::SystemEvent::resume);
  }

  void wait(double ms) {
    if (isSuspended_) return;
    for (double end = engine_->now() + ms; engine_->now() < end && engine_->isRunning();) engine_->frame();
  }

  // False when it has not come true within the time.
  template <class Condition>
  bool waitUntil(Condition condition, double ms) {
    if (isSuspended_) return condition();
    for (double end = engine_->now() + ms; !condition(); engine_->frame()) {
      if (engine_->now() >= end || !engine_->isRunning()) return false;
    }
    return true;
  }

  // Fully shown and taking input. A battle takes its first tap while it is still paused.
  bool isShown(const std::string& scene) {
    return engine_->scenes->current() == scene && !engine_->scenes->isChanging() &&
           (game_->sceneState.buttonsactive || scene == "level");
  }

  void tap(float x, float y) {
    engine_->touch(engine::TouchPhase::began, x, y);
    wait(50);
    engine_->touch(engine::TouchPhase::ended, x, y);
    wait(20);
  }

  // Leaves things as the game's own way to this scene would.
  void open(const std::string& scene, const shell::LevelIdentity& level = {0, 0, 0, 0}) {
    if (!waitUntil([&] { return isShown("vekterrascreen") || engine_->now() > 10000; }, 20000)) {
      throw std::runtime_error("the game does not start");
    }
    // The way leads through the main menu, which brings back the theme and the sound settings.
    if (engine_->scenes->current() == "vekterrascreen") change("newmainmenu");
    if (game_->shop->isOpen()) game_->shop->removeShopPopup();
    if (level.galaxy > 0) choose(level);
    bool isBattle = scene == "level";
    change(isBattle ? "textscreen" : scene, scene);
    // The card's text that asks for a tap.
    if (isBattle) wait(1000);
  }

  // Waiting for its first tap.
  battle::Battle& openBattle(const shell::LevelIdentity& level) {
    open("level", level);
    battle::Battle* battle = battle::currentBattle(*game_);
    if (!battle) throw std::runtime_error("the level cannot be played");
    return *battle;
  }

 private:
  void change(const std::string& scene) { change(scene, scene); }

  // To a scene that may lead on to another.
  void change(const std::string& scene, const std::string& last) {
    game_->direct(scene, 1);
    if (!waitUntil([&] { return isShown(last); }, 20000)) throw std::runtime_error("no scene " + last);
  }

  void begin() {
    isSuspended_ = false;
    engine_ = engine::Engine::start(options_);
    game_ = std::make_unique<shell::Game>(*engine_);
    registerAllScenes(*game_);
    game_->begin();
  }

  void end() {
    game_.reset();
    engine_.reset();
  }

  void choose(const shell::LevelIdentity& level) {
    game_->generatedZufallsMap = level == shell::randomLevel;
    game_->generatedEndlessTestMap = level == shell::endlessTestLevel;
    if (game_->generatedZufallsMap || game_->generatedEndlessTestMap) return;
    game_->record.actualGalaxy = level.galaxy;
    game_->record.actualSystem = level.system;
    game_->record.actualWorld = level.world;
    game_->record.actualLevel = level.level;
  }

  engine::Options options_;
  const std::filesystem::path folder_ = makeFolder();
  bool isSuspended_ = false;
  std::unique_ptr<engine::Engine> engine_;
  std::unique_ptr<shell::Game> game_;
};
