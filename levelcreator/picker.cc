/*
 * Turns touches on an invisible field into a choice among things numbered from 1, line by line,
 * with 0 for none. `Picking` calls `show` when the finger reaches another thing and `lifted` when
 * the touch ends. The touch handler of the field shares ownership of the `Picking`, which keeps it
 * alive as long as the handler.
 */
#include "levelcreator/picker.h"

#include <cmath>
#include <memory>

#include "shell/sound.h"

namespace levelcreator {

using engine::TouchEvent;
using engine::TouchPhase;

namespace {

class Picking {
 public:
  Picking(shell::Game& game, PickerGrid grid, PickerEvents events)
      : game_(game), grid_(grid), events_(std::move(events)) {}

  // What no thing lies under goes to the window behind.
  bool touch(const TouchEvent& touch) {
    const int under = grid_.thingAt(touch.target->fromStage({touch.x, touch.y}));
    if (touch.phase == TouchPhase::began) {
      if (!game_.lock.isOpen() || under == 0) return false;
      game_.engine.stage->setFocus(touch.target, touch.id);
      lock_ = game_.lock.hold();
      game_.sounds->effect("click");
      choose(under);
    } else if (lock_) {
      // `lock_` is held from the first touch to the release, so moves count only if they belong to
      // a picking that began on a thing.
      if (!touch.isRelease()) return choose(under);
      // A cancelled touch takes the choice back before `lifted` is called; after a normal release
      // the last thing shown stands.
      if (touch.phase == TouchPhase::cancelled) choose(0);
      game_.engine.stage->setFocus({}, touch.id);
      lock_ = nullptr;
      // Otherwise the next touch on the same thing would not be shown.
      chosen_ = 0;
      events_.lifted();
    }
    return true;
  }

 private:
  bool choose(int thing) {
    if (thing != chosen_) events_.show(chosen_ = thing);
    return true;
  }

  shell::Game& game_;
  PickerGrid grid_;
  PickerEvents events_;
  shell::ButtonLock::Hold lock_;
  int chosen_ = 0;
};

}  // namespace

// With five columns 40 wide, thing 1 lies at x -80, thing 5 at 80, and thing 6 begins the next
// line at -80.
engine::Point PickerGrid::placeOf(int thing) const {
  const int column = (thing - 1) % columns, line = (thing - 1) / columns;
  return {width * (column - (columns - 1) / 2.f), height * (line - (lines() - 1) / 2.f)};
}

int PickerGrid::thingAt(engine::Point place) const {
  // Reverses `placeOf`: x 80 gives 80 / 40 + 2.5 = 4.5, hence column 4. A bare cast would turn
  // -0.3 into 0 and accept places just left of the field.
  const int column = static_cast<int>(std::floor(place.x / width + columns / 2.f));
  const int line = static_cast<int>(std::floor(place.y / height + lines() / 2.f));
  if (column < 0 || column >= columns || line < 0 || line >= lines()) return 0;
  const int thing = line * columns + column + 1;
  // The last line may be partly empty: seven things in five columns leave 8 to 10 without a thing.
  return thing <= count ? thing : 0;
}

engine::Ref<engine::Node> addPicker(shell::Game& game, const engine::Ref<engine::Group>& parent, float x,
                                    float y, PickerGrid grid, PickerEvents events) {
  auto field = parent->rectangle(grid.columns * grid.width, grid.lines() * grid.height, {0, 0, 0, 0});
  field->moveTo(x, y);
  auto picking = std::make_shared<Picking>(game, grid, std::move(events));
  field->onTouch = [picking](const TouchEvent& touch) { return picking->touch(touch); };
  return field;
}

}  // namespace levelcreator
