// An engine with folders of its own, without a window and without sound, for the tests of its services.
#pragma once

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "engine/engine.h"
#include "tests/on_clock.h"
#include "tests/plain_game.h"

// As if the disk were full: while this lives, no file can grow beyond a few lines.
class FullDisk {
 public:
  FullDisk() {
    getrlimit(RLIMIT_FSIZE, &usual_);
    const rlimit full{1000, usual_.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
  }
  ~FullDisk() {
    setrlimit(RLIMIT_FSIZE, &usual_);
    signal(SIGXFSZ, usualHandler_);
  }

 private:
  const sighandler_t usualHandler_ = signal(SIGXFSZ, SIG_IGN);
  rlimit usual_{};
};

class ServicesTest : public testing::Test, protected OnClock {
 protected:
  ServicesTest() {
    options.display = engine::Options::Display::none;
    options.sound = false;
    options.resources = folder / "resources";
    options.documents = folder / "documents";
    options.temporary = folder / "temporary";
    options.seed = 1;
    std::filesystem::create_directory(folder / "resources");
  }
  ~ServicesTest() override {
    game.reset();
    std::filesystem::remove_all(folder);
  }

  engine::Engine& engine() override { return *game; }
  engine::Engine& start() {
    game.reset();  // one at a time
    game = engine::Engine::start(options);
    listen();
    return *game;
  }

  static std::string contentOf(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }
  static void put(const std::filesystem::path& path, const std::string& content) {
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path, std::ios::binary) << content;
  }

  const std::filesystem::path folder = makeFolder();
  engine::Options options;
  std::unique_ptr<engine::Engine> game;
};
