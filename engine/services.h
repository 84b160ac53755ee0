// The device and the services around the game. On the desktop these are stand-ins with the real behaviour
// towards the game: they start, answer every call exactly once and in a later frame, and can be told to fail.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/files.h"
#include "engine/geometry.h"

namespace engine {

struct Attachment {
  Folder folder = Folder::documents;
  std::string file, type;  // MIME type
};

struct Mail {
  std::string subject, body, to;
  bool html = false;
  std::vector<Attachment> attachments;
};

struct LocalDate {
  int year = 2026, month = 1, day = 1, dayOfYear = 1;
};

class Device {
 public:
  virtual ~Device() = default;
  virtual std::string language() const = 0;  // code as the platform reports it: "en", "de", "ja"
  virtual std::string platform() const = 0;
  virtual std::string model() const = 0;
  virtual Insets insets() const = 0;
  virtual LocalDate date() const = 0;
  virtual long seconds() const = 0;  // wall clock

  virtual void vibrate() = 0;
  virtual bool openAddress(const std::string& address) = 0;  // http, https and mailto
  virtual bool sendMail(const Mail& mail) = 0;               // opens the player's mail program

  // What was asked of the device since the last call, one JSON object each, for the tools.
  virtual std::vector<Json> takeCalls() = 0;
};

class Analytics {
 public:
  virtual ~Analytics() = default;
  virtual void start(const std::string& key, std::function<void()> onStarted) = 0;
  virtual void log(const std::string& event) = 0;
};

struct Product {
  std::string id, title, price;  // price as a text in the player's currency
};

struct StoreTransaction {
  enum class State { purchased, restored, refunded, cancelled, failed } state = State::failed;
  std::string productId, identifier, error;
};

class Store {
 public:
  virtual ~Store() = default;
  virtual void start(std::function<void(bool ok, const std::string& error)> onStarted,
                     std::function<void(const StoreTransaction&)> onTransaction) = 0;
  virtual bool isActive() const = 0;
  virtual bool canPurchase() const = 0;
  virtual bool canLoadProducts() const = 0;
  virtual void loadProducts(const std::vector<std::string>& ids,
                            std::function<void(const std::vector<Product>&)> listener) = 0;
  virtual void purchase(const std::string& id) = 0;  // ends in exactly one transaction event
  // One event for each product that was bought and never consumed; without any the store stays silent.
  virtual void restore() = 0;
  virtual void consume(const std::string& id) = 0;
  virtual void finish(const StoreTransaction& transaction) = 0;
  bool failing = false;
};

struct VideoEvent {
  enum class Phase { init, loaded, reward, closed, cancelled, failed } phase = Phase::init;
  std::string error;
};

// A rewarded video: it can be closed early ("cancelled") or watched to the end ("reward", then "closed").
class RewardedVideo {
 public:
  virtual ~RewardedVideo() = default;
  // Can be called again; the listener is replaced.
  virtual void start(const std::string& applicationId, std::function<void(const VideoEvent&)> listener) = 0;
  virtual void load(const std::string& unitId) = 0;
  virtual bool isLoaded() const = 0;
  virtual void show() = 0;
  virtual void setTailoredAds(bool allowed) = 0;  // the player's answer
  bool isInTestMode = false;                      // before the start: videos that nobody pays for
  bool failing = false;
};

}  // namespace engine
