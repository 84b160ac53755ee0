// Finds out who gets a touch. The game sees only its events.
#pragma once

#include <vector>

#include "engine/clock.h"
#include "engine/stage_impl.h"
#include "engine/touch.h"

namespace engine {

class Touches {
 public:
  Touches(StageImpl& stage, Clock& clock);

  // Moves and releases of a finger that is not down count for nothing.
  void touch(TouchPhase phase, Point place, int id);
  // Ends every touch under way with "cancelled", in the next frame or before the next touch: never inside the
  // callback that caused it.
  void cancelAll() { isCancelling_ = true; }
  void advance();  // once a frame

 private:
  struct Finger {
    int id;
    Point start, place;
    Ref<Node> focus;
    bool hasMoved = false;  // too far for a tap
  };
  using Nodes = std::vector<Ref<Node>>;

  static bool isUnder(const Node& node, Point place);
  Finger* find(int id);
  // Everything with a listener under a point, in the order in which it is asked.
  Nodes nodesAt(Point place, const Nodes& layers) const;
  bool collect(const Ref<Node>& node, Point place, bool isReachable, bool isHeard, Nodes& found) const;
  void tell(TouchPhase phase, const Finger& finger, const Nodes& nodes);
  void release(TouchPhase phase, int id);
  void tap(Point place, const Nodes& nodes);

  StageImpl& stage_;
  Clock& clock_;
  std::vector<Finger> fingers_;
  bool isCancelling_ = false;

  struct {
    double time = -1e9;
    Point place;
    int count = 0;
  } lastTap_;
};

}  // namespace engine
