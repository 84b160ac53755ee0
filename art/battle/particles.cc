// What the emitters scatter: white, tinted by their designs.
#include "art/kit/gallery.h"

namespace art {
namespace {

// Draws small white shapes and registers them under the particles folder through a helper in the
// chapter at the end. The simple ones, such as the spark, star, splinter, hexagon and puff, serve
// twice: as pictures of their own and as the companions that drawAura sets on its ring. The shapes
// keep within half the side of their picture, and the uneven ones take their numbers from a Chance
// with a constant seed.
void drawPuff(Pen& pen) {
  Chance chance(6);
  for (int i = 0; i < 9; ++i) {
    // Nine clouds at steps of 40 degrees. The farthest reach is 7 + 9 = 16, just half the
    // picture's side.
    Point at = polar(chance.between(2, 7), i * 2 * pi / 9);
    pen.cloud(at.x, at.y, chance.between(7, 9), white, .4);
  }
  pen.cloud(0, 0, 15, white, .5);
}

// Nanites that gather where a weapon is built, a few grains ahead of them.
void drawDustRing(Pen& pen) {
  Chance chance(8);
  for (int i = 0; i < 40; ++i) {
    // Forty grains, 9 degrees apart, form a closed ring; only their distance, size and strength
    // vary. The largest reaches 22.5 of the 24 units available.
    const Point at = polar(chance.between(13.5, 16.5), i * pi / 20);
    pen.cloud(at.x, at.y, chance.between(2.6, 6), white, chance.between(.25, .6));
  }
  for (int i = 0; i < 12; ++i) {
    const Point chip = polar(chance.between(18, 22.5), chance.between(0, 2 * pi));
    pen.dot(chip.x, chip.y, chance.between(.3, .8), gray(1, .9));
  }
}

// The front of an explosion: a ring that throws splinters outwards.
void drawBlast(Pen& pen) {
  Chance chance(3);
  pen.neon(circle(0, 0, 13), white, {.width = .9, .strength = .9, .heat = 0});
  pen.around(11, [&](int) {
    const double out = chance.between(15.5, 21), half = chance.between(.7, 1.6);
    // The base sits just outside the ring of 13, and the tip may lean to either side, so the
    // splinters look torn rather than regular.
    pen.fill(polygon({{13.4, -half}, {out, chance.between(-1, 1)}, {13.4, half}}), white);
  });
}

// What surrounds a boss: a broken ring of light, with small companions on it.
void drawAura(Pen& pen, const std::function<void(Pen&)>& companion) {
  pen.glow(0, 0, 23, white, .35);
  pen.neon(arcs(15, 3, 1.25), white, {.width = .8, .strength = .8, .heat = 0});
  pen.around(
      3,
      [&](int i) {
        pen.apart([&] {
          // The three companions differ in size: .42, .48 and .54.
          pen.move(15, 0).scale(.42 + .06 * i);
          companion(pen);
        });
      },
      1.67);
}

void drawSpark(Pen& pen) {
  pen.glow(0, 0, 7.8, white, 1);
  pen.glow(0, 0, 3.6, white, 1);
  pen.dot(0, 0, 1.3, white);
}

void drawSplinter(Pen& pen) { pen.fill(polygon({{7, 0}, {-3.6, 3.8}, {-6.4, 0}, {-3, -3.6}}, .4), white); }

void drawStar(Pen& pen) {
  pen.glow(0, 0, 7.8, white, .5);
  pen.fill(star(4, 7.4, 1.5), white);
}

void drawHexagon(Pen& pen) {
  pen.fill(regular(6, 6.6, 0, .6), gray(1, .35));
  pen.innerStroke(regular(6, 6.6, 0, .6), 1.4, white);
}

const Chapter particles([](Gallery& gallery) {
  // Adds the folder and the ending to the name, so the calls below give only the bare one.
  auto add = [&](const std::string& name, double width, double height, std::function<void(Pen&)> draw) {
    gallery.image("images/particles/" + name + ".png", width, height, std::move(draw));
  };
  add("spark", 16, 16, drawSpark);
  add("glow", 32, 32, [](Pen& pen) { pen.glow(0, 0, 15.8, white, 1); });
  add("smoke", 32, 32, drawPuff);
  add("ring", 32, 32, [](Pen& pen) { pen.neon(circle(0, 0, 10.5), white, {.width = 1.2, .heat = 0}); });
  add("wave", 96, 96,
      [](Pen& pen) { pen.neon(circle(0, 0, 40), white, {.width = 1.1, .heat = 0}); });  // grows large
  add("shard", 16, 16, drawSplinter);
  add("star", 16, 16, drawStar);
  add("hexagon", 16, 16, drawHexagon);
  add("dust_ring", 48, 48, drawDustRing);
  add("blast", 48, 48, drawBlast);
  add("aura_spark", 48, 48, [](Pen& pen) { drawAura(pen, drawSpark); });
  add("aura_star", 48, 48, [](Pen& pen) { drawAura(pen, drawStar); });
  add("aura_shard", 48, 48, [](Pen& pen) { drawAura(pen, drawSplinter); });
  add("aura_hexagon", 48, 48, [](Pen& pen) { drawAura(pen, drawHexagon); });
  // The puff is about twice as large as the other companions, so it is shrunk to .7 before
  // drawAura's own scale takes effect on it.
  add("aura_smoke", 48, 48, [](Pen& pen) { drawAura(pen, [](Pen& pen) { drawPuff(pen.scale(.7)); }); });
});

}  // namespace
}  // namespace art
