// The story popup: its box, its buttons and who speaks in it.
#include "art/battle/icons.h"
#include "art/kit/gallery.h"

namespace art {
namespace {

void drawBox(Pen& pen) {
  constexpr double width = 358, height = 250;
  Shape plate = cutBox(width, height, 14, 28, 1);
  pen.fill(plate, vertical(-height / 2, height / 2, Color{.10, .11, .15, .97}, Color{.04, .04, .06, .97}));
  pen.innerStroke(plate, 2, faded(palette::accent[5], .8));
}

void drawNameField(Pen& pen) {
  // The outline below leaves out the lower edge, so the plate is open towards the box.
  Shape plate = polygon({{-48, 9}, {-40, -8.4}, {48.5, -8.4}, {48.5, 9}});
  pen.fill(plate, vertical(-9, 9, gray(.26), gray(.13)));
  pen.stroke(line({{-48, 9}, {-40, -8.4}, {48.5, -8.4}}), 1, faded(palette::accent[5], .8));
}

// Three rows of four: cancel, back, forward; each still, pressed, still and off.
void drawButton(Pen& pen, int frame) {
  // Frames count from 1 along the rows: frame 7 gives row 1 and state 2, the back button in its
  // second still picture.
  const int row = (frame - 1) / 4, state = (frame - 1) % 4;
  // States 0 and 2 set neither flag and so look the same.
  const bool isPressed = state == 1, isOff = state == 3;
  // Being off is tested first, so that it hides the colour of the row.
  const Color light = isOff ? gray(.35) : row == 0 ? palette::accent[1] : palette::accent[5];
  Shape key = regular(6, 42, 0, 5);
  // Pressing turns the gradient over: dark above and light below makes the key look sunk.
  pen.fill(key, vertical(-42, 42, gray(isPressed ? .12 : .26), gray(isPressed ? .24 : .11)));
  pen.innerStroke(key, 3, light);
  const Color sign = isOff ? gray(.4) : isPressed ? light : white;
  if (row == 0) {
    // One level line turned by an eighth and by three eighths of a full turn makes the cross.
    for (double turn : {.25, .75})
      pen.apart([&] { pen.turn(turn * pi).stroke(line({{-17, 0}, {17, 0}}), 7, sign); });
  } else {
    // Row 1 mirrors the arrow to point left. The flip may stay in force, as nothing follows the
    // arrow and render() gives each frame a new context.
    pen.scale(row == 1 ? -1 : 1, 1);
    pen.stroke(line({{-7, -17}, {11, 0}, {-7, 17}}), 7, sign);
  }
}

void drawPlayButton(Pen& pen, int frame) {
  Shape key = cutBox(272, 82, 20, 20, 2);
  const Color light = palette::accent[4];
  // The halo lies under the key, so it must be drawn before the fill. Frame 2 has none, and a
  // darker face that is lighter below.
  if (frame == 1) pen.halo(key, 2, light, .8);
  pen.fill(key, frame == 1 ? vertical(-41, 41, shaded(light, .75), shaded(light, .3))
                           : vertical(-41, 41, shaded(light, .3), shaded(light, .5)));
  pen.innerStroke(key, 3, hot(light, .4));
  pen.fill(polygon({{-16, -24}, {26, 0}, {-16, 24}}, 3), white);
}

// Shoulders rise from the lower edge, the head stands above them.
void drawBust(Pen& pen, Color suit, const std::function<void()>& face) {
  // Painted from back to front: glow, shoulders, neck, then `face`, which covers the upper end of
  // the neck. The shoulders end at y 160, the lower edge of a frame 320 high.
  pen.glow(0, -20, 130, suit, .25);
  Shape shoulders = polygon({{-112, 160}, {-96, 92}, {-42, 62}, {42, 62}, {96, 92}, {112, 160}}, 12);
  pen.fill(shoulders, vertical(60, 160, mix(gray(.30), suit, .25), gray(.07)));
  pen.innerStroke(shoulders, 3, mix(suit, gray(.5), .3));
  pen.mirrored([&](int) { pen.stroke(line({{30, 160}, {42, 112}, {88, 98}}), 3, faded(suit, .7)); });
  pen.fill(box(-26, 34, 52, 40, 8), gray(.12));
  face();
}

// The ship's computer: a ring that looks at you.
void drawVera(Pen& pen) {
  const Color light = palette::accent[5];
  drawBust(pen, light, [&] {
    Shape head = regular(6, 76, pi / 6, 18, 0, -28);
    pen.fill(head, vertical(-104, 48, gray(.24), gray(.08)));
    pen.innerStroke(head, 3.5, light);
    // The ring, the broken ring, the glow and the dot share the centre (0, -30); move them
    // together.
    pen.neon(circle(0, -30, 34), light, {.width = 4});
    pen.stroke(arcs(48, 6, .5, .2, 0, -30), 3, faded(light, .7));
    pen.glow(0, -30, 24, light, .9);
    pen.dot(0, -30, 9, white);
  });
}

// A helmet with a visor, a badge on the chest.
void drawCommander(Pen& pen, Color suit, int stripes) {
  drawBust(pen, suit, [&] {
    Shape helmet =
        polygon({{-62, 44}, {-70, -20}, {-50, -84}, {0, -104}, {50, -84}, {70, -20}, {62, 44}, {0, 62}}, 22);
    pen.fill(helmet, vertical(-104, 60, gray(.42), gray(.14)));
    pen.innerStroke(helmet, 3, gray(.7));
    Shape visor = polygon({{-50, -36}, {0, -48}, {50, -36}, {44, 12}, {0, 26}, {-44, 12}}, 12);
    pen.fill(visor, vertical(-48, 26, shaded(suit, .25), suit));
    // The streak of light starts at x -60, outside the visor, so it is clipped. The rim follows
    // and covers its ends.
    pen.inside(visor, [&] { pen.stroke(line({{-60, 20}, {10, -60}}), 12, gray(1, .28)); });
    pen.innerStroke(visor, 2.4, hot(suit, .4));
    // Stripes are 12 apart, and each one more shifts the row 6 to the left, so its middle stays in
    // place: one starts at -7, two at -13 and -1.
    for (int i = 0; i < stripes; ++i) pen.fill(box(-7 + i * 12 - stripes * 6 + 6, -92, 7, 26, 2), suit);
    pen.stroke(line({{-18, 44}, {18, 44}}), 4, gray(.1));
  });
}

// The text begins beside the head.
void drawPortrait(Pen& pen, int frame) {
  pen.move(-16, 0);
  if (frame == 1) return drawVera(pen);
  // Frames 2, 3 and 4 take accents 3, 4 and 1, and one, two and three stripes.
  drawCommander(pen, palette::accent[frame == 2 ? 3 : frame == 3 ? 4 : 1], frame - 1);
}

// A frame round the field: what the lesson speaks of lies outside of it.
void drawLesson(Pen& pen) { pen.stroke(cutBox(300, 430, 12, 12, 2), 1.5, faded(palette::accent[5], .45)); }

// Columns come before rows in sheet(). Their product is the number of frames, so 4 by 3 must match
// the arithmetic in drawButton().
const Chapter story(
    [](Gallery& gallery) {
      gallery.image("images/textbox/textpopup.png", 360, 256, drawBox);
      gallery.image("images/textbox/textpopup_namefield.png", 98, 18, drawNameField);
      gallery.sheet("images/textbox/boxbuttons.png", 95, 95, 4, 3, drawButton);
      gallery.sheet("images/textbox/playbutton.png", 285, 95, 1, 2, drawPlayButton);
      gallery.sheet("images/textbox/galaxy_1_system_1_world_1_portraits.png", 256, 320, 2, 2, drawPortrait);
      gallery.image("images/tutorialscreen_new.png", 360, 570, drawLesson);
      gallery.image("images/tutorialhand.png", 32, 32, [](Pen& pen) {
        pen.scale(.66);
        drawHand(pen);
      });
    },
    dormantGallery());

}  // namespace
}  // namespace art
