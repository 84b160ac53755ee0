// A window, or an invisible surface, with OpenGL ES 3.
#pragma once

#include <string>

#include "engine/geometry.h"

struct SDL_Window;

namespace engine {

class Window {
 public:
  // Throws std::runtime_error. `visible` false draws off screen and needs no display server.
  Window(const std::string& title, int width, int height, bool visible);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  void setIcon(const std::string& file);  // without the file it keeps the desktop's own

  Size pixels() const;
  Size points() const;  // the units of the mouse
  void show();          // what has been drawn

 private:
  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  const bool visible_;
};

}  // namespace engine
