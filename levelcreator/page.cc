/*
 * Gives the editor's pages their buttons, their alerts and the way to the next page. Buttons made
 * here share one press behaviour, and their texts are shrunk or wrapped to the room there is. An
 * action behind a question runs only after a yes, and only while the page's timeline is still
 * there.
 */
#include "levelcreator/page.h"

#include "shell/fit.h"
#include "shell/sound.h"
#include "shell/theme.h"

namespace levelcreator {

void Page::opened() {
  // `goOn` put it up on the page before; it has done its work once this page is open.
  if (game.hourglass) game.hourglass->remove();
  game.sounds->handOverToMenuMusic(1000);  // after a battle
}

void Page::makeButton(const Ref<Node>& control, const std::string& name, engine::Callback action) {
  SideScreen::makeButton(control, name, std::move(action), pagePress);
}

Ref<Group> Page::addBigButton(float y, const std::string& name, const std::string& key, Color color,
                              float roomBelow, engine::Callback action) {
  constexpr float plateWidth = 256, plateHeight = 64, room = 216;
  auto button = sheet->group();
  button->moveTo(0, y);
  button->image("images/ordvane/bigbutton.png", plateWidth, plateHeight)->fill = color;
  auto label = button->text(game.text(key), {.size = 18, .width = room});
  shell::fitBox(label, plateHeight - 18);
  makeButton(button, name, std::move(action));

  // On one line where that can still be read, else on two.
  constexpr float margin = 4, readable = 0.84f;
  const float lineWidth = width() - 24, y0 = y + plateHeight / 2 + margin;
  auto explanation = sheet->text(game.text(key + "Info"), {.size = 13, .color = shell::plainTextColor(game)});
  // With a line of 296, a text up to about 352 wide (296 / 0.84) is shrunk onto one line. A wider
  // one would become too small, so it is wrapped and fitted to the height below the button.
  if (explanation->width() * readable > lineWidth) {
    explanation->setOptions({.size = 13, .color = explanation->fill, .width = lineWidth});
    shell::fitBox(explanation, roomBelow - margin);
  } else {
    shell::fitLine(explanation, lineWidth);
  }
  // Set from the top edge, so that one line and two begin at the same distance from the plate.
  explanation->anchorY = 0;
  explanation->moveTo(0, y0);
  return button;
}

Ref<Group> Page::addNextButton(float x, float y, const std::string& key, engine::Callback action) {
  constexpr float width = 92, height = 40;
  auto button = sheet->group();
  button->moveTo(x, y);
  button->image("images/ordvane/endlessbutton.png", width, height)->fill = shell::palette::accent[6];
  shell::fitLine(button->text(game.text(key), {.size = 16}), width - 14);
  makeButton(button, "normalwaves", std::move(action));
  return button;
}

// The hourglass comes before the change of scene, so that it is seen while the next page is built.
void Page::goOn(const std::string& scene) {
  game.showHourglass(shell::palette::accent[6]);
  game.direct(scene);
}

void Page::ask(const std::string& key, engine::Callback yes, const std::string& no,
               const std::string& title) {
  game.engine.dialogs->alert(
      {game.text(title), game.text(key + ".text"), {game.text(no), game.text(key + ".yes")}},
      [time = time, yes = std::move(yes)](int button) {
        // Buttons count from 1 in the order given, so 2 is the yes. `time` is tested because `yes`
        // may use a page that has been left since the alert opened.
        if (time && button == 2) yes();
      });
}

void Page::tell(const std::string& key, const std::string& ok, const std::string& title) {
  game.engine.dialogs->alert({game.text(title), game.text(key + ".text"), {game.text(ok)}});
}

}  // namespace levelcreator
