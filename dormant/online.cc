/*
 * Logs a player in, keeps one text in a snapshot, and sends scores and achievements, with results
 * handled in callbacks. The log-in repeats on a timer until an answer carries true, and the
 * honours check its flag before they send anything. A call that finds the player logged out
 * triggers an attempt and is dropped, not queued, unless the flag is set by the time the attempt
 * returns. The cloud text does not depend on this flag: it asks its own client whether it is
 * connected.
 */
#include "dormant/online.h"

#include <algorithm>

namespace dormant {

using engine::Json;

void NetworkLogIn::start() {
  attempt();
  tryAgainLater();
}

void NetworkLogIn::attempt() {
  // A sign-in window or an answer without data changes nothing, so the timer goes on. True stops
  // the repetition, and false starts a new wait of 10 s.
  network_.init("gamecenter", [this](const GameNetwork::Answer& answer) {
    if (answer.type == "showSignIn" || !answer.data) return;
    if (*answer.data) {
      isLoggedIn_ = true;
      if (retry_) retry_->cancel();
    } else {
      tryAgainLater();
    }
  });
}

void NetworkLogIn::tryAgainLater() {
  // The old timer goes first, so that no two repetitions run side by side.
  if (retry_) retry_->cancel();
  // The tick looks at the flag as well, for a success that comes before the timer exists: in
  // `start`, an attempt answered at once finds no `retry_` to cancel, and the first tick stops the
  // timer instead.
  retry_ = time_->every(10000, [this] { isLoggedIn_ ? retry_->cancel() : attempt(); });
}

constexpr const char* snapshot = "ordvanesavedata";

void CloudSave::start() {
  // The first event without an error logs in with true, whatever its phase. After that, just
  // "logged in" leads to a call, with false. Errors leave `isFirstTime_` as it is.
  client_.start([this](const GamesClient::Event& event) {
    if (event.isError) return;
    if (std::exchange(isFirstTime_, false)) {
      client_.logIn(true);
    } else if (event.phase == "logged in") {
      client_.logIn(false);
    }
  });
}

// The contents are tested but not used: they tell that the snapshot could be opened, and without
// them nothing is saved. The text is copied into the callback, which may run after the caller's
// string is gone.
void CloudSave::write(const std::string& text) {
  if (!client_.isConnected()) return;
  client_.open(snapshot, true, [this, text](const auto& contents) {
    if (contents) client_.save(snapshot, text, std::string("Save slot ") + snapshot);
  });
}

void CloudSave::read(std::function<void(const std::string&)> then) {
  if (!client_.isConnected()) return;
  client_.open(snapshot, false, [then = std::move(then)](const auto& contents) {
    if (contents) then(*contents);
  });
}

// Achievements by number: Sol's worlds from 1, then these, then Kepler's worlds.
enum Achievement { playedRandom = 21, playedEndless, playedOwnLevel, keplerWorlds, keplerUnlocked = 44 };

// Numbers 1 to 20 are Sol's worlds and 24 to 43 Kepler's: 24 - 24 + 1 is world 1, and 43 gives
// world 20. A world counts once all its levels are mastered; one that the record does not have
// counts as not reached.
bool Honours::hasReached(int achievement) const {
  switch (achievement) {
    case playedRandom:
      return game_.run.older.playedRandomLevel;
    case playedEndless:
      return game_.run.older.playedEndlessLevel;
    case playedOwnLevel:
      return false;  // nothing has ever given it
    case keplerUnlocked:
      // Judged by the system the player is in now, not by a stored mark.
      return game_.record.position.system == progress::kepler;
  }
  const bool isKepler = achievement >= keplerWorlds;
  const int system = isKepler ? progress::kepler : progress::sol;
  const progress::World* world =
      game_.record.world({1, system, isKepler ? achievement - keplerWorlds + 1 : achievement});
  return world && std::count(world->mastered.begin(), world->mastered.end(), true) >= progress::levelsInWorld;
}

bool Honours::isLoggedIn() {
  if (!logIn_.isLoggedIn()) logIn_.attempt();
  return logIn_.isLoggedIn();
}

// An answer of another type ends the matter silently: `then` does not run and the caller is not
// told.
void Honours::request(const std::string& type, const Json& what, engine::Callback then) {
  network_.request(type, what, [type, then = std::move(then)](const GameNetwork::Answer& answer) {
    if (answer.type == type && then) then();
  });
}

void Honours::loadScores(engine::Callback then) {
  if (!isLoggedIn()) return;
  request("loadScores",
          {{"leaderboard",
            {{"category", game_.setting("leaderboardId")},
             {"playerScope", "Global"},
             {"timeScope", "AllTime"},
             {"range", {1, 20}}}}},
          std::move(then));
}

void Honours::submitScore() {
  // The log-in is tested first, so even a call without a score to send can start an attempt.
  if (!isLoggedIn() || game_.record.totalGameHighScore <= 0) return;
  request("setHighScore",
          {{"localPlayerScore",
            {{"category", game_.setting("leaderboardId")}, {"value", game_.record.totalGameHighScore}}}});
}

void Honours::showLeaderboard() {
  // The window opens from the answer to the scores, so it stays shut if they do not arrive.
  loadScores([this] {
    network_.show("leaderboards", {{"leaderboard", {{"category", game_.setting("leaderboardId")}}}});
  });
}

void Honours::showAchievements() {
  if (!isLoggedIn()) return;
  request("loadAchievements", Json::object(), [this] {
    network_.show("achievements", {{"leaderboard", {{"category", game_.setting("leaderboardId")}}}});
  });
}

void Honours::unlock(int achievement) {
  if (!isLoggedIn()) return;
  // Pads to four digits: 10000 + 7 is "10007", and without its first character "0007".
  const std::string number = std::to_string(10000 + achievement).substr(1);
  request("unlockAchievement", {{"achievement",
                                 {{"identifier", game_.setting("achievementPrefix") + number},
                                  {"percentComplete", 100},
                                  {"showsCompletionBanner", true}}}});
}

// A few at a time, so that each can be seen.
void Honours::unlockReached() {
  // Places count from 0 within each group. Achievements 1 to 4 wait 0, 5, 10 and 15, and 5 to 23
  // wait 20; Kepler's 24 to 27 wait 5, 5, 10 and 15, the rest 20.
  const auto delayOf = [](int achievement) {
    const int place = achievement < keplerWorlds ? achievement - 1 : achievement - keplerWorlds;
    constexpr double first[] = {0, 5, 10, 15}, firstOfKepler[] = {5, 5, 10, 15};
    return place > 3 ? 20 : (achievement < keplerWorlds ? first : firstOfKepler)[place];
  };
  // Nothing here remembers what was sent before: each call goes through all that are reached
  // again. The log-in is checked in `unlock`, so for a delayed one when its timer fires.
  for (int achievement = 1; achievement <= achievements; ++achievement) {
    if (!hasReached(achievement)) continue;
    if (const double delay = delayOf(achievement); delay > 0) {
      game_.engine.time->after(delay, [this, achievement] { unlock(achievement); });
    } else {
      unlock(achievement);
    }
  }
}

}  // namespace dormant
