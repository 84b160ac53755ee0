#include "engine/touches.h"

#include <algorithm>
#include <cmath>

#include "engine/matrix.h"

namespace engine {
namespace {

constexpr double doubleTapMs = 300;
constexpr float tapReach = 10;        // a finger that strays farther drags
constexpr float doubleTapReach = 20;  // between two taps that belong together

bool isNear(Point a, Point b, float reach) { return std::hypot(a.x - b.x, a.y - b.y) <= reach; }

}  // namespace

Touches::Touches(StageImpl& stage, Clock& clock) : stage_(stage), clock_(clock) {
  stage.onSetFocus = [this](const Ref<Node>& object, int id) {
    if (Finger* finger = find(id)) finger->focus = object;
  };
}

bool Touches::isUnder(const Node& node, Point place) {
  const Matrix matrix = node.toRoot();
  return matrix.area() != 0 && node.localBounds().contains(matrix.inverse()(place));
}

Touches::Finger* Touches::find(int id) {
  const auto found =
      std::find_if(fingers_.begin(), fingers_.end(), [&](const Finger& f) { return f.id == id; });
  return found == fingers_.end() ? nullptr : &*found;
}

// Hidden objects are out of reach, with all that they hold, except for what says otherwise. What has no
// listener lets the touch through.
bool Touches::collect(const Ref<Node>& node, Point place, bool isReachable, bool isHeard,
                      Nodes& found) const {
  const bool isVisible = node->visible && node->alpha > 0;
  if (!isVisible && node->parent() == stage_.scenes.get()) return false;  // a hidden scene
  isReachable = node->hitTestable || (isReachable && isVisible);
  isHeard = isHeard || node->onTouch || node->onTap;

  bool isHit = false;
  if (const auto* group = dynamic_cast<const Group*>(node.get())) {
    if (group->clip.width > 0 && !isUnder(*group, place)) return false;
    const auto& children = group->children();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
      isHit |= collect(*child, place, isReachable, isHeard, found);
    }
  } else {
    isHit = isReachable && isHeard && isUnder(*node, place);
  }
  if (isHit && (node->onTouch || node->onTap)) found.push_back(node);
  return isHit;
}

Touches::Nodes Touches::nodesAt(Point place, const Nodes& layers) const {
  Nodes found;
  for (const auto& layer : layers) collect(layer, place, true, false, found);
  return found;
}

void Touches::tell(TouchPhase phase, const Finger& finger, const Nodes& nodes) {
  const Point place = finger.place, start = finger.start;
  TouchEvent event{phase, finger.id, place.x, place.y, start.x, start.y, {}, clock_.now()};
  for (const auto& node : nodes) {
    if (!node || !node->onTouch) continue;
    event.target = node;
    bool isHandled = true;                         // also when the listener fails
    const TouchListener listener = node->onTouch;  // it may remove or replace itself
    clock_.guard([&] { isHandled = listener(event); });
    if (isHandled) return;
  }
}

void Touches::touch(TouchPhase phase, Point place, int id) {
  advance();
  if (phase == TouchPhase::began) {
    release(TouchPhase::cancelled, id);
    fingers_.push_back({id, place, place});
  }
  Finger* finger = find(id);
  if (!finger) return;
  finger->place = place;
  finger->hasMoved |= !isNear(place, finger->start, tapReach);
  if (phase == TouchPhase::ended || phase == TouchPhase::cancelled) {
    release(phase, id);
  } else {
    const Finger now = *finger;
    tell(phase, now, now.focus ? Nodes{now.focus} : nodesAt(place, {stage_.root()}));
  }
}

// An alert that opens over the touch is no part of it.
void Touches::release(TouchPhase phase, int id) {
  const Finger* found = find(id);
  if (!found) return;
  const Finger finger = *found;
  const bool isCancelled = phase == TouchPhase::cancelled;
  const Nodes under = isCancelled ? nodesAt(finger.place, {stage_.top, stage_.scenes, stage_.behind})
                                  : nodesAt(finger.place, {stage_.root()});
  tell(phase, finger, finger.focus ? Nodes{finger.focus} : under);
  std::erase_if(fingers_, [&](const Finger& other) { return other.id == id; });
  if (!isCancelled && !finger.hasMoved) tap(finger.place, under);
}

// Whoever took the touch, a tap has a search of its own. It is meant for what lay there before the release:
// it ends at what the release has put over it.
void Touches::tap(Point place, const Nodes& before) {
  const bool isNext =
      clock_.now() - lastTap_.time <= doubleTapMs && isNear(place, lastTap_.place, doubleTapReach);
  lastTap_ = {clock_.now(), place, isNext ? lastTap_.count + 1 : 1};
  TapEvent event{lastTap_.count, place.x, place.y, {}};
  for (const auto& node : nodesAt(place, {stage_.root()})) {
    if (!node || !node->onTap) continue;
    if (std::find(before.begin(), before.end(), node) == before.end()) return;
    event.target = node;
    bool isHandled = true;
    const TapListener listener = node->onTap;
    clock_.guard([&] { isHandled = listener(event); });
    if (isHandled) return;
  }
}

void Touches::advance() {
  if (!std::exchange(isCancelling_, false)) return;
  while (!fingers_.empty()) release(TouchPhase::cancelled, fingers_.front().id);
}

}  // namespace engine
