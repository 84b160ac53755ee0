// Bomb, black hole and support drone, with the panels that call them.
#include "art/battle/special_weapons.h"

#include "art/battle/icons.h"
#include "art/battle/skins.h"

namespace art {

// Fins and neck come first, because the body's plate then covers their lower ends. The white dots
// at (6, 2.9) are painted over in red for SW1_bomb.png below, so their place and size must match
// there.
void drawBomb(Pen& pen) {
  PlateStyle fin{.base = .3, .width = 1.3, .outline = 1.1};
  pen.mirrored([&](int) {
    pen.plate(polygon({{2, -17}, {11, -28}, {13.5, -26}, {11.5, -14}, {6, -9}}, 1), fin);
  });
  pen.plate(polygon({{-3, -27}, {3, -27}, {4, -12}, {-4, -12}}, 1),
            {.base = .5, .width = 1.3, .outline = 1.1});
  pen.plate(path("M0 27 C7 25 14.5 14 14.5 3 C14.5 -7 8.5 -13.5 0 -13.5 C-8.5 -13.5 -14.5 -7 -14.5 3 C-14.5 "
                 "14 -7 25 0 27 Z"),
            {.base = .34, .width = 1.7, .outline = 1.2});
  pen.mirrored([&](int) {
    pen.fill(polygon({{1.9, 1.2}, {8.8, -2.6}, {10.2, 2.6}, {7.6, 7.4}, {3, 6.2}}, 1.8), gray(0, .95));
    pen.dot(6, 2.9, 1.7, white);
  });
  pen.fill(polygon({{0, 7.2}, {2, 11.2}, {-2, 11.2}}, .5), gray(0, .95));
  for (double x : {-4.2, -1.4, 1.4, 4.2}) pen.stroke(line({{x, 14.6}, {x * .85, 18.6}}), 1.1, gray(0, .95));
  pen.stroke(line({{-10.2, -6.6}, {0, -9.6}, {10.2, -6.6}}), 1.1, white);
}

namespace {

// A swirl round a black disc; `radius` is about half of what it fills.
void drawBlackHole(Pen& pen, Color color, double radius, double heat) {
  // Everything is a multiple of the radius, and the glow at twice the radius reaches farthest: 63
  // units for 31.5, just within a picture of 128.
  double r = radius;
  pen.glow(0, 0, r * 2, color, .3);
  pen.apart([&] {
    pen.additive();
    pen.swirl(color, {.arms = 7,
                      .from = r * .5,
                      .to = r * 1.32,
                      .turn = -2.4,
                      .width = r * .34,
                      .strengthFrom = .22,
                      .strengthTo = 0});
    pen.swirl(hot(color, heat / 2),
              {.arms = 9, .from = r * .5, .to = r * 1.3, .turn = -2.5, .width = r * .085, .strengthTo = 0});
    pen.swirl(hot(color, heat), {.arms = 9,
                                 .from = r * .5,
                                 .to = r * 1.12,
                                 .turn = -2.1,
                                 .width = r * .05,
                                 .start = .35,
                                 .strengthFrom = .8,
                                 .strengthTo = 0});
  });
  // Painted over the swirls, whose arms start at r * .5. The disc is dark there and fades out by r
  // * .66, so the arms seem to come from behind it, and the bright ring then goes on top.
  pen.dot(0, 0, r * .66, Paint({0, 0}, r * .46, r * .66, {{0, black}, {.6, gray(0, .95)}, {1, gray(0, 0)}}));
  pen.neon(circle(0, 0, r * .5), color, {.width = r * .035, .heat = heat});
  pen.neon(arc(r * .5, -.4, 1.5), color, {.width = r * .06, .strength = .9, .heat = heat});
}

// The black hole on its way: a dark ball in a cage of rings.
void drawSingularity(Pen& pen) {
  Color color = palette::weapon[4];
  pen.glow(0, 0, 44, color, .5);
  pen.dot(0, 0, 19, black);
  pen.neon(circle(0, 0, 19), color, {.width = 1.6, .heat = .6});
  // Each circle is squashed to .36 of its height, and the three turns make a cage. The six knobs
  // drawn next sit at radius 30, near the long ends of these ellipses at 31.
  pen.around(3, [&](int) {
    pen.scale(1, .36);
    pen.neon(circle(0, 0, 31), color, {.width = 1.3, .strength = .8, .heat = .4});
  });
  pen.around(6, [&](int) { pen.plate(regular(4, 4, 0, .5, 30, 0), {.base = .5, .width = .9}); });
}

// A saucer with lamps that light up in turn, 56 units across.
void drawDrone(Pen& pen, int step) {
  pen.around(
      3,
      [&](int) {
        pen.plate(polygon({{15, -6.5}, {26.5, -3.2}, {28, 0}, {26.5, 3.2}, {15, 6.5}}, 1.2),
                  {.base = .5, .width = 1.2, .outline = 1.2});
      },
      pi / 6);
  pen.plate(circle(0, 0, 22), {.base = .24, .width = 1.9, .outline = 1.3});
  pen.around(
      6,
      [&](int i) {
        pen.dot(16.4, 0, 3.4, gray(0, .9));
        // Every other lamp is bright, and an odd change of `step` swaps the two groups, so the
        // pattern repeats after two steps.
        pen.dot(16.4, 0, 2.4, gray((i + step) % 2 ? .45 : 1));
      },
      pi / 6);
  pen.plate(circle(0, 0, 10.6), {.base = .18, .width = 1.5, .outline = 1.2});
  pen.fill(polygon({{0, -6.4}, {5.6, .2}, {2.2, .2}, {2.2, 5.6}, {-2.2, 5.6}, {-2.2, .2}, {-5.6, .2}}, .6),
           white);
}

// `file` has no ending, since addSkinned appends the skin's suffix and ".png". The weapon is a
// plain function pointer, so the lambdas in the table can't capture anything.
struct Panel {
  const char* file;
  Color color;
  void (*drawWeapon)(Pen& pen, Color color);
};

// Must stand above the Chapter that walks it: objects at namespace scope in one file are
// initialised from top to bottom.
const Panel panels[] = {
    {"images/weaponselect/sideweaponsheet", palette::accent[8],
     [](Pen& pen, Color color) {
       pen.tint(color).move(0, 1).scale(.8);
       drawBomb(pen);
     }},
    {"images/weaponselect/sideweaponsheet2", palette::weapon[4],
     [](Pen& pen, Color color) {
       // drawPanel passes white for a ready weapon and a grey for an unavailable one, so a red of
       // 1 means ready. The swirl then takes a pale form of its own colour, while the grey is used
       // as it is.
       Color light = color.red == 1 ? hot(palette::weapon[4], .55) : color;
       pen.scale(.9);
       pen.swirl(light, {.arms = 6,
                         .from = 10.5,
                         .to = 26,
                         .turn = -2,
                         .width = 5.2,
                         .start = .3,
                         .strengthFrom = .95,
                         .strengthTo = .25});
       pen.dot(0, 0, 10.2, black);
       pen.stroke(circle(0, 0, 10.2), 2, light);
     }},
    {"images/weaponselect/sideweaponsheet3", palette::accent[4],
     [](Pen& pen, Color color) {
       pen.tint(color).scale(.8);
       drawDrone(pen, 0);
     }},
};

// Frames 1 and 2: the diamond's edge and the price's sign; 3 and 4: its ground with the weapon.
// The game lays the recharging light between the two. The second frame of each is the unavailable one.
void drawPanel(Pen& pen, int frame, const Panel& panel, const Skin& skin) {
  // With the move up by 24 the diamond spans about -60.5 to 12.5 in a picture that reaches from
  // -64 to 64, which leaves the lower part for the price's sign. Odd frames are the ready ones, so
  // 1 goes with 3 and 2 with 4.
  constexpr double radius = 36.5;
  bool isReady = frame % 2 == 1;
  Color edge = isReady ? panel.color : mix(gray(.36), skin.top, .35);
  Shape diamond = regular(4, radius, 0, 5);
  pen.move(0, -24);
  if (frame >= 3) {
    if (isReady) pen.halo(diamond, 1.5, panel.color, 1.8);
    pen.fill(regular(4, radius + 2, 0, 5), gray(0, .5));
    pen.fill(diamond, vertical(-radius, radius, mix(shaded(skin.bottom, .95), edge, .16),
                               mix(shaded(skin.bottom, .5), edge, .05)));
    pen.apart([&] { panel.drawWeapon(pen, isReady ? white : gray(.42)); });
    return;
  }
  pen.innerStroke(diamond, 2.1, edge);
  // A faint highlight parallel to the upper left edge, about 5 units inside it.
  pen.stroke(line({{-radius + 9, -2.2}, {-2.2, -radius + 9}}), 1.4, faded(hot(edge, .6), .55));
  pen.apart([&] {
    pen.move(17, 54).scale(19 / 12.0);
    drawNaniteIcon(pen, isReady ? palette::accent[5] : gray(.34));
  });
}

void drawCancel(Pen& pen) {
  pen.dot(0, 0, 22.5, gray(0, .6));
  pen.dot(0, 0, 20.5, vertical(-20, 20, rgb(255, 84, 76), rgb(170, 24, 26)));
  pen.stroke(circle(0, 0, 19.6), 1.8, rgb(255, 160, 150));
  for (int side : {1, -1}) pen.stroke(line({{-7.5, -7.5 * side}, {7.5, 7.5 * side}}), 5, white);
}

const Chapter specialWeapons([](Gallery& gallery) {
  // Three panels in five skins make 15 sheets of four frames. The drawing lambda may hold `panel`
  // by reference because the table lasts as long as the program; the skin is copied.
  for (const Panel& panel : panels) {
    addSkinned(panel.file, [&](const std::string& path, const Skin& skin) {
      gallery.sheet(path, 84, 128, 2, 2,
                    [&panel, skin](Pen& pen, int frame) { drawPanel(pen, frame, panel, skin); });
    });
  }
  gallery.image("images/weaponselect/diamondmask.png", 286, 286, [](Pen& pen) {
    pen.fill(box(-143, -143, 286, 286), black);
    // At that scale the radius of 118 becomes 35.4 against the panel's 36.5, and the rounding of
    // 14 becomes 4.2 against 5. Change drawPanel's diamond and this one together.
    pen.fill(regular(4, 118, 0, 14), white);  // shown at 0.3: just inside the panel's edge
  });
  gallery.image("images/weaponselect/bombcancel.png", 47, 47, drawCancel);
  gallery.image("images/weaponselect/SW1_bomb.png", 78, 128, [](Pen& pen) {
    // The bomb reaches 28 units up from the middle, so this scale makes it about 59, within the
    // picture's half height of 64.
    pen.scale(2.1);
    drawBomb(pen);
    pen.mirrored([&](int) {  // it is armed
      pen.glow(6, 2.9, 7, palette::accent[1], 1);
      pen.dot(6, 2.9, 1.7, rgb(255, 150, 120));
    });
  });
  gallery.image("images/weaponselect/SW2_bomb.png", 89, 89, drawSingularity);
  gallery.image("images/weaponselect/blackhole_sw2.png", 128, 128,
                [](Pen& pen) { drawBlackHole(pen, palette::weapon[4], 31.5, .5); });
  gallery.sheet("images/weaponselect/powerdrone.png", 64, 64, 4, 1, [](Pen& pen, int frame) {
    // Four frames turn by 30 degrees each. A fifth would stand at 120, where the three arms look
    // as they did in the first.
    pen.tint(rgb(150, 255, 170)).turn((frame - 1) * pi / 6);
    drawDrone(pen, frame);
  });
});

}  // namespace
}  // namespace art
