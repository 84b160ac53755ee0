// Starts the game in a window.
#include <cstring>
#include <iostream>

#include "game_scenes.h"
#include "shell/game.h"

int main(int count, char** arguments) try {
  engine::Options options;
  options.resources = RESOURCES_DIR;
  for (int i = 1; i + 1 < count; i += 2) {
    if (!std::strcmp(arguments[i], "--documents")) options.documents = arguments[i + 1];
    if (!std::strcmp(arguments[i], "--language")) options.language = arguments[i + 1];
  }
  auto engine = engine::Engine::start(options);
  shell::Game game(*engine);
  registerAllScenes(game);
  game.begin();
  engine->run();
  return 0;
} catch (const std::exception& error) {
  std::cerr << "ordvane: " << error.what() << "\n";
  return 1;
}
