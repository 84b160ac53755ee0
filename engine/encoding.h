#pragma once

#include <string>

namespace engine {

// UTF-8 without a mark, whatever a text was written in: UTF-8, UTF-16 with its mark, or western 8-bit text.
std::string asUtf8(const std::string& text);

// The beginning of a UTF-8 text, cut between two characters.
std::string beginningOf(const std::string& utf8, size_t mostBytes);

}  // namespace engine
