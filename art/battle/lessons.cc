// The pictures on the cards of the tutorial: what each level teaches.
#include "art/battle/enemies.h"
#include "art/battle/icons.h"
#include "art/battle/weapons.h"
#include "art/kit/gallery.h"

namespace art {
namespace {

using namespace palette;

void road(Pen& pen, const Points& points) {
  for (auto [width, color] : {std::pair{31., nextWave}, {28.4, pathBorder}, {24., pathFill}}) {
    pen.stroke(line(points, 10), width, color);
  }
}

void creep(Pen& pen, double x, double y, EnemyDrawer draw, Color color, double size = 2.2) {
  static const Family family;
  pen.apart([&] {
    pen.move(x, y).turn(-pi / 2).tint(color).scale(size);
    draw(pen, {family});
  });
}

void standing(Pen& pen, double x, double y, int type, int level, double facing = 0, double size = 2.5) {
  pen.apart([&] {
    pen.move(x, y).fill(regular(6, 15 * size, 0, 2), gray(.12));
    pen.innerStroke(regular(6, 15 * size, 0, 2), 1.6, gray(.32));
    pen.turn(facing).tint(weapon[type]).scale(size);
    drawWeapon(pen, type, {.level = level});
  });
}

void lesson(Pen& pen, int level) {
  Shape frame = regular(6, 97, 0, 5);
  pen.fill(frame, vertical(-90, 90, gray(.125), gray(.06)));
  pen.inside(frame, [&] {
    road(pen, {{-110, -44}, {20, -44}, {52, 12}, {110, 12}});
    creep(pen, -58, -44, drawDelta, accent[5]);
    creep(pen, -20, -44, drawDelta, accent[5]);
    switch (level) {
      case 1:
        standing(pen, -8, 32, 1, 1, pi);
        break;
      case 2:
        standing(pen, -46, 30, 1, 1, pi);
        standing(pen, 22, 44, 1, 4, pi * .9);
        pen.stroke(line({{-22, 66}, {-8, 54}}), 4, accent[4]);
        break;
      case 3:
        pen.neon(line({{4, 18}, {-52, -44}}), weapon[2], {.width = 3});
        standing(pen, 8, 34, 2, 3, pi * .8);
        break;
      case 4:
        standing(pen, 4, 38, 3, 3, pi);
        pen.neon(line({{-2, 2}, {-14, -16}}), weapon[3], {.width = 3});
        pen.glow(-20, -44, 34, weapon[3], .9);
        break;
      case 5:
        pen.neon(circle(0, 8, 66), weapon[4], {.width = 2.4});
        pen.dot(0, 8, 65, faded(weapon[4], .14));
        standing(pen, 0, 34, 4, 3);
        break;
      case 6:
        pen.glow(-40, -44, 62, start, 1);
        pen.neon(circle(-40, -44, 34), start, {.width = 3});
        break;
      case 7:
        standing(pen, -40, 34, 1, 2, pi);
        standing(pen, 24, 48, 3, 2, pi);
        creep(pen, 76, 12, drawBeetle, weapon[3]);
        break;
      case 8:
        for (int i = 0; i < 3; ++i) creep(pen, -94 + 34. * i, -44, drawSpinner, accent[8], 1.9);
        standing(pen, -4, 36, 2, 5, pi);
        break;
      default:
        standing(pen, -44, 34, 1, 6, pi);
        standing(pen, 26, 46, 4, 5);
        creep(pen, 74, 12, drawCrusher, accent[1], 3);
    }
  });
  pen.innerStroke(frame, 4, weapon[3]);
}

const Chapter lessons([](Gallery& gallery) {
  for (int level = 1; level <= 9; ++level) {
    gallery.image("images/levelinfoimages/img_level_" + std::to_string(level) + ".png", 200, 200,
                  [level](Pen& pen) { lesson(pen, level); });
  }
});

}  // namespace
}  // namespace art
