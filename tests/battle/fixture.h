// A battle on the virtual clock, with a small level of its own.
#pragma once

#include "battle/player.h"
#include "tests/plain_game.h"

namespace battle {

// A path with one bend, 300 units long, far from the edges; the reactor is at 250, 250.
inline Level smallLevel(campaign::Waves waves = {}) {
  Level level;
  level.identity = level.enemyNames = {1, 1, 2, 1};
  level.waves = std::move(waves);
  level.paths = {{{50, 150}, {250, 150}, {250, 250}}};
  level.money = 1000;
  level.reactorHealth = 3;
  level.enemySheet = "images/enemysheets/enemies_G1_S1_W2_level1.png";
  return level;
}

inline campaign::Wave waveOf(int count, campaign::WaveEnemy enemy, int waveSpawnTime = 1000) {
  return {std::vector<campaign::WaveEnemy>(count, enemy), waveSpawnTime};
}

// The game without its menus, on the virtual clock and with a fresh folder for its documents.
class GameOnClock {
 public:
  explicit GameOnClock(engine::Options::Display display = engine::Options::Display::none, unsigned seed = 1) {
    engine::Options options = plainOptions(display);
    options.resources = RESOURCES_DIR;
    options.documents = folder_ / "documents";
    options.temporary = folder_ / "temporary";
    options.seed = seed;
    engine_ = engine::Engine::start(options);
    engine_->onError = [this](const std::string& message, const std::string&) { errors.push_back(message); };
    game_ = std::make_unique<shell::Game>(*engine_);
  }
  ~GameOnClock() {
    game_.reset();
    engine_.reset();
    std::error_code ignored;
    std::filesystem::remove_all(folder_, ignored);
  }

  engine::Engine& engine() { return *engine_; }
  shell::Game& game() { return *game_; }

  void wait(double ms) {
    for (double until = engine_->now() + ms - 0.01; engine_->now() < until;) engine_->frame();
  }
  template <class Condition>
  bool waitUntil(Condition condition, double ms) {
    for (double until = engine_->now() + ms; !condition(); engine_->frame()) {
      if (engine_->now() >= until) return false;
    }
    return true;
  }
  void tap(Point place) {
    engine_->touch(engine::TouchPhase::began, place.x, place.y);
    wait(50);
    engine_->touch(engine::TouchPhase::ended, place.x, place.y);
    wait(20);
  }
  // Pulls something over the screen, a weapon for example, and holds it there for a moment.
  void drag(Point from, Point to) {
    engine_->touch(engine::TouchPhase::began, from.x, from.y);
    for (int step = 1; step <= 10; ++step) {
      const Point place = from + (to - from) * (step / 10.f);
      engine_->touch(engine::TouchPhase::moved, place.x, place.y);
      wait(17);
    }
    wait(200);
    engine_->touch(engine::TouchPhase::ended, to.x, to.y);
    wait(50);
  }

  std::vector<std::string> errors;  // that callbacks threw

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
  BattleRun(Level level, Rules rules, const Options& options) : GameOnClock(options.display, options.seed) {
    game().difficulty = options.difficulty;
    game().setNanites(options.nanites);
    data_ = std::make_unique<campaign::LevelData>(
        [this](const std::string& file) { return engine().files->read(engine::Folder::resources, file); },
        [this](int lowest, int highest) { return engine().random(lowest, highest); });

    view_ = engine().stage->scenes->group();
    sceneTime_ = engine().newTimeline();
    view_->timeline = sceneTime_;
    BattleParts parts;
    parts.level = std::move(level);
    parts.rules = rules;
    parts.overlays = options.overlays;
    battle_ = std::make_unique<Battle>(game(), *data_, view_, sceneTime_, std::move(parts));
  }
  ~BattleRun() {
    battle_.reset();
    view_->remove();
  }

  Battle& battle() { return *battle_; }
  Player player() { return Player(*battle_); }
  const engine::Ref<engine::Group>& view() { return view_; }
  void start() { battle_->resumegame(); }
  void end() { battle_.reset(); }

 private:
  std::unique_ptr<campaign::LevelData> data_;
  engine::Ref<engine::Group> view_;
  engine::Ref<engine::Timeline> sceneTime_;
  std::unique_ptr<Battle> battle_;
};

}  // namespace battle
