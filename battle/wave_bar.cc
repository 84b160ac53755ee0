/*
 * Draws the wave bar, its button and the count of waves, keeps them in step with battle_.waves,
 * and lets a touch start the next wave. draw must run before frame, which needs the shapes it
 * makes. frame compares the waves with shownWave_ and looksCallable_ and redraws numbers or
 * colours only on a change, so the touch listener redraws nothing itself.
 */
#include "battle/wave_bar.h"

#include <algorithm>
#include <cmath>

#include "battle/battle.h"
#include "shell/sound.h"

namespace battle {
namespace {

constexpr float barHeight = 4, trackHeight = 12;  // the track reaches below the screen

}  // namespace

void WaveBar::draw() {
  shell::Game& game = battle_.game;
  const float width = game.width();
  const float bottom = game.safeBottom();
  const auto bar = [&](float height, float y, engine::Color color) {
    auto shape = battle_.gui->rectangle(width, height, color);
    shape->anchorY = 1;
    shape->moveTo(160, y);
    return shape;
  };
  // Ends 8 below bottom and is 12 high, so its top is level with that of the thin bar, 4 above
  // bottom.
  wavetimerpointBG_ = bar(trackHeight, bottom + trackHeight - barHeight, game.theme.GC_wacetpointBG);
  wavetimerpointBG_->name = "wavebar";
  wavetimerpoint_ = bar(barHeight, bottom, {});

  waveinfogroup_ = battle_.gui->group();
  wavescreen_ = waveinfogroup_->sprite({game.themedFile("images/ordvane/waveforwardbtn.png"), 128, 128},
                                       {{"bg", engine::frameRange(1, 2)}});
  wavescreen_->setScale(0.25f);
  wavescreen_->anchorX = 1;
  wavescreen_->anchorY = 0;
  wavescreen_->moveTo(game.right() - 1, Hud::barBottom(game));
  wavescreen_->name = "nextwave";
  battle_.placement->keepClear(wavescreen_);
  makeCallable(wavescreen_);
  makeCallable(wavetimerpointBG_);
  WavePrint_ = {game, waveinfogroup_, shell::printStyles::waves};
  WavePrint1_ = {game, waveinfogroup_, shell::printStyles::currentWave};
  // Stands in until the first frame: shownWave_ starts at -1, so any other started count is
  // printed then.
  showNumbers(battle_.waves.count());
  battle_.placement->keepClear(counter_);
}

// The plate lies inside the button. The numbers of many waves are smaller, and narrower still.
void WaveBar::showNumbers(int current) {
  constexpr float height = 9.7f, width = 24.4f, beside = 1.5f, between = 6, toMiddle = 16;
  const float y = wavescreen_->y + 23.5f, middle = wavescreen_->x - toMiddle;
  WavePrint_.print(std::to_string(battle_.waves.count()), 0, y);
  WavePrint1_.print(std::to_string(current), 0, y);
  const auto &last = WavePrint_.node(), &first = WavePrint1_.node();
  // Two numbers 9 wide need 24 of the 21.4 there is, so part is about 0.89, and the height shrinks
  // half as much, to about 0.95.
  const float part = std::min(1.f, (width - 2 * beside) / (first->width() + between + last->width()));
  const float left = -part * (first->width() + between + last->width()) / 2;

  if (counter_) counter_->remove();
  counter_ = waveinfogroup_->group();
  counter_->moveTo(middle, y);
  makeCallable(counter_->roundedRectangle(width, height, 2.4f, {0.03f, 0.03f, 0.06f, 0.88f}));
  auto slash = counter_->line({{0.9f, -3.4f}, {-0.9f, 3.4f}}, 0.8f, {1, 1, 1, 0.5f});
  slash->xScale = part;
  slash->x = left + part * (first->width() + between / 2);
  // The slash is placed within counter_, the numbers within waveinfogroup_, hence the added
  // middle. With widths 5 and 10 and part 1, left is -10.5 and the numbers stand at -8 and 5.5
  // from the middle.
  first->x = middle + left + part * first->width() / 2;
  last->x = middle - left - part * last->width() / 2;
  for (const auto& number : {first, last}) {
    number->xScale = part;
    number->yScale = (1 + part) / 2;
    // The plate is new each time and would cover them.
    number->toFront();
  }
}

void WaveBar::makeCallable(const Ref<engine::Node>& control) {
  control->onTouch = [this](const engine::TouchEvent& event) { return waveButtonListener(event); };
  control->isEnabled = [this] { return battle_.isOpen() && battle_.waves.isCallable(); };
}

void WaveBar::frame() {
  wavetimerpoint_->xScale = static_cast<float>(battle_.waves.width());
  // What comes only when it is called blinks.
  const bool isDark = battle_.waves.waitsForCall() && std::fmod(battle_.time->now(), 900) < 300;
  const bool looksCallable = battle_.waves.isCallable() && !isDark;
  // looksCallable_ is empty at first and equals neither value, so the first frame sets the look.
  if (looksCallable != looksCallable_) {
    looksCallable_ = looksCallable;
    showCallable(looksCallable);
  }
  if (battle_.waves.started() != shownWave_) {
    shownWave_ = battle_.waves.started();
    showWave();
  }
}

void WaveBar::showWave() { showNumbers(shownWave_); }

void WaveBar::showCallable(bool isCallable) {
  const shell::ThemeColors& theme = battle_.game.theme;
  wavescreen_->setFrame(isCallable ? 2 : 1);
  // Above the detail windows, which have been made later.
  wavetimerpointBG_->toFront();
  // Raised after the track, which would cover it otherwise.
  wavetimerpoint_->toFront();
  wavetimerpoint_->fill = isCallable ? theme.GC_wavetimerbar_clickable : theme.GC_wavetimerpoint_val1;
}

bool WaveBar::waveButtonListener(const engine::TouchEvent& event) {
  if (event.phase != engine::TouchPhase::began || !battle_.isOpen() || !battle_.waves.isCallable())
    return true;
  battle_.touched();
  battle_.game.sounds->effect("click");
  battle_.startTheNextWaveNow();
  return true;
}

}  // namespace battle
