// Rewarded videos from two services: the first one's video is shown, the second helps out when it has none.
#pragma once

#include <string>

#include "engine/engine.h"

namespace shell {

class Game;

inline constexpr int nanitesForAVideo = 5;

class VideoRewards {
 public:
  explicit VideoRewards(Game& game);
  void start();
  void startSecond();         // once a run
  void applyPlayersAnswer();  // on tailored ads, to both services

  std::function<void(engine::VideoEvent::Phase)> heard;  // hears of the first service's events too

  bool available() const;
  void show();

 private:
  struct Service {
    engine::RewardedVideo& video;
    std::string application, unit;  // the names of its settings
    bool isReady = false;
    engine::Ref<engine::Timer> restart = {};

    bool canShow() const { return isReady && video.isLoaded(); }
  };
  void start(Service& service);
  void restartLater(Service& service);
  void onEvent(Service& service, engine::VideoEvent::Phase phase);
  void loadOne(Service& service);
  void reward();  // a video was watched to its end; the screen that offered it may be gone

  Game& game_;
  Service first_, second_;
  bool secondWasStarted_ = false;
};

}  // namespace shell
