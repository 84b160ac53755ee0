// The earlier start: its saves beside today's, the network of players, and saves in the cloud.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>

#include "shell/videos.h"
#include "tests/tools/game_run.h"

namespace {

using engine::Json;

// The documents lie in a folder of the test's own, which outlives each run: a second run finds
// what the first one saved, and the folder goes only with the test.
class OlderStartTest : public testing::Test {
 protected:
  OlderStartTest() {
    options.platform = "Android";
    options.documents = folder / "documents";
  }
  ~OlderStartTest() override { std::filesystem::remove_all(folder); }

  // Names of the calls since the last time, with what tells them apart.
  static std::vector<std::string> callsOf(GameRun& run) {
    std::vector<std::string> names;
    for (const Json& call : run.olderStart().calls->take()) {
      std::string name = call["call"];
      if (name == "unlockAchievement") name = call["what"]["achievement"]["identifier"];
      if (name == "loadAd") name = call["kind"];
      names.push_back(name);
    }
    return names;
  }
  // This uses up the calls of other kinds as well, so it tells the log-ins since the last look of
  // either helper.
  static long logIns(GameRun& run) {
    const auto calls = callsOf(run);
    return std::count(calls.begin(), calls.end(), "logIn");
  }

  const std::filesystem::path folder = makeFolder();
  engine::Options options = plainOptions();
};

using Names = std::vector<std::string>;

TEST_F(OlderStartTest, LeavesTodaysSavesAlone) {
  const auto contents = [&] {
    std::map<std::string, std::string> files;
    for (const auto& entry : std::filesystem::directory_iterator(options.documents)) {
      std::ifstream file(entry.path());
      files[entry.path().filename()] = {std::istreambuf_iterator<char>(file), {}};
    }
    return files;
  };
  {
    GameRun today(options);
    today.open("newmainmenu");
    today.game().changeNanites(17);
    today.game().chooseDifficulty(1);
    // Today's game has to quit and its run has to end before the files are read, so that the
    // contents are final.
    today.engine().quit();
  }
  const auto before = contents();
  {
    GameRun older(options, true);
    older.open("newmainmenu");
    // The older start sees neither the 17 nanites nor the difficulty of 1 that were saved beside
    // it, but its own first values.
    EXPECT_EQ(older.game().nanites(), 100);
    EXPECT_EQ(older.game().difficulty, 3);
    older.game().changeNanites(5);
    older.game().chooseDifficulty(2);
    // After the restart 105 can only come from a save, so the older start does write files of its
    // own.
    older.restart();
    EXPECT_EQ(older.game().nanites(), 105);
    EXPECT_EQ(older.game().difficulty, 2);
  }
  const auto after = contents();
  // Only files that were there before are compared; new ones beside them are expected. at() throws
  // if one of the old files has gone.
  for (const auto& [name, content] : before) EXPECT_EQ(after.at(name), content) << name;
}

TEST_F(OlderStartTest, LogsInUntilItWorks) {
  GameRun run(options, true);
  run.olderStart().network->failing = true;
  run.wait(100);
  EXPECT_EQ(logIns(run), 2) << "the start, and the application's own";
  // 20.1 seconds hold two further attempts, at 10 and at 20 seconds. The next one, within the
  // following 10 seconds, finds the network working.
  run.wait(20100);
  EXPECT_EQ(logIns(run), 2) << "one every ten seconds";
  run.olderStart().network->failing = false;
  run.wait(10000);
  EXPECT_TRUE(run.olderStart().logIn.isLoggedIn());
  // Throws away the calls up to the success, so that the minute after it can be shown to bring no
  // more attempts.
  callsOf(run);
  run.wait(60000);
  EXPECT_EQ(logIns(run), 0);

  // A suspended application counts as logged out at once, and coming back logs in a single time.
  run.setSuspended(true);
  EXPECT_FALSE(run.olderStart().logIn.isLoggedIn());
  run.setSuspended(false);
  run.wait(100);
  EXPECT_EQ(logIns(run), 1);
  EXPECT_TRUE(run.olderStart().logIn.isLoggedIn());
}

TEST_F(OlderStartTest, FindsItsTextInTheCloud) {
  GameRun run(options, true);
  run.wait(100);
  dormant::CloudSave& cloud = run.olderStart().cloud;
  // The word stays only if the callback is never called with a text, which tells a missing save
  // from an empty one.
  std::string found = "nothing";
  const auto read = [&] {
    cloud.read([&](const std::string& text) { found = text; });
    run.wait(50);
  };
  read();
  EXPECT_EQ(found, "nothing");
  cloud.write("level 4");
  run.wait(50);
  auto& snapshots = run.olderStart().client->snapshots;
  // This has to be a copy: snapshots is a reference to the client's own store, which is emptied in
  // the next line and filled again from here.
  const auto kept = snapshots;
  snapshots.clear();
  read();
  EXPECT_EQ(found, "nothing") << "it was lost";
  snapshots = kept;
  read();
  EXPECT_EQ(found, "level 4");

  run.olderStart().client->failing = true;
  cloud.write("level 5");
  run.wait(50);
  // A write that fails must leave the older save as it was, not half replaced or deleted.
  EXPECT_EQ(snapshots, kept);
}

TEST_F(OlderStartTest, UnlocksWhatWasReachedInItsOrder) {
  GameRun run(options, true);
  run.open("newmainmenu");
  shell::Game& game = run.game();
  // Four worlds are mastered in all nine levels. The third world of the first system gets only
  // eight of nine and so must earn nothing. With the random level that makes five achievements.
  for (const auto& [system, world] : {std::pair{1, 1}, {1, 2}, {1, 6}, {2, 1}})
    game.record.world({1, system, world})->mastered.assign(9, true);
  game.record.world({1, 1, 3})->mastered.assign(8, true);
  game.run.older.playedRandomLevel = true;
  callsOf(run);
  dormant::Honours& honours = run.olderStart().honours;
  honours.unlockReached();
  run.wait(100);
  EXPECT_EQ(callsOf(run), (Names{"OV0001", "OV0002", "OV0024", "OV0006", "OV0021"}));

  honours.submitScore();
  // A score that was never reached is not sent; the same call works once there is one.
  EXPECT_EQ(callsOf(run), Names()) << "there is no score yet";
  game.record.totalGameHighScore = 1200;
  honours.submitScore();
  honours.showLeaderboard();
  honours.showAchievements();
  run.wait(50);
  EXPECT_EQ(callsOf(run), (Names{"setHighScore", "loadScores", "loadAchievements", "show", "show"}));

  // Without a log-in, each of the five achievements leads to one attempt to log in, and as that
  // fails none of them is unlocked.
  run.olderStart().logIn.forget();
  run.olderStart().network->failing = true;
  honours.unlockReached();
  run.wait(100);
  EXPECT_EQ(callsOf(run), Names(5, "logIn")) << "one attempt in place of each";
}

TEST_F(OlderStartTest, AsksForARatingInTheDevicesLanguage) {
  options.language = "fr";
  for (const bool isOlder : {false, true}) {
    GameRun run(options, isOlder);
    run.game().showHelpRate();
    run.wait(50);
    const std::string english = run.game().text("rate.title");
    // Today's dialog has the game's own title, so the two are equal there; the older one must
    // differ, as the device speaks French.
    EXPECT_EQ(run.engine().dialogs->openAlert()->title != english, isOlder);
  }
}

TEST_F(OlderStartTest, HasOneServiceForVideos) {
  for (const bool isOlder : {false, true}) {
    GameRun run(options, isOlder);
    run.open("newmainmenu");
    run.wait(5000);
    EXPECT_TRUE(run.engine().video->isLoaded());
    // The first service is loaded in both; the second only with today's start.
    EXPECT_EQ(run.engine().secondVideo->isLoaded(), !isOlder);
  }
}

TEST_F(OlderStartTest, AsksForAdsWhileTheyAreOn) {
  GameRun run(options, true);
  run.wait(100);
  const auto calls = callsOf(run);
  EXPECT_EQ(std::count(calls.begin(), calls.end(), "banner"), 1);
  EXPECT_EQ(std::count(calls.begin(), calls.end(), "interstitial"), 1);
  // The calls so far were taken above, so the empty list at the end means that starting the videos
  // asked for no new ad.
  run.olderStart().adson = false;
  run.game().videos->start();
  run.wait(100);
  EXPECT_EQ(callsOf(run), Names());
}

}  // namespace
