// The card that tells about a level. It lies above every scene while its battle is prepared; the battle waits
// for the first tap and then lets it go.
#pragma once

#include "engine/display.h"
#include "shell/level_order.h"

namespace shell {

class Game;

// Where its parts stand, in units below its head, and how long they take to appear.
struct CardLayout {
  float topLine = 72, title = 94, bottomLine = 116, number = 148, text = 290;
  double numberMs = 1, linesMs = 260, textMs = 300;
  bool hasHourglass = true, hasMysticLights = true;
};

class IntroCard {
 public:
  explicit IntroCard(Game& game) : game_(game) {}

  void show(const CardSubject& subject,
            const CardLayout& layout = {});  // the background at first, beside the scene's own fade
  void reveal(const engine::Ref<engine::Timeline>& time, engine::Callback whenShown);
  // The battle stands behind it and covers the screen in place of the background: a text asks for a tap.
  void showReady(const engine::Ref<engine::Timeline>& time, bool asksForTap = true);
  void leave(const engine::Ref<engine::Timeline>& time);  // fades out and is gone
  void remove();
  bool isShown() const { return bool(all_); }

 private:
  void addLines();
  void addTexts(const CardSubject& subject);
  void addPicture(const CardSubject& subject);
  void blink(const engine::Ref<engine::Timeline>& time, bool out);
  float headY() const;  // above the first line
  float footY() const;  // of the hourglass and of the text that asks for a tap

  Game& game_;
  CardLayout layout_;
  engine::Ref<engine::Group> all_;  // everything below
  engine::Ref<engine::Node> background_, ground_;
  engine::Ref<engine::Emitter> halloweenfx_;  // in mystic mode only
  engine::Ref<engine::Group> textgroup1_,
      textgroup2_;  // lines, hourglass and number; title, text and picture
  engine::Ref<engine::Node> topline_, bottomline_, hourglass_, picture_;
  engine::Ref<engine::Text> taptostarttext_;  // hidden until the battle is ready
};

}  // namespace shell
