#pragma once

#include "levelcreator/page.h"

namespace levelcreator {

// Before one wave is tested: at which upgrade level each type of weapon begins.
class StrengthScreen : public Page {
 public:
  explicit StrengthScreen(shell::Game& game) : Page(game, scenes::strength, scenes::waves) {}

 protected:
  void addContent() override;

 private:
  void addWeapon(int type, float y, float rowHeight);
};

}  // namespace levelcreator
