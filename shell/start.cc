#include "shell/start.h"

#include "shell/fit.h"
#include "shell/press.h"
#include "shell/scene.h"
#include "shell/settings.h"
#include "shell/sound.h"
#include "shell/texts.h"
#include "shell/theme.h"
#include "shell/videos.h"

namespace shell {

using engine::Easing;
using engine::Property;

// Drops every cached scene and goes on to the target, which is therefore always built afresh.
class RelayScene : public engine::Scene {
 public:
  explicit RelayScene(Game& game) : game_(game) {}
  void show(engine::Phase phase) override {
    if (phase != engine::Phase::did) return;
    game_.engine.scenes->removeHidden();
    time->after(1, [this] { game_.countGarbagePass(); });
    // The player may have decided to leave meanwhile.
    time->after(3, [this] { game_.engine.scenes->goTo(game_.sceneState.nextscene, 10); });
  }

 private:
  Game& game_;
};

// Shows the card of the level that was ordered and starts its battle. The card outlives this scene: it covers
// the screen until the battle behind it is ready and the player taps.
class IntroCardScene : public GameScene {
 public:
  using GameScene::GameScene;

 protected:
  void build() override {
    game.bheight = 0;
    const BattleWay& way = game.ways.at(game.order().battle);
    game.sceneState.returnTo = way.returnTo;
    game.card.show(way.subject(game.order()));
    startsBattle_ = false;
  }

  void opened() override {
    game.sounds->handOverToMenuMusic(1000, 600);
    time->after(1, [this] { game.card.reveal(time, [this] { start(); }); });
  }

  void closed() override {
    if (!startsBattle_) game.card.remove();
  }

 private:
  // Each card starts its battle once; a card that is left before never does.
  void start() {
    time->after(10, [this] {
      if (game.engine.scenes->isChanging()) return;
      startsBattle_ = true;
      game.startLevel(game.ways.at(game.order().battle).hop);
    });
  }

  bool startsBattle_ = false;
};

// Opens the battle behind the intro card, whose pictures stay on the screen meanwhile.
class HopScene : public engine::Scene {
 public:
  HopScene(Game& game, std::string name) : game_(game), name_(std::move(name)) {}
  void show(engine::Phase phase) override {
    if (phase != engine::Phase::did) return;
    game_.engine.scenes->removeHidden();
    time->after(5, [this] { game_.engine.scenes->goTo(target(), 10); });
  }

 private:
  // The player may have decided to leave meanwhile.
  std::string target() const {
    const std::string& next = game_.sceneState.nextscene;
    return next == name_ ? game_.order().battle : next;
  }

  Game& game_;
  const std::string name_;
};

class SplashScene : public GameScene {
 public:
  explicit SplashScene(Game& game) : GameScene(game, scene::splash, "nil") {}

 protected:
  void build() override {
    if (game.rules_.hasSecondVideos) game.videos->startSecond();
    game.texts_->read();  // or the first menu would take longer
    // The logo is made for the dark ground of the first theme, which the reset brings back.
    ground_ = view->group();
    ground_->rectangle(1024, 1536, ThemeColors().GC_levelBG)->moveTo(160, 240);
    addGround(game, ground_)->fill = {};
    int month = game.engine.device->date().month;
    if (month == 12 || month <= 2) {
      snow_ = view->emitter("snowflake.json");
      snow_->moveTo(160, 384);
      snow_->alpha = 0;
    }
    logo_ = view->image("images/ordvane/vekterragames_logo.png", 540, 345);
    logo_->setScale(0.5f);
    logo_->moveTo(160, 480 * 0.38f);
    logo_->alpha = 0;
  }

  void opened() override {
    const bool wasMystic = game.run.halloweenstatus;
    if (game.run.savesettings) saveSettings(game);  // the menu reads them anew
    game.run = {};
    game.run.soundmodechangedetected = wasMystic;  // its music ends with it
    game.order_ = {};
    applyTheme(game, game.run.currenttheme);
    ground_->remove();
    game.loading_->remove();
    time->after(20, [this] { fadeIn(); });
  }

 private:
  void fadeIn() {
    if (snow_) {
      time->to(snow_, {{Property::alpha, 1}}, {.ms = 130, .delay = 1, .easing = Easing::inOutQuad});
      time->to(snow_, {{Property::y, game.top()}}, {.ms = 600, .delay = 9, .easing = Easing::inOutQuad});
    }
    time->to(logo_, {{Property::alpha, 1}},
             {.ms = 800, .delay = 3, .easing = Easing::inOutQuad, .done = [this] {
                time->after(500, [this] { greet(); });
              }});
  }

  void greet() {
    game.sounds->play("happyholiday");
    time->after(2000, [this] {
      time->to(logo_, {{Property::alpha, 0}},
               {.ms = 700, .delay = 660, .easing = Easing::inOutQuad, .done = [this] { goOn(); }});
    });
  }

  void goOn() {
    bool ask = game.showConsentScreen || !game.hasUserConsentValue;
    game.relay(ask ? scene::consent : scene::mainMenu);
  }

  engine::Ref<engine::Group> ground_;
  engine::Ref<engine::Emitter> snow_;
  engine::Ref<engine::Image> logo_;
};

// Asks whether the player's data may be used for tailored ads.
class ConsentScene : public GameScene {
 public:
  explicit ConsentScene(Game& game) : GameScene(game, scene::consent, "nil") {}

 protected:
  void build() override {
    const Color grey = rgb(140, 144, 140);
    float y = 48;
    addText(game.text("consent.intro"), grey, y);
    auto link = addText(game.text("consent.policy"), rgb(90, 200, 250), y);
    link->name = "privacypolicy";
    addText(game.text("consent.question"), grey, y);
    using Options = PressOptions;
    makePressable(
        game, link, [this] { game.engine.device->openAddress(game.setting("privacyAddress")); },
        {.closeLock = Options::CloseLock::never, .click = Options::Click::never, .pressed = click_});
    addButton("yesbtn", game.text("consent.yes"), y + 42, true);
    addButton("nobtn", game.text("consent.no"), y + 96, false);
  }

  void error(const std::string&, const std::string&) override {}  // silently

 private:
  engine::Ref<engine::Text> addText(const std::string& text, Color color, float& y) {
    auto node = view->text(text, {.size = 12, .color = color, .width = 304});
    balanceLines(node);
    node->anchorY = 0;
    node->moveTo(160, y);
    y += node->height();
    return node;
  }

  void addButton(const std::string& name, const std::string& label, float y, bool answer) {
    auto button = view->group();
    button->name = name;
    button->moveTo(160, y);
    button->image("images/ordvane/startbutton.png", 296, 46)->fill = rgb(255, 204, 0);
    for (const bool isShadow : {true, false}) {
      auto text = button->text(label, {.size = 13, .color = isShadow ? rgb(0, 0, 0) : rgb(255, 255, 255)});
      fitLine(text, 225);
      if (isShadow) text->moveTo(1, 1.5f);
    }
    makePressable(game, button, [this, answer] { save(answer); },
                  {.actsOnlyWhileOpen = true,  // the first answer counts
                   .click = PressOptions::Click::never,
                   .leavingCancels = false,
                   .pressed = click_});
  }

  void save(bool answer) {
    game.answerConsent(answer);
    time->after(60, [this] { game.direct(scene::mainMenu); });
  }

  // Heard whatever the player has switched off.
  engine::Callback click_ = [this] { game.sounds->play("click"); };
};

void registerBattleWay(Game& game, const std::string& battle, BattleWay way) {
  auto& scenes = *game.engine.scenes;
  scenes.add(way.card, [&game, name = way.card] { return std::make_unique<IntroCardScene>(game, name); });
  scenes.add(way.hop, [&game, name = way.hop] { return std::make_unique<HopScene>(game, name); });
  game.ways[battle] = std::move(way);
}

void registerScenes(Game& game) {
  auto& scenes = *game.engine.scenes;
  scenes.add(scene::relay, [&game] { return std::make_unique<RelayScene>(game); });
  scenes.add(scene::splash, [&game] { return std::make_unique<SplashScene>(game); });
  scenes.add(scene::consent, [&game] { return std::make_unique<ConsentScene>(game); });
}

}  // namespace shell
