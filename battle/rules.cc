/*
 * Decides by mode and campaign progress what a battle allows, and eases enemies on lower
 * difficulties. rulesFor() starts from the defaults in Rules and overrides what differs;
 * applyDifficulty() changes one enemy at a time and leaves it to its caller to consult
 * easierByDifficulty.
 */
#include "battle/rules.h"

#include <algorithm>

#include "battle/geometry.h"

namespace battle {
namespace {

using shell::LevelIdentity;
using shell::Mode;

using progress::kepler;
using progress::sol;

// Kepler's first levels introduce one control after the other.
bool isBeyondKepler(const LevelIdentity& level, int firstWorldsLevel) {
  return level.galaxy > 1 || (level.isIn(kepler) && (level.world > 1 || level.level >= firstWorldsLevel));
}

int bombStrength(Mode mode, const LevelIdentity& position) {
  if (mode == Mode::random) return 500;
  // World 4 gives 400, and from world 20 on the limit of 2000 holds.
  return position.isIn(sol) && position.world >= 4 ? std::min(100 * position.world, 2000) : 50;
}

Rules::Finger finger(const LevelIdentity& level) {
  if (level == LevelIdentity{1, 1, 1, 1}) return Rules::Finger::dragAWeapon;
  if (level == LevelIdentity{1, 2, 1, 2}) return Rules::Finger::bonusButton;
  if (level == LevelIdentity{1, 2, 1, 3}) return Rules::Finger::tacticBox;
  return Rules::Finger::none;
}

}  // namespace

Rules rulesFor(Mode mode, const LevelIdentity& level, const LevelIdentity& position, int weaponsallowed) {
  Rules rules;
  const bool isCampaign = mode == Mode::campaign;
  const bool isOwnChoice = mode == Mode::casual || mode == Mode::creatorMap;
  rules.easierByDifficulty = mode != Mode::casual;
  if (mode == Mode::casual) rules.scorePerKill = 1;
  if (mode == Mode::creatorMap) rules.scorePerKill = 11;
  rules.weakLasers = mode == Mode::creatorMap || !level.isIn(sol);

  // Within Sol the campaign hands these out step by step: the first from level 9 of world 1, the
  // second from world 8, the third only outside Sol.
  rules.specialWeapons = {!isCampaign || !position.isIn(sol) || position.world > 1 || position.level > 8,
                          !isCampaign || !position.isIn(sol) || position.world > 7,
                          !isCampaign || !position.isIn(sol)};
  rules.bombStrength = bombStrength(mode, position);

  rules.tacticBox = isOwnChoice || (isCampaign && isBeyondKepler(level, 3));
  rules.helpButton = !isOwnChoice && !level.isIn(kepler);
  rules.bonusButton = weaponsallowed == campaign::buyBarSlots &&
                      (isOwnChoice || (isBeyondKepler(level, 2) && !position.isIn(sol)));
  if (isCampaign) rules.finger = finger(level);
  return rules;
}

void applyDifficulty(campaign::WaveEnemy& enemy, int difficulty) {
  if (difficulty >= 3) return;
  enemy.speed += difficulty == 1 ? 20 : 10;
  // At difficulty 1, 100 hit points become 75, while 6 would become 5 and so stay 6: results of 5
  // or less are not taken over.
  int fewer = roundHalfUp(enemy.hitpoints * (difficulty == 1 ? 0.75 : 0.85));
  if (fewer > 5) enemy.hitpoints = fewer;
}

}  // namespace battle
