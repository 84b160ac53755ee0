// Decodes image files on other threads, from the moment that an object names them until they are drawn.
#pragma once

#include <condition_variable>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <stop_token>
#include <string>
#include <thread>

#include "engine/atlas.h"

namespace engine {

class PictureDecoder {
 public:
  PictureDecoder();
  ~PictureDecoder();

  // What is named but never drawn must not fill the memory: 8 MB.
  static constexpr size_t mostKept = 2'000'000;  // pixels

  void start(const std::string& path, size_t pixels);
  // For what is to be drawn as soon as it is decoded: begins with it before all others.
  bool isReady(const std::string& path);
  // The picture's pixels, decoded here and now when nobody has begun with them. Empty when it is no picture.
  Pixels take(const std::string& path);
  void forget(const std::string& path);
  size_t kept();  // pixels that wait to be drawn

 private:
  struct Work {
    size_t count = 0;  // of its pixels
    bool isWanted = false, hasBegun = false, isDone = false;
    Pixels pixels;
  };

  std::deque<std::string>::iterator next();
  void run(std::stop_token stop);

  std::mutex mutex_;
  std::condition_variable_any changed_;
  std::deque<std::string> waiting_;
  std::map<std::string, std::shared_ptr<Work>> works_;
  size_t kept_ = 0;  // with those that are being decoded
  std::jthread threads_[2];
};

}  // namespace engine
