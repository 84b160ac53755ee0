/*
 * Draws the reactor and plays its end, on three groups handed in from outside: the background
 * light, machine and crater lie on the ground, the flash and the ring wave above it, the core with
 * its number in front. The constructor builds the parts needed for the end as well, but hidden,
 * and later calls make them visible and start their animations. The scale of the machine is shared
 * state: pulse() animates it and frame() copies it to the core. Callbacks on the battle's time
 * capture this object, so it has to outlive any that can still run.
 */
#include "battle/reactor.h"

#include "battle/battle.h"
#include "shell/fit.h"
#include "shell/theme.h"

namespace battle {

using engine::Easing;
using engine::Property;

namespace {

// With a radius of 128 at scale 1, the ring grows from about 20 to 640 units.
constexpr float ringStart = 0.16f, ringEnd = 5;  // scale of a ring 256 wide
constexpr double blastGrowth = 4000, blastDelay = 30;

// Light in the background, by world.
std::string background(const Battle& battle, bool isWhite) {
  // The first match wins, and a design from the older rules goes before the level. Kepler's world
  // 2 matches nothing and ends at "labbackground"; world 3 gives "p_reactor2_3.json", or
  // "p_keplerReactor1_opaque.json" on white.
  const shell::LevelIdentity& level = battle.level.identity;
  const auto design = [&]() -> std::string {
    if (!battle.rules.older.reactorLight.empty()) return battle.rules.older.reactorLight;
    if (level.galaxy != 1) return "labbackground";
    if (level.system == progress::kepler) {
      if (level.world == 1) return "p_keplerReactor1";
      if (level.world >= 3) return isWhite ? "p_keplerReactor1" : "p_reactor2_3";
    } else if (level.system == progress::sol) {
      if (level.world == 3 && level.level == 8) return "labbackground2";
      if (level.world == 4 || (level.world == 5 && level.level == 4)) return "labbackground3";
      if (level.world >= 8) return "labbackground4";
    }
    return "labbackground";
  };
  return design() + (isWhite ? "_opaque.json" : ".json");
}

bool isThemed(const shell::Game& game) { return game.pictureTheme() == 3; }

}  // namespace

Reactor::Reactor(Battle& battle, Point place, const Ref<engine::Group>& ground,
                 const Ref<engine::Group>& above, const Ref<engine::Group>& inFront)
    : battle_(battle), place_(place), health_(inFront->group()) {
  const bool isWhite = battle.isOnWhite();
  enemyStartEffect_ = ground->emitter(background(battle, isWhite));
  enemyStartEffect_->moveTo(place.x, place.y);
  // Has to run before frame() or showHealth(), which use the rings and the number without checking
  // them.
  drawMachine(ground);
  addBlast(ground);

  reactorflash_ = above->image("images/reactorflash.png", 128, 128);
  reactorRingWave_ = above->image("images/reactorRingWave.png", 256, 256);
  reactorRingWave_->fill = battle.roadColors().inner;
  reactorRingWave_->setScale(ringStart);
  for (const auto& light : {reactorflash_, reactorRingWave_}) {
    light->moveTo(place.x, place.y);
    light->blend = battle.glow();
    light->visible = false;
  }
}

void Reactor::drawMachine(const Ref<engine::Group>& ground) {
  reactorcircle_ = ground->group();
  reactorcircle_->moveTo(place_.x, place_.y);
  reactorcircle_->image("images/look/reactor.png", 68, 68)->fill = battle_.roadColors().inner;
  for (const char* file : {"images/look/reactor_ring1.png", "images/look/reactor_ring2.png"}) {
    auto ring = reactorcircle_->image(file, 48, 48);
    ring->fill = shell::palette::accent[5];
    ring->blend = battle_.glow();
    rings_.push_back(ring);
  }
  health_->moveTo(place_.x, place_.y);
  health_->image("images/look/reactor_core.png", 88, 88);
  reactornumber_ = health_->text("", {.size = 14, .color = shell::palette::accent[8]});
  // The text is made in either case, as showHealth() still needs it for values that the sheet
  // doesn't cover.
  if (const std::string& sheet = battle_.rules.older.reactorNumbers; !sheet.empty()) {
    reactornumbers_ = health_->sprite({sheet, 73, 64}, {{"reactornumber", engine::frameRange(1, 21)}});
    reactornumbers_->setScale(0.32f);
  }
  pulse(true);
}

// There from the start: it is too large to be loaded in the moment of the blast.
void Reactor::addBlast(const Ref<engine::Group>& ground) {
  const shell::Game& game = battle_.game;
  const std::string file = std::string(isInKepler() ? "images/reactorBlowImg2" : "images/reactorBlowImg1") +
                           (isThemed(game) ? "_theme2.png" : ".png");
  blast_ = ground->group();
  blast_->moveTo(place_.x, place_.y);
  auto crater = blast_->image(file, 512, 512);
  if (game.pictureTheme() == 0) {  // it scorches the mystic ground, and its fire shines on that
    crater->blend = engine::Blend::multiply;
    blast_->image(file, 512, 512)->blend = engine::Blend::additive;
  }
  blast_->setMask("images/reactorBlowImgMask1.png");
  // The mask starts at a tenth of its size; blowUp() widens it to uncover the crater from the
  // middle.
  blast_->maskScaleX = blast_->maskScaleY = 0.1f;
  blast_->visible = false;
}

// Breathes as long as the battle lasts.
void Reactor::pulse(bool shrinks) {
  // Each run starts the opposite one when it is done, so a full breath takes 2 * (3800 + 20) =
  // 7640 ms.
  const float scale = shrinks ? 0.9f : 1;
  battle_.time->to(
      reactorcircle_, {{Property::xScale, scale}, {Property::yScale, scale}},
      {.ms = 3800, .delay = 20, .easing = Easing::inOutQuad, .done = [this, shrinks] { pulse(!shrinks); }});
}

void Reactor::frame(double now) {
  // The core is in another group than the machine and would not breathe with it otherwise.
  health_->setScale(reactorcircle_->xScale);
  // The angle comes from the time itself, not from a sum of steps, so the frame rate doesn't
  // matter. One ring turns once in 9000 ms, the other the opposite way in about 5140 ms.
  rings_[0]->rotation = static_cast<float>(std::fmod(now * 0.04, 360));
  rings_[1]->rotation = -static_cast<float>(std::fmod(now * 0.07, 360));
}

void Reactor::showHealth(int left) {
  constexpr int most = 20;
  const bool isDrawn = reactornumbers_ && left <= most;
  // 20 left is frame 1 and 1 left is frame 20. At 0 the next line hides the sprite, and above 20
  // the text takes over.
  if (isDrawn) reactornumbers_->setFrame(most + 1 - left);
  if (reactornumbers_) reactornumbers_->visible = isDrawn && left > 0;
  reactornumber_->setText(left > 0 && !isDrawn ? std::to_string(left) : "");
  shell::fitLine(reactornumber_, 20);  // inside its light
}

bool Reactor::isInKepler() const { return battle_.level.identity.system == progress::kepler; }

void Reactor::flash(Color color) {
  // A flash may still be running when the next one starts, and both would then change the same
  // scale and alpha.
  battle_.time->cancel(reactorflash_);
  reactorflash_->fill = color;
  reactorflash_->alpha = 1;
  reactorflash_->setScale(0.2f);
  reactorflash_->visible = true;
  const auto fade = [this] {
    battle_.time->to(
        reactorflash_, {{Property::alpha, 0}, {Property::xScale, 2.7f}, {Property::yScale, 2.7f}},
        {.ms = 300, .easing = Easing::outQuad, .done = [this] { reactorflash_->visible = false; }});
  };
  // It swells for 250 ms at full strength; only then does the fade begin, which takes another 300
  // ms.
  battle_.time->to(reactorflash_, {{Property::xScale, 3}, {Property::yScale, 3}},
                   {.ms = 250, .easing = Easing::inOutQuad, .done = fade});
}

void Reactor::openRing() {
  // The scale isn't set back here: the ring starts from what the constructor gave it.
  reactorRingWave_->alpha = battle_.rules.older.end.ringAlpha;
  reactorRingWave_->visible = true;
  battle_.time->to(reactorRingWave_, {{Property::xScale, ringEnd}, {Property::yScale, ringEnd}},
                   {.ms = blastGrowth});
}

void Reactor::explode() {
  auto explosion = reactorRingWave_->parent()->emitter("rectorexplosioneffect.json");
  explosion->moveTo(place_.x, place_.y);
}

void Reactor::blowUp() {
  battle_.time->after(blastDelay, [this] {
    reactorcircle_->visible = health_->visible = enemyStartEffect_->visible = false;
    blast_->toFront();
    blast_->visible = true;
    blast_->rotation = static_cast<float>(battle_.game.engine.random(1, 360));
    // This moves the mask while smoulder() scales the whole group, so the two animations can
    // overlap without touching the same property.
    battle_.time->to(blast_, {{Property::maskScaleX, 2}, {Property::maskScaleY, 2}},
                     {.ms = 800, .delay = 1, .easing = Easing::inQuad});
    smoulder();
  });
}

Color Reactor::fire() const {
  // The qualifier is needed, since the plain name would already mean the variable being declared.
  const bool isThemed = battle::isThemed(battle_.game);
  if (isInKepler()) return isThemed ? engine::rgb(180, 110, 255) : engine::rgb(60, 170, 255);
  return isThemed ? engine::rgb(70, 255, 160) : engine::rgb(255, 120, 30);
}

// The crater goes on spreading and glowing until the result is shown.
void Reactor::smoulder() {
  battle_.time->to(blast_, {{Property::xScale, 1.12f}, {Property::yScale, 1.12f}},
                   {.ms = 5000, .delay = 300, .easing = Easing::outQuad});
  if (battle_.isOnWhite()) return;  // where light cannot be added it would dull the blast
  auto glow = blast_->parent()->image("images/look/light.png", 440, 440);
  glow->moveTo(place_.x, place_.y);
  glow->fill = fire();
  glow->blend = battle_.glow();
  glow->alpha = 0;
  flicker(glow, true);
}

void Reactor::flicker(const Ref<engine::Image>& glow, bool brightens) {
  // The ranges don't overlap, 0.35 to 0.60 when brighter and 0.10 to 0.25 when dimmer, so the
  // light changes direction at every step.
  const float strength =
      static_cast<float>(battle_.game.engine.random(brightens ? 35 : 10, brightens ? 60 : 25)) / 100;
  battle_.time->to(glow, {{Property::alpha, strength}},
                   {.ms = static_cast<double>(battle_.game.engine.random(220, 480)),
                    .easing = Easing::inOutQuad,
                    .done = [=, this] { flicker(glow, !brightens); }});
}

// Follows the running animation, so the value is that of the moment and has to be read anew while
// the ring grows.
float Reactor::ringRadius() const { return 128 * reactorRingWave_->xScale; }

}  // namespace battle
