// A finger on the editor's screens: what it changes, and what it must leave alone.
#include <gtest/gtest.h>

#include "levelcreator/draft.h"
#include "levelcreator/own_battle.h"
#include "levelcreator/scenes.h"
#include "tests/tools/game_run.h"

namespace levelcreator {
namespace {

using engine::Bounds;
using engine::Node;
using engine::Ref;

// The helpers look up a control by its name but hand the engine only a place on the stage, as a
// finger does. The level in the constructor has four waves and path 1, and the tests count on
// both.
class Editor : public testing::Test {
 protected:
  Editor() : run(plainOptions()) {
    run.open("newmainmenu");
    draft().level = {.maxwaves = 4, .theusedexistingpathnumber = 1};
    addMissingWaves(draft().level);
  }
  Draft& draft() { return draftOf(run.game()); }
  // This follows actualwaveindex, so after a step to another wave the same call gives another
  // wave, and row(1) is then the first row there. Rows count from 1, like the names of their
  // cells: row(9) belongs to "hp9".
  PlayerLevelWave& wave() { return draft().shownWave(); }
  EnemyRow& row(int number) { return wave().rows[number - 1]; }

  // The control that a finger would meet: the last one of this name.
  Ref<Node> find(const std::string& name) {
    // A missing control throws instead of giving null. The test ends with the name in its message,
    // and EXPECT_THROW can check that a control is not there.
    Ref<Node> found;
    search(run.engine().stage->scenes, name, found);
    if (!found) throw std::runtime_error("there is no " + name);
    return found;
  }
  void tap(const std::string& name) { run.tap(find(name)->stageBounds().centre()); }
  // The place is measured once, before the touch, so the finger is lifted where it was set down
  // even if the screen has changed meanwhile.
  void hold(const std::string& name, double ms) {
    const engine::Point place = find(name)->stageBounds().centre();
    run.engine().touch(engine::TouchPhase::began, place.x, place.y);
    run.wait(ms);
    run.engine().touch(engine::TouchPhase::ended, place.x, place.y);
    run.wait(50);
  }
  // One of `count` things side by side.
  void pick(const std::string& field, int thing, int count) {
    // The tap goes to the middle of the chosen part: thing 2 of 12 in a box 240 wide lies 240 *
    // 1.5 / 12 = 30 from its left edge.
    const Bounds box = find(field)->stageBounds();
    run.tap(box.left + box.width() * (thing - 0.5f) / count, box.centre().y);
  }
  // Buttons count from 1, while the alert's list of names counts from 0: answer(2) presses
  // buttons[1]. A failed ASSERT leaves only this helper, and the test goes on.
  void answer(int button) {
    ASSERT_TRUE(run.engine().dialogs->openAlert());
    run.engine().dialogs->choose(button);
    run.wait(100);
  }

  GameRun run;

 private:
  // A parent is looked at before its children, and each later match replaces the one before. A
  // node that is hidden or fully transparent ends the search there, with everything below it.
  static void search(const Ref<Node>& node, const std::string& name, Ref<Node>& found) {
    if (!node->visible || node->alpha <= 0) return;
    if (node->name == name) found = node;
    if (auto group = node.as<engine::Group>()) {
      for (const auto& child : group->children()) search(child, name, found);
    }
  }
};

TEST_F(Editor, NumbersRunToTheirLimitAndNoFurther) {
  run.open(scenes::settings);
  PlayerLevel& level = draft().level;
  struct Setting {
    const char* key;
    int PlayerLevel::*value;
    int limit;
  };
  // The order counts. Each minus key starts from the limit that its plus key has just reached, so
  // its single tap still has room to move: 2000 to 1999, 200 to 199.
  for (const Setting& one : {Setting{"plus", &PlayerLevel::ringsatstart, 2000},
                             {"minus", &PlayerLevel::ringsatstart, 20},
                             {"plus3", &PlayerLevel::maxwaves, 200},
                             {"minus3", &PlayerLevel::maxwaves, 2}}) {
    const int before = level.*one.value;
    tap(one.key);
    EXPECT_EQ(std::abs(level.*one.value - before), 1) << one.key;
    hold(one.key, 40000);
    EXPECT_EQ(level.*one.value, one.limit) << one.key;
  }

  draft().actualwaveindex = 3;
  level.maxwaves = 10;
  run.open(scenes::waves);
  // Key names mean something else on each screen. On the settings, minus3 lowered maxwaves and
  // minus the ringsatstart; here minus lowers maxwaves and minus3 the enemycount.
  hold("minus", 3000);
  EXPECT_EQ(level.maxwaves, 3) << "the shown wave stays";
  EXPECT_EQ(level.waves.size(), 10u) << "and those behind the number are kept";
  hold("minus3", 3000);
  EXPECT_EQ(wave().enemycount, 1);
  hold("plus5", 30000);
  EXPECT_EQ(wave().waveSpawnTime, 240000);

  row(1).speed = 5000;  // as a level from elsewhere may have it
  struct Cell {
    const char *name, *key;
    int EnemyRow::*value;
    int limit;
  };
  // A tap on a cell chooses what the shared plus and minus keys change. The speed starts at 5000,
  // above the range: plus must neither raise it nor pull it down, and minus must then lead it down
  // to 10. The other way round, plus would start from 10 and prove nothing about 5000.
  for (const Cell& one : {Cell{"hp1", "neutralplus", &EnemyRow::hitpoints, 999999},
                          {"speed1", "neutralplus", &EnemyRow::speed, 5000},
                          {"speed1", "neutralminus", &EnemyRow::speed, 10},
                          {"rings1", "neutralminus", &EnemyRow::deathmoney, 1},
                          {"spawntime1", "neutralminus", &EnemyRow::spawntime, 150}}) {
    tap(one.name);
    hold(one.key, 100000);
    EXPECT_EQ(row(1).*one.value, one.limit) << one.name << " " << one.key;
  }
  row(1).speed = 5000;
  tap("speed1");
  tap("neutralminus");
  EXPECT_EQ(row(1).speed, 999) << "one step leads back into the range";
}

// A finger that stayed too long on the plus key is no reason for a battle of 200 waves.
TEST_F(Editor, AsManyWavesArePlayedAsWereAskedFor) {
  PlayerLevel& level = draft().level;
  // Wave 3 gets a mark before the number of waves falls to 2, to show later that it was kept.
  level.waves[2].enemycount = 7;
  run.open(scenes::settings);
  hold("minus3", 5000);
  run.open(scenes::waves);
  EXPECT_EQ(level.maxwaves, 2);
  ASSERT_TRUE(draft().save());
  run.restart();
  run.open(scenes::home);
  playLevel(run.game());
  ASSERT_TRUE(run.waitUntil([&] { return run.isShown(scenes::battle); }, 20000));
  EXPECT_EQ(battle::Player(*battle::currentBattle(run.game())).report().waves, 2);

  run.open(scenes::settings);
  EXPECT_EQ(draft().level.maxwaves, 2);
  // With maxwaves at 3 again, plus2 can reach wave 3. Its 7 enemies have come through the lower
  // number, the save and the restart.
  tap("plus3");
  run.open(scenes::waves);
  tap("plus2");
  tap("plus2");
  EXPECT_EQ(draft().actualwaveindex, 3);
  EXPECT_EQ(wave().enemycount, 7) << "it has waited";
  run.open(scenes::settings);
  // The number goes from 3 to 6, but the level was built with four waves. Waves 5 and 6 must exist
  // in the battle although the waves screen was not opened again.
  for (int i = 0; i < 3; ++i) tap("plus3");
  ASSERT_TRUE(draft().save());
  EXPECT_EQ(returnWave(draft().level).size(), 6u) << "also without another look at the editor";
}

TEST_F(Editor, ARowThatIsNotPlayedTakesNothing) {
  // Only rows 1 to 5 are played now, so row 9 stands for a row beyond the count.
  wave().enemycount = 5;
  run.open(scenes::waves);
  const PlayerLevelWave before = wave();
  tap("hp9");
  tap("neutralplus");
  tap("color_9");
  EXPECT_THROW(find("colorbutton"), std::runtime_error);
  tap("hp2");
  tap("neutralplus");
  // What is copied is the 6 that hp2 has after one step up from 5. It must go neither into row 9
  // nor into a speed; the other hitpoints cell, hp4, takes it.
  tap("copy");
  tap("hp9");
  tap("paste");
  tap("speed2");
  tap("paste");  // from another column
  EXPECT_EQ(row(9), before.rows[8]);
  EXPECT_EQ(row(2).speed, before.rows[1].speed);
  tap("hp4");
  tap("paste");
  EXPECT_EQ(row(4).hitpoints, 6);
}

TEST_F(Editor, BossesAndImmuneEnemiesHaveTheirOwnColor) {
  draft().level = {.usedenemysheet = 8};
  run.open(scenes::waves);
  // An alert after the tap means that the color is fixed, and it is closed again so that it does
  // not catch the next tap. Without an alert the window of colors stays open, which the end of
  // this test uses.
  const auto colorIsLocked = [&] {
    tap("color_13");
    const bool isLocked = run.engine().dialogs->openAlert() != nullptr;
    if (isLocked) answer(1);
    return isLocked;
  };
  const auto openEnemies = [&] {
    run.tap(find("color_13")->stageBounds().left - 20, find("color_13")->stageBounds().centre().y);
  };

  openEnemies();
  pick("bosses", 10, 10);
  EXPECT_EQ(row(13).bossnumber, 32);
  EXPECT_EQ(row(13).enemies, 4) << "what stood there stays";
  EXPECT_TRUE(colorIsLocked());

  openEnemies();
  // Picking an ordinary kind also ends the boss. Kind 2 brings its own resistance and color on
  // this sheet; kind 5 brings no resistance and frees the color.
  pick("enemies", 2, 12);
  EXPECT_FALSE(row(13).isBoss());
  EXPECT_EQ(row(13).resistance, 2);
  EXPECT_EQ(row(13).colorID, 3);
  EXPECT_TRUE(colorIsLocked());

  openEnemies();
  pick("enemies", 5, 12);
  EXPECT_EQ(row(13).resistance, 0);
  EXPECT_FALSE(colorIsLocked());
  // The last color, 100, lies in the lower right corner. The drag afterwards starts on the first
  // color and ends 60 below the window, so a choice made at the touch instead of the release would
  // show.
  const Bounds colors = find("colorbutton")->stageBounds();
  run.tap(colors.right - 3, colors.bottom - 3);
  EXPECT_EQ(row(13).colorID, 100);

  // A finger that leaves the colours has chosen none.
  run.drag({colors.left + 3, colors.top + 3}, {colors.left + 3, colors.bottom + 60});
  EXPECT_EQ(row(13).colorID, 100);
}

TEST_F(Editor, AnotherSheetChangesWhoResistsAndNoColor) {
  // This row is in wave 3 while the settings are open, so a change that reached only the shown
  // wave would fail here.
  EnemyRow& other = draft().level.waves[2].rows[0];
  other.colorID = 77;
  draft().level.usedenemysheet = 6;
  run.open(scenes::settings);
  tap("plus2");
  // The step from sheet 6 to 7 makes this kind resist. The battle then gets color 4, but the row
  // keeps its 77, and so the step back to sheet 6 can show it again.
  EXPECT_EQ(other.resistance, 1);
  EXPECT_EQ(returnWave(draft().level)[2].enemies[0].colorID, 4) << "the battle warns of it";
  tap("minus2");
  EXPECT_EQ(other.resistance, 0);
  EXPECT_EQ(other.colorID, 77);
}

TEST_F(Editor, WavesAreCopiedAndNoWorkIsLostUnasked) {
  run.open(scenes::waves);
  row(1).hitpoints = 77;
  tap("copywave");
  // The change after copying shows that the copied wave is a value of its own: 77 is pasted, while
  // wave 1 keeps 78 to the end.
  row(1).hitpoints = 78;
  tap("plus2");
  tap("pastewave");
  EXPECT_EQ(draft().level.waves[1].rows[0].hitpoints, 77) << "a blank wave gives way at once";
  // One changed number is enough to make the wave worth a question. Button 1 leaves the 99, button
  // 2 brings back the 5 of the copied wave.
  row(2).hitpoints = 99;
  tap("pastewave");
  ASSERT_TRUE(run.engine().dialogs->openAlert());
  EXPECT_EQ(run.engine().dialogs->openAlert()->buttons[1], "Paste wave");
  answer(1);
  EXPECT_EQ(row(2).hitpoints, 99);
  tap("pastewave");
  answer(2);
  EXPECT_EQ(row(2).hitpoints, 5);
  tap("clearwave");
  answer(1);
  EXPECT_EQ(row(1).hitpoints, 77);
  tap("clearwave");
  answer(2);
  EXPECT_EQ(wave(), blankWave(1));
  EXPECT_EQ(draft().level.waves[0].rows[0].hitpoints, 78);
}

// The window for enemies leaves the numbers in reach.
TEST_F(Editor, ANumberChangedBesideAnOpenWindowStays) {
  run.open(scenes::waves);
  tap("hp5");
  tap("enemytochange5");
  EXPECT_THROW(find("plus2"), std::runtime_error) << "it would shine through when the screen changes";
  tap("neutralplus");
  // The kind is picked after the hitpoints went from 5 to 6. A window that wrote back the whole
  // row as it was at opening would undo that step.
  pick("enemies", 3, 11);
  EXPECT_EQ(row(5).enemies, 3);
  EXPECT_EQ(row(5).hitpoints, 6);
  tap("closepopup");
  tap("plus2");
  EXPECT_EQ(draft().actualwaveindex, 2);
}

// Whatever map was looked at last.
TEST_F(Editor, PortalsAreThoseOfTheLevelsOwnMap) {
  draft().level.theusedexistingpathnumber = 72;  // four of them
  for (EnemyRow& enemy : wave().rows) enemy.spawnpoint = 4;
  run.game().run.casual.map = 1;
  run.open(scenes::waves);
  // All rows are at 4, the last portal of this map, so plus4 changes nothing. minus4 moves the
  // whole wave by one, which the first and the last row show.
  tap("plus4");
  EXPECT_EQ(row(13).spawnpoint, 4);
  tap("minus4");
  EXPECT_EQ(row(1).spawnpoint, 3);
  EXPECT_EQ(row(13).spawnpoint, 3);

  draft().level.theusedexistingpathnumber = 22;  // two
  // Opening the screen is enough to bring portal 3 down to 2, the highest this map has.
  run.open(scenes::waves);
  EXPECT_EQ(row(1).spawnpoint, 2);
}

TEST_F(Editor, TheWayHomeLosesNothing) {
  ASSERT_TRUE(draft().save());
  run.open(scenes::waves);
  tap("hp1");
  tap("neutralplus");
  // The scenes stand in the order in which the back key passes them. Nothing calls save() after
  // the hitpoints changed, so the way home itself must have stored them before the restart.
  for (const char* scene : {scenes::settings, scenes::path, scenes::home}) {
    run.engine().key("back", true);
    run.engine().key("back", false);
    ASSERT_TRUE(run.waitUntil([&] { return run.isShown(scene); }, 5000)) << scene;
    if (scene == scenes::path) tap("right");
  }
  EXPECT_EQ(row(1).hitpoints, 6);
  EXPECT_EQ(draft().level.theusedexistingpathnumber, 2);
  run.restart();
  run.open(scenes::home);
  EXPECT_EQ(row(1).hitpoints, 6);
}

}  // namespace
}  // namespace levelcreator
