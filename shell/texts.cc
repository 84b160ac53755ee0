/*
 * Picks the player's language and looks texts up by key: file names wait in a list, the first
 * lookup reads them into one map, and a lookup falls back through languages and at last to the key
 * itself.
 */
#include "shell/texts.h"

#include <nlohmann/json.hpp>

#include "progress/stored.h"

namespace shell {

std::string playersLanguage(engine::Files& files, const std::string& deviceLanguage) {
  const std::string language = deviceLanguage == "de" ? "de" : "en";
  const auto saved = files.load(languageFile);
  return saved ? progress::stored(*saved, "language", language) : language;
}

Texts::Texts(const engine::Files& files)
    : files_(files), unread_(files.list(engine::Folder::resources, "texts")) {}

void Texts::read() {
  for (const std::string& name : std::exchange(unread_, {})) {
    const engine::Json file = files_.resource(name);
    for (const auto& [key, languages] : file.items()) {
      texts_[key] = languages.get<std::map<std::string, std::string>>();
    }
  }
}

// An unknown key comes back as a reference to the caller's own string, so that string must outlive
// the result.
const std::string& Texts::find(const std::string& key, const std::string& language) {
  read();
  auto text = texts_.find(key);
  if (text == texts_.end()) return key;
  const auto& languages = text->second;
  auto match = languages.find(language);
  if (match == languages.end() && language == "sf") match = languages.find("fi");
  if (match == languages.end()) match = languages.find("en");
  return match == languages.end() ? key : match->second;
}

}  // namespace shell
