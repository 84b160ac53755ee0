/*
 * Sets up a casual game and starts it. Map, balance and kind of waves are written to
 * game.run.casual as soon as they change, so the screen shows the same choices when it is built
 * again in this run. The map chooser reports a move to choose and a press to startLevel, which
 * adds the level and starts the game with these settings.
 */
#include "modes/casual_screen.h"

#include <algorithm>
#include <utility>

#include "shell/fit.h"
#include "shell/sound.h"
#include "shell/theme.h"
#include "widgets/hold_button.h"

namespace modes {

using engine::rgb;
namespace palette = shell::palette;

constexpr int leastRings = 20, mostRings = 2000;

void CasualScreen::addContent() {
  game.sounds->answer("loading");
  // Height beyond 480 is shared out: at 580 the card moves down by 30 to 190 and the rings by 55
  // to 379.
  const float spare = height() - 480;
  cardY_ = 160 + 0.3f * spare;
  ringsY_ = 324 + 0.55f * spare;
  // The chooser is made before invitation_, which choose needs, so it must not report a move while
  // it is being built.
  addMaps();
  addTexts();
  addRings();
  addWaveButtons();
}

void CasualScreen::opened() {
  if (game.hourglass) game.hourglass->remove();
}

void CasualScreen::addTexts() {
  const Color accent = palette::accent[7];
  addLine(game.text("casual.title"), 0, 36, palette::accent[1], 22, 230);
  addLine(game.text("casual.level"), 0, cardY_ - 88, accent, 15);
  invitation_ = addLine(game.text("casual.start"), 0, cardY_ + 106, accent, 14);
  // Gives the invitation its first brightness, for the map kept from before.
  choose(game.run.casual.map);

  if (game.run.theKeplerSystemLevelsareUnlocked) return;
  auto notice = sheet->text(game.text("casual.kepler"),
                            {.size = 12, .color = shell::plainTextColor(game), .width = width() - 12});
  // The notice gets what is left below the wave buttons. At a height of 480 that is 74 units from
  // 400 on, so its centre is at 437.
  const float top = ringsY_ + 76, room = height() - top - 6;
  shell::fitBox(notice, room);
  notice->moveTo(0, top + room / 2);
}

void CasualScreen::addMaps() {
  maps_ = std::make_unique<MapChooser>(
      game, time, sheet, paths_, game.run.casual.map,
      MapChooserOptions{.y = cardY_,
                        .numberY = cardY_ + 89,
                        .canBeSelected = [this](int map) { return canBePlayed(map); },
                        .whenMoved = [this](int map) { choose(map); },
                        .whenChosen = [this](int map) { startLevel(map); }});
}

bool CasualScreen::canBePlayed(int map) const {
  return levelOfMap(map).system == progress::sol || game.run.theKeplerSystemLevelsareUnlocked;
}

// A map that cannot be played invites nobody to start it.
void CasualScreen::choose(int map) {
  game.run.casual.map = map;
  invitation_->alpha = canBePlayed(map) ? 1 : 0.3f;
}

void CasualScreen::startLevel(int map) {
  game.run.casual.level = levelOfMap(map);
  game.sounds->answer("loading");
  game.play(game.run.casual);
}

void CasualScreen::addRings() {
  addLine(game.text("casual.rings"), 0, ringsY_ - 25, palette::accent[7], 15);
  sheet->image("images/ordvane/ringfield.png", 64, 32)->y = ringsY_;
  rings_ = addLine("", 0, ringsY_, {}, 22);
  for (auto [name, x, sign] : {std::tuple{"minus", -48.f, -1}, std::tuple{"plus", 48.f, 1}}) {
    auto button = sheet->image(std::string("images/ordvane/") + name + ".png", 64, 64);
    button->name = name;
    button->setScale(0.5f);
    button->moveTo(x, ringsY_);
    widgets::makeHoldable(game, time, button, {1000, {{50, 1, 40}, {100, 1, 10}, {200, 1, 1}, {0, 5, 1}}},
                          [this, sign = sign](int step, bool) { return changeRings(sign * step); });
  }
  // A step of 0 writes the first number and also brings a stored balance into the range: 0 becomes
  // 20.
  changeRings(0);
}

bool CasualScreen::changeRings(int step) {
  int& rings = game.run.casual.money;
  // The limits cut a step short: 1995 + 10 gives 2000 and true, the next step gives false because
  // nothing changed.
  const int before = std::exchange(rings, std::clamp(rings + step, leastRings, mostRings));
  rings_->setText(std::to_string(rings));
  return rings != before;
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
      // The choice leaves the screen open, so the action ends here.
      game.endAction();
    });
    return made;
  };
  normal_ = add("normalwaves", "casual.normalWaves", -64, false);
  endless_ = add("endlesswaves", "casual.endlessWaves", 64, true);
  // Colours both plates, so it has to wait until both buttons exist.
  showWaveChoice();
}

void CasualScreen::showWaveChoice() {
  const Color chosen = rgb(178, 95, 241), other = {0.3f, 0.3f, 0.3f};
  normal_.plate->fill = game.run.casual.endless ? other : chosen;
  endless_.plate->fill = game.run.casual.endless ? chosen : other;
}

}  // namespace modes
