// Sound files as they lie on the disk: how long they are, and music that is decoded while it plays.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

struct mpg123_handle_struct;

namespace engine {

// In milliseconds; 0 when this is no sound.
double soundLength(const std::string& path);

class Mp3Stream {
 public:
  Mp3Stream(const std::string& path, bool endless);

  static bool canRead(const std::string& path);

  // Fills in the next samples, 44100 a second, left and right in turn, and tells how many there were.
  int read(std::int16_t* samples, int count);

 private:
  std::unique_ptr<mpg123_handle_struct, void (*)(mpg123_handle_struct*)> decoder_;
  bool endless_;
};

}  // namespace engine
