// What the sources name is built, and what is built is named: a picture that one side forgets shows up here
// and not as a hole on somebody's screen.
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <regex>
#include <set>
#include <sstream>
#include <string>
#include <vector>

#include "tests/folders.h"

namespace {

namespace fs = std::filesystem;
using Names = std::set<std::string>;

const fs::path sources = folders::source();
// The game's own, and those of older screens, which it does not bring along.
const fs::path resources[] = {folders::resources(), folders::moreResources()};

// Does not check the second folder: a name that neither has gives a path there that does not
// exist, which pictureSize later turns into 0 and 0.
fs::path find(const std::string& name) { return resources[fs::exists(resources[0] / name) ? 0 : 1] / name; }

// The whole file byte for byte; a file that cannot be opened gives an empty text.
std::string read(const fs::path& file) {
  std::ifstream stream(file, std::ios::binary);
  std::ostringstream text;
  text << stream.rdbuf();
  return text.str();
}

bool endsWith(const std::string& text, const std::string& end) {
  return text.size() >= end.size() && text.compare(text.size() - end.size(), end.size(), end) == 0;
}

// One file of the game's code, or a particle design.
struct Source {
  // The name is relative to the source folder. The code still holds its quoted texts, which the
  // searches for calls below need.
  std::string name, code;
  Names texts;  // what stands in quotes
};

// Leaves comments out: they may name what is gone.
Source source(const fs::path& file) {
  Source source{fs::relative(file, sources).string(), "", {}};
  const std::string raw = read(file);
  for (size_t at = 0; at < raw.size();) {
    size_t end = at + 1;
    if (raw.compare(at, 2, "//") == 0) {
      // Stops at the line break, which stays in the code. Without one the comment reaches to the
      // end of the file.
      at = std::min(raw.find('\n', at), raw.size());
      continue;
    }
    // A single quote after a letter or digit is a separator, as in 100'000, and opens nothing.
    // Other quoted parts are passed over whole, so that two slashes within them do not count as a
    // comment.
    if (raw[at] == '"' ||
        (raw[at] == '\'' && (at == 0 || !std::isalnum(static_cast<unsigned char>(raw[at - 1]))))) {
      while (end < raw.size() && raw[end] != raw[at]) end += raw[end] == '\\' ? 2 : 1;
      // Single characters are not noted as texts. They are recognised so that a double quote
      // between single ones does not open a text.
      if (raw[at] == '"') {
        std::string text = raw.substr(at + 1, end - at - 1);
        while (text.starts_with("../")) text.erase(0, 3);  // maps name pictures as seen from their folder
        source.texts.insert(text);
      }
      ++end;
    }
    source.code.append(raw, at, end - at);
    at = end;
  }
  return source;
}

// Read once and then shared by the tests, as isNamed goes through the list for each built name.
const std::vector<Source>& allSources() {
  static const std::vector<Source> all = [] {
    std::vector<Source> found;
    // The game's folders, not those of the programs that make and test it.
    const Names others = {"art", "sound", "tests", "tools", "build", "infofiles"};
    // Takes the files directly in a folder and does not go deeper, which is why the nested data
    // folders are listed one by one below.
    const auto add = [&found](const fs::path& folder) {
      for (const auto& entry : fs::directory_iterator(folder)) {
        const fs::path type = entry.path().extension();
        if (type == ".h" || type == ".cc" || type == ".json") found.push_back(source(entry.path()));
      }
    };
    for (const auto& folder : fs::directory_iterator(sources)) {
      const std::string name = folder.path().filename();
      if (folder.is_directory() && name[0] != '.' && !others.contains(name)) add(folder);
    }
    for (const char* data : {"dormant/data", "dormant/data/maps", "dormant/data/maps/systems"})
      add(sources / data);
    return found;
  }();
  return all;
}

// Width and height from the head of a PNG file; 0 and 0 when there is none.
std::array<int, 2> pictureSize(const fs::path& file) {
  const std::string bytes = read(file);
  if (bytes.size() < 24 || bytes.compare(1, 3, "PNG") != 0) return {0, 0};
  auto number = [&](size_t at) {
    int value = 0;
    // Big-endian, as PNG stores it: the bytes 0, 0, 1, 64 give 256 + 64 = 320. The cast keeps
    // bytes from 128 on from counting as negative where char has a sign.
    for (size_t i = 0; i < 4; ++i) value = value * 256 + static_cast<unsigned char>(bytes[at + i]);
    return value;
  };
  return {number(16), number(20)};
}

fs::path fine(const std::string& name) {
  fs::path file = find(name);
  return file.replace_filename(file.stem().string() + "@2x" + file.extension().string());
}

// Pictures, sounds and particle designs, without the second size of the pictures.
Names builtNames() {
  // Pictures and sounds go in with their path below the resource folder, designs with their bare
  // file name, because that is how the sources write them. What lies in both folders counts once.
  Names built;
  for (const fs::path& folder : resources) {
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
      const std::string name = fs::relative(entry.path(), folder).string();
      if (endsWith(name, ".mp3") || (endsWith(name, ".png") && !endsWith(name, "@2x.png")))
        built.insert(name);
    }
  }
  for (const char* folder : {"assets", "dormant/data"}) {
    for (const auto& entry : fs::directory_iterator(sources / folder)) {
      if (entry.path().extension() == ".json") built.insert(entry.path().filename().string());
    }
  }
  return built;
}

// Whether `name` from `at` on is a row of the texts and of numbers: "images/weapons" + number + ".png".
bool isPutTogether(const std::string& name, const Names& texts, size_t at = 0) {
  // With the texts "images/weapons" and ".png", "images/weapons3.png" matches up to 14, takes the
  // digit up to 15, and ends at 19 with ".png". Where one choice leads nowhere, the next is tried.
  if (at == name.size()) return true;
  size_t digits = at;
  while (digits < name.size() && std::isdigit(static_cast<unsigned char>(name[digits]))) ++digits;
  if (at > 0 && digits > at && isPutTogether(name, texts, digits)) return true;
  return std::any_of(texts.begin(), texts.end(), [&](const std::string& text) {
    // The first piece needs four characters, so that a short text does not start a name by chance.
    // Empty texts are left out because they would call this again at the same place without end.
    const bool canBegin = at > 0 || text.size() >= 4;
    return !text.empty() && canBegin && name.compare(at, text.size(), text) == 0 &&
           isPutTogether(name, texts, at + text.size());
  });
}

// What the game brings along it must name itself.
bool isNamed(const std::string& name) {
  // The slash at the end keeps out a neighbouring folder whose name merely begins the same.
  const bool isInGame = find(name).string().starts_with(resources[0].string() + "/");
  static const std::regex variant("(_theme[2-5]|_h)\\.png$");
  const std::string plain = std::regex_replace(name, variant, ".png");
  // All pieces must stand in one source; halves from two files do not make a name. A variant such
  // as "x_theme3.png" also counts when a source has "x.png" and calls themedFile.
  return std::any_of(allSources().begin(), allSources().end(), [&](const Source& source) {
    if (isInGame && source.name.starts_with("dormant/")) return false;
    return isPutTogether(name, source.texts) || (plain != name && source.texts.count(plain) &&
                                                 source.code.find("themedFile(") != std::string::npos);
  });
}

TEST(Resources, WhatIsNamedIsBuilt) {
  const Names built = builtNames();
  ASSERT_FALSE(built.empty()) << "Build the target 'resources' first.";
  // Whole file names must exist exactly. Other texts in these folders are taken for beginnings if
  // their last two characters are neither slash nor dot, so "images/weapons" is checked and
  // "images/" is not.
  const std::regex file(R"((images|sfx)/.+\.(png|mp3))"), beginning(R"((images|sfx)/.*[^/.]{2})");
  for (const Source& source : allSources()) {
    for (const std::string& text : source.texts) {
      if (std::regex_match(text, file)) {
        EXPECT_TRUE(built.count(text)) << source.name << " names " << text << ", which nothing makes";
      } else if (std::regex_match(text, beginning)) {
        // The set is sorted, so if any built name begins with the text, the first one not below it
        // does.
        const auto next = built.lower_bound(text);
        EXPECT_TRUE(next != built.end() && next->compare(0, text.size(), text) == 0)
            << source.name << " puts a name together that begins with " << text << "; nothing made does";
      }
    }
    // Designs bear no folder: what an emitter is made from counts, in the same call.
    static const std::regex emitter(R"(emitter\(([^;]*))"), design(R"re("([^"/]{3,}\.json)")re");
    for (std::sregex_iterator call(source.code.begin(), source.code.end(), emitter), end; call != end;
         ++call) {
      // Needs a variable of its own: the inner iterator points into this string while it runs.
      const std::string rest = (*call)[1];
      for (std::sregex_iterator match(rest.begin(), rest.end(), design); match != end; ++match) {
        if ((*match)[1].str()[0] == '_') continue;  // an ending
        EXPECT_TRUE(built.count((*match)[1]))
            << source.name << " lets particles fly by " << (*match)[1] << ", which is not there";
      }
    }
  }
}

// Checks the syntax and nothing about the content. One broken file does not keep the others from
// being read.
TEST(Resources, DataCanBeRead) {
  for (const fs::path& folder : resources) {
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
      if (entry.path().extension() != ".json") continue;
      EXPECT_NO_THROW(const auto data = nlohmann::json::parse(read(entry.path()))) << entry.path();
    }
  }
}

// WhatIsNamedIsBuilt is content when a single name has the right beginning, so a gap in a numbered
// row would slip past it. Here each number is asked for, the first and the last included.
TEST(Resources, NumberedFamiliesAreComplete) {
  struct Family {
    std::string before;
    int first, last;
    std::string after;
  };
  const Family families[] = {{"images/weapons", 1, 7, ".png"},
                             {"images/weaponselect/weapon", 5, 7, "_img.png"},
                             {"images/levelinfoimages/img_level_", 1, 9, ".png"},
                             {"images/enemysheets/enemies_G1_S1_W", 2, 10, "_level1.png"},
                             {"images/enemysheets/enemies_G1_S2_W", 1, 3, "_level1.png"},
                             {"rocketsmoke", 1, 8, ".json"},
                             {"boss", 17, 25, ".json"}};
  const Names built = builtNames();
  for (const Family& family : families) {
    for (int number = family.first; number <= family.last; ++number) {
      const std::string name = family.before + std::to_string(number) + family.after;
      EXPECT_TRUE(built.count(name)) << name << " is missing";
    }
  }
}

TEST(Resources, NothingIsBuiltThatNothingNames) {
  for (const std::string& name : builtNames()) {
    EXPECT_TRUE(isNamed(name)) << name << " is made, and no source names it: stop making it or use it";
  }
}

TEST(Resources, PicturesComeInTwoSizes) {
  for (const std::string& name : builtNames()) {
    if (!endsWith(name, ".png")) continue;
    const auto [width, height] = pictureSize(find(name));
    const auto [fineWidth, fineHeight] = pictureSize(fine(name));
    // Also catches a missing picture. Without it, 0 by 0 would pass both checks below, since twice
    // 0 is 0.
    EXPECT_GT(width * height, 0) << name << " is no picture";
    EXPECT_EQ(fineWidth, 2 * width) << name << ": the fine picture must be twice as wide";
    EXPECT_EQ(fineHeight, 2 * height) << name << ": the fine picture must be twice as high";
  }
}

// A number, or a constant of the same file; 0 when it is neither.
double value(const std::string& word, const Source& source) {
  if (std::isdigit(static_cast<unsigned char>(word[0]))) return std::stod(word);
  std::smatch match;
  const std::regex constant("\\b" + word + R"( = ([0-9.]+)f?[,;])");
  return std::regex_search(source.code, match, constant) ? std::stod(match[1]) : 0;
}

TEST(Resources, SheetsHoldTheFramesThatTheGameCutsFromThem) {
  // sprite({"sheet.png", width, height}, {{"walk", frameRange(first, count)}, {"rest", {5, 6}}})
  const std::regex sheet(R"re(sprite\(\s*\{[^{}]*?"([^"]+\.png)"[^{},]*,\s*([\w.]+),\s*([\w.]+)\}([^;]*))re");
  const std::regex range(R"(frameRange\((\d+), (\d+)\))"), list(R"(\{([\d, ]+)\})"), number(R"(\d+)");
  int checked = 0;
  for (const Source& source : allSources()) {
    for (std::sregex_iterator match(source.code.begin(), source.code.end(), sheet), end; match != end;
         ++match) {
      // The groups are the picture, the width and height of a frame, and the rest of the statement
      // up to its semicolon, where the sequences stand.
      const std::string name = (*match)[1], sequences = (*match)[4];
      const double frameWidth = value((*match)[2], source), frameHeight = value((*match)[3], source);
      const auto [width, height] = pictureSize(find(name));
      if (!width || !frameWidth || !frameHeight) continue;
      const std::string where = source.name + " cuts " + name + " into frames of " + (*match)[2].str() +
                                " x " + (*match)[3].str() + ", but it measures " + std::to_string(width) +
                                " x " + std::to_string(height);
      EXPECT_EQ(std::fmod(width, frameWidth), 0) << where;
      EXPECT_EQ(std::fmod(height, frameHeight), 0) << where;
      // Columns times rows: a sheet of 320 x 128 cut into 64 x 64 has 5 * 2 = 10 frames.
      const int frames = int(width / frameWidth) * int(height / frameHeight);
      int last = 0;
      for (std::sregex_iterator found(sequences.begin(), sequences.end(), range); found != end; ++found) {
        // Frames count from 1, so the last may equal their number. frameRange(3, 4) shows 3, 4, 5
        // and 6, and 3 + 4 - 1 = 6.
        last = std::max(last, std::stoi((*found)[1]) + std::stoi((*found)[2]) - 1);
      }
      for (std::sregex_iterator found(sequences.begin(), sequences.end(), list); found != end; ++found) {
        const std::string numbers = (*found)[1];
        for (std::sregex_iterator one(numbers.begin(), numbers.end(), number); one != end; ++one) {
          last = std::max(last, std::stoi(one->str()));
        }
      }
      EXPECT_LE(last, frames) << source.name << " shows frame " << last << " of " << name << ", which has "
                              << frames;
      ++checked;
    }
  }
  // If the pattern stopped fitting the way sprites are written, the loop would check nothing and
  // pass. This makes that a failure.
  EXPECT_GE(checked, 10) << "The sprites in the sources are no longer recognised";
}

}  // namespace
