// The sound service: named effects and voices on channels 4 to 32, music on channels 1 to 3.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/audio.h"
#include "progress/universe.h"

namespace shell {

class Game;

inline constexpr int menuMusicChannel = 1, levelMusicChannel = 2, endMusicChannel = 3, firstEffectChannel = 4;

class SoundService {
 public:
  explicit SoundService(Game& game) : game_(game) {}
  void init();  // loads the named sounds, once

  // Plays a named sound on the lowest free channel and returns it, 0 when none is free. It does not look at
  // the player's switches: `effect` and `voice` do.
  int play(const std::string& name, float volume = 1, bool loop = false);
  int effect(const std::string& name, float volume = 1);  // once in the same moment
  int voice(const std::string& name, float volume = 1);   // repeats itself seldom
  int answer(const std::string& name);                    // a voice that answers the player every time
  // In a battle `voice` and `answer` wait until the last sentence has ended, and return 0 then. What still
  // waits when this is called is never said.
  void dropWaiting();
  // Reports the clip's end. 0, and no report, when it could not be played.
  int playlevelvoice(const std::string& name, engine::Callback onComplete);

  // Chooses the music of all three channels anew: mystic mode first, then the star system. Music that plays
  // goes on, unless a change was flagged. Starts the menu music where the player wants music.
  void lookupmusic(const progress::LevelIdentity& place);
  // The battle's music and that of its end: each fades in from its beginning, the others out. Nothing happens
  // when the player wants no music.
  void playLevelMusic(bool atOnce = false);  // atOnce: without fading, and everything else stops
  void playEndMusic();

  // Lets the battle's music fade out (`outMs`) and the menu's fade in (`inMs`), as the player's switch says.
  void handOverToMenuMusic(double inMs, double outMs = 1000);

  bool hearsSwitches = true;  // the player's, for effects and voices

  void stopEffects();  // channels 4 to 32
  void dispose();      // frees the named sounds for the rest of the run; playing them does nothing then

 private:
  struct Track {
    int channel;
    engine::Ref<engine::Sound> sound;
  };
  struct Waiting {
    double begin;
    engine::Ref<engine::Timer> turn;
  };
  int start(const std::string& name, float volume, engine::PlayOptions options);
  bool speaks() const;
  // After what is being said. Its pause counts from now, or from when it is spoken.
  int say(const std::string& name, float volume, bool countsFromNow);
  double pauseOf(const std::string& name) const;  // ms since it was last started
  bool renew(Track& track, const std::string& file, bool changed);
  void changeMusicTo(const Track& track, double inMs);

  Game& game_;
  bool isInitialised_ = false;
  std::map<std::string, std::vector<engine::Ref<engine::Sound>>> sfx_;  // the next wording first
  std::map<std::string, double> lastStart_;
  double silentFrom_ = 0;  // all sentences have been spoken then, also those that wait
  std::vector<Waiting> waiting_;
  Track maintheme_{menuMusicChannel, {}}, levelmusic_{levelMusicChannel, {}},
      endleveltheme_{endMusicChannel, {}};
};

}  // namespace shell
