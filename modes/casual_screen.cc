#include "modes/casual_screen.h"

#include <algorithm>

#include "shell/fit.h"
#include "shell/sound.h"
#include "shell/theme.h"

namespace modes {

using engine::rgb;
namespace palette = shell::palette;

constexpr float cardScale = 0.33f, tapWay = 14;
constexpr int leastRings = 20, mostRings = 2000;

void CasualScreen::addContent() {
  game.sounds->voice("loading");
  const float spare = height() - 480;
  cardY_ = 160 + 0.3f * spare;
  ringsY_ = 324 + 0.55f * spare;
  addCards();
  addTexts();
  addArrows();
  addRings();
  addWaveButtons();
}

void CasualScreen::opened() {
  if (game.hourglass) game.hourglass->remove();
}

void CasualScreen::addTexts() {
  const Color accent = palette::accent[7], plain = shell::plainTextColor(game);
  addLine(game.text("casual.title"), 0, 36, palette::accent[1], 22, 230);
  addLine(game.text("casual.level"), 0, cardY_ - 88, accent, 15);
  number_ = addLine("", 0, cardY_ + 89, plain, 15);
  addLine(game.text("casual.start"), 0, cardY_ + 106, accent, 14);
  whenArrived(cards_->current());

  if (game.run.theKeplerSystemLevelsareUnlocked) return;
  auto notice = sheet->text(game.text("casual.kepler"), {.size = 12, .color = plain, .width = width() - 12});
  const float top = ringsY_ + 76, room = height() - top - 6;
  shell::fitBox(notice, room);
  notice->moveTo(0, top + room / 2);
}

void CasualScreen::addCards() {
  cards_ = std::make_unique<widgets::Carousel>(
      game, time,
      widgets::CarouselOptions{.waits = 160,
                               .outMs = 100,
                               .inMs = 105,
                               .centreMs = 50,
                               .swipe = tapWay,
                               .alpha = [this](int map) { return canBeSelected(map) ? 1.f : 0.5f; },
                               .whenArrived = [this](int map) { whenArrived(map); },
                               .whenTapped =
                                   [this](int map) {
                                     if (canBeSelected(map) && !maps_->paths(map).empty()) startLevel(map);
                                   }});
  for (int map = 1; map <= campaignMaps; ++map) {
    auto card = sheet->group();
    card->setScale(cardScale);
    card->moveTo(0, cardY_);
    card->name = "worldgroup";
    card->onTouch = [this](const engine::TouchEvent& touch) {
      cards_->touch(touch);
      showNumber();
      return true;
    };
    card->image("images/ordvane/casualbg.png", 432, 470);
    drawPathPreview(game, card, maps_->paths(map));
    cards_->add(card);
  }
  cards_->showFirst(game.run.casual.map);
}

bool CasualScreen::canBeSelected(int map) const {
  return levelOfMap(map).system == progress::sol || game.run.theKeplerSystemLevelsareUnlocked;
}

// Of the card that is shown or on its way.
void CasualScreen::showNumber() {
  const int map = game.run.casual.map = cards_->current();
  number_->setText(std::to_string(map) + "/" + std::to_string(campaignMaps));
}

void CasualScreen::whenArrived(int map) {
  showNumber();
  if (!left_) return;
  left_->alpha = map > 1 ? 1 : 0.2f;
  right_->alpha = map < campaignMaps ? 1 : 0.2f;
}

void CasualScreen::startLevel(int map) {
  game.run.casual.level = levelOfMap(map);
  game.sounds->voice("loading");
  game.play(game.run.casual);
}

void CasualScreen::addArrows() {
  auto add = [this](const std::string& name, float x, bool next) {
    auto arrow = sheet->image("images/ordvane/select_" + name + ".png", 64, 128);
    arrow->setScale(0.6f);
    arrow->moveTo(x, cardY_);
    arrow->fill = game.theme.GC_notsolvedcolor;
    makeRepeating(arrow, name, [this, next] {
      if (cards_->current() == (next ? campaignMaps : 1)) return;
      auto step = [this, next] {
        next ? cards_->next() : cards_->previous();
        showNumber();
      };
      game.sounds->effect("swipe");
      step();
      repeat_ = time->every(100, step);
    });
    return arrow;
  };
  left_ = add("left", -133, false);
  right_ = add("right", 133, true);
  whenArrived(cards_->current());
}

void CasualScreen::makeRepeating(const Ref<engine::Node>& button, const std::string& name,
                                 engine::Callback press) {
  using widgets::PressOptions;
  PressOptions options{.closeLock = PressOptions::CloseLock::never, .click = PressOptions::Click::onPress};
  options.pressed = std::move(press);
  options.lifted = [this] { stopRepeat(); };
  makeButton(
      button, name, [] {}, options);
}

void CasualScreen::stopRepeat() {
  if (repeat_) repeat_->cancel();
  repeat_ = nullptr;
}

void CasualScreen::addRings() {
  addLine(game.text("casual.rings"), 0, ringsY_ - 25, palette::accent[7], 15);
  sheet->image("images/ordvane/ringfield.png", 64, 32)->y = ringsY_;
  rings_ = addLine("", 0, ringsY_, {}, 22);
  for (auto [name, x, step] : {std::tuple{"minus", -48.f, -1}, std::tuple{"plus", 48.f, 1}}) {
    auto button = sheet->image(std::string("images/ordvane/") + name + ".png", 64, 64);
    button->setScale(0.5f);
    button->moveTo(x, ringsY_);
    makeRepeating(button, name, [this, step = step] {
      changeRings(step);
      repeat_ = time->after(1000, [this, step] { repeatRings(step, 1); });
    });
  }
  changeRings(0);
}

void CasualScreen::changeRings(int step) {
  int& rings = game.run.casual.money;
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
    auto button = sheet->group();
    button->moveTo(x, ringsY_ + 48);
    WaveButton made{button->image("images/ordvane/endlessbutton.png", 100, 44),
                    button->text(game.text(key), {.size = 14})};
    shell::fitLine(made.text, 86);
    makeButton(button, name, [this, endless] {
      game.run.casual.endless = endless;
      showWaveChoice();
      game.endAction();
    });
    return made;
  };
  normal_ = add("normalwaves", "casual.normalWaves", -64, false);
  endless_ = add("endlesswaves", "casual.endlessWaves", 64, true);
  showWaveChoice();
}

void CasualScreen::showWaveChoice() {
  const Color chosen = rgb(178, 95, 241), other = {0.3f, 0.3f, 0.3f};
  normal_.plate->fill = game.run.casual.endless ? other : chosen;
  endless_.plate->fill = game.run.casual.endless ? chosen : other;
}

}  // namespace modes
