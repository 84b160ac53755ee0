// The platform that the game runs on. It knows no game.
#pragma once

#include <functional>
#include <memory>
#include <random>
#include <string>

#include "engine/audio.h"
#include "engine/dialogs.h"
#include "engine/display.h"
#include "engine/files.h"
#include "engine/network.h"
#include "engine/scenes.h"
#include "engine/services.h"
#include "engine/timeline.h"

namespace engine {

struct Options {
  int width = 640, height = 960;  // of the window in pixels
  // window: on the desktop. offscreen: draws, but shows nothing. none: does not draw at all.
  enum class Display { window, offscreen, none } display = Display::window;
  std::string title = "Ordvane";
  std::string icon;                             // of the window; a picture in `resources`
  std::string resources, documents, temporary;  // folders; empty documents and temporary: the user's own
  std::string moreResources;                    // a second folder, for what `resources` does not hold
  std::string language;                         // empty: the system's
  std::string platform;                         // "Android"; empty: what it is
  std::string date;                             // "2026-12-24"; empty: today
  Insets insets;
  unsigned seed = 0;  // 0: from the clock
  bool sound = true;
  int killInSave = 0;  // ends the process in the middle of the Nth save, for tests
};

enum class SystemEvent { start, exit, suspend, resume };

struct KeyDetails {
  bool shift = false, command = false;  // held with it; Ctrl is the command key, and Cmd on a Mac
  bool isRepeat = false;                // the key is still down; the system repeats it
};

struct KeyEvent {
  std::string name;  // "back" for Escape and the back key
  bool down = false;
  KeyDetails details;
};

class Engine {
 public:
  static std::unique_ptr<Engine> start(
      const Options& options);  // throws std::runtime_error with a clear line
  virtual ~Engine() = default;

  // Runs in real time until the game ends.
  virtual void run() = 0;
  // For tests and tools: one logic frame on the virtual clock, and drawing.
  virtual void frame() = 0;
  virtual void draw() = 0;
  virtual bool savePicture(const std::string& path) = 0;  // PNG of the last drawn frame, at window size
  virtual bool isRunning() const = 0;
  virtual void quit() = 0;  // delivers SystemEvent::exit first

  // Input as from a player, in content units.
  virtual void touch(TouchPhase phase, float x, float y, int id = 1) = 0;
  virtual void key(const std::string& name, bool down, const KeyDetails& details = {}) = 0;
  virtual void type(const std::string& text) = 0;
  virtual void system(SystemEvent event) = 0;

  double now() const { return time->now(); }  // ms since the start
  int random(int lowest, int highest) {       // both ends included
    return std::uniform_int_distribution<int>(lowest, highest)(generator);
  }

  // JPEG of a group as it shows on the visible screen, on black. False when it failed.
  virtual bool capture(const Ref<Group>& group, Folder folder, const std::string& file, float quality) = 0;

  virtual Ref<Timeline> newTimeline() = 0;
  // Every transition of every timeline; scene fades and sound fades are not among them.
  virtual void cancelAllTransitions() = 0;
  // Frees textures and sounds that nothing uses.
  virtual void collectGarbage() = 0;

  // Hears of everything that a callback threw, before the shown scene does.
  std::function<void(const std::string& message, const std::string& stack)> onError;
  std::function<bool(const KeyEvent&)> onKey;  // true: handled
  std::function<void(SystemEvent)> onSystem;

  Ref<Timeline> time;  // runs as long as the application; never paused
  std::mt19937 generator;

  std::unique_ptr<Stage> stage;
  std::unique_ptr<Scenes> scenes;
  std::unique_ptr<Audio> audio;
  std::unique_ptr<Files> files;
  std::unique_ptr<Network> network;
  std::unique_ptr<Dialogs> dialogs;
  std::unique_ptr<Device> device;
  std::unique_ptr<Analytics> analytics;
  std::unique_ptr<Store> store;
  std::unique_ptr<RewardedVideo> video, secondVideo;
};

}  // namespace engine
