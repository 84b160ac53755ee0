/*
 * Checks how saves, loads and the hold on the documents folder survive crashes, full disks, broken
 * content and bad names. Real child processes play the other game: they are forked, killed and
 * waited for, and the parent then looks at what they left. Creating a Files object has effects of
 * its own, since it takes the folder and sweeps away leftovers of dead saves, so it matters
 * whether a test counts files before or after making one.
 */
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <nlohmann/json.hpp>
#include <random>

#include "engine/parts.h"
#include "tests/engine/services_fixture.h"

using engine::Folder;
using engine::Json;

class FilesTest : public ServicesTest {
 protected:
  // Makes a new object at every call, as a newly started game would. One that is not kept is gone
  // at the end of the statement.
  std::unique_ptr<engine::Files> files() { return engine::makeFiles(options); }

  // Runs `work` in a process of its own, which does not come back by itself.
  template <class Work>
  pid_t inAnotherProcess(Work work) {
    pid_t id = fork();
    if (id == 0) {
      work();
      // Ends the child without the exit handlers and static destructors it inherited, and keeps it
      // from returning into the test runner.
      _exit(0);
    }
    return id;
  }

  int filesIn(const std::filesystem::path& path) {
    return std::distance(std::filesystem::directory_iterator(path), {});
  }
};

TEST_F(FilesTest, aSaveInterruptedAtAnyMomentLeavesTheOldOrTheNewFile) {
  // The tables differ in content and in length, so a mixture of the two equals neither.
  const Json tables[] = {{{"nanites", 100}, {"levels", std::vector<int>(20000, 1)}},
                         {{"nanites", 200}, {"levels", std::vector<int>(30000, 2)}}};
  ASSERT_TRUE(files()->save("progress.json", tables[0]));
  std::mt19937 generator(7);
  for (int round = 0; round < 25; ++round) {
    pid_t saver = inAnotherProcess([&] {
      auto other = files();
      for (int i = 0;; ++i) other->save("progress.json", tables[i % 2]);
    });
    // Up to 15 ms, so the kill hits different moments of a save. The fixed seed repeats the same
    // delays in every run.
    usleep(generator() % 15000);
    kill(saver, SIGKILL);
    // The saver must be gone before the folder is opened, or it could still hold it.
    waitpid(saver, nullptr, 0);
    auto found = files()->load("progress.json");
    ASSERT_TRUE(found && (*found == tables[0] || *found == tables[1])) << "round " << round;
    ASSERT_EQ(filesIn(options.documents), 1) << "something is left of the interrupted save";
  }
}

TEST_F(FilesTest, theToolsCanEndTheGameInTheMiddleOfTheNthSave) {
  options.killInSave = 3;
  pid_t saver = inAnotherProcess([&] {
    auto other = files();
    for (int i = 1; i <= 5; ++i) other->save("progress.json", {{"number", i}});
  });
  int status = 0;
  waitpid(saver, &status, 0);
  EXPECT_TRUE(WIFSIGNALED(status));
  // Counted before files() is called again: progress.json and the unfinished third save. Opening
  // the folder first would sweep the latter away.
  EXPECT_EQ(filesIn(options.documents), 2) << "the third save was under way";
  // The second save was complete, so its number is what remains.
  EXPECT_EQ(*files()->load("progress.json"), Json({{"number", 2}}));
}

TEST_F(FilesTest, aFailedSaveIsReportedAndKeepsTheOldFile) {
  auto saver = files();
  ASSERT_TRUE(saver->save("progress.json", {{"nanites", 100}}));
  {
    // The disk counts as full only while this object lives. The JSON value is an array of 5000
    // zeros.
    const FullDisk full;
    EXPECT_FALSE(saver->save("progress.json", Json(5000, 0)));
  }
  EXPECT_TRUE(saver->hasLostSaves());
  EXPECT_EQ(*saver->load("progress.json"), Json({{"nanites", 100}}));
  // The same Files object is still in use, so the failed save itself must have removed its partial
  // file.
  EXPECT_EQ(filesIn(options.documents), 1);
}

TEST_F(FilesTest, theFirstGameHasTheFolderUntilItEnds) {
  int started[2];
  ASSERT_EQ(pipe(started), 0);
  pid_t first = inAnotherProcess([&] {
    auto other = files();
    // Closing the write end is the signal that the folder is taken, so it has to come after
    // files().
    close(started[1]);
    pause();
  });
  // read() returns 0 only when no process has the write end open. With the parent's copy still
  // open it would wait for ever.
  close(started[1]);
  char nothing;
  ASSERT_EQ(read(started[0], &nothing, 1), 0);
  close(started[0]);
  EXPECT_TRUE(files()->isTaken());
  kill(first, SIGKILL);
  waitpid(first, nullptr, 0);
  // The hold has to end with its process, even one that was killed and could not clean up.
  EXPECT_FALSE(files()->isTaken());
  EXPECT_EQ(filesIn(options.documents), 0) << "something is left of the killed game";
}

TEST_F(FilesTest, onlyWhatItsOwnDeadSavesLeftIsSweptAway) {
  // Gives a process number that belonged to a real process and is free again once waitpid has
  // returned.
  const pid_t dead = inAnotherProcess([] {});
  waitpid(dead, nullptr, 0);
  // Only the first ends in the number of a dead process. Process 1 is alive, and the last two
  // carry no process number, so they may be the player's own files.
  const std::string names[] = {"progress.json." + std::to_string(dead), "progress.json.1", "my novel",
                               "photo.2x"};
  for (const std::string& name : names) put(options.documents + "/" + name + ".unfinished", "");
  files();
  for (const std::string& name : names) {
    EXPECT_EQ(std::filesystem::exists(options.documents + "/" + name + ".unfinished"), name != names[0])
        << name;
  }
}

TEST_F(FilesTest, aFileThatCannotBeDecodedIsKeptAside) {
  auto files = this->files();
  // Correct JSON, but nested 60000 deep, which has to be refused like broken content.
  const std::string deep = std::string(60000, '[') + std::string(60000, ']');
  const std::string broken[] = {"{\"nanites\": 1", "", std::string(100, '\0'), deep};
  for (const std::string& content : broken) {
    put(options.documents + "/progress.json", content);
    EXPECT_FALSE(files->load("progress.json"));
    EXPECT_FALSE(files->exists(Folder::documents, "progress.json"));
    // The damaged file has been moved away, so the name is free for a new save.
    EXPECT_TRUE(files->save("progress.json", {{"nanites", 0}}));
  }
  for (size_t i = 0; i < std::size(broken); ++i)
    EXPECT_EQ(contentOf(options.documents + "/progress.json.damaged" + std::to_string(i + 1)), broken[i]);
  EXPECT_FALSE(files->load("missing.json"));
}

TEST_F(FilesTest, onlyRealBracketsNest) {
  // The 300 brackets in the name are text, behind an escaped backslash and quote that must not be
  // taken for the end of the string. The 300 empty arrays lie side by side, only three levels
  // deep.
  const Json text = {{"name", "\\\"" + std::string(300, '[')}, {"levels", Json(300, Json::array())}};
  EXPECT_EQ(engine::parseJson(text.dump()), text);
}

TEST_F(FilesTest, namesThatLeaveTheFolderAreRefused) {
  auto files = this->files();
  put(folder / "secret.json", "{}");
  const std::string outside = folder / "secret.json";
  for (const std::string& name :
       {std::string("../secret.json"), std::string("levels/../../secret.json"), outside, std::string(),
        std::string("."), std::string(".."), std::string("levels/")}) {
    EXPECT_FALSE(files->write(Folder::documents, name, "{}")) << name;
    EXPECT_FALSE(files->read(Folder::documents, name)) << name;
    EXPECT_FALSE(files->exists(Folder::documents, name)) << name;
    EXPECT_FALSE(files->remove(Folder::documents, name)) << name;
    EXPECT_EQ(files->path(Folder::documents, name), "") << name;
  }
  // The writes above were refused, so the file outside is untouched.
  EXPECT_EQ(contentOf(folder / "secret.json"), "{}");
  EXPECT_TRUE(files->write(Folder::documents, "autolevels/G1_S1_W9_L1.json", "[1]"));
  EXPECT_EQ(files->read(Folder::documents, "autolevels/G1_S1_W9_L1.json"), "[1]");
}

TEST_F(FilesTest, resourcesAreOnlyReadAndABrokenOneIsNamed) {
  put(options.resources + "/good.json", "{\"a\": 1}");
  put(options.resources + "/bad.json", "{\n\"a\": }");
  auto files = this->files();
  EXPECT_EQ(files->resource("good.json"), Json({{"a", 1}}));
  EXPECT_FALSE(files->write(Folder::resources, "good.json", "{}"));
  EXPECT_FALSE(files->remove(Folder::resources, "good.json"));
  for (std::string name : {"bad.json", "none.json"}) {
    try {
      files->resource(name);
      // Reached only if resource() did not throw. Unlike load(), it has to throw for a missing
      // file too.
      ADD_FAILURE() << name;
    } catch (const std::exception& error) {
      EXPECT_NE(std::string(error.what()).find(name), std::string::npos) << error.what();
      EXPECT_EQ(std::string(error.what()).find("line 2") != std::string::npos, name == "bad.json");
    }
  }
}
