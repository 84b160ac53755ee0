/*
 * Measures image files and keeps one shared Picture for each pair of file and frame size. find
 * chooses between the plain and the "@2x" file, lets the decoder begin with it and works out the
 * grid of frames; takeUnused gives away the entries that only the map still holds. Sizes are in
 * content units, and fineness turns them into pixels.
 */
#include "engine/pictures.h"

#include <SDL_image.h>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iostream>

#include "engine/picture_decoder.h"

namespace engine {
namespace {

uint32_t bigEndian(const unsigned char* bytes) {
  return uint32_t(bytes[0]) << 24 | uint32_t(bytes[1]) << 16 | uint32_t(bytes[2]) << 8 | bytes[3];
}

// In pixels. PNG files tell it in their first bytes, others are decoded for it.
Size fileSize(const std::string& path) {
  unsigned char head[24] = {};
  // A file that is missing or shorter than this leaves zeros, which match no signature.
  std::ifstream(path, std::ios::binary).read(reinterpret_cast<char*>(head), sizeof head);
  if (!std::memcmp(head, "\x89PNG\r\n\x1a\n", 8) && !std::memcmp(head + 12, "IHDR", 4)) {
    return {float(bigEndian(head + 16)), float(bigEndian(head + 20))};
  }
  SDL_Surface* surface = IMG_Load(path.c_str());
  const Size size = surface ? Size{float(surface->w), float(surface->h)} : Size{};
  SDL_FreeSurface(surface);
  return size;
}

std::string doubleName(const std::string& path) {
  const size_t dot = path.find_last_of("./");
  if (dot == std::string::npos || path[dot] == '/') return path + "@2x";
  return path.substr(0, dot) + "@2x" + path.substr(dot);
}

Picture load(const ResourceFolders& folders, const std::string& file, bool fine) {
  const std::string plain = folders.path(file), twice = doubleName(plain);
  const bool hasPlain = std::filesystem::is_regular_file(plain);
  const bool hasTwice = (fine || !hasPlain) && std::filesystem::is_regular_file(twice);
  Picture picture;
  // The plain file sets the size even when the fine one is drawn, so layouts are the same on all
  // screens. Alone, a fine file of 101 pixels counts as 50.5 units.
  if (hasPlain) picture.size = fileSize(plain);
  if (!hasPlain && hasTwice) {
    const Size pixels = fileSize(twice);
    picture.size = {pixels.width / 2, pixels.height / 2};
  }
  if (picture.size.width > 0 && picture.size.height > 0) picture.path = hasTwice ? twice : plain;
  picture.fineness = hasTwice ? 2 : 1;
  if (picture.path.empty()) std::cerr << "missing or broken image: " << file << "\n";
  return picture;
}

}  // namespace

bool Picture::isOn(unsigned texture) const {
  return std::any_of(frames.begin(), frames.end(), [&](const Frame& frame) {
    return std::any_of(frame.levels.begin(), frame.levels.end(),
                       [&](const Region& region) { return region.texture == texture; });
  });
}

std::shared_ptr<Picture> Pictures::find(const std::string& file, Size frame) {
  // A missing file is remembered as well, with an empty path, so its message is not repeated at
  // each call.
  auto& known = known_[{file, frame.width, frame.height}];
  if (known) return known;
  known = std::make_shared<Picture>(load(folders_, file, fine_));
  known->frameSize = frame.width > 0 && frame.height > 0 ? frame : known->size;
  if (!known->path.empty()) {
    const Size pixels = {known->size.width * known->fineness, known->size.height * known->fineness};
    if (decoder_) decoder_->start(known->path, size_t(pixels.width) * size_t(pixels.height));
    // Sizes are fractions now and then: half a pixel is no reason to lose a column.
    known->columns = std::max(1, int((known->size.width + 0.5f) / known->frameSize.width));
    // With frames 25 high, 49.5 units make 2 rows instead of 1. A file lower than one frame still
    // has a row.
    known->rows = std::max(1, int((known->size.height + 0.5f) / known->frameSize.height));
  }
  return known;
}

std::vector<std::shared_ptr<Picture>> Pictures::takeUnused() {
  std::vector<std::shared_ptr<Picture>> unused;
  std::erase_if(known_, [&](auto& entry) {
    // A count of 1 is the map's own pointer.
    if (entry.second.use_count() > 1) return false;
    if (decoder_) decoder_->forget(entry.second->path);
    unused.push_back(std::move(entry.second));
    return true;
  });
  return unused;
}

}  // namespace engine
