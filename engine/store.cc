// A store for tests: it behaves like a real one and never charges money.
#include <algorithm>
#include <vector>

#include "engine/stand_ins.h"

namespace engine {
namespace {

using State = StoreTransaction::State;

class TestStore : public Store {
 public:
  TestStore(Files& files, NativeDialogs& dialogs, const Ref<Timeline>& time)
      : files_(files), dialogs_(dialogs), time_(time), owned_(read("owned")), unfinished_(read("unfinished")) {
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
      for (const std::string& id : std::exchange(undelivered_, {})) answer(State::purchased, id);
    });
  }

  bool isActive() const override { return active_ && !failing; }
  bool canPurchase() const override { return isActive(); }
  bool canLoadProducts() const override { return isActive(); }

  void loadProducts(const std::vector<std::string>& ids,
                    std::function<void(const std::vector<Product>&)> listener) override {
    time_->after(1, [this, ids, listener = std::move(listener)] {
      std::vector<Product> products;
      if (isActive()) {
        for (const std::string& id : ids) products.push_back({id, titleOf(id), "0.00"});
      }
      if (listener) listener(products);
    });
  }

  void purchase(const std::string& id) override {
    if (!isActive()) return answer(State::failed, id, unavailable);
    if (contains(owned_, id)) return answer(State::failed, id, "This product was bought before and not used yet.");
    const Alert question{"Test store", titleOf(id) + "\n\nThis is a test purchase. No money is charged.",
                         {"Buy", "Cancel"}};
    dialogs_.ask(question, [this, id](int button) {
      if (button != 1) return answer(State::cancelled, id);
      if (!isActive()) return answer(State::failed, id, unavailable);
      owned_.push_back(id);
      unfinished_.push_back(id);
      if (save()) return answer(State::purchased, id);
      std::erase(owned_, id);
      std::erase(unfinished_, id);
      answer(State::failed, id, "The purchase could not be stored.");
    });
  }

  void restore() override {
    if (!isActive()) return;
    for (const std::string& id : owned_) answer(State::restored, id);
  }

  void consume(const std::string& id) override {
    if (isActive() && std::erase(owned_, id)) save();
  }

  void finish(const StoreTransaction& transaction) override {
    if (std::erase(unfinished_, transaction.productId)) save();
  }

 private:
  static constexpr const char* fileName = "teststore.json";
  static constexpr const char* unavailable = "The store cannot be reached.";

  static bool contains(const std::vector<std::string>& ids, const std::string& id) {
    return std::find(ids.begin(), ids.end(), id) != ids.end();
  }

  // "com.maker.buy_100_nanites" -> "buy 100 nanites"
  static std::string titleOf(const std::string& id) {
    std::string title = id.substr(id.rfind('.') + 1);
    std::replace(title.begin(), title.end(), '_', ' ');
    return title;
  }

  void answer(State state, const std::string& id, const std::string& error = {}) {
    const std::string identifier = "test-" + std::to_string(++transactions_);
    time_->after(1, [this, transaction = StoreTransaction{state, id, identifier, error}] {
      if (onTransaction_) onTransaction_(transaction);
    });
  }

  std::vector<std::string> read(const char* list) {
    std::vector<std::string> ids;
    auto table = files_.load(fileName);
    if (!table || !table->is_object() || !table->contains(list)) return ids;
    for (const Json& id : (*table)[list]) {
      if (id.is_string()) ids.push_back(id);
    }
    return ids;
  }

  bool save() { return files_.save(fileName, {{"owned", owned_}, {"unfinished", unfinished_}}); }

  Files& files_;
  NativeDialogs& dialogs_;
  Ref<Timeline> time_;
  std::function<void(const StoreTransaction&)> onTransaction_;
  bool active_ = false;
  int transactions_ = 0;
  // Bought and not consumed; told to the game and not finished by it; the same from the game before this one.
  std::vector<std::string> owned_, unfinished_, undelivered_;
};

}  // namespace

std::unique_ptr<Store> makeTestStore(Files& files, NativeDialogs& dialogs, const Ref<Timeline>& time) {
  return std::make_unique<TestStore>(files, dialogs, time);
}

}  // namespace engine
