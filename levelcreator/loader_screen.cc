/*
 * Loads a level from a link and plays it. The text is checked, then read again in `arrived` and
 * held in `loaded_` until `take` moves it into the draft, from which the battle is built. If the
 * draft is not kept, the player is asked before it is replaced.
 */
#include "levelcreator/loader_screen.h"

#include <stdexcept>
#include <utility>

#include "levelcreator/own_battle.h"
#include "levelcreator/scenes.h"
#include "shell/fit.h"
#include "shell/theme.h"

namespace levelcreator {
namespace {

constexpr const char* file = "externloadedlevel.json";

// Throws for a text that cannot be read as a level. The level itself is dropped here; `arrived`
// reads it anew from the file.
void check(const std::string& text) {
  if (!readLevelText(text)) throw std::runtime_error("it is no level of the level creator");
}

}  // namespace

LoaderScreen::LoaderScreen(shell::Game& game) : LinkPage(game, scenes::download, scenes::home) {}

void LoaderScreen::addContent() {
  // Forgets a level that was loaded earlier but never taken.
  loaded_.reset();
  const float bottom = addFrame({{file, check}}, {.play = "lc.final.play",
                                                  .error = "lc.loader.error",
                                                  .hint = "lc.loader.errorHint",
                                                  .reportCaption = "lc.loader.report",
                                                  .report = "lc.loader.reportLink"});
  const auto addText = [this](const std::string& key, float from, float to) {
    auto text = sheet->text(game.text(key), {.size = 12, .color = captionColor(), .width = width() - 28});
    shell::fitBox(text, to - from);
    text->y = (from + to) / 2;
    return text;
  };
  // The field stands high, where no keyboard covers it.
  constexpr float descriptionTop = 52, fieldTop = 108, textTop = fieldTop + 54;
  title_ = addTitle(game.text("lc.loader.title"));
  description_ = addText("lc.loader.info", descriptionTop, fieldTop - 8);
  addField(0, game.text("lc.loader.field"), fieldTop,
           shell::isWhite(game) ? game.text("creator.field") : "https://");
  addPanel(textTop, bottom - textTop - 8, game.theme.GC_notsolvedcolor);
  addText("lc.loader.text", textTop + 8, bottom - 16);

  closeKeyboard_ = sheet->image("images/ordvane/closekeyboard.png", 80, 64);
  closeKeyboard_->y = fieldTop - 38;
  makeButton(closeKeyboard_, "closekeyboard", [this] {
    sources[0].field->endEditing();
    game.endAction();
  });
  typing(false);
}

// The button that closes the keyboard stands at 70, inside the strip of the description (52 to
// 100), so the two are never shown together.
void LoaderScreen::typing(bool isTyping) {
  closeKeyboard_->visible = isTyping;
  title_->visible = description_->visible = !isTyping;
}

void LoaderScreen::arrived(Source& source) {
  const auto text = game.engine.files->read(engine::Folder::documents, source.file);
  loaded_ = readLevelText(text.value_or(""));
  if (!loaded_) return;
  source.isValid = true;
  // While the start is awaited and the draft is not kept, the level stays in `loaded_` and
  // `confirm` asks later. Asking here as well would put the same question twice.
  if (!isAwaited() || draftOf(game).isKept()) take([] {});  // else the start asks
}

// The level takes the place of the one in memory, from where it is played, changed or kept. Who does not want
// that is asked again at the start.
void LoaderScreen::take(engine::Callback then) {
  const auto take = [this, then = std::move(then)] {
    // The exchange empties `loaded_`, so a level enters the draft once. A later start finds
    // nothing loaded and goes straight to `then`, without a question.
    if (loaded_) draftOf(game).take(*std::exchange(loaded_, {}));
    then();
  };
  if (!loaded_ || draftOf(game).isKept()) return take();
  game.endAction();  // an alert that is closed without an answer says nothing
  game.engine.dialogs->alert({game.text("lc.alert.title"),
                              game.text("lc.alert.replace.text"),
                              {game.text("lc.alert.no"), game.text("lc.alert.replace.yes")}},
                             [time = time, take](int button) {
                               // Button 2 is the yes. `take` uses the page, so the answer counts
                               // only while the captured timeline is still there.
                               if (time && button == 2) take();
                             });
}

void LoaderScreen::play() { playLevel(game); }

}  // namespace levelcreator
