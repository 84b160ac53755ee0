/*
 * Lets the player buy a special weapon, choose its target and wait for it to recharge. A panel
 * goes from ready to armed to launched and back to ready: press() arms it, the next tap on the
 * screen-wide touch area reaches launch() through aim(), and frame() counts the recharge down. At
 * most one panel is armed, and armed_ points to it. The nanites are only reserved while a weapon
 * is armed and are taken at the launch. show() draws a panel from its state, from armed_ and from
 * the purse, so refresh() has to follow a change of these.
 */
#include "battle/special_weapons.h"

#include <algorithm>

#include "battle/battle.h"
#include "battle/special_effects.h"
#include "shell/press.h"
#include "shell/sound.h"
#include "shell/theme.h"

namespace battle {

using engine::Easing;
using engine::Property;

namespace {

constexpr int weaponPrice = shell::specialWeaponNanitesCosts;
constexpr float panelScale = 0.6f, panelWidth = 86, panelHeight = 128;
constexpr float pictureY = -24, diamondHeight = 66;  // pictureY: its middle

struct Model {
  const char *name, *sheet, *voice;
  double cooldown;  // ms; the bomb's is one of the rules
  float place;      // below the wave button, in panel heights
  void (SpecialEffects::*launch)(Point);
};
// The order is that of Kind, which serves as the index. The first cooldown of 0 is never used as a
// time, because cooldown() takes the bomb's from the rules.
const Model models[] = {
    {"MrSkull", "images/weaponselect/sideweaponsheet.png", "mrskullactivated", 0, 0.6f,
     &SpecialEffects::launchBomb},
    {"DeathRing", "images/weaponselect/sideweaponsheet2.png", "singularitybombactivated", 84000, 1.15f,
     &SpecialEffects::launchBlackHole},
    {"Torvikhelps", "images/weaponselect/sideweaponsheet3.png", "newweaponactivated", 84000, 1.7f,
     &SpecialEffects::launchDrone},
};

engine::Color overlayColor(const shell::Game& game) {
  const int theme = game.pictureTheme();
  return theme == 3   ? engine::rgb(31, 95, 71)
         : theme == 4 ? engine::rgb(201, 100, 25)
         : theme == 5 ? engine::rgb(46, 90, 25)
                      : engine::rgb(36, 0, 27);
}

}  // namespace

// plainStatus exists only for a bomb in its plain look, and the other methods test it to tell the
// two looks apart. recharge counts only while the state is launched.
struct SpecialWeapons::Panel {
  const Model* model;
  State state = State::ready;
  double recharge = 0;  // ms left
  float goalx = 0;
  Ref<engine::Group> group;
  Ref<engine::Sprite> weaponimg, gui;
  Ref<engine::Shape> overlay;  // shrinks while the weapon recharges
  Ref<engine::Shape> shade;    // over it: in some themes it would shine brighter than a weapon that is ready
  Ref<engine::Image> statusbtn;
  Ref<engine::Sprite> plainStatus;
  std::string shownStatus;
  Ref<engine::Text> bombprice;
};

SpecialWeapons::SpecialWeapons(Battle& battle)
    : battle_(battle), effects_(std::make_unique<SpecialEffects>(battle)) {
  const shell::Game& game = battle.game;
  markerswipe_ = battle.gui->image("images/weaponselect/SW_markerswipe.png", 491, 720);
  markerswipe_->moveTo(160, 240);
  markerswipe_->blend = battle.glow();
  markerswipe_->visible = false;
  markerswipe_->toBack();
  gethitrect_ = battle.specials->rectangle(game.width() + 64, game.height() + 128);
  gethitrect_->moveTo(160, 240);
  gethitrect_->alpha = 0;
  gethitrect_->name = "hitrect";
  gethitrect_->onTouch = [this](const engine::TouchEvent& event) {
    aim(event);
    return true;
  };
  for (Kind kind : {bomb, blackHole, drone}) {
    if (battle.rules.specialWeapons[kind]) addPanel(kind);
  }
  refresh();
}

// Stands here because the header only declares Panel and SpecialEffects, and unique_ptr needs the
// whole types to delete them.
SpecialWeapons::~SpecialWeapons() = default;

void SpecialWeapons::addPanel(Kind kind) {
  const shell::Game& game = battle_.game;
  panels_[kind] = std::make_unique<Panel>();
  Panel& panel = *panels_[kind];
  panel.model = &models[kind];
  // Half the panel is 43 wide unscaled, but 25.8 on the screen. With its middle 25 left of the
  // edge it sticks out by 0.8.
  panel.goalx = game.right() - panelWidth / 2 + 18;
  panel.group = battle_.specials->group();
  panel.group->name = panel.model->name;
  panel.group->setScale(panelScale);
  panel.group->moveTo(panel.goalx, battle_.waveBar->buttonY() + panel.model->place * panelHeight);

  const engine::Sheet sheet = {game.themedFile(panel.model->sheet), 84, panelHeight};
  panel.weaponimg = panel.group->sprite(sheet, {{"weapon", {3, 4}}});
  auto diamond = panel.group->group();
  diamond->y = pictureY;
  diamond->setMask("images/weaponselect/diamondmask.png");
  diamond->maskScaleX = diamond->maskScaleY = 0.3f;
  panel.overlay = diamond->rectangle(panelWidth, diamondHeight, overlayColor(game));
  panel.overlay->blend = engine::Blend::additive;
  panel.shade = diamond->rectangle(panelWidth, diamondHeight, {0, 0, 0});
  panel.shade->alpha = game.pictureTheme() >= 3 ? 0.6f : 0;
  const bool isPlain = kind == bomb && battle_.rules.older.bomb.isPlain();
  auto edge = panel.group->group();
  // Only the clip window moves to the picture: edge goes up by 24 and gui down by 24 within it, so
  // the sheet stays in line with weaponimg. In the other look both stay at 0.
  if (isPlain) edge->clip = {panelWidth, 80}, edge->y = pictureY;  // without the price's sign
  panel.gui = edge->sprite(sheet, {{"gui", {1, 2}}});
  panel.gui->y = -edge->y;
  panel.statusbtn = panel.group->image("images/weaponselect/bombcancel.png", 47, 47);
  panel.statusbtn->moveTo(-1, pictureY);
  if (isPlain) {
    panel.plainStatus =
        panel.group->sprite({battle_.rules.older.bomb.plainStatus, 26, 26},
                            {{"cancel", {1}}, {"choose", engine::frameRange(2, 8), 1100}, {"off", {10}}});
    panel.plainStatus->moveTo(-26, 6);
  }
  panel.bombprice = panel.group->text(isPlain ? "" : std::to_string(weaponPrice) + " ", {.size = 20});
  panel.bombprice->anchorY = 1;
  panel.bombprice->moveTo(-6, 40);
  // Placement gets the group while it stands at its goal. Only afterwards is it put beyond the
  // right edge, to slide in after three seconds.
  battle_.placement->keepClear(panel.group);
  panel.group->x = game.right() + panelWidth;
  battle_.time->to(panel.group, {{Property::x, panel.goalx}},
                   {.ms = 1000, .delay = 3000, .easing = Easing::outQuad});

  shell::PressOptions options;
  options.closeLock = shell::PressOptions::CloseLock::never;
  options.click = shell::PressOptions::Click::never;
  options.leavingCancels = false;
  options.drop = 0;
  // The plain look acts through the pressed hook and gets an empty action, so that one tap can't
  // both arm and cancel.
  if (panel.plainStatus) {
    options.pressed = [this, kind] { press(kind); };
    shell::makePressable(
        battle_.game, panel.group, [] {}, options);
  } else {
    shell::makePressable(
        battle_.game, panel.group, [this, kind] { press(kind); }, options);
  }
}

SpecialWeapons::State SpecialWeapons::state(Kind kind) const {
  return panels_[kind] ? panels_[kind]->state : State::ready;
}

// Arming.

void SpecialWeapons::press(Kind kind) {
  if (!panels_[kind] || !battle_.isOpen()) return;
  Panel& panel = *panels_[kind];
  // Cancelling comes before the price check, so an armed weapon can be put back whatever the purse
  // holds.
  if (&panel == armed_) {
    panel.state = State::ready;
    disarm();
    battle_.purse.reserveNanites(0);
    battle_.game.sounds->effect("click");
  } else if (battle_.purse.nanites() < weaponPrice) {
    const bool isSilent = panel.plainStatus || (kind == blackHole && !battle_.rules.blackHoleComplains);
    if (!isSilent) battle_.game.sounds->answer("notenoughnanites");
  } else if (panel.state == State::ready && !armed_) {
    battle_.game.sounds->effect("click");
    arm(panel);
  }
}

void SpecialWeapons::arm(Panel& panel) {
  armed_ = &panel;
  panel.state = State::armed;
  markerswipe_->alpha = 0;
  markerswipe_->visible = true;
  battle_.time->to(markerswipe_, {{Property::alpha, 0.35f}},
                   {.ms = 800, .delay = 1, .easing = Easing::outQuad});
  gethitrect_->hitTestable = true;
  // The touch area goes to the front first and the panels after it, or a second press on the armed
  // panel would count as a target.
  gethitrect_->toFront();
  toFront();
  battle_.purse.reserveNanites(weaponPrice);
}

void SpecialWeapons::disarm() {
  armed_ = nullptr;
  battle_.time->cancel(markerswipe_);
  markerswipe_->visible = false;
  gethitrect_->hitTestable = false;
}

void SpecialWeapons::toFront() {
  for (const auto& panel : panels_) {
    if (panel) panel->group->toFront();
  }
}

// Launching.

void SpecialWeapons::aim(const engine::TouchEvent& event) {
  // One finger at a time chooses the target; others are ignored while finger_ is set. The focus
  // brings its release here even when it ends over something else.
  if (event.phase == engine::TouchPhase::began && battle_.isOpen() && !finger_) {
    battle_.touched();
    finger_ = event.id;
    battle_.game.engine.stage->setFocus(event.target, event.id);
    // A plain bomb flies when the finger goes down, the others to the place where it lifts, so
    // their aim can still be corrected.
    if (armed_ && armed_->plainStatus) launch({event.x, event.y});
  } else if (event.isRelease() && finger_ == event.id) {
    // Freed before the checks below, since a finger_ left set after an interrupted touch or in a
    // closed battle would block later aiming.
    finger_.reset();
    battle_.game.engine.stage->setFocus({}, event.id);
    const bool isMeant = event.phase == engine::TouchPhase::ended;  // it stays armed after an interrupted one
    if (isMeant && battle_.isOpen() && armed_ && !armed_->plainStatus) launch({event.x, event.y});
  }
}

void SpecialWeapons::launch(Point target) {
  if (!armed_) return;
  Panel& panel = *armed_;
  panel.state = State::launched;
  panel.recharge = cooldown(panel);
  disarm();
  (*effects_.*panel.model->launch)(battle_.field->toField(target));
  if (!panel.plainStatus) battle_.game.sounds->voice(panel.model->voice);
  battle_.purse.reserveNanites(0);
  battle_.purse.addNanites(-weaponPrice);
}

double SpecialWeapons::cooldown(const Panel& panel) const {
  return panel.model == &models[bomb] ? battle_.rules.bomb.cooldown : panel.model->cooldown;
}

void SpecialWeapons::frame(double ms) {
  if (isStopped_ || ms <= 0) return;
  for (const auto& panel : panels_) {
    if (!panel || panel->state != State::launched) continue;
    panel->recharge -= ms;
    // With 21000 of 84000 ms left the overlay has a quarter of its height. The last step can take
    // recharge below 0, and the lower limit keeps the scale from following it.
    panel->overlay->yScale = std::max(0.01f, static_cast<float>(panel->recharge / cooldown(*panel)));
    if (panel->recharge > 0) continue;
    panel->state = State::ready;
    if (!panel->plainStatus) battle_.game.sounds->voice("specialweaponready");
    refresh();
  }
}

void SpecialWeapons::refresh() {
  for (const auto& panel : panels_) {
    if (panel) show(*panel);
  }
}

void SpecialWeapons::show(Panel& panel) {
  const bool isPayable = battle_.purse.nanites() >= weaponPrice;
  const bool isUsable = isPayable && panel.state != State::launched;
  // While a weapon is armed every picture is dim, its own too, but gui stays lit on each payable
  // panel that isn't recharging.
  const bool isBright = isPayable && panel.state == State::ready && !armed_;
  panel.gui->setFrame(isUsable ? 1 : 2);
  panel.weaponimg->setFrame(isBright ? 1 : 2);
  const engine::Color usable = battle_.isOnWhite() ? engine::rgb(0, 0, 0) : shell::palette::priceText;
  panel.bombprice->fill = isUsable ? usable : battle_.ink(shell::palette::priceTooHigh);
  panel.statusbtn->visible = &panel == armed_ && !panel.plainStatus;
  if (panel.plainStatus) showStatus(panel, &panel == armed_ ? "cancel" : isBright ? "choose" : "off");
  panel.overlay->visible = panel.state != State::ready;
  panel.shade->visible = panel.state == State::launched;
  // The last recharge left the overlay at about a hundredth of its height; a newly armed weapon is
  // covered in full again.
  if (panel.state == State::armed) panel.overlay->yScale = 1;
}

void SpecialWeapons::showStatus(Panel& panel, const std::string& status) {
  // Setting the same sequence at every refresh() would restart the animation of "choose".
  // shownStatus starts empty, so the first status always gets through.
  if (panel.shownStatus == status) return;
  panel.shownStatus = status;
  panel.plainStatus->setSequence(status);
  panel.plainStatus->play();
}

// The reactor is lost.

void SpecialWeapons::stop() {
  isStopped_ = true;
  effects_->stop();
  markerswipe_->visible = false;
  gethitrect_->hitTestable = false;
  if (battle_.rules.older.end.hudStays) return;
  for (const auto& panel : panels_) {
    if (!panel) continue;
    // The slide in may still be waiting or running and would pull x the other way.
    battle_.time->cancel(panel->group);
    battle_.time->to(panel->group, {{Property::alpha, 0}, {Property::x, panel->goalx + panelWidth}},
                     {.ms = 800, .delay = 4, .easing = Easing::inQuad});
  }
}

}  // namespace battle
