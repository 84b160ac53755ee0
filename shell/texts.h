// The game's texts by key and language. They live in "texts/*.json": {"key": {"en": "...", "de": "..."}}.
#pragma once

#include <map>
#include <string>

#include "engine/files.h"

namespace shell {

class Texts {
 public:
  explicit Texts(const engine::Files& files);
  void add(const engine::Files& files, const std::string& name);  // another file's
  // The exact language, else English ("sf" is Finnish unless a text says otherwise); for an unknown key the
  // key itself, so that a gap is seen.
  const std::string& find(const std::string& key, const std::string& language) const;

 private:
  std::map<std::string, std::map<std::string, std::string>> texts_;
};

}  // namespace shell
