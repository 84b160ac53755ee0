// The ground, the paths, the portals and the reactor.
#include <cmath>

#include "art/kit/gallery.h"

namespace art {
namespace {

// The lattice runs in the directions that paths prefer: 0, 60 and 120 degrees.
constexpr double cellSide = 17;
// The pictures' coordinates have their origin in the middle, so the ground reaches from -200 to
// 200 across and from -360 to 360 down.
constexpr double groundWidth = 400, groundHeight = 720;

// Centres run to 204 on either side (8 columns of 25.5) and to about 383 up and down (13 rows of
// 29.4), so the hexagons reach past the edges of the ground. drawTornGround walks the same list,
// so a change here moves the ground and its debris together.
Points latticeCells() {
  Points cells;
  double stepX = cellSide * 1.5, stepY = cellSide * std::sqrt(3);
  for (int column = -8; column <= 8; ++column) {
    for (int row = -13; row <= 13; ++row) {
      // For negative odd columns `column % 2` is -1, which still counts as true, so odd columns on
      // both sides of the middle shift by half a row.
      cells.push_back({column * stepX, row * stepY + (column % 2 ? stepY / 2 : 0)});
    }
  }
  return cells;
}

// Transparent, to lie over the theme's own colour: a lattice of hexagons, faint traces, dust and dark
// corners.
void drawGround(Pen& pen, Color line, double strength, double corners) {
  // Cells, traces and dust all draw from this one seeded sequence in turn, so one draw more or
  // less in an early loop changes everything that follows.
  Chance chance(11);
  Points cells = latticeCells();
  for (Point cell : cells) {
    Shape hexagon = regular(6, cellSide, 0, 0, cell.x, cell.y);
    // One number settles what a cell gets: below .16 a faint fill in the line colour, from .16 to
    // .26 a dark fill, above that just the outline. The ranges must not overlap, or a cell would
    // be filled twice.
    double kind = chance.between(0, 1);
    if (kind < .16) pen.fill(hexagon, faded(line, strength * chance.between(.012, .030)));
    if (kind >= .16 && kind < .26) pen.fill(hexagon, gray(0, .23 * corners));
    pen.stroke(hexagon, .5, faded(line, .034 * strength));
  }
  for (int i = 0; i < 44; ++i) {
    Point cell = cells[chance.below(int(cells.size()))];
    // A trace follows one to three sides of the cell, because the hexagon's corners lie at
    // multiples of 60 degrees. `first + k` may pass 5, as in 5 + 3 = 8; the angle then simply goes
    // round again.
    int first = chance.below(6), length = 1 + chance.below(3);
    Points trace;
    for (int k = 0; k <= length; ++k) {
      Point corner = polar(cellSide, (first + k) * pi / 3);
      trace.push_back({cell.x + corner.x, cell.y + corner.y});
    }
    Color light = mix(line, rgb(150, 170, 230), .5);
    pen.stroke(art::line(trace), .6, faded(light, .11 * strength));
    pen.dot(trace.back().x, trace.back().y, 1, faded(light, .22 * strength));
  }
  for (int i = 0; i < 110; ++i) {
    double x = chance.between(-groundWidth / 2, groundWidth / 2),
           y = chance.between(-groundHeight / 2, groundHeight / 2);
    pen.dot(x, y, chance.between(.25, .6), faded(line, chance.between(.1, .42) * strength));
  }
  pen.apart([&] {
    // The stretch turns the round shade into an ellipse that suits the tall picture: clear up to
    // 90 units sideways and about 130 upwards. The corner (200, 360) counts as (200, 248), which
    // is 319 from the middle and so beyond 270, where the shade has its full strength.
    pen.scale(1, 1.45);
    pen.fill(box(-groundWidth, -groundHeight, groundWidth * 2, groundHeight * 2),
             Paint({0, 0}, 90, 270, {{0, gray(0, 0)}, {.5, gray(0, corners / 3)}, {1, gray(0, corners)}}));
  });
}

// Across the picture's middle, to be stretched: a shadow that fades to both sides.
void drawShadowBand(Pen& pen) {
  constexpr double half = 14, core = 7, step = .25;
  for (double y = -half; y < half; y += step) {
    // Measured at the strip's middle: 0 within the core, rising towards 1 at the edge. For y = 10
    // it is (10.125 - 7) / 7 = .45, which leaves a shadow of about .24 instead of .62. It stays
    // below 1, so the power never gets a negative base.
    const double beyond = std::max(0.0, std::abs(y + step / 2) - core) / (half - core);
    pen.fill(box(-4, y, 8, step), gray(0, .62 * std::pow(1 - beyond, 1.6)));
  }
}

// drawRoad in scenes.cc draws the same arrow with the same numbers; change both together.
void drawPathArrow(Pen& pen) { pen.stroke(line({{-1.6, -2.6}, {1, 0}, {-1.6, 2.6}}), 1, gray(1, .13)); }

void drawReactorHousing(Pen& pen) {
  pen.cloud(0, 0, 33, black, .9);
  Shape hull = regular(6, 24.5, 0, 2.5);
  pen.fill(hull, gray(.42));
  pen.innerStroke(hull, 1.3, white);
  pen.dot(0, 0, 19.4, gray(.16));
  // The hexagon has corners at 0, 60 and so on; the extra turn of pi / 6 puts the six clamps on
  // its flat sides instead.
  pen.around(
      6,
      [&](int) {
        pen.fill(box(17.4, -2.2, 4.2, 4.4, .8), white);
        pen.fill(box(18.6, -1.2, 1, 2.4, .3), gray(.2));
      },
      pi / 6);
  pen.stroke(circle(0, 0, 19.4), .8, gray(0, .7));
}

// The hot core that carries the number of hits that the reactor still takes.
void drawReactorCore(Pen& pen, Color color) {
  pen.glow(0, 0, 44, color, .34);
  pen.glow(0, 0, 25, color, .42);
  pen.dot(0, 0, 11.6,
          Paint({0, 0}, 0, 11.6,
                {{0, white}, {.7, hot(color, .9)}, {.88, hot(color, .5)}, {1, faded(color, .9)}}));
  pen.stroke(circle(0, 0, 11.5), .8, gray(0, .55));
}

void drawPortal(Pen& pen) {
  Color light = {.80, .80, .86};
  pen.cloud(0, 0, 21, black, .95);
  pen.glow(0, 0, 27, light, .2);
  pen.dot(0, 0, 12.5, Color{.02, .02, .03, .96});
  // The swirls add light, so they need the black disc beneath them. The broad one at .16 gives a
  // haze, and the narrow one at .85 draws the bright arms within it.
  pen.apart([&] {
    pen.additive();
    pen.swirl(light, {.arms = 5,
                      .from = 13.8,
                      .to = 2.6,
                      .turn = 2.3,
                      .width = 4.6,
                      .strengthFrom = .16,
                      .strengthTo = .16});
    pen.swirl(hot(light, .25), {.arms = 5,
                                .from = 13.6,
                                .to = 2.8,
                                .turn = 2.25,
                                .width = 2,
                                .start = .02,
                                .strengthFrom = .85,
                                .strengthTo = .85});
  });
  pen.neon(circle(0, 0, 14.4), light, {.width = .75, .strength = .8, .heat = .3});
  pen.neon(arcs(17.2, 3, 1.1), light, {.width = .5, .strength = .6, .heat = .1});
}

// Gets thinner outwards and forks once.
void drawCrack(Pen& pen, Color ember, double angle, Chance& chance) {
  double radius = 62;
  Points crack = {polar(radius, angle)};
  const int length = 6 + chance.below(5);
  // Six to ten steps of 9 to 20 units, each turning a little from the last direction, so the line
  // wanders but keeps running outwards.
  for (int k = 0; k < length; ++k) {
    radius += chance.between(9, 20);
    angle += chance.between(-.13, .13);
    crack.push_back(polar(radius, angle));
  }
  // Copied before the loop below shortens `crack`. The index is just past the middle: 4 of 7
  // points, 6 of 11.
  const Point fork = crack[crack.size() / 2 + 1];
  const double aside = std::atan2(fork.y, fork.x) + (chance.below(2) ? .16 : -.16);
  const Points branch = {fork, polar(std::hypot(fork.x, fork.y) + 16, aside),
                         polar(std::hypot(fork.x, fork.y) + 30, aside * 1.02)};
  pen.neon(line(branch), ember, {.width = .7, .strength = .4, .heat = .2});
  // Each line on top of the longer one before it.
  for (size_t share = 1; share <= 3; ++share) {
    // Each round cuts what the round before left: 11 points stay 11, then become 7, then 2.
    // Meanwhile the width grows from .9 to 2.3 and the strength from .3 to .9, so the crack is
    // thickest and brightest at its root. The lower limit of 2 keeps a line to draw, since 4 / 3
    // would leave a single point.
    crack.resize(std::max<size_t>(2, crack.size() * (4 - share) / 3));
    pen.neon(line(crack), ember, {.width = .2 + .7 * share, .strength = .3 * share, .heat = .4});
  }
}

// The ground's hexagons, torn apart over the fire below; `reach` tells how far the blast went at an angle.
void drawTornGround(Pen& pen, Color char_, Color ember, const std::function<double(double)>& reach,
                    Chance& chance) {
  for (Point cell : latticeCells()) {
    const double distance = std::hypot(cell.x, cell.y), angle = std::atan2(cell.y, cell.x);
    // `heat` is 1 at the middle and 0 where the blast ends. `loose` is drawn for each cell, even
    // one that is skipped, so a changed reach doesn't shift the draw itself.
    const double heat = 1 - distance / reach(angle), loose = chance.between(0, 1);
    // Drops cells beyond the blast, the one in the very middle, and a share that grows with the
    // heat: at heat .8 those with `loose` below .4, near the rim almost none.
    if (heat <= 0 || distance < 16 || loose < .5 * heat) continue;
    const Point at = polar(distance + 9 * heat * heat, angle + .1 * heat * chance.between(-1, 1));
    // The tile's own turn goes into the shape and not into the pen, so the gradients below keep
    // pointing to the middle of the blast. At heat .5 and loose .5 the tile shrinks to .84 of a
    // cell, which opens gaps to the fire.
    const Shape tile =
        regular(6, cellSide * (1.02 - heat * (.16 + .4 * loose)), chance.between(-.6, .6) * heat, 1);
    const Point in = polar(cellSide, angle + pi);  // what looks to the fire is lit by it
    const Point out = polar(cellSide, angle);
    const double shown = std::min(1., heat * 6);
    pen.apart([&] {
      pen.move(at.x, at.y);
      pen.fill(tile, faded(char_, shown));
      pen.fill(tile, Paint(in, out, {{0, faded(ember, .55 * heat * shown)}, {.6, faded(ember, 0)}}));
      pen.innerStroke(tile, .9,
                      Paint(in, out, {{0, faded(hot(ember, .5), heat)}, {.7, gray(1, .05 * shown)}}));
    });
  }
}

// What the reactor leaves: the ground's hexagons torn apart over the fire below, cracks that run on outwards.
void drawScorch(Pen& pen, Color char_, Color ember, unsigned seed) {
  constexpr double torn = 128;
  Chance chance(seed);
  pen.cloud(0, 0, 250, char_, 1);
  pen.cloud(0, 0, 200, char_, 1);
  pen.layer(3, .9, [&] {
    for (int i = 0; i < 70; ++i) {  // streaks that the blast threw out
      double angle = chance.between(0, 2 * pi), far = chance.between(120, 244),
             half = chance.between(.015, .05);
      pen.fill(polygon({polar(30, angle - half * 3), polar(far, angle), polar(30, angle + half * 3)}),
               faded(char_, .5));
    }
  });
  // The cracks start at radius 62. The fire's rim is never nearer than 128 * .66 * .86, about 73,
  // so the fire painted later covers their roots.
  for (int i = 0; i < 11; ++i) drawCrack(pen, ember, i * 2 * pi / 11 + chance.between(-.2, .2), chance);
  const double phase = chance.between(0, 2 * pi);
  // The sines use whole multiples of the angle, so the outline closes on itself and gives the same
  // value at -pi and pi. That matters because the rim asks with 0 to 2 pi and drawTornGround with
  // the result of atan2.
  auto reach = [&](double angle) {  // not the same to all sides
    return torn * (.84 + .1 * std::sin(3 * angle + phase) + .08 * std::sin(5 * angle - 2 * phase));
  };
  Points rim;
  for (int i = 0; i < 40; ++i) rim.push_back(polar(reach(i * pi / 20) * .86, i * pi / 20));
  pen.layer(7, 1, [&] {
    pen.fill(polygon(rim),
             Paint({0, 0}, 0, torn,
                   {{0, hot(ember, .8)}, {.25, hot(ember, .3)}, {.5, ember}, {1, shaded(ember, .35)}}));
  });
  drawTornGround(pen, char_, ember, reach, chance);
  pen.glow(0, 0, 120, ember, .55);
  pen.glow(0, 0, 34, hot(ember, .7), .9);
}

// Each entry gives the gallery a path, a size in units and a function that draws round the middle.
// Radii stay just inside half the size, such as 17.9 in a picture 36 wide, so that round shapes
// aren't cut at the border.
const Chapter paths([](Gallery& gallery) {
  gallery.image("images/ordvane/pathcircle.png", 36, 36, [](Pen& pen) { pen.dot(0, 0, 17.9, white); });

  gallery.image("images/look/ground.png", groundWidth, groundHeight,
                [](Pen& pen) { drawGround(pen, white, 1, .6); });
  // Stronger lines but far weaker shade than the plain ground: the dark cells get .23 * .14, about
  // .03, instead of .14.
  gallery.image("images/look/ground_theme2.png", groundWidth, groundHeight,
                [](Pen& pen) { drawGround(pen, rgb(40, 44, 90), 1.6, .14); });
  gallery.image("images/look/light.png", 128, 128, [](Pen& pen) { pen.glow(0, 0, 63.5, white, 1); });
  gallery.image("images/look/halo.png", 48, 48, [](Pen& pen) {
    pen.fill(
        circle(0, 0, 23.5),
        Paint({0, 0}, 0, 23.5,
              {{0, white}, {.35, gray(1, .72)}, {.6, gray(1, .26)}, {.8, gray(1, .07)}, {1, gray(1, 0)}}));
  });
  gallery.image("images/look/path_shadow.png", 8, 28, drawShadowBand);
  gallery.image("images/look/path_arrow.png", 8, 8, drawPathArrow);
  gallery.image("images/look/portal.png", 56, 56, drawPortal);
  gallery.image("images/look/reactor.png", 68, 68, drawReactorHousing);
  gallery.image("images/look/reactor_core.png", 88, 88,
                [](Pen& pen) { drawReactorCore(pen, palette::accent[5]); });
  gallery.image("images/look/reactor_ring1.png", 48, 48,
                [](Pen& pen) { pen.neon(arcs(17, 3, 1.5), white, {.width = .9, .heat = 0}); });
  gallery.image("images/look/reactor_ring2.png", 48, 48, [](Pen& pen) {
    pen.neon(arcs(14.2, 4, .8), white, {.width = .6, .strength = .8, .heat = 0});
  });

  gallery.image("images/reactorBlowImgMask1.png", 256, 256, [](Pen& pen) {
    pen.fill(box(-128, -128, 256, 256), black);
    pen.dot(0, 0, 127, Paint({0, 0}, 0, 127, {{0, white}, {.72, white}, {.86, gray(.5)}, {1, black}}));
  });
  // Both themes of a blast share a seed, 3 here and 8 below, so their streaks, cracks and tiles
  // fall in the same places and only the colours differ.
  gallery.image("images/reactorBlowImg1.png", 512, 512,
                [](Pen& pen) { drawScorch(pen, gray(.02), rgb(255, 106, 36), 3); });
  gallery.image("images/reactorBlowImg1_theme2.png", 512, 512,
                [](Pen& pen) { drawScorch(pen, rgb(12, 4, 16), rgb(116, 255, 182), 3); });
  gallery.image("images/reactorBlowImg2.png", 512, 512,
                [](Pen& pen) { drawScorch(pen, gray(.02), palette::accent[5], 8); });
  gallery.image("images/reactorBlowImg2_theme2.png", 512, 512,
                [](Pen& pen) { drawScorch(pen, rgb(12, 4, 16), rgb(196, 116, 255), 8); });
});

}  // namespace
}  // namespace art
