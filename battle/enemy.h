// Enemies: how they enter, walk, are slowed, die and reach the reactor.
#pragma once

#include <array>
#include <vector>

#include "battle/level.h"
#include "campaign/wave.h"
#include "engine/display.h"

namespace battle {

using engine::Color;
using engine::Ref;

class Battle;

// One enemy with its picture. Others hold a Ref: it is false once the enemy is gone.
class Enemy : public engine::Counted {
 public:
  static constexpr float radius = 8;  // of its hit circle

  int enemyIndex = 1;        // kind: 16 and above are bosses
  int theNewEnemyIndex = 0;  // order of entry in this battle
  double hitpoints = 1, maxhitpoints = 1;
  int speed = 80;  // ms for 2 units of path
  int deathmoney = 0, scorePoints = 0;
  int resistance = 0;       // weapon type that does it no harm, 0: none
  bool rotationON = false;  // faces its way, else it spins
  Color color;

  Point position;             // in the field
  bool isAttackable = false;  // on its way: neither fading in nor dying
  bool isVisible = false;     // false also beside the screen

  // The picture at `position`. Effects that move with the enemy go in here.
  Ref<engine::Group> unit;
  Ref<engine::Sprite> newEnemySprite;

  bool isBoss() const { return enemyIndex >= 16; }
  bool isTarget() const { return isAttackable && isVisible; }
  bool isSlowed() const { return slowedFor > 0; }
  float remainingPath() const;
  Point placeIn(double ms) const { return ahead(ms).position; }  // if nothing stops it
  bool isAlive() const override { return !isGone; }

 private:
  friend class Enemies;
  struct Place {
    Point position;
    size_t waypointindex;
  };
  Place ahead(double ms) const;

  const Path* waypoints = nullptr;
  size_t waypointindex = 1;  // of the point it walks to, counted from 0
  double fadedIn = 0;        // ms since it has entered
  double slowDownFactor = 1, slowedFor = 0;
  double goneIn = 0;   // a killed one's picture stays for a moment
  float hitLight = 0;  // flashes up at every hit
  bool isDying = false, isGone = false;
  Ref<engine::Image> halo, statusbarFill;
  Ref<engine::Emitter> bossappearance, hitsmoke;
  Ref<engine::Sprite> electricWaveFX;
};

// Of a life bar that is filled to this part.
Color lifeColor(float part);

class Enemies {
 public:
  explicit Enemies(Battle& battle);

  // Not yet dead or arrived, those of later waves included; 0 wins the battle.
  int enemyCount = 0;
  const std::vector<Ref<Enemy>>& all() const { return enemies_; }  // in order of entry; also dying ones

  void startNewWave(const campaign::Wave& wave);
  // `ms` of the battle that have passed, 0 in a pause.
  void frame(double ms);

  // Calls `action(Enemy&)` for every target whose circle touches this one; cheap, whatever else is on the
  // field. In no particular order. Enemies may be hurt and killed meanwhile.
  template <class Action>
  void near(Point centre, float reach, Action action) const;

  // Takes hit points and shows the life bar. A kill pays its reward and explodes. True when it killed.
  bool hurt(Enemy& enemy, double damage);
  void showHit(Enemy& enemy);  // it lights up, and its life bar shows what is left
  void kill(Enemy& enemy);
  // Hit smoke from now on, until somebody stops it.
  void burn(Enemy& enemy);
  void stopHitSmoke(const std::vector<Enemy*>& except = {});
  // Walks `factor` times longer for `ms`; one that is slowed already stays as it is.
  void slow(Enemy& enemy, double factor, double ms, Color color);

  // The reactor is lost: everybody stands still, nobody enters any more.
  void stop();
  // Death in the reactor's ring: effects only.
  void DestroyThisEnemy(Enemy& enemy);
  void wreck(const Enemy& enemy);  // explosion and dust; the oldest edition's first world has vehicles

 private:
  // Enemies of started waves that have not entered yet.
  struct Waiting {
    const campaign::WaveEnemy* record;
    double startsIn;  // ms
    int order;
  };
  void admitWaiting(double ms);
  void createEnemyUnit(const Waiting& next);
  void draw(Enemy& enemy);
  void fadeIn(Enemy& enemy, double ms);
  bool walk(Enemy& enemy, double ms);  // false: it has reached the reactor
  void turn(Enemy& enemy);
  void show(Enemy& enemy);
  void showHit(Enemy& enemy, double ms);
  void explodeEnemy(Enemy& enemy);
  void leaveEnemyCorpse(const Enemy& enemy);
  struct Burst {
    const char* design;
    float scale;
    bool staysFaint;
  };
  void burst(const Enemy& enemy, std::initializer_list<Burst> bursts);
  void glow(const Enemy& enemy);
  void removeEnemyUnit(Enemy& enemy);
  void sortIntoCells();

  // Targets by place, made anew in every frame.
  static constexpr float cellSize = 32;
  static constexpr int columns = 14, rows = 20, margin = 2;  // cells beyond the content area
  static int column(float x) { return clampCell(x, columns); }
  static int row(float y) { return clampCell(y, rows); }
  static int clampCell(float place, int count) {
    int cell = static_cast<int>(std::floor(place / cellSize)) + margin;
    return cell < 0 ? 0 : cell >= count ? count - 1 : cell;
  }

  Battle& battle_;
  // Light under all enemies and life bars over all of them: nobody hides another one's, and few draw calls
  // do.
  const Ref<engine::Group> halos_, units_, lifeBars_;
  std::vector<Ref<Enemy>> enemies_, burning_;
  std::vector<Waiting> waiting_;
  std::array<std::vector<Enemy*>, columns * rows> cells_;
  int entered_ = 0;
  bool isStopped_ = false;
};

template <class Action>
void Enemies::near(Point centre, float reach, Action action) const {
  const float far = reach + Enemy::radius;
  for (int y = row(centre.y - far); y <= row(centre.y + far); ++y) {
    for (int x = column(centre.x - far); x <= column(centre.x + far); ++x) {
      for (Enemy* enemy : cells_[y * columns + x]) {
        if (enemy->isTarget() && isWithin(centre, enemy->position, far)) action(*enemy);
      }
    }
  }
}

}  // namespace battle
