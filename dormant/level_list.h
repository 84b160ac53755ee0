// Six levels of a world, one row each, with a bright row on the chosen one and a picture of its surface.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "shell/game.h"

namespace dormant {

using engine::Group;
using engine::Ref;

class LevelList {
 public:
  static constexpr int rows = 6;

  struct Level {
    std::string name;
    int highscore = 0;
    bool isOpen = false, isMastered = false;
  };

  // `tapped` gets the number of an open row and how often it was tapped.
  LevelList(shell::Game& game, const Ref<Group>& parent, const Ref<engine::Timeline>& time,
            std::function<void(int level, int taps)> tapped);

  void open(engine::Callback whenOpen);  // empty rows slide in
  void fill(const std::vector<Level>& levels);
  void choose(int level);
  void showSurface(const std::string& picture);
  void close();

 private:
  struct Row {
    Ref<Group> all;
    Ref<engine::Node> left, middle, right;
    Ref<engine::Text> number, name, score;
  };
  Row addRow(int firstPiece, bool isEmbossed);
  bool tap(int level, int taps);
  void setTextsVisible(bool visible);
  float below() const;   // the screen's lower end
  float beside() const;  // its right end

  shell::Game& game_;
  Ref<engine::Timeline> time_;
  std::function<void(int level, int taps)> tapped_;
  Ref<Group> all_, surface_;
  Ref<engine::Node> picture_;
  std::vector<Row> rows_;
  std::vector<Level> levels_;  // none before they are filled in
  Row chosen_;
  int chosenLevel_ = 1;
};

}  // namespace dormant
