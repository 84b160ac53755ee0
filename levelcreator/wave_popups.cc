#include "levelcreator/wave_popups.h"

#include <algorithm>

#include "battle/colortype.h"

namespace levelcreator {

namespace palette = shell::palette;

constexpr float titleHeight = 20, bossWidth = 29;
constexpr int colorColumns = 20, colorLines = 5;

void WavePopups::close() {
  if (all_) all_->remove();
  pictures_.reset();
  rows_.highlight(0);
}

void WavePopups::open(int row) {
  close();
  row_ = row;
  before_ = enemy();
  rows_.highlight(row);

  constexpr float farAbove = 100;  // a notch is covered too
  const float wide = game_.right() - game_.left() + 8;
  all_ = parent_->group();
  auto band = all_->rectangle(wide, height_ + farAbove, engine::rgb(9, 9, 12));
  band->y = (height_ - farAbove) / 2;
  band->strokeWidth = 1;
  band->stroke = palette::accent[5];
  shell::PressOptions still = pagePress;
  still.drop = 0;
  band->name = "closeenemypopup";
  shell::makePressable(
      game_, band, [this] { close(); }, still);

  auto cross = all_->group();
  cross->moveTo(140, titleHeight / 2 + 1);
  cross->rectangle(56, 2 * titleHeight, {0, 0, 0, 0});
  cross->text("X", {.size = 18, .color = {1, 0, 0}});
  page_.makeButton(cross, "closepopup", [this] { close(); });

  all_->alpha = 0.1f;
  time_->to(all_, {{engine::Property::alpha, 1}}, {.ms = 100});
}

void WavePopups::addTitle(const std::string& text, float y) {
  all_->text(text, {.size = 14, .color = palette::accent[5]})->y = y + titleHeight / 2;
}

Ref<engine::Shape> WavePopups::addMark(float width, float height) {
  auto mark = all_->roundedRectangle(width, height, 3, {1, 1, 1, 0.15f});
  mark->strokeWidth = 1.5f;
  mark->stroke = {1, 1, 1};
  return mark;
}

PickerEvents WavePopups::trying(std::function<void(EnemyRow&, int)> change, engine::Callback mark) {
  mark();
  return {.show =
              [this, change = std::move(change), mark](int choice) {
                enemy() = before_;
                if (choice != 0) change(enemy(), choice);
                rows_.showRow(row_);
                mark();
              },
          .lifted = [this] { before_ = enemy(); }};
}

void WavePopups::chooseEnemy(int row) {
  open(row);
  const int sheet = page_.draft().level.usedenemysheet;
  const int offered = kindsOffered(sheet), bossCount = bosses.size();
  constexpr float room = 304, widest = 29;
  const float kindWidth = std::min(widest, room / offered);
  const float fieldHeight = height_ / 2 - titleHeight, kindY = titleHeight + fieldHeight / 2;

  addTitle("choose enemy type", 0);
  auto kindMark = addMark(kindWidth, fieldHeight);
  pictures_ = std::make_unique<EnemyPictures>(time_, sheet);
  auto kinds = all_->group();
  kinds->y = kindY;
  pictures_->addRow(kinds, kindWidth, room);

  addTitle("choose boss type", height_ / 2);
  auto bossMark = addMark(bossWidth, fieldHeight);
  const float bossY = kindY + height_ / 2;
  const auto placeOfBoss = [](size_t index) { return bossWidth * (index - (bosses.size() - 1) / 2.f); };
  for (size_t i = 0; i < bosses.size(); ++i)
    pictures_->addBoss(all_, bosses[i].number)->moveTo(placeOfBoss(i), bossY);

  const auto mark = [=, this] {
    kindMark->visible = !enemy().isBoss();
    kindMark->moveTo(pictures_->placeOf(enemy().enemies, kindWidth), kindY);
    bossMark->visible = enemy().isBoss();
    for (size_t i = 0; i < bosses.size(); ++i) {
      if (bosses[i].number == enemy().bossnumber) bossMark->moveTo(placeOfBoss(i), bossY);
    }
  };
  const auto takeKind = [sheet](EnemyRow& enemy, int kind) {
    enemy.enemies = kind;
    enemy.bossnumber = 0;
    applyKind(sheet, enemy);
  };
  const auto takeBoss = [sheet](EnemyRow& enemy, int boss) {
    constexpr int glowing = 24, firstColor = 20;  // redder until the wave is shown again
    enemy.bossnumber = bosses[boss - 1].number;
    applyKind(sheet, enemy);
    if (enemy.bossnumber == glowing) enemy.colorID = firstColor;
  };
  addPicker(game_, all_, 0, kindY, {offered, offered, kindWidth, fieldHeight}, trying(takeKind, mark))->name =
      "enemies";
  addPicker(game_, all_, 0, bossY, {bossCount, bossCount, bossWidth, fieldHeight}, trying(takeBoss, mark))
      ->name = "bosses";
}

void WavePopups::chooseColor(int row) {
  close();
  row_ = row;
  if (enemy().isBoss()) return page_.tell("lc.alert.boss", "lc.alert.noteOk", "lc.alert.note");
  if (immunityOf(page_.draft().level.usedenemysheet, enemy()) != 0) {
    return page_.tell("lc.alert.immune", "lc.alert.noteOk", "lc.alert.note");
  }

  open(row);
  addTitle("choose enemy color", 0);
  constexpr float width = 15.2f, gap = 2, margin = 4;
  const float height = (height_ - titleHeight - 2 * margin) / colorLines,
              middle = titleHeight + margin + height * colorLines / 2;
  const auto placeOf = [=](int color) {
    const int column = (color - 1) % colorColumns, line = (color - 1) / colorColumns;
    return engine::Point{width * (column - (colorColumns - 1) / 2.f),
                         middle + height * (line - (colorLines - 1) / 2.f)};
  };
  constexpr int colors = colorColumns * colorLines;
  for (int color = 1; color <= colors; ++color) {
    auto swatch = all_->rectangle(width - gap, height - gap, battle::getColor(color));
    swatch->moveTo(placeOf(color).x, placeOf(color).y);
  }
  auto frame = addMark(width + gap, height + gap);
  frame->fill = {1, 1, 1, 0};
  const auto mark = [this, frame, placeOf] {
    const int color = enemy().colorID;
    frame->visible = color >= 1 && color <= colors;
    frame->moveTo(placeOf(color).x, placeOf(color).y);
  };
  addPicker(game_, all_, 0, middle, {colorColumns, colors, width, height},
            trying([](EnemyRow& enemy, int color) { enemy.colorID = color; }, mark))
      ->name = "colorbutton";
}

}  // namespace levelcreator
