// The parts of the windows about a weapon or an enemy; StatusWindows decides what they show.
#pragma once

#include <string>

#include "battle/battle.h"

namespace battle {

// Slides down from behind the top bar and names the shown object.
class StatusWindows::TopBar {
 public:
  explicit TopBar(Battle& battle);
  void show(const Weapon& weapon);
  void show(const Enemy& enemy);
  void name(const Weapon& weapon);  // with its level
  void showLife(const Enemy& enemy);
  void makeRoom();  // for the open tactic box
  void close();

 private:
  void open();
  void showResistance(int type);

  Battle& battle_;
  Ref<engine::Group> group_;
  float onPosY_, offPosY_;
  Ref<engine::Text> weapontext_, weaponlvltext_, enemytext_;
  Ref<engine::Shape> enemylifebarRed_, enemylifebarGreen_;
  Ref<engine::Image> resistancesymbols_[2];
};

// A panel that slides up from the bottom edge in place of the buy bar.
class BottomPanel {
 public:
  explicit BottomPanel(Battle& battle);
  void slide(bool in);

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
  Ref<engine::Group> group_;

 private:
  float onScreenPos_, offScreenPos_;
};

class StatusWindows::WeaponPanel : public BottomPanel {
 public:
  explicit WeaponPanel(Battle& battle);
  void refresh(const Weapon& weapon);
  void showProgress(const Weapon& weapon);

 private:
  Button upgrade_, sell_, speedup_;
  Ref<engine::Shape> statusbar1_, weaponUpdateBar2_, sellWeaponUpdateBar_;
};

class StatusWindows::EnemyPanel : public BottomPanel {
 public:
  explicit EnemyPanel(Battle& battle);
  void refresh();

 private:
  void attack();
  Button attack_;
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
