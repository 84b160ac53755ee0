/*
 * Builds a number field between a minus and a plus key. A press reaches the caller's `change` as a
 * signed step, and `show` runs only if that reports a move. Keys with a schedule are made
 * holdable, the others take single steps. `stepTowards` answers in the way `change` must.
 */
#include "levelcreator/counter.h"

#include <algorithm>

#include "levelcreator/page.h"

namespace levelcreator {

const widgets::HoldSchedule oneByOne = {1000, {{49, 1, 40}, {99, 1, 10}, {0, 1, 1}}};
const widgets::HoldSchedule oneByOneSooner = {1000, {{29, 1, 40}, {79, 1, 10}, {0, 1, 1}}};
const widgets::HoldSchedule hitPointSteps = {
    1000,
    {{50, 1, 40}, {100, 1, 10}, {300, 1, 1}, {1000, 10, 1}, {5000, 100, 1}, {15000, 500, 1}, {0, 1500, 1}}};
const widgets::HoldSchedule spawnTimeSteps = {
    1000, {{50, 1, 40}, {100, 1, 10}, {300, 2, 1}, {1000, 10, 1}, {15000, 100, 1}, {0, 500, 1}}};
const widgets::HoldSchedule waveTimeSteps = {
    1000, {{80, 1, 10}, {300, 1, 1}, {1000, 10, 1}, {5000, 100, 1}, {15000, 500, 1}, {0, 1500, 1}}};

// With a range of 10 to 20, a step of 5 takes 18 to 20 and a step of 1 takes 7 to 10. From 25 a
// step up is refused and changes nothing, while a step down lands on 20.
bool stepTowards(int& value, int by, Range range) {
  if (by > 0 ? value >= range.most : value <= range.least) return false;
  value = std::clamp(value + by, range.least, range.most);
  return true;
}

Ref<engine::Text> addCounter(shell::Game& game, const Ref<engine::Timeline>& time, const Ref<Group>& parent,
                             float x, float y, const CounterLook& look, size_t order, CounterKeys keys) {
  // Orders 0 and 1 both keep the plain names.
  if (order > 1) {
    for (std::string* name : {&keys.minus, &keys.plus}) *name += std::to_string(order);
  }
  parent->image("images/ordvane/ringfield.png", look.fieldWidth, look.fieldHeight)->moveTo(x, y);
  // Empty until the caller or `show` fills it.
  auto value = parent->text("", {.size = look.fontSize});
  value->moveTo(x, y);
  addKey(game, time, parent, false, look, keys)->moveTo(x - look.keyDistance, y);
  addKey(game, time, parent, true, look, keys)->moveTo(x + look.keyDistance, y);
  return value;
}

Ref<Group> addKey(shell::Game& game, const Ref<engine::Timeline>& time, const Ref<Group>& parent, bool isPlus,
                  const CounterLook& look, const CounterKeys& keys) {
  const widgets::HoldSchedule* schedule = isPlus ? keys.up : keys.down;
  const std::string picture = std::string(isPlus ? "plus" : "minus") + (schedule ? "_2" : "_3");
  auto key = parent->group();
  key->name = isPlus ? keys.plus : keys.minus;
  // Clear, yet it takes touches: the search looks at an object's alpha, not at its colour.
  key->rectangle(look.touchWidth, look.touchHeight, {0, 0, 0, 0});
  key->image("images/ordvane/" + picture + ".png", look.keySize, look.keySize);
  // Holds a copy of the keys, since it outlives this call.
  const auto step = [keys, sign = isPlus ? 1 : -1](int size) {
    const bool goesOn = keys.change(sign * size);
    if (goesOn) keys.show();
    return goesOn;
  };
  if (schedule) {
    widgets::makeHoldable(game, time, key, *schedule, [step](int size, bool) { return step(size); });
  } else {
    shell::makePressable(
        game, key, [step] { step(1); }, pagePress);
  }
  return key;
}

}  // namespace levelcreator
