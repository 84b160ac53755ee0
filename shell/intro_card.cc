/*
 * Builds the card that covers the screen while a battle is prepared, and moves it through its
 * stages. `show` lays out the parts with the texts still transparent, `reveal` brings in lines,
 * number, title and text, `showReady` drops the background and can ask for a tap, and `leave`
 * fades the rest and ends in `remove`. `show` fades on the engine's own timeline, the later stages
 * on the one the caller passes. `all_` holds the whole tree and tells whether a card is up.
 */
#include "shell/intro_card.h"

#include <algorithm>
#include <utility>

#include "shell/fit.h"
#include "shell/game.h"
#include "shell/theme.h"

namespace shell {

using engine::Callback;
using engine::Easing;
using engine::Property;
using engine::Ref;
using engine::Timeline;

void IntroCard::show(const CardSubject& subject, const CardLayout& layout) {
  remove();
  layout_ = layout;
  all_ = game_.engine.stage->top->group();
  auto background = all_->rectangle(game_.width() + 256, game_.height() + 512, game_.theme.GC_levelBG);
  background->moveTo(160, 240);
  // It is no part of the scene's view, so it comes in beside the scene's own fade, and before the battle is
  // called.
  background->alpha = 0;
  game_.engine.time->to(background, {{Property::alpha, 1}}, {.ms = 280});
  background_ = background;
  if (game_.run.halloweenstatus && layout.hasMysticLights) halloweenfx_ = addMysticEffect(game_, all_);
  // The ground does not vanish between the last scene's and that of the texts, which outlives the background.
  ground_ = addGround(game_, all_);
  const float groundAlpha = std::exchange(ground_->alpha, 0.f);
  game_.engine.time->to(ground_, {{Property::alpha, groundAlpha}}, {.ms = 280});
  textgroup1_ = all_->group();
  textgroup2_ = all_->group();
  // Both groups stay transparent until `reveal`, so that at first the card shows no line, number
  // or text.
  textgroup1_->alpha = textgroup2_->alpha = 0;
  addGround(game_, textgroup2_);
  addLines();
  addTexts(subject);
  if (!subject.picture.file.empty()) addPicture(subject);
}

void IntroCard::addLines() {
  for (auto [line, y] : {std::pair{&topline_, layout_.topLine}, {&bottomline_, layout_.bottomLine}}) {
    // One unit wide for now: `reveal` animates xScale, so the scale is the length in units, 256 on
    // a screen 320 wide.
    auto image = textgroup1_->image("images/quillmere/line.png", 1, 1);
    image->moveTo(160, headY() + y);
    image->fill = game_.sceneState.textColor;
    *line = image;
  }
  auto hourglass = textgroup1_->image("images/quillmere/waiting.png", 64, 64);
  hourglass->setScale(0.5f);
  hourglass->alpha = 0;
  hourglass->visible = layout_.hasHourglass;
  hourglass->moveTo(160, footY());
  hourglass->fill = game_.run.halloweenstatus ? rgb(255, 172, 15) : palette::weapon[2];
  hourglass_ = hourglass;
}

// The texts keep together; on a long screen they stand nearer to its middle.
float IntroCard::headY() const {
  constexpr float needed = 440;
  const float spare = game_.bottom() - game_.safeTop() - needed;
  // The head takes 30 percent of the spare height. On a screen from -44 to 524 without insets the
  // spare is 568 - 440 = 128, and the head lies at -44 + 38.4 = -5.6. With less than 440 units it
  // stays at the safe top.
  return game_.safeTop() + 0.3f * std::max(0.f, spare);
}

float IntroCard::footY() const { return game_.safeBottom() - 36; }

void IntroCard::addTexts(const CardSubject& subject) {
  auto add = [&](const Ref<engine::Group>& group, const std::string& text, float y, float size, Color color,
                 float width = 0) {
    auto node = group->text(text, {.size = size, .color = color, .width = width});
    node->moveTo(160, y);
    return node;
  };
  const float top = headY();
  add(textgroup1_, subject.number, top + layout_.number, 40, ink(game_, subject.color));
  fitLine(add(textgroup2_, subject.title, top + layout_.title, 18, ink(game_, subject.titleColor)), 300);
  auto text = add(textgroup2_, subject.text, top + layout_.text, 14, game_.sceneState.textColor, 256);
  // Anchored at its top, so y is where the text begins, and its room ends 30 units above the foot.
  // With a safe area from 0 to 480 the head is at 12, the text at 302, the foot at 444, which
  // leaves 112.
  text->anchorY = 0;
  fitBox(text, footY() - 30 - text->y, 10);

  const Color invitation = game_.run.halloweenstatus ? rgb(190, 243, 63) : palette::weapon[4];
  taptostarttext_ = add(textgroup2_, game_.text("card.tap"), footY(), 14, ink(game_, invitation), 256);
  // Hidden on its own, because its group appears before the battle is ready.
  taptostarttext_->alpha = 0;
}

void IntroCard::addPicture(const CardSubject& subject) {
  const float y = headY() + 226;
  auto light = textgroup2_->image("images/look/light.png", 440, 380);
  light->moveTo(160, y);
  light->fill = subject.picture.light.value_or(subject.color);
  light->blend = game_.glow();
  light->alpha = isWhite(game_) ? 0.1f : 0.3f;
  const CardSubject::Picture& picture = subject.picture;
  if (picture.file.ends_with(".json")) {
    picture_ = textgroup2_->emitter(picture.file);
  } else {
    auto image = textgroup2_->image(picture.file, picture.width, picture.height);
    if (picture.tint) image->fill = *picture.tint;
    picture_ = image;
  }
  picture_->moveTo(160, y);
  // `reveal` doubles this to 0.6: a picture 200 wide grows from 60 to 120 units.
  picture_->setScale(0.3f);
  if (picture.inPortal) textgroup2_->emitter("portal.json")->moveTo(160, y);
}

void IntroCard::reveal(const Ref<Timeline>& time, Callback whenShown) {
  const float width = game_.width() - 64;
  time->to(topline_, {{Property::xScale, width}},
           {.ms = layout_.linesMs, .delay = 2, .easing = Easing::outQuad});
  time->to(bottomline_, {{Property::xScale, width}},
           {.ms = layout_.linesMs, .delay = 3, .easing = Easing::outQuad});
  time->to(textgroup1_, {{Property::alpha, 1}},
           {.ms = layout_.numberMs, .delay = 1, .done = [this, time, whenShown] {
              if (picture_) {
                time->to(picture_, {{Property::xScale, 0.6f}, {Property::yScale, 0.6f}},
                         {.ms = 300, .delay = 8, .easing = Easing::inOutQuad});
              }
              time->to(hourglass_, {{Property::alpha, 1}}, {.ms = 60, .delay = 5, .easing = Easing::inQuad});
              // The first ground fades out while the second one, inside `textgroup2_`, fades in:
              // same delay and easing, and by default the same 300 ms.
              time->to(ground_, {{Property::alpha, 0}}, {.ms = 300, .delay = 9, .easing = Easing::outQuad});
              time->to(
                  textgroup2_, {{Property::alpha, 1}},
                  {.ms = layout_.textMs, .delay = 9, .easing = Easing::outQuad, .done = [this, whenShown] {
                     // Set only when the texts stand, and before `whenShown`, so that the callback
                     // already finds the stage covered.
                     game_.engine.stage->isCovered = true;
                     whenShown();
                   }});
            }});
}

void IntroCard::showReady(const Ref<Timeline>& time, bool asksForTap) {
  if (!all_) return;
  background_->remove();
  time->to(hourglass_, {{Property::alpha, 0}}, {.ms = 450, .delay = 5, .easing = Easing::inQuad});
  if (!asksForTap) return;
  time->to(taptostarttext_, {{Property::alpha, 1}},
           {.ms = 750, .delay = 10, .easing = Easing::inQuad, .done = [this, time] { blink(time, true); }});
}

// Each fade starts the opposite one when it ends. A full round takes 10 + 750 + 260 + 950 = 1970
// ms.
void IntroCard::blink(const Ref<Timeline>& time, bool out) {
  if (!taptostarttext_) return;
  time->to(taptostarttext_, {{Property::alpha, out ? 0 : 1}},
           {.ms = out ? 750. : 950.,
            .delay = out ? 10. : 260.,
            .easing = Easing::inOutQuad,
            .done = [this, time, out] { blink(time, !out); }});
}

void IntroCard::leave(const Ref<Timeline>& time) {
  if (!all_) return;
  time->after(80, [this] { game_.engine.stage->isCovered = false; });
  time->to(textgroup1_, {{Property::alpha, 0}}, {.ms = 950, .easing = Easing::outQuad});
  if (halloweenfx_)
    time->to(halloweenfx_, {{Property::alpha, 0}}, {.ms = 800, .delay = 2, .easing = Easing::outQuad});
  // This fade ends last, at 1003 ms against 950 and 802, so removing the card here cuts none of
  // the others short.
  time->to(textgroup2_, {{Property::alpha, 0}},
           {.ms = 1000, .delay = 3, .easing = Easing::outQuad, .done = [this] { remove(); }});
}

void IntroCard::remove() {
  // Without a card this does nothing, so `show` can begin with it.
  if (!all_) return;
  game_.engine.stage->isCovered = false;
  all_->remove();
  all_ = nullptr;
}

}  // namespace shell
