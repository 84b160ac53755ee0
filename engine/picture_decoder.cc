#include "engine/picture_decoder.h"

#include <SDL_image.h>

#include <algorithm>
#include <iostream>
#include <memory>

namespace engine {
namespace {

// What is named but never drawn must not fill the memory: 8 MB.
constexpr size_t mostKept = 2'000'000;

// Premultiplied: light edges do not bleed, and one blend function serves both normal and additive objects.
uint32_t multiplied(const uint8_t* p) {
  const auto part = [&](int i) { return uint32_t(p[i] * p[3] + 127) / 255; };
  return part(0) | part(1) << 8 | part(2) << 16 | uint32_t(p[3]) << 24;
}

Pixels decode(const std::string& path) {
  using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
  Surface surface(IMG_Load(path.c_str()), SDL_FreeSurface);
  if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32)
    surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
  if (!surface) {
    std::cerr << "cannot read " << path << ": " << IMG_GetError() << "\n";
    return {};
  }
  Pixels pixels(surface->w, surface->h);
  for (int y = 0; y < pixels.height; ++y) {
    const uint8_t* row = static_cast<const uint8_t*>(surface->pixels) + size_t(y) * surface->pitch;
    for (int x = 0; x < pixels.width; ++x) pixels.at(x, y) = multiplied(row + x * 4);
  }
  return pixels;
}

}  // namespace

PictureDecoder::PictureDecoder() {
  IMG_Init(IMG_INIT_PNG);  // not safe from several threads
  for (std::jthread& thread : threads_) {
    thread = std::jthread([this](std::stop_token stop) { run(std::move(stop)); });
  }
}

PictureDecoder::~PictureDecoder() {
  for (std::jthread& thread : threads_) thread.request_stop();
  for (std::jthread& thread : threads_) thread.join();
}

void PictureDecoder::start(const std::string& path) {
  const std::lock_guard lock(mutex_);
  if (!works_.try_emplace(path, std::make_shared<Work>()).second) return;
  waiting_.push_back(path);
  changed_.notify_all();
}

Pixels PictureDecoder::take(const std::string& path) {
  std::unique_lock lock(mutex_);
  const auto found = works_.find(path);
  const std::shared_ptr<Work> work = found == works_.end() ? nullptr : found->second;
  if (work && work->hasBegun) {
    changed_.wait(lock, [&] { return work->isDone; });
    kept_ -= work->pixels.data.size();
    works_.erase(path);
    changed_.notify_all();
    return std::move(work->pixels);
  }
  works_.erase(path);
  std::erase(waiting_, path);
  lock.unlock();
  return decode(path);
}

void PictureDecoder::forget(const std::string& path) {
  const std::lock_guard lock(mutex_);
  const auto found = works_.find(path);
  if (found == works_.end()) return;
  kept_ -= found->second->pixels.data.size();
  works_.erase(found);
  std::erase(waiting_, path);
  changed_.notify_all();
}

void PictureDecoder::run(std::stop_token stop) {
  std::unique_lock lock(mutex_);
  const auto hasWork = [this] { return !waiting_.empty() && kept_ < mostKept; };
  // What still waits at the end is left alone.
  while (changed_.wait(lock, stop, hasWork) && !stop.stop_requested()) {
    const std::string path = waiting_.front();
    waiting_.pop_front();
    const std::shared_ptr<Work> work = works_.at(path);
    work->hasBegun = true;
    lock.unlock();
    Pixels pixels = decode(path);
    lock.lock();
    work->isDone = true;
    const auto wanted = works_.find(path);
    if (wanted != works_.end() && wanted->second == work) {
      kept_ += pixels.data.size();
      work->pixels = std::move(pixels);
    }
    changed_.notify_all();
  }
}

}  // namespace engine
