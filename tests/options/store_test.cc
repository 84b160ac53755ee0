// Packs of nanites are paid for: whatever happens, each arrives once.
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <nlohmann/json.hpp>

#include "options/shop_popup.h"
#include "tests/shell/game_fixture.h"

namespace options {
namespace {

// Puts a NaniteStore on a fresh game and counts its calls back in popupsClosed. As a member of the
// derived class, store is destroyed before ~GameTest resets the shell it was built on.
class StoreTest : public GameTest {
 protected:
  StoreTest() { openStore(); }

  void openStore() {
    // begin() destroys the old shell, so the store built on it has to go first. The files stay: a
    // second openStore() is like the next start of the program.
    store.reset();
    begin();
    store = std::make_unique<NaniteStore>(*shell, [this] { ++popupsClosed; });
    store->start();
    wait(100);
  }

  void buy(int pack) {
    store->purchase(pack);
    wait(50);
    // Button 1 buys. Without an open alert nothing is pressed.
    if (game->dialogs->openAlert()) game->dialogs->choose(1);
    wait(50);
  }

  // Purchases of which the store still thinks that.
  size_t countOf(const char* list) {
    // Text that cannot be parsed gives a discarded value, which is no object and counts as 0. An
    // object without the list makes at() throw.
    const engine::Json table = saved("teststore.json");
    return table.is_object() ? table.at(list).size() : 0;
  }

  std::unique_ptr<NaniteStore> store;
  int popupsClosed = 0;
};

TEST_F(StoreTest, APackIsCreditedSavedAndThenConsumed) {
  buy(4);
  // A first start has 100 nanites and pack 4 brings 1600: 1700 is 6 * 256 + 10 * 16 + 4, "6a4".
  // The record is on disk while the pack is still owned.
  EXPECT_EQ(shell->nanites(), 1700);
  EXPECT_EQ(saved("JsonCrashInfoFileprem.json")["values"]["actualnanites"], "6a4");
  EXPECT_EQ(countOf("owned"), 1u);
  EXPECT_GT(popupsClosed, 0);
  wait(1600);
  EXPECT_EQ(countOf("owned"), 0u);
  EXPECT_EQ(countOf("unfinished"), 1u);
  wait(1000);
  EXPECT_EQ(countOf("unfinished"), 0u);

  game->dialogs->closeAlerts();  // the thanks
  wait(50);
  buy(4);
  EXPECT_EQ(shell->nanites(), 3300) << "the same pack can be bought again";
}

// The process ends in the middle of each save that follows a purchase.
TEST_F(StoreTest, AKillLosesAndDoublesNothing) {
  const int before = shell->nanites();
  bool wasKilled = true;
  int kills = 0;
  for (int save = 1; wasKilled; ++save) {
    // A folder serves one game at a time, so the parent closes its own before the child opens it.
    store.reset();
    shell.reset();
    game.reset();
    const pid_t child = fork();
    if (child == 0) {
      // Set only in the child's copy of the memory; the parent's openStore() below saves without a
      // kill.
      options.killInSave = save;
      openStore();
      buy(1);
      wait(4000);
      // Without _exit the child would go on with the parent's loop and report results of its own.
      _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    // The first child that reaches its end stops the loop: it made fewer saves than the number
    // asked for.
    wasKilled = WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL;
    kills += wasKilled;

    openStore();
    wait(4000);
    game->dialogs->closeAlerts();
    const int credited = shell->nanites() - before;
    // Pack 1 brings 200, so 400 would be a pack credited twice.
    EXPECT_TRUE(credited == 0 || credited == 200) << credited << " nanites after a kill in save " << save;
    EXPECT_EQ(countOf("owned"), 0u) << "in save " << save;

    // The next try begins as this one did.
    store.reset();
    shell->setNanites(before);
    shell->saveProgress();
  }
  EXPECT_GE(kills, 5) << "the store's, the record's, and both again";
}

TEST_F(StoreTest, AStoreThatWasAwayHearsOfThePackLater) {
  store->purchase(0);
  wait(50);
  game->dialogs->choose(1);
  wait(50);
  // The pack is credited by now. Consuming and finishing it are tried until the store is back, and
  // must not credit it again: 100 + 100 stays 200.
  game->store->failing = true;
  wait(6000);
  EXPECT_EQ(shell->nanites(), 200);
  EXPECT_EQ(countOf("owned"), 1u);
  EXPECT_EQ(countOf("unfinished"), 1u)
      << "a store forgets what is finished, and the pack could not be bought again";
  game->store->failing = false;
  wait(6000);
  EXPECT_EQ(countOf("owned"), 0u);
  EXPECT_EQ(countOf("unfinished"), 0u);
  EXPECT_EQ(shell->nanites(), 200);
}

TEST_F(StoreTest, EveryPurchaseEnds) {
  for (int button : {2, 0}) {  // "Cancel", and the dialog closed otherwise
    popupsClosed = 0;
    store->purchase(2);
    wait(50);
    game->dialogs->choose(button);
    wait(50);
    EXPECT_GT(popupsClosed, 0);
    wait(3000);
  }
  EXPECT_EQ(shell->nanites(), 100);

  game->store->failing = true;
  store->purchase(2);
  wait(50);
  ASSERT_TRUE(game->dialogs->openAlert());
  EXPECT_EQ(game->dialogs->openAlert()->title, "Attention!");
  popupsClosed = 0;
  game->dialogs->choose(1);
  wait(50);
  EXPECT_GT(popupsClosed, 0);
}

// A real store's own window lets the back key through.
TEST_F(StoreTest, NobodyLeavesWhileAPackIsPaid) {
  ShopPopup shop(*shell);
  shop.initstore();
  shop.openPopup();
  wait(200);
  EXPECT_TRUE(shell->lock.isOpen());
  // The tap hits a pack. From then on the lock is shut and leave() does nothing until the dialog
  // is answered.
  tap(160, 120);
  wait(50);
  ASSERT_TRUE(game->dialogs->openAlert());
  EXPECT_FALSE(shell->lock.isOpen());
  shop.leave();  // as the back key does
  EXPECT_TRUE(shop.isOpen());
  game->dialogs->choose(2);
  wait(50);
  EXPECT_FALSE(shop.isOpen());
  EXPECT_TRUE(shell->lock.isOpen());
}

TEST_F(StoreTest, AShopStaysOpenWhileThePlayerLooksAround) {
  ShopPopup shop(*shell);
  shop.initstore();
  shop.openPopup();
  wait(200);
  tap(160, 120);
  wait(50);
  game->dialogs->choose(1);
  wait(100);
  EXPECT_FALSE(shop.isOpen()) << "what was asked for has come";
  game->dialogs->closeAlerts();  // the thanks
  // The purchase is still being settled when the shop opens again; its end must not close what the
  // player has opened.
  shop.openPopup();
  wait(6000);
  EXPECT_TRUE(shop.isOpen()) << "the store settles the purchase";

  game->store->failing = true;
  shop.initstore();
  wait(10000);
  EXPECT_TRUE(shop.isOpen()) << "the store tries to start again and again";
}

TEST_F(StoreTest, ARestoreWithoutAnAnswerGivesUp) {
  bool hasFailed = false;
  store->restore([&] { hasFailed = true; });
  // Together the two waits set the limit between 18.9 and 19.1 seconds.
  wait(18900);
  EXPECT_FALSE(hasFailed);
  wait(200);
  EXPECT_TRUE(hasFailed);
  popupsClosed = 0;
  wait(9100);
  EXPECT_EQ(popupsClosed, 1);
}

}  // namespace
}  // namespace options
