/*
 * Builds the battlefield's layers and keeps its scenery moving. The constructor lets the view
 * place one group, stacks the layers in it and draws into them; roads, reactor and preload are
 * objects of their own that get the layers they need. After that, frame() drives what follows the
 * battle's clock, while single events such as a wave or a death start transitions on the battle's
 * timeline. Losing the reactor sets a flag, after which frame() compares the scenery with the
 * growing ring.
 */
#include "battle/field.h"

#include <algorithm>

#include "battle/battle.h"
#include "battle/preload.h"
#include "battle/reactor.h"
#include "battle/roads.h"
#include "shell/sound.h"
#include "shell/theme.h"
#include "shell/world_look.h"

namespace battle {

using engine::Easing;
using engine::Property;

namespace {

constexpr Point middle = {160, 215};  // of what can be seen of the field
constexpr float topBar = 24;          // the field begins under the middle of the top bar
constexpr float ringWaveScale = 0.15f;
constexpr double stainStays = 150000;  // ms
constexpr float stainRadius = 11;
constexpr int stainsInOnePlace = 5;
constexpr double lightStays = 3000;

Ref<engine::Image> addLight(const Ref<engine::Group>& layer, Point place, float size, Color color,
                            float alpha) {
  auto light = layer->image("images/look/light.png", size, size);
  light->moveTo(place.x, place.y);
  light->fill = color;
  light->alpha = alpha;
  return light;
}

// Another part of it lies in sight of each colony, its bright side towards the middle.
void addPlanet(const Ref<engine::Group>& layer, const shell::WorldLook& world, int colony,
               engine::Blend blend, float alpha) {
  struct Pose {
    Point centre;
    float size;
  };
  // Colonies are counted from 1 and the nine poses repeat, so colony 10 lies like colony 1.
  constexpr Pose poses[] = {{{330, 440}, 760}, {{0, 430}, 700},   {{160, -40}, 700},
                            {{330, 60}, 640},  {{-10, 70}, 680},  {{160, 570}, 880},
                            {{360, 250}, 600}, {{-40, 250}, 640}, {{160, 215}, 420}};
  Pose pose = poses[(colony - 1) % std::size(poses)];
  if (!world.isGlobe) {  // all of it is in sight
    // Colony 1's centre (330, 440) moves seven tenths of the way to the middle, to (211, 282.5),
    // and its size shrinks from 760 to 570.
    pose.centre = pose.centre + (middle - pose.centre) * 0.7f;
    pose.size *= 0.75f;
  }
  constexpr float litFrom = 135;  // in the picture
  auto planet = layer->image(world.ground, pose.size, pose.size);
  planet->moveTo(pose.centre.x, pose.centre.y);
  // getAngle() suits pictures that face down, so the direction of the bright side is taken off:
  // from a centre at (160, -40) the middle is straight below, 0, and the rotation is -135.
  planet->rotation = getAngle(pose.centre, middle) - litFrom;
  planet->blend = blend;
  planet->alpha = alpha;
  if (!world.isGlobe) return;
  auto edge = layer->circle(pose.size * 0.41f, {0, 0, 0, 0});
  edge->moveTo(pose.centre.x, pose.centre.y);
  edge->stroke = world.light;
  edge->strokeWidth = 0.8f;
  edge->blend = blend;
  edge->alpha = alpha * 1.7f;
}

}  // namespace

Ref<engine::Group> MapView::place(Battle& battle) {
  auto group = battle.map->group();
  group->y = topBar + battle.game.bheight;
  return group;
}

// The order matters: the layers come first because all the rest is drawn into them, and the
// reactor must exist before its number is shown. The level needs at least one path, whose last
// point is the reactor's place.
Field::Field(Battle& battle, std::unique_ptr<MapView> view)
    : battle_(battle), view_(std::move(view)), reactorPlace_(battle.level.paths.front().back()) {
  const Ref<engine::Group> ground = view_->place(battle);
  offset_ = ground->y;
  for (auto& layer : layers_) layer = ground->group();
  preload_ = std::make_unique<Preload>(battle, layer(Layer::ground));
  drawGround();
  roads_ = std::make_unique<Roads>(battle, battle.level.paths, layer(Layer::paths));
  drawPortals();
  reactor_ = std::make_unique<Reactor>(battle, reactorPlace_, layer(Layer::decals), layer(Layer::effects),
                                       layer(Layer::marks));
  showReactorHealth(battle.reactorHealth);
  drawFlashes();
}

// Stands here because the header only declares Preload, Reactor and Roads, and their owners need
// the full types to delete them.
Field::~Field() = default;

void Field::drawGround() {
  const auto& ground = layer(Layer::ground);
  if (!view_->hasOwnGround()) {
    auto texture = ground->image(
        battle_.isOnWhite() ? "images/look/ground_theme2.png" : "images/look/ground.png", 400, 720);
    // The screen's middle in field units; without the subtraction the texture would hang lower by
    // the offset.
    texture->moveTo(160, 240 - offset_);
    if (!battle_.rules.older.roads) drawWorld(texture);
  }
  if (battle_.isOnWhite()) return;
  const Color portalLight = battle_.game.theme.GC_wavetimerbar_clickable;
  addLight(ground, reactorPlace_, 420, engine::rgb(40, 110, 160), 0.2f)->blend = engine::Blend::additive;
  addLight(ground, battle_.level.paths.front().front(), 300, portalLight, 0.1f)->blend =
      engine::Blend::additive;
}

// Each world has its own light, and lies faintly below the field.
void Field::drawWorld(const Ref<engine::Image>& texture) {
  const auto world = shell::lookOf(battle_.level.identity);
  if (!world) return;
  const bool isWhite = battle_.isOnWhite();
  // The other themes have a light of their own.
  const bool isPlain = battle_.game.run.currenttheme == 1 && !battle_.game.run.halloweenstatus;
  const float strength = isPlain ? 1 : 0.6f;
  const auto& ground = layer(Layer::ground);
  if (!isWhite) {
    // Softens each part of the light: a part of 0.5 gives 0.7 at full strength and 0.82 at
    // strength 0.6, and a part of 1 stays 1.
    const auto tinted = [&](float part) { return 1 - 0.6f * strength * (1 - part); };
    texture->fill = {tinted(world->light.r), tinted(world->light.g), tinted(world->light.b)};
  }
  const float haze = isWhite ? 0.1f : 0.05f, clearness = isWhite ? 0.12f : world->isGlobe ? 0.2f : 0.36f;
  addLight(ground, middle, 900, world->light, haze * strength)->blend = battle_.glow();
  addPlanet(ground, *world, battle_.level.identity.level, battle_.glow(), clearness * strength);
}

void Field::drawPortals() {
  const auto& decals = layer(Layer::decals);
  const shell::ThemeColors& theme = battle_.game.theme;
  ringwavenext_ = decals->image("images/ringwavenext.png", 256, 256);
  const bool isColourful = battle_.game.pictureTheme() >= 3;
  ringwavenext_->fill = isColourful ? theme.GC_wavetimerbar_clickable : engine::rgb(88, 86, 214);
  if (battle_.rules.older.ringWave.glows) ringwavenext_->blend = battle_.glow();
  ringwavenext_->setScale(ringWaveScale);
  ringwavenext_->visible = false;

  std::vector<Point> places;
  // Paths may begin at the same point; such a point gets one portal and one glow, not one for each
  // path.
  for (const Path& path : battle_.level.paths) {
    if (std::find(places.begin(), places.end(), path.front()) == places.end()) places.push_back(path.front());
  }
  for (const Point place : places) {
    auto glow = decals->emitter("rectorhitcircleeffect.json");
    glow->moveTo(place.x, place.y);
    glow->design.startColor = glow->design.finishColor = battle_.roadColors().inner;
    portalGlows_.push_back(glow);
    auto portal = decals->image("images/look/portal.png", 56, 56);
    portal->moveTo(place.x, place.y);
    portals_.push_back(portal);
  }
}

void Field::drawFlashes() {
  const shell::Game& game = battle_.game;
  // Over the bars too.
  flashoverlay_ = battle_.specials->image("images/borderflash.png", game.width(), game.height());
  flashoverlay_->moveTo(160, 240);
  flashoverlay_->blend = battle_.glow();
  flashoverlay_->alpha = 0;
}

void Field::frame() {
  view_->frame();
  const double now = battle_.time->now();
  // 30 degrees a second, a full turn in 12 seconds. The remainder is taken in double, so a long
  // battle costs no precision.
  for (const auto& portal : portals_) portal->rotation = static_cast<float>(std::fmod(now * 0.03, 360));
  reactor_->frame(now);
  if (isLost_) burn();
  if (pushed_) swing(now - *pushed_);
  if (now > 0) {
    preload_.reset();
  } else if (preload_) {
    preload_->frame();
  }
}

void Field::showRingWave(int path) {
  const auto& older = battle_.rules.older.ringWave;
  const Point place = battle_.level.path(older.startsAtItsPortal ? path : 1).front();
  // An earlier wave may still be running out, and its transition would pull at the same picture
  // that starts again here.
  battle_.time->cancel(ringwavenext_);
  ringwavenext_->moveTo(place.x, place.y);
  ringwavenext_->setScale(ringWaveScale);
  ringwavenext_->alpha = 1;
  ringwavenext_->visible = true;
  if (older.isHeard) battle_.game.sounds->effect("newwaveboss", 2);
  view_->shake(place, MapView::Shock::wave);
  // Grows from 0.15 to 4, so the 256-unit picture goes from about 38 to 1024 units. Without fading
  // it keeps full alpha to the end, which is why the last step hides it.
  battle_.time->to(
      ringwavenext_, {{Property::alpha, older.fades ? 0 : 1}, {Property::xScale, 4}, {Property::yScale, 4}},
      {.ms = 1200, .delay = 2, .easing = older.fades ? Easing::outQuad : Easing::inQuad, .done = [this] {
         ringwavenext_->visible = false;
       }});
}

Ref<engine::Emitter> Field::burst(const char* design, Point place) {
  auto emitter = layer(Layer::effects)->emitter(design);
  emitter->moveTo(place.x, place.y);
  emitter->removeWhenDone = true;
  return emitter;
}

void Field::showReactorHealth(int left) { reactor_->showHealth(left); }

// The reactor itself lights up for each arrival, but the screen's edge only when its last flash is
// over. That takes 150 + 300 = 450 ms, so it stays at little more than two a second.
void Field::flashReactor(Color color) {
  reactor_->flash(color);
  // Many may arrive together, and flickering more than three times a second makes some people ill.
  if (flashoverlay_->alpha > 0) return;
  // A flash that has just been started can still have alpha 0 and get past the check; it is
  // replaced, not doubled.
  battle_.time->cancel(flashoverlay_);
  flashoverlay_->fill = color;
  battle_.time->to(
      flashoverlay_, {{Property::alpha, 1}},
      {.ms = 150, .easing = Easing::inQuad, .done = [this] {
         battle_.time->to(flashoverlay_, {{Property::alpha, 0}}, {.ms = 300, .easing = Easing::outQuad});
       }});
}

// Where many die, their stains would add up to a lamp: the oldest one there fades.
void Field::thinStains(Point place) {
  // Stains that have faded out removed themselves, and their refs are false. They must leave the
  // list before isNear reads a position.
  std::erase_if(stains_, [](const Ref<engine::Node>& stain) { return !stain; });
  const auto isNear = [place](const Ref<engine::Node>& stain) {
    return isWithin({stain->x, stain->y}, place, stainRadius);
  };
  if (std::count_if(stains_.begin(), stains_.end(), isNear) < stainsInOnePlace) return;
  const auto oldest = std::find_if(stains_.begin(), stains_.end(), isNear);
  battle_.time->cancel(*oldest);
  // The callback holds its own ref, because the list's entry is erased right below, before the
  // fade is over.
  battle_.time->to(*oldest, {{Property::alpha, 0}},
                   {.ms = 400, .done = [stain = *oldest] { stain->remove(); }});
  // Out of the count at once, though still fading, so the new stain brings a place that had five
  // back to five.
  stains_.erase(oldest);
}

void Field::splash(Point place, Color color, bool fades) {
  if (!battle_.rules.older.enemy.bodiesStay) thinStains(place);
  auto stain = layer(Layer::decals)
                   ->sprite({"images/quillmere/splashs.png", 64, 64}, {{"all", engine::frameRange(1, 64)}});
  stains_.push_back(stain);
  // Under the portals and the reactor.
  stain->toBack();
  stain->setFrame(battle_.game.engine.random(1, 64));
  stain->moveTo(place.x, place.y);
  stain->rotation = static_cast<float>(battle_.game.engine.random(1, 360));
  stain->fill = color;
  stain->blend = battle_.glow();
  stain->alpha = 0;
  stain->setScale(0.05f);
  // Halves the scale: 0.7 becomes 0.35, so a 64-unit frame is 22.4 units wide, about twice
  // stainRadius.
  const auto scaled = [](float alpha, float scale) {
    return std::array<std::pair<Property, float>, 3>{
        {{Property::alpha, alpha}, {Property::xScale, scale / 2}, {Property::yScale, scale / 2}}};
  };
  const auto shown = scaled(0.1f, 0.7f), gone = scaled(0, 0.65f);
  battle_.time->to(stain, {shown[0], shown[1], shown[2]}, {.ms = 360, .delay = 1, .easing = Easing::outQuad});
  if (!fades) return;
  // Starts 150 seconds later, long after the first transition has ended, so the two do not fight
  // over the same properties.
  battle_.time->to(
      stain, {gone[0], gone[1], gone[2]},
      {.ms = 6000, .delay = stainStays, .easing = Easing::outQuad, .done = [stain] { stain->remove(); }});
}

// Drifting lights: over the whole field in mystic mode, around the reactor of Sol's ninth world always.
void Field::startMysticEffect() {
  const shell::Game& game = battle_.game;
  const shell::LevelIdentity& level = battle_.level.identity;
  if (game.themedPictures == shell::Themed::none) return;
  // Tested before mystic mode: in this world the reactor's lights appear whether that mode is on
  // or not, and they take the place of its own.
  if (level.isIn(progress::sol) && level.world == 9) {
    halloweenfx_ = layer(Layer::decals)->emitter("crazyp.json");
    halloweenfx_->moveTo(reactorPlace_.x, reactorPlace_.y);
    halloweenfx_->alpha = 0.06f;
    halloweenfx_->design.maxParticles = game.hasNotch ? 120 : 80;
    halloweenfx_->design.tint({0, 0, 0});
  } else if (game.run.halloweenstatus) {
    halloweenfx_ = battle_.map->emitter(game.hasNotch ? "halloweenfx2.json" : "halloweenfx2b.json");
    halloweenfx_->moveTo(160, 240);
    halloweenfx_->alpha = 0.4f;
    halloweenfx_->design.tint(engine::rgb(158, 44, 255));
    halloweenfx_->design.sourceVarianceX = game.width() / 2;
    halloweenfx_->design.sourceVarianceY = (game.height() + game.topInset) / 2;
  } else {
    return;
  }
  halloweenfx_->blend = battle_.glow();
  // The counter lives behind a pointer because this lambda may not change its own copies. Colours
  // run from entry 1 to weaponTypes and start over; entry 0 is skipped. The check is needed since
  // blowUp() removes the emitter.
  battle_.time->every(lightStays, [this, number = std::make_shared<int>(0)] {
    if (halloweenfx_)
      halloweenfx_->design.tint(shell::palette::weapon[1 + (*number)++ % campaign::weaponTypes]);
  });
}

// The end.

void Field::blowUp() {
  const auto& older = battle_.rules.older.end;
  if (halloweenfx_) halloweenfx_->remove();
  reactor_->openRing();
  if (older.explodes) reactor_->explode();
  if (older.blowsUp) reactor_->blowUp();
  isLost_ = !older.roadsStay;
  view_->shake(reactorPlace_, MapView::Shock::end);
}

// Roads and portals go as the ring reaches them.
void Field::burn() {
  const float radius = ringRadius();
  // The roads are redrawn only when the ring's radius has changed; a ring still at 0 ends here
  // too.
  if (radius == burnt_) return;
  burnt_ = radius;
  roads_->burn(reactorPlace_, radius, reactor_->fire());
  const auto isLeft = [&](const engine::Node& node) {
    return !isWithin({node.x, node.y}, reactorPlace_, radius);
  };
  for (const auto& portal : portals_) portal->visible = isLeft(*portal);
  for (const auto& glow : portalGlows_) glow->visible = isLeft(*glow);
}

void Field::push() { pushed_ = battle_.time->now(); }

// The reach falls with the square of the time left: 5 units at first, 1.25 at 260 ms, 0 from 520
// ms on.
void Field::swing(double age) {
  constexpr double lasts = 520;
  constexpr float strongest = 5;
  const float left = std::max(0.f, 1 - static_cast<float>(age / lasts)), reach = strongest * left * left;
  const float turn = static_cast<float>(age) * 0.07f;
  for (const auto& layer : layers_) layer->moveTo(reach * std::sin(turn * 0.8f), reach * std::cos(turn));
  // Tested after the move: with nothing left the reach is 0, so the layers are back at their
  // origin before the swing ends.
  if (left == 0) pushed_.reset();
}

float Field::ringRadius() const { return reactor_->ringRadius(); }
void Field::hideRing() { reactor_->hideRing(); }

}  // namespace battle
