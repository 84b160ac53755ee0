/*
 * Builds the pause menu: a column of buttons over a darkened battle that fades in as a whole. The
 * ways out of the battle first pass through a question, while resuming hands control back through
 * the callback given at opening. The music button stays in the menu and changes its own label with
 * the sound flags.
 */
#include "menu/mission_window.h"
#include "shell/pieces.h"
#include "shell/sound.h"
#include "shell/theme.h"

namespace menu {
namespace {

using engine::Easing;
using engine::Property;
namespace palette = shell::palette;

class PauseMenu : public MissionWindow {
 public:
  // The column moves down by 0.3 of the height taken at the top: with 50 taken, the resume button
  // stands at 480 * 0.8 + 15 = 399.
  PauseMenu(battle::Battle& battle, engine::Callback resume)
      : MissionWindow(battle, 0.3f * battle.game.bheight) {
    all_->alpha = 0;
    shell::addBackdrop(game_, all_, 0.9f, game_.theme.GC_levelBG);
    addShopButton(0.15f);
    addVideoButton(0.25f);
    addButton("levels", 0.35f, game_.text(battle_.ending.leaveInPause), palette::kepler,
              [this] { askToLeave([this] { leaveLevel(); }); });
    addButton("restart", 0.45f, game_.text("end.retry"), palette::kepler,
              [this] { askToLeave([this] { playAgain(); }); });
    music_ = addButton("music", 0.55f, musicLabel(), palette::kepler, [this] { switchMusic(); });
    addButton("rate", 0.65f, game_.text("pause.rate"), palette::kepler, [this] { game_.showHelpRate(); });
    // isBusy_ turns off the other buttons, except music, for the moment until resume destroys this
    // menu.
    addButton("resumeMission", 0.8f, game_.text("pause.resume"), palette::weapon[1], [this, resume] {
      isBusy_ = true;
      time_->after(1, resume);
    });
    // Comes after the last addButton, because column_ holds just the buttons added so far.
    alignWidths(column_);
    all_->hitTestable = true;  // the buttons work while the menu fades in
    time_->to(all_, {{Property::alpha, 1}}, {.ms = 520, .delay = 120, .easing = Easing::outQuad});
  }

 private:
  // Names what the next press does.
  std::string musicLabel() const { return game_.text(game_.musicOn ? "pause.musicOff" : "pause.musicOn"); }

  void switchMusic() {
    if (!musicMaySwitch_) return;
    musicMaySwitch_ = false;
    // The lock of 200 ms outlasts the fades of 150 ms, so a new switch does not cut into a running
    // one.
    time_->after(200, [this] { musicMaySwitch_ = true; });
    const bool on = !game_.musicOn;
    // The three flags follow the inverse of musicOn, even if they differed before.
    game_.musicOn = game_.voiceFXOn = game_.soundFXOn = on;
    music_.setText(musicLabel());
    engine::Audio& audio = *game_.engine.audio;
    if (on) {
      game_.sounds->effect("click");
      // Switching off fades the channels to 0 without stopping them here, so music that still
      // plays needs just a fade back to 1.
      if (audio.isPlaying(shell::levelMusicChannel)) {
        audio.fade(shell::levelMusicChannel, 150, 1);
      } else {  // the battle began without music
        game_.sounds->playLevelMusic();
      }
    } else {
      // A laser may burn while the battle is paused.
      for (int channel = 1; channel <= engine::Audio::channels; ++channel) audio.fade(channel, 150, 0);
    }
  }

  LabelButton music_;
  bool musicMaySwitch_ = true;
};

}  // namespace

std::unique_ptr<MissionWindow> openPauseMenu(battle::Battle& battle, engine::Callback resume) {
  return std::make_unique<PauseMenu>(battle, std::move(resume));
}

}  // namespace menu
