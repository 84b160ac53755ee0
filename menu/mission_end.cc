/*
 * Shows how a battle ended: a large word, the row of results, buttons for what comes next and,
 * where due, a hint or a request for a rating. The constructor builds the whole window and starts
 * its animations, which then carry themselves on through the callbacks of the timeline. What to
 * offer arrives decided in RecordedResult; here it is only shown. The sound of the fireworks runs
 * on a channel of its own, so each way out of the window has to stop it.
 */
#include <algorithm>

#include "menu/mission_result.h"
#include "menu/mission_window.h"
#include "menu/result_row.h"
#include "shell/fit.h"
#include "shell/pieces.h"
#include "shell/sound.h"
#include "shell/theme.h"

namespace menu {
namespace {

using engine::Easing;
using engine::Property;
using engine::rgb;
namespace palette = shell::palette;

// Shared by the word and the flash at the border, so that both agree.
constexpr engine::Color keplerPurple = rgb(182, 55, 255);  // of a lost colony there

class ResultWindow : public MissionWindow {
 public:
  ResultWindow(battle::Battle& battle, bool won, const RecordedResult& recorded);
  // Covers the ways out that pass no button of this window.
  ~ResultWindow() override { silenceFireworks(); }

 private:
  void takePicture();

  void addResultText();
  void addWord(const Ref<Group>& group, const std::string& word, engine::Color color);
  void addBorderFlash();
  void pulseBorderFlash(const Ref<engine::Node>& flash, bool grow);
  void addFireworks();
  void burst(const Ref<engine::Emitter>& firework);
  void silenceFireworks();

  void addEndButtons(bool hasNextColony);
  void popUpColumn(const engine::Callback& whenDone);
  void playNextColony();
  void showPrompts(const Prompts& prompts);

  const bool won_;
  const bool worldFinished_;
  std::unique_ptr<ResultRow> row_;
  // 0 means that nothing is playing.
  int fireworksChannel_ = 0;
};

ResultWindow::ResultWindow(battle::Battle& battle, bool won, const RecordedResult& recorded)
    : MissionWindow(battle, 0.7f * battle.game.bheight),
      won_(won),
      worldFinished_(recorded.prompts.worldFinished) {
  // The picture is taken while the field can still be seen.
  if (won) takePicture();

  // Nearly clear at first and added before the other parts, so that they lie over it when it
  // darkens to 0.9.
  auto backdrop = shell::addBackdrop(game_, all_, 0.01f, game_.theme.GC_levelBG);
  if (!won) addBorderFlash();
  addResultText();
  // The row keeps at least 26 units below the bar at the top, even where the shift would move it
  // higher.
  row_ =
      std::make_unique<ResultRow>(game_, all_, time_, std::max(34 + shift_, game_.top() + game_.bheight + 26),
                                  recorded.before, recorded.after);
  if (won) addFireworks();
  addEndButtons(recorded.prompts.nextColony);
  // The back key acts again only when the backdrop has finished its fade.
  time_->to(backdrop, {{Property::alpha, 0.9f}},
            {.ms = 300, .delay = 2, .done = [this] { battle_.letBackKeyAct(); }});
  showPrompts(recorded.prompts);
  if (battle.ending.countsInCampaign) game_.saveProgress();
}

void ResultWindow::takePicture() {
  game_.run.wonScreenshot.savedimage =
      game_.engine.capture(battle_.view, engine::Folder::temporary, "OVScreenshot.jpg", 0.7f);
}

void ResultWindow::addResultText() {
  const int system = battle_.ending.place.system;
  engine::Color color;
  if (game_.run.halloweenstatus) {
    color = won_ ? rgb(82, 255, 102) : rgb(255, 101, 17);
  } else if (won_) {
    color = palette::accent[system == progress::sol ? 4 : 5];
  } else {
    color = system == progress::kepler ? keplerPurple : palette::accent[8];
  }
  auto group = all_->group();
  group->moveTo(160, 480 * 0.2f + shift_);
  addWord(group, game_.text(won_ ? "end.won" : "end.lost"), color);
  // Measured after the word has been added, because the mask depends on it.
  const float width = group->width();

  // The mask is four times as wide as the word: it uncovers all of it, long or short.
  constexpr float maskWidth = 512;
  group->setMask("images/missionTextMask.png");
  // With a width of 200 the scale is 800 / 512, about 1.56. maskX runs from -600, where the mask
  // ends at -200 and the word from -100 to 100 is hidden, to 200, where it reaches from -200 to
  // 600 and shows the whole word.
  group->maskScaleX = 4 * width / maskWidth;
  group->maskScaleY = 0.8f;
  group->maskX = -3 * width;
  time_->to(group, {{Property::maskX, width}}, {.ms = 2520, .delay = 600, .easing = Easing::outQuad});
}

// Large letters with a shadow on a light of their colour.
void ResultWindow::addWord(const Ref<Group>& group, const std::string& word, engine::Color color) {
  // Letters of these languages fill the whole height of their line.
  const bool isTall = std::string_view("jp cn kr in").find(game_.language) != std::string_view::npos;
  // Added first to lie behind the letters; its size follows below, when their width is known.
  auto light = group->image("images/look/light.png", 128, 128);
  auto add = [&](engine::Color fill, float x, float y, float alpha) {
    auto text = group->text(word, {.size = isTall ? 72.f : 88.f, .color = fill});
    shell::fitLine(text, game_.width() - 24);
    text->moveTo(x, y);
    text->alpha = alpha;
    return text;
  };
  const bool onWhite = shell::isWhite(game_);
  // Three dark copies, each a step further right and down, up to 1.8 and 3 units, make one soft
  // shadow.
  for (float way : {1.f, 2.f, 3.f}) add({0, 0, 0}, way * 0.6f, way, onWhite ? 0.22f : 0.5f);
  auto text = add(color, 0, 0, 1);
  // fitLine() may have scaled a long word down, so the width on the screen is the text's width
  // times its scale.
  const float width = text->width() * text->xScale;
  light->setSize(width * 1.3f, 170);
  light->fill = color;
  light->blend = game_.glow();
  light->alpha = onWhite ? 0.16f : 0.42f;
}

// Only for a lost battle. The flash fades in once and then hands over to the pulse, which leaves
// its alpha at 0.3.
void ResultWindow::addBorderFlash() {
  auto flash = all_->image("images/borderflash2.png", game_.width(), game_.height());
  flash->moveTo(160, 240);
  flash->fill = battle_.ending.place.system == progress::kepler ? keplerPurple : palette::accent[8];
  flash->blend = game_.glow();
  flash->alpha = 0;
  time_->to(flash, {{Property::alpha, 0.3f}},
            {.ms = 370, .delay = 3, .easing = Easing::inOutQuad, .done = [=, this] {
               pulseBorderFlash(flash, true);
             }});
}

// Each pulse starts the opposite one when it is done: 2 seconds up to 1.3, then 1.5 seconds back
// to 1. Nothing here ends it; it lasts as long as its timeline runs.
void ResultWindow::pulseBorderFlash(const Ref<engine::Node>& flash, bool grow) {
  const float scale = grow ? 1.3f : 1;
  time_->to(flash, {{Property::xScale, scale}, {Property::yScale, scale}},
            {.ms = grow ? 2000. : 1500., .delay = 10, .easing = Easing::inOutQuad, .done = [=, this] {
               pulseBorderFlash(flash, !grow);
             }});
}

void ResultWindow::addFireworks() {
  constexpr int count = 20;
  for (int i = 0; i < count; ++i) {
    auto firework =
        all_->emitter(shell::isWhite(game_) ? "explosionparticel_opaque.json" : "explosionparticel.json");
    firework->design.tint(palette::accent[game_.engine.random(1, 8)]);
    firework->setScale(0.1f * static_cast<float>(game_.engine.random(12, 24)));
    // Stopped at once, or all twenty would go off together where they were created; burst() starts
    // each at its own time and place.
    firework->stop();
    burst(firework);
  }
  fireworksChannel_ = game_.sounds->play("fireworks", game_.soundFXOn ? 1 : 0, game_.soundFXOn);
}

// Every firework has its own endless chain: wait 100 to 1200 ms, jump to a random place, go off,
// wait again. An empty reference breaks the chain.
void ResultWindow::burst(const Ref<engine::Emitter>& firework) {
  time_->after(game_.engine.random(100, 1200), [this, firework] {
    if (!firework) return;
    firework->moveTo(static_cast<float>(game_.engine.random(1, 320)),
                     static_cast<float>(game_.engine.random(1, 480)));
    firework->start();
    burst(firework);
  });
}

void ResultWindow::silenceFireworks() {
  // The channel is set to 0 as it is stopped, so a second call, such as the destructor's after a
  // button, does nothing.
  if (fireworksChannel_) game_.engine.audio->stop(std::exchange(fireworksChannel_, 0));
}

void ResultWindow::addEndButtons(bool hasNextColony) {
  LabelButton retry = addButton("retry", 0.35f, game_.text("end.retry"), palette::kepler, [this] {
    silenceFireworks();
    playAgain();
  });
  addShopButton(0.45f);
  addVideoButton(0.55f);
  addButton("levels", 0.65f, game_.text(battle_.ending.leaveAtEnd), palette::kepler, [this] {
    silenceFireworks();
    askToLeave([this] { leaveLevel(); });
  });
  // After a defeat the player is drawn to the retry button; after a win the button for the next
  // colony gets that part, if there is one.
  popUpColumn([this, retry] {
    if (!won_) invite(time_, retry.all);
  });
  if (!hasNextColony) {
    alignWidths(column_);
    return;
  }
  // Added after popUpColumn() has gone through the column, so it does not spring up with the
  // others but fades in later.
  auto next =
      addButton("nextLevel", 0.8f, game_.text("end.next"), palette::weapon[1], [this] { playNextColony(); });
  // Aligned only now, so that the widths are settled with this button in place.
  alignWidths(column_);
  next.all->alpha = 0;
  time_->to(next.all, {{Property::alpha, 1}},
            {.ms = 1210, .delay = 1200, .easing = Easing::outQuad, .done = [this, next] {
               invite(time_, next.all);
             }});
}

// One button after the other springs up to its size.
void ResultWindow::popUpColumn(const engine::Callback& whenDone) {
  // Each button starts 50 ms after the one before. With four of them the last starts at 150 ms and
  // is done at 390 ms.
  double delay = 0;
  for (const LabelButton& button : column_) {
    // Only the last button carries whenDone, so it is called once, when all have their size.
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

void ResultWindow::playNextColony() {
  silenceFireworks();
  hideBattle();
  // Makes the main menu open at its map. Otherwise the flag is cleared here, and the next colony
  // follows without a menu between.
  game_.run.worldplayed = worldFinished_;
  worldFinished_ ? game_.relay(battle_.ending.leaveTo) : game_.playNext();
}

void ResultWindow::showPrompts(const Prompts& prompts) {
  // The hint is made at once but given a delay of 2 seconds. The counting function goes to the
  // window as a callback and is not called here.
  auto showHint = [this](const std::string& key, const std::string& text, void (*count)(shell::Game&)) {
    constexpr double resultIsRead = 2000;
    message_ =
        std::make_unique<MessageWindow>(game_, all_, time_, game_.text(key + ".title"), game_.text(text),
                                        std::vector<MessageButton>{{game_.text(key + ".button"), {}}},
                                        resultIsRead, [this, count] { count(game_); });
  };
  // An easier difficulty helps only where it changes something.
  if (prompts.hardHint) {
    showHint("hint.lost", battle_.rules.easierByDifficulty ? "hint.lost.text" : "hint.lost.free",
             countHardHint);
  }
  if (prompts.winHint) showHint("hint.won", "tip." + std::to_string(nextTip(game_.record)), countTip);
  // message_ is set only if one of the hints was due; the row then starts after 300 ms instead of
  // 700.
  time_->after(message_ ? 300 : 700, [this] { row_->play(); });  // before a hint lies over it
  if (prompts.ratingPopup) {
    time_->after(1000, [this] {
      if (game_.ratingPopup) game_.ratingPopup->showratingpopup(all_);
    });
  }
  if (prompts.ratingReminder) game_.offerStorePage("reminder");
}

}  // namespace

// Any result other than a win is shown as a defeat.
std::unique_ptr<MissionWindow> openMissionResult(battle::Battle& battle, battle::Result result,
                                                 const RecordedResult& recorded) {
  return std::make_unique<ResultWindow>(battle, result == battle::Result::won, recorded);
}

}  // namespace menu
