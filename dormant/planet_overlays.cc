/*
 * Puts windows over the planet map and starts the dialogs that go with it. Popups come from
 * addPopup, which first removes an older one of the same name and then lays a shade that swallows
 * touches and renews game.timewithoutpush. The end poster is one picture with unseen press areas
 * on it, whose actions open dialogs, mail or addresses, while the help sheet is closed through its
 * shade.
 */
#include "dormant/planet_overlays.h"

#include "dormant/requests.h"
#include "shell/pieces.h"
#include "shell/press.h"
#include "shell/sound.h"

namespace dormant {

using engine::rgb;

namespace {

// The planet map's requests call Japanese "jp".
std::string mapLanguage(const shell::Game& game) {
  const std::string language = game.engine.device->language();
  return language == "jp" ? "ja" : language == "ja" ? "en" : language;
}

void removeNamed(const Ref<Group>& view, const std::string& name) {
  // A copy of the list, because remove() takes children out of the view's own one while the loop
  // runs.
  const auto children = view->children();
  for (const auto& child : children) {
    if (child->name == name) child->remove();
  }
}

// Over a shade that takes every touch beside it.
Ref<Group> addPopup(shell::Game& game, const Ref<Group>& view, const std::string& name, engine::Color shade,
                    float alpha, engine::Callback released = {}) {
  removeNamed(view, name);
  auto popup = view->group();
  popup->name = name;
  shell::addBackdrop(game, popup, alpha, shade)->onTouch = [&game,
                                                            released](const engine::TouchEvent& touch) {
    game.timewithoutpush = game.engine.device->seconds();
    // Without `released`, as for the end poster, a touch on the shade does nothing more than renew
    // the time.
    if (touch.isRelease() && released) released();
    return true;
  };
  return popup;
}

}  // namespace

void thankForTesting(shell::Game& game, const Ref<engine::Timeline>& time, engine::Callback then) {
  game.engine.dialogs->alert(
      {deviceText(game, "beta.title"), deviceText(game, "beta.text"), {deviceText(game, "beta.button")}},
      [time, then = std::move(then)](int) {
        // Without a timeline `then` does not run at all; with one it waits another 350 ms after
        // the press.
        if (time) time->after(350, then);
      });
}

void showEndPoster(shell::Game& game, const Ref<Group>& view) {
  auto popup = addPopup(game, view, "endpopup", {0.12f, 0, 0.18f}, 0.7f);
  auto poster = popup->group();
  poster->moveTo(160, 240);
  // The areas below are in the poster's own measure: "cancel" at (228, -342) lands at 160 + 0.6 *
  // 228 = 296.8 and 240 - 0.6 * 342 = 34.8.
  poster->setScale(0.6f);
  poster->image("images/splash_endpopup.png", 512, 751);
  const auto addArea = [&](const char* name, float size, float x, float y, engine::Callback action) {
    auto area = poster->rectangle(size, size);
    area->moveTo(x, y);
    area->alpha = 0;  // its picture is on the poster
    area->hitTestable = true;
    area->name = name;
    using Options = shell::PressOptions;
    shell::makePressable(game, area, std::move(action),
                         {.takesPressOnlyWhileOpen = false,
                          .closeLock = Options::CloseLock::never,
                          .click = Options::Click::never,
                          .leavingCancels = false,
                          .drop = 0});
  };
  addArea("cancel", 64, 228, -342, [popup] { popup->remove(); });
  addArea("friend", 88, -152, -44, [&game] { mailAFriend(game); });
  addArea("feedback", 88, -52, -44, [&game] { askForFeedback(game, mapLanguage(game)); });
  addArea("coffee", 88, 52, -44, [&game] { askForCoffee(game, mapLanguage(game)); });
  addArea("moregames", 88, 152, -44,
          [&game] { game.engine.device->openAddress(game.setting("developerAddress")); });
  addArea("blog", 256, 128, 248, [&game] { game.engine.device->openAddress(game.setting("blogAddress")); });
}

void showHelpSheet(shell::Game& game, const Ref<Group>& view) {
  const std::string name = "tutpopup";
  // Closes on release and by name, so the handler needs no hold on the popup.
  auto popup = addPopup(game, view, name, rgb(4, 3, 0), 0.8f, [view, name] { removeNamed(view, name); });
  popup->image("images/tutorial_explanation2.png", 270, 480)->moveTo(160, 240);
}

void tellNoAccess(shell::Game& game) {
  game.sounds->effect("showMainButton");
  game.engine.dialogs->alert({deviceText(game, "noaccess.title"),
                              deviceText(game, "noaccess.text"),
                              {deviceText(game, "noaccess.button")}});
}

}  // namespace dormant
