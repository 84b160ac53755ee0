// Starts the game in a window.
#include <iostream>
#include <stdexcept>
#include <string>

#include "game_scenes.h"
#include "shell/already_open.h"
#include "shell/game.h"

// The try spans the whole body, so a std::exception from the options, the start or the game ends
// in a message and exit code 1.
int main(int count, char** arguments) try {
  engine::Options options;
  options.resources = engine::programsResources();
  options.icon = "Icon-xxxhdpi.png";
  for (int i = 1; i < count; i += 2) {
    const std::string name = arguments[i];
    std::string* option = name == "--documents"  ? &options.documents
                          : name == "--language" ? &options.language
                                                 : nullptr;
    // Options come in pairs. With --language alone count is 2 and i + 1 equals it, so the missing
    // value is refused before it is read.
    if (!option || i + 1 == count)
      throw std::runtime_error("the options are --language de and --documents FOLDER");
    *option = arguments[i + 1];
  }
  auto engine = engine::Engine::start(options);
  if (engine->files->isTaken()) {
    shell::sayAlreadyOpen(*engine);
    engine->run();
    return 1;
  }
  // Declared after the engine it refers to, and so destroyed before it.
  shell::Game game(*engine);
  registerAllScenes(game);
  game.begin();
  engine->run();
  return 0;
} catch (const std::exception& error) {
  std::cerr << "ordvane: " << error.what() << "\n";
  return 1;
}
