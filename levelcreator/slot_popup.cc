/*
 * Shows the window of slots and carries out loading, saving, playing and sending. It is built once
 * and hidden; opening only makes it visible and covers the page. Slot actions work through the
 * page's draft: saving copies it to a slot, while loading and playing first bring the slot into it
 * by way of `take`. A row's `isFilled` decides whether to ask, refuse or go on, and is set when
 * the draft reports a filled slot or a save succeeds.
 */
#include "levelcreator/slot_popup.h"

#include <ctime>

#include "levelcreator/level_mail.h"
#include "levelcreator/own_battle.h"
#include "shell/fit.h"
#include "shell/pieces.h"
#include "shell/sound.h"

namespace levelcreator {

using engine::rgb;
namespace palette = shell::palette;

namespace {

// Slot rows stand at 84, 130 and so on to 314, and the memory row at 384, within the band's 418.
constexpr float bandHeight = 418, rowHeight = 46, firstRow = 84;
constexpr float labelWidth = 138, buttonWidth = 48, buttonHeight = 38, gap = 4;
constexpr Color empty = rgb(138, 138, 115), filled = rgb(255, 245, 79), black = {0, 0, 0};

// Lit at its edge, like the large buttons.
Ref<engine::Shape> addPlate(const Ref<Group>& parent, float width, Color color) {
  auto plate = parent->roundedRectangle(width, buttonHeight, 5, {});
  plate->strokeWidth = 1.5f;
  plate->stroke = color;
  plate->fill = {0.3f * color.r, 0.3f * color.g, 0.3f * color.b};
  return plate;
}

std::string dateAndTime(const shell::Game& game) {
  const std::time_t now = game.engine.device->seconds();
  char text[64] = "";
  std::strftime(text, sizeof text, "%c", std::localtime(&now));
  return text;
}

}  // namespace

SlotPopup::SlotPopup(shell::Game& game, Page& page, const Ref<Group>& parent)
    : game_(game), page_(page), all_(parent->group()) {
  all_->visible = false;
  all_->name = "loadsavepopup";
  shell::addBackdrop(game_, all_, 0.8f, black);
  const float top = game_.safeTop(), bottom = game_.bottom() - game_.gestureStrip;
  // Shrinks but never enlarges: a room of 334 gives about 0.8.
  const float scale = std::min(1.f, (bottom - top) / bandHeight);
  auto band = all_->rectangle(1024, bandHeight * scale, black);
  band->moveTo(160, (top + bottom) / 2);
  band->stroke = game_.theme.GC_innerPath;
  band->strokeWidth = 1;
  sheet_ = all_->group();
  sheet_->setScale(scale);
  // The origin is the band's upper edge in its middle, so positions below are in unscaled units
  // and x runs to both sides of 0.
  sheet_->moveTo(160, band->y - bandHeight * scale / 2);

  auto info = sheet_->text(game_.text("lc.slots.info"), {.size = 13, .width = 236});
  info->moveTo(-22, 34);
  shell::fitBox(info, 56);
  auto close = sheet_->group();
  // Invisible, it gives the button a larger area than the letter.
  close->rectangle(44, 48, {0, 0, 0, 0});
  close->text("X", {.size = 24, .color = {1, 0, 0}});
  close->moveTo(134, 28);
  page_.makeButton(close, "closeloadpopup", [this] { show(false); });

  addSlots(firstRow);
  addMemory(firstRow + slots * rowHeight + 24);
}

void SlotPopup::show(bool isOpen) {
  all_->visible = isOpen;
  page_.cover(isOpen);
}

void SlotPopup::addSlots(float top) {
  for (int slot = 1; slot <= slots; ++slot) {
    const std::string number = std::to_string(slot);
    row(slot) =
        addRow(top + (slot - 1) * rowHeight,
               {{"lc.slots.load", "load_slot" + number, palette::accent[4], [this, slot] { load(slot); }},
                {"lc.slots.save", "saveslot" + number, palette::accent[7], [this, slot] { save(slot); }},
                {"lc.slots.play", "playslot" + number, palette::accent[6], [this, slot] { play(slot); }}});
    // Only the number is known here; a save made while the window exists puts the date and time
    // there instead.
    if (page_.draft().isFilled(slot)) show(row(slot), game_.text("lc.slots.game", {{"slot", number}}));
  }
}

void SlotPopup::addMemory(float y) {
  auto heading = sheet_->text(game_.text("lc.slots.memory"), {.size = 13});
  heading->y = y - rowHeight / 2 - 8;
  shell::fitLine(heading, 300);
  // Looks for a level when the button is pressed, not when it is built, because loading a slot can
  // bring one in between.
  const auto whenThere = [this](const char* otherwise, engine::Callback action) {
    return [this, otherwise, action] { page_.draft().hasLevel() ? action() : page_.tell(otherwise); };
  };
  // This row is not kept in `rows_`: its buttons ask the draft themselves and do not need
  // `isFilled`.
  Row memory = addRow(y, {{"lc.slots.load", "autoslot_load", palette::accent[4],
                           whenThere("lc.alert.nothingToLoad", [this] { page_.goOn(scenes::path); })},
                          {"lc.slots.play", "playautoslot", palette::accent[6],
                           whenThere("lc.alert.stillEmpty",
                                     [this] {
                                       // Fills in waves up to `maxwaves` and sets the rotation
                                       // before the battle reads the level.
                                       finish(page_.draft().level);
                                       playLevel(game_);
                                     })},
                          {"lc.slots.send", "sendlevel", palette::accent[8],
                           whenThere("lc.alert.nothingToSend", [this] { send(); })}});
  if (page_.draft().hasLevel()) show(memory, game_.text("lc.slots.autosave"));
}

SlotPopup::Row SlotPopup::addRow(float y, std::initializer_list<Button> buttons) {
  Row row;
  // Centres label and buttons together: with three buttons 138 + 3 * 52 is 294, so x begins at
  // -147. `labelWidth` is a float, so the unsigned size becomes one before the minus.
  float x = -(labelWidth + buttons.size() * (buttonWidth + gap)) / 2;
  row.plate = addPlate(sheet_, labelWidth, empty);
  row.plate->moveTo(x + labelWidth / 2, y);
  row.label = sheet_->text(game_.text("lc.slots.empty"), {.size = 14, .color = empty});
  // Anchored at its right end, so longer text grows to the left, away from the buttons.
  row.label->anchorX = 1;
  row.label->moveTo(x + labelWidth - 8, y);
  x += labelWidth + gap;
  for (const Button& button : buttons) {
    auto control = sheet_->group();
    control->moveTo(x + buttonWidth / 2, y);
    addPlate(control, buttonWidth, button.color);
    control->text(game_.text(button.caption), {.size = 14});
    page_.makeButton(control, button.name, button.action);
    x += buttonWidth + gap;
  }
  return row;
}

// The one place that marks a row as filled. The text turns black, since the plate is now bright,
// and may wrap, as a date is longer than one line may hold.
void SlotPopup::show(Row& row, const std::string& label) {
  row.isFilled = true;
  row.plate->fill = row.plate->stroke = filled;
  row.label->setText(label);
  row.label->setOptions(
      {.size = 14, .color = black, .align = engine::Align::right, .width = labelWidth - 16});
  shell::fitBox(row.label, buttonHeight - 6);
}

// Whether there is a level comes first, so nobody is asked about overwriting with nothing.
void SlotPopup::save(int slot) {
  if (!page_.draft().hasLevel()) {
    page_.tell("lc.alert.nothingToSave");
  } else if (row(slot).isFilled) {
    page_.ask("lc.alert.overwrite", [this, slot] { write(slot); });
  } else {
    write(slot);
  }
}

void SlotPopup::write(int slot) {
  // The row changes only after a successful save; otherwise it still shows what it did before.
  if (page_.draft().saveTo(slot)) {
    show(row(slot), dateAndTime(game_));
  } else {
    page_.tell("lc.alert.notSaved");
  }
}

void SlotPopup::load(int slot) {
  take(slot, "lc.alert.load", "lc.alert.slotEmpty", [this] {
    game_.sounds->answer("loading");
    page_.goOn(scenes::path);
  });
}

void SlotPopup::play(int slot) {
  take(slot, "lc.alert.play", "lc.alert.stillEmpty", [this] { playLevel(game_); });
}

// An empty slot is refused at once, and the question comes only if a level in memory would be
// replaced. Otherwise the slot is taken directly.
void SlotPopup::take(int slot, const std::string& question, const std::string& whenEmpty,
                     engine::Callback whenTaken) {
  // Holds copies of the arguments, since the answer may come after this method has returned.
  // Loading can fail for a row that is marked as filled, and then gives the same message as an
  // empty one.
  const auto take = [this, slot, whenEmpty, whenTaken = std::move(whenTaken)] {
    page_.draft().loadFrom(slot) ? whenTaken() : page_.tell(whenEmpty);
  };
  if (!row(slot).isFilled) {
    page_.tell(whenEmpty);
  } else if (page_.draft().hasLevel()) {
    page_.ask(question, take);
  } else {
    take();
  }
}

// The question says what the makers may do with it.
void SlotPopup::send() {
  game_.engine.dialogs->alert({game_.text("lc.alert.title"),
                               game_.text("lc.alert.send.text"),
                               {game_.text("lc.alert.send.friend"), game_.text("lc.alert.send.makers")}},
                              [this, all = all_](int button) {
                                if (!all) return;
                                const bool isSent = button == 1 ? mailToFriend(game_) : mailToMakers(game_);
                                if (!isSent) page_.tell("lc.alert.notSaved");
                              });
}

}  // namespace levelcreator
