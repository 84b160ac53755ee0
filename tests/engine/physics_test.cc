/*
 * Tests a world of rectangles and circles by what can be seen from outside: positions, contacts
 * and whether handles still hold. The fixture builds one fixed road and writes contacts into a
 * shared log, which a test reads and empties between its stages. The usual course is to set
 * positions or targets, step the world by sixtieths of a second, and then look.
 */
#include "engine/physics.h"

#include <gtest/gtest.h>

#include <string>

namespace engine {
namespace {

// A road of twelve units' width along x = 0 ... 200, y = 100, and a circle that a finger drags.
class PhysicsTest : public testing::Test {
 protected:
  // Each value is a single bit, so a mask is a sum of them. The 46 used below is 32 + 8 + 4 + 2:
  // it contains tower and road, but neither finger nor platform.
  enum : unsigned short { finger = 1, road = 8, platform = 16, tower = 32 };
  PhysicsTest() {
    world->rectangle(200, 12, {.x = 100, .y = 100, .category = road, .mask = finger | platform, .id = 1});
    world->onContact = [this](const Contact& contact) {
      // Sorting the two ids makes the entry independent of the order within the pair: " +12" is a
      // contact that began between bodies 1 and 2.
      const int first = contact.first->options().id, second = contact.second->options().id;
      log += (contact.began ? " +" : " -") + std::to_string(std::min(first, second)) +
             std::to_string(std::max(first, second));
    };
  }
  void steps(int count) {
    for (int i = 0; i < count; ++i) world->step(1 / 60.0);
  }
  std::string happened() { return std::exchange(log, {}); }

  std::unique_ptr<PhysicsWorld> world = makePhysicsWorld();
  std::string log;
};

TEST_F(PhysicsTest, ADraggedCircleFollowsTheFingerAndSlidesAlongWhatIsSolid) {
  const auto body =
      world->circle(9, {.dynamic = true, .x = 50, .y = 50, .category = platform, .mask = 46, .id = 2});
  const auto joint = world->drag(body, {50, 50}, 500, 0.2f);
  steps(30);
  EXPECT_NEAR(body->position().x, 50, 0.1);  // no gravity
  for (float x = 50; x <= 80; x += 2) joint->setTarget({x, 60}), steps(1);
  EXPECT_NEAR(body->position().x, 80, 8) << "close behind a moving finger";
  steps(20);
  EXPECT_NEAR(body->position().x, 80, 0.5);
  EXPECT_NEAR(body->position().y, 60, 0.5);

  // Over the road it stays at the edge and goes along with the finger.
  joint->setTarget({90, 98});
  steps(60);
  // The road's near edge is at 100 - 6 = 94, so a circle of radius 9 is stopped at 85 while its
  // target stays at 98.
  EXPECT_NEAR(body->position().y, 85, 1);
  for (float x = 90; x <= 140; x += 1) joint->setTarget({x, 98}), steps(1);
  steps(30);
  EXPECT_NEAR(body->position().x, 140, 3);
  EXPECT_NEAR(body->position().y, 85, 1);
  EXPECT_EQ(happened(), " +12");

  // Switched off it can be put to the other side.
  body->setActive(false);
  body->setPosition({140, 150});
  body->setActive(true);
  joint->setTarget({140, 150});
  steps(2);
  EXPECT_EQ(body->position(), (Point{140, 150}));
  EXPECT_EQ(happened(), " -12");
}

TEST_F(PhysicsTest, ContactsAreToldOnceAndOnlyBetweenBodiesThatMeet) {
  const auto probe = world->circle(9, {.dynamic = true,
                                       .sensor = true,
                                       .bullet = true,
                                       .x = 100,
                                       .y = 50,
                                       .category = finger,
                                       .mask = 46,
                                       .id = 2});
  const auto body =
      world->circle(9, {.dynamic = true, .x = 100, .y = 50, .category = platform, .mask = 46, .id = 3});
  const auto weapon = world->circle(14, {.x = 100, .y = 130, .category = tower, .mask = 49, .id = 4});
  steps(5);
  EXPECT_EQ(happened(), "") << "finger and platform ignore each other";
  // Here the probe is 6 from the road's edge at 106 and 18 from the tower's centre. Both are less
  // than its reach, 9 and 9 + 14 = 23, so two contacts begin, in either order.
  probe->setPosition({100, 112});
  steps(5);
  EXPECT_TRUE(log == " +12 +24" || log == " +24 +12") << log;
  happened();
  probe->setPosition({100, 80});
  steps(5);
  EXPECT_TRUE(log == " -12 -24" || log == " -24 -12") << log;
  happened();

  // A listener may change the world; a body that goes ends its contacts.
  const auto note = world->onContact;
  world->onContact = [&](const Contact& contact) {
    note(contact);
    if (contact.began) weapon->remove();
  };
  probe->setPosition({100, 130});
  steps(5);
  EXPECT_EQ(happened(), " +24 -24");
  EXPECT_FALSE(weapon);
  // Calls through an emptied handle must be harmless.
  weapon->setPosition({0, 0}), weapon->setActive(true), weapon->remove();
  EXPECT_NE(body->position().y, 0);
}

TEST_F(PhysicsTest, HandlesOutliveTheirWorldAndJointsEndWithTheirBody) {
  const auto first = world->circle(9, {.dynamic = true}),
             second = world->circle(9, {.dynamic = true, .x = 50});
  const auto joint = world->drag(first, {10, 10}, 500, 0.2f),
             other = world->drag(second, {10, 10}, 500, 0.2f);
  first->remove();
  EXPECT_FALSE(joint);
  EXPECT_TRUE(other);
  // Dragging a removed body yields an empty joint.
  EXPECT_FALSE(world->drag(first, {10, 10}, 500, 0.2f));
  steps(1);
  world.reset();
  EXPECT_FALSE(second);
  EXPECT_FALSE(other);
  joint->setTarget({0, 0}), joint->remove(), other->remove(), second->remove();
}

}  // namespace
}  // namespace engine
