/*
 * Checks the text files in assets/texts, without starting a game. Each file maps a key to its
 * versions by language, with "en" as the one that the others are measured by. The tests walk
 * through all files and ask whether translations exist and leave the same gaps open, whether the
 * fonts have their letters, and whether blanks stand where a line may break badly. The last one
 * builds the keys of the levels itself, so that a missing introduction is noticed.
 */
#include "shell/texts.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <regex>
#include <set>
#include <string>
#include <vector>

#include "engine/fonts.h"
#include "tests/folders.h"

namespace {

using Json = nlohmann::json;

// What a text leaves open: {level}, {count} and so on.
std::multiset<std::string> gaps(const std::string& text) {
  // A gap that stands twice has to stand twice in the translation too, hence a multiset; the order
  // is free, as languages differ in it.
  static const std::regex gap("\\{[a-z]+\\}");
  std::multiset<std::string> found;
  for (std::sregex_iterator match(text.begin(), text.end(), gap), end; match != end; ++match)
    found.insert(match->str());
  return found;
}

// What is English on purpose: the labels above a battle for everybody, some alerts for some players.
bool isInEnglish(const std::string& key, const std::string& language) {
  static const std::set<std::string> labels = {"battle.points", "battle.rings", "battle.nanites"};
  static const std::set<std::string> withoutAlerts = {"vn", "nl", "dk", "fi", "tr", "cn", "cz", "pl", "in"};
  // The labels are English in each language, the two groups of alerts only in the languages
  // listed. A key that starts with "rate." may stay English for "in", but has to be translated for
  // "pl".
  if (labels.count(key)) return true;
  if (key.starts_with("battle.nonanites.") || key.starts_with("battle.inuse."))
    return withoutAlerts.count(language);
  return language == "in" && (key.starts_with("rate.") || key.starts_with("rating.") ||
                              key.starts_with("reminder.") || key.starts_with("lc.alert."));
}

TEST(Texts, ExistInAllLanguages) {
  std::set<std::string> keys;
  for (const auto& file : std::filesystem::directory_iterator(folders::source() + "/assets/texts")) {
    const bool isForEverybody = file.path().filename() == "english.json";
    const Json texts = Json::parse(std::ifstream(file.path()));
    for (const auto& [key, versions] : texts.items()) {
      // The set is shared by all files, so a key is refused wherever it comes a second time.
      EXPECT_TRUE(keys.insert(key).second) << key << " stands in two files";
      const std::string english = versions.at("en");
      for (const std::string language : shell::languages) {
        if (language == "en" || isForEverybody || isInEnglish(key, language)) continue;
        // A missing language becomes an empty text here and fails below, while a missing "en"
        // makes at() throw.
        const std::string text = versions.value(language, "");
        EXPECT_FALSE(text.empty()) << key << " in " << language;
        EXPECT_EQ(gaps(text), gaps(english)) << key << " in " << language;
        // Short texts may well be the same in two languages. From 25 bytes of English on, an equal
        // one counts as forgotten.
        EXPECT_TRUE(text != english || english.size() < 25) << key << " is not translated to " << language;
      }
    }
  }
}

TEST(Texts, HaveAllTheirLetters) {
  for (const auto& file : std::filesystem::directory_iterator(folders::source() + "/assets/texts")) {
    const Json texts = Json::parse(std::ifstream(file.path()));
    for (const auto& [key, versions] : texts.items()) {
      for (const auto& [language, text] : versions.items()) {
        std::u32string letters = engine::decoded(text.get<std::string>());
        // A line break is not drawn, so it must not be looked up as a letter.
        std::erase(letters, U'\n');
        const auto glyphs = engine::Fonts::shared().shape(letters, language);
        // Glyph 0 is what a font gives for a letter that it does not have.
        EXPECT_TRUE(
            std::all_of(glyphs.begin(), glyphs.end(), [](const auto& glyph) { return glyph.id != 0; }))
            << key << " in " << language << " shows an empty box";
      }
    }
  }
}

// A French mark after a plain blank can begin a line; its blank must be one that never breaks.
TEST(Texts, HaveNoStrayBlanks) {
  // The wide marks take several bytes in UTF-8, so they are alternatives in a group; within
  // brackets each byte would match by itself. A blank that does not break has other bytes than the
  // plain one and passes.
  static const std::regex stray("^ | $|  | \n|\n | [!?:;,]|(！|？|。|、|，|：) ");
  for (const auto& file : std::filesystem::directory_iterator(folders::source() + "/assets/texts")) {
    const Json texts = Json::parse(std::ifstream(file.path()));
    for (const auto& [key, versions] : texts.items()) {
      for (const auto& [language, text] : versions.items())
        EXPECT_FALSE(std::regex_search(text.get<std::string>(), stray)) << key << " in " << language;
    }
  }
}

TEST(Texts, IntroduceEveryLevel) {
  const Json texts = Json::parse(std::ifstream(folders::source() + "/assets/texts/levels.json"));
  std::vector<std::string> levels = {"99"};  // random, endless and downloaded ones
  // Ten worlds and three, with nine levels each, make 117 keys from "1.1.1" to "2.3.9", and "99"
  // comes on top.
  for (const auto& [system, worlds] : {std::pair{1, 10}, {2, 3}}) {
    for (int world = 1; world <= worlds; ++world) {
      for (int level = 1; level <= 9; ++level)
        levels.push_back(std::to_string(system) + "." + std::to_string(world) + "." + std::to_string(level));
    }
  }
  for (const std::string& level : levels) {
    ASSERT_TRUE(texts.contains("level." + level + ".text")) << level;
    for (const auto& [language, title] : texts.at("level." + level + ".title").items()) {
      const std::string text = title;
      // Counts letters, not bytes: in UTF-8 each further byte of a letter begins with the bits 10
      // and is left out, so "é" with its two bytes counts once.
      const auto letters = std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xc0) != 0x80; });
      EXPECT_LE(letters, 22) << text << " has no room on the card";
    }
  }
}

}  // namespace
