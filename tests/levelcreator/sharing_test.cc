// Levels on their way from one player to another.
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "levelcreator/draft.h"
#include "levelcreator/level_mail.h"
#include "levelcreator/scenes.h"
#include "tests/engine/web_server.h"
#include "tests/tools/game_run.h"

namespace levelcreator {
namespace {

using engine::Folder;
using engine::Json;

// The rings tell one level from another, and two calls with the same number give equal levels. The
// rotation is updated after the boss is set, because the tests compare such a level whole with one
// that was loaded.
PlayerLevel levelWith(int rings) {
  PlayerLevel level{.ringsatstart = rings, .usedenemysheet = 9, .theusedexistingpathnumber = 33};
  addMissingWaves(level);
  level.waves[1].rows[4].bossnumber = 20;
  updaterotationinfos(level);
  return level;
}

class Sharing : public testing::Test {
 protected:
  Sharing() : run(plainOptions()) {
    // By default the list of refused addresses is empty; a test that wants one refused puts
    // another list in its place. The answer must be there before the game learns the server's
    // address.
    answer("/blacklist/blacklistedurls.json", "[]");
    run.game().setSetting("server", server.address(""));
  }
  void answer(const std::string& path, const std::string& text, const char* status = "200 OK") {
    server.answers[path] = {WebServer::answer(status, text)};
  }

  void openLoader() {
    run.open("newmainmenu");
    run.open(scenes::download);
    run.wait(300);
  }
  // The field may still hold an earlier address, so it is emptied from its end with up to 100
  // backspaces. With isEntered false the address stands there without the return key, and START
  // has to do the loading.
  void type(const std::string& path, bool isEntered = true) {
    run.tap(160, 130);
    for (const std::string key : {"end", "backspace"}) {
      for (int i = 0; i < 100; ++i) run.engine().key(key, true);
    }
    run.engine().type(server.address(path));
    if (!isEntered) return;
    run.engine().key("return", true);
    run.engine().key("return", false);
  }
  void enter(const std::string& path) {
    openLoader();
    // Requests are counted before typing, so those of an earlier load are not taken for the new
    // one. The wait afterwards is for the answer, since a request seen at the server is not yet a
    // level in the game.
    const size_t before = server.requests().size();
    type(path);
    ASSERT_TRUE(run.waitUntil([&] { return server.requests().size() > before; }, 5000)) << path;
    run.wait(500);
  }
  // This presses START and does not merely ask: when it returns true, the game is already on the
  // card before the battle.
  bool starts() {
    run.tap(160, 388);
    run.wait(1500);
    return run.engine().scenes->current() == scenes::card;
  }
  PlayerLevel& level() { return draftOf(run.game()).level; }
  std::string stored(const std::string& file) {
    return run.engine().files->read(Folder::documents, file).value_or("");
  }

  // Members are destroyed in reverse order, so the game ends before the server it talks to. Keep
  // the server first.
  WebServer server;
  GameRun run;
};

TEST_F(Sharing, AMailedLevelIsPlayedByAFriend) {
  {
    // The builder is a second game with its own level, closed at the end of this block. Only the
    // mailed file passes to the friend, through the server.
    GameRun builder(plainOptions());
    builder.open("newmainmenu");
    draftOf(builder.game()).level = levelWith(777);
    // Calls made before the mail are thrown away here, so that at(0) below is the mail.
    builder.engine().device->takeCalls();
    ASSERT_TRUE(mailToFriend(builder.game()));
    const Json mail = builder.engine().device->takeCalls().at(0);
    const std::string file = mail.at("attachments").at(0).at("file");
    answer("/level.json", builder.engine().files->read(Folder::documents, file).value());
  }
  enter("/level.json");
  EXPECT_EQ(level(), levelWith(777));
  ASSERT_TRUE(starts());
  ASSERT_TRUE(run.waitUntil([&] { return run.isShown(scenes::battle); }, 20000));
  EXPECT_EQ(battle::Player(*battle::currentBattle(run.game())).report().money, 777);
}

TEST_F(Sharing, WhatIsNoLevelChangesNothing) {
  const Json good = writeLevel(levelWith(100));
  Json wronglyTyped = good;
  wronglyTyped[0]["enemies"] = "many";
  run.open("newmainmenu");
  level() = levelWith(500);
  ASSERT_TRUE(draftOf(run.game()).save());
  const std::string before = stored(autosaveFile);

  struct Case {
    const char* name;
    std::string text;
    const char* status = "200 OK";
  };
  // Each text fails for a different reason. The huge one is a good level followed by 30 << 20
  // spaces, over 31 million, and the last is a good level too, so the status 404 alone must refuse
  // it.
  for (const Case& one :
       {Case{"cut off", good.dump().substr(0, 1500)}, Case{"huge", good.dump() + std::string(30 << 20, ' ')},
        Case{"wrongly typed", wronglyTyped.dump()}, Case{"10000 waves", Json(10000, good[0]).dump()},
        Case{"page not found", good.dump(), "404 Not Found"}}) {
    answer("/level.json", one.text, one.status);
    enter("/level.json");
    run.wait(1000);
    EXPECT_FALSE(starts()) << one.name;
    EXPECT_EQ(level(), levelWith(500)) << one.name;
    // The files are compared inside EXPECT_TRUE, so a failure names the case without printing two
    // whole levels.
    EXPECT_TRUE(stored(autosaveFile) == before) << one.name;
    EXPECT_TRUE(stored("externloadedlevel.json").empty()) << one.name;
  }
}

TEST_F(Sharing, AnOwnLevelIsReplacedOnlyAfterAQuestion) {
  answer("/level.json", writeLevel(levelWith(100)).dump());
  run.open("newmainmenu");
  level() = levelWith(500);
  enter("/level.json");
  // Loading asks the first time by itself. After answer 1 the old level stays, and starts() both
  // checks that nothing is played and brings up the next question. Answer 2 replaces the level and
  // goes straight on to the card. Inside the loop, answer is this number and not the fixture's
  // method.
  for (int answer : {1, 1, 2}) {  // the second and the third time START asks
    ASSERT_TRUE(run.engine().dialogs->openAlert());
    run.engine().dialogs->choose(answer);
    run.wait(1500);
    EXPECT_EQ(level().ringsatstart, answer == 1 ? 500 : 100);
    EXPECT_EQ(run.engine().scenes->current(), answer == 1 ? scenes::download : scenes::card);
    if (answer == 1) {
      EXPECT_FALSE(starts());
    }
  }
  level() = levelWith(500);
  // Once the level is in a slot, replacing the draft loses nothing, so the new one comes in
  // without a question.
  ASSERT_TRUE(draftOf(run.game()).saveTo(3));
  enter("/level.json");
  EXPECT_FALSE(run.engine().dialogs->openAlert()) << "it is in a slot";
  EXPECT_EQ(level().ringsatstart, 100);
}

TEST_F(Sharing, AStartWhileTheLevelIsOnItsWayAsksOnce) {
  const std::string text = writeLevel(levelWith(100)).dump();
  answer("/quick.json", text);
  // This answer gives no length, so the body ends when the connection closes. The pause of 1500 ms
  // makes START come well before the level, and the 3 seconds of waiting below leave room for it.
  server.answers["/slow.json"] = {.bytes = "HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n" + text,
                                  .pause = 1500};
  for (const char* path : {"/quick.json", "/slow.json"}) {
    run.open("newmainmenu");
    level() = levelWith(500);
    openLoader();
    type(path, false);
    run.tap(160, 388);
    ASSERT_TRUE(run.waitUntil([&] { return run.engine().dialogs->openAlert(); }, 3000)) << path;
    // The question about the old level must also serve for the start: after one answer no second
    // alert comes, and the card appears without another tap.
    run.engine().dialogs->choose(2);
    EXPECT_FALSE(run.engine().dialogs->openAlert()) << path;
    run.wait(1500);
    EXPECT_EQ(run.engine().scenes->current(), scenes::card) << path;
    EXPECT_EQ(level().ringsatstart, 100) << path;
  }
}

// The finger slides off the button, and the level has come meanwhile.
TEST_F(Sharing, AStartThatIsNotMeantStillAsksForTheLevelsPlace) {
  answer("/level.json", writeLevel(levelWith(100)).dump());
  run.open("newmainmenu");
  level() = levelWith(500);
  openLoader();
  type("/level.json", false);
  // The finger rests on START while the level arrives. The question has to wait until the finger
  // is lifted, and it comes although the lift, 188 above the button, starts nothing.
  run.engine().touch(engine::TouchPhase::began, 160, 388);
  run.wait(1500);
  EXPECT_FALSE(run.engine().dialogs->openAlert());
  run.engine().touch(engine::TouchPhase::moved, 160, 200);
  run.engine().touch(engine::TouchPhase::ended, 160, 200);
  run.wait(100);
  EXPECT_TRUE(run.engine().dialogs->openAlert());
}

TEST_F(Sharing, ARefusedAddressLeavesTheLevelBefore) {
  answer("/blacklist/blacklistedurls.json", R"([{"url": ")" + server.address("/bad.json") + "\"}]");
  answer("/level.json", writeLevel(levelWith(100)).dump());
  openLoader();
  type("/bad.json");
  run.wait(5000);
  EXPECT_FALSE(starts()) << "there is none yet";
  // Now a good level is loaded before the refused address is typed again. START then plays that
  // level, so a refusal must not clear what was there.
  enter("/level.json");
  type("/bad.json");
  run.wait(5000);  // the error makes room for START
  EXPECT_TRUE(starts());
}

}  // namespace
}  // namespace levelcreator
