// Chooses which of the three bonus weapons stands in the fifth slot of the buy bar.
#pragma once

#include <optional>

#include "battle/battle.h"

namespace menu {

using engine::Group;
using engine::Ref;

// Each bonus weapon has one group in items_, and current_ says which of them is chosen.
class WeaponSelector {
 public:
  explicit WeaponSelector(battle::Battle& battle);
  // hide() runs here too, so it has to bear a second call after an explicit one.
  ~WeaponSelector() { hide(); }
  void hide();

 private:
  static constexpr int firstType = campaign::firstBonusWeapon;
  // Both ends count, hence the + 1: were the bonus types 5 to 7, this would give 7 + 1 - 5 = 3.
  static constexpr int weapons = campaign::weaponTypes + 1 - firstType;
  void addWindow();
  void addItem(int index);
  void addArrows();
  void addControls();
  void addCaptions();
  // An empty `allowed` throws when it is called, so it has to be tested first.
  Ref<engine::Sprite> addRoundButton(const std::string& name, int firstFrame, float x,
                                     engine::Callback action, std::function<bool()> allowed = {});
  void showVideo();

  void move(int index, bool quickly = false);
  void updateWeaponName();
  bool slide(const engine::TouchEvent& touch);

  battle::Battle& battle_;
  shell::Game& game_;
  Ref<engine::Timeline> time_;
  Ref<Group> all_, window_;
  Ref<Group> items_[weapons];
  Ref<engine::Node> leftCover_, rightCover_;
  Ref<engine::Sprite> equip_, video_;
  Ref<engine::Text> name_, description_;
  int current_ = 1;  // 0 to 2
  float previousX_ = 0;
  std::optional<int> slidingTouch_;
};

}  // namespace menu
