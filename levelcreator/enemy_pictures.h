// The enemies of a sheet and the bosses, as the editor shows them.
#pragma once

#include <vector>

#include "engine/display.h"
#include "levelcreator/player_level.h"

namespace levelcreator {

using engine::Color;
using engine::Group;
using engine::Ref;

// Immune kinds wear the colour of the weapon that does them no harm, all others `other`.
Color kindColor(int sheet, int kind, Color other);

// Draws enemies of one sheet, and turns those that spin.
class EnemyPictures {
 public:
  EnemyPictures(const Ref<engine::Timeline>& time, int sheet);
  ~EnemyPictures();

  // `room`: the distance to the next one.
  Ref<engine::Sprite> add(const Ref<Group>& parent, int kind, float room);
  void show(const Ref<engine::Sprite>& picture, int kind);
  Ref<Group> addBoss(const Ref<Group>& parent, int bossnumber, float room);
  // The kinds side by side, `pitch` apart, those that can be chosen round x 0. The others are faint, as far
  // as there is room for them.
  void addRow(const Ref<Group>& parent, float pitch, float room);
  float placeOf(int kind, float pitch) const;

 private:
  struct Picture {
    Ref<engine::Sprite> sprite;
    int kind;
  };
  void turn();

  int sheet_;
  std::vector<Picture> pictures_;
  Ref<engine::Timer> spinning_;
};

}  // namespace levelcreator
