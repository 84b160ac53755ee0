/*
 * Builds the whole map in the constructor; afterwards it only animates the nodes and reacts to
 * touches. A touch on a page goes straight to the carousel, while one on a colony or a random
 * button first goes through makeStartable, which either starts the action or hands the touch over.
 * When the carousel comes to rest, its callback sets the arrows and the colony hint from the
 * current page, counted from 1. Nearly everything hangs in all_; the pointer hangs beside it in
 * the view, so show and hide fade the two separately.
 */
#include "menu/world_map.h"

#include <algorithm>
#include <cmath>

#include "menu/campaign.h"
#include "menu/colony_plate.h"
#include "shell/fit.h"
#include "shell/pieces.h"
#include "shell/press.h"
#include "shell/sound.h"
#include "shell/theme.h"
#include "shell/world_look.h"

namespace menu {

using engine::Easing;
using engine::Property;
using engine::TouchEvent;
using engine::TouchPhase;
namespace palette = shell::palette;

// Pages, lines and captions are placed in the sheet's own units, before its scale. The grid, its
// first row and the world icon are measured from the page's centre at pageX, pageY.
constexpr float pageX = 160, pageY = 192;
constexpr float grid = 52, firstRow = -19, worldIconY = -82;
constexpr float upperLineY = 67, lowerLineY = 384;
constexpr float handOver = 12;  // sideways units after which a press on a colony becomes a swipe

// The order of the steps matters: pages and captions need sheet_, while the arrows and the hint
// read the carousel and hasColonies_, which addPages fills. The carousel's callback uses the
// arrows and colonyHint_, so it must not run before addFrame is through.
WorldMap::WorldMap(shell::Game& game, const Ref<Group>& view, const Ref<engine::Timeline>& time,
                   const MenuRules& rules, Actions actions)
    : game_(game),
      time_(time),
      rules_(rules),
      actions_(std::move(actions)),
      worlds_(game, time, {.whenArrived = [this](int) { updateArrows(), updateHint(); }}),
      view_(view) {
  addPointer();
  all_ = view->group();
  addSystemIcon(progress::sol, "Sol");
  addSystemIcon(progress::kepler, "Kepler");
  showSystem(game.record.position.system);
  addSheet();
  addPages();
  addArrows();
  addFrame();
  addDifficulty();
  // Older rules take these nodes out only after they were built, so pointer_ and systems_ are
  // filled whenever show, hide or showSystem use them.
  if (!rules.older.hasPointer) pointer_->remove();
  if (!rules.older.hasSystems) systems_[0]->remove(), systems_[1]->remove();
  all_->alpha = 0;
}

// Between the score and the bottom row; on a small screen with a notch it is made smaller.
void WorldMap::addSheet() {
  // The sheet is drawn for the heights 36 to 390 and is never enlarged. With safeTop 44 and the
  // bottom row at 400, it gets 80 to 390, so the scale is 310 / 354 = 0.876.
  constexpr float top = 36, bottom = 390;
  const float rowTop = game_.bottom() - 64 - 0.7f * game_.bottomInset;
  const float from = std::max(top, game_.safeTop() + top), to = std::min(bottom, rowTop);
  const float scale = (to - from) / (bottom - top);
  sheet_ = all_->group();
  sheet_->setScale(scale);
  // Scaling works from the origin, so the shift keeps x = 160 in place and brings the sheet's top
  // to `from`. In the example above y is 80 - 36 * 0.876 = 48.5, and the lower end lands on 390
  // again.
  sheet_->moveTo(pageX * (1 - scale), from - top * scale);
}

void WorldMap::addPages() {
  // The number of pages comes from the older rules if they give one, then for Kepler from the run,
  // else from pagesOf. Zero in either of the first two means that nothing is prescribed.
  const int system = game_.record.position.system;
  const int own = system == progress::kepler && game_.run.older.keplerPages ? game_.run.older.keplerPages
                                                                            : pagesOf(system);
  const int count = rules_.older.pages ? rules_.older.pages : own;
  for (int number = 1; number <= count; ++number) {
    // Level 1 only fills the place here; addColony puts in the real one. The tutorial has Kepler's
    // colour although it belongs to Sol.
    const shell::LevelIdentity place{1, system, number, 1};
    const Color color = place.isTutorial() || !isSol() ? palette::kepler : palette::weapon[1];
    worlds_.add(addPage({place, number == count, color}));
  }
  // The stored world can lie beyond the pages there are, for example 7 with only 5 pages, which
  // then opens page 5. The clamp needs at least one page.
  worlds_.showFirst(wasStartedOnLastPage() ? count : std::clamp(game_.record.position.world, 1, count));
}

// The battle before.
bool WorldMap::wasStartedOnLastPage() const {
  const shell::LevelOrder& order = game_.order();
  // A battle without an entry counts as not started from the last page.
  const auto way = game_.ways.find(order.battle);
  return way != game_.ways.end() && std::ranges::count(way->second.startedOnLastPage, order.mode) > 0;
}

Ref<Group> WorldMap::addPage(const World& world) {
  auto page = sheet_->group();
  page->moveTo(pageX, pageY);
  page->name = "worldgroup";
  page->onTouch = [this](const TouchEvent& touch) { return worlds_.touch(touch); };
  page->image("images/ordvane/lvlsel_transBG.png", 220, 290)->y = 12;

  auto light = page->image("images/look/light.png", 240, 210);
  light->y = worldIconY;
  const bool isTutorial = world.place.isTutorial();
  const auto look = shell::lookOf(world.place);
  // The last page shows no colonies even if its world has a look. `look` may be empty, so it is
  // read only where hasColonies is true.
  const bool hasColonies = look && !world.isLast;
  light->fill = hasColonies ? look->light : world.color;
  light->blend = game_.glow();
  light->alpha = shell::isWhite(game_) ? 0.12f : 0.34f;
  if (hasColonies && !isTutorial) {
    page->image(look->picture, 78, 78)->y = worldIconY;
  } else {
    auto icon = page->image(
        isTutorial ? "images/ordvane/world_icon_tutorial.png" : "images/ordvane/world_icon.png", 128, 96);
    icon->y = worldIconY;
    icon->fill = world.color;
  }
  if (!isTutorial) {
    // Sol's first page is the tutorial, so its world 2 is shown as 1. Kepler has none and shows
    // its numbers unchanged.
    const std::string text = std::to_string(isSol() ? world.place.world - 1 : world.place.world);
    if (hasColonies) {  // the planet has a face of its own below the number
      auto shade = page->image("images/look/light.png", 62, 62);
      shade->y = worldIconY;
      shade->fill = {0, 0, 0};
      shade->alpha = 0.75f;
    }
    auto number =
        page->text(text, {.size = 25, .color = hasColonies ? engine::rgb(255, 255, 255) : world.color});
    number->y = worldIconY;
  }
  // Added once per page and in page order, because updateHint looks up the entry by page number.
  hasColonies_.push_back(hasColonies);
  if (hasColonies) {
    for (int level = 1; level <= progress::levelsInWorld; ++level) addColony(page, world, level);
  } else {
    addLastPage(page, world.isLast);
  }
  return page;
}

void WorldMap::addColony(const Ref<Group>& page, const World& world, int level) {
  shell::LevelIdentity colony = world.place;
  colony.level = level;
  const ColonyState state = colonyState(game_, game_.wonTable(), colony);
  auto button = addColonyPlate(game_, page, state);
  // The integer division gives the row and the remainder the column. Level 6 has column 5 % 3 - 1
  // = 1 and row 5 / 3 = 1, so it stands at x = 52, y = 33; level 5 is in the middle column.
  button->moveTo(((level - 1) % 3 - 1) * grid, firstRow + (level - 1) / 3 * grid);
  button->name = "colony" + std::to_string(level);
  makeStartable(button, [this, page, button, colony, color = world.color] {
    light(page, button, color);
    actions_.startColony(colony, color);
  });
  if (isNext(colony)) invite(time_, button);

  // Only the very first colony gets this glow, and only until it is won.
  if (colony.isTutorial() && level == 1 && !state.mastered) {
    auto glow = page->image("images/ordvane/tut_startcolor.png", 64, 64);
    glow->moveTo(button->x, button->y);
    glow->fill = palette::kepler;
    glow->blend = engine::Blend::additive;
    pulseTutorialGlow(glow);
  }
}

// The chosen colony lights up and stays so while it is announced.
void WorldMap::light(const Ref<Group>& page, const Ref<engine::Node>& colony, Color color) {
  // The light is a child of the page like the colony, so it can take over the colony's position.
  // It grows from 64 to 192 units.
  auto light = page->image("images/look/light.png", 128, 128);
  light->moveTo(colony->x, colony->y);
  light->fill = color;
  light->blend = game_.glow();
  light->alpha = shell::isWhite(game_) ? 0.4f : 1;  // the number stays readable
  light->setScale(0.5f);
  time_->to(light, {{Property::xScale, 1.5f}, {Property::yScale, 1.5f}},
            {.ms = 350, .easing = Easing::outQuad});
}

// The first colony of the player's world that is still to be won.
bool WorldMap::isNext(const shell::LevelIdentity& colony) const {
  if (colony.world != game_.record.position.world) return false;
  const auto& mastered = game_.record.world(colony)->mastered;
  // The index of the first colony not yet won is compared with the level, which counts from 1:
  // won, won, open gives 2 and so colony 3. If all are won, the index is the length of the list,
  // one past the last colony, and none is invited.
  return std::find(mastered.begin(), mastered.end(), false) - mastered.begin() == colony.level - 1;
}

// Each round sets the start values again and calls this method when it is done, so the glow
// repeats for as long as the timeline carries it on. The callback keeps the node alive meanwhile.
void WorldMap::pulseTutorialGlow(const Ref<engine::Node>& glow) {
  glow->setScale(0.1f);
  glow->alpha = 1;
  time_->to(glow, {{Property::xScale, 4}, {Property::yScale, 4}, {Property::alpha, 0}},
            {.ms = 1450, .delay = 60, .easing = Easing::outQuad, .done = [this, glow] {
               pulseTutorialGlow(glow);
             }});
}

// A press that can still become a swipe, which makePressable is not used for. The hold on the lock
// is shared through a pointer, so copies of the handler see the same press; while it is set, this
// button is down.
void WorldMap::makeStartable(const Ref<engine::Node>& button, engine::Callback action) {
  auto pressed = std::make_shared<shell::ButtonLock::Hold>();
  button->onTouch = [this, action = std::move(action), pressed](const TouchEvent& touch) {
    // If the lock is closed, the touch falls through to the test below, where it is swallowed
    // without a press.
    if (touch.phase == TouchPhase::began && game_.lock.isOpen()) {
      *pressed = game_.lock.hold();
      touch.target->y += 2;
      game_.engine.stage->setFocus(touch.target, touch.id);
      return true;
    }
    // The distance counts from where the touch began, not from the last move: a press at x = 100
    // is still one at 112 and becomes a swipe beyond that.
    const bool isSwipe = touch.phase == TouchPhase::moved && std::abs(touch.x - touch.xStart) > handOver;
    if (!*pressed || !(isSwipe || touch.isRelease())) return true;
    *pressed = nullptr;
    // Takes back the shift made at the beginning of the press, for a swipe as well as for a
    // release.
    touch.target->y -= 2;
    if (isSwipe) {
      // The carousel has to take the touch over before it is given this same event.
      worlds_.takeOver(touch);
      return worlds_.touch(touch);  // a quick flick may have no other move
    }
    game_.engine.stage->setFocus({}, touch.id);
    // A cancelled touch has let go of lock and focus by now, but starts nothing.
    if (touch.phase == TouchPhase::cancelled) return true;
    game_.beginAction();
    // Set before the action runs, because after it the handler may be gone and must not use
    // anything it captured.
    openLockLater();
    const engine::Callback start = action;  // the button may end with its page
    start();
    return true;
  };
}

// A second after the last release, unless the scene has changed.
void WorldMap::openLockLater() {
  // There is one timer at most. Releases at 0 and 600 ms open the lock at 1600 ms, not at 1000.
  if (reopenLock_) reopenLock_->cancel();
  reopenLock_ = time_->after(1000, [this] { game_.endAction(); });
}

// Also that of a world which is still to come, without the buttons.
void WorldMap::addLastPage(const Ref<Group>& page, bool hasButtons) {
  const LastPage& last = rules_.lastPages[game_.record.position.system - 1];
  auto text = page->text(game_.text(last.text), {.size = 15, .color = shell::ink(game_, last.color)});
  // textY is a share of the 480 units of screen height, while the text counts from the page's
  // centre: 0.5 gives 240 - 192 = 48.
  text->y = 480 * last.textY - pageY;
  shell::fitLine(text, isSol() ? 186 : 250);  // the star system's icon stands at the right
  if (!hasButtons) return;
  std::vector<LabelButton> buttons;
  if (last.hasRandom)
    buttons.push_back(
        addRandomButton(page, "randommap", "map.random", last.randomY, [this] { actions_.startRandom(); }));
  if (last.hasEndless)
    buttons.push_back(
        addRandomButton(page, "testendlessmode", "map.endless", 80, [this] { actions_.startEndless(); }));
  // Widths can be matched only when all buttons exist. The list may also hold one button or none.
  alignWidths(buttons);
}

LabelButton WorldMap::addRandomButton(const Ref<Group>& page, const std::string& name, const std::string& key,
                                      float y, engine::Callback action) {
  LabelButtonStyle style = widerMenuButton;
  style.yScale = 0.4f;
  style.fontSize = 13;
  style.widest = 214;  // between the arrows
  Color tint = game_.run.halloweenstatus ? game_.theme.GC_startbtn : palette::accent[7];
  auto button = addLabelButton(page, 0, y, game_.text(key), tint, style);
  button.all->name = name;
  // Made startable like a colony, so a swipe that begins on this button still turns the page.
  makeStartable(button.all, std::move(action));
  return button;
}

void WorldMap::addFrame() {
  auto captions = sheet_->group();
  auto add = [&](const std::string& key, float y, float size, Color color) {
    auto text = captions->text(game_.text(key), {.size = size, .color = shell::ink(game_, color)});
    text->moveTo(pageX, y);
    shell::fitLine(text, 200);
    return text;
  };
  add("map.top", upperLineY - 22, 15, game_.theme.GC_selmaintext);
  colonyHint_ = add("map.bottom", lowerLineY - 56, 15, game_.theme.GC_selmaintext);
  // Until a level has been played, the galaxy is not above 0 and both the caption and its line are
  // left out.
  if (game_.lastPlayed.galaxy > 0) {
    add("map.lastPlayed", lowerLineY - 32, 11, game_.theme.GC_hudtext);
    addLastPlayed(captions);
  }
  auto addLine = [&](float y) {
    // At a width of one unit, xScale is the length of the line.
    auto line = captions->image("images/quillmere/line.png", 1, 1);  // `show` stretches it
    line->moveTo(pageX, y);
    line->fill = game_.theme.GC_hudtext;
    return line;
  };
  upperLine_ = addLine(upperLineY);
  lowerLine_ = addLine(lowerLineY);
  updateHint();
}

// Nothing asks for a colony where there is none.
void WorldMap::updateHint() { colonyHint_->visible = hasColonies_[worlds_.current() - 1]; }

void WorldMap::addLastPlayed(const Ref<Group>& parent) {
  const shell::LevelIdentity& last = game_.lastPlayed;
  const Color sol = palette::weapon[1], kepler = palette::kepler;
  struct Piece {
    std::string text;
    Color color;
  };
  auto world = [](int number) { return "world " + std::to_string(number); };
  std::vector<Piece> pieces;
  // Without star systems the line names none, and the system now shown, not that of the last
  // level, decides how the world is counted.
  if (!rules_.older.hasSystems) {
    pieces = {isSol() && last.world == 1
                  ? Piece{"tutorial ", kepler}
                  : Piece{world(isSol() ? std::max(0, last.world - 1) : last.world) + "  ", sol}};
  } else if (last.system == progress::sol) {
    // Colony 5 of Sol's world 3 reads "Sol - world 2  - colony 5", each piece in its own colour.
    pieces = {{"Sol - ", sol},
              last.isTutorial() ? Piece{"tutorial ", kepler} : Piece{world(last.world - 1) + "  ", sol}};
  } else if (last.system == progress::kepler) {
    pieces = {{"Kepler - ", kepler}, {world(last.world) + "  ", kepler}};
  }
  pieces.push_back({"- colony " + std::to_string(last.level), game_.theme.GC_hudtext});

  auto line = parent->group();
  float x = 0;
  for (const Piece& piece : pieces) {
    auto text = line->text(piece.text, {.size = 13, .color = shell::ink(game_, piece.color)});
    // Anchored at the left, each piece begins where the one before ended, and x ends as the total
    // width. Widths of 40, 50 and 70 make 160, so the line starts at 160 - 80 = 80 and is centred
    // on the page.
    text->anchorX = 0;
    text->x = x;
    x += text->width();
  }
  line->moveTo(pageX - x / 2, lowerLineY - 18);
}

void WorldMap::addArrows() {
  auto add = [&](const char* file, float x, const char* name, bool next) {
    auto arrow = all_->image(file, 64, 128);
    arrow->setScale(0.6f);
    arrow->moveTo(x, 480 * 0.44f);
    arrow->fill = game_.theme.GC_notsolvedcolor;
    arrow->name = name;
    // The click is left out because arrowPressed plays a sound of its own, and only if the page
    // really turns.
    shell::makePressable(game_, arrow, [this, next] { arrowPressed(next); },
                         {.click = shell::PressOptions::Click::never});
    return arrow;
  };
  left_ = add("images/ordvane/select_left.png", game_.left() + 22, "left", false);
  right_ = add("images/ordvane/select_right.png", game_.right() - 22, "right", true);
  updateArrows();

  shell::makePressable(game_, shell::addBackArrow(game_, all_), actions_.back);
}

// The alpha is more than looks: arrowPressed takes anything below 1 as switched off. With a single
// page the right arrow stays bright and its press still reaches the carousel.
void WorldMap::updateArrows() {
  left_->alpha = worlds_.current() > 1 ? 1 : 0.2f;
  right_->alpha = worlds_.current() < worlds_.count() || worlds_.count() == 1 ? 1 : 0.2f;
}

void WorldMap::arrowPressed(bool next) {
  // No page moves after a press on a dim arrow, so the action ends right here.
  if ((next ? right_ : left_)->alpha < 1) {
    game_.endAction();
    return;
  }
  game_.sounds->effect("swipe");
  next ? worlds_.next() : worlds_.previous();
}

void WorldMap::addDifficulty() {
  // Difficulties count from 1, the table from 0.
  const shell::DifficultyLook& look = shell::difficultyLooks[game_.difficulty - 1];
  float y = game_.hasNotch ? game_.safeTop() : game_.top() + 8;
  auto add = [&](const std::string& text, float size, float textY, Color color) {
    auto node = all_->text(text, {.size = size, .color = color});
    node->anchorX = 1;
    node->moveTo(game_.right() - 4, textY);
    return node;
  };
  add(game_.text("title.difficulty"), 13, y, game_.theme.GC_hudtext);
  auto difficulty = add(look.name, 14, y + 18, shell::ink(game_, look.color));
  difficulty->name = "difficulty";
  shell::makePressable(game_, difficulty, actions_.chooseDifficulty);
}

// The icon is 128 units wide at a scale of 0.3, so half of it is 19.2 and 3 units stay free at the
// edge. With the edge at 320 this gives 297.8; the pointer uses the same x.
float WorldMap::systemIconX() const { return game_.right() - 3 - 0.3f * 64; }

void WorldMap::addSystemIcon(int system, const char* name) {
  const Color color = system == progress::sol ? palette::weapon[1] : palette::kepler;
  auto icon = all_->group();
  icon->setScale(0.3f);
  icon->moveTo(systemIconX(), std::round(480 * 0.205f));
  icon->name = "system" + std::to_string(system);
  icon->image("images/ordvane/system_icon.png", 128, 128)->fill = color;
  icon->text(std::to_string(system), {.size = 50, .color = game_.theme.GC_levelBG});
  icon->text(name, {.size = 34, .color = shell::ink(game_, color)})->y = 84;
  shell::makePressable(game_, icon, actions_.chooseSystem,
                       {.closeLock = shell::PressOptions::CloseLock::whilePressed});
  systems_[system - 1] = icon;
}

void WorldMap::showSystem(int system) {
  // Needs both icons, so it may be called only after addSystemIcon has run for each system.
  for (int each : {progress::sol, progress::kepler}) systems_[each - 1]->visible = each == system;
}

// Invites the first tap on the star system's icon.
void WorldMap::addPointer() {
  pointer_ = view_->group();
  pointer_->moveTo(systemIconX(), 480 * 0.205f + 62);
  auto arrow = pointer_->image("images/ordvane/pointarrow.png", 24, 24);
  arrow->y = -12;
  auto text = pointer_->text(game_.text("map.pointer"), {.size = 9, .color = shell::plainTextColor(game_)});
  shell::fitLine(text, 76);  // the colonies begin beside it
  text->anchorY = 0;
  // The text is centred under the arrow unless it would come closer than 2 units to the edge. With
  // the edge at 320 the pointer is at 297.8, which leaves 20.2: a text 76 wide needs 38 and moves
  // left by 17.8.
  text->x = std::min(0.f, game_.right() - 2 - pointer_->x - text->width() * text->xScale / 2);
  text->y = 2;
  pointer_->alpha = 0;
  // The flag belongs to the run, so once hidePointer has cleared it, a map built later starts
  // without the pointer.
  pointer_->visible = game_.run.pointarrowallowed;
  if (pointer_->visible) pulsePointer(true);
}

// Each half of the pulse starts the other when it is done. The tag lets hidePointer stop this
// chain without touching the pointer's fades.
void WorldMap::pulsePointer(bool smaller) {
  float scale = smaller ? 0.9f : 1;
  time_->to(
      pointer_, {{Property::xScale, scale}, {Property::yScale, scale}},
      {.ms = 1200, .delay = 10, .easing = Easing::inOutQuad, .tag = "systemanim", .done = [this, smaller] {
         pulsePointer(!smaller);
       }});
}

void WorldMap::hidePointer() {
  if (!rules_.older.hasPointer) return;
  game_.run.pointarrowallowed = false;
  time_->cancel("systemanim");
  pointer_->visible = false;
}

void WorldMap::show(const engine::Callback& whenShown) {
  const float width = game_.width() - 64;
  // Back to one unit, so that the lines grow from the middle at each showing.
  upperLine_->xScale = lowerLine_->xScale = 1;
  time_->to(upperLine_, {{Property::xScale, width}}, {.ms = 1000, .delay = 2, .easing = Easing::outQuad});
  time_->to(lowerLine_, {{Property::xScale, width}}, {.ms = 1100, .delay = 3, .easing = Easing::outQuad});
  time_->to(all_, {{Property::alpha, 1}}, {.ms = 300, .delay = 1, .easing = Easing::inQuad});
  time_->to(pointer_, {{Property::alpha, 1}}, {.ms = 300, .delay = 2, .easing = Easing::inQuad});
  // Called at once, while the fades are still running.
  whenShown();
}

void WorldMap::hide(engine::Callback whenHidden) {
  // Shorter than the fade of all_, which carries whenHidden, so the pointer is gone too when that
  // is called.
  time_->to(pointer_, {{Property::alpha, 0}}, {.ms = 150, .delay = 1, .easing = Easing::inQuad});
  time_->to(all_, {{Property::alpha, 0}},
            {.ms = 300, .delay = 1, .easing = Easing::outQuad, .done = std::move(whenHidden)});
}

}  // namespace menu
