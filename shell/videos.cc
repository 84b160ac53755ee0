#include "shell/videos.h"

#include "shell/game.h"
#include "shell/sound.h"

namespace shell {

using engine::VideoEvent;

constexpr double restartAfter = 8000;

void VideoRewards::start() {
  game_.engine.video->start(game_.setting("videoApplicationId"),
                            [this](const VideoEvent& event) { onEvent(event); });
  if (!firstIsReady_) restartLater();
}

// One restart is pending at most: without a network every start fails at once.
void VideoRewards::restartLater() {
  if (restart_) return;
  restart_ = game_.engine.time->after(restartAfter, [this] {
    restart_ = nullptr;
    if (!firstIsReady_ || !game_.engine.video->isLoaded()) start();
  });
}

void VideoRewards::onEvent(const VideoEvent& event) {
  switch (event.phase) {
    case VideoEvent::Phase::failed:
      restartLater();
      break;
    case VideoEvent::Phase::init:
      firstIsReady_ = true;
      loadOne();
      break;
    case VideoEvent::Phase::reward:
      reward();
      loadOne();
      break;
    case VideoEvent::Phase::closed:
    case VideoEvent::Phase::cancelled:
      loadOne();
      break;
    case VideoEvent::Phase::loaded:
      break;
  }
}

void VideoRewards::loadOne() {
  if (!game_.engine.video->isLoaded()) game_.engine.video->load(game_.setting("rewardedVideoId"));
}

void VideoRewards::startSecond() {
  if (secondWasStarted_) return;
  secondWasStarted_ = true;
  game_.engine.secondVideo->start(game_.setting("secondVideoGameId"), [this](const VideoEvent& event) {
    if (event.phase == VideoEvent::Phase::init) {
      secondIsReady_ = true;
      game_.engine.secondVideo->load(game_.setting("secondVideoPlacement"));
    } else if (event.phase == VideoEvent::Phase::reward) {
      reward();
    } else if (event.phase == VideoEvent::Phase::closed || event.phase == VideoEvent::Phase::cancelled) {
      game_.engine.secondVideo->load(game_.setting("secondVideoPlacement"));
    }
  });
}

void VideoRewards::applyPlayersAnswer() {
  game_.engine.video->setTailoredAds(game_.hasUserConsentValue);
  game_.engine.secondVideo->setTailoredAds(game_.hasUserConsentValue);
}

bool VideoRewards::available() const {
  return (firstIsReady_ && game_.engine.video->isLoaded()) ||
         (secondIsReady_ && game_.engine.secondVideo->isLoaded());
}

void VideoRewards::show() {
  if (firstIsReady_ && game_.engine.video->isLoaded()) {
    game_.engine.video->show();
  } else if (secondIsReady_ && game_.engine.secondVideo->isLoaded()) {
    game_.engine.secondVideo->show();
  }
}

void VideoRewards::reward() {
  game_.changeNanites(nanitesForAVideo);
  game_.sounds->voice("VO_moreNanites");
}

}  // namespace shell
