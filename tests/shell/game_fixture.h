// The game on the virtual clock, without a window and with folders of its own. Tests add the scenes that they
// need.
#pragma once

#include <memory>
#include <nlohmann/json.hpp>

#include "shell/game.h"
#include "tests/engine/services_fixture.h"
#include "tests/folders.h"

class GameTest : public ServicesTest {
 protected:
  GameTest() {
    options.resources = folders::resources();
    options.language = plainOptions().language;
    options.date = plainOptions().date;
  }
  ~GameTest() override { shell.reset(); }

  // As at the next start: the files stay.
  shell::Game& begin() {
    shell.reset();
    start();
    shell = std::make_unique<shell::Game>(*game);
    return *shell;
  }

  engine::Json saved(const std::string& name) {
    return engine::Json::parse(contentOf(folder / "documents" / name), nullptr, false);
  }

  std::unique_ptr<shell::Game> shell;
};
