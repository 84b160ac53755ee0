// The first start, what is read at the next one, and where the splash leads.
#include <nlohmann/json.hpp>

#include "shell/already_open.h"
#include "shell/scene.h"
#include "shell/sound.h"
#include "shell/theme.h"
#include "shell/videos.h"
#include "tests/shell/game_fixture.h"

namespace shell {
namespace {

using engine::Json;

// Puts the game on a German device instead of the base fixture's English one, so that a stored
// language can be told from the device's. The tests call begin() themselves, once their options
// and files are ready.
class StartTest : public GameTest {
 protected:
  StartTest() { options.language = "de"; }

  // Holds names and contents together, so comparing two of these maps shows files that were added,
  // removed or changed.
  std::map<std::string, std::string> documents() {
    std::map<std::string, std::string> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder / "documents")) {
      files[entry.path().filename()] = contentOf(entry.path());
    }
    return files;
  }
};

TEST_F(StartTest, TheFirstStartWritesTheFilesAndTheNextChangesNone) {
  begin();
  EXPECT_EQ(saved("GameLanguage.json"), Json({{"language", "de"}}));
  EXPECT_EQ(saved("GameDifficultyprem.json"), Json({{"difficulty", 2}}));
  EXPECT_EQ(saved("OVLPinfoprem.json"), Json({{"galaxy", 0}, {"system", 0}, {"world", 0}, {"level", 0}}));
  EXPECT_EQ(saved("wOVLVLpremdata.json"), Json(1000, 0));
  // The last place of the table: galaxy 3, system 5, world 20, level 9, each index one less.
  EXPECT_EQ(saved("woninfosaveprem.json")[2][4][19][8], Json({"empty", "empty", "empty"}));
  EXPECT_EQ(saved("JsonCrashInfoFileprem.json")["values"]["actualnanites"], "64");
  const auto first = documents();
  EXPECT_FALSE(first.contains("UserConsentDecisionprem.json"));
  // The device is French at the second start, yet the language stored at the first one wins.
  options.language = "fr";
  begin();
  EXPECT_EQ(documents(), first);
  EXPECT_EQ(shell->language, "de");
}

TEST_F(StartTest, StoredValuesHoldAsFarAsTheyMakeSense) {
  const auto documents = folder / "documents";
  put(documents / "GameLanguage.json", R"({"language": "fr"})");
  put(documents / "GameDifficultyprem.json", R"({"difficulty": 3})");
  // World and level are left out here and read as 0.
  put(documents / "OVLPinfoprem.json", R"({"galaxy": 1, "system": 2})");
  begin();
  EXPECT_EQ(shell->language, "fr");
  EXPECT_EQ(shell->difficulty, 3);
  EXPECT_EQ(shell->lastPlayed, (LevelIdentity{1, 2, 0, 0}));

  // A value of the wrong type counts like none: the language falls back to the device's "de", the
  // difficulty to 2.
  put(documents / "GameLanguage.json", R"({"language": 5})");
  put(documents / "GameDifficultyprem.json", R"({"difficulty": "very"})");
  begin();
  EXPECT_EQ(shell->language, "de");
  EXPECT_EQ(shell->difficulty, 2);
}

TEST_F(StartTest, ADamagedFileIsKeptAside) {
  begin();
  shell->record.setNanites(700);
  shell->saveProgress();
  const auto file = folder / "documents" / "JsonCrashInfoFileprem.json";
  const std::string whole = contentOf(file);
  // The first text breaks off and cannot be parsed; the second is good JSON, but an array where an
  // object belongs. Both lead to the 100 nanites of a first start instead of the 700 saved.
  for (const std::string& damaged : {whole.substr(0, 300), "[" + whole + "]"}) {
    put(file, damaged);
    begin();
    EXPECT_EQ(shell->nanites(), 100);
    // This writes the record's own file anew, so the damaged text survives only in another one.
    // Its name does not matter here: the search below goes by content.
    shell->saveProgress();
    bool isKept = false;
    for (const auto& [name, content] : documents()) isKept |= content == damaged;
    EXPECT_TRUE(isKept) << damaged.substr(0, 20);
  }
}

TEST_F(StartTest, ASecondGameSaysSoInThePlayersLanguageAndEnds) {
  begin();
  shell->chooseLanguage("fr");
  const auto before = documents();
  for (const int answer : {0, 1}) {  // the back key, the button
    // The same options lead to the same folder, which the first game still holds. They also say
    // "de", so the French title shows that the language comes from the stored file.
    const auto second = engine::Engine::start(options);
    ASSERT_TRUE(second->files->isTaken());
    sayAlreadyOpen(*second);
    for (int i = 0; i < 100; ++i) second->frame();
    ASSERT_TRUE(second->dialogs->openAlert());
    EXPECT_EQ(second->dialogs->openAlert()->title, "Ordvane est déjà ouvert");
    second->dialogs->choose(answer);
    second->frame();
    EXPECT_FALSE(second->isRunning());
  }
  // The second game may read the first one's files, but must not write them.
  EXPECT_EQ(documents(), before);
}

TEST_F(StartTest, ThePlayerHearsOnceThatNothingIsSaved) {
  put(folder / "file", "");
  options.documents = folder / "file" / "documents";  // not even root can make it
  options.language = "en";
  begin();
  for (const char* name : {"newmainmenu", "settingsscreen"}) {
    // The scenes belong to the game that begin() has just made, so they are added after it and
    // before shell->begin() leads to them.
    game->scenes->add(name, [this, name] { return std::make_unique<GameScene>(*shell, name); });
  }
  shell->begin();
  ASSERT_TRUE(waitUntil([&] { return game->dialogs->openAlert(); }, 10000));
  EXPECT_EQ(game->scenes->current(), "newmainmenu");
  EXPECT_EQ(game->dialogs->openAlert()->title, "Your progress is not saved!");
  game->dialogs->closeAlerts();
  // Another save fails and another scene comes; neither may bring the alert back.
  shell->saveProgress();
  shell->direct("settingsscreen");
  wait(3000);
  EXPECT_EQ(game->scenes->current(), "settingsscreen");
  EXPECT_FALSE(game->dialogs->openAlert());
}

// Nothing is new at such a start, and yet it has to be known before a battle is won for nothing.
TEST_F(StartTest, AFullDiskIsToldBeforeTheNextBattle) {
  options.language = "en";
  begin();
  shell->answerConsent(true);
  const LevelIdentity colony = {1, 1, 2, 3};
  {
    // The disk is full until this block ends and the object is destroyed.
    const FullDisk full;
    begin();
    game->scenes->add("newmainmenu", [this] { return std::make_unique<GameScene>(*shell, "newmainmenu"); });
    shell->begin();
    ASSERT_TRUE(waitUntil([&] { return game->dialogs->openAlert(); }, 10000));
    EXPECT_EQ(game->dialogs->openAlert()->title, "Your progress is not saved!");
    progress::WonTable won = shell->wonTable();
    won.mark(colony, 2);
    // The save fails, but the win must not be forgotten: once there is room again it is written by
    // the end of quit(), and the next start finds it. Difficulty 2 has index 1.
    EXPECT_FALSE(shell->saveWonTable(won));
  }
  game->quit();
  begin();
  EXPECT_TRUE(shell->wonTable().at(colony)[1]) << "there was room again before the game ended";
}

// An empty scene in the menu's place; only the name of the current scene matters below.
class Stub : public engine::Scene {};

// Where the splash leads, by the device's language and the stored answer.
TEST_F(StartTest, AsksForConsentWhereItMust) {
  struct Case {
    const char *language, *answer;
    bool asks;
  };
  // Without an answer the language decides. With one, only "false" asks again, even in English,
  // while "maybe" lets a German player pass just as "true" does. The answer is stored as text, not
  // as a JSON boolean.
  for (const Case& one : {Case{"de", nullptr, true},
                          {"fr", nullptr, true},
                          {"ja", nullptr, true},
                          {"en", nullptr, false},
                          {"ru", nullptr, false},
                          {"en", "false", true},
                          {"de", "true", false},
                          {"de", "maybe", false}}) {
    const auto file = folder / "documents" / "UserConsentDecisionprem.json";
    // The folder outlives each begin(), so the answer of the row before has to go. Removing a file
    // that is not there is no error.
    std::filesystem::remove(file);
    if (one.answer) put(file, Json({{"shownormalads", one.answer}}).dump());
    options.language = one.language;
    begin();
    game->scenes->add("newmainmenu", [] { return std::make_unique<Stub>(); });
    shell->begin();
    // Either scene ends the waiting, so a wrong one fails at the comparison with its row named,
    // not by a timeout.
    auto isThere = [&] {
      const std::string scene = game->scenes->current();
      return scene == "newmainmenu" || scene == "datenschutzscreen";
    };
    ASSERT_TRUE(waitUntil(isThere, 10000));
    EXPECT_EQ(game->scenes->current(), one.asks ? "datenschutzscreen" : "newmainmenu")
        << one.language << " " << (one.answer ? one.answer : "no answer");
  }
}

// The maker's logo is white.
TEST_F(StartTest, TheSplashIsDarkAfterTheWhiteTheme) {
  begin();
  const engine::Color dark = game->stage->background;
  applyTheme(*shell, 2);
  // If the theme had left the colour alone, the last line would hold without proving a thing.
  ASSERT_NE(game->stage->background.r, dark.r);
  shell->direct("vekterrascreen");
  ASSERT_TRUE(waitUntil([&] { return game->scenes->current() == "vekterrascreen"; }, 3000));
  wait(1100);
  EXPECT_EQ(game->stage->background.r, dark.r);
}

TEST_F(StartTest, SuspendingAndLeavingSaveTheRecord) {
  begin();
  shell->setNanites(55);
  game->system(engine::SystemEvent::suspend);
  EXPECT_EQ(saved("JsonCrashInfoFileprem.json")["values"]["actualnanites"], "37");
  // 55 is "37", 3 * 16 + 7. The balance changes before quit(), so the "38" below cannot be left
  // over from the save at suspending.
  shell->setNanites(56);
  game->quit();
  EXPECT_EQ(saved("JsonCrashInfoFileprem.json")["values"]["actualnanites"], "38");
}

TEST_F(StartTest, AVoiceTellsItsEnd) {
  begin();
  // Channels that play are above 0; 0 says that nothing was started.
  EXPECT_EQ(shell->sounds->play("no such sound"), 0);
  bool hasEnded = false;
  EXPECT_GT(shell->sounds->playlevelvoice("selected", [&] { hasEnded = true; }), 0);
  EXPECT_TRUE(waitUntil([&] { return hasEnded; }, 5000));
}

TEST_F(StartTest, AVoiceRepeatsItselfSeldomAndAtFullVolume) {
  begin();
  // A voice that is held back has no channel and is reported with volume 0.
  const auto volumeOf = [this](const std::string& name) {
    const int channel = shell->sounds->voice(name);
    return channel ? game->audio->volume(channel) : 0;
  };
  EXPECT_EQ(volumeOf("VO_newWave"), 1);
  // The pause belongs to each voice alone: after 15 seconds VO_newWave is still held back while
  // another one is heard, and after 25 it may speak again.
  wait(15000);
  EXPECT_EQ(volumeOf("VO_newWave"), 0);
  EXPECT_EQ(volumeOf("VO_reactorCritical"), 1);
  wait(10000);
  EXPECT_EQ(volumeOf("VO_newWave"), 1);
}

TEST_F(StartTest, ManyEqualSoundsAreSofterThanOne) {
  begin();
  const int first = shell->sounds->effect("cannonshot1", 0.2f);
  EXPECT_EQ(game->audio->volume(first), 0.2f);
  EXPECT_EQ(shell->sounds->effect("cannonshot1", 0.2f), 0) << "in the same moment";
  // After 60 milliseconds the sound is played again, but softer: 0.2 is asked for and between 0.1
  // and 0.15 is given.
  wait(60);
  const int next = shell->sounds->effect("cannonshot1", 0.2f);
  EXPECT_GT(game->audio->volume(next), 0.1f);
  EXPECT_LT(game->audio->volume(next), 0.15f);
}

TEST_F(StartTest, FreedSoundsPlayNothing) {
  begin();
  EXPECT_GT(shell->sounds->play("click"), 0);
  shell->sounds->dispose();
  shell->sounds->init();  // once in a run
  EXPECT_EQ(shell->sounds->play("click"), 0);
  // A voice that does not play must not report an end either; the wait below leaves a second for a
  // wrong call to show itself.
  EXPECT_EQ(shell->sounds->playlevelvoice("selected", [] { FAIL(); }), 0);
  wait(1000);
}

// Without a network every start of the service fails at once; it must not be asked without a pause.
TEST_F(StartTest, VideosComeWhenTheServiceIsThere) {
  begin();
  game->video->failing = game->secondVideo->failing = true;
  shell->videos->start();
  shell->videos->startSecond();
  wait(3000);
  EXPECT_FALSE(shell->videos->available());
  // Nobody calls start() again here: the game itself has to try once more within these 9 seconds.
  game->video->failing = false;
  wait(9000);
  ASSERT_TRUE(shell->videos->available());
  shell->videos->show();
  wait(100);
  ASSERT_TRUE(waitUntil([&] { return shell->nanites() > 100; }, 60000))
      << "a video that nobody closes plays to its end";
  EXPECT_EQ(shell->nanites(), 105);
  wait(2000);
  // This empties the list of started sounds, so that the single one expected below belongs to the
  // second reward. A video brings 5 nanites: 100, 105, 110.
  game->audio->takeStarted();
  shell->videos->show();
  wait(7000);
  EXPECT_EQ(shell->nanites(), 110);
  EXPECT_EQ(game->audio->takeStarted().size(), 1u) << "each reward is announced";
  game->video->failing = true;
  game->secondVideo->failing = false;
  wait(9000);
  EXPECT_TRUE(shell->videos->available()) << "the second service gets a second chance too";
}

// Notes what a service is told.
class AttentiveVideo : public engine::RewardedVideo {
 public:
  void start(const std::string&, std::function<void(const engine::VideoEvent&)>) override {}
  void load(const std::string&) override {}
  bool isLoaded() const override { return false; }
  void show() override {}
  void setTailoredAds(bool allowed) override { told.push_back(allowed); }
  std::vector<bool> told;
};

TEST_F(StartTest, OnlyThePlayersAnswerIsPassedOn) {
  begin();
  // The shell goes before the service that it talks to is replaced, and a new one is made on the
  // same game, since begin() would replace the game and this service with it. The pointer returned
  // holds only until the next listen(), which destroys the service.
  auto listen = [this] {
    shell.reset();
    auto service = std::make_unique<AttentiveVideo>();
    AttentiveVideo& video = *service;
    game->video = std::move(service);
    shell = std::make_unique<Game>(*game);
    return &video;
  };
  AttentiveVideo* video = listen();
  EXPECT_TRUE(video->told.empty()) << "nobody has answered yet";
  shell->answerConsent(false);
  EXPECT_EQ(video->told, std::vector<bool>{false});
  EXPECT_EQ(listen()->told, std::vector<bool>{false}) << "the answer holds for the next start";
}

}  // namespace
}  // namespace shell
