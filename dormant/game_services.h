// Services that older editions of the game used: a network of players, saves in the cloud, and banners.
// None of them exists on the desktop; the stand-ins keep a record of what they are asked and answer once, in
// a later frame.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>

#include "engine/stand_ins.h"
#include "engine/timeline.h"

namespace dormant {

using engine::CallRecord;
using engine::Json;

// Leaderboards and achievements.
class GameNetwork {
 public:
  struct Answer {
    std::string type;          // of the request; "showSignIn": the player is being asked
    std::optional<bool> data;  // of a log-in: whether it has worked
  };
  using Listener = std::function<void(const Answer&)>;

  virtual ~GameNetwork() = default;
  virtual void init(const std::string& provider, Listener listener) = 0;  // logs in
  virtual void request(const std::string& type, const Json& what, Listener listener) = 0;
  virtual void show(const std::string& view, const Json& what) = 0;
  bool failing = false;
};

// Saves that the player finds on every device.
class GamesClient {
 public:
  struct Event {
    bool isError = false;
    std::string phase;  // "logged in", "logged out"
  };
  // Contents of a snapshot, or none when it cannot be opened.
  using Opened = std::function<void(std::optional<std::string> contents)>;

  virtual ~GamesClient() = default;
  virtual void start(std::function<void(const Event&)> listener) = 0;
  virtual void logIn(bool mayAskPlayer) = 0;
  virtual bool isConnected() const = 0;
  virtual void open(const std::string& snapshot, bool create, Opened listener) = 0;
  virtual void save(const std::string& snapshot, const std::string& contents,
                    const std::string& description) = 0;
  bool failing = false;
  std::map<std::string, std::string> snapshots;  // what the cloud holds
};

class BannerAds {
 public:
  virtual ~BannerAds() = default;
  virtual void load(const std::string& kind, const std::string& unitId) = 0;
};

std::unique_ptr<GameNetwork> makeTestNetwork(const engine::Ref<engine::Timeline>& time,
                                             std::shared_ptr<CallRecord> record);
std::unique_ptr<GamesClient> makeTestGamesClient(const engine::Ref<engine::Timeline>& time,
                                                 std::shared_ptr<CallRecord> record);
std::unique_ptr<BannerAds> makeTestBanners(std::shared_ptr<CallRecord> record);

}  // namespace dormant
