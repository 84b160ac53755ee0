// A small 2D world without gravity: fixed shapes, moving circles and their contacts.
#pragma once

#include <functional>
#include <memory>

#include "engine/geometry.h"
#include "engine/ref.h"

namespace engine {

struct BodyOptions {
  bool dynamic = false;
  bool sensor = false;
  bool fixedRotation = true;
  bool bullet = false;  // continuous collision
  float friction = 0.2f, bounce = 0.1f;
  float x = 0, y = 0, rotation = 0;
  // Two bodies meet only when each one's mask holds the other's category.
  unsigned short category = 1, mask = 0xffff;
  int id = 0;  // free for the caller
};

class Body : public Counted {
 public:
  virtual Point position() const = 0;
  virtual void setPosition(Point position) = 0;
  virtual void setActive(bool active) = 0;
  virtual void remove() = 0;
  const BodyOptions& options() const { return options_; }

 protected:
  BodyOptions options_;
};

// Pulls a moving body towards a point, with a limited force.
class TouchJoint : public Counted {
 public:
  virtual void setTarget(Point target) = 0;
  virtual void remove() = 0;
};

struct Contact {
  Ref<Body> first, second;
  bool began = true;  // false: it ended
};

// Bodies may be changed in the contact listener: it runs after the step.
class PhysicsWorld {
 public:
  virtual ~PhysicsWorld() = default;
  virtual Ref<Body> circle(float radius, const BodyOptions& options) = 0;
  virtual Ref<Body> rectangle(float width, float height, const BodyOptions& options) = 0;
  virtual Ref<TouchJoint> drag(const Ref<Body>& body, Point target, float maxForce, float damping) = 0;
  virtual void step(double seconds) = 0;
  std::function<void(const Contact&)> onContact;
};

std::unique_ptr<PhysicsWorld> makePhysicsWorld();

}  // namespace engine
