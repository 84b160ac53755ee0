/*
 * Builds the page on which the waves of the draft level are edited, and carries its touches into
 * the draft. Content is built from top to bottom: counters, the grid of rows, then six buttons,
 * with windows that open over the counters. A change is written straight into the draft's shown
 * wave, and the show methods then copy the draft to the screen, so code that changes the wave must
 * also call the ones that fit. One clipboard holds a number and the other a whole wave; both last
 * until the page closes. Going on, going back and testing pass through saveAndGoOn.
 */
#include "levelcreator/wave_editor.h"

#include <algorithm>

#include "levelcreator/counter.h"
#include "shell/fit.h"

namespace levelcreator {

using engine::rgb;
namespace palette = shell::palette;

namespace {

// Limits for stepTowards. The upper enemy count is the number of rows, so the counter cannot run
// past the array, and the lower one keeps row 1 played.
constexpr Range enemyCounts = {1, rowsInWave}, waveTimes = {2000, 240000};

// Whether the player would notice a difference. Which enemies spin is only worked out when a level is saved.
bool areAlike(PlayerLevelWave one, const PlayerLevelWave& other) {
  // The first wave is a copy, so its flags can be overwritten with the other's without touching
  // the draft.
  for (int i = 0; i < rowsInWave; ++i) one.rows[i].rotationON = other.rows[i].rotationON;
  return one == other;
}

}  // namespace

// The order matters. The level is completed first because the rows read the shown wave while they
// are built. The windows keep a reference to the rows and so come after them; the touches handed
// to the rows reach popups_ through this, so it may still be null at that point.
void WaveEditor::addContent() {
  draft().calledfromstep5 = draft().testingonlyonelevelnow = false;
  draft().weapon_strength = Draft::untrained;
  prepareLevel();

  // A tall screen, that of a phone, gives its room to the fingers.
  const float spare = height() - 480;
  // At a height of 480 the pitches are 24, 20 and 34, and the lower buttons end at 470. Of each
  // further unit of height five counters take 0.175, thirteen rows 0.728 and two lines of buttons
  // 0.06, together 0.963, so the stack still fits on a taller screen.
  const float counterPitch = 24 + 0.035f * spare, rowPitch = 20 + 0.056f * spare,
              actionPitch = 34 + 0.03f * spare;
  constexpr float margin = 4, headings = 13;
  // The lower edge of the counters, 124 at a height of 480. The windows get it as their height and
  // so end just above the rows.
  const float counters = margin + 5 * counterPitch;
  addCounters(margin, counterPitch);
  rows_ = std::make_unique<WaveRows>(game, time, *this, sheet, counters + 1, rowPitch,
                                     WaveRows::Touches{[this](int row) { popups_->chooseEnemy(row); },
                                                       [this](int row) { popups_->chooseColor(row); },
                                                       [this] {
                                                         popups_->close();
                                                         showActions();
                                                       }});
  popups_ = std::make_unique<WavePopups>(game, time, *this, *rows_, sheet, counters);
  addActions(counters + 1 + headings + rowsInWave * rowPitch + margin, actionPitch);
  addNextButton(width() / 2 - 50, height() - actionPitch - 6, "lc.waves.next",
                [this] { saveAndGoOn(scenes::last); });
}

void WaveEditor::opened() {
  Page::opened();
  sheet->toFront();  // a window covers the arrow too
}

void WaveEditor::closed() {
  // The windows go first, since they refer to the rows.
  popups_.reset();
  rows_.reset();
  counters_.clear();
  actions_.clear();
  copiedValue_.reset();
  copiedWave_.reset();
}

// A new level gets its waves; one from elsewhere gets portals that exist.
void WaveEditor::prepareLevel() {
  PlayerLevel& level = draft().level;
  // Comes before the loop below, so that added waves are checked too. The clamp needs maxwaves to
  // be at least 1; with 10 waves, a shown wave of 12 becomes 10 and 0 becomes 1.
  addMissingWaves(level);
  draft().actualwaveindex = std::clamp(draft().actualwaveindex, 1, level.maxwaves);
  const int portals = paths_->paths(level.theusedexistingpathnumber).size();
  // Goes through the waves behind maxwaves as well, because raising the count brings them back.
  // With two paths a spawnpoint of 5 becomes 2; with no path it becomes at most 1.
  for (PlayerLevelWave& wave : level.waves) {
    for (EnemyRow& row : wave.rows) row.spawnpoint = std::min(row.spawnpoint, std::max(1, portals));
  }
  updateResistances(level);
}

void WaveEditor::addCounters(float top, float pitch) {
  const CounterLook look{.fieldWidth = 48,
                         .fieldHeight = 21,
                         .fontSize = 13,
                         .keyDistance = 41,
                         .keySize = 22,
                         .touchWidth = 36,
                         .touchHeight = pitch};
  struct Counter {
    const char* text;
    bool (WaveEditor::*change)(int by);
    const widgets::HoldSchedule* schedule;
  };
  // showCounters fills the counters by position, so this order and that of its values must change
  // together.
  const Counter counters[] = {{"lc.waves.total", &WaveEditor::changeWaveCount, &oneByOne},
                              {"lc.waves.current", &WaveEditor::changeShownWave, nullptr},
                              {"lc.waves.enemies", &WaveEditor::changeEnemyCount, &oneByOne},
                              {"lc.waves.portal", &WaveEditor::changePortal, nullptr},
                              {"lc.waves.time", &WaveEditor::changeWaveTime, &waveTimeSteps}};
  constexpr float x = 100, labelEnd = 38, room = 154;
  float y = top + pitch / 2;
  counterSheet_ = sheet->group();
  for (const Counter& counter : counters) {
    auto label = counterSheet_->text(game.text(counter.text), {.size = 12, .color = ink(palette::accent[6])});
    // Anchored at its end, a longer translation grows to the left, away from the counter, until
    // fitLine limits it.
    label->anchorX = 1;
    label->moveTo(labelEnd, y);
    shell::fitLine(label, room);
    counters_.push_back(addCounter(game, time, counterSheet_, x, y, look, counters_.size() + 1,
                                   {.change = std::bind_front(counter.change, this),
                                    .show = [this] { showCounters(); },
                                    .down = counter.schedule}));
    y += pitch;
  }
  counters_[1]->fill = rgb(255, 149, 0);
  showCounters();
}

// Refreshes the five together, because another shown wave brings its own enemy count, portal and
// time. Row 0 speaks for the portal of the whole wave, as changePortal writes the same one to each
// row.
void WaveEditor::showCounters() {
  const PlayerLevelWave& wave = draft().shownWave();
  const int values[] = {draft().level.maxwaves, draft().actualwaveindex, wave.enemycount,
                        wave.rows[0].spawnpoint, wave.waveSpawnTime};
  for (size_t i = 0; i < counters_.size(); ++i) {
    counters_[i]->setText(std::to_string(values[i]));
    shell::fitLine(counters_[i], 42);
  }
}

// Waves behind the number stay, and come back when it is raised again.
bool WaveEditor::changeWaveCount(int by) {
  PlayerLevel& level = draft().level;
  // The shown wave must stay within the count: while wave 7 is shown, the count stops at 7 on its
  // way down.
  if (!stepTowards(level.maxwaves, by, {std::max(fewestWaves, draft().actualwaveindex), mostWaves}))
    return false;
  addMissingWaves(level);
  return true;
}

// The chosen cell stays chosen in the new wave. Its row may not be played there, so the buttons
// are judged again.
bool WaveEditor::changeShownWave(int by) {
  if (!stepTowards(draft().actualwaveindex, by, {1, draft().level.maxwaves})) return false;
  rows_->show();
  showActions();
  return true;
}

bool WaveEditor::changeEnemyCount(int by) {
  // Rows behind the count keep their values and just turn faint, so their numbers need no
  // redrawing. Pasting depends on whether the chosen row is played, hence showActions.
  if (!stepTowards(draft().shownWave().enemycount, by, enemyCounts)) return false;
  rows_->showHowManyEnter();
  showActions();
  return true;
}

// All enemies of a wave come through the same one.
bool WaveEditor::changePortal(int by) {
  const int portals = paths_->paths(draft().level.theusedexistingpathnumber).size();
  auto& rows = draft().shownWave().rows;
  // The step is tried on a copy, and the rows are written once it succeeds.
  int portal = rows[0].spawnpoint;
  if (!stepTowards(portal, by, {1, portals})) return false;
  for (EnemyRow& row : rows) row.spawnpoint = portal;
  return true;
}

bool WaveEditor::changeWaveTime(int by) {
  return stepTowards(draft().shownWave().waveSpawnTime, by, waveTimes);
}

void WaveEditor::addActions(float top, float pitch) {
  const Action copy{.name = "copy",
                    .caption = "lc.waves.copy",
                    .sound = "click",
                    .act = [this] { copyValue(); },
                    .isPossible = [this] { return rows_->chosen().has_value(); },
                    .hasCopied = [this] { return copiedValue_.has_value(); }};
  const Action paste{.name = "paste",
                     .caption = "lc.waves.paste",
                     .sound = "worldSelection",
                     .act = [this] { pasteValue(); },
                     .isPossible = [this] { return canPasteValue(); }};
  // The optional holds its own copy of the wave, so later edits do not reach it.
  const Action copyWave{.name = "copywave",
                        .caption = "lc.waves.copyWave",
                        .sound = "click",
                        .act = [this] { copiedWave_ = draft().shownWave(); },
                        .hasCopied = [this] { return copiedWave_.has_value(); }};
  // In this function the bare name pasteWave means the button, so the method needs this->; the
  // same goes for clearWave.
  const Action pasteWave{.name = "pastewave",
                         .caption = "lc.waves.pasteWave",
                         .sound = "worldSelection",
                         .act = [this] { this->pasteWave(); },
                         .isPossible = [this] { return copiedWave_.has_value(); }};
  const Action clearWave{
      .name = "clearwave", .caption = "lc.waves.clearWave", .sound = "click", .act = [this] {
        this->clearWave();
      }};
  const Action testWave{.name = "testwave", .caption = "lc.waves.testWave", .sound = "click", .act = [this] {
                          saveAndGoOn(scenes::strength);
                        }};
  constexpr float columnPitch = 70;
  // x is 0 in the middle of the page. At a width of 320 the columns stand at -120, -50 and 20,
  // which leaves the right side to the next button at 110.
  float x = -width() / 2 + 5 + columnPitch / 2;
  for (const auto& [upper, lower] : {std::pair{copy, paste}, {copyWave, pasteWave}, {clearWave, testWave}}) {
    addAction(x, top + pitch * 0.5f, pitch - 4, upper);
    addAction(x, top + pitch * 1.5f, pitch - 4, lower);
    x += columnPitch;
  }
  showActions();
}

void WaveEditor::addAction(float x, float y, float height, Action action) {
  constexpr float plateWidth = 66;
  auto button = sheet->group();
  button->moveTo(x, y);
  button->name = action.name;
  action.plate = button->image("images/ordvane/ringfield2.png", plateWidth, height);
  action.text = button->text(game.text(action.caption), {.size = 10.8f});
  shell::fitLine(action.text, plateWidth - 12);

  // The window closes before the act, which may replace the very row it is working on. The buttons
  // are refreshed afterwards, since the act may have filled a clipboard.
  const auto act = [this, act = action.act] {
    popups_->close();
    act();
    showActions();
  };
  shell::makePressable(game, button, act,
                       {.closeLock = shell::PressOptions::CloseLock::whilePressed,
                        .sound = action.sound,
                        .allowed = action.isPossible});
  // Moved last: the button has taken its own copies of the callbacks, and plate and text are
  // filled in by now.
  actions_.push_back(std::move(action));
}

// Must run after a change of the chosen cell, the enemy count, the shown wave or a clipboard. It
// changes looks; the press itself is held back by the same isPossible, passed as allowed.
void WaveEditor::showActions() {
  for (const Action& action : actions_) {
    action.text->alpha = action.isPossible() ? 1 : 0.35f;
    action.plate->fill = action.hasCopied() ? rgb(84, 136, 105) : rgb(74, 45, 51);
  }
}

void WaveEditor::copyValue() {
  // Needs a chosen cell, which the button's isPossible makes sure of.
  const WaveRows::Cell cell = *rows_->chosen();
  copiedValue_ = {cell.column, rows_->value(cell)};
}

// A value goes into its own column, and not into a row that is not played.
bool WaveEditor::canPasteValue() const {
  // pasteValue checks no range, so the equal column matters: a number copied from hp could lie far
  // beyond what speed accepts.
  const auto& cell = rows_->chosen();
  return copiedValue_ && cell && cell->column == copiedValue_->column && rows_->isPlayed(cell->row);
}

void WaveEditor::pasteValue() {
  rows_->value(*rows_->chosen()) = copiedValue_->value;
  rows_->showNumber(*rows_->chosen());
}

// Asks when work would be lost.
void WaveEditor::pasteWave() {
  const auto paste = [this] { replaceWave(*copiedWave_); };
  const PlayerLevelWave& shown = draft().shownWave();
  // Nothing is lost when the shown wave is still blank or already equals the copied one, so no
  // question is asked then.
  const bool isWorthless =
      areAlike(shown, blankWave(draft().level.usedenemysheet)) || areAlike(shown, *copiedWave_);
  isWorthless ? paste() : ask("lc.alert.paste", paste);
}

void WaveEditor::clearWave() {
  // Asks even when the wave is blank already, unlike pasteWave.
  ask("lc.alert.clear", [this] { replaceWave(blankWave(draft().level.usedenemysheet)); });
}

void WaveEditor::replaceWave(const PlayerLevelWave& wave) {
  // Copied by assignment, so the same clipboard can be pasted again. The buttons are refreshed
  // here because this may run from the answer to a question, after the press has ended.
  draft().shownWave() = wave;
  rows_->show();
  showCounters();
  showActions();
}

void WaveEditor::saveAndGoOn(const char* scene) {
  // A failed save is reported, and the change of scene follows either way.
  if (!draft().save()) tell("lc.alert.notSaved");
  scene == scenes::strength ? game.direct(scene) : goOn(scene);
}

}  // namespace levelcreator
