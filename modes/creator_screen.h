#pragma once

#include "modes/blacklist.h"
#include "widgets/side_screen.h"

namespace modes {

using engine::Color;
using engine::Ref;

// Downloads a wave file and a map that somebody made with the creator kit, and plays them.
class CreatorScreen : public widgets::SideScreen {
 public:
  explicit CreatorScreen(shell::Game& game) : SideScreen(game, shell::scene::download), blacklist_(game) {
    keepsChangeMark = true;  // the back key does nothing here
    keepsMusic = true;
  }

 protected:
  void addContent() override;
  void opened() override;
  void closing() override;

 private:
  // One of the two files: its field, and whether the stored file is the one that the player wants. A mistake
  // costs only the file in whose field it was made.
  struct Source {
    const char* file;
    void (*check)(const std::string& text);  // throws when the battle could not use it
    bool isValid = false, wasSubmitted = false;
    Ref<engine::TextField> field;
  };
  void addExplanation(float top, float bottom);
  void addField(Source& source, const std::string& key, float y);
  void addStartButton(float y);
  Color captionColor() const;

  void onInput(Source& source, engine::TextFieldPhase phase);
  void download(Source& source);
  void showDownloadError();
  void showStartButton(bool shown);
  void start();
  void reportLink();

  Blacklist blacklist_;
  std::shared_ptr<bool> showing_;
  Source waves_, map_;
  Ref<engine::Group> start_, error_;
  Ref<engine::Node> plate_;
  Ref<engine::Timer> errorTimer_;
};

}  // namespace modes
