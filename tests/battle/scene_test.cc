/*
 * Plays a downloaded level through the real change of scenes: the game is asked to play, the level
 * opens behind a card, a tap starts the battle and the way out leads to the main menu. The fixture
 * registers the scenes and writes the level's files, and its open method brings a test as far as
 * the card. From then on currentBattle gives the battle until its scene is left. Errors in the
 * level's data, in the building and in the fight have to end in an alert.
 */
#include "battle/scene.h"

#include <gtest/gtest.h>

#include "fixture.h"

namespace battle {
namespace {

constexpr const char* map = R"({"layers":[
  {"name":"Waypoints","objects":[{"x":40,"y":100,"properties":{"id":1}},{"x":280,"y":100,"properties":{"id":2}}]},
  {"name":"values","properties":{"reactor_healthnumber":1,"rings_startvalue":200}}]})";
constexpr const char* waves = R"([[{"enemies":[1],"speed":60,"spawntime":0,"hitpoints":3,"deathmoney":2,
  "scorePoints":10,"colorID":8,"rotationON":0,"HP":1,"BarSpeed":1,"waveSpawnTime":9000}]])";

// The battle's scene with a downloaded level, between an intro card and an empty main menu.
class LevelScenes : public testing::Test, protected GameOnClock {
 protected:
  // The files have to be in place before open is called, since a test may still overwrite them, as
  // the one with the empty map does.
  LevelScenes() {
    engine().scenes->add("newmainmenu", [] { return std::make_unique<engine::Scene>(); });
    registerWith(nullptr);
    engine().files->write(engine::Folder::documents, "HXMap.json", map);
    engine().files->write(engine::Folder::documents, "creeps.json", waves);
  }

  // The factory is captured by value because the plan is made later, when the level opens and the
  // argument may be gone. A test can register again to put its own overlays in place of none.
  void registerWith(const OverlaysFactory& overlays) {
    registerBattle(game(), "level",
                   {.subject = [this](const auto& order) { return levelCard(game(), order); }},
                   [overlays](shell::Game& game, const shell::LevelOrder& order) {
                     BattlePlan plan = planLevel(game, order);
                     plan.overlays = overlays;
                     return plan;
                   });
  }
  // Of a text on the card.
  std::optional<float> alphaOf(const std::string& key) {
    for (const auto& card : engine().stage->top->children()) {
      for (const auto& part : card.as<engine::Group>()->children()) {
        const auto group = part.as<engine::Group>();
        if (!group) continue;
        for (const auto& child : group->children()) {
          const auto text = child.as<engine::Text>();
          if (text && text->text() == game().text(key)) return text->alpha;
        }
      }
    }
    // An empty result differs from 0, so a comparison with 0 also proves that the text is on the
    // card.
    return {};
  }
  // Being the current scene is not enough: the change has to be over as well, and a little more
  // time passes before a test may tap.
  void open() {
    game().play({.mode = shell::Mode::creatorMap});
    waitUntil([this] { return engine().scenes->current() == "level" && !engine().scenes->isChanging(); },
              9000);
    wait(100);
  }
};

TEST_F(LevelScenes, TheFirstTapStartsTheBattle) {
  open();
  Battle* battle = currentBattle(game());
  ASSERT_TRUE(battle);
  wait(2000);
  EXPECT_TRUE(battle->isPaused());
  EXPECT_FALSE(game().lock.isOpen());
  EXPECT_TRUE(game().card.isShown()) << "the card stays until the tap";

  tap({160, 60});
  EXPECT_FALSE(battle->isPaused());
  EXPECT_TRUE(game().lock.isOpen());
  wait(2000);
  EXPECT_FALSE(game().card.isShown());
  Player player(*battle);
  ASSERT_TRUE(player.place(1, {160, 160}));
  ASSERT_TRUE(player.callNextWave());
  wait(12000);
  EXPECT_EQ(battle->result(), Result::won);
  EXPECT_EQ(battle->purse.score(), 11);
}

TEST_F(LevelScenes, AFingerThatLiesOnTheCardStartsNothing) {
  // The finger goes down before the card exists and is lifted over it. The end of a touch alone
  // must not count as the tap that starts the battle.
  engine().touch(engine::TouchPhase::began, 160, 60);
  open();
  engine().touch(engine::TouchPhase::ended, 160, 60);
  wait(50);
  ASSERT_TRUE(currentBattle(game()));
  EXPECT_TRUE(currentBattle(game())->isPaused());
}

TEST_F(LevelScenes, EveryBattleBeginsAfresh) {
  for (int round = 0; round < 3; ++round) {
    open();
    tap({160, 60});
    Battle* battle = currentBattle(game());
    ASSERT_TRUE(battle);
    EXPECT_EQ(Player(*battle).report().money, 208);
    EXPECT_EQ(game().record.actualLevelScore, 0) << "a loss without a kill would count it again";
    // A reward and a built weapon are left behind on purpose: the next round has to begin with the
    // same 208 and a level score of 0. The rounds also differ in length, by 0, 700 and 1400 ms,
    // before the menu is called.
    battle->purse.addReward(0, 40);
    EXPECT_TRUE(Player(*battle).place(2, {160, 160}));
    wait(round * 700);
    game().relay("newmainmenu");
    wait(1500);
    EXPECT_FALSE(currentBattle(game()));
    EXPECT_FALSE(engine().scenes->exists("level"));
    EXPECT_TRUE(engine().stage->top->children().empty()) << "the card has gone too";
  }
}

TEST_F(LevelScenes, AnErrorInTheFightOffersOneWayOut) {
  expectErrors();
  open();
  tap({160, 60});
  Battle* battle = currentBattle(game());
  ASSERT_TRUE(battle);
  // The error comes from the battle's own clock and so strikes in the middle of the running fight.
  // The battle is paused by the choice in the alert, not by the error.
  battle->time->every(
      50, [] { throw std::runtime_error("an error for a test"); }, 3);
  wait(300);
  ASSERT_TRUE(engine().dialogs->openAlert());
  EXPECT_FALSE(battle->isPaused()) << "it goes on behind the alert";
  engine().dialogs->choose(1);
  wait(20);
  EXPECT_FALSE(engine().dialogs->openAlert()) << "one alert, whatever follows";
  EXPECT_TRUE(battle->isPaused());
  // The way back takes a while: 920 ms after the choice the level is still the current scene, and
  // 1500 ms later the menu is.
  wait(900);
  EXPECT_EQ(engine().scenes->current(), "level");
  wait(1500);
  EXPECT_EQ(engine().scenes->current(), "newmainmenu");
}

TEST_F(LevelScenes, ABattleThatIsBuiltHalfWayLeavesNoControls) {
  expectErrors();
  // The overlays fail while the battle is being built, so whatever was added to the view before
  // has to be taken away again.
  registerWith([](Battle&) -> std::unique_ptr<Overlays> { throw std::runtime_error("none"); });
  open();
  ASSERT_TRUE(engine().dialogs->openAlert());
  EXPECT_FALSE(currentBattle(game()));
  EXPECT_EQ(engine().scenes->currentScene()->view->children().size(), 1u) << "the cover";
}

TEST_F(LevelScenes, ALevelThatCannotBePlayedLeadsBackToTheMenu) {
  expectErrors();
  engine().files->write(engine::Folder::documents, "HXMap.json", "{}");
  open();
  ASSERT_TRUE(engine().dialogs->openAlert());
  EXPECT_EQ(engine().dialogs->openAlert()->title, "A bug has appeared!");
  EXPECT_NE(engine().dialogs->openAlert()->text.find(game().setting("supportMail")), std::string::npos);
  wait(1000);
  EXPECT_EQ(alphaOf("card.tap"), 0) << "there is nothing to start";
  engine().dialogs->choose(1);
  wait(2500);
  EXPECT_EQ(engine().scenes->current(), "newmainmenu");
  EXPECT_FALSE(engine().dialogs->openAlert());
}

}  // namespace
}  // namespace battle
