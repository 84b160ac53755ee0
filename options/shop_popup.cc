/*
 * Draws the nanite shop over the stage and hands presses to the store or the video player.
 * openPopup builds the content and a timeline of its own for the fade and the delayed calls. A
 * purchase or a restore replaces the content by a line of text and starts a new timeline before
 * the store is asked. While busy_ holds the button lock, the shop's buttons refuse presses and
 * leave does nothing. removeShopPopup takes everything down again, whatever the state.
 */
#include "options/shop_popup.h"

#include "shell/fit.h"
#include "shell/pieces.h"
#include "shell/press.h"
#include "shell/theme.h"
#include "shell/videos.h"

namespace options {

using engine::Property;
using engine::rgb;
using shell::PressOptions;

// The size on which the buttons are drawn, and the share of it at which they are shown.
constexpr float fieldWidth = 824, fieldHeight = 218, shown = 0.34f, step = 76;

// The store closes only what waits for it: not a shop in which the player looks around.
ShopPopup::ShopPopup(shell::Game& game)
    : game_(game), store_(game, [this] {
        if (connectioninfotext_) removeShopPopup();
      }) {}

void ShopPopup::openPopup() {
  if (isOpen()) return;
  time_ = game_.engine.newTimeline();
  all_ = game_.engine.stage->top->group();
  all_->timeline = time_;
  shell::addBackdrop(game_, all_, 1, game_.theme.GC_levelBG);
  shell::addGround(game_, all_);
  content_ = all_->group();
  content_->moveTo(160, 240);

  // The video button stands at -209. Each pack moves down by 76 before it is placed, so the packs
  // stand at -133, -57, 19, 95 and 171.
  float y = -2.75f * step;
  addVideoButton(y);
  for (size_t pack = 0; pack < packs.size(); ++pack) addPack(static_cast<int>(pack), y += step);
  addCloseButton();
  fitToScreen();
  showPrices();
  // The prices known so far are already shown; newer ones may arrive when the shop has been
  // closed, hence the test.
  store_.loadPrices([this] {
    if (isOpen()) showPrices();
  });
  showVideo(game_.videos->available());
  content_->alpha = 0.1f;  // what cannot be seen takes no touch
  time_->to(content_, {{Property::alpha, 1}}, {.ms = 160, .easing = engine::Easing::outQuad});
}

ShopPopup::Button ShopPopup::addButton(const std::string& name, const std::string& art,
                                       const std::string& icon, float iconScale, float y,
                                       engine::Callback action, std::function<bool()> allowed) {
  Button button{content_->group(), {}};
  // 824 by 218 becomes about 280 by 74, so rows 76 apart just clear each other.
  button.all->setScale(shown);
  button.all->y = y;
  button.all->name = name;
  button.all->image("images/newshop/" + art, fieldWidth, fieldHeight);
  auto image = button.all->image(icon, 64, 64);
  image->setScale(iconScale);
  // Places on a button are measured from the left edge of the art, while the group's zero is in
  // its middle: 110 becomes 110 - 412 = -302.
  image->moveTo(110 - fieldWidth / 2, 1);
  // The test reads busy_ when it is asked, not now, so one button's press blocks the others. An
  // empty allowed sets no further condition.
  shell::makePressable(
      game_, button.all, std::move(action),
      {.takesPressOnlyWhileOpen = false,
       .closeLock = PressOptions::CloseLock::never,
       .click = PressOptions::Click::never,
       .leavingCancels = false,
       .drop = 0,
       .allowed = [this, allowed = std::move(allowed)] { return !busy_ && (!allowed || allowed()); }});
  return button;
}

void ShopPopup::addVideoButton(float y) {
  auto button = addButton(
      "watchad", "btn_video_watch.png", "images/newshop/videoicn.png", 2.2f, y, [this] { watchVideo(); },
      [this] { return canWatch_; });
  video_ = button.all;
  auto label = video_->text(game_.text("shop.video"), {.size = 56});
  label->moveTo(512 - fieldWidth / 2, 0);
  shell::fitLine(label, 540);
}

void ShopPopup::addPack(int pack, float y) {
  constexpr float iconScales[] = {1.4f, 1.65f, 1.9f, 2.2f, 2.45f};
  const bool isBest = pack + 1 == static_cast<int>(packs.size());
  const std::string count = std::to_string(packs[pack]);
  auto button = addButton("buy" + count, isBest ? "btn_premium_purchase.png" : "btn_normal_purchase.png",
                          "images/icon_nanites.png", iconScales[pack], y, [this, pack] {
                            busy_ = game_.lock.hold();
                            showConnectionInfo();
                            // Must follow showConnectionInfo, which ends the old timeline: a timer
                            // set before it would be lost.
                            time_->after(1, [this, pack] { store_.purchase(pack); });
                          });
  auto label =
      button.all->text(game_.text("shop.pack", {{"count", count}}), {.size = 58, .color = rgb(6, 102, 0)});
  label->anchorX = 0;
  label->moveTo(224 - fieldWidth / 2, -42);
  shell::fitLine(label, 530);
  prices_[pack] = button.all->text("", {.size = 64});
  prices_[pack]->moveTo(624 - fieldWidth / 2, 44);
  if (isBest) content_->emitter("shopeffect.json")->moveTo(-116, y + 4);
}

void ShopPopup::addCloseButton() {
  auto close = content_->image("images/newshop/btn_closeshop.png", 32, 32);
  close->y = 3.3f * step;
  close->name = "cancel";
  shell::makePressable(game_, close, [this] { removeShopPopup(); },
                       {.takesPressOnlyWhileOpen = false,
                        .closeLock = PressOptions::CloseLock::never,
                        .click = PressOptions::Click::never,
                        .leavingCancels = false,
                        .drop = 0,
                        .allowed = [this] { return !busy_; }});
}

void ShopPopup::fitToScreen() {
  const float room = game_.bottom() - game_.gestureStrip - game_.safeTop() - 8;
  const float height = 6.9f * step;
  // The content is 524.4 high. With a room of 500 it shrinks to about 0.95; with more room than it
  // needs it keeps its size.
  if (height > room) content_->setScale(room / height);
  // Centres between the two insets: 44 above and 20 below move the content down by 12.
  content_->y += (game_.topInset - game_.gestureStrip) / 2;
}

void ShopPopup::showPrices() {
  for (size_t pack = 0; pack < packs.size(); ++pack) prices_[pack]->setText(store_.price(pack));
}

void ShopPopup::showVideo(bool canBeWatched) {
  // Dimming alone would not stop a press; the video button's own condition reads canWatch_.
  canWatch_ = canBeWatched;
  video_->alpha = canBeWatched ? 1 : 0.2f;
}

// One gift for each visit. A video that was closed early can be watched again once the next one is there.
void ShopPopup::watchVideo() {
  // Read before the video starts, since the gift is recognised only by a balance above this one.
  // From 40, a gift of five gives 45 and ends the check.
  const int before = game_.nanites();
  busy_ = game_.lock.hold();
  game_.videos->show();
  // Presses are held back for 600 ms only, not until the video ends.
  time_->after(600, [this] { busy_ = nullptr; });
  // A video watched again starts a new check with a new balance, so the earlier one must stop.
  if (check_) check_->cancel();
  check_ = time_->every(100, [this, before] {
    const bool hasGift = game_.nanites() > before;
    showVideo(!hasGift && game_.videos->available());
    if (hasGift) check_->cancel();
  });
}

// Nothing but this text while the store is asked.
void ShopPopup::showConnectionInfo() {
  content_->removeChildren();
  // The opening fade may still be running, above all when restoreFromSettings comes here straight
  // from openPopup. It is ended and the alpha set by hand, or the text could stay nearly
  // invisible.
  time_->end();
  content_->alpha = 1;
  time_ = game_.engine.newTimeline();
  connectioninfotext_ = content_->text(game_.text("shop.connecting"),
                                       {.size = 18, .color = shell::plainTextColor(game_), .width = 256});
  shell::balanceLines(connectioninfotext_);
  connectioninfotext_->y = -24;
}

// Unlike a purchase, this does not take busy_, so leave can still close the popup during a
// restore.
void ShopPopup::restoreFromSettings() {
  openPopup();
  showConnectionInfo();
  time_->after(1, [this] {
    store_.restore([this] {
      if (!connectioninfotext_) return;
      connectioninfotext_->fill = shell::ink(game_, rgb(255, 59, 48));
      connectioninfotext_->setText(game_.text("store.restoreFailed"));
    });
  });
}

void ShopPopup::leave() {
  if (!busy_) removeShopPopup();
}

// Closes even while busy_ is held, which leave refuses. It can also be called with no shop open,
// as the timeline and the group are tested first.
void ShopPopup::removeShopPopup() {
  store_.stopWaiting();
  if (time_) time_->end();
  if (all_) all_->remove();
  all_ = nullptr;
  busy_ = nullptr;
}

}  // namespace options
