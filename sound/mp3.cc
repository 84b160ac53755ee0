#include "sound/mp3.h"

#include <lame/lame.h>

#include <algorithm>
#include <cstdint>
#include <memory>
#include <stdexcept>

namespace sound {
namespace {

using Bytes = std::vector<unsigned char>;

constexpr std::size_t runIn = 3 * 1152, runOut = 2 * 1152;  // samples
constexpr float quality = 7.0f;  // from 0, the best, to 9.9: about 100 kbit/s for music

// The wave with more before and behind it. For a loop that is its other end, else silence.
Wave withRunIn(const Wave& wave, bool loops) {
  Wave result(runIn + wave.size() + runOut);
  const auto start = result.begin() + runIn;
  std::copy(wave.begin(), wave.end(), start);
  if (loops && wave.size() >= runIn) {
    std::copy(wave.end() - runIn, wave.end(), result.begin());
    std::copy(wave.begin(), wave.begin() + runOut, result.end() - runOut);
  }
  return result;
}

// Offsets in the first frame, which tells players about the recording.
constexpr std::size_t gapsPlace = 177, checksumPlace = 190;

std::uint16_t checksum(const unsigned char* first, const unsigned char* last) {
  std::uint16_t sum = 0;
  for (; first != last; ++first) {
    sum ^= *first;
    for (int bit = 0; bit < 8; ++bit) sum = sum & 1 ? (sum >> 1) ^ 0xA001 : sum >> 1;
  }
  return sum;
}

// Players leave out what the encoder put before and behind the samples. They are to leave out the run-in too.
void hideRunIn(Bytes& tag) {
  unsigned char* gaps = tag.data() + gapsPlace;  // two numbers of 12 bits
  const std::size_t before = (gaps[0] << 4 | gaps[1] >> 4) + runIn,
                    behind = ((gaps[1] & 15) << 8 | gaps[2]) + runOut;
  if (std::max(before, behind) > 4095) throw std::logic_error("The run-in of an MP3 is too long");
  gaps[0] = before >> 4;
  gaps[1] = (before & 15) << 4 | behind >> 8;
  gaps[2] = behind & 255;
  const std::uint16_t sum = checksum(tag.data(), tag.data() + checksumPlace);
  tag[checksumPlace] = sum >> 8;
  tag[checksumPlace + 1] = sum & 255;
}

}  // namespace

Bytes encodeMp3(const Wave& original, bool loops) {
  const Wave wave = withRunIn(original, loops);
  const std::unique_ptr<lame_global_flags, int (*)(lame_global_flags*)> encoder(lame_init(), lame_close);
  lame_set_in_samplerate(encoder.get(), sampleRate);
  lame_set_out_samplerate(encoder.get(), sampleRate);
  lame_set_num_channels(encoder.get(), 2);
  lame_set_VBR(encoder.get(), vbr_default);
  lame_set_VBR_quality(encoder.get(), quality);
  lame_set_write_id3tag_automatic(encoder.get(), 0);
  if (lame_init_params(encoder.get()) < 0) throw std::runtime_error("The MP3 encoder does not start");

  Bytes bytes(wave.size() * 2 + 16384);
  const int size = lame_encode_buffer_interleaved_ieee_float(encoder.get(), &wave.data()->left,
                                                             static_cast<int>(wave.size()), bytes.data(),
                                                             static_cast<int>(bytes.size()));
  const int rest =
      size < 0 ? size
               : lame_encode_flush(encoder.get(), bytes.data() + size, static_cast<int>(bytes.size()) - size);
  if (rest < 0) throw std::runtime_error("The MP3 encoder has failed");
  bytes.resize(size + rest);

  Bytes tag(lame_get_lametag_frame(encoder.get(), nullptr, 0));
  if (tag.size() <= checksumPlace + 1 ||
      lame_get_lametag_frame(encoder.get(), tag.data(), tag.size()) != tag.size())
    throw std::runtime_error("The MP3 encoder tells no length");
  hideRunIn(tag);
  std::copy(tag.begin(), tag.end(), bytes.begin());  // its place was kept free
  return bytes;
}

}  // namespace sound
