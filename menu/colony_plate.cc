/*
 * Gathers what the player has reached at one colony and draws it as a group of plate, number and
 * badge. colonyState() reads the record and the table of wins, and addColonyPlate() takes the
 * colony's standing from that result alone.
 */
#include "menu/colony_plate.h"

#include "menu/campaign.h"

namespace menu {

namespace palette = shell::palette;

ColonyState colonyState(shell::Game& game, const progress::WonTable& won,
                        const shell::LevelIdentity& colony) {
  const progress::World* world = game.record.world(colony);
  // Levels count from 1. Level 0 would wrap to a huge index, which the size check turns into "not
  // mastered", as a missing world does.
  const size_t index = colony.level - 1;
  return {colony, world && index < world->mastered.size() && world->mastered[index], won.at(colony)};
}

engine::Ref<engine::Group> addColonyPlate(shell::Game& game, const engine::Ref<engine::Group>& parent,
                                          const ColonyState& state) {
  const shell::LevelIdentity& colony = state.colony;
  // False for Sol's world 1, whose mastered plates share the colour of those outside Sol.
  const bool isNumberedSolWorld = colony.system == progress::sol && colony.world > 1;

  auto all = parent->group();
  auto plate = all->image("images/ordvane/selectionbutton.png", 54, 54);
  plate->fill = !state.mastered      ? game.theme.GC_notsolvedcolor
                : isNumberedSolWorld ? palette::accent[4]
                                     : palette::kepler;
  auto number = all->text(std::to_string(colony.level), {.size = 22, .color = game.theme.GC_selmaintext});
  number->y = -5;
  if (state.mastered) {
    number->fill = game.theme.GC_levelBG;
    number->setScale(0.8f);
    number->y = -10;
    all->text(game.text("colony.won"), {.size = 8, .color = game.theme.GC_levelBG})->y = 2;
  }
  auto badge =
      all->sprite({"images/ordvane/wonstatussprite.png", 96, 32}, {{"wonstatus", engine::frameRange(1, 8)}});
  badge->setFrame(badgeFrame(state.wins));
  badge->anchorY = 0;
  badge->setScale(0.42f);
  badge->y = 8;
  return all;
}

}  // namespace menu
