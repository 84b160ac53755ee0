/*
 * Decodes image files on two worker threads and hands over their premultiplied pixels. A path
 * enters works_ and waiting_; run takes it from the queue, decodes it without the lock and leaves
 * the pixels in its entry until take or forget removes that. mutex_ guards the queue, the map and
 * the count kept_, and changed_ wakes both the workers and a caller that waits in take. Each path
 * in waiting_ needs an entry in works_, because next looks it up with at.
 */
#include "engine/picture_decoder.h"

#include <SDL_image.h>

#include <algorithm>
#include <iostream>
#include <utility>

namespace engine {
namespace {

// Premultiplied: light edges do not bleed, and one blend function serves both normal and additive objects.
uint32_t multiplied(uint32_t pixel) {
  const uint32_t alpha = Pixels::alpha(pixel);
  if (alpha == 255) return pixel;
  // Adding 127 rounds to the nearest: 201 at alpha 128 gives 25855 / 255 = 101, not 100.
  const auto part = [&](int shift) { return ((pixel >> shift & 255) * alpha + 127) / 255 << shift; };
  return part(0) | part(8) | part(16) | alpha << 24;
}

Pixels decode(const std::string& path) {
  SDL_Surface* surface = IMG_Load(path.c_str());
  if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32) {
    SDL_Surface* converted = SDL_ConvertSurfaceFormat(surface, SDL_PIXELFORMAT_RGBA32, 0);
    // When the conversion fails, the old surface is freed all the same and the null falls through
    // to the error below.
    SDL_FreeSurface(std::exchange(surface, converted));
  }
  if (!surface) {
    std::cerr << "cannot read " << path << ": " << IMG_GetError() << "\n";
    return {};
  }
  Pixels pixels(surface->w, surface->h, static_cast<uint32_t*>(surface->pixels),
                [surface](const uint32_t*) { SDL_FreeSurface(surface); });
  std::for_each_n(pixels.data.get(), pixels.count(), [](uint32_t& pixel) { pixel = multiplied(pixel); });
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
  // Both are asked before either is joined, so that their last pictures are finished side by side.
  for (std::jthread& thread : threads_) thread.request_stop();
  for (std::jthread& thread : threads_) thread.join();
}

void PictureDecoder::start(const std::string& path, size_t pixels) {
  const std::lock_guard lock(mutex_);
  if (!works_.try_emplace(path, std::make_shared<Work>(Work{pixels})).second) return;
  waiting_.push_back(path);
  changed_.notify_all();
}

bool PictureDecoder::isReady(const std::string& path) {
  const std::lock_guard lock(mutex_);
  std::shared_ptr<Work>& work = works_[path];
  if (!work) work = std::make_shared<Work>();
  // Just the first question moves the path to the front; later ones only read isDone.
  if (!std::exchange(work->isWanted, true) && !work->hasBegun) {
    std::erase(waiting_, path);
    waiting_.push_front(path);
    changed_.notify_all();
  }
  return work->isDone;
}

Pixels PictureDecoder::take(const std::string& path) {
  std::unique_lock lock(mutex_);
  const auto found = works_.find(path);
  const std::shared_ptr<Work> work = found == works_.end() ? nullptr : found->second;
  // A worker is at it already: waiting is shorter than decoding the same file twice.
  if (work && work->hasBegun) {
    changed_.wait(lock, [&] { return work->isDone; });
    kept_ -= work->count;
    works_.erase(path);
    changed_.notify_all();
    return std::move(work->pixels);
  }
  works_.erase(path);
  std::erase(waiting_, path);
  // The workers go on while this thread decodes.
  lock.unlock();
  return decode(path);
}

void PictureDecoder::forget(const std::string& path) {
  const std::lock_guard lock(mutex_);
  const auto found = works_.find(path);
  if (found == works_.end()) return;
  if (found->second->isDone) kept_ -= found->second->count;
  works_.erase(found);
  std::erase(waiting_, path);
  changed_.notify_all();
}

size_t PictureDecoder::kept() {
  const std::lock_guard lock(mutex_);
  return kept_;
}

// The first one that is wanted or for which there is room.
std::deque<std::string>::iterator PictureDecoder::next() {
  return std::ranges::find_if(waiting_, [this](const std::string& path) {
    const Work& work = *works_.at(path);
    // With 1,500,000 pixels kept, a picture of 600,000 waits, but one of 400,000 behind it may
    // pass.
    return work.isWanted || kept_ + work.count <= mostKept;
  });
}

void PictureDecoder::run(std::stop_token stop) {
  std::unique_lock lock(mutex_);
  const auto hasWork = [this] { return next() != waiting_.end(); };
  // What still waits at the end is left alone.
  while (changed_.wait(lock, stop, hasWork) && !stop.stop_requested()) {
    const auto place = next();
    const std::string path = *place;
    waiting_.erase(place);
    const std::shared_ptr<Work> work = works_.at(path);
    work->hasBegun = true;
    // Counted before decoding, so that the other worker does not give the same room away.
    kept_ += work->count;
    lock.unlock();
    Pixels pixels = decode(path);
    lock.lock();
    work->isDone = true;
    const auto wanted = works_.find(path);
    // The path may have been forgotten, and even started anew, during decoding. Then the pixels
    // belong to nobody and their count is given back here, since forget subtracts only what is
    // done.
    if (wanted != works_.end() && wanted->second == work) {
      work->pixels = std::move(pixels);
    } else {
      kept_ -= work->count;
    }
    changed_.notify_all();
  }
}

}  // namespace engine
