// Where resources lie: in the game's folder or, when that has none of this name, in a second one.
#pragma once

#include <filesystem>
#include <string>

namespace engine {

struct ResourceFolders {
  std::string first, second;  // an empty second: none

  std::string path(const std::string& name) const {
    std::string path = first + "/" + name;
    std::error_code ignored;
    if (second.empty() || std::filesystem::exists(path, ignored)) return path;
    const std::string other = second + "/" + name;
    return std::filesystem::exists(other, ignored) ? other : path;
  }
};

}  // namespace engine
