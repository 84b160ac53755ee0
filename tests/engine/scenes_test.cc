/*
 * Drives a scene manager frame by frame and compares the order in which scenes are told of their
 * creation, showing, hiding and destruction. Every test scene writes its handler calls to the log
 * and can then run an action stored under the same text, which lets a test change scenes or throw
 * from inside a handler. A change asked for with goTo begins in the next frame, so each test calls
 * frame or frames before it reads the log.
 */
#include "engine/scene_manager.h"
#include "world.h"

namespace engine {
namespace {

class ScenesTest : public World {
 protected:
  struct Witness : Scene {
    Witness(ScenesTest& test, std::string name) : test(test), name(std::move(name)) { ++test.living; }
    ~Witness() override { --test.living; }
    void create() override { tell("create"); }
    void show(Phase phase) override { tell(phase == Phase::will ? "show" : "shown"); }
    void hide(Phase phase) override { tell(phase == Phase::will ? "hide" : "hidden"); }
    void destroy() override { tell("destroy"); }
    void tell(const std::string& what) {
      // The note comes before the action, so a handler that throws or starts another change is
      // still in the log.
      test.note(name, ":", what);
      if (auto action = test.actions.find(name + ":" + what); action != test.actions.end()) action->second();
    }
    ScenesTest& test;
    const std::string name;
  };

  ScenesTest() {
    for (const std::string name : {"a", "b", "c"}) {
      scenes.add(name, [this, name] { return std::make_unique<Witness>(*this, name); });
    }
  }
  // Scenes advance before timers fire, so a scene shown in this frame logs its handlers ahead of
  // any timer's note.
  void frame() override {
    clock.advance();
    scenes.advance(Clock::frameMs);
    clock.fireTimers();
    clock.moveTransitions();
    stage.advance(Clock::frameMs);
  }
  float alpha() { return scenes.currentScene()->view->alpha; }

  int living = 0;
  std::map<std::string, Callback> actions;
  // Declared last and so destroyed first: the destructors of the remaining scenes still count down
  // living.
  SceneManager scenes{stage.scenes, clock};
};

TEST_F(ScenesTest, AChangeFadesTheOldSceneOutAndThenTheNewOneIn) {
  scenes.goTo("a");
  EXPECT_EQ(log(), "") << "a handler may finish first";
  EXPECT_TRUE(scenes.isChanging());
  frame();
  EXPECT_EQ(log(), "a:create a:show a:shown");
  EXPECT_EQ(scenes.current(), "a");
  EXPECT_FALSE(scenes.isChanging());

  scenes.goTo("b", 1000);
  frame();
  clock.cancelAllTransitions();  // the fade is none of them
  // The frame before this only starts the fade. Half of the 1000 ms goes to fading out, which
  // takes 30 frames, so 15 frames leave alpha at 0.5.
  frames(15);
  EXPECT_EQ(log(), "a:hide");
  EXPECT_NEAR(alpha(), 0.5, 0.01);
  frames(15);
  EXPECT_EQ(log(), "a:hidden b:create b:show");
  EXPECT_EQ(scenes.current(), "b");
  EXPECT_EQ(alpha(), 0);
  frames(15);
  EXPECT_NEAR(alpha(), 0.5, 0.01);
  frames(15);
  EXPECT_EQ(log(), "b:shown");
  EXPECT_EQ(alpha(), 1);

  scenes.goTo("a");
  frame();
  EXPECT_EQ(log(), "b:hide b:hidden a:show a:shown") << "it is still there";
  EXPECT_TRUE(scenes.currentScene()->view->isShown());
}

TEST_F(ScenesTest, ASecondChangeReplacesTheTargetAndHandlersStayInPairs) {
  scenes.goTo("a");
  frame();
  log();
  scenes.goTo("b", 200);
  frames(3);
  scenes.goTo("c", 200);  // while a fades out
  frames(8);
  // Scene b is absent from the log: it was replaced as the target before a had finished fading, so
  // it was never created.
  EXPECT_EQ(log(), "a:hide a:hidden c:create c:show");
  scenes.goTo("b", 200);
  scenes.goTo("c", 0);  // while c fades in
  frames(20);
  // The fade-in of c is completed first, so that its show is followed by shown before hide begins.
  // The last target is c itself, and it still goes through a full round.
  EXPECT_EQ(log(), "c:shown c:hide c:hidden c:show c:shown");
  actions["c:hide"] = [&] { scenes.goTo("a"); };
  scenes.goTo("b");
  frames(20);
  EXPECT_EQ(log(), "c:hide c:hidden a:show a:shown");
  EXPECT_FALSE(scenes.exists("b"));
}

TEST_F(ScenesTest, ARemovedSceneLeavesNothingBehind) {
  scenes.goTo("a");
  frame();
  const Scene& scene = *scenes.currentScene();
  const Ref<Group> view = scene.view;
  const Ref<Timeline> time = scene.time;
  time->every(1, noting("tick"));
  // The 200 ms would end within the 20 frames below, but the scene is removed before that, so
  // "moved" must never be logged.
  time->to(view->rectangle(1, 1), {{Property::x, 1}}, {.ms = 200, .done = noting("moved")});
  scenes.remove("a");  // never the one that is shown
  scenes.remove("b"), scenes.removeHidden();
  frame();
  EXPECT_EQ(log(), "a:create a:show a:shown tick");

  scenes.goTo("b");
  frame();
  EXPECT_FALSE(view->isShown());
  EXPECT_EQ(log(), "a:hide a:hidden b:create b:show b:shown tick") << "a hidden scene goes on";
  // It may be one of its own callbacks that sees it removed.
  time->after(1, [&] {
    scenes.removeHidden();
    note(scenes.exists("a") ? "exists" : "gone");
  });
  frames(20);
  EXPECT_EQ(log(), "tick a:destroy gone");
  EXPECT_FALSE(view);
  EXPECT_FALSE(time);
  EXPECT_EQ(living, 1);
  scenes.goTo("a");
  frame();
  EXPECT_EQ(log(), "b:hide b:hidden a:create a:show a:shown");

  scenes.clear();
  EXPECT_EQ(living, 0);
  // Clearing destroys the scenes without calling their hide or destroy handlers, hence the empty
  // log below.
  EXPECT_EQ(scenes.currentScene(), nullptr);
  EXPECT_EQ(log(), "");
}

TEST_F(ScenesTest, FailingHandlersDoNotStopAChange) {
  // Handlers run through this guard, which turns an exception into a note and lets the change go
  // on.
  clock.guard = [this](const Callback& callback) {
    try {
      callback();
    } catch (const std::exception& error) {
      note(error.what());
    }
  };
  EXPECT_THROW(scenes.goTo("nowhere"), std::invalid_argument);
  actions["a:create"] = actions["a:show"] = [] { throw std::runtime_error("failed"); };
  scenes.goTo("a");
  frame();
  EXPECT_EQ(log(), "a:create failed a:show failed a:shown");
  scenes.add("broken", []() -> std::unique_ptr<Scene> { throw std::runtime_error("broken"); });
  scenes.goTo("broken");
  frame();
  EXPECT_EQ(log(), "a:hide a:hidden broken");
  scenes.goTo("b");
  frame();
  // No hide comes first, because the failed factory left no scene to be hidden.
  EXPECT_EQ(log(), "b:create b:show b:shown");
}

}  // namespace
}  // namespace engine
