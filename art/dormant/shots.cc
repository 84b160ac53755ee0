// The bolt of the sixth weapon as it was: from its lower end up to the target.
#include "art/kit/gallery.h"

namespace art {
namespace {

constexpr double length = 256;

void drawBolt(Pen& pen, int frame) {
  if (frame == 8) return;  // off
  // Frames 1 to 5 burn at full strength, 6 and 7 fade out.
  const double strength = frame <= 5 ? 1 : frame == 6 ? .55 : .22;
  Chance chance(frame * 7 + 1);
  // Both ends stay at x 0, so every strand meets the same two points. With 13 steps there are 14
  // points, about 19.7 apart, from y 128 up to -128.
  const auto strand = [&](double reach, int steps) {
    Points points;
    for (int i = 0; i <= steps; ++i) {
      const bool isEnd = i == 0 || i == steps;
      points.push_back({isEnd ? 0 : chance.between(-reach, reach), length / 2 - length * i / steps});
    }
    return points;
  };
  const Points main = strand(9, 13);
  pen.apart([&] {
    pen.additive();
    // Wide faint strokes add up with the narrower ones over them to a soft edge around the core.
    for (auto [width, light] : {std::pair{9., .10}, {5., .22}, {2.6, .5}})
      pen.stroke(line(main), width, gray(1, light * strength));
    for (int i = 0; i < 2; ++i) pen.stroke(line(strand(13, 9)), .8, gray(1, .45 * strength));
    pen.stroke(line(main), 1.5, gray(1, strength));
    pen.glow(0, -length / 2 + 7, 13, white, .8 * strength);
  });
}

const Chapter shots(
    [](Gallery& gallery) { gallery.sheet("images/electricBolt.png", 32, 256, 8, 1, drawBolt); },
    dormantGallery());

}  // namespace
}  // namespace art
