// One battle from the first tap to its result. It owns everything that takes part; when it ends, no timer,
// transition, listener, body or display object of it is left.
//
// There are two clocks. `time` stops in a pause; the field, the HUD and everything on them run on it.
// `sceneTime` never stops; it is for what lies over a paused battle.
//
// Order in a frame: waves, enemies, weapons, shots, special weapons, HUD, win.
#pragma once

#include <memory>

#include "battle/bonus_slot.h"
#include "battle/buy_bar.h"
#include "battle/enemy.h"
#include "battle/field.h"
#include "battle/hud.h"
#include "battle/level.h"
#include "battle/overlays.h"
#include "battle/placement.h"
#include "battle/projectiles.h"
#include "battle/purse.h"
#include "battle/rules.h"
#include "battle/special_weapons.h"
#include "battle/status_windows.h"
#include "battle/tactic_box.h"
#include "battle/wave_bar.h"
#include "battle/waves.h"
#include "battle/weapon.h"

namespace battle {

// What distinguishes one battle from another. Empty parts are today's.
struct BattleParts {
  Level level;
  Rules rules;
  OverlaysFactory overlays;
  std::unique_ptr<MapView> map;
  std::unique_ptr<WeaponKit> weapons;
};

class Battle {
 public:
  // Waits, paused, for the first `resumegame`.
  Battle(shell::Game& game, const campaign::LevelData& data, const Ref<engine::Group>& view,
         const Ref<engine::Timeline>& sceneTime, BattleParts parts);
  ~Battle();

  shell::Game& game;
  const campaign::LevelData& data;
  const Level level;
  const Rules rules;

  // The view holds, from back to front: `map` (the field), `gui` (the HUD), `specials` (panels, touch areas
  // and flights of the special weapons), and what the overlays put on top. The first three run on `time`.
  const Ref<engine::Group> view, map, gui, specials;
  const Ref<engine::Timeline> time, sceneTime;

  Purse purse;
  WaveChain waves;
  int reactorHealth;  // left

  // Made in this order, ended in the opposite one.
  std::unique_ptr<Field> field;
  std::unique_ptr<Enemies> enemies;
  std::unique_ptr<Weapons> weapons;
  std::unique_ptr<Projectiles> projectiles;
  std::unique_ptr<Placement> placement;
  std::unique_ptr<Hud> hud;
  std::unique_ptr<BuyBar> buyBar;
  std::unique_ptr<TacticBox> tacticBox;
  std::unique_ptr<WaveBar> waveBar;
  std::unique_ptr<StatusWindows> windows;
  std::unique_ptr<SpecialWeapons> specialWeapons;
  std::unique_ptr<BonusSlot> bonusSlot;
  std::unique_ptr<Overlays> overlays;

  // The fight goes on: not waiting, not paused, not over. It does go on while the lost reactor's ring grows.
  bool isPaused() const { return paused_; }
  // The player can still turn it. Once it is decided, a pause would never end.
  bool canAct() const { return !paused_ && !isDecided(); }
  void pausegame();   // also closes the button lock
  void resumegame();  // opens it; does nothing once the battle is decided
  // Stops everything for good; the pictures stay until the battle ends.
  void leave();
  bool isDecided() const { return result_.has_value(); }
  std::optional<Result> result() const { return result_; }

  // For the idle prompt: the player has touched something.
  void touched() { game.timewithoutpush = game.engine.device->seconds(); }
  // The tutorial's hand goes with the first touch of the buy bar. It comes back when that has built nothing
  // in the level that teaches how to build.
  void hideFinger();
  void remindOfFinger();

  // The player calls the next wave.
  bool startTheNextWaveNow();
  // An enemy has reached the reactor.
  void hitReactor(const Enemy& enemy);

  // Additive light, except on the white theme.
  engine::Blend glow() const { return game.glow(); }
  // Touches count. The shop opens the button lock also over a paused battle.
  bool isOpen() const { return game.sceneState.buttonsactive && !paused_; }

 private:
  void frame();
  void showBalances();
  void startWave();
  void win();
  void DestroyPlanet();
  void checkRingWaveHitEnemy();
  void end(Result result);
  void showFinger();
  void dragFinger();

  bool paused_ = true, hasLeft_ = false;
  std::optional<Result> result_;
  std::vector<Ref<engine::Timer>> endTimers_;
  Ref<engine::Group> tutfinger_, draggedWeapon_;
  double lastFrame_ = 0;
};

}  // namespace battle
