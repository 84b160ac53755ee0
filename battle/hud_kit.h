// Makes the controls of a battle. Older forms of the battle bring kits of their own.
#pragma once

#include <memory>

namespace battle {

class Battle;
class BuyBar;
class Hud;
class StatusWindows;
class WaveBar;

class HudKit {
 public:
  virtual ~HudKit() = default;
  virtual std::unique_ptr<Hud> hud(Battle& battle);
  virtual std::unique_ptr<BuyBar> buyBar(Battle& battle);
  virtual std::unique_ptr<WaveBar> waveBar(Battle& battle);
  virtual std::unique_ptr<StatusWindows> windows(Battle& battle);
};

}  // namespace battle
