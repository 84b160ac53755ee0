// What a player has built outlives every way out of the level creator.
#include "levelcreator/draft.h"

#include <nlohmann/json.hpp>

#include "tests/shell/game_fixture.h"

namespace levelcreator {
namespace {

class DraftTest : public GameTest {
 protected:
  // A test may call `begin` again to start the game anew; the files of the first start are still
  // there.
  DraftTest() { begin(); }
  Draft& draft() { return draftOf(*shell); }
  // A level that can be told by its rings.
  void build(int rings) {
    draft().level.ringsatstart = rings;
    // Waves make the level worth keeping: one that has only rings gives way to the autosave when
    // the draft is opened.
    addMissingWaves(draft().level);
  }
  // Reads the rings from the first level in the file, or gives 0 if it holds no list. The tests
  // build with 100 and more, so 0 can't be mistaken for a level.
  int stored(const std::string& file) {
    const engine::Json json = saved(file);
    return json.is_array() ? json[0]["ringsatstart"][0].get<int>() : 0;
  }
};

TEST_F(DraftTest, UnsavedWorkWinsOverTheAutosave) {
  build(100);
  // Opening with unsaved work writes that work to the autosave instead of reading the older one
  // over it.
  draft().open();
  EXPECT_EQ(stored(autosaveFile), 100);
  draft().level.ringsatstart = 200;
  draft().open();
  EXPECT_EQ(draft().level.ringsatstart, 200);
  EXPECT_EQ(stored(autosaveFile), 200);

  draft().startNew();
  EXPECT_EQ(draft().level, PlayerLevel()) << "nothing of the last one";
  // Only the rings are set, without `build`, so the level has no waves and `open` returns to the
  // 200 of the autosave.
  draft().level.ringsatstart = 300;
  draft().open();
  EXPECT_EQ(draft().level.ringsatstart, 200) << "a new level without waves gives way to the last one";
  begin();
  draft().open();
  EXPECT_EQ(draft().level.ringsatstart, 200) << "after a new start";
}

TEST_F(DraftTest, AFullDiskLosesNothing) {
  build(100);
  // A folder that isn't empty stands where the file should go, so writing fails as on a full disk.
  // The level stays in memory as unsaved, and the next `open` after the folder is gone writes it.
  std::filesystem::create_directories(folder / "documents" / autosaveFile / "taken");
  EXPECT_FALSE(draft().save());
  draft().open();
  EXPECT_EQ(draft().level.ringsatstart, 100);
  EXPECT_FALSE(draft().isSaved());
  std::filesystem::remove_all(folder / "documents" / autosaveFile);
  draft().open();
  EXPECT_EQ(stored(autosaveFile), 100);
}

// A newer edition may have written it.
TEST_F(DraftTest, WhatItCannotReadIsKeptAside) {
  // Valid JSON, but an object where a list of levels is expected. The save further down writes to
  // the same name, so the old content must have been moved aside by then.
  put(folder / "documents" / autosaveFile, R"({"waves": 3})");
  draft().open();
  EXPECT_FALSE(draft().hasLevel());
  build(100);
  ASSERT_TRUE(draft().save());
  EXPECT_EQ(saved(std::string(autosaveFile) + ".damaged1"), engine::Json({{"waves", 3}}));
}

TEST_F(DraftTest, OnlyARealLevelLeavesItsSlot) {
  build(100);
  ASSERT_TRUE(draft().saveTo(2));
  build(500);
  ASSERT_TRUE(draft().save());
  // Slot 3 is a list without a level, slot 4 breaks off in the middle, and slot 1 was not written
  // at all. None of them may load, and the attempts must leave both the draft and its autosave at
  // 500.
  put(folder / "documents/slot_3_level.json", "[]");
  put(folder / "documents/slot_4_level.json", "[{\"enem");
  EXPECT_TRUE(draft().isFilled(2));
  for (int slot : {3, 4}) EXPECT_FALSE(draft().isFilled(slot)) << slot;
  EXPECT_EQ(contentOf(folder / "documents/slot_3_level.json.damaged1"), "[]");
  for (int slot : {1, 3, 4}) EXPECT_FALSE(draft().loadFrom(slot)) << slot;
  EXPECT_EQ(draft().level.ringsatstart, 500);
  EXPECT_EQ(stored(autosaveFile), 500);
  EXPECT_TRUE(draft().loadFrom(2));
  EXPECT_EQ(draft().level.ringsatstart, 100);
  // A level taken from its slot becomes the autosave as well, in place of the 500.
  EXPECT_EQ(stored(autosaveFile), 100);
}

}  // namespace
}  // namespace levelcreator
