/*
 * Shows a news text from a stored copy in the temporary folder, or fetches it from the server
 * first. addContent builds the panel, the buttons and the spinner and then picks between the two;
 * the stored copy and the download both go through showNews, and what goes wrong with a download
 * ends in showFailure. A day number in the documents folder and the flag
 * downloadallowedatfirststart decide whether the stored copy will do. Spinner and status line must
 * exist before either way is taken, since both change them.
 */
#include "options/news_screen.h"

#include <charconv>

#include "engine/encoding.h"
#include "shell/fit.h"
#include "shell/theme.h"

namespace options {

using engine::Folder;
using engine::Property;
namespace palette = shell::palette;

constexpr const char* newsFile = "newstext";
constexpr const char* dateFile = "newstextlastdate.txt";
constexpr float logoY = 91, newsTop = 138, newsEnd = 54;  // the last one from below

void NewsScreen::addContent() {
  title_ = addTitle("");
  auto logo = sheet->image("images/ordvane/vekterragames_logo.png", 540, 345);
  // At a quarter of its size the logo is about 86 high, so around y 91 it ends near 134, just
  // above the panel at 138.
  logo->setScale(0.25f);
  logo->moveTo(0, logoY);
  if (shell::isWhite(game)) logo->fill = {0, 0, 0};

  addPanel(newsTop, height() - newsEnd - newsTop, game.theme.GC_notsolvedcolor);
  addSocialButtons();
  addSpinner();

  bool isStored = game.engine.files->exists(Folder::temporary, newsFile);
  // Has to run before the flag is tested below, because a new day raises that flag. It is also
  // called without a stored copy, so that the day is written in either case.
  if (isNewDay()) isStored = false;
  // The flag outlives this screen: a failed download leaves it raised, so the next opening tries
  // again even on the same day.
  bool isShown = isStored && !game.run.downloadallowedatfirststart && showNews(5000);
  if (!isShown) download();
}

void NewsScreen::opened() {
  // The title is made empty in addContent and gets its words here, so it has to be fitted here
  // too.
  title_->setText(game.text("news.title"));
  shell::fitLine(title_, 232);
}

void NewsScreen::closing() {
  // The callback of a running download points to this screen, so it must not come after the screen
  // has gone.
  if (download_) download_->cancel();
  download_ = nullptr;
}

void NewsScreen::addSocialButtons() {
  // The name serves three times: "twitter" picks logo-twitter.png, names the button and leads to
  // the setting twitterAddress.
  for (auto [name, x] : {std::pair{"twitter", -76.f}, {"instagram", 0.f}, {"facebook", 76.f}}) {
    std::string page = name;
    auto button = sheet->image("images/ordvane/logo-" + page + ".png", 86, 86);
    button->setScale(0.5f);
    button->moveTo(x, height() - 26);
    makeButton(button, page,
               [this, page] { game.engine.device->openAddress(game.setting(page + "Address")); },
               {.closeLock = PressOptions::CloseLock::never, .click = PressOptions::Click::onPress});
  }
}

void NewsScreen::addSpinner() {
  const Color color = ink(palette::accent[game.engine.random(1, 8)]);
  // Middle of the panel. With a height of 480 it is (138 + 480 - 54) / 2 = 282, which puts the
  // spinner at 262 and the text at 314.
  const float y = (newsTop + height() - newsEnd) / 2;
  auto spinner = sheet->image("images/ordvane/loadingcircle.png", 64, 64);
  spinner->moveTo(0, y - 20);
  spinner->fill = color;
  spinner_ = spinner;
  status_ = sheet->text(game.text("news.loading"), {.size = 18, .color = color, .width = 280});
  status_->moveTo(0, y + 32);
  time->every(2, [spinner] {
    // 360 is a multiple of 8, so 45 steps end at exactly 0 and the turn starts over without a
    // jump.
    if (spinner->rotation <= 0) spinner->rotation = 360;
    spinner->rotation -= 8;
  });
}

// Also true when the file holds no readable number; a missing file is written and changes nothing else.
bool NewsScreen::isNewDay() {
  const int today = game.engine.device->date().dayOfYear;
  auto stored = game.engine.files->read(Folder::documents, dateFile);
  int day = 0;
  // Without a leading number day stays 0 and counts as a day other than today.
  if (stored) std::from_chars(stored->data(), stored->data() + stored->size(), day);
  if (day == today) return false;
  // Written before either return below, so a second call on the same day gives false.
  game.engine.files->write(Folder::documents, dateFile, std::to_string(today) + "\n");
  if (!stored) return false;
  game.run.downloadallowedatfirststart = true;
  return true;
}

void NewsScreen::download() {
  std::string server = game.setting("server");
  if (server.empty()) {
    time->after(1, [this] { showFailure(game.text("news.noServer")); });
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
        if (!showNews(500)) showFailure(game.text("news.unreadable"));
        game.run.downloadallowedatfirststart = false;
        isNewDay();
      });
}

void NewsScreen::showFailure(const std::string& error) {
  spinner_->alpha = 0;
  status_->setText(game.text("news.failed") + "\n" + error);
}

// Between the logo and the buttons. Long news are set in smaller type, endless ones are cut.
bool NewsScreen::showNews(double fadeMs) {
  auto news = game.engine.files->read(Folder::temporary, newsFile);
  if (!news) return false;
  spinner_->alpha = status_->alpha = 0;
  constexpr size_t mostBytes = 6000;
  constexpr float smallest = 9;
  constexpr float margin = 10;
  const float room = height() - newsEnd - newsTop - 2 * margin;
  engine::TextOptions options{.size = 13, .color = shell::plainTextColor(game), .width = width() - 34};
  auto text = sheet->text(engine::beginningOf(engine::asUtf8(*news), mostBytes), options);
  shell::fitBox(text, room, smallest);
  if (text->yScale < 1) {
    // A yScale below 1 means that fitBox had to squash the text. It gets the room as a fixed
    // height instead, and its scale goes back to 1. The options are read back from the text, as
    // fitBox may have changed them.
    options = text->options();
    options.height = room;
    text->setOptions(options);
    text->setScale(1);
  }
  text->moveTo(0, newsTop + margin + room / 2);
  text->alpha = 0;
  time->to(text, {{Property::alpha, 1}}, {.ms = fadeMs});
  return true;
}

}  // namespace options
