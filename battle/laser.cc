/*
 * Keeps one beam sprite per weapon and switches it on and off. While there is a target, aim turns
 * and lights the beam and sets its sound; shoot does the damage along the whole line; freeze ends
 * both picture and sound. The lasers of a battle share the count lasersHeard, from which each
 * works out its volume.
 */
#include <algorithm>
#include <cmath>

#include "battle/weapon_actions.h"
#include "shell/sound.h"
#include "shell/theme.h"

namespace battle {
namespace {

std::vector<engine::Sequence> beamSequences() {
  constexpr double times[] = {750, 280, 260, 240, 220, 200, 160, 120};
  std::vector<engine::Sequence> sequences = {{"1", {1}, times[0], 1}};
  for (int level = 2; level <= campaign::weaponLevels; ++level) {
    // Level 1 has frame 1 alone and each later level the next four: level 2 starts at 2 * 4 - 6 =
    // 2, level 3 at 6. The table of times covers eight levels.
    sequences.push_back({std::to_string(level), engine::frameRange(level * 4 - 6, 4), times[level - 1]});
  }
  return sequences;
}

constexpr float faint = 0.35f;

// Burns for as long as it has a target, and everything that stands in its beam.
class Laser final : public WeaponAction {
 public:
  Laser(Battle& battle, Weapon& weapon) : battle_(battle), weapon_(weapon), muzzle_(battle, weapon) {
    laser_ = battle.field->layer(Layer::effects)
                 ->sprite({beamFile(battle), beamLength, beamWidth}, beamSequences());
    laser_->anchorX = 0;
    laser_->moveTo(weapon.position.x, weapon.position.y);
    laser_->blend = battle.glow();
    laser_->visible = false;
    levelUp();
  }
  ~Laser() override { silence(); }

  void aim(Enemy* target, double /*ms*/) override {
    if (!target) return freeze();
    laser_->rotation = weapon_.sprite->rotation + 90;
    if (laser_->visible) {
      muzzle_.turn();
    } else {
      laser_->visible = true;
      laser_->play();
      muzzle_.burn();
      theLaserChanelIs_ = battle_.game.sounds->play("laser1", 0, true);
      // Only a sound that got a channel counts, so that silence takes back exactly what was added.
      if (theLaserChanelIs_) ++battle_.lasersHeard;
    }
    // The player may switch the sounds while it burns.
    const shell::Game& game = battle_.game;
    const bool isHeard = game.soundFXOn || !game.sounds->hearsSwitches;
    if (!theLaserChanelIs_) return;
    // One beam plays at 0.3, four at 0.15 each. The count is at least 1 here, as this laser is in
    // it. Set at each aim, because other lasers come and go.
    const float volume = 0.3f / std::sqrt(static_cast<float>(battle_.lasersHeard));
    game.engine.audio->setVolume(theLaserChanelIs_, isHeard ? volume : 0);
  }

  void shoot(Enemy& /*target*/) override {
    weapon_.showShot();
    const Point end = pointAhead(weapon_.position, weapon_.sprite->rotation, beamLength);
    std::vector<Enemy*> burning;
    for (const Ref<Enemy>& enemy : battle_.enemies->all()) {
      if (enemy->isTarget() && touchesLine(weapon_.position, end, enemy->position, Enemy::radius)) {
        burning.push_back(enemy.get());
      }
    }
    // It glides off what it cannot harm.
    const bool doesHarm = std::any_of(burning.begin(), burning.end(), [](const Enemy* enemy) {
      return enemy->resistance != campaign::laser;
    });
    // With nobody in the beam, or only enemies that resist lasers, it stays faint.
    laser_->alpha = doesHarm ? 1 : faint;
    battle_.enemies->stopHitSmoke(burning);
    for (Enemy* enemy : burning) {
      battle_.enemies->burn(*enemy);
      strike(battle_, weapon_, *enemy);
    }
  }

  void freeze() override {
    if (!laser_->visible) return;
    laser_->visible = false;
    laser_->pause();
    muzzle_.hide();
    silence();
  }

  void levelUp() override {
    laser_->setSequence(std::to_string(weapon_.lookLevel));
    muzzle_.levelUp();
  }

 private:
  void silence() {
    if (!theLaserChanelIs_) return;
    // The channel is zeroed at once, so the destructor after a freeze neither stops it nor counts
    // down again.
    battle_.game.engine.audio->stop(std::exchange(theLaserChanelIs_, 0));
    --battle_.lasersHeard;
  }

  Battle& battle_;
  Weapon& weapon_;
  Muzzle muzzle_;
  Ref<engine::Sprite> laser_;
  int theLaserChanelIs_ = 0;  // of its sound; 0: silent
};

}  // namespace

const char* beamFile(const Battle& battle) {
  return battle.isOnWhite() ? "images/laserrays2.png" : "images/laserrays.png";
}

std::unique_ptr<WeaponAction> makeLaser(Battle& battle, Weapon& weapon) {
  return std::make_unique<Laser>(battle, weapon);
}

}  // namespace battle
