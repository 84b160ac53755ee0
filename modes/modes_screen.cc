/*
 * Divides the height between the title and the feedback line into three equal parts, each with a
 * button that opens or starts a way to play. addContent() builds them through addMode(), which
 * collects the buttons in buttons_; opened() then goes through that list to let the plates grow,
 * so it needs the content to be there.
 */
#include "modes/modes_screen.h"

#include "shell/fit.h"
#include "shell/theme.h"

namespace modes {

namespace palette = shell::palette;

void ModesScreen::addContent() {
  // Buttons of an earlier build must not stay in the list, or opened() would animate them as well.
  buttons_.clear();
  constexpr float top = 46, feedbackHeight = 58;
  // A height of 464 gives (464 - 46 - 58) / 3 = 120 for each mode, including the gap below its
  // panel.
  const float each = (height() - top - feedbackHeight) / 3;
  addMode("casualmode", "modes.casual", top, each, palette::accent[1], [this] {
    game.showHourglass(palette::accent[1]);
    game.relay(shell::scene::casual);
  });
  addMode("endlessmode", "modes.endless", top + each, each, palette::accent[4],
          [this] { game.startGeneratedLevel(shell::Mode::endlessTest); });
  addMode("creatorcorner", "modes.creator", top + 2 * each, each, palette::accent[6],
          [this] { game.relay(shell::scene::download); });
  widgets::alignWidths(buttons_);
  for (const auto& button : buttons_) button.plate->setScale(0.3f);  // grows when the screen has opened

  auto feedback = sheet->text(game.text("modes.feedback") + " " + game.setting("supportMail"),
                              {.size = 12, .color = shell::plainTextColor(game), .width = width() - 12});
  shell::fitBox(feedback, feedbackHeight - 12);
  feedback->moveTo(0, height() - feedbackHeight / 2);
}

// A wide button and below it what it leads to.
void ModesScreen::addMode(const std::string& name, const std::string& key, float top, float room, Color color,
                          engine::Callback action) {
  widgets::LabelButtonStyle style;
  style.shadowAlpha = widgets::menuButton.shadowAlpha;
  style.shadowOffset = widgets::menuButton.shadowOffset;
  style.fontSize = 20;
  constexpr float buttonHeight = 46, gap = 10, margin = 12;
  addPanel(top, room - gap, color);
  const float buttonY = top + margin + buttonHeight / 2, infoTop = buttonY + buttonHeight / 2 + 2;
  auto button = widgets::addLabelButton(sheet, 0, buttonY, game.text(key), color, style);
  makeButton(button.all, name, std::move(action));
  buttons_.push_back(button);

  // With top 46 and room 120 the button's centre is at 81 and infoTop at 106, so 46 + 120 - 10 - 6
  // - 106 = 44 remains for the text.
  const float infoRoom = top + room - gap - margin / 2 - infoTop;
  auto info = sheet->text(game.text(key + "Info"), {.size = 14, .color = ink(color), .width = width() - 36});
  shell::fitBox(info, infoRoom);
  info->moveTo(0, infoTop + infoRoom / 2);
}

void ModesScreen::opened() {
  using engine::Property;
  // The plates start 2 ms apart, at 8, 10 and 12 ms.
  double delay = 8;
  for (const auto& button : buttons_) {
    time->to(button.plate, {{Property::xScale, 0.4f}, {Property::yScale, 0.4f}},
             {.ms = 940, .delay = delay, .easing = engine::Easing::outElastic});
    delay += 2;
  }
}

}  // namespace modes
