#include "battle/battle.h"

#include "shell/sound.h"

namespace battle {

using engine::Easing;
using engine::Property;

namespace {

constexpr double resultDelay = 1300, voiceDelay = 60;
constexpr double ringGrowth = 4000, ringCheck = 100;

std::vector<int> waveTimes(const campaign::Waves& waves) {
  std::vector<int> times;
  for (const auto& wave : waves) times.push_back(wave.waveSpawnTime);
  return times;
}

bool isTutorial(const shell::LevelIdentity& level) {
  return level.galaxy == 1 && level.system == progress::sol && level.world == 1;
}

}  // namespace

Battle::Battle(shell::Game& game, const campaign::LevelData& data, const Ref<engine::Group>& view,
               const Ref<engine::Timeline>& sceneTime, BattleParts parts)
    : game(game),
      data(data),
      level(std::move(parts.level)),
      rules(parts.rules),
      view(view),
      map(view->group()),
      gui(view->group()),
      specials(view->group()),
      time(game.engine.newTimeline()),
      sceneTime(sceneTime),
      purse(game),
      waves(waveTimes(level.waves)),
      reactorHealth(level.reactorHealth) {
  time->pause();
  map->timeline = gui->timeline = specials->timeline = time;
  purse.begin(level.money);
  game.sceneState.reactorHealth = level.reactorHealth;
  game.run.aimprio = 1;

  field = std::make_unique<Field>(*this, parts.map ? std::move(parts.map) : std::make_unique<MapView>());
  enemies = std::make_unique<Enemies>(*this);
  weapons = std::make_unique<Weapons>(
      *this, parts.weapons ? std::move(parts.weapons) : std::make_unique<WeaponKit>());
  projectiles = std::make_unique<Projectiles>(*this);
  placement = std::make_unique<Placement>(*this);
  hud = std::make_unique<Hud>(*this);
  buyBar = std::make_unique<BuyBar>(*this);
  tacticBox = std::make_unique<TacticBox>(*this);
  waveBar = std::make_unique<WaveBar>(*this);
  windows = std::make_unique<StatusWindows>(*this);
  specialWeapons = std::make_unique<SpecialWeapons>(*this);
  bonusSlot = std::make_unique<BonusSlot>(*this);
  if (parts.overlays) overlays = parts.overlays(*this);

  purse.onChange = [this] { showBalances(); };
  showBalances();
  showFinger();
  time->onFrame([this] { frame(); });
}

Battle::~Battle() {
  leave();
  purse.onChange = nullptr;
  overlays.reset();
  bonusSlot.reset();
  specialWeapons.reset();
  windows.reset();
  waveBar.reset();
  tacticBox.reset();
  buyBar.reset();
  hud.reset();
  placement.reset();
  projectiles.reset();
  weapons.reset();
  enemies.reset();
  field.reset();
  map->remove();
  gui->remove();
  specials->remove();
}

void Battle::showBalances() {
  hud->updateTexts();
  buyBar->updateStatusBarAndButton();
  windows->refresh();
  specialWeapons->refresh();
}

void Battle::frame() {
  const double now = time->now();
  const double ms = paused_ ? 0 : now - lastFrame_;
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

  if (enemies->enemyCount() <= 0 && !isDecided()) win();
}

// Pause.

void Battle::pausegame() {
  paused_ = true;
  game.sceneState.buttonsactive = false;
  time->pause();
}

void Battle::resumegame() {
  if (isDecided() || hasLeft_) return;
  time->resume();
  paused_ = false;
  game.sceneState.buttonsactive = true;
  windows->refresh();
}

void Battle::leave() {
  if (hasLeft_) return;
  hasLeft_ = paused_ = true;
  game.sceneState.buttonsactive = false;
  for (const auto& timer : endTimers_) timer->cancel();
  time->end();
}

// Waves.

bool Battle::startTheNextWaveNow() {
  if (!canAct() || !waves.call()) return false;
  startWave();
  return true;
}

void Battle::startWave() {
  const campaign::Wave& wave = level.waves[waves.started() - 1];
  game.sounds->voice(waves.started() == waves.count() ? "VOCreepsapproaching" : "VO_newWave");
  const int portal = wave.enemies.empty() ? 1 : wave.enemies.front().spawnpoint;
  field->showRingWave(portal);
  enemies->startNewWave(wave);
}

// The end.

void Battle::hitReactor(const Enemy& enemy) {
  if (isDecided()) return;
  --reactorHealth;
  const bool isCritical = reactorHealth == 1 && !enemy.isBoss();
  game.sounds->effect(isCritical ? "criticalreactor" : "reactorreached");
  if (isCritical) game.sounds->voice("VO_reactorCritical");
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
  game.sounds->playEndMusic();
}

// Everything stands still, the reactor blows up, and a ring grows from it that takes every enemy and weapon
// along.
void Battle::DestroyPlanet() {
  result_ = Result::failed;
  game.sceneState.buttonsactive = false;
  waves.stop();
  enemies->stop();
  weapons->freeze();
  projectiles->clear();
  placement->cancel();
  specialWeapons->stop();
  windows->close();
  hideFinger();

  field->blowUp();
  time->to(gui, {{Property::alpha, 0}}, {.ms = 800, .delay = 2, .easing = Easing::inQuad});
  game.engine.device->vibrate();
  game.sounds->effect("reactorExplosion");
  checkRingWaveHitEnemy();
  auto check = time->every(ringCheck, [this] { checkRingWaveHitEnemy(); });
  time->after(ringGrowth, [this, check] {
    check->cancel();
    field->hideRing();
    end(Result::failed);
  });
}

void Battle::checkRingWaveHitEnemy() {
  const Point centre = field->reactor();
  const float radius = field->ringRadius();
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
  game.sceneState.buttonsactive = false;
  if (result == Result::failed) paused_ = true;
  hud->switchButtons(false);
  bonusSlot->switchButton(false);
  const char* voice = result == Result::won
                          ? (isTutorial(game.sceneState.level) ? "VO_goodjob" : "VO_savedColony")
                      : isTutorial(game.sceneState.level) ? "reactorwasdestroyed"
                                                          : "VO_lostColony";
  // A battle can be decided while it is paused.
  endTimers_ = {sceneTime->after(voiceDelay, [this, voice] { game.sounds->voice(voice); }),
                sceneTime->after(resultDelay, [this, result] {
                  if (overlays) overlays->showMissionEndScreen(result);
                })};
}

// A hand shows what is new in three early levels.

void Battle::showFinger() {
  if (rules.finger == Rules::Finger::none) return;
  tutfinger_ = gui->group();
  tutfinger_->name = "tutfinger";
  auto hand = tutfinger_->image("images/quillmere/hand.png", 53, 42);
  hand->setScale(0.8f);
  hand->anchorX = 0, hand->anchorY = 1;
  tutfinger_->alpha = 0;
  if (rules.finger == Rules::Finger::dragAWeapon) {
    draggedWeapon_ = tutfinger_->group();
    draggedWeapon_->y = -90;
    drawPlatform(*this, draggedWeapon_);
    drawWeapon(draggedWeapon_, campaign::plasmaCannon);
    draggedWeapon_->alpha = 0;
    tutfinger_->moveTo(160, game.bottom() - 52);
    time->to(tutfinger_, {{Property::alpha, 1}},
             {.ms = 300, .delay = 450, .easing = Easing::outQuad, .done = [this] { dragFinger(); }});
    return;
  }
  if (rules.finger == Rules::Finger::bonusButton) {
    // From below; the button ends 90 above the bottom.
    tutfinger_->moveTo(game.right() - 38, game.bottom() - 76 - game.topInset);
    hand->xScale = -0.8f;
  } else {
    tutfinger_->moveTo(game.left() + 12, game.top() + 98 + game.bheight);
  }
  time->to(
      tutfinger_, {{Property::alpha, 1}},
      {.ms = 600, .delay = 3200, .easing = Easing::outQuad, .done = [this] {
         time->to(tutfinger_, {{Property::alpha, 0}}, {.ms = 900, .delay = 2000, .easing = Easing::outQuad});
       }});
}

void Battle::dragFinger() {
  tutfinger_->moveTo(160, game.bottom() - 52);
  draggedWeapon_->alpha = 0;
  time->to(draggedWeapon_, {{Property::alpha, 0.8f}}, {.ms = 300, .delay = 800});
  time->to(tutfinger_, {{Property::x, 320 * 0.53f}, {Property::y, 480 * 0.4f + game.bheight}},
           {.ms = 2200, .delay = 800, .easing = Easing::inOutQuad, .done = [this] { dragFinger(); }});
}

void Battle::hideFinger() {
  if (tutfinger_) tutfinger_->remove();
}

void Battle::remindOfFinger() {
  if (rules.finger == Rules::Finger::dragAWeapon && weapons->all().empty()) showFinger();
}

}  // namespace battle
