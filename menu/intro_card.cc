/*
 * Builds the card that introduces a level and then asks the game to start it. Everything drawn
 * goes into game.card, under the stage's top group, while the scene keeps only the nodes that it
 * still has to move. build() lays all of it out unseen, opened() sets off reveal(), and reveal()
 * runs a chain of transitions whose last one calls start(). The order matters: reveal() moves
 * nodes that build() must have made.
 */
#include "menu/intro_card.h"

#include <utility>

#include "shell/fit.h"
#include "shell/sound.h"
#include "shell/theme.h"

namespace menu {

using engine::Color;
using engine::Easing;
using engine::Property;
using engine::rgb;
using shell::Mode;
namespace palette = shell::palette;

// Campaign levels show their number in the world, casual ones the number that was selected. All
// other modes leave the number empty and take the random identity, by which addTexts() finds the
// common text.
IntroCardScene::Subject IntroCardScene::subject() const {
  Subject subject;
  subject.mode = game.currentMode();
  subject.level = game.run.playcasualmode ? game.run.casual : game.position();
  if (subject.mode == Mode::casual) {
    subject.number = std::to_string(game.run.selectedCasualLevelNum);
  } else if (subject.mode == Mode::campaign) {
    subject.number = std::to_string(subject.level.level);
  } else {
    subject.level = shell::randomLevel;
  }
  return subject;
}

void IntroCardScene::build() {
  // A card outlives its scene, so an earlier one may still be there and has to go before its
  // fields are filled again.
  game.card.remove();
  game.bheight = 0;
  shell::IntroCard& card = game.card;
  card.all = game.engine.stage->top->group();
  // Larger than the visible screen by 128 units at the sides and 256 above and below, so that no
  // edge of it shows.
  auto background = card.all->rectangle(game.right() - game.left() + 256, game.bottom() - game.top() + 512,
                                        game.theme.GC_levelBG);
  background->moveTo(160, 240);
  // It is no part of the scene's view, so it comes in beside the scene's own fade, and before the battle is
  // called.
  background->alpha = 0;
  game.engine.time->to(background, {{Property::alpha, 1}}, {.ms = 280});
  card.background = background;
  if (game.run.halloweenstatus) card.halloweenfx = shell::addMysticEffect(game, card.all);
  // The ground does not vanish between the last scene's and that of the texts, which outlives the background.
  ground_ = shell::addGround(game, card.all);
  // The ground's own alpha is kept as the goal of the fade, and the ground itself starts from 0.
  const float groundAlpha = std::exchange(ground_->alpha, 0.f);
  game.engine.time->to(ground_, {{Property::alpha, groundAlpha}}, {.ms = 280});
  card.textgroup1 = card.all->group();
  card.textgroup2 = card.all->group();
  card.textgroup1->alpha = card.textgroup2->alpha = 0;
  // A second ground, inside the group of the texts: it appears with them when the first one fades
  // in reveal().
  shell::addGround(game, card.textgroup2);

  Subject level = subject();
  addLines();
  addTexts(level);
  addPicture(level);
}

void IntroCardScene::addLines() {
  for (auto [line, y] : {std::pair{&topline_, 72.f}, std::pair{&bottomline_, 116.f}}) {
    auto image = game.card.textgroup1->image("images/quillmere/line.png", 1, 1);
    image->moveTo(160, headY() + y);
    image->fill = game.sceneState.textColor;
    *line = image;
  }
  auto hourglass = game.card.textgroup1->image("images/quillmere/waiting.png", 64, 64);
  hourglass->setScale(0.5f);
  hourglass->alpha = 0;
  // The hourglass and the text that asks for a tap share this place, so both start invisible and
  // only the hourglass is shown by reveal().
  hourglass->moveTo(160, footY());
  hourglass->fill = game.run.halloweenstatus ? rgb(255, 172, 15) : palette::weapon[2];
  game.card.hourglass = hourglass;
}

// The texts keep together; on a long screen they stand nearer to its middle.
float IntroCardScene::headY() const {
  // Three tenths of the height beyond 440 units go above the texts. With 568 units and no inset,
  // 128 are spare and the head moves down by 38.4; a shorter screen gives 0, never a negative
  // shift.
  constexpr float needed = 440;
  const float spare = game.bottom() - game.top() - game.topInset - needed;
  return game.top() + game.topInset + 0.3f * std::max(0.f, spare);
}

float IntroCardScene::footY() const { return game.bottom() - 36 - (game.hasNotch ? game.bottomInset : 0); }

void IntroCardScene::addTexts(const Subject& level) {
  auto add = [&](const engine::Ref<engine::Group>& group, const std::string& text, float y, float size,
                 Color color, float width = 0) {
    auto node = group->text(text, {.size = size, .color = color, .width = width});
    node->moveTo(160, y);
    return node;
  };
  const float top = headY();
  const Color levelColor = shell::ink(game, game.theme.GC_levelcolor);
  bool isOwnChoice = level.mode == Mode::creatorMap || level.mode == Mode::casual;
  // System 1, world 2, level 3 gives "level.1.2.3", to which ".title" and ".text" are added below.
  std::string key = level.level == shell::randomLevel
                        ? "level.99"
                        : "level." + std::to_string(level.level.system) + "." +
                              std::to_string(level.level.world) + "." + std::to_string(level.level.level);
  // The number belongs to the first group and so appears before the title and the text, which are
  // in the second.
  add(game.card.textgroup1, level.number, top + 148, 40, levelColor);
  auto title = add(game.card.textgroup2, game.text(key + ".title"), top + 94, 18,
                   isOwnChoice ? shell::ink(game, palette::accent[8]) : levelColor);
  shell::fitLine(title, 300);
  auto text =
      add(game.card.textgroup2, game.text(key + ".text"), top + 290, 14, game.sceneState.textColor, 256);
  // With the anchor at the top, y is the upper edge of the text, and the box below can be measured
  // from there down to 30 units above the foot.
  text->anchorY = 0;
  shell::fitBox(text, footY() - 30 - text->y, 10);
  shell::balanceLines(text);

  game.card.taptostarttext = add(game.card.textgroup2, game.text("card.tap"), footY(), 14,
                                 game.run.halloweenstatus ? rgb(190, 243, 63) : palette::weapon[4], 256);
  game.card.taptostarttext->alpha = 0;
}

void IntroCardScene::addPicture(const Subject& level) {
  const float y = headY() + 226;
  const auto& group = game.card.textgroup2;
  auto light = group->image("images/look/light.png", 300, 260);
  light->moveTo(160, y);
  light->fill = game.theme.GC_levelcolor;
  light->blend = game.glow();
  light->alpha = shell::isWhite(game) ? 0.1f : 0.3f;
  if (level.mode == Mode::casual || level.mode == Mode::creatorMap) {
    picture_ = group->emitter("creatoreffect.json");
  } else if (level.mode != Mode::campaign) {
    picture_ = group->image("images/ordvane/world_icon.png", 256, 192);
    picture_->fill = game.theme.GC_levelcolor;
  } else {
    picture_ = group->image("images/levelinfoimages/" + pictureFile(level.level) + ".png", 200, 200);
  }
  picture_->moveTo(160, y);
  // Half of the final size; reveal() lets the picture grow to 0.6.
  picture_->setScale(0.3f);
  // The last Sol world gets the portal besides its picture. It is not kept in picture_, so the
  // growth in reveal() leaves it alone.
  if (level.mode == Mode::campaign && level.level.system == progress::sol &&
      level.level.world == progress::maxworldsinsystem1) {
    group->emitter("portal.json")->moveTo(160, y);
  }
}

std::string IntroCardScene::pictureFile(const shell::LevelIdentity& level) {
  static const char* const sol[] = {"img_moon",      "img_mars",       "img_phobos",
                                    "img_asteroid",  "img_titan",      "img_io",
                                    "img_ghostship", "img_ghostship2", "img_theportal"};
  static const char* const kepler[] = {"keplerplanet_1", "keplerplanet_1b", "keplerplanet_3"};
  // Kepler is asked for first, because its world 1 must not fall into the rule below, where Sol's
  // first world has a picture for each level. Sol's world 2 reads entry 0 and world 10 entry 8;
  // worlds beyond the range take the nearest picture.
  if (level.system == progress::kepler) return kepler[std::clamp(level.world, 1, 3) - 1];
  if (level.world == 1) return "img_level_" + std::to_string(level.level);
  return sol[std::clamp(level.world, 2, 10) - 2];
}

void IntroCardScene::opened() {
  game.sounds->handOverToMenuMusic(1000, 600);
  time->after(1, [this] { reveal(); });
}

void IntroCardScene::reveal() {
  const shell::IntroCard& card = game.card;
  // The line images are one unit wide, so xScale is their length in units: on a screen 320 units
  // wide they grow to 256.
  const float width = game.right() - game.left() - 64;
  time->to(topline_, {{Property::xScale, width}}, {.ms = 260, .delay = 2, .easing = Easing::outQuad});
  time->to(bottomline_, {{Property::xScale, width}}, {.ms = 260, .delay = 3, .easing = Easing::outQuad});
  time->to(
      card.textgroup1, {{Property::alpha, 1}},
      {.ms = 1, .delay = 1, .done = [this] {
         const shell::IntroCard& card = game.card;
         time->to(picture_, {{Property::xScale, 0.6f}, {Property::yScale, 0.6f}},
                  {.ms = 300, .delay = 8, .easing = Easing::inOutQuad});
         time->to(card.hourglass, {{Property::alpha, 1}}, {.ms = 60, .delay = 5, .easing = Easing::inQuad});
         // Fades out in the same 300 ms, after the same delay, in which the second group brings in
         // its own ground.
         time->to(ground_, {{Property::alpha, 0}}, {.ms = 300, .delay = 9, .easing = Easing::outQuad});
         time->to(card.textgroup2, {{Property::alpha, 1}},
                  {.ms = 300, .delay = 9, .easing = Easing::outQuad, .done = [this] { start(); }});
       }});
}

// Each card starts its battle once; a card that is left before never does.
void IntroCardScene::start() {
  time->after(10, [this] {
    // A change of scene may have begun during the short wait, and the battle must not be called
    // into it.
    if (!game.changeUnderWay) game.startLevel("loadplaynow", game.sceneState.leveltocall);
  });
}

}  // namespace menu
