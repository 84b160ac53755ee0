#include "engine/network.h"

#include <curl/curl.h>

#include <algorithm>
#include <cctype>
#include <chrono>
#include <stdexcept>
#include <string_view>
#include <vector>

#include "engine/parts.h"

namespace engine {
namespace {

// Levels and maps take some hundred kilobytes; more than this is no file for the game.
constexpr size_t largestFile = 1 << 20;
constexpr long secondsToConnect = 15;
constexpr long secondsOfSilence = 30;

// Only web addresses, as typed: nothing is added to a text that is none.
bool isWebAddress(std::string_view address) {
  for (std::string_view scheme : {"http://", "https://"}) {
    if (address.size() > scheme.size() &&
        std::equal(scheme.begin(), scheme.end(), address.begin(),
                   [](char a, unsigned char b) { return a == std::tolower(b); })) {
      return true;
    }
  }
  return false;
}

class Transfer : public Download {
 public:
  Transfer(const DownloadRequest& request, std::function<void(const DownloadResult&)> listener)
      : request(request), listener(std::move(listener)) {}
  ~Transfer() override { close(); }

  void cancel() override { listener = nullptr; }
  bool isAlive() const override { return listener != nullptr; }

  // False when the address cannot be used.
  bool open() {
    if (!isWebAddress(request.address) || !(handle = curl_easy_init())) return false;
    set(CURLOPT_URL, request.address.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_CONNECTTIMEOUT, secondsToConnect);
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, secondsOfSilence);
    set(CURLOPT_TIMEOUT, long(request.mostSeconds));
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // a name server that does not answer must not hold up the game's end
    set(CURLOPT_ERRORBUFFER, message);
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_WRITEFUNCTION, &Transfer::receive);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_HEADERFUNCTION, &Transfer::count);
    if (request.post) {
      set(CURLOPT_POSTFIELDS, "");
      headers = curl_slist_append(nullptr, "Content-Type:");  // there is no content
      set(CURLOPT_HTTPHEADER, headers);
    }
    return true;
  }

  void close() {
    if (handle) curl_easy_cleanup(handle);
    curl_slist_free_all(headers);
    handle = nullptr, headers = nullptr;
  }

  // Most servers take no POST for a plain file. True when the transfer is ready to ask with GET.
  bool canAskAgain() {
    const int answer = status();
    if (!request.post || isSecondTry || (answer != 405 && answer != 501)) return false;
    isSecondTry = true;
    content.clear();
    received = 0;
    set(CURLOPT_HTTPGET, 1L);
    return true;
  }

  DownloadResult finish(CURLcode code, Files& files) {
    const int status = this->status();
    DownloadResult result{.status = status};
    if (code != CURLE_OK) {
      result.error = tooLarge ? "The file is too large." : *message ? message : curl_easy_strerror(code);
    } else if (status < 200 || status > 299) {
      result.error = "The server answered with status " + std::to_string(status) + ".";
    } else if (!files.write(request.folder, request.file, content)) {
      result.error = "The file could not be stored.";
    }
    result.failed = !result.error.empty();
    return result;
  }

  const DownloadRequest request;
  std::function<void(const DownloadResult&)> listener;
  CURL* handle = nullptr;

 private:
  template <class Value>
  void set(CURLoption option, Value value) {
    curl_easy_setopt(handle, option, value);
  }

  int status() const {
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    return static_cast<int>(status);
  }

  // Headers can go on for ever too, also behind the content.
  static size_t count(char*, size_t size, size_t count, void* transfer) {
    auto& self = *static_cast<Transfer*>(transfer);
    self.received += size * count;
    self.tooLarge = self.received > largestFile;
    return self.tooLarge ? 0 : size * count;
  }

  static size_t receive(char* data, size_t size, size_t count, void* transfer) {
    const size_t taken = Transfer::count(data, size, count, transfer);
    static_cast<Transfer*>(transfer)->content.append(data, taken);
    return taken;
  }

  // The content becomes a file only when it is complete.
  std::string content;
  size_t received = 0;  // headers included
  bool tooLarge = false, isSecondTry = false;
  char message[CURL_ERROR_SIZE] = "";
  curl_slist* headers = nullptr;
};

// Transfers go on a little in every frame, without waiting.
class CurlNetwork : public Network {
 public:
  CurlNetwork(Files& files, const Ref<Timeline>& time, bool isPatient)
      : files_(files), time_(time), patience_(isPatient ? 1000 : 0) {
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    pool_ = ready == CURLE_OK ? curl_multi_init() : nullptr;
    if (!pool_) throw std::runtime_error("the network library cannot be started");
    frames_ = time_->onFrame([this] { advance(); });
  }

  ~CurlNetwork() override {
    frames_->cancel();
    for (const auto& transfer : transfers_) leave(*transfer);
    curl_multi_cleanup(pool_);
  }

  Ref<Download> download(const DownloadRequest& request,
                         std::function<void(const DownloadResult&)> listener) override {
    auto transfer = make<Transfer>(
        request, listener ? std::move(listener) : [](const DownloadResult&) {});
    if (transfer->open()) {
      if (transfers_.empty()) beginTogether();
      ask(*transfer);
      transfers_.push_back(transfer);
    } else {
      answerSoon(transfer, {.failed = true, .error = "This is no web address."});
    }
    return transfer;
  }

 private:
  using Clock = std::chrono::steady_clock;

  // Each listener gets a turn of its own, so that one that fails does not cost the others their answer.
  void answerSoon(const Ref<Transfer>& transfer, const DownloadResult& result) {
    time_->after(0, [transfer, result] {
      if (auto listener = std::exchange(transfer->listener, nullptr)) listener(result);
    });
  }

  void ask(Transfer& transfer) {
    begun_ = Clock::now();
    curl_multi_add_handle(pool_, transfer.handle);
  }

  void leave(Transfer& transfer) {
    curl_multi_remove_handle(pool_, transfer.handle);
    transfer.close();
  }

  void beginTogether() {
    gameStart_ = time_->now();
    realStart_ = Clock::now();
  }

  // The tools play much faster than real time. A server cannot: while a transfer runs, the game waits for the
  // clock on the wall. In real play there is nothing to wait for.
  int millisecondsAhead() const {
    const double ahead = time_->now() - gameStart_ - since(realStart_) - 100;
    return static_cast<int>(std::clamp(std::max(ahead, patience_ - since(begun_)), 0.0, 1000.0));
  }
  static double since(Clock::time_point start) {
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
  }

  void advance() {
    if (transfers_.empty()) return;
    std::erase_if(transfers_, [this](const Ref<Transfer>& transfer) {
      if (transfer) return false;
      leave(*transfer);
      return true;
    });
    int running = 0;
    curl_multi_perform(pool_, &running);
    for (int ahead; running > 0 && (ahead = millisecondsAhead()) > 0;) {
      curl_multi_poll(pool_, nullptr, 0, ahead, nullptr);
      curl_multi_perform(pool_, &running);
    }
    answerFinished();
  }

  void answerFinished() {
    int others = 0;
    while (CURLMsg* message = curl_multi_info_read(pool_, &others)) {
      if (message->msg != CURLMSG_DONE) continue;
      const CURLcode code = message->data.result;
      void* found = nullptr;
      curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &found);
      Ref<Transfer> transfer(static_cast<Transfer*>(found));
      if (transfer->canAskAgain()) {
        curl_multi_remove_handle(pool_, transfer->handle);
        ask(*transfer);
        continue;
      }
      answerSoon(transfer, transfer->finish(code, files_));
      leave(*transfer);
      std::erase(transfers_, transfer);
    }
  }

  Files& files_;
  Ref<Timeline> time_;
  Ref<FrameListener> frames_;
  CURLM* pool_ = nullptr;
  std::vector<Ref<Transfer>> transfers_;
  double gameStart_ = 0;
  Clock::time_point realStart_, begun_;  // of the first transfer that runs, of the last
  const double patience_;                // how long the game stands still for an answer, in ms
};

}  // namespace

std::unique_ptr<Network> makeNetwork(Files& files, const Ref<Timeline>& time, bool isPatient) {
  return std::make_unique<CurlNetwork>(files, time, isPatient);
}

}  // namespace engine
