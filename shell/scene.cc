/*
 * Turns the engine's two phases into the steps a scene overrides. Hiding takes hold of the button
 * lock in its first phase and keeps it in game.changing_; the second phase of the next GameScene
 * lets go before opened runs.
 */
#include "shell/scene.h"

#include <utility>

#include "shell/sound.h"

namespace shell {

void GameScene::show(engine::Phase phase) {
  if (phase == engine::Phase::will) {
    game.sceneState.returnTo = returnTo_;
    builtAt_ = game.engine.now();
    build();
    return;
  }
  if (appearsSoftly) appear();
  game.timewithoutpush = game.engine.device->seconds();
  game.engine.scenes->removeHidden();
  game.changing_ = game.acting_ = nullptr;
  opened();
  if (name_ != scene::splash) game.tellOfLostSaves();
}

void GameScene::appear() {
  constexpr double abrupt = 50;
  // A change that took longer than 50 ms gets no fade here, and the view keeps its alpha.
  if (game.engine.now() - builtAt_ > abrupt) return;
  view->alpha = 0.1f;  // what cannot be seen takes no touch
  time->to(view, {{engine::Property::alpha, 1}}, {.ms = 200, .easing = engine::Easing::outQuad});
}

void GameScene::hide(engine::Phase phase) {
  if (phase == engine::Phase::will) {
    game.changing_ = game.lock.hold();
    closing();
    game.engine.cancelAllTransitions();
    return;
  }
  // The exchange clears the flag, so it spares the sounds of one hiding only.
  if (!std::exchange(keepsSounds, false)) game.sounds->stopEffects();
  // Nothing that this showing started may run on when its objects are gone.
  time->end();
  time = game.engine.newTimeline();
  view->timeline = time;
  closed();
  view->removeChildren();
}

void GameScene::reopenLater(double ms) {
  time->after(ms, [this] { game.endAction(); });
}

void GameScene::error(const std::string& message, const std::string& stack) {
  game.reportError(name_, message, stack);
}

}  // namespace shell
