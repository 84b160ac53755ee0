// Touches and taps. The mouse is a finger.
#pragma once

#include <functional>

#include "engine/geometry.h"
#include "engine/ref.h"

namespace engine {

class Node;

enum class TouchPhase { began, moved, ended, cancelled };

struct TouchEvent {
  TouchPhase phase = TouchPhase::began;
  int id = 0;
  float x = 0, y = 0;            // on the screen
  float xStart = 0, yStart = 0;  // where this touch began
  Ref<Node> target;              // the object whose listener is called
  double time = 0;               // engine time in ms

  bool isRelease() const { return phase == TouchPhase::ended || phase == TouchPhase::cancelled; }
};

struct TapEvent {
  int count = 1;  // a double tap arrives as 1, then as 2
  float x = 0, y = 0;
  Ref<Node> target;
};

// True: handled, the event stops here. False: it goes on to the group, then to what lies behind.
using TouchListener = std::function<bool(const TouchEvent&)>;
using TapListener = std::function<bool(const TapEvent&)>;

}  // namespace engine
