// The campaign map: one page per world in a carousel, each with nine colonies and their won badges, and the
// frame around it with arrows, difficulty, star system and the last colony played.
#pragma once

#include <functional>

#include "menu/rules.h"
#include "widgets/carousel.h"
#include "widgets/label_button.h"

namespace menu {

using namespace widgets;

class WorldMap {
 public:
  struct Actions {
    std::function<void(const shell::LevelIdentity&, Color)> startColony;  // with its world's colour
    std::function<void()> startRandom, startEndless, back, chooseDifficulty, chooseSystem;
  };

  WorldMap(shell::Game& game, const Ref<Group>& view, const Ref<engine::Timeline>& time,
           const MenuRules& rules, Actions actions);

  void show(const engine::Callback& whenShown);  // after the title screen has gone
  void hide(engine::Callback whenHidden);
  void showSystem(int system);  // whose icon stands beside the worlds
  void hidePointer();

 private:
  struct World {
    shell::LevelIdentity place;
    bool isLast;
    Color color;
  };
  void addSheet();
  void addPages();
  bool wasStartedOnLastPage() const;
  Ref<Group> addPage(const World& world);
  void addColony(const Ref<Group>& page, const World& world, int level);
  bool isNext(const shell::LevelIdentity& colony) const;
  void addLastPage(const Ref<Group>& page, bool hasButtons);
  LabelButton addRandomButton(const Ref<Group>& page, const std::string& name, const std::string& key,
                              float y, engine::Callback action);
  void pulseTutorialGlow(const Ref<engine::Node>& glow);
  void addFrame();
  void addArrows();
  void addDifficulty();
  void addLastPlayed(const Ref<Group>& parent);
  float systemIconX() const;
  void addSystemIcon(int system, const char* name);
  void addPointer();
  void pulsePointer(bool smaller);
  void updateArrows();
  void updateHint();
  void arrowPressed(bool next);
  // A press that a sideways move hands over to the page.
  void light(const Ref<Group>& page, const Ref<engine::Node>& colony, Color color);
  void makeStartable(const Ref<engine::Node>& button, engine::Callback action);
  void openLockLater();

  bool isSol() const { return game_.record.position.system == progress::sol; }

  shell::Game& game_;
  Ref<engine::Timeline> time_;
  const MenuRules& rules_;
  Actions actions_;
  Carousel worlds_;
  Ref<Group> view_, all_, sheet_, pointer_;  // the sheet holds worlds and captions
  Ref<Group> systems_[2];
  std::vector<bool> hasColonies_;            // of each page
  Ref<engine::Node> left_, right_, upperLine_, lowerLine_, colonyHint_;
  Ref<engine::Timer> reopenLock_;
};

}  // namespace menu
