#include "menu/mission_overlays.h"

#include <algorithm>

#include "menu/mission_result.h"
#include "shell/fit.h"
#include "shell/pieces.h"
#include "shell/press.h"
#include "shell/sound.h"
#include "shell/theme.h"
#include "shell/videos.h"

namespace menu {

using battle::Result;
using engine::Easing;
using engine::Property;
using engine::rgb;
using shell::PressOptions;
namespace palette = shell::palette;

constexpr engine::Color keplerPurple = rgb(182, 55, 255);  // of a lost colony there

MissionOverlays::MissionOverlays(battle::Battle& battle)
    : battle_(battle), game_(battle.game), time_(battle.sceneTime) {}

MissionOverlays::~MissionOverlays() {
  selector_.reset();
  closeWindow();
}

void MissionOverlays::openWindow() {
  closeWindow();
  window_ = battle_.view->group();
  window_->timeline = time_;
  isBusy_ = false;
}

void MissionOverlays::closeWindow() {
  message_.reset();
  row_.reset();
  if (videoCheck_) videoCheck_->cancel();
  silenceFireworks();
  if (window_) window_->remove();
  window_ = nullptr;
  video_ = {};
  nanitesBeforeVideo_ = {};
  column_.clear();
}

void MissionOverlays::resume() {
  closeWindow();
  time_->after(1, [this] { battle_.resumegame(); });
}

// Buttons.

LabelButton MissionOverlays::addButton(const std::string& name, float fraction, const std::string& text,
                                       engine::Color color, engine::Callback action,
                                       const std::string& secondLine) {
  LabelButton button = addLabelButton(window_, 160, 480 * fraction + shift_, text, color,
                                      secondLine.empty() ? overlayButton : overlayButtonTwoLines, secondLine);
  button.all->name = name;
  const bool hasOwnSound = name == "shop", needsVideo = name == "watchAD";
  shell::makePressable(
      game_, button.all, std::move(action),
      {.takesPressOnlyWhileOpen = false,
       .closeLock = PressOptions::CloseLock::never,
       .click = hasOwnSound ? PressOptions::Click::never : PressOptions::Click::atAction,
       .allowed = [this, needsVideo] { return !isBusy_ && (!needsVideo || game_.videos->available()); }});
  column_.push_back(button);
  return button;
}

void MissionOverlays::addVideoButton(float fraction) {
  video_ = addButton(
      "watchAD", fraction, game_.text("end.video"), palette::weapon[2], [this] { watchVideo(); },
      game_.text("end.earn"));
  showVideo();
  if (videoCheck_) videoCheck_->cancel();
  videoCheck_ = time_->every(100, [this] { showVideo(); });
}

// Whether there is one to watch, and what the last one has brought.
void MissionOverlays::showVideo() {
  if (!video_.all) return;
  video_.all->alpha = game_.videos->available() ? 1 : 0.2f;
  if (!nanitesBeforeVideo_ || game_.nanites() <= *nanitesBeforeVideo_) return;
  showGain(game_.nanites() - *std::exchange(nanitesBeforeVideo_, {}));
}

// Rises beside the button.
void MissionOverlays::showGain(int nanites) {
  auto gain = window_->group();
  gain->moveTo(std::min(160 + video_.width() / 2 + 30, game_.right() - 30), video_.all->y + 10);
  auto text = gain->text("+" + std::to_string(nanites), {.size = 22, .color = palette::accent[5]});
  auto icon = gain->image("images/icon_nanites.png", 14, 14);
  text->x = -8;
  icon->x = text->width() / 2 + 2;
  time_->to(gain, {{Property::y, gain->y - 50}}, {.ms = 1600, .easing = Easing::outQuad});
  time_->to(gain, {{Property::alpha, 0}}, {.ms = 700, .delay = 900, .done = [gain] { gain->remove(); }});
}

void MissionOverlays::watchVideo() {
  if (!game_.videos->available()) return;  // gone since the press
  isBusy_ = true;
  nanitesBeforeVideo_ = game_.nanites();
  game_.videos->show();
  time_->after(3000, [this] { isBusy_ = false; });
}

void MissionOverlays::openShop() {
  if (game_.shop) game_.shop->openPopup();
  game_.sounds->effect("showMainButton");
}

// The result.

void MissionOverlays::showMissionEndScreen(Result result) {
  const bool won = result == Result::won;
  openWindow();
  shift_ = 0.7f * game_.bheight;
  // The picture is taken while the field can still be seen.
  if (won) takePicture();
  auto colony = [this]() -> std::optional<ColonyState> {
    if (!battle_.ending.countsInCampaign) return {};
    return colonyState(game_, game_.wonTable(), battle_.ending.place);
  };
  const std::optional<ColonyState> before = colony();
  Prompts prompts = recordResult(game_, battle_.ending, result);
  worldFinished_ = prompts.worldFinished;

  auto backdrop = shell::addBackdrop(game_, window_, 0.01f, game_.theme.GC_levelBG);
  if (!won) addBorderFlash();
  addResultText(won);
  row_ = std::make_unique<ResultRow>(
      game_, window_, time_, std::max(34 + shift_, game_.top() + game_.bheight + 26), before, colony());
  if (won) addFireworks();
  addEndButtons(won, prompts.nextColony);
  engine::Callback letBackKeyAct = [this] { battle_.letBackKeyAct(); };
  time_->to(backdrop, {{Property::alpha, 0.9f}}, {.ms = 300, .delay = 2, .done = letBackKeyAct});
  showPrompts(prompts);
  if (battle_.ending.countsInCampaign) game_.saveProgress();
}

void MissionOverlays::takePicture() {
  game_.run.wonScreenshot.savedimage =
      game_.engine.capture(battle_.view, engine::Folder::temporary, "OVScreenshot.jpg", 0.7f);
}

void MissionOverlays::addResultText(bool won) {
  const int system = battle_.ending.place.system;
  engine::Color color;
  if (game_.run.halloweenstatus) {
    color = won ? rgb(82, 255, 102) : rgb(255, 101, 17);
  } else if (won) {
    color = palette::accent[system == progress::sol ? 4 : 5];
  } else {
    color = system == progress::kepler ? keplerPurple : palette::accent[8];
  }
  auto group = window_->group();
  group->moveTo(160, 480 * 0.2f + shift_);
  addWord(group, game_.text(won ? "end.won" : "end.lost"), color);
  const float width = group->width();

  // The mask is four times as wide as the word: it uncovers all of it, long or short.
  constexpr float maskWidth = 512;
  group->setMask("images/missionTextMask.png");
  group->maskScaleX = 4 * width / maskWidth;
  group->maskScaleY = 0.8f;
  group->maskX = -3 * width;
  time_->to(group, {{Property::maskX, width}}, {.ms = 2520, .delay = 600, .easing = Easing::outQuad});
}

// Large letters with a shadow on a light of their colour.
void MissionOverlays::addWord(const Ref<Group>& group, const std::string& word, engine::Color color) {
  // Letters of these languages fill the whole height of their line.
  const bool isTall = std::string_view("jp cn kr in").find(game_.language) != std::string_view::npos;
  auto light = group->image("images/look/light.png", 128, 128);
  auto add = [&](engine::Color fill, float x, float y, float alpha) {
    auto text = group->text(word, {.size = isTall ? 72.f : 94.f, .color = fill});
    shell::fitLine(text, game_.right() - game_.left() - 24);
    text->moveTo(x, y);
    text->alpha = alpha;
    return text;
  };
  const bool onWhite = shell::isWhite(game_);
  for (float way : {1.f, 2.f, 3.f}) add({0, 0, 0}, way * 0.6f, way, onWhite ? 0.22f : 0.5f);
  auto text = add(color, 0, 0, 1);
  const float width = text->width() * text->xScale;
  light->setSize(width * 1.3f, 170);
  light->fill = color;
  light->blend = game_.glow();
  light->alpha = onWhite ? 0.16f : 0.42f;
}

void MissionOverlays::addBorderFlash() {
  auto flash =
      window_->image("images/borderflash2.png", game_.right() - game_.left(), game_.bottom() - game_.top());
  flash->moveTo(160, 240);
  flash->fill = battle_.ending.place.system == progress::kepler ? keplerPurple : palette::accent[8];
  flash->blend = game_.glow();
  flash->alpha = 0;
  time_->to(flash, {{Property::alpha, 0.3f}},
            {.ms = 370, .delay = 3, .easing = Easing::inOutQuad, .done = [=, this] {
               pulseBorderFlash(flash, true);
             }});
}

void MissionOverlays::pulseBorderFlash(const Ref<engine::Node>& flash, bool grow) {
  const float scale = grow ? 1.3f : 1;
  time_->to(flash, {{Property::xScale, scale}, {Property::yScale, scale}},
            {.ms = grow ? 2000. : 1500., .delay = 10, .easing = Easing::inOutQuad, .done = [=, this] {
               pulseBorderFlash(flash, !grow);
             }});
}

void MissionOverlays::addEndButtons(bool won, bool hasNextColony) {
  LabelButton retry =
      addButton("retry", 0.35f, game_.text("end.retry"), palette::kepler, [this] { playAgain(); });
  addButton("shop", 0.45f, game_.text("end.shop"), palette::weapon[4], [this] { openShop(); });
  addVideoButton(0.55f);
  addButton("levels", 0.65f, game_.text(battle_.ending.leaveAtEnd), palette::kepler,
            [this] { askToLeave([this] { leaveLevel(); }); });
  popUpColumn([this, won, retry] {
    if (!won) invite(time_, retry.all);
  });
  if (!hasNextColony) {
    alignWidths(column_);
    return;
  }
  auto next =
      addButton("nextLevel", 0.8f, game_.text("end.next"), palette::weapon[1], [this] { playNextColony(); });
  alignWidths(column_);
  next.all->alpha = 0;
  time_->to(next.all, {{Property::alpha, 1}},
            {.ms = 1210, .delay = 1200, .easing = Easing::outQuad, .done = [this, next] {
               invite(time_, next.all);
             }});
}

// One button after the other springs up to its size.
void MissionOverlays::popUpColumn(const engine::Callback& whenDone) {
  double delay = 0;
  for (const LabelButton& button : column_) {
    const bool isLast = &button == &column_.back();
    button.all->setScale(0.75f);
    time_->to(button.all, {{Property::xScale, 1}, {Property::yScale, 1}},
              {.ms = 240,
               .delay = delay,
               .easing = Easing::outQuad,
               .done = isLast ? whenDone : engine::Callback()});
    delay += 50;
  }
}

void MissionOverlays::addFireworks() {
  constexpr int count = 20;
  for (int i = 0; i < count; ++i) {
    auto firework =
        window_->emitter(shell::isWhite(game_) ? "explosionparticel_opaque.json" : "explosionparticel.json");
    firework->design.tint(palette::accent[game_.engine.random(1, 8)]);
    firework->setScale(0.1f * static_cast<float>(game_.engine.random(12, 24)));
    firework->stop();
    burst(firework);
  }
  fireworksChannel_ = game_.sounds->play("fireworks", game_.soundFXOn ? 1 : 0, game_.soundFXOn);
}

void MissionOverlays::burst(const Ref<engine::Emitter>& firework) {
  time_->after(game_.engine.random(100, 1200), [this, firework] {
    if (!firework) return;
    firework->moveTo(static_cast<float>(game_.engine.random(1, 320)),
                     static_cast<float>(game_.engine.random(1, 480)));
    firework->start();
    burst(firework);
  });
}

void MissionOverlays::silenceFireworks() {
  if (fireworksChannel_) game_.engine.audio->stop(std::exchange(fireworksChannel_, 0));
}

void MissionOverlays::playRow() {
  if (row_) row_->play();
}

void MissionOverlays::showPrompts(const Prompts& prompts) {
  auto showHint = [this](const std::string& key) {
    constexpr double resultIsRead = 2000;
    message_ = std::make_unique<MessageWindow>(
        game_, window_, time_, game_.text(key + ".title"), game_.text(key + ".text"),
        std::vector<MessageButton>{{game_.text(key + ".button"), {}}}, resultIsRead);
  };
  if (prompts.hardHint) showHint("hint.lost");
  if (prompts.winHint) showHint("hint.won");
  time_->after(message_ ? 300 : 700, [this] { playRow(); });  // before a hint lies over it
  if (prompts.ratingPopup) {
    time_->after(1000, [this] {
      if (game_.ratingPopup) game_.ratingPopup->showratingpopup(window_);
    });
  }
  if (prompts.ratingReminder) game_.offerStorePage("reminder");
}

// Ways out.

void MissionOverlays::askToLeave(engine::Callback leave) {
  silenceFireworks();
  auto leaveDark = [this, leave = std::move(leave)] {
    window_->visible = false;  // the question has darkened it
    leave();
  };
  message_ = std::make_unique<MessageWindow>(
      game_, window_, time_, game_.text("confirm.title"), game_.text("confirm.text"),
      std::vector<MessageButton>{{game_.text("confirm.no"), {}},
                                 {game_.text("confirm.yes"), leaveDark, true}});
}

void MissionOverlays::playAgain() {
  hideBattle();
  game_.playAgain(battle_.ending.retry);
  if (battle_.ending.countsInCampaign) game_.saveProgress();
}

// The campaign's map opens where the level was begun, although a win has moved on.
void MissionOverlays::leaveLevel() {
  hideBattle();
  if (battle_.ending.countsInCampaign) {
    game_.moveTo(game_.order().level);
    game_.saveProgress();
  }
  game_.relay(battle_.ending.leaveTo);
}

void MissionOverlays::playNextColony() {
  hideBattle();
  game_.run.worldplayed = worldFinished_;
  worldFinished_ ? game_.relay(battle_.ending.leaveTo) : game_.playNext();
}

// Nothing of the field shines through the window while both fade.
void MissionOverlays::hideBattle() {
  isBusy_ = true;
  for (const auto& part : battle_.view->children()) part->visible = part->visible && part == window_;
  silenceFireworks();
}

// The pause menu.

void MissionOverlays::handleThePauseScreen() {
  battle_.pausegame();
  openWindow();
  shift_ = 0.3f * game_.bheight;
  window_->alpha = 0;
  shell::addBackdrop(game_, window_, 0.9f, game_.theme.GC_levelBG);
  addButton("shop", 0.15f, game_.text("end.shop"), palette::weapon[4], [this] { openShop(); });
  addVideoButton(0.25f);
  addButton("levels", 0.35f, game_.text(battle_.ending.leaveInPause), palette::kepler,
            [this] { askToLeave([this] { leaveLevel(); }); });
  addButton("restart", 0.45f, game_.text("end.retry"), palette::kepler,
            [this] { askToLeave([this] { playAgain(); }); });
  auto music = std::make_shared<LabelButton>();
  *music = addButton("music", 0.55f, game_.text(game_.musicOn ? "pause.musicOff" : "pause.musicOn"),
                     palette::kepler, [this, music] { switchMusic(*music); });
  addButton("rate", 0.65f, game_.text("pause.rate"), palette::kepler, [this] { game_.showHelpRate(); });
  addButton("resumeMission", 0.8f, game_.text("pause.resume"), palette::weapon[1], [this] {
    isBusy_ = true;
    time_->after(1, [this] { resume(); });
  });
  alignWidths(column_);
  window_->hitTestable = true;  // the buttons work while the menu fades in
  time_->to(window_, {{Property::alpha, 1}}, {.ms = 520, .delay = 120, .easing = Easing::outQuad});
}

// The label names what the next press does.
void MissionOverlays::switchMusic(const LabelButton& button) {
  if (!musicMaySwitch_) return;
  musicMaySwitch_ = false;
  time_->after(200, [this] { musicMaySwitch_ = true; });
  const bool on = !game_.musicOn;
  game_.musicOn = game_.voiceFXOn = game_.soundFXOn = on;
  LabelButton(button).setText(game_.text(on ? "pause.musicOff" : "pause.musicOn"));
  engine::Audio& audio = *game_.engine.audio;
  if (on) {
    game_.sounds->effect("click");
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

// The help sheet.

void MissionOverlays::handleTheTutorialScreen() {
  battle_.pausegame();
  openWindow();
  // The sheet is white on dark, whatever the theme.
  const engine::Color dark = shell::isWhite(game_) ? rgb(22, 22, 23) : game_.theme.GC_levelBG;
  auto backdrop = shell::addBackdrop(game_, window_, 0.93f, dark);
  backdrop->onTouch = [this](const engine::TouchEvent& touch) {
    game_.timewithoutpush = game_.engine.device->seconds();
    if (touch.phase == engine::TouchPhase::began) {
      sheetTouch_ = touch.id;
      game_.engine.stage->setFocus(touch.target, touch.id);
    } else if (touch.isRelease() && sheetTouch_ == touch.id) {
      sheetTouch_.reset();
      resume();
    }
    return true;
  };
  const float room = game_.bottom() - game_.top() - game_.bheight, down = game_.bheight / 2;
  auto sheet = window_->group();
  sheet->moveTo(160, 240 + down);
  if (room < 480) sheet->setScale(room / 480);
  sheet->image("images/tutorial_explanation.png", 270, 480);
  // Beside the five pictures, which thin lines keep apart.
  struct Box {
    float top, bottom;
  };
  constexpr Box boxes[] = {{-238, -140}, {-134, -51}, {-45, 58}, {64, 143}, {149, 238}};
  constexpr float left = -46, right = 130;
  for (int i = 0; i < 5; ++i) {
    const Box& box = boxes[i];
    auto text = sheet->text(game_.text("tutorial." + std::to_string(i + 1)),
                            {.size = 11, .align = engine::Align::left, .width = right - left});
    shell::fitBox(text, box.bottom - box.top);
    text->moveTo((left + right) / 2, (box.top + box.bottom) / 2);
  }
}

// The bonus weapons.

void MissionOverlays::showBWwindow() { selector_ = std::make_unique<WeaponSelector>(battle_); }

void MissionOverlays::deleteBWwindow() {
  if (!selector_) return;
  // It may be closing itself from one of its own buttons.
  time_->after(1, [this] { selector_.reset(); });
  selector_->hide();
  battle_.resumegame();
}

}  // namespace menu
