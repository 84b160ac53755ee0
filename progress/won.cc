#include "progress/won.h"

#include <nlohmann/json.hpp>

namespace progress {
namespace {

constexpr const char* words[] = {"EASY", "NORMAL", "HARD"};

WonTable::Wins winsOf(const nlohmann::json& entry) {
  WonTable::Wins wins{};
  if (!entry.is_array() || entry.size() != wins.size()) return {};
  for (size_t i = 0; i < wins.size(); ++i) {
    wins[i] = entry[i] == words[i];
    if (!wins[i] && entry[i] != "empty") return {};
  }
  return wins;
}

}  // namespace

WonTable::Wins* WonTable::entry(int galaxy, int system, int world, int level) {
  if (galaxy < 1 || galaxy > galaxies || system < 1 || system > systems || world < 1 || world > worlds ||
      level < 1 || level > levels) {
    return nullptr;
  }
  return &wins_[(((galaxy - 1) * systems + system - 1) * worlds + world - 1) * levels + level - 1];
}

WonTable::Wins WonTable::at(int galaxy, int system, int world, int level) const {
  const Wins* wins = const_cast<WonTable*>(this)->entry(galaxy, system, world, level);
  return wins ? *wins : Wins{};
}

void WonTable::mark(int galaxy, int system, int world, int level, int difficulty) {
  Wins* wins = entry(galaxy, system, world, level);
  if (wins && difficulty >= 1 && difficulty <= 3) (*wins)[difficulty - 1] = true;
}

WonTable WonTable::fromJson(const nlohmann::json& json) {
  WonTable table;
  size_t place = 0;
  for (int g = 0; g < galaxies; ++g)
    for (int s = 0; s < systems; ++s)
      for (int w = 0; w < worlds; ++w)
        for (int l = 0; l < levels; ++l, ++place) {
          const nlohmann::json* entry = &json;
          for (int index : {g, s, w, l}) {
            entry = entry && entry->is_array() && static_cast<size_t>(index) < entry->size()
                        ? &(*entry)[index]
                        : nullptr;
          }
          if (entry) table.wins_[place] = winsOf(*entry);
        }
  return table;
}

nlohmann::json WonTable::toJson() const {
  using Json = nlohmann::json;
  Json table = Json::array();
  size_t place = 0;
  for (int g = 0; g < galaxies; ++g) {
    table.push_back(Json::array());
    for (int s = 0; s < systems; ++s) {
      table[g].push_back(Json::array());
      for (int w = 0; w < worlds; ++w) {
        table[g][s].push_back(Json::array());
        for (int l = 0; l < levels; ++l, ++place) {
          Json entry = Json::array();
          for (int d = 0; d < 3; ++d) entry.push_back(wins_[place][d] ? words[d] : "empty");
          table[g][s][w].push_back(entry);
        }
      }
    }
  }
  return table;
}

}  // namespace progress
