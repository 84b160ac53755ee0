/*
 * Lets the player choose the map whose paths the level uses. `choose` writes each choice to both
 * the draft and the casual run, so the two agree while this page is open. Moving the chooser
 * updates them; choosing the map or pressing the button leads on to the settings.
 */
#include "levelcreator/path_screen.h"

#include <algorithm>

#include "shell/fit.h"
#include "shell/sound.h"
#include "shell/theme.h"

namespace levelcreator {

void PathScreen::addContent() {
  draft().calledfromstep5 = false;
  game.sounds->answer("loading");
  // A new level begins with the map that was looked at last, here or for casual play.
  if (!draft().hasLevel()) draft().level.theusedexistingpathnumber = game.run.casual.map;
  // Has to come before the chooser is made, which starts at `game.run.casual.map`: this puts the
  // map of an existing level there.
  choose(draft().level.theusedexistingpathnumber);

  const Color accent = shell::palette::accent[6];
  // On tall screens the map is larger too.
  const float spare = height() - 480, cardY = 178 + 0.35f * spare,
              scale = std::min(0.48f, 0.4f + 0.0008f * spare), cardEdge = 256 * scale;
  // At a height of 480 the scale is 0.4 and `cardEdge` 102.4, so the number stands at 290.4 and
  // the line above the card at 61.6. From 580 on the scale stays at 0.48.
  maps_ = std::make_unique<modes::MapChooser>(
      game, time, sheet, paths_, game.run.casual.map,
      modes::MapChooserOptions{.y = cardY,
                               .numberY = cardY + cardEdge + 10,
                               .scale = scale,
                               .ground = "images/ordvane/casualbg_lc.png",
                               .whenMoved = [this](int map) { choose(map); },
                               .whenChosen = [this](int) { game.direct(scenes::settings); }});
  addLine(game.text("lc.path.title"), 0, 28 + 0.1f * spare, accent, 18, 232);
  addLine(game.text("lc.path.choose"), 0, cardY - cardEdge - 14, accent, 16);
  addNextButton(0, 336 + 0.7f * spare, "lc.path.next", [this] { goOn(scenes::settings); });

  auto note = sheet->text(game.text("lc.path.note"),
                          {.size = 14, .color = shell::plainTextColor(game), .width = width() - 24});
  const float room = 108;
  shell::fitBox(note, room);
  // Set from its bottom edge, so a longer note grows upwards and never past the end of the page.
  note->anchorY = 1;
  note->moveTo(0, height() - 8);
}

void PathScreen::choose(int map) { draft().level.theusedexistingpathnumber = game.run.casual.map = map; }

}  // namespace levelcreator
