// The five colour themes and mystic mode's palette.
#pragma once

#include "engine/display.h"
#include "shell/game.h"

namespace shell {

// Makes a theme current, 1 to 5; any other number is theme 1. Scenes show it when they are next built, the
// background changes at once.
void applyTheme(Game& game, int theme);
void applyMysticPalette(Game& game);

// Lattice and stars, to lie over the background colour; wide and high enough for every screen.
engine::Ref<engine::Image> addGround(Game& game, const engine::Ref<engine::Group>& parent);

// For texts that stand on the bare background: black on the white theme, else white.
Color plainTextColor(const Game& game);
bool isWhite(const Game& game);  // theme 2 without mystic mode
// A colour that can be read on the theme's ground: darker or lighter where it must be. White, as on plates,
// stays.
Color ink(const Game& game, Color color);
Color readableOn(Color ground, Color color);  // the same for any ground

// Mystic mode's drifting particles over the whole visible screen; their colour changes every 3 s. They end
// with their parent.
engine::Ref<engine::Emitter> addMysticEffect(Game& game, const engine::Ref<engine::Group>& parent);

}  // namespace shell
