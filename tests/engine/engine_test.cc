#include <map>
#include <stdexcept>

#include "services_fixture.h"

namespace engine {
namespace {

class EngineTest : public ServicesTest {
 public:
  EngineTest() {
    start();
    game->onSystem = [this](SystemEvent event) {
      const std::map<SystemEvent, std::string> names = {{SystemEvent::start, "start"}, {SystemEvent::exit, "exit"},
                                                        {SystemEvent::suspend, "suspend"}, {SystemEvent::resume, "resume"}};
      note(names.at(event));
    };
    game->onError = [this](const std::string& message, [[maybe_unused]] const std::string& stack) {
      note("error " + message);
#ifndef __SANITIZE_ADDRESS__
      EXPECT_NE(stack, "") << "where it came from";
#endif
    };
  }
  void note(const std::string& text) { log_ += (log_.empty() ? "" : ", ") + text; }
  std::string log() { return std::exchange(log_, {}); }
  void tap(float x, float y) {
    game->touch(TouchPhase::began, x, y);
    game->touch(TouchPhase::ended, x, y);
  }

 private:
  std::string log_;
};

TEST_F(EngineTest, AFrameRunsItsPartsInOrder) {
  const auto object = game->stage->scenes->sprite({"missing.png", 8, 8}, {{"once", {1, 2}, 10, 1}});
  object->onEnded = [&] { note("sprite"); };
  object->play();
  game->time->onFrame([&] { note("frame"); });
  game->time->to(object, {{Property::x, 1}}, {.ms = 0, .done = [&] { note("transition"); }});
  game->time->after(1, [&] { note("timer"); });
  game->frame();
  EXPECT_EQ(log(), "start, timer, transition, frame, sprite");
  EXPECT_NEAR(game->now(), 1000 / 60.0, 1e-9);
}

TEST_F(EngineTest, WhatACallbackThrowsBecomesAnErrorEventAndTheGameRunsOn) {
  struct Careful : Scene {
    explicit Careful(EngineTest& test) : test(test) {}
    bool error(const std::string& message, const std::string&) override {
      test.note("scene " + message);
      if (message == "twice") throw std::runtime_error("again");
      return message == "handled";
    }
    EngineTest& test;
  };
  game->scenes->add("careful", [this] { return std::make_unique<Careful>(*this); });
  const auto fail = [](const std::string& message) { return [=] { throw std::runtime_error(message); }; };
  const auto object = game->stage->top->rectangle(20, 20);
  object->onTouch = [&](const TouchEvent&) -> bool { throw std::runtime_error("touch"); };
  object->onRemoved = fail("removed");
  game->onKey = [](const KeyEvent&) -> bool { throw std::runtime_error("key"); };
  game->frame();
  log();

  game->time->every(1, fail("timer"), 2);
  game->time->after(2, [] { Ref<Node>()->remove(); });
  game->time->to(object, {{Property::alpha, 0.5f}}, {.ms = 0, .done = fail("transition")});
  game->frame();
  EXPECT_EQ(log(), "error timer, error an object that does not exist was used, error transition");
  tap(0, 0);
  game->key("back", true);
  object->remove();
  game->frame();
  EXPECT_EQ(log(), "error touch, error touch, error key, error removed, error timer");

  // The shown scene is asked first.
  game->scenes->goTo("careful");
  game->frame();
  for (const char* message : {"handled", "open", "twice"}) game->time->after(1, fail(message));
  game->frame();
  EXPECT_EQ(log(), "scene handled, scene open, error open, scene twice");
  EXPECT_TRUE(game->isRunning());
}

TEST_F(EngineTest, AnOpenAlertTakesAllInput) {
  const auto button = game->stage->top->rectangle(400, 600);
  button->moveTo(160, 240);
  button->onTouch = [&](const TouchEvent& touch) {
    note(touch.phase == TouchPhase::cancelled ? "cancelled" : "touch");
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
  game->dialogs->alert({"Title", "Text", {"OK"}}, [&](int number) { note("button " + std::to_string(number)); });
  wait(50);
  EXPECT_EQ(log(), "touch, cancelled");
  game->touch(TouchPhase::ended, 10, 10);
  tap(10, 10);
  EXPECT_EQ(log(), "");
  game->key("back", true), game->key("back", false);
  wait(50);
  EXPECT_EQ(log(), "button 1");
  tap(10, 10);
  game->key("back", true);
  EXPECT_EQ(log(), "touch, touch, tap, back");
}

TEST_F(EngineTest, TheGameHearsOfItsEndOnce) {
  game->frame();
  game->system(SystemEvent::suspend);
  game->system(SystemEvent::resume);
  game->time->after(1, [&] {
    game->quit();
    note(game->isRunning() ? "runs" : "ended");
  });
  game->time->after(100, [&] { note("late"); });
  game->frame();
  EXPECT_EQ(log(), "start, suspend, resume, exit, ended");
  const double end = game->now();
  for (int i = 0; i < 10; ++i) game->frame();
  game->quit(), game->system(SystemEvent::exit), tap(0, 0), game->key("back", true);
  EXPECT_EQ(log(), "");
  EXPECT_EQ(game->now(), end);
}

// A scene may outlive the game that it belongs to.
TEST_F(EngineTest, ItsEndCallsNobody) {
  struct Careless : Scene {
    explicit Careless(EngineTest& test) : test(test) {}
    void create() override {
      view->group()->onRemoved = [this] { test.note("removed"); };
      const auto object = view->rectangle(1, 1);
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
  game.reset();
  EXPECT_EQ(log(), "");
  EXPECT_FALSE(time);
  EXPECT_FALSE(group);
}

TEST_F(EngineTest, TheSameSeedGivesTheSameNumbers) {
  const auto numbers = [&] {
    std::vector<int> drawn;
    for (int i = 0; i < 200; ++i) drawn.push_back(game->random(1, 3));
    return drawn;
  };
  const auto first = numbers();
  EXPECT_EQ(*std::min_element(first.begin(), first.end()), 1);
  EXPECT_EQ(*std::max_element(first.begin(), first.end()), 3);
  start();
  EXPECT_EQ(numbers(), first);
}

}  // namespace
}  // namespace engine
