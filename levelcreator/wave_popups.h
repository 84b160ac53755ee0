// The windows of the wave editor in which a row gets another enemy, a boss or another colour. They lie over
// the counters, so that the row is seen while it changes.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "levelcreator/enemy_pictures.h"
#include "levelcreator/page.h"
#include "levelcreator/picker.h"
#include "levelcreator/wave_rows.h"

namespace levelcreator {

class WavePopups {
 public:
  WavePopups(shell::Game& game, const Ref<engine::Timeline>& time, Page& page, WaveRows& rows,
             const Ref<Group>& parent, float height)
      : game_(game), time_(time), page_(page), rows_(rows), parent_(parent), height_(height) {}

  void chooseEnemy(int row);
  void chooseColor(int row);  // says why, when the colour cannot be chosen
  void close();

 private:
  // Things of which the row has one, or none.
  struct Choice {
    std::string name;
    PickerGrid grid;
    float y;  // of their middle
    std::function<int(const EnemyRow&)> current;
    std::function<void(EnemyRow&, int)> take;
    Ref<engine::Shape> mark = {};
  };

  void open(int row);
  void addTitle(const std::string& key, float y);
  void addKinds(float y, float height);
  void addBosses(float y, float height);
  void add(Choice choice);
  void showMarks();
  EnemyRow& enemy() const { return page_.draft().shownWave().rows[row_ - 1]; }
  int sheet() const { return page_.draft().level.usedenemysheet; }

  shell::Game& game_;
  Ref<engine::Timeline> time_;
  Page& page_;
  WaveRows& rows_;
  Ref<Group> parent_;
  const float height_;

  Ref<Group> all_;
  int row_ = 0;
  std::optional<EnemyRow> before_;  // while a finger chooses: as it is when it chooses nothing
  std::vector<Choice> choices_;
  std::unique_ptr<EnemyPictures> pictures_;
};

}  // namespace levelcreator
