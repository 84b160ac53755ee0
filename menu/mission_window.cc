/*
 * Gives the windows over a battle their common ground: a group of pictures, a timeline, a column
 * of buttons and the ways out. Button presses pass one shared check, in which isBusy_ holds back a
 * second action while the first is under way. The video button is polled from the timeline, which
 * also notices when nanites have come in and shows the gain. Leaving or retrying hides the battle
 * first, then hands over to the game.
 */
#include "menu/mission_window.h"

#include <algorithm>

#include "shell/press.h"
#include "shell/sound.h"
#include "shell/theme.h"
#include "shell/videos.h"

namespace menu {

using engine::Easing;
using engine::Property;
using shell::PressOptions;
namespace palette = shell::palette;

MissionWindow::MissionWindow(battle::Battle& battle, float shift)
    : battle_(battle),
      game_(battle.game),
      time_(battle.game.engine.newTimeline()),
      all_(battle.view->group()),
      shift_(shift) {
  // Ties the group to the window's own timeline in place of the battle's.
  all_->timeline = time_;
}

MissionWindow::~MissionWindow() {
  // Ended before the group goes, since callbacks waiting on the timeline hold this window and its
  // pictures.
  time_->end();
  all_->remove();
}

// Buttons.

LabelButton MissionWindow::addButton(const std::string& name, float fraction, const std::string& text,
                                     engine::Color color, engine::Callback action,
                                     const std::string& secondLine) {
  // Fractions are parts of a height of 480: 0.5 with a shift of 15 gives 255.
  LabelButton button = addLabelButton(all_, 160, 480 * fraction + shift_, text, color,
                                      secondLine.empty() ? overlayButton : overlayButtonTwoLines, secondLine);
  button.all->name = name;
  // The names steer behaviour here, so renaming one of these three buttons changes its click, its
  // check or its lock.
  const bool hasOwnSound = name == "shop", needsVideo = name == "watchAD", isAlwaysOn = name == "music";
  shell::makePressable(game_, button.all, std::move(action),
                       {.takesPressOnlyWhileOpen = false,
                        .closeLock = PressOptions::CloseLock::never,
                        .click = hasOwnSound ? PressOptions::Click::never : PressOptions::Click::atAction,
                        .allowed = [this, needsVideo, isAlwaysOn] {
                          // The music button passes while the window is busy, but a scene change
                          // stops it like the others.
                          return (!isBusy_ || isAlwaysOn) && (!needsVideo || game_.videos->available()) &&
                                 !game_.engine.scenes->isChanging();
                        }});
  column_.push_back(button);
  return button;
}

void MissionWindow::addShopButton(float fraction) {
  addButton("shop", fraction, game_.text("end.shop"), palette::weapon[4], [this] {
    nanitesBeforeVideo_.reset();  // what is bought there is no video's gift
    if (game_.shop) game_.shop->openPopup();
    game_.sounds->effect("showMainButton");
  });
}

void MissionWindow::addVideoButton(float fraction) {
  video_ = addButton(
      "watchAD", fraction, game_.text("end.video"), palette::weapon[2], [this] { watchVideo(); },
      game_.text("end.earn"));
  showVideo();
  // Availability can change while the window is open, so the button is looked at ten times a
  // second.
  time_->every(100, [this] { showVideo(); });
}

// Whether there is one to watch, and what the last one has brought.
void MissionWindow::showVideo() {
  video_.all->alpha = game_.videos->available() ? 1 : 0.2f;
  // Without a rise the old balance stays and the next poll compares again.
  if (!nanitesBeforeVideo_ || game_.nanites() <= *nanitesBeforeVideo_) return;
  // The exchange empties the stored balance, so a gain shows once: from 100 to 130 nanites gives a
  // single +30.
  showGain(game_.nanites() - *std::exchange(nanitesBeforeVideo_, {}));
}

// Rises beside the button.
void MissionWindow::showGain(int nanites) {
  auto gain = all_->group();
  // Kept 30 from the right edge, however wide the button is.
  gain->moveTo(std::min(160 + video_.width() / 2 + 30, game_.right() - 30), video_.all->y + 10);
  auto text = gain->text("+" + std::to_string(nanites), {.size = 22, .color = palette::accent[5]});
  auto icon = gain->image("images/icon_nanites.png", 14, 14);
  text->x = -8;
  icon->x = text->width() / 2 + 2;
  time_->to(gain, {{Property::y, gain->y - 50}}, {.ms = 1600, .easing = Easing::outQuad});
  // Begins at 900 ms and ends at 1600, together with the rise, so the group can go then.
  time_->to(gain, {{Property::alpha, 0}}, {.ms = 700, .delay = 900, .done = [gain] { gain->remove(); }});
}

void MissionWindow::watchVideo() {
  if (!game_.videos->available()) return;  // gone since the press
  isBusy_ = true;
  // Read before the video opens, so that whatever it brings counts as a gain.
  nanitesBeforeVideo_ = game_.nanites();
  game_.videos->show();
  // The buttons come back after three seconds by the clock, not by any word from the video.
  time_->after(3000, [this] { isBusy_ = false; });
}

// Ways out.

void MissionWindow::askToLeave(engine::Callback leave) {
  auto leaveDark = [this, leave = std::move(leave)] {
    all_->visible = false;  // the question has darkened it
    leave();
  };
  message_ = std::make_unique<MessageWindow>(
      game_, all_, time_, game_.text("confirm.title"), game_.text("confirm.text"),
      std::vector<MessageButton>{{game_.text("confirm.no"), {}},
                                 {game_.text("confirm.yes"), leaveDark, true}});
}

void MissionWindow::playAgain() {
  hideBattle();
  // The order to retry comes from the battle's ending, which this window reaches through battle_.
  game_.playAgain(battle_.ending.older.retry);
  if (battle_.ending.countsInCampaign) game_.saveProgress();
}

// The campaign's map opens where the level was begun, although a win has moved on.
void MissionWindow::leaveLevel() {
  hideBattle();
  if (battle_.ending.countsInCampaign) {
    // Replaces the position that openNextColony may have moved, and so has to come before the
    // save.
    game_.record.position = game_.order().level;
    game_.saveProgress();
  }
  game_.relay(battle_.ending.leaveTo);
}

// Nothing of the field shines through the window while both fade.
void MissionWindow::hideBattle() {
  isBusy_ = true;
  message_.reset();  // a hint may be about to open
  // Parts that were hidden stay hidden, so a window darkened by askToLeave does not come back.
  for (const auto& part : battle_.view->children()) part->visible = part->visible && part == all_;
}

}  // namespace menu
