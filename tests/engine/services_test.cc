#include "engine/services.h"

#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/stand_ins.h"
#include "tests/engine/services_fixture.h"

using engine::Json;
using engine::RewardedVideo;
using engine::Store;
using engine::StoreTransaction;
using engine::TouchPhase;
using engine::VideoEvent;
using State = StoreTransaction::State;

class ServicesOfTheGameTest : public ServicesTest {
 protected:
  // Also used to restart the game. The list of starts has to be empty beforehand, since the check
  // after the call expects no answer yet.
  void startStore() {
    start().store->start(
        [this](bool ok, const std::string&) { starts.push_back(ok); },
        [this](const StoreTransaction& transaction) { transactions.push_back(transaction); });
    EXPECT_TRUE(starts.empty()) << "answered inside the call";
    wait(50);
  }

  // Returns the states of this purchase only, as the list is cleared first. Button 1 buys and 2
  // cancels, while 0 closes the question without choosing. A result of exactly one state shows
  // that the purchase was answered once.
  std::vector<State> buy(const std::string& id, int button) {
    transactions.clear();
    game->store->purchase(id);
    EXPECT_TRUE(transactions.empty()) << "answered inside the call";
    if (button) {
      game->dialogs->choose(button);
    } else {
      game->dialogs->closeAlerts();
    }
    wait(100);
    return states();
  }

  std::vector<State> states() {
    std::vector<State> result;
    for (const auto& transaction : transactions) result.push_back(transaction.state);
    return result;
  }

  std::vector<bool> starts;
  std::vector<StoreTransaction> transactions;
};

TEST_F(ServicesOfTheGameTest, everyPurchaseIsAnsweredOnce) {
  startStore();
  EXPECT_EQ(starts, std::vector{true});
  Store& store = *game->store;
  EXPECT_TRUE(store.isActive() && store.canPurchase() && store.canLoadProducts());

  store.purchase("maker.buy_100");
  ASSERT_TRUE(game->dialogs->openAlert());
  EXPECT_NE(game->dialogs->openAlert()->text.find("No money is charged"), std::string::npos);
  game->dialogs->closeAlerts();
  wait(50);

  EXPECT_EQ(buy("maker.buy_100", 2), std::vector{State::cancelled});
  EXPECT_EQ(buy("maker.buy_100", 0), std::vector{State::cancelled}) << "the question was closed otherwise";
  EXPECT_EQ(buy("maker.buy_100", 1), std::vector{State::purchased});
  // Finishing and consuming are separate steps: a finished product cannot be bought again until it
  // is consumed.
  store.finish(transactions[0]);
  EXPECT_EQ(buy("maker.buy_100", 1), std::vector{State::failed}) << "not consumed yet";
  EXPECT_FALSE(transactions[0].error.empty());
  store.consume("maker.buy_100");
  EXPECT_EQ(buy("maker.buy_100", 1), std::vector{State::purchased});

  store.failing = true;
  EXPECT_FALSE(store.canPurchase());
  EXPECT_EQ(buy("maker.buy_200", 1), std::vector{State::failed});
  int answers = 0;
  // The sum tells both facts at once: 1 is a single answer without products, 2 would be two such
  // answers and 11 one answer with a product.
  store.loadProducts({"maker.buy_100"}, [&](const auto& products) { answers += 1 + 10 * products.size(); });
  wait(50);
  EXPECT_EQ(answers, 1);
}

TEST_F(ServicesOfTheGameTest, aPurchaseThatTheGameCouldNotFinishIsToldAgain) {
  startStore();
  buy("maker.buy_100", 1);
  buy("maker.buy_200", 1);
  // The second buy has cleared the list, so this finishes buy_200 and leaves buy_100 open for the
  // restart.
  game->store->finish(transactions[0]);
  transactions.clear(), starts.clear();

  startStore();  // the game was killed and starts anew
  ASSERT_EQ(states(), std::vector{State::purchased});
  EXPECT_EQ(transactions[0].productId, "maker.buy_100");
  game->store->finish(transactions[0]);
  game->store->start({},
                     [this](const StoreTransaction& transaction) { transactions.push_back(transaction); });
  wait(50);
  // The one entry is from before: a finished purchase is not told again when the store starts once
  // more.
  EXPECT_EQ(transactions.size(), 1u);
  game->store->restore();
  wait(50);
  EXPECT_EQ(states(), (std::vector{State::purchased, State::restored, State::restored}));
}

TEST_F(ServicesOfTheGameTest, aVideoIsWatchedOrClosedEarly) {
  start();
  using Phase = VideoEvent::Phase;
  for (RewardedVideo* video : {game->video.get(), game->secondVideo.get()}) {
    std::vector<Phase> phases;
    auto phasesAfter = [&](double ms) {
      wait(ms);
      // Handing over the list and emptying it means that each check sees only the events of its
      // own stretch of time.
      return std::exchange(phases, {});
    };
    video->start("id", [&](const VideoEvent& event) { phases.push_back(event.phase); });
    EXPECT_TRUE(phases.empty());
    EXPECT_EQ(phasesAfter(100), std::vector{Phase::init});
    video->show();
    EXPECT_EQ(phasesAfter(100), std::vector{Phase::failed}) << "none was loaded";
    video->load("unit");
    EXPECT_EQ(phasesAfter(1000), std::vector{Phase::loaded});
    ASSERT_TRUE(video->isLoaded());

    video->show();
    EXPECT_FALSE(video->isLoaded());
    EXPECT_TRUE(phasesAfter(2000).empty());
    // The reward comes before the closing, and neither within the first two seconds.
    EXPECT_EQ(phasesAfter(8000), (std::vector{Phase::reward, Phase::closed}));

    for (bool byKey : {true, false}) {
      video->load("unit");
      phasesAfter(1000);
      video->show();
      phasesAfter(1000);
      if (byKey) {
        game->key("back", true);
        game->key("back", false);
      } else {
        game->touch(TouchPhase::began, 292, 28);
        wait(50);
        game->touch(TouchPhase::ended, 292, 28);
      }
      // The wait is long enough for a whole video, so this also shows that closing early brings no
      // later reward.
      EXPECT_EQ(phasesAfter(8000), std::vector{Phase::cancelled});
    }

    video->load("unit");
    phasesAfter(1000);
    video->failing = true;
    EXPECT_FALSE(video->isLoaded());
    video->show();
    video->load("unit");
    video->start("id", [&](const VideoEvent& event) { phases.push_back(event.phase); });
    // One failure for each of the three calls: show, load and start.
    EXPECT_EQ(phasesAfter(1000), (std::vector{Phase::failed, Phase::failed, Phase::failed}));
  }
}

TEST_F(ServicesOfTheGameTest, theToolsSeeWhatTheDeviceWasAskedFor) {
  start();
  bool ready = false;
  game->analytics->log("too early");
  game->analytics->start("key", [&] { ready = true; });
  EXPECT_FALSE(ready);
  wait(50);
  EXPECT_TRUE(ready);
  game->analytics->log("level ERROR: x\nstack");
  game->device->vibrate();
  EXPECT_TRUE(game->device->openAddress("https://example.org/a"));
  for (std::string bad : {"file:///etc/passwd", "javascript:1", "ls", "", "https:", "-h"}) {
    EXPECT_FALSE(game->device->openAddress(bad)) << bad;
  }
  EXPECT_TRUE(game->device->sendMail({.subject = "Hello"}));
  const auto calls = game->device->takeCalls();
  // The four are the event, the vibration, the address and the mail. The event logged before the
  // start and the refused addresses leave no record.
  ASSERT_EQ(calls.size(), 4u);
  EXPECT_EQ(calls[0]["event"], "level ERROR: x\nstack");
  EXPECT_EQ(calls[1]["call"], "vibrate");
  EXPECT_EQ(calls[2]["address"], "https://example.org/a");
  EXPECT_EQ(calls[3]["subject"], "Hello");
  EXPECT_TRUE(game->device->takeCalls().empty());
  EXPECT_EQ(Json::parse(contentOf(options.temporary + "/analytics.log"))["event"], "level ERROR: x\nstack");
}

TEST_F(ServicesOfTheGameTest, pagesAndMailsOpenInThePlayersProgramsWithoutAShell) {
  start();
  put(options.resources + "/icon.png", "picture");
  const std::string trap = folder / "trap", seen = folder / "seen";
  for (std::string program : {"xdg-open", "xdg-email"}) {
    const std::filesystem::path path = folder / "bin" / program;
    // The script puts each argument in brackets, so the test can tell where one ends and the next
    // begins. It writes to another name and then renames the file, so that a reader never finds it
    // half written.
    put(path,
        "#!/bin/sh\nprintf '[%s]' \"$0\" \"$@\" > " + seen + ".new\nmv " + seen + ".new " + seen + "\n");
    std::filesystem::permissions(path, std::filesystem::perms::owner_all);
  }
  // The program runs in a process of its own, so its output is awaited for up to 1000 * 5 ms. The
  // old output is removed first, or it would be taken for the new one.
  auto argumentsAfter = [&](auto action) {
    std::filesystem::remove(seen);
    EXPECT_TRUE(action());
    for (int i = 0; i < 1000 && !std::filesystem::exists(seen); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    return contentOf(seen);
  };
  const std::string oldPath = getenv("PATH");
  // The test's folder goes in front, so its scripts are found before any installed programs of the
  // same names.
  setenv("PATH", ((folder / "bin").string() + ":" + oldPath).c_str(), 1);
  options.display = engine::Options::Display::window;  // programs open for a player only
  // The device is made on its own because starting an engine with these options would ask for a
  // window.
  auto device = engine::makeDevice(options, *game->files, game->time, std::make_shared<engine::CallRecord>());

  // Dollar sign, brackets, blank and backquotes arrive percent-encoded, while the characters that
  // structure the query stay as they are.
  EXPECT_EQ(
      argumentsAfter([&] { return device->openAddress("https://a.org/$(touch " + trap + ")?b=1&c=`x`"); }),
      "[" + (folder / "bin/xdg-open").string() + "][https://a.org/%24%28touch%20" + trap +
          "%29?b=1&c=%60x%60]");
  const std::string mail = argumentsAfter([&] {
    return device->sendMail({.subject = "--attach; touch " + trap,
                             .body = "<html><body>Fish &amp; chips<br><br></body></html>",
                             .html = true,
                             .attachments = {{engine::Folder::resources, "icon.png", "image/png"},
                                             {engine::Folder::temporary, "gone.jpg", "image/jpeg"}}});
  });
  // A subject that looks like an option stays the value of --subject. The markup is turned into
  // plain text: the entity becomes "&" and each br a line break.
  EXPECT_NE(mail.find("[--subject][--attach; touch " + trap + "][--body][Fish & chips\n\n]"), mail.npos)
      << mail;
  EXPECT_NE(mail.find("[--attach][" + options.resources + "/icon.png]"), mail.npos) << mail;
  EXPECT_EQ(mail.find("gone.jpg"), mail.npos) << mail;
  setenv("PATH", oldPath.c_str(), 1);
  // This file would exist if a shell had carried out the touch in the address or the subject.
  EXPECT_FALSE(std::filesystem::exists(trap));
}

TEST_F(ServicesOfTheGameTest, theDateCanBeChosen) {
  options.date = "2028-12-31";
  start();
  EXPECT_EQ(game->device->date().month, 12);
  // 2028 is a leap year, so its last day is number 366.
  EXPECT_EQ(game->device->date().dayOfYear, 366);
  const long before = game->device->seconds();
  wait(13 * 1000);
  EXPECT_EQ(game->device->seconds() - before, 13) << "the clock goes with the game";
  // The first has the right form but names a day that does not exist; the second is no date at
  // all.
  for (std::string wrong : {"2026-02-30", "tomorrow"}) {
    options.date = wrong;
    EXPECT_THROW(start(), std::runtime_error) << wrong;
  }
}
