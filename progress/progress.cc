/*
 * Turns the player's record into JSON and back, and looks up single worlds in it. Loading goes
 * through fromJson, which reads the known members with a default for each and keeps the whole
 * source as text in others_. toJson starts from that text and writes the present values over it,
 * so members unknown here survive a load and a save. The lookups by LevelIdentity need universe_
 * at its full size, so a record has to come from fromJson or firstStart before they are used.
 */
#include "progress/progress.h"

#include <algorithm>
#include <charconv>

#include "progress/stored.h"

namespace progress {
namespace {

constexpr int levelsAndNext = levelsInWorld + 1;  // a world's list of open levels can hold one more

using Json = nlohmann::json;

// Lays a JSON array over the defaults in `list`. A shorter array leaves the remaining defaults in
// place; one of 12 entries lets a list of 9 grow to 10, and the last two are dropped.
template <class T>
void takeList(const Json& json, const char* name, std::vector<T>& list) {
  auto member = json.find(name);
  if (member == json.end() || !member->is_array()) return;
  if (member->size() > list.size()) list.resize(std::min<size_t>(member->size(), levelsAndNext));
  // The cast turns the proxy that vector<bool> hands out into a plain bool; without it `stored`
  // would take its branch for numbers.
  for (size_t i = 0; i < list.size() && i < member->size(); ++i) list[i] = stored((*member)[i], T(list[i]));
}

World worldFromJson(const Json& json) {
  World world;
  world.unlocked = stored(json, "unlocked", world.unlocked);
  takeList(json, "Levels", world.levels);
  takeList(json, "mastered", world.mastered);
  world.currentSelectedLevel = stored(json, "currentSelectedLevel", world.currentSelectedLevel);
  takeList(json, "levelhighscore", world.levelhighscore);
  return world;
}

Json toJson(const World& world) {
  return {{"unlocked", world.unlocked},
          {"Levels", world.levels},
          {"mastered", world.mastered},
          {"currentSelectedLevel", world.currentSelectedLevel},
          {"levelhighscore", world.levelhighscore}};
}

// to_chars writes no closing zero, so the string is made from the buffer and the returned end. 100
// becomes "64".
std::string hexadecimal(int number) {
  char text[16];
  return {text, std::to_chars(text, text + sizeof text, number, 16).ptr};
}

// 0 for a text that is no hexadecimal number.
int fromHexadecimal(const std::string& text) {
  int number = 0;
  auto result = std::from_chars(text.data(), text.data() + text.size(), number, 16);
  // Reading stops at the first character that is no digit, so "64 x" still gives 100. Negative and
  // overflowing numbers give 0.
  return result.ec == std::errc() && number > 0 ? number : 0;
}

std::string key(const char* word, int number) { return word + std::to_string(number); }

// For reading. A missing galaxy, system or world is read as an empty object, so the defaults apply
// all the way down. The result may point into `json`, which has to outlive it.
const Json& child(const Json& json, const std::string& name) {
  static const Json nothing = Json::object();
  auto member = json.find(name);
  return member != json.end() && member->is_object() ? *member : nothing;
}

// For writing.
Json& openChild(Json& json, const std::string& name) {
  // A missing name is inserted as null here, and the next line turns that, or a value of another
  // type, into an object.
  Json& member = json[name];
  if (!member.is_object()) member = Json::object();
  return member;
}

// Counters that older versions of the game wrote; nothing reads them, the file keeps them.
Json firstCounters() {
  return {{"watchedNanitesVideos", 0}, {"ratedGame", false},       {"toldFriend", false},
          {"usedFacebook", false},     {"usedTwitter", false},     {"sentFeedback", false},
          {"boughtCoffee", 0},         {"startedGame", 1},         {"startedPlaying_year", 0},
          {"startedPlaying_month", 0}, {"startedPlaying_day", 0},  {"visitedTheVekterragamesBannerLink", 0},
          {"starDrivePoints", 0},      {"weaponResearchPoints", 0}};
}

// Which worlds of a system can be unlocked, and which the other writes and reads serve.
constexpr int usualWorlds = 12;
// 20 worlds for Sol and Kepler, 12 for the other systems.
int worldsToUnlock(const LevelIdentity& place) {
  return place.isIn(sol) || place.isIn(kepler) ? worlds : usualWorlds;
}
// Unlike above, Sol has 12 here. The galaxy is not known at this point; servedWorld checks it.
int worldsServed(int system) { return system == kepler ? worlds : usualWorlds; }

}  // namespace

// With an empty object each read falls back to its default, so a new game takes the same path as a
// damaged file.
Record Record::firstStart() { return fromJson(Json::object()); }

Record Record::fromJson(const Json& json) {
  Record record;
  record.readValues(child(json, "values"));
  record.readUniverse(child(json, "theuniverse"));

  // Indexing a list or a number by name would throw, so what is no object is replaced by an empty
  // one.
  Json others = json.is_object() ? json : Json::object();
  // The counters go in first and the file's own values over them, so a counter that the file has
  // already keeps its value.
  others["values"] = firstCounters();
  others["values"].update(child(json, "values"));
  // Without `replace`, dump would throw on text that is not valid UTF-8.
  record.others_ = others.dump(-1, ' ', false, Json::error_handler_t::replace);
  return record;
}

void Record::readValues(const Json& values) {
  // The default takes the same way as a stored balance: 100 is written as "64" and read back as
  // 100.
  nanites_ = fromHexadecimal(stored<std::string>(values, "actualnanites", hexadecimal(nanites_)));
  if (auto credited = values.find("creditedPurchases"); credited != values.end() && credited->is_array()) {
    for (const Json& identifier : *credited) {
      if (identifier.is_string()) creditedPurchases_.push_back(identifier);
    }
  }
  // A missing number becomes 1 and one out of range the nearest valid one, 25 worlds for instance
  // 20. So a loaded position has an entry in universe_.
  auto number = [&](const char* name, int last) { return std::clamp(stored(values, name, 1), 1, last); };
  position = {number("actualGalaxy", galaxies), number("actualSystem", systems),
              number("actualWorld", worlds), number("actualLevel", levelsAndNext)};
  actualLevelScore = stored(values, "actualLevelScore", 0);
  tipsSeen = std::max(0, stored(values, "tipsSeen", 0));
  totalGameHighScore = stored(values, "totalGameHighScore", 0L);
}

// Appends the systems, so universe_ must be empty before. The file counts from 1 and the vectors
// from 0: "galaxy2" goes to universe_[1].
void Record::readUniverse(const Json& universe) {
  universe_.resize(galaxies);
  for (int g = 1; g <= galaxies; ++g) {
    const Json& galaxy = child(universe, key("galaxy", g));
    for (int s = 1; s <= systems; ++s) {
      const Json& system = child(galaxy, key("system", s));
      auto& list = universe_[g - 1].emplace_back();
      for (int w = 1; w <= worlds; ++w) list.push_back(worldFromJson(child(system, key("world", w))));
    }
  }
}

Json Record::toJson() const {
  Json json = Json::parse(others_);
  json["values"].update({{"actualnanites", hexadecimal(nanites_)},
                         {"creditedPurchases", creditedPurchases_},
                         {"actualGalaxy", position.galaxy},
                         {"actualSystem", position.system},
                         {"actualWorld", position.world},
                         {"actualLevel", position.level},
                         {"actualLevelScore", actualLevelScore},
                         {"tipsSeen", tipsSeen},
                         {"totalGameHighScore", totalGameHighScore}});
  Json& universe = openChild(json, "theuniverse");
  for (int g = 1; g <= galaxies; ++g) {
    Json& galaxy = openChild(universe, key("galaxy", g));
    // Written as true whatever the file held; readUniverse takes no notice of it.
    galaxy["unlocked"] = true;
    for (int s = 1; s <= systems; ++s) {
      Json& system = openChild(galaxy, key("system", s));
      system["unlocked"] = true;
      const std::vector<World>& list = universe_[g - 1][s - 1];
      // The qualified name reaches the function for a World; a plain toJson would find the member
      // function.
      for (int w = 1; w <= worlds; ++w) system[key("world", w)] = progress::toJson(list[w - 1]);
    }
  }
  return json;
}

bool Record::creditPurchase(const std::string& identifier, int nanites) {
  constexpr size_t remembered = 50;
  if (std::find(creditedPurchases_.begin(), creditedPurchases_.end(), identifier) !=
      creditedPurchases_.end()) {
    return false;
  }
  setNanites(balanceAfter(nanites_, nanites));
  creditedPurchases_.push_back(identifier);
  // The 51st identifier pushes out the oldest one, which stands in front.
  if (creditedPurchases_.size() > remembered) creditedPurchases_.erase(creditedPurchases_.begin());
  return true;
}

// The level is not looked at. The pointer leads into universe_ and is void once the record is
// replaced.
World* Record::world(const LevelIdentity& world) {
  return hasRoomFor(world) ? &universe_[world.galaxy - 1][world.system - 1][world.world - 1] : nullptr;
}

bool Record::unlockLevel(const LevelIdentity& colony) {
  World* entry = world(colony);
  if (!entry || colony.world > worldsToUnlock(colony)) return false;
  if (colony.level < 1 || colony.level > levelsAndNext) return false;
  // Level 10 lets the usual nine entries grow to ten, and levels[9] is then set.
  if (static_cast<size_t>(colony.level) > entry->levels.size()) entry->levels.resize(colony.level);
  entry->levels[colony.level - 1] = true;
  entry->currentSelectedLevel = colony.level;
  return true;
}

World* Record::servedWorld(const LevelIdentity& place) {
  return place.galaxy == 1 && place.world <= worldsServed(place.system) ? world(place) : nullptr;
}

}  // namespace progress
