/*
 * Runs the scene in which a player picks a world on a map, then a level from a list, and starts
 * it. The choice is kept in the game's record, not here: labels, pictures and `start` all read
 * `record.position`, and each world remembers its own selected level. Buttons of the bottom bar
 * arrive in `pressed` by name, while planets and rows call `chooseWorld` and `chooseLevel`.
 * `build` makes the parts, `opened` sets the frame and balance callbacks going, and `closed` drops
 * the map and the list.
 */
#include "dormant/planet_map.h"

#include <algorithm>

#include "dormant/planet_overlays.h"
#include "dormant/requests.h"
#include "shell/press.h"
#include "shell/sound.h"

namespace dormant {

using engine::rgb;

namespace {

const std::string folder = "images/levelmenu/levelselection/";
// A name's place is its index in `tabs_` and its value in `Tab`; the name is also what `pressed`
// receives.
constexpr const char* tabNames[] = {"galaxy", "system", "world", "levels"};
enum Tab { worldTab = 2, levelsTab = 3 };

// Levels beyond the fourth share the pictures of earlier ones.
std::string surfacePicture(const shell::LevelIdentity& level) {
  // Level 5 takes picture 2 and level 6 picture 1. The table ends there, so levels run from 1 to
  // 6.
  constexpr int numbers[] = {1, 2, 3, 4, 2, 1};
  return "images/planetmaps/galaxy_" + std::to_string(level.galaxy) + "_system_" +
         std::to_string(level.system) + "_world_" + std::to_string(level.world) + "_level_" +
         std::to_string(numbers[level.level - 1]) + ".png";
}

}  // namespace

// Positions count from 1, the lists from 0. `at` throws for a galaxy or system that is not in the
// list.
const SystemInfo& PlanetMap::system() const {
  return galaxies_.at(game.record.position.galaxy - 1).systems.at(game.record.position.system - 1);
}

progress::World* PlanetMap::world() { return game.record.world(game.record.position); }

void PlanetMap::build() {
  game.bheight = 0;
  game.haveNanitesUpdated = false;
  game.insidelevel = false;
  game.card.remove();
  game.ground->visible = false;
  game.engine.stage->background = rgb(4, 3, 14);
  // Comes before the checks below, because `system()` reads it.
  galaxies_ = createGalaxyInfo(*game.engine.files);
  progress::Record& record = game.record;
  // A stored position may lie beyond what this map offers: world 5 of a system with three becomes
  // world 1. Later lookups by position depend on this.
  if (record.position.world > static_cast<int>(system().worlds.size())) record.position.world = 1;
  if (record.position.level > LevelList::rows) record.position.level = 1;
  showsLevels_ = false;

  planets_ =
      std::make_unique<PlanetView>(game, view, time, system(),
                                   PlanetView::Actions{.choose = [this](int chosen) { chooseWorld(chosen); },
                                                       .openLevels =
                                                           [this] {
                                                             // A touched planet takes the same path as the
                                                             // "levels" tab, but has to announce the action
                                                             // itself.
                                                             game.beginAction();
                                                             pressed("levels");
                                                           }});
  // Made after the planets and before the bars, so it lies between them: the list and the planet
  // brought forward cover the map, not the buttons.
  overlay_ = view->group();
  levels_ = std::make_unique<LevelList>(game, overlay_, time, [this](int level, int taps) {
    // The level is chosen before the taps are counted, because `start` plays whatever the position
    // names.
    chooseLevel(level);
    if (taps == 2) start();
  });
  addBottomBar();
  addTopBar();
}

// A button owns two neighbouring frames of its sheet, lifted and pressed: `firstFrame` 5 means
// frames 5 and 6. `setFrame` counts within this pair, so 1 and 2 serve for every button.
Ref<engine::Sprite> PlanetMap::addButton(const std::string& name, const engine::Sheet& sheet, int firstFrame,
                                         float x, float y, engine::Callback action) {
  auto button = view->sprite(sheet, {{name, engine::frameRange(firstFrame, 2)}});
  button->setScale(0.67f);
  button->moveTo(x, y);
  button->name = name;
  shell::makePressable(game, button, std::move(action),
                       {.click = shell::PressOptions::Click::never,
                        .reach = 0.26f,
                        .canReturn = true,
                        .drop = 0,
                        .pressed = [button] { button->setFrame(2); },
                        .lifted = [button] { button->setFrame(1); }});
  return button;
}

void PlanetMap::addBottomBar() {
  // The bar gives way to 0.7 of the inset: with an inset of 30 it stands 21 higher.
  const float bottom = game.bottom() - 0.7f * game.bottomInset;
  // Fills the strip that this leaves under the bar. Centred 31 below its edge and 64 high, it
  // overlaps the bar by 1, so no gap shows.
  view->rectangle(game.width(), 64, rgb(10, 13, 38))->moveTo(160, bottom + 31);
  auto bar = view->image(folder + "selectionhud.png", 632, 128);
  bar->setScale(0.67f);
  bar->anchorY = 1;
  bar->moveTo(160, bottom);
  const float upper = bottom - 58, lower = bottom - 21;
  auto add = [&](const std::string& name, const engine::Sheet& sheet, int firstFrame, float x, float y) {
    return addButton(name, sheet, firstFrame, x, y, [this, name] { pressed(name); });
  };
  // The frame of its picture is large: the others take their touches before it.
  add("start", {folder + "buttons_start.png", 256, 128}, 1, 160, upper - 2);
  add("mainmenu", {folder + "buttons_main.png", 156, 56}, 1, 52, upper);
  add("shop", {folder + "buttons_shop.png", 156, 56}, 1, 268, upper);
  // The tabs stand at 43, 121, 199 and 277. Each has four frames in the shared sheet, of which the
  // first two are used, so they begin at 1, 5, 9 and 13.
  for (int i = 0; i < 4; ++i)
    tabs_[i] = add(tabNames[i], {folder + "buttons.png", 128, 64}, 4 * i + 1, 43 + 78.f * i, lower);
  tabs_[worldTab]->setFrame(2);
}

void PlanetMap::addTopBar() {
  const float left = game.left(), right = game.right(), top = game.safeTop();
  topBar_ = view->group();
  topBar_->image(folder + "hud_topbar.png", 384, 64)->moveTo(160, top);
  // `side` is the anchor: 0 lets a label grow rightwards from `x`, 1 leftwards. The number keeps
  // 11 from `x`, which clears the icon of 8.
  auto addLabel = [&](const std::string& label, float width, const char* icon, float x, float side) {
    auto picture = topBar_->image(label, width, 9);
    picture->anchorX = side;
    picture->moveTo(x, top + 7);
    auto sign = topBar_->image(icon, 8, 8);
    sign->anchorX = side;
    sign->moveTo(x, top + 19);
    auto number = topBar_->text("", {.size = 12});
    number->anchorX = side;
    number->moveTo(x + (side == 0 ? 11 : -11), top + 19);
    return number;
  };
  auto score = addLabel("images/txt_score.png", 35, "images/icon_points.png", left + 6, 0);
  score->setText(std::to_string(game.record.actualLevelScore));
  nanites_ = addLabel("images/txt_nanites.png", 45, "images/icon_nanites.png", right - 6, 1);

  // A window on the chosen planet.
  auto window = topBar_->group();
  window->clip = {36, 28};
  window->moveTo(104, top + 16);
  thumbnail_ = window->sprite({folder + "galaxy_" + std::to_string(game.record.position.galaxy) + "_system_" +
                                   std::to_string(game.record.position.system) + "_planetsheet.png",
                               256, 256},
                              {{"planets", engine::frameRange(1, 16)}});
  // At half size a planet is 128 wide, far more than the clip of 36 by 28, so the offset decides
  // which part of it is seen.
  thumbnail_->setScale(0.5f);
  thumbnail_->moveTo(-12, 14);
  topBar_->image(folder + "blackrect.png", 44, 32)->moveTo(104, top + 16);
  // Four lines, 7 apart: galaxy, system, world and level, in the order `showPosition` fills them.
  for (int i = 0; i < 4; ++i) {
    position_[i] = topBar_->text("", {.size = 7});
    position_[i]->anchorX = 0;
    position_[i]->moveTo(128, top + 4.5f + 7 * i);
  }
  auto help =
      addButton("showtutscreen2", {"images/btn_pause_stats.png", 64, 64}, 5, right - 22, top + 54, [this] {
        // Help does not go through `pressed`, so it ends the action itself.
        showHelpSheet(game, view);
        game.endAction();
      });
  help->setScale(0.6f);
  help->alpha = 0.7f;
  // These two write into the texts made above, so they come last.
  showPosition();
  showBalance();
}

// Planets in the sheet are numbered like the worlds, so the world's number is the frame.
void PlanetMap::showPosition() {
  const WorldInfo& info = system().worlds.at(game.record.position.world - 1);
  position_[0]->setText(galaxies_.at(game.record.position.galaxy - 1).name);
  position_[1]->setText(system().name);
  position_[2]->setText(info.name);
  position_[3]->setText(info.levelNames.at(game.record.position.level - 1));
  thumbnail_->setFrame(game.record.position.world);
}

void PlanetMap::showBalance() { nanites_->setText(std::to_string(game.nanites())); }

void PlanetMap::opened() {
  game.sounds->effect("showMainButton");
  game.sounds->handOverToMenuMusic(2000);
  watchForPlayer(game, time);
  time->onFrame([this] { planets_->frame(); });
  // The balance is polled: a raised flag is lowered and the number redrawn once, at most about a
  // second late.
  time->every(1000, [this] {
    if (std::exchange(game.haveNanitesUpdated, false)) showBalance();
  });
}

void PlanetMap::closed() {
  planets_.reset();
  levels_.reset();
  // The ground belongs to the game and not to this scene, so what `build` hid is shown again.
  game.ground->visible = true;
}

// "mainmenu" and "start" return early because they see to their own ending; the other names share
// the wait of 500 ms at the end.
void PlanetMap::pressed(const std::string& name) {
  if (name == "mainmenu") {
    game.saveProgress();
    game.relay("mainmenu");
    return;
  }
  if (name == "start") {
    start();
    return;
  }
  if (name == "shop") {
    game.shop->openPopup();
    game.sounds->effect("showMainButton");
  } else if (name == "world" || name == "levels") {
    showLevels(name == "levels");
  } else {
    tellNoAccess(game);
    // The comparison serves as an index: false is 0, the galaxy tab, and true is 1, the system
    // tab.
    tabs_[name == "system"]->setFrame(2);
  }
  reopenLater(500);
}

void PlanetMap::chooseWorld(int chosen) {
  // The world is set first, because `world()` in the next line looks it up by position. Each world
  // brings back its own last level, and a stored 0 becomes 1.
  game.record.position.world = chosen;
  game.record.position.level = std::clamp(world()->currentSelectedLevel, 1, progress::levelsInWorld);
  planets_->select(chosen);
  showPosition();
}

void PlanetMap::showLevels(bool shown) {
  // Done even when the view stays the same, because the press itself has changed the tab's frame.
  for (int i = 0; i < 4; ++i) tabs_[i]->setFrame(i == (shown ? levelsTab : worldTab) ? 2 : 1);
  if (std::exchange(showsLevels_, shown) == shown) return;
  game.sounds->effect("showMainButton");
  if (shown) {
    planets_->bringForward(overlay_, {game.left() + 72, game.safeTop() + 156});
    // Filling is handed over as a callback, so the list decides when its rows are filled.
    levels_->open([this] { fillLevels(); });
  } else {
    levels_->close();
    planets_->putBack();
  }
}

// Joins the names from the world's description with the player's results by index, where 0 is
// level 1. There must be a name for each row, or `at` throws. The choice comes last, once the list
// has its contents.
void PlanetMap::fillLevels() {
  const progress::World& state = *world();
  const auto& names = system().worlds.at(game.record.position.world - 1).levelNames;
  std::vector<LevelList::Level> levels;
  for (size_t i = 0; i < LevelList::rows; ++i)
    levels.push_back({names.at(i), state.levelhighscore[i], state.levels[i], state.mastered[i]});
  levels_->fill(levels);
  chooseLevel(std::clamp(state.currentSelectedLevel, 1, LevelList::rows));
}

void PlanetMap::chooseLevel(int level) {
  // Written to both places: the position says what `start` plays, and the world's own field brings
  // the level back when the player returns to that world.
  game.record.position.level = world()->currentSelectedLevel = level;
  levels_->choose(level);
  levels_->showSurface(surfacePicture(game.record.position));
  showPosition();
}

// World 3 was not ready when this edition was tested.
void PlanetMap::start() {
  // Each way on from here has its own ending: other worlds hand over to `game.play`, while world 3
  // ends the action itself.
  game.beginAction();
  constexpr int unfinishedWorld = 3;
  if (game.record.position.world != unfinishedWorld) {
    game.play({.level = game.record.position});
    return;
  }
  // The poster waits for the thanks to finish, and the action stays open until it is shown.
  time->after(1000, [this] {
    thankForTesting(game, time, [this] {
      showEndPoster(game, view);
      game.endAction();
    });
  });
}

}  // namespace dormant
