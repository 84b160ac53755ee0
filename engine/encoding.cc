/*
 * Brings text of unknown encoding to UTF-8 by trying the strictest reading first: UTF-16 if its
 * mark is there, then valid UTF-8, then western bytes, which cannot fail. It also shortens UTF-8
 * without splitting a character.
 */
#include "engine/encoding.h"

#include <iconv.h>

#include <optional>

namespace engine {
namespace {

// Nothing when the text was not written in this encoding.
std::optional<std::string> convert(std::string text, const char* encoding, const char* wanted = "UTF-8") {
  iconv_t converter = iconv_open(wanted, encoding);
  if (converter == iconv_t(-1)) return {};
  // Room for the worst case, since the buffer never grows: two bytes of UTF-16 become at most
  // three, and one ASCII byte becomes two, besides a mark.
  std::string result(3 * text.size() + 4, '\0');
  char *from = text.data(), *to = result.data();
  size_t left = text.size(), room = result.size();
  const bool isDone = iconv(converter, &from, &left, &to, &room) != size_t(-1);
  iconv_close(converter);
  result.resize(result.size() - room);
  return isDone ? std::optional(result) : std::nullopt;
}

// The converter's UTF-8 knows numbers beyond Unicode; UTF-16 has none of them.
bool isUtf8(const std::string& text) { return convert(text, "UTF-8", "UTF-16").has_value(); }

std::string fromWestern(const std::string& text) {
  std::string result;
  for (unsigned char byte : text) {
    if (byte < 0x80) {
      result += char(byte);
    } else {
      // The byte is the character's number, split into two bits and six: 0xe9 becomes 0xc3 0xa9.
      result += char(0xc0 | byte >> 6);
      result += char(0x80 | (byte & 0x3f));
    }
  }
  return result;
}

}  // namespace

std::string asUtf8(const std::string& text) {
  auto startsWith = [&](const char* mark) { return text.rfind(mark, 0) == 0; };
  if (startsWith("\xff\xfe") || startsWith("\xfe\xff")) {
    if (auto converted = convert(text, "UTF-16")) return *converted;
  }
  if (isUtf8(text)) return startsWith("\xef\xbb\xbf") ? text.substr(3) : text;
  return fromWestern(text);
}

std::string beginningOf(const std::string& utf8, size_t mostBytes) {
  if (utf8.size() <= mostBytes) return utf8;
  // Looks at the first byte that would be cut off, which exists because the text is longer than
  // the limit.
  auto isInsideCharacter = [&] { return (utf8[mostBytes] & 0xc0) == 0x80; };
  while (mostBytes > 0 && isInsideCharacter()) --mostBytes;
  return utf8.substr(0, mostBytes);
}

}  // namespace engine
