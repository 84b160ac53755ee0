// What a result changes, when Kepler opens, and what a friend is told.
#include "menu/campaign.h"

#include <nlohmann/json.hpp>

#include "menu/mission_result.h"
#include "menu/scenes.h"
#include "menu/share_mail.h"
#include "tests/shell/game_fixture.h"

namespace menu {
namespace {

using battle::Result;
using shell::LevelIdentity;

// Feeds won and lost battles to recordResult on a running game and checks what that leaves behind:
// position, colony marks, high scores, saved wins and the prompts it returns. The score travels
// through the shell's record, so the helpers set it before the call. All results of a test go into
// the same shell, so their order matters: one win can use up a prompt that a later one would have
// brought. The last tests tap through the menu and read the mail that is built from the latest
// win.
class CampaignTest : public GameTest {
 protected:
  CampaignTest() { begin(); }

  // Ends a battle at a level of the campaign.
  Prompts end(Result result, const LevelIdentity& level, int score = 0) {
    shell->record.position = level;
    shell->record.actualLevelScore = score;
    return recordResult(*shell, {.countsInCampaign = true, .place = level}, result);
  }
  // The same in another mode, which leaves the campaign's position alone.
  Prompts endElsewhere(Result result, const LevelIdentity& level) {
    // Fixed at 50, which the running total in OtherModesChangeOnlyTheTotal counts on.
    shell->record.actualLevelScore = 50;
    return recordResult(*shell, {.place = level}, result);
  }
};

TEST_F(CampaignTest, AWinMarksTheColonyAndOpensTheNext) {
  Prompts prompts = end(Result::won, {1, 1, 5, 4}, 120);
  EXPECT_TRUE(prompts.nextColony);
  EXPECT_FALSE(prompts.worldFinished);
  EXPECT_EQ(shell->record.position, (LevelIdentity{1, 1, 5, 5}));
  // A reference into the record itself, so the checks after the later defeats see new scores
  // without another lookup. Colonies count from 1 and the lists from 0: colony 4 is entry 3.
  const progress::World& world = *shell->record.world({1, 1, 5});
  EXPECT_TRUE(world.mastered[3]);
  EXPECT_EQ(world.levelhighscore[3], 120);
  EXPECT_EQ(world.currentSelectedLevel, 5);
  EXPECT_EQ(shell->record.totalGameHighScore, 120);
  // Each number of the level, less one, is an index into the saved table, so {1, 1, 5, 4} lies at
  // [0][0][4][3].
  EXPECT_EQ(saved("woninfosaveprem.json")[0][0][4][3], engine::Json({"empty", "NORMAL", "empty"}));

  end(Result::failed, {1, 1, 5, 4}, 100);
  EXPECT_EQ(world.levelhighscore[3], 120);
  end(Result::failed, {1, 1, 5, 4}, 130);
  EXPECT_EQ(world.levelhighscore[3], 130);
  // Every score is added, even that of a defeat below the best one: 120 + 100 + 130 = 350.
  EXPECT_EQ(shell->record.totalGameHighScore, 350);
}

TEST_F(CampaignTest, TheNinthColonyLeadsToTheNextWorld) {
  struct Case {
    LevelIdentity won, next;
  };
  // World 4 leads on to world 5. The last world of a system, 10 in the first and 3 in the second,
  // has no successor there, so the position returns to its own first colony.
  for (const Case& one :
       {Case{{1, 1, 4, 9}, {1, 1, 5, 1}}, {{1, 1, 10, 9}, {1, 1, 10, 1}}, {{1, 2, 3, 9}, {1, 2, 3, 1}}}) {
    EXPECT_TRUE(end(Result::won, one.won).worldFinished);
    EXPECT_EQ(shell->record.position, one.next);
  }
}

TEST_F(CampaignTest, OtherModesChangeOnlyTheTotal) {
  end(Result::failed, {1, 1, 3, 2});
  // A copy, unlike the reference in the first test: it has to keep the old state for the
  // comparisons below.
  const auto world = *shell->record.world({1, 1, 3});
  const LevelIdentity position = shell->record.position;
  long total = 0;
  // The campaign's own position is among the levels, because even a win there must not master the
  // colony when it was played in another mode.
  for (const LevelIdentity& level : {shell::randomLevel, shell::endlessTestLevel, position, {1, 1, 2, 2}}) {
    Prompts prompts = endElsewhere(Result::won, level);
    EXPECT_EQ(shell->record.totalGameHighScore, total += 50);
    EXPECT_FALSE(prompts.nextColony);
    EXPECT_EQ(shell->record.position, position);
    EXPECT_EQ(shell->record.world({1, 1, 3})->mastered, world.mastered);
    EXPECT_EQ(shell->record.world({1, 1, 3})->levelhighscore, world.levelhighscore);
    EXPECT_EQ(shell->wonTable().at({1, 1, 3, 2}), progress::WonTable::Wins{});
    // Casual play on a level that asks for a rating does ask.
    EXPECT_EQ(prompts.ratingPopup, level == LevelIdentity({1, 1, 2, 2}));
  }
}

TEST_F(CampaignTest, PromptsComeRarely) {
  // The first and the third win, in Sol. Who leaves before the hint opens gets it after the next one.
  EXPECT_FALSE(end(Result::won, {1, 2, 2, 1}).winHint);
  EXPECT_FALSE(end(Result::won, {1, 1, 3, 1}).winHint);
  // The third win brings the hint and the fourth, in the other system, does not. The fifth brings
  // it again because countTip has not yet been called; after that call the sixth brings none.
  EXPECT_TRUE(end(Result::won, {1, 1, 3, 2}).winHint);
  EXPECT_FALSE(end(Result::won, {1, 2, 2, 1}).winHint);
  EXPECT_TRUE(end(Result::won, {1, 1, 3, 4}).winHint);
  countTip(*shell);
  EXPECT_FALSE(end(Result::won, {1, 1, 3, 4}).winHint);

  // Worlds 3 and 7 share their question.
  EXPECT_TRUE(end(Result::won, {1, 1, 3, 5}).ratingPopup);
  // The question was already asked at {1, 1, 3, 5}, so world 7 stays silent.
  EXPECT_FALSE(end(Result::won, {1, 1, 7, 3}).ratingPopup);
  EXPECT_TRUE(end(Result::won, {1, 1, 9, 4}).ratingPopup);
  EXPECT_TRUE(end(Result::won, {1, 2, 1, 3}).ratingReminder);
  EXPECT_FALSE(end(Result::won, {1, 2, 1, 4}).ratingReminder);

  // Three losses in a row, on hard and in Sol only. It comes four times, and until it has opened.
  auto lose = [this](const LevelIdentity& level) { return end(Result::failed, level).hardHint; };
  for (int i = 0; i < 4; ++i) EXPECT_FALSE(lose({1, 1, 3, 1}));
  shell->difficulty = 3;
  // The four losses before the change of difficulty already make up the row, so the first one on
  // hard is enough.
  EXPECT_TRUE(lose({1, 1, 3, 1}));
  EXPECT_FALSE(lose({1, 2, 1, 1}));
  int hints = 0;
  // Thirty losses would have room for ten hints at one in three, so it is the limit that stops
  // them at four. The hint above was not passed to countHardHint and does not use up one of the
  // four.
  for (int i = 0; i < 30; ++i) {
    if (!lose({1, 1, 3, 1})) continue;
    ++hints;
    countHardHint(*shell);
  }
  EXPECT_EQ(hints, 4);
}

TEST_F(CampaignTest, KeplerOpensWithTheLastColonyAnd27Others) {
  progress::Record& record = shell->record;
  progress::WonTable won;
  // Three worlds of nine colonies are the 27 others. The last colony comes from the won table
  // instead, so both sources have to be read.
  for (int world : {1, 4, 7}) record.world({1, 1, world})->mastered.assign(9, true);
  EXPECT_FALSE(isKeplerOpen(record, won));
  won.mark({1, 1, 10, 9}, 1);
  EXPECT_TRUE(isKeplerOpen(record, won));
  // Now only 26 others are left, which closes Kepler again, until a position in the second system
  // opens it regardless of the count.
  record.world({1, 1, 7})->mastered[2] = false;
  EXPECT_FALSE(isKeplerOpen(record, won));
  record.position.system = 2;
  EXPECT_TRUE(isKeplerOpen(record, won));
}

TEST(Badge, ShowsEachDifficulty) {
  const progress::WonTable::Wins wins[] = {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, 0, 1},
                                           {1, 1, 0}, {1, 0, 1}, {0, 1, 1}, {1, 1, 1}};
  // Frames start at 1 and list single wins before pairs, so they are no bit pattern: {1, 1, 0} is
  // frame 5.
  for (int i = 0; i < 8; ++i) EXPECT_EQ(badgeFrame(wins[i]), i + 1);
}

// The card fades in meanwhile; the menu, which began to speak, is gone by then.
TEST_F(CampaignTest, AColonyIsAnnouncedToTheEnd) {
  registerScenes(*shell);
  shell->ways["level"] = {.card = "textscreen"};
  // An empty scene in place of the level's card, so that nothing but the menu's announcement has
  // to run.
  game->scenes->add("textscreen", [] { return std::make_unique<engine::Scene>(); });
  shell->direct("newmainmenu");
  wait(1500);
  auto tap = [this](float x, float y) {
    game->touch(engine::TouchPhase::began, x, y);
    wait(50);
    game->touch(engine::TouchPhase::ended, x, y);
  };
  tap(160, 168);  // start
  wait(1500);
  // Drops what has sounded so far; otherwise the menu's own voices would be in the list below.
  game->audio->takeStarted();
  tap(108, 173);  // the first colony
  wait(2500);
  EXPECT_EQ(game->scenes->current(), "textscreen");
  std::vector<std::string> voices;
  for (const auto& sound : game->audio->takeStarted()) {
    const std::filesystem::path file = sound.file;
    if (file.parent_path().filename() == "VO") voices.push_back(file.stem());
  }
  EXPECT_EQ(voices, (std::vector<std::string>{"tutorial", "1", "selected"}));
}

TEST_F(CampaignTest, TheMailTellsOfTheLastWin) {
  auto body = [this] { return shareMail(*shell).body; };
  EXPECT_EQ(body().find("WON"), std::string::npos);
  EXPECT_EQ(shareMail(*shell).attachments.at(0).file, "OVScreenshot.png");

  shell->difficulty = 3;
  struct Case {
    LevelIdentity won;
    const char* told;
  };
  // In the first system the tutorial is world 1, so the others are told one lower: world 10
  // becomes 9. The second system has no tutorial and keeps its numbers.
  for (const Case& one : {Case{{1, 1, 10, 9}, "world 9 / level 9 on HARD"},
                          {{1, 1, 1, 4}, "world Tutorial / level 4 on HARD"},
                          {{1, 2, 1, 2}, "world 1 / level 2 on HARD"}}) {
    end(Result::won, one.won);
    EXPECT_NE(body().find(one.told), std::string::npos) << body();
  }
  endElsewhere(Result::won, {1, 1, 3, 1});
  EXPECT_NE(body().find("random game level"), std::string::npos);

  // A picture that has been cleared away is not attached.
  shell->run.wonScreenshot.savedimage = true;
  // The flag alone is not enough: until the jpg exists in the temporary folder, the png is
  // attached.
  EXPECT_EQ(shareMail(*shell).attachments.at(0).file, "OVScreenshot.png");
  game->files->write(engine::Folder::temporary, "OVScreenshot.jpg", "picture");
  EXPECT_EQ(shareMail(*shell).attachments.at(0).file, "OVScreenshot.jpg");
}

}  // namespace
}  // namespace menu
