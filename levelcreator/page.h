// What the level creator's screens share.
#pragma once

#include "levelcreator/draft.h"
#include "levelcreator/scenes.h"
#include "widgets/side_screen.h"

namespace levelcreator {

using engine::Color;
using engine::Group;
using engine::Node;
using engine::Ref;

// A control holds the lock while a finger is on it: afterwards the page, or the next one, takes input again.
inline const shell::PressOptions pagePress{.closeLock = shell::PressOptions::CloseLock::whilePressed,
                                           .click = shell::PressOptions::Click::onPress};

class Page : public widgets::SideScreen {
 public:
  // game, the scene's name, and the page to which the back key and the arrow lead
  using SideScreen::SideScreen;

  // For the page itself and for the windows and rows that it is made of.
  Draft& draft() const { return draftOf(game); }
  // What lies behind a window is hidden: it would shine through while the screen changes.
  virtual void cover(bool isCovered) { sheet->visible = backArrow->visible = !isCovered; }

  void makeButton(const Ref<Node>& control, const std::string& name, engine::Callback action);
  // A large button with a line below that explains it: the texts `key` and `key` + "Info".
  Ref<Group> addBigButton(float y, const std::string& name, const std::string& key, Color color,
                          float roomBelow, engine::Callback action);

  Ref<Group> addNextButton(float x, float y, const std::string& key, engine::Callback action);

  // To a page that takes a moment to build.
  void goOn(const std::string& scene);

  // Alerts with the texts `key` + ".text" and ".yes". Nothing happens without a clear "yes".
  void ask(const std::string& key, engine::Callback yes, const std::string& no = "lc.alert.no",
           const std::string& title = "lc.alert.title");
  void tell(const std::string& key, const std::string& ok = "lc.alert.ok",
            const std::string& title = "lc.alert.title");

 protected:
  void opened() override;  // a page that overrides it calls this too
};

}  // namespace levelcreator
