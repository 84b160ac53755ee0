/*
 * Offers three ways to a level: a new one, one from the slots, or one from the web. The draft is
 * opened while the content is built, and its state then decides whether the player is warned or
 * asked.
 */
#include "levelcreator/home_screen.h"

namespace levelcreator {

namespace palette = shell::palette;

void HomeScreen::addContent() {
  draft().weapon_strength = Draft::untrained;
  draft().open();
  addTitle(game.text("lc.home.title"));
  constexpr float room = 54;
  addBigButton(0.27f * height(), "newlevel", "lc.home.new", palette::accent[6], room,
               [this] { askForNewLevel(); });
  addBigButton(0.52f * height(), "oldlevel", "lc.home.old", palette::accent[4], room,
               [this] { slots_->open(); });
  addBigButton(0.77f * height(), "externlevel", "lc.home.extern", palette::accent[8], room,
               [this] { game.direct(scenes::download); });
}

void HomeScreen::addWindows() {
  slots_ = std::make_unique<SlotPopup>(game, *this, view);
  // Whoever comes from the save button of the final screen gets the slots without another press.
  if (draft().calledfromstep5) slots_->open();
}

void HomeScreen::opened() {
  Page::opened();
  if (!draft().isSaved()) tell("lc.alert.notSaved");
}

void HomeScreen::askForNewLevel() {
  const auto begin = [this] {
    draft().startNew();
    goOn(scenes::path);
  };
  // A draft without a level has nothing to lose, so the new one begins without a question.
  draft().hasLevel() ? ask("lc.alert.create", begin) : begin();
}

}  // namespace levelcreator
