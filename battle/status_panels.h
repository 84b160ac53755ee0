// The parts of the windows about a weapon or an enemy; StatusWindows decides what they show.
#pragma once

#include <string>

#include "battle/battle.h"

namespace battle {

// Names the shown object.
class StatusWindows::Nameplate {
 public:
  virtual ~Nameplate() = default;
  virtual void show(const Weapon& weapon) = 0;
  virtual void show(const Enemy& enemy) = 0;
  virtual void name(const Weapon& weapon) = 0;  // with its level
  virtual void showLife(const Enemy& enemy) = 0;
  virtual void makeRoom() {}  // for the open tactic box
  virtual void close() {}
};

// Slides down from behind the top bar.
class StatusWindows::TopBar final : public Nameplate {
 public:
  explicit TopBar(Battle& battle);
  void show(const Weapon& weapon) override;
  void show(const Enemy& enemy) override;
  void name(const Weapon& weapon) override;
  void showLife(const Enemy& enemy) override;
  void makeRoom() override;
  void close() override;

 private:
  void open();
  void showResistance(int type);

  Battle& battle_;
  Ref<engine::Group> group_;
  float onPosY_, offPosY_;
  Ref<engine::Text> weapontext_, weaponlvltext_, enemytext_;
  Ref<engine::Shape> enemylifebarRed_, enemylifebarGreen_;
  // The weapon that does no harm, crossed out.
  struct Sign {
    Ref<engine::Group> all;
    Ref<engine::Sprite> weapon;
    Ref<engine::Image> frame;
  };
  Sign resistancesymbols_[2];
};

struct PanelLook {
  std::string background = {};  // picture; empty: the theme's colour
  float height = 52;            // of the background
  Point buttons = {};           // where their middle stands
  float buttonScale = 1;
  std::string refundSign = "+";
};

// A panel that slides up from the bottom edge in place of the buy bar.
class BottomPanel {
 public:
  BottomPanel(Battle& battle, const PanelLook& look);
  void slide(bool in);
  const Ref<engine::Group>& group() const { return group_; }

 protected:
  // A button with its price below it.
  struct Button {
    Ref<engine::Sprite> sprite;
    Ref<engine::Image> icon;
    shell::TextPrinter printer;
    bool isClickable = false;
  };
  void addButton(Button& button, const std::string& name, int row, float x, const char* icon,
                 engine::Callback action, bool takesPressOnlyWhileOpen = true);
  void change(Button& button, bool isClickable);
  void price(Button& button, const std::string& text);  // empty: none

  Battle& battle_;
  Ref<engine::Group> group_, buttons_;

 private:
  float onScreenPos_, offScreenPos_;
};

class StatusWindows::WeaponPanel : public BottomPanel {
 public:
  explicit WeaponPanel(Battle& battle, const PanelLook& look = {});
  void refresh(const Weapon& weapon);
  void showProgress(const Weapon& weapon);

 private:
  const std::string refundSign_;
  Button upgrade_, sell_, speedup_;
  Ref<engine::Shape> statusbar1_, weaponUpdateBar2_, sellWeaponUpdateBar_;
};

class StatusWindows::EnemyPanel : public BottomPanel {
 public:
  explicit EnemyPanel(Battle& battle, const PanelLook& look = {});
  void refresh();

 private:
  void attack();
  Button attack_;
};

struct StatusWindows::Parts {
  std::unique_ptr<Nameplate> names;
  std::unique_ptr<WeaponPanel> weapon;
  std::unique_ptr<EnemyPanel> enemy;
};

// Circles the chosen enemy.
class StatusWindows::Selector {
 public:
  explicit Selector(Battle& battle);
  void follow(const Enemy& enemy);
  void hide() { group_->visible = false; }

 private:
  Battle& battle_;
  Ref<engine::Group> group_;
  Ref<engine::Image> enemyselectorimg2_;
};

}  // namespace battle
