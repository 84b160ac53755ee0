/*
 * Feeds touches into the dispatcher by coordinates and checks which objects hear of them.
 * Listeners note their name and the phase, and their return value tells whether the touch is taken
 * or the search goes on to what lies behind. The tests cover the order of the search, its
 * geometry, hidden objects, focus, taps and cancelling. Some effects, such as cancelled touches,
 * arrive with the next advance of the dispatcher, so a test has to step a frame to see them.
 */
#include "engine/touches.h"
#include "world.h"

namespace engine {
namespace {

constexpr const char* phases[] = {"began", "moved", "ended", "cancelled"};

class TouchTest : public World {
 protected:
  // Replaces the base's frame, also for frames(), which calls it. Transitions, frame listeners and
  // the stage stand still here.
  void frame() override {
    clock.advance();
    touches.advance();
    clock.fireTimers();
  }
  // A square of 40 units.
  Ref<Shape> square(const char* name, const Ref<Group>& group, float x, float y, bool takes = true) {
    // The position is that of the centre: at 100 the square reaches from 80 to 120.
    const auto object = group->rectangle(40, 40);
    object->moveTo(x, y);
    listen(object, name, takes);
    return object;
  }
  void listen(const Ref<Node>& object, const char* name, bool takes = true) {
    object->name = name;
    object->onTouch = [this, takes](const TouchEvent& touch) {
      note(touch.target->name, ":", phases[int(touch.phase)]);
      return takes;
    };
  }
  void began(float x, float y, int id = 1) { touches.touch(TouchPhase::began, {x, y}, id); }
  void moved(float x, float y, int id = 1) { touches.touch(TouchPhase::moved, {x, y}, id); }
  void ended(float x, float y, int id = 1) { touches.touch(TouchPhase::ended, {x, y}, id); }
  // Leaves no finger down, so that it can be called repeatedly. The cancelled phases arrive with
  // the advance, and the last log() throws them away, or they would turn up in the next answer.
  std::string whoIsAt(float x, float y) {
    began(x, y);
    const std::string who = log();
    touches.cancelAll();
    touches.advance();
    log();
    return who;
  }

  // Refers to the base's stage and clock, which are built before it and destroyed after it.
  Touches touches{stage, clock};
};

TEST_F(TouchTest, TheFrontObjectIsAskedFirstAndChildrenBeforeTheirGroup) {
  const auto page = stage.scenes->group();
  listen(page, "page", false);
  square("behind", stage.behind, 100, 100, false);
  square("back", page, 100, 100, false);
  square("front", page, 110, 100, false);
  page->rectangle(300, 300)->moveTo(100, 100);  // no listener: shields nothing
  // "front" spans 90 to 130 and "back" 80 to 120, so x = 105 meets both and x = 85 just the
  // latter. As these listeners decline, the search runs on through the group to the layer behind.
  EXPECT_EQ(whoIsAt(105, 100), "front:began back:began page:began behind:began");
  EXPECT_EQ(whoIsAt(85, 100), "back:began page:began behind:began");
  EXPECT_EQ(whoIsAt(200, 200), "page:began") << "a group is touched where its children are";
  EXPECT_EQ(whoIsAt(300, 300), "");
  const auto top = square("top", stage.top, 100, 100);
  EXPECT_EQ(whoIsAt(105, 100), "top:began");
  top->toBack();
  top->remove();
  EXPECT_EQ(whoIsAt(300, 100), "");
}

TEST_F(TouchTest, ObjectsAreFoundWhereTheyAreDrawn) {
  const auto group = stage.scenes->group();
  group->moveTo(100, 100);
  group->setScale(2);
  const auto object = square("x", group, 0, 0);
  // Scaled by 2, the square reaches from 60 to 140. Turned by 45 degrees, its corner on the right
  // lies at 100 + 40 * 1.414 = 156.6, so 155 is inside, while 139, 139 is now outside.
  EXPECT_EQ(whoIsAt(139, 139), "x:began");
  object->rotation = 45;
  EXPECT_EQ(whoIsAt(139, 139), "") << "beside the turned corner";
  EXPECT_EQ(whoIsAt(155, 100), "x:began");
  object->xScale = 0;
  EXPECT_EQ(whoIsAt(100, 100), "");
  object->xScale = 1;
  // The clip is measured in the group's own units: 10 wide and scaled by 2, it leaves 90 to 110.
  group->clip = {10, 10};
  EXPECT_EQ(whoIsAt(109, 100), "x:began");
  EXPECT_EQ(whoIsAt(111, 100), "");
}

TEST_F(TouchTest, HiddenObjectsTakeNoTouchUnlessTheyAreMarked) {
  const auto scene = stage.scenes->group(), panel = scene->group();
  const auto button = square("button", panel, 100, 100);
  struct Case {
    float panelAlpha;
    bool panelTakes, buttonVisible, buttonTakes;
    const char* who;
  };
  // An alpha of 0 hides, 0.06 does not. A mark on the panel makes up for the panel's own alpha,
  // but not for a button that is invisible; a mark on the button makes up for either.
  for (const Case& c : {Case{1, false, true, false, "button:began"},
                        {0.06f, false, true, false, "button:began"},
                        {0, false, true, false, ""},
                        {1, false, false, false, ""},
                        {1, false, false, true, "button:began"},
                        {0, false, true, true, "button:began"},
                        {0, true, true, false, "button:began"},
                        {0, true, false, false, ""}}) {
    panel->alpha = c.panelAlpha, panel->hitTestable = c.panelTakes;
    button->visible = c.buttonVisible, button->hitTestable = c.buttonTakes;
    EXPECT_EQ(whoIsAt(100, 100), c.who) << c.panelAlpha << c.panelTakes << c.buttonVisible << c.buttonTakes;
  }
  button->hitTestable = true;
  scene->visible = false;  // a scene that has been left takes nothing at all
  EXPECT_EQ(whoIsAt(100, 100), "");
}

TEST_F(TouchTest, FocusHoldsATouchAndCanBeHandedOn) {
  const auto page = square("page", stage.scenes, 200, 200);
  const auto button = square("button", stage.scenes, 100, 100);
  const auto other = square("other", stage.scenes, 100, 200);
  // Declines every touch, so what it receives after the first is due to the focus alone. Beyond 12
  // units to the right it hands the touch to the page.
  button->onTouch = [&](const TouchEvent& touch) {
    note("button:", phases[int(touch.phase)], " ", touch.xStart);
    if (touch.phase == TouchPhase::began) stage.setFocus(touch.target, touch.id);
    if (touch.x - touch.xStart > 12) stage.setFocus(page, touch.id);
    return false;
  };
  began(100, 100), moved(108, 100), moved(120, 100);
  EXPECT_EQ(log(), "button:began 100 button:moved 100 button:moved 100");
  // The page gets both, although neither point lies on it: focus replaces the search.
  moved(100, 100), ended(300, 10);
  EXPECT_EQ(log(), "page:moved page:ended");

  // Each finger has a focus of its own.
  began(100, 100, 1), began(100, 200, 2), moved(100, 200, 1), moved(200, 200, 2);
  EXPECT_EQ(log(), "button:began 100 other:began button:moved 100 page:moved");
  stage.setFocus({}, 1), stage.setFocus({}, 2);
  moved(100, 200, 1);
  EXPECT_EQ(log(), "other:moved");
  stage.setFocus(button, 1);
  button->remove();
  ended(100, 200, 1), ended(100, 200, 2);
  EXPECT_EQ(log(), "other:ended other:ended") << "what is gone holds nothing";
  moved(100, 200), ended(100, 200);
  EXPECT_EQ(log(), "") << "no finger is down";
}

TEST_F(TouchTest, TapsAreCountedAndFoundByASearchOfTheirOwn) {
  const auto item = stage.scenes->rectangle(40, 40);
  item->moveTo(100, 100);
  item->onTap = [this](const TapEvent& tap) {
    note("tap ", tap.count);
    return true;
  };
  const auto cover = square("cover", stage.scenes, 100, 100);
  // The finger returns to x before the release, so a drag is known by how far it strayed in
  // between, not by where it ended.
  const auto tap = [&](float x, float strays = 0) {
    began(x, 100);
    moved(x + strays, 100);
    ended(x, 100);
    return log();
  };
  // The cover takes the touch itself, yet the item behind it gets the tap, because the cover has
  // no onTap.
  EXPECT_EQ(tap(100), "cover:began cover:moved cover:ended tap 1");
  frames(10);
  EXPECT_EQ(tap(103), "cover:began cover:moved cover:ended tap 2");
  frames(30);
  EXPECT_EQ(tap(100), "cover:began cover:moved cover:ended tap 1") << "too late for a double tap";
  // Follows the previous tap without a frame between them, so it would count as tap 2 if straying
  // 15 units did not rule it out.
  EXPECT_EQ(tap(100, 15), "cover:began cover:moved cover:ended") << "a drag";

  // What the release opens ends the tap, what it closes no longer gets it.
  cover->onTouch = [&](const TouchEvent& touch) {
    if (touch.phase != TouchPhase::ended) return true;
    // Opened during the release, it lies over the item: neither of the two may get this tap.
    const auto popup = stage.top->rectangle(300, 300);
    popup->onTap = [this](const TapEvent&) {
      note("popup");
      return true;
    };
    return true;
  };
  EXPECT_EQ(tap(100), "");
  stage.top->removeChildren();
  cover->onTouch = [&](const TouchEvent& touch) {
    if (touch.isRelease()) item->remove();
    return true;
  };
  EXPECT_EQ(tap(100), "");
}

TEST_F(TouchTest, CancellingEndsEveryTouchOnceTheCallbackIsDone) {
  const auto a = square("a", stage.scenes, 100, 100), b = square("b", stage.scenes, 200, 100);
  b->onTap = [this](const TapEvent&) {
    note("tap");
    return true;
  };
  a->onTouch = [&](const TouchEvent& touch) {
    note("a:", phases[int(touch.phase)]);
    if (touch.phase != TouchPhase::began) return true;
    // As an alert does: it covers the game.
    stage.native->rectangle(400, 400)->onTouch = [this](const TouchEvent&) {
      note("alert");
      return true;
    };
    // Called from within a callback, this must not call listeners at once: "opened" is noted
    // before the first "cancelled", which comes with the next frame.
    touches.cancelAll();
    note("opened");
    return true;
  };
  began(200, 100, 2), began(100, 100, 1);
  EXPECT_EQ(log(), "b:began a:began opened");
  frame();
  EXPECT_EQ(log(), "b:cancelled a:cancelled");
  // The releases of cancelled touches reach nobody, and b gets no tap from them.
  ended(200, 100, 2), ended(100, 100, 1);
  EXPECT_EQ(log(), "");
  began(200, 100);
  EXPECT_EQ(log(), "alert");
}

}  // namespace
}  // namespace engine
