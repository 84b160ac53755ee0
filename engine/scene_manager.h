// Shows one scene after the other. The game sees only its `Scenes`.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/clock.h"
#include "engine/scenes.h"

namespace engine {

class SceneManager final : public Scenes {
 public:
  // The scenes' views go into `layer`. The fades have a time of their own: nobody can pause or cancel them.
  SceneManager(const Ref<Group>& layer, Clock& clock) : layer_(layer), clock_(clock) {}
  ~SceneManager() override { clear(); }

  // Once a frame, outside every callback: what the game asked for since the last time begins here.
  void advance(double ms);

  void add(const std::string& name, Factory factory) override;
  std::vector<std::string> names() const override;
  void goTo(const std::string& name, double ms = 0) override;
  void remove(const std::string& name) override;
  void removeHidden() override;
  void clear() override;
  std::string current() const override { return current_; }
  Scene* currentScene() const override;
  bool isChanging() const override { return step_ != Step::none || target_; }
  bool exists(const std::string& name) const override;

 private:
  struct Entry {
    Factory factory;
    std::unique_ptr<Scene> scene;
  };
  struct Target {
    std::string name;
    double ms;
  };
  enum class Step { none, fadeOut, fadeIn };

  void beginFade(Step step, double ms);
  double part() const;  // of the fade, 0 to 1
  void hide();
  void show();
  void create(Entry& entry, const std::string& name);
  void end(std::unique_ptr<Scene> scene);

  Ref<Group> layer_;
  Clock& clock_;
  std::map<std::string, Entry> entries_;
  std::string current_;
  std::optional<Target> target_;
  Step step_ = Step::none;
  double fadeMs_ = 0, faded_ = 0;
  std::vector<std::unique_ptr<Scene>> ended_;  // one of their own callbacks may still be running
};

}  // namespace engine
