// What the planet map shows of a colony's ground: measured heights in the world's colours.
#include <cmath>

#include "art/dormant/older.h"

namespace art {
namespace {

// Smooth heights from 0 to 1, the same for the same seed.
class Heights {
 public:
  explicit Heights(unsigned seed) : seed_(seed) {}

  double at(double x, double y) const {
    double sum = 0, part = .55;
    // Three layers, at steps 26, 12.4 and 5.9, each half as strong as the one before. Their
    // weights add up to .9625, and times 1.05 that is just above 1, hence the clamp.
    for (double step = 26; step > 3; step /= 2.1, part *= .5) sum += part * smooth(x / step, y / step);
    return std::clamp(sum * 1.05, 0., 1.);
  }

 private:
  double corner(int x, int y) const {
    // Unsigned numbers wrap round by definition, so negative corners and large products give the
    // same hash everywhere.
    unsigned hash = seed_ * 747796405u + unsigned(x) * 2654435761u + unsigned(y) * 2246822519u;
    hash = (hash ^ (hash >> 15)) * 2246822519u;
    hash = (hash ^ (hash >> 13)) * 3266489917u;
    // The upper 24 bits divided by 2 to the 24th: from 0 to just below 1.
    return (hash >> 8) / 16777216.;
  }

  double smooth(double x, double y) const {
    // floor, not a plain cast: surface() asks for x -1, which belongs to column -1 and not to
    // column 0.
    const int column = int(std::floor(x)), row = int(std::floor(y));
    // Flat at 0 and 1, so that no crease shows where two cells meet; a share of .25 becomes about
    // .16.
    const auto ease = [](double share) { return share * share * (3 - 2 * share); };
    const double right = ease(x - column), down = ease(y - row);
    const double above = std::lerp(corner(column, row), corner(column + 1, row), right);
    const double below = std::lerp(corner(column, row + 1), corner(column + 1, row + 1), right);
    return std::lerp(above, below, down);
  }

  unsigned seed_;
};

struct Ground {
  Color low, high;
  double coarse = 0;  // units; ships are made of plates
};

// The place in the list is the world's number in the file name and in the seed, so a new entry in
// the middle would change the pictures after it.
const Ground sol[] = {{rgb(40, 42, 54), rgb(214, 216, 226)},    {rgb(10, 50, 130), rgb(110, 190, 90)},
                      {rgb(72, 22, 14), rgb(244, 146, 88)},     {rgb(42, 32, 30), rgb(196, 172, 152)},
                      {rgb(26, 32, 50), rgb(150, 170, 210)},    {rgb(92, 48, 10), rgb(255, 212, 120)},
                      {rgb(120, 30, 4), rgb(255, 236, 130)},    {rgb(10, 34, 34), rgb(110, 240, 190), 5},
                      {rgb(36, 10, 18), rgb(250, 110, 120), 5}, {rgb(18, 8, 52), rgb(170, 120, 255), 3}};
const Ground kepler[] = {{rgb(4, 46, 50), rgb(110, 220, 130)},
                         {rgb(34, 12, 72), rgb(214, 160, 255)},
                         {rgb(4, 22, 92), rgb(120, 220, 255)}};

void surface(Pen& pen, const Ground& ground, unsigned seed) {
  constexpr double width = 128, height = 64, point = .5;
  const Heights heights(seed);
  const auto heightAt = [&](double x, double y) {
    // Snaps to the corner of a plate: with plates of 5, x 13.2 reads the height at 10. The whole
    // plate is then level, and shading appears at its edges.
    if (ground.coarse > 0) {
      x = std::floor(x / ground.coarse) * ground.coarse;
      y = std::floor(y / ground.coarse) * ground.coarse;
    }
    return heights.at(x, y);
  };
  for (double y = 0; y < height; y += point) {
    for (double x = 0; x < width; x += point) {
      const double here = heightAt(x, y);
      // Compares with the ground one unit up and to the left, as if light came from there. A rise
      // of .05 brightens by 1.3; the clamp keeps steep places from turning black or glaring.
      const double slope = std::clamp(1 + 6 * (here - heightAt(x - 1, y - 1)), .45, 1.7);
      // A line wherever the ground has risen by a tenth.
      const bool isLine = std::floor(here * 10) != std::floor(heightAt(x + point, y) * 10) ||
                          std::floor(here * 10) != std::floor(heightAt(x, y + point) * 10);
      const Color color = shaded(mix(ground.low, ground.high, here), slope);
      pen.fill(box(x - width / 2, y - height / 2, point, point), isLine ? hot(color, .3) : color);
    }
  }
  // The colony, and the lattice of the survey.
  const Color lattice = faded(older::pale, .16);
  // Lines are 16 apart and stop short of the edges of the picture at 64 and 32.
  for (double x = -48; x <= 48; x += 16) pen.stroke(line({{x, -32}, {x, 32}}), .4, lattice);
  for (double y = -16; y <= 16; y += 16) pen.stroke(line({{-64, y}, {64, y}}), .4, lattice);
  Chance chance(seed);
  // The ranges keep the mark, of radius 6, clear of the edges.
  const double x = chance.between(-40, 40), y = chance.between(-16, 16);
  pen.neon(regular(6, 6, 0, 0, x, y), older::orange, {.width = 1, .heat = .5});
  pen.dot(x, y, 1.6, white);
}

template <size_t count>
void addSurfaces(Gallery& gallery, int system, const Ground (&worlds)[count]) {
  for (int world = 1; world <= int(count); ++world) {
    for (int level = 1; level <= 4; ++level) {
      // `ground` is copied into the function, since drawing comes long after this loop has ended.
      gallery.image("images/planetmaps/galaxy_1_system_" + std::to_string(system) + "_world_" +
                        std::to_string(world) + "_level_" + std::to_string(level) + ".png",
                    128, 64, [=, ground = worlds[world - 1]](Pen& pen) {
                      // No two pictures share a seed: world 10 of system 1 ends at 204, and system
                      // 2 begins at 211.
                      surface(pen, ground, 100 * system + 10 * world + level);
                    });
    }
  }
}

const Chapter surfaces(
    [](Gallery& gallery) {
      addSurfaces(gallery, 1, sol);
      addSurfaces(gallery, 2, kepler);
    },
    dormantGallery());

}  // namespace
}  // namespace art
