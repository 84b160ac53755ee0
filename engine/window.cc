/*
 * Opens an SDL window with an OpenGL ES 3 context, either fitted to the desktop or off screen. The
 * constructor settles the video driver first, then the context's attributes, then makes window and
 * context; when a step fails it undoes the earlier ones and throws. Drawing goes to that context,
 * and `show` ends each picture.
 */
#include "engine/window.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace engine {
namespace {

// A phone's shape is taller than many a desktop: the window keeps its shape and gets smaller. It stands in
// the middle of what panels leave free, and its title bar, which the place includes, does too.
SDL_Rect placeOnDesktop(int width, int height) {
  constexpr int centred = SDL_WINDOWPOS_CENTERED, titleBar = 40;
  SDL_Rect desktop;
  if (SDL_GetDisplayUsableBounds(0, &desktop) != 0) return {centred, centred, width, height};
  desktop.h -= titleBar;
  // Shrinks, but does not enlarge. 600 x 1200 on a free area of 1920 x 1000 leaves 960 for the
  // height: factor 0.8, size 480 x 960, 720 from the left edge of that area.
  const float factor = std::min({1.f, desktop.w / float(width), desktop.h / float(height)});
  if (factor <= 0) return {centred, centred, width, height};
  width = int(width * factor), height = int(height * factor);
  return {desktop.x + (desktop.w - width) / 2, desktop.y + (desktop.h - height) / 2, width, height};
}

}  // namespace

Window::Window(const std::string& title, int width, int height, bool visible) : visible_(visible) {
  // The override beats the environment variable too. It is reset right after the start, before any
  // throw, so that it does not linger for a later one.
  if (!visible) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  const bool started = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
  if (!visible) SDL_ResetHint(SDL_HINT_VIDEODRIVER);
  if (!started) throw std::runtime_error(std::string("no display: ") + SDL_GetError());
  // SDL's last resort is to draw where nobody sees it.
  if (visible && !SDL_getenv("SDL_VIDEODRIVER") && !std::strcmp(SDL_GetCurrentVideoDriver(), "offscreen")) {
    // The destructor does not run when a constructor throws, so this has to be undone here.
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw std::runtime_error("no display: the game needs a desktop to open its window on");
  }

  // SDL reads these attributes when it makes the window and the context, so they come first.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  SDL_Rect place = {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height};
  if (visible) place = placeOnDesktop(width, height);
  const Uint32 flags = SDL_WINDOW_OPENGL | (visible ? SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_RESIZABLE : 0);
  window_ = SDL_CreateWindow(title.c_str(), place.x, place.y, place.w, place.h, flags);
  if (window_) context_ = SDL_GL_CreateContext(window_);
  if (!context_) {
    // Read before the cleanup, whose own calls could replace the message.
    const std::string reason = SDL_GetError();
    if (window_) SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw std::runtime_error("cannot open a window with OpenGL ES 3: " + reason);
  }
  // A visible window waits for the screen's refresh; an invisible one runs as fast as it can draw.
  SDL_GL_SetSwapInterval(visible ? 1 : 0);
}

Window::~Window() {
  SDL_GL_DeleteContext(context_);
  SDL_DestroyWindow(window_);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::setIcon(const std::string& file) {
  SDL_Surface* icon = IMG_Load(file.c_str());
  if (icon) SDL_SetWindowIcon(window_, icon);
  // SDL accepts null here, so a picture that failed to load needs no branch.
  SDL_FreeSurface(icon);
}

// Can exceed `points` on a dense display: at scale 2, 320 x 480 points are 640 x 960 pixels.
Size Window::pixels() const {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(window_, &width, &height);
  return {float(width), float(height)};
}

Size Window::points() const {
  int width = 0, height = 0;
  SDL_GetWindowSize(window_, &width, &height);
  return {float(width), float(height)};
}

void Window::show() {
  if (visible_) {
    SDL_GL_SwapWindow(window_);
  } else {
    // There is nothing to swap; this waits until all drawing is complete.
    glFinish();
  }
}

}  // namespace engine
