// The controls around the field, played with a finger.
#include <gtest/gtest.h>

#include <algorithm>
#include <limits>
#include <set>

#include "fixture.h"

namespace battle {
namespace {

// Buttons of the detail windows and of the top bar.
constexpr Point upgradeButton = {160, 437}, sellButton = {228, 437}, speedUpButton = {92, 437},
                attackButton = {160, 437};
// These are places on the screen. A tap on bareField meets no control, weapon or enemy in these
// tests, so all it can do is close an open window.
constexpr Point waveButton = {303, 48}, pauseButton = {16, 16}, bareField = {20, 380};

// Walks the whole tree under the view, each node before its children, and keeps the nodes of this
// Kind that say they are shown. The result is in the order of the tree, not from left to right, so
// a caller that compares places may have to sort them.
template <class Kind>
std::vector<engine::Ref<Kind>> shown(BattleRun& run) {
  std::vector<engine::Ref<Kind>> found;
  std::function<void(const engine::Ref<engine::Node>&)> look = [&](const engine::Ref<engine::Node>& node) {
    if (auto one = node.as<Kind>(); one && one->isShown()) found.push_back(one);
    if (auto group = node.as<engine::Group>()) {
      for (const auto& child : group->children()) look(child);
    }
  };
  look(run.view());
  return found;
}
// Equal texts fall together in the set; placesOf keeps one entry for each of them.
std::set<std::string> shownTexts(BattleRun& run) {
  std::set<std::string> texts;
  for (const auto& text : shown<engine::Text>(run)) texts.insert(text->text());
  return texts;
}
// The whole text has to match, so a number with a blank behind it is not found by the number
// alone. The top bar's test tells the score from the other balances in this way.
std::vector<engine::Bounds> placesOf(BattleRun& run, const std::string& text) {
  std::vector<engine::Bounds> places;
  for (const auto& one : shown<engine::Text>(run)) {
    if (one->text() == text) places.push_back(one->stageBounds());
  }
  return places;
}
bool shows(BattleRun& run, const std::string& text) { return shownTexts(run).contains(text); }

// Enemies that stay for the length of a test.
campaign::Waves slowWaves(int count = 3, int hitpoints = 5000) {
  // Two equal waves, so that a second one is left to be called. With 20000 between them it does
  // not come by itself during a short test.
  const campaign::Wave wave = waveOf(count, {.speed = 400, .spawntime = 100, .hitpoints = hitpoints}, 20000);
  return {wave, wave};
}

// Writes down which windows the battle asks for. Pause and tutorial stop the battle here, in
// open(); the bonus window is only noted, because the battle is paused for it without help from
// the overlay. The list belongs to the test and has to be declared before the BattleRun, so that
// it outlives the battle.
struct Overlay : Overlays {
  explicit Overlay(Battle& battle, std::vector<std::string>& opened) : battle(battle), opened(opened) {}
  void showMissionEndScreen(Result result) override {
    opened.push_back(result == Result::won ? "won" : "failed");
  }
  void handleThePauseScreen() override { open("pause"); }
  void handleTheTutorialScreen() override { open("tutorial"); }
  void showBWwindow() override { opened.push_back("bonus"); }
  // Closing the bonus window is what lets the battle go on, and the bonus slot's test tells an
  // exchange from a refusal by this.
  void deleteBWwindow() override { battle.resumegame(); }
  void open(const char* name) {
    opened.push_back(name);
    battle.pausegame();
  }
  Battle& battle;
  std::vector<std::string>& opened;
};

// Every slot that a level offers can be reached where it is drawn.
TEST(BuyBar, OffersTheWeaponsOfTheLevel) {
  for (int count = 1; count <= 5; ++count) {
    Level level = smallLevel(slowWaves());
    level.weaponsallowed = count;
    BattleRun run(std::move(level));
    run.start();
    std::vector<int> built;
    // Sixteen drags start 20 apart over the whole width of the bar, more than one for each slot,
    // and end 16 apart on the field, from 38 to 278.
    for (float x = 10; x < 320; x += 20) {
      run.drag({x, 426}, {30 + 0.8f * x, 330});
      const auto weapons = run.player().report().weapons;
      // Only a change of type is noted. A slot that is hit twice counts once, and a drag that
      // builds nothing leaves the last weapon as it was and adds nothing either.
      if (!weapons.empty() && (built.empty() || built.back() != weapons.back().type))
        built.push_back(weapons.back().type);
    }
    // The types must come as 1, 2, 3 and so on from left to right, so a slot too many, a missing
    // one and a wrong order all fail.
    std::vector<int> expected;
    for (int type = 1; type <= count; ++type) expected.push_back(type);
    EXPECT_EQ(built, expected) << count << " weapons";
  }
}

TEST(WaveBar, HasRoomForEveryNumberOfWaves) {
  for (const int count : {3, 12, 120}) {
    Level level = smallLevel(campaign::Waves(count, waveOf(1, {.speed = 400}, 50)));
    // Up to 120 enemies may get through while the waves are counted, and the battle must not be
    // lost before the last wave has started.
    level.reactorHealth = 1000;
    BattleRun run(std::move(level));
    run.start();
    ASSERT_TRUE(run.waitUntil([&] { return run.battle().waves.started() == count; }, 60000)) << count;
    run.wait(50);
    // Once every wave has started, the number of started waves equals the number of all waves, so
    // the same text is there twice.
    auto numbers = placesOf(run, std::to_string(count));
    ASSERT_EQ(numbers.size(), 2u) << count;
    // Afterwards the first entry is the number left of the slash, whatever the order in the tree.
    std::ranges::sort(numbers, {}, &engine::Bounds::left);
    EXPECT_GE(numbers[1].left - numbers[0].right, 3) << count << ": the slash stands between them";
    constexpr float buttonLeft = 287, buttonRight = 319;
    // The plate behind the numbers is found by its shape: flat, at least 1 wider than the numbers
    // on either side, and within the button. Numbers from 292 to 314 would need a plate that
    // begins at 291 or before and ends at 315 or after, but stays between 287 and 319.
    const auto holdsBoth = [&](const engine::Ref<engine::Shape>& plate) {
      const engine::Bounds box = plate->stageBounds();
      return box.height() < 12 && box.left <= numbers[0].left - 1 && box.right >= numbers[1].right + 1 &&
             box.left > buttonLeft && box.right < buttonRight;
    };
    EXPECT_TRUE(std::ranges::any_of(shown<engine::Shape>(run), holdsBoth)) << count;
  }
}

// A level from elsewhere, or a very long battle.
TEST(TopBar, KeepsTheLargestBalancesApart) {
  constexpr int most = std::numeric_limits<int>::max();
  Level level = smallLevel(slowWaves());
  level.reactorHealth = 5000;
  BattleRun run(std::move(level), {}, {.nanites = most});
  run.start();
  // The level's 1000 are in the purse already, so a plain sum would overflow an int. The texts
  // below must still show exactly the largest int, which means that the balance stops there.
  run.battle().purse.addReward(most, most);
  run.battle().hud->fadeIn();
  run.wait(2000);
  // These two are not sorted: the comparisons below count on the left one coming first in the
  // tree.
  const auto places = placesOf(run, std::to_string(most));
  ASSERT_EQ(places.size(), 2u);  // a blank follows the score
  const auto score = placesOf(run, std::to_string(most) + " ");
  ASSERT_EQ(score.size(), 1u);
  EXPECT_LT(score[0].right, places[0].left);
  EXPECT_LT(places[0].right + 12, places[1].left) << "the rings' sign stands between them";
  const auto hits = placesOf(run, "5000");
  ASSERT_EQ(hits.size(), 1u);
  EXPECT_LE(hits[0].width(), 22) << "on the reactor's light";
}

TEST(DetailWindows, WorkOnTheWeapon) {
  BattleRun run(smallLevel(slowWaves()));
  run.start();
  Player player = run.player();
  ASSERT_TRUE(player.place(1, {150, 224}));
  const campaign::WeaponInfo& info = run.battle().data.weaponInfo.weapon(1);
  // The first weapon built is the first in the list, and no other is placed in this test.
  const Weapon& weapon = *run.battle().weapons->all()[0];

  run.tap({150, 224});
  run.wait(400);
  EXPECT_TRUE(shows(run, info.name));
  EXPECT_TRUE(shows(run, "level 1"));
  // The price is shown with a blank behind it, and shows() compares whole texts.
  EXPECT_TRUE(shows(run, std::to_string(info.level(2).upgradeCosts) + " "));

  run.tap(speedUpButton);
  EXPECT_EQ(weapon.state, WeaponState::ready) << "nothing runs that could be faster";
  int money = player.report().money;
  run.tap(upgradeButton);
  EXPECT_EQ(weapon.state, WeaponState::upgrading);
  EXPECT_EQ(player.report().money, money - info.level(2).upgradeCosts);
  // A weapon that is being upgraded cannot be sold; the tap must not break off the upgrade.
  run.tap(sellButton);
  EXPECT_EQ(weapon.state, WeaponState::upgrading);
  int nanites = run.game().nanites();
  // Speeding up ends the upgrade at once and costs the nanites of the level that is being reached,
  // here level 2.
  run.tap(speedUpButton);
  EXPECT_EQ(weapon.level, 2);
  EXPECT_EQ(run.game().nanites(), nanites - info.level(2).nanitesCosts);
  EXPECT_TRUE(shows(run, "level 2"));

  // Selling needs no speed-up, but takes nobody's nanites either when there are too few.
  run.battle().purse.addNanites(1 - run.game().nanites());
  run.tap(sellButton);
  EXPECT_EQ(weapon.state, WeaponState::selling);
  // One nanite is not enough to speed up this sale, so the sale goes on at its own pace and the
  // nanite stays.
  run.tap(speedUpButton);
  EXPECT_EQ(weapon.state, WeaponState::selling);
  EXPECT_EQ(run.game().nanites(), 1);
  money = player.report().money;
  ASSERT_TRUE(run.waitUntil([&] { return weapon.state == WeaponState::gone; }, 20000));
  // Half of all that was spent comes back, the price and the upgrade together. Dividing by 2.0
  // keeps the half of an odd sum, so that there is something to round: 25 gives 12.5.
  EXPECT_EQ(player.report().money, money + roundHalfUp((info.costs + info.level(2).upgradeCosts) / 2.0));
  run.wait(400);
  EXPECT_FALSE(shows(run, info.name)) << "the window goes with its weapon";
  EXPECT_FALSE(run.battle().windows->weapon());
}

TEST(DetailWindows, RefuseWhatCannotBePaid) {
  BattleRun run(smallLevel(slowWaves()));
  run.start();
  ASSERT_TRUE(run.player().place(1, {150, 224}));
  const Weapon& weapon = *run.battle().weapons->all()[0];
  // Leaves one less than the upgrade costs. With a price of 30 and 950 in the purse it adds -921,
  // which makes 29.
  run.battle().purse.addMoney(upgradePrice(weapon) - 1 - run.battle().purse.money());
  run.tap({150, 224});
  run.wait(400);
  run.tap(upgradeButton);
  EXPECT_EQ(weapon.state, WeaponState::ready);

  // A kill pays the rest while the window is open.
  run.battle().purse.addMoney(upgradePrice(weapon));
  // The window has stayed open since the refusal, so the button has to look at the money at the
  // moment of the tap and not when the window opened.
  run.tap(upgradeButton);
  EXPECT_EQ(weapon.state, WeaponState::upgrading);
}

TEST(DetailWindows, FollowTheEnemyAndOrderAnAttack) {
  BattleRun run(smallLevel(slowWaves()));
  run.start();
  Player player = run.player();
  ASSERT_TRUE(player.place(1, {60, 214}));
  player.callNextWave();
  // All three have to be out, and the last one must be attackable before a finger can choose it.
  // The path is long enough to keep it on the field meanwhile.
  ASSERT_TRUE(run.waitUntil(
      [&] { return player.report().enemies.size() == 3 && player.report().enemies[2].attackable; }, 3000));
  const auto last = player.report().enemies[2];
  run.tap({last.x, last.y});
  run.wait(400);
  // The Ref keeps the enemy alive after its death below, so it can still be compared.
  const Ref<Enemy> enemy = run.battle().windows->ActualSelectedEnemy();
  ASSERT_TRUE(enemy);

  const int nanites = run.game().nanites();
  run.tap(attackButton);
  // An order to attack costs one nanite and ties the weapon to the chosen enemy.
  EXPECT_EQ(run.game().nanites(), nanites - 1);
  EXPECT_EQ(run.battle().weapons->all()[0]->lockedOnEnemy, enemy);

  run.battle().enemies->kill(*enemy);
  // The choice is dropped soon after the death, but the window needs the further 300 to make way
  // for the buy bar. The drag then starts at the first slot and only builds if the bar is really
  // there.
  run.wait(50);
  EXPECT_FALSE(run.battle().windows->ActualSelectedEnemy());
  run.wait(300);
  run.drag({34, 426}, {200, 330});
  EXPECT_EQ(player.report().weapons.size(), 2u) << "the buy bar is back";
}

TEST(DetailWindows, CloseWithATapOnTheField) {
  BattleRun run(smallLevel(slowWaves()));
  run.start();
  ASSERT_TRUE(run.player().place(1, {150, 224}));
  run.tap({150, 224});
  EXPECT_TRUE(run.battle().windows->weapon());
  // The range circle comes and goes together with the weapon's window.
  EXPECT_TRUE(run.battle().weapons->all()[0]->rangeCircle->visible);
  run.tap(bareField);
  EXPECT_FALSE(run.battle().windows->weapon());
  EXPECT_FALSE(run.battle().weapons->all()[0]->rangeCircle->visible);
}

TEST(DetailWindows, OpenBesideAWeaponForAThickFinger) {
  BattleRun run(smallLevel(slowWaves()));
  run.start();
  ASSERT_TRUE(run.player().place(1, {150, 224}));
  ASSERT_TRUE(run.player().place(2, {180, 224}));
  // This tap is 28 below the first weapon and more than 41 from the second, too far for either.
  run.tap({150, 252});
  EXPECT_FALSE(run.battle().windows->weapon()) << "too far away";
  // From here it is about 24 to the first weapon (18 across, 16 down) and 20 to the second (12
  // across, 16 down). Both can be reached, so the distance decides and not the order of building.
  run.tap({168, 240});
  EXPECT_EQ(run.battle().windows->weapon(), run.battle().weapons->all()[1]) << "the nearer one";
  // Only 16 from the first weapon, near enough to open its window, but while the second one's is
  // open the tap does no more than close that.
  run.tap({150, 240});
  EXPECT_FALSE(run.battle().windows->weapon()) << "a window closes first";
}

// Creeps pass close by a weapon beside the road.
TEST(DetailWindows, BelongToWhoeverIsNearerToTheFinger) {
  BattleRun run(smallLevel(slowWaves()));
  run.start();
  Player player = run.player();
  ASSERT_TRUE(player.place(1, {150, 194}));
  player.callNextWave();
  // The first enemy walks to the right along y 150, and past x 148 it is about level with the
  // weapon, which was placed at x 150 below the road.
  const auto passes = [&] {
    const auto enemies = player.report().enemies;
    return !enemies.empty() && enemies[0].x > 148;
  };
  ASSERT_TRUE(run.waitUntil(passes, 30000));
  run.tap({150, 186});
  EXPECT_TRUE(run.battle().windows->weapon());
  EXPECT_FALSE(run.battle().windows->ActualSelectedEnemy());
  // Only 6 higher than the tap before, and now the enemy is meant. The choice passes straight from
  // the weapon to the enemy, without a tap in between to close the window.
  run.tap({150, 180});
  EXPECT_FALSE(run.battle().windows->weapon());
  EXPECT_TRUE(run.battle().windows->ActualSelectedEnemy());
}

TEST(DetailWindows, ActOnlyWhenTheFingerIsLiftedFromTheButton) {
  for (const bool comesBack : {false, true}) {
    BattleRun run(smallLevel(slowWaves()));
    run.start();
    ASSERT_TRUE(run.player().place(1, {150, 224}));
    run.tap({150, 224});
    run.wait(400);
    // Sends one phase at a time, with a wait after it, so that the button sees the finger leave
    // and come back as separate events.
    const auto finger = [&](engine::TouchPhase phase, Point place) {
      run.engine().touch(phase, place.x, place.y);
      run.wait(30);
    };
    finger(engine::TouchPhase::began, sellButton);
    finger(engine::TouchPhase::moved, bareField);
    if (comesBack) finger(engine::TouchPhase::moved, sellButton);
    finger(engine::TouchPhase::ended, comesBack ? sellButton : bareField);
    // The place where the finger is lifted decides: back on the button the sale starts, on the
    // bare field nothing happens, although the touch began on the button both times.
    EXPECT_EQ(run.battle().weapons->all()[0]->state == WeaponState::selling, comesBack);
    // Either way the controls must not stay locked after the touch.
    EXPECT_TRUE(run.battle().isOpen());
  }
}

TEST(WaveButton, CallsAWaveOncePastHalfTime) {
  BattleRun run(smallLevel(slowWaves()));
  run.start();
  run.tap(waveButton);
  EXPECT_EQ(run.player().report().wave, 1);
  // Straight after the first wave the button refuses another one.
  run.tap(waveButton);
  EXPECT_EQ(run.player().report().wave, 1);
  run.wait(9000);
  run.tap({160, 478});  // the bar is a button too
  EXPECT_EQ(run.player().report().wave, 2);
}

TEST(TopBar, OpensItsWindowsOnlyInTheFight) {
  std::vector<std::string> opened;
  BattleRun run(smallLevel(slowWaves()), {},
                {.overlays = [&](Battle& battle) { return std::make_unique<Overlay>(battle, opened); }});
  run.tap(pauseButton);
  EXPECT_TRUE(opened.empty()) << "the card is still shown";
  run.start();
  run.tap(pauseButton);
  // The first tap has paused the battle through the overlay, so the second must not open the
  // window again.
  run.tap(pauseButton);
  EXPECT_EQ(opened, (std::vector<std::string>{"pause"}));
  // The overlay leaves the battle paused; without this the tutorial's button would not answer.
  run.start();
  run.tap({16, 48});
  EXPECT_EQ(opened, (std::vector<std::string>{"pause", "tutorial"}));
}

// A pause in the reactor's ring would last for ever.
TEST(TopBar, OpensNothingOnceTheBattleIsDecided) {
  Rules rules;
  rules.bonusButton = true;
  for (const Point button : {pauseButton, Point{16, 48}, Point{300, 372}}) {
    std::vector<std::string> opened;
    BattleRun run(smallLevel(slowWaves()), rules,
                  {.overlays = [&](Battle& battle) { return std::make_unique<Overlay>(battle, opened); }});
    run.start();
    run.player().callNextWave();
    // Time for the bonus button to come in and for an enemy to walk onto the field, as front()
    // below needs one.
    run.wait(4500);
    // The finger goes down while the battle is still open and comes up after it has been lost. A
    // button that only looked at the battle when the touch began would open its window here.
    run.engine().touch(engine::TouchPhase::began, button.x, button.y);
    run.battle().reactorHealth = 1;
    run.battle().hitReactor(*run.battle().enemies->all().front());
    run.wait(50);
    run.engine().touch(engine::TouchPhase::ended, button.x, button.y);
    // Long enough for the end screen, which must be the only window that opens.
    run.wait(5500);
    EXPECT_EQ(opened, (std::vector<std::string>{"failed"})) << button.x << ", " << button.y;
  }
}

TEST(TacticBox, ChoosesWhatWeaponsPrefer) {
  Rules rules;
  rules.tacticBox = true;
  rules.helpButton = false;
  BattleRun run(smallLevel(slowWaves()), rules);
  run.start();
  // The place lies where the open box has its choices. While the box is closed a tap there must
  // leave aimprio at 1.
  run.tap({48, 48});
  EXPECT_EQ(run.battle().weapons->aimprio, 1) << "the box is closed";

  run.tap({8, 56});
  run.wait(500);
  run.tap({80, 48});
  EXPECT_EQ(run.battle().weapons->aimprio, 3);
  EXPECT_TRUE(shows(run, "strongest"));
  // The box carries its handle along: at x 8 while it is closed, at x 136 while it is open.
  run.tap({136, 56});
  run.wait(500);
  run.tap({80, 48});
  EXPECT_EQ(run.battle().weapons->aimprio, 3);
}

TEST(BonusSlot, ChangesTheFifthWeaponForANanite) {
  // What a tap in the bonus window does. nanites is the balance before, left the balance after;
  // type and taps describe the touch; onEquip tells the button from a picture. An equipped weapon
  // of 5 means that nothing was exchanged.
  struct Case {
    const char* name;
    int nanites, type, taps;
    bool onEquip;
    int equipped, left;
  };
  const Case cases[] = {
      {"a tap on the button", 1, 6, 1, true, 6, 0},
      {"a tap on a picture only looks", 5, 6, 1, false, 5, 5},
      {"a double tap on a picture", 5, 7, 2, false, 7, 4},
      {"a double tap wants two nanites", 1, 7, 2, false, 5, 1},
      {"no nanites", 0, 6, 1, true, 5, 0},
      {"the weapon is in the slot already", 5, 5, 1, true, 5, 5},
  };
  Rules rules;
  rules.bonusButton = true;
  for (const Case& now : cases) {
    std::vector<std::string> opened;
    BattleRun run(smallLevel(slowWaves()), rules, {.nanites = now.nanites, .overlays = [&](Battle& battle) {
                                                     return std::make_unique<Overlay>(battle, opened);
                                                   }});
    run.start();
    run.wait(4500);
    run.tap({300, 372});
    ASSERT_EQ(opened, (std::vector<std::string>{"bonus"})) << now.name;
    ASSERT_TRUE(run.battle().isPaused()) << now.name;
    auto equip = run.view()->sprite({"images/btns.png", 100, 124}, {{"equip", {1, 2}}});
    // The slot tells its button by the sprite that was touched; an empty Ref stands for a tap on a
    // picture.
    run.battle().bonusSlot->tap(now.type, now.taps, now.onEquip ? equip : engine::Ref<engine::Sprite>());
    run.wait(500);
    EXPECT_EQ(run.battle().buyBar->equipped(), now.equipped) << now.name;
    EXPECT_EQ(run.game().nanites(), now.left) << now.name;
    // Only an exchange closes the window, and with it goes the pause. After a refusal the window
    // stays and the battle still waits.
    EXPECT_EQ(run.battle().isPaused(), now.equipped == 5) << now.name << ": an exchange closes the window";
    if (now.equipped == 5) continue;
    // The drag begins on the fifth slot, which now has to build the weapon that was exchanged and
    // not type 5.
    run.drag({286, 426}, {150, 330});
    ASSERT_EQ(run.player().report().weapons.size(), 1u) << now.name;
    EXPECT_EQ(run.player().report().weapons[0].type, now.equipped) << now.name;
  }
}

}  // namespace
}  // namespace battle
