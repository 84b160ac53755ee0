// The main menu of the earlier game: names that come and go in the stars, a round start button, and three
// requests to the player.
#pragma once

#include <memory>

#include "dormant/tile_map.h"
#include "shell/scene.h"

namespace dormant {

using engine::Group;
using engine::Ref;

class OldMenu : public shell::GameScene {
 public:
  // The first showing in a run begins with a letter to the testers and with the makers' names.
  OldMenu(shell::Game& game, std::shared_ptr<bool> isFirst)
      : GameScene(game, "mainmenu", "nil"), isFirst_(std::move(isFirst)) {}

 protected:
  void build() override;
  void opened() override;
  void closed() override;

 private:
  // What the names do, one step after the other.
  struct Step {
    Ref<engine::Node> node;
    engine::Property property;
    float value;
    double ms, delay;
  };

  void addStartButton();
  void addKeys();
  void drift();
  void showLetter();
  void closeLetter(const Ref<Group>& letter);
  void playNames(const std::vector<Step>& steps, size_t next = 0);
  void showButtons();
  void pulse(bool on);
  void start();

  std::shared_ptr<bool> isFirst_;
  std::unique_ptr<TileMap> map_;
  Ref<engine::Emitter> nebula_, stars_;
  float nebulaStep_ = 2;
  Ref<engine::Image> names_[2], title_;
  Ref<Group> start_;
  Ref<engine::Sprite> startGlow_, keys_[3];
  Ref<engine::Emitter> startLight_;
  Ref<engine::Sound> letterMusic_;
};

}  // namespace dormant
