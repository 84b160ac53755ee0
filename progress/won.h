// At which difficulties each level has been won.
#pragma once

#include <array>
#include <nlohmann/json_fwd.hpp>

namespace progress {

class WonTable {
 public:
  using Wins = std::array<bool, 3>;  // easy, normal, hard

  Wins at(int galaxy, int system, int world, int level) const;
  void mark(int galaxy, int system, int world, int level, int difficulty);  // 1 easy, 2 normal, 3 hard

  // In the file a level has three words: "EASY", "NORMAL" and "HARD", or "empty" in their places. One with
  // any other content has not been won.
  static WonTable fromJson(const nlohmann::json& json);
  nlohmann::json toJson() const;

 private:
  static constexpr int galaxies = 3, systems = 5, worlds = 20, levels = 9;
  Wins* entry(int galaxy, int system, int world, int level);
  std::array<Wins, galaxies * systems * worlds * levels> wins_{};
};

}  // namespace progress
