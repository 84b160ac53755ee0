/*
 * Keeps videos loaded in two services and pays nanites for a watched one. A successful start
 * brings an init event, which loads a video; a reward, close or cancel asks for the next one, and
 * a failure leads to a delayed restart. Showing takes the first service that can.
 */
#include "shell/videos.h"

#include "shell/game.h"
#include "shell/sound.h"

namespace shell {

using Phase = engine::VideoEvent::Phase;

constexpr double restartAfter = 8000;

VideoRewards::VideoRewards(Game& game)
    : game_(game),
      first_{*game.engine.video, "videoApplicationId", "rewardedVideoId"},
      second_{*game.engine.secondVideo, "secondVideoGameId", "secondVideoPlacement"} {}

void VideoRewards::start() { start(first_); }

void VideoRewards::startSecond() {
  if (!std::exchange(secondWasStarted_, true)) start(second_);
}

void VideoRewards::start(Service& service) {
  service.video.start(game_.setting(service.application),
                      [this, &service](const engine::VideoEvent& event) { onEvent(service, event.phase); });
  // Covers a start that brings no event at all. If a video is loaded when the timer fires, nothing
  // is restarted.
  if (!service.isReady) restartLater(service);
}

// One restart is pending at most: without a network every start fails at once.
void VideoRewards::restartLater(Service& service) {
  if (service.restart) return;
  service.restart = game_.engine.time->after(restartAfter, [this, &service] {
    // Cleared first, because start can lead back to restartLater, which does nothing while a timer
    // is noted.
    service.restart = nullptr;
    if (!service.canShow()) start(service);
  });
}

void VideoRewards::onEvent(Service& service, Phase phase) {
  // The listener runs before the switch, so on a reward it still sees the old number of nanites.
  if (heard && &service == &first_) heard(phase);
  switch (phase) {
    case Phase::failed:
      restartLater(service);
      break;
    case Phase::init:
      service.isReady = true;
      loadOne(service);
      break;
    case Phase::reward:
      reward();
      loadOne(service);
      break;
    case Phase::closed:
    case Phase::cancelled:
      loadOne(service);
      break;
    case Phase::loaded:
      break;
  }
}

void VideoRewards::loadOne(Service& service) {
  if (!service.video.isLoaded()) service.video.load(game_.setting(service.unit));
}

void VideoRewards::applyPlayersAnswer() {
  for (Service* service : {&first_, &second_}) service->video.setTailoredAds(game_.hasUserConsentValue);
}

bool VideoRewards::available() const { return first_.canShow() || second_.canShow(); }

void VideoRewards::show() {
  for (Service* service : {&first_, &second_}) {
    if (service->canShow()) return service->video.show();
  }
}

void VideoRewards::reward() {
  game_.changeNanites(nanitesForAVideo);
  game_.sounds->answer("VO_moreNanites");
}

}  // namespace shell
