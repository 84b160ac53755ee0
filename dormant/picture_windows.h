// The windows about a weapon or an enemy with its picture, a description and glowing bars.
#pragma once

#include "battle/hud_kit.h"
#include "dormant/leftovers.h"

namespace dormant {

class PictureKit : public battle::HudKit {
 public:
  // `marksTargets`: a green disc shows for a moment at whom a touched weapon aims. `named`: the first kinds
  // of enemies, where they bear names of their own. `refundSign`: before the rings that a sale brings.
  explicit PictureKit(bool marksTargets = false, std::vector<OlderEnemy> named = {},
                      std::string refundSign = "+")
      : marksTargets_(marksTargets), named_(std::move(named)), refundSign_(std::move(refundSign)) {}
  std::unique_ptr<battle::StatusWindows> windows(battle::Battle& battle) override;

 private:
  const bool marksTargets_;
  const std::vector<OlderEnemy> named_;
  const std::string refundSign_;
};

}  // namespace dormant
