/*
 * Covers a stopped battle with one picture and five captions, and gives the battle back after a
 * tap. Touches on the backdrop lead to close(), which remembers the id of the touch that began and
 * acts on the release of that same touch. The sheet then turns invisible, and resume_ runs a
 * moment later from the window's own timeline.
 */
#include "menu/mission_window.h"
#include "shell/fit.h"
#include "shell/pieces.h"
#include "shell/theme.h"

namespace menu {
namespace {

class HelpSheet : public MissionWindow {
 public:
  HelpSheet(battle::Battle& battle, engine::Callback resume)
      : MissionWindow(battle, 0), resume_(std::move(resume)) {
    // The sheet is white on dark, whatever the theme.
    const engine::Color dark = shell::isWhite(game_) ? engine::rgb(22, 22, 23) : game_.theme.GC_levelBG;
    auto backdrop = shell::addBackdrop(game_, all_, 0.93f, dark);
    backdrop->onTouch = [this](const engine::TouchEvent& touch) { return close(touch); };
    addSheet();
  }

 private:
  bool close(const engine::TouchEvent& touch) {
    game_.timewithoutpush = game_.engine.device->seconds();
    if (touch.phase == engine::TouchPhase::began) {
      touch_ = touch.id;
      game_.engine.stage->setFocus(touch.target, touch.id);
    } else if (touch.isRelease() && touch_ == touch.id) {
      touch_.reset();
      // A cancelled touch clears the id but leaves the sheet open.
      if (touch.phase == engine::TouchPhase::cancelled) return true;
      all_->visible = false;
      // Resuming destroys this window, so it waits until the touch handler has returned.
      time_->after(1, resume_);
    }
    return true;
  }

  void addSheet() {
    const float room = game_.height() - game_.bheight, down = game_.bheight / 2;
    auto sheet = all_->group();
    sheet->moveTo(160, 240 + down);
    // With a height of 480 and 50 of it taken at the top, the scale is 430 / 480 and the centre
    // lies at 265, so the picture spans 50 to 480.
    if (room < 480) sheet->setScale(room / 480);
    const auto& help = battle_.rules.older.help;
    sheet->image(help.picture, 270, 480);
    // Beside the five pictures, which thin lines keep apart.
    struct Box {
      float top, bottom;
    };
    constexpr Box boxes[] = {{-238, -140}, {-134, -51}, {-45, 58}, {64, 143}, {149, 238}};
    constexpr float left = -46, right = 130;
    // Keys and boxes pair by index: help.callsWaves goes with the box from 64 to 143, whose text
    // is centred at 103.5.
    const std::string keys[] = {"tutorial.1", "tutorial.2", "tutorial.3", help.callsWaves, "tutorial.5"};
    for (size_t i = 0; i < std::size(keys); ++i) {
      const Box& box = boxes[i];
      auto text =
          sheet->text(game_.text(keys[i]), {.size = 11, .align = engine::Align::left, .width = right - left});
      shell::fitBox(text, box.bottom - box.top);
      shell::balanceLines(text);
      text->anchorX = 0;
      text->moveTo(left, (box.top + box.bottom) / 2);
    }
  }

  engine::Callback resume_;
  std::optional<int> touch_;
};

}  // namespace

std::unique_ptr<MissionWindow> openHelpSheet(battle::Battle& battle, engine::Callback resume) {
  return std::make_unique<HelpSheet>(battle, std::move(resume));
}

}  // namespace menu
