// The desktop's stand-ins for the services around the game, one file each.
#pragma once

#include <memory>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "engine/parts.h"

namespace engine {

// What the game asked of the device and the analytics service, for the tools.
class CallRecord {
 public:
  void add(Json call);
  std::vector<Json> take() { return std::exchange(calls_, {}); }

 private:
  std::vector<Json> calls_;
};

std::unique_ptr<Device> makeDevice(const Options& options, const Files& files, const Ref<Timeline>& time,
                                   const std::shared_ptr<CallRecord>& record);
// Writes to a log file among the temporary files.
std::unique_ptr<Analytics> makeAnalytics(const Files& files, const Ref<Timeline>& time,
                                         const std::shared_ptr<CallRecord>& record);
std::unique_ptr<Store> makeTestStore(Files& files, NativeDialogs& dialogs, const Ref<Timeline>& time);
std::unique_ptr<RewardedVideo> makeTestVideo(const std::string& service, const Insets& insets,
                                             NativeDialogs& dialogs, const Ref<Timeline>& time);

}  // namespace engine
