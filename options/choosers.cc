// The choosers of difficulty and language.
#include "options/choosers.h"

namespace options {

namespace palette = shell::palette;

void DifficultyScreen::addContent() {
  addTitle(game.text("difficulty.title"));
  const float y = 120 + game.top() + game.topInset;
  const char* icons[] = {"images/ordvane/dificon_easy.png", "images/ordvane/dificon_normal.png",
                         "images/ordvane/dificon_hard.png"};
  const char* labels[] = {"easy", "normal", "hard"};
  for (int i = 0; i < 3; ++i) {
    Choice& choice = choices_[i];
    auto button = view->group();
    button->moveTo(320 * (0.2f + 0.3f * i), y);
    choice.frame = button->roundedRectangle(76.8f, 76.8f, 7.2f);
    button->roundedRectangle(64, 64, 5, game.theme.GC_levelBG);
    choice.label = button->text(labels[i], {.size = 18});
    choice.label->y = 50;
    choice.icon = button->image(icons[i], 64, 64);
    makeButton(button, "languagebutton", [this, i] { choose(i + 1); });
  }
  showselecteddifficulty();

  addHint("difficulty.upgrades", rgb(192, 73, 204), 480 * 0.45f);
  addHint("difficulty.anyOrder", rgb(214, 131, 33), 480 * 0.75f - game.top());
}

void DifficultyScreen::addHint(const std::string& key, Color color, float y) {
  auto hint = view->text(game.text(key), {.size = 14, .color = color, .width = game.right() - game.left() - 32});
  hint->anchorY = 0;
  hint->moveTo(160, y - (game.hasNotch ? game.bottomInset : 0));
  constexpr float room = 122;
  if (hint->height() > room) hint->setScale(room / hint->height());
}

void DifficultyScreen::choose(int difficulty) {
  if (difficulty != game.difficulty) {
    game.chooseDifficulty(difficulty);
    showselecteddifficulty();
  }
  reopenLater(100);
}

void DifficultyScreen::showselecteddifficulty() {
  const Color accents[] = {palette::accent[4], palette::accent[3], palette::accent[1]};
  for (int i = 0; i < 3; ++i) {
    bool isChosen = game.difficulty == i + 1;
    choices_[i].frame->fill = choices_[i].label->fill = isChosen ? accents[i] : game.theme.GC_notsolvedcolor;
    choices_[i].icon->fill = isChosen ? accents[i] : game.theme.GC_notsolvedcolor;
  }
}

namespace {

struct Language {
  const char* code;
  const char* name;
};
constexpr Language languages[] = {
    {"en", "english"},    {"de", "deutsch"},     {"fr", "français"},  {"es", "español"}, {"it", "italiano"},
    {"jp", "日本の"},     {"no", "norsk"},       {"ru", "русский"},   {"vn", "tiếng việt"}, {"se", "svenska"},
    {"nl", "nederlands"}, {"kr", "한국의"},      {"dk", "dansk"},     {"fi", "suomalainen"}, {"pt", "português"},
    {"tr", "Türk"},       {"cn", "中国"},        {"cz", "český"},     {"pl", "polski"},  {"in", "हिन्दी"}};

}  // namespace

void LanguageScreen::addContent() {
  title_ = addTitle("");
  cells_.clear();
  constexpr int columns = 4;
  for (size_t i = 0; i < std::size(languages); ++i) {
    auto cell = view->group();
    cell->moveTo(64 * (1.f + i % columns), 480 * (0.2f + 0.15f * (i / columns)));
    auto frame = cell->image("images/ordvane/chooselanguage.png", 51.2f, 51.2f);
    auto code = cell->text(languages[i].code, {.size = 14});
    code->y = 32;
    auto name = cell->text(languages[i].name, {.size = 12.8f});
    if (name->width() > 62) name->setScale(62 / name->width());
    cells_.push_back({frame, code, name});
    makeButton(cell, "languagebutton", [this, i] { choose(languages[i].code); });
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
  for (size_t i = 0; i < cells_.size(); ++i) {
    bool isChosen = game.language == languages[i].code;
    cells_[i].frame->fill = cells_[i].code->fill = isChosen ? palette::accent[6] : game.theme.GC_notsolvedcolor;
    cells_[i].name->alpha = isChosen ? 1 : 0.55f;
    cells_[i].name->fill = shell::plainTextColor(game);
  }
}

}  // namespace options
