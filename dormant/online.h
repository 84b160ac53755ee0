// What an older edition does with a network of players and with saves in the cloud.
#pragma once

#include <string>

#include "dormant/game_services.h"
#include "shell/game.h"

namespace dormant {

// Logs the player in, again every 10 s until it works.
class NetworkLogIn {
 public:
  NetworkLogIn(GameNetwork& network, const engine::Ref<engine::Timeline>& time)
      : network_(network), time_(time) {}
  void start();    // with the game
  void attempt();  // once
  void forget() { isLoggedIn_ = false; }
  bool isLoggedIn() const { return isLoggedIn_; }

 private:
  void tryAgainLater();

  GameNetwork& network_;
  engine::Ref<engine::Timeline> time_;
  engine::Ref<engine::Timer> retry_;
  bool isLoggedIn_ = false;
};

// One text of the player's in the cloud.
class CloudSave {
 public:
  explicit CloudSave(GamesClient& client) : client_(client) {}
  void start();
  void write(const std::string& text);
  // `then` does not run when there is nothing to read.
  void read(std::function<void(const std::string& text)> then);

 private:
  GamesClient& client_;
  bool isFirstTime_ = true;
};

// The leaderboard and 44 achievements. Whoever is not logged in is asked to log in instead.
class Honours {
 public:
  static constexpr int achievements = 44;

  Honours(shell::Game& game, GameNetwork& network, NetworkLogIn& logIn)
      : game_(game), network_(network), logIn_(logIn) {}
  void loadScores() {
    loadScores([] {});
  }
  void submitScore();
  void showLeaderboard();
  void showAchievements();
  void unlock(int achievement);
  void unlockReached();

 private:
  bool isLoggedIn();
  void loadScores(engine::Callback then);
  void request(const std::string& type, const engine::Json& what, engine::Callback then = {});
  bool hasReached(int achievement) const;

  shell::Game& game_;
  GameNetwork& network_;
  NetworkLogIn& logIn_;
};

}  // namespace dormant
