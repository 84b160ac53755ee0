// The enemies of a sheet and the bosses, as the editor shows them.
#pragma once

#include <vector>

#include "engine/display.h"
#include "levelcreator/player_level.h"

namespace levelcreator {

using engine::Color;
using engine::Group;
using engine::Ref;

// The first so many kinds can be chosen.
int kindsOffered(int sheet);
// Immune kinds wear the colour of the weapon that does them no harm, all others `other`.
Color kindColor(int sheet, int kind, Color other);
// What the colour square of a boss shows; several of them share a palette colour.
Color bossColor(int bossnumber);

// Draws enemies of one sheet, and turns those that spin.
class EnemyPictures {
 public:
  EnemyPictures(const Ref<engine::Timeline>& time, int sheet);
  ~EnemyPictures();

  Ref<engine::Sprite> add(const Ref<Group>& parent, int kind);
  void show(const Ref<engine::Sprite>& picture, int kind);
  Ref<Group> addBoss(const Ref<Group>& parent, int bossnumber);
  // All kinds side by side, in so much room round x 0; those that cannot be chosen are faint.
  std::vector<Ref<engine::Sprite>> addRow(const Ref<Group>& parent, float room);
  static constexpr float kindWidth = 20;
  float placeOf(int kind) const;  // in the row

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
