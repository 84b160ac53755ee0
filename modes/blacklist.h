// Addresses of levels that the game refuses to download. The list is fetched anew for each showing of a
// screen; until it has arrived, and when it cannot be read, every address is refused.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "shell/game.h"

namespace modes {

class Blacklist {
 public:
  explicit Blacklist(shell::Game& game) : game_(game) {}
  void downloadBlacklist();
  bool isUrlBlacklisted(const std::string& address) const;

 private:
  using List = std::optional<std::vector<std::string>>;  // none: not there yet, or unreadable
  shell::Game& game_;
  // A late answer finds its own list, not that of the next showing.
  std::shared_ptr<List> refused_ = std::make_shared<List>();
};

}  // namespace modes
