/*
 * Builds the common frame of a side screen. build() sets background and music, makes a sheet
 * scaled to the safe area and lets the subclass fill it through addContent(); then it adds the
 * back arrow to the view, outside that scale, and calls addWindows(). The helpers for text and
 * panels work in the sheet's units, with x = 0 in the middle.
 */
#include "widgets/side_screen.h"

#include <algorithm>

#include "shell/fit.h"
#include "shell/pieces.h"
#include "shell/sound.h"
#include "shell/theme.h"

namespace widgets {

void SideScreen::build() {
  // Copied now, so leave() does not depend on later changes of returnTo.
  backTarget_ = game.sceneState.returnTo;
  appearsSoftly = true;
  // Has to come before lookupmusic() below; a subclass must set keepsMusic before build() runs.
  if (keepsMusic) game.run.soundmodechangedetected = false;
  game.engine.stage->background = game.theme.GC_levelBG;
  game.bheight = 0;
  if (game.run.halloweenstatus) shell::addMysticEffect(game, view);
  game.sounds->lookupmusic(game.record.position);

  constexpr float least = 480;
  const float top = game.safeTop(), bottom = game.safeBottom();
  const float scale = std::min(1.f, (bottom - top) / least);
  // A safe height of 400 on a width of 320 gives scale 0.833, height_ 480 and width_ 384; a safe
  // height of 560 keeps scale 1 and height_ 560.
  height_ = (bottom - top) / scale;
  width_ = game.width() / scale;
  sheet = view->group();
  sheet->moveTo(160, top);
  sheet->setScale(scale);
  addContent();

  backArrow = shell::addBackArrow(game, view);
  makeButton(backArrow, "back", [this] { leave(); });
  addWindows();
}

void SideScreen::leave() { game.direct(backTarget_); }

Ref<engine::Text> SideScreen::addTitle(const std::string& text) {
  // A room of 232 around the middle leaves 44 at either side of a sheet 320 wide.
  return addLine(text, 0, 32, game.theme.GC_selmaintext, 18, 232);  // beside the back button
}

Ref<engine::Text> SideScreen::addLine(const std::string& text, float x, float y, Color color, float size,
                                      float room) {
  auto line = sheet->text(text, {.size = size, .color = ink(color)});
  line->moveTo(x, y);
  shell::fitLine(line, room);
  return line;
}

Color SideScreen::ink(Color color) const { return shell::ink(game, color); }

void SideScreen::addPanel(float top, float height, Color edge) {
  constexpr float corner = 7, margin = 7;
  // On a sheet 320 wide, side is 153 and the panel 306 across.
  const float side = width() / 2 - margin, bottom = top + height;
  auto ground = sheet->roundedRectangle(2 * side, height, corner, shell::plainTextColor(game));
  ground->moveTo(0, top + height / 2);
  ground->alpha = 0.04f;
  auto frame = sheet->line({{corner - side, top},
                            {side - corner, top},
                            {side, top + corner},
                            {side, bottom - corner},
                            {side - corner, bottom},
                            {corner - side, bottom},
                            {-side, bottom - corner},
                            {-side, top + corner},
                            {corner - side, top}},
                           1, edge);
  frame->alpha = 0.6f;
}

void SideScreen::makeButton(const Ref<Node>& control, const std::string& name, engine::Callback action,
                            PressOptions options) {
  control->name = name;
  shell::makePressable(game, control, std::move(action), std::move(options));
}

}  // namespace widgets
