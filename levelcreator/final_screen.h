#pragma once

#include "levelcreator/page.h"

namespace levelcreator {

// What can be done with a level when its waves are ready.
class FinalScreen : public Page {
 public:
  explicit FinalScreen(shell::Game& game) : Page(game, scenes::last, scenes::waves) {}

 protected:
  void addContent() override;

 private:
  void send(bool (*mail)(shell::Game&));
};

}  // namespace levelcreator
