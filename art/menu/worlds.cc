// The pictures of the intro cards: where the colony lies.
#include "art/menu/worlds.h"

#include <cmath>

namespace art {
namespace {

constexpr double radius = 82;

// Laid flat on a ball of that radius: narrower the closer it lies to the edge.
void onBall(Pen& pen, Point place, const std::function<void()>& draw) {
  // Distance counts in radii: 0 in the middle, 1 at the edge. A piece 49.2 units out lies at .6
  // and keeps sqrt(1 - .36) = .8 of its width. The floor of .02 leaves about .14 at the edge and
  // beyond, where the root would otherwise reach zero or be taken of a negative number.
  const double distance = std::hypot(place.x, place.y) / radius;
  const double angle = std::atan2(place.y, place.x),
               narrower = std::sqrt(std::max(.02, 1 - distance * distance));
  pen.apart([&] {
    // Turned back after the scaling, so the piece shrinks along the line to the middle of the ball
    // while what is drawn on it keeps its own direction.
    pen.move(place.x, place.y).turn(angle).scale(narrower, 1).turn(-angle);
    draw();
  });
}

// The wall towards the light lies in the shade, the one across shines.
void crater(Pen& pen, double size, Color shade, Color light) {
  pen.fill(circle(0, 0, size),
           Paint({-size, -size}, {size, size}, {{0, faded(shade, .75)}, {1, faded(shade, .2)}}));
  // Angles run clockwise from the right, as y points down: this arc covers the left and the top,
  // the next one the right and the bottom.
  pen.stroke(arc(size, pi * .95, pi * 1.6), size * .14, gray(0, .4));
  pen.stroke(arc(size, -pi * .1, pi * .6), size * .14, faded(hot(light, .4), .6));
}

// Lit from the top left. Two thirds of the way to the lower right the light ends.
void night(Pen& pen, const Shape& body, double size) {
  // For a globe of size 82 the shade starts 41 units from a point at (-51, -57) and is deepest 156
  // units from it. That point lies 77 from the middle, so the deepest shade is reached about 79
  // units down right, just inside the edge.
  pen.fill(body, Paint({-size * .62, -size * .7}, size * .5, size * 1.9,
                       {{0, gray(0, 0)},
                        {.25, gray(0, .14)},
                        {.5, gray(0, .62)},
                        {.72, gray(0, .93)},
                        {1, gray(0, .99)}}));
}

// A land grows from its middle in a random walk of round pieces; shallow water round it, hills and woods on
// it.
void drawLand(Pen& pen, double size, const Surface& surface, Chance& chance) {
  struct Piece {
    Point at;
    double size;
  };
  std::vector<Piece> pieces;
  // Five arms of sixteen pieces set out from the same middle. `left` falls from 1 to about .17, so
  // the arms thin out towards their tips, and fifteen steps of .065 keep the last piece within
  // .975 of `size` from the middle.
  for (int arm = 0; arm < 5; ++arm) {
    Point at;
    double way = chance.between(0, 2 * pi);
    for (int i = 0; i < 16; ++i) {
      const double left = 1 - i / 18.;
      pieces.push_back({at, size * left * chance.between(.08, .34)});
      way += chance.between(-1.3, 1.3);
      at = {at.x + size * .065 * std::cos(way), at.y + size * .065 * std::sin(way)};
    }
  }
  // Paints all pieces in one coat, each grown by the factor `larger` and then by `more` units. A
  // coat has to cover all pieces before the next begins: done piece by piece, the water of a later
  // piece would lie over the land of an earlier one.
  auto all = [&](double more, double larger, const Paint& paint) {
    for (const Piece& piece : pieces) pen.dot(piece.at.x, piece.at.y, piece.size * larger + more, paint);
  };
  // The water stands out 2.6 units round every piece, whatever its size. The two coats after the
  // land shrink with the piece, to .62 and .25 of it, and so stay inland.
  pen.layer(1.4, .45, [&] { all(2.6, 1, hot(surface.light, .45)); });
  pen.layer(.25, 1, [&] { all(.4, 1, surface.land); });
  pen.layer(.8, .5, [&] { all(0, .62, shaded(surface.land, .55)); });
  pen.layer(.6, .4, [&] { all(0, .25, hot(surface.land, .45)); });
}

void drawPlainsAndLands(Pen& pen, const Surface& surface, Chance& chance) {
  for (int i = 0; i < 34; ++i) {
    // The root spreads the places evenly over the disc: a quarter of them falls within half the
    // radius, as a quarter of the area does. Without it half of them would crowd there.
    const Point place = polar(radius * std::sqrt(chance.between(0, 1)), chance.between(0, 2 * pi));
    const double size = chance.between(10, 34);
    onBall(pen, place, [&] { pen.cloud(0, 0, size, i % 2 ? surface.mark : surface.light, .22); });
  }
  for (int i = 0; i < surface.lands; ++i) {
    const Point place = polar(radius * std::sqrt(chance.between(0, .9)), chance.between(0, 2 * pi));
    // The first four can reach 34 * 1.5 = 51 units, the others 19.5.
    const double size = chance.between(5, i < 4 ? 34 : 13);
    onBall(pen, place, [&] { drawLand(pen, size * 1.5, surface, chance); });
  }
}

void drawBands(Pen& pen, const Surface& surface, Chance& chance) {
  // This turn is not taken back here, so the caller has to wrap the call, as `drawSurface` does
  // with `apart`.
  pen.turn(-.34);
  for (int i = 0; i < surface.bands; ++i) {
    // The disc is cut into as many strips as there are bands, and each band starts from the middle
    // of its own, then shifts by up to 4. Five bands start from -65.6, -32.8, 0, 32.8 and 65.6.
    const double y = -radius + 2 * radius * (i + .5) / surface.bands + chance.between(-4, 4),
                 bend = chance.between(9, 15);
    const double wave = chance.between(-4, 4);
    // The ends at x = -90 and 90 lie outside the ball, where the caller's clip hides them. With a
    // bend of 10 they stand 10 above y and the middle hangs 5 below it. `wave` moves the two
    // control points by opposite amounts, which tilts the curve but leaves its middle in place.
    pen.stroke(path("M-90 " + std::to_string(y - bend) + " C-40 " + std::to_string(y + bend + wave) + " 40 " +
                    std::to_string(y + bend - wave) + " 90 " + std::to_string(y - bend)),
               chance.between(1.5, 10),
               faded(i % 2 ? surface.mark : hot(surface.light, .2), chance.between(.14, .42)));
  }
}

void drawCraters(Pen& pen, const Surface& surface, Chance& chance) {
  for (int i = 0; i < surface.craters; ++i) {
    const Point place = polar(radius * std::sqrt(chance.between(.02, .95)), chance.between(0, 2 * pi));
    // The first five can reach 16, the rest 6, and the later ones are laid over the earlier.
    const double size = chance.between(1.6, i < 5 ? 16 : 6);
    onBall(pen, place, [&] { crater(pen, size, surface.mark, surface.light); });
  }
}

// What glows by itself, and the lamps of the colonies.
void drawNightLights(Pen& pen, const Surface& surface, Chance& chance) {
  for (int i = 0; i < surface.veins; ++i) {
    // No root here, so the starting points gather towards the middle. A vein takes seven steps of
    // 8 units and may run past the edge, where the clip in `drawGlobe` ends it.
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
    // Angles from -.25 to 1.75 cover the lower right, the side that `night` has darkened. The
    // farthest centre is 72.2 out and a lamp at most 9 from it, so the lamps stay on the ball.
    const Point centre = polar(radius * chance.between(.45, .88), chance.between(-.25, 1.75));
    for (int i = 0; i < 9; ++i) {
      const Point off = polar(chance.between(0, 9), chance.between(0, 2 * pi));
      pen.dot(centre.x + off.x, centre.y + off.y, chance.between(.35, .95), rgb(255, 214, 140));
    }
  }
}

// Call it inside a clip of the ball, since clouds, lands and bands reach over the edge. Both views
// of a planet take their first random numbers here, so the same seed gives both the same ground.
void drawSurface(Pen& pen, const Surface& surface, Chance& chance) {
  pen.fill(circle(0, 0, radius), Paint({-40, -44}, 4, 140,
                                       {{0, hot(surface.light, .25)},
                                        {.3, surface.light},
                                        {.65, mix(surface.light, surface.dark, .6)},
                                        {1, surface.dark}}));
  // One `chance` runs through all three steps: a draw added or left out in one of them shifts
  // everything after it, the lights of the night included.
  drawPlainsAndLands(pen, surface, chance);
  pen.apart([&] { drawBands(pen, surface, chance); });
  drawCraters(pen, surface, chance);
}

}  // namespace

void drawGlobe(Pen& pen, const Surface& surface, unsigned seed) {
  Chance chance(seed);
  Shape ball = circle(0, 0, radius);
  // Air is fully transparent unless a surface names it. A world without air gets a weaker glow in
  // the colour of its ground.
  const bool hasAir = surface.air.alpha > 0;
  // The light beside it comes from its bright side only.
  pen.glow(-17, -18, 76, hasAir ? surface.air : surface.light, hasAir ? .9 : .35);
  pen.fill(ball, surface.dark);
  pen.inside(ball, [&] {
    drawSurface(pen, surface, chance);
    // The lights have to follow the night: painted before it, they would lie under a shade of up
    // to .99.
    night(pen, ball, radius);
    drawNightLights(pen, surface, chance);
  });
  // A stroke 1.6 wide around 81.2 covers 80.4 to 82 and so ends exactly at the edge of the ball.
  pen.stroke(circle(0, 0, radius - .8), 1.6,
             Paint({-60, -60}, {34, 34}, {{0, gray(1, .9)}, {.5, gray(1, .35)}, {1, gray(1, 0)}}));
}

namespace {

void rock(Pen& pen, Color light, Color dark, unsigned seed, double stretch) {
  Chance chance(seed);
  Points outline;
  // Fifteen corners, 24 degrees apart, at uneven distances of at most 82, the radius that `onBall`
  // reckons with.
  for (int i = 0; i < 15; ++i) outline.push_back(polar(chance.between(60, 82), i * 2 * pi / 15));
  // The turn and the stretch hold for everything below, debris included.
  pen.turn(-.3).scale(1, stretch).glow(-14, -16, 78, light, .3);
  Shape stone = polygon(outline, 13);
  pen.fill(stone, Paint({-36, -40}, 8, 140, {{0, hot(light, .2)}, {.6, mix(light, dark, .75)}, {1, dark}}));
  pen.inside(stone, [&] {
    for (int i = 0; i < 26; ++i) {
      // Places reach 74 from the middle while the outline can dip to 60, so the clip has to cut
      // off what stands over.
      const Point place = polar(74 * std::sqrt(chance.between(0, 1)), chance.between(0, 2 * pi));
      const double size = chance.between(2, i < 4 ? 19 : 8);
      onBall(pen, place, [&] { crater(pen, size, dark, light); });
    }
    night(pen, stone, 76);
  });
  pen.stroke(stone, 1.4, Paint({-50, -50}, {20, 20}, {{0, gray(1, .75)}, {1, gray(1, 0)}}));
  for (int i = 0; i < 12; ++i) {
    // Chips float from 84 outwards, clear of the outline's 82. The sign of x + y tells the lit
    // side of the diagonal from the dark one: a chip at (-60, -60) takes .2 of the dark colour,
    // one at (60, 60) takes .9.
    const Point place = polar(chance.between(84, 97), chance.between(0, 2 * pi));
    pen.fill(regular(5, chance.between(1.2, 3.6), chance.between(0, 3), .4, place.x, place.y),
             mix(light, dark, place.x + place.y < 0 ? .2 : .9));
  }
}

// A hole in the hull that shows the ship's ribs, and what has broken out of it.
void drawWound(Pen& pen, Color glow, Chance& chance) {
  const Points wound = {{2, -14}, {13, -22}, {17, -10}, {31, -6}, {24, 4},
                        {32, 14}, {16, 12},  {9, 22},   {6, 8},   {-4, 4}};
  pen.fill(polygon(wound, .6), rgb(6, 7, 10));
  // The glow comes first so that the ribs stand out against it. They run from -24 to 24, past the
  // tips of the hole at -22 and 22, and the clip trims them.
  pen.inside(polygon(wound, .6), [&] {
    pen.glow(14, 0, 17, glow, .8);
    for (double x = -2; x < 32; x += 5) pen.stroke(line({{x, -24}, {x + 3, 24}}), 1.1, gray(.3));
  });
  pen.stroke(polygon(wound, .6), 1, mix(gray(.8), glow, .5));
  for (int i = 0; i < 22; ++i) {
    // These angles open a fan to the right, the side on which the hole lies.
    const Point place = polar(chance.between(26, 94), chance.between(-.9, .7));
    const Shape piece =
        regular(3 + i % 3, chance.between(.8, 3.4), chance.between(0, 3), .2, place.x, place.y);
    pen.fill(piece, gray(.3));
    pen.stroke(piece, .5, gray(.7));
  }
}

// A freighter that nobody steers any more: seen from above, torn open, some of its lamps still burning.
void ghostShip(Pen& pen, Color glow, bool second) {
  Chance chance(second ? 3 : 8);
  const PlateStyle dark{.base = .1, .width = 1.1, .outline = 1.6, .edge = .8, .light = .7};
  const PlateStyle hull{.base = .26, .width = 1.4, .outline = 1.8, .edge = .95, .light = .8};
  pen.turn(second ? .5 : -.42).glow(0, 0, 97, glow, .3);
  for (double x : {-13., 0., 13.}) {  // engines
    pen.plate(box(x - 5, 64, 10, 16, 1.5), dark);
    // The second ship burns all three engines; the first has full strength at x = -13 alone and
    // .25 at the others.
    pen.neon(line({{x - 2.5, 81}, {x + 2.5, 81}}), glow,
             {.width = 2.6, .strength = second || x < 0 ? 1. : .25});
  }
  pen.mirrored([&](int side) {
    pen.plate(polygon({{24, 2}, {47, 26}, {51, 62}, {44, 66}, {38, 44}, {24, 36}}, 1.5), dark);
    pen.stroke(line({{30, 14}, {43, 30}, {46, 58}}), .9, gray(.5));
    pen.plate(polygon({{11, -40}, {22, -32}, {28, -12}, {28, 38}, {20, 50}, {11, 50}}, 2), hull);
    for (int i = 0; i < 6; ++i) {  // containers
      // Containers 1 and 4 shine on one side, 0 and 3 on the other, so the lit cargo is no mirror
      // image.
      pen.fill(box(14, -26 + i * 11.5, 10, 9, 1),
               mix(gray(.16), glow, i % 3 == (side > 0 ? 1 : 0) ? .22 : .06));
      pen.stroke(box(14, -26 + i * 11.5, 10, 9, 1), .7, gray(.5));
    }
  });
  // Laid on after the sides, which begin at 11: reaching out to 12, it covers their inner edges.
  pen.plate(polygon(symmetric({{0, -92}, {8, -82}, {12, -62}, {12, 44}, {19, 54}, {19, 68}, {0, 71}}), 2),
            hull);
  pen.plate(polygon(symmetric({{0, -76}, {5, -71}, {6.5, -58}, {0, -54}}), 1), dark);  // the bridge
  pen.neon(line({{-3, -69}, {3, -69}}), glow, {.width = 1.6});
  for (int i = 0; i < 13; ++i) {
    const double y = -48 + i * 8;
    pen.stroke(line({{-11, y}, {11, y}}), .6, gray(0, .55), false);
    pen.mirrored([&](int) {
      // A number is drawn for each window, lit or not, so the share of .6 can change without
      // moving the debris that `drawWound` takes from the same `chance`.
      if (chance.between(0, 1) < .6) pen.fill(box(7, y + 2.6, 2.4, 1.8, .4), hot(glow, .3));
    });
  }
  drawWound(pen, glow, chance);
}

void portal(Pen& pen) {
  const Color violet = rgb(150, 90, 255), blue = rgb(90, 200, 255);
  pen.glow(0, 0, 98, violet, .5);
  pen.around(12, [&](int index) {
    // Every third plate has a longer tip, 95 instead of 88. The inner edges at 66 meet the rim of
    // the dark disc that follows.
    pen.plate(polygon({{66, -9}, {84, -11}, {index % 3 ? 88. : 95., 0}, {84, 11}, {66, 9}}, 1.4),
              {.base = .2, .width = 1.3, .outline = 1.4});
  });
  pen.dot(0, 0, 66, rgb(8, 4, 20));
  pen.swirl(violet, {.arms = 6, .from = 8, .to = 62, .turn = 2.6, .width = 5});
  pen.swirl(blue, {.arms = 6, .from = 6, .to = 50, .turn = 2.6, .width = 2.4, .start = .4});
  pen.neon(circle(0, 0, 65), violet, {.width = 2});
  pen.glow(0, 0, 24, white, .9);
}

// As it lies below its colonies, very large and faint: no night on it, and air that shines along its edge.
void drawNearGlobe(Pen& pen, const Surface& surface, unsigned seed) {
  Chance chance(seed);
  const Color air = surface.air.alpha > 0 ? surface.air : surface.light;
  // Seven strokes on one circle, from 2.5 to 24.1 wide, add up to a halo that is densest at the
  // edge and thins out 12 units beyond it. The black ball painted next hides their inner half.
  for (int i = 0; i < 7; ++i) pen.stroke(circle(0, 0, radius), 2.5 + i * 3.6, faded(air, .07));
  pen.fill(circle(0, 0, radius), black);
  pen.inside(circle(0, 0, radius), [&] {
    drawSurface(pen, surface, chance);
    pen.fill(circle(0, 0, radius), Paint({-46, -50}, 20, 150, {{0, gray(0, .1)}, {1, gray(0, .85)}}));
  });
  pen.stroke(circle(0, 0, radius - .6), 1.3,
             Paint({-60, -60}, {60, 60}, {{0, hot(air, .6)}, {.6, faded(air, .7)}, {1, faded(air, .2)}}));
}

using Draw = std::function<void(Pen&)>;

// Small for the map, and for the ground of its colonies.
void addWorld(Gallery& gallery, const std::string& world, const Draw& draw, const Draw& drawNear) {
  // The drawings are made for 200 units across. At 72 / 200 the globe's radius of 82 becomes 29.5
  // pixels.
  gallery.image("images/look/world_" + world + ".png", 72, 72, [draw](Pen& pen) {
    pen.scale(72 / 200.);
    draw(pen);
  });
  gallery.image("images/look/ground_" + world + ".png", 80, 80, [drawNear](Pen& pen) {
    pen.scale(80 / 200.);
    drawNear(pen);
  });
}

const Chapter worldPictures([](Gallery& gallery) {
  // On the cards, and small for the map and the ground of the colonies.
  auto add = [&](const std::string& name, const std::string& world, const Draw& draw, const Draw& drawNear) {
    gallery.image("images/levelinfoimages/" + name + ".png", 200, 200, draw);
    addWorld(gallery, world, draw, drawNear);
  };
  auto planet = [&](const std::string& name, const std::string& world, const Surface& surface,
                    unsigned seed) {
    // Captured by copy: `surface` is a reference to a value that ends with the call.
    add(
        name, world, [=](Pen& pen) { drawGlobe(pen, surface, seed); },
        [=](Pen& pen) { drawNearGlobe(pen, surface, seed); });
  };
  // These are seen from farther away, and a little out of focus. Dark ones show more of their light.
  auto wreck = [&](const std::string& name, const std::string& world, double blur, double strength,
                   const Draw& draw) {
    // The .85 comes on top of 80 / 200, so debris 97 units out lands about 33 pixels from the
    // middle of a picture that has 40.
    add(name, world, draw, [=](Pen& pen) {
      pen.layer(blur, strength, [&] {
        pen.scale(.85);
        draw(pen);
      });
    });
  };
  // After the three colours come craters, bands, veins, air, lands and the colour of the land;
  // what is left out keeps its default. The moon thus has 46 craters and nothing else. The last
  // argument is the seed.
  planet("img_moon", "1_2", {rgb(206, 208, 214), rgb(74, 76, 84), rgb(52, 54, 62), 46}, 4);
  planet("img_mars", "1_3",
         {rgb(232, 128, 74), rgb(104, 40, 22), rgb(84, 30, 18), 18, 9, 0, rgb(255, 160, 110)}, 11);
  planet("img_titan", "1_6",
         {rgb(244, 190, 92), rgb(130, 78, 20), rgb(176, 108, 32), 0, 13, 0, rgb(255, 190, 90)}, 5);
  planet("img_io", "1_7", {rgb(246, 226, 120), rgb(150, 92, 30), rgb(255, 92, 30), 20, 0, 15}, 21);
  planet("keplerplanet_1", "2_1",
         {rgb(70, 178, 168), rgb(8, 54, 62), rgb(220, 255, 240), 0, 5, 0, rgb(110, 255, 190), 15,
          rgb(52, 138, 48)},
         33);  // woods
  planet("keplerplanet_1b", "2_2",
         {rgb(184, 146, 255), rgb(54, 26, 104), rgb(255, 120, 220), 0, 12, 9, rgb(180, 120, 255)},
         18);  // storms
  planet("keplerplanet_3", "2_3",
         {rgb(72, 152, 255), rgb(8, 32, 104), rgb(225, 245, 255), 0, 9, 0, rgb(90, 190, 255), 8,
          rgb(96, 214, 200)},
         12);  // sea
  wreck("img_phobos", "1_4", .5, .52,
        [](Pen& pen) { rock(pen, rgb(176, 156, 140), rgb(58, 46, 42), 6, .86); });
  wreck("img_asteroid", "1_5", .5, .55,
        [](Pen& pen) { rock(pen, rgb(150, 158, 176), rgb(40, 44, 58), 23, .62); });
  wreck("img_ghostship", "1_8", .75, 1, [](Pen& pen) { ghostShip(pen, rgb(90, 255, 190), false); });
  wreck("img_ghostship2", "1_9", .75, 1, [](Pen& pen) { ghostShip(pen, rgb(255, 70, 90), true); });
  wreck("img_theportal", "1_10", .75, .7, portal);
  // This one goes straight to `addWorld`, so it gets the two small pictures and no card.
  const Surface training = {rgb(255, 164, 76), rgb(110, 48, 12), rgb(150, 70, 20), 7, 9};
  addWorld(
      gallery, "1_1", [=](Pen& pen) { drawGlobe(pen, training, 36); },
      [=](Pen& pen) { drawNearGlobe(pen, training, 36); });
});

}  // namespace
}  // namespace art
