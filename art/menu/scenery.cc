// What the menus stand on and between: ground, logo, planets, suns and signs.
#include <cmath>

#include "art/battle/scenes.h"
#include "art/kit/gallery.h"

namespace art {
namespace {

using namespace palette;

// Over the theme's background colour, tinted white, or black on the white theme.
void menuGround(Pen& pen) {
  // Width and height repeat the 480 by 640 this drawing is registered with below. The origin is
  // the middle of the image, so half of each is taken off when the cells are placed.
  constexpr double side = 17, width = 480, height = 640;
  Chance chance(9);
  // Hexagons with a corner at angle 0 share their edges when columns stand 1.5 sides apart, rows
  // sqrt(3) sides apart, and odd columns drop by half a row. For side 17 that is 25.5 and about
  // 29.4.
  const double dx = side * 1.5, dy = side * std::sqrt(3);
  Points cells;
  // Starting at -1 covers the left and top edges. For column -1, i % 2 gives -1, which still
  // counts as true, so it shifts like the other odd columns.
  for (int i = -1; i * dx < width; ++i) {
    for (int j = -1; j * dy < height; ++j)
      cells.push_back({i * dx - width / 2, j * dy + (i % 2 ? dy / 2 : 0) - height / 2});
  }
  for (const Point& cell : cells) {
    Shape hexagon = regular(6, side, 0, 0, cell.x, cell.y);
    if (chance.between(0, 1) < .16) pen.fill(hexagon, gray(1, chance.between(.008, .022)));
    pen.stroke(hexagon, .5, gray(1, .028));
  }
  for (int i = 0; i < 28; ++i) {
    const Point cell = cells[chance.below(int(cells.size()))];
    // A trace starts at one of the cell's six corners and follows one to three edges. first + k
    // may pass 5: 5 + 3 = 8 runs on past a full turn and lands on corner 2.
    const int first = chance.below(6), length = 1 + chance.below(3);
    Points way;
    for (int k = 0; k <= length; ++k) {
      const Point corner = polar(side, (first + k) * pi / 3);
      way.push_back({cell.x + corner.x, cell.y + corner.y});
    }
    pen.stroke(line(way), .6, gray(.85, .09));
    pen.dot(way.back().x, way.back().y, 1, gray(.9, .18));
  }
  for (int i = 0; i < 170; ++i) {
    pen.dot(chance.between(-width / 2, width / 2), chance.between(-height / 2, height / 2),
            chance.between(.22, .6), gray(.95, chance.between(.10, .5)));
  }
}

// The letters' centre lines on a field 40 high; corners are cut like the paths of the game. The O is the
// reactor.
struct Letter {
  double x;
  std::vector<Points> strokes;
};
const std::vector<Letter> letters = {
    {60, {{{0, 46}, {0, 0}, {20, 0}, {28, 9}, {28, 14}, {20, 23}, {4, 23}}, {{12, 23}, {30, 46}}}},  // R
    {102, {{{0, 0}, {0, 40}, {18, 40}, {29, 29}, {29, 11}, {18, 0}, {-4, 0}}}},                      // D
    {141.3, {{{-2, -6}, {14, 46}}, {{32, -6}, {16, 46}}}},                                           // V
    {174.6, {{{-2, 46}, {14, -6}}, {{32, 46}, {16, -6}}, {{8, 29}, {22, 29}}}},                      // A
    {219.1, {{{0, 46}, {0, -6}}, {{28, 46}, {28, -6}}, {{-1, -4}, {29, 44}}}},                       // N
    {260.6, {{{25, 0}, {6, 0}, {0, 9}, {0, 31}, {6, 40}, {25, 40}}, {{2, 20}, {21, 20}}}},           // E
};
// The width is the right end of the last letter, 260.6 + 25. It has to follow changes to the
// letters, because placeLogo centres by it and drawLetters clips by it.
constexpr double logoWidth = 285.6, reactorX = 22.5;

void drawLetters(Pen& pen, double width, const Paint& paint) {
  // The clip reaches half a stroke beyond the field of 40: width 8 gives -4 to 44, width 12 gives
  // -6 to 46. Strokes that overrun the field, such as the slanted ones from -6 to 46, are cut
  // level with the horizontal ones at whichever width is drawn.
  const double inset = (8 - width) / 2;
  pen.inside(box(-20, -4 + inset, logoWidth + 40, 48 - 2 * inset), [&] {
    for (const Letter& letter : letters) {
      for (const Points& stroke : letter.strokes) {
        Points placed;
        for (const Point& point : stroke) placed.push_back({letter.x + point.x, point.y});
        pen.stroke(line(placed), width, paint, false);
      }
    }
  });
  // The O stays outside the clip. Its flat sides lie 24.6 * .866 = 21.3 from the middle, slightly
  // beyond the field's 20, so the clip would shave them.
  pen.stroke(regular(6, 24.6, 0, 0, reactorX, 20), width, paint, false);
}

// Scaling comes first, so the move counts in logo units and puts the field's middle on the origin.
// The 285.6 units become about 268, which leaves room for the glow in an image 300 wide. The pen
// stays changed afterwards.
void placeLogo(Pen& pen) { pen.scale(.94).move(-logoWidth / 2, -20); }

void logo(Pen& pen, Color light, Color deep) {
  placeLogo(pen);
  for (auto [sigma, strength] : {std::pair{7., .95}, {3.2, .85}}) {
    pen.layer(sigma, strength, [&] { drawLetters(pen, 9, deep); });
  }
  pen.layer(1.2, .8, [&] {
    pen.move(0, 3);
    drawLetters(pen, 10, black);
  });
  // Width 12 under width 8 leaves a dark rim of 2 on both sides of the coloured stroke. The colour
  // runs from -4 to 44, just the height the clip leaves at width 8, and turns from light to deep
  // between .52 and .60, about y 21 to 25.
  drawLetters(pen, 12, rgb(5, 5, 18));
  drawLetters(pen, 8,
              Paint({0, -4}, {0, 44},
                    {{0, white},
                     {.30, hot(light, .72)},
                     {.52, hot(light, .18)},
                     {.60, mix(deep, light, .45)},
                     {.82, hot(deep, .22)},
                     {1, hot(deep, .6)}}));
  drawLetters(
      pen, 1.5,
      Paint({0, -4}, {0, 44}, {{0, shaded(light, .5)}, {.5, shaded(light, .22)}, {1, shaded(deep, .38)}}));
  // This covers the inside of the O. At 19.2 its corners end just short of the coloured band,
  // whose inner corners lie near 20, and its edge disappears in the dark rim.
  pen.fill(regular(6, 19.2, 0, 0, reactorX, 20), rgb(8, 13, 20));
  pen.glow(reactorX, 20, 22, light, .6);
  // The arcs are built around the origin, so the pen goes to the reactor for them. apart takes the
  // move back before the dot, which is given in logo coordinates.
  pen.apart([&] { pen.move(reactorX, 20).stroke(arcs(13.6, 3, 1.45, .3), 1.5, hot(light, .3)); });
  pen.dot(reactorX, 20, 8.4, Paint({reactorX, 20}, 0, 8.6, {{0, white}, {.66, hot(light, .92)}, {1, light}}));
}

void logoShadow(Pen& pen) {
  placeLogo(pen);
  // Uses the same placement and letters as logo, and an image of the same size, so the two
  // pictures line up when laid over each other.
  pen.layer(1.6, 1, [&] { drawLetters(pen, 9, white); });
}

// Lit from the top left; its quiet face carries a number.
void planet(Pen& pen, bool ring) {
  constexpr double radius = 29, tilt = -.36;
  pen.glow(0, 0, 46, white, .34);
  // The ring is a circle of 29 * 1.6 = 46.4, flattened to .17 of its height and tilted. With y
  // pointing down, pi to 2 * pi is the upper half, which belongs behind the ball, and 0 to pi the
  // lower half in front of it. The ball must therefore be drawn between the two.
  auto ringPart = [&](double from, double to, double size, double width, const Paint& paint) {
    pen.apart([&] { pen.turn(tilt).scale(1, .17).stroke(arc(radius * 1.6 * size, from, to), width, paint); });
  };
  if (ring) {
    ringPart(pi, 2 * pi, 1, 2.4, gray(.5));
    ringPart(pi, 2 * pi, .9, 1.2, gray(.3));
  }
  Shape ball = circle(0, 0, radius);
  // The gradient's centre sits up and to the left. The far rim is about 17 + 29 = 46 away from it,
  // beyond the outer radius of 40.6, so it gets the darkest tone.
  pen.fill(ball,
           Paint({-radius * .4, -radius * .44}, radius * .1, radius * 1.4,
                 {{0, gray(.86)}, {.22, gray(.50)}, {.46, gray(.27)}, {.75, gray(.17)}, {1, gray(.09)}}));
  Chance chance(36);
  pen.inside(ball, [&] {
    pen.apart([&] {
      pen.turn(tilt * .8);
      // Nine bands share the diameter, about 6.4 apart, and each strays by up to 1. Odd ones
      // lighten and even ones darken. They run the full width at any height and rely on the clip
      // to the ball.
      for (int band = 0; band < 9; ++band) {
        const double y = -radius + 2 * radius * (band + .5) / 9 + chance.between(-1, 1);
        const double width = chance.between(1.2, 4);
        pen.stroke(path("M-29 " + std::to_string(y) + " C-10 " + std::to_string(y + 3.4) + " 10 " +
                        std::to_string(y + 3.4) + " 29 " + std::to_string(y)),
                   width, gray(band % 2 ? 1 : 0, chance.between(.06, .2)));
      }
    });
    // Angles from -.5 to 1.5 lie at the right and below, away from the light. Starting at .55 of
    // the radius keeps the lamps off the middle, where the number goes.
    for (int lamp = 0; lamp < 34; ++lamp) {
      const Point place = polar(radius * chance.between(.55, .96), chance.between(-.5, 1.5));
      pen.dot(place.x, place.y, chance.between(.25, .6), gray(1, chance.between(.3, .9)));
    }
  });
  pen.stroke(circle(0, 0, radius - .7), 1.6,
             Paint({-radius * .8, -radius * .8}, {radius * .55, radius * .55},
                   {{0, white}, {.45, gray(1, .75)}, {1, gray(1, .12)}}));
  if (!ring) return;
  // The wide dark stroke goes first, so that it remains as a shadow along the white ring drawn
  // over it.
  ringPart(0, pi, 1, 6, gray(0, .55));
  ringPart(0, pi, .9, 1.3, gray(.8));
  ringPart(0, pi, 1, 2.6, white);
}

void sun(Pen& pen) {
  pen.glow(0, 0, 62, white, .5);
  pen.around(12, [&](int ray) {
    // Even rays reach 62, just inside the half image of 64, and odd ones 53. The points after 53
    // and 62 matter: an int chosen at run time may not be narrowed to a double inside braces.
    pen.fill(polygon({{44, -7}, {ray % 2 ? 53. : 62., 0}, {44, 7}}, 1), white);
  });
  pen.dot(0, 0, 40, Paint({-10, -12}, 4, 52, {{0, white}, {.7, gray(.88)}, {1, gray(.62)}}));
}

void padlock(Pen& pen) {
  // The shackle comes first: its ends at -6 disappear behind the body, which begins at -8.
  pen.outlined(path("M-22 -6 L-22 -22 C-22 -52 22 -52 22 -22 L22 -6"), 10, gray(.8), 3);
  pen.plate(box(-36, -8, 72, 56, 8), {.base = .4, .width = 4, .outline = 3});
  pen.dot(0, 14, 8, gray(.04));
  pen.fill(box(-3.4, 16, 6.8, 17, 2), gray(.04));
}

void newBadge(Pen& pen) {
  pen.turn(-.18).glow(0, 0, 23, accent[8], .45);
  pen.fill(star(12, 20, 16.4, 0, .8), accent[8]);
  pen.stroke(star(12, 20, 16.4, 0, .8), 1.2, gray(1, .55));
  pen.text("new", 0, 4.2, 12.5, white);
}

void pointer(Pen& pen, double size) {
  Shape shape = polygon({{0, -size},
                         {size * .82, -size * .1},
                         {size * .34, -size * .1},
                         {size * .34, size * .86},
                         {-size * .34, size * .86},
                         {-size * .34, -size * .1},
                         {-size * .82, -size * .1}},
                        1);
  pen.stroke(shape, 3.4, gray(.04));
  pen.fill(shape, start);
}

void hourglass(Pen& pen) {
  pen.mirrored([&](int side) {
    pen.apart([&] {
      // Scaling y by side draws the top plate and bulb as the bottom ones when side is -1, so the
      // outline is described just once.
      pen.scale(1, side);
      pen.plate(box(-17, -27, 34, 6, 2), {.base = .6, .width = 1.6});
      pen.fill(path("M-13 -20 L13 -20 C13 -9 4 -6 2 0 L-2 0 C-4 -6 -13 -9 -13 -20 Z"), gray(.25));
      pen.stroke(path("M-13 -20 C-13 -9 -4 -6 -2 0 M13 -20 C13 -9 4 -6 2 0"), 2.2, white);
    });
  });
  pen.fill(path("M-8 -12 L8 -12 C6 -7 3 -5 0 0 C-3 -5 -6 -7 -8 -12 Z"), gray(.9));
  pen.fill(path("M-11 19 C-9 12 -3 11 0 9 C3 11 9 12 11 19 Z"), gray(.9));
}

void makersLogo(Pen& pen) {
  const Color color = accent[5];
  pen.apart([&] {
    pen.move(0, -62).scale(2.5);
    pen.glow(0, 0, 42, color, .45);
    for (double radius : {34., 25.})
      pen.stroke(regular(6, radius, 0, 1), 2.2, hot(color, radius > 30 ? .1 : .5));
    pen.fill(polygon({{-15, -13}, {-7, -13}, {0, 4}, {7, -13}, {15, -13}, {3.6, 14}, {-3.6, 14}}, 1), white);
  });
  pen.text("VEKTERRA", 0, 92, 66, white);
  pen.text("games", 0, 142, 40, hot(color, .3));
}

// What passes by when a ship leaves one star for another.
void starStreaks(Pen& pen) {
  Chance chance(77);
  for (int i = 0; i < 190; ++i) {
    // These are initialised from left to right, so length can use from. Streaks farther out are
    // longer and, by the width below, thicker: .41 at 12 and 1.39 at 120. That gives the
    // impression of depth.
    const double angle = chance.between(0, 2 * pi), from = chance.between(12, 120),
                 length = from * chance.between(.12, .42);
    const Color color = mix(rgb(120, 170, 255), white, chance.between(0, 1));
    // The end is capped at 157 to stay inside the half image of 160; 120 + 50 would leave it. This
    // start hides the palette colour of the same name within the loop.
    const Point start = polar(from, angle), end = polar(std::min(from + length, 157.), angle);
    const double width = .3 + from / 110;
    pen.stroke(line({start, end}), width * 2.6,
               Paint(start, end, {{0, faded(color, 0)}, {1, faded(color, .18)}}));
    pen.stroke(line({start, end}), width, Paint(start, end, {{0, faded(color, 0)}, {1, faded(color, .95)}}));
  }
}

void spinner(Pen& pen) {
  // The opacity climbs from .15 at index 0 to .95 at index 8, which makes a tail behind the
  // brightest dot.
  pen.around(9, [&](int index) { pen.dot(0, -24, 4.2, gray(1, .15 + index * .1)); });
}

// Goes with the mail to a friend as long as no battle has been won.
void place(Pen& pen, Point at, const std::string& picture, Color tint = white, double size = 1) {
  pen.apart([&] {
    // The move precedes the scale, so at stays in the caller's units whatever the size.
    pen.move(at.x, at.y).scale(size).tint(tint);
    gallery().pictures().at(picture).draw(pen, 1);
  });
}

// A good moment of a battle.

const Point rocketHit{-58, 60};

void drawBattlefield(Pen& pen) {
  // The first point is the portal and the last the reactor. The rows in drawWave and the targets
  // in drawGuns are written out to match these points and do not follow when the road changes.
  const Points road{{-112, -92}, {56, -92},   {100, -16}, {56, 60},
                    {-64, 60},   {-104, 129}, {-64, 198}, {70, 198}};
  const Point portal = road.front(), reactor = road.back();
  pen.fill(box(-160, -240, 320, 480), ground);
  place(pen, {}, "images/look/ground.png");
  pen.glow(portal.x, portal.y, 150, nextWave, .3);
  pen.glow(reactor.x, reactor.y, 170, accent[5], .35);
  drawRoad(pen, road, 13);
  place(pen, portal, "images/look/portal.png");
  place(pen, reactor, "images/look/reactor.png", gray(.2));
  place(pen, reactor, "images/look/reactor_core.png");
  place(pen, reactor, "images/look/reactor_ring1.png", accent[5]);
  place(pen, reactor, "images/look/reactor_ring2.png", accent[5]);
  pen.text("7", reactor.x, reactor.y + 5, 14, accent[8]);
}

void drawWave(Pen& pen) {
  auto row = [&](Point from, Point to, int count, EnemyDrawer draw, Color color, double health) {
    for (int i = 0; i < count; ++i) {
      // Spreads the creeps evenly with one on each end: five from -82 to 14 stand 24 apart. A row
      // needs at least two, since a count of 1 would divide zero by zero. The point in 1. keeps
      // the division from being done in integers.
      const double share = i / (count - 1.);
      drawCreep(
          pen, {{from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share}, 1.15, facing(from, to)},
          draw, color, health);
    }
  };
  row({-82, -92}, {14, -92}, 5, drawDelta, weapon[3], .9);
  row({68, -71}, {90, -33}, 3, drawSpinner, weapon[1], .6);
  row({78, 22}, {66, 43}, 2, drawGhost, weapon[4], .7);
  row({24, 60}, {-28, 60}, 3, drawBeetle, accent[2], .4);
  row({-92, 150}, {-76, 177}, 2, drawMoth, accent[5], .4);
}

void drawGuns(Pen& pen) {
  struct Gun {
    Point at, target;
    int type, level;
  };
  // Naming Gun in the first entry fixes the type of the list, so the rest can be bare braces.
  // Targets repeat places from drawWave: {79, -52} is the middle of the second row.
  for (const Gun& gun : {Gun{{10, 14}, {-28, 60}, 2, 6},
                         {{108, -88}, {79, -52}, 6, 5},
                         {{-78, -42}, {-34, -92}, 3, 6},
                         {{-34, -44}, {-10, -92}, 1, 4},
                         {{50, -36}, {79, -52}, 1, 8},
                         {{-28, 104}, rocketHit, 5, 7},
                         {{-30, 152}, {-76, 177}, 5, 4},
                         {{-138, 96}, {-92, 150}, 1, 3},
                         {{-40, 14}, rocketHit, 4, 5},
                         {{22, 150}, {0, 0}, 7, 8},
                         {{112, 84}, {66, 43}, 2, 3}}) {
    // Types 4 and 7 do not turn, so their targets go unused; drawShots gives them a circle around
    // their place instead.
    drawPlacedWeapon(pen, {gun.at, 1, gun.type == 4 || gun.type == 7 ? 0 : facing(gun.at, gun.target)},
                     gun.type, gun.level);
  }
}

void drawShots(Pen& pen) {
  // The beam starts beside the gun at {10, 14}, passes its target near {-28, 60} and runs on. The
  // bolt below ends on its target at {79, -52}. Both have to be moved together with drawGuns.
  pen.neon(line({{2, 23}, {-66, 104}}), weapon[2], {.width = 1.5, .heat = .8});
  pen.neon(line({{99, -80}, {94, -70}, {90, -72}, {86, -60}, {79, -52}}), weapon[6],
           {.width = 1, .heat = .6});
  pen.neon(circle(22, 150, 33), weapon[7], {.width = 1.2, .strength = .7});
  pen.neon(circle(-40, 14, 30), weapon[4], {.width = 1, .strength = .6});
  place(pen, rocketHit, "images/particles/glow.png", weapon[3], 3);
  place(pen, rocketHit, "images/particles/blast.png", hot(weapon[3], .4));
  place(pen, rocketHit, "images/particles/glow.png", white, .9);
}

// What friends get to see when no battle of the player's own is at hand.
void advertisement(Pen& pen) {
  drawBattlefield(pen);
  drawWave(pen);
  drawGuns(pen);
  drawShots(pen);
  // Fades the top of the battle into the ground colour, so the title stands out from the road and
  // guns beneath it.
  pen.fill(box(-160, -240, 320, 110), vertical(-240, -130, ground, faded(ground, 0)));
  // logo leaves the pen scaled and moved, hence the apart.
  pen.apart([&] { logo(pen.move(0, -178), accent[5], nextWave); });
}

const Chapter scenery([](Gallery& gallery) {
  gallery.image("OVScreenshot.png", 320, 480, advertisement);
  gallery.image("images/look/menu_ground.png", 480, 640, menuGround);
  gallery.image("images/ordvane/ordvane_logo.png", 300, 80, [](Pen& pen) { logo(pen, accent[5], nextWave); });
  gallery.image("images/ordvane/ordvane_logo_h.png", 300, 80,
                [](Pen& pen) { logo(pen, rgb(255, 172, 60), rgb(186, 0, 247)); });
  gallery.image("images/ordvane/ordvane_logo_shadow.png", 300, 80, logoShadow);
  gallery.image("images/ordvane/world_icon.png", 128, 96, [](Pen& pen) { planet(pen, true); });
  gallery.image("images/ordvane/world_icon_tutorial.png", 128, 96, [](Pen& pen) { planet(pen, false); });
  gallery.image("images/ordvane/system_icon.png", 128, 128, sun);
  gallery.image("images/ordvane/lock.png", 128, 128, padlock);
  gallery.image("images/ordvane/newimg.png", 48, 48, newBadge);
  gallery.image("images/ordvane/taparrow.png", 32, 32, [](Pen& pen) { pointer(pen.turn(-pi / 4), 12); });
  gallery.image("images/ordvane/pointarrow.png", 24, 24, [](Pen& pen) { pointer(pen, 9.5); });
  gallery.image("images/ordvane/tut_startcolor.png", 64, 64,
                [](Pen& pen) { pen.neon(circle(0, 0, 22), white, {.width = 2.4, .heat = 0}); });
  gallery.image("images/ordvane/adsbg.png", 128, 128, [](Pen& pen) { pen.glow(0, 0, 60, white, .8); });
  // Nothing is drawn here, but the image still gets registered under its name.
  gallery.image("images/ordvane/lvlsel_transBG.png", 8, 8, [](Pen&) {});
  // Shown one unit long and stretched across the screen.
  gallery.image("images/quillmere/line.png", 128, 2, [](Pen& pen) {
    // The box fills the whole image. Each end fades over .14 of the length, about 18 of 128.
    pen.fill(box(-64, -1, 128, 2),
             Paint({-64, 0}, {64, 0}, {{0, gray(1, 0)}, {.14, white}, {.86, white}, {1, gray(1, 0)}}));
  });
  gallery.image("images/look/star_streaks.png", 320, 320, starStreaks);
  gallery.image("images/quillmere/waiting.png", 64, 64, hourglass);
  gallery.image("images/ordvane/vekterragames_logo.png", 540, 345, makersLogo);
  gallery.image("images/ordvane/loadingcircle.png", 64, 64, spinner);
});

}  // namespace
}  // namespace art
