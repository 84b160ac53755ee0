// The first controls: pictures in place of words, rectangular buttons with fill bars, waves at the lower
// left.
#pragma once

#include "dormant/picture_windows.h"

namespace dormant {

class EarlyKit : public PictureKit {
 public:
  using PictureKit::PictureKit;
  std::unique_ptr<battle::Hud> hud(battle::Battle& battle) override;
  std::unique_ptr<battle::BuyBar> buyBar(battle::Battle& battle) override;
  std::unique_ptr<battle::WaveBar> waveBar(battle::Battle& battle) override;
};

}  // namespace dormant
