// The windows about a weapon or an enemy with its picture, a description and glowing bars.
#pragma once

#include "battle/hud_kit.h"

namespace dormant {

class PictureKit : public battle::HudKit {
 public:
  // `marksTargets`: a green disc shows for a moment at whom a touched weapon aims.
  explicit PictureKit(bool marksTargets = false) : marksTargets_(marksTargets) {}
  std::unique_ptr<battle::StatusWindows> windows(battle::Battle& battle) override;

 private:
  const bool marksTargets_;
};

}  // namespace dormant
