// The scene "level": finds out what is to be played, runs its battle and leaves nothing behind.
#pragma once

#include "battle/battle.h"
#include "shell/scene.h"

namespace battle {

// What outlives a battle, so that a retry can play the same again.
struct Kept {
  std::unique_ptr<campaign::LevelData> data;
  RandomDraw random;
};

class LevelScene : public shell::GameScene {
 public:
  LevelScene(shell::Game& game, std::shared_ptr<Kept> kept, OverlaysFactory overlays);
  bool error(const std::string& message, const std::string& stack) override;

  // Null before the scene is built, after it has been left, and when its level cannot be played.
  Battle* battle() { return battle_.get(); }
  void start();  // the first tap

 protected:
  void build() override;
  void opened() override;
  void closing() override;
  void closed() override;

 private:
  Level findLevel();
  void showTapText();
  void blinkTapText(bool out);

  std::shared_ptr<Kept> kept_;
  OverlaysFactory overlays_;
  std::unique_ptr<Battle> battle_;
  Ref<engine::Node> topoverlay_;
  std::optional<int> tap_;  // the finger that has come down on it
  bool isAlertOpen_ = false;
};

void registerScenes(shell::Game& game, OverlaysFactory overlays);

}  // namespace battle
