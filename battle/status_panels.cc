/*
 * Shows what is selected on the field: a strip at the top, a panel of buttons at the bottom and a
 * turning marker on an enemy. The strip serves weapons and enemies alike, so each show() hides the
 * other's texts and bars. The bottom panels share a base that works out their places, slides them
 * and builds buttons; a button starts switched off, and refresh() turns it on when the purse and
 * the selection allow it. The panels keep no selection of their own: a press asks the battle's
 * windows what is selected at that moment and passes it to the weapons.
 */
#include "battle/status_panels.h"

#include <algorithm>

#include "battle/enemy_info.h"
#include "shell/press.h"
#include "shell/theme.h"

namespace battle {

using engine::Easing;
using engine::Property;

namespace {

constexpr float topWidth = 256;  // at the top, drawn at half its size
constexpr float bottomScale = 0.85f, bottomButtonScale = 0.75f;
constexpr float buttonReach = 46;  // how far the buttons stand out above the background
// The bars hang by their left end, so starting half their width left of a button's middle centres
// them.
constexpr float healthLeft = -34, healthWidth = 68;
constexpr float boxY = 30, boxWidth = 75;  // the frame below a button, for its price or its progress
constexpr float priceY = 29.5f, iconY = 31;
constexpr int attackPrice = 1;  // nanites

// A fraction as the width of a bar, which never vanishes.
float barScale(float part) { return std::clamp(part, 0.01f, 1.f); }

std::string weaponSheet(int type) { return "images/weapons" + std::to_string(type) + ".png"; }

}  // namespace

// The strip at the top.

StatusWindows::TopBar::TopBar(Battle& battle) : battle_(battle) {
  const shell::Game& game = battle.game;
  const float top = game.top() + game.bheight;
  // The strip is 53 high at half size, so 26.5 on the screen, and its middle lies 13.25 below its
  // upper edge. Shown, it overlaps the bar by 1; hidden, it sits 28.5 higher, with its lower edge
  // 3 above the bar's bottom.
  onPosY_ = Hud::barBottom(game) + 53 / 4.f - 1;
  offPosY_ = onPosY_ - 53 / 2.f - 2;
  group_ = battle.hud->behindBars()->group();
  group_->setScale(0.5f);
  group_->moveTo(160, offPosY_);
  group_->visible = false;
  group_->image("images/ordvane/topinfobg.png", topWidth, 53)->fill = game.theme.GC_outerPath;
  const auto text = [&](float y) {
    auto label = group_->text("", {.size = 22});
    label->anchorY = 1;
    label->y = y;
    return label;
  };
  weapontext_ = text(5);
  weaponlvltext_ = text(25);
  enemytext_ = text(5);
  const auto bar = [&](Color color) {
    auto shape = group_->roundedRectangle(188, 8, 3, color);
    shape->y = 12;
    return shape;
  };
  // Darker than the rest, also where the ground is white.
  enemylifebarRed_ = bar(shell::isWhite(game) ? game.theme.GC_W1_fillArea_OFF : game.theme.GC_levelBG);
  enemylifebarGreen_ = bar({});
  // The signs aren't in group_, so they don't slide with the strip; showResistance() places and
  // fades them.
  for (Sign& sign : resistancesymbols_) {
    sign.all = battle.gui->group();
    sign.all->y = top + 18;
    sign.all->alpha = 0;
    sign.weapon = sign.all->sprite({weaponSheet(1), 26, 26});
    sign.weapon->setScale(0.74f);
    sign.frame = sign.all->image("images/ordvane/resistance_warning_symbol.png", 24, 24);
  }
}

void StatusWindows::TopBar::name(const Weapon& weapon) {
  weapontext_->setText(weapon.weaponInfo->name);
  if (weapon.type <= battle_.rules.older.weapon.lastColored)
    weapontext_->fill = shell::palette::weapon[weapon.type];
  weaponlvltext_->setText("level " + std::to_string(weapon.level));
}

void StatusWindows::TopBar::show(const Weapon& weapon) {
  name(weapon);
  weapontext_->visible = weaponlvltext_->visible = true;
  enemytext_->visible = enemylifebarRed_->visible = enemylifebarGreen_->visible = false;
  showResistance(0);
  open();
}

void StatusWindows::TopBar::show(const Enemy& enemy) {
  const Level& level = battle_.level;
  enemytext_->setText(level.enemyTitle ? level.enemyTitle(enemy.enemyIndex)
                                       : enemyName(level.enemyNames, enemy.enemyIndex));
  enemytext_->fill = shell::readableOn(battle_.game.theme.GC_outerPath, enemy.color);
  weapontext_->visible = weaponlvltext_->visible = false;
  enemytext_->visible = enemylifebarRed_->visible = enemylifebarGreen_->visible = true;
  showLife(enemy);
  showResistance(enemy.resistance);
  open();
}

void StatusWindows::TopBar::showLife(const Enemy& enemy) {
  const float part = static_cast<float>(enemy.hitpoints / enemy.maxhitpoints);
  enemylifebarGreen_->xScale = barScale(part);
  // barScale() leaves a hundredth even at nothing, so an empty bar has to be made transparent. 30
  // of 120 points give 0.25; at 0 or below the scale is 0.01 and the alpha 0.
  enemylifebarGreen_->alpha = part > 0 ? 1 : 0;
  enemylifebarGreen_->fill = lifeColor(part);
}

void StatusWindows::TopBar::makeRoom() {
  // A quarter of topWidth is 64, half the strip's width on the screen. With the box ending at 110
  // the middle moves to 176, which leaves a gap of 2; up to 94 it stays at 160.
  group_->x = std::max(160.f, battle_.tacticBox->rightEdge() + 2 + topWidth / 4);
}

void StatusWindows::TopBar::showResistance(int type) {
  if (type > battle_.rules.older.weapon.lastColored) type = 0;
  // Five digits of money need more room: the signs stand at 114 and 206 below 10000, at 108 and
  // 212 from there on.
  const float distance = battle_.purse.money() < 10000 ? 46 : 52;  // the rings stand between them
  for (const Sign& sign : resistancesymbols_) {
    // A sign that is to vanish keeps its place and picture while it fades; only a new type sets
    // them and starts again from alpha 0.
    if (type > 0) {
      sign.all->x = 160 + (&sign == resistancesymbols_ ? -distance : distance);
      sign.frame->fill = shell::palette::weapon[type];
      sign.weapon->setSheet(weaponSheet(type));
      sign.all->alpha = 0;
    }
    battle_.time->cancel(sign.all);
    battle_.time->to(
        sign.all, {{Property::alpha, type > 0 ? 1 : 0}},
        {.ms = type > 0 ? 250. : 190., .delay = 3, .easing = type > 0 ? Easing::outQuad : Easing::inQuad});
  }
}

void StatusWindows::TopBar::open() {
  group_->visible = true;
  // A close() under way has to end here, since its done would hide the strip that was just opened.
  battle_.time->cancel(group_);
  battle_.time->to(group_, {{Property::y, onPosY_}}, {.ms = 280, .delay = 1, .easing = Easing::outQuad});
}

void StatusWindows::TopBar::close() {
  showResistance(0);
  battle_.time->cancel(group_);
  battle_.time->to(
      group_, {{Property::y, offPosY_}},
      {.ms = 200, .delay = 1, .easing = Easing::inQuad, .done = [this] { group_->visible = false; }});
}

// What both panels share.

BottomPanel::BottomPanel(Battle& battle, const PanelLook& look) : battle_(battle) {
  const shell::Game& game = battle.game;
  // The extra height lifts the whole panel, because its origin is its upper edge, and keeps the
  // buttons clear of the inset.
  const float height = look.height + (game.hasNotch ? game.bottomInset + 8 : 0);
  group_ = battle.gui->group();
  group_->setScale(bottomScale);
  onScreenPos_ = game.bottom() + 1 - height * bottomScale;
  // Hidden, the upper edge lies 40.1 below the screen's bottom: the 39.1 that the buttons stand
  // out at this scale, and 1 more.
  offScreenPos_ = game.bottom() + buttonReach * bottomScale + 1;
  group_->moveTo(160, offScreenPos_);
  auto background = group_->rectangle(game.width() + 1024, height, game.theme.GC_outerPath);
  background->anchorY = 0;
  background->onTouch = [this](const engine::TouchEvent& event) { return battle_.hud->ELcatch(event); };
  background->name = "panel";
  if (!look.background.empty()) group_->image(look.background, 360 / bottomScale, look.height)->anchorY = 0;
  buttons_ = group_->group();
  buttons_->moveTo(look.buttons.x, look.buttons.y);
  buttons_->setScale(look.buttonScale);
}

void BottomPanel::slide(bool in) {
  battle_.time->cancel(group_);
  battle_.time->to(group_, {{Property::y, in ? onScreenPos_ : offScreenPos_}},
                   {.ms = in ? 280. : 200., .delay = 1, .easing = in ? Easing::outQuad : Easing::inQuad});
}

// The callbacks keep a reference to button, so it has to stay in place as long as the sprite can
// be pressed. The sheet has four frames to a row: row 2 uses frames 9 to 12.
void BottomPanel::addButton(Button& button, const std::string& name, int row, float x, const char* icon,
                            engine::Callback action, bool takesPressOnlyWhileOpen) {
  shell::Game& game = battle_.game;
  // The fourth theme's buttons are the second one's.
  const bool isFourth = game.pictureTheme() == 4;
  const std::string sheet = isFourth ? "images/btns_theme2.png" : game.themedFile("images/btns.png");
  button.sprite = buttons_->sprite({sheet, 100, 124}, {{name, engine::frameRange(4 * row + 1, 4)}});
  button.sprite->setScale(bottomButtonScale);
  button.sprite->moveTo(x, 1);
  button.sprite->name = name;
  button.icon = buttons_->image(icon, 15, 15);
  button.icon->moveTo(x, iconY);
  button.icon->visible = false;
  button.printer = {game, buttons_, shell::printStyles::price};

  shell::PressOptions options;
  options.takesPressOnlyWhileOpen = takesPressOnlyWhileOpen;
  options.closeLock = shell::PressOptions::CloseLock::never;
  options.click = shell::PressOptions::Click::onPress;
  options.canReturn = true;
  options.drop = 0;
  options.allowed = [this, &button] { return button.isClickable && battle_.canAct(); };
  options.pressed = [&button] { button.sprite->setFrame(pressed); };
  // isClickable may change while the finger is down, so the frame is chosen afresh at the lift
  // instead of going back to the old one.
  options.lifted = [&button] { button.sprite->setFrame(button.isClickable ? normal : off); };
  shell::makePressable(game, button.sprite, std::move(action), options);
  change(button, false);
}

void BottomPanel::change(Button& button, bool isClickable) {
  button.isClickable = isClickable;
  button.sprite->setFrame(isClickable ? normal : off);
}

void BottomPanel::price(Button& button, const std::string& text) {
  button.icon->visible = !text.empty();
  button.printer.print(text, button.sprite->x, priceY, button.icon);
}

// About a weapon.

StatusWindows::WeaponPanel::WeaponPanel(Battle& battle, const PanelLook& look)
    : BottomPanel(battle, look), refundSign_(look.refundSign) {
  const float distance = 80;
  for (float x : {0.f, distance, -distance})
    buttons_->image("images/btns_blackBG.png", boxWidth, 44)->moveTo(x, 23);
  const auto bar = [&](float x, float y, float height, Color color) {
    auto shape = buttons_->roundedRectangle(healthWidth, height, 2, color);
    shape->anchorX = 0;
    shape->moveTo(x + healthLeft, y);
    shape->visible = false;
    return shape;
  };
  weaponUpdateBar2_ = bar(0, boxY, 14, upgradeColor);
  sellWeaponUpdateBar_ = bar(distance, boxY, 14, saleColor);
  statusbar1_ = bar(0, 19.5f, 4, shell::palette::accent[4]);

  // Wraps a method of Weapons as a button's action. The weapon is looked up at the press, not when
  // the button is built, and without a selected weapon nothing happens.
  const auto onWeapon = [this](void (Weapons::*action)(Weapon&)) {
    return [this, action] {
      if (auto weapon = battle_.windows->weapon()) (*battle_.weapons.*action)(*weapon);
    };
  };
  const char *ring = "images/icon_credits.png", *nanite = "images/icon_nanites.png";
  addButton(upgrade_, "upgradeweapon", 0, 0, ring, onWeapon(&Weapons::startWeaponUpgrade));
  addButton(sell_, "sellweapon", 1, distance, ring, onWeapon(&Weapons::startWeaponSale));
  addButton(speedup_, "speedup", 2, -distance, nanite, onWeapon(&Weapons::speedUp), false);
}

void StatusWindows::WeaponPanel::refresh(const Weapon& weapon) {
  const bool isUpgrading = weapon.state == WeaponState::upgrading,
             isSelling = weapon.state == WeaponState::selling;
  const int money = battle_.purse.money();
  const int upgradeCosts = upgradePrice(weapon), speedUpCosts = speedUpPrice(weapon);
  const bool canGrow = weapon.isActive() && weapon.level < campaign::weaponLevels;

  change(upgrade_, canGrow && money >= upgradeCosts);
  price(upgrade_, canGrow ? std::to_string(upgradeCosts) + " " : "");
  statusbar1_->visible = canGrow;
  // Money of 150 for a price of 200 fills three quarters; more than enough stops at 1. The max
  // keeps a price of 0 from dividing by zero.
  if (canGrow) statusbar1_->xScale = barScale(static_cast<float>(money) / std::max(upgradeCosts, 1));

  change(sell_, weapon.isActive());
  price(sell_, isSelling ? "" : refundSign_ + std::to_string(saleValue(weapon)) + " ");

  const bool isCovered = battle_.purse.nanites() >= speedUpCosts;
  change(speedup_, speedUpCosts > 0 && isCovered);
  // An upgrade shows its speed-up price even when the nanites don't reach, a sale only when they
  // do. A price of 0 never makes the button clickable.
  price(speedup_, isUpgrading || (isSelling && isCovered) ? std::to_string(speedUpCosts) + " " : "");
  weaponUpdateBar2_->visible = isUpgrading;
  sellWeaponUpdateBar_->visible = isSelling;
  showProgress(weapon);
}

void StatusWindows::WeaponPanel::showProgress(const Weapon& weapon) {
  weaponUpdateBar2_->xScale = sellWeaponUpdateBar_->xScale = barScale(static_cast<float>(weapon.progress));
}

// About an enemy.

StatusWindows::EnemyPanel::EnemyPanel(Battle& battle, const PanelLook& look) : BottomPanel(battle, look) {
  buttons_->image("images/btns_blackBG.png", boxWidth, 44)->moveTo(0, 23);
  addButton(attack_, "attackenemy", 3, 0, "images/icon_nanites.png", [this] { attack(); });
  price(attack_, std::to_string(attackPrice) + " ");
}

void StatusWindows::EnemyPanel::refresh() { change(attack_, battle_.purse.nanites() >= attackPrice); }

void StatusWindows::EnemyPanel::attack() {
  const Ref<Enemy> enemy = battle_.windows->ActualSelectedEnemy();
  // Checked again at the press, because the enemy may have gone and nanites may have been spent
  // since refresh() last set the button.
  if (!enemy || !enemy->isVisible || battle_.purse.nanites() < attackPrice) return;
  battle_.purse.addNanites(-attackPrice);
  battle_.weapons->attackSelectedEnemy(*enemy);
}

// The marker.

StatusWindows::Selector::Selector(Battle& battle) : battle_(battle) {
  group_ = battle.field->layer(Layer::marks)->group();
  auto inner = group_->image("images/enemyselector1.png", 32, 32);
  inner->alpha = 0.3f;
  inner->setScale(0.6f);
  enemyselectorimg2_ = group_->image("images/enemyselector2.png", 32, 32);
  inner->blend = enemyselectorimg2_->blend = battle.glow();
  hide();
}

void StatusWindows::Selector::follow(const Enemy& enemy) {
  group_->visible = true;
  group_->moveTo(enemy.position.x, enemy.position.y);
  const double seconds = battle_.time->now() / 1000;
  // The angle and the scale come from the clock alone, so no state is kept and uneven frames don't
  // matter. 60 degrees a second make a turn in 6 seconds; at 7 seconds the angle is 60.
  enemyselectorimg2_->rotation = static_cast<float>(std::fmod(seconds * 60, 360));
  // The remainder runs between -0.2 and 0.2, so the scale swings between 0.8 and 1 every 1.33
  // seconds. At 1 second, 0.3 leaves -0.1, which gives 0.9.
  enemyselectorimg2_->setScale(static_cast<float>(0.8 + std::abs(std::remainder(seconds * 0.3, 0.4))));
}

}  // namespace battle
