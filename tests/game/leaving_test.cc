// The whole game: the back key, suspension and the end of the process at every screen.
#include <gtest/gtest.h>

#include <functional>
#include <set>

#include "levelcreator/draft.h"
#include "tests/tools/game_run.h"

namespace {

// Press and release each get 50 ms of game time, so that what they set off can happen before the
// caller looks.
void pressBack(GameRun& run) {
  run.engine().key("back", true);
  run.wait(50);
  run.engine().key("back", false);
  run.wait(50);
}

// A row has a question, a target or neither. "settingsscreen" leads to "newmainmenu" without
// asking, "level" asks first, and "creatormodescreen" with two empty strings has to stay where it
// is.
struct Case {
  const char* scene;
  const char* question;  // that the back key asks; none: it leads to `target`, or nowhere
  const char* target;
};
// Scenes that are reached from the main menu.
const Case cases[] = {{"vekterrascreen", "Exit Game?", ""},
                      {"datenschutzscreen", "Exit Game?", ""},
                      {"newmainmenu", "", "vekterrascreen"},
                      {"settingsscreen", "", "newmainmenu"},
                      {"difficultyscreen", "", "newmainmenu"},
                      {"languagescreen", "", "newmainmenu"},
                      {"urlscreen", "", "newmainmenu"},
                      {"specialmodesscreen", "", "newmainmenu"},
                      {"casualplayscreen", "", "specialmodesscreen"},
                      {"levelcreator.levelcreatorscreen", "", "newmainmenu"},
                      {"levelcreator.levelcreatorscreen_step2", "", "levelcreator.levelcreatorscreen"},
                      {"levelcreator.levelcreatorscreen_step3", "", "levelcreator.levelcreatorscreen_step2"},
                      {"levelcreator.levelcreatorscreen_step4", "", "levelcreator.levelcreatorscreen_step3"},
                      {"levelcreator.weaponselectscreen", "", "levelcreator.levelcreatorscreen_step4"},
                      {"levelcreator.loadplayerlevel", "", ""},
                      {"levelcreator.levelcreatorscreen_step5", "", "levelcreator.levelcreatorscreen_step4"},
                      {"creatormodescreen", "", ""},
                      {"hyperdrivescreen", "", ""},
                      {"level", "Exit Level?", ""}};

TEST(BackKey, IsTriedOnEveryScene) {
  // On their way to another one.
  std::set<std::string> known = {shell::scene::relay,       shell::scene::hop,
                                 shell::scene::card,        levelcreator::scenes::card,
                                 levelcreator::scenes::hop, levelcreator::scenes::battle};
  // The table itself counts as known, so a new scene needs a row there or a place in the set
  // above.
  for (const Case& one : cases) known.insert(one.scene);
  GameRun run(plainOptions());
  for (const std::string& name : run.ownScenes()) {
    EXPECT_TRUE(known.contains(name)) << "where does the back key lead from " << name << "?";
  }
}

// Each row gets a game of its own, because a confirmed "Exit Game?" ends the one it was asked in.
TEST(BackKey, LeadsWhereEachScreenSays) {
  for (const Case& one : cases) {
    GameRun run(plainOptions());
    const std::string scene = one.scene;
    // The exit screen is reached in a second step, by `direct` from the main menu.
    run.open(scene == "vekterrascreen" ? "newmainmenu" : scene,
             scene == "level" ? shell::LevelIdentity{1, 1, 1, 1} : shell::LevelIdentity{0, 0, 0, 0});
    if (scene == "vekterrascreen") {
      run.game().direct(scene);
      ASSERT_TRUE(run.waitUntil([&] { return run.isShown(scene); }, 5000));
    }
    if (scene == "level") {
      battle::Player(*battle::currentBattle(run.game())).start();
      run.wait(3000);
    }
    pressBack(run);
    const engine::Alert* alert = run.engine().dialogs->openAlert();
    // Without an alert an empty title is compared, so a question that is missing and one that
    // nobody expects both fail.
    EXPECT_EQ(alert ? alert->title : "", one.question) << scene;
    if (alert) {
      // Answer 2 stays and answer 1 leaves. Staying is tried first, and the second press then
      // shows that the question can be asked again.
      run.engine().dialogs->choose(2);
      run.wait(1500);
      EXPECT_EQ(run.engine().scenes->current(), scene) << "after the answer to stay";
      pressBack(run);
      run.engine().dialogs->choose(1);
      run.wait(3000);
      if (scene == "level") {
        EXPECT_EQ(run.engine().scenes->current(), "newmainmenu");
      } else {
        EXPECT_FALSE(run.engine().isRunning());
      }
    } else {
      run.wait(1500);
      // An empty target stands for the scene itself: the key must not have moved the player.
      EXPECT_EQ(run.engine().scenes->current(), *one.target ? one.target : scene) << scene;
      // The game has to report the key as its own even where it leads nowhere, or the system would
      // act on it.
      EXPECT_TRUE(run.engine().onKey({"back", false})) << "a phone closes the game in " << scene;
    }
  }
}

// Nobody is asked twice, and no press gets through, while a scene changes.
TEST(BackKey, WaitsForTheNextScene) {
  GameRun run(plainOptions());
  run.open("settingsscreen");
  // This press begins the change to the menu, and the next two fall into it. If one of them got
  // through, the menu would lead on to "vekterrascreen", as the table says.
  pressBack(run);
  run.wait(200);
  pressBack(run);
  pressBack(run);
  ASSERT_TRUE(run.waitUntil([&] { return run.isShown("newmainmenu"); }, 4000));
  run.wait(1500);
  EXPECT_EQ(run.engine().scenes->current(), "newmainmenu");
}

// Compares what was saved on purpose with what only a suspension can save. The record is written
// by `saveProgress` and has to survive both ways; the 71 nanites are set afterwards and written by
// nobody here.
TEST(Leaving, LosesNothingAtAnyScreen) {
  for (const Case& one : cases) {
    const std::string scene = one.scene;
    if (scene == "vekterrascreen") continue;
    for (bool isSuspended : {true, false}) {
      GameRun run(plainOptions());
      run.open("newmainmenu");
      run.game().record.position.world = 4;
      run.game().record.world({1, 1, 4})->mastered[1] = true;
      run.game().saveProgress();
      run.open(scene, scene == "level" ? shell::LevelIdentity{1, 1, 4, 2} : shell::LevelIdentity{0, 0, 0, 0});
      run.game().setNanites(71);
      if (isSuspended) run.engine().system(engine::SystemEvent::suspend);
      run.restart(true);
      // Killed without a suspension, the game comes back with 100 nanites, since the 71 were never
      // stored.
      EXPECT_EQ(run.game().nanites(), isSuspended ? 71 : 100) << scene;
      EXPECT_TRUE(run.game().record.world({1, 1, 4})->mastered[1]) << scene;
      EXPECT_EQ(run.game().record.position.world, 4) << scene;
      ASSERT_TRUE(run.waitUntil([&] { return run.isShown("newmainmenu"); }, 12000)) << "after " << scene;
    }
  }
}

// A win's window opens 1.3 s after it, a loss's 5 s. The game may end before that, or only be away for a
// moment.
TEST(Leaving, KeepsWhatIsDecided) {
  using battle::Result;
  // Both results are tried with three endings each, and the same points are expected in all six: a
  // lost battle's points count for the high scores too.
  constexpr int points = 230;
  for (Result result : {Result::won, Result::failed}) {
    for (const char* end : {"killed while it is away", "closed", "back after a moment"}) {
      SCOPED_TRACE(std::string(result == Result::won ? "won, then " : "lost, then ") + end);
      GameRun run(plainOptions());
      battle::Battle& battle = run.openBattle({1, 1, 4, 2});
      battle::Player(battle).start();
      run.wait(3000);
      battle.purse.addReward(0, points);
      // Without enemies the battle is won. For a loss the reactor keeps one last point that an
      // enemy still has to take, which is why the wait below may last two minutes.
      result == Result::won ? battle.enemies->enemyCount = 0 : battle.reactorHealth = 1;
      ASSERT_TRUE(run.waitUntil([&] { return battle.isDecided(); }, 120000));
      // Half a second is before either window opens, so the result must be kept without the
      // window's help.
      run.wait(500);
      if (std::string(end) == "closed") {
        // The orderly end, without a suspension before it. `restart(true)` below ends the game as
        // a kill does, so there only what has been stored by then comes back.
        run.restart();
      } else {
        run.setSuspended(true);
        if (std::string(end) == "back after a moment") {
          run.setSuspended(false);
          // Longer than the 5 s after which a loss shows its window, so both windows have opened
          // by then.
          run.wait(7000);  // the result's window records nothing again
        }
        run.restart(true);
      }
      const bool isWon = result == Result::won;
      progress::Record& record = run.game().record;
      EXPECT_EQ(record.totalGameHighScore, points);
      // The lists count colonies from 0, the identity from 1: colony 2 of `{1, 1, 4, 2}` is entry
      // 1.
      EXPECT_EQ(record.world({1, 1, 4})->levelhighscore[1], points);
      EXPECT_EQ(record.world({1, 1, 4})->mastered[1], isWon);
      EXPECT_EQ(run.game().wonTable().at({1, 1, 4, 2})[1], isWon);
      // A win moves the player on from colony 2 to 3; after a loss colony 2 is still the next to
      // play.
      EXPECT_EQ(record.position, (shell::LevelIdentity{1, 1, 4, isWon ? 3 : 2}));
    }
  }
}

// Counts the node itself and all below it, hidden ones too: a group with two plain children gives
// 3, and an empty group 1.
int countNodes(const engine::Ref<engine::Node>& node) {
  int count = 1;
  if (auto group = node.as<engine::Group>()) {
    for (const auto& child : group->children()) count += countNodes(child);
  }
  return count;
}

// Whatever lies over the battle when it is left.
TEST(Leaving, ABattleLeavesNothingOnTheStage) {
  using battle::Battle;
  // `reach` brings an open battle to the moment in which it is left. It may let time pass itself;
  // the test adds another 300 ms.
  struct Moment {
    const char* name;
    std::function<void(GameRun&, Battle&)> reach;
  };
  const Moment moments[] = {
      {"the card", [](GameRun&, Battle&) {}},
      {"the first tap", [](GameRun& run, Battle& battle) { battle::Player(battle).start(), run.wait(300); }},
      {"the pause menu", [](GameRun&, Battle& battle) { battle.overlays->handleThePauseScreen(); }},
      {"the help sheet", [](GameRun&, Battle& battle) { battle.overlays->handleTheTutorialScreen(); }},
      {"the weapon selector", [](GameRun&, Battle& battle) { battle.bonusSlot->showWeaponSelectWindow(); }},
      {"the lost battle's end",
       [](GameRun& run, Battle& battle) {
         while (!battle.isDecided()) run.wait(100);
         // By now the window of the loss, 5 s after the decision, is opening. The win below needs
         // only 2.5 s, as its window comes after 1.3 s.
         run.wait(5000);
       }},
      {"the result",
       [](GameRun& run, Battle& battle) {
         battle.enemies->enemyCount = 0;
         while (!battle.isDecided()) run.wait(100);
         run.wait(2500);
       }},
  };
  // One game for all moments, so that anything left behind by one battle is still there to be
  // counted after the next.
  GameRun run(plainOptions());
  int expected = 0;
  for (const Moment& moment : moments) {
    Battle& battle = run.openBattle({1, 2, 2, 4});
    // The card has to be left before the battle starts. It is recognised by its place, so it must
    // stay the first entry of the table.
    if (&moment != moments) {
      battle::Player(battle).start();
      run.wait(4500);
    }
    moment.reach(run, battle);
    run.wait(300);
    run.game().relay("newmainmenu");
    run.wait(100);
    ASSERT_TRUE(run.waitUntil([&] { return run.isShown("newmainmenu"); }, 9000)) << moment.name;
    // Timers of the battle that was left get time to fire; a window they opened late would be
    // counted below.
    run.wait(9000);
    // The menu's own scene, and what survives a change of scenes.
    const engine::Stage& stage = *run.engine().stage;
    EXPECT_EQ(stage.scenes->children().size(), 1u) << moment.name;
    // The first moment sets the measure for the others. 0 can mean "not measured yet", because
    // `countNodes` returns at least 1.
    if (expected == 0) expected = countNodes(stage.top);
    EXPECT_EQ(countNodes(stage.top), expected) << moment.name;
  }
}

// Resuming before anything has been shown, and in every later moment, goes on where the player was.
TEST(Leaving, TheGameGoesOnAfterASuspension) {
  for (double ms : {100., 900., 3000.}) {
    GameRun run(plainOptions());
    run.wait(ms);
    // Both events come with no frame between them, at three moments of the start.
    run.engine().system(engine::SystemEvent::suspend);
    run.engine().system(engine::SystemEvent::resume);
    ASSERT_TRUE(run.waitUntil([&] { return run.isShown("newmainmenu"); }, 12000)) << "suspended after " << ms;
    EXPECT_TRUE(run.game().run.pointarrowallowed);
  }
}

// In the moments in which a card hands over to its battle.
TEST(Leaving, TheLastWordCountsWhileACardHandsOver) {
  GameRun run(plainOptions());
  run.openBattle({1, 1, 2, 1});
  // The change from card to battle passes through these two scenes, and it counts as over as soon
  // as another one is current.
  auto isHandingOver = [&] {
    const std::string scene = run.engine().scenes->current();
    return scene == "loadnextscene" || scene == "loadplaynow";
  };
  bool isOver = false;
  // Tries each frame of the change in turn, since its length isn't fixed here. If it lasts three
  // frames, 0, 1 and 2 are tested, and in the round for 3 `isOver` ends both loops. Each attempt
  // opens the card anew, because a change can't be wound back.
  for (int frame = 0; !isOver; ++frame) {
    for (bool leaves : {false, true}) {
      run.open("textscreen", {1, 1, 2, 1});
      ASSERT_TRUE(run.waitUntil(isHandingOver, 5000));
      for (int i = 0; i < frame; ++i) run.engine().frame();
      isOver = !isHandingOver();
      if (isOver) break;
      if (leaves) {
        // The battle is already on its way, yet the later wish has to win. In the other case a
        // suspension and return must not keep the battle from opening.
        run.game().startLevel("newmainmenu");  // as "EXIT" does
      } else {
        run.engine().system(engine::SystemEvent::suspend);
        run.engine().system(engine::SystemEvent::resume);
      }
      run.wait(2500);
      EXPECT_EQ(run.engine().scenes->current(), leaves ? "newmainmenu" : "level") << "in frame " << frame;
    }
  }
}

}  // namespace
