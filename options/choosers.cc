/*
 * Two screens that apply a choice as soon as it is tapped. In both, addContent() builds the
 * buttons without marking one, and a separate method colours them from the value stored in the
 * game. choose() changes that value first and then calls the same method, so the marking cannot
 * differ from what the game uses.
 */
#include "options/choosers.h"

#include "shell/fit.h"
#include "shell/texts.h"
#include "shell/theme.h"

namespace options {

namespace palette = shell::palette;

void DifficultyScreen::addContent() {
  addTitle(game.text("difficulty.title"));
  constexpr float y = 112, frame = 76.8f, gap = 12;
  for (int i = 0; i < 3; ++i) {
    Choice& choice = choices_[i];
    auto button = sheet->group();
    button->moveTo((i - 1) * 96.f, y);
    // The inner rectangle is 5 units smaller and covers the middle, so 2.5 units of this one
    // remain visible on each side as a border.
    choice.frame = button->roundedRectangle(frame, frame, 7.2f);
    button->roundedRectangle(frame - 5, frame - 5, 5, game.theme.GC_levelBG);
    choice.label = button->text(shell::difficultyLooks[i].name, {.size = 18});
    choice.label->y = 50;
    choice.icon = button->image(shell::difficultyLooks[i].icon, 64, 64);
    // Difficulties count from 1, the buttons from 0.
    makeButton(button, "languagebutton", [this, i] { choose(i + 1); });
  }
  showselecteddifficulty();

  // Both hints share what is left.
  const float top = y + 64 + gap, room = (height() - top - 2 * gap) / 2;
  addHint("difficulty.upgrades", rgb(214, 96, 226), top, room);
  addHint("difficulty.anyOrder", rgb(214, 131, 33), top + room + gap, room);
}

void DifficultyScreen::addHint(const std::string& key, Color color, float top, float room) {
  addPanel(top, room, color);
  auto hint = sheet->text(game.text(key), {.size = 15, .color = ink(color), .width = width() - 40});
  shell::fitBox(hint, room - 16, 10);
  hint->moveTo(0, top + room / 2);
}

void DifficultyScreen::choose(int difficulty) {
  if (difficulty != game.difficulty) {
    game.chooseDifficulty(difficulty);
    showselecteddifficulty();
  }
  // Outside the condition, because a tap on the difficulty already chosen needs it too.
  reopenLater(100);
}

void DifficultyScreen::showselecteddifficulty() {
  for (int i = 0; i < 3; ++i) {
    const bool isChosen = game.difficulty == i + 1;
    const Color accent = ink(shell::difficultyLooks[i].color);
    choices_[i].frame->fill = choices_[i].icon->fill = isChosen ? accent : game.theme.GC_notsolvedcolor;
    choices_[i].label->fill = isChosen ? accent : game.theme.GC_selmaintext;
  }
}

using shell::languages;

void LanguageScreen::addContent() {
  // Left empty because showselectedlanguage() writes the title, here and after each change.
  title_ = addTitle("");
  cells_.clear();
  constexpr int columns = 4, rows = 5;
  constexpr float columnWidth = 74, top = 62;
  const float rowHeight = (height() - top) / rows;
  for (size_t i = 0; i < std::size(languages); ++i) {
    auto cell = sheet->group();
    // Index 5 is column 1 of row 1: x is (1 - 1.5) * 74 = -37. The division i / columns must stay
    // a whole-number one. The 9 units upwards make up for the name below the frame.
    cell->moveTo((i % columns - 1.5f) * columnWidth, top + rowHeight * (i / columns + 0.5f) - 9);
    // The names are too long for the frame, the codes are not.
    auto frame = cell->image("images/ordvane/chooselanguage.png", 54, 54);
    auto code = cell->text(languages[i], {.size = 16});
    // Each name comes in its own language, so it need not be written again when the choice
    // changes.
    auto name = cell->text(game.textIn(languages[i], "language.name"), {.size = 12});
    name->y = 33;
    shell::fitLine(name, columnWidth - 4);
    cells_.push_back({frame, code, name});
    makeButton(cell, "languagebutton", [this, i] { choose(languages[i]); });
  }
  showselectedlanguage();
}

void LanguageScreen::choose(const std::string& code) {
  if (code != game.language) {
    game.chooseLanguage(code);
    showselectedlanguage();
  }
  reopenLater(100);
}

void LanguageScreen::showselectedlanguage() {
  title_->setText(game.text("language.title"));
  // Fitted again each time, as the title's length differs between languages.
  shell::fitLine(title_, 232);
  for (size_t i = 0; i < cells_.size(); ++i) {
    const bool isChosen = game.language == languages[i];
    cells_[i].frame->fill = isChosen ? palette::accent[6] : game.theme.GC_notsolvedcolor;
    cells_[i].code->alpha = cells_[i].name->alpha = isChosen ? 1 : 0.6f;
    cells_[i].name->fill = shell::plainTextColor(game);
  }
}

}  // namespace options
