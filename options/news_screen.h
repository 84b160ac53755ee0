// News from the game's makers, downloaded once a day and after each start.
#pragma once

#include "widgets/side_screen.h"

namespace options {

using namespace widgets;

class NewsScreen : public SideScreen {
 public:
  explicit NewsScreen(shell::Game& game) : SideScreen(game, shell::scene::news) {}

 protected:
  void addContent() override;
  void opened() override;
  void closing() override;

 private:
  void addSocialButtons();
  void addSpinner();
  bool isNewDay();
  void download();
  bool showNews(double fadeMs);  // false when the copy cannot be read
  void showFailure(const std::string& error);

  Ref<engine::Text> title_, status_;
  Ref<Node> spinner_;
  Ref<engine::Download> download_;
};

}  // namespace options
