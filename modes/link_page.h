#pragma once

#include <memory>
#include <string>
#include <vector>

#include "modes/blacklist.h"
#include "widgets/side_screen.h"

namespace modes {

using engine::Color;
using engine::Ref;

// Players type the addresses of files that somebody has made, and play them.
class LinkPage : public widgets::SideScreen {
 public:
  LinkPage(shell::Game& game, std::string name, std::string returnTo = "newmainmenu")
      : SideScreen(game, std::move(name), std::move(returnTo)), blacklist_(game) {
    keepsMusic = true;
  }

 protected:
  // One of the files: its field, and whether the stored file is the one that the player wants. A mistake
  // costs only the file in whose field it was made.
  struct Source {
    const char* file;                        // in the documents folder
    void (*check)(const std::string& text);  // throws when the battle could not use it
    bool isValid = false, wasSubmitted = false;
    Ref<engine::TextField> field;
    Ref<engine::Download> download;  // while it runs
    std::string address;             // of the download
  };
  struct Words {  // keys of texts
    const char *play, *error, *hint, *reportCaption, *report;
  };

  // The content begins with this: all but the fields and what explains them. Returns the height at which the
  // start button begins.
  float addFrame(std::vector<Source> sources, const Words& words);
  // `y` is the upper edge of the caption.
  void addField(size_t source, const std::string& caption, float y, const std::string& placeholder);
  Color captionColor() const;

  void opened() override;
  void closing() override;

  virtual void typing(bool /*isTyping*/) {}
  virtual void arrived(Source& source) { source.isValid = true; }   // a file that can be played, now stored
  virtual void refused(Source& source) { source.isValid = false; }  // its new address; nothing is loaded
  // All files are there. What has to be asked before is asked in `confirm`.
  virtual void confirm(engine::Callback start) { start(); }
  virtual void play() = 0;

  // The player has pressed the start button and waits for what is on its way.
  bool isAwaited() const { return isAwaited_; }

  std::vector<Source> sources;

 private:
  void addStartButton(float y, const Words& words);
  void onInput(Source& source, engine::TextFieldPhase phase);
  void download(Source& source);
  void showDownloadError();
  void showStartButton(bool shown);
  void stopWaiting();
  void receive();
  void lifted();
  void start();
  void startWhenLoaded();
  void reportLink();

  Blacklist blacklist_;
  std::shared_ptr<bool> showing_;
  Ref<engine::Group> start_, error_;
  Ref<engine::Node> plate_;
  Ref<engine::Timer> errorTimer_;
  bool isStartPressed_ = false, isAwaited_ = false;
  std::vector<engine::Callback> arrivals_;  // that the page has still to learn of
};

}  // namespace modes
