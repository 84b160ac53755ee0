/*
 * Builds small scenes on a real stage, draws them off screen and reads single pixels back, or asks
 * objects for their places and states. Time moves only when a test calls advance(), so sprites and
 * emitters can be checked to the frame. Expected colours and places follow from the numbers in
 * each scene, mostly at one pixel a unit. The later tests look at the renderer itself: its atlas,
 * its waiting for pictures and its draw calls.
 */
#include <chrono>
#include <fstream>
#include <thread>

#include "engine/clock.h"
#include "tests/engine/display_fixture.h"

using namespace engine;

namespace {

const Color red = rgb(255, 0, 0), green = rgb(0, 255, 0), blue = rgb(0, 0, 255);

void expectNear(Point actual, Point expected) {
  EXPECT_NEAR(actual.x, expected.x, 0.01f);
  EXPECT_NEAR(actual.y, expected.y, 0.01f);
}

TEST_F(DisplayTest, ObjectsAreWhereTheirGroupsPutThem) {
  open();
  const auto outer = stage->scenes->group();
  outer->moveTo(100, 50);
  outer->rotation = 90;
  const auto inner = outer->group();
  inner->moveTo(10, 0);
  inner->xScale = 2;
  // The point (5, 0) of the box is (10, 0) in inner after the double scale and (20, 0) in outer.
  // Turned by 90 degrees it is (0, 20), and outer's place makes it (100, 70).
  const auto box = inner->rectangle(10, 20);
  box->anchorX = 0;
  // Clockwise: what is right in the group lies below on the screen.
  expectNear(box->toStage({5, 0}), {100, 70});
  expectNear(box->fromStage({100, 70}), {5, 0});
  // The box is 20 high around its middle, which after the turn is 90 to 110 across. Its length of
  // 0 to 10 becomes 10 to 30 in outer, so 60 to 80 down the stage.
  const Bounds bounds = box->stageBounds();
  EXPECT_NEAR(bounds.left, 90, 0.01f);
  EXPECT_NEAR(bounds.bottom, 80, 0.01f);
  // Sizes are told before the object's own scale, but with that of its children.
  EXPECT_FLOAT_EQ(inner->width(), 10);
  EXPECT_FLOAT_EQ(outer->width(), 20);
  // An empty group has no size, not that of a point somewhere.
  EXPECT_EQ(outer->group()->size(), Size());
}

TEST_F(DisplayTest, AFingerIsOnTheUnscaledBoxAroundTheCentre) {
  open();
  const auto button = stage->scenes->rectangle(40, 20);
  button->anchorX = 0;
  button->moveTo(100, 100);
  button->setScale(0.5f);  // its centre lies at 110
  // The button is drawn from 100 to 120, but the full 40 by 20 around its centre at (110, 100)
  // counts: 90 to 130 and 90 to 110, edges included.
  EXPECT_TRUE(Stage::fingerIsOn(*button, 130, 110));
  EXPECT_TRUE(Stage::fingerIsOn(*button, 90, 90));
  EXPECT_FALSE(Stage::fingerIsOn(*button, 131, 100));
}

TEST_F(DisplayTest, RemovingEndsAWholeTreeOnceAndUsingItStaysHarmless) {
  open();
  paint("box.png", 4, 4, red);
  std::string notices;
  const auto group = stage->scenes->group();
  const auto image = group->image("box.png");
  const auto sprite = group->sprite({"box.png", 2, 2});
  const auto text = group->text("old");
  group->onRemoved = [&] { notices += "group "; };
  // Since the listener holds its own image, removal has to let go of it, or the two would keep
  // each other alive. The calls to remove() inside it must not start a second round.
  image->onRemoved = [&, image] {  // holds itself, as listeners do
    notices += "image ";
    group->remove();
    image->remove();
  };
  EXPECT_TRUE(image->isShown());
  group->remove();
  group->remove();
  // The group reports before its child, and each does so once, despite four more calls to
  // remove().
  EXPECT_EQ(notices, "group image ");
  for (const Ref<Node>& node : std::initializer_list<Ref<Node>>{group, image, sprite, text}) {
    // A Ref to a removed object counts as empty, yet the object can still be called through it.
    EXPECT_FALSE(node);
    EXPECT_FALSE(node->isShown());
  }
  sprite->play();
  text->setText("new");
  // What was removed cannot come back, and a removed group makes no new children: circle() gives
  // an empty Ref.
  stage->top->insert(image);
  EXPECT_TRUE(stage->top->children().empty());
  EXPECT_FALSE(group->circle(3));
  stage->advance(16);

  // The objects may outlive the stage too.
  stage.reset();
  // The Refs still own their objects, so these must answer without the stage.
  EXPECT_GT(text->width(), 0);
  EXPECT_FALSE(image->isShown());
}

TEST_F(DisplayTest, ObjectsMoveBetweenGroupsAndLayers) {
  open();
  const auto first = stage->scenes->group(), second = stage->scenes->group();
  const auto a = first->rectangle(1, 1), b = first->rectangle(1, 1), c = first->rectangle(1, 1);
  const auto order = [&] {
    std::string names;
    for (const auto& child : first->children()) names += child == a ? 'a' : child == b ? 'b' : 'c';
    return names;
  };
  a->toFront();
  EXPECT_EQ(order(), "bca");
  a->toBack();
  EXPECT_EQ(order(), "abc");
  // Counted from 0 in "abc", index 2 is the place before c, so a lands between b and c. Counted
  // after taking a out, it would be the end and give "bca".
  first->insertAt(2, a);  // counted as things stand before
  EXPECT_EQ(order(), "bac");
  second->insert(b);
  EXPECT_EQ(order(), "ac");
  EXPECT_EQ(b->parent(), second.get());
  second->insert(first);
  // first already lies within second, so the call is ignored and both keep their parents.
  first->insert(second);  // would be a circle
  EXPECT_EQ(second->parent(), stage->scenes.get());
}

TEST_F(DisplayTest, TheContentIsWholeAndInTheMiddleOfEveryScreen) {
  // The smaller scale of the two directions wins. At 750 by 1334 it is 750 / 320 = 2.344, which
  // makes the screen 569.17 units high: 89.17 too many, half of them above the content.
  const struct {
    int width, height;
    Point origin;
  } screens[] = {{320, 480, {0, 0}}, {640, 960, {0, 0}}, {750, 1334, {0, -44.587f}}, {960, 960, {-80, 0}}};
  for (const auto& screen : screens) {
    options.width = screen.width, options.height = screen.height;
    open();
    expectNear(stage->origin(), screen.origin);
    stage->scenes->rectangle(320, 480, green)->moveTo(160, 240);
    stage->scenes->rectangle(2, 2, red)->moveTo(160, 240);
    EXPECT_EQ(colorAt(160, 240), "#ff0000");
    EXPECT_EQ(colorAt(1, 1), "#00ff00");
    EXPECT_EQ(colorAt(319, 479), "#00ff00");
    // A place 2 units outside the content where the screen has room there, above it or to its
    // right. Otherwise it is the centre, which is red.
    const Point beside = {160 + (screen.origin.x < 0 ? 162.f : 0), screen.origin.y < 0 ? -2.f : 240};
    EXPECT_EQ(colorAt(beside.x, beside.y), screen.origin == Point{} ? "#ff0000" : "#000000");
    expectNear(stage->fromWindow(float(screen.width), float(screen.height)),
               {320 - screen.origin.x, 480 - screen.origin.y});
  }
}

TEST_F(DisplayTest, FineScreensTakeFinePictures) {
  paint("both.png", 10, 6, red);
  paint("both@2x.png", 20, 12, green);
  paint("plain.png", 10, 6, blue);
  for (const int width : {320, 480}) {  // 1 and 1.5 pixels a unit
    // 320 by 480, then 480 by 720. At 1.5 pixels a unit the picture of double size is taken, while
    // the object keeps the 10 by 6 units of the plain one.
    options.width = width, options.height = width * 3 / 2;
    open();
    const auto both = stage->scenes->image("both.png"), plain = stage->scenes->image("plain.png");
    both->moveTo(100, 100), plain->moveTo(200, 100);
    EXPECT_EQ(both->size(), (Size{10, 6}));
    EXPECT_EQ(colorAt(100, 100), width == 320 ? "#ff0000" : "#00ff00");
    EXPECT_EQ(colorAt(200, 100), "#0000ff");
  }
}

TEST_F(DisplayTest, ColoursBlendAndFadeWithTheirGroups) {
  open();
  paint("grey.png", 8, 8, {1, 1, 1, 0.5f});
  const struct {
    Blend blend;
    Color fill;
    float alpha;
    const char* result;
  } cases[] = {
      {Blend::normal, rgb(200, 0, 0), 1, "#c80000"},      {Blend::normal, rgb(200, 0, 0), 0.5f, "#963232"},
      {Blend::additive, rgb(200, 0, 0), 1, "#ff6464"},    {Blend::additive, rgb(200, 0, 0), 0.5f, "#c86464"},
      {Blend::multiply, rgb(51, 255, 0), 1, "#146400"},   {Blend::multiply, rgb(0, 0, 0), 0.5f, "#323232"},
      {Blend::multiply, rgb(255, 255, 255), 1, "#646464"}};
  const auto ground = stage->scenes->rectangle(320, 480, rgb(100, 100, 100));
  ground->moveTo(160, 240);
  for (const auto& [blend, fill, alpha, result] : cases) {
    const auto group = stage->scenes->group();
    group->alpha = alpha;
    const auto shape = group->rectangle(20, 20, fill);
    shape->moveTo(50, 50);
    shape->blend = blend;
    EXPECT_EQ(colorAt(50, 50), result);
    // A half transparent picture at full alpha does what a solid shape does at half.
    const auto image = group->image("grey.png");
    image->moveTo(100, 50);
    image->fill = fill;
    image->blend = blend;
    if (alpha == 0.5f) {
      // The group is opaque again, so the half comes from the picture alone. It was stored as 128
      // of 255, slightly more than a half, hence the tolerance of 1.
      group->alpha = 1;
      const int drawn = std::stoi(colorAt(100, 50).substr(1, 2), nullptr, 16);
      EXPECT_NEAR(drawn, std::stoi(std::string(result).substr(1, 2), nullptr, 16), 1);
    }
    // The next case must lie on the plain ground again.
    group->remove();
  }
}

TEST_F(DisplayTest, MasksHideWhatIsNotWhite) {
  open();
  paint("red.png", 40, 40, red);
  // White in its right half, which is 20 units wide.
  paint("half.png", 40, 40, [](int x, int) { return x < 20 ? Color{0, 0, 0, 1} : Color{}; });
  const auto image = stage->scenes->image("red.png");
  // The picture reaches from 80 to 120, and the mask is centred at 100, so its white half shows
  // 100 to 120.
  image->anchorX = 0;  // the mask keeps to the middle
  image->moveTo(80, 100);
  image->setMask("half.png");
  EXPECT_EQ(colorAt(95, 100), "#000000");
  EXPECT_EQ(colorAt(105, 100), "#ff0000");
  image->maskX = -15;  // shows 85 to 105
  EXPECT_EQ(colorAt(90, 100), "#ff0000");
  EXPECT_EQ(colorAt(110, 100), "#000000");
  image->maskX = 0, image->maskScaleX = 0.5f;  // 100 to 110
  EXPECT_EQ(colorAt(108, 100), "#ff0000");
  EXPECT_EQ(colorAt(113, 100), "#000000");
  // A mask without width hides everything instead of being ignored.
  image->maskScaleX = 0;
  EXPECT_EQ(colorAt(100, 100), "#000000");
  image->setMask("");
  EXPECT_EQ(colorAt(85, 100), "#ff0000");

  // A group's mask turns with it, lies on its origin, and holds within a further window.
  image->remove();
  const auto group = stage->scenes->group();
  group->moveTo(100, 100);
  group->rotation = 90;
  // The turn brings the white right half below the origin, to 100 to 120 down the stage.
  group->setMask("half.png");
  const auto window = group->group();
  // Before the turn the window is 10 units to either side of the origin, so 90 to 110 down the
  // stage. Together with the mask just 100 to 110 is left: 95 fails the mask and 112 the window.
  // The window's size is that of its clip, not of the larger rectangle inside.
  window->clip = {20, 100};
  window->rectangle(200, 200, green);
  EXPECT_EQ(colorAt(100, 105), "#00ff00");
  EXPECT_EQ(colorAt(100, 95), "#000000");
  EXPECT_EQ(colorAt(100, 112), "#000000");
  EXPECT_EQ(window->size(), (Size{20, 100}));
}

TEST_F(DisplayTest, CornersBendAPicture) {
  open();
  paint("red.png", 20, 20, red);
  const auto image = stage->scenes->image("red.png", 40, 40);
  image->moveTo(100, 100);
  // Each corner has an x and a y to be moved by. The picture then reaches from 80 to 140 at its
  // top and from 70 to 120 at its bottom, so x = 132 is inside only near the top and x = 73 only
  // near the bottom.
  image->corners[2] = 20;   // top right, outwards
  image->corners[6] = -10;  // bottom left, outwards
  EXPECT_EQ(colorAt(132, 82), "#ff0000");
  EXPECT_EQ(colorAt(132, 118), "#000000");
  EXPECT_EQ(colorAt(73, 118), "#ff0000");
  EXPECT_EQ(colorAt(73, 82), "#000000");
}

TEST_F(DisplayTest, EdgesAreSmoothAndPixelsOnTheGridSharp) {
  open();
  paint("white.png", 10, 10, Color{});
  stage->scenes->rectangle(10, 10)->moveTo(25, 25);
  // Moved by half a pixel, the shape covers 40.5 to 50.5, so the pixel at 40 is half covered and
  // half bright. The pictures below do the same at 60 and 80.
  stage->scenes->rectangle(10, 10)->moveTo(45.5f, 25);
  stage->scenes->image("white.png")->moveTo(65, 25);
  stage->scenes->image("white.png")->moveTo(85.5f, 25);
  // A quarter of a pixel high and within one row: it dims to a quarter, 64, instead of vanishing.
  stage->scenes->rectangle(10, 0.25f)->moveTo(105, 25.5f);
  for (const float x : {20.f, 60.f}) {
    EXPECT_EQ(colorAt(x + 0.5f, 25), "#ffffff");
    EXPECT_EQ(colorAt(x - 0.5f, 25), "#000000");
    const int edge = std::stoi(colorAt(x + 20.5f, 25).substr(1, 2), nullptr, 16);
    EXPECT_NEAR(edge, 128, 3);
  }
  EXPECT_NEAR(std::stoi(colorAt(105, 25.5f).substr(1, 2), nullptr, 16), 64, 3);
}

// The surface of shapes and lines, measured as the light that they give.
TEST_F(DisplayTest, ShapesAndLinesCoverTheirSurfaceOnce) {
  open();
  const auto light = [&] {
    stage->draw();
    const Pixels pixels = stage->renderer()->read();
    double sum = 0;
    // On a black ground, the sum of one colour part divided by 255 is the covered surface in
    // pixels, with smooth edges counted by their share.
    for (size_t i = 0; i < pixels.count(); ++i) sum += pixels.data[i] & 255;
    return sum / 255;
  };
  const auto measure = [&](const Ref<Node>& node, double expected) {
    // An odd place and angle, so that no edge happens to lie on the pixel grid.
    node->moveTo(100.3f, 100.7f);
    node->rotation = 17;
    EXPECT_NEAR(light(), expected, expected * 0.01 + 0.3);
    node->remove();
  };
  const double pi = 3.14159265;
  const Color half = {1, 1, 1, 0.5f};
  measure(stage->scenes->circle(10), pi * 100);
  measure(stage->scenes->circle(0.5f), pi / 4);
  // The four corner squares of 10 by 10 go, and four quarter discs, together one disc of radius
  // 10, take their place.
  measure(stage->scenes->roundedRectangle(60, 40, 10), 2400 - 400 + pi * 100);
  const auto ring = stage->scenes->circle(20, {0, 0, 0, 0});
  // The stroke lies half inside and half outside the radius, from 18 to 22, so its surface is its
  // middle length times its width.
  ring->strokeWidth = 4;
  measure(ring, 2 * pi * 20 * 4);
  measure(stage->scenes->line({{0, 0}, {50, 0}}, 3), 150);
  measure(stage->scenes->line({{0, 0}, {50, 0}}, 0.5f), 25);
  measure(stage->scenes->line({{0, 0}, {50, 0}}, 0), 0);
  // Half transparent: a joint that were drawn twice would be brighter. The round corners are a quarter disc
  // each.
  measure(stage->scenes->line({{0, 0}, {50, 0}, {50, 50}}, 10, half), 0.5 * (2 * 500 - 25 + pi * 25 / 4));
  measure(stage->scenes->line({{0, 0}, {50, 0}, {50, 50}, {0, 50}, {0, 0}}, 10, half),
          0.5 * (4 * 500 - 4 * 25 + pi * 25));
}

TEST_F(DisplayTest, SpritesPlayTheirSequences) {
  open();
  // Four frames, the second one red.
  paint("sheet.png", 20, 20, [](int x, int y) { return x >= 10 && y < 10 ? red : blue; });
  const auto sprite =
      stage->scenes->sprite({"sheet.png", 10, 10}, {{"blink", {2, 1}, 200}, {"once", {4, 3, 2}, 300, 2}});
  int ended = 0;
  sprite->onEnded = [&] { ++ended; };
  sprite->moveTo(50, 50);
  EXPECT_EQ(colorAt(50, 50), "#ff0000");
  // No effect before play(), else the later counts would be off.
  stage->advance(1000);  // it does not play yet
  sprite->play();
  stage->advance(100);
  EXPECT_EQ(colorAt(50, 50), "#0000ff");
  stage->advance(500);
  // Each of the two frames lasts 100 ms, so 600 ms are three whole rounds. frame() is the place
  // within the sequence, not the number on the sheet: place 1 shows frame 2.
  EXPECT_EQ(sprite->frame(), 1);

  // An unknown name leaves the running sequence as it is, while a known one replaces it and stops.
  sprite->setSequence("unknown");
  EXPECT_TRUE(sprite->isPlaying());
  sprite->setSequence("once");
  EXPECT_FALSE(sprite->isPlaying());
  sprite->play();
  sprite->timeScale = 2;
  // Two rounds of 300 ms at double speed take 300 ms. After 29 steps of 10 it still plays, and the
  // 30th ends it on its last frame.
  for (int i = 0; i < 29; ++i) stage->advance(10);
  EXPECT_EQ(ended, 0);
  stage->advance(10);
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(sprite->frame(), 3);
  EXPECT_FALSE(sprite->isPlaying());
  sprite->play();
  EXPECT_EQ(sprite->frame(), 1);
}

TEST_F(DisplayTest, APausedTimelineStopsItsSpritesAndEmitters) {
  open();
  paint("sheet.png", 20, 10, red);
  Clock clock;
  const auto battle = make<Timeline>(clock), menu = make<Timeline>(clock);
  const auto view = stage->scenes->group(), popup = view->group();
  view->timeline = battle;
  // popup lies within view but has a timeline of its own, which wins over the one further out. So
  // hint moves on while battle is paused.
  popup->timeline = menu;
  const auto field = view->sprite({"sheet.png", 10, 10}, {{"run", {1, 2}, 200}});
  const auto hint = popup->sprite({"sheet.png", 10, 10}, {{"run", {1, 2}, 200}});
  field->play(), hint->play();
  battle->pause();
  stage->advance(100);
  EXPECT_EQ(field->frame(), 1);
  EXPECT_EQ(hint->frame(), 2);
  battle->resume();
  stage->advance(100);
  EXPECT_EQ(field->frame(), 2);
  battle->end();
  stage->advance(100);
  // After its end a timeline holds its sprites still; another 100 ms would have brought field back
  // to frame 1.
  EXPECT_EQ(field->frame(), 2);
}

TEST_F(DisplayTest, EmittersEndAtTheSameTimeWithAndWithoutADisplay) {
  paint("spark.png", 8, 8, Color{});
  // The stream is a temporary that closes at the end of this statement, so the file is complete
  // when the emitter reads it.
  std::ofstream(folder / "burst.json") << R"({"texture": "spark.png", "maxParticles": 40, "duration": 0.2,
      "emissionRate": 200, "lifespan": 0.5, "lifespanVariance": 0.1, "speed": 20, "angleVariance": 180,
      "startColor": [1, 0, 0], "finishColor": [1, 0, 0, 1], "blend": "additive"})";
  std::ofstream(folder / "broken.json") << "{";
  for (const auto display : {Options::Display::offscreen, Options::Display::none}) {
    options.display = display;
    open();
    const auto burst = stage->scenes->emitter("burst.json");
    burst->removeWhenDone = true;
    burst->moveTo(100, 100);
    EXPECT_EQ(burst->blend, Blend::additive);
    const auto wait = [&](int frames) {
      for (int i = 0; i < frames; ++i) stage->advance(10);
    };
    wait(10);
    EXPECT_TRUE(burst->isPlaying());
    EXPECT_GT(burst->particleCount(), 0);
    // Without a display there is no renderer, and colorAt() needs one.
    if (stage->renderer()) {
      EXPECT_EQ(colorAt(100, 100), "#ff0000");
    }
    burst->pause();
    // Two seconds are far beyond the burst's whole life, but none of them count while it is
    // paused.
    wait(200);
    EXPECT_TRUE(burst);
    // start() begins the 0.2 s of emission anew, so it is over after 210 ms. A particle born last
    // may live 0.5 + 0.1 s, until 800 ms: at 760 the emitter must still exist, and at 860 it has
    // removed itself.
    burst->start();
    wait(21);
    EXPECT_FALSE(burst->isPlaying());
    wait(55);
    EXPECT_TRUE(burst);
    wait(10);
    EXPECT_FALSE(burst);
    // A design that cannot be read gives no particles and no trouble.
    stage->scenes->emitter("broken.json");
    stage->scenes->emitter("missing.json");
    wait(2);
    stage->draw();
  }
}

TEST_F(DisplayTest, AbsoluteParticlesStayBehind) {
  open();
  paint("spark.png", 8, 8, Color{});
  std::ofstream(folder / "trail.json") << R"({"texture": "spark.png", "lifespan": 10, "emissionRate": 100,
      "startSize": 8, "finishSize": 8, "finishColor": [1, 1, 1, 1]})";
  const auto group = stage->scenes->group();
  const auto stays = group->emitter("trail.json"), follows = group->emitter("trail.json");
  stays->absolute = true;
  stays->moveTo(50, 50), follows->moveTo(50, 100);
  stage->advance(100);
  // Stopped before the group moves, so no new particles appear at the new place. Those already
  // there live 10 s and remain.
  stays->stop(), follows->stop();
  group->x = 100;
  // The absolute particles are still at 50, where they were born; the others went along with the
  // group to 150.
  EXPECT_EQ(colorAt(50, 50), "#ffffff");
  EXPECT_EQ(colorAt(150, 50), "#000000");
  EXPECT_EQ(colorAt(50, 100), "#000000");
  EXPECT_EQ(colorAt(150, 100), "#ffffff");
}

TEST_F(DisplayTest, PicturesOfTheScreenAndOfAGroup) {
  open();
  const auto behind = stage->scenes->rectangle(320, 480, green);
  behind->moveTo(160, 240);
  const auto moved = stage->scenes->group();
  moved->moveTo(100, 0);
  const auto view = moved->group();
  view->rectangle(50, 50, red)->moveTo(0, 50);
  const auto colorIn = [](const std::string& path, int x, int y) {
    SDL_Surface* file = IMG_Load(path.c_str());
    if (!file) return std::string("no file");
    SDL_Surface* surface = SDL_ConvertSurfaceFormat(file, SDL_PIXELFORMAT_RGB24, 0);
    const auto* pixel = static_cast<const Uint8*>(surface->pixels) + y * surface->pitch + x * 3;
    std::string color;
    // Sorts each colour part into high, low or neither, as a JPEG does not keep exact values.
    for (int i = 0; i < 3; ++i) color += pixel[i] > 200 ? '1' : pixel[i] < 50 ? '0' : '?';
    SDL_FreeSurface(file);
    SDL_FreeSurface(surface);
    return color;
  };
  const std::string screen = folder / "screen.png", shot = folder / "shot.jpg";
  EXPECT_TRUE(stage->savePicture(screen));
  EXPECT_EQ(colorIn(screen, 100, 50), "100");
  EXPECT_EQ(colorIn(screen, 200, 200), "010");
  // Just the view is taken, at its place on the stage including the 100 units of its parent. The
  // green behind it is left out, so the rest is black.
  EXPECT_TRUE(stage->capture(view, shot, 0.7f));
  EXPECT_EQ(colorIn(shot, 100, 50), "100");
  EXPECT_EQ(colorIn(shot, 200, 200), "000");
  EXPECT_FALSE(stage->capture(view, folder / "no folder" / "shot.jpg", 0.7f));
  view->remove();
  EXPECT_FALSE(stage->capture(view, shot, 0.7f));
}

TEST_F(DisplayTest, CollectingGarbageKeepsWhatIsShown) {
  open();
  // Each big picture is drawn once and then removed, which leaves the atlas with much that nobody
  // shows, around the small picture and the text that stay.
  for (int i = 0; i < 12; ++i) {
    paint("big" + std::to_string(i) + ".png", 340, 340,
          [](int x, int y) { return rgb(x % 256, y % 256, 0); });
  }
  paint("red.png", 10, 10, red);
  stage->scenes->image("red.png")->moveTo(50, 50);
  stage->scenes->text("█", {.size = 40})->moveTo(150, 50);
  for (int i = 0; i < 12; ++i) {
    const auto image = stage->behind->image("big" + std::to_string(i) + ".png");
    stage->draw();
    image->remove();
    stage->advance(16);
  }
  const int before = stage->renderer()->atlas.generation();
  stage->collectGarbage();
  // Packing moves pictures within the atlas, so the two colours below show that what is still on
  // the stage is found at its new place.
  EXPECT_GT(stage->renderer()->atlas.generation(), before);  // the pages were packed afresh
  EXPECT_EQ(colorAt(50, 50), "#ff0000");
  EXPECT_EQ(colorAt(150, 50), "#ffffff");
}

// In play, pictures come as soon as they are decoded; only what would be missed is waited for.
TEST_F(DisplayTest, PicturesThatCanHardlyBeSeenAreNotWaitedFor) {
  open();
  stage->renderer()->isInPlay = true;
  paint("big.png", 300, 300, red);
  // Grey when it is drawn small.
  paint("stripes.png", 64, 64, [](int x, int) { return x % 2 ? red : Color{0, 0, 0}; });
  const auto becomes = [&](float x, float y, const std::string& color) {
    // Each try draws the stage again, as decoded pictures come in between draws. After 5000 tries
    // it gives up and returns the colour that is there.
    for (int tries = 0; tries < 5000 && colorAt(x, y) != color; ++tries) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return colorAt(x, y);
  };
  const auto stripes = stage->scenes->image("stripes.png", 16, 16);
  stripes->moveTo(40, 40);
  // Four columns share a pixel here, half of them red and half black, which makes 80 in hex on the
  // first draw.
  EXPECT_EQ(colorAt(40.5f, 40), "#800000");
  stripes->setScale(4);
  // At full size this pixel is column 32, which is black. Another colour shows that the small
  // version is stretched until the fine one is ready; red at column 33 then proves that it came.
  EXPECT_NE(colorAt(40.5f, 40), "#000000");  // soft, but there
  EXPECT_EQ(becomes(41.5f, 40, "#ff0000"), "#ff0000");

  const auto big = stage->scenes->image("big.png");
  big->moveTo(160, 240);
  big->alpha = 0.2f;
  // A fifth of 255 is 51 or 33 in hex. So faint a picture may come a few draws late, and so may an
  // opaque one while the stage is covered.
  EXPECT_EQ(becomes(160, 240, "#330000"), "#330000");
  stage->isCovered = true;
  stage->scenes->image("big.png", 150, 150)->moveTo(160, 240);
  EXPECT_EQ(becomes(160, 240, "#ff0000"), "#ff0000");
  stage->isCovered = false;
  paint("late.png", 300, 300, blue);
  stage->scenes->image("late.png")->moveTo(160, 240);
  // Large, opaque and uncovered: here the first draw has to wait, so there is no becomes().
  EXPECT_EQ(colorAt(160, 240), "#0000ff");
}

TEST_F(DisplayTest, ABattlesWorthOfObjectsTakesFewDrawCalls) {
  open();
  // 20 pictures, two ways of blending, 30 texts and 30 circles overlap in mixed order. They fit
  // into 3 calls only if neighbours of different kinds can share one.
  for (int i = 0; i < 20; ++i) paint("kind" + std::to_string(i) + ".png", 32, 32, Color{1, 1, 1, 0.5f});
  for (int i = 0; i < 300; ++i) {
    const auto image = stage->scenes->image("kind" + std::to_string(i % 20) + ".png");
    image->moveTo(float(i), float(i));
    if (i % 3 == 0) image->blend = Blend::additive;
    if (i % 10 == 0) stage->scenes->text(std::to_string(i))->moveTo(float(i), 100);
    if (i % 10 == 5) stage->scenes->circle(5)->moveTo(float(i), 200);
  }
  stage->draw();
  EXPECT_LE(stage->renderer()->drawCalls(), 3);
  stage->scenes->alpha = 0;
  stage->draw();
  // What is wholly transparent is not sent to be drawn at all.
  EXPECT_EQ(stage->renderer()->drawCalls(), 0);
}

}  // namespace
