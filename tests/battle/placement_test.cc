/*
 * Drags weapons onto the field with single touches and checks where they come to stand, what they
 * cost and when nothing is built. The Drag fixture starts a battle and sends its touches straight
 * to the placement's buttonlistener, past the buy bar. A test calls press, then move or pull, then
 * release, which hands back the new weapon or null. Two derived fixtures repeat this among narrow
 * roads and under the controls at the edges.
 */
#include <gtest/gtest.h>

#include "tests/battle/fixture.h"

namespace battle {
namespace {

constexpr float grip = 62;  // the weapon hangs this far above the finger

// Drags of a plasma cannon over a field whose path runs from 50, 150 to 250, 150.
struct Drag : testing::Test {
  // Has to stay before button, which is made in this run's view when the members are initialised.
  BattleRun run;
  Ref<engine::Node> button = run.view()->circle(20);

  // The usual level holds a single enemy, and the next wave would be 1,000,000 away, so nothing
  // disturbs the drags.
  explicit Drag(Level level = smallLevel({waveOf(1, {}, 1'000'000)}), Rules rules = {})
      : run(std::move(level), rules) {
    run.start();
  }

  // Takes the place meant for the weapon and puts the finger 62 lower on the screen, so tests can
  // speak of field places only. id tells one finger from another.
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
      // The last step has the factor 1 and ends exactly on the target. A pull over 48 moves 1.6 at
      // a time, fine enough to meet each obstacle on the way.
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
  // The other controls are closed during a drag and open again after the release.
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
  // The finger is 2 below the middle of the path, but the weapon stays at the border on the side
  // it came from, one path radius and one preview radius away.
  EXPECT_NEAR(weapon->position.y, 150 + pathRadius + previewRadius, 1);

  press({100, 200});
  pull({100, 200}, {100, 110});  // across it
  weapon = release({100, 110});
  ASSERT_TRUE(weapon);
  // At 40 above the middle of the path there is room again, so the weapon is back at the place the
  // finger points to.
  EXPECT_NEAR(weapon->position.y, 110, 0.5);

  press({100, 60});
  pull({100, 60}, {101, 108});  // onto the last one
  const Weapon* second = release({101, 108});
  ASSERT_TRUE(second);
  // An obstacle that is a weapon keeps the new one off by its own radius, in whatever direction
  // that is.
  EXPECT_NEAR(getDistance(second->position, weapon->position), placedRadius + previewRadius, 1);

  run.battle().weapons->startWeaponSale(*weapon);
  // Ends the sale at once. The next weapon goes only 24 beside the sold one's x, which shows that
  // its place is free again.
  run.battle().weapons->speedUp(*weapon);
  press({56, 112});
  move({76, 112});
  const Weapon* third = release({76, 112});
  ASSERT_TRUE(third);
  EXPECT_NEAR(third->position.x, 76, 0.5);
}

TEST_F(Drag, KeepsTheWeaponInSight) {
  // The bar is measured on the screen, so its lower edge is brought into the field's own measure
  // before it is compared.
  const float top = run.battle().field->toField({0, Hud::barBottom(run.game())}).y;
  // In each row the finger points out of sight, and the weapon must stop where its whole preview
  // circle still fits: below the top bar, or between 0 and 320 across.
  for (const auto& [finger, place] :
       std::vector<std::pair<Point, Point>>{{{100, -60}, {100, top + previewRadius}},
                                            {{-5, 60}, {previewRadius, 60}},
                                            {{330, 300}, {320 - previewRadius, 300}}}) {
    press({100, 60});
    move(finger);
    const Weapon* weapon = release(finger);
    ASSERT_TRUE(weapon);
    EXPECT_NEAR(getDistance(weapon->position, place), 0, 0.5);
  }
}

// Roads in three rows, with room for weapons between them.
struct DragAmongRoads : Drag {
  // Static, because it is called for the base class's constructor, before this object exists.
  static Level rows() {
    Level level = smallLevel({waveOf(1, {}, 1'000'000)});
    level.paths = {{{50, 150}, {250, 150}, {250, 190}, {50, 190}, {50, 230}, {250, 230}}};
    return level;
  }
  DragAmongRoads() : Drag(rows()) {}
};

TEST_F(DragAmongRoads, TheWeaponStandsAtTheFreePlaceNearestToTheFinger) {
  constexpr float edge = pathRadius + previewRadius;
  // Rows are 40 apart. Each finger is 2 or 3 from the middle of a row, and the weapon must end on
  // the side where the finger is, even though the pull starts below all the rows and has to cross
  // some of them. The x values differ so that earlier weapons are not in the way.
  for (const auto& [finger, place] : std::vector<std::pair<Point, Point>>{{{150, 152}, {150, 150 + edge}},
                                                                          {{120, 188}, {120, 190 - edge}},
                                                                          {{100, 227}, {100, 230 - edge}},
                                                                          {{200, 233}, {200, 230 + edge}}}) {
    press({20, 300});
    pull({20, 300}, finger);
    const Weapon* weapon = release(finger);
    ASSERT_TRUE(weapon);
    EXPECT_NEAR(getDistance(weapon->position, place), 0, 0.5) << finger.x << ", " << finger.y;
  }
}

struct DragAmongControls : Drag {
  static Rules allControls() {
    Rules rules;
    rules.specialWeapons = {true, true, true};
    rules.bonusButton = rules.tacticBox = true;
    rules.helpButton = false;
    return rules;
  }
  DragAmongControls() : Drag(smallLevel({waveOf(1, {}, 1'000'000)}), allControls()) {}
};

TEST_F(DragAmongControls, EveryWeaponCanBeTapped) {
  run.wait(5000);  // until all controls have come in
  for (Point control :
       {Point{304, 48}, {295, 110}, {295, 180}, {295, 250}, {300, 372}, {8, 56}, {160, 399}}) {
    // The controls are given by their places on the screen and turned into field places, as a
    // weapon is to be built right under each.
    const Point place = run.battle().field->toField(control);
    press({100, 300});
    pull({100, 300}, place);
    Weapon* weapon = release(place);
    ASSERT_TRUE(weapon);
    // The tap goes to where the weapon really stands, which may be beside the place asked for. If
    // a control still covered it, the control would take the tap.
    run.tap(run.battle().field->toScreen(weapon->position));
    EXPECT_EQ(run.battle().windows->weapon().get(), weapon) << control.x << ", " << control.y;
    // A tap while a window is open may only close it, so the next round has to begin without one.
    run.battle().windows->close();
    run.wait(1000);
  }
}

TEST_F(Drag, BuildsNothing) {
  press({100, 220});
  // 3 across and 4 up make a distance of 5, which still counts as a tap. The drags by 10 further
  // down do build.
  move({103, 216});
  EXPECT_FALSE(release({103, 216})) << "after a tap with a soft finger";

  press({100, 220});
  move({100, 460});
  EXPECT_FALSE(release({100, 460})) << "below the line";

  const int price = run.battle().data.weaponInfo.weapon(1).costs;
  // Leaves one less than the price, so the single ring that comes during the last drag is exactly
  // enough.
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
  // Lifting the second finger must neither build at 210, 300 nor end the first finger's drag.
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
  // One hit by an enemy with this index has to be enough, although the reactor starts with 3, and
  // it breaks off the drag while the finger is still down.
  run.battle().hitReactor(boss);
  EXPECT_FALSE(run.battle().placement->isDragging());
  move({100, 240});
  EXPECT_FALSE(release({100, 240}));
  // After an ordinary release the controls would be open again by now; once the battle is decided
  // they stay closed.
  EXPECT_FALSE(run.battle().isOpen());
}

}  // namespace
}  // namespace battle
