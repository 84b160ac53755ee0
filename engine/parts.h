// How the engine builds its parts; only the engine itself and its tests need this. The game uses the
// interfaces in engine.h.
//
// Everything here lives on the game thread and reports through `time`, the engine's own timeline, so that a
// listener never runs inside the call that registered it.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/engine.h"

namespace engine {

// Creates the folders of documents and temporary files.
std::unique_ptr<Files> makeFiles(const Options& options);

// `withDevice` false: silent, and no audio device is touched.
std::unique_ptr<Audio> makeAudio(const Files& files, const Ref<Timeline>& time, bool withDevice);

// `isPatient`: the game stands still until a quick server has answered, so that it is the same every time.
std::unique_ptr<Network> makeNetwork(Files& files, const Ref<Timeline>& time, bool isPatient);

// What the engine and its services need of the dialogs beyond what the game sees. Input comes here first.
class NativeDialogs : public Dialogs {
 public:
  // True: taken. Key names are the lower-case names of SDL ("return", "backspace", "left"), "back" for
  // Escape.
  virtual bool key(const KeyEvent& event) = 0;
  virtual bool type(const std::string& text) = 0;
  // A finger goes down anywhere; called before the display tree gets the touch. A text field that it misses
  // ends its editing.
  virtual void fingerDown(float x, float y) = 0;

  // An alert or a video covers the game. It takes all touches of the display tree by itself.
  virtual bool isCovered() const = 0;
  // Runs when something begins to cover the game: touches under way are to be cancelled.
  std::function<void()> onCovered;

  // An empty group above the game and the text fields, with a shade behind it. It gets all keys.
  virtual Ref<Group> openCover(std::function<void(const std::string& key)> onKey) = 0;
  virtual void closeCover(const Ref<Group>& cover) = 0;
};

// `layer` is the display's layer above everything; the dialogs draw into it.
std::unique_ptr<NativeDialogs> makeDialogs(Stage& stage, const Ref<Group>& layer, const Ref<Timeline>& time);

struct Services {
  std::unique_ptr<Device> device;
  std::unique_ptr<Analytics> analytics;
  std::unique_ptr<Store> store;
  std::unique_ptr<RewardedVideo> video, secondVideo;
};
// The services use `files`, `dialogs` and `time` as long as they live.
Services makeServices(const Options& options, Files& files, NativeDialogs& dialogs,
                      const Ref<Timeline>& time);

}  // namespace engine
