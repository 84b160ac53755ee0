/*
 * Shows a horizontal band over a dimmed backdrop and takes it away again. The constructor leaves
 * the band transparent and squeezed, open() fades and stretches it, and close() reverses that and
 * then removes the group holding both.
 */
#include "widgets/band_window.h"

#include "shell/pieces.h"

namespace widgets {

using engine::Easing;
using engine::Property;

BandWindow::BandWindow(shell::Game& game, const Ref<Group>& parent, const Ref<Timeline>& time, float height)
    : all(parent->group()), time_(time) {
  backdrop = shell::addBackdrop(game, all, 0.06f, game.theme.GC_levelBG);
  band = all->rectangle(1024, height, {0, 0, 0});
  band->moveTo(160, 240);
  band->strokeWidth = 2;
  band->stroke = game.theme.GC_innerPath;
  band->alpha = 0;
  // A band of height 200 starts as a strip of 10, the scale close() squeezes it back to.
  band->yScale = 0.05f;
}

void BandWindow::open(engine::Callback whenOpen, double delay) {
  if (delay > 0) {  // until then what lies below takes the touches
    all->visible = false;
    time_->after(delay, [all = all] {
      if (all) all->visible = true;
    });
  }
  time_->to(backdrop, {{Property::alpha, 0.8f}}, {.ms = 100, .delay = delay});
  time_->to(band, {{Property::alpha, 1}}, {.ms = 100, .delay = delay + 99});
  // The steps follow one another: without delay the stretch runs from 198 to 548 ms, and only then
  // comes whenOpen.
  time_->to(band, {{Property::yScale, 1}},
            {.ms = 350, .delay = delay + 198, .easing = Easing::outQuad, .done = std::move(whenOpen)});
}

void BandWindow::close(const BandClosing& times, engine::Callback whenGone) {
  // A second call is ignored, and its whenGone is never called.
  if (closing_) return;
  closing_ = true;
  time_->cancel(backdrop);
  time_->cancel(band);
  time_->to(band, {{Property::yScale, 0.05f}},
            {.ms = times.squeezeMs, .delay = times.squeezeAfter, .easing = Easing::inQuad});
  time_->to(band, {{Property::alpha, 0}},
            {.ms = times.fadeMs, .delay = times.fadeAfter, .easing = Easing::inQuad});
  if (times.darkens) {
    time_->to(backdrop, {{Property::alpha, 1}}, {.ms = times.goneAfter});
  } else {
    // With goneAfter at 500 the fade runs from 400 to 500 ms, ending as the group is removed.
    time_->to(backdrop, {{Property::alpha, 0}}, {.ms = 100, .delay = times.goneAfter - 100});
  }
  // The caller may end this window in its own callback.
  time_->after(times.goneAfter, [all = all, whenGone = std::move(whenGone)] {
    all->remove();
    if (whenGone) whenGone();
  });
}

void BandWindow::remove() {
  if (all) all->remove();
}

}  // namespace widgets
