// The game as an earlier edition started it: with saves of its own, a network of players, banners, and a back
// key that always asks.
#pragma once

#include <memory>

#include "dormant/online.h"

namespace dormant {

// For the game that an `OlderStart` is made for.
shell::StartRules olderStartRules(const engine::Engine& engine);

class OlderStart {
 public:
  explicit OlderStart(shell::Game& game);  // before the game's first frame

  const std::shared_ptr<CallRecord> calls = std::make_shared<CallRecord>();
  const std::unique_ptr<GameNetwork> network;
  const std::unique_ptr<GamesClient> client;
  const std::unique_ptr<BannerAds> ads;
  NetworkLogIn logIn;
  CloudSave cloud;
  Honours honours;
  bool adson = true;

 private:
  bool onKey(const engine::KeyEvent& event);
  void hop();
  void onSystem(engine::SystemEvent event);
  void onVideo(engine::VideoEvent::Phase phase);

  shell::Game& game_;
  engine::Ref<engine::Timer> hop_;
};

}  // namespace dormant
