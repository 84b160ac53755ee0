/*
 * Declares the page for a level's own values, whose pictures and number texts are dropped on
 * closing.
 */
#pragma once

#include <memory>
#include <vector>

#include "levelcreator/enemy_pictures.h"
#include "levelcreator/page.h"

namespace levelcreator {

// Step 3: what holds for the whole level.
class SettingsScreen : public Page {
 public:
  explicit SettingsScreen(shell::Game& game) : Page(game, scenes::settings, scenes::path) {}

 protected:
  void addContent() override;
  // `addContent` appends to `numbers_`; were it not emptied, a second opening would make
  // `showNumbers` index past the settings.
  void closed() override {
    numbers_.clear();
    enemies_.reset();
  }
  void leave() override { goOn(scenes::path); }

 private:
  Ref<Group> addShelf(float y);
  void showNumbers();
  void showEnemies();
  void showWeapons();

  std::vector<Ref<engine::Text>> numbers_;
  std::unique_ptr<EnemyPictures> enemies_;
  Ref<Group> enemyRow_, weaponRow_;
};

}  // namespace levelcreator
