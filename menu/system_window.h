// The choice between the star systems Sol and Kepler.
#pragma once

#include <functional>

#include "widgets/band_window.h"

namespace menu {

using namespace widgets;

class SystemWindow {
 public:
  // `choose` is called with the other star system, 1 or 2; `closed` when the window has gone otherwise.
  SystemWindow(shell::Game& game, const Ref<Group>& view, const Ref<Timeline>& time, bool keplerIsOpen,
               const std::string& info, std::function<void(int)> choose, engine::Callback closed);

 private:
  Ref<Group> addChoice(int system, const char* name, bool locked);
  void showContent();
  void chosen(int system, bool locked);
  void close();

  shell::Game& game_;
  Ref<Timeline> time_;
  BandWindow window_;
  std::function<void(int)> choose_;
  engine::Callback closed_;
  Ref<Group> choices_[2];
  Ref<engine::Text> title_, info_, flash_;
};

}  // namespace menu
