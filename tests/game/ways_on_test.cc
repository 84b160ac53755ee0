// The whole game: where it leads the player who rates it, and who has won a world's last colony.
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "tests/tools/game_run.h"

namespace {

TEST(RatingWindow, LeadsToTheStoreWithFourStarsAndElseToAMail) {
  GameRun run(plainOptions());
  run.open("newmainmenu");
  run.wait(1200);
  for (int stars = 1; stars <= 5; ++stars) {
    run.tap(160, 213);  // "rate"
    run.wait(800);
    run.tap(160 + (stars - 3) * 49.f, 264);
    run.wait(100);
    ASSERT_TRUE(run.engine().dialogs->openAlert()) << stars;
    run.engine().device->takeCalls();
    run.engine().dialogs->choose(2);
    run.wait(500);
    const engine::Json calls = run.engine().device->takeCalls();
    ASSERT_FALSE(calls.empty()) << stars;
    const shell::Game& game = run.game();
    EXPECT_EQ(calls[0]["address"],
              stars > 3 ? game.setting("storeAddress") : "mailto:" + game.setting("supportMail"))
        << stars;
  }
}

TEST(NextColony, LeadsFromAWorldsNinthToTheMapOfTheNextWorld) {
  GameRun run(plainOptions());
  battle::Battle& battle = run.openBattle({1, 1, 2, 9});
  battle::Player(battle).start();
  run.wait(3000);
  battle.overlays->showMissionEndScreen(battle::Result::won);
  run.wait(1700);  // the first win's hint opens a little later
  run.tap(160, 480 * 0.8f);
  ASSERT_TRUE(run.waitUntil([&] { return run.isShown("newmainmenu"); }, 9000));
  run.wait(2000);
  run.tap(108, 173);  // its first colony
  ASSERT_TRUE(run.waitUntil([&] { return run.isShown("level"); }, 20000));
  EXPECT_EQ(battle::currentBattle(run.game())->level.identity, (shell::LevelIdentity{1, 1, 3, 1}));
}

}  // namespace
