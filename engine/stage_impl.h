// The display as the engine builds it; the game sees its `Stage`.
//
//   StageImpl stage(options);          // opens the window, or draws off screen, or does not draw at all
//   every logic frame:  stage.advance(1000.0 / 60);
//   every picture:      stage.draw();
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/engine.h"

namespace engine {

class EmitterDesigns;
class PictureDecoder;
class Pictures;
class Renderer;
class Window;

class StageImpl final : public Stage {
 public:
  // Uses the display, size, title and resources of the options. Throws std::runtime_error with a clear line
  // when there is no display or no OpenGL.
  explicit StageImpl(const Options& options);
  ~StageImpl() override;

  // Above everything else; the native dialogs draw into it.
  Ref<Group> native;
  // Holds `behind`, `scenes`, `top` and `native` in this order; where the search for touched objects begins.
  const Ref<Group>& root() const { return root_; }

  // Moves sprites and emitters on, each unless its timeline is paused, and lets go of what has been removed
  // since the last call.
  void advance(double ms);
  void draw();
  // Both draw once more. False when it failed, also without a display.
  bool savePicture(const std::string& path);                                      // PNG
  bool capture(const Ref<Group>& group, const std::string& path, float quality);  // JPEG, quality 0 to 1
  void collectGarbage();

  // Content units of a place in the window, given as SDL reports the mouse.
  Point fromWindow(float x, float y) const;

  // The touch dispatcher answers these.
  std::function<void(const Ref<Node>& object, int touchId)> onSetFocus;
  void setFocus(const Ref<Node>& object, int touchId) override {
    if (onSetFocus) onSetFocus(object, touchId);
  }

  // Runs the callbacks of display objects (removed, sequence ended); the engine catches here what they throw.
  std::function<void(const Callback&)> guard = [](const Callback& callback) { callback(); };

  // For the display objects.
  Pictures& pictures() { return *pictures_; }
  EmitterDesigns& designs() { return *designs_; }
  Renderer* renderer() { return renderer_.get(); }  // none without a display
  void animate(Node& node);  // calls its `advance` until it is removed or says it rests
  void forget(Node& node);   // it has been removed

 private:
  static bool isStopped(const Node& node);
  void letGoOfRemoved();
  void render(Node& node, const Matrix& parent, Color ground);

  std::unique_ptr<Window> window_;
  std::unique_ptr<PictureDecoder> decoder_;
  std::unique_ptr<Pictures> pictures_;
  std::unique_ptr<EmitterDesigns> designs_;
  std::unique_ptr<Renderer> renderer_;
  Ref<Group> root_;
  std::vector<Ref<Node>> moving_, removed_;
};

}  // namespace engine
