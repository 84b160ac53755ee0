// The battlefield: ground, paths, portals and reactor, and the layers in which everything stands on it.
//
// All that plays on the field uses its units. The field lies 24 units plus the notch lower than the screen;
// only touches and what hangs on the HUD need `toField` and `toScreen`.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "battle/geometry.h"
#include "engine/display.h"
#include "engine/timeline.h"

namespace battle {

using engine::Color;
using engine::Ref;

class Battle;
class Preload;
class Reactor;
class Roads;

struct ColorPair {
  Color inner, outer;
};

// From back to front.
enum class Layer {
  ground,     // texture, craters
  platforms,  // under the weapons
  paths,
  decals,  // stains of dead enemies; portals and reactor
  rings,   // pulses of the ring weapons
  weapons,
  enemies,
  effects,  // shots, beams, explosions
  marks,    // range circles, selection, drag preview
  count
};

// How the field lies in the battle's view. Today's stands still; older forms of the battle move it under a
// camera.
class MapView {
 public:
  virtual ~MapView() = default;
  // The group that gets the layers, somewhere in Battle::map.
  virtual Ref<engine::Group> place(Battle& battle);
  virtual void frame() {}
  virtual bool hasOwnGround() const { return false; }  // in place of the texture
  // Something shakes the ground: a shot that does not kill, a wave that enters, the reactor's end.
  enum class Shock { shot, wave, end };
  virtual void shake(Point /*inField*/, Shock) {}
};

class Field {
 public:
  Field(Battle& battle, std::unique_ptr<MapView> view);
  ~Field();

  const Ref<engine::Group>& layer(Layer layer) const { return layers_[static_cast<size_t>(layer)]; }
  Point toField(Point onScreen) const { return {onScreen.x, onScreen.y - offset_}; }
  Point toScreen(Point inField) const { return {inField.x, inField.y + offset_}; }
  Point reactor() const { return reactorPlace_; }

  void frame();
  void shake(Point place, MapView::Shock shock) { view_->shake(place, shock); }

  Ref<engine::Emitter> burst(const char* design, Point place);  // particles that come once

  void showRingWave(int path);       // a wave enters here, path 1 to 4
  void showReactorHealth(int left);  // 0: no number
  void flashReactor(Color color);    // an enemy has reached it; the screen's edge flashes too
  void splash(Point place, Color color, bool fades = true);  // stain of a dead enemy
  void startMysticEffect();                                  // with the first tap, where there is one
  void push();                                               // the ground shakes for a moment

  // The reactor is lost: the blast opens, and a ring grows from the reactor and burns the roads away.
  void blowUp();
  float ringRadius() const;  // of that ring, for what it touches
  void hideRing();

 private:
  void drawGround();
  void drawWorld(const Ref<engine::Image>& texture);
  void drawPortals();
  void drawFlashes();
  void thinStains(Point place);
  void burn();
  void swing(double age);

  Battle& battle_;
  std::unique_ptr<MapView> view_;
  std::array<Ref<engine::Group>, static_cast<size_t>(Layer::count)> layers_;
  Point reactorPlace_;
  float offset_ = 24;
  std::unique_ptr<Roads> roads_;
  bool isLost_ = false;
  float burnt_ = 0;                   // the ring's radius when the roads were last drawn
  std::optional<double> pushed_;      // when
  std::unique_ptr<Preload> preload_;  // until the first tap
  std::vector<Ref<engine::Image>> portals_;
  std::unique_ptr<Reactor> reactor_;
  Ref<engine::Image> ringwavenext_;   // runs out from a portal when a wave enters
  Ref<engine::Image> flashoverlay_;   // at the screen's edges
  Ref<engine::Emitter> halloweenfx_;  // of mystic mode, and of Sol's ninth world
  std::vector<Ref<engine::Emitter>> portalGlows_;
  std::vector<Ref<engine::Node>> stains_;  // oldest first
};

}  // namespace battle
