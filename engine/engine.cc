#include "engine/engine.h"

#include <SDL.h>
#include <signal.h>

#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <algorithm>
#include <chrono>
#include <exception>
#include <iostream>
#include <thread>

#include "engine/clock.h"
#include "engine/errors.h"
#include "engine/parts.h"
#include "engine/scene_manager.h"
#include "engine/stage_impl.h"
#include "engine/touches.h"

namespace engine {
namespace {

constexpr int mouse = 1;  // the mouse is finger 1

// A key is named by what stands on it. Where that is a letter of Greek, Russian and the like, its place on
// the keyboard tells the Latin one, so that shortcuts work there too.
std::string nameOf(const SDL_Keysym& key) {
  if (key.sym == SDLK_ESCAPE || key.sym == SDLK_AC_BACK) return "back";
  constexpr SDL_Keycode firstGreek = 0x370;  // all scripts but the Latin one follow
  const bool isLetter = key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z;
  std::string name =
      isLetter && key.sym >= firstGreek ? SDL_GetScancodeName(key.scancode) : SDL_GetKeyName(key.sym);
  std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
  return name;
}

// Pictures come and go in megabytes. Memory that is used again costs far less than what the system gives
// anew.
void keepMemory() {
#ifdef __GLIBC__
  constexpr int megabyte = 1 << 20;
  mallopt(M_ARENA_MAX, 1);
  mallopt(M_MMAP_THRESHOLD, 32 * megabyte);
  mallopt(M_TRIM_THRESHOLD, 128 * megabyte);
#endif
}

// Who closes the terminal that the game was started from ends it as Ctrl-C does: with a last save.
void endWithTerminal() {
  if (signal(SIGHUP, [](int) { raise(SIGTERM); }) == SIG_IGN) signal(SIGHUP, SIG_IGN);
}

class EngineImpl final : public Engine {
 public:
  explicit EngineImpl(const Options& options) {
    keepMemory();
    // Only a window hears of signals as events. Everything else ends by them, as programs do.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, options.display == Options::Display::window ? "0" : "1");
    generator.seed(options.seed ? options.seed : std::random_device()());
    clock_.guard = [this](const Callback& callback) { dispatch(callback); };
    time = make<Timeline>(clock_);

    auto display = std::make_unique<StageImpl>(options);
    if (options.display == Options::Display::window) endWithTerminal();
    stage_ = display.get();
    stage = std::move(display);
    stage_->guard = clock_.guard;
    touches_ = std::make_unique<Touches>(*stage_, clock_);
    auto manager = std::make_unique<SceneManager>(stage->scenes, clock_);
    scenes_ = manager.get();
    scenes = std::move(manager);

    files = makeFiles(options);
    audio = makeAudio(*files, time, options.sound);
    network = makeNetwork(*files, time, options.display != Options::Display::window);
    auto native = makeDialogs(*stage, stage_->native, time);
    dialogs_ = native.get();
    dialogs = std::move(native);
    dialogs_->onCovered = [this] { touches_->cancelAll(); };
    auto services = makeServices(options, *files, *dialogs_, time);
    device = std::move(services.device);
    analytics = std::move(services.analytics);
    store = std::move(services.store);
    video = std::move(services.video);
    secondVideo = std::move(services.secondVideo);
  }

  // What the game has left behind ends without a word: the game itself is gone.
  ~EngineImpl() override {
    stage_->guard = clock_.guard = [](const Callback&) {};
    scenes->clear();
    time->end();
    video.reset(), secondVideo.reset();
    store.reset(), analytics.reset(), device.reset();
    dialogs.reset(), network.reset(), audio.reset(), files.reset();
    scenes.reset();
    touches_.reset();
    stage.reset();
  }

  void run() override;

  void frame() override {
    if (!isRunning_) return;
    if (isInFrame_) throw std::logic_error("a frame cannot run inside another one");
    isInFrame_ = true;
    begin();
    dispatch([this] {
      clock_.advance();
      touches_->advance();
      scenes_->advance(Clock::frameMs);
      clock_.fireTimers();
      clock_.moveTransitions();
      clock_.callFrameListeners();
      stage_->advance(Clock::frameMs);
    });
    isInFrame_ = false;
  }

  void draw() override { stage_->draw(); }
  bool savePicture(const std::string& path) override { return stage_->savePicture(path); }
  bool isRunning() const override { return isRunning_; }

  void quit() override {
    if (!std::exchange(isRunning_, false)) return;
    tell(SystemEvent::exit);
  }

  void touch(TouchPhase phase, float x, float y, int id) override {
    if (!isRunning_) return;
    if (phase == TouchPhase::began) dialogs_->fingerDown(x, y);
    touches_->touch(phase, {x, y}, id);
  }

  void key(const std::string& name, bool down, const KeyDetails& details) override {
    if (!isRunning_) return;
    const KeyEvent event{name, down, details};
    dispatch([&] {
      if (!dialogs_->key(event) && onKey) onKey(event);
    });
  }

  void type(const std::string& text) override {
    if (!isRunning_) return;
    dispatch([&] { dialogs_->type(text); });
  }

  void system(SystemEvent event) override {
    if (event == SystemEvent::exit) {
      quit();
    } else if (isRunning_) {
      if (event == SystemEvent::suspend) {
        touches_->cancelAll();
        touches_->advance();  // there may be no further frame
      }
      tell(event);
    }
  }

  bool capture(const Ref<Group>& group, Folder folder, const std::string& file, float quality) override {
    return stage_->capture(group, files->path(folder, file), quality);
  }

  Ref<Timeline> newTimeline() override { return make<Timeline>(clock_); }
  void cancelAllTransitions() override { clock_.cancelAllTransitions(); }
  void collectGarbage() override { stage_->collectGarbage(); }

 private:
  void begin() {
    if (!std::exchange(hasStarted_, true)) tell(SystemEvent::start);
  }

  void tell(SystemEvent event) {
    dispatch([&] {
      if (onSystem) onSystem(event);
    });
  }

  void dispatch(const Callback& callback) {
    try {
      callback();
    } catch (const std::exception& error) {
      report(error.what(), lastThrowStack());
    } catch (...) {
      report("unknown error", lastThrowStack());
    }
  }

  // An error in the game's own handling of errors goes no further.
  void report(const std::string& message, const std::string& stack) {
    std::cerr << "error: " << message << "\n" << stack;
    try {
      if (onError) onError(message, stack);
      if (Scene* scene = scenes->currentScene()) scene->error(message, stack);
    } catch (const std::exception& error) {
      std::cerr << "error while handling an error: " << error.what() << "\n";
    }
  }

  void handle(const SDL_Event& event);
  void handleKey(const SDL_KeyboardEvent& event);
  void handleFinger(TouchPhase phase, const SDL_TouchFingerEvent& finger);
  void handleWindow(const SDL_WindowEvent& event);
  void setSuspended(bool suspended);

  Clock clock_;
  StageImpl* stage_ = nullptr;
  SceneManager* scenes_ = nullptr;
  NativeDialogs* dialogs_ = nullptr;
  std::unique_ptr<Touches> touches_;
  bool hasStarted_ = false, isRunning_ = true, isInFrame_ = false, isSuspended_ = false;
  std::optional<SDL_FingerID> finger_;  // the game knows one finger at a time
  bool isShortcut_ = false;             // the last key, with a character on it
};

// Logic frames follow the clock on the wall, at most five for a picture. A sixth waits for the next picture,
// for no two take quite as long; when more are due, time slips.
void EngineImpl::run() {
  using WallClock = std::chrono::steady_clock;
  constexpr std::chrono::nanoseconds frameTime(1'000'000'000 / 60);
  constexpr int mostFrames = 5;

  begin();
  auto due = WallClock::now();
  while (isRunning_) {
    SDL_Event event;
    while (SDL_PollEvent(&event)) handle(event);
    if (isSuspended_) {
      SDL_WaitEventTimeout(nullptr, 100);
      due = WallClock::now();
      continue;
    }
    const auto now = WallClock::now();
    if (now < due) {
      std::this_thread::sleep_until(due);
      continue;
    }
    due = std::max(due, now - mostFrames * frameTime);
    for (int i = 0; i < mostFrames && due <= now && isRunning_; ++i, due += frameTime) frame();
    if (isRunning_) draw();
  }
}

void EngineImpl::handle(const SDL_Event& event) {
  const auto mouseAt = [&](TouchPhase phase, int x, int y) {
    const Point place = stage_->fromWindow(float(x), float(y));
    touch(phase, place.x, place.y, mouse);
  };
  switch (event.type) {
    case SDL_QUIT:
      return quit();
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.button != SDL_BUTTON_LEFT || event.button.which == SDL_TOUCH_MOUSEID) return;
      return mouseAt(event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::began : TouchPhase::ended,
                     event.button.x, event.button.y);
    case SDL_MOUSEMOTION:
      if (event.motion.which == SDL_TOUCH_MOUSEID) return;
      return mouseAt(TouchPhase::moved, event.motion.x, event.motion.y);
    case SDL_FINGERDOWN:
      return handleFinger(TouchPhase::began, event.tfinger);
    case SDL_FINGERMOTION:
      return handleFinger(TouchPhase::moved, event.tfinger);
    case SDL_FINGERUP:
      return handleFinger(TouchPhase::ended, event.tfinger);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      return handleKey(event.key);
    case SDL_TEXTINPUT:
      if (!isShortcut_) type(event.text.text);  // Ctrl+V on a Russian keyboard also brings its letter
      return;
    case SDL_WINDOWEVENT:
      return handleWindow(event.window);
  }
}

// The event knows what was held with the key; by now it may have been released.
void EngineImpl::handleKey(const SDL_KeyboardEvent& event) {
  const auto isHeld = [&](int keys) { return (event.keysym.mod & keys) != 0; };
  const bool isDown = event.type == SDL_KEYDOWN;
  // AltGr types letters, and some systems report it as Ctrl and Alt.
  const bool command = isHeld(KMOD_CTRL | KMOD_GUI) && !isHeld(KMOD_ALT | KMOD_MODE);
  isShortcut_ = isDown && command && !(event.keysym.sym & SDLK_SCANCODE_MASK);
  key(nameOf(event.keysym), isDown,
      {.shift = isHeld(KMOD_SHIFT), .command = command, .isRepeat = event.repeat != 0});
}

void EngineImpl::handleFinger(TouchPhase phase, const SDL_TouchFingerEvent& finger) {
  if (phase == TouchPhase::began && !finger_) finger_ = finger.fingerId;
  if (finger_ != finger.fingerId) return;
  if (phase == TouchPhase::ended) finger_.reset();
  int width = 0, height = 0;
  SDL_GetWindowSize(SDL_GetWindowFromID(finger.windowID), &width, &height);
  const Point place = stage_->fromWindow(finger.x * width, finger.y * height);
  touch(phase, place.x, place.y, mouse);
}

void EngineImpl::handleWindow(const SDL_WindowEvent& event) {
  switch (event.event) {
    case SDL_WINDOWEVENT_FOCUS_LOST:
    case SDL_WINDOWEVENT_MINIMIZED:
      return setSuspended(true);
    case SDL_WINDOWEVENT_FOCUS_GAINED:
    case SDL_WINDOWEVENT_RESTORED:
      return setSuspended(false);
    case SDL_WINDOWEVENT_EXPOSED:
      return draw();
  }
}

void EngineImpl::setSuspended(bool suspended) {
  if (std::exchange(isSuspended_, suspended) == suspended) return;
  finger_.reset();  // its release may never arrive
  audio->setSuspended(suspended);
  system(suspended ? SystemEvent::suspend : SystemEvent::resume);
}

}  // namespace

std::unique_ptr<Engine> Engine::start(const Options& options) {
  return std::make_unique<EngineImpl>(options);
}

}  // namespace engine
