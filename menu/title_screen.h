// The title screen: logo, main buttons, the row of language, settings and difficulty, the news button, and
// the bottom row, which stays when the campaign map is shown.
#pragma once

#include <vector>

#include "menu/rules.h"
#include "widgets/label_button.h"

namespace menu {

using namespace widgets;

class TitleScreen {
 public:
  struct Actions {
    engine::Callback start, rate, modes, levelCreator, language, settings, difficulty, news;
    engine::Callback gameServices, shareMail, webPage, shop, moreGames;  // the bottom row
  };

  TitleScreen(shell::Game& game, const Ref<Group>& view, const Ref<engine::Timeline>& time,
              const MenuRules& rules, Actions actions);

  void enter();                           // the entrance, when the menu is fully shown
  void hide();                            // at once, as `leave` does it slowly
  void leave(engine::Callback whenGone);  // the campaign map follows
  void comeBack(engine::Callback whenBack);

 private:
  // One object's part in the change between title screen and map.
  struct Fading {
    Ref<engine::Node> node;
    double ms, outAfter, inAfter;
    float alpha = 1;
  };

  float logoY() const;
  void addLogo();
  void addMainButtons();
  void addWidgets();
  Ref<engine::Node> addLanguage(float x);
  void addBottomRow();
  void addNewsButton();
  Ref<engine::Image> addWidget(const std::string& name, engine::Callback action, const std::string& file,
                               float x, float size, Color tint);
  void addCaption(const std::string& key, float x);
  void makeControl(const Ref<engine::Node>& node, const std::string& name, engine::Callback action,
                   engine::Callback pressed = {}, engine::Callback lifted = {});
  void fadesWith(const LabelButton& button, double plateAfter, double labelAfter, double shadowOutAfter);

  void fade(bool out, const engine::Callback& whenDone);

  void wobbleLogo();
  void pulseStartButton(bool large);
  void nudgeNews(bool right);
  void blinkShop(bool on);
  void startHint();
  void fadeHint();
  void fadeHintPart(const Ref<engine::Node>& part, float alpha, double ms, double delay = 0);
  void endHintMoves();
  void stopHint();
  void swing(const Ref<engine::Node>& node, float distance, float smallScale, float largeScale, bool out);

  shell::Game& game_;
  Ref<Group> view_;
  Ref<engine::Timeline> time_;
  const MenuRules& rules_;
  const Actions actions_;

  Ref<engine::Image> logo_, logoShadow_, settings_, tapArrow_, newBadge_, news_, shopGlow_;
  LabelButton start_, rate_, modes_, creator_;
  std::vector<Ref<engine::Node>> captions_;
  std::vector<Fading> fading_;
  Ref<engine::Timer> hintEnd_;
};

}  // namespace menu
