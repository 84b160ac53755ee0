/*
 * Builds the standard controls, each made anew for the battle passed in and owned by the caller. A
 * derived kit can replace one control and inherit the rest.
 */
#include "battle/hud_kit.h"

#include "battle/status_panels.h"

namespace battle {

std::unique_ptr<Hud> HudKit::hud(Battle& battle) { return std::make_unique<Hud>(battle); }
std::unique_ptr<BuyBar> HudKit::buyBar(Battle& battle) { return std::make_unique<BuyBar>(battle); }
std::unique_ptr<WaveBar> HudKit::waveBar(Battle& battle) { return std::make_unique<WaveBar>(battle); }

std::unique_ptr<StatusWindows> HudKit::windows(Battle& battle) {
  using Windows = StatusWindows;
  // The three panels go into Parts as unique pointers, so their ownership passes on.
  return std::make_unique<Windows>(battle, Windows::Parts{std::make_unique<Windows::TopBar>(battle),
                                                          std::make_unique<Windows::WeaponPanel>(battle),
                                                          std::make_unique<Windows::EnemyPanel>(battle)});
}

}  // namespace battle
