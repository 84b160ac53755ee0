/*
 * Sells packs of nanites through the platform's store. Each transaction is booked on the balance
 * and saved; its product is then consumed and the transaction finished, both through settle(),
 * which holds them back until a save has succeeded and the store is running. After each
 * transaction the store connection is started anew, and a failed start is repeated.
 */
#include "options/nanite_store.h"

#include "shell/sound.h"

namespace options {

using State = engine::StoreTransaction::State;

// The amount is part of the id, so changing a number in packs also changes which product is asked
// for.
std::string NaniteStore::productId(int pack) const {
  return game_.setting("productPrefix") + ".buy_" + std::to_string(packs[pack]) + "_nanites_p2";
}

int NaniteStore::packOf(const std::string& id) const {
  for (size_t pack = 0; pack < packs.size(); ++pack) {
    if (id == productId(pack)) return static_cast<int>(pack);
  }
  return -1;
}

void NaniteStore::start() {
  game_.engine.store->start(
      [this](bool ok, const std::string&) {
        isStarted_ = ok;
        if (ok) {
          settle();
          return;
        }
        // Tries again every 3 seconds until the store starts, saving each time.
        game_.engine.time->after(3000, [this] {
          save();
          closePopup_();
          start();
        });
      },
      [this](const engine::StoreTransaction& transaction) { onTransaction(transaction); });
}

void NaniteStore::onTransaction(const engine::StoreTransaction& transaction) {
  switch (transaction.state) {
    case State::purchased:
    case State::restored:
      stopWaiting();
      book(transaction, 1);
      closePopup_();
      game_.showHelpRate();
      break;
    case State::refunded:
      book(transaction, -1);
      break;
    case State::cancelled:
    case State::failed:
      closePopup_();
      break;
  }
  // Runs for every state, also after a cancelled or failed purchase. It comes after the 1500 ms of
  // book(), so consuming is tried before finishing. The transaction is copied, since this runs
  // long after the call.
  game_.engine.time->after(2200, [this, transaction] {
    toFinish_.push_back(transaction);
    save();
    settle();
    // Until the new start succeeds, isReady() is false and purchases are answered with the alert.
    isStarted_ = false;
    closePopup_();
    start();
  });
}

// Adds a pack to the balance, or takes it back, once for each transaction however often the store tells of
// it. The balance is saved before the store hears that the pack has arrived.
void NaniteStore::book(const engine::StoreTransaction& transaction, int sign) {
  const int pack = packOf(transaction.productId);
  if (pack < 0) return;
  // A refund may carry the purchase's identifier; the prefix keeps it from being taken for the
  // purchase already booked.
  const std::string identifier = (sign < 0 ? "refund " : "") + transaction.identifier;
  if (game_.record.creditPurchase(identifier, sign * packs[pack])) game_.haveNanitesUpdated = true;
  toConsume_.insert(transaction.productId);
  save();
  game_.engine.time->after(1500, [this] { settle(); });
}

// Only what is safe on the disk is settled. What the store cannot be told of now waits for its next start, in
// this run or, because the store tells every unfinished purchase again, in the next one.
void NaniteStore::settle() {
  engine::Store& store = *game_.engine.store;
  // Saves again only if the last save failed; if that fails too, both lists stay as they are.
  if (!isStarted_ || !store.isActive() || (!isSaved_ && !save())) return;
  // The lists are emptied before the store is called, so a later settle() does not repeat the
  // entries.
  for (const std::string& id : std::exchange(toConsume_, {})) store.consume(id);
  for (const auto& transaction : std::exchange(toFinish_, {})) store.finish(transaction);
}

bool NaniteStore::save() { return isSaved_ = game_.saveProgress(); }

bool NaniteStore::isReady() const {
  return isStarted_ && game_.engine.store->isActive() && game_.engine.store->canPurchase();
}

void NaniteStore::purchase(int pack) {
  if (isReady()) {
    game_.engine.store->purchase(productId(pack));
  } else {
    tellUnavailable();
  }
}

void NaniteStore::tellUnavailable() {
  game_.engine.time->after(1, [this] {
    game_.engine.dialogs->alert(
        {game_.text("store.closedTitle"), game_.text("store.closed"), {game_.text("store.ok")}},
        [this](int) { closePopup_(); });
  });
}

void NaniteStore::restore(engine::Callback failed) {
  if (!isReady()) {
    tellUnavailable();
    return;
  }
  stopWaiting();
  // After 19 seconds without a purchased or restored transaction the caller is told, and 9 seconds
  // later the popup closes. Both timers use waiting_, so stopWaiting() ends whichever is running.
  waiting_ = game_.engine.time->after(19000, [this, failed = std::move(failed)] {
    failed();
    waiting_ = game_.engine.time->after(9000, closePopup_);
  });
  game_.engine.store->restore();
}

void NaniteStore::stopWaiting() {
  if (waiting_) waiting_->cancel();
  waiting_ = nullptr;
}

void NaniteStore::loadPrices(engine::Callback changed) {
  // Without a running store `changed` is not called, and the prices stay as they were.
  if (!isStarted_ || !game_.engine.store->canLoadProducts()) return;
  std::vector<std::string> ids;
  for (size_t pack = 0; pack < packs.size(); ++pack) ids.push_back(productId(pack));
  game_.engine.store->loadProducts(ids, [this, changed = std::move(changed)](const auto& products) {
    for (const engine::Product& product : products) {
      // Products that match no pack are passed over.
      if (int pack = packOf(product.id); pack >= 0) prices_[pack] = product.price;
    }
    changed();
  });
}

}  // namespace options
