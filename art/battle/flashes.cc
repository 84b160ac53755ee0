// Muzzle flashes, sparks and bursts: sheets of light that are added to the picture.
#include <cmath>

#include "art/kit/gallery.h"

namespace art {
namespace {

struct Burst {
  Color color;
  double heat;  // whiteness of what is hot; 0 when the game tints
  unsigned seed = 1;
};

// Short lines that fly out from the middle.
void drawSparks(Pen& pen, const Burst& burst, int count, double from, double to, double width,
                double strength, double direction = 0, double spread = pi) {
  Chance chance(burst.seed);
  for (int i = 0; i < count; ++i) {
    double angle = direction + ((i + .5) / count * 2 - 1) * spread + chance.between(-.2, .2);
    double near = chance.between(from, (from + to) / 2), far = near + chance.between(.3, 1) * (to - near);
    pen.neon(line({polar(near, angle), polar(far, angle)}), burst.color,
             {.width = width * chance.between(.7, 1.1), .strength = strength, .heat = burst.heat * .8});
  }
}

void drawFlame(Pen& pen, Color color, double length, double width, double strength) {
  pen.apart([&] {
    pen.additive();
    Shape flame = [=](cairo_t* cairo) {
      cairo_move_to(cairo, 0, -.5);
      cairo_curve_to(cairo, width, length * .2, width * .7, length * .6, 0, length);
      cairo_curve_to(cairo, -width * .7, length * .6, -width, length * .2, 0, -.5);
    };
    pen.fill(flame, vertical(0, length, faded(hot(color, .6), strength), faded(color, 0)));
    pen.scale(.5, .6);
    pen.fill(flame, vertical(0, length, faded(hot(color, .9), strength), faded(color, 0)));
  });
}

constexpr double barrelEnd = 10;  // from the middle of a weapon

// A flash and a ring that runs ahead of it, pointing down.
void drawCannonFlash(Pen& pen, int level, double age) {
  Color color = palette::weapon[1];
  double left = 1 - age, size = .72 + level * .045;
  pen.move(0, barrelEnd).scale(size);
  pen.glow(0, 0, 6.5, color, .9 * left);
  drawFlame(pen, color, 6 + 3 * age, 3.2 * left, left);
  pen.neon(arc(1.6 + 3.6 * age, .3, pi - .3), color,
           {.width = .8 * left + .1, .strength = left * .9, .heat = .5});
  if (level >= 3)
    drawSparks(pen, {color, .8, unsigned(level)}, 2 + level / 2, 1.5 + 2 * age, 3.4 + 2 * age, .5, left,
               pi / 2, 1.1);
}

// A star that flickers where the beam leaves, pointing right.
void drawLaserFlash(Pen& pen, int level, int step) {
  Color color = mix(palette::weapon[2], rgb(255, 60, 200), (level - 1) / 14.0);
  Chance chance(level * 8 + step);
  pen.move(barrelEnd - 2, 0).scale(.8 + level * .03);
  pen.glow(0, 0, 7.5, color, .75 + .2 * (step % 2));
  pen.glow(0, 0, 3.6, hot(color, .7), .9);
  int rays = 3 + level / 2;
  for (int i = 0; i < rays; ++i) {
    double angle = (i / (rays - 1.0) - .5) * 3 + chance.between(-.25, .25);
    pen.neon(line({polar(1.2, angle), polar(chance.between(3.4, 6.4), angle)}), color,
             {.width = .5, .strength = .8, .heat = .6});
  }
}

// Two barrels spit in turn; the weapon's middle is at the top edge of the frame.
void drawGatlingFlash(Pen& pen, int level, int step) {
  Color color = mix(rgb(255, 205, 60), rgb(255, 130, 40), (level - 1) / 10.0);
  pen.move(0, -16 + barrelEnd);
  int barrels = level < 3 ? 2 : level < 6 ? 3 : 4;
  for (int i = 0; i < barrels; ++i) {
    double x = (i - (barrels - 1) / 2.0) * (barrels == 2 ? 3.4 : 2.9);
    double beat = std::fmod(step / 16.0 * 4 + double(i) / barrels, 1.0);
    if (beat > .6) continue;
    double left = 1 - beat / .6;
    pen.apart([&] {
      pen.move(x, 0);
      pen.glow(0, .5, 3.6, color, .8 * left);
      drawFlame(pen, color, 5.5 + level * .6 + 2 * beat, 2.2 + level * .05, left);
    });
  }
}

// White sparks between the horns, tinted by the game.
void drawCoilFlash(Pen& pen, int step) {
  Chance chance(step + 3);
  pen.move(0, -16 + barrelEnd);
  pen.glow(0, 0, 6, white, .6 + .15 * step);
  for (int i = 0; i < 3; ++i) {
    double angle = chance.between(.2, pi - .2);
    Points bolt = {{0, -1}};
    for (int k = 1; k <= 4; ++k) {
      Point p = polar(k * 1.7, angle + chance.between(-.5, .5));
      bolt.push_back(p);
    }
    pen.neon(line(bolt), white, {.width = .55, .strength = .8, .heat = 0});
  }
}

void drawMuzzle(Pen& pen, int frame) {
  // Frame 6 ends the flash of every cannon level: empty. After level 5 and in the laser's rows some are left
  // out.
  if (frame <= 42) {
    if (frame == 6 || frame == 32) return;
    int place = frame < 6 ? frame : frame < 32 ? frame - 1 : frame - 2;
    drawCannonFlash(pen, (place - 1) / 5 + 1, (place - 1) % 5 / 5.0);
  } else if (frame >= 49 && frame <= 90) {
    if (frame == 64 || frame == 80) return;
    int place = frame - 49 - (frame > 64) - (frame > 80);
    drawLaserFlash(pen, place / 5 + 1, place % 5);
  } else if (frame >= 97 && frame <= 224) {
    drawGatlingFlash(pen, (frame - 97) / 16 + 1, (frame - 97) % 16);
  } else if (frame >= 225 && frame <= 227) {
    drawCoilFlash(pen, frame - 225);
  }
}

// Crackling over an enemy that a ring slows down.
void drawElectricSparks(Pen& pen, int frame) {
  Chance chance(frame * 7);
  for (int i = 0; i < 3; ++i) {
    double angle = chance.between(0, 2 * pi), length = chance.between(3, 5);
    Points bolt;
    for (int k = 0; k < 5; ++k) {
      Point along = polar((k / 4.0 - .5) * 2 * length, angle),
            aside = polar(chance.between(-1.5, 1.5), angle + pi / 2);
      bolt.push_back({along.x + aside.x, along.y + aside.y});
    }
    pen.neon(line(bolt), white, {.width = .5, .strength = .7, .heat = 0});
  }
}

// An enemy torn by the shock ring: a flash, a ring with splinters, embers.
void drawShockBurst(Pen& pen, int frame) {
  double age = (frame - 1) / 39.0, left = 1 - age;
  if (frame == 40) return;
  double ring = 5 + 23 * std::sqrt(age);
  pen.glow(0, 0, 16 + 12 * age, white, .7 * left * left);
  if (age < .3) {
    double flash = 1 - age / .3;
    pen.apart([&] {
      pen.additive();
      pen.fill(star(8, 15 * flash + 3, 4 * flash + 1, age), gray(1, flash));
    });
  }
  pen.neon(circle(0, 0, ring), white, {.width = .3 + 1.6 * left, .strength = left, .heat = 0});
  Chance chance(11);
  for (int i = 0; i < 14; ++i) {
    double angle = i * 2 * pi / 14 + chance.between(-.2, .2), speed = chance.between(.5, 1.1),
           size = chance.between(.6, 1.2);
    Point at = polar(4 + 22 * speed * std::sqrt(age), angle);
    pen.apart([&] {
      pen.move(at.x, at.y).turn(angle + age * 6 * (i % 2 ? 1 : -1)).scale(size * (.3 + left));
      pen.fill(polygon({{2.6, 0}, {-1.3, 1.3}, {-2, 0}, {-1.1, -1.3}}), gray(1, std::min(1.0, left * 1.4)));
    });
  }
}

// The bomb's blast, over a ring of fire; the last frame is its rest.
void drawBombBlast(Pen& pen, int frame) {
  if (frame == 16) return;
  double age = (frame - 1) / 15.0, left = 1 - age;
  Color fire = mix(rgb(255, 214, 120), rgb(255, 60, 70), age);
  pen.glow(0, 0, 62, fire, .9 * left);
  pen.glow(0, 0, 30 * left + 6, hot(fire, .8), left);
  Chance chance(5);
  for (int i = 0; i < 18; ++i) {  // billows
    double angle = i * 2 * pi / 18 + chance.between(-.2, .2);
    Point at = polar((10 + 38 * std::sqrt(age)) * chance.between(.6, 1), angle);
    pen.glow(at.x, at.y, chance.between(12, 20) * (.5 + left), fire, .8 * left);
  }
  double ring = 8 + 48 * std::sqrt(age);
  pen.neon(circle(0, 0, ring), fire, {.width = .6 + 3 * left, .strength = left, .heat = .5});
  drawSparks(pen, {fire, .8, 9}, 26, ring * 1.02, std::min(63.0, ring * 1.4 + 4), .8, left);
}

const Chapter flashes([](Gallery& gallery) {
  gallery.sheet("images/firingeffects.png", 32, 32, 16, 16, drawMuzzle);
  gallery.sheet("images/electricHit.png", 16, 16, 4, 4, drawElectricSparks);
  gallery.sheet("images/ordvane/shockwaveexplosionsheet.png", 64, 64, 8, 5, drawShockBurst);
  gallery.sheet("images/weaponselect/bombsprite.png", 128, 128, 4, 4, drawBombBlast);
});

}  // namespace
}  // namespace art
