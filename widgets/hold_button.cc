/*
 * Repeats an action while a control is held down. makeHoldable() gives the control one Holding; a
 * press starts it, and each repetition sets the timer for the next until the action returns false
 * or the finger lifts.
 */
#include "widgets/hold_button.h"

#include <algorithm>
#include <memory>

namespace widgets {
namespace {

class Holding : public std::enable_shared_from_this<Holding> {
 public:
  Holding(engine::Ref<engine::Timeline> time, HoldSchedule schedule, HoldAction act)
      : time_(std::move(time)), schedule_(std::move(schedule)), act_(std::move(act)) {}

  void begin() {
    held_ = 1;
    if (act_(1, false)) repeatAfter(schedule_.firstMs);
  }

  void end() {
    // There is no timer when the action refused the press itself.
    if (timer_) timer_->cancel();
    timer_ = nullptr;
  }

 private:
  void repeatAfter(double ms) {
    timer_ = time_->after(ms, [self = shared_from_this()] { self->repeat(); });
  }

  void repeat() {
    const auto isCurrent = [this](const HoldBand& band) { return held_ <= band.upTo; };
    // The search stops before the last band, which serves for whatever is larger; its upTo is not
    // read, and bands must not be empty. With {10, 1, 200} and {50, 5, 100}, held_ goes from 1 to
    // 11 by ones, then on by fives, past 50 too.
    const HoldBand& band = *std::find_if(schedule_.bands.begin(), schedule_.bands.end() - 1, isCurrent);
    if (!act_(band.step, true)) return end();
    held_ += band.step;
    repeatAfter(band.ms);
  }

  engine::Ref<engine::Timeline> time_;
  HoldSchedule schedule_;
  HoldAction act_;
  engine::Ref<engine::Timer> timer_;
  int held_ = 1;
};

}  // namespace

void makeHoldable(shell::Game& game, const engine::Ref<engine::Timeline>& time,
                  const engine::Ref<engine::Node>& control, HoldSchedule schedule, HoldAction act) {
  using shell::PressOptions;
  auto holding = std::make_shared<Holding>(time, std::move(schedule), std::move(act));
  PressOptions options{.closeLock = PressOptions::CloseLock::whilePressed,
                       .click = PressOptions::Click::onPress};
  options.pressed = [holding] { holding->begin(); };
  options.lifted = [holding] { holding->end(); };
  shell::makePressable(
      game, control, [] {}, options);
}

}  // namespace widgets
