// A new player does what the hand shows, once, and has to win with it, whatever the screen is like.
#include <gtest/gtest.h>

#include "tests/game/device.h"
#include "tests/tools/game_run.h"

namespace {

class FirstBattle : public testing::TestWithParam<Device> {};

// Runs once per screen shape with a fresh game, because the start of the drag depends on the
// height and the inset at the bottom.
TEST_P(FirstBattle, IsWonByTheWeaponThatTheHandShows) {
  GameRun run(optionsFor(GetParam()));
  battle::Battle& battle = run.openBattle({1, 1, 1, 1});
  battle::Player player(battle);
  player.start();
  run.wait(4000);

  constexpr float overTheFinger = 62;  // so that the player sees the weapon
  const shell::Game& game = run.game();
  // Starts 52 units above the bottom inset. y grows downwards, so the finger ends 62 units below
  // the goal and the weapon, shown above it, lands on the goal.
  run.drag({160, game.bottom() - game.bottomInset - 52},
           battle.hand->goal() + engine::Point{0, overTheFinger});
  // Exactly one weapon may stand, so the victory is owed to it alone. Checking first also saves
  // the wait of up to two minutes after a failed drag.
  ASSERT_EQ(player.report().weapons.size(), 1u);
  ASSERT_TRUE(run.waitUntil([&] { return battle.isDecided(); }, 120000));
  EXPECT_EQ(battle.result(), battle::Result::won);
}

INSTANTIATE_TEST_SUITE_P(Screens, FirstBattle,
                         testing::Values(Device{"plain", 640, 960, {}}, Device{"tablet", 768, 1024, {}},
                                         Device{"notched tablet", 768, 1024, {24, 0, 20, 0}},
                                         Device{"long", 640, 1136, {}}, Device{"longer", 640, 1386, {}},
                                         Device{"longest", 640, 1494, {}},
                                         Device{"short with notch", 750, 1334, {44, 0, 34, 0}},
                                         Device{"long with notch", 640, 1386, {44, 0, 34, 0}},
                                         Device{"longest with notch", 640, 1494, {44, 0, 34, 0}}));

}  // namespace
