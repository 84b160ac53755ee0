/*
 * Turns path macros from the build into strings, each made on first call and then shared by
 * reference.
 */
#include "tests/folders.h"

namespace folders {

const std::string& resources() {
  static const std::string folder = RESOURCES_DIR;
  return folder;
}

const std::string& moreResources() {
  static const std::string folder = MORE_RESOURCES_DIR;
  return folder;
}

const std::string& source() {
  static const std::string folder = SOURCE_DIR;
  return folder;
}

}  // namespace folders
