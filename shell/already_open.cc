/*
 * Shows a bare stage with a logo and an alert in the player's language, and quits once the alert
 * is gone.
 */
#include "shell/already_open.h"

#include "shell/texts.h"

namespace shell {

void sayAlreadyOpen(engine::Engine& engine) {
  const std::string language = playersLanguage(*engine.files, engine.device->language());
  engine.stage->language = language;
  engine.stage->background = engine::rgb(22, 22, 23);
  engine.stage->behind->image("images/ordvane/ordvane_logo.png", 300, 80)->moveTo(160, 100);

  Texts texts(*engine.files);
  engine.dialogs->alert({texts.find("open.title", language), texts.find("open.text", language)});
  // Asks in each frame instead of waiting for a button, so any way of closing the alert ends the
  // game.
  engine.time->onFrame([&engine] {
    if (!engine.dialogs->openAlert()) engine.quit();
  });
}

}  // namespace shell
