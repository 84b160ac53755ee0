/*
 * Recognises MP3 files by the tag in their first frame, tells how long sounds last and decodes
 * such files piece by piece. The length comes straight from the tag where there is one, else from
 * SDL_mixer. A stream holds its decoder until the music ends or fails; after that an empty
 * decoder_ makes read() give nothing.
 */
#include "engine/mp3_stream.h"

#include <SDL_mixer.h>
#include <mpg123.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstring>
#include <fstream>

namespace engine {
namespace {

using Bytes = std::array<unsigned char, 192>;

// The file begins with a frame of MPEG 1, layer 3, stereo, that holds no sound but tells of the whole file.
bool hasInfoFrame(const Bytes& head) {
  // The tag follows 4 bytes of header and 32 of side information. Mono has only 17 of these, so it
  // is refused.
  const char* name = reinterpret_cast<const char*>(head.data() + 36);
  const bool isStereoMp3 = head[0] == 0xff && (head[1] & 0xfe) == 0xfa && head[3] >> 6 != 3;
  // 15 says that all four optional fields are there; without one, the later offsets would shift.
  return isStereoMp3 && (!std::memcmp(name, "Xing", 4) || !std::memcmp(name, "Info", 4)) && head[43] == 15 &&
         !std::memcmp(head.data() + 156, "LAME", 4);
}

Bytes firstBytes(const std::string& path) {
  // Zeros remain where the file is short or missing, and they never pass as a frame header.
  Bytes head = {};
  std::ifstream(path, std::ios::binary).read(reinterpret_cast<char*>(head.data()), head.size());
  return head;
}

double lengthByInfoFrame(const Bytes& head) {
  constexpr int samplesPerFrame = 1152;
  constexpr int rates[] = {44100, 48000, 32000, 0};
  const int rate = rates[head[2] >> 2 & 3];
  const double frames = head[44] << 24 | head[45] << 16 | head[46] << 8 | head[47];
  // Two 12-bit numbers in three bytes: 0x24 0x04 0x80 gives 576 samples before and 1152 behind.
  // 1000 frames at 44100 then last 1150272 samples, or 26083 ms.
  const int before = head[177] << 4 | head[178] >> 4, behind = (head[178] & 15) << 8 | head[179];
  return rate ? (frames * samplesPerFrame - before - behind) / rate * 1000 : 0;
}

}  // namespace

double soundLength(const std::string& path) {
  const Bytes head = firstBytes(path);
  if (hasInfoFrame(head)) return lengthByInfoFrame(head);
  Mix_Music* music = Mix_LoadMUS_RW(SDL_RWFromFile(path.c_str(), "rb"), 1);  // its name may lie
  const double seconds = music ? Mix_MusicDuration(music) : 0;
  Mix_FreeMusic(music);
  return std::max(seconds, 0.0) * 1000;
}

bool Mp3Stream::canRead(const std::string& path) { return hasInfoFrame(firstBytes(path)); }

Mp3Stream::Mp3Stream(const std::string& path, bool endless)
    : decoder_(mpg123_new(nullptr, nullptr), mpg123_delete), endless_(endless) {
  mpg123_param(decoder_.get(), MPG123_ADD_FLAGS, MPG123_QUIET | MPG123_GAPLESS, 0);
  mpg123_param(decoder_.get(), MPG123_FORCE_RATE, 44100, 0);
  // Forbids all formats first, so that the next line leaves just one, whatever the file holds.
  mpg123_format_none(decoder_.get());
  mpg123_format(decoder_.get(), 44100, MPG123_STEREO, MPG123_ENC_SIGNED_16);
  if (mpg123_open(decoder_.get(), path.c_str()) != MPG123_OK) decoder_.reset();
}

int Mp3Stream::read(std::int16_t* samples, int count) {
  auto* next = reinterpret_cast<unsigned char*>(samples);
  size_t left = count * sizeof *samples;
  while (decoder_ && left > 0) {
    size_t done = 0;
    const int result = mpg123_read(decoder_.get(), next, left, &done);
    next += done;
    left -= done;
    if (result == MPG123_OK || result == MPG123_NEW_FORMAT) continue;
    // From the first sample again, without a gap. What cannot be read ends here.
    const bool goesOn = result == MPG123_DONE && endless_ && mpg123_seek(decoder_.get(), 0, SEEK_SET) == 0;
    if (!goesOn) decoder_.reset();
  }
  // Less than `count` only when the music is over: 3192 bytes left of 4096 samples make 2500.
  return count - static_cast<int>(left / sizeof *samples);
}

}  // namespace engine
