// Pages side by side, one of them in the centre; the others wait, invisible, beside it. Arrows and swipes
// bring the next one in.
#pragma once

#include <functional>
#include <vector>

#include "engine/display.h"
#include "shell/game.h"

namespace widgets {

using engine::Ref;

struct CarouselOptions {
  float waits = 128, leavesTo = 80;  // units beside the centre
  double outMs = 200, inMs = 205, centreMs = 130;
  float swipe = 14;                           // a finger must move further than this
  std::function<float(int)> alpha = {};       // of a page in the centre; 1 without
  std::function<void(int)> whenArrived = {};  // with the page's number
  std::function<void(int)> whenTapped = {};   // a touch that did not become a swipe
};

class Carousel {
 public:
  Carousel(shell::Game& game, const Ref<engine::Timeline>& time, CarouselOptions options)
      : game_(game), time_(time), options_(std::move(options)) {}

  // Pages are numbered from 1, in the order in which they are added; their place now is their centre.
  void add(const Ref<engine::Node>& page);
  void showFirst(int page);  // at once, the others aside
  int current() const { return current_; }
  int count() const { return static_cast<int>(pages_.size()); }

  // Both do nothing while a move runs. At the ends the page only slides back.
  void next();
  void previous();
  void centre();

  // A finger on a page; closes the button lock while a page moves and opens it afterwards.
  bool touch(const engine::TouchEvent& event);
  // Takes over a touch that began on a button of the page.
  void takeOver(const engine::TouchEvent& event);

 private:
  struct Page {
    Ref<engine::Node> node;
    float centreX;
  };
  void leave(int page, float side);
  void arrive(int page, double ms, double delay, engine::Easing easing);
  void swipeTo(bool next, int touchId);
  float alphaOf(int page) const { return options_.alpha ? options_.alpha(page) : 1; }

  shell::Game& game_;
  Ref<engine::Timeline> time_;
  CarouselOptions options_;
  std::vector<Page> pages_;
  int current_ = 1;
  bool moving_ = false, recentrePending_ = false, hasFocus_ = false;
  float startX_ = 0, previousX_ = 0;
};

}  // namespace widgets
