/*
 * Draws the enemies of the shown wave as a grid and lets its numbers be changed. The constructor
 * builds the shapes; afterwards the show methods copy the draft into them. One table gives each
 * column its field in EnemyRow, its range, its pace and its place, and cells, keys and value() all
 * go by it. Touching a number makes it the chosen one, and placeKeys brings the keys of its column
 * to its row.
 */
#include "levelcreator/wave_rows.h"

#include <algorithm>

#include "battle/colortype.h"
#include "shell/fit.h"
#include "shell/theme.h"

namespace levelcreator {
namespace {

using engine::rgb;
namespace palette = shell::palette;

struct Column {
  const char* heading;
  // Points to a member, so one piece of code can read and change whichever number the column
  // stands for.
  int EnemyRow::*value;
  Range range;
  const widgets::HoldSchedule* schedule;
  float minusX, plusX;  // of its keys; the cell lies between them
  float width;

  float x() const { return (minusX + plusX) / 2; }
};
// Neighbours share key places: the plus of hp and the minus of speed both stand at -16. This works
// because placeKeys shows one column's pair at a time. The cell lies halfway, for hp at -52.
const Column columnsOfRow[WaveRows::columns] = {
    {"hp", &EnemyRow::hitpoints, {1, 999999}, &hitPointSteps, -88, -16, 54},
    {"speed", &EnemyRow::speed, {10, 999}, &oneByOne, -16, 35, 34},
    {"rings", &EnemyRow::deathmoney, {1, 999}, &oneByOne, 35, 86, 34},
    {"spawntime", &EnemyRow::spawntime, {150, 20000}, &spawnTimeSteps, 86, 146, 42}};

constexpr float numberX = -145, enemyX = -131, colorX = -110, widestEnemy = 24;
// Where a finger touches them: the whole row is taken.
constexpr float leftEdge = -160, colorStart = -121, colorEnd = -88;
constexpr Color enemyTint = rgb(158, 104, 255), cellTint = rgb(52, 52, 53), chosenTint = rgb(0, 255, 0);
constexpr float notPlayed = 0.2f;

}  // namespace

// The enemy sheet is read once here for the pictures, so another sheet needs new WaveRows. The
// highlight is added before the rows and the keys after them, which sets what lies over what.
WaveRows::WaveRows(shell::Game& game, const Ref<engine::Timeline>& time, Page& page, const Ref<Group>& parent,
                   float top, float pitch, Touches touches)
    : game_(game),
      time_(time),
      page_(page),
      parent_(parent),
      pictures_(time, page.draft().level.usedenemysheet),
      enemyRoom_(std::min(pitch, widestEnemy)) {
  constexpr float headingHeight = 13;
  addHeadings(top + headingHeight / 2);
  highlight_ = parent->rectangle(1024, pitch, palette::accent[5]);
  highlight_->alpha = 0.25f;
  highlight_->visible = false;
  // Half a pitch is taken off to reach the middle of a row: with top 125 and pitch 20, row 1 is
  // centred at 148.
  for (int row = 1; row <= rowsInWave; ++row) {
    addRow(row, top + headingHeight + pitch * (row - 0.5f), pitch, touches);
  }
  addKeys(pitch);
  show();
}

void WaveRows::addHeadings(float y) {
  const auto add = [&](const char* heading, float x) {
    auto text = parent_->text(heading, {.size = 10, .color = shell::ink(game_, palette::accent[5])});
    text->moveTo(x, y);
  };
  add("id", numberX - 6);
  add("e", enemyX);
  add("c", colorX);
  for (const Column& column : columnsOfRow) add(column.heading, column.x());
}

void WaveRows::addRow(int number, float y, float pitch, const Touches& touches) {
  Row& row = at(number);
  row.all = parent_->group();
  row.all->y = y;
  auto id = row.all->text(std::to_string(number), {.size = 12, .color = shell::plainTextColor(game_)});
  id->anchorX = 1;
  id->x = numberX;

  // The group stands where the picture is, while its touch area runs from `from` to `to`, so the
  // area is shifted. For the colour that is -121 to -88: 33 wide and 5.5 to the right of the
  // square.
  const auto addButton = [&](float x, float from, float to, const std::string& name,
                             const std::function<void(int)>& act) {
    auto button = row.all->group();
    button->x = x;
    button->rectangle(to - from, pitch, {0, 0, 0, 0})->x = (from + to) / 2 - x;
    button->name = name;
    shell::PressOptions options = pagePress;
    // Looked up through isPlayed rather than stored, as the enemy count changes while the page is
    // open.
    options.allowed = [this, number] { return isPlayed(number); };
    shell::makePressable(
        game_, button, [act, number] { act(number); }, options);
    return button;
  };
  row.enemy =
      addButton(enemyX, leftEdge, colorStart, "enemytochange" + std::to_string(number), touches.enemy);
  row.sprite = pictures_.add(row.enemy, enemy(number).enemies, enemyRoom_);
  auto color = addButton(colorX, colorStart, colorEnd, "color_" + std::to_string(number), touches.color);
  row.color = color->roundedRectangle(14, 14, 2.5f);

  for (int column = 0; column < columns; ++column) addCell(number, column, pitch, touches.number);
}

void WaveRows::addCell(int number, int column, float pitch, engine::Callback touched) {
  const Column& kind = columnsOfRow[column];
  constexpr float gap = 4, textSize = 15;
  Row& row = at(number);
  auto cell = row.all->group();
  cell->x = kind.x();
  cell->name = std::string(kind.heading) + std::to_string(number);
  cell->rectangle(kind.plusX - kind.minusX, pitch, {0, 0, 0, 0});
  row.cells[column] = cell->image("images/ordvane/ringfield2.png", kind.width, pitch - gap);
  row.cells[column]->fill = cellTint;
  row.numbers[column] = cell->text("", {.size = textSize});
  // A row that is not played can be chosen too: its number may be copied, though the keys refuse
  // to change it. The choice is made before touched(), because the editor's buttons are judged by
  // chosen().
  cell->onTouch = [this, number, column, touched](const engine::TouchEvent& touch) {
    if (touch.phase != engine::TouchPhase::began || !game_.lock.isOpen()) return true;
    choose({number, column});
    touched();
    return true;
  };
}

void WaveRows::addKeys(float pitch) {
  constexpr float keySize = 25.6f, squareEnd = -102;
  CounterLook look{.keySize = keySize, .touchHeight = std::max(keySize, pitch)};
  for (int column = 0; column < columns; ++column) {
    const Column& kind = columnsOfRow[column];
    // chosen_ is certain to be set here, since the keys stay hidden until a number is chosen. The
    // reference to kind outlives this loop because the table is static.
    const auto change = [this, &kind](int by) {
      return isPlayed(chosen_->row) && stepTowards(value(*chosen_), by, kind.range);
    };
    const CounterKeys keys{.change = change,
                           .show = [this] { showNumber(*chosen_); },
                           .down = kind.schedule,
                           .minus = "neutralminus",
                           .plus = "neutralplus"};
    for (const bool isPlus : {false, true}) {
      const float x = isPlus ? kind.plusX : kind.minusX;
      // The minus of hp at -88 gets 28, so its area ends at -102, just short of the colour square;
      // the others get the full 36.
      look.touchWidth = std::min(36.f, 2 * (x - squareEnd));  // the colour stays in reach
      auto key = addKey(game_, time_, parent_, isPlus, look, keys);
      key->x = x;
      key->visible = false;
      keys_[column][isPlus] = key;
    }
  }
}

// Refers into the wave shown at the time of the call, so it should not be kept across a change of
// wave.
int& WaveRows::value(const Cell& cell) { return enemy(cell.row).*columnsOfRow[cell.column].value; }

void WaveRows::choose(const Cell& cell) {
  const auto tint = [this](const Cell& which, Color plate, Color number) {
    at(which.row).cells[which.column]->fill = plate;
    at(which.row).numbers[which.column]->fill = number;
  };
  // The old cell is reset before the new one is tinted, so touching the same number twice leaves
  // it tinted.
  if (chosen_) tint(*chosen_, cellTint, {});
  tint(cell, chosenTint, {0, 0, 0});
  chosen_ = cell;
  placeKeys();
}

void WaveRows::placeKeys() {
  // Before the first choice the keys stay hidden, as addKeys left them.
  if (!chosen_) return;
  for (int column = 0; column < columns; ++column) {
    for (const Ref<Group>& key : keys_[column]) {
      key->visible = column == chosen_->column;
      key->y = at(chosen_->row).all->y;
      key->alpha = isPlayed(chosen_->row) ? 1 : notPlayed;
    }
  }
}

void WaveRows::show() {
  for (int row = 1; row <= rowsInWave; ++row) {
    // Writes to the draft, also for rows that are not played, and comes before showRow so that the
    // new values are the ones drawn.
    applyKind(page_.draft().level.usedenemysheet, enemy(row));
    showRow(row);
  }
  showHowManyEnter();
}

void WaveRows::showHowManyEnter() {
  // With an enemy count of 5, rows 6 to 13 turn faint. The keys are not part of a row's group, so
  // placeKeys has to fade them separately.
  for (int row = 1; row <= rowsInWave; ++row) at(row).all->alpha = isPlayed(row) ? 1 : notPlayed;
  placeKeys();
}

void WaveRows::showRow(int number) {
  for (int column = 0; column < columns; ++column) showNumber({number, column});
  Row& row = at(number);
  const EnemyRow& enemy = this->enemy(number);
  const Boss* boss = findBoss(enemy.bossnumber);
  const int sheet = page_.draft().level.usedenemysheet;
  row.sprite->visible = !enemy.isBoss();
  row.sprite->fill = kindColor(sheet, enemy.enemies, enemyTint);
  row.color->fill = boss ? boss->color : kindColor(sheet, enemy.enemies, battle::getColor(enemy.colorID));
  pictures_.show(row.sprite, enemy.enemies);
  // This may run many times while a finger slides over a window, so the boss's picture is rebuilt
  // just when the number differs. A change to 0 removes it and adds none.
  if (row.bossnumber == enemy.bossnumber) return;
  if (row.boss) row.boss->remove();
  row.bossnumber = enemy.bossnumber;
  if (enemy.isBoss()) row.boss = pictures_.addBoss(row.enemy, enemy.bossnumber, enemyRoom_);
}

void WaveRows::showNumber(const Cell& cell) {
  constexpr float margin = 6;
  const auto& number = at(cell.row).numbers[cell.column];
  number->setText(std::to_string(value(cell)));
  // Shrinks long numbers to the plate: hp has 48 for up to six digits.
  shell::fitLine(number, columnsOfRow[cell.column].width - margin);
}

void WaveRows::highlight(int row) {
  highlight_->visible = row != 0;
  // Row 0 means none and has no entry in rows_, hence the check.
  if (row != 0) highlight_->y = at(row).all->y;
}

}  // namespace levelcreator
