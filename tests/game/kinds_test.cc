// A new kind of battle needs one place that tells of it: its level, its texts, its ways out.
#include <gtest/gtest.h>

#include <functional>

#include "tests/battle/fixture.h"
#include "tests/tools/game_run.h"

namespace {

using battle::Battle;

// A single weak creep, a card of its own, and a "lobby" behind the way out.
void registerTraining(shell::Game& game) {
  // Registers the card, the battle and the place to return to under names that the test later
  // looks for as scenes.
  battle::registerBattle(
      game, "training",
      {.card = "training.card",
       .hop = "training.hop",
       .returnTo = "lobby",
       .subject =
           [](const shell::LevelOrder&) {
             return shell::CardSubject{
                 .title = "Training", .text = "One creep.", .picture = {.file = "creatoreffect.json"}};
           }},
      [](shell::Game&, const shell::LevelOrder&) {
        battle::BattlePlan plan;
        // One wave of one creep against a reactor with a health of 1: without a weapon the battle
        // is lost as soon as it gets through, so both outcomes come quickly.
        plan.level = battle::smallLevel({battle::waveOf(1, {.speed = 80, .hitpoints = 5})});
        plan.level.reactorHealth = 1;
        // leaveAtEnd is the key of a text, not of a scene: the test looks for that text among the
        // result's buttons.
        plan.ending = {.place = plan.level.identity,
                       .hintsAfterWins = false,
                       .leaveTo = "lobby",
                       .leaveAtEnd = "title.start"};
        plan.overlays = menu::missionOverlays;
        return plan;
      });
  // The way out needs a scene of this name to arrive at.
  game.engine.scenes->add("lobby", [&game] { return std::make_unique<shell::GameScene>(game, "lobby"); });
}

class Kinds : public testing::Test, protected GameRun {
 protected:
  Kinds() : GameRun(plainOptions()) {
    open("newmainmenu");
    // Comes after open, since the registration needs a running game.
    registerTraining(game());
  }

  // Builds a weapon or not, and waits for the result and its buttons.
  void fight(bool isWon) {
    Battle& battle = openBattle();
    battle::Player player(battle);
    player.start();
    // The weapon is placed only if the battle is to be won; otherwise the left side is true and
    // place is not called.
    ASSERT_TRUE(!isWon || player.place(1, {150, 190}));
    ASSERT_TRUE(player.callNextWave());
    ASSERT_TRUE(waitUntil([&] { return battle.isDecided(); }, 60000));
    EXPECT_EQ(battle.result(), isWon ? battle::Result::won : battle::Result::failed);
    // Gives the result time to show its buttons, which the test presses next.
    wait(9000);
  }
  // Of the battle's windows.
  engine::Ref<engine::Node> find(const std::function<bool(const engine::Ref<engine::Node>&)>& isIt) {
    // A std::function, because the lambda has to call itself. It looks at a node before its
    // children and gives the first match, or an empty reference if there is none.
    const std::function<engine::Ref<engine::Node>(const engine::Ref<engine::Node>&)> search =
        [&](const engine::Ref<engine::Node>& node) {
          if (isIt(node)) return node;
          if (auto group = node.as<engine::Group>()) {
            for (const auto& child : group->children()) {
              if (auto found = search(child)) return found;
            }
          }
          return engine::Ref<engine::Node>();
        };
    return search(battle::currentBattle(game())->view);
  }
  engine::Ref<engine::Node> text(const std::string& key) {
    return find([&](const auto& node) {
      // The node's type is a template parameter here, so "template" is needed for the "<" to be
      // read as the start of type arguments.
      const auto text = node.template as<engine::Text>();
      return text && text->text() == game().text(key);
    });
  }
  // Hides the openBattle of GameRun: the battle is already on its way by play or a retry, and this
  // just waits for its scene.
  Battle& openBattle() {
    if (!waitUntil([&] { return isShown("training"); }, 9000)) throw std::runtime_error("no battle");
    return *battle::currentBattle(game());
  }
  void press(const engine::Ref<engine::Node>& button) {
    // A failed check leaves this function, not the test that called it.
    ASSERT_TRUE(button);
    tap(button->stageBounds().centre());
    wait(1500);
  }
  void pressNamed(const std::string& name) {
    press(find([&](const auto& node) { return node->name == name; }));
  }
};

TEST_F(Kinds, ANewOneIsPlayedLostWonAndLeftByBothWays) {
  // A copy, taken before the battle, so that the later comparison shows whether the record was
  // changed.
  const shell::LevelIdentity position = game().record.position;
  game().play({.battle = "training", .mode = shell::Mode::casual});
  ASSERT_TRUE(waitUntil([&] { return engine().scenes->current() == "training.card"; }, 3000));
  EXPECT_TRUE(game().card.isShown());

  // Lost first, so that "retry" is tried as well; the second battle then runs in the same game.
  fight(false);
  pressNamed("retry");
  fight(true);
  EXPECT_TRUE(text("title.start")) << "the way out bears the name that the plan gives it";
  EXPECT_EQ(game().record.position, position) << "the campaign goes on where it was";
  // Asks for confirmation before leaving, hence the second press, which finds its button by the
  // text on it.
  pressNamed("levels");
  press(text("confirm.yes"));
  EXPECT_TRUE(waitUntil([&] { return isShown("lobby"); }, 5000)) << engine().scenes->current();
}

}  // namespace
