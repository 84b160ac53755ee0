/*
 * Builds the page for a level's own values from a table with a label, a member and a range for
 * each. A counter changes the draft directly, then calls its `show`, which writes the numbers anew
 * and redraws the enemies or weapons if they depend on the change. Both shelves must exist before
 * anything is shown on them.
 */
#include "levelcreator/settings_screen.h"

#include "levelcreator/counter.h"
#include "shell/fit.h"

namespace levelcreator {
namespace {

constexpr int withBonusWeapons = 6;

// The member pointer serves to read and change the value, and also to tell which setting a counter
// belongs to.
struct Setting {
  const char* text;
  int PlayerLevel::*value;
  Range range;
  const widgets::HoldSchedule *down, *up;
  float y;  // of the number, of 480
};
constexpr const widgets::HoldSchedule* single = nullptr;
// The order is also that of `numbers_`: `showNumbers` pairs them by index. Callbacks keep
// references to these entries, which therefore must be static.
const Setting settings[] = {
    {"lc.settings.rings", &PlayerLevel::ringsatstart, {fewestRings, mostRings}, &oneByOne, &oneByOne, 52},
    {"lc.settings.sheet", &PlayerLevel::usedenemysheet, {1, enemySheets}, single, single, 120},
    {"lc.settings.waves", &PlayerLevel::maxwaves, {2, mostWaves}, &oneByOneSooner, &oneByOne, 220},
    {"lc.settings.weapons", &PlayerLevel::allowedweapons, {1, withBonusWeapons}, single, single, 288},
    {"lc.settings.reactor", &PlayerLevel::allowedreactorhits, {1, mostReactorHits}, single, single, 388}};

constexpr CounterLook look{.fieldWidth = 76,
                           .fieldHeight = 32,
                           .fontSize = 18,
                           .keyDistance = 62,
                           .keySize = 32,
                           .touchWidth = 52,
                           .touchHeight = 42};

}  // namespace

void SettingsScreen::addContent() {
  const Color accent = shell::palette::accent[6];
  const float stretch = height() / 480;
  // The 37 is not stretched, so a shelf keeps its distance from the counter: at a height of 960
  // the counter is at 240 and its shelf at 277.
  enemyRow_ = addShelf(stretch * 120 + 37);
  weaponRow_ = addShelf(stretch * 288 + 37);

  for (const Setting& setting : settings) {
    // The counter goes on using this reference, so the draft's level must stay where it is while
    // the page is open.
    int& value = draft().level.*setting.value;
    if (value <= 0) value = PlayerLevel{}.*setting.value;  // as levels from elsewhere may have it
    const float y = stretch * setting.y;
    addLine(game.text(setting.text), 0, y - 28, accent, 16, setting.y < 60 ? 232 : 304);
    const auto show = [this, &setting] {
      showNumbers();
      if (setting.value == &PlayerLevel::usedenemysheet) {
        // A kind number means another enemy on the new sheet, so old resistances would no longer
        // fit.
        updateResistances(draft().level);
        showEnemies();
      }
      if (setting.value == &PlayerLevel::allowedweapons) showWeapons();
    };
    numbers_.push_back(addCounter(
        game, time, sheet, 0, y, look, numbers_.size() + 1,
        {.change = [&value, range = setting.range](int by) { return stepTowards(value, by, range); },
         .show = show,
         .down = setting.down,
         .up = setting.up}));
  }
  showNumbers();
  showEnemies();
  showWeapons();
  addNextButton(width() / 2 - 56, height() - 30, "lc.settings.next", [this] { goOn(scenes::waves); });
}

// A lit strip across the screen, for what the number above it means.
Ref<Group> SettingsScreen::addShelf(float y) {
  constexpr float thickness = 30;
  auto strip = sheet->rectangle(width(), thickness, shell::palette::accent[6]);
  strip->y = y;
  strip->alpha = 0.1f;
  for (const float edge : {-thickness / 2, thickness / 2}) {
    auto line = sheet->rectangle(width(), 1, shell::palette::accent[6]);
    line->y = y + edge;
    line->alpha = 0.4f;
  }
  // The strip lies outside this group, so emptying the shelf for a redraw leaves it in place.
  auto shelf = sheet->group();
  shelf->y = y;
  return shelf;
}

void SettingsScreen::showNumbers() {
  for (size_t i = 0; i < numbers_.size(); ++i) {
    numbers_[i]->setText(std::to_string(draft().level.*settings[i].value));
    const bool isBonus = settings[i].value == &PlayerLevel::allowedweapons;
    if (isBonus && draft().level.allowedweapons == withBonusWeapons) numbers_[i]->setText("6+7");
    // Fitted after the last `setText`, to 68 of the field's 76.
    shell::fitLine(numbers_[i], look.fieldWidth - 8);
  }
}

void SettingsScreen::showEnemies() {
  enemyRow_->removeChildren();
  enemies_ = std::make_unique<EnemyPictures>(time, draft().level.usedenemysheet);
  enemies_->addRow(enemyRow_, 20, width());
}

void SettingsScreen::showWeapons() {
  constexpr float size = 24;
  // 5 gives five icons, but 6 gives seven, as it includes the bonus weapons.
  const int allowed = draft().level.allowedweapons, count = allowed < withBonusWeapons ? allowed : 7;
  weaponRow_->removeChildren();
  for (int type = 1; type <= count; ++type) {
    auto icon = weaponRow_->sprite({"images/ordvane/allweapons.png", 32, 32}, {{"type", {type}}});
    icon->setScale(size / 32);
    // Centres the row: of five icons the first is at -48 and the last at 48.
    icon->x = size * (type - (count + 1) / 2.f);
    icon->fill = shell::palette::weapon[type];
  }
}

}  // namespace levelcreator
