// The older menus: what they ask of the player, and what the planet map makes of the player's record.
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "dormant/galaxy.h"
#include "dormant/tile_map.h"
#include "tests/tools/game_run.h"

namespace {

using engine::Json;

engine::Options inLanguage(const std::string& language) {
  engine::Options options = plainOptions();
  options.language = language;
  return options;
}

// A run with shortcuts for dialogs and for what the device is asked to do. The language is fixed
// when the engine starts, so each language needs a new object.
class Menus : public GameRun {
 public:
  explicit Menus(const std::string& language = "en") : GameRun(inLanguage(language)) {}

  // An empty title means that no dialog is open, which the tests use to show that a tap did
  // nothing.
  std::string dialog() {
    const engine::Alert* alert = engine().dialogs->openAlert();
    return alert ? alert->title : "";
  }
  // Presses a button of the open dialog and tells what the device was asked for then.
  Json answer(int button) {
    // Calls from before the press are thrown away, so that the answer holds only what the button
    // caused.
    engine().device->takeCalls();
    engine().dialogs->choose(button);
    wait(100);
    return calls();
  }
  // Takes the calls and so empties the list: a second call returns only what is new. Analytics are
  // dropped, as they would otherwise shift the positions the tests read, such as calls()[0].
  Json calls() {
    Json calls = Json::array();
    for (Json& call : engine().device->takeCalls()) {
      if (call["call"] != "analytics") calls.push_back(std::move(call));
    }
    return calls;
  }
};

// Places on a screen of 320 by 480; the three tabs lie in one row at its lower edge.
constexpr engine::Point startKey{160, 422}, galaxyTab{43, 459}, worldTab{199, 459}, levelsTab{277, 459};

TEST(PlanetMap, ThanksTestersAndAsksThemInTheirLanguage) {
  struct Case {
    std::string device, noAccess, thanks, feedback, coffee, mail;
  };
  for (const Case& expected : {
           Case{"en", "Information:", "Thanks for testing Hexmoor!", "Please send us FEEDBACK!",
                "Donate a coffee to the developer team!", "Hexmoor - Tower Defense Action Game"},
           Case{"de", "INFO:", "Danke für das Testen von Hexmoor!", "Bitte schicke uns Deine Meinung!",
                "Spendiere dem Entwickler-Team einen Kaffee!", "Hexmoor - Tower Defense Action Spiel"},
           Case{"sv", "Information:", "Tack för att testa Hexmoor!", "Skicka oss din åsikt!",
                "'Ll Köp utvecklingsteam för en kopp kaffe!", "Hexmoor - Tower Defense Action Game"},
           // No language of this map: it knows Japanese by another code.
           Case{"ja", "Information:", "Thanks for testing Hexmoor!", "Please send us FEEDBACK!",
                "Donate a coffee to the developer team!", "Hexmoor - Tower Defense Action Game"},
       }) {
    SCOPED_TRACE(expected.device);
    Menus menus(expected.device);
    menus.open("levelselection_system", {1, 1, 3, 1});
    // Two dialogs come one after the other, and each has to be answered before the next tap can
    // reach the map: first the refusal of the galaxy, then the thanks.
    menus.tap(galaxyTab);
    EXPECT_EQ(menus.dialog(), expected.noAccess);
    menus.answer(1);
    menus.wait(500);
    menus.tap(startKey);
    menus.wait(1100);
    EXPECT_EQ(menus.dialog(), expected.thanks);
    menus.answer(1);
    menus.wait(400);
    EXPECT_EQ(menus.engine().scenes->current(), "levelselection_system");

    // The four icons share this height and differ only in x.
    constexpr float icons = 214;
    menus.tap(129, icons);
    EXPECT_EQ(menus.dialog(), expected.feedback);
    // The first button only closes the dialog. It is opened a second time to try the second
    // button, which starts a mail.
    EXPECT_EQ(menus.answer(1), Json::array());
    menus.tap(129, icons);
    EXPECT_EQ(menus.answer(2)[0]["address"], "mailto:feedback@ordvane.example?subject=HexmoorFeedback");
    menus.tap(191, icons);
    EXPECT_EQ(menus.dialog(), expected.coffee);
    // The second button leads to another dialog, which is checked by its text; only then is that
    // one answered too.
    menus.answer(2);
    EXPECT_NE(menus.engine().dialogs->openAlert()->text.find("buy a coffee"), std::string::npos);
    menus.answer(2);
    menus.tap(69, icons);
    const Json mail = menus.calls()[0];
    EXPECT_EQ(mail["subject"], expected.mail);
    EXPECT_EQ(mail["attachments"][0]["file"], "Icon-167.png");
    // Two taps without a look in between: both calls are gathered and then compared in the order
    // of the taps.
    menus.tap(251, icons);
    menus.tap(237, 389);
    const Json addresses = menus.calls();
    EXPECT_EQ(addresses[0]["address"], menus.game().setting("developerAddress"));
    EXPECT_EQ(addresses[1]["address"], menus.game().setting("blogAddress"));
  }
}

TEST(OldMenu, AsksInTheLanguageOfTheDevice) {
  Menus menus("ja");
  menus.open("_old_mainmenu");
  menus.tap(160, 240);  // the letter to the testers
  menus.wait(32000);    // the makers' names
  // The second point is 33 below the first. A press that begins on the button and ends there must
  // not count, while a plain tap on the same button opens the dialog.
  constexpr engine::Point feedback{80, 312}, besideIt{80, 345};
  menus.engine().touch(engine::TouchPhase::began, feedback.x, feedback.y);
  menus.engine().touch(engine::TouchPhase::moved, besideIt.x, besideIt.y);
  menus.engine().touch(engine::TouchPhase::ended, besideIt.x, besideIt.y);
  menus.wait(50);
  EXPECT_EQ(menus.dialog(), "") << "the finger has left it";
  menus.tap(feedback);
  EXPECT_EQ(menus.dialog(), "私達にあなたの意見を送ってください！");
  menus.answer(1);
  menus.wait(250);
  menus.tap(240, 312);
  EXPECT_EQ(menus.dialog(), "「コーヒーのために開発チームを買うでしょう！");
  menus.answer(1);
  menus.wait(250);
  menus.tap(160, 312);
  EXPECT_EQ(menus.calls()[0]["subject"], "Hexmoor - Tower Defense Action Game");
}

TEST(PlanetMap, FollowsTheRecord) {
  Menus menus;
  menus.open("newmainmenu");
  progress::Record& record = menus.game().record;
  // The record is made to disagree with the map: level 5 of the moon is locked (index 4), level 8
  // is selected although the map has six, and the second world is locked.
  progress::World& moon = *record.world({1, 1, 1});
  moon.levels[4] = false;
  moon.currentSelectedLevel = 8;
  record.world({1, 1, 2})->unlocked = false;
  menus.open("levelselection_system", {1, 1, 1, 7});
  // A position beyond the end goes back to level 1, from 7 in this case. The moon's own selection
  // is treated differently: further down, 8 becomes 6, the last level there is.
  EXPECT_EQ(record.position.level, 1) << "this map ends with level 6";

  constexpr engine::Point moonPlace{75, 326}, earth{215, 241};
  menus.tap(earth);
  EXPECT_EQ(record.position.world, 1) << "the earth is locked";
  menus.wait(400);
  menus.tap(moonPlace);
  menus.tap(moonPlace);  // the second tap opens the levels
  menus.wait(1000);
  EXPECT_EQ(moon.currentSelectedLevel, 6);
  // The rows are 32 apart and the first is at 224, so level 3 lies at 288 and level 5 at 352. The
  // wait comes before the tap so that the one before has been dealt with.
  const auto tapRow = [&](int level) {
    menus.wait(400);
    menus.tap(160, 224 + 32.f * (level - 1));
  };
  tapRow(3);
  EXPECT_EQ(record.position.level, 3);
  tapRow(5);
  EXPECT_EQ(record.position.level, 3) << "level 5 is locked";

  // Closed again before it has opened, the list is never filled in.
  menus.tap(worldTab);
  menus.wait(1500);
  menus.tap(levelsTab);
  menus.wait(510);
  menus.tap(worldTab);
  menus.wait(1500);
  menus.tap(160, 288);
  EXPECT_EQ(record.position.level, 3);
}

TEST(PlanetMap, HasAPlaceForEachWorld) {
  Menus menus;
  const auto galaxy = dormant::createGalaxyInfo(*menus.engine().files).at(0);
  // The number of worlds is held in three places that have to agree: the record's rules, the
  // galaxy's data, whose systems are counted from 0, and the map, which needs a place named
  // "planet1", "planet2" and so on for each of them.
  for (int system : {progress::sol, progress::kepler}) {
    dormant::TileMap map(menus.engine(), menus.engine().stage->scenes,
                         "maps/systems/galaxy_1_system_" + std::to_string(system) + ".json", 0.5f);
    const size_t worlds = progress::worldsIn(system);
    EXPECT_EQ(galaxy.systems.at(system - 1).worlds.size(), worlds);
    for (size_t world = 1; world <= worlds; ++world) EXPECT_TRUE(map.place("planet" + std::to_string(world)));
  }
}

// However far the camera flies, stars fill the screen.
TEST(TileMap, HasNoEnd) {
  Menus menus;
  dormant::TileMap map(menus.engine(), menus.engine().stage->scenes, "maps/mainmenu.json", 0.5f);
  // An ordinary place, one far to the left and one far down, well beyond any drawn map. A new
  // focus takes effect with lookAtFocus(), so the tiles are looked at only after that.
  for (const engine::Point place : {engine::Point{320, 480}, {-5000, 77}, {90, 123456}}) {
    map.focus = place;
    map.lookAtFocus();
    // The corners lie one point inside the screen. Each must be covered by a visible tile, though
    // not by the same one; tiles that are hidden do not count.
    for (const engine::Point corner : {engine::Point{1, 1}, {319, 1}, {1, 479}, {319, 479}}) {
      const auto& tiles = map.layer("Kachelebene1")->children();
      EXPECT_TRUE(std::any_of(tiles.begin(), tiles.end(), [&](const auto& tile) {
        return tile->visible && tile->stageBounds().contains(corner);
      }));
    }
  }
}

}  // namespace
