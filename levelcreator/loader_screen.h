#pragma once

#include "levelcreator/draft.h"
#include "modes/link_page.h"

namespace levelcreator {

// Plays a level that somebody has put on the web.
class LoaderScreen : public modes::LinkPage {
 public:
  explicit LoaderScreen(shell::Game& game);

 protected:
  void addContent() override;
  void typing(bool isTyping) override;
  void arrived(Source& source) override;
  void refused(Source&) override {}  // the level that came before can still be played
  void confirm(engine::Callback start) override { take(std::move(start)); }
  void play() override;

 private:
  void take(engine::Callback then);

  std::optional<PlayerLevel> loaded_;  // until it is the one in memory
  engine::Ref<engine::Text> title_, description_;
  engine::Ref<engine::Node> closeKeyboard_;
};

}  // namespace levelcreator
