/*
 * Carries the sound switches, the halloween status and the theme between the running game and one
 * JSON file. Saving loads the file first and changes only its own keys, so that others survive.
 * Restoring works once until game.run is reset.
 */
#include "shell/settings.h"

#include <utility>

#include "progress/stored.h"
#include "shell/game.h"

namespace shell {

using progress::stored;

namespace {

constexpr const char* settingsFile = "savesettingsinfo.json";

// Nothing reads "vibration", "christmas" and the special ones; the file keeps them.
engine::Json firstRecord(const Game& game) {
  return {{"musicOn", 1},         {"voiceFXOn", 1}, {"soundFXOn", 1},
          {"halloweenstatus", 0}, {"vibration", 1}, {"christmas", 0},
          {"special1", 0},        {"special2", 0},  {"currentselectedtheme", game.run.currenttheme},
          {"saveSettings", 0}};
}

}  // namespace

void saveSettings(Game& game) {
  engine::Json record = game.engine.files->load(settingsFile).value_or(engine::Json());
  // A missing file, or one that holds no object, starts from the full default record.
  if (!record.is_object()) record = firstRecord(game);
  const RunningGlobals& run = game.run;
  if (run.savesettings) {
    record.update({{"musicOn", int(game.musicOn)},
                   {"voiceFXOn", int(game.voiceFXOn)},
                   {"soundFXOn", int(game.soundFXOn)},
                   {"halloweenstatus", int(run.halloweenstatus)},
                   {"currentselectedtheme", run.currenttheme}});
  }
  // Written even with the switch off, so that the next restore stops there although older values
  // remain in the file.
  record["saveSettings"] = int(run.savesettings);
  game.engine.files->save(settingsFile, record);
}

void restoreSettings(Game& game) {
  // The flag is set before the file is looked at, so a missing file counts as read too.
  if (std::exchange(game.run.hasReadSettings, true)) return;
  auto record = game.engine.files->load(settingsFile);
  if (!record || !record->is_object()) return;
  RunningGlobals& run = game.run;
  run.savesettings = stored(*record, "saveSettings", 0) == 1;
  if (!run.savesettings) return;
  game.musicOn = stored(*record, "musicOn", 1);
  game.voiceFXOn = stored(*record, "voiceFXOn", 1);
  game.soundFXOn = stored(*record, "soundFXOn", 1);
  run.halloweenstatus = stored(*record, "halloweenstatus", 0);
  run.currenttheme = stored(*record, "currentselectedtheme", run.currenttheme);
}

}  // namespace shell
