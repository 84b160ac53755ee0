/*
 * Fills the windows about a weapon and an enemy with a picture, texts and bars that show values as
 * steps. `PictureKit::windows` makes both panels, then hands their groups to `Pictures`, whose
 * constructor draws all the fixed parts into them. Later calls change texts, frames, colours and
 * scales of these parts; the one thing they add is a short-lived disc on the battlefield. Life has
 * a path of its own, `showLife`, which can run alone and also ends each full `show` of an enemy.
 */
#include "dormant/picture_windows.h"

#include <algorithm>
#include <cmath>

#include "battle/enemy_info.h"
#include "battle/status_panels.h"
#include "shell/theme.h"

namespace dormant {
namespace {

using battle::Battle;
using battle::Enemy;
using battle::Weapon;
using engine::Ref;

// Positions within a panel's group. A description 84 wide that starts at -116 ends at -32, just
// clear of the bars that start at -27.
constexpr float height = 74, left = -116;
constexpr float pictureX = -153, columnX = -27;
constexpr int lastStep = 25;  // of a glowing bar

// A kind's picture; the tutorial has seven.
std::string enemyPictures(const shell::LevelIdentity& world) {
  if (world.isTutorial()) return "images/Enemy_images_tutorial.png";
  return "images/Enemy_images_G" + std::to_string(world.galaxy) + "_S" + std::to_string(world.system) + "_W" +
         std::to_string(world.world) + ".png";
}

// Not those of today's weapons.
engine::Color nameColor(int type) {
  using engine::rgb;
  constexpr engine::Color colors[] = {rgb(41, 46, 255), rgb(255, 50, 23), rgb(20, 217, 80), rgb(255, 221, 31),
                                      rgb(204, 47, 255)};
  // Types count from 1. Those beyond the table share its last colour: type 7 becomes 5, and so
  // index 4.
  return colors[std::min<size_t>(type, std::size(colors)) - 1];
}

// Each step takes a third more hit points than the one before: weak creeps differ too.
int toughness(double hitpoints) {
  constexpr double toughest = 2000;
  // A logarithm gives equal steps for equal ratios: 10 hit points make step 8, 100 make 15 and
  // 2000 make 25. Below 1 the value is raised to 1, where the logarithm is 0, and the result is
  // then lifted to step 1. Above 2000 it exceeds 25, and `fill` cuts it.
  const double part = std::log(std::max(hitpoints, 1.0)) / std::log(toughest);
  return std::max(1, static_cast<int>(std::lround(lastStep * part)));
}

// Draws into groups that the two panels made, and keeps a reference to the battle, which therefore
// has to outlive it.
class Pictures final : public battle::StatusWindows::Nameplate {
 public:
  Pictures(Battle& battle, const Ref<engine::Group>& weapon, const Ref<engine::Group>& enemy,
           bool marksTargets, std::vector<OlderEnemy> named)
      : battle_(battle),
        marksTargets_(marksTargets),
        named_(std::move(named)),
        weapon_(weapon),
        enemy_(enemy) {
    for (Side* side : {&weapon_, &enemy_}) {
      side->name = text(*side, 11, left, 3);
      side->description = text(*side, 8, left, 30);
      // Replaces the plain options from `text` with ones that confine the description to a box.
      side->description->setOptions({.size = 8, .align = engine::Align::left, .width = 84, .height = 42});
    }
    weapon_.picture = picture(weapon_, "images/Weapon_images.png", 56);
    weaponlvltext_ = text(weapon_, 9, left, 17);
    weaponlvltext_->fill = shell::palette::accent[4];
    const auto& world = battle.level.identity;
    // The number of frames has to fit the sheet chosen by `enemyPictures`, which also depends on
    // the tutorial.
    enemy_.picture = picture(enemy_, enemyPictures(world), world.isTutorial() ? 7 : 28);
    enemyResistanceText_ = text(enemy_, 8, columnX, 44);
    enemyResistanceText_->fill = shell::palette::accent[7];
    // Four bars at 23, 35, 47 and 59 for the weapon. The enemy has two, which leaves room for the
    // resistances at 44.
    for (int i = 0; i < 4; ++i) weapon_.bars.push_back(bar(weapon_, 23 + 12.f * i));
    for (int i = 0; i < 2; ++i) enemy_.bars.push_back(bar(enemy_, 23 + 12.f * i));
    // Red is made before green so that it lies beneath: as green shrinks towards its left edge,
    // red shows the life that is lost.
    enemylifebarRed_ = life(engine::rgb(80, 10, 10));
    enemylifebarGreen_ = life(shell::palette::accent[4]);
  }

  // `name` alone refreshes the window without marking the target.
  void show(const Weapon& weapon) override {
    name(weapon);
    if (marksTargets_ && weapon.lockedOnEnemy) mark(*weapon.lockedOnEnemy);
  }

  void name(const Weapon& weapon) override {
    const campaign::WeaponLevel& stats = weapon.stats();
    weapon_.name->setText(weapon.weaponInfo->name);
    weapon_.name->fill = battle_.ink(nameColor(weapon.type));
    weaponlvltext_->setText("Level " + std::to_string(weapon.level));
    weapon_.description->setText(weapon.weaponInfo->description);
    // The sheet holds all levels of type 1, then all of type 2, and so on: type 1 at level 3 is
    // frame 3, and type 2 at level 1 follows the last level of type 1.
    weapon_.picture->setFrame((weapon.type - 1) * campaign::weaponLevels + weapon.level);
    // The order is that of the bars from the top. The values are used as steps directly.
    fill(weapon_, {stats.FB_damage, stats.FB_visRange, stats.FB_bulSpeed, stats.FB_shootFreq});
  }

  void show(const Enemy& enemy) override {
    const size_t kind = enemy.enemyIndex;
    // Kinds count from 1 too: with three names given, kinds 1 to 3 use them, and kind 4 takes the
    // level's name and a general description.
    const bool isNamed = kind <= named_.size();
    enemy_.name->setText(isNamed ? named_[kind - 1].name
                                 : battle::enemyName(battle_.level.enemyNames, enemy.enemyIndex));
    enemy_.name->fill = isNamed ? named_[kind - 1].dangerColor : enemy.color;
    enemy_.description->setText(isNamed
                                    ? named_[kind - 1].description
                                    : battle_.game.text(enemy.isBoss() ? "dormant.boss" : "dormant.creep"));
    enemyResistanceText_->setText("Known Resistances:\nN O N E");
    // Kinds beyond the sheet share its last picture.
    enemy_.picture->setFrame(std::min(enemy.enemyIndex, enemy_.picture->frameCount()));
    constexpr int slowest = 160;
    // A smaller `speed` is faster and fills more of the bar: 40 gives 25 * 120 / 160, cut to 18,
    // while 160 or more gives 0.
    fill(enemy_, {toughness(enemy.maxhitpoints), lastStep * std::max(0, slowest - enemy.speed) / slowest});
    showLife(enemy);
  }

  void showLife(const Enemy& enemy) override {
    const float part = static_cast<float>(enemy.hitpoints / enemy.maxhitpoints);
    // The scale never reaches zero; at no life the alpha hides the sliver that is left. Half the
    // hit points give 0.5, so 40 of the 80 units.
    enemylifebarGreen_->xScale = std::clamp(part, 0.01f, 1.f);
    enemylifebarGreen_->alpha = part > 0 ? 1 : 0;
  }

 private:
  // What both windows have, so that one set of helpers serves them. `bars` is kept from top to
  // bottom, and `fill` relies on that order.
  struct Side {
    explicit Side(const Ref<engine::Group>& group) : group(group) {}
    Ref<engine::Group> group;
    Ref<engine::Sprite> picture;
    Ref<engine::Text> name, description;
    std::vector<Ref<engine::Sprite>> bars;
  };

  Ref<engine::Text> text(const Side& side, float size, float x, float y) {
    auto text = side.group->text("", {.size = size, .align = engine::Align::left});
    text->anchorX = text->anchorY = 0;
    text->moveTo(x, y);
    return text;
  }
  Ref<engine::Sprite> picture(const Side& side, const std::string& file, int frames) {
    auto picture = side.group->sprite({file, 135, 122}, {{"image", engine::frameRange(1, frames)}});
    picture->setScale(0.5f);
    picture->moveTo(pictureX, 37);
    return picture;
  }
  // One frame more than there are steps, because step 0 has a frame too.
  Ref<engine::Sprite> bar(const Side& side, float y) {
    auto bar = side.group->sprite({"images/status_glowbars.png", 154, 23},
                                  {{"fillbar", engine::frameRange(1, lastStep + 1)}});
    bar->anchorX = 0;
    bar->setScale(0.42f);
    bar->moveTo(columnX, y);
    return bar;
  }
  Ref<engine::Shape> life(engine::Color color) {
    auto shape = enemy_.group->rectangle(80, 5, color);
    shape->anchorX = 0;
    shape->moveTo(left, 21);
    return shape;
  }
  // Steps run from 0 to 25 and frames from 1 to 26, so 30 is cut to 25 and shows frame 26. A
  // caller may pass no more steps than the side has bars.
  void fill(const Side& side, std::initializer_list<int> steps) {
    size_t number = 0;
    for (int step : steps) side.bars[number++]->setFrame(std::clamp(step, 0, lastStep) + 1);
  }

  // The disc stays where the target stood and does not follow it. Its timer holds the disc alone,
  // not this object.
  void mark(const Enemy& target) {
    auto disc = battle_.field->layer(battle::Layer::marks)->circle(12, {0, 1, 0});
    disc->alpha = 0.5f;
    disc->moveTo(target.position.x, target.position.y);
    battle_.time->after(2000, [disc] { disc->remove(); });
  }

  Battle& battle_;
  const bool marksTargets_;
  const std::vector<OlderEnemy> named_;
  Side weapon_, enemy_;
  Ref<engine::Text> weaponlvltext_, enemyResistanceText_;
  Ref<engine::Shape> enemylifebarRed_, enemylifebarGreen_;
};

}  // namespace

// Settings are copied into each `Pictures`, so one kit can make windows more than once.
std::unique_ptr<battle::StatusWindows> PictureKit::windows(Battle& battle) {
  using Windows = battle::StatusWindows;
  const auto look = [this](const char* background) {
    return battle::PanelLook{background, height, {120, 38}, 0.56f, refundSign_};
  };
  auto weapon = std::make_unique<Windows::WeaponPanel>(battle, look("images/weapondetailbg.png"));
  auto enemy = std::make_unique<Windows::EnemyPanel>(battle, look("images/enemydetailbg.png"));
  // It takes the groups from both panels, so it has to come before the panels are moved into
  // `Parts`.
  auto names = std::make_unique<Pictures>(battle, weapon->group(), enemy->group(), marksTargets_, named_);
  return std::make_unique<Windows>(battle,
                                   Windows::Parts{std::move(names), std::move(weapon), std::move(enemy)});
}

}  // namespace dormant
