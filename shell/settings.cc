#include "shell/settings.h"

#include "shell/game.h"

namespace shell {
namespace {

constexpr const char* settingsFile = "savesettingsinfo.json";

int number(const engine::Json& record, const char* name, int otherwise) {
  auto member = record.find(name);
  return member != record.end() && member->is_number() ? static_cast<int>(member->get<double>()) : otherwise;
}

engine::Json firstRecord(const Game& game) {
  return {{"musicOn", 1},   {"voiceFXOn", 1}, {"soundFXOn", 1}, {"halloweenstatus", 0},
          {"vibration", 1}, {"christmas", 0}, {"special1", 0},  {"special2", 0},
          {"currentselectedtheme", game.run.currenttheme},      {"saveSettings", 0}};
}

}  // namespace

void saveSettings(Game& game) {
  engine::Json record = game.engine.files->load(settingsFile).value_or(engine::Json());
  if (!record.is_object()) record = firstRecord(game);
  const RunningGlobals& run = game.run;
  if (run.savesettings) {
    record.update({{"musicOn", int(game.musicOn)},
                   {"voiceFXOn", int(game.voiceFXOn)},
                   {"soundFXOn", int(game.soundFXOn)},
                   {"halloweenstatus", int(run.halloweenstatus)},
                   {"vibration", run.vibration},
                   {"christmas", run.christmasstatus},
                   {"special1", run.special1},
                   {"special2", run.special2},
                   {"currentselectedtheme", run.currenttheme}});
  }
  record["saveSettings"] = int(run.savesettings);
  game.engine.files->save(settingsFile, record);
}

void restoreSettings(Game& game) {
  auto record = game.engine.files->load(settingsFile);
  if (!record || !record->is_object()) return;
  RunningGlobals& run = game.run;
  run.savesettings = number(*record, "saveSettings", 0) == 1;
  if (!run.savesettings) return;
  game.musicOn = number(*record, "musicOn", 1);
  game.voiceFXOn = number(*record, "voiceFXOn", 1);
  game.soundFXOn = number(*record, "soundFXOn", 1);
  run.halloweenstatus = number(*record, "halloweenstatus", 0);
  run.vibration = number(*record, "vibration", 1);
  run.christmasstatus = number(*record, "christmas", 0);
  run.special1 = number(*record, "special1", 0);
  run.special2 = number(*record, "special2", 0);
  run.currenttheme = number(*record, "currentselectedtheme", run.currenttheme);
}

}  // namespace shell
