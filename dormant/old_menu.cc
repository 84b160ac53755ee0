/*
 * Shows the old main menu over a drifting star map. The first showing opens with a letter; closing
 * it starts a chain of wipes over three name pictures, and the end of that chain brings the
 * buttons. Later showings put the title in its final place at once and go straight to the buttons.
 * The buttons are built unseen in build() and become pressable only in showButtons(), and the
 * start button fades them all out before it leaves for the planet map.
 */
#include "dormant/old_menu.h"

#include "dormant/requests.h"
#include "shell/fit.h"
#include "shell/press.h"
#include "shell/sound.h"

namespace dormant {

using engine::Easing;
using engine::Property;
using engine::rgb;

namespace {

const std::string folder = "images/levelmenu/levelselection/";
constexpr float hidden = -1024, shown = 0, gone = 1024;  // places of the mask that wipes over a name
constexpr const char* appearing = "blendnewin";

// The order counts: entry i gives key i its name, its place from left to right, its frames in the
// sheet and its action.
constexpr struct {
  const char* name;
  void (*ask)(shell::Game&);
} requests[] = {
    {"sendFeedback", [](shell::Game& game) { askForFeedback(game, game.engine.device->language()); }},
    {"tellFriend", mailAFriend},
    {"donateCoffee", [](shell::Game& game) { askForCoffee(game, game.engine.device->language()); }}};

// Old buttons light up under the finger, and it leaves them soon.
shell::PressOptions oldButton(engine::Callback pressed, engine::Callback lifted) {
  return {.click = shell::PressOptions::Click::never,
          .reach = 0.26f,
          .canReturn = true,
          .drop = 0,
          .pressed = std::move(pressed),
          .lifted = std::move(lifted)};
}

}  // namespace

void OldMenu::build() {
  // closed() shows the ground again, so the two must be kept in step.
  game.ground->visible = false;
  game.engine.stage->background = rgb(4, 3, 14);
  game.card.remove();
  map_ = std::make_unique<TileMap>(game.engine, view, "maps/mainmenu.json", 0.5f);
  const auto addEmitter = [&](const char* design, float alpha) {
    auto emitter = view->emitter(design);
    emitter->absolute = true;
    emitter->alpha = alpha;
    emitter->moveTo(160, 600 - game.top());
    return emitter;
  };
  nebula_ = addEmitter("nebula.json", 0.2f);
  stars_ = addEmitter("spacestars.json", 0.1f);

  const auto addName = [&](int number, float width) {
    auto name = view->image("images/Vekterragames_text_" + std::to_string(number) + ".png", width, 64);
    name->moveTo(160, 480 * 0.42f);
    name->setMask("images/VekterraTextmask.png");
    // With its mask out at -1024 a name is there but not seen. Moving the mask to 0 wipes it in,
    // and on to 1024 wipes it out.
    name->maskX = hidden;
    return name;
  };
  names_[0] = addName(1, 160);
  names_[1] = addName(2, 160);
  title_ = addName(3, 256);
  addStartButton();
  addKeys();
  auto corner = view->image("images/ordvane/choosedifficulty.png", 48, 48);
  corner->anchorX = 0;
  corner->anchorY = 1;
  corner->moveTo(game.left() + 2, game.bottom() - 92);
}

void OldMenu::addStartButton() {
  start_ = view->group();
  start_->name = "startMission";
  start_->moveTo(160, 480 * 0.35f + game.topInset);
  start_->alpha = 0;
  startLight_ = start_->emitter("startglow.json");
  startLight_->stop();
  const auto addPart = [&](int firstFrame, int count, float scale) {
    auto part = start_->sprite({folder + "newstartbutton.png", 128, 128},
                               {{"startbtn", engine::frameRange(firstFrame, count), 750, 1}});
    part->setScale(scale);
    return part;
  };
  // The plain face lies under a second part whose alpha pulse() moves up and down. That makes the
  // glow without a change to the face.
  addPart(1, 1, 0.8f);
  startGlow_ = addPart(2, 2, 0.7f);
  startGlow_->alpha = 0;
}

void OldMenu::addKeys() {
  for (int i = 0; i < 3; ++i) {
    // Key i owns frames 2 * i + 1 and 2 * i + 2, so the third has 5 and 6. Within a key, frame 1
    // is the resting look and frame 2 the pressed one.
    auto key = view->sprite({folder + "newstart_buttons.png", 102, 102},
                            {{"feedback", engine::frameRange(2 * i + 1, 2), 750, 1}});
    key->name = requests[i].name;
    // The three keys stand at 80, 160 and 240.
    key->moveTo(160 + 80.f * (i - 1), 480 * 0.65f + game.topInset);
    key->setScale(0.75f);
    key->blend = engine::Blend::additive;
    key->alpha = 0;
    keys_[i] = key;
  }
}

void OldMenu::opened() {
  watchForPlayer(game, time);
  time->onFrame([this] { drift(); });
  // The flag is read and cleared in one step, so the letter counts as shown as soon as it opens,
  // even if the menu is left before it is closed.
  if (std::exchange(*isFirst_, false)) {
    showLetter();
    return;
  }
  game.sounds->handOverToMenuMusic(2000);
  // These are the values that the last two steps in closeLetter() end on. Change them together, or
  // the title will stand elsewhere on later showings.
  title_->maskX = shown;
  title_->y = 48 + game.topInset / 2;
  showButtons();
}

void OldMenu::closed() {
  map_.reset();
  letterMusic_ = nullptr;
  // Stops the letter's music too, if the menu is left while the letter is still open.
  game.engine.audio->stop(shell::endMusicChannel);
  game.ground->visible = true;
}

// The stars go by, and what glows between them wanders from side to side.
void OldMenu::drift() {
  map_->focus.y += 0.2f;
  map_->updateView();
  // The step is set by the side reached instead of having its sign flipped. So the nebula turns
  // back even if it is already past the edge, where flipping each frame would hold it there.
  if (nebula_->x <= game.left()) nebulaStep_ = 2;
  if (nebula_->x >= game.right()) nebulaStep_ = -2;
  nebula_->x += nebulaStep_;
  // A new place in each frame lets the stars spring up over the whole width from one emitter.
  stars_->x = game.left() + game.engine.random(1, static_cast<int>(game.width()));
}

void OldMenu::showLetter() {
  auto letter = view->group();
  letter->name = "openbeta";
  const float down = 0.3f * game.topInset;
  letter->image("images/openbeta_window.png", 300, 460)->moveTo(160, 240 + down);
  const auto addText = [&](const char* key, float y, float size) {
    auto text = letter->text(deviceText(game, key), {.size = size, .width = 260, .embossed = true});
    text->anchorY = 0;
    text->moveTo(160, y + down);
    return text;
  };
  addText("greeting", 480 * 0.065f, 11);
  addText("greeting.of", 480 * 0.168f, 11);
  shell::fitBox(addText("greeting.letter", 480 * 0.28f, 13), 318);
  letter->onTap = [this, letter](const engine::TapEvent&) {
    closeLetter(letter);
    return true;
  };

  engine::Audio& audio = *game.engine.audio;
  audio.stop(shell::menuMusicChannel);
  if (game.musicOn) {
    letterMusic_ = audio.load("sfx/MUSIC/Hexmoor_Main_Menu_normalLoop.mp3");
    audio.stop(shell::endMusicChannel);
    audio.play(letterMusic_, {.channel = shell::endMusicChannel, .endless = true});
    // The volume belongs to the channel, not to this piece of music, so closeLetter() has to turn
    // it up again for whatever plays there next.
    audio.setVolume(shell::endMusicChannel, 0.15f);
  }
  time->after(100, [this] { game.sounds->effect("bettaMessage"); });
}

void OldMenu::closeLetter(const Ref<Group>& letter) {
  game.timewithoutpush = game.engine.device->seconds();
  letter->remove();
  game.engine.audio->stopFrom(shell::menuMusicChannel);
  game.engine.audio->setVolume(shell::endMusicChannel, 1);
  letterMusic_ = nullptr;
  game.sounds->handOverToMenuMusic(2000);
  // Each delay counts from the end of the step before. The first name is in after 4.2 s and out at
  // 10.7, the second is in at 14.9 and out at 18.9, the title is in at 22.1 and up at 25.9. Then
  // the buttons come.
  playNames({{names_[0], Property::maskX, shown, 3000, 1200},
             {names_[0], Property::maskX, gone, 3000, 3500},
             {names_[1], Property::maskX, shown, 3000, 1200},
             {names_[1], Property::maskX, gone, 3000, 1000},
             {title_, Property::maskX, shown, 2000, 1200},
             {title_, Property::y, 48 + game.topInset / 2, 800, 3000}});
}

void OldMenu::playNames(const std::vector<Step>& steps, size_t next) {
  if (next == steps.size()) {
    showButtons();
    return;
  }
  const Step& step = steps[next];
  time->to(step.node, {{step.property, step.value}},
           {.ms = step.ms,
            .delay = step.delay,
            .easing = step.property == Property::y ? Easing::outQuad : Easing::linear,
            .done = [this, steps, next] { playNames(steps, next + 1); }});
}

void OldMenu::showButtons() {
  game.sounds->effect("showMainButton");
  const auto appear = [this](const Ref<engine::Node>& node, double ms, double delay, engine::Callback done) {
    time->to(
        node, {{Property::alpha, 1}},
        {.ms = ms, .delay = delay, .easing = Easing::outQuad, .tag = appearing, .done = std::move(done)});
  };
  // The rest waits until the start button has faded in. `appear` is captured by value, as this
  // function has returned by then.
  appear(start_, 220, 0, [this, appear] {
    pulse(true);
    startLight_->start();
    shell::makePressable(
        game, start_, [this] { start(); }, oldButton({}, {}));
    for (int i = 0; i < 3; ++i) {
      const auto& key = keys_[i];
      shell::makePressable(
          game, key,
          [this, i] {
            requests[i].ask(game);
            reopenLater(250);
          },
          oldButton([key] { key->setFrame(2); }, [key] { key->setFrame(1); }));
      // Counted from the end of the start button's fade, the keys begin to appear after 1800, 2100
      // and 2400 ms.
      appear(key, 400, 1800 + 300 * i, {});
    }
  });
}

void OldMenu::pulse(bool on) {
  // Each end starts the opposite fade, so the glow goes on without a counter. A full round takes
  // 11 s: 2 s of waiting and 2 of rising, then 3 of waiting and 4 of falling.
  time->to(startGlow_, {{Property::alpha, on ? 1.f : 0.f}},
           {.ms = on ? 2000. : 4000.,
            .delay = on ? 2000. : 3000.,
            .easing = Easing::inOutQuad,
            .tag = "startbutton",
            .done = [this, on] { pulse(!on); }});
}

// The lock stays closed until the planet map is shown.
void OldMenu::start() {
  // Keys that are still waiting or fading in would otherwise work against the fade-out below. The
  // glow has a tag of its own and is not touched.
  time->cancel(appearing);
  time->to(start_, {{Property::alpha, 0}}, {.ms = 500, .easing = Easing::inQuad});
  for (const auto& key : keys_)
    time->to(key, {{Property::alpha, 0}}, {.ms = 500, .delay = 400, .easing = Easing::inQuad});
  game.sounds->effect("showMainButton");
  // The keys are gone after 900 ms, so the change of scene comes only once the buttons have
  // vanished.
  time->after(1300, [this] { game.relay("levelselection_system"); });
}

}  // namespace dormant
