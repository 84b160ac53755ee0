#pragma once

#include "levelcreator/page.h"
#include "modes/map_chooser.h"

namespace levelcreator {

// Step 2: the campaign map whose paths the level uses.
class PathScreen : public Page {
 public:
  PathScreen(shell::Game& game, std::shared_ptr<modes::MapPaths> paths)
      : Page(game, scenes::path, scenes::home), paths_(std::move(paths)) {}

 protected:
  void addContent() override;
  void closed() override { maps_.reset(); }

 private:
  void choose(int map);

  std::shared_ptr<modes::MapPaths> paths_;
  std::unique_ptr<modes::MapChooser> maps_;
};

}  // namespace levelcreator
