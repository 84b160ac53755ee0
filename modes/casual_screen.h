#pragma once

#include <memory>

#include "modes/map_chooser.h"
#include "widgets/side_screen.h"

namespace modes {

using engine::Color;
using engine::Ref;

// Any campaign map, with a starting balance and normal or endless waves.
class CasualScreen : public widgets::SideScreen {
 public:
  CasualScreen(shell::Game& game, std::shared_ptr<MapPaths> paths)
      : SideScreen(game, shell::scene::casual, shell::scene::modes), paths_(std::move(paths)) {}

 protected:
  void addContent() override;
  void opened() override;
  void closed() override { maps_.reset(); }

 private:
  void addTexts();
  void addMaps();
  void addRings();
  void addWaveButtons();

  bool canBePlayed(int map) const;
  void choose(int map);
  void startLevel(int map);
  bool changeRings(int step);
  void showWaveChoice();

  std::shared_ptr<MapPaths> paths_;
  std::unique_ptr<MapChooser> maps_;
  float cardY_ = 0, ringsY_ = 0;  // on tall screens all stands looser
  Ref<engine::Text> invitation_, rings_;
  struct WaveButton {
    Ref<engine::Node> plate;
    Ref<engine::Text> text;
  } normal_, endless_;
};

}  // namespace modes
