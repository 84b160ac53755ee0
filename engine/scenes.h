// Scenes and their changes.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/display.h"
#include "engine/timeline.h"

namespace engine {

class Engine;

enum class Phase { will, did };

// A scene draws into its view and runs on its own timeline. Both end when the scene is removed; a scene that
// is only hidden keeps them.
class Scene {
 public:
  virtual ~Scene() = default;

  virtual void create() {}
  virtual void show(Phase) {}
  virtual void hide(Phase) {}
  virtual void destroy() {}
  // A callback threw this while the scene was the current one.
  virtual void error(const std::string& /*message*/, const std::string& /*stack*/) {}

  Ref<Group> view;
  Ref<Timeline> time;
};

// A change of T ms: old hide "will", old fades out (T/2), old hide "did", new create if needed, new show
// "will", new fades in (T/2), new show "did". It runs after the current dispatch ends, so handlers may finish
// with their button. A second change replaces the pending target; every scene gets matching pairs.
class Scenes {
 public:
  virtual ~Scenes() = default;
  using Factory = std::function<std::unique_ptr<Scene>()>;

  virtual void add(const std::string& name, Factory factory) = 0;
  virtual std::vector<std::string> names() const = 0;
  virtual void goTo(const std::string& name, double ms = 0) = 0;
  // Drops a hidden scene with all it owns; its next show creates it afresh. Never touches the shown one.
  virtual void remove(const std::string& name) = 0;
  virtual void removeHidden() = 0;
  // Drops every scene, the shown one too, without calling its handlers: for the end of the game.
  virtual void clear() = 0;

  virtual std::string current() const = 0;  // the shown scene's name, empty before the first
  virtual Scene* currentScene() const = 0;
  virtual bool isChanging() const = 0;
  virtual bool exists(const std::string& name) const = 0;  // it has been created and not removed
};

}  // namespace engine
