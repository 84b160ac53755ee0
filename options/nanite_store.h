// Sells nanites in five packs and keeps what was paid for safe.
#pragma once

#include <array>
#include <set>
#include <string>
#include <vector>

#include "shell/game.h"

namespace options {

inline constexpr std::array<int, 5> packs = {100, 200, 400, 800, 1600};

class NaniteStore {
 public:
  // `closePopup` ends the shop's popup if it waits for the store.
  NaniteStore(shell::Game& game, engine::Callback closePopup)
      : game_(game), closePopup_(std::move(closePopup)) {}

  void start();
  void purchase(int pack);  // index into `packs`
  // `failed` runs when the store has not answered for 19 s.
  void restore(engine::Callback failed);
  void stopWaiting();

  void loadPrices(engine::Callback changed);
  const std::string& price(int pack) const { return prices_[pack]; }

 private:
  std::string productId(int pack) const;
  int packOf(const std::string& productId) const;  // -1: none of ours
  bool isReady() const;
  void tellUnavailable();
  void onTransaction(const engine::StoreTransaction& transaction);
  void book(const engine::StoreTransaction& transaction, int sign);
  void settle();
  bool save();

  shell::Game& game_;
  engine::Callback closePopup_;
  bool isStarted_ = false, isSaved_ = true;
  std::array<std::string, 5> prices_ = {"click", "click", "click", "click", "click"};
  // In the balance, and what the store has still to be told of them: that the pack was used, and after that,
  // that the purchase is done.
  std::set<std::string> toConsume_;
  std::vector<engine::StoreTransaction> toFinish_;
  engine::Ref<engine::Timer> waiting_;
};

}  // namespace options
