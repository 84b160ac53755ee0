/*
 * Builds a column of four big buttons that play the finished level, lead home to save it, or mail
 * it to a friend or to the makers. The last of these asks first.
 */
#include "levelcreator/final_screen.h"

#include "levelcreator/level_mail.h"
#include "levelcreator/own_battle.h"

namespace levelcreator {

void FinalScreen::addContent() {
  draft().calledfromstep5 = false;
  draft().weapon_strength = Draft::untrained;

  struct Choice {
    const char *name, *text;
    int color;
    engine::Callback action;
  };
  const Choice choices[] = {{"play", "lc.final.play", 6, [this] { playLevel(game); }},
                            {"save", "lc.final.save", 7,
                             [this] {
                               // `HomeScreen::addWindows` reads this flag and then opens the slots
                               // at once, so it is set before the scene changes.
                               draft().calledfromstep5 = true;
                               game.direct(scenes::home);
                             }},
                            {"sendfriend", "lc.final.sendFriend", 1, [this] { send(mailToFriend); }},
                            {"sendus", "lc.final.sendMakers", 8, [this] {
                               ask(
                                   "lc.alert.publish", [this] { send(mailToMakers); }, "lc.alert.publish.no");
                             }}};
  // On a page 480 high the buttons stand at 96, 192, 288 and 384, and each has 28 below it for its
  // explanation.
  const float step = 0.2f * height();
  float y = 0;
  for (const Choice& choice : choices) {
    addBigButton(y += step, choice.name, choice.text, shell::palette::accent[choice.color], step - 68,
                 choice.action);
  }
}

void FinalScreen::send(bool (*mail)(shell::Game&)) {
  if (!mail(game)) tell("lc.alert.notSaved");
}

}  // namespace levelcreator
