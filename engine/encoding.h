#pragma once

#include <string>

namespace engine {

// UTF-8 without a mark, whatever a text was written in: UTF-8, UTF-16 with its mark, or western 8-bit text.
std::string asUtf8(const std::string& text);

}  // namespace engine
