// A stage of its own that draws off screen, with pictures made for the test.
#pragma once

#include <SDL_image.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "engine/renderer.h"
#include "engine/stage_impl.h"
#include "tests/plain_game.h"

// A test changes options and paints its pictures, then calls open(), as often as it needs a fresh
// stage. At 320 by 480 one content unit is one pixel.
class DisplayTest : public testing::Test {
 protected:
  DisplayTest() {
    options.display = engine::Options::Display::offscreen;
    options.resources = folder;
    options.width = 320, options.height = 480;
  }
  ~DisplayTest() override {
    // The stage goes before the folder that its pictures come from.
    stage.reset();
    std::filesystem::remove_all(folder);
  }

  engine::StageImpl& open() {
    // Ends the old stage before the new one is built; the assignment alone would have both alive
    // for a moment.
    stage.reset();
    stage = std::make_unique<engine::StageImpl>(options);
    stage->background = engine::rgb(0, 0, 0);
    return *stage;
  }

  using Painter = std::function<engine::Color(int x, int y)>;
  void paint(const std::string& name, int width, int height, const Painter& painter) {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
    for (int y = 0; y < height; ++y) {
      // Rows start by the pitch, which may be larger than four bytes a pixel.
      auto* pixel = static_cast<Uint8*>(surface->pixels) + y * surface->pitch;
      for (int x = 0; x < width; ++x) {
        const engine::Color color = painter(x, y);
        // Rounds to the nearest step, so a half becomes 128.
        for (const float part : {color.r, color.g, color.b, color.a}) *pixel++ = Uint8(part * 255 + 0.5f);
      }
    }
    ASSERT_EQ(IMG_SavePNG(surface, (folder / name).c_str()), 0) << IMG_GetError();
    SDL_FreeSurface(surface);
  }
  void paint(const std::string& name, int width, int height, engine::Color color) {
    paint(name, width, height, [=](int, int) { return color; });
  }

  // Draws the stage and tells the colour at a place in content units: "#rrggbb".
  std::string colorAt(float x, float y) {
    stage->draw();
    const engine::Pixels pixels = stage->renderer()->read();
    // Tests name places in content units, and the view turns them into pixels for the screen size
    // at hand. The lowest byte of a pixel is red.
    const engine::Point pixel = stage->renderer()->view()({x, y});
    const uint32_t found = pixels.at(int(pixel.x), int(pixel.y));
    char text[8];
    std::snprintf(text, sizeof text, "#%02x%02x%02x", found & 255, found >> 8 & 255, found >> 16 & 255);
    return text;
  }

  const std::filesystem::path folder = makeFolder();
  engine::Options options;
  std::unique_ptr<engine::StageImpl> stage;
};
