/*
 * Reads a battle into a plain Report and plays it through the battle's own purse, placement and
 * weapons. Places are screen coordinates for the caller and field coordinates inside, and are
 * converted here. A weapon is addressed by its index in the battle's list, which report() hands
 * out and upgrade() and sell() take back.
 */
#include "battle/player.h"

#include "battle/scene.h"

namespace battle {

Report Player::report() const {
  Report report;
  report.money = battle_.purse.money();
  report.score = battle_.purse.score();
  report.reactorHealth = battle_.reactorHealth;
  report.wave = battle_.waves.started();
  report.waves = battle_.waves.count();
  report.paused = battle_.isPaused();
  report.result = battle_.result();
  for (const Ref<Enemy>& enemy : battle_.enemies->all()) {
    // Enemies without hitpoints can still be in the list; they are not reported.
    if (!enemy || enemy->hitpoints <= 0) continue;
    const Point place = battle_.field->toScreen(enemy->position);
    report.enemies.push_back(
        {enemy->enemyIndex, place.x, place.y, enemy->hitpoints, enemy->speed, enemy->isAttackable});
  }
  // Counts empty entries as well, so that it matches weapon(): if the second of three is empty,
  // the third is still 2.
  int index = 0;
  for (const Ref<Weapon>& weapon : battle_.weapons->all()) {
    const Point place = battle_.field->toScreen(weapon->position);
    if (weapon)
      report.weapons.push_back({index, weapon->type, weapon->level, place.x, place.y, weapon->state});
    ++index;
  }
  return report;
}

std::vector<Path> Player::paths() const {
  // A copy, as the level's own paths must stay in field coordinates.
  std::vector<Path> paths = battle_.level.paths;
  for (Path& path : paths) {
    for (Point& point : path) point = battle_.field->toScreen(point);
  }
  return paths;
}

void Player::start() {
  if (auto* scene = dynamic_cast<LevelScene*>(battle_.game.engine.scenes->currentScene())) {
    scene->start();
  } else {
    battle_.resumegame();
  }
}

bool Player::place(int type, Point onScreen) {
  const Point place = battle_.field->toField(onScreen);
  const int slots = battle_.level.weaponsallowed;
  // A bonus weapon needs the full bar and must be the one equipped. Otherwise, three slots offer
  // types 1 to 3.
  const bool isOffered = type >= campaign::firstBonusWeapon
                             ? slots == campaign::buyBarSlots && type == battle_.buyBar->equipped()
                             : type >= 1 && type <= slots;
  // The offer is tested first, so the price is looked up only for a type that is on the bar.
  if (!isOffered || battle_.purse.money() < battle_.data.weaponInfo.weapon(type).costs ||
      !battle_.placement->isFree(place))
    return false;
  return battle_.weapons->placeWeaponOnScreen(type, place).isSet();
}

Weapon* Player::weapon(int index) const {
  const auto& all = battle_.weapons->all();
  // The range is tested before the entry is read. During a pause no weapon is handed out, which
  // blocks upgrades and sales.
  const bool canAct = index >= 0 && index < static_cast<int>(all.size()) && all[index] && !battle_.isPaused();
  return canAct ? all[index].get() : nullptr;
}

bool Player::upgrade(int index) {
  Weapon* weapon = this->weapon(index);
  if (!weapon || !weapon->isActive()) return false;
  battle_.weapons->startWeaponUpgrade(*weapon);
  // The call reports nothing here; the state afterwards tells whether the upgrade began.
  return weapon->state == WeaponState::upgrading;
}

bool Player::sell(int index) {
  Weapon* weapon = this->weapon(index);
  if (!weapon || !weapon->isActive()) return false;
  battle_.weapons->startWeaponSale(*weapon);
  return weapon->state == WeaponState::selling;
}

bool Player::callNextWave() { return battle_.startTheNextWaveNow(); }

Battle* currentBattle(shell::Game& game) {
  // Any other scene, or none, gives null.
  auto* scene = dynamic_cast<LevelScene*>(game.engine.scenes->currentScene());
  return scene ? scene->battle() : nullptr;
}

}  // namespace battle
