#pragma once

#include "shell/scene.h"

namespace menu {

// Tells about the level that follows, and starts its battle. The card outlives its scene: it covers the
// screen until the battle behind it is ready and the player taps.
class IntroCardScene : public shell::GameScene {
 public:
  explicit IntroCardScene(shell::Game& game) : GameScene(game, "textscreen") {}

 protected:
  void build() override;
  void opened() override;

 private:
  struct Subject {
    shell::Mode mode;
    shell::LevelIdentity level;  // the random one where the text is the same for all levels
    std::string number;          // empty: none is shown
  };
  Subject subject() const;
  static std::string pictureFile(const shell::LevelIdentity& level);

  void addLines();
  void addTexts(const Subject& level);
  void addPicture(const Subject& level);
  float headY() const;  // above the first line
  float footY() const;  // of the hourglass and of the text that asks for a tap
  void reveal();
  void start();

  engine::Ref<engine::Node> ground_, topline_, bottomline_, picture_;
};

}  // namespace menu
