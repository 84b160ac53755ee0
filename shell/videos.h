// Rewarded videos from two services: the first one's video is shown, the second helps out when it has none.
#pragma once

#include "engine/engine.h"

namespace shell {

class Game;

inline constexpr int nanitesForAVideo = 5;

class VideoRewards {
 public:
  explicit VideoRewards(Game& game) : game_(game) {}
  void start();
  void startSecond();         // once a run
  void applyPlayersAnswer();  // on tailored ads, to both services

  bool available() const;
  void show();

 private:
  void reward();  // a video was watched to its end; the screen that offered it may be gone
  void onEvent(const engine::VideoEvent& event);
  void loadOne();
  void restartLater();

  Game& game_;
  bool firstIsReady_ = false, secondIsReady_ = false, secondWasStarted_ = false;
  engine::Ref<engine::Timer> restart_;
};

}  // namespace shell
