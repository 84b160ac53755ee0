// The grid of the wave editor: the 13 enemies of the shown wave, each with its picture, its colour and four
// numbers. The number that was touched last has a minus and a plus key beside it.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>

#include "levelcreator/counter.h"
#include "levelcreator/enemy_pictures.h"
#include "levelcreator/page.h"

namespace levelcreator {

class WaveRows {
 public:
  struct Touches {
    std::function<void(int row)> enemy, color;
    engine::Callback number;
  };
  // The headings lie at `top`, the rows below, `pitch` apart.
  WaveRows(shell::Game& game, const Ref<engine::Timeline>& time, Page& page, const Ref<Group>& parent,
           float top, float pitch, Touches touches);

  void show();              // the wave anew; bosses and immune enemies get what belongs to them
  void showRow(int row);    // 1 to 13
  void showHowManyEnter();  // the others are faint
  void highlight(int row);  // what a window over the screen changes; 0: none

  // The numbers stand in columns, from 0.
  struct Cell {
    int row, column;
  };
  const std::optional<Cell>& chosen() const { return chosen_; }
  void showNumber(const Cell& cell);
  int& value(const Cell& cell);
  bool isPlayed(int row) const { return row <= page_.draft().shownWave().enemycount; }
  static constexpr int columns = 4;

 private:
  struct Row {
    Ref<Group> all, enemy;
    Ref<engine::Sprite> sprite;
    Ref<Group> boss;
    int bossnumber = 0;
    Ref<engine::Shape> color;
    std::array<Ref<engine::Image>, columns> cells;
    std::array<Ref<engine::Text>, columns> numbers;
  };
  void addHeadings(float y);
  void addRow(int row, float y, float pitch, const Touches& touches);
  void addCell(int row, int column, float pitch, engine::Callback touched);
  void addKeys(float pitch);
  void choose(const Cell& cell);
  void placeKeys();
  EnemyRow& enemy(int row) { return page_.draft().shownWave().rows[row - 1]; }
  Row& at(int row) { return rows_[row - 1]; }

  shell::Game& game_;
  Ref<engine::Timeline> time_;
  Page& page_;
  Ref<Group> parent_;
  EnemyPictures pictures_;
  const float enemyRoom_;
  Ref<engine::Shape> highlight_;
  std::array<Row, rowsInWave> rows_;
  std::optional<Cell> chosen_;
  // One pair for each column, since each runs at its own pace.
  std::array<std::array<Ref<Group>, 2>, columns> keys_;
};

}  // namespace levelcreator
