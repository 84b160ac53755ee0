/*
 * Turns a theme number or the mystic palette into colours in the shared game state. Both ways go
 * through one function, which writes the theme colours, the text colour, the stage background and
 * the ground's fill. Later calls read that state: ink takes the level background from it, and the
 * test for the white theme takes the theme number and the mode flag, so these must be current
 * before colours are chosen.
 */
#include "shell/theme.h"

#include <algorithm>
#include <cmath>

namespace shell {
namespace {

struct ThemeRow {
  Color levelBG, innerPath, outerPath, levelcolor, hudtext, startbtn, selmaintext, notsolved, waveBar,
      wavePoint, wavePointBG, text, off;
};

constexpr ThemeRow themes[] = {
    {rgb(22, 22, 23), rgb(52, 51, 53), rgb(38, 38, 38), rgb(0, 122, 255), rgb(100, 102, 100),
     rgb(255, 204, 0), rgb(150, 150, 150), rgb(66, 63, 68), rgb(88, 86, 214), rgb(52, 51, 53),
     rgb(38, 38, 38), rgb(183, 177, 192), rgb(52, 51, 53)},
    {rgb(255, 255, 255), rgb(0, 0, 0), rgb(0, 0, 0), rgb(0, 0, 0), rgb(150, 155, 150), rgb(255, 204, 0),
     rgb(150, 155, 150), rgb(104, 106, 112), rgb(88, 86, 214), rgb(52, 51, 53), rgb(0, 0, 0), rgb(0, 0, 0),
     rgb(50, 53, 50)},
    {rgb(7, 5, 7), rgb(70, 56, 75), rgb(52, 46, 57), rgb(255, 255, 255), rgb(125, 99, 134),
     rgb(116, 255, 182), rgb(167, 128, 181), rgb(125, 99, 134), rgb(116, 255, 182), rgb(125, 99, 134),
     rgb(52, 46, 57), rgb(255, 255, 255), rgb(126, 99, 134)},
    {rgb(40, 25, 90), rgb(92, 45, 182), rgb(3, 0, 14), rgb(255, 255, 255), rgb(143, 117, 209),
     rgb(255, 197, 69), rgb(255, 255, 255), rgb(92, 45, 182), rgb(255, 197, 69), rgb(40, 25, 90),
     rgb(0, 0, 0), rgb(255, 255, 255), rgb(92, 45, 182)},
    {rgb(60, 66, 0), rgb(104, 76, 29), rgb(60, 42, 8), rgb(255, 255, 255), rgb(187, 130, 68),
     rgb(181, 255, 69), rgb(187, 130, 68), rgb(104, 76, 29), rgb(181, 255, 69), rgb(104, 76, 29),
     rgb(64, 45, 9), rgb(255, 255, 255), rgb(104, 76, 29)},
};

constexpr ThemeRow mystic = {rgb(15, 0, 32),    rgb(54, 39, 86),   rgb(48, 31, 88),    rgb(255, 255, 255),
                             rgb(149, 98, 255), rgb(255, 198, 24), rgb(255, 255, 255), rgb(81, 56, 125),
                             rgb(255, 116, 96), rgb(15, 0, 32),    rgb(48, 31, 88),    rgb(255, 255, 255),
                             rgb(81, 56, 125)};

void apply(Game& game, const ThemeRow& row, Color rateButton) {
  ThemeColors& theme = game.theme;
  theme.GC_levelBG = theme.GC_W1_fillBG = row.levelBG;
  theme.GC_innerPath = row.innerPath;
  theme.GC_outerPath = theme.GC_W1_borderCircle = row.outerPath;
  theme.GC_levelcolor = row.levelcolor;
  theme.GC_hudtext = row.hudtext;
  theme.GC_startbtn = row.startbtn;
  theme.GC_ratebtn = rateButton;
  theme.GC_selmaintext = row.selmaintext;
  theme.GC_notsolvedcolor = row.notsolved;
  theme.GC_topguinumber = rgb(255, 255, 255);
  theme.GC_wavetimerbar_clickable = row.waveBar;
  theme.GC_wavetimerpoint_val1 = row.wavePoint;
  theme.GC_wacetpointBG = row.wavePointBG;
  theme.GC_W1_fillArea_OFF = theme.GC_W1_weapontypimg_OFF = row.off;
  game.sceneState.textColor = row.text;
  game.engine.stage->background = row.levelBG;
  // The ground image must exist by now; addGround picks the same fill for one that is built later.
  game.ground->fill = isWhite(game) ? rgb(0, 0, 0) : rgb(255, 255, 255);
}

// What the particles of mystic mode pass through.
constexpr Color mysticColors[] = {rgb(158, 44, 255), rgb(255, 101, 17), rgb(82, 255, 102), rgb(255, 198, 24),
                                  rgb(64, 132, 255), rgb(255, 45, 150), rgb(64, 222, 255)};

// As the eye sees it: 1 for equal colours, 21 for black on white.
float contrast(Color a, Color b) {
  // Each channel is raised to 2.2 to get from screen values to light, then weighted, green most.
  // The 0.05 keeps the divisor above zero: white and black give 1.05 / 0.05, in either order.
  auto light = [](Color color) {
    auto linear = [](float value) { return std::pow(value, 2.2f); };
    return 0.2126f * linear(color.r) + 0.7152f * linear(color.g) + 0.0722f * linear(color.b) + 0.05f;
  };
  return std::max(light(a), light(b)) / std::min(light(a), light(b));
}

}  // namespace

void applyTheme(Game& game, int theme) {
  // Stored before the palette is applied, since apply asks isWhite, which reads it. The row is the
  // number less one: theme 2 takes themes[1].
  game.run.currenttheme = theme >= 1 && theme <= 5 ? theme : 1;
  apply(game, themes[game.run.currenttheme - 1], rgb(255, 45, 85));
}

// The theme number stays as it was, so halloweenstatus must already be set: with theme 2 and the
// flag still off, the ground would turn black.
void applyMysticPalette(Game& game) { apply(game, mystic, rgb(186, 0, 247)); }

engine::Ref<engine::Image> addGround(Game& game, const engine::Ref<engine::Group>& parent) {
  constexpr float width = 480, height = 640;
  auto ground = parent->image("images/look/menu_ground.png", width, height);
  ground->moveTo(160, 240);
  // The larger ratio covers both sides without distortion, and 1 keeps the picture from shrinking:
  // 320 by 720 gives max(1, 0.67, 1.125) = 1.125.
  ground->setScale(std::max({1.f, game.width() / width, game.height() / height}));
  ground->fill = isWhite(game) ? rgb(0, 0, 0) : rgb(255, 255, 255);
  return ground;
}

bool isWhite(const Game& game) { return game.run.currenttheme == 2 && !game.run.halloweenstatus; }

Color plainTextColor(const Game& game) { return isWhite(game) ? rgb(0, 0, 0) : rgb(255, 255, 255); }

Color ink(const Game& game, Color color) { return readableOn(game.theme.GC_levelBG, color); }

Color readableOn(Color ground, Color color) {
  constexpr float readable = 4, step = 0.05f;
  constexpr Color black = rgb(0, 0, 0), white = rgb(255, 255, 255);
  // Black or white, whichever contrasts more with this ground, is what the colour is mixed
  // towards.
  const Color strongest = contrast(ground, white) > contrast(ground, black) ? white : black;
  if (color == white) return color;
  Color found = color;
  // The first turn has share 0 and leaves the colour as it is. Each further turn mixes 5 % more
  // into the original colour, not into the last mix, until the contrast is 4; alpha is kept.
  for (float share = 0; share < 1 && contrast(found, ground) < readable; share += step) {
    auto mix = [share](float from, float to) { return from + share * (to - from); };
    found = {mix(color.r, strongest.r), mix(color.g, strongest.g), mix(color.b, strongest.b), color.a};
  }
  return found;
}

engine::Ref<engine::Emitter> addMysticEffect(Game& game, const engine::Ref<engine::Group>& parent) {
  auto effect = parent->emitter("halloweenfx.json");
  effect->moveTo(160, 240);
  effect->alpha = 0.36f;
  effect->design.sourceVarianceX = game.width() / 2;
  effect->design.sourceVarianceY = (game.height() + game.topInset) / 2;
  // A design with fewer than 300 particles keeps its own limit.
  if (game.hasNotch) effect->design.maxParticles = std::min(effect->design.maxParticles, 300);
  effect->design.tint(mysticColors[0]);
  auto step = game.engine.time->every(3000, [effect, next = 0u]() mutable {
    effect->design.tint(mysticColors[next++ % std::size(mysticColors)]);
  });
  // The repeating timer holds a reference to the effect, so without this it would go on tinting an
  // emitter that is no longer shown.
  effect->onRemoved = [step] { step->cancel(); };
  return effect;
}

}  // namespace shell
