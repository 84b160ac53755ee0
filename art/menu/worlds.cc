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
  int lands = 0;                // that rise from a sea
  Color land = white;
};

// Laid flat on a ball of that radius: narrower the closer it lies to the edge.
void onBall(Pen& pen, Point place, const std::function<void()>& draw) {
  const double distance = std::hypot(place.x, place.y) / radius;
  const double angle = std::atan2(place.y, place.x),
               narrower = std::sqrt(std::max(.02, 1 - distance * distance));
  pen.apart([&] {
    pen.move(place.x, place.y).turn(angle).scale(narrower, 1).turn(-angle);
    draw();
  });
}

// The wall towards the light lies in the shade, the one across shines.
void crater(Pen& pen, double size, Color shade, Color light) {
  pen.fill(circle(0, 0, size),
           Paint({-size, -size}, {size, size}, {{0, faded(shade, .75)}, {1, faded(shade, .2)}}));
  pen.stroke(arc(size, pi * .95, pi * 1.6), size * .14, gray(0, .4));
  pen.stroke(arc(size, -pi * .1, pi * .6), size * .14, faded(hot(light, .4), .6));
}

// Lit from the top left. Two thirds of the way to the lower right the light ends.
void night(Pen& pen, const Shape& body, double size) {
  pen.fill(body, Paint({-size * .62, -size * .7}, size * .5, size * 1.9,
                       {{0, gray(0, 0)},
                        {.25, gray(0, .14)},
                        {.5, gray(0, .62)},
                        {.72, gray(0, .93)},
                        {1, gray(0, .99)}}));
}

void globe(Pen& pen, const Surface& surface, unsigned seed) {
  Chance chance(seed);
  Shape ball = circle(0, 0, radius);
  const bool hasAir = surface.air.alpha > 0;
  // The light beside it comes from its bright side only.
  pen.glow(-17, -18, 76, hasAir ? surface.air : surface.light, hasAir ? .9 : .35);
  pen.fill(ball, surface.dark);
  pen.inside(ball, [&] {
    pen.fill(ball, Paint({-40, -44}, 4, 140,
                         {{0, hot(surface.light, .25)},
                          {.3, surface.light},
                          {.65, mix(surface.light, surface.dark, .6)},
                          {1, surface.dark}}));
    for (int i = 0; i < 34; ++i) {  // lands and plains
      const Point place = polar(radius * std::sqrt(chance.between(0, 1)), chance.between(0, 2 * pi));
      const double size = chance.between(10, 34);
      onBall(pen, place, [&] { pen.cloud(0, 0, size, i % 2 ? surface.mark : surface.light, .22); });
    }
    for (int i = 0; i < surface.lands; ++i) {
      const Point place = polar(radius * std::sqrt(chance.between(0, .9)), chance.between(0, 2 * pi));
      const double size = chance.between(5, i < 4 ? 34 : 13);
      Points coast;
      for (int k = 0; k < 17; ++k) coast.push_back(polar(size * chance.between(.45, 1), k * 2 * pi / 17));
      onBall(pen, place, [&] {
        pen.stroke(polygon(coast, 2), 3, faded(hot(surface.light, .5), .35));
        pen.fill(polygon(coast, 2),
                 Paint({-size, -size}, {size, size}, {{0, hot(surface.land, .25)}, {1, surface.land}}));
      });
    }
    pen.apart([&] {
      pen.turn(-.34);
      for (int i = 0; i < surface.bands; ++i) {
        const double y = -radius + 2 * radius * (i + .5) / surface.bands + chance.between(-4, 4),
                     bend = chance.between(9, 15);
        const double wave = chance.between(-4, 4);
        pen.stroke(path("M-90 " + std::to_string(y - bend) + " C-40 " + std::to_string(y + bend + wave) +
                        " 40 " + std::to_string(y + bend - wave) + " 90 " + std::to_string(y - bend)),
                   chance.between(1.5, 10),
                   faded(i % 2 ? surface.mark : hot(surface.light, .2), chance.between(.14, .42)));
      }
    });
    for (int i = 0; i < surface.craters; ++i) {
      const Point place = polar(radius * std::sqrt(chance.between(.02, .95)), chance.between(0, 2 * pi));
      const double size = chance.between(1.6, i < 5 ? 16 : 6);
      onBall(pen, place, [&] { crater(pen, size, surface.mark, surface.light); });
    }
    night(pen, ball, radius);
    // What glows by itself, and the lamps of the colonies.
    for (int i = 0; i < surface.veins; ++i) {
      Point at = polar(radius * chance.between(.1, .85), chance.between(0, 2 * pi));
      double way = chance.between(0, 2 * pi);
      Points points{at};
      for (int k = 0; k < 7; ++k) {
        way += chance.between(-.9, .9);
        at = {at.x + 8 * std::cos(way), at.y + 8 * std::sin(way)};
        points.push_back(at);
      }
      pen.neon(line(points, 2), surface.mark, {.width = .8, .strength = .5, .heat = .5});
    }
    for (int town = 0; town < 7; ++town) {
      const Point centre = polar(radius * chance.between(.45, .88), chance.between(-.25, 1.75));
      for (int i = 0; i < 9; ++i) {
        const Point off = polar(chance.between(0, 9), chance.between(0, 2 * pi));
        pen.dot(centre.x + off.x, centre.y + off.y, chance.between(.35, .95), rgb(255, 214, 140));
      }
    }
  });
  pen.stroke(circle(0, 0, radius - .8), 1.6,
             Paint({-60, -60}, {34, 34}, {{0, gray(1, .9)}, {.5, gray(1, .35)}, {1, gray(1, 0)}}));
}

void rock(Pen& pen, Color light, Color dark, unsigned seed, double stretch) {
  Chance chance(seed);
  Points outline;
  for (int i = 0; i < 15; ++i) outline.push_back(polar(chance.between(60, 82), i * 2 * pi / 15));
  pen.turn(-.3).scale(1, stretch).glow(-14, -16, 78, light, .3);
  Shape stone = polygon(outline, 13);
  pen.fill(stone, Paint({-36, -40}, 8, 140, {{0, hot(light, .2)}, {.6, mix(light, dark, .75)}, {1, dark}}));
  pen.inside(stone, [&] {
    for (int i = 0; i < 26; ++i) {
      const Point place = polar(74 * std::sqrt(chance.between(0, 1)), chance.between(0, 2 * pi));
      const double size = chance.between(2, i < 4 ? 19 : 8);
      onBall(pen, place, [&] { crater(pen, size, dark, light); });
    }
    night(pen, stone, 76);
  });
  pen.stroke(stone, 1.4, Paint({-50, -50}, {20, 20}, {{0, gray(1, .75)}, {1, gray(1, 0)}}));
  for (int i = 0; i < 12; ++i) {
    const Point place = polar(chance.between(84, 97), chance.between(0, 2 * pi));
    pen.fill(regular(5, chance.between(1.2, 3.6), chance.between(0, 3), .4, place.x, place.y),
             mix(light, dark, place.x + place.y < 0 ? .2 : .9));
  }
}

void ghostShip(Pen& pen, Color glow, bool second) {
  pen.turn(second ? .5 : -.42).glow(0, 0, 95, glow, .22);
  Points hull = symmetric({{0, -88}, {11, -58}, {15, -12}, {38, 22}, {42, 52}, {17, 44}, {13, 74}, {0, 82}});
  pen.plate(polygon(hull, 2), {.base = .17, .width = 2, .outline = 2});
  pen.mirrored([&](int) {
    pen.stroke(line({{15, -8}, {34, 24}, {37, 46}}), 1.4, gray(.42));
    for (int i = 0; i < 7; ++i)
      pen.fill(box(5, -52 + i * 11.5, 4, 3.4, .8), faded(glow, i % 3 == 1 ? .18 : .85));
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
  planet("img_mars", {rgb(232, 128, 74), rgb(104, 40, 22), rgb(84, 30, 18), 18, 9, 0, rgb(255, 160, 110)},
         11);
  planet("img_titan", {rgb(244, 190, 92), rgb(130, 78, 20), rgb(176, 108, 32), 0, 13, 0, rgb(255, 190, 90)},
         5);
  planet("img_io", {rgb(246, 226, 120), rgb(150, 92, 30), rgb(255, 92, 30), 20, 0, 15}, 21);
  planet("keplerplanet_1",
         {rgb(70, 178, 168), rgb(8, 54, 62), rgb(220, 255, 240), 0, 5, 0, rgb(110, 255, 190), 15,
          rgb(52, 138, 48)},
         33);  // woods
  planet("keplerplanet_1b",
         {rgb(184, 146, 255), rgb(54, 26, 104), rgb(255, 120, 220), 0, 12, 9, rgb(180, 120, 255)},
         18);  // storms
  planet("keplerplanet_3",
         {rgb(72, 152, 255), rgb(8, 32, 104), rgb(225, 245, 255), 0, 9, 0, rgb(90, 190, 255), 8,
          rgb(96, 214, 200)},
         12);  // sea
  add("img_phobos", [](Pen& pen) { rock(pen, rgb(176, 156, 140), rgb(58, 46, 42), 6, .86); });
  add("img_asteroid", [](Pen& pen) { rock(pen, rgb(150, 158, 176), rgb(40, 44, 58), 23, .62); });
  add("img_ghostship", [](Pen& pen) { ghostShip(pen, rgb(90, 255, 190), false); });
  add("img_ghostship2", [](Pen& pen) { ghostShip(pen, rgb(255, 70, 90), true); });
  add("img_theportal", portal);
});

}  // namespace
}  // namespace art
