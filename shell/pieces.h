// Pieces that several screens show.
#pragma once

#include "shell/game.h"

namespace shell {

// A rectangle larger than the screen, which lets no touch through. Fully transparent it would.
engine::Ref<engine::Shape> addBackdrop(Game& game, const engine::Ref<engine::Group>& parent, float alpha,
                                       Color color);

// The arrow at the top left, named "back"; the caller makes it a button.
engine::Ref<engine::Image> addBackArrow(Game& game, const engine::Ref<engine::Group>& parent);

}  // namespace shell
