/*
 * Runs the star rating as a chain: two panels unfold, the question and the stars appear, a tap
 * fills the row and brings a dialog, and its answer may open the store page or a mail. Timers and
 * callbacks that hold this lead from step to step, so the object must outlive the chain. What is
 * drawn hangs in all_, and removing that group clears it.
 */
#include "options/rating_popup.h"

#include "shell/fit.h"
#include "shell/pieces.h"
#include "shell/press.h"

namespace options {

using engine::Easing;
using engine::Property;
using shell::PressOptions;

constexpr engine::Color gold = {1, 0.8f, 0.1f};

void StarPopup::showratingpopup(const engine::Ref<engine::Group>& parent) {
  // A second call replaces a popup that is still shown, so all_ holds one group at most.
  closeratingpopup();
  if (!parent) return;  // the screen has gone in the meantime
  all_ = parent->group();
  shell::addBackdrop(game_, all_, 0.8f, {0, 0, 0});
  // The front panel is added later and lies on top. It is 12 lower in height, which leaves a gold
  // edge of 6 above and below.
  auto back = addPanel(gold, 252), front = addPanel({0, 0, 0}, 240);

  question_ = all_->text(game_.text("rating.heading") + "\n\n" + game_.text("rating.question"),
                         {.size = 18, .color = gold, .width = 300});
  shell::balanceLines(question_);
  question_->moveTo(160, 480 * 0.38f);
  question_->alpha = 0;
  for (int i = 0; i < stars; ++i) {
    Star& star = stars_[i];
    star.all = all_->group();
    // Stars of 98 at half size are 49 wide, so they stand side by side at x 62, 111, 160, 209 and
    // 258.
    star.all->moveTo(160 + (i - 2) * 49, 480 * 0.55f);
    star.all->setScale(0.5f);
    star.all->alpha = 0;
    star.off = star.all->image("images/ratingpopup/ratestar_off.png", 98, 98);
    star.on = star.all->image("images/ratingpopup/ratestar_on.png", 98, 98);
    star.off->alpha = 0.9f;
    star.on->alpha = 0;
  }
  auto& time = game_.engine.time;
  time->to(front, {{Property::yScale, 1}}, {.ms = 190, .delay = 5, .easing = Easing::outQuad});
  // The gold panel starts 1 ms after the black one and ends last, so its end is the one that
  // brings the stars.
  time->to(back, {{Property::yScale, 1}},
           {.ms = 190, .delay = 6, .easing = Easing::outQuad, .done = [this] { showStars(); }});
}

engine::Ref<engine::Shape> StarPopup::addPanel(engine::Color color, float height) {
  auto panel = all_->rectangle(game_.width() + 256, height, color);
  panel->moveTo(160, 240);
  panel->yScale = 0.1f;
  return panel;
}

// The stars become pressable only here, so none can be chosen while the panels unfold. Names and
// counts start at 1: index 3 is "star4" and calls chosen(4).
void StarPopup::showStars() {
  question_->alpha = 1;
  for (int i = 0; i < stars; ++i) {
    stars_[i].all->alpha = 1;
    stars_[i].all->name = "star" + std::to_string(i + 1);
    shell::makePressable(game_, stars_[i].all, [this, i] { chosen(i + 1); },
                         {.takesPressOnlyWhileOpen = false,
                          .closeLock = PressOptions::CloseLock::never,
                          .click = PressOptions::Click::never,
                          .leavingCancels = false});
  }
}

void StarPopup::chosen(int count) {
  for (int i = 0; i < stars; ++i) {
    stars_[i].on->alpha = i < count ? 1 : 0;
    stars_[i].off->alpha = i < count ? 0 : 1;
  }
  // Four or five stars lead to the store, one to three to the mail.
  game_.engine.time->after(1, [this, count] { offer(count > 3); });
}

void StarPopup::offer(bool inStore) {
  const std::string title = game_.text(inStore ? "rating.thanksTitle" : "rating.noteTitle");
  const std::string text = game_.text(inStore ? "rating.thanks" : "rating.note");
  const std::string address =
      inStore ? game_.setting("storeAddress") : "mailto:" + game_.setting("supportMail");
  game_.engine.dialogs->alert(
      {title, text, {game_.text("rating.no"), game_.text("rating.yes")}}, [this, address](int button) {
        auto& time = game_.engine.time;
        // Button 2 is the second label, "yes". Any answer closes the popup after 1500 ms, well
        // after the address was opened at 300.
        if (button == 2) time->after(300, [this, address] { game_.engine.device->openAddress(address); });
        time->after(1500, [this] { closeratingpopup(); });
      });
}

void StarPopup::closeratingpopup() {
  if (all_) all_->remove();
  all_ = nullptr;
}

}  // namespace options
