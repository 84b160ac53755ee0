/*
 * Paints the glass keys of the older menus and the signs that go on them. wordKey passes its
 * outline to glass and then adds side marks and the word, while the signs bring no ground of their
 * own, so a caller paints the glass first.
 */
#include "art/dormant/older.h"

namespace art::older {

void glass(Pen& pen, const Shape& shape, Color color, double strength) {
  pen.halo(shape, 1.6, color, .8 * strength);
  pen.fill(shape, mix(space, color, .16 * strength));
  // The clip keeps the inner half of the stroke, 4.5 units, as light along the inside of the rim.
  pen.inside(shape, [&] { pen.layer(3, .55 * strength, [&] { pen.stroke(shape, 9, color); }); });
  pen.innerStroke(shape, 1.7, hot(color, .35 * strength));
}

void wordKey(Pen& pen, double width, double height, const std::string& word, double size, bool isLit) {
  const Color color = isLit ? orange : blue;
  glass(pen, cutBox(width, height, 9, 9, 1.5), color, isLit ? 1.25 : 1);
  pen.mirrored([&](int) {
    pen.stroke(line({{width / 2 - 6, -height / 5}, {width / 2 - 6, height / 5}}), 2, hot(color, .3));
  });
  pen.text(word, 0, size * .35, size, isLit ? white : pale);
}

void speechSign(Pen& pen) {
  const Shape bubble = polygon({{-19, -15}, {19, -15}, {19, 9}, {-2, 9}, {-10, 18}, {-10, 9}, {-19, 9}}, 4);
  pen.fill(bubble, pale);
  for (double x : {-9., 0., 9.}) pen.dot(x, -3, 2.6, space);
}

void friendSign(Pen& pen) {
  // The figure at the back comes first; the dark outline of the front one then parts the two.
  for (auto [x, color] : {std::pair{8., mix(pale, blue, .55)}, {-6., pale}}) {
    // The copies are needed because C++17 does not let a lambda capture structured bindings
    // directly.
    pen.apart([&, x = x, color = color] {
      pen.move(x, 0);
      const Shape body = path("M-12 17 C-12 3 -7 0 0 0 C7 0 12 3 12 17 Z");
      pen.stroke(body, 3, space);
      pen.fill(body, color);
      pen.dot(0, -8, 8.6, space);
      pen.dot(0, -8, 7, color);
    });
  }
}

void cupSign(Pen& pen) {
  pen.stroke(path("M9 -3 C20 -5 19 9 8 9"), 3, pale);
  pen.fill(path("M-14 -6 L10 -6 C10 10 5 15 -2 15 C-9 15 -14 10 -14 -6 Z"), pale);
  pen.stroke(line({{-16, 19}, {13, 19}}), 2.6, pale);
  // Three wisps of steam, each swaying round its own x.
  for (double x : {-8., -2., 4.})
    pen.stroke(path("M" + std::to_string(x) + " -10 C" + std::to_string(x - 4) + " -14 " +
                    std::to_string(x + 4) + " -16 " + std::to_string(x) + " -20"),
               1.8, faded(pale, .8));
}

}  // namespace art::older
