// Plays levels with a few plain strategies and prints what comes of it:
//
//   balance [--difficulty N] [--level G,S,W,L] [--strategy NAME] [--tries N] [--jobs N]
//   balance --strategy newcomers [--battles N] ...
//   balance --strategy people [--battles N] ...
//
// Without options: every campaign level at every difficulty, by a sensible player. Strategies: sensible,
// nothing, only1 to only7, which build one type of weapon, `all` of these, and expert: the sensible player
// who first relies on each type once, and then, while all is lost, plays up to 200 times, a little
// differently each time, and learns from the best battle so far. His main weapon, the one that most rings
// went into, is the level's best answer. most1 to most7 are experts with one favourite, who have to win with
// that: the fewer tries, the better it suits the level. without1 to without7 never build that type: a level
// that only they lose needs it. After the battles comes a summary: how many of each world's nine levels were
// won, and with which main weapons.
//
// Newcomers play each early colony 96 times, on normal: reader, placer, dabbler and stubborn (see
// newcomers.h). The table shows how many of 100 battles each of them wins.
//
// People take their time before each act, like this and that, and learn from the try that went best. 96 of
// them play each colony, on normal, until they win or have lost 12 times. The table shows how many tries they
// need on average, how many of 100 need more than 4, and the wave whose creeps reach the reactor most often:
// whoever makes a colony gentler begins there.
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <iostream>
#include <map>
#include <set>
#include <thread>

#include "newcomers.h"
#include "strategist.h"
#include "tests/battle/fixture.h"

namespace {

const std::string people = "people";

struct Job {
  shell::LevelIdentity level;
  int difficulty;
  std::string strategy;
  int tries = 1;
};

struct Outcome {
  char result[8] = "error";
  int tries = 0, wins = 0;       // more than one for newcomers
  int stuck = 0, worstWave = 0;  // people who need more than 4 tries; the wave that hits them most
  int reactorLeft = 0, reactor = 0, spent = 0, weapons = 0, mainWeapon = 0;
  double gameSeconds = 0, speedUp = 0;
  double progress = 0, distance = 0;  // see the strategist
  bool isWon() const { return !std::strcmp(result, "won"); }
  bool isAsGoodAs(const Outcome& other) const {
    if (isWon() != other.isWon()) return isWon();
    if (!isWon()) return progress >= other.progress;
    return std::pair(reactorLeft, distance) >= std::pair(other.reactorLeft, other.distance);
  }
};

// One battle after the other, without the game's menus and sounds.
class Arena : public battle::GameOnClock {
 public:
  Arena() : GameOnClock(engine::Options::Display::none, 7) {}
  ~Arena() override { leave(); }

  battle::Battle& open(const Job& job) {
    leave();
    shell::LevelOrder order{.level = job.level};
    if (job.level == shell::randomLevel) order.mode = shell::Mode::random;
    if (job.level == shell::endlessTestLevel) order.mode = shell::Mode::endlessTest;
    if (order.mode == shell::Mode::campaign) game().record.position = job.level;
    game().difficulty = job.difficulty;
    game().setNanites(100);  // as a new player has
    battle::BattlePlan plan = battle::planLevel(game(), order);
    battle::layOut(plan.level, game().top(), game().hasNotch);
    view_ = engine().stage->scenes->group();
    const auto time = engine().newTimeline();
    view_->timeline = time;
    battle_ = std::make_unique<battle::Battle>(game(), game().levelData(), view_, time, std::move(plan));
    return *battle_;
  }

 private:
  void leave() {
    battle_.reset();
    if (view_) view_->remove();
  }
  engine::Ref<engine::Group> view_;
  std::unique_ptr<battle::Battle> battle_;
};

constexpr double longestBattle = 3 * 3600e3;  // ms

Outcome play(Arena& run, const Job& job, const Taste& taste) {
  battle::Battle& battle = run.open(job);
  Outcome outcome;
  outcome.reactor = battle.reactorHealth;
  Strategist strategist(battle, job.strategy, taste);
  const auto begin = std::chrono::steady_clock::now();
  const double start = run.engine().now();
  strategist.play(run, longestBattle);
  const double real = std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
  const battle::Report report = battle::Player(battle).report();
  std::strcpy(outcome.result, !report.result                          ? "endless"
                              : *report.result == battle::Result::won ? "won"
                                                                      : "lost");
  outcome.reactorLeft = report.reactorHealth;
  outcome.spent = strategist.spent();
  outcome.weapons = strategist.built();
  outcome.mainWeapon = strategist.mainWeapon();
  outcome.gameSeconds = (run.engine().now() - start) / 1000;
  outcome.speedUp = outcome.gameSeconds / std::max(real, 1e-6);
  outcome.progress = strategist.progress();
  outcome.distance = strategist.distance();
  return outcome;
}

Outcome playOften(const Job& job) {
  Arena arena;
  Outcome outcome;
  for (; outcome.tries < job.tries; ++outcome.tries) {
    battle::Battle& battle = arena.open(job);
    Newcomer(battle, job.strategy, outcome.tries).play(arena, longestBattle);
    outcome.wins += battle.result() == battle::Result::won;
  }
  std::strcpy(outcome.result, "played");
  return outcome;
}

// The wave of the creep that is nearest to the reactor; 0: there is none.
int foremostWave(const battle::Battle& battle) {
  const battle::Enemy* foremost = nullptr;
  for (const auto& enemy : battle.enemies->all()) {
    const bool isNearer = !foremost || enemy->remainingPath() < foremost->remainingPath();
    if (enemy->isTarget() && isNearer) foremost = enemy.get();
  }
  for (int wave = foremost ? battle.waves.started() : 0; wave > 0; --wave) {
    for (campaign::WaveEnemy enemy : battle.level.waves[wave - 1].enemies) {
      battle::applyDifficulty(enemy, battle.game.difficulty);
      if (std::tuple(enemy.enemynumber, enemy.hitpoints, enemy.speed) ==
          std::tuple(foremost->enemyIndex, foremost->maxhitpoints, foremost->speed))
        return wave;
    }
  }
  return 0;
}

Outcome playUntilWon(const Job& job) {
  constexpr int patience = 12;
  Arena arena;
  Outcome outcome;
  std::map<int, int> breaches;  // by wave
  for (int person = 0; person < job.tries; ++person) {
    std::mt19937 random(person);
    Taste best;
    double furthest = -1;
    int tries = 0;
    for (bool isWon = false; !isWon && tries < patience; ++tries) {
      battle::Battle& battle = arena.open(job);
      Taste taste = (tries > 0 && random() % 3 ? best : Taste()).changed(random);
      taste.lastStand = 0;  // nanites are not for every day
      Strategist strategist(battle, "sensible", taste);
      while (!battle.isDecided()) {
        const int wave = foremostWave(battle), health = battle.reactorHealth;
        strategist.play(arena, 1300);
        if (!battle.isDecided()) arena.wait(random() % 4000);
        if (battle.reactorHealth < health) ++breaches[wave];
      }
      isWon = battle.result() == battle::Result::won;
      if (strategist.progress() > furthest) best = taste, furthest = strategist.progress();
    }
    outcome.tries += tries;
    outcome.stuck += tries > 4;
  }
  const auto worst = std::ranges::max_element(breaches, {}, &std::pair<const int, int>::second);
  if (worst != breaches.end()) outcome.worstWave = worst->first;
  std::strcpy(outcome.result, "played");
  return outcome;
}

// Who may try again relies on each type of weapon once, or on a single favourite, and on no type in
// particular. What did best is the answer, or, as long as all is lost, what to learn from.
Outcome play(const Job& job) {
  if (Newcomer::is(job.strategy)) return playOften(job);
  if (job.strategy == people) return playUntilWon(job);
  Arena arena;
  if (job.tries == 1) return play(arena, job, {});
  std::mt19937 random(7);
  const int favourite = job.strategy.starts_with("most") ? job.strategy.at(4) - '0' : 0;
  constexpr int leanings = campaign::weaponTypes + 1;
  const int firstTries = favourite ? 1 : leanings;
  Taste best;
  Outcome outcome;
  for (int tries = 1; tries <= job.tries && (tries <= firstTries || !outcome.isWon()); ++tries) {
    Taste taste = Taste::fondOf(favourite ? favourite : tries % leanings);
    if (tries > firstTries) taste = (tries % 3 ? best : taste).changed(random);
    if (favourite) taste.bonusWeapon = std::max(favourite, campaign::firstBonusWeapon);
    Outcome next = play(arena, job, taste);
    if (favourite && next.isWon() && next.mainWeapon != favourite) std::strcpy(next.result, "other");
    if (tries == 1 || next.isAsGoodAs(outcome)) {
      outcome = next;
      best = taste;
    }
    outcome.tries = tries;
  }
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
    auto worker = std::find_if(workers.begin(), workers.end(),
                               [&](const Worker& each) { return each.process == done; });
    if (worker == workers.end()) continue;
    if (read(worker->pipe, &outcomes[worker->job], sizeof(Outcome)) != sizeof(Outcome))
      outcomes[worker->job] = {};
    close(worker->pipe);
    workers.erase(worker);
  }
  return outcomes;
}

std::vector<shell::LevelIdentity> campaignLevels() {
  std::vector<shell::LevelIdentity> levels;
  for (int system : {progress::sol, progress::kepler}) {
    for (int world = 1; world <= progress::worldsIn(system); ++world) {
      for (int level = 1; level <= progress::levelsInWorld; ++level)
        levels.push_back({1, system, world, level});
    }
  }
  return levels;
}

struct Choice {
  std::vector<int> difficulties = {1, 2, 3};
  std::vector<shell::LevelIdentity> levels = campaignLevels();
  std::vector<std::string> strategies = {"sensible"};
  int tries = 200;   // of the expert
  int battles = 96;  // of each newcomer in each colony; people there
  size_t atOnce = std::max(1u, std::thread::hardware_concurrency());
};

// "1,2,3,4" is one level; fewer numbers are a whole world or star system, 99 the random and 999 the endless
// one.
void chooseLevels(const std::string& text, std::vector<shell::LevelIdentity>& levels) {
  shell::LevelIdentity level;
  const int given =
      std::sscanf(text.c_str(), "%d,%d,%d,%d", &level.galaxy, &level.system, &level.world, &level.level);
  for (const auto& other : {shell::randomLevel, shell::endlessTestLevel}) {
    if (level.galaxy == other.galaxy) levels = {other};
  }
  if (levels.size() == 1) return;
  std::erase_if(levels, [&](const auto& each) {
    return (given > 1 && each.system != level.system) || (given > 2 && each.world != level.world) ||
           (given > 3 && each.level != level.level);
  });
}

Choice readOptions(const std::vector<std::string>& words) {
  Choice choice;
  for (size_t i = 0; i < words.size(); i += 2) {
    const std::string &name = words[i], value = i + 1 < words.size() ? words[i + 1] : "";
    if (value.empty()) throw std::invalid_argument(name + " needs a value");
    if (name == "--difficulty") {
      choice.difficulties = {std::stoi(value)};
    } else if (name == "--strategy" && value == "all") {
      choice.strategies = {"sensible", "nothing"};
      for (int type = 1; type <= campaign::weaponTypes; ++type)
        choice.strategies.push_back("only" + std::to_string(type));
    } else if (name == "--strategy" && (value == "newcomers" || Newcomer::is(value))) {
      choice.strategies = {value};
      if (value == "newcomers") choice.strategies = Newcomer::names;
      choice.difficulties = {2};
      std::erase_if(choice.levels, [](const auto& level) { return !Newcomer::knows(level); });
    } else if (name == "--strategy") {
      choice.strategies = {value};
      if (value == people) choice.difficulties = {2};
    } else if (name == "--tries") {
      choice.tries = std::stoi(value);
    } else if (name == "--battles") {
      choice.battles = std::stoi(value);
    } else if (name == "--jobs") {
      choice.atOnce = std::stoul(value);
    } else if (name == "--level") {
      chooseLevels(value, choice.levels);
    } else {
      throw std::invalid_argument("unknown option " + name);
    }
  }
  return choice;
}

void print(const Job& job, const Outcome& outcome) {
  std::printf("%d,%d,%2d,%d  %10d  %-8s  %-7s  %5d  %3d/%-3d  %5d  %7d  %4d  %6.0f  %7.0fx\n",
              job.level.galaxy, job.level.system, job.level.world, job.level.level, job.difficulty,
              job.strategy.c_str(), outcome.result, outcome.tries, outcome.reactorLeft, outcome.reactor,
              outcome.spent, outcome.weapons, outcome.mainWeapon, outcome.gameSeconds, outcome.speedUp);
}

bool learns(const std::string& strategy) {
  return strategy == "expert" || strategy.starts_with("most") || strategy.starts_with("without");
}

// A line for each strategy and difficulty, a column for each world and for each main weapon.
void printWins(const std::vector<Job>& jobs, const std::vector<Outcome>& outcomes) {
  using World = std::pair<int, int>;  // star system and number
  std::set<World> worlds;
  std::map<std::pair<std::string, int>, std::map<World, int>> lines;
  std::map<std::pair<std::string, int>, std::map<int, int>> mainWeapons;
  for (size_t i = 0; i < jobs.size(); ++i) {
    const World world = {jobs[i].level.system, jobs[i].level.world};
    worlds.insert(world);
    lines[{jobs[i].strategy, jobs[i].difficulty}][world] += outcomes[i].isWon();
    mainWeapons[{jobs[i].strategy, jobs[i].difficulty}][outcomes[i].mainWeapon] += outcomes[i].isWon();
  }
  std::printf("\nwon in world");
  for (const auto& [system, world] : worlds) std::printf(" %d,%-2d", system, world);
  std::printf("   all  main");
  for (int type = 1; type <= campaign::weaponTypes; ++type) std::printf(" %3d", type);
  std::printf("\n");
  for (auto& [line, wins] : lines) {
    std::printf("%-8s  %2d", line.first.c_str(), line.second);
    int all = 0;
    for (const World& world : worlds) {
      std::printf(" %4d", wins[world]);
      all += wins[world];
    }
    std::printf("  %4d      ", all);
    for (int type = 1; type <= campaign::weaponTypes; ++type) std::printf(" %3d", mainWeapons[line][type]);
    std::printf("\n");
  }
}

// A line for each colony, a column for each newcomer.
void printShares(const std::vector<Job>& jobs, const std::vector<Outcome>& outcomes) {
  std::map<std::array<int, 4>, std::string> lines;
  std::string title = "won of 100";
  for (size_t i = 0; i < jobs.size(); ++i) {
    const auto& [galaxy, system, world, level] = jobs[i].level;
    char cell[32];
    std::snprintf(cell, sizeof cell, "%9.0f", 100.0 * outcomes[i].wins / outcomes[i].tries);
    lines[{galaxy, system, world, level}] += cell;
    if (i == 0 || jobs[i].strategy != jobs[i - 1].strategy)
      title += std::string(9 - jobs[i].strategy.size(), ' ') + jobs[i].strategy;
  }
  std::printf("%s\n", title.c_str());
  for (const auto& [level, line] : lines)
    std::printf("%d,%d,%2d,%d  %s\n", level[0], level[1], level[2], level[3], line.c_str());
}

void printTries(const std::vector<Job>& jobs, const std::vector<Outcome>& outcomes) {
  std::printf("level     difficulty  tries  stuck of 100  worst wave\n");
  for (size_t i = 0; i < jobs.size(); ++i) {
    const auto& [galaxy, system, world, level] = jobs[i].level;
    const double players = jobs[i].tries;
    std::printf("%d,%d,%2d,%d  %10d  %5.1f  %12.0f  %10d\n", galaxy, system, world, level, jobs[i].difficulty,
                outcomes[i].tries / players, 100 * outcomes[i].stuck / players, outcomes[i].worstWave);
  }
}

}  // namespace

int main(int count, char** arguments) try {
  const Choice choice = readOptions({arguments + 1, arguments + count});
  std::vector<Job> jobs;
  for (const auto& strategy : choice.strategies) {
    for (const auto& level : choice.levels) {
      for (int difficulty : choice.difficulties)
        jobs.push_back({level, difficulty, strategy,
                        Newcomer::is(strategy) || strategy == people ? choice.battles
                        : learns(strategy)                           ? choice.tries
                                                                     : 1});
    }
  }
  const std::vector<Outcome> outcomes = playAll(jobs, choice.atOnce);
  if (Newcomer::is(choice.strategies[0]) || choice.strategies[0] == people) {
    choice.strategies[0] == people ? printTries(jobs, outcomes) : printShares(jobs, outcomes);
    return std::ranges::any_of(outcomes, [](const Outcome& each) { return each.tries == 0; });
  }
  std::printf(
      "level     difficulty  strategy  result   tries  reactor  spent  weapons  main  game s  speed-up\n");
  int errors = 0;
  for (size_t i = 0; i < jobs.size(); ++i) {
    errors += !std::strcmp(outcomes[i].result, "error");
    print(jobs[i], outcomes[i]);
  }
  printWins(jobs, outcomes);
  return errors ? 1 : 0;
} catch (const std::exception& error) {
  std::cerr << "balance: " << error.what() << "\n";
  return 2;
}
