// Numbers that a player changes with a minus and a plus key.
#pragma once

#include <functional>
#include <string>

#include "engine/display.h"
#include "widgets/hold_button.h"

namespace levelcreator {

using engine::Group;
using engine::Ref;

struct Range {
  int least, most;
};
// Moves the value towards an end of its range, or into the range. False when it is at the end already.
bool stepTowards(int& value, int by, Range range);

// How numbers run while their key is held.
extern const widgets::HoldSchedule oneByOne, oneByOneSooner, hitPointSteps, spawnTimeSteps, waveTimeSteps;

struct CounterKeys {
  std::function<bool(int by)> change;                       // false: it goes no further
  engine::Callback show;                                    // what has changed
  const widgets::HoldSchedule *down = nullptr, *up = down;  // none: one step, when the finger is lifted
  std::string minus = "minus", plus = "plus";               // their names
};

// The keys take a finger far beyond their pictures.
struct CounterLook {
  float fieldWidth, fieldHeight, fontSize;
  float keyDistance;  // from the middle of the field
  float keySize, touchWidth, touchHeight;
};

// Returns the text of the number. `order` tells the keys of a screen's counters apart: plus, plus2, plus3.
Ref<engine::Text> addCounter(shell::Game& game, const Ref<engine::Timeline>& time, const Ref<Group>& parent,
                             float x, float y, const CounterLook& look, size_t order, CounterKeys keys);
Ref<Group> addKey(shell::Game& game, const Ref<engine::Timeline>& time, const Ref<Group>& parent, bool isPlus,
                  const CounterLook& look, const CounterKeys& keys);

}  // namespace levelcreator
