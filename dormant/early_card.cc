/*
 * Shows a card with the level's number and then starts the scene "level" without waiting for a
 * touch. build fills the card, opened reveals it and sets the timers, and closed stops the end
 * music's channel.
 */
#include "dormant/early_card.h"

#include <algorithm>
#include <cmath>

#include "shell/sound.h"

namespace dormant {

std::string createromannumber(double number) {
  // Also catches fractions and NaN, which differs even from its own floor. The limit of 20 suits
  // the simple rule below: 14 is one X and "IV", 20 is two X and an empty rest, but 40 would come
  // out as "XXXX".
  if (number < 1 || number > 20 || number != std::floor(number)) return "I";
  constexpr const char* ones[] = {"", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX"};
  const int value = static_cast<int>(number);
  return std::string(value / 10, 'X') + ones[value % 10];
}

void EarlyCard::build() {
  game.bheight = 0;
  const shell::Color color = game.sceneState.textColor;
  const auto lighter = [](float part) { return std::min(1.f, part + 0.1f); };
  game.card.show({.title = "Zuro is Dead!",
                  .text = "And if you didn't kill him then we will do so soon...",
                  .number = createromannumber(game.order().level.level),
                  .color = color,
                  .titleColor = {lighter(color.r), lighter(color.g), lighter(color.b)}},
                 {.topLine = 156,
                  .title = 175,
                  .bottomLine = 194,
                  .number = 108,
                  .text = 236,
                  .numberMs = 800,
                  .linesMs = 1000,
                  .textMs = 1000,
                  .hasHourglass = false,
                  .hasMysticLights = false});
}

void EarlyCard::opened() {
  game.sounds->handOverToMenuMusic(1000);
  constexpr double readingTime = 1800;
  time->after(50, [this] {
    // The reading time starts when the reveal reports its end, so a slow reveal does not shorten
    // it.
    game.card.reveal(time, [this] { time->after(readingTime, [this] { game.startLevel("level"); }); });
  });
}

void EarlyCard::closed() { game.engine.audio->stop(shell::endMusicChannel); }

}  // namespace dormant
