// Small things of earlier editions: their cards, data and resets.
#include "dormant/leftovers.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "dormant/early_card.h"
#include "tests/tools/game_run.h"

namespace {

// Whole numbers from 1 to 20 are written properly. The last four cases, one above the range, two
// below it and a fraction, all give "I".
TEST(EarlyCard, CountsLikeTheRomans) {
  const std::pair<double, const char*> cases[] = {{1, "I"},  {4, "IV"},   {8, "VIII"}, {9, "IX"},
                                                  {10, "X"}, {14, "XIV"}, {19, "XIX"}, {20, "XX"},
                                                  {21, "I"}, {0, "I"},    {-3, "I"},   {2.5, "I"}};
  for (const auto& [number, text] : cases) EXPECT_EQ(dormant::createromannumber(number), text) << number;
}

TEST(EarlyCard, IsReadForAWhileAndThenBattleWaits) {
  GameRun run(plainOptions());
  run.open("_original_textscreen", {1, 1, 2, 7});
  // After 3 seconds the card must still be there, and within 4 more the battle must have followed
  // by itself, with no tap.
  run.wait(3000);
  EXPECT_EQ(run.engine().scenes->current(), "_original_textscreen");
  EXPECT_TRUE(run.waitUntil([&] { return run.isShown("level"); }, 4000));
  ASSERT_TRUE(run.game().card.isShown()) << "it asks for the first tap";
  // The battle shows a card of its own that waits for a tap. Only this tap takes the card away and
  // sets the battle running.
  run.wait(1000);
  run.tap(160, 240);
  run.wait(2500);
  EXPECT_FALSE(run.game().card.isShown());
  const battle::Battle& battle = *battle::currentBattle(run.game());
  EXPECT_EQ(battle.phase(), battle::Battle::Phase::running);
  EXPECT_EQ(battle.level.identity, (shell::LevelIdentity{1, 1, 2, 7}));
}

// Searches the whole tree below a group and stops at the first emitter; an empty group has none.
// The word template is needed because the type of child is not known until the lambda is used.
bool hasEmitter(const engine::Group& group) {
  return std::ranges::any_of(group.children(), [](const auto& child) {
    const auto part = child.template as<engine::Group>();
    return child.template as<engine::Emitter>() || (part && hasEmitter(*part));
  });
}

TEST(EarlyCard, KnowsNoMysticMode) {
  for (const std::string card : {"textscreen", "_original_textscreen"}) {
    // Each card gets its own run, so that an emitter left by one cannot be found under the other.
    // The mode is switched on before the card opens, since the card is built from it.
    GameRun run(plainOptions());
    run.open("newmainmenu");
    run.game().run.halloweenstatus = true;
    run.open(card, {1, 1, 2, 7});
    EXPECT_EQ(hasEmitter(*run.engine().stage->top), card == "textscreen");
  }
}

TEST(Leftovers, OlderDataCanBeRead) {
  GameRun run(plainOptions());
  const engine::Files& files = *run.engine().files;
  const campaign::Waves waves = dormant::olderKeplerWaves(files).at(0);
  ASSERT_EQ(waves.size(), 4);
  // The spawn point tells the waves apart: all eight enemies of wave 1 come from point 1, those of
  // wave 2 from point 2, and so on.
  for (int wave = 1; wave <= 4; ++wave) {
    ASSERT_EQ(waves[wave - 1].enemies.size(), 8);
    for (const auto& enemy : waves[wave - 1].enemies) EXPECT_EQ(enemy.spawnpoint, wave);
  }
  EXPECT_EQ(waves[0].enemies[0].hitpoints, 94);

  const auto weapons = dormant::olderWeapons(files);
  ASSERT_EQ(weapons.size(), 2);
  EXPECT_EQ(weapons[0].costs, 20);
  // The indices count from 0, so [6] is the seventh level and [7] in the next line the eighth
  // entry.
  EXPECT_EQ(weapons[1].levels[6].visibilityRange, 136);
  EXPECT_EQ(weapons[1].canshootagainafter[7], 1200);

  const auto levels = dormant::olderLevels(files);
  ASSERT_EQ(levels.size(), 2);
  EXPECT_EQ(levels[0].size(), 3);
  EXPECT_EQ(levels[0][0].setup.startmoney, 50);
  EXPECT_EQ(levels[1][0].setup.startmoney, 60);
  EXPECT_EQ(levels[0][0].waves.size(), 3);
  EXPECT_EQ(dormant::olderEnemies(files).at(3).name, "Training Bot T4");
}

// Counts the groups named "worldgroup" in the tree, the given one included: the comparison gives 1
// or 0 to start with, and each child group adds its own count.
int pagesOfMap(const engine::Group& group) {
  int count = group.name == "worldgroup";
  for (const auto& child : group.children()) {
    if (const auto part = child.as<engine::Group>()) count += pagesOfMap(*part);
  }
  return count;
}

// From 1. The others are invisible.
int shownPage(const engine::Group& group, int before = 0) {
  for (const auto& child : group.children()) {
    before += child->name == "worldgroup";
    if (child->name == "worldgroup" && child->alpha > 0) return before;
    const auto part = child.as<engine::Group>();
    const int found = part && child->name != "worldgroup" ? shownPage(*part, before) : 0;
    if (found) return found;
  }
  return 0;
}

TEST(Leftovers, OlderResetsKeepWhatTheyDoNotKnow) {
  GameRun run(plainOptions());
  run.open("newmainmenu");
  shell::Game& game = run.game();
  // Each field gets a value other than its default, so that a reset shows. The theme and the
  // random level are the two which the older reset has to leave alone; the count and the
  // screenshot's world must go.
  game.run.currenttheme = 4;
  game.run.wonalevelcount = 5;
  game.run.wonScreenshot = {.savedimage = true, .difficulty = "HARD", .world = 3};
  game.run.older.playedRandomLevel = true;
  dormant::resetGlobals(game);
  EXPECT_EQ(game.run.currenttheme, 4);
  EXPECT_TRUE(game.run.older.playedRandomLevel);
  EXPECT_EQ(game.run.wonalevelcount, 0);
  EXPECT_FALSE(game.run.wonScreenshot.world);

  // Kept for comparison: the reset changes the border's colour but not this one.
  const engine::Color start = game.theme.GC_startbtn;
  dormant::resetColours(game);
  EXPECT_EQ(game.theme.GC_W1_borderCircle, engine::rgb(82, 192, 39));
  EXPECT_EQ(game.theme.GC_startbtn, start);

  // The position is moved to the second system, and the detour over another screen makes the menu
  // build its map anew from it.
  game.record.position = {1, 2, 1, 1};
  run.open("languagescreen");
  run.open("newmainmenu");
  EXPECT_EQ(pagesOfMap(*run.engine().stage->scenes), 2) << "Kepler had one world";
}

TEST(Leftovers, TheOlderResetForgetsARandomLevel) {
  for (const bool isReset : {false, true}) {
    GameRun run(plainOptions());
    run.openBattle(shell::randomLevel);
    // The reset has to come after the battle and before the menu, because the menu picks the page
    // when it opens.
    if (isReset) dormant::resetGlobals(run.game());
    run.open("newmainmenu");
    run.game().run.worldplayed = true;  // the map opens at once
    run.open("newmainmenu");
    run.wait(2000);
    const auto& map = *run.engine().stage->scenes;
    // After the reset the map shows its first page. Without it, the random level is remembered and
    // the last page is shown, whose number equals the count of pages.
    EXPECT_EQ(shownPage(map), isReset ? 1 : pagesOfMap(map));
  }
}

TEST(Leftovers, RetryLeadsFromTheBattleToItsCard) {
  GameRun run(plainOptions());
  run.openBattle({1, 1, 2, 3});
  // The retry is asked for in the middle of the battle and must carry the battle's level over into
  // the new order.
  dormant::retryMission(run.game());
  run.wait(400);
  EXPECT_EQ(run.engine().scenes->current(), "textscreen");
  EXPECT_EQ(run.game().order().level, (shell::LevelIdentity{1, 1, 2, 3}));
}

}  // namespace
