// Where things lie for tests and tools. Only folders.cc is compiled with these paths, so that the compiler cache
// serves every copy of the repository.
#pragma once

#include <string>

namespace folders {

const std::string& resources();      // the game's, as they were built
const std::string& moreResources();  // those of older editions
const std::string& source();         // the repository

}  // namespace folders
