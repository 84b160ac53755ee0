// The level selection of an older edition: a map of planets, and the levels of the one that is chosen.
#pragma once

#include <memory>

#include "dormant/level_list.h"
#include "dormant/planet_view.h"
#include "shell/scene.h"

namespace dormant {

class PlanetMap : public shell::GameScene {
 public:
  explicit PlanetMap(shell::Game& game) : GameScene(game, "levelselection_system", "mainmenu") {}

 protected:
  void build() override;
  void opened() override;
  void closed() override;

 private:
  void addBottomBar();
  void addTopBar();
  Ref<engine::Sprite> addButton(const std::string& name, const engine::Sheet& sheet, int firstFrame, float x,
                                float y, engine::Callback action);
  void pressed(const std::string& name);
  void showPosition();
  void showBalance();

  void chooseWorld(int world);
  void chooseLevel(int level);
  void showLevels(bool shown);
  void fillLevels();
  void start();

  progress::World* world();  // the current one's state
  const SystemInfo& system() const;

  std::vector<GalaxyInfo> galaxies_;
  std::unique_ptr<PlanetView> planets_;
  std::unique_ptr<LevelList> levels_;
  Ref<Group> overlay_, topBar_;
  Ref<engine::Sprite> tabs_[4], thumbnail_;
  Ref<engine::Text> position_[4], nanites_;
  bool showsLevels_ = false;
};

}  // namespace dormant
