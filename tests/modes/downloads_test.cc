// Levels that players download: refused addresses, broken files, and what stays stored.
#include "modes/blacklist.h"
#include "modes/path_preview.h"
#include "modes/scenes.h"
#include "tests/engine/web_server.h"
#include "tests/folders.h"
#include "tests/shell/game_fixture.h"

namespace modes {
namespace {

// Runs the blacklist and the creator screen against a local web server and checks which addresses
// are refused, which downloads replace a stored file and when "Play Map" starts a level. The
// fixtures build on each other: the first starts game and server, the second adds the creator
// screen with stored files, the third adds slow answers and opens the screen. Files are told apart
// by spaces at their end, so a comparison of contents shows which download won. Time is the game's
// own, and waits are chosen around the two seconds that a slow answer takes.
const std::string web = folders::source() + "/tests/scripts/web/";

class DownloadsTest : public GameTest {
 protected:
  DownloadsTest() {
    // The shell exists only after this call, so the server's address can be set no earlier.
    begin();
    shell->setSetting("server", server.address(""));
    // Only the first entry is an object with a text as its url. The other three are malformed and
    // must neither spoil the list nor be taken as addresses.
    answer("/blacklist/blacklistedurls.json",
           R"([{"url": "http://bad.example/a.json"}, {"url": 5}, "http://b", {}])");
  }

  void answer(const std::string& path, const std::string& text) {
    server.answers[path] = {WebServer::answer("200 OK", text)};
  }
  // The game does not stand still for so long.
  void answerSlowly(const std::string& path, const std::string& text, const char* status = "200 OK") {
    // Two seconds of pause: tests that expect a level wait longer than this, and those that expect
    // no waiting stay below it.
    server.answers[path] = {
        .bytes = std::string("HTTP/1.1 ") + status + "\r\nConnection: close\r\n\r\n" + text, .pause = 2000};
  }

  WebServer server;
};

TEST_F(DownloadsTest, TheBlacklistRefusesWhatItCannotCheck) {
  struct Case {
    const char* answer;
    bool refusesOthers;
  };
  const std::string good = "http://good.example/a.json", bad = "http://bad.example/a.json";
  {
    Blacklist list(*shell);
    EXPECT_TRUE(list.isUrlBlacklisted(good)) << "before anything is known";
    list.downloadBlacklist();
    EXPECT_TRUE(list.isUrlBlacklisted(good)) << "before the list is there";
    ASSERT_TRUE(waitUntil([&] { return !list.isUrlBlacklisted(good); }, 5000));
    EXPECT_TRUE(list.isUrlBlacklisted(bad));
    // Addresses are compared as a whole, so a slash at the end makes another address.
    EXPECT_FALSE(list.isUrlBlacklisted(bad + "/"));
    EXPECT_FALSE(list.isUrlBlacklisted("http://b"));
    list.downloadBlacklist();
    EXPECT_TRUE(list.isUrlBlacklisted(good)) << "the next showing asks anew";
    EXPECT_TRUE(waitUntil([&] { return !list.isUrlBlacklisted(good); }, 5000));
  }
  // Text that is no JSON, and JSON that is neither list nor object, leaves everything refused. An
  // empty list or object is a valid answer that blocks nothing.
  for (const Case& one : {Case{"<html>busy</html>", true},
                          {"null", true},
                          {"true", true},
                          {"7", true},
                          {"[]", false},
                          {"{}", false}}) {
    WebServer other;
    other.answers["/blacklist/blacklistedurls.json"] = {WebServer::answer("200 OK", one.answer)};
    shell->setSetting("server", other.address(""));
    Blacklist list(*shell);
    list.downloadBlacklist();
    // A refusal can only be shown by letting time pass, so it gets a short 500 ms. The 5000 are
    // just an upper bound, as waitUntil returns once the address is accepted.
    const bool accepts =
        waitUntil([&] { return !list.isUrlBlacklisted(good); }, one.refusesOthers ? 500 : 5000);
    EXPECT_EQ(accepts, !one.refusesOthers) << one.answer;
  }
}

class CreatorScreenTest : public DownloadsTest {
 protected:
  CreatorScreenTest() {
    registerScenes(*shell, std::make_shared<MapPaths>(*shell));
    shell->ways["level"] = {.card = "textscreen"};
    game->scenes->add("textscreen", [] { return std::make_unique<engine::Scene>(); });
    for (const char* file : {"creeps.json", "HXMap.json"}) {
      answer(std::string("/") + file, contentOf(web + file));
      // The stored copy has one space more than the file on the server. It is still valid JSON,
      // but shows whether a download has replaced it.
      put(folder / "documents" / file, contentOf(web + file) + " ");
    }
    answer("/cut.json", contentOf(web + "creeps.json").substr(0, 200));
    answer("/nopath.json", R"({"height": 15, "layers": [{"name": "values"}]})");
    answer("/noreactor.json", R"({"height": 15, "layers": [{"name": "Waypoints", "objects": [
        {"x": 1, "y": 1, "properties": {"id": 1}}, {"x": 90, "y": 1, "properties": {"id": 2}}]}]})");
  }

  // Goes by way of another screen, so that a repeated call enters the creator screen anew.
  void open() {
    game->scenes->goTo("specialmodesscreen");
    wait(100);
    game->scenes->goTo("creatormodescreen");
    wait(1500);
  }
  // Types an address into the first field (waves) or the second one (map).
  void type(int field, const std::string& path) {
    tap(160, field == 1 ? 290 : 341);
    // An empty path only puts the finger on the field and leaves its text as it is.
    if (path.empty()) return;
    game->key("end", true);
    // Clears the old address from its end; 60 is the longest that can be removed completely.
    for (int letter = 0; letter < 60; ++letter) game->key("backspace", true);
    game->type(server.address(path));
  }
  void enter(int field, const std::string& path) {
    type(field, path);
    game->key("return", true);
    game->key("return", false);
    wait(100);
    // Requests are counted over the whole test. Once there are two, this ends immediately and the
    // fixed waits around it give the answer its time.
    waitUntil([&] { return server.requests().size() > 1; }, 2000);
    wait(200);
  }
  void tap(float x, float y) {
    game->touch(engine::TouchPhase::began, x, y);
    wait(50);
    game->touch(engine::TouchPhase::ended, x, y);
    wait(50);
  }
  // A successful start leaves the creator screen, so a test has to call open before it goes on
  // there.
  bool starts() {
    tap(160, 388);
    wait(1200);
    return game->scenes->current() == "textscreen";
  }
};

TEST_F(CreatorScreenTest, PlaysStoredFilesWithoutTyping) {
  open();
  EXPECT_TRUE(starts());
  EXPECT_EQ(shell->order().mode, shell::Mode::creatorMap);
}

TEST_F(CreatorScreenTest, ABrokenFileReplacesNothing) {
  const std::string waves = contentOf(folder / "documents/creeps.json"),
                    map = contentOf(folder / "documents/HXMap.json");
  struct Case {
    int field;
    const char* path;
  };
  // The second case is a sound JSON file in the wrong field: a map is no list of waves.
  for (const Case& one : {Case{1, "/cut.json"},
                          {1, "/HXMap.json"},
                          {1, "/missing"},
                          {2, "/nopath.json"},
                          {2, "/noreactor.json"}}) {
    open();
    enter(one.field, one.path);
    EXPECT_EQ(contentOf(folder / "documents/creeps.json"), waves) << one.path;
    EXPECT_EQ(contentOf(folder / "documents/HXMap.json"), map) << one.path;
    // An error takes the place of the start button for about four seconds. A tap before that would
    // miss the button and prove nothing.
    wait(4000);
    EXPECT_FALSE(starts()) << "not with a file that the player has just replaced: " << one.path;
  }
  // Opening the screen again forgets the failed download, and the untouched stored files can be
  // played.
  open();
  EXPECT_TRUE(starts());
}

TEST_F(CreatorScreenTest, PlaysWhatHasBeenDownloaded) {
  for (const char* file : {"creeps.json", "HXMap.json"}) {
    std::filesystem::remove(folder / "documents" / file);
    // A POST for either file is turned down with 405, yet the downloads below have to succeed.
    server.answers[std::string("POST /") + file] = {WebServer::answer("405 Not Allowed", "<html>")};
  }
  open();
  EXPECT_FALSE(starts());
  wait(4000);
  enter(1, "/creeps.json");
  const size_t before = server.requests().size();
  // Presses return on the unchanged address, which has to cause a new request.
  enter(1, "");
  EXPECT_GT(server.requests().size(), before) << "the same address may have a better file now";
  EXPECT_FALSE(starts()) << "the map is still missing";
  wait(4000);
  enter(2, "/nopath.json");
  wait(4000);
  enter(2, "/HXMap.json");
  EXPECT_EQ(contentOf(folder / "documents/HXMap.json"), contentOf(web + "HXMap.json"));
  EXPECT_TRUE(starts()) << "a mistake in one field does not cost the other file";
}

// "Play Map" right after the typing asks for files that are still on their way.
class WaitingTest : public CreatorScreenTest {
 protected:
  WaitingTest() {
    game->scenes->add("newmainmenu", [] { return std::make_unique<engine::Scene>(); });
    answerSlowly("/slow.json", contentOf(web + "HXMap.json"));
    // Two spaces at the end make a third version of the map, beside the stored one with one space
    // and the server's with none.
    answerSlowly("/other.json", contentOf(web + "HXMap.json") + "  ");
    answerSlowly("/slowly_missing", "", "404 Not Found");
    open();
  }
  void tapPlay() { tap(160, 388); }
  bool playsWithin(double ms) {
    return waitUntil([&] { return game->scenes->current() == "textscreen"; }, ms);
  }
  // The start button makes room for an error.
  bool showsError() { return !startButton()->visible; }
  engine::Color colorOfStart() { return startButton()->children().front().as<engine::Image>()->fill; }

  engine::Ref<engine::Group> startButton() {
    engine::Ref<engine::Group> button;
    // A std::function, because a plain lambda cannot call itself by name. The result stays empty
    // when no group is called "start", so the helpers above need the creator screen to be the
    // current one.
    const std::function<void(const engine::Group&)> look = [&](const engine::Group& group) {
      for (const auto& child : group.children()) {
        auto inner = child.as<engine::Group>();
        if (child->name == "start") button = inner;
        if (inner) look(*inner);
      }
    };
    look(*game->scenes->currentScene()->view);
    return button;
  }
};

TEST_F(WaitingTest, PlaysWhatIsStillOnItsWay) {
  type(1, "/creeps.json");
  type(2, "/slow.json");
  tapPlay();
  // A second press while the files are on their way must neither cancel the waiting nor bring an
  // error.
  tapPlay();
  EXPECT_FALSE(showsError());
  EXPECT_TRUE(playsWithin(4000));
  EXPECT_EQ(contentOf(folder / "documents/HXMap.json"), contentOf(web + "HXMap.json"));
}

TEST_F(WaitingTest, ALookAtTheAddressDoesNotBeginAnew) {
  enter(2, "/slow.json");
  const size_t requests = server.requests().size();
  // Touches the field and then a place beside it without changing the text, so the download
  // already running has to be kept.
  type(2, "");
  tap(300, 250);
  tapPlay();
  EXPECT_TRUE(playsWithin(4000));
  EXPECT_EQ(server.requests().size(), requests);
}

TEST_F(WaitingTest, TheStartButtonShowsIt) {
  const engine::Color usual = colorOfStart();
  type(2, "/slow.json");
  tapPlay();
  EXPECT_NE(colorOfStart(), usual);
  // Touching the field ends the waiting, and the colour goes back before anything has arrived.
  type(2, "");
  EXPECT_EQ(colorOfStart(), usual) << "who looks at the address no longer waits";
  type(2, "/slowly_missing");
  EXPECT_EQ(colorOfStart(), usual) << "nobody has pressed it";
  tapPlay();
  EXPECT_NE(colorOfStart(), usual);
  ASSERT_TRUE(waitUntil([&] { return showsError(); }, 3000));
  EXPECT_EQ(colorOfStart(), usual);
}

TEST_F(WaitingTest, PlaysAfterAPressWithinOneFrame) {
  type(2, "/slow.json");
  // Both touches come without a frame between them, unlike in tap, so the press has to take the
  // freshly typed address into account by itself.
  game->touch(engine::TouchPhase::began, 160, 388);
  game->touch(engine::TouchPhase::ended, 160, 388);
  EXPECT_TRUE(playsWithin(4000));
  EXPECT_EQ(contentOf(folder / "documents/HXMap.json"), contentOf(web + "HXMap.json")) << "not the old one";
}

TEST_F(WaitingTest, TellsAnErrorOnceAndGoesOn) {
  for (const char* path : {"/slowly_missing", "/missing"}) {
    type(2, path);
    tapPlay();
    EXPECT_TRUE(waitUntil([&] { return showsError(); }, 3000)) << path;
    // With the 150 ms below, this fixes how long the error stays: at least 3.9 seconds and hardly
    // more than 4.
    wait(3900);
    EXPECT_TRUE(showsError()) << path;
    EXPECT_TRUE(waitUntil([&] { return !showsError(); }, 150)) << path;
  }
  type(2, "/HXMap.json");
  tapPlay();
  EXPECT_TRUE(playsWithin(3000));
}

TEST_F(WaitingTest, PlaysNothingThatThePlayerNoLongerWaitsFor) {
  type(2, "/slow.json");
  tapPlay();
  type(2, "");  // to change it
  // Three seconds reach past the slow answer, so the file has arrived and still must not start the
  // level.
  EXPECT_FALSE(playsWithin(3000));
  tapPlay();
  wait(100);
  tap(30, 30);  // back
  EXPECT_FALSE(playsWithin(3000));
  EXPECT_NE(game->scenes->current(), "creatormodescreen");
}

TEST_F(WaitingTest, ALaterAddressReplacesAnEarlierOne) {
  enter(2, "/other.json");
  type(2, "/HXMap.json");
  tapPlay();
  EXPECT_TRUE(playsWithin(1000)) << "without waiting for the other";
  // The slow answer comes in during this time and must not overwrite the newer map.
  wait(3000);
  EXPECT_EQ(contentOf(folder / "documents/HXMap.json"), contentOf(web + "HXMap.json"));

  open();
  enter(2, "/other.json");
  // Leaves the screen in the middle of a download. Its late answer belongs to an earlier showing
  // and must not replace what the next one fetches.
  shell->relay("newmainmenu");
  wait(300);
  open();  // the other one is still on its way
  enter(2, "/HXMap.json");
  wait(3000);
  EXPECT_EQ(contentOf(folder / "documents/HXMap.json"), contentOf(web + "HXMap.json"));
}

TEST(Maps, AreNumberedThroughTheCampaign) {
  EXPECT_EQ(levelOfMap(1), (shell::LevelIdentity{1, 1, 1, 1}));
  // Ten worlds of nine maps make 90, so map 91 is the first of the second system.
  EXPECT_EQ(levelOfMap(90), (shell::LevelIdentity{1, 1, 10, 9}));
  EXPECT_EQ(levelOfMap(91), (shell::LevelIdentity{1, 2, 1, 1}));
  EXPECT_EQ(levelOfMap(campaignMaps), (shell::LevelIdentity{1, 2, 3, 9}));
}

}  // namespace
}  // namespace modes
