// The windows with pictures: weapons and enemies as seen through a hexagonal window, glowing bars, panels.
#include "art/battle/enemies.h"
#include "art/battle/scenes.h"
#include "art/battle/weapons.h"
#include "art/kit/gallery.h"

namespace art {
namespace {

constexpr double pictureWidth = 135, pictureHeight = 122, windowRadius = 62;
// Kinds from 16 on are bosses.
constexpr int levels = 8, types = 7, bosses = 16;

void drawWeaponPicture(Pen& pen, int frame) {
  // Frames count from 1, with eight levels to a type: frame 10 gives type 2, level 2.
  const int type = (frame - 1) / levels + 1, level = (frame - 1) % levels + 1;
  const Color color = palette::weapon[type];
  lookThroughWindow(pen, windowRadius, color, [&] {
    // Drawn before the weapon, to lie behind it.
    pen.glow(0, 0, 52, color, .3);
    drawPlacedWeapon(pen, {.at = {0, 0}, .size = 2.5, .facing = -.5}, type, level);
  });
}

// Bosses after the first have its shape. Creeps of a kind come in all colours, so it has none here.
void drawEnemyPicture(Pen& pen, const std::string& sheet, int kind) {
  lookThroughWindow(pen, windowRadius, palette::accent[1], [&] {
    pen.glow(0, 0, 50, palette::accent[1], .35);
    // Decided by the kind before it is capped below, so all bosses share the larger scale.
    pen.turn(.35).scale(kind >= bosses ? 5.6 : 4.6);
    // Kinds 17 to 28 are drawn as 16.
    drawEnemy(pen, sheet, std::min(kind, bosses));
  });
}

void drawGlowBar(Pen& pen, int frame) {
  constexpr int steps = 25;
  // 144 / 25 gives cells of 5.76; .7 is left free on both sides, so the lit parts stand 1.4 apart.
  const double left = -72, width = 144, step = width / steps;
  pen.fill(box(left - 3, -9, width + 6, 18, 3), gray(.04, .8));
  for (int i = 0; i < steps; ++i) {
    // Frame 1 has no lit part and frame 26 all 25, which is why the sheet has one frame more than
    // there are steps.
    const bool isLit = i < frame - 1;
    // Runs from accent 4 at the left towards accent 1; the last part reaches a share of .96. The
    // colour depends on the place, not on how full the bar is.
    const Color color = mix(palette::accent[4], palette::accent[1], double(i) / steps);
    Shape part = box(left + i * step + .7, -6, step - 1.4, 12, .8);
    if (isLit) pen.halo(part, .6, color, .5);
    pen.fill(part, isLit ? color : gray(.16));
  }
}

void drawPanel(Pen& pen, Color light) {
  constexpr double width = 360, height = 72;
  // The middle of the upper edge stands 7 higher than the sides, joined by short slopes.
  Shape plate = polygon({{-width / 2, -height / 2 + 8},
                         {-108, -height / 2 + 8},
                         {-100, -height / 2 + 1},
                         {100, -height / 2 + 1},
                         {108, -height / 2 + 8},
                         {width / 2, -height / 2 + 8},
                         {width / 2, height / 2},
                         {-width / 2, height / 2}});
  pen.fill(plate, vertical(-height / 2, height / 2, gray(.22), gray(.08)));
  pen.stroke(line({{-width / 2, -height / 2 + 8.5},
                   {-108, -height / 2 + 8.5},
                   {-100, -height / 2 + 1.5},
                   {100, -height / 2 + 1.5},
                   {108, -height / 2 + 8.5},
                   {width / 2, -height / 2 + 8.5}}),
             1, faded(light, .8));
  // Thirty dashes; the last one starts at 174 and ends at the right edge of the plate.
  for (double x = -174; x < 180; x += 12) pen.fill(box(x, 30, 6, 1.2), gray(1, .06));
}

// To cancel; eight frames that turn; off.
void drawStatus(Pen& pen, int frame) {
  const Color color = frame == 1 ? palette::accent[1] : frame == 10 ? gray(.35) : palette::accent[4];
  pen.dot(0, 0, 12, gray(.06, .9));
  pen.stroke(circle(0, 0, 10.6), 1.4, faded(color, .8));
  if (frame == 1) {
    for (double turn : {.25, .75})
      pen.apart([&] { pen.turn(turn * pi).stroke(line({{-5.5, 0}, {5.5, 0}}), 2.6, color); });
  } else {
    // Frames 2 to 9 turn by pi / 16 each. Eight such steps make a quarter turn, after which four
    // arcs look as at the start, so the loop closes without a jump. Frame 10 comes here too, in
    // grey.
    const double turn = (frame - 2) * pi / 16;
    pen.stroke(arcs(7, 4, .8, turn), 2, color);
    pen.dot(0, 0, 2.6, color);
  }
}

const Chapter windows(
    [](Gallery& gallery) {
      gallery.sheet("images/Weapon_images.png", pictureWidth, pictureHeight, types, levels,
                    drawWeaponPicture);
      for (const std::string& sheet : enemySheets()) {
        const bool isTutorial = sheet == "tutorialsheet";
        // Sheets of other kinds get no picture here.
        if (!isTutorial && !sheet.starts_with("G1_")) continue;
        // Drops the last underscore and what follows. Names must still differ after that, as
        // sheet() throws when a path comes twice.
        const std::string name = isTutorial ? "tutorial" : sheet.substr(0, sheet.rfind('_'));
        // The tutorial has one row, kinds 1 to 7 and so no boss; the others have 28 kinds. The
        // sheet's name is copied into the function, which runs after the loop.
        gallery.sheet("images/Enemy_images_" + name + ".png", pictureWidth, pictureHeight, 7,
                      isTutorial ? 1 : 4,
                      [sheet](Pen& pen, int kind) { drawEnemyPicture(pen, sheet, kind); });
      }
      gallery.sheet("images/status_glowbars.png", 154, 23, 1, 26, drawGlowBar);
      gallery.sheet("images/weaponselect/sw_status.png", 26, 26, 10, 1, drawStatus);
      gallery.image("images/weapondetailbg.png", 360, 72,
                    [](Pen& pen) { drawPanel(pen, palette::accent[5]); });
      gallery.image("images/enemydetailbg.png", 360, 72,
                    [](Pen& pen) { drawPanel(pen, palette::accent[1]); });
    },
    dormantGallery());

}  // namespace
}  // namespace art
