/*
 * Keeps three wins for each level in one flat array and converts it to and from the nested lists
 * of the save file. indexOf and placeOf undo each other and have to keep the same order of galaxy,
 * system, world and level, or saved wins would land on other levels. A colony that does not exist
 * reads as not won, and marking it does nothing.
 */
#include "progress/won.h"

#include <nlohmann/json.hpp>

namespace progress {
namespace {

using Json = nlohmann::json;

WonTable::Wins winsOf(const Json& entry) {
  WonTable::Wins wins{};
  if (!entry.is_array() || entry.size() != wins.size()) return {};
  for (size_t i = 0; i < wins.size(); ++i) {
    wins[i] = entry[i] == difficultyWords[i];
    // One wrong entry discards the whole level, also the wins already found in it.
    if (!wins[i] && entry[i] != "empty") return {};
  }
  return wins;
}

Json toJson(const WonTable::Wins& wins) {
  Json entry = Json::array();
  for (size_t i = 0; i < wins.size(); ++i) entry.push_back(wins[i] ? difficultyWords[i] : "empty");
  return entry;
}

// Where the file keeps a level: a list of galaxies, in each one of its systems, and so on.
using Place = std::array<size_t, 4>;

Place placeOf(size_t index) {
  const size_t world = index / levelsInWorld, system = world / worlds;
  return {system / systems, system % systems, world % worlds, index % levelsInWorld};
}

// Nothing where a list is missing or too short.
const Json& find(const Json& json, const Place& place) {
  // This null is no array, so winsOf takes it for a level that has not been won.
  static const Json nothing;
  const Json* entry = &json;
  for (const size_t number : place) {
    if (!entry->is_array() || number >= entry->size()) return nothing;
    entry = &(*entry)[number];
  }
  return *entry;
}

}  // namespace

// Galaxy 2, system 1, world 12, level 2 gives system 5, then (5 * 20 + 11) * 9 + 1 = 1000;
// placeOf(1000) leads back to {1, 0, 11, 1}, counted from 0.
std::optional<size_t> WonTable::indexOf(const LevelIdentity& colony) {
  if (!hasRoomFor(colony) || colony.level < 1 || colony.level > levelsInWorld) return {};
  const int system = (colony.galaxy - 1) * systems + colony.system - 1;
  return (system * worlds + colony.world - 1) * levelsInWorld + colony.level - 1;
}

WonTable::Wins WonTable::at(const LevelIdentity& colony) const {
  const auto index = indexOf(colony);
  return index ? wins_[*index] : Wins{};
}

void WonTable::mark(const LevelIdentity& colony, int difficulty) {
  const auto index = indexOf(colony);
  if (index && difficulty >= 1 && difficulty <= 3) wins_[*index][difficulty - 1] = true;
}

WonTable WonTable::fromJson(const Json& json) {
  WonTable table;
  for (size_t i = 0; i < table.wins_.size(); ++i) table.wins_[i] = winsOf(find(json, placeOf(i)));
  return table;
}

Json WonTable::toJson() const {
  Json table;
  for (size_t i = 0; i < wins_.size(); ++i) {
    const auto [galaxy, system, world, level] = placeOf(i);
    table[galaxy][system][world][level] = progress::toJson(wins_[i]);  // lists grow by themselves
  }
  return table;
}

}  // namespace progress
