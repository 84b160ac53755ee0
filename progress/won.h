// At which difficulties each level has been won.
#pragma once

#include <array>
#include <nlohmann/json_fwd.hpp>
#include <optional>

#include "progress/universe.h"

namespace progress {

// Easy, normal and hard, as in the file and in mails.
inline constexpr const char* difficultyWords[] = {"EASY", "NORMAL", "HARD"};

class WonTable {
 public:
  using Wins = std::array<bool, 3>;  // easy, normal, hard

  Wins at(const LevelIdentity& colony) const;
  void mark(const LevelIdentity& colony, int difficulty);  // 1 easy, 2 normal, 3 hard

  // In the file a level has the three words, or "empty" in their places. One with any other content has not
  // been won.
  static WonTable fromJson(const nlohmann::json& json);
  nlohmann::json toJson() const;

 private:
  static std::optional<size_t> indexOf(const LevelIdentity& colony);  // none: no such level
  std::array<Wins, galaxies * systems * worlds * levelsInWorld> wins_{};
};

}  // namespace progress
