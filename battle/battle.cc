/*
 * Puts one battle together and carries it from the first wave to its result. The constructor
 * builds the parts on a stopped clock, and `resumegame` sets it going; from then on `frame` hands
 * the same span of time to waves, enemies, weapons and shots in turn. A battle is won when `frame`
 * finds no enemy left, and lost when `hitReactor` calls `DestroyPlanet`, whose ring grows before
 * the loss is final. Both ways lead through `end`, which plans the voice and the result screen on
 * the scene's clock. Changes of phase go through `enter`, which keeps the button lock in step.
 */
#include "battle/battle.h"

#include "shell/sound.h"
#include "shell/theme.h"

namespace battle {

using engine::Easing;
using engine::Property;

namespace {

// Milliseconds after `end`: the voice comes first, the result screen 1240 later.
constexpr double resultDelay = 1300, voiceDelay = 60;
constexpr double ringGrowth = 4000, ringCheck = 100;

// Keeps the order of the waves, as `startWave` uses the chain's count as an index into
// `level.waves`.
std::vector<int> waveTimes(const campaign::Waves& waves) {
  std::vector<int> times;
  for (const auto& wave : waves) times.push_back(wave.waveSpawnTime);
  return times;
}

}  // namespace

Battle::Battle(shell::Game& game, const campaign::LevelData& data, const Ref<engine::Group>& view,
               const Ref<engine::Timeline>& sceneTime, BattlePlan plan)
    : game(game),
      data(data),
      level(std::move(plan.level)),
      rules(plan.rules),
      ending(std::move(plan.ending)),
      view(view),
      map(view->group()),
      gui(view->group()),
      specials(view->group()),
      time(game.engine.newTimeline()),
      sceneTime(sceneTime),
      purse(game),
      waves(waveTimes(level.waves)),
      reactorHealth(level.reactorHealth) {
  // Stopped before any part is made, so nothing built below starts to run before `resumegame`.
  time->pause();
  map->timeline = gui->timeline = specials->timeline = time;
  purse.begin(level.money);

  field = std::make_unique<Field>(*this,
                                  plan.older.map ? std::move(plan.older.map) : std::make_unique<MapView>());
  enemies = std::make_unique<Enemies>(*this);
  weapons = std::make_unique<Weapons>(
      *this, plan.older.weapons ? std::move(plan.older.weapons) : std::make_unique<WeaponKit>());
  projectiles = std::make_unique<Projectiles>(*this);
  placement = std::make_unique<Placement>(*this);
  // `today` ends with the constructor; the kit serves only to make the four parts below.
  HudKit today;
  HudKit& kit = plan.older.hud ? *plan.older.hud : today;
  hud = kit.hud(*this);
  hud->draw();
  buyBar = kit.buyBar(*this);
  buyBar->draw();
  tacticBox = std::make_unique<TacticBox>(*this);
  waveBar = kit.waveBar(*this);
  waveBar->draw();
  windows = kit.windows(*this);
  specialWeapons = std::make_unique<SpecialWeapons>(*this);
  bonusSlot = std::make_unique<BonusSlot>(*this);
  if (plan.overlays) overlays = plan.overlays(*this);

  // Set only now, because `showBalances` needs the HUD, the buy bar, the windows and the special
  // weapons. The purse was filled before anyone listened, hence the call by hand.
  purse.onChange = [this] { showBalances(); };
  showBalances();
  hand = std::make_unique<TutorialHand>(*this);
  time->onFrame([this] { frame(); });
}

Battle::~Battle() {
  leave();
  purse.onChange = nullptr;  // it calls parts that end before the purse
  for (const auto& group : {map, gui, specials}) group->remove();
}

void Battle::showBalances() {
  hud->updateTexts();
  buyBar->updateStatusBarAndButton();
  windows->refresh();
  specialWeapons->refresh();
}

void Battle::frame() {
  const double now = time->now();
  // `lastFrame_` moves on even when the span counts as 0, so time spent in a paused phase is not
  // made up for in one leap.
  const double ms = isPaused() ? 0 : now - lastFrame_;
  lastFrame_ = now;

  if (ms > 0 && waves.advance(ms)) startWave();
  enemies->frame(ms);
  weapons->frame(ms);
  projectiles->frame(ms);
  placement->frame();
  specialWeapons->frame(ms);
  field->frame();
  waveBar->frame();
  windows->frame();

  // Asked last: if the last enemy destroys the reactor in this frame, the result is already set
  // and the loss stands. Waves to come are not asked about, so the count has to include their
  // enemies.
  if (enemies->enemyCount <= 0 && !isDecided()) win();
}

bool Battle::isOnWhite() const { return game.themedPictures != shell::Themed::none && shell::isWhite(game); }

Color Battle::ink(Color color) const {
  constexpr Color dark = engine::rgb(22, 22, 23);
  return shell::readableOn(game.themedPictures == shell::Themed::none ? dark : game.theme.GC_levelBG, color);
}

ColorPair Battle::roadColors() const {
  return rules.older.roads.value_or(ColorPair{game.theme.GC_innerPath, game.theme.GC_outerPath});
}

// Phases.

void Battle::enter(Phase phase) {
  phase_ = phase;
  // The new hold is taken before the old one is given up, so the buttons do not open between two
  // locked phases.
  lock_ = phase == Phase::running ? nullptr : game.lock.hold();
  // Relies on the order of the enum: decided, over and left come after paused.
  if (phase > Phase::paused) game.sounds->dropWaiting();  // it is no news any more
}

void Battle::pausegame() {
  if (phase_ != Phase::running) return;
  enter(Phase::paused);
  time->pause();
}

void Battle::resumegame() {
  if (phase_ != Phase::waiting && phase_ != Phase::paused) return;
  time->resume();
  enter(Phase::running);
  windows->refresh();
}

void Battle::leave() {
  if (phase_ == Phase::left) return;
  enter(Phase::left);
  // These run on `sceneTime`, which `time->end()` does not stop; left alone, they would call a
  // battle that is gone.
  for (const auto& timer : endTimers_) timer->cancel();
  time->end();
}

// Waves.

bool Battle::startTheNextWaveNow() {
  // `canAct` is asked first, so a call that comes too late does not move the chain.
  if (!canAct() || !waves.call()) return false;
  startWave();
  return true;
}

void Battle::startWave() {
  // The chain has already counted this wave: the first gives 1 and index 0. Call this only after
  // `advance` or `call` has returned true.
  const campaign::Wave& wave = level.waves[waves.started() - 1];
  game.sounds->voice(waves.started() == waves.count() ? "VOCreepsapproaching" : "VO_newWave");
  const int portal = wave.enemies.empty() ? 1 : wave.enemies.front().spawnpoint;
  field->showRingWave(portal);
  enemies->startNewWave(wave);
}

// The end.

void Battle::hitReactor(const Enemy& enemy) {
  // Further enemies may arrive after the one that decided the battle.
  if (isDecided()) return;
  --reactorHealth;
  const bool isCritical = reactorHealth == 1 && !enemy.isBoss();
  if (isCritical) {  // more than loud: as loud in the next battle, which may follow soon
    game.sounds->effect("criticalreactor", 2);
    game.sounds->voice("VO_reactorCritical", 3);
  } else {
    game.sounds->effect("reactorreached");
  }
  // A boss takes all that is left: with 5, the count drops to 4 and is then set to 0.
  if (reactorHealth <= 0 || enemy.isBoss()) {
    reactorHealth = 0;
    field->showReactorHealth(0);
    DestroyPlanet();
  } else {
    field->showReactorHealth(reactorHealth);
    field->flashReactor(enemy.color);
  }
}

void Battle::win() {
  end(Result::won);
  rules.older.end.menuMusic ? game.sounds->handOverToMenuMusic(1000) : game.sounds->playEndMusic();
}

// Everything stands still, the reactor blows up, and a ring grows from it that takes every enemy and weapon
// along.
void Battle::DestroyPlanet() {
  // Set at once, not when the ring has grown, or `frame` could count a win once the ring has
  // cleared the field.
  result_ = Result::failed;
  enter(Phase::decided);
  waves.stop();
  enemies->stop();
  weapons->freeze();
  projectiles->clear();
  placement->cancel();
  specialWeapons->stop();
  windows->close();
  hand->hide();

  field->blowUp();
  if (!rules.older.end.hudStays)
    time->to(gui, {{Property::alpha, 0}}, {.ms = 800, .delay = 2, .easing = Easing::inQuad});
  if (rules.older.end.vibrates) game.engine.device->vibrate();
  if (rules.older.end.menuMusic) game.engine.audio->stop(shell::levelMusicChannel);
  game.sounds->effect("reactorExplosion");
  checkRingWaveHitEnemy();
  auto check = time->every(ringCheck, [this] { checkRingWaveHitEnemy(); });
  time->after(ringGrowth, [this, check] {
    check->cancel();
    field->hideRing();
    end(Result::failed);
    if (rules.older.end.menuMusic) game.sounds->handOverToMenuMusic(1000);
  });
}

void Battle::checkRingWaveHitEnemy() {
  const Point centre = field->reactor();
  const float radius = field->ringRadius();
  // The ring hits as soon as it touches the rim of an enemy or weapon, not its centre. Places for
  // weapons can be empty.
  for (const Ref<Enemy>& enemy : enemies->all()) {
    if (enemy->isVisible && isWithin(centre, enemy->position, radius + Enemy::radius))
      enemies->DestroyThisEnemy(*enemy);
  }
  for (const Ref<Weapon>& weapon : weapons->all()) {
    if (weapon && isWithin(centre, weapon->position, radius + Weapon::radius)) weapons->explode(*weapon);
  }
}

void Battle::end(Result result) {
  result_ = result;
  // After a win the clock's spans still count and the field moves on; `over` turns them to 0.
  enter(result == Result::won ? Phase::decided : Phase::over);
  hud->switchButtons(false);
  bonusSlot->switchButton(false);
  const bool isFirstWorld = ending.place.isTutorial();
  const auto& older = rules.older.end;
  const std::string& voice = result == Result::won ? (isFirstWorld ? older.wonTutorial : older.won)
                             : isFirstWorld        ? older.lostTutorial
                                                   : older.lost;
  // A battle can be decided while it is paused.
  endTimers_ = {sceneTime->after(voiceDelay, [this, voice] { game.sounds->voice(voice); }),
                sceneTime->after(resultDelay, [this, result] {
                  if (overlays) overlays->showMissionEndScreen(result);
                })};
}

}  // namespace battle
