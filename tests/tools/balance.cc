// Plays levels with a few plain strategies and prints what comes of it:
//
//   balance [--difficulty N] [--level G,S,W,L] [--strategy NAME] [--jobs N]
//
// Without options: every campaign level at every difficulty, by a sensible player. Strategies: sensible, nothing,
// and only1 to only7, which build one type of weapon. `all` plays them all.
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <iostream>
#include <thread>

#include "battle/player.h"
#include "game_run.h"

namespace {

using battle::Point;

struct Job {
  shell::LevelIdentity level;
  int difficulty;
  std::string strategy;
};

struct Outcome {
  char result[8] = "error";
  int reactorLeft = 0, reactor = 0, spent = 0, weapons = 0;
  double gameSeconds = 0, speedUp = 0;
};

// Where weapons pay: spots beside the paths, judged by how much road lies in reach and how well it is covered.
class Ground {
 public:
  explicit Ground(const std::vector<battle::Path>& paths) {
    for (const battle::Path& path : paths) {
      for (size_t i = 1; i < path.size(); ++i) {
        const float length = battle::getDistance(path[i - 1], path[i]);
        for (float way = 0; way < length; way += step) {
          const float share = way / length;
          road_.push_back({{path[i - 1].x + (path[i].x - path[i - 1].x) * share,
                            path[i - 1].y + (path[i].y - path[i - 1].y) * share}});
        }
      }
    }
  }

  float worth(Point spot, float range) const {
    float worth = 0;
    for (const Piece& piece : road_) {
      if (battle::getDistance(spot, piece.place) <= range) worth += 1 / (1 + 0.25f * piece.covered);
    }
    return worth;
  }

  void cover(Point spot, float range) {
    for (Piece& piece : road_) {
      if (battle::getDistance(spot, piece.place) <= range) ++piece.covered;
    }
  }

  // Best first.
  std::vector<Point> spots(float range) const {
    std::vector<std::pair<float, Point>> judged;
    for (float y = 50; y < 400; y += 9) {
      for (float x = 16; x < 306; x += 9) judged.push_back({worth({x, y}, range), {x, y}});
    }
    std::sort(judged.begin(), judged.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
    std::vector<Point> spots;
    for (const auto& [worth, place] : judged) spots.push_back(place);
    return spots;
  }

 private:
  static constexpr float step = 5;
  struct Piece {
    Point place;
    int covered = 0;
  };
  std::vector<Piece> road_;
};

// Builds and upgrades as money comes in, a decision a second.
class Strategist {
 public:
  Strategist(battle::Battle& battle, std::string name)
      : battle_(battle), player_(battle), ground_(player_.paths()), name_(std::move(name)) {}

  void decide() {
    if (name_ == "nothing") return;
    for (int i = 0; i < 4 && act(); ++i) {
    }
  }
  int spent() const { return spent_; }
  int built() const { return built_; }

 private:
  int nextType() const {
    if (name_.rfind("only", 0) == 0) return name_[4] - '0';
    // What a player learns soon: cheap cannons first, then a mixture, more of what hits crowds.
    static constexpr int plan[] = {1, 1, 2, 3, 1, 4, 5, 2, 3, 5, 1, 3, 2, 5};
    const int offered = std::min(battle_.level.weaponsallowed, 5);
    for (size_t i = 0;; ++i) {
      int type = plan[(built_ + i) % std::size(plan)];
      if (type <= offered) return type;
    }
  }

  // The best upgrade for its price: strong weapons with much road in reach.
  int upgradeOf(const battle::Report& report) const {
    int best = -1;
    float bestWorth = 0;
    for (const auto& weapon : report.weapons) {
      if (weapon.state != battle::WeaponState::ready || weapon.level >= 8) continue;
      const auto& each = *battle_.weapons->all()[weapon.index];
      const int price = battle::upgradePrice(each);
      if (price <= 0) continue;
      float worth = ground_.worth({weapon.x, weapon.y}, static_cast<float>(each.stats().visibilityRange)) / price;
      if (worth > bestWorth) best = weapon.index, bestWorth = worth;
    }
    return best;
  }

  bool act() {
    const battle::Report report = player_.report();
    const int standing = static_cast<int>(report.weapons.size());
    int levels = 0;
    for (const auto& weapon : report.weapons) levels += weapon.level;
    // Some weapons first, then each is upgraded a little before the next is built.
    const bool wantsUpgrade = standing >= 3 && levels < standing * std::min(8, 1 + standing / 2);
    if (wantsUpgrade || isFull_) {
      const int index = upgradeOf(report);
      if (index >= 0) {
        const int price = battle::upgradePrice(*battle_.weapons->all()[index]);
        if (report.money < price || !player_.upgrade(index)) return false;
        spent_ += price;
        return true;
      }
      if (isFull_) return false;
    }
    return build(nextType(), report.money);
  }

  bool build(int type, int money) {
    const auto& info = battle_.data.weaponInfo.weapon(type);
    if (money < info.costs) return false;
    const float range = static_cast<float>(info.level(1).visibilityRange);
    for (const Point& spot : ground_.spots(range)) {
      if (ground_.worth(spot, range) < 3) break;
      if (!player_.place(type, spot)) continue;
      ground_.cover(spot, range);
      spent_ += info.costs;
      ++built_;
      return true;
    }
    isFull_ = true;
    return false;
  }

  battle::Battle& battle_;
  battle::Player player_;
  Ground ground_;
  std::string name_;
  int spent_ = 0, built_ = 0;
  bool isFull_ = false;
};

Outcome play(const Job& job) {
  engine::Options options;
  options.display = engine::Options::Display::none;
  options.sound = false;
  options.seed = 7;
  options.language = "en";
  options.date = "2026-06-15";
  GameRun run(options);
  run.game().difficulty = job.difficulty;
  run.open("level", job.level);
  battle::Battle* battle = battle::currentBattle(run.game());
  if (!battle) throw std::runtime_error("the level cannot be played");
  if (job.strategy == "only6" || job.strategy == "only7") battle->buyBar->equip(job.strategy[4] - '0');

  Outcome outcome;
  outcome.reactor = battle->reactorHealth;
  battle::Player player(*battle);
  player.start();
  Strategist strategist(*battle, job.strategy);
  const auto begin = std::chrono::steady_clock::now();
  const double start = run.engine().now();
  constexpr double longest = 3 * 3600e3;
  while (!battle->isDecided() && run.engine().now() - start < longest) {
    strategist.decide();
    // The last wave of a short level waits for the button.
    if (battle->enemies->all().empty()) player.callNextWave();
    run.wait(1000);
  }
  const double real = std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
  const battle::Report report = player.report();
  std::strcpy(outcome.result, !report.result                               ? "endless"
                              : *report.result == battle::Result::won ? "won"
                                                                      : "lost");
  outcome.reactorLeft = report.reactorHealth;
  outcome.spent = strategist.spent();
  outcome.weapons = strategist.built();
  outcome.gameSeconds = (run.engine().now() - start) / 1000;
  outcome.speedUp = outcome.gameSeconds / std::max(real, 1e-6);
  return outcome;
}

// Each battle in a process of its own: a crash costs one line, and all cores work.
struct Worker {
  pid_t process;
  int pipe;
  size_t job;
};

Worker start(const Job& job, size_t number) {
  int ends[2];
  if (pipe(ends)) throw std::runtime_error("no pipe");
  const pid_t process = fork();
  if (process == 0) {
    Outcome outcome;
    try {
      outcome = play(job);
    } catch (const std::exception& error) {
      std::cerr << error.what() << "\n";
    }
    ssize_t written = write(ends[1], &outcome, sizeof outcome);
    _exit(written == sizeof outcome ? 0 : 1);
  }
  close(ends[1]);
  return {process, ends[0], number};
}

std::vector<Outcome> playAll(const std::vector<Job>& jobs, size_t atOnce) {
  std::vector<Outcome> outcomes(jobs.size());
  std::vector<Worker> workers;
  for (size_t next = 0; next < jobs.size() || !workers.empty();) {
    if (next < jobs.size() && workers.size() < atOnce) {
      workers.push_back(start(jobs[next], next));
      ++next;
      continue;
    }
    const pid_t done = wait(nullptr);
    auto worker = std::find_if(workers.begin(), workers.end(), [&](const Worker& each) { return each.process == done; });
    if (worker == workers.end()) continue;
    if (read(worker->pipe, &outcomes[worker->job], sizeof(Outcome)) != sizeof(Outcome)) outcomes[worker->job] = {};
    close(worker->pipe);
    workers.erase(worker);
  }
  return outcomes;
}

std::vector<shell::LevelIdentity> campaignLevels() {
  std::vector<shell::LevelIdentity> levels;
  for (int system : {1, 2}) {
    const int worlds = system == 1 ? shell::maxworldsinsystem1 : shell::maxworldsinsystem2;
    for (int world = 1; world <= worlds; ++world) {
      for (int level = 1; level <= 9; ++level) levels.push_back({1, system, world, level});
    }
  }
  return levels;
}

}  // namespace

int main(int count, char** arguments) {
  std::vector<int> difficulties = {1, 2, 3};
  std::vector<shell::LevelIdentity> levels = campaignLevels();
  std::vector<std::string> strategies = {"sensible"};
  size_t atOnce = std::max(1u, std::thread::hardware_concurrency());
  for (int i = 1; i + 1 < count; i += 2) {
    const std::string name = arguments[i], value = arguments[i + 1];
    if (name == "--difficulty") difficulties = {std::stoi(value)};
    else if (name == "--strategy" && value == "all")
      strategies = {"sensible", "nothing", "only1", "only2", "only3", "only4", "only5"};
    else if (name == "--strategy") strategies = {value};
    else if (name == "--jobs") atOnce = std::stoul(value);
    else if (name == "--level") {
      shell::LevelIdentity level;
      const int given = std::sscanf(value.c_str(), "%d,%d,%d,%d", &level.galaxy, &level.system, &level.world,
                                    &level.level);
      // Fewer numbers: the whole world or star system.
      std::erase_if(levels, [&](const auto& each) {
        return (given > 1 && each.system != level.system) || (given > 2 && each.world != level.world) ||
               (given > 3 && each.level != level.level);
      });
      if (level.galaxy >= 99) levels = {{level.galaxy, level.galaxy, level.galaxy, level.galaxy}};
    } else {
      std::cerr << "unknown option " << name << "\n";
      return 2;
    }
  }

  std::vector<Job> jobs;
  for (const auto& strategy : strategies) {
    for (const auto& level : levels) {
      for (int difficulty : difficulties) jobs.push_back({level, difficulty, strategy});
    }
  }
  const std::vector<Outcome> outcomes = playAll(jobs, atOnce);
  std::printf("level     difficulty  strategy  result   reactor  spent  weapons  game s  speed-up\n");
  int errors = 0;
  for (size_t i = 0; i < jobs.size(); ++i) {
    const Job& job = jobs[i];
    const Outcome& outcome = outcomes[i];
    errors += !std::strcmp(outcome.result, "error");
    std::printf("%d,%d,%2d,%d  %10d  %-8s  %-7s  %3d/%-3d  %5d  %7d  %6.0f  %7.0fx\n", job.level.galaxy,
                job.level.system, job.level.world, job.level.level, job.difficulty, job.strategy.c_str(), outcome.result,
                outcome.reactorLeft, outcome.reactor, outcome.spent, outcome.weapons, outcome.gameSeconds,
                outcome.speedUp);
  }
  return errors ? 1 : 0;
}
