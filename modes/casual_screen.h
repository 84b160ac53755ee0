#pragma once

#include <memory>

#include "modes/path_preview.h"
#include "widgets/carousel.h"
#include "widgets/side_screen.h"

namespace modes {

using engine::Color;
using engine::Group;
using engine::Ref;

// Any campaign map, with a starting balance and normal or endless waves.
class CasualScreen : public widgets::SideScreen {
 public:
  CasualScreen(shell::Game& game, std::shared_ptr<MapPaths> maps)
      : SideScreen(game, "casualplayscreen", "specialmodesscreen"), maps_(std::move(maps)) {}

 protected:
  void addContent() override;
  void opened() override;
  void closing() override { stopRepeat(); }
  void closed() override { cards_.reset(); }

 private:
  void addTexts();
  void addCards();
  void addArrows();
  void addRings();
  void addWaveButtons();

  bool canBeSelected(int map) const;
  void showNumber();
  void whenArrived(int map);
  void startLevel(int map);

  // Acts on the press, and again and again while the finger stays.
  void makeRepeating(const Ref<engine::Node>& button, const std::string& name, engine::Callback press);
  void changeRings(int step);
  void repeatRings(int step, int count);
  void stopRepeat();
  void showWaveChoice();

  std::shared_ptr<MapPaths> maps_;
  std::unique_ptr<widgets::Carousel> cards_;
  float cardY_ = 0, ringsY_ = 0;  // on tall screens all stands looser
  Ref<engine::Text> number_, rings_;
  Ref<engine::Node> left_, right_;
  struct WaveButton {
    Ref<engine::Node> plate;
    Ref<engine::Text> text;
  } normal_, endless_;
  Ref<engine::Timer> repeat_;
};

}  // namespace modes
