/*
 * Runs a Box2D world behind the handles Body and TouchJoint, with content units and degrees
 * outside, metres and radians inside. User data leads from Box2D's objects back to their handles.
 * While Box2D steps, its world is locked, so contacts are only queued; step() hands them to
 * onContact afterwards. A handle whose Box2D object is gone holds null, and its methods then do
 * nothing or answer from the options.
 */
#include "engine/physics.h"

#include <box2d/box2d.h>

#include <deque>
#include <numbers>

namespace engine {
namespace {

constexpr float unitsPerMetre = 30;  // Box2D is made for things between 0.1 and 10 metres
constexpr int velocityIterations = 256, positionIterations = 128;
constexpr float dragFrequency = 12;  // how tightly a dragged body follows its target
// In metres a second, above what a finger can do: what it presses against a wall lies still there.
constexpr float slowestBounce = 40;
constexpr float radiansPerDegree = std::numbers::pi_v<float> / 180;

b2Vec2 toBox(Point p) { return {p.x / unitsPerMetre, p.y / unitsPerMetre}; }
Point fromBox(b2Vec2 p) { return {p.x * unitsPerMetre, p.y * unitsPerMetre}; }

class BoxBody final : public Body {
 public:
  BoxBody(b2World& world, const BodyOptions& options, const b2Shape& shape) {
    options_ = options;
    b2BodyDef body;
    body.type = options.dynamic ? b2_dynamicBody : b2_staticBody;
    body.position = toBox({options.x, options.y});
    body.angle = options.rotation * radiansPerDegree;
    body.fixedRotation = options.fixedRotation;
    body.bullet = options.bullet;
    body.allowSleep = false;
    body.userData.pointer = reinterpret_cast<uintptr_t>(this);
    box = world.CreateBody(&body);

    b2FixtureDef fixture;
    // Box2D copies the shape, so the local ones in circle() and rectangle() may go.
    fixture.shape = &shape;
    fixture.density = 1;
    fixture.friction = options.friction;
    fixture.restitution = options.bounce;
    fixture.restitutionThreshold = slowestBounce;
    fixture.isSensor = options.sensor;
    fixture.filter.categoryBits = options.category;
    fixture.filter.maskBits = options.mask;
    box->CreateFixture(&fixture);
  }

  static BoxBody* of(b2Fixture* fixture) {
    return reinterpret_cast<BoxBody*>(fixture->GetBody()->GetUserData().pointer);
  }

  bool isAlive() const override { return box; }
  Point position() const override {
    return box ? fromBox(box->GetPosition()) : Point{options_.x, options_.y};
  }
  void setPosition(Point position) override {
    if (!box) return;
    box->SetTransform(toBox(position), box->GetAngle());
    // Else the body would leave the new place with its old speed.
    box->SetLinearVelocity({0, 0});
  }
  void setActive(bool active) override {
    if (box) box->SetEnabled(active);
  }
  void remove() override {
    // DestroyBody reports the end of touching contacts while it runs, so note() can queue a body
    // whose `box` is already null.
    if (box) box->GetWorld()->DestroyBody(std::exchange(box, nullptr));
  }

  b2Body* box;  // none once the body has been removed
};

class BoxJoint final : public TouchJoint {
 public:
  BoxJoint(b2Body* ground, b2Body* body, Point target, float maxForce, float damping) {
    // Dragging a removed body gives a joint that is dead from the start.
    if (!body) return;
    b2MouseJointDef options;
    options.bodyA = ground;
    options.bodyB = body;
    // Box2D fixes the grip at this first target. With the finger's point here, the body would be
    // held at that distance and not pulled to it.
    options.target = body->GetPosition();  // where the body is held
    options.maxForce = maxForce;
    options.userData.pointer = reinterpret_cast<uintptr_t>(this);
    // The stiffness grows with the body's mass, so heavy and light ones follow alike until
    // maxForce limits the pull.
    b2LinearStiffness(options.stiffness, options.damping, dragFrequency, damping, ground, body);
    joint = static_cast<b2MouseJoint*>(body->GetWorld()->CreateJoint(&options));
    joint->SetTarget(toBox(target));
  }

  bool isAlive() const override { return joint; }
  void setTarget(Point target) override {
    if (joint) joint->SetTarget(toBox(target));
  }
  void remove() override {
    // DestroyJoint does not call SayGoodbye, so the pointer is cleared here.
    if (joint) joint->GetBodyB()->GetWorld()->DestroyJoint(std::exchange(joint, nullptr));
  }

  b2MouseJoint* joint = nullptr;  // none once the joint or its body has been removed
};

// Bodies stay in the world without a handle, and handles may outlive the world.
class BoxWorld final : public PhysicsWorld, b2ContactListener, b2DestructionListener {
 public:
  BoxWorld() : world_({0, 0}) {
    world_.SetContactListener(this);
    world_.SetDestructionListener(this);
    const b2BodyDef nowhere;
    ground_ = world_.CreateBody(&nowhere);
  }

  ~BoxWorld() override {
    // Removing bodies ends contacts, which nobody is to hear of now. The destruction listener
    // stays: it clears the joints of handles that outlive the world.
    world_.SetContactListener(nullptr);
    for (const auto& body : bodies_) body->remove();
  }

  Ref<Body> circle(float radius, const BodyOptions& options) override {
    b2CircleShape shape;
    shape.m_radius = radius / unitsPerMetre;
    return add(options, shape);
  }

  Ref<Body> rectangle(float width, float height, const BodyOptions& options) override {
    b2PolygonShape shape;
    // SetAsBox wants half the sides: a width of 60 units becomes 1 metre.
    shape.SetAsBox(width / 2 / unitsPerMetre, height / 2 / unitsPerMetre);
    return add(options, shape);
  }

  Ref<TouchJoint> drag(const Ref<Body>& body, Point target, float maxForce, float damping) override {
    // The body must come from this world, as Box2D joins it to this world's ground_.
    return joints_.emplace_back(
        make<BoxJoint>(ground_, static_cast<BoxBody&>(*body).box, target, maxForce, damping));
  }

  void step(double seconds) override {
    std::erase_if(bodies_, [](const auto& body) { return !body; });
    std::erase_if(joints_, [](const auto& joint) { return !joint; });
    world_.Step(float(seconds), velocityIterations, positionIterations);
    // Each leaves before its turn: when a listener throws, the others come with the next step.
    while (!contacts_.empty()) {
      // A copy, because the listener may remove or disable bodies. The ends of their contacts join
      // the queue and are told in this same loop.
      const Contact contact = contacts_.front();
      contacts_.pop_front();
      if (onContact) onContact(contact);
    }
  }

 private:
  Ref<Body> add(const BodyOptions& options, const b2Shape& shape) {
    return bodies_.emplace_back(make<BoxBody>(world_, options, shape));
  }

  void note(b2Contact* contact, bool began) {
    // The references keep both handles until the listener has run, even if a body is removed
    // before. Box2D chooses which is first, so a listener has to check both.
    contacts_.push_back({Ref<Body>(BoxBody::of(contact->GetFixtureA())),
                         Ref<Body>(BoxBody::of(contact->GetFixtureB())), began});
  }
  void BeginContact(b2Contact* contact) override { note(contact, true); }
  void EndContact(b2Contact* contact) override { note(contact, false); }

  // A removed body takes its joints with it.
  void SayGoodbye(b2Joint* joint) override {
    reinterpret_cast<BoxJoint*>(joint->GetUserData().pointer)->joint = nullptr;
  }
  void SayGoodbye(b2Fixture*) override {}

  b2World world_;
  // Has no shape and touches nothing; it is the fixed end that each mouse joint needs.
  b2Body* ground_;
  std::vector<Ref<BoxBody>> bodies_;
  std::vector<Ref<BoxJoint>> joints_;
  std::deque<Contact> contacts_;
};

}  // namespace

std::unique_ptr<PhysicsWorld> makePhysicsWorld() { return std::make_unique<BoxWorld>(); }

}  // namespace engine
