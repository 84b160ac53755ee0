/*
 * Draws a star system's worlds on a tile map and moves the selector between them. The constructor
 * builds the selector and then the planets in world order, so world n is planets_[n - 1]. Taps are
 * reported through actions_, and the selector moves when select() is called. bringForward() lends
 * the chosen planet, the selector and its lines to an overlay, and putBack() flies them home. As
 * long as forward_ holds them, taps and drags on the map are used up without effect.
 */
#include "dormant/planet_view.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "shell/sound.h"

namespace dormant {

using engine::Blend;
using engine::Easing;
using engine::Point;
using engine::Property;
using engine::rgb;

namespace {

constexpr float mapScale = 0.5f;
constexpr engine::Color lineColor = rgb(38, 86, 205);
constexpr const char* movingForward = "moveplanet";
const std::string folder = "images/levelmenu/levelselection/";

Ref<engine::Image> addGlowing(const Ref<Group>& parent, const std::string& file, float size) {
  auto image = parent->image(folder + file, size, size);
  image->blend = Blend::additive;
  return image;
}

}  // namespace

// Touch handlers capture `this`, so the view must stay at its address as long as the nodes can be
// touched. map_ has to be declared before layer_, which is taken from it.
PlanetView::PlanetView(shell::Game& game, const Ref<Group>& view, const Ref<engine::Timeline>& time,
                       const SystemInfo& system, Actions actions)
    : game_(game),
      time_(time),
      actions_(std::move(actions)),
      map_(game.engine, view,
           "maps/systems/galaxy_" + std::to_string(game.record.position.galaxy) + "_system_" +
               std::to_string(game.record.position.system) + ".json",
           mapScale),
      layer_(map_.layer("Planets")),
      chosen_(game.record.position.world) {
  map_.tracking = 0.08f;
  map_.all->name = "map";
  map_.all->onTouch = [this](const engine::TouchEvent& touch) { return drag(touch); };
  addSelector();
  for (size_t i = 0; i < system.worlds.size(); ++i) addPlanet(static_cast<int>(i) + 1, system.worlds[i]);

  const Planet& chosen = planets_.at(chosen_ - 1);
  for (const Ref<engine::Node>& node : {Ref<engine::Node>(selector_), ringWave_, across_, down_})
    node->moveTo(chosen.place.x, chosen.place.y);
  chosen.ring->visible = false;
  // The journey begins at the lower end.
  map_.focus = {map_.size().width / 2, 0.9f * map_.size().height + game.top()};
  map_.lookAtFocus();
}

void PlanetView::addSelector() {
  auto addLine = [&](Point end) {
    // Drawn from -end to end, so the node's position is the line's middle: across_ is 3200 long
    // and select() need change its y alone, down_ is 4800 long and needs its x alone.
    auto line = layer_->line({{-end.x, -end.y}, end}, 3, lineColor);
    line->blend = Blend::additive;
    line->alpha = 0.25f;
    return line;
  };
  across_ = addLine({1600, 0});
  down_ = addLine({0, 2400});
  ringWave_ = addGlowing(layer_, "ringwave.png", 256);
  ringWave_->alpha = 0;
  selector_ = layer_->group();
  selector_->setScale(0.7f);
  outerRing_ = addGlowing(selector_, "planetselection_outerRing.png", 256);
  innerRing_ = addGlowing(selector_, "planetselection_innerRing.png", 256);
}

// Worlds must be added in ascending order from 1, since a planet's index and its way from the one
// before depend on it. A map without the place is an error and throws.
void PlanetView::addPlanet(int world, const WorldInfo& info) {
  const auto place = map_.place("planet" + std::to_string(world));
  if (!place) throw std::runtime_error("the map has no place for world " + std::to_string(world));
  const progress::World* state =
      game_.record.world({game_.record.position.galaxy, game_.record.position.system, world});
  // A world the record does not know counts as locked.
  Planet planet{.all = layer_->group(), .place = *place, .isOpen = state && state->unlocked};
  planet.all->moveTo(place->x, place->y);

  if (planet.isOpen) planet.all->emitter("planetglow.json");
  planet.ring = addGlowing(planet.all, "planetselection_inactive.png", 256);
  planet.ring->setScale(0.6f);
  planet.ring->alpha = 0.35f;
  const std::string sheet = folder + "galaxy_" + std::to_string(game_.record.position.galaxy) + "_system_" +
                            std::to_string(game_.record.position.system) + "_planetsheet" +
                            (planet.isOpen ? "" : "_locked") + ".png";
  planet.all->sprite({sheet, 256, 256}, {{"planets", engine::frameRange(1, 16)}})->setFrame(world);
  addInfo(planet, info);
  if (planet.isOpen) {
    // The pictures reach far over their neighbours; a finger is meant for the planet itself.
    auto reach = planet.all->circle(62);
    reach->name = "planet" + std::to_string(world);
    reach->alpha = 0;
    reach->hitTestable = true;
    reach->onTap = [this, world](const engine::TapEvent& tap) {
      if (!game_.lock.isOpen() || !forward_.empty()) return true;
      game_.timewithoutpush = game_.engine.device->seconds();
      actions_.choose(world);
      if (tap.count == 2) actions_.openLevels();
      return true;
    };
    // Done before push_back, while back() is still the planet before; a locked planet gets no way.
    if (world > 1) addWay(planets_.back(), planet);
  }
  planets_.push_back(std::move(planet));
}

void PlanetView::addInfo(const Planet& planet, const WorldInfo& info) {
  auto box =
      planet.all->sprite({folder + "planetinfobox.png", 140, 128}, {{"planetbox", engine::frameRange(1, 2)}});
  box->moveTo(48, -64);
  box->setFrame(planet.isOpen ? 2 : 1);

  auto addText = [&](const std::string& text, float x, float y, engine::Color color) {
    auto line = planet.all->text(text, {.size = 12, .color = color, .embossed = true});
    line->anchorX = 0;
    line->moveTo(x, y);
  };
  constexpr float left = -6;
  addText(info.name, left, -92, {});
  addText(info.type, left, -77, {});
  addText("Colonies:", left, -62, {});
  addText(std::to_string(info.levelNames.size()), 64, -62, rgb(110, 160, 255));
  planet.isOpen ? addText("Unlocked", left, -47, {0, 1, 0}) : addText("Locked", left, -47, {1, 0, 0});
}

// An arrow beside the planet before it points at an open planet, and a line leads there.
void PlanetView::addWay(const Planet& from, Planet& to) {
  const Point way = to.place - from.place;
  const float length = std::hypot(way.x, way.y);
  constexpr float besidePlanet = 86;
  auto line = layer_->line({{0, 0}, way}, 3, lineColor);
  line->moveTo(from.place.x, from.place.y);
  auto arrow = layer_->image(folder + "arrows.png", 32, 48);
  arrow->setScale(0.6f);
  const Point place = from.place + way * (besidePlanet / length);
  arrow->moveTo(place.x, place.y);
  // The picture points up when unturned: a way to the right has the angle 0 and needs 90 degrees,
  // a way straight up has -90 and needs none.
  arrow->rotation = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float> + 90;
  to.way = {line, arrow};
  for (const auto& node : to.way) {
    node->blend = Blend::additive;
    node->toBack();
  }
}

// Steps are counted per call, not by time: the inner ring takes 360 calls for a turn, the outer
// one 180 the other way. They go on turning in the overlay.
void PlanetView::frame() {
  map_.updateView();
  innerRing_->rotation = innerRing_->rotation <= -359 ? 0 : innerRing_->rotation - 1;
  outerRing_->rotation = outerRing_->rotation >= 358 ? 0 : outerRing_->rotation + 2;
}

// The map runs five times as far as the finger. Beyond its ends it springs back.
bool PlanetView::drag(const engine::TouchEvent& touch) {
  if (touch.phase == engine::TouchPhase::began) {
    if (!game_.lock.isOpen() || !forward_.empty()) return true;
    game_.timewithoutpush = game_.engine.device->seconds();
    dragStart_ = map_.focus.y;
    game_.engine.stage->setFocus(map_.all, touch.id);
    isDragged_ = true;
  } else if (isDragged_) {
    // Reckoned from the start of the drag, so springing back does not add up. A finger 10 further
    // down moves the focus 50 up.
    map_.focus.y = dragStart_ - 5 * (touch.y - touch.yStart);
    keepInside();
    isDragged_ = !touch.isRelease();
    if (touch.isRelease()) game_.engine.stage->setFocus({}, touch.id);
  }
  return true;
}

// With game_.top() at 0 and a map 2000 high, the focus may lie between 240 and 2000: reaching 240
// sets it to 436, reaching 2000 sets it to 1804.
void PlanetView::keepInside() {
  constexpr float spring = 196;
  const float top = 240 - 2 * game_.top(), bottom = map_.size().height - 2 * game_.top();
  if (map_.focus.y <= top) map_.focus.y = top + spring;
  if (map_.focus.y >= bottom) map_.focus.y = bottom - spring;
}

// `world` counts from 1, and a number without a planet throws. Flights of an earlier call are
// cancelled first, or both would pull at the same nodes.
void PlanetView::select(int world) {
  constexpr const char* tag = "selector";
  time_->cancel(tag);
  game_.sounds->effect("worldSelection");
  const Planet& planet = planets_.at(world - 1);
  const Point place = planet.place;
  // 0.4 ms for each unit across and down: 300 across and 200 down take 200 ms. The growing back to
  // 0.7 waits for that long.
  const double ms = 0.4 * (std::abs(selector_->x - place.x) + std::abs(selector_->y - place.y));
  time_->to(selector_, {{Property::xScale, 0.4f}, {Property::yScale, 0.4f}}, {.ms = 260, .tag = tag});
  time_->to(selector_, {{Property::xScale, 0.7f}, {Property::yScale, 0.7f}},
            {.ms = 260, .delay = ms, .tag = tag});
  time_->to(selector_, {{Property::x, place.x}, {Property::y, place.y}}, {.ms = ms, .tag = tag});
  across_->alpha = down_->alpha = 0.35f;
  time_->to(across_, {{Property::y, place.y}, {Property::alpha, 0.25f}}, {.ms = ms, .tag = tag});
  time_->to(down_, {{Property::x, place.x}, {Property::alpha, 0.25f}}, {.ms = ms, .tag = tag});
  ringWave_->moveTo(place.x, place.y);
  ringWave_->setScale(0.3f);
  ringWave_->alpha = 1;
  time_->to(ringWave_, {{Property::xScale, 1.5f}, {Property::yScale, 1.5f}, {Property::alpha, 0}},
            {.ms = 360, .easing = Easing::outQuad, .tag = tag});

  // The old ring is shown before the new one is hidden, so that choosing the same planet again
  // leaves its ring hidden.
  planets_[chosen_ - 1].ring->visible = true;
  chosen_ = world;
  planet.ring->visible = false;
}

void PlanetView::setOthersVisible(bool visible) {
  for (size_t i = 0; i < planets_.size(); ++i) {
    if (static_cast<int>(i) != chosen_ - 1) planets_[i].all->visible = visible;
    for (const auto& node : planets_[i].way) node->visible = visible;
  }
}

void PlanetView::bringForward(const Ref<Group>& overlay, Point corner) {
  time_->cancel(movingForward);
  time_->cancel("selector");
  // Brings home whatever an earlier call left in an overlay. Without it across_->x and down_->y
  // would be read as overlay places and kept as map places.
  returnToMap();
  setOthersVisible(false);
  const Planet& planet = planets_[chosen_ - 1];
  const Point place = planet.place;
  forward_ = {{across_, {across_->x, place.y}, 1, 0.8f},
              {down_, {place.x, down_->y}, 1, 0.8f},
              {selector_, place, 0.7f, 0.5f},
              {planet.all, place, 1, 1}};
  for (const Moving& moving : forward_) {
    // Must be read before insert() changes the parent. The start scale keeps the size seen on the
    // map: the planet goes from 0.5 to 1, the selector from 0.35 to 0.5.
    const Point onScreen = moving.node->parent()->toStage(moving.place);
    overlay->insert(moving.node);
    moving.node->moveTo(onScreen.x, onScreen.y);
    moving.node->setScale(moving.scale * mapScale);
    time_->to(moving.node,
              {{Property::x, corner.x},
               {Property::y, corner.y},
               {Property::xScale, moving.forward},
               {Property::yScale, moving.forward}},
              {.ms = 200, .delay = 1, .easing = Easing::outQuad, .tag = movingForward});
  }
}

// The nodes stay in the overlay until the flight is over, 750 ms with the delay, so taps and drags
// stay blocked until then. The flights last equally long, and the end of the last one brings the
// whole list home.
void PlanetView::putBack() {
  time_->cancel(movingForward);
  for (const Moving& moving : forward_) {
    const Point onScreen = layer_->toStage(moving.place);
    const bool isLast = &moving == &forward_.back();
    time_->to(
        moving.node,
        {{Property::x, onScreen.x},
         {Property::y, onScreen.y},
         {Property::xScale, moving.scale * mapScale},
         {Property::yScale, moving.scale * mapScale}},
        {.ms = 200, .delay = 550, .easing = Easing::inQuad, .tag = movingForward, .done = [this, isLast] {
           if (isLast) returnToMap();
         }});
  }
}

// With nothing forward this just makes the planets and their ways visible.
void PlanetView::returnToMap() {
  for (const Moving& moving : forward_) {
    layer_->insert(moving.node);
    moving.node->moveTo(moving.place.x, moving.place.y);
    moving.node->setScale(moving.scale);
  }
  forward_.clear();
  setOthersVisible(true);
}

}  // namespace dormant
