/*
 * Slides a list of level rows and a surface picture onto the screen, fills the rows, marks one and
 * slides it all out again. The order is open(), then fill() once the rows have arrived, then
 * choose() and showSurface() as often as needed, then close(). `levels_` doubles as the state:
 * while it is empty, taps are ignored and choose() throws. The movements share one tag, so open()
 * and close() can each cancel what the other left running.
 */
#include "dormant/level_list.h"

#include "shell/fit.h"

namespace dormant {

using engine::Blend;
using engine::Easing;
using engine::Property;

namespace {

constexpr const char* moving = "levellist";
// Row i, counted from 0, comes to rest at 224 + 32 * i, so the sixth stands at 384.
constexpr float firstRow = 224, rowHeight = 32;
constexpr float nearEnd = 18, farEnd = 124;             // where a row's ends stand
constexpr float shortMiddle = 0.6f, longMiddle = 7.2f;  // how far it reaches between them
constexpr float surfaceX = 216, surfaceY = 161;

}  // namespace

LevelList::LevelList(shell::Game& game, const Ref<Group>& parent, const Ref<engine::Timeline>& time,
                     std::function<void(int, int)> tapped)
    : game_(game), time_(time), tapped_(std::move(tapped)), all_(parent->group()) {
  // Levels count from 1 and `rows_` from 0, so level n is rows_[n - 1]. The handlers keep `this`:
  // the list must stay at its address for as long as its rows can be tapped.
  for (int level = 1; level <= rows; ++level) {
    Row row = addRow(1, false);
    row.all->name = "level" + std::to_string(level);
    row.all->onTap = [this, level](const engine::TapEvent& event) { return tap(level, event.count); };
    row.number->setText(std::to_string(level));
    rows_.push_back(std::move(row));
  }
  // The bright row uses the second set of three pieces. It gets its full width here because it
  // never slides in; choose() just puts it in place.
  chosen_ = addRow(4, true);
  chosen_.left->x = -farEnd;
  chosen_.right->x = farEnd;
  chosen_.middle->xScale = longMiddle;
  chosen_.all->visible = false;
  chosen_.all->name = "chosenlevel";
  // Most second taps of two find this row, which the first has brought.
  chosen_.all->onTap = [this](const engine::TapEvent& event) { return tap(chosenLevel_, event.count); };

  surface_ = all_->group();
  surface_->moveTo(beside(), surfaceY);
  surface_->image("images/levelmenu/levelselection/surfaceimagebg.png", 144, 84)->blend = Blend::additive;
  auto title = surface_->text("Surface Structure:", {.size = 10});
  title->anchorX = 0;
  title->moveTo(-60, -32);
}

bool LevelList::tap(int level, int taps) {
  // The test for empty must stay first, since at() would throw while the rows are still moving in
  // or already leaving. Locked levels and a closed lock swallow the tap as well.
  if (levels_.empty() || !levels_.at(level - 1).isOpen || !game_.lock.isOpen()) return true;
  game_.timewithoutpush = game_.engine.device->seconds();
  tapped_(level, taps);
  return true;
}

LevelList::Row LevelList::addRow(int firstPiece, bool isEmbossed) {
  Row row{.all = all_->group()};
  row.all->moveTo(160, below());
  auto addPiece = [&](int number, float x) {
    auto piece = row.all->sprite({"images/levelmenu/levelselection/listbuttons.png", 32, 64},
                                 {{"pieces", engine::frameRange(firstPiece, 3)}});
    // The number counts within the three frames that begin at firstPiece: number 2 is frame 2 of
    // the sheet for a plain row and frame 5 for the bright one.
    piece->setFrame(number);
    piece->setScale(0.6f);
    piece->x = x;
    piece->blend = Blend::additive;
    return piece;
  };
  row.middle = addPiece(2, 0);
  row.left = addPiece(1, -nearEnd);
  row.right = addPiece(3, nearEnd);
  auto addText = [&](float x, float y, float size) {
    const engine::Color color = isEmbossed ? engine::Color{0, 0, 0} : engine::Color{};
    auto text = row.all->text("", {.size = size, .color = color, .embossed = isEmbossed});
    text->moveTo(x, y);
    // Plain rows start without texts, which setTextsVisible() switches later. The bright row's
    // texts stay on, as its whole group is shown or hidden.
    text->visible = isEmbossed;
    return text;
  };
  row.number = addText(-122, 2, 14);
  row.name = addText(0, -6, 11.5f);
  row.score = addText(0, 6.5f, 9);
  return row;
}

float LevelList::below() const { return game_.bottom() + 2 * rowHeight; }
// The surface picture is 144 wide and centred, so half of it is 72. At 86.4 past the edge it is
// wholly out of sight.
float LevelList::beside() const { return game_.right() + 0.6f * 144; }

void LevelList::open(engine::Callback whenOpen) {
  // Movements left from an earlier close() would otherwise go on pulling the rows down while these
  // bring them up.
  time_->cancel(moving);
  levels_.clear();
  chosen_.all->visible = false;
  setTextsVisible(false);
  surface_->x = beside();
  time_->to(surface_, {{Property::x, surfaceX}},
            {.ms = 500, .delay = 2, .easing = Easing::outQuad, .tag = moving});
  // Row i starts to rise after 50 + 30 * i ms and to widen 150 ms later. For the last row that is
  // 200 and 350, so it is done at 600.
  double delay = 50;
  for (int i = 0; i < rows; ++i, delay += 30) {
    const Row& row = rows_[i];
    row.all->visible = true;
    row.all->y = below();
    row.middle->xScale = shortMiddle;
    row.left->x = -nearEnd;
    row.right->x = nearEnd;
    const auto move = [&](const Ref<engine::Node>& node, Property property, float value, double after,
                          engine::Callback done = {}) {
      time_->to(
          node, {{property, value}},
          {.ms = 250, .delay = after, .easing = Easing::outQuad, .tag = moving, .done = std::move(done)});
    };
    move(row.all, Property::y, firstRow + rowHeight * i, delay);
    move(row.middle, Property::xScale, longMiddle, delay + 150);
    move(row.left, Property::x, -farEnd, delay + 150);
    // Only the last row carries the callback, since no other movement here ends later. By then
    // fill() can show its texts on rows that have their full width.
    move(row.right, Property::x, farEnd, delay + 150, i == rows - 1 ? whenOpen : engine::Callback());
  }
}

void LevelList::fill(const std::vector<Level>& levels) {
  levels_ = levels;
  for (int i = 0; i < rows; ++i) {
    // Fewer than six levels make at() throw, with the rows before that already changed. Levels
    // beyond the sixth are not shown.
    const Level& level = levels_.at(i);
    const Row& row = rows_[i];
    row.name->setText(level.isOpen ? level.name : "L O C K E D");
    row.score->setText("Highscore: " + std::to_string(level.highscore));
    row.all->alpha = level.isOpen ? 1 : 0.22f;
    // Pink marks a level that is open but not yet mastered. Locked and mastered ones keep the
    // plain colour.
    row.middle->fill = level.isOpen && !level.isMastered ? engine::Color{1, 0.5f, 0.8f} : engine::Color{};
  }
  setTextsVisible(true);
}

void LevelList::setTextsVisible(bool visible) {
  for (const Row& row : rows_) row.number->visible = row.name->visible = row.score->visible = visible;
}

// The bright row stands in place of the chosen one.
void LevelList::choose(int level) {
  chosenLevel_ = level;
  // Brings back the row that an earlier choice had hidden, before the new one is hidden in its
  // turn.
  for (const Row& row : rows_) row.all->visible = true;
  const Row& row = rows_.at(level - 1);
  row.all->visible = false;
  chosen_.all->y = row.all->y;
  chosen_.all->visible = true;
  // The texts are copied from the plain row, so a later fill() does not reach the bright one until
  // choose() is called again.
  chosen_.number->setText(row.number->text());
  chosen_.name->setText(row.name->text());
  chosen_.score->setText(row.score->text());
  chosen_.right->fill = levels_.at(level - 1).isMastered ? engine::Color{0, 1, 0} : engine::Color{1, 0, 0};
}

void LevelList::showSurface(const std::string& picture) {
  // There is one picture at a time. It belongs to the surface group and so slides in and out with
  // it.
  if (picture_) picture_->remove();
  picture_ = surface_->image(picture, 128, 64);
  picture_->moveTo(3, 7);
}

void LevelList::close() {
  time_->cancel(moving);
  // From here on taps are ignored, though the rows are still on the screen.
  levels_.clear();
  chosen_.all->visible = false;
  setTextsVisible(false);
  time_->to(surface_, {{Property::x, beside()}},
            {.ms = 500, .delay = 2, .easing = Easing::inQuad, .tag = moving});
  for (int i = 0; i < rows; ++i) {
    const Row& row = rows_[i];
    row.all->visible = true;
    // open() does not touch alpha or fill, so they are put back here. Otherwise a row that was
    // locked would slide in at 0.22 the next time.
    row.all->alpha = 1;
    row.middle->fill = {};
    const auto move = [&](const Ref<engine::Node>& node, Property property, float value, double after) {
      time_->to(node, {{property, value}},
                {.ms = 250, .delay = after, .easing = Easing::inQuad, .tag = moving});
    };
    move(row.middle, Property::xScale, shortMiddle, 30 * i);
    move(row.left, Property::x, -nearEnd, 30 * i);
    move(row.right, Property::x, nearEnd, 30 * i);
    // The rows narrow from the top down but leave from the bottom up. The last one narrows from
    // 150 to 400 ms and drops at 400, while the first waits until 550.
    move(row.all, Property::y, below(), 400 + 30 * (rows - 1 - i));
  }
}

}  // namespace dormant
