/*
 * Drives a whole game from outside and checks what it calls back and in which order. The fixture's
 * handlers append words to one log string, which a test compares after stepping frames by hand or
 * after run() in real time. Reading the log empties it, so a comparison covers only what came
 * since the last reading. A test that changes the options has to call start() again, which puts a
 * new game in place of the one the constructor made, without that game's handlers.
 */
#include <SDL.h>
#include <signal.h>

#include <chrono>
#include <map>
#include <stdexcept>
#include <thread>

#include "services_fixture.h"

namespace engine {
namespace {

class EngineTest : public ServicesTest {
 public:
  EngineTest() {
    start();
    // Set after start() and still in time, because the start event only comes with the first
    // frame.
    game->onSystem = [this](SystemEvent event) {
      const std::map<SystemEvent, std::string> names = {{SystemEvent::start, "start"},
                                                        {SystemEvent::exit, "exit"},
                                                        {SystemEvent::suspend, "suspend"},
                                                        {SystemEvent::resume, "resume"}};
      // at() throws for an event that the map lacks, so a new SystemEvent needs an entry above.
      note(names.at(event));
    };
    game->onError = [this](const std::string& message, [[maybe_unused]] const std::string& stack) {
      // Only the message goes into the log. The stack differs from build to build, so it is merely
      // checked for not being empty.
      note("error " + message);
#ifndef __SANITIZE_ADDRESS__
      EXPECT_NE(stack, "") << "where it came from";
#endif
    };
  }
  void note(const std::string& text) { log_ += (log_.empty() ? "" : ", ") + text; }
  // Hands the text out and leaves an empty string behind. A bare call throws away what was noted
  // so far, such as the "start" of the first frame.
  std::string log() { return std::exchange(log_, {}); }
  void tap(float x, float y) {
    game->touch(TouchPhase::began, x, y);
    game->touch(TouchPhase::ended, x, y);
  }

 private:
  std::string log_;
};

TEST_F(EngineTest, AFrameRunsItsPartsInOrder) {
  // The callbacks are registered in nearly the reverse of the expected order, so the log shows the
  // order of the frame itself and not that of registration.
  const auto object = game->stage->scenes->sprite({"missing.png", 8, 8}, {{"once", {1, 2}, 10, 1}});
  object->onEnded = [&] { note("sprite"); };
  object->play();
  game->time->onFrame([&] { note("frame"); });
  game->time->to(object, {{Property::x, 1}}, {.ms = 0, .done = [&] { note("transition"); }});
  game->time->after(1, [&] { note("timer"); });
  game->frame();
  EXPECT_EQ(log(), "start, timer, transition, frame, sprite");
  // One frame stepped by hand is a sixtieth of a second of game time, about 16.67 ms, however long
  // it really took.
  EXPECT_NEAR(game->now(), 1000 / 60.0, 1e-9);
}

TEST_F(EngineTest, WhatACallbackThrowsBecomesAnErrorEventAndTheGameRunsOn) {
  struct Careful : Scene {
    explicit Careful(EngineTest& test) : test(test) {}
    void error(const std::string& message, const std::string&) override {
      test.note("scene " + message);
      // Thrown while an error is being reported. "again" is expected nowhere in the log, so an
      // error handler's own failure is not reported in turn, which could go on for ever.
      if (message == "first") throw std::runtime_error("again");
    }
    EngineTest& test;
  };
  game->scenes->add("careful", [this] { return std::make_unique<Careful>(*this); });
  // The inner lambda copies the message, as it runs long after the argument is gone.
  const auto fail = [](const std::string& message) { return [=] { throw std::runtime_error(message); }; };
  const auto object = game->stage->top->rectangle(20, 20);
  object->onTouch = [&](const TouchEvent&) -> bool { throw std::runtime_error("touch"); };
  object->onRemoved = fail("removed");
  game->onKey = [](const KeyEvent&) -> bool { throw std::runtime_error("key"); };
  game->frame();
  log();

  // The timer throws in this frame and once more in the next, so a throw does not end its
  // repetition.
  game->time->every(1, fail("timer"), 2);
  // Calling through an empty Ref has to throw an ordinary exception that is reported like the
  // others, and not bring the process down.
  game->time->after(2, [] { Ref<Node>()->remove(); });
  game->time->to(object, {{Property::alpha, 0.5f}}, {.ms = 0, .done = fail("transition")});
  game->frame();
  EXPECT_EQ(log(), "error timer, error an object that does not exist was used, error transition");
  // Gives two errors, one for began and one for ended: a handler that threw is still called for
  // the rest of the touch.
  tap(0, 0);
  game->key("back", true);
  object->remove();
  game->frame();
  EXPECT_EQ(log(), "error touch, error touch, error key, error removed, error timer");

  // The shown scene hears of it too.
  game->scenes->goTo("careful");
  game->frame();
  // Both are due in the same frame. The scene's handler throws on "first" and must still hear of
  // "second".
  for (const char* message : {"first", "second"}) game->time->after(1, fail(message));
  game->frame();
  EXPECT_EQ(log(), "error first, scene first, error second, scene second");
  EXPECT_TRUE(game->isRunning());
}

TEST_F(EngineTest, AnOpenAlertTakesAllInput) {
  const auto button = game->stage->top->rectangle(400, 600);
  // The rectangle lies around its position, so it spans x from -40 to 360 and y from -60 to 540,
  // and the touches at 10, 10 hit it.
  button->moveTo(160, 240);
  button->onTouch = [&](const TouchEvent& touch) {
    note(touch.phase == TouchPhase::cancelled ? "cancelled" : "touch");
    // The button now owns the touch, so it has to be told when the alert takes that touch away:
    // the log then shows "cancelled".
    if (touch.phase == TouchPhase::began) game->stage->setFocus(touch.target, touch.id);
    return true;
  };
  button->onTap = [&](const TapEvent&) {
    note("tap");
    return true;
  };
  game->onKey = [&](const KeyEvent& event) {
    note(event.name);
    return true;
  };
  game->frame();
  log();
  game->touch(TouchPhase::began, 10, 10);
  game->dialogs->alert({"Title", "Text", {"OK"}},
                       [&](int number) { note("button " + std::to_string(number)); });
  wait(50);
  EXPECT_EQ(log(), "touch, cancelled");
  // The finger that was down when the alert opened is lifted here. The button has had its
  // "cancelled" and must not hear of an end as well, nor of the new tap.
  game->touch(TouchPhase::ended, 10, 10);
  tap(10, 10);
  EXPECT_EQ(log(), "");
  // The back key answers the alert with its only button, number 1, and does not reach onKey.
  game->key("back", true), game->key("back", false);
  wait(50);
  EXPECT_EQ(log(), "button 1");
  // With the alert closed, input arrives again: began and ended note "touch" each, then comes the
  // tap, then the key.
  tap(10, 10);
  game->key("back", true);
  EXPECT_EQ(log(), "touch, touch, tap, back");
}

TEST_F(EngineTest, TheGameHearsOfItsEndOnce) {
  game->frame();
  const auto button = game->stage->top->rectangle(10, 10);
  button->onTouch = [&](const TouchEvent& touch) {
    if (touch.isRelease()) note("released");
    return true;
  };
  game->touch(TouchPhase::began, 0, 0);
  // The finger is still down. Its release has to come before the suspend event, so that nothing
  // stays pressed while the game is away.
  game->system(SystemEvent::suspend);
  game->system(SystemEvent::resume);
  game->time->after(1, [&] {
    // The exit event is sent inside quit(), and isRunning() is already false when it returns,
    // hence "exit, ended" in the log.
    game->quit();
    note(game->isRunning() ? "runs" : "ended");
  });
  game->time->after(100, [&] { note("late"); });
  game->frame();
  EXPECT_EQ(log(), "start, released, suspend, resume, exit, ended");
  const double end = game->now();
  // Ten frames would be about 167 ms, enough for the timer at 100 ms, so an empty log and an
  // unchanged clock show that frames do nothing after the end.
  for (int i = 0; i < 10; ++i) game->frame();
  game->quit(), game->system(SystemEvent::exit), tap(0, 0), game->key("back", true);
  EXPECT_EQ(log(), "");
  EXPECT_EQ(game->now(), end);
}

// The window is twice as large as the content.
class WindowTest : public EngineTest {
 public:
  static SDL_Event mouse(Uint32 type, int x, int y) {
    SDL_Event event = {};
    event.type = type;
    // SDL_Event is a union, so the position must go into the member that belongs to the type.
    if (type == SDL_MOUSEMOTION) {
      event.motion.x = x, event.motion.y = y;
    } else {
      event.button.button = SDL_BUTTON_LEFT;
      event.button.x = x, event.button.y = y;
    }
    return event;
  }
  // SDL gives finger positions as fractions of the window, not in pixels: 0.25 and 0.5 become 80
  // and 240 in content of 320 by 480.
  static SDL_Event finger(Uint32 type, SDL_FingerID id, float x, float y) {
    SDL_Event event = {};
    event.type = type;
    event.tfinger.fingerId = id;
    event.tfinger.windowID = 1;
    event.tfinger.x = x, event.tfinger.y = y;
    return event;
  }
  static SDL_Event key(SDL_Keycode code) {
    SDL_Event event = {};
    event.type = SDL_KEYDOWN;
    event.key.keysym.sym = code;
    return event;
  }
  static SDL_Event window(Uint8 what) {
    SDL_Event event = {};
    event.type = SDL_WINDOWEVENT;
    event.window.event = what;
    return event;
  }
};

// SDL can catch SIGINT and SIGTERM and turn them into a quit event. Without a window they must
// keep their default action, which ends the process. Passing a null action to sigaction only reads
// the current one.
TEST_F(WindowTest, SignalsEndWhatDrawsWithoutOne) {
  options.display = Options::Display::offscreen;
  start();
  for (const int signal : {SIGINT, SIGTERM}) {
    struct sigaction found {};
    sigaction(signal, nullptr, &found);
    EXPECT_EQ(found.sa_handler, SIG_DFL) << signal;
  }
}

TEST_F(WindowTest, MouseFingersAndKeysReachTheGameInRealTime) {
  options.display = Options::Display::offscreen;
  // Taken from the first game before start() replaces it. That game ran no frame, so "start" is
  // noted once, by the second.
  const auto onSystem = game->onSystem;
  start().onSystem = onSystem;
  const auto ground = game->stage->behind->rectangle(1000, 1000);
  ground->onTouch = [&](const TouchEvent& touch) {
    note(std::to_string(int(touch.phase)) + ":" + std::to_string(int(touch.x)) + ":" +
         std::to_string(int(touch.y)));
    return true;
  };
  game->onKey = [&](const KeyEvent& event) {
    note(event.name);
    return true;
  };
  // Pixels are halved, so 320, 480 arrives as 160, 240. The first motion has no button down and
  // notes nothing. Finger 78 comes while 77 is down and is ignored, both its press and its
  // release. The numbers before the colon are the phases: 0 for the press, 1 for the move, 2 for
  // the release.
  for (SDL_Event event :
       {mouse(SDL_MOUSEMOTION, 5, 5), mouse(SDL_MOUSEBUTTONDOWN, 320, 480), mouse(SDL_MOUSEMOTION, 640, 960),
        mouse(SDL_MOUSEBUTTONUP, 640, 0), key(SDLK_ESCAPE), finger(SDL_FINGERDOWN, 77, 0.5f, 0.5f),
        finger(SDL_FINGERDOWN, 78, 0, 0), finger(SDL_FINGERUP, 78, 0, 0),
        finger(SDL_FINGERUP, 77, 0.25f, 0.5f)}) {
    SDL_PushEvent(&event);
  }
  game->time->after(50, [&] {
    EXPECT_EQ(log(), "start, 0:160:240, 1:320:480, 2:320:0, back, 0:160:240, 2:80:240");
    SDL_Event lost = window(SDL_WINDOWEVENT_FOCUS_LOST);
    SDL_PushEvent(&lost);
  });

  // Nothing runs while the game lies in the background.
  double suspended = 0;
  // No timer runs during the suspension, so the event that ends it has to be pushed from another
  // thread. SDL_PushEvent may be called from there.
  std::thread player;
  game->onSystem = [&](SystemEvent event) {
    onSystem(event);
    if (event == SystemEvent::suspend) {
      suspended = game->now();
      player = std::thread([] {
        std::this_thread::sleep_for(std::chrono::milliseconds(200));
        SDL_Event gained = window(SDL_WINDOWEVENT_FOCUS_GAINED);
        SDL_PushEvent(&gained);
      });
    }
    if (event != SystemEvent::resume) return;
    // About 200 ms have really passed, but none of them may count as game time.
    EXPECT_EQ(game->now(), suspended);
    SDL_Event end = {};
    end.type = SDL_QUIT;
    SDL_PushEvent(&end);
  };
  game->run();
  // A std::thread that is destroyed while still joinable terminates the program.
  player.join();
  EXPECT_EQ(log(), "suspend, resume, exit");
}

// What was held with the key may have been released before the game looks at it.
TEST_F(WindowTest, ShortcutsWorkOnEveryKeyboard) {
  options.display = Options::Display::offscreen;
  start();
  const auto field = game->dialogs->textField({.x = 160, .y = 100});
  // Gives the field the focus, so that the keys below go to it.
  tap(160, 100);

  struct Case {
    const char* keyboard;
    SDL_Keycode letter;
    SDL_Scancode place;
    int held;
    const char* typed;  // comes with it
    std::string text;
  };
  // A Latin letter decides by itself: 'v' pastes wherever it lies, while 'k' on the place of V and
  // the Turkish letter on that of X do nothing. Cyrillic and Greek letters go by the place of the
  // key, and the text that comes with them is dropped. Control with the right Alt key is how
  // Polish letters are typed, so it is no shortcut and the letter replaces the selection.
  const std::vector<Case> cases = {
      {"English", 'v', SDL_SCANCODE_V, KMOD_LCTRL, "", "new"},
      {"Russian", 0x43c, SDL_SCANCODE_V, KMOD_LCTRL, "м", "new"},
      {"Dvorak", 'v', SDL_SCANCODE_PERIOD, KMOD_LCTRL, "", "new"},
      {"Dvorak", 'k', SDL_SCANCODE_V, KMOD_LCTRL, "", "old"},
      {"Turkish", 0xf6, SDL_SCANCODE_X, KMOD_LCTRL, "ö", "old"},
      {"Greek", 0x3c7, SDL_SCANCODE_X, KMOD_RCTRL, "χ", ""},
      {"Polish", 'x', SDL_SCANCODE_X, KMOD_LCTRL | KMOD_RALT, "ź", "ź"},
      {"English", 'x', SDL_SCANCODE_X, KMOD_LSHIFT, "X", "X"},
  };
  size_t next = 0;
  game->time->every(30, [&] {
    if (SDL_HasEvents(SDL_FIRSTEVENT, SDL_LASTEVENT)) return;  // on a busy machine frames come in bunches
    // A tick checks the case that the previous tick pushed and then prepares the next one. The
    // tick after the last case therefore still checks it before quitting.
    if (next > 0) {
      EXPECT_EQ(field->text(), cases[next - 1].text) << cases[next - 1].keyboard << " " << next;
    }
    if (next == cases.size()) return game->quit();
    const Case& one = cases[next++];
    SDL_SetClipboardText("new");
    field->setText("old");
    // Selects "old", so a paste or a typed letter replaces it and a cut leaves the field empty.
    game->key("a", true, {.command = true});
    SDL_Event event = key(one.letter);
    event.key.keysym.scancode = one.place;
    // The modifiers travel in the event alone. SDL's current key state never shows them, as if
    // they had been let go already.
    event.key.keysym.mod = Uint16(one.held);
    SDL_PushEvent(&event);
    if (!*one.typed) return;
    event = {};
    event.type = SDL_TEXTINPUT;
    SDL_strlcpy(event.text.text, one.typed, sizeof event.text.text);
    SDL_PushEvent(&event);
  });
  game->run();
  EXPECT_EQ(next, cases.size());
}

TEST_F(WindowTest, RealTimePassesAtItsOwnSpeedAndSlipsAfterADelay) {
  using WallClock = std::chrono::steady_clock;
  const auto begin = WallClock::now();
  // The sleep ends about 600 ms after the start. Five frames are some 83 ms, so the game's clock
  // then stands near 183 and reaches 400 after about 217 ms more, at roughly 817. Were the whole
  // delay made up for, the game would quit at about 600.
  game->time->after(100, [&] { std::this_thread::sleep_for(std::chrono::milliseconds(500)); });
  game->time->after(400, [&] { game->quit(); });
  game->run();
  const double ms = std::chrono::duration<double, std::milli>(WallClock::now() - begin).count();
  EXPECT_GE(ms, 750) << "only five frames are made up for";
}

// A scene may outlive the game that it belongs to.
TEST_F(EngineTest, ItsEndCallsNobody) {
  struct Careless : Scene {
    explicit Careless(EngineTest& test) : test(test) {}
    void create() override {
      view->group()->onRemoved = [this] { test.note("removed"); };
      const auto object = view->rectangle(1, 1);
      // The handler and the timer below hold a Ref to the object itself, which must not keep it
      // alive beyond the game.
      object->onTouch = [object](const TouchEvent&) { return true; };
      time->every(1, [object] {});
    }
    void hide(Phase) override { test.note("hide"); }
    void destroy() override { test.note("destroy"); }
    EngineTest& test;
  };
  game->scenes->add("careless", [this] { return std::make_unique<Careless>(*this); });
  game->scenes->goTo("careless");
  game->frame();
  const Ref<Timeline> time = game->newTimeline();
  const Ref<Group> group = game->stage->top->group();
  log();
  // Neither onRemoved nor hide() nor destroy() may run here, and the Refs taken above must turn
  // empty instead of dangling.
  game.reset();
  EXPECT_EQ(log(), "");
  EXPECT_FALSE(time);
  EXPECT_FALSE(group);
}

TEST_F(EngineTest, TheSameSeedGivesTheSameNumbers) {
  const auto numbers = [&] {
    std::vector<int> drawn;
    // Both bounds can be drawn. That 200 draws from three values miss one of them is practically
    // impossible.
    for (int i = 0; i < 200; ++i) drawn.push_back(game->random(1, 3));
    return drawn;
  };
  const auto first = numbers();
  EXPECT_EQ(*std::min_element(first.begin(), first.end()), 1);
  EXPECT_EQ(*std::max_element(first.begin(), first.end()), 3);
  // The lambda reads the member game, so after this it draws from the new one, which begins the
  // sequence afresh.
  start();
  EXPECT_EQ(numbers(), first);
}

}  // namespace
}  // namespace engine
