// Buttons of the menus: the wide plate, the widgets, the bottom row, arrows and signs.
#include <cmath>

#include "art/kit/gallery.h"

namespace art {
namespace {

using namespace palette;

// Dark glass with a bright rim, drawn white: the game tints it. The plate is shown wider than high, so its
// upright edges are drawn thinner here.
void startButton(Pen& pen) {
  constexpr double width = 377, height = 97, thinner = .78;
  // The plate is built 377 / .78 = 483 wide and squeezed back to 377. That keeps the height but
  // thins the upright lines: the rim of 5.6 becomes 4.4 at the sides.
  Shape plate = cutBox(width / thinner, height, 25 / thinner, 30, 4);
  pen.apart([&] {
    pen.scale(thinner, 1);
    pen.layer(3.4, .6, [&] { pen.stroke(plate, 7, white); });
    pen.fill(plate, Paint({0, -height / 2}, {0, height / 2},
                          {{0, gray(.44)}, {.48, gray(.30)}, {.52, gray(.23)}, {1, gray(.30)}}));
    pen.inside(plate, [&] { pen.layer(7, .42, [&] { pen.stroke(plate, 16, white); }); });
    pen.innerStroke(plate, 5.6, white);
  });
  pen.mirrored([&](int) {
    for (int grip = 0; grip < 3; ++grip) {
      // The squeeze has ended here, so these are true units: bars at 175.5, 168 and 160.5 that
      // fade inwards with .72, .50 and .28.
      const double x = width / 2 - 13 - grip * 7.5;
      pen.stroke(line({{x, -13}, {x, 13}}), 3, gray(1, .72 - .22 * grip));
    }
  });
}

void widgetFrame(Pen& pen) {
  Shape frame = regular(6, 60, 0, 7);
  pen.fill(frame, vertical(-60, 60, gray(.50), gray(.28)));
  pen.innerStroke(frame, 5.6, white);
}

void chevrons(Pen& pen, int count) {
  for (int i = 0; i < count; ++i) {
    // Centres the stack and builds it from the bottom up: three chevrons shift by 16, 0 and -16,
    // two by 8 and -8. The `2.` matters, as whole division would set an even count off centre.
    const double y = (i - (count - 1) / 2.) * -16;
    pen.fill(
        polygon({{-24, y + 11}, {0, y - 6.5}, {24, y + 11}, {24, y + 1}, {0, y - 16.5}, {-24, y + 1}}, 1.5),
        white);
  }
}

void gear(Pen& pen) {
  Points teeth;
  for (int i = 0; i < 8; ++i) {
    // One tooth: foot, two tips, foot. Teeth are pi / 4 = .785 apart and .54 wide at the foot,
    // which leaves .245 between them.
    for (auto [angle, radius] : {std::pair{-.27, 18.}, {-.17, 24.}, {.17, 24.}, {.27, 18.}}) {
      teeth.push_back(polar(radius, i * pi / 4 + angle));
    }
  }
  pen.plate(polygon(teeth, 1), {.base = .32, .width = 2});
  pen.plate(circle(0, 0, 10.5), {.base = .08, .width = 1.8, .outline = 0});
}

void arrow(Pen& pen, int side) {
  // `side` mirrors the points: with 1 the tip is at -23 and the arrow points left, with -1 it
  // points right.
  Shape shape = polygon({{side * 15., -50},
                         {side * 25., -40},
                         {side * -6., 0},
                         {side * 25., 40},
                         {side * 15., 50},
                         {side * -23., 0}},
                        3);
  // layer() draws within apart(), so the shift of the shadow does not reach the arrow itself.
  pen.layer(2, .5, [&] { pen.move(2, 4).fill(shape, black); });
  pen.fill(shape, vertical(-50, 50, gray(.95), gray(.78)));
  pen.innerStroke(shape, 5, white);
}

void backButton(Pen& pen) {
  Shape key = cutBox(55, 55, 8, 8, 2);
  pen.fill(key, vertical(-28, 28, gray(.88), gray(.66)));
  pen.innerStroke(key, 4.4, white);
  pen.fill(polygon({{-16, 0}, {-1, -14}, {-1, -5.4}, {14, -5.4}, {14, 5.4}, {-1, 5.4}, {-1, 14}}, 1.5),
           gray(.03, .92));
}

// Only its right half is drawn: it looks out from the edge of the screen, and the finger has some room beside
// it.
void newsButton(Pen& pen) {
  Shape tab = polygon({{-5, -9}, {2, -16}, {34, -16}, {34, 16}, {2, 16}, {-5, 9}}, 1.5);
  // The frame ends at 32 and the tab at 34, so the clip takes off the right rim, 2 wide, and the
  // tab seems to go on beyond the edge. It holds in the glow as well, which would reach 44.
  pen.inside(box(-32, -20, 64, 40), [&] {
    pen.glow(10, 0, 34, nextWave, .4);
    pen.fill(tab, vertical(-16, 16, shaded(nextWave, .62), shaded(nextWave, .24)));
    pen.innerStroke(tab, 2, hot(nextWave, .28));
  });
  pen.dot(14, -7, 1.9, white);
  pen.fill(box(12.2, -3.6, 3.6, 12, 1), white);
}

// A key of the bottom row; frames: normal, pressed, and a dim one that nothing shows.
void key(Pen& pen, Color color, int frame, bool isLit, const std::function<void(Pen&)>& sign) {
  // Scales the light of halo, body and rim. The sign is not given the strength, so it looks the
  // same in all three states.
  const double strength = frame == 2 ? 1.35 : frame == 3 ? .6 : 1;
  Shape hexagon = regular(6, 45, 0, 6);
  pen.apart([&] { pen.move(1.5, 3.5).fill(hexagon, gray(0, .45)); });
  // Comes before the body, which then covers the light that falls inwards.
  if (isLit) pen.halo(hexagon, 2.6, color, .7 * strength);
  Color top = isLit ? shaded(color, .30 * strength) : gray(.165 * strength);
  Color bottom = isLit ? shaded(color, .10 * strength) : gray(.085 * strength);
  pen.fill(hexagon, vertical(-45, 45, top, bottom));
  pen.innerStroke(hexagon, isLit ? 5 : 4, shaded(color, (isLit ? 1 : .68) * strength));
  // scale() returns the pen itself, so a sign is drawn in its own small units round the middle of
  // the key: the envelope, 22 wide, comes out 40 wide.
  pen.apart([&] { sign(pen.scale(1.82)); });
}

void cup(Pen& pen) {
  const Color color = accent[2];
  pen.mirrored([&](int) { pen.stroke(path("M6 -8 C13 -8.5 11.5 1 4 1.5"), 2, color); });
  pen.fill(path("M-7 -10.5 L7 -10.5 C7 -2 4.4 2.4 0 3.6 C-4.4 2.4 -7 -2 -7 -10.5 Z"), color);
  pen.fill(box(-1.3, 3, 2.6, 4), color);
  pen.fill(box(-5.6, 6.6, 11.2, 3.4, 1), color);
  pen.apart([&] { pen.move(0, -5).fill(star(5, 3.4, 1.5, -pi / 2), gray(.07)); });
}

void envelope(Pen& pen) {
  pen.fill(box(-11, -7.5, 22, 15, 2), accent[4]);
  pen.stroke(line({{-9.6, -5.4}, {0, 2}, {9.6, -5.4}}), 2, rgb(13, 31, 18));
}

void globe(Pen& pen) {
  const Color color = hot(accent[6], .15);
  pen.stroke(circle(0, 0, 10), 1.9, color);
  pen.stroke(path("M0 -10 C-6 -6 -6 6 0 10 C6 6 6 -6 0 -10 Z"), 1.7, color);
  for (double y : {-4.6, 0., 4.6}) {
    // Half the chord of the circle at this height, so that the lines end on the rim: at 4.6 it is
    // 8.9.
    const double half = std::sqrt(100 - y * y);
    pen.stroke(line({{-half, y}, {half, y}}), 1.7, color);
  }
}

void crystals(Pen& pen) {
  for (auto [x, y] : {std::pair{0., -6.5}, {-6.4, 4.6}, {6.4, 4.6}}) {
    // The turn of pi / 6 stands the hexagon on a corner. A gradient shares the coordinates of its
    // shape, which is why the paint below is shifted by x and y too.
    Shape crystal = regular(6, 6.2, pi / 6, .6, x, y);
    pen.fill(crystal, Paint({x, y - 6}, {x, y + 6}, {{0, hot(accent[5], .6)}, {1, shaded(accent[5], .62)}}));
    pen.innerStroke(crystal, 1, hot(accent[5], .75));
  }
  for (auto [x, y, size] : {std::tuple{13., -11., 3.8}, {-13.5, -5., 2.6}, {12., 12., 2.4}}) {
    pen.apart([&, x = x, y = y, size = size] { pen.move(x, y).fill(star(4, size, size * .24, 0), white); });
  }
}

void bottomRow(Pen& pen, int frame) {
  // Three frames make a row: frame 11 gives row 3 and state 2, the pressed key with the crystals.
  const int row = (frame - 1) / 3, state = (frame - 1) % 3 + 1;
  switch (row) {
    case 0:
      key(pen, accent[2], state, false, cup);
      break;
    case 1:
      key(pen, accent[4], state, false, envelope);
      break;
    case 2:
      key(pen, accent[6], state, false, globe);
      break;
    case 3:
      key(pen, accent[5], state, true, crystals);
      break;
    case 4:
      key(pen, accent[8], state, false, [](Pen&) {});
      break;
    case 5:
      key(pen, accent[4], state, false, [](Pen& sign) {
        sign.fill(polygon({{-5, -8}, {9, 0}, {-5, 8}}, 1), accent[4]);
      });
      break;
    default:
      key(pen, accent[6], state, false, globe);
  }
}

// One leg of the runner in its eight steps: how far forward the thigh points and how far the knee is bent.
struct Stride {
  double thigh, knee;
};
constexpr Stride strides[8] = {{.75, .3},  {.2, .55},   {-.45, .25}, {-.5, 1.2},
                               {.1, 1.95}, {.75, 1.85}, {1.15, 1.3}, {1.1, .6}};

// A little robot that runs to the right.
void runner(Pen& pen, int frame) {
  const int step = frame - 1;
  // The eight steps go through this twice, once for either leg. Plus is down, so steps 3 and 7
  // lift the body by 2.2.
  constexpr double heights[4] = {0, 1.6, 0, -2.2};  // lowest on a bent leg, highest in the air
  const Point hip{-1, 6}, shoulder{1, -4.5};
  pen.move(0, 2 + heights[step % 4]).scale(1.02);
  // Here an angle of 0 points down and a growing one swings forward, to the right, unlike in
  // polar().
  auto along = [](Point from, double length, double forward) {
    return Point{from.x + length * std::sin(forward), from.y + length * std::cos(forward)};
  };
  auto leg = [&](int at, Color color) {
    // The remainder lets the other leg run four steps ahead: at step 6 it asks for 10 and takes
    // entry 2.
    const Stride stride = strides[at % 8];
    // The knee bends backwards, hence the minus: entry 4 has .1 - 1.95 = -1.85, a shin that points
    // back and slightly up. The foot stands at a right angle to the shin, forward when that hangs
    // straight down.
    const double shin = stride.thigh - stride.knee;
    const Point knee = along(hip, 7.2, stride.thigh), heel = along(knee, 7.4, shin);
    pen.outlined(line({hip, knee, heel, along(heel, 3.8, shin + pi / 2)}, .8), 4, color, 1.1);
  };
  auto arm = [&](int at, Color color) {
    const double swing = -.2 + 1.05 * std::cos(at * pi / 4);
    const Point elbow = along(shoulder, 5.6, swing);
    pen.outlined(line({shoulder, elbow, along(elbow, 5.8, swing + 1.5)}, .8), 3.4, color, 1.1);
  };
  // The order is from back to front: the far arm and leg in darker grey, the body, the near leg,
  // the head, the near arm. An arm is four steps away from the leg on its own side, so the two
  // swing against each other.
  arm(step, gray(.5));
  leg(step + 4, gray(.5));
  pen.plate(polygon({{-6.8, 7}, {-6, -7.6}, {7, -7.6}, {5.4, 7}}, 3.4),
            {.base = .5, .width = 1.5, .outline = 1.2});
  leg(step, gray(.93));
  pen.apart([&] {
    pen.move(2.6, -15).turn(.06);
    pen.outlined(line({{-3, -7}, {-4.6, -10.6}}), 1.3, gray(.8), .9);
    pen.plate(box(-7.6, -7, 15.2, 13, 4.4), {.base = .5, .width = 1.6, .outline = 1.2});
    pen.fill(box(-1, -3.6, 8.4, 5.4, 2), gray(.06));
    pen.fill(box(.6, -2.4, 5.6, 3, 1.4), accent[5]);
  });
  arm(step + 4, gray(.93));
}

void colonyButton(Pen& pen) {
  constexpr double radius = 23.4;
  Shape plate = cutBox(2 * radius, 2 * radius, 7, 7, 1.6);
  pen.apart([&] { pen.move(.8, 2).fill(plate, gray(0, .5)); });
  // The centre of the light lies 9 above the middle, so the plate looks lit from above.
  pen.fill(plate, Paint({0, -9}, 2, radius * 1.35,
                        {{0, gray(.93)}, {.45, gray(.82)}, {.75, gray(.62)}, {1, gray(.46)}}));
  pen.innerStroke(plate, 2.8,
                  Paint({-radius, -radius}, {radius, radius}, {{0, white}, {.5, gray(.96)}, {1, gray(.72)}}));
  pen.stroke(cutBox(2 * radius * .84, 2 * radius * .84, 6, 6, 1.4), .8, gray(0, .2));
}

// None, easy, normal, hard, and the four combinations.
void wonBadge(Pen& pen, int frame) {
  // Easy, normal and hard from left to right. Frames count from 1, so frame 6 reads entry 5, {1,
  // 0, 1}: easy and hard are lit. A frame outside 1 to 8 would read beyond the table.
  constexpr bool lights[8][3] = {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, 0, 1},
                                 {1, 1, 0}, {1, 0, 1}, {0, 1, 1}, {1, 1, 1}};
  pen.fill(box(-39, -11, 78, 22, 11), faded(ground, .9));
  const Color colors[] = {accent[4], accent[3], accent[1]};
  for (int i = 0; i < 3; ++i) {
    const double x = (i - 1) * 24;
    Shape lamp = regular(6, 7.4, 0, 1.2, x, 0);
    if (lights[frame - 1][i]) {
      pen.glow(x, 0, 14, colors[i], .5);
      pen.fill(lamp, hot(colors[i], .1));
    } else {
      pen.stroke(lamp, 2, gray(1, .17));
    }
  }
}

void signButton(Pen& pen, bool plus) {
  Shape key = cutBox(56, 56, 9, 9, 3);
  pen.fill(key, vertical(-28, 28, gray(.26), gray(.12)));
  pen.innerStroke(key, 3.6, accent[7]);
  pen.stroke(line({{-13, 0}, {13, 0}}), 6, white);
  if (plus) pen.stroke(line({{0, -13}, {0, 13}}), 6, white);
}

// Bears dark letters; tinted. It is shown about twice as wide as it is drawn.
void litPlate(Pen& pen) {
  // Built 244 / .55 = 444 wide and squeezed to 244, so the rim of 5 is 2.75 wide at the sides.
  // Shown at twice the width it is 5.5 there and looks even all round.
  constexpr double thinner = .55, width = 244 / thinner, height = 112;
  Shape plate = cutBox(width, height, 26, 26, 5), face = cutBox(width - 20, height - 20, 20, 20, 3);
  pen.scale(thinner, 1);
  pen.layer(4, .5, [&] { pen.stroke(plate, 8, white); });
  pen.fill(plate, gray(.22));
  pen.innerStroke(plate, 5, white);
  pen.fill(face,
           Paint({0, -46}, {0, 46}, {{0, gray(.98)}, {.49, gray(.86)}, {.51, gray(.74)}, {1, gray(.86)}}));
  pen.inside(face, [&] { pen.layer(5, .5, [&] { pen.stroke(face, 9, white); }); });
}

// The constructor adds these pictures while the program starts. Columns times rows has to match
// the frames that a drawing function handles: 3 by 7 for the 21 of bottomRow(), 8 by 1 for the
// steps of runner(), 1 by 8 for the table in wonBadge().
const Chapter buttons([](Gallery& gallery) {
  gallery.image("images/ordvane/startbutton.png", 393, 113, startButton);
  gallery.image("images/ordvane/chooselanguage.png", 128, 128, widgetFrame);
  gallery.image("images/ordvane/dificon_easy.png", 128, 128, [](Pen& pen) { chevrons(pen, 1); });
  gallery.image("images/ordvane/dificon_normal.png", 128, 128, [](Pen& pen) { chevrons(pen, 2); });
  gallery.image("images/ordvane/dificon_hard.png", 128, 128, [](Pen& pen) { chevrons(pen, 3); });
  gallery.image("images/quillmere/settingsbutton.png", 52, 52, gear);
  gallery.image("images/ordvane/select_left.png", 64, 128, [](Pen& pen) { arrow(pen, 1); });
  gallery.image("images/ordvane/select_right.png", 64, 128, [](Pen& pen) { arrow(pen, -1); });
  gallery.image("images/ordvane/btn_back.png", 64, 64, backButton);
  gallery.image("images/ordvane/urlinfobtn.png", 64, 40, newsButton);
  gallery.sheet("images/ordvane/mainmenubuttons.png", 128, 128, 3, 7, bottomRow);
  gallery.sheet("images/ordvane/mainmenubuttons_opaque.png", 128, 128, 3, 7, bottomRow);
  gallery.sheet("images/quillmere/dreskel.png", 56, 56, 8, 1, runner);
  gallery.image("images/ordvane/selectionbutton.png", 54, 54, colonyButton);
  gallery.sheet("images/ordvane/wonstatussprite.png", 96, 32, 1, 8, wonBadge);
  gallery.image("images/ordvane/plus.png", 64, 64, [](Pen& pen) { signButton(pen, true); });
  gallery.image("images/ordvane/minus.png", 64, 64, [](Pen& pen) { signButton(pen, false); });
  gallery.image("images/ordvane/ringfield.png", 64, 32, [](Pen& pen) {
    // One unit stays free all round: 62 by 30 in a frame of 64 by 32.
    pen.fill(box(-31, -15, 62, 30, 5), gray(.05));
    pen.innerStroke(box(-31, -15, 62, 30, 5), 1.6, gray(.32));
  });
  gallery.image("images/ordvane/endlessbutton.png", 100, 44, [](Pen& pen) {
    Shape plate = cutBox(96, 40, 8, 8, 2);
    pen.fill(plate, vertical(-20, 20, gray(.62), gray(.38)));
    pen.innerStroke(plate, 2.4, white);
  });
  gallery.image("images/quillmere/modebutton.png", 256, 128, litPlate);
});

}  // namespace
}  // namespace art
