/*
 * Shows the battle's points and the total score as two running numbers, with the colony's plate
 * between them. The constructor sets out the state before the battle, and play() starts the
 * counting and, for a mastered colony, the change of plates. The record must already hold the
 * battle's points by then, because the old total is found by subtracting them.
 */
#include "menu/result_row.h"

#include <algorithm>

#include "shell/sound.h"
#include "shell/theme.h"

namespace menu {

using engine::Easing;
using engine::Property;
using engine::Ref;

// Used to both sides: the points stand at 160 - 84 = 76 and the total at 244.
constexpr float beside = 84;  // from the colony's plate to the numbers

ResultRow::ResultRow(shell::Game& game, const Ref<engine::Group>& parent, const Ref<engine::Timeline>& time,
                     float y, const std::optional<ColonyState>& before,
                     const std::optional<ColonyState>& after)
    : game_(game), time_(time), all_(parent->group()) {
  all_->moveTo(160, y);
  // First the backdrop darkens the battle's own numbers, which stand in the same place.
  all_->alpha = 0;
  time->to(all_, {{Property::alpha, 1}}, {.ms = 100, .delay = 240});
  const progress::Record& record = game.record;
  points_ = addNumber(game.text("battle.points"), -beside, 0);
  // With a total of 5300 and 300 points from this battle, the number starts at 5000 and runs to
  // 5300.
  total_ = addNumber(game.text("title.score"), beside, record.totalGameHighScore - record.actualLevelScore);
  if (before) before_ = addColonyPlate(game, all_, *before);
  // Without a mastered colony there is no second plate, and the first one stays as it is.
  if (after && after->mastered) {
    after_ = addColonyPlate(game, all_, *after);
    after_->alpha = 0;
  }
}

Ref<engine::Text> ResultRow::addNumber(const std::string& label, float x, long number) {
  const engine::Color color = shell::plainTextColor(game_);
  auto caption = all_->text(label, {.size = 10, .color = color});
  caption->moveTo(x, -12);
  caption->alpha = 0.6f;
  auto text = all_->text(std::to_string(number), {.size = 19, .color = color});
  text->moveTo(x, 5);
  return text;
}

void ResultRow::play() {
  const progress::Record& record = game_.record;
  countUp(points_, 0, record.actualLevelScore);
  countUp(total_, record.totalGameHighScore - record.actualLevelScore, record.totalGameHighScore);
  // Lights up while the numbers still run, which takes them 900 ms.
  if (after_) time_->after(500, [this] { lightColony(); });
}

void ResultRow::countUp(const Ref<engine::Text>& text, long from, long to) {
  constexpr int steps = 25;
  constexpr double step = 36;
  // The callback holds its own references and values and does not need the row itself.
  time_->every(
      step,
      [time = time_, text, from, to, begin = time_->now()] {
        const double way = std::min(1., (time->now() - begin) / (steps * step));
        // Fast at first, then slower: halfway through the time, 0.5 * 1.5 = 0.75 of the way is
        // done, so a count to 300 shows 225.
        text->setText(std::to_string(from + static_cast<long>(way * (2 - way) * (to - from))));
      },
      steps + 1);
}

void ResultRow::lightColony() {
  // Both plates stand in the same place, so the old one goes as the new one appears.
  if (before_) before_->remove();
  after_->alpha = 1;
  after_->setScale(0.5f);
  time_->to(after_, {{Property::xScale, 1}, {Property::yScale, 1}},
            {.ms = 900, .easing = Easing::outElastic});
  auto light = all_->image("images/look/light.png", 128, 128);
  light->fill = shell::palette::accent[3];
  light->blend = game_.glow();
  light->setScale(0.5f);
  // Widens more than it grows in height and is removed once it has faded out.
  time_->to(light, {{Property::xScale, 2.6f}, {Property::yScale, 1.8f}, {Property::alpha, 0}},
            {.ms = 700, .easing = Easing::outQuad, .done = [light] { light->remove(); }});
  game_.sounds->effect("finishedupgradefx");
}

}  // namespace menu
