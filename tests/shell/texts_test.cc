#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <regex>
#include <set>

namespace {

using Json = nlohmann::json;

// What a text leaves open: {level}, {count} and so on.
std::multiset<std::string> gaps(const std::string& text) {
  const std::regex gap("\\{[a-z]+\\}");
  std::multiset<std::string> found;
  for (std::sregex_iterator match(text.begin(), text.end(), gap), end; match != end; ++match) found.insert(match->str());
  return found;
}

TEST(Texts, ExistInAllLanguages) {
  const char* languages[] = {"en", "de", "fr", "es", "it", "jp", "no", "ru", "vn", "se",
                             "nl", "kr", "dk", "fi", "pt", "tr", "cn", "cz", "pl", "in"};
  // The labels above a battle are English everywhere, some prompts are for Hindi players.
  const std::regex inEnglish("battle\\.(points|rings|nanites)"), inEnglishForHindi("(rate|rating|reminder)\\..*");
  std::set<std::string> keys;
  for (const auto& file : std::filesystem::directory_iterator(SOURCE_DIR "/assets/texts")) {
    const Json texts = Json::parse(std::ifstream(file.path()));
    for (const auto& [key, versions] : texts.items()) {
      EXPECT_TRUE(keys.insert(key).second) << key << " stands in two files";
      for (const std::string language : languages) {
        if (!versions.contains(language)) {
          EXPECT_TRUE(std::regex_match(key, inEnglish) || (language == "in" && std::regex_match(key, inEnglishForHindi)))
              << key << " in " << language;
        } else {
          EXPECT_EQ(gaps(versions[language]), gaps(versions["en"])) << key << " in " << language;
        }
      }
    }
  }
}

}  // namespace
