/*
 * Plays the three services in memory. Calls such as log-ins, requests and saves go into a
 * CallRecord shared with whoever made the object, and replies go through the Timeline, so a
 * listener never runs inside the call that asked. Setting failing on the network or the games
 * client changes later answers.
 */
#include "dormant/game_services.h"

namespace dormant {

using engine::Ref;
using engine::Timeline;

namespace {

class TestNetwork : public GameNetwork {
 public:
  TestNetwork(const Ref<Timeline>& time, std::shared_ptr<CallRecord> record)
      : time_(time), record_(std::move(record)) {}

  void init(const std::string& provider, Listener listener) override {
    record_->add({{"call", "logIn"}, {"provider", provider}});
    // failing is read when the answer goes out, so a change made just after the call still counts.
    // The timer holds this object, which must live until then.
    time_->after(1, [this, listener = std::move(listener)] { listener({"init", !failing}); });
  }

  void request(const std::string& type, const Json& what, Listener listener) override {
    record_->add({{"call", type}, {"what", what}});
    // The answer names the request but carries no data, whether failing is set or not.
    time_->after(1, [type, listener = std::move(listener)] { listener({type, {}}); });
  }

  void show(const std::string& view, const Json& what) override {
    record_->add({{"call", "show"}, {"view", view}, {"what", what}});
  }

 private:
  Ref<Timeline> time_;
  std::shared_ptr<CallRecord> record_;
};

class TestGamesClient : public GamesClient {
 public:
  TestGamesClient(const Ref<Timeline>& time, std::shared_ptr<CallRecord> record)
      : time_(time), record_(std::move(record)) {}

  void start(std::function<void(const Event&)> listener) override {
    listener_ = std::move(listener);
    tell("started");
  }

  void logIn(bool mayAskPlayer) override {
    record_->add({{"call", "logInToGames"}, {"mayAskPlayer", mayAskPlayer}});
    // The order matters: while failing, the exchange is not reached and the player stays logged
    // out. The first log-in that works sets the flag and is announced; a repeated one finds it set
    // and stays silent.
    if (failing || std::exchange(isConnected_, true)) return;
    tell("logged in");
  }

  bool isConnected() const override { return isConnected_ && !failing; }

  void open(const std::string& snapshot, bool create, Opened listener) override {
    // The lookup waits for the timer, so a save made in between is found. A missing snapshot gives
    // an empty text with create and nothing without it; only save() puts it into the map.
    time_->after(1, [this, snapshot, create, listener = std::move(listener)] {
      const auto found = snapshots.find(snapshot);
      const bool isThere = !failing && (create || found != snapshots.end());
      // The failing case is decided first, and found is only followed once it is known not to be
      // the end.
      listener(!isThere                   ? std::nullopt
               : found == snapshots.end() ? std::optional<std::string>("")
                                          : found->second);
    });
  }

  void save(const std::string& snapshot, const std::string& contents,
            const std::string& description) override {
    record_->add({{"call", "saveSnapshot"}, {"name", snapshot}, {"description", description}});
    // A failed save is on record all the same, but the earlier contents stay.
    if (!failing) snapshots[snapshot] = contents;
  }

 private:
  void tell(const std::string& phase) {
    time_->after(1, [this, phase] {
      // The phase is reported even while failing; only isError tells the difference. Without a
      // listener the event is dropped.
      if (listener_) listener_({failing, phase});
    });
  }

  Ref<Timeline> time_;
  std::shared_ptr<CallRecord> record_;
  std::function<void(const Event&)> listener_;
  bool isConnected_ = false;
};

class TestBanners : public BannerAds {
 public:
  explicit TestBanners(std::shared_ptr<CallRecord> record) : record_(std::move(record)) {}
  void load(const std::string& kind, const std::string& unitId) override {
    record_->add({{"call", "loadAd"}, {"kind", kind}, {"unit", unitId}});
  }

 private:
  std::shared_ptr<CallRecord> record_;
};

}  // namespace

std::unique_ptr<GameNetwork> makeTestNetwork(const Ref<Timeline>& time, std::shared_ptr<CallRecord> record) {
  return std::make_unique<TestNetwork>(time, std::move(record));
}

std::unique_ptr<GamesClient> makeTestGamesClient(const Ref<Timeline>& time,
                                                 std::shared_ptr<CallRecord> record) {
  return std::make_unique<TestGamesClient>(time, std::move(record));
}

std::unique_ptr<BannerAds> makeTestBanners(std::shared_ptr<CallRecord> record) {
  return std::make_unique<TestBanners>(std::move(record));
}

}  // namespace dormant
