#include "modes/casual_screen.h"

#include <algorithm>
#include <cmath>

#include "shell/sound.h"
#include "shell/theme.h"

namespace modes {

using engine::Property;
using engine::TouchEvent;
using engine::TouchPhase;
using engine::rgb;
namespace palette = shell::palette;

constexpr float cardY = 168, cardScale = 0.33f, tapWay = 14;
constexpr int leastRings = 20, mostRings = 2000, lastSolMap = 90;

void CasualScreen::addContent() {
  game.run.playcasualmode = false;
  game.sounds->voice("loading");
  addCards();
  addTexts();
  addArrows();
  addRings();
  addWaveButtons();
}

void CasualScreen::opened() {
  if (game.hourglass) game.hourglass->remove();
}

Ref<engine::Text> CasualScreen::addText(const std::string& text, float bottom, float size, Color color) {
  auto node = view->text(text, {.size = size, .color = color});
  node->anchorY = 1;
  node->moveTo(160, bottom);
  if (node->width() > 306) node->setScale(306 / node->width());
  return node;
}

void CasualScreen::addTexts() {
  const Color accent = palette::accent[7], plain = shell::plainTextColor(game);
  addText(game.text("casual.title"), 48 + game.top() + game.topInset, 24, palette::accent[1]);
  addText(game.text("casual.level"), cardY - 78, 16, accent);
  number_ = addText("", cardY + 90, 16, plain);
  addText(game.text("casual.start"), cardY + 108, 14, accent);
  whenArrived(cards_->current());

  if (game.run.theKeplerSystemLevelsareUnlocked) return;
  auto notice = view->text(game.text("casual.kepler"), {.size = 12, .color = plain, .width = 308});
  notice->anchorY = 1;
  notice->moveTo(160, game.bottom() - 8 - game.bottomInset);
}

void CasualScreen::addCards() {
  cards_ = std::make_unique<menu::Carousel>(
      game, time,
      menu::CarouselOptions{.waits = 160, .outMs = 100, .inMs = 105, .centreMs = 50, .swipe = tapWay,
                            .alpha = [this](int map) { return canBeSelected(map) ? 1.f : 0.5f; },
                            .whenArrived = [this](int map) { whenArrived(map); }});
  groups_.clear();
  for (int map = 1; map <= campaignMaps; ++map) {
    auto card = view->group();
    card->setScale(cardScale);
    card->moveTo(160, cardY);
    card->name = "worldgroup";
    card->onTouch = [this](const TouchEvent& touch) { return touchCard(touch); };
    card->image("images/ordvane/casualbg.png", 432, 470);
    drawPathPreview(game, card, maps_->paths(map));
    groups_.push_back(card);
    cards_->add(card);
  }
  cards_->showFirst(game.run.selectedCasualLevelNum);
}

bool CasualScreen::canBeSelected(int map) const {
  return map <= lastSolMap || game.run.theKeplerSystemLevelsareUnlocked;
}

void CasualScreen::whenArrived(int map) {
  game.run.selectedCasualLevelNum = map;
  number_->setText(std::to_string(map) + "/" + std::to_string(campaignMaps));
  if (!left_) return;
  left_->alpha = map > 1 ? 1 : 0.2f;
  right_->alpha = map < campaignMaps ? 1 : 0.2f;
}

// A touch that stays within some units is a tap and starts the map, others move the cards.
bool CasualScreen::touchCard(const TouchEvent& touch) {
  const bool wasOpen = game.sceneState.buttonsactive;
  const bool isTap = touch.isRelease() && wasOpen && std::abs(touch.x - touch.xStart) <= tapWay;
  cards_->touch(touch);
  const int map = cards_->current();
  if (isTap && canBeSelected(map) && !maps_->paths(map).empty()) startLevel();
  return true;
}

void CasualScreen::startLevel() {
  game.sceneState.buttonsactive = false;
  game.run.playcasualmode = true;
  game.run.casual = levelOfMap(cards_->current());
  game.sounds->voice("loading");
  game.direct("textscreen", 1);
}

void CasualScreen::addArrows() {
  auto add = [this](const std::string& name, float x, bool next) {
    auto arrow = view->image("images/ordvane/select_" + name + ".png", 64, 128);
    arrow->setScale(0.6f);
    arrow->moveTo(x, 480 * 0.34f);
    arrow->fill = game.theme.GC_notsolvedcolor;
    makeRepeating(arrow, name, [this, next] {
      auto step = [this, next] {
        const int before = cards_->current();
        next ? cards_->next() : cards_->previous();
        if (cards_->current() != before) game.sounds->effect("swipe");
      };
      step();
      repeat_ = time->every(100, step);
    });
    return arrow;
  };
  left_ = add("left", 26.88f, false);
  right_ = add("right", 320 - 26.88f, true);
  whenArrived(cards_->current());
}

void CasualScreen::makeRepeating(const Ref<engine::Node>& button, const std::string& name, engine::Callback press) {
  using options::PressOptions;
  PressOptions options{.closeLock = PressOptions::CloseLock::never, .click = PressOptions::Click::onPress};
  options.pressed = std::move(press);
  options.lifted = [this] { stopRepeat(); };
  makeButton(button, name, [] {}, options);
}

void CasualScreen::stopRepeat() {
  if (repeat_) repeat_->cancel();
  repeat_ = nullptr;
}

void CasualScreen::addRings() {
  addText(game.text("casual.rings"), 312, 16, palette::accent[7]);
  view->image("images/ordvane/ringfield.png", 64, 32)->moveTo(160, 330);
  rings_ = addText("", 343, 22, {});
  for (auto [name, x, step] : {std::tuple{"minus", 112.f, -1}, std::tuple{"plus", 208.f, 1}}) {
    auto button = view->image(std::string("images/ordvane/") + name + ".png", 64, 64);
    button->setScale(0.5f);
    button->moveTo(x, 330);
    makeRepeating(button, name, [this, step = step] {
      changeRings(step);
      repeat_ = time->after(1000, [this, step] { repeatRings(step, 1); });
    });
  }
  changeRings(0);
}

void CasualScreen::changeRings(int step) {
  int& rings = game.run.ringsatstartincasualmode;
  rings = std::clamp(rings + step, leastRings, mostRings);
  rings_->setText(std::to_string(rings));
}

// Ever faster while the button is held.
void CasualScreen::repeatRings(int step, int count) {
  changeRings(step * (count > 200 ? 5 : 1));
  const double pause = count > 100 ? 1 : count > 50 ? 10 : 40;
  repeat_ = time->after(pause, [this, step, count] { repeatRings(step, count + 1); });
}

void CasualScreen::addWaveButtons() {
  auto add = [this](const std::string& name, const std::string& key, float x, bool endless) {
    auto button = view->group();
    button->moveTo(x, 378);
    WaveButton made{button->image("images/ordvane/endlessbutton.png", 100, 44),
                    button->text(game.text(key), {.size = 14})};
    if (made.text->width() > 90) made.text->setScale(90 / made.text->width());
    makeButton(button, name, [this, endless] {
      game.run.endlesscasual = endless;
      if (endless) game.generatedZufallsMap = game.WiederholungVonRandomMap = false;
      showWaveChoice();
      game.sceneState.buttonsactive = true;
    });
    return made;
  };
  normal_ = add("normalwaves", "casual.normalWaves", 96, false);
  endless_ = add("endlesswaves", "casual.endlessWaves", 224, true);
  showWaveChoice();
}

void CasualScreen::showWaveChoice() {
  const Color chosen = rgb(178, 95, 241), other = {0.3f, 0.3f, 0.3f};
  normal_.plate->fill = game.run.endlesscasual ? other : chosen;
  endless_.plate->fill = game.run.endlesscasual ? chosen : other;
}

}  // namespace modes
