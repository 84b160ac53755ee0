/*
 * Opens a window over the counters in which a finger picks an enemy, a boss or a colour for one
 * row. chooseEnemy and chooseColor open the empty window, fill it with pictures or swatches and
 * hand each grid to add as a Choice, which knows how to read the current thing from a row and how
 * to write another. A pick goes straight into the draft, after which the row is redrawn and the
 * marks follow. Opening closes the former window first, so there is one at a time.
 */
#include "levelcreator/wave_popups.h"

#include <algorithm>

#include "battle/colortype.h"

namespace levelcreator {

namespace palette = shell::palette;

// room is the width a grid may fill: twenty colours get 15.2 each.
constexpr float titleHeight = 20, room = 304;

void WavePopups::close() {
  // Also called when no window has been opened yet, when all_ is still empty.
  if (all_) all_->remove();
  page_.cover(false);
  choices_.clear();
  pictures_.reset();
  rows_.highlight(0);
}

void WavePopups::open(int row) {
  // Comes first, because closing takes away the highlight and uncovers the page, both of which are
  // set anew below.
  close();
  row_ = row;
  rows_.highlight(row);
  page_.cover(true);

  constexpr float farAbove = 100;  // a notch is covered too
  all_ = parent_->group();
  auto band = all_->rectangle(1024, height_ + farAbove, engine::rgb(9, 9, 12));
  // The middle of a band from -100 to height_. With a height of 124 it is 224 high and centred at
  // 12.
  band->y = (height_ - farAbove) / 2;
  band->strokeWidth = 1;
  band->stroke = palette::accent[5];
  band->name = "closeenemypopup";
  shell::PressOptions still = pagePress;
  still.drop = 0;
  shell::makePressable(
      game_, band, [this] { close(); }, still);

  auto cross = all_->group();
  cross->moveTo(140, titleHeight / 2 + 1);
  // A clear area of 56 by 40 makes the small letter easier to hit.
  cross->rectangle(56, 2 * titleHeight, {0, 0, 0, 0});
  cross->text("X", {.size = 18, .color = {1, 0, 0}});
  page_.makeButton(cross, "closepopup", [this] { close(); });

  all_->alpha = 0.1f;
  time_->to(all_, {{engine::Property::alpha, 1}}, {.ms = 100});
}

void WavePopups::addTitle(const std::string& key, float y) {
  all_->text(game_.text(key), {.size = 16, .color = palette::accent[5]})->y = y + titleHeight / 2;
}

void WavePopups::chooseEnemy(int row) {
  open(row);
  // Made after open, whose close would drop it again. With a height of 124 each half is 62: a
  // title of 20 and pictures of 42, centred at 41 and 103.
  pictures_ = std::make_unique<EnemyPictures>(time_, sheet());
  const float half = height_ / 2, height = half - titleHeight, middle = titleHeight + height / 2;
  addTitle("lc.waves.enemyType", 0);
  addKinds(middle, height);
  addTitle("lc.waves.bossType", half);
  addBosses(half + middle, height);
}

void WavePopups::addKinds(float y, float height) {
  constexpr float widest = 29;
  const int offered = enemySheet(sheet()).offered;
  // Up to ten kinds get the full 29; sixteen get 19 each.
  const float width = std::min(widest, room / offered);
  auto kinds = all_->group();
  kinds->y = y;
  pictures_->addRow(kinds, width, room);
  // A boss gives 0 here, which hides the mark in this grid. Taking a kind clears the boss before
  // applyKind, which works on the row as it then stands.
  add({.name = "enemies",
       .grid = {offered, offered, width, height},
       .y = y,
       .current = [](const EnemyRow& enemy) { return enemy.isBoss() ? 0 : enemy.enemies; },
       .take =
           [this](EnemyRow& enemy, int kind) {
             enemy.enemies = kind;
             enemy.bossnumber = 0;
             applyKind(sheet(), enemy);
           }});
}

void WavePopups::addBosses(float y, float height) {
  constexpr int count = bosses.size();
  const PickerGrid grid{count, count, room / count, height};
  for (int i = 1; i <= count; ++i) {
    pictures_->addBoss(all_, bosses[i - 1].number, grid.width)->moveTo(grid.placeOf(i).x, y);
  }
  // Grid places count from 1 and differ from boss numbers: the third entry of bosses is place 3,
  // whatever its number. 0 stands for no known boss.
  const auto indexOf = [](const EnemyRow& enemy) {
    const Boss* boss = findBoss(enemy.bossnumber);
    return boss ? static_cast<int>(boss - bosses.data()) + 1 : 0;
  };
  const auto take = [this](EnemyRow& enemy, int boss) {
    constexpr int glowing = 24, firstColor = 20;  // redder until the wave is shown again
    enemy.bossnumber = bosses[boss - 1].number;
    applyKind(sheet(), enemy);
    // Set after applyKind, which would otherwise put the boss's own colour back.
    if (enemy.bossnumber == glowing) enemy.colorID = firstColor;
  };
  add({.name = "bosses", .grid = grid, .y = y, .current = indexOf, .take = take});
}

void WavePopups::chooseColor(int row) {
  close();
  // Set before enemy() is used, which looks up rows[row_ - 1]. Bosses and immune enemies keep
  // their own colour, so a note appears in place of the window.
  row_ = row;
  const char* reason = enemy().isBoss()                    ? "lc.alert.boss"
                       : immunityOf(sheet(), enemy()) != 0 ? "lc.alert.immune"
                                                           : nullptr;
  if (reason) return page_.tell(reason, "lc.alert.noteOk", "lc.alert.note");

  open(row);
  addTitle("lc.waves.enemyColor", 0);
  constexpr int columns = 20, lines = 5, colors = columns * lines;
  constexpr float margin = 4, gap = 2;
  const float height = height_ - titleHeight - 2 * margin, y = titleHeight + margin + height / 2;
  const PickerGrid grid{columns, colors, room / columns, height / lines};
  for (int color = 1; color <= colors; ++color) {
    auto swatch = all_->rectangle(grid.width - gap, grid.height - gap, battle::getColor(color));
    swatch->moveTo(grid.placeOf(color).x, y + grid.placeOf(color).y);
  }
  add({.name = "colorbutton",
       .grid = grid,
       .y = y,
       .current = [](const EnemyRow& enemy) { return enemy.colorID; },
       .take = [](EnemyRow& enemy, int color) { enemy.colorID = color; }});
}

// The row shows what lies under the finger, for as long as it stays there.
void WavePopups::add(Choice choice) {
  choice.mark = all_->roundedRectangle(choice.grid.width + 1, choice.grid.height + 1, 3, {0, 0, 0, 0});
  choice.mark->strokeWidth = 2;
  choice.mark->stroke = {1, 1, 1};
  // The first touch keeps the row as it was, and each later thing starts from that copy. So a
  // finger sliding over a boss to a common kind leaves nothing of the boss behind, and 0, no thing
  // under it, brings the old row back. When the picker ends, before_ is emptied and the last pick
  // stays.
  const auto show = [this, take = choice.take](int thing) {
    if (!before_) before_ = enemy();
    enemy() = *before_;
    if (thing != 0) take(enemy(), thing);
    rows_.showRow(row_);
    showMarks();
  };
  addPicker(game_, all_, 0, choice.y, choice.grid, {show, [this] { before_.reset(); }})->name = choice.name;
  choices_.push_back(std::move(choice));
  showMarks();
}

// An enemy chosen from another sheet, or a colour from elsewhere, may not be among those offered here.
void WavePopups::showMarks() {
  // Goes through each grid, since picking a kind also takes the mark from the bosses.
  for (const Choice& choice : choices_) {
    const int current = choice.current(enemy());
    choice.mark->visible = current > 0 && current <= choice.grid.count;
    // Places count from 1, so a hidden mark with 0 is put at the first.
    const engine::Point place = choice.grid.placeOf(std::max(1, current));
    choice.mark->moveTo(place.x, choice.y + place.y);
  }
}

}  // namespace levelcreator
