/*
 * Slides numbered pages in and out of the centre by arrow, swipe or release. next() and previous()
 * send the old page aside with leave() and bring the other in with arrive(), whose end clears
 * moving_, ends the action and reports the page. While moving_ is set, further moves are ignored.
 * touch() drags the current page until the drag becomes a swipe or the page slides back.
 */
#include "widgets/carousel.h"

#include "shell/sound.h"

namespace widgets {

using engine::Easing;
using engine::Property;
using engine::TouchPhase;

void Carousel::add(const Ref<engine::Node>& page) { pages_.push_back({page, page->x}); }

// With three pages centred at 160 and the default options, showFirst(2) puts page 1 at 32 and page
// 3 at 288.
void Carousel::showFirst(int page) {
  current_ = page;
  for (int i = 1; i <= count(); ++i) {
    Page& other = pages_[i - 1];
    other.node->x = other.centreX + (i < page ? -options_.waits : i > page ? options_.waits : 0);
    other.node->alpha = i == page ? alphaOf(i) : 0;
  }
}

void Carousel::next() {
  if (moving_) return;
  // Tested before moving_ is set, because centre() returns at once when it is true.
  if (current_ == count()) return centre();
  moving_ = true;
  leave(current_, -options_.leavesTo);
  // With the default times the old page is out after 200 ms and this one in after 2 + 205, so
  // moving_ covers both.
  arrive(++current_, options_.inMs, 2, Easing::inQuad);
}

void Carousel::previous() {
  if (moving_) return;
  if (current_ == 1) return centre();
  moving_ = true;
  leave(current_, options_.leavesTo);
  arrive(--current_, options_.inMs, 2, Easing::inQuad);
}

void Carousel::centre() {
  if (moving_) return;
  moving_ = true;
  arrive(current_, options_.centreMs, 1, Easing::inQuad);
}

void Carousel::leave(int page, float side) {
  const Page& old = pages_[page - 1];
  time_->cancel(old.node);
  time_->to(old.node, {{Property::alpha, 0}, {Property::x, old.centreX + side}},
            {.ms = options_.outMs, .easing = Easing::inQuad});
}

void Carousel::arrive(int page, double ms, double delay, Easing easing) {
  const Page& coming = pages_[page - 1];
  time_->cancel(coming.node);
  time_->to(coming.node, {{Property::alpha, alphaOf(page)}, {Property::x, coming.centreX}},
            {.ms = ms, .delay = delay, .easing = easing, .done = [this] {
               // Cleared before whenArrived, so that the callback can start the next move.
               moving_ = false;
               game_.endAction();
               if (options_.whenArrived) options_.whenArrived(current_);
             }});
}

void Carousel::takeOver(const engine::TouchEvent& event) {
  // Counted from xStart, so the way the finger went before a takeover moves the page too.
  startX_ = previousX_ = event.xStart;
  recentrePending_ = hasFocus_ = true;
  game_.engine.stage->setFocus(pages_[current_ - 1].node, event.id);
}

bool Carousel::touch(const engine::TouchEvent& event) {
  if (event.phase == TouchPhase::began) {
    if (game_.lock.isOpen() && !moving_) takeOver(event);
  } else if (!hasFocus_) {
    // After a swipe the rest of the same touch ends here, so one touch turns one page at most.
    return true;
  } else if (event.phase == TouchPhase::moved) {
    pages_[current_ - 1].node->x += event.x - previousX_;
    previousX_ = event.x;
    float distance = event.x - startX_;
    if (distance < -options_.swipe) swipeTo(true, event.id);
    if (distance > options_.swipe) swipeTo(false, event.id);
  } else {
    hasFocus_ = false;
    game_.engine.stage->setFocus({}, event.id);
    if (game_.lock.isOpen() && recentrePending_) {
      game_.beginAction();
      recentrePending_ = false;
      centre();
      if (event.phase == TouchPhase::ended && options_.whenTapped) options_.whenTapped(current_);
    }
  }
  return true;
}

void Carousel::swipeTo(bool toNext, int touchId) {
  hasFocus_ = recentrePending_ = false;
  game_.engine.stage->setFocus({}, touchId);
  game_.beginAction();
  toNext ? next() : previous();
  game_.sounds->effect("swipe");
}

}  // namespace widgets
