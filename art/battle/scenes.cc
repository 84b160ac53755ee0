/*
 * Draws pieces of a battle at a free scale: a hexagonal window, a road, creeps and weapons on
 * platforms. Measures derive from one radius, width or size, so a piece keeps its proportions. The
 * window takes a callback and runs it between its background and its frame, which is where a
 * caller draws the other pieces. An angle from facing() goes into Placed, and the creep and weapon
 * functions turn the pen by it.
 */
#include "art/battle/scenes.h"

#include <cmath>

#include "art/battle/weapons.h"

namespace art {

void lookThroughWindow(Pen& pen, double radius, Color frame, const std::function<void()>& draw) {
  const double edge = radius / 32;
  Shape window = regular(6, radius - edge, 0, radius / 18);
  pen.fill(window, vertical(-radius, radius, gray(.125), gray(.055)));
  pen.inside(window, [&] {
    const double side = radius / 4;
    for (int column = -4; column <= 4; ++column) {
      for (int row = -3; row <= 3; ++row) {
        const double x = column * side * 1.5, y = (row + (column % 2 ? .5 : 0)) * side * std::sqrt(3);
        pen.stroke(regular(6, side, 0, 0, x, y), radius / 160, gray(1, .05));
      }
    }
    draw();
    // Comes after the callback so that the shadow falls on the scene as well.
    pen.layer(radius / 14, .7, [&] { pen.stroke(window, radius / 7, black); });  // the frame's shadow
  });
  pen.halo(window, edge * .7, frame, .8);
  pen.innerStroke(window, edge * 1.3, frame);
}

void drawRoad(Pen& pen, const Points& points, double width) {
  const double corner = width * .45;
  pen.layer(width / 8, .7,
            [&] { pen.move(width / 12, width / 6).stroke(line(points, corner), width * 1.4, black); });
  pen.halo(line(points, corner), width * .3, palette::nextWave, .7);
  // Widest first, so each stroke leaves a rim of the one below: for width 12 they are 15.6, 14.4
  // and 12 wide.
  for (auto [share, color] :
       {std::pair{1.3, palette::nextWave}, {1.2, palette::pathBorder}, {1., palette::pathFill}}) {
    pen.stroke(line(points, corner), width * share, color);
  }
  for (size_t i = 1; i < points.size(); ++i) {
    const Point from = points[i - 1], to = points[i];
    const double length = std::hypot(to.x - from.x, to.y - from.y),
                 angle = std::atan2(to.y - from.y, to.x - from.x);
    // Keeps the arrows clear of the corners. With width 12 and length 60 they stand at 12, 25.2,
    // 38.4 and 51.6.
    for (double way = width; way < length - width / 2; way += width * 1.1) {
      pen.apart([&] {
        pen.move(from.x, from.y).turn(angle).move(way, 0).scale(width / 12);
        pen.stroke(line({{-1.6, -2.6}, {1, 0}, {-1.6, 2.6}}), 1, gray(1, .13));
      });
    }
  }
}

void drawCreep(Pen& pen, const Placed& place, EnemyDrawer draw, Color color, double health) {
  static const Family family;
  pen.apart([&] {
    pen.move(place.at.x, place.at.y).glow(0, 0, 12 * place.size, color, .3);
    pen.scale(place.size);
    // The inner scope ends the turn and the tint before the health bar, which stays level
    // whichever way the creep looks.
    pen.apart([&] {
      pen.turn(place.facing).tint(color);
      draw(pen, {family});
    });
    if (health >= 1) return;
    pen.fill(box(-6, -10.6, 12, 1.6), gray(0, .7));
    pen.fill(box(-6, -10.6, 12 * health, 1.6), palette::accent[health > .5 ? 4 : 2]);
  });
}

void drawPlacedWeapon(Pen& pen, const Placed& place, int type, int level) {
  pen.apart([&] {
    pen.move(place.at.x, place.at.y).scale(place.size);
    Shape platform = regular(6, 16.4, 0, 1.4);
    pen.fill(platform, gray(.075));
    pen.innerStroke(platform, .8, gray(.27));
    pen.glow(0, 0, 16, palette::weapon[type], .22);
    pen.turn(place.facing).tint(palette::weapon[type]);
    drawWeapon(pen, type, {.level = level});
  });
}

// With y growing downwards, a target straight below gives pi / 2, and the subtraction makes that
// the 0 of a piece drawn looking down.
double facing(Point from, Point to) { return std::atan2(to.y - from.y, to.x - from.x) - pi / 2; }

}  // namespace art
