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
  void play() override;

 private:
  engine::Ref<engine::Text> title_, description_;
  engine::Ref<engine::Node> closeKeyboard_;
};

}  // namespace levelcreator
