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
#include "battle/plan.h"
#include "battle/projectiles.h"
#include "battle/purse.h"
#include "battle/rules.h"
#include "battle/special_weapons.h"
#include "battle/status_windows.h"
#include "battle/tactic_box.h"
#include "battle/tutorial_hand.h"
#include "battle/wave_bar.h"
#include "battle/waves.h"
#include "battle/weapon.h"

namespace battle {

class Battle {
 public:
  // Waits, paused, for the first `resumegame`.
  Battle(shell::Game& game, const campaign::LevelData& data, const Ref<engine::Group>& view,
         const Ref<engine::Timeline>& sceneTime, BattlePlan plan);
  ~Battle();

  shell::Game& game;
  const campaign::LevelData& data;
  const Level level;
  const Rules rules;
  const Ending ending;

  // The view holds, from back to front: `map` (the field), `gui` (the HUD), `specials` (panels, touch areas
  // and flights of the special weapons), and what the overlays put on top. The first three run on `time`.
  const Ref<engine::Group> view, map, gui, specials;
  const Ref<engine::Timeline> time, sceneTime;

  Purse purse;
  WaveChain waves;
  int reactorHealth;    // left
  int lasersHeard = 0;  // now: together they are about as loud as one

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
  std::unique_ptr<TutorialHand> hand;
  std::unique_ptr<Overlays> overlays;

  // waiting: for the first `resumegame`. decided: won, or the lost reactor's ring still grows. over: it has
  // grown, and all stands still. left: stopped for good; the pictures stay until the battle ends.
  enum class Phase { waiting, running, paused, decided, over, left };
  Phase phase() const { return phase_; }
  bool isPaused() const { return phase_ != Phase::running && phase_ != Phase::decided; }
  bool canAct() const { return phase_ == Phase::running; }  // the player can still turn it
  bool isDecided() const { return result_.has_value(); }
  std::optional<Result> result() const { return result_; }
  // Touches count.
  bool isOpen() const { return canAct() && game.lock.isOpen(); }

  // These do nothing once the battle is decided, or a pause would never end.
  void pausegame();
  void resumegame();
  void leave();
  // The result stands on the screen: the back key may act again.
  void letBackKeyAct() { lock_ = nullptr; }

  // For the idle prompt: the player has touched something.
  void touched() { game.timewithoutpush = game.engine.device->seconds(); }

  // The player calls the next wave.
  bool startTheNextWaveNow();
  // An enemy has reached the reactor.
  void hitReactor(const Enemy& enemy);

  // Additive light, except on the white theme.
  engine::Blend glow() const { return isOnWhite() ? engine::Blend::normal : engine::Blend::additive; }
  // The oldest editions know no themes: their ground is dark in all of them.
  bool isOnWhite() const;
  Color ink(Color color) const;  // as it can be read on the ground
  ColorPair roadColors() const;

 private:
  void frame();
  void showBalances();
  void startWave();
  void win();
  void DestroyPlanet();
  void checkRingWaveHitEnemy();
  void end(Result result);
  void enter(Phase phase);

  Phase phase_ = Phase::waiting;
  shell::ButtonLock::Hold lock_ = game.lock.hold();
  std::optional<Result> result_;
  std::vector<Ref<engine::Timer>> endTimers_;
  double lastFrame_ = 0;
};

}  // namespace battle
