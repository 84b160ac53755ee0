#pragma once

#include "levelcreator/slot_popup.h"

namespace levelcreator {

// Where a level is begun, taken up again, or fetched from somebody else.
class HomeScreen : public Page {
 public:
  explicit HomeScreen(shell::Game& game) : Page(game, scenes::home) {}

 protected:
  void addContent() override;
  void addWindows() override;
  void opened() override;
  void closed() override { slots_.reset(); }

 private:
  void askForNewLevel();

  std::unique_ptr<SlotPopup> slots_;
};

}  // namespace levelcreator
