// A battle's scene: plays what the order asks for and leaves nothing behind.
#pragma once

#include "battle/battle.h"
#include "shell/scene.h"

namespace battle {

class LevelScene : public shell::GameScene {
 public:
  LevelScene(shell::Game& game, std::string name, Planner planner)
      : GameScene(game, std::move(name)), planner_(std::move(planner)) {}
  void error(const std::string& message, const std::string& stack) override;

  // Null before the scene is built, after it has been left, and when its level cannot be played.
  Battle* battle() { return battle_.get(); }
  void start();  // the first tap

 protected:
  void build() override;
  void opened() override;
  void closing() override;
  void closed() override;
  void asked() override;
  void stayed() override;

 private:
  void prepare();
  void tellStory();

  Planner planner_;
  std::unique_ptr<Battle> battle_;
  Ref<engine::Node> topoverlay_;
  std::optional<int> tap_;  // the finger that has come down on it
  Staging staging_;
  shell::ButtonLock::Hold story_;  // while it is told
  bool isAlertOpen_ = false;
};

// A kind of battle and the way to it. Orders name it, and so is its scene called.
void registerBattle(shell::Game& game, const std::string& name, shell::BattleWay way, Planner planner);

}  // namespace battle
