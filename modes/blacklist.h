// Addresses of levels that the game refuses to download. The list is fetched anew for each showing of a
// screen; until it has arrived, and when it cannot be read, every address is refused.
#pragma once

#include <memory>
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
  struct List {
    bool isHeld = false;
    std::vector<std::string> addresses;
  };
  shell::Game& game_;
  // A late answer finds its own list, not that of the next showing.
  std::shared_ptr<List> list_ = std::make_shared<List>();
};

}  // namespace modes
