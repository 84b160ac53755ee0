// The pictures of the intro cards: where the colony lies.
#include <cmath>

#include "art/kit/gallery.h"

namespace art {
namespace {

constexpr double radius = 82;

struct Surface {
  Color light, dark, mark;
  int craters = 0, bands = 0, veins = 0;
  Color air = faded(white, 0);  // a thin rim of atmosphere
};

void crater(Pen& pen, double x, double y, double size, Color shade) {
  pen.fill(circle(x, y, size), faded(shade, .42));
  pen.stroke(circle(x + size * .1, y + size * .12, size), size * .16, gray(1, .20));
  pen.stroke(arc(size, pi * .9, pi * 1.65, x, y), size * .18, gray(0, .34));
}

// Lit from the top left, its night side in the dark.
void globe(Pen& pen, const Surface& surface, unsigned seed) {
  Chance chance(seed);
  Shape ball = circle(0, 0, radius);
  if (surface.air.alpha > 0) {
    pen.glow(0, 0, 99, surface.air, .55);
  } else {
    pen.glow(-14, -14, 97, surface.light, .16);
  }
  pen.fill(ball, surface.dark);
  pen.inside(ball, [&] {
    pen.fill(ball, Paint({-34, -38}, 6, 150, {{0, surface.light}, {.5, mix(surface.light, surface.dark, .6)}, {1, surface.dark}}));
    pen.apart([&] {
      pen.turn(-.34);
      for (int i = 0; i < surface.bands; ++i) {
        const double y = -radius + 2 * radius * (i + .5) / surface.bands + chance.between(-4, 4), bend = chance.between(4, 13);
        pen.stroke(path("M-90 " + std::to_string(y) + " C-30 " + std::to_string(y + bend) + " 30 " +
                        std::to_string(y + bend) + " 90 " + std::to_string(y)),
                   chance.between(2, 11), faded(i % 2 ? surface.mark : surface.light, chance.between(.10, .4)));
      }
    });
    for (int i = 0; i < surface.craters; ++i) {
      const Point place = polar(radius * std::sqrt(chance.between(.02, .95)), chance.between(0, 2 * pi));
      crater(pen, place.x, place.y, chance.between(2, i < 5 ? 17 : 7), surface.mark);
    }
    for (int i = 0; i < surface.veins; ++i) {
      Point at = polar(radius * chance.between(.1, .9), chance.between(0, 2 * pi));
      double way = chance.between(0, 2 * pi);
      Points points{at};
      for (int k = 0; k < 7; ++k) {
        way += chance.between(-.9, .9);
        at = {at.x + 9 * std::cos(way), at.y + 9 * std::sin(way)};
        points.push_back(at);
      }
      pen.neon(line(points), surface.mark, {.width = 1, .strength = .55});
    }
    // Night, and the lamps of the colonies in it.
    pen.fill(ball, Paint({-38, -42}, 70, 172, {{0, gray(0, 0)}, {.55, gray(0, .52)}, {1, gray(0, .94)}}));
    for (int i = 0; i < 46; ++i) {
      const Point place = polar(radius * chance.between(.5, .97), chance.between(-.35, 1.75));
      pen.dot(place.x, place.y, chance.between(.4, 1), rgb(255, 214, 140));
    }
  });
  pen.stroke(circle(0, 0, radius - .8), 1.8,
             Paint({-60, -60}, {46, 46}, {{0, gray(1, .85)}, {.5, gray(1, .3)}, {1, gray(1, 0)}}));
}

void rock(Pen& pen, Color light, Color dark, unsigned seed, double stretch) {
  Chance chance(seed);
  Points outline;
  for (int i = 0; i < 15; ++i) outline.push_back(polar(chance.between(56, 80), i * 2 * pi / 15));
  pen.turn(-.3).scale(1, stretch).glow(0, 0, 95, light, .16);
  Shape stone = polygon(outline, 13);
  pen.fill(stone, Paint({-36, -40}, 8, 140, {{0, light}, {.6, mix(light, dark, .75)}, {1, dark}}));
  pen.inside(stone, [&] {
    for (int i = 0; i < 22; ++i) {
      const Point place = polar(74 * std::sqrt(chance.between(0, 1)), chance.between(0, 2 * pi));
      crater(pen, place.x, place.y, chance.between(2, i < 4 ? 18 : 8), dark);
    }
    pen.fill(stone, Paint({-38, -42}, 60, 165, {{0, gray(0, 0)}, {1, gray(0, .9)}}));
  });
  for (int i = 0; i < 9; ++i) {
    const Point place = polar(chance.between(84, 96), chance.between(0, 2 * pi));
    pen.fill(regular(5, chance.between(1.2, 3.6), chance.between(0, 3), .4, place.x, place.y), mix(light, dark, .5));
  }
}

void ghostShip(Pen& pen, Color glow, bool second) {
  pen.turn(second ? .5 : -.42).glow(0, 0, 95, glow, .22);
  Points hull = symmetric({{0, -88}, {11, -58}, {15, -12}, {38, 22}, {42, 52}, {17, 44}, {13, 74}, {0, 82}});
  pen.plate(polygon(hull, 2), {.base = .17, .width = 2, .outline = 2});
  pen.mirrored([&](int) {
    pen.stroke(line({{15, -8}, {34, 24}, {37, 46}}), 1.4, gray(.42));
    for (int i = 0; i < 7; ++i) pen.fill(box(5, -52 + i * 11.5, 4, 3.4, .8), faded(glow, i % 3 == 1 ? .18 : .85));
    pen.neon(line({{7, 76}, {7, 84}}), glow, {.width = 4, .strength = second ? 1 : .4});
  });
  // Torn open.
  pen.fill(polygon({{-9, -4}, {6, -12}, {2, 4}, {14, 12}, {-2, 22}, {-12, 12}}, 1), gray(.02));
  pen.stroke(polygon({{-9, -4}, {6, -12}, {2, 4}, {14, 12}, {-2, 22}, {-12, 12}}, 1), 1, faded(glow, .7));
  Chance chance(second ? 3 : 8);
  for (int i = 0; i < 16; ++i) {
    const Point place = polar(chance.between(30, 90), chance.between(0, 2 * pi));
    pen.fill(regular(3, chance.between(1, 4), chance.between(0, 3), .3, place.x, place.y), gray(.36));
  }
}

void portal(Pen& pen) {
  const Color violet = rgb(150, 90, 255), blue = rgb(90, 200, 255);
  pen.glow(0, 0, 98, violet, .5);
  pen.around(12, [&](int index) {
    pen.plate(polygon({{66, -9}, {84, -11}, {index % 3 ? 88. : 95., 0}, {84, 11}, {66, 9}}, 1.4),
              {.base = .2, .width = 1.3, .outline = 1.4});
  });
  pen.dot(0, 0, 66, rgb(8, 4, 20));
  pen.swirl(violet, {.arms = 6, .from = 8, .to = 62, .turn = 2.6, .width = 5});
  pen.swirl(blue, {.arms = 6, .from = 6, .to = 50, .turn = 2.6, .width = 2.4, .start = .4});
  pen.neon(circle(0, 0, 65), violet, {.width = 2});
  pen.glow(0, 0, 24, white, .9);
}

const Chapter worlds([](Gallery& gallery) {
  auto add = [&](const std::string& name, std::function<void(Pen&)> draw) {
    gallery.image("images/levelinfoimages/" + name + ".png", 200, 200, std::move(draw));
  };
  auto planet = [&](const std::string& name, const Surface& surface, unsigned seed) {
    add(name, [=](Pen& pen) { globe(pen, surface, seed); });
  };
  planet("img_moon", {rgb(206, 208, 214), rgb(74, 76, 84), rgb(52, 54, 62), 46}, 4);
  planet("img_mars", {rgb(232, 128, 74), rgb(104, 40, 22), rgb(84, 30, 18), 18, 9, 0, rgb(255, 160, 110)}, 11);
  planet("img_titan", {rgb(244, 190, 92), rgb(130, 78, 20), rgb(176, 108, 32), 0, 13, 0, rgb(255, 190, 90)}, 5);
  planet("img_io", {rgb(246, 226, 120), rgb(150, 92, 30), rgb(255, 92, 30), 20, 0, 15}, 21);
  planet("keplerplanet_1", {rgb(120, 214, 170), rgb(16, 66, 78), rgb(40, 150, 150), 0, 11, 0, rgb(110, 255, 210)}, 31);
  planet("keplerplanet_1b", {rgb(190, 150, 255), rgb(54, 26, 104), rgb(255, 120, 220), 12, 0, 13, rgb(180, 120, 255)}, 17);
  planet("keplerplanet_3", {rgb(150, 170, 190), rgb(26, 34, 52), rgb(255, 148, 44), 9, 5, 17, rgb(255, 148, 44)}, 8);
  add("img_phobos", [](Pen& pen) { rock(pen, rgb(176, 156, 140), rgb(58, 46, 42), 6, .86); });
  add("img_asteroid", [](Pen& pen) { rock(pen, rgb(150, 158, 176), rgb(40, 44, 58), 23, .62); });
  add("img_ghostship", [](Pen& pen) { ghostShip(pen, rgb(90, 255, 190), false); });
  add("img_ghostship2", [](Pen& pen) { ghostShip(pen, rgb(255, 70, 90), true); });
  add("img_theportal", portal);
});

}  // namespace
}  // namespace art
