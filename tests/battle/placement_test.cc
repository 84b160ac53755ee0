#include <gtest/gtest.h>

#include "tests/battle/fixture.h"

namespace battle {
namespace {

constexpr float grip = 62;  // the weapon hangs this far above the finger

// Drags of a plasma cannon over a field whose path runs from 50, 150 to 250, 150.
struct Drag : testing::Test {
  BattleRun run{smallLevel({waveOf(1, {}, 1'000'000)})};
  Ref<engine::Node> button = run.view()->circle(20);

  Drag() { run.start(); }

  void touch(engine::TouchPhase phase, Point onField, int id = 1) {
    const Point finger = run.battle().field->toScreen(onField) + Point{0, grip};
    run.battle().placement->buttonlistener(
        1, {.phase = phase, .id = id, .x = finger.x, .y = finger.y, .target = button});
  }
  void press(Point place) { touch(engine::TouchPhase::began, place); }
  void move(Point place) {
    touch(engine::TouchPhase::moved, place);
    run.wait(200);
  }
  // Moves like a finger, not in one jump.
  void pull(Point from, Point to) {
    for (int step = 1; step <= 30; ++step) {
      touch(engine::TouchPhase::moved, from + (to - from) * (step / 30.f));
      run.wait(17);
    }
  }
  // What has been built when the finger is lifted.
  Weapon* release(Point place) {
    const size_t before = weapons().size();
    touch(engine::TouchPhase::ended, place);
    run.wait(50);  // until the buttons work again
    return weapons().size() > before ? weapons().back().get() : nullptr;
  }
  const std::vector<Ref<Weapon>>& weapons() { return run.battle().weapons->all(); }
};

TEST_F(Drag, BuildsWhereTheFingerPointsAndPays) {
  const int money = run.battle().purse.money();
  press({100, 300});
  EXPECT_FALSE(run.battle().isOpen());
  move({100, 220});
  const Weapon* weapon = release({100, 220});
  ASSERT_TRUE(weapon);
  EXPECT_NEAR(weapon->position.x, 100, 0.5);
  EXPECT_NEAR(weapon->position.y, 220, 0.5);
  EXPECT_EQ(run.battle().purse.money(), money - weapon->weaponInfo->costs);
  EXPECT_TRUE(run.battle().isOpen());
}

TEST_F(Drag, SlidesAlongObstaclesAndJumpsOverThem) {
  press({150, 200});
  pull({150, 200}, {150, 152});  // onto the path
  Weapon* weapon = release({150, 152});
  ASSERT_TRUE(weapon);
  EXPECT_NEAR(weapon->position.y, 150 + pathRadius + previewRadius, 1);

  press({100, 200});
  pull({100, 200}, {100, 110});  // across it
  weapon = release({100, 110});
  ASSERT_TRUE(weapon);
  EXPECT_NEAR(weapon->position.y, 110, 0.5);

  press({100, 60});
  pull({100, 60}, {101, 108});  // onto the last one
  const Weapon* second = release({101, 108});
  ASSERT_TRUE(second);
  EXPECT_NEAR(getDistance(second->position, weapon->position), placedRadius + previewRadius, 1);

  run.battle().weapons->startWeaponSale(*weapon);
  run.battle().weapons->speedUp(*weapon);
  press({56, 112});
  move({76, 112});
  const Weapon* third = release({76, 112});
  ASSERT_TRUE(third);
  EXPECT_NEAR(third->position.x, 76, 0.5);
}

TEST_F(Drag, KeepsTheWeaponInSight) {
  const float top = run.battle().field->toField({0, Hud::barBottom(run.game())}).y;
  for (const auto& [finger, place] :
       std::vector<std::pair<Point, Point>>{{{100, -60}, {100, top + previewRadius}},
                                            {{-5, 60}, {previewRadius, 60}},
                                            {{330, 60}, {320 - previewRadius, 60}}}) {
    press({100, 60});
    move(finger);
    const Weapon* weapon = release(finger);
    ASSERT_TRUE(weapon);
    EXPECT_NEAR(getDistance(weapon->position, place), 0, 0.5);
  }
}

TEST_F(Drag, LeavesNoWeaponUnderTheButtonsOfTheCorners) {
  for (float x : {16.f, 304.f}) {
    const Point button = run.battle().field->toField({x, Hud::barBottom(run.game()) + 16});
    press({100, 220});
    pull({100, 220}, button);
    const Weapon* weapon = release(button);
    ASSERT_TRUE(weapon);
    const Point away = weapon->position - button;
    EXPECT_GE(std::max(std::abs(away.x), std::abs(away.y)), 16 + previewRadius / 2);
  }
}

TEST_F(Drag, BuildsNothing) {
  press({100, 220});
  move({103, 216});
  EXPECT_FALSE(release({103, 216})) << "after a tap with a soft finger";

  press({100, 220});
  move({100, 460});
  EXPECT_FALSE(release({100, 460})) << "below the line";

  const int price = run.battle().data.weaponInfo.weapon(1).costs;
  run.battle().purse.addMoney(price - 1 - run.battle().purse.money());
  press({100, 220});
  move({100, 230});
  EXPECT_FALSE(release({100, 230})) << "without the money";

  press({100, 220});
  move({100, 230});
  run.battle().purse.addMoney(1);
  run.wait(20);
  EXPECT_TRUE(release({100, 230})) << "the money has come during the drag";
}

TEST_F(Drag, IsNotDisturbedByASecondFinger) {
  press({100, 220});
  touch(engine::TouchPhase::began, {200, 300}, 2);
  touch(engine::TouchPhase::moved, {210, 300}, 2);
  touch(engine::TouchPhase::ended, {210, 300}, 2);
  move({100, 230});
  const Weapon* weapon = release({100, 230});
  ASSERT_TRUE(weapon);
  EXPECT_NEAR(weapon->position.y, 230, 0.5);
}

TEST_F(Drag, EndsWithTheReactor) {
  run.battle().purse.addMoney(100);
  press({100, 220});
  move({100, 230});
  Enemy boss;
  boss.enemyIndex = 16;
  run.battle().hitReactor(boss);
  EXPECT_FALSE(run.battle().placement->isDragging());
  move({100, 240});
  EXPECT_FALSE(release({100, 240}));
  EXPECT_FALSE(run.battle().isOpen());
}

}  // namespace
}  // namespace battle
