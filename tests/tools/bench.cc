// Prints how fast the game is, each figure beside its limit. Exits non-zero when one is missed.
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <time.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <functional>
#include <vector>

#include "engine/renderer.h"
#include "engine/stage_impl.h"
#include "game_run.h"

namespace {

using engine::Ref;

// Processor time of the process, so that other work on the machine does not count, but drawing in software
// does.
double processorMs() {
  timespec now;
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &now);
  return now.tv_sec * 1e3 + now.tv_nsec / 1e6;
}

double timeOf(const std::function<void()>& work) {
  const double start = processorMs();
  work();
  return processorMs() - start;
}

// Of several runs: what the machine can do when nothing disturbs it.
double bestOf(int runs, const std::function<void()>& work) {
  double best = 1e9;
  while (runs-- > 0) best = std::min(best, timeOf(work));
  return best;
}

bool allKept = true;

void print(const char* what, double value, const char* unit, const char* limit, bool isKept) {
  std::printf("%-58s %9.2f %-3s  limit %-10s %s\n", what, value, unit, limit, isKept ? "kept" : "MISSED");
  allKept &= isKept;
}

engine::StageImpl& stageOf(engine::Engine& engine) { return static_cast<engine::StageImpl&>(*engine.stage); }

// Drawing goes on in the background until somebody asks for its pixels.
double frameCost(engine::Engine& engine) {
  return bestOf(30, [&] {
    engine.draw();
    stageOf(engine).renderer()->read();
  });
}

// The same number of quads from one loop, without any tree.
double bareCost(engine::Engine& engine, int quads) {
  engine::StageImpl& stage = stageOf(engine);
  engine::Renderer& renderer = *stage.renderer();
  auto picture = stage.pictures().find("images/ordvane/pathcircle.png");
  return bestOf(30, [&] {
    const engine::Matrix view{2, 0, 0, 2, 0, 0};
    renderer.begin(640, 960, view, {0, 0, 320, 480}, {0, 0, 0, 1});
    const engine::Region* region = renderer.region(*picture, 0, 32);
    for (int i = 0; i < quads; ++i) {
      const float x = static_cast<float>(i * 37 % 600), y = static_cast<float>(i * 61 % 920);
      renderer.quad(*region, {{{x, y}, {x + 32, y}, {x + 32, y + 32}, {x, y + 32}}}, 0xffffffff);
    }
    renderer.end();
    renderer.read();
  });
}

void measureDrawing() {
  constexpr int sprites = 2000;
  GameRun run(plainOptions(engine::Options::Display::offscreen));
  run.wait(500);
  engine::Engine& engine = run.engine();
  engine.draw();
  // What is on the screen anyway.
  const double scene = frameCost(engine) - bareCost(engine, 0);
  auto group = engine.stage->top->group();
  for (int i = 0; i < sprites; ++i) {
    auto image = group->image("images/ordvane/pathcircle.png", 16, 16);
    image->moveTo(static_cast<float>(i * 37 % 600) / 2 + 8, static_cast<float>(i * 61 % 920) / 2 + 8);
  }
  engine.draw();
  const double tree = frameCost(engine) - scene, bare = bareCost(engine, sprites);
  std::printf("(%.2f ms and %.2f ms)\n", tree, bare);
  print("2,000 sprites of the display tree over a bare loop", tree / bare, "x", "1.50", tree / bare <= 1.5);
}

// What a player sees between the start and a lost colony, picture by picture: how long each one took.
std::vector<double> timesOfPictures() {
  GameRun run(plainOptions(engine::Options::Display::offscreen));
  stageOf(run.engine()).renderer()->isInPlay = true;
  shell::Game& game = run.game();
  std::vector<double> times;
  const auto next = [&] {
    const auto start = std::chrono::steady_clock::now();
    run.engine().frame();
    run.engine().draw();
    stageOf(run.engine()).renderer()->read();
    times.push_back(
        std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
  };
  const auto wait = [&](const std::function<bool()>& isOver) {
    for (const double end = run.engine().now() + 30000; !isOver();) {
      if (run.engine().now() > end) throw std::runtime_error("the game goes another way");
      next();
    }
  };
  const auto arrive = [&](const char* scene) { wait([&] { return run.isShown(scene); }); };
  wait([&] { return run.isShown(shell::scene::splash) || run.engine().now() > 10000; });
  if (run.engine().scenes->current() == shell::scene::splash) game.direct(shell::scene::mainMenu);
  arrive(shell::scene::mainMenu);
  game.play({.battle = shell::scene::battle, .mode = shell::Mode::campaign, .level = {1, 1, 2, 3}});
  arrive(shell::scene::battle);
  battle::Battle& battle = *battle::currentBattle(game);
  battle::Player(battle).start();
  for (int i = 0; i < 100; ++i) next();
  run.waitUntil([&] { return !battle.enemies->all().empty(); }, 30000);  // nothing new meanwhile
  for (int i = 0; i < 100; ++i) next();
  battle.reactorHealth = 1;
  battle.hitReactor(*battle.enemies->all().front());
  for (int i = 0; i < 300; ++i) next();
  return times;
}

void measureSceneChanges() {
  // The same pictures each time: what the machine can do when nothing disturbs it.
  std::vector<double> best = timesOfPictures();
  for (int again = 0; again < 4; ++again) {
    const std::vector<double> times = timesOfPictures();
    for (size_t i = 0; i < best.size() && i < times.size(); ++i) best[i] = std::min(best[i], times[i]);
  }
  best.erase(best.begin());  // the start has a figure of its own
  const auto longest = std::max_element(best.begin(), best.end());
  std::printf("(%.1f s after the start)\n", static_cast<double>(longest - best.begin()) / 60);
  print("Longest frame from the start to a lost colony", *longest, "ms", "33", *longest <= 33);
}

// As many weapons as fit, of every type, all at their last level.
void fill(battle::Battle& battle) {
  battle::Player player(battle);
  player.start();
  int type = 0;
  for (float y = 60; y < 390; y += 12) {
    for (float x = 16; x < 300; x += 12) {
      const battle::Point place = battle.field->toField({x, y});
      if (!battle.placement->isFree(place)) continue;
      battle.purse.addMoney(100000);
      battle.purse.addNanites(1000);
      auto weapon = battle.weapons->placeWeaponOnScreen(type + 1, place);
      if (!weapon) continue;
      type = (type + 1) % campaign::weaponTypes;
      while (weapon->level < campaign::weaponLevels) {
        battle.weapons->startWeaponUpgrade(*weapon);
        battle.weapons->speedUp(*weapon);
      }
    }
  }
}

// The largest wave of the endless level again and again, as quickly as a player may call waves. Its enemies
// fall just before the reactor, so that the field is as full as it can get.
class Flood {
 public:
  explicit Flood(battle::Battle& battle)
      : battle_(battle),
        wave_(*std::max_element(
            battle.level.waves.begin(), battle.level.waves.end(),
            [](const auto& a, const auto& b) { return a.enemies.size() < b.enemies.size(); })) {}

  void advance(double ms) {
    if ((nextIn_ -= ms) <= 0) {
      battle_.enemies->startNewWave(wave_);
      nextIn_ = wave_.waveSpawnTime * 4 / 9.;
    }
    for (const auto& enemy : battle_.enemies->all()) {
      if (!enemy->isAttackable) continue;
      enemy->hitpoints = 1e9;
      if (enemy->remainingPath() < 10) battle_.enemies->kill(*enemy);
    }
  }

  size_t size() const { return wave_.enemies.size(); }

 private:
  battle::Battle& battle_;
  const campaign::Wave& wave_;
  double nextIn_ = 0;
};

void measureBattle() {
  GameRun run(plainOptions());
  battle::Battle& battle = run.openBattle(shell::endlessTestLevel);
  fill(battle);
  Flood flood(battle);
  double worst = 0, sum = 0, most = 0;
  constexpr int frames = 60 * 60 * 4;
  std::vector<double> all;
  for (int frame = 0; frame < frames; ++frame) {
    flood.advance(1000 / 60.);
    if (battle.isDecided()) throw std::runtime_error("the measured battle has ended");
    const double ms = timeOf([&] { run.engine().frame(); });
    all.push_back(ms);
    sum += ms;
    worst = std::max(worst, ms);
    most = std::max(most, static_cast<double>(battle.enemies->all().size()));
  }
  std::sort(all.begin(), all.end());
  const double usual = all[all.size() * 99 / 100];
  std::printf("(endless level: %zu weapons, waves of %zu, up to %.0f enemies, slowest frame %.2f ms)\n",
              battle.weapons->all().size(), flood.size(), most, worst);
  print("Logic frame of the heaviest battle, 99 of 100 below", usual, "ms", "1.00", usual <= 1);
  const double speedUp = frames * (1000 / 60.) / sum;
  print("That battle without drawing, over real time", speedUp, "x", "200", speedUp >= 200);
}

// The most memory that `work` takes in a process of its own, in megabytes.
double memoryOf(const std::function<void()>& work) {
  const pid_t child = fork();
  if (child == 0) {
    try {
      work();
    } catch (const std::exception& error) {
      std::fprintf(stderr, "bench: %s\n", error.what());
      _exit(1);
    }
    _exit(0);
  }
  int status = 0;
  rusage usage;
  if (child < 0 || wait4(child, &status, 0, &usage) < 0 || status != 0)
    throw std::runtime_error("the memory cannot be measured");
  return usage.ru_maxrss / 1024.;
}

// In a new process each time, so that everything has to be found and loaded.
void measureStart() {
  void* shared = mmap(nullptr, sizeof(double), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  if (shared == MAP_FAILED) throw std::runtime_error("no shared memory");
  double& ms = *static_cast<double*>(shared);
  double best = 1e9;
  for (int again = 0; again < 5; ++again) {
    memoryOf([&] {
      std::unique_ptr<GameRun> run;
      ms = timeOf([&] {
        run = std::make_unique<GameRun>(plainOptions(engine::Options::Display::offscreen));
        run->engine().frame();
        run->engine().draw();
        stageOf(run->engine()).renderer()->read();
      });
    });
    best = std::min(best, ms);
  }
  munmap(shared, sizeof(double));
  print("First picture after the start", best, "ms", "250", best <= 250);
}

// An empty window is mostly the graphics driver.
void measureMemory() {
  setenv("SDL_AUDIODRIVER", "dummy", 0);
  engine::Options options = plainOptions(engine::Options::Display::offscreen);
  const std::filesystem::path folder = makeFolder();
  options.documents = folder / "documents", options.temporary = folder / "temporary";
  const double window = memoryOf([&] {
    const auto engine = engine::Engine::start(options);
    engine->draw();
    stageOf(*engine).renderer()->read();
  });
  std::filesystem::remove_all(folder);
  const double whole = memoryOf([] {
    engine::Options options = plainOptions(engine::Options::Display::offscreen);
    options.sound = true;
    GameRun run(options);
    for (const auto& [scene, level] : std::initializer_list<std::pair<const char*, shell::LevelIdentity>>{
             {shell::scene::mainMenu, {0, 0, 0, 0}},
             {shell::scene::battle, {1, 1, 10, 9}},
             {shell::scene::mainMenu, {0, 0, 0, 0}}}) {
      run.open(scene, level);
      run.engine().draw();
      stageOf(run.engine()).renderer()->read();
    }
  });
  std::printf("(%.0f MB with an empty window, %.0f MB with the game)\n", window, whole);
  print("Memory, menu and battle with sound", whole - window, "MB", "150", whole - window <= 150);
}

}  // namespace

int main() try {
  // Before there are threads, which a new process would miss.
  measureMemory();
  measureStart();
  measureSceneChanges();
  measureDrawing();
  measureBattle();
  return allKept ? 0 : 1;
} catch (const std::exception& error) {
  std::fprintf(stderr, "bench: %s\n", error.what());
  return 2;
}
