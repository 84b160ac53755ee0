// Every screen in every language: no text leaves the screen or lies on another one, and none is too small to
// be read.
#include <gtest/gtest.h>

#include <set>

#include "levelcreator/draft.h"
#include "shell/texts.h"
#include "tests/game/device.h"
#include "tests/tools/game_run.h"

namespace {

using engine::Bounds;
using engine::Node;
using engine::Ref;

// A text as it stands on the stage: `box` and `size` both include the scaling of the groups around
// it, so they can be held against the visible area and against each other.
struct Shown {
  std::string text;
  Bounds box;
  float size;  // of its letters
};

class Screen {
 public:
  // One game serves all languages and scenes of a device, so `open` has to cope with whatever the
  // scene before has left.
  explicit Screen(const Device& device) {
    run = std::make_unique<GameRun>(optionsFor(device));
    run->open("newmainmenu");
  }

  // Goes back to the main menu first, so that the way to a scene doesn't depend on what was open
  // before. "map", "slots", "card", "pause", "help" and "won" are states that have to be brought
  // about; the other names are handed to the game as they are.
  void open(const std::string& scene) {
    run->game().relay("newmainmenu");
    // Without this pause the condition below could already hold for the menu that is just being
    // replaced.
    run->wait(100);
    run->waitUntil([&] { return run->isShown("newmainmenu"); }, 5000);
    if (scene == "map") {
      run->wait(1200);
      // The map belongs to the menu, so the menu is loaded a second time with this flag set.
      run->game().run.worldplayed = true;
      run->game().relay("newmainmenu");
      run->wait(100);
      run->waitUntil([&] { return run->isShown("newmainmenu"); }, 5000);
      run->wait(2000);
    } else if (scene == "pause" || scene == "help" || scene == "won" || scene == "card") {
      // All four begin with the same level. "card" returns before the battle is started; the other
      // three start it and then open their window over it.
      run->game().play({.level = {1, 1, 3, 1}});
      run->wait(1200);
      run->waitUntil([&] { return run->isShown("level"); }, 9000);
      run->wait(1000);
      if (scene == "card") return;
      battle::Battle& battle = *battle::currentBattle(run->game());
      battle::Player(battle).start();
      run->wait(3000);
      auto& overlays = *battle.overlays;
      if (scene == "pause") overlays.handleThePauseScreen();
      if (scene == "help") overlays.handleTheTutorialScreen();
      if (scene == "won") overlays.showMissionEndScreen(battle::Result::won);
      // The windows get time to reach their final place and opacity, since `texts` measures what
      // is there at that instant.
      run->wait(4000);
    } else if (scene != "newmainmenu") {
      // Home of the level creator opens with its slots when a level is to be kept.
      levelcreator::draftOf(run->game()).calledfromstep5 = scene == "slots";
      const std::string name = scene == "slots" ? levelcreator::scenes::home : scene;
      run->game().relay(name);
      run->wait(100);
      run->waitUntil([&] { return run->isShown(name); }, 5000);
      run->wait(1500);
    }
  }

  // `scenes` goes before `top` and both fill the same list, so a backdrop in `top` can also wipe
  // out texts found in the scene below it.
  std::vector<Shown> texts() {
    std::vector<Shown> found;
    auto& stage = *run->engine().stage;
    for (const auto& layer : {stage.scenes, stage.top}) collect(layer, 1, found);
    return found;
  }

  std::unique_ptr<GameRun> run;

 private:
  // Visits a node before its children and multiplies opacity on the way down: a child of 0.5 in a
  // group of 0.5 arrives with 0.25. A hidden or fully transparent node ends the walk for all that
  // it holds.
  static void collect(const Ref<Node>& node, float alpha, std::vector<Shown>& found) {
    alpha *= node->alpha;
    if (!node->visible || alpha <= 0) return;
    if (auto text = node.as<engine::Text>(); text && !text->text().empty()) {
      const Bounds box = text->stageBounds();
      // Stage height over own height gives the scale of all groups together. A text of size 20
      // that is 24 high itself and 12 on the stage has scale 0.5 and counts as size 10. The lower
      // limit of 1 keeps a text without height from dividing by zero.
      const float scale = box.height() / std::max(1.f, text->height());
      // Shadows are no texts of their own.
      const bool isShadow = text->fill == engine::Color{0, 0, 0} && text->alpha < 0.6f;
      if (!isShadow) found.push_back({text->text(), box, text->options().size * scale});
    }
    // What lies under a backdrop that covers the screen is no longer read.
    if (auto shape = node.as<engine::Shape>(); shape && alpha > 0.75f && shape->height() > 480) found.clear();
    if (auto group = node.as<engine::Group>()) {
      for (const auto& child : group->children()) collect(child, alpha, found);
    }
  }
};

// Returns the shorter side of the area that two texts share, or 0 when they are apart or only
// touch. Two boxes 20 high and 100 wide, one 10 below the other, are trimmed to 3.2–16.8 and
// 13.2–26.8; they share 98 by 3.6, so the result is 3.6, above the tolerance of 1.5. With 15
// between them it is 0.
float overlap(const Bounds& a, const Bounds& b) {
  // Boxes are higher than their letters.
  auto trim = [](Bounds box) {
    const float air = box.height() * 0.16f;
    return Bounds{box.left + 1, box.top + air, box.right - 1, box.bottom - air};
  };
  const Bounds first = trim(a), second = trim(b);
  const float width = std::min(first.right, second.right) - std::max(first.left, second.left);
  const float height = std::min(first.bottom, second.bottom) - std::max(first.top, second.top);
  return width > 0 && height > 0 ? std::min(width, height) : 0;
}

// The names that `Screen::open` understands. A name that isn't a scene of the game needs its own
// branch there.
const char* const scenes[] = {"newmainmenu",
                              "map",
                              "settingsscreen",
                              "difficultyscreen",
                              "languagescreen",
                              "urlscreen",
                              "specialmodesscreen",
                              "casualplayscreen",
                              "creatormodescreen",
                              levelcreator::scenes::home,
                              "slots",
                              levelcreator::scenes::path,
                              levelcreator::scenes::settings,
                              levelcreator::scenes::waves,
                              levelcreator::scenes::strength,
                              levelcreator::scenes::last,
                              levelcreator::scenes::download,
                              "card",
                              "pause",
                              "help",
                              "won"};

// Checks one direction only: a scene of the game that is in neither list fails, while names such
// as "map" that the game doesn't know do no harm.
TEST(LayoutTests, KnowEveryScene) {
  // A battle and its card stand in the list with what lies over them; the others show no text of their own,
  // or the same in every language.
  std::set<std::string> known = {shell::scene::battle,       shell::scene::card,
                                 shell::scene::hop,          shell::scene::relay,
                                 shell::scene::hyperdrive,   shell::scene::splash,
                                 shell::scene::consent,      levelcreator::scenes::battle,
                                 levelcreator::scenes::card, levelcreator::scenes::hop};
  known.insert(std::begin(scenes), std::end(scenes));
  GameRun run(plainOptions());
  for (const std::string& name : run.ownScenes()) {
    EXPECT_TRUE(known.contains(name)) << name << " is not looked at";
  }
}

class Layout : public testing::TestWithParam<Device> {};

TEST_P(Layout, HasRoomForEveryLanguage) {
  const Device& device = GetParam();
  Screen screen(device);
  shell::Game& game = screen.run->game();
  const Bounds visible = screen.run->engine().stage->visible();
  constexpr float tolerance = 1.5f, smallest = 6;
  for (const char* language : shell::languages) {
    // Chosen before `open`, which loads the menu and then the scene anew, so that their texts are
    // made in this language.
    game.chooseLanguage(language);
    for (const std::string scene : scenes) {
      screen.open(scene);
      const std::vector<Shown> texts = screen.texts();
      // A scene without any text would pass the loops below without a single check.
      EXPECT_FALSE(texts.empty()) << scene;
      for (size_t i = 0; i < texts.size(); ++i) {
        const Shown& text = texts[i];
        const std::string where = scene + " in " + language + ": \"" + text.text + "\"";
        EXPECT_GE(text.box.left, visible.left - tolerance) << where;
        EXPECT_LE(text.box.right, visible.right + tolerance) << where;
        EXPECT_GE(text.box.top, visible.top - tolerance) << where;
        EXPECT_LE(text.box.bottom, visible.bottom + tolerance) << where;
        EXPECT_GE(text.size, smallest) << where;
        // Compares each pair once: with three texts these are 1 and 0, 2 and 0, 2 and 1.
        for (size_t j = 0; j < i; ++j) {
          EXPECT_LE(overlap(text.box, texts[j].box), tolerance)
              << where << " lies on \"" << texts[j].text << "\"";
        }
      }
    }
  }
}

// Searches depth first and returns the first node with that name, or an empty reference. A child's
// own name is tested before its children, so a group that carries the name wins over its parts.
Ref<Node> findControl(const engine::Group& group, const std::string& name) {
  for (const auto& child : group.children()) {
    if (child->name == name) return child;
    const auto part = child.as<engine::Group>();
    if (const auto found = part ? findControl(*part, name) : Ref<Node>()) return found;
  }
  return {};
}

// Where the player swipes to leave the game; there need not be a notch above.
TEST(GestureStrip, LiesBelowTheControlsOfFullWindows) {
  Screen screen({"strip", 640, 960, {0, 0, 34, 0}});
  const auto& stage = *screen.run->engine().stage;
  // The 34 has to stay equal to the inset in the device above.
  const float end = stage.visible().bottom - 34;
  screen.open("slots");
  // The two controls are in different layers: the button belongs to the scene, the popup's one is
  // looked for in `top` once the popup is open.
  const auto send = findControl(*stage.scenes, "sendlevel");
  screen.run->game().shop->openPopup();
  const auto close = findControl(*stage.top, "cancel");
  // Both are dereferenced below, so a missing one has to end the test here.
  ASSERT_TRUE(send && close);
  EXPECT_LE(send->stageBounds().bottom, end);
  EXPECT_LE(close->stageBounds().bottom, end);
}

// The last argument names each run after its device, as in
// `Devices/Layout.HasRoomForEveryLanguage/notch`. GoogleTest takes only letters, digits and
// underscores there, and each name once.
INSTANTIATE_TEST_SUITE_P(Devices, Layout,
                         testing::Values(Device{"plain", 640, 960, {}},
                                         Device{"notch", 750, 1334, {44, 0, 34, 0}},
                                         Device{"tall", 640, 1386, {44, 0, 34, 0}}),
                         [](const auto& info) { return std::string(info.param.name); });

}  // namespace
