// What every scene of the game does alike: it names its back target, opens and closes the button lock, and
// reports errors.
#pragma once

#include "engine/scenes.h"
#include "shell/game.h"

namespace shell {

class GameScene : public engine::Scene {
 public:
  // `returnTo`: where the back key leads, as in `SceneState`.
  GameScene(Game& game, std::string name, std::string returnTo = scene::mainMenu)
      : game(game), name_(std::move(name)), returnTo_(std::move(returnTo)) {}

  // Override built, opened, closing and closed rather than these.
  void show(engine::Phase phase) final;
  void hide(engine::Phase phase) final;
  void error(const std::string& message, const std::string& stack) override;

 protected:
  virtual void build() {}    // before the fade-in
  virtual void opened() {}   // fully shown; the lock is open
  virtual void closing() {}  // before the fade-out; the lock is closed
  virtual void closed() {}   // gone; the view is emptied afterwards

  // The player is asked whether to leave, and nothing may happen behind the question. Then the player stays.
  virtual void asked() {}
  virtual void stayed() {}

  // Opens the button lock again after an action that stays in this scene.
  void reopenLater(double ms);

  // Effects and voices end with their scene, unless the next one belongs to what is being said.
  bool keepsSounds = false;
  // The relay shows its target within a frame. These scenes take input at once then, while they still fade
  // in.
  bool appearsSoftly = false;
  Game& game;

 private:
  friend class Game;  // asks the question
  void appear();

  std::string name_, returnTo_;
  double builtAt_ = 0;
};

}  // namespace shell
