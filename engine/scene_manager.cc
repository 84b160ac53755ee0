/*
 * Keeps the scenes by name and moves from one to the next through a fade. goTo() only notes a
 * target; advance(), called once a frame, fades the old scene out, swaps in show(), which creates
 * the new scene if it does not exist yet, and fades that one in. A scene that is removed leaves
 * its entry at once but stays in ended_ until the next advance().
 */
#include "engine/scene_manager.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

void SceneManager::add(const std::string& name, Factory factory) {
  // Adding a name again replaces only the factory; a scene that already exists stays as it is.
  entries_[name].factory = std::move(factory);
}

std::vector<std::string> SceneManager::names() const {
  std::vector<std::string> names;
  for (const auto& [name, entry] : entries_) names.push_back(name);
  return names;
}

void SceneManager::goTo(const std::string& name, double ms) {
  if (!entries_.contains(name)) throw std::invalid_argument("there is no scene \"" + name + "\"");
  target_ = {name, ms};
}

Scene* SceneManager::currentScene() const {
  const auto found = entries_.find(current_);
  return found == entries_.end() ? nullptr : found->second.scene.get();
}

bool SceneManager::exists(const std::string& name) const {
  const auto found = entries_.find(name);
  return found != entries_.end() && found->second.scene;
}

void SceneManager::advance(double ms) {
  // Scenes that ended since the last call are destroyed here.
  ended_.clear();
  if (step_ == Step::none) {
    if (!target_) return;
    // Without a current scene the fade lasts 0 ms, so part() is 1 at once and the new scene is
    // shown within this same call.
    beginFade(Step::fadeOut, currentScene() ? target_->ms / 2 : 0);
    if (Scene* scene = currentScene()) clock_.guard([&] { scene->hide(Phase::will); });
  } else {
    faded_ += ms;
  }

  if (step_ == Step::fadeOut) {
    if (Scene* scene = currentScene()) scene->view->alpha = float(1 - part());
    if (part() < 1) return;
    hide();
    show();
  }
  if (Scene* scene = currentScene()) scene->view->alpha = float(part());
  if (part() < 1) return;
  step_ = Step::none;
  if (Scene* scene = currentScene()) clock_.guard([&] { scene->show(Phase::did); });
}

void SceneManager::beginFade(Step step, double ms) {
  step_ = step;
  fadeMs_ = ms;
  faded_ = 0;
}

// The comparison also keeps a fade of 0 ms from dividing by zero.
double SceneManager::part() const { return faded_ < fadeMs_ ? faded_ / fadeMs_ : 1; }

void SceneManager::hide() {
  Scene* scene = currentScene();
  if (!scene) return;
  clock_.guard([&] { scene->hide(Phase::did); });
  scene->view->visible = false;
}

// The target can have been replaced since the change began, last by the old scene's own handlers.
void SceneManager::show() {
  // Emptied before a handler of the new scene runs, so that a goTo() from its create() or show()
  // is kept as the next change.
  const Target target = *std::exchange(target_, {});
  current_ = target.name;
  Entry& entry = entries_[target.name];
  beginFade(Step::fadeIn, target.ms / 2);
  if (!entry.scene) create(entry, target.name);
  if (!entry.scene) return;
  entry.scene->view->visible = true;
  entry.scene->view->alpha = 0;
  clock_.guard([&] { entry.scene->show(Phase::will); });
}

void SceneManager::create(Entry& entry, const std::string& name) {
  clock_.guard([&] { entry.scene = entry.factory(); });
  if (!entry.scene) return;
  Scene& scene = *entry.scene;
  // View and timeline are set before create(), which can then use them; the factory has to do
  // without.
  scene.view = layer_->group();
  scene.view->name = name;
  scene.time = make<Timeline>(clock_);
  scene.view->timeline = scene.time;
  clock_.guard([&] { scene.create(); });
}

void SceneManager::remove(const std::string& name) {
  const auto found = entries_.find(name);
  if (found == entries_.end() || !found->second.scene || name == current_) return;
  // It no longer exists for its own handler.
  std::unique_ptr<Scene> scene = std::move(found->second.scene);
  clock_.guard([&] { scene->destroy(); });
  end(std::move(scene));
}

void SceneManager::removeHidden() {
  for (const auto& [name, entry] : entries_) remove(name);
}

void SceneManager::clear() {
  for (auto& [name, entry] : entries_) {
    if (entry.scene) end(std::move(entry.scene));
  }
  ended_.clear();
  current_.clear();
  target_.reset();
  step_ = Step::none;
}

// The timeline is ended and the view removed right away; only the object itself lives on.
void SceneManager::end(std::unique_ptr<Scene> scene) {
  scene->time->end();
  scene->view->remove();
  ended_.push_back(std::move(scene));
}

}  // namespace engine
