#include "modes/modes_screen.h"

#include "menu/label_button.h"
#include "shell/sound.h"
#include "shell/theme.h"

namespace modes {

namespace palette = shell::palette;

void ModesScreen::addContent() {
  plates_.clear();
  addMode("casualmode", "modes.casual", 72, palette::accent[1], [this] {
    game.run.playcasualmode = false;
    game.showHourglass(palette::accent[1]);
    game.relay("casualplayscreen");
  });
  addMode("endlessmode", "modes.endless", 192, palette::accent[4], [this] { startEndless(); });
  addMode("creatorcorner", "modes.creator", 312, palette::accent[6], [this] { game.relay("creatormodescreen"); });

  auto feedback = view->text(game.text("modes.feedback") + " " + game.setting("supportMail"),
                             {.size = 12, .color = shell::plainTextColor(game), .width = 308});
  feedback->anchorY = 1;
  feedback->moveTo(160, game.bottom() - 8 - (game.hasNotch ? game.bottomInset : 0));
}

void ModesScreen::addMode(const std::string& name, const std::string& key, float y, Color color,
                          engine::Callback action) {
  menu::LabelButtonStyle style = menu::widerMenuButton;
  style.yScale = 0.4f;
  style.fontSize = 21;
  auto button = menu::addLabelButton(view, 160, y + game.topInset / 2, game.text(key), color, style);
  // Some languages need more than the screen is wide.
  constexpr float room = 300;
  if (float width = button.plate->width() * 0.4f; width > room) button.all->xScale = room / width;
  makeButton(button.all, name, std::move(action));
  button.plate->setScale(0.3f);
  plates_.push_back(button.plate);

  auto info = view->text(game.text(key + "Info"), {.size = 14, .color = color, .width = 308});
  info->anchorY = 0;
  info->moveTo(160, y + game.topInset / 2 + 30);
}

void ModesScreen::opened() {
  using engine::Property;
  double delay = 8;
  for (const auto& plate : plates_) {
    time->to(plate, {{Property::xScale, 0.4f}, {Property::yScale, 0.4f}},
             {.ms = 940, .delay = delay, .easing = engine::Easing::outElastic});
    delay += 2;
  }
}

void ModesScreen::startEndless() {
  game.generatedZufallsMap = game.WiederholungVonRandomMap = false;
  game.generatedEndlessTestMap = true;
  game.sceneState.level.level = 999;
  game.theme.GC_levelcolor = palette::accent[7];
  game.sounds->voice("loading");
  game.direct("textscreen", 1);
}

}  // namespace modes
