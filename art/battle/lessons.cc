// The pictures on the cards of the tutorial: what each level teaches.
#include <cmath>

#include "art/battle/icons.h"
#include "art/battle/scenes.h"
#include "art/battle/shots.h"
#include "art/battle/special_weapons.h"
#include "art/kit/gallery.h"

namespace art {
namespace {

using namespace palette;

// Paints nine pictures of 200 by 200 units, one function for each, and registers them with the
// gallery through a Chapter object at the end. The functions share a small set of helpers: drawRow
// spaces creeps along a straight stretch of road, drawShot puts a missile part of the way to its
// target, and drawHit marks where it strikes. Later shapes cover earlier ones, so the order inside
// a function decides what lies on top: the road comes first, then creeps, beams and weapons as the
// scene needs.
const Color gold = rgb(255, 200, 50), ember = rgb(255, 110, 40), violet = rgb(217, 130, 255),
            ice = rgb(90, 200, 250);

// A row of creeps on their way, the last one at `from`.
void drawRow(Pen& pen, Point from, Point to, int count, EnemyDrawer draw, Color color, double size,
             double health = 1) {
  for (int i = 0; i < count; ++i) {
    // Both ends are included, so three creeps from x -74 to -2 stand at -74, -38 and -2. A single
    // creep gets share 0, because dividing by count - 1 would give 0 / 0.
    const double share = count > 1 ? i / (count - 1.) : 0;
    const Point at{from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share};
    drawCreep(pen, {at, size, facing(from, to)}, draw, color, health);
  }
}

// What flies from one place to another, at that share of its way.
void drawShot(Pen& pen, Point from, Point to, double share, double size, const std::function<void()>& draw) {
  pen.apart([&] {
    pen.move(from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share);
    // The order matters: after the move and the turn the x axis runs along the flight, so the
    // missile is drawn as if it flew to the right. Scaling comes last and leaves the position in
    // scene units.
    pen.turn(std::atan2(to.y - from.y, to.x - from.x)).scale(size);
    draw();
  });
}

void drawHit(Pen& pen, Point at, double radius, Color color) {
  pen.glow(at.x, at.y, radius, color, .9);
  pen.apart([&] {
    pen.move(at.x, at.y).additive();
    pen.fill(star(8, radius * .62, radius * .2, .2), faded(hot(color, .75), .9));
  });
}

void placeAWeapon(Pen& pen) {
  // The row's last creep stands at the point the weapon faces. It is about 49 units from the
  // weapon, well within the ring of 66, so the picture shows a target in range.
  const Point weaponAt{4, 0}, creep{-14, -46};
  drawRoad(pen, {{110, -46}, {-42, -46}, {-69, 0}, {-42, 46}, {110, 46}}, 22);
  drawRow(pen, {58, -46}, creep, 3, drawSpinner, gold, 1.8);
  drawRow(pen, {-36, 46}, {0, 46}, 2, drawSpinner, gold, 1.8);
  pen.dot(weaponAt.x, weaponAt.y, 66, faded(ice, .07));
  pen.stroke(circle(weaponAt.x, weaponAt.y, 66), 1.6, faded(ice, .6));
  drawPlacedWeapon(pen, {weaponAt, 1.9, facing(weaponAt, creep)}, 1, 1);
  pen.apart([&] {
    // The offset is taken from the weapon, so the hand, which points up and to the left, follows
    // if the weapon is moved.
    pen.move(weaponAt.x + 32, weaponAt.y + 26).scale(1.35);
    drawHand(pen);
  });
}

void upgradeIt(Pen& pen) {
  drawRoad(pen, {{-110, -58}, {110, -58}}, 21);
  drawRow(pen, {-52, -58}, {52, -58}, 4, drawSpinner, gold, 1.8);
  drawPlacedWeapon(pen, {{-48, 18}, 1.9, pi}, 1, 1);
  pen.glow(34, 16, 62, weapon[1], .5);
  drawPlacedWeapon(pen, {{34, 16}, 2.9, pi}, 1, 7);
  // Two chevrons between the small weapon and the large one, with their tips to the right, lead
  // the eye from level 1 to level 7.
  for (double x : {-16., -8.}) pen.outlined(line({{x - 4, 8}, {x + 5, 18}, {x - 4, 28}}), 4, accent[4], 1.4);
}

void burnARow(Pen& pen) {
  const Point laser{52, -14}, end{-90, -14};
  drawRoad(pen, {{-110, -14}, {-4, -14}, {27, 40}, {110, 40}}, 25);
  drawRow(pen, {-74, -14}, {-2, -14}, 3, drawSpinner, gold, 2.2, .4);
  pen.neon(line({{laser.x - 18, laser.y}, end}), weapon[2], {.width = 4, .heat = .8});
  // These places repeat what drawRow computes for three creeps between -74 and -2. Change the row
  // and this list together, or the hits no longer lie on the creeps.
  for (double x : {-74., -38., -2.}) drawHit(pen, {x, laser.y}, 17, weapon[2]);
  drawPlacedWeapon(pen, {laser, 2.2, pi / 2}, 2, 3);
}

void sendRockets(Pen& pen) {
  const Point launcher{-8, 40}, target{-18, -40};
  drawRoad(pen, {{-110, -40}, {44, -40}, {76, 16}, {110, 16}}, 25);
  drawRow(pen, {-66, -40}, {30, -40}, 4, drawSpinner, ember, 2.1, .6);
  drawHit(pen, target, 42, rgb(255, 190, 80));
  drawPlacedWeapon(pen, {launcher, 2.4, pi}, 3, 4);
  for (auto [side, share] : {std::pair{34., .55}, {-36., .62}}) {
    // The two rockets start on either side of the launcher and close in on the target: side 34
    // starts at x 26 and aims at -7.8, side -36 starts at -44 and aims at -28.8.
    const Point from{launcher.x + side, launcher.y - 8}, to{target.x + side * .3, target.y};
    // The trail ends at the same share of the way at which drawShot places the rocket, so the two
    // stay joined.
    pen.neon(line({from, {from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share}}), weapon[3],
             {.width = 1.4, .strength = .6, .heat = .2});
    drawShot(pen, from, to, share, 2, [&] { drawRocket(pen.tint(weapon[3]), 3, 1); });
  }
}

void slowThemDown(Pen& pen) {
  const Point ring{10, 2}, tip{80, 2}, creep{36, -24};
  drawRoad(pen, {{-93, -98}, tip, {-93, 102}}, 22);
  pen.dot(ring.x, ring.y, 56, Paint(ring, 16, 56, {{0, faded(weapon[4], .02)}, {1, faded(weapon[4], .34)}}));
  pen.neon(circle(ring.x, ring.y, 56), weapon[4], {.width = 3});
  pen.stroke(circle(ring.x, ring.y, 38), 1.4, faded(weapon[4], .7));
  // Both ends lie on the upper arm of the road. The first creep is still outside the ring of 56,
  // the other two are within it.
  drawRow(pen, {-43, -69}, creep, 3, drawJelly, ice, 2, .7);
  drawPlacedWeapon(pen, {ring, 1.6}, 4, 3);
  for (double y : {-24., 28.}) {
    const Point gun{-42, y};
    drawPlacedWeapon(pen, {gun, 1.4, facing(gun, creep)}, y < 0 ? 1 : 2, 3);
  }
}

void breakTheArmour(Pen& pen) {
  const Point block{0, -30};
  drawRoad(pen, {{-110, -30}, {110, -30}}, 32);
  struct Gun {
    Point at;
    int type, level;
  };
  for (const Gun& gun : {Gun{{-45, 36}, 1, 4}, {{0, 54}, 3, 3}, {{45, 36}, 2, 4}}) {
    // The beam is drawn before its weapon and before the block, so both cover its ends. The shots
    // below come after their weapons but still before the block.
    if (gun.type == 2) pen.neon(line({gun.at, block}), weapon[2], {.width = 3});
    drawPlacedWeapon(pen, {gun.at, 1.5, facing(gun.at, block)}, gun.type, gun.level);
    if (gun.type == 1) drawShot(pen, gun.at, block, .52, 3, [&] { drawPlasmaBall(pen, 3); });
    if (gun.type == 3) drawShot(pen, gun.at, block, .46, 2, [&] { drawRocket(pen.tint(weapon[3]), 3, 1); });
  }
  drawCreep(pen, {block, 3.7, -pi / 2}, drawMine, ice, .8);
  // Each arc is .8 wide, so starting .4 before pi / 4 centres the four of them on the diagonals.
  pen.neon(arcs(40, 4, .8, pi / 4 - .4, block.x, block.y), accent[1],
           {.width = 3});  // the player's own target
}

void fireFast(Pen& pen) {
  const Point gun{14, 40}, target{-24, -34};
  const double direction = std::atan2(target.y - gun.y, target.x - gun.x);
  drawRoad(pen, {{-110, -34}, {40, -34}, {76, 28}, {110, 28}}, 25);
  drawRow(pen, {-66, -34}, {22, -34}, 3, drawRunner, rgb(130, 255, 120), 2.3, .5);
  drawPlacedWeapon(pen, {gun, 2.3, facing(gun, target)}, 5, 5);
  pen.apart([&] {  // the barrels fire in turn
    pen.move(gun.x, gun.y).turn(direction);
    for (int side : {1, -1}) {
      // Streaks are 7 long with gaps of 7, and one side starts 7 later, so its streaks fill the
      // other side's gaps: 36, 50, 64, 78 against 43, 57, 71. The target is about 83 units away,
      // which is why they stop near 80.
      for (double at = side > 0 ? 36 : 43; at < 80; at += 14) {
        pen.neon(line({{at, side * 4.}, {at + 7, side * 3.4}}), rgb(255, 206, 80),
                 {.width = 2.4, .heat = .6});
      }
      pen.glow(27, side * 4., 13, rgb(255, 170, 50), 1);
      pen.fill(polygon({{24, side * 4. - 3}, {36, side * 4.}, {24, side * 4. + 3}}, 1.5), rgb(255, 236, 170));
    }
  });
  drawHit(pen, target, 22, rgb(255, 190, 70));
}

void holdTheSwarm(Pen& pen) {
  const Points road{{-110, -50}, {44, -50}, {70, -6}, {44, 38}, {-110, 38}};
  drawRoad(pen, road, 22);
  drawRow(pen, {-70, -50}, {30, -50}, 5, drawTwin, violet, 1.5);
  // A row is straight, so the slanted stretch after the bend needs a call of its own.
  drawRow(pen, {50, -38}, {66, -12}, 2, drawTwin, violet, 1.5);
  drawRow(pen, {34, 38}, {-26, 38}, 3, drawSpinner, gold, 1.6);
  drawPlacedWeapon(pen, {{-57, -6}, 1.35, pi}, 1, 4);
  drawPlacedWeapon(pen, {{-13, -6}, 1.35, pi}, 3, 5);
  drawPlacedWeapon(pen, {{31, -6}, 1.35, 0}, 4, 4);
}

void bombTheBoss(Pen& pen) {
  const Point boss{-4, 36}, bomb{4, -38};
  drawRoad(pen, {{-110, 36}, {110, 36}}, 34);
  pen.glow(boss.x, boss.y, 78, accent[1], .7);
  pen.neon(arcs(48, 3, 1.5, .3, boss.x, boss.y), accent[1], {.width = 2});
  drawCreep(pen, {boss, 4.1, -pi / 2}, drawWarden, accent[1], .9);
  pen.glow(bomb.x, bomb.y, 52, accent[2], .6);
  for (double x : {-13., -5., 5., 13.}) {  // it falls
    // The streaks draw together towards the bomb, and the outer two reach lower: for x 13 the line
    // runs from 19.6 at the top to 17 at -62.
    pen.neon(line({{bomb.x + x * 1.2, -92}, {bomb.x + x, std::abs(x) > 9 ? -62. : -74.}}), accent[2],
             {.width = 1.3, .strength = .7});
  }
  pen.apart([&] {
    pen.move(bomb.x, bomb.y).scale(1.05);
    drawBomb(pen);
  });
}

// The position in this table is the level number in the file name. Inserting or moving an entry
// renames the pictures after it.
constexpr void (*lessons[])(Pen&) = {placeAWeapon,   upgradeIt, burnARow,     sendRockets, slowThemDown,
                                     breakTheArmour, fireFast,  holdTheSwarm, bombTheBoss};

const Chapter cards([](Gallery& gallery) {
  int level = 0;
  for (auto draw : lessons) {
    // The level is raised before use, so names run from 1 to 9. The function pointer is captured
    // by value, so the picture does not depend on the loop variable.
    gallery.image("images/levelinfoimages/img_level_" + std::to_string(++level) + ".png", 200, 200,
                  [draw](Pen& pen) { lookThroughWindow(pen, 97, kepler, [&] { draw(pen); }); });
  }
});

}  // namespace
}  // namespace art
