// The top bar: score, rings, nanites, and the buttons for pause, help and more nanites.
#pragma once

#include <vector>

#include "engine/display.h"
#include "shell/printers.h"

namespace battle {

using engine::Ref;

class Battle;

// Of the sprites of all buttons in a battle.
enum ButtonFrame { normal = 1, pressed = 2, chosen = 3, off = 4 };

class Hud {
 public:
  explicit Hud(Battle& battle);
  virtual ~Hud() = default;
  void draw();

  // Here the top bar ends and the field can be seen.
  static float barBottom(const shell::Game& game) { return game.top() + game.bheight + 32; }

  void updateTexts();  // after every change of a balance
  void fadeIn();       // with the first tap
  // While the selector opens, and for good once the battle is decided: the buttons look and are switched off.
  void switchButtons(bool on);
  // What comes out from behind the bars lies here, on their shadows.
  const Ref<engine::Group>& behindBars() const { return behindBars_; }

  // Touches of the buttons, which act, and of everything that closes the detail windows when it is tapped:
  // the bare field and the windows' own backgrounds.
  bool ELcatch(const engine::TouchEvent& event, const engine::Callback& action = {});

 protected:
  virtual void drawBars();
  virtual void drawButtons(float top);
  virtual void addLabel(const std::string& balance, float x, float anchor,
                        float y);  // points, rings, nanites
  Ref<engine::Sprite> addPauseButton(float x, float y);
  Ref<engine::Sprite> addHelpButton(float x, float y);

  Battle& battle_;

 private:
  Ref<engine::Sprite> addButton(const std::string& name, const std::string& sequence, float x, float y,
                                engine::Callback action);
  void drawLabels(float top);
  void popRings();
  void press(const engine::Callback& action);

  void addEdge(float y, bool lightBelow);

  int shownMoney_;
  const Ref<engine::Group> behindBars_;
  Ref<engine::Group> textgroup_;
  shell::TextPrinter ManiacPrint_, ManiacPrint1_, ManiacPrint2_;  // rings, points, nanites
  Ref<engine::Image> icon_credits_;
  std::vector<Ref<engine::Sprite>> buttons_;
  bool isOn_ = true;
  std::vector<int> presses_;  // ids of the touches that count
};

}  // namespace battle
