// The first sketch of the window that offers bonus weapons: a veil, the panel and six controls. Only "cancel"
// answers, and to the caller, who also removes the window.
#pragma once

#include "shell/game.h"

namespace dormant {

class SelectorFrame {
 public:
  using Touch = std::function<bool(const engine::TouchEvent&)>;
  explicit SelectorFrame(shell::Game& game) : game_(game) {}

  // The veil darkens first, then the panel stands. A second call while it darkens leaves that veil on the
  // screen without a panel.
  void showBWwindow(const engine::Ref<engine::Group>& parent, Touch onVeil, Touch onCancel);

  // Of the latest call.
  engine::Ref<engine::Shape> overlayscreen;
  engine::Ref<engine::Group> BWpopup;

 private:
  void createpopup(const engine::Ref<engine::Group>& parent, Touch onCancel);
  shell::Game& game_;
};

}  // namespace dormant
