/*
 * Turns an order for a level into the plan of its battle, and into the card that presents it.
 * planLevel() finds the level first, because the ending and the rules build on what was found.
 * levelCard() does not look the level up: it chooses texts, number, colours and picture from the
 * order's mode and identity, with the theme filling in.
 */
#include "battle/plan.h"

#include <algorithm>

#include "shell/world_look.h"

namespace battle {

using shell::LevelIdentity;
using shell::LevelOrder;
using shell::Mode;

BattlePlan planLevel(shell::Game& game, const LevelOrder& order) {
  const auto read = [&game](engine::Folder folder, const std::string& file) {
    return game.engine.files->read(folder, file);
  };
  const auto random = [&game](int lowest, int highest) { return game.engine.random(lowest, highest); };

  BattlePlan plan;
  plan.level = LevelSource(game.levelData(), read, random).find(order, game.difficulty);
  const LevelIdentity position = game.record.position;
  plan.ending.countsInCampaign = order.mode == Mode::campaign;
  // In other modes it stays empty, and the campaign's progress is not touched by the staging.
  if (plan.ending.countsInCampaign) plan.staging.lastPlayed = position;
  plan.staging.music = order.mode == Mode::random ? shell::randomLevel : position;
  // A creator's map takes the player's own place in the campaign; other modes take the identity of
  // the level found. The rules below need this value, so it is set before them.
  plan.ending.place = order.mode == Mode::creatorMap ? position : plan.level.identity;
  plan.rules = rulesFor(order.mode, plan.ending.place, position, plan.level.weaponsallowed);
  return plan;
}

namespace {

std::string worldPicture(const LevelIdentity& level) {
  // Worlds 2 to 10: world 2 takes entry 0, world 10 entry 8. World 1 is not here, as it has a
  // picture for each level.
  static const char* const sol[] = {"img_moon",      "img_mars",       "img_phobos",
                                    "img_asteroid",  "img_titan",      "img_io",
                                    "img_ghostship", "img_ghostship2", "img_theportal"};
  static const char* const kepler[] = {"keplerplanet_1", "keplerplanet_1b", "keplerplanet_3"};
  // Clamped to the list: world 7 would show the third picture. Another entry needs a higher bound
  // here too.
  if (level.system == progress::kepler) return kepler[std::clamp(level.world, 1, 3) - 1];
  if (level.world == 1) return "img_level_" + std::to_string(level.level);
  return sol[std::clamp(level.world, 2, 10) - 2];
}

}  // namespace

shell::CardSubject levelCard(const shell::Game& game, const LevelOrder& order) {
  const bool isCampaign = order.mode == Mode::campaign, isCasual = order.mode == Mode::casual;
  const bool isOwnChoice = isCasual || order.mode == Mode::creatorMap;
  const LevelIdentity& level = order.level;
  // System 1, world 2, level 5 gives "level.1.2.5"; modes other than campaign and casual share one
  // text.
  const std::string key = isCampaign || isCasual
                              ? "level." + std::to_string(level.system) + "." + std::to_string(level.world) +
                                    "." + std::to_string(level.level)
                              : "level.99";
  shell::CardSubject card;
  card.title = game.text(key + ".title");
  card.text = game.text(key + ".text");
  if (isCampaign) card.number = std::to_string(level.level);
  if (isCasual) card.number = std::to_string(order.map);
  card.color = order.color.value_or(game.theme.GC_levelcolor);
  card.titleColor = isOwnChoice ? shell::palette::accent[8] : card.color;
  // Asked first, so the next branch is left with modes that are neither campaign nor the player's
  // own choice.
  if (isOwnChoice) {
    card.picture = {.file = "creatoreffect.json"};
  } else if (!isCampaign) {
    // The white theme's level colour is black, in which no drawing shows.
    const bool isBlack = card.color == engine::rgb(0, 0, 0);
    card.picture = {"images/ordvane/world_icon.png", 256, 192, isBlack ? game.theme.GC_hudtext : card.color};
  } else {
    card.picture = {.file = "images/levelinfoimages/" + worldPicture(level) + ".png",
                    .inPortal = level.system == progress::sol && level.world == progress::maxworldsinsystem1};
    if (const auto look = shell::lookOf(level)) card.picture.light = look->light;
  }
  return card;
}

}  // namespace battle
