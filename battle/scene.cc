/*
 * Runs one battle from its order to its end. build() plans it and constructs the Battle under a
 * cover, opened() waits for a tap on that cover, start() fades it out and sets the battle going,
 * and closing() and closed() stop and free it. battle_ stays null when preparation fails, so the
 * steps that may follow test it first. prepare() also changes settings of the shared game, some of
 * which closed() resets.
 */
#include "battle/scene.h"

#include <iostream>

#include "shell/sound.h"
#include "shell/start.h"

namespace battle {

using engine::Easing;
using engine::Property;

namespace {

constexpr double idleCheck = 25000, naniteCheck = 1000;
// In seconds, while the checks are in ms: the voice is first heard 280 to about 305 s after
// timewithoutpush, then at each check until that is renewed.
constexpr long idleSeconds = 280;
constexpr double coverFades = 1003;  // ms after the first tap
constexpr double storyDelay = 1500;

}  // namespace

// The battle is built behind the intro card.

void LevelScene::build() {
  game.insidelevel = true;
  game.bheight = game.topInset;
  game.timewithoutpush = game.engine.device->seconds();
  game.record.position.level = std::min(game.record.position.level, campaign::levelsInWorld);
  game.engine.stage->background = game.theme.GC_levelBG;

  auto ground = view->rectangle(game.width(), game.height(), game.theme.GC_levelBG);
  ground->moveTo(160, 240);

  try {
    prepare();
  } catch (const std::exception& problem) {
    view->removeChildren();  // controls of a battle that was built half way
    std::cerr << "The battle cannot be played: " << problem.what() << "\n";
    if (game.engine.onError) game.engine.onError(problem.what(), "");
    // The battle is constructed last in prepare(), so after a throw battle_ is null and error()
    // shows its alert whatever the staging says.
    error(problem.what(), "");
  }

  // Made after the attempt, since clearing the view would have taken it along.
  auto cover = view->rectangle(game.width() + 128, game.height() + 128, game.theme.GC_levelBG);
  cover->moveTo(160, 240);
  topoverlay_ = cover;
}

void LevelScene::prepare() {
  BattlePlan plan = planner_(game, game.order());
  // Copied before the level is fitted to this screen, so that a retry can be laid out afresh.
  game.keepForRetry(std::make_shared<const Level>(plan.level));
  plan.older.layOut(plan.level, game.top(), game.hasNotch);
  game.sceneState.returnTo = plan.older.returnTo;

  // Kept here because the plan is moved into the battle below.
  staging_ = plan.staging;
  if (!staging_.older.sinksUnderNotch) game.bheight = 0;
  if (game.hasNotch) {  // on a short screen it takes room that the map needs
    constexpr float topBar = 24, buyBar = 108;
    keepAbove(plan.level, game.safeBottom() - buyBar - topBar - game.bheight);
  }
  game.themedPictures = staging_.older.pictures;
  game.sounds->hearsSwitches = staging_.older.hearsSwitches;
  if (staging_.music) game.sounds->lookupmusic(*staging_.music);
  if (staging_.lastPlayed) game.saveLastPlayed(*staging_.lastPlayed);
  battle_ = std::make_unique<Battle>(game, game.levelData(), view, time, std::move(plan));
}

void LevelScene::opened() {
  if (!battle_) return;
  game.card.showReady(time, !staging_.older.startsByItself);
  // These run on while the battle is paused.
  time->every(idleCheck, [this] {
    if (game.engine.device->seconds() > game.timewithoutpush + idleSeconds)
      game.sounds->voice("VO_areyouthere1");
  });
  time->every(naniteCheck, [this] {
    if (!game.haveNanitesUpdated) return;
    // Lowered first, so several changes within a second lead to one call.
    game.haveNanitesUpdated = false;
    battle_->purse.addNanites(0);
  });

  if (staging_.older.startsByItself) return start();
  topoverlay_->name = "start";
  topoverlay_->isEnabled = [] { return true; };
  topoverlay_->onTouch = [this](const engine::TouchEvent& touch) {
    if (touch.phase == engine::TouchPhase::began) {
      game.engine.stage->setFocus(topoverlay_, touch.id);
      // The finger that came down must also be the one that is lifted, and a cancelled touch does
      // not start the battle.
      tap_ = touch.id;
      battle_->touched();
    } else if (touch.isRelease() && tap_ == touch.id) {
      tap_.reset();
      if (touch.phase == engine::TouchPhase::ended) start();
    }
    return true;
  };
}

// The first tap.

void LevelScene::start() {
  // Keeps a repeated call from starting twice. battle_ must exist here.
  if (battle_->phase() != Battle::Phase::waiting) return;
  game.card.leave(time);
  // A second tap must not reach controls that nobody sees yet.
  topoverlay_->onTouch = [](const engine::TouchEvent&) { return true; };
  // From 1003 ms on touches pass through the cover, which is still fading until 1753 ms.
  time->after(coverFades, [this] { topoverlay_->onTouch = nullptr; });
  time->to(
      topoverlay_, {{Property::alpha, 0}},
      {.ms = 750, .delay = coverFades, .easing = Easing::inQuad, .done = [this] { topoverlay_->remove(); }});
  battle_->hud->fadeIn();
  battle_->field->startMysticEffect();
  battle_->resumegame();
  game.sounds->playLevelMusic(staging_.older.isLoudAtOnce);
  if (staging_.older.story) tellStory();
}

void LevelScene::tellStory() {
  // Held from now on, not only when the story begins 1.5 s later; clearing story_ releases it.
  story_ = game.lock.hold();
  time->after(storyDelay, [this] { staging_.older.story(*battle_, [this] { story_ = nullptr; }); });
}

// The question whether to leave.

void LevelScene::asked() {
  if (!battle_) return;
  battle_->pausegame();
  for (const auto& part : view->children()) {  // also the result, whose hint would open unseen
    if (part->timeline) part->timeline->pause();
  }
}

void LevelScene::stayed() {
  if (!battle_) return;
  for (const auto& part : view->children()) {
    if (part->timeline) part->timeline->resume();
  }
  battle_->resumegame();
}

// Leaving, whichever way.

void LevelScene::closing() {
  if (battle_) battle_->leave();
  game.card.remove();
}

void LevelScene::closed() {
  battle_.reset();
  story_ = nullptr;
  game.themedPictures = shell::Themed::all;
  game.sounds->hearsSwitches = true;
}

void LevelScene::error(const std::string& message, const std::string& stack) {
  if (battle_ && !staging_.older.tellsErrors) return game.reportError("level", message);
  if (game.analyticsallowed) {
    game.engine.analytics->log("level ERROR: " + message + " on device: " + game.engine.device->model() +
                               "with EVENT STACKTRACE: " + stack);
  }
  if (isAlertOpen_) return;
  isAlertOpen_ = true;
  const std::string text = game.text("battle.error.text", {{"mail", game.setting("supportMail")}});
  // The answer may come after the scene is gone, so the callback has its own copy of time and
  // tests that before it uses a member.
  game.engine.dialogs->alert({game.text("battle.error.title"), text, {game.text("battle.error.button")}},
                             [this, time = time](int) {
                               if (!time) return;  // the battle has been left meanwhile
                               isAlertOpen_ = false;
                               if (battle_) battle_->leave();
                               time->after(1000, [this] { game.relay(shell::scene::mainMenu); });
                             });
}

// Each scene gets a copy of the planner, while game is held by reference and has to outlive the
// registration.
void registerBattle(shell::Game& game, const std::string& name, shell::BattleWay way, Planner planner) {
  shell::registerBattleWay(game, name, std::move(way));
  game.engine.scenes->add(
      name, [&game, name, planner] { return std::make_unique<LevelScene>(game, name, planner); });
}

}  // namespace battle
