/*
 * Shows a band window in which the player picks a star system. All content is created invisible,
 * fades in when the band reports that it is open, and is hidden again before the band closes. A
 * press on a system ends in `chosen`, which closes the window, flashes the info text or hands the
 * choice to the caller.
 */
#include "menu/system_window.h"

#include <cmath>

#include "shell/fit.h"
#include "shell/press.h"

namespace menu {

using engine::Easing;
using engine::Property;
namespace palette = shell::palette;

constexpr float bandHeight = 196;

SystemWindow::SystemWindow(shell::Game& game, const Ref<Group>& view, const Ref<Timeline>& time,
                           bool keplerIsOpen, const std::string& info, std::function<void(int)> choose,
                           engine::Callback closed)
    : game_(game),
      time_(time),
      window_(game, view, time, bandHeight),
      choose_(std::move(choose)),
      closed_(std::move(closed)) {
  const float width = game.width();
  title_ = window_.all->text(game.text("system.title"), {.size = 19, .color = game.theme.GC_selmaintext});
  shell::fitLine(title_, width - 40);
  title_->moveTo(160, 240 - 75);
  choices_[0] = addChoice(progress::sol, "Sol", false);
  choices_[1] = addChoice(progress::kepler, "Kepler", !keplerIsOpen);

  auto addInfo = [&](engine::Color color) {
    auto text = window_.all->text(info, {.size = 12, .color = color, .width = width - 16});
    text->anchorY = 0;
    text->moveTo(160, std::round(480 * 0.565f));
    // The text may reach down to 6 above the band's lower edge: 240 + 98 - 6 - 271 leaves a height
    // of 61.
    shell::fitBox(text, 240 + bandHeight / 2 - 6 - text->y);
    text->alpha = 0;
    return text;
  };
  info_ = addInfo({});
  // A second copy of the info text in the accent colour, exactly over the first; it stays
  // invisible until a locked system is pressed.
  flash_ = addInfo(palette::accent[8]);
  title_->alpha = 0;
  window_.open([this] { showContent(); });
}

Ref<Group> SystemWindow::addChoice(int system, const char* name, bool locked) {
  const bool isSol = system == progress::sol;
  const engine::Color color = isSol ? palette::weapon[1] : palette::kepler;
  auto choice = window_.all->group();
  choice->name = isSol ? "sol" : "kepler";
  // Sol stands at x 96 and Kepler at 224, both 64 from the middle of the 320 wide layout.
  choice->moveTo(320 * (isSol ? 0.3f : 0.7f), std::round(480 * 0.48f));
  auto icon = choice->image("images/ordvane/system_icon.png", 128, 128);
  icon->y = -32;
  icon->fill = color;
  choice->text(std::to_string(system), {.size = 64, .color = game_.theme.GC_levelBG})->y = -32;
  auto label = choice->text(name, {.size = 32});
  label->anchorY = 0;
  label->y = 32;
  if (locked) {
    auto lock = choice->image("images/ordvane/lock.png", 128, 128);
    lock->setScale(0.6f);
    lock->y = -32;
  }
  choice->setScale(0.2f);
  choice->alpha = 0;
  using Options = shell::PressOptions;
  shell::makePressable(game_, choice, [this, system, locked] { chosen(system, locked); },
                       {.closeLock = Options::CloseLock::whilePressed, .click = Options::Click::never});
  return choice;
}

void SystemWindow::showContent() {
  time_->to(title_, {{Property::alpha, 1}}, {.ms = 100});
  time_->to(info_, {{Property::alpha, 1}}, {.ms = 100});
  for (const auto& choice : choices_) {
    time_->to(choice, {{Property::xScale, 0.5f}, {Property::yScale, 0.5f}, {Property::alpha, 1}},
              {.ms = 100, .delay = 1, .easing = Easing::outQuad});
  }
  window_.backdrop->onTouch = [this](const engine::TouchEvent& touch) {
    if (touch.phase == engine::TouchPhase::began) close();
    return true;
  };
}

// The system the player is already in just closes the window. A locked one leaves it open and
// points to the info text. Any other goes to `choose_`, and then `closed_` is not called from
// here.
void SystemWindow::chosen(int system, bool locked) {
  if (system == game_.record.position.system) {
    close();
  } else if (locked) {
    // A second press during the fade must start again from full brightness, so the running fade is
    // dropped first.
    time_->cancel(flash_);
    flash_->alpha = 1;
    time_->to(flash_, {{Property::alpha, 0}}, {.ms = 666, .delay = 40, .easing = Easing::inQuad});
  } else {
    choose_(system);
  }
}

void SystemWindow::close() {
  // Backdrop and choices can both lead here, so a further touch while the band is closing has no
  // effect.
  if (window_.isClosing()) return;
  for (const Ref<engine::Node>& node :
       {Ref<engine::Node>(title_), Ref<engine::Node>(info_), Ref<engine::Node>(flash_),
        Ref<engine::Node>(choices_[0]), Ref<engine::Node>(choices_[1])}) {
    // Without the cancel, a fade begun in `showContent` or `chosen` would go on changing the alpha
    // after it was set to 0.
    time_->cancel(node);
    node->alpha = 0;
  }
  window_.close({.squeezeAfter = 198, .squeezeMs = 350, .fadeAfter = 520, .fadeMs = 100, .goneAfter = 718},
                closed_);
}

}  // namespace menu
