// What the older editions of the battle do differently from today's, seen in play.
#include <gtest/gtest.h>

#include <cmath>
#include <fstream>
#include <functional>

#include "battle/scene.h"
#include "shell/sound.h"
#include "tests/folders.h"
#include "tests/tools/game_run.h"

namespace {

using battle::Battle;
using battle::Enemy;
using battle::Layer;
using battle::SpecialWeapons;
using battle::Weapon;
using shell::LevelIdentity;

// The order is fixed: the test parameter is an index into this list, and both the values of each
// Difference and the ends in EndTheirOwnWay are read by the same index. Index 0 is today's battle.
// A new name therefore needs one more value in every one of those lists.
constexpr const char* editions[] = {"level", "level (MacBook-Pros in Konflikt stehende Kopie 2019-01-22)",
                                    "level_original", "_OLD_nov2017_level", "level copy"};
constexpr LevelIdentity kepler = {1, 2, 1, 4};  // has all five slots

// A million hitpoints keep the enemy alive while hit() measures two shots, so that each drop in
// its hitpoints is the damage of a shot. The resistance is the number of a weapon type, as in
// hit(6, 6); 0 stands for none.
campaign::WaveEnemy slowEnemy(int resistance = 0) {
  campaign::WaveEnemy enemy;
  enemy.enemynumber = 1;
  enemy.hitpoints = 1e6;
  enemy.speed = 400;
  enemy.resistance = resistance;
  return enemy;
}

// Battles of one edition, one after the other.
class Editions : public testing::TestWithParam<int> {
 protected:
  Editions() : run(plainOptions()) {}

  // Runs, and sends no enemies of its own.
  void open(const LevelIdentity& level = kepler) {
    // One test may open many battles in the same run, so the pointer has to be fetched again after
    // each opening.
    run.open(editions[GetParam()], level);
    battle = battle::currentBattle(run.game());
    battle::Player(*battle).start();
    ASSERT_TRUE(run.waitUntil([this] { return battle->isOpen(); }, 9000));
    // With the level's own waves stopped, the list of enemies grows only by what send() adds,
    // which send() relies on.
    battle->waves.stop();
    run.wait(1500);
    battle->purse.addMoney(5000);
  }

  // Sends a wave of this one record, waits until the list of enemies has grown and returns the
  // newest. The wave is kept in waves_ so that it outlives the call, and behind a pointer so that
  // it stays in its place when the vector grows.
  Enemy& send(const campaign::WaveEnemy& record) {
    waves_.push_back(std::make_unique<campaign::Wave>());
    waves_.back()->enemies = {record};
    const size_t before = battle->enemies->all().size();
    battle->enemies->startNewWave(*waves_.back());
    run.waitUntil([&] { return battle->enemies->all().size() > before; }, 2000);
    return *battle->enemies->all().back();
  }

  // What a shot of a weapon beside the first road takes, as a part of its damage. The first one does not
  // count: lightning has to charge, and may strike together with the next.
  double hit(int type, int resistance) {
    // A new battle for each measurement keeps weapons and enemies of the one before out of the
    // result.
    open();
    const battle::Path& road = battle->level.paths.front();
    // The weapon stands 22 to the side and 22 down from the middle of the road's first stretch,
    // which is about 31 away from that middle.
    const battle::Point middle = (road[0] + road[1]) * 0.5f;
    Weapon& weapon = *battle->weapons->placeWeaponOnScreen(type, middle + battle::Point{22, 22});
    Enemy& enemy = send(slowEnemy(resistance));
    double before = 0;
    // Each pass notes the hitpoints and waits until they fall, so after the loop only the second
    // drop counts. Against a weapon that takes nothing the wait runs out after 15 seconds, the
    // hitpoints are still what they were, and the result is 0.
    for (int shot = 1; shot <= 2; ++shot) {
      before = enemy.hitpoints;
      run.waitUntil([&] { return enemy.hitpoints < before; }, 15000);
    }
    // Divided by the weapon's own damage the result no longer depends on its strength: 0.25 means
    // that a shot took a quarter of it.
    return (before - enemy.hitpoints) / weapon.stats().damage;
  }

  GameRun run;
  Battle* battle = nullptr;

 private:
  std::vector<std::unique_ptr<campaign::Wave>> waves_;
};

// One row of the table below: the words shown when it fails, the expected value for each edition,
// and the way to measure it. Since measure returns a double, a bool arrives as 0 or 1.
struct Difference {
  const char* what;
  double values[std::size(editions)];  // in their order
  std::function<double()> measure;
};

// Measures all rows for one edition in a single run. Each measurement opens its own battle first
// and puts back the settings it has changed, so the rows can be moved or removed freely.
TEST_P(Editions, DifferFromTodays) {
  const auto bonusWeapon = [this] {
    open();
    const int before = battle->purse.nanites();
    battle->bonusSlot->tap(6, 2, {});
    // Before minus after gives the price as a positive number.
    return before - battle->purse.nanites();
  };
  const auto recharge = [this] {
    open({1, 1, 3, 1});
    SpecialWeapons& weapons = *battle->specialWeapons;
    weapons.press(SpecialWeapons::bomb);
    weapons.launch({160, 240});
    const auto isReady = [&] { return weapons.state(SpecialWeapons::bomb) == SpecialWeapons::State::ready; };
    const double start = run.engine().now();
    run.waitUntil(isReady, 130e3);
    // Rounded to tens of seconds, so that the steps of the clock do not matter: 121300 ms become
    // 12.13, then 12, then 120. A bomb that is ready again at once gives 0, and one that never was
    // would give 130, the limit of the wait.
    return std::round((run.engine().now() - start) / 10e3) * 10;
  };
  const auto aimed = [this] {
    open({1, 1, 3, 1});
    battle->specialWeapons->press(SpecialWeapons::bomb);
    run.engine().touch(engine::TouchPhase::began, 160, 240);
    // The state is read between the touch and its release, which tells an edition that launches at
    // the press from those that wait for the finger to lift. The release still follows, so that no
    // finger stays down.
    const bool atPress =
        battle->specialWeapons->state(SpecialWeapons::bomb) == SpecialWeapons::State::launched;
    run.engine().touch(engine::TouchPhase::ended, 160, 240);
    return atPress;
  };
  const auto traces = [this] {
    open();
    const auto count = [this] { return battle->field->layer(Layer::decals)->children().size(); };
    const size_t before = count();
    battle->enemies->kill(send(slowEnemy()));
    // The wait is long so that whatever vanishes by itself has gone, and only what stays for good
    // is counted.
    run.wait(160e3);
    return double(count() - before);
  };
  // Cracked, and still whole.
  const auto body = [this] {
    open();
    battle->enemies->kill(send(slowEnemy()));
    run.wait(2000);
    // The body is known by the end of its sequence's name. Where no such sprite lies among the
    // decals the result is 0, the value that the table holds for three of the editions.
    for (const auto& child : battle->field->layer(Layer::decals)->children()) {
      const auto sprite = child.as<engine::Sprite>();
      if (sprite && sprite->sequence().ends_with("Death")) return sprite->frame();
    }
    return 0;
  };
  const auto marker = [this] {
    open();
    // The enemy's window comes first and the weapon's second; what is measured is whether the
    // enemy is still selected after the change.
    battle->windows->show(send(slowEnemy()));
    battle->windows->show(*battle->weapons->placeWeaponOnScreen(1, {160, 300}));
    return battle->windows->ActualSelectedEnemy().isSet();
  };
  const auto silenced = [this] {
    open();
    // Switched off only once the battle is open, and switched on again before returning, because
    // the same game serves the rows that follow.
    run.game().soundFXOn = false;
    const double isHeard = run.game().sounds->effect("click") > 0;
    run.game().soundFXOn = true;
    return isHeard;
  };
  const auto easy = [this] {
    // The difficulty has to be set before the battle opens, as the level's money is read from the
    // opened battle. It goes back to 3 for the other rows. The result is what the battle gives
    // beyond the level's data: 16 or nothing.
    run.game().difficulty = 1;
    open({1, 1, 2, 3});
    run.game().difficulty = 3;
    return battle->level.money - run.game().levelData().setup({1, 1, 2, 3})->startmoney;
  };

  // Each list follows the order of the editions, today's first: the laser in Kepler takes 0.8 of
  // its damage today and all of it in the other four. In the short lambdas the comma makes open()
  // run before the value is read.
  const Difference differences[] = {
      {"nanites for another bonus weapon", {1, 2, 2, 2, 2}, bonusWeapon},
      {"fifth slot empty at first", {0, 0, 1, 1, 1}, [&] { return open(), battle->buyBar->equipped() == 0; }},
      {"weapon 6", {1, 0.25, 0.25, 0.25, 0.25}, [&] { return hit(6, 0); }},
      {"weapon 6 against its resistance", {0, 0.25, 0.25, 0.25, 0.25}, [&] { return hit(6, 6); }},
      {"weapon 7", {1, 0.25, 0.25, 0.25, 0.25}, [&] { return hit(7, 0); }},
      {"weapon 1 against its resistance", {0, 0, 0, 1, 1}, [&] { return hit(1, 1); }},
      {"laser in Kepler", {0.8, 1, 1, 1, 1}, [&] { return hit(2, 0); }},
      {"seconds until the next bomb", {120, 120, 120, 0, 60}, recharge},
      {"bomb on its way before the finger lets go", {0, 0, 0, 0, 1}, aimed},
      {"what a dead enemy leaves for good", {0, 0, 0, 2, 2}, traces},
      {"frame in which its body rests", {0, 0, 0, 2, 2}, body},
      {"marker beside a weapon's window", {0, 0, 0, 1, 1}, marker},
      {"sounds although switched off", {0, 0, 0, 1, 1}, silenced},
      {"more rings on easy", {16, 16, 16, 0, 0}, easy},
      {"roads", {4, 4, 4, 1, 1}, [&] { return open(), double(battle->level.paths.size()); }},
  };
  for (const Difference& difference : differences) {
    // The tolerance serves the rows with fractions; whole numbers differ by far more. A row that
    // fails is named and the rest are still measured.
    EXPECT_NEAR(difference.measure(), difference.values[GetParam()], 0.01) << difference.what;
  }
}

TEST_P(Editions, EndTheirOwnWay) {
  struct End {
    bool hudStays, isSilent;
  };
  // By index: the first three hide the controls and keep the music, the fourth hides them and
  // falls silent, the last keeps them and falls silent.
  constexpr End ends[] = {{false, false}, {false, false}, {false, false}, {false, true}, {true, true}};
  const End& end = ends[GetParam()];
  open();
  // No weapon is placed, so nothing stops this enemy, and it alone decides the battle within the
  // minute.
  campaign::WaveEnemy boss = slowEnemy();
  boss.enemynumber = 16;
  boss.speed = 1;
  send(boss);
  ASSERT_TRUE(run.waitUntil([this] { return battle->isDecided(); }, 60e3));
  // The controls and the music are given two seconds to reach their final state.
  run.wait(2000);
  EXPECT_EQ(battle->gui->alpha > 0, end.hudStays);
  EXPECT_EQ(run.engine().audio->isPlaying(shell::levelMusicChannel), !end.isSilent);
}

// Also where the battle begins without a tap.
TEST_P(Editions, CallAPlayerWhoIsGone) {
  open();
  // Taking the list empties it, so that only sounds started from here on are counted.
  run.engine().audio->takeStarted();
  run.game().timewithoutpush -= 1000;
  run.wait(26e3);
  int calls = 0;
  for (const auto& sound : run.engine().audio->takeStarted()) {
    calls += sound.file.find("are_you_there") != std::string::npos;
  }
  EXPECT_GT(calls, 0);
}

// Whatever an edition changes in the game ends with it.
TEST_P(Editions, LeaveNothingBehind) {
  run.open("newmainmenu");
  const engine::Stage& stage = *run.engine().stage;
  // What the bare menu has on top is the measure for both passes; anything more after a battle was
  // left there by the edition.
  const size_t expected = stage.top->children().size();
  // The battle is left once before it was started, after 700 ms, and once while it runs, after 4
  // seconds, as the two may have different things to clear away.
  for (bool isRunning : {false, true}) {
    run.open(editions[GetParam()], kepler);
    if (isRunning) battle::Player(*battle::currentBattle(run.game())).start();
    run.wait(isRunning ? 4000 : 700);
    run.game().relay("newmainmenu");
    run.wait(100);
    ASSERT_TRUE(run.waitUntil([&] { return run.isShown("newmainmenu"); }, 9000));
    run.wait(3000);
    EXPECT_EQ(stage.scenes->children().size(), 1u);
    EXPECT_EQ(stage.top->children().size(), expected);
    EXPECT_TRUE(run.game().sounds->hearsSwitches);
    EXPECT_EQ(run.game().themedPictures, shell::Themed::all);
  }
}

// Two editions sell lightning coils and shock rings under the same picture.
TEST(OlderBattles, ShowOnePictureForBothBonusWeapons) {
  GameRun run(plainOptions());
  // Of the topmost picture on the buttons of both.
  const auto frames = [&run](const char* edition) {
    run.open(edition, kepler);
    std::vector<int> frames;
    for (const auto& bar : battle::currentBattle(run.game())->gui->children()) {
      if (!bar.as<engine::Group>()) continue;
      for (const auto& slot : bar.as<engine::Group>()->children()) {
        if (slot->name != "Weapon6" && slot->name != "Weapon7") continue;
        frames.push_back(0);
        // Later children lie above earlier ones, so each sprite overwrites the frame of the one
        // below it and the topmost remains. A slot without a sprite would show as 0.
        for (const auto& part : slot.as<engine::Group>()->children()) {
          if (const auto sprite = part.as<engine::Sprite>()) frames.back() = sprite->frame();
        }
      }
    }
    return frames;
  };
  // Today's pictures differ, 1 and 2, which proves that the lookup can tell the two slots apart.
  EXPECT_EQ(frames("level"), (std::vector{1, 2}));
  EXPECT_EQ(frames(editions[1]), (std::vector{5, 5}));
  EXPECT_EQ(frames(editions[2]), (std::vector{5, 5}));
}

// A player's own level pays what its waves say and sends the creeps of the campaign's current world.
TEST(OlderBattles, PlayDownloadedLevels) {
  GameRun run(plainOptions());
  run.open("newmainmenu");
  for (const char* file : {"HXMap.json", "creeps.json"}) {
    std::ifstream stream(folders::source() + "/tests/scripts/web/" + file);
    const std::string content{std::istreambuf_iterator<char>(stream), {}};
    ASSERT_TRUE(run.engine().files->write(engine::Folder::documents, file, content));
  }
  // The level played is no place in the campaign, so the sheet can only come from the record's
  // position: system 1 and world 5 appear as S1_W5 in its name.
  run.game().record.position = {1, 1, 5, 1};
  run.game().play({.battle = "level_original", .mode = shell::Mode::creatorMap, .level = shell::randomLevel});
  ASSERT_TRUE(run.waitUntil([&] { return run.isShown("level_original"); }, 9000));
  const Battle& battle = *battle::currentBattle(run.game());
  EXPECT_FALSE(battle.rules.scorePerKill);
  EXPECT_EQ(battle.level.enemySheet, "images/enemysheets/enemies_G1_S1_W5_level1.png");
  EXPECT_GT(battle.enemies->enemyCount, 0);
}

// The game itself knows none of them.
TEST(OlderScreens, AreNoPartOfTheGame) {
  // The game is put together here by hand, with only its own scenes registered, because GameRun
  // can also open the older editions. The documents go to a new folder, which is removed at the
  // end.
  engine::Options options = plainOptions();
  options.resources = folders::resources();
  options.documents = options.temporary = makeFolder();
  auto engine = engine::Engine::start(options);
  shell::Game game(*engine);
  registerAllScenes(game);
  for (const char* name : editions) {
    if (name == std::string("level")) continue;
    EXPECT_FALSE(game.ways.contains(name));
    EXPECT_THROW(engine->scenes->goTo(name), std::invalid_argument) << name;
  }
  std::filesystem::remove_all(options.documents);
}

// The end of the range is not part of it: five editions give the parameters 0 to 4.
INSTANTIATE_TEST_SUITE_P(All, Editions, testing::Range(0, int(std::size(editions))));

}  // namespace
