#include "options/news_screen.h"

#include <charconv>

#include "shell/theme.h"

namespace options {

using engine::Folder;
using engine::Property;
namespace palette = shell::palette;

constexpr const char* newsFile = "newstext";
constexpr const char* dateFile = "newstextlastdate.txt";

void NewsScreen::addContent() {
  title_ = addTitle("");
  auto logo = view->image("images/ordvane/vekterragames_logo.png", 540, 345);
  logo->setScale(0.25f);
  logo->anchorY = 0;
  logo->moveTo(160, title_->y + 16);
  if (game.run.halloweenstatus) logo->fill = {0, 0, 0};

  addSocialButtons();
  addSpinner();

  bool isStored = game.engine.files->exists(Folder::temporary, newsFile);
  if (isNewDay()) isStored = false;
  bool isShown = isStored && !game.run.downloadallowedatfirststart && showNews(5000);
  if (!isShown) download();
}

void NewsScreen::opened() { title_->setText(game.text("news.title")); }

void NewsScreen::closing() {
  if (download_) download_->cancel();
  download_ = nullptr;
}

void NewsScreen::addSocialButtons() {
  const float y = game.bottom() - game.topInset - 2 - 21.5f;
  const bool isNarrow = game.left() == 0 && game.top() == 0;
  const float side = isNarrow ? 160 - 12 - 21.5f : 76 - 21.5f;
  struct Page {
    const char* name;
    float x;
  };
  for (const Page& page : {Page{"twitter", 160 - side}, Page{"instagram", 160}, Page{"facebook", 160 + side}}) {
    std::string name = page.name;
    auto button = view->image("images/ordvane/logo-" + name + ".png", 86, 86);
    button->setScale(0.5f);
    button->moveTo(page.x, y);
    makeButton(button, name, [this, name] { game.engine.device->openAddress(game.setting(name + "Address")); },
               {.closeLock = PressOptions::CloseLock::never, .click = PressOptions::Click::onPress});
  }
}

void NewsScreen::addSpinner() {
  const Color color = palette::accent[game.engine.random(1, 8)];
  auto spinner = view->image("images/ordvane/loadingcircle.png", 64, 64);
  spinner->moveTo(160, 240);
  spinner->fill = color;
  spinner_ = spinner;
  status_ = view->text("loading", {.size = 18, .color = color, .width = 300});
  status_->moveTo(160, 240 + 51.2f);
  time->every(2, [spinner] {
    if (spinner->rotation <= 0) spinner->rotation = 360;
    spinner->rotation -= 8;
  });
}

// Also true when the file holds no readable number; a missing file is written and changes nothing else.
bool NewsScreen::isNewDay() {
  const int today = game.engine.device->date().dayOfYear;
  auto stored = game.engine.files->read(Folder::documents, dateFile);
  int day = 0;
  if (stored) std::from_chars(stored->data(), stored->data() + stored->size(), day);
  if (day == today) return false;
  game.engine.files->write(Folder::documents, dateFile, std::to_string(today) + "\n");
  if (!stored) return false;
  game.run.downloadallowedatfirststart = true;
  return true;
}

void NewsScreen::download() {
  std::string server = game.setting("server");
  if (server.empty()) {
    time->after(1, [this] { showFailure("no server"); });
    return;
  }
  download_ = game.engine.network->download(
      {.address = server + "/downloadnews/newstext", .folder = Folder::temporary, .file = newsFile},
      [this](const engine::DownloadResult& result) {
        download_ = nullptr;
        if (result.failed) {
          showFailure(result.error);
          return;
        }
        if (!showNews(500)) showFailure("the text cannot be read");
        game.run.downloadallowedatfirststart = false;
        isNewDay();
      });
}

void NewsScreen::showFailure(const std::string& error) {
  spinner_->alpha = 0;
  status_->setText("Download failed!\n" + error);
}

bool NewsScreen::showNews(double fadeMs) {
  auto news = game.engine.files->read(Folder::temporary, newsFile);
  if (!news) return false;
  spinner_->alpha = status_->alpha = 0;
  auto text = view->text(*news, {.size = 13, .color = shell::plainTextColor(game),
                                 .width = game.right() - game.left() - 20});
  text->anchorY = 1;
  text->moveTo(160, game.bottom() + 0.5f * game.top() - 6 + 1.5f * game.left() - 52);
  if (text->height() > 286) text->yScale = 0.85f;
  // What is still too long is made to fit below the logo.
  constexpr float room = 286;
  if (float height = text->height() * text->yScale; height > room) text->setScale(room / text->height());
  text->alpha = 0;
  time->to(text, {{Property::alpha, 1}}, {.ms = fadeMs});
  return true;
}

}  // namespace options
