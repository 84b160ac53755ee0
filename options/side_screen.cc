/*
 * Sets up what side screens share: background, mystic effect, music and a back button around the
 * content that addContent supplies. build notes where to return to, and leave later goes there.
 * The other methods help with titles and buttons.
 */
#include "options/side_screen.h"

#include "shell/sound.h"
#include "shell/theme.h"

namespace options {

void SideScreen::build() {
  // Copied now, so that later changes to sceneState do not alter where the back button leads.
  backTarget_ = game.sceneState.returnTo;
  game.run.soundmodechangedetected = false;
  game.engine.stage->background = game.theme.GC_levelBG;
  game.bheight = 0;
  if (game.run.halloweenstatus) shell::addMysticEffect(game, view);
  game.sounds->lookupmusic();
  addContent();

  // Added after the content, so that it lies above it.
  auto back = view->image("images/ordvane/btn_back.png", 64, 64);
  back->setScale(0.6f);
  back->moveTo(game.left() + 20.2f, game.top() + 20.2f);
  // With a topInset of 44 the button moves 4 to the right and 29.92 down.
  if (game.hasNotch) back->moveTo(back->x + 4, back->y + game.topInset - 14.08f);
  back->fill = game.theme.GC_notsolvedcolor;
  makeButton(back, "back", [this] { leave(); });
}

void SideScreen::leave() { game.direct(backTarget_, game.sceneState.leveltocall); }

Ref<engine::Text> SideScreen::addTitle(const std::string& text) {
  auto title = view->text(text, {.size = 18, .color = game.theme.GC_hudtext});
  title->moveTo(160, game.top() + 32 + game.topInset);
  constexpr float room = 232;  // beside the back button
  // A title 290 wide is scaled to 0.8; shorter ones keep their size.
  if (title->width() > room) title->setScale(room / title->width());
  return title;
}

void SideScreen::makeButton(const Ref<Node>& control, const std::string& name, engine::Callback action,
                            PressOptions options) {
  control->name = name;
  shell::makePressable(game, control, std::move(action), std::move(options));
}

void SideScreen::reopenLater(double ms) {
  time->after(ms, [this] {
    // If a change of scene has begun in the meantime, the buttons stay closed.
    if (!game.changeUnderWay) game.sceneState.buttonsactive = true;
  });
}

}  // namespace options
