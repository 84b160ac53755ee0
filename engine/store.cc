// A store for tests: it behaves like a real one and never charges money.
#include <algorithm>
#include <chrono>
#include <vector>

#include "engine/stand_ins.h"

namespace engine {
namespace {

using State = StoreTransaction::State;

// Keeps two lists in a file. A product in `owned_` cannot be bought again until consume takes it
// out; a purchase in `unfinished_` is told again in the next run unless finish takes it out. The
// two are independent, so consuming does not finish. Transactions reach the game through answer,
// later on the timeline and not within the call that caused them.
class TestStore : public Store {
 public:
  TestStore(Files& files, NativeDialogs& dialogs, const Ref<Timeline>& time)
      : files_(files),
        dialogs_(dialogs),
        time_(time),
        products_(parseJson(files.read(Folder::resources, "testproducts.json").value_or("{}"))),
        owned_(read("owned")),
        unfinished_(read("unfinished")) {
    // A copy, so that start repeats only what an earlier run left behind and not what is bought in
    // this one.
    undelivered_ = unfinished_;
  }

  void start(std::function<void(bool, const std::string&)> onStarted,
             std::function<void(const StoreTransaction&)> onTransaction) override {
    onTransaction_ = std::move(onTransaction);
    time_->after(1, [this, onStarted = std::move(onStarted)] {
      active_ = !failing;
      if (onStarted) onStarted(active_, active_ ? "" : unavailable);
      if (!active_) return;
      // What the last game was told of but never finished is told again.
      for (const Purchase& purchase : std::exchange(undelivered_, {})) answer(State::purchased, purchase);
    });
  }

  // `failing` is looked at on each call, so the store can also drop out after a good start.
  bool isActive() const override { return active_ && !failing; }
  bool canPurchase() const override { return isActive(); }
  bool canLoadProducts() const override { return isActive(); }

  void loadProducts(const std::vector<std::string>& ids,
                    std::function<void(const std::vector<Product>&)> listener) override {
    time_->after(1, [this, ids, listener = std::move(listener)] {
      std::vector<Product> products;
      // Checked when the answer is due, not when it was asked for. An unreachable store gives an
      // empty list, but the listener is still called.
      if (isActive()) {
        for (const std::string& id : ids) products.push_back(productOf(id));
      }
      if (listener) listener(products);
    });
  }

  void purchase(const std::string& id) override {
    // Made before the checks, so that failed and cancelled answers carry an identifier too.
    const Purchase purchase = newPurchase(id);
    if (!isActive()) return answer(State::failed, purchase, unavailable);
    if (contains(owned_, id)) {
      return answer(State::failed, purchase, "This product was bought before and not used yet.");
    }
    const Alert question{"Test store",
                         productOf(id).title + "\n\nThis is a test purchase. No money is charged.",
                         {"Buy", "Cancel"}};
    dialogs_.ask(question, [this, purchase](int button) {
      // Buttons count from 1 here: 1 is "Buy", and whatever else comes back cancels.
      if (button != 1) return answer(State::cancelled, purchase);
      // Asked again, because the store may have become unreachable while the dialog was open.
      if (!isActive()) return answer(State::failed, purchase, unavailable);
      owned_.push_back(purchase);
      unfinished_.push_back(purchase);
      // The game hears of the purchase only once it is in the file; otherwise it is taken back and
      // reported as failed.
      if (save()) return answer(State::purchased, purchase);
      erase(owned_, purchase.productId);
      erase(unfinished_, purchase.productId);
      answer(State::failed, purchase, "The purchase could not be stored.");
    });
  }

  void restore() override {
    if (!isActive()) return;
    for (const Purchase& purchase : owned_) answer(State::restored, purchase);
  }

  void consume(const std::string& id) override {
    if (isActive() && erase(owned_, id)) save();
  }

  void finish(const StoreTransaction& transaction) override {
    // Compared by identifier, not by product. A failed or cancelled transaction matches nothing
    // here, so nothing is written for it.
    const auto isIt = [&](const Purchase& each) { return each.identifier == transaction.identifier; };
    if (std::erase_if(unfinished_, isIt) > 0) save();
  }

 private:
  static constexpr const char* fileName = "teststore.json";
  static constexpr const char* unavailable = "The store cannot be reached.";

  // Told again, a purchase keeps its identifier: so the game can tell it from a new one.
  struct Purchase {
    std::string productId, identifier;
  };
  using Purchases = std::vector<Purchase>;

  static bool contains(const Purchases& purchases, const std::string& id) {
    return std::any_of(purchases.begin(), purchases.end(),
                       [&](const auto& each) { return each.productId == id; });
  }
  static bool erase(Purchases& purchases, const std::string& id) {
    return std::erase_if(purchases, [&](const auto& each) { return each.productId == id; }) > 0;
  }

  // Unique over all runs.
  Purchase newPurchase(const std::string& id) {
    // The clock tells runs apart, the counter tells apart purchases made within the same tick.
    auto now = std::chrono::system_clock::now().time_since_epoch().count();
    return {id, "test-" + std::to_string(now) + "-" + std::to_string(++transactions_)};
  }

  // What its makers have told the store about a product, by the end of its id.
  Product productOf(const std::string& id) const {
    // "shop.gold_bag" becomes "gold_bag". Without a dot, rfind gives npos, and npos + 1 is 0, so
    // the whole id is kept.
    std::string name = id.substr(id.rfind('.') + 1);
    const auto product = products_.find(name);
    if (product != products_.end()) return {id, product->at("title"), product->at("price")};
    // A product that is not listed still gets an entry: "gold_bag" is shown as "gold bag" at the
    // fixed price.
    std::replace(name.begin(), name.end(), '_', ' ');
    return {id, name, "$0.99"};
  }

  void answer(State state, const Purchase& purchase, const std::string& error = {}) {
    // The transaction is put together now and kept in the callback, so later changes to the lists
    // do not alter it.
    time_->after(
        1, [this, transaction = StoreTransaction{state, purchase.productId, purchase.identifier, error}] {
          if (onTransaction_) onTransaction_(transaction);
        });
  }

  // From product id to identifier in the file.
  Purchases read(const char* list) {
    Purchases purchases;
    auto table = files_.load(fileName);
    // A missing file or one of another shape counts as an empty list; below, entries that are not
    // text are passed over.
    if (!table || !table->is_object() || !table->contains(list) || !(*table)[list].is_object())
      return purchases;
    for (const auto& [id, identifier] : (*table)[list].items()) {
      if (identifier.is_string()) purchases.push_back({id, identifier});
    }
    return purchases;
  }

  static Json toJson(const Purchases& purchases) {
    // Begun as an object, because an empty list would otherwise be written as null.
    Json table = Json::object();
    for (const Purchase& purchase : purchases) table[purchase.productId] = purchase.identifier;
    return table;
  }

  bool save() {
    // Both lists are written each time, since they share one file.
    return files_.save(fileName, {{"owned", toJson(owned_)}, {"unfinished", toJson(unfinished_)}});
  }

  // Members are initialised in the order they stand in here: `files_` has to come before
  // `products_` and the lists, which are read through it.
  Files& files_;
  NativeDialogs& dialogs_;
  Ref<Timeline> time_;
  const Json products_;
  std::function<void(const StoreTransaction&)> onTransaction_;
  bool active_ = false;
  int transactions_ = 0;
  // Bought and not consumed; told to the game and not finished by it; the same from the game before this one.
  Purchases owned_, unfinished_, undelivered_;
};

}  // namespace

// The store keeps references to `files` and `dialogs`, so both must outlive it.
std::unique_ptr<Store> makeTestStore(Files& files, NativeDialogs& dialogs, const Ref<Timeline>& time) {
  return std::make_unique<TestStore>(files, dialogs, time);
}

}  // namespace engine
