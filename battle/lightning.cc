/*
 * Draws and times a weapon whose first bolt has to charge. shoot starts the charge and later
 * strikes at once; aim counts the charge down, turns and redraws the bolt and shows the hit;
 * freeze hides it all and makes the next shot charge again. The bolt's pieces share one group that
 * is turned towards the target, so its points are laid out along x by distance alone.
 */
#include <random>

#include "battle/weapon_actions.h"
#include "shell/sound.h"

namespace battle {
namespace {

constexpr double redrawTime = 40;
constexpr float muzzle = 8;  // from the weapon's centre to where its bolts begin
constexpr const char* sheet = "images/ordvane/lightningsheet.png";
constexpr float sheetHeight = 38;
constexpr int stripFrame = 22;  // the sheet seen as strips one unit wide: the last one can be stretched

struct BoltColors {
  Color outer, inner;
};
// The level has to lie from 1 to 8, as it picks the entry unchecked.
constexpr BoltColors boltColors(int level) {
  using engine::rgb;
  constexpr BoltColors colors[] = {
      {rgb(64, 222, 255), rgb(210, 248, 255)},  {rgb(64, 206, 255), rgb(214, 244, 255)},
      {rgb(70, 186, 255), rgb(218, 240, 255)},  {rgb(84, 164, 255), rgb(222, 236, 255)},
      {rgb(108, 142, 255), rgb(228, 232, 255)}, {rgb(140, 124, 255), rgb(234, 228, 255)},
      {rgb(176, 112, 255), rgb(242, 226, 255)}, {rgb(226, 104, 255), rgb(255, 228, 255)}};
  return colors[level - 1];
}

// A jagged bolt to a target on its right, drawn anew again and again from the same pieces.
class Bolt {
 public:
  Bolt(Battle& battle, Point from) : blend_(battle.glow()) {
    gattlingGroup_ = battle.field->layer(Layer::effects)->group();
    gattlingGroup_->moveTo(from.x, from.y);
    gattlingGroup_->visible = false;
    for (auto& light : light_) {
      light = gattlingGroup_->line({});
      light->blend = blend_;
    }
    core_ = gattlingGroup_->line({});
  }

  void hide() { gattlingGroup_->visible = false; }
  void turn(float rotation) { gattlingGroup_->rotation = rotation + 90; }

  void draw(float distance, int level) {
    struct Kind {
      float upTo;
      int points, jitter;
    };
    constexpr Kind kinds[] = {{32, 8, 4}, {64, 15, 6}, {88, 22, 8}, {112, 30, 9}, {1e9f, 36, 10}};
    // A distance of 50 takes the second kind: 15 stretches with jitter 6. The huge last limit ends
    // the search.
    const Kind* kind = kinds;
    while (distance > kind->upTo) ++kind;

    points_.clear();
    for (int i = 0; i <= kind->points; ++i) {
      const bool isEnd = i == 0 || i == 1 || i == kind->points;
      // With jitter 4 chance gives 1 to 4, so the point's offset lies from -3 to 0, to one side of
      // the axis. The first two points and the last stay on it.
      const float aside =
          isEnd ? 0
                : static_cast<float>(std::uniform_int_distribution(1, kind->jitter)(chance_) - kind->jitter);
      // At distance 32 the points go from 8 to 32 in 8 steps of 3. A target nearer than the muzzle
      // would turn the bolt round without the max.
      points_.push_back({muzzle + std::max(0.f, distance - muzzle) * i / kind->points, aside});
    }
    constexpr float heights[] = {6, 12, 16, 20, 24, 30, 36, 38};
    // A quarter of the listed height, as a scale of the sheet: 38 at level 8 gives 0.25, a strip
    // 9.5 units high.
    const float height = heights[level - 1] / 4 / sheetHeight;
    const BoltColors colors = boltColors(level);
    const size_t stretches = points_.size() - 1;
    while (strips_.size() < stretches) addStrip();
    // Strips are kept once made; a shorter bolt hides those it does not need.
    for (size_t i = 0; i < strips_.size(); ++i) {
      strips_[i]->visible = i < stretches;
      if (i < stretches) stretch(*strips_[i], points_[i], points_[i + 1], height, colors.outer);
    }
    core_->points = points_;
    core_->strokeWidth = level <= 2 ? 0.6f : level <= 7 ? 1 : 1.6f;
    core_->fill = colors.inner;
    float width = 1.6f + 0.15f * level;
    for (const auto& light : light_) {
      light->points = points_;
      light->strokeWidth = width;
      light->fill = colors.outer;
      // Width times alpha stays 0.5: at level 1 the widths 1.75, 3.15 and 5.67 get about 0.29,
      // 0.16 and 0.09.
      light->fill.a = 0.5f / width;
      width *= 1.8f;
    }
    gattlingGroup_->visible = true;
  }

 private:
  void addStrip() {
    auto strip = gattlingGroup_->sprite({sheet, 1, sheetHeight}, {{"strip", {stripFrame}, 1000}});
    strip->anchorX = 0;
    strip->blend = blend_;
    strips_.push_back(strip);
    // A new strip lands on top of the core and would cover it.
    core_->toFront();
  }
  static void stretch(engine::Sprite& piece, Point from, Point to, float height, Color color) {
    piece.moveTo(from.x, from.y);
    piece.rotation = getAngle(from, to) + 90;
    // The strip is one unit wide and anchored at its left end, so its scale is simply the length.
    piece.xScale = getDistance(from, to);
    piece.yScale = height;
    piece.fill = color;
  }

  const engine::Blend blend_;
  Ref<engine::Group> gattlingGroup_;        // the whole bolt
  std::array<Ref<engine::Line>, 4> light_;  // the wider, the fainter: together a soft glow
  Ref<engine::Line> core_;
  std::vector<Ref<engine::Sprite>> strips_;
  std::vector<Point> points_;
  std::minstd_rand chance_;  // its own: looks must not change the game's chances
};

// The first bolt needs an interval to charge before it hurts; after that every one hits at once, for as long
// as the weapon has a target.
class Lightning final : public WeaponAction {
 public:
  Lightning(Battle& battle, Weapon& weapon)
      : battle_(battle), weapon_(weapon), muzzle_(battle, weapon), bolt_(battle, weapon.position) {
    levelUp();
  }

  void shoot(Enemy& target) override {
    weapon_.showShot();
    muzzle_.burn();
    if (electricChargeActive_) return strike(battle_, weapon_, target);
    electricChargeActive_ = true;
    battle_.game.sounds->effect("teslacoil", 0.25f);
    charging_ = Ref<Enemy>(&target);
    chargedIn_ = weapon_.stats().shootFrequency;
    redrawIn_ = 0;
  }

  void aim(Enemy* target, double ms) override {
    // Counts only while a charge runs, so it strikes once. It comes before the check for a target:
    // the first enemy is still hit if the weapon has lost it meanwhile.
    if (chargedIn_ > 0 && (chargedIn_ -= ms) <= 0 && charging_->isTarget())
      strike(battle_, weapon_, *charging_);
    if (!target || !electricChargeActive_) return freeze();
    muzzle_.turn();
    bolt_.turn(weapon_.sprite->rotation);
    showHit(*target);
    if ((redrawIn_ -= ms) > 0) return;
    // Adding keeps the overshoot: with steps of 16 the counter goes from -8 to 32, so redraws come
    // every 40 on average.
    redrawIn_ += redrawTime;
    bolt_.draw(getDistance(weapon_.position, target->position) - 4, weapon_.level);
  }

  void freeze() override {
    electricChargeActive_ = false;
    muzzle_.hide();
    bolt_.hide();
    // Stopped but kept, so that showHit can start it again.
    if (newhitparticleeffect_) newhitparticleeffect_->stop();
  }

  void levelUp() override { muzzle_.tint(boltColors(weapon_.level).inner); }

 private:
  void showHit(const Enemy& target) {
    const bool resists = target.resistance == weapon_.type;
    // Harmed and resisting targets use different particle files, so a change between them needs a
    // new emitter.
    if (!newhitparticleeffect_ || resists != showsResistance_) {
      if (newhitparticleeffect_) newhitparticleeffect_->remove();
      showsResistance_ = resists;
      newhitparticleeffect_ = battle_.field->layer(Layer::effects)
                                  ->emitter(resists ? "hitparticles_resistant.json" : "p_electricHit.json");
    } else if (!newhitparticleeffect_->isPlaying()) {
      newhitparticleeffect_->start();
    }
    newhitparticleeffect_->design.tint(boltColors(weapon_.level).outer);
    newhitparticleeffect_->moveTo(target.position.x, target.position.y);
  }

  Battle& battle_;
  Weapon& weapon_;
  Muzzle muzzle_;
  Bolt bolt_;
  Ref<engine::Emitter> newhitparticleeffect_;
  bool electricChargeActive_ = false, showsResistance_ = false;
  Ref<Enemy> charging_;  // the first target
  double chargedIn_ = 0, redrawIn_ = 0;
};

}  // namespace

std::unique_ptr<WeaponAction> makeLightning(Battle& battle, Weapon& weapon) {
  return std::make_unique<Lightning>(battle, weapon);
}

}  // namespace battle
