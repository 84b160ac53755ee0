// What the emitters scatter: white, tinted by their designs.
#include "art/kit/gallery.h"

namespace art {
namespace {

void drawPuff(Pen& pen) {
  Chance chance(6);
  for (int i = 0; i < 9; ++i) {
    Point at = polar(chance.between(2, 7), i * 2 * pi / 9);
    pen.cloud(at.x, at.y, chance.between(7, 9), white, .4);
  }
  pen.cloud(0, 0, 15, white, .5);
}

const Chapter particles([](Gallery& gallery) {
  auto add = [&](const std::string& name, double width, double height, std::function<void(Pen&)> draw) {
    gallery.image("images/particles/" + name + ".png", width, height, std::move(draw));
  };
  add("spark", 16, 16, [](Pen& pen) {
    pen.glow(0, 0, 7.8, white, 1);
    pen.glow(0, 0, 3.6, white, 1);
    pen.dot(0, 0, 1.3, white);
  });
  add("glow", 32, 32, [](Pen& pen) { pen.glow(0, 0, 15.8, white, 1); });
  add("smoke", 32, 32, drawPuff);
  add("ring", 32, 32, [](Pen& pen) { pen.neon(circle(0, 0, 10.5), white, {.width = 1.2, .heat = 0}); });
  add("wave", 96, 96,
      [](Pen& pen) { pen.neon(circle(0, 0, 40), white, {.width = 1.1, .heat = 0}); });  // grows large
  add("shard", 16, 16, [](Pen& pen) {
    pen.fill(polygon({{7, 0}, {-3.6, 3.8}, {-6.4, 0}, {-3, -3.6}}, .4), white);
  });
  add("star", 16, 16, [](Pen& pen) {
    pen.glow(0, 0, 7.8, white, .5);
    pen.fill(star(4, 7.4, 1.5), white);
  });
  add("hexagon", 16, 16, [](Pen& pen) {
    pen.fill(regular(6, 6.6, 0, .6), gray(1, .35));
    pen.innerStroke(regular(6, 6.6, 0, .6), 1.4, white);
  });
});

}  // namespace
}  // namespace art
