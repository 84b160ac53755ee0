/*
 * Puts together the services that the game runs with, and implements the analytics as a local log.
 * Each logged event goes both into a CallRecord in memory and, as one line of JSON, into a file in
 * the temporary folder. Device and analytics share one record, so their calls stand in a common
 * order.
 */
#include "engine/services.h"

#include <chrono>
#include <filesystem>
#include <fstream>

#include "engine/stand_ins.h"

namespace engine {
namespace {

class LoggedAnalytics : public Analytics {
 public:
  LoggedAnalytics(const Files& files, const Ref<Timeline>& time, std::shared_ptr<CallRecord> record)
      : path_(files.path(Folder::temporary, "analytics.log")), time_(time), record_(std::move(record)) {}

  void start(const std::string& /*key*/, std::function<void()> onStarted) override {
    time_->after(1, [this, onStarted = std::move(onStarted)] {
      started_ = true;
      if (onStarted) onStarted();
    });
  }

  void log(const std::string& event) override {
    // Events that come before the start was answered are dropped, not kept for later.
    if (!started_) return;
    record_->add({{"call", "analytics"}, {"event", event}});
    constexpr uintmax_t largestLog = 1 << 20;
    std::error_code missing;
    // file_size() returns the largest possible number when it fails, so `missing` has to rule that
    // out.
    const bool isFull = std::filesystem::file_size(path_, missing) > largestLog && !missing;
    auto now =
        std::chrono::duration_cast<std::chrono::seconds>(std::chrono::system_clock::now().time_since_epoch());
    Json line = {{"time", now.count()}, {"event", event}};
    // Above 1048576 bytes the log is emptied and this event becomes its first line. Invalid UTF-8
    // in an event is replaced, where the default would throw.
    std::ofstream(path_, isFull ? std::ios::trunc : std::ios::app)
        << line.dump(-1, ' ', false, Json::error_handler_t::replace) << "\n";
  }

 private:
  const std::string path_;
  Ref<Timeline> time_;
  std::shared_ptr<CallRecord> record_;
  bool started_ = false;
};

}  // namespace

void CallRecord::add(Json call) {
  constexpr size_t most = 1000;  // nobody reads them in a normal game
  // The oldest call makes room: number 1001 pushes out the first.
  if (calls_.size() >= most) calls_.erase(calls_.begin());
  calls_.push_back(std::move(call));
}

std::unique_ptr<Analytics> makeAnalytics(const Files& files, const Ref<Timeline>& time,
                                         const std::shared_ptr<CallRecord>& record) {
  return std::make_unique<LoggedAnalytics>(files, time, record);
}

Services makeServices(const Options& options, Files& files, NativeDialogs& dialogs,
                      const Ref<Timeline>& time) {
  auto record = std::make_shared<CallRecord>();
  return {
      .device = makeDevice(options, files, time, record),
      .analytics = makeAnalytics(files, time, record),
      .store = makeTestStore(files, dialogs, time),
      .video = makeTestVideo("first video service", options.insets, dialogs, time),
      .secondVideo = makeTestVideo("second video service", options.insets, dialogs, time),
  };
}

}  // namespace engine
