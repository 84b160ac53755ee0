#pragma once

#include "shell/scene.h"

namespace menu {

class IntroCardScene : public shell::GameScene {
 public:
  explicit IntroCardScene(shell::Game& game, std::string battleScene = "loadplaynow")
      : GameScene(game, "textscreen"), battleScene_(std::move(battleScene)) {}

 protected:
  void build() override;
  void opened() override;

 private:
  struct Subject {
    shell::Mode mode;
    shell::LevelIdentity level;  // 99 throughout where the text is the same for all levels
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

  std::string battleScene_;
  engine::Ref<engine::Node> topline_, bottomline_, picture_;
};

}  // namespace menu
