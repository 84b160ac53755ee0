/*
 * Ties an earlier edition's online services to a game. The constructor makes a network, a games
 * client and banners around one shared call record, then hooks this object into the engine's
 * system, video, error and key callbacks. System events drive the log-in, video phases load the
 * ads, and a back key becomes a question whose answer may start a delayed change of scene. Those
 * callbacks hold `this`, so the object has to outlive them.
 */
#include "dormant/older_start.h"

#include <nlohmann/json.hpp>

#include "shell/videos.h"

namespace dormant {

using engine::SystemEvent;
using Phase = engine::VideoEvent::Phase;

// The settings are read anew at each call. `at` throws if the key for the running platform is not
// in the file.
shell::StartRules olderStartRules(const engine::Engine& engine) {
  const bool isAndroid = engine.device->platform() == "Android";
  const engine::Json settings = engine.files->resource("older_settings.json");
  return {.saves = "",
          .difficulty = 3,
          .asksForConsent = false,
          .asksInDeviceLanguage = true,
          .analyticsKey = settings.at(isAndroid ? "analyticsKeyAndroid" : "analyticsKeyOthers"),
          .testsAds = true,
          .hasSecondVideos = false};
}

// Members are built in the order of their declaration: `calls` comes first because the three
// makers take it, and the network and client exist before the log-in, cloud and honours that refer
// to them.
OlderStart::OlderStart(shell::Game& game)
    : network(makeTestNetwork(game.engine.time, calls)),
      client(makeTestGamesClient(game.engine.time, calls)),
      ads(makeTestBanners(calls)),
      logIn(*network, game.engine.time),
      cloud(*client),
      honours(game, *network, logIn),
      game_(game) {
  engine::Engine& engine = game.engine;
  logIn.start();
  // The lambda copies the earlier handler before the assignment replaces it, so that one still
  // runs, and runs first.
  engine.onSystem = [this, before = engine.onSystem](SystemEvent event) {
    before(event);
    onSystem(event);
  };
  game.videos->heard = [this](Phase phase) { onVideo(phase); };
  engine.onError = [&game, before = engine.onError](const std::string& message, const std::string& stack) {
    if (before) before(message, stack);
    if (game.analyticsallowed)
      game.engine.analytics->log("Runtime Error in mainmenu: " + message + " : " + stack);
  };
  // Only there are a back key and the games client.
  const bool isAndroid = engine.device->platform() == "Android";
  // Cleared on every platform, so elsewhere than on Android no earlier key handler stays; on
  // Android the new one replaces it without calling it.
  engine.onKey = nullptr;
  if (!isAndroid) return;
  engine.onKey = [this](const engine::KeyEvent& event) { return onKey(event); };
  cloud.start();
}

// Forgetting turns the honours away until a later attempt is answered with success.
void OlderStart::onSystem(SystemEvent event) {
  if (event == SystemEvent::start || event == SystemEvent::resume) {
    logIn.attempt();
  } else {
    logIn.forget();
  }
}

void OlderStart::onVideo(Phase phase) {
  if (adson && phase == Phase::init) ads->load("banner", game_.setting("bannerId"));
  // After a reward it always loads the next video; today's game does so where none is loaded.
  if (phase == Phase::reward && game_.engine.video->isLoaded())
    game_.engine.video->load(game_.setting("rewardedVideoId"));
  // So `init` loads a banner and an interstitial, while a closed or cancelled video loads just the
  // interstitial.
  const bool wantsNextAd = phase == Phase::init || phase == Phase::closed || phase == Phase::cancelled;
  if (adson && wantsNextAd) ads->load("interstitial", game_.setting("interstitialId"));
}

// With the lock closed, every key gives true at once. After that, only the release of "back" with
// a scene to return to leads to a question.
bool OlderStart::onKey(const engine::KeyEvent& event) {
  if (!game_.lock.isOpen()) return true;
  const std::string& target = game_.sceneState.returnTo;
  if (event.name != "back" || event.down || target.empty()) return false;
  // The 1 ms wait lets this key callback return before the question opens. Alert and callback are
  // captured by value, because the arguments are gone by then. Button 1 is the first label, the
  // one that leaves.
  const auto ask = [this](const engine::Alert& alert, engine::Callback whenLeaving) {
    game_.engine.time->after(1, [this, alert, whenLeaving] {
      game_.engine.dialogs->alert(alert, [whenLeaving](int button) {
        if (button == 1 && whenLeaving) whenLeaving();
      });
    });
  };
  if (target == "nil") {  // whatever the answer, the game goes on
    ask({"Exit Mission?",
         "Do you want to leave the game? All progress will be lost!",
         {"LEAVE", "Resume Game"}},
        {});
    return false;
  }
  game_.sceneState.nextscene = target;
  ask(target == "levelselection_system"
          ? engine::Alert{"Exit Mission?", "Do you want to leave this mission?", {"LEAVE", "Resume Mission"}}
          : engine::Alert{"Go back?", "Do you want to go back?", {"GO BACK", "Stay here"}},
      [this] { hop(); });
  return true;
}

// Once, however many questions were answered with "leave".
void OlderStart::hop() {
  // A further answer starts the 1200 ms again, so the wait counts from the latest one.
  if (hop_) hop_->cancel();
  hop_ = game_.engine.time->after(1200, [this] { game_.engine.scenes->goTo("loadnextscene", 10); });
}

}  // namespace dormant
