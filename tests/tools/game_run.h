// A game on the virtual clock, for the tools and tests that play it.
#pragma once

#include <memory>
#include <stdexcept>
#include <string>

#include "battle/player.h"
#include "dormant/older_start.h"
#include "dormant/scenes.h"
#include "game_scenes.h"
#include "tests/folders.h"
#include "tests/on_clock.h"
#include "tests/plain_game.h"

class GameRun : public OnClock {
 public:
  // Without a folder for the documents a fresh one is made, and removed at the end. `isOlder`: as an earlier
  // edition started.
  explicit GameRun(engine::Options options, bool isOlder = false)
      : options_(std::move(options)), isOlder_(isOlder) {
    options_.resources = folders::resources();
    options_.moreResources = folders::moreResources();
    if (options_.documents.empty()) options_.documents = folder_ / "documents";
    if (options_.temporary.empty()) options_.temporary = folder_ / "temporary";
    begin();
  }

  ~GameRun() override {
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

  engine::Engine& engine() override { return *engine_; }
  shell::Game& game() { return *game_; }
  dormant::OlderStart& olderStart() { return *olderStart_; }

  // The names of the game's scenes, without those of older editions.
  const std::vector<std::string>& ownScenes() const { return ownScenes_; }

  void setSuspended(bool suspended) {
    isSuspended = suspended;
    engine_->system(suspended ? engine::SystemEvent::suspend : engine::SystemEvent::resume);
  }

  // Fully shown and taking input. A battle takes its first tap while it is still paused.
  bool isShown(const std::string& scene) {
    return engine_->scenes->current() == scene && !engine_->scenes->isChanging() &&
           (game_->lock.isOpen() || isBattle(scene));
  }

  // Leaves things as the game's own way to this scene would: a battle waits for its first tap, a card stays.
  void open(const std::string& scene, const shell::LevelIdentity& level = {0, 0, 0, 0}) {
    if (!waitUntil([&] { return isShown("vekterrascreen") || engine_->now() > 10000; }, 20000)) {
      throw std::runtime_error("the game does not start");
    }
    // The way leads through the main menu, which brings back the theme and the sound settings.
    if (engine_->scenes->current() == "vekterrascreen") {
      game_->direct("newmainmenu");
      arrive("newmainmenu");
    }
    if (game_->shop->isOpen()) game_->shop->removeShopPopup();
    const bool isCard = scene == game_->ways.at("level").card;
    if (isCard || isBattle(scene)) {
      game_->play(orderOf(level, isCard ? "level" : scene));
    } else {
      if (level.galaxy > 0) game_->prepare(orderOf(level, "level"));
      game_->direct(scene);
    }
    arrive(scene);
    if (isBattle(scene)) wait(1000);  // the card's text that asks for a tap
  }

  // Waiting for its first tap.
  battle::Battle& openBattle(const shell::LevelIdentity& level) {
    open("level", level);
    battle::Battle* battle = battle::currentBattle(*game_);
    if (!battle) throw std::runtime_error("the level cannot be played");
    return *battle;
  }

 private:
  bool isBattle(const std::string& scene) const { return game_->ways.contains(scene); }

  void arrive(const std::string& scene) {
    if (!waitUntil([&] { return isShown(scene); }, 20000)) throw std::runtime_error("no scene " + scene);
  }

  // Without a level: where the campaign stands.
  shell::LevelOrder orderOf(const shell::LevelIdentity& level, const std::string& battle) const {
    using shell::Mode;
    return {.battle = battle,
            .mode = level == shell::randomLevel        ? Mode::random
                    : level == shell::endlessTestLevel ? Mode::endlessTest
                                                       : Mode::campaign,
            .level = level.galaxy > 0 ? level : game_->record.position};
  }

  void begin() {
    isSuspended = false;
    engine_ = engine::Engine::start(options_);
    if (engine_->files->isTaken()) throw std::runtime_error("a running game uses " + options_.documents);
    listen();
    game_ = std::make_unique<shell::Game>(
        *engine_, isOlder_ ? dormant::olderStartRules(*engine_) : shell::StartRules());
    registerAllScenes(*game_);
    ownScenes_ = engine_->scenes->names();
    dormant::registerScenes(*game_);
    if (isOlder_) olderStart_ = std::make_unique<dormant::OlderStart>(*game_);
    game_->begin();
  }

  void end() {
    game_.reset();
    olderStart_.reset();
    engine_.reset();
  }

  engine::Options options_;
  const bool isOlder_;
  const std::filesystem::path folder_ = makeFolder();
  std::vector<std::string> ownScenes_;
  std::unique_ptr<engine::Engine> engine_;
  std::unique_ptr<shell::Game> game_;
  std::unique_ptr<dormant::OlderStart> olderStart_;
};
