// What one screen leaves behind in the next: after every detour from the main menu the screens show and
// answer the same as without it.
#include <gtest/gtest.h>

#include <functional>
#include <map>

#include "tests/tools/game_run.h"

namespace {

using engine::Node;
using engine::Ref;

// Drives a whole game through its screens by the names of scenes and buttons. A scene or button
// that does not turn up throws, which the test reports under the detour's name.
class Walk {
 public:
  // A player in the middle of the campaign, to whom Kepler is open, at the title screen.
  Walk() {
    run.open("newmainmenu");
    shell::Game& game = run.game();
    progress::WonTable won;
    won.mark({1, 1, 10, 9}, 2);
    game.saveWonTable(won);
    for (int world : {1, 2, 3}) game.record.world({1, 1, world})->mastered.assign(9, true);
    game.record.position = {1, 1, 5, 3};
    game.saveLastPlayed(game.record.position);
    game.run.pointarrowallowed = false;  // it goes at the first look
    // The menu was opened before the record was filled, so it is called up again to show the new
    // state.
    game.relay("newmainmenu");
    arrive("newmainmenu");
  }

  void arrive(const std::string& scene) {
    // The scene waited for may be the one that is already shown, as in the constructor; without
    // this pause the old one could pass for the new. The wait at the end lets the screen settle
    // before it is read or tapped.
    run.wait(400);
    if (!run.waitUntil([&] { return run.isShown(scene); }, 20000)) throw std::runtime_error("no " + scene);
    run.wait(1500);
  }

  void tap(const std::string& name) {
    Ref<Node> found;
    visit([&](const Ref<Node>& node) {
      // Later matches replace earlier ones, so among nodes of the same name the last one visited
      // is tapped, and the top layer is visited after the scenes.
      if (node->name == name && node->onTouch && node->isShown()) found = node;
    });
    if (!found) throw std::runtime_error("no " + name);
    run.tap(found->stageBounds().centre());
    run.wait(1500);
  }

  void pressBack() {
    run.engine().key("back", true);
    run.wait(50);
    run.engine().key("back", false);
    run.wait(100);
  }

  // From a battle.
  void leaveByKey() {
    pressBack();
    // The back key brings up a question first; this choice is the one that leads to the menu.
    run.engine().dialogs->choose(1);
    arrive("newmainmenu");
  }

  void startBattle() {
    arrive("level");
    run.tap(160, 200);
    run.wait(4000);
  }

  std::string texts() {
    std::string texts;
    visit([&](const Ref<Node>& node) {
      const auto text = node.as<engine::Text>();
      if (text && text->isShown()) texts += text->text() + "\n";
    });
    return texts;
  }

  // Two ways on, and what the screens show there.
  using Seen = std::map<std::string, std::string>;
  // Has to start at the main menu. The scene's name goes in front of the texts, so that ending up
  // on a wrong screen is noticed even if it reads the same.
  Seen lookAround() {
    Seen seen;
    const auto note = [&](const char* what) { seen[what] = run.engine().scenes->current() + "\n" + texts(); };
    note("title");
    tap("settings");
    arrive("settingsscreen");
    note("settings");
    pressBack();
    arrive("newmainmenu");
    tap("start");
    note("map");
    tap("system1");
    tap("kepler");
    arrive("newmainmenu");
    note("Kepler");
    pressBack();
    arrive("vekterrascreen");
    note("splash");
    return seen;
  }
  Seen playCasually() {
    tap("creatorcorner");
    arrive("specialmodesscreen");
    tap("casualmode");
    arrive("casualplayscreen");
    Seen seen = {{"maps", texts()}};
    run.tap(160, 160);
    startBattle();
    seen["battle"] = texts();
    // Recorded as a number, so that a changed strength shows up even where no text tells of it.
    seen["bomb"] = std::to_string(battle::currentBattle(run.game())->rules.bombStrength);
    return seen;
  }

  GameRun run{plainOptions()};

 private:
  void visit(const std::function<void(const Ref<Node>&)>& see) {
    for (const auto& layer : {run.engine().stage->scenes, run.engine().stage->top}) visit(layer, see);
  }
  // Visits a node before its children, and these in their order, which makes the collected texts
  // comparable between runs.
  static void visit(const Ref<Node>& node, const std::function<void(const Ref<Node>&)>& see) {
    see(node);
    if (const auto group = node.as<engine::Group>()) {
      for (const auto& child : group->children()) visit(child, see);
    }
  }
};

struct Detour {
  const char* name;
  std::function<void(Walk&)> take;
  // Names an entry of Seen that is left out of the comparison. The default matches none of the
  // entries.
  const char* changes = "";  // what it is meant to change
};

// A detour starts at the main menu and has to lead back there, because both ways on begin by
// tapping one of its buttons.
const Detour detours[] = {
    {"a random level",
     [](Walk& walk) {
       walk.run.game().startGeneratedLevel(shell::Mode::random);
       walk.startBattle();
       walk.leaveByKey();
     },
     "map"},  // it opens where the level was started
    {"a look at the star systems",
     [](Walk& walk) {
       walk.tap("start");
       walk.tap("system1");
       walk.run.tap(160, 40);
       walk.run.wait(1500);
       walk.tap("back");
     }},
    {"the shop",
     [](Walk& walk) {
       walk.tap("button4");
       walk.pressBack();
     }},
    {"a search for purchases",
     [](Walk& walk) {
       walk.tap("settings");
       walk.arrive("settingsscreen");
       walk.tap("restore");
       walk.pressBack();
       walk.pressBack();
       walk.arrive("newmainmenu");
     }},
    {"a battle left by the back key",
     [](Walk& walk) {
       walk.run.game().play({.level = {1, 1, 5, 3}});
       walk.startBattle();
       walk.leaveByKey();
     }},
    {"the shop of a result that is being left",
     [](Walk& walk) {
       walk.run.game().play({.level = {1, 1, 5, 3}});
       walk.startBattle();
       // No weapon is built, so with a health of 1 the battle is soon lost and its result is up
       // when the wait ends.
       battle::currentBattle(walk.run.game())->reactorHealth = 1;
       walk.run.wait(90000);
       walk.pressBack();
       walk.run.engine().dialogs->choose(1);
       // Deliberately short: the shop has to be tapped while the way to the menu is still under
       // way.
       walk.run.wait(50);
       walk.tap("shop");
       walk.arrive("newmainmenu");
     }},
    {"the shop in a paused battle",
     [](Walk& walk) {
       walk.run.game().play({.level = {1, 1, 5, 3}});
       walk.startBattle();
       walk.tap("getmorenanites");
       walk.pressBack();
       // The battle is still paused after the shop has closed, so it is resumed before it is left.
       walk.tap("resumeMission");
       walk.leaveByKey();
     }},
    {"the level creator",
     [](Walk& walk) {
       walk.tap("levelcreator");
       walk.arrive("levelcreator.levelcreatorscreen");
       walk.pressBack();
       walk.arrive("newmainmenu");
     }},
};

TEST(Detours, LeaveNothingBehind) {
  for (const auto& goOn : {&Walk::lookAround, &Walk::playCasually}) {
    // Taken from a fresh game without a detour. It stands outside the try, so a failure here ends
    // the test instead of being counted against a detour.
    const Walk::Seen expected = (Walk().*goOn)();
    for (const Detour& detour : detours) {
      SCOPED_TRACE(detour.name);
      try {
        // A new game for every detour, so that their effects cannot mix.
        Walk walk;
        detour.take(walk);
        for (const auto& [what, shown] : (walk.*goOn)()) {
          // Affects lookAround alone: its entry is "map", while playCasually has "maps", which is
          // compared even after the random level.
          if (what == detour.changes) continue;
          EXPECT_EQ(shown, expected.at(what)) << what;
        }
      } catch (const std::exception& problem) {
        // Reports the problem and goes on with the next detour.
        ADD_FAILURE() << problem.what();
      }
    }
  }
}

}  // namespace
