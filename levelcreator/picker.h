// Small things in lines, one of which is chosen. A finger need not hit it at once: it slides until the right
// one shows as chosen, and is lifted there.
#pragma once

#include <functional>

#include "engine/display.h"
#include "shell/game.h"

namespace levelcreator {

struct PickerGrid {
  int columns, count;
  float width, height;  // of a cell

  int lines() const { return (count + columns - 1) / columns; }
  engine::Point placeOf(int thing) const;  // from 1; round the middle of all
  int thingAt(engine::Point place) const;  // 0: none
};

struct PickerEvents {
  // With the number, from 1, of the thing under the finger; 0 while the finger is beside them.
  std::function<void(int)> show;
  engine::Callback lifted;  // what is shown holds
};

// Covers the things with an invisible field round x, y.
engine::Ref<engine::Node> addPicker(shell::Game& game, const engine::Ref<engine::Group>& parent, float x,
                                    float y, PickerGrid grid, PickerEvents events);

}  // namespace levelcreator
