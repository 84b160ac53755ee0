// The battle's buttons: corners, next wave, aim priorities, status window, bonus weapon.

#include "art/battle/icons.h"
#include "art/battle/skins.h"
#include "art/battle/weapons.h"

namespace art {
namespace {

// The body of a key with cut corners; returns the colour of the sign on it.
Color drawKey(Pen& pen, double width, double height, double cut, const Skin& skin, Press press) {
  Shape key = cutBox(width, height, cut, cut, 1);
  pen.apart([&] {
    pen.move(.4, .9);
    pen.fill(key, gray(0, .4));
  });
  Color top = skin.top, bottom = skin.bottom;
  if (press == Press::pressed) std::swap(top, bottom);
  // Both assignments belong to the if, joined by a comma. The top takes more of the accent, .45
  // against .25, so the key still looks lit from above.
  if (press == Press::chosen) top = mix(top, skin.accent, .45), bottom = mix(bottom, skin.accent, .25);
  if (press == Press::off) top = shaded(top, .6), bottom = shaded(bottom, .7);
  pen.fill(key, vertical(-height / 2, height / 2, top, bottom));
  pen.innerStroke(key, .75, press == Press::chosen ? skin.accent : skin.edge);
  // A chosen key falls through to the plain sign colour, so a caller that wants another one has to
  // set it after this call.
  return press == Press::off ? faded(skin.sign, .28) : press == Press::pressed ? skin.accent : skin.sign;
}

void drawChevrons(Pen& pen, double x, double y, double size, int count, double width, Color color) {
  for (int i = 0; i < count; ++i) {
    double left = x + (i - (count - 1) / 2.0) * size * 1.35 - size / 2;
    pen.stroke(line({{left, y - size}, {left + size, y}, {left, y + size}}), width, color, false);
  }
}

// Pause, help and "more nanites", four frames each, twice as large as shown.
void drawCornerButton(Pen& pen, int frame, const Skin& skin) {
  // Frames count from 1: 1 to 4 are pause, 5 to 8 help, 9 to 12 nanites. The sheet has 16 cells,
  // so 13 to 16 give kind 3 and stay empty.
  int kind = (frame - 1) / 4;
  if (kind > 2) return;
  pen.scale(2);
  Color sign = drawKey(pen, 25.6, 25.6, 4.2, skin, pressOf(frame));
  if (kind == 0) {
    pen.mirrored([&](int) { pen.fill(box(1.85, -5.6, 3.5, 11.2, .8), sign); });
  } else if (kind == 1) {
    pen.text("?", 0, 5.8, 17, sign);
  } else {
    // The icon and the plus have colours of their own, so they must check for the off state
    // themselves; the sign colour from drawKey is not used here.
    bool isOff = pressOf(frame) == Press::off;
    pen.apart([&] {
      pen.move(-1.6, 1.2).scale(1.25);
      drawNaniteIcon(pen, isOff ? gray(.34) : palette::accent[5]);
    });
    pen.dot(6.6, -6, 4.5, isOff ? gray(.3) : palette::accent[4]);
    for (Points bar : {Points{{4.2, -6}, {9, -6}}, Points{{6.6, -8.4}, {6.6, -3.6}}})
      pen.stroke(line(bar), 1.5, Color{.05, .12, .06}, false);
  }
}

// Double chevron over the wave counter; frames 2 and 4: a wave may be called. Four times as large as shown.
void drawWaveButton(Pen& pen, int frame, const Skin& skin) {
  bool isArmed = frame % 2 == 0;
  pen.scale(4);
  Shape key = cutBox(27, 27, 4.2, 4.2, 1);
  Color edge = isArmed ? hot(skin.accent, .28) : mix(skin.top, gray(.5), .6);
  if (isArmed) pen.halo(key, .5, skin.accent, 1.6);
  pen.fill(key, isArmed ? vertical(-13, 13, shaded(skin.accent, .62), shaded(skin.accent, .24))
                        : vertical(-13, 13, skin.top, skin.bottom));
  pen.innerStroke(key, 1.1, edge);
  drawChevrons(pen, .3, -5.3, 4.6, 2, 2.3, isArmed ? white : edge);
}

// Whom the weapons aim at first: the one that came first, the weakest, the strongest, the one nearest to the
// reactor.
void drawAimButton(Pen& pen, int frame, const Skin& skin) {
  Press press = pressOf(frame);
  Color sign = drawKey(pen, 55, 55, 8, skin, press);
  if (press == Press::chosen) sign = white;
  // The bars grow by 8 and all end at y = 15, since the top is 15 less the height: 10, 18 and 26
  // start at 5, -3 and -11. The first full bars are bright, the others faint.
  auto bars = [&](int full) {
    for (int i = 0; i < 3; ++i) {
      double height = 10 + i * 8;
      pen.fill(box(-16 + i * 12, 15 - height, 8, height, 1.5), i < full ? sign : faded(sign, .28));
    }
  };
  switch ((frame - 1) / 4) {
    case 0:
      for (int i = 0; i < 3; ++i)
        pen.fill(circle(-13 + i * 10, 0, i == 2 ? 6.5 : 3.2), i == 2 ? sign : faded(sign, .45));
      pen.stroke(line({{-16, 13}, {14, 13}}), 2, faded(sign, .5));
      drawChevrons(pen, 16, 13, 3.6, 1, 2.4, sign);
      break;
    case 1:
      bars(1);
      break;
    case 2:
      bars(3);
      break;
    default:
      pen.stroke(regular(6, 9.5, 0, 1, 9, 0), 2.6, sign);
      pen.dot(9, 0, 3.8, sign);
      pen.dot(-14, 0, 4.4, sign);
      pen.stroke(line({{-7, 0}, {-3, 0}}), 2.2, faded(sign, .6));
  }
}

// The tray of the aim buttons; its right strip stays on the screen and pulls it out. An arrow of its own lies
// on that, which tells where to.
void drawAimTray(Pen& pen, const Skin& skin) {
  // The image is 288 wide, so its left edge is at -144. The tray starts at -160 to push its left
  // corners out of sight; the right edge at 143 stays visible.
  Shape tray = box(-160, -47, 303, 94, 9);
  pen.fill(tray, vertical(-47, 47, skin.top, skin.bottom));
  pen.innerStroke(tray, 1.5, skin.edge);
  pen.fill(box(-140, -44, 252, 64, 5), gray(0, .28));
  pen.stroke(line({{112, -40}, {112, 40}}), 1.2, gray(0, .4));
  for (double y : {-28.0, 28.0}) pen.dot(127, y, 2.6, faded(skin.sign, .5));
}

// Draws three chevrons from the bottom up at y = 13, 0 and -13. Their strength grows with i, .46,
// .73 and 1, so the top one is the brightest.
void drawUpgradeSign(Pen& pen, Color color) {
  for (int i = 0; i < 3; ++i) {
    double y = 13 - i * 13;
    pen.fill(polygon({{-20, y + 8}, {0, y - 8}, {20, y + 8}, {20, y + 1}, {0, y - 15}, {-20, y + 1}}, 1),
             faded(color, 1 - .27 * (2 - i)));
  }
}

// A weapon's platform taken apart: money comes back.
void drawSellSign(Pen& pen, Color color) {
  // The arc is open at the top. It ends at pi + .5, near x = -15 and y = -8, where the arrow head
  // below has its base; change the two together.
  pen.stroke(arc(17, -.5, pi + .5), 5.4, color, false);
  pen.fill(polygon({{-17 - 8, -7}, {-17 + 9, -9}, {-13, -22}}, 1), color);
  pen.stroke(circle(0, -1, 6.5), 4, color);
}

void drawSpeedSign(Pen& pen, Color color) {
  for (double x : {-14.0, 6.0})
    pen.fill(polygon({{x - 8, -18}, {x + 12, 0}, {x - 8, 18}, {x - 8, 7}, {x - 1, 0}, {x - 8, -7}}, 1),
             color);
}

void drawAttackSign(Pen& pen, Color color) {
  pen.stroke(circle(0, 0, 15), 4, color);
  pen.around(4, [&](int) { pen.stroke(line({{9, 0}, {23, 0}}), 4, color, false); });
  pen.dot(0, 0, 3.4, color);
}

// A key above, a frame for the price below it: there the game's bars and numbers show through.
void drawStatusButton(Pen& pen, int frame, const Skin& skin) {
  // signs and colors are both indexed by kind, so their order has to match the rows of the sheet,
  // and a new row needs an entry in both.
  constexpr void (*signs[])(Pen&, Color) = {drawUpgradeSign, drawSellSign, drawSpeedSign, drawAttackSign};
  const Color colors[] = {palette::accent[4], palette::accent[2], palette::accent[5], palette::accent[1]};
  int kind = (frame - 1) / 4;
  Press press = pressOf(frame);
  bool isOff = press == Press::off;
  Color color = isOff ? mix(skin.top, gray(.5), .5) : colors[kind];
  Shape window = cutBox(93, 35, 5, 5, 1);
  // The price frame spans y 20.5 to 55.5 and the key, moved 20 up, spans -58 to 18, so they stay
  // 2.5 apart in the 124 high cell. The apart keeps the move down from adding to the later move
  // up.
  pen.apart([&] {
    pen.move(0, 38);
    pen.stroke(window, 4.4, gray(0, .7));
    pen.stroke(window, 2, faded(color, isOff ? .6 : .9));
  });
  pen.move(0, -20);
  Shape key = cutBox(95, 76, 11, 11, 2);
  pen.fill(cutBox(99, 80, 12, 12, 2), gray(0, .75));
  Color top = mix(skin.top, color, isOff ? 0 : .2), bottom = mix(skin.bottom, color, isOff ? 0 : .1);
  if (press == Press::pressed) std::swap(top, bottom);
  pen.fill(key, vertical(-38, 38, top, bottom));
  // Strokes 5 to 20 wide lie over one another on the edge. The outer 2.5 units get all four layers
  // of .06, deeper ones fewer, so the tint fades inwards; an off key gets none.
  pen.inside(key, [&] {
    for (int i = 1; i <= 4 && !isOff; ++i) pen.stroke(key, 5.0 * i, faded(color, .06));
  });
  pen.innerStroke(key, 2.2, color);
  signs[kind](pen, isOff ? faded(color, .7) : press == Press::pressed ? color : white);
}

// A hexagon with a gun between two arrows: choose another bonus weapon.
void drawBonusButton(Pen& pen, int frame, const Skin& skin) {
  Press press = pressOf(frame);
  Color color = press == Press::off                        ? gray(.34)
                : skin.accent.red == palette::nextWave.red ? palette::start
                                                           : skin.accent;
  if (press != Press::off) pen.glow(0, 0, 31.5, color, .28);
  Shape hexagon = regular(6, 29, pi / 6, 4);
  double light = press == Press::pressed ? 1.8 : 1;
  pen.fill(hexagon, vertical(-28, 28, shaded(color, .34 * light), shaded(color, .1 * light)));
  pen.innerStroke(hexagon, 2.5, color);
  Color sign = press == Press::off ? gray(.45) : white;
  pen.apart([&] {
    pen.tint(sign).move(0, -1).scale(1.45);
    drawWeapon(pen, 5);
  });
  pen.mirrored([&](int) { pen.stroke(line({{14.5, -5.5}, {19.5, 0}, {14.5, 5.5}}), 3, sign, false); });
}

const Chapter controls([](Gallery& gallery) {
  // The drawing lambda copies draw and skin, so it holds no reference to the arguments of this
  // call once it has ended.
  auto skinned = [&](const std::string& name, double size, int columns, int rows,
                     void (*draw)(Pen&, int, const Skin&)) {
    addSkinned(name, [&](const std::string& path, const Skin& skin) {
      gallery.sheet(path, size, size, columns, rows, [=](Pen& pen, int frame) { draw(pen, frame, skin); });
    });
  };
  skinned("images/btn_pause_stats", 64, 4, 4, drawCornerButton);
  skinned("images/ordvane/waveforwardbtn", 128, 4, 1, drawWaveButton);
  skinned("images/ordvane/btn_tacticselection", 64, 4, 4, drawAimButton);
  skinned("images/weaponselect/ChooseWeaponSheet", 64, 4, 1, drawBonusButton);

  auto addTray = [&](const std::string& path, const Skin& skin) {
    gallery.image(path, 288, 96, [skin](Pen& pen) { drawAimTray(pen, skin); });
  };
  addSkinned("images/ordvane/btn_tacticselection_bg", addTray);
  addTray("images/ordvane/btn_tacticselection_bg_theme2.png", lightSkin);

  auto addArrow = [&](const std::string& path, const Skin& skin) {
    gallery.image(path, 32, 32, [skin](Pen& pen) { drawChevrons(pen, 0, 0, 10.5, 1, 4.4, skin.sign); });
  };
  addSkinned("images/ordvane/btn_tacticselection_arrow", addArrow);
  addArrow("images/ordvane/btn_tacticselection_arrow_theme2.png", lightSkin);

  auto addStatusButtons = [&](const std::string& path, const Skin& skin) {
    gallery.sheet(path, 100, 124, 4, 4, [skin](Pen& pen, int frame) { drawStatusButton(pen, frame, skin); });
  };
  addStatusButtons("images/btns.png", plainSkin);
  addStatusButtons("images/btns_h.png", mysticSkin);
  addStatusButtons("images/btns_theme2.png", lightSkin);  // theme 4 uses it too
  addStatusButtons("images/btns_theme3.png", theme3Skin);
  addStatusButtons("images/btns_theme5.png", theme5Skin);
  gallery.image("images/btns_blackBG.png", 75, 44,
                [](Pen& pen) { pen.fill(cutBox(74, 43, 4, 4, 1), gray(.03, .92)); });

  // The panel starts at -30 while the image ends at -26.5, so its top corners and upper border are
  // cut off and it seems to hang from the edge.
  gallery.image("images/ordvane/topinfobg.png", 256, 53, [](Pen& pen) {
    Shape panel = polygon({{-127, -30}, {127, -30}, {127, 10}, {112, 25.6}, {-112, 25.6}, {-127, 10}}, 3);
    pen.fill(panel, vertical(-27, 26, white, gray(.86)));
    pen.innerStroke(panel, 1.6, white);
  });
  gallery.image("images/ordvane/stopline.png", 512, 8, [](Pen& pen) {
    // Dashes repeat every 16 and 512 / 16 gives 32 of them, so strips laid side by side continue
    // without a break.
    for (double x = -256; x < 256; x += 16)
      pen.fill(polygon({{x + 2, 1}, {x + 4, -1}, {x + 14, -1}, {x + 12, 1}}), white);
  });
});

}  // namespace
}  // namespace art
