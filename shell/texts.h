// The game's texts by key and language. They live in "texts/*.json": {"key": {"en": "...", "de": "..."}}.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/files.h"

namespace shell {

inline constexpr char languageFile[] = "GameLanguage.json";
// What the player has chosen; before, German on a German device and English on all others.
std::string playersLanguage(engine::Files& files, const std::string& deviceLanguage);

// What the game speaks, in the order in which the player chooses.
inline constexpr const char* languages[] = {"en", "de", "fr", "es", "it", "jp", "no", "ru", "vn", "se",
                                            "nl", "kr", "dk", "fi", "pt", "tr", "cn", "cz", "pl", "in"};

class Texts {
 public:
  // The files are read when somebody says so or asks for a text: the first picture needs none.
  explicit Texts(const engine::Files& files);
  void add(const std::string& name) { unread_.push_back(name); }  // another file's
  void read();
  // The exact language, else English ("sf" is Finnish unless a text says otherwise); for an unknown key the
  // key itself, so that a gap is seen.
  const std::string& find(const std::string& key, const std::string& language);

 private:
  const engine::Files& files_;
  std::vector<std::string> unread_;
  std::map<std::string, std::map<std::string, std::string>> texts_;
};

}  // namespace shell
