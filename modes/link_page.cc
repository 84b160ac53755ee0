#include "modes/link_page.h"

#include <algorithm>
#include <iostream>
#include <utility>

#include "shell/fit.h"
#include "shell/theme.h"
#include "widgets/label_button.h"

namespace modes {

using engine::Folder;
namespace palette = shell::palette;

namespace {

using Check = void (*)(const std::string&);

constexpr Color busy = {0, 1, 1};  // the start button, while it waits and when the level begins

void logRefusal(const std::string& file, const std::string& reason) {
  std::cerr << file << " cannot be played: " << reason << "\n";
}

// The text of a file that a battle can use.
std::optional<std::string> playableText(const engine::Files& files, Folder folder, const std::string& file,
                                        Check check) {
  auto text = files.read(folder, file);
  try {
    if (!text) throw std::runtime_error("it is missing");
    check(*text);
  } catch (const std::exception& error) {
    logRefusal(file, error.what());
    return {};
  }
  return text;
}

// Only such a file takes the place of the one before.
bool storePlayable(engine::Files& files, const std::string& file, Check check) {
  auto text = playableText(files, Folder::temporary, file, check);
  return text && files.write(Folder::documents, file, *text);
}

}  // namespace

float LinkPage::addFrame(std::vector<Source> files, const Words& words) {
  sources = std::move(files);
  showing_ = std::make_shared<bool>();
  blacklist_.downloadBlacklist();

  auto effect = view->emitter(shell::isWhite(game) ? "creatoreffect_opaque.json" : "creatoreffect.json");
  effect->moveTo(160, 240);
  effect->alpha = 0.6f;
  effect->toBack();

  const float reportY = height() - 50, startY = reportY - 42;
  addStartButton(startY, words);
  addLine(game.text(words.reportCaption), 0, reportY + 6, captionColor(), 11);
  auto link = addLine(game.text(words.report), 0, reportY + 26, palette::accent[7], 12);
  makeButton(link, "reportlink", [this] {
    reportLink();
    reopenLater(100);
  });
  return startY - 20;
}

Color LinkPage::captionColor() const {
  return shell::isWhite(game) ? Color{0, 0, 0} : ink(game.theme.GC_selmaintext);
}

void LinkPage::addField(size_t source, const std::string& caption, float y, const std::string& placeholder) {
  addLine(caption, 0, y + 6, captionColor(), 11, width() - 16);
  const engine::Point place = sheet->toStage({0, y + 28});
  auto field = game.engine.dialogs->textField({.x = place.x,
                                               .y = place.y,
                                               .width = game.width() - 16,
                                               .height = 24 * sheet->yScale,
                                               .fontSize = 12,
                                               .placeholder = placeholder});
  field->onInput = [this, source](engine::TextFieldPhase phase) { onInput(sources.at(source), phase); };
  sources.at(source).field = field;
}

void LinkPage::addStartButton(float y, const Words& words) {
  widgets::LabelButtonStyle style = widgets::widerMenuButton;
  style.fontSize = 20;
  auto button = widgets::addLabelButton(sheet, 0, y, game.text(words.play), palette::accent[8], style);
  start_ = button.all;
  plate_ = button.plate;
  makeButton(start_, "start", [this] { start(); },
             {.closeLock = shell::PressOptions::CloseLock::atAction,
              .actsOnlyWhileOpen = true,
              .click = shell::PressOptions::Click::onPress,
              .pressed = [this] { isStartPressed_ = true; },
              .lifted = [this] { lifted(); }});

  error_ = sheet->group();
  error_->moveTo(0, y);
  for (auto [key, lineY] : {std::pair{words.error, -9.f}, {words.hint, 9.f}}) {
    auto line = error_->text(game.text(key), {.size = 14, .color = palette::accent[8]});
    line->y = lineY;
    shell::fitLine(line, width() - 14);
  }
  showStartButton(true);
}

void LinkPage::opened() {
  game.sceneState.returnTo.clear();  // only the arrow leads back
  using engine::Property;
  plate_->setScale(0.3f);
  time->to(plate_, {{Property::xScale, 0.4f}},
           {.ms = 950, .delay = 90, .easing = engine::Easing::outElastic});
}

void LinkPage::closing() {
  showing_.reset();
  isStartPressed_ = isAwaited_ = false;
  arrivals_.clear();
  for (Source& source : sources) {
    if (source.field) source.field->remove();
    source.field = nullptr;
  }
}

// An address counts when the player presses Enter or leaves the field; not a second time when Enter ends the
// input.
void LinkPage::onInput(Source& source, engine::TextFieldPhase phase) {
  using Phase = engine::TextFieldPhase;
  const bool isEntered = phase == Phase::submitted || (phase == Phase::ended && !source.wasSubmitted);
  source.wasSubmitted = phase == Phase::submitted;
  typing(phase == Phase::began || phase == Phase::editing);
  if (phase == Phase::began) stopWaiting();  // what arrives now may no longer be wanted
  if (isEntered && !source.field->text().empty()) download(source);
}

// Clears what an earlier address has brought or would still bring, also from an earlier visit. The same one
// goes on loading; once that has ended it is fetched again: its file may be a better one now.
void LinkPage::download(Source& source) {
  const std::string address = source.field->text();
  if (source.download && address == source.address) return;
  auto& last = game.run.levelDownloads[source.file];
  if (last) last->cancel();
  if (blacklist_.isUrlBlacklisted(address)) {
    logRefusal(source.file, "its address is refused, or the list of refused ones is not there");
    refused(source);
    showDownloadError();
    return;
  }
  source.isValid = false;
  source.address = address;
  // A file that arrives after this showing is still stored, and tells nobody.
  std::weak_ptr<bool> showing = showing_;
  last = source.download = game.engine.network->download(
      {.address = address, .post = true, .folder = Folder::temporary, .file = source.file},
      [this, &source, showing, &files = *game.engine.files, file = source.file,
       check = source.check](const engine::DownloadResult& result) {
        if (result.failed) logRefusal(file, result.error);
        const bool isStored = !result.failed && storePlayable(files, file, check);
        if (showing.expired()) return;
        arrivals_.push_back([this, &source, isStored] { isStored ? arrived(source) : showDownloadError(); });
        if (!isStartPressed_) receive();
      });
}

// While the start button is pressed it is open whether the player waits for them.
void LinkPage::receive() {
  for (const engine::Callback& arrival : std::exchange(arrivals_, {})) arrival();
  startWhenLoaded();
}

void LinkPage::showStartButton(bool shown) {
  start_->visible = shown;
  error_->visible = !shown;
}

void LinkPage::stopWaiting() {
  isAwaited_ = false;
  plate_->fill = palette::accent[8];
}

void LinkPage::showDownloadError() {
  stopWaiting();
  showStartButton(false);
  if (errorTimer_) errorTimer_->cancel();
  errorTimer_ = time->after(4000, [this] { showStartButton(true); });
}

// The same tap ends the typing, and the download that follows begins in the next frame, before this looks at
// it.
void LinkPage::lifted() {
  isStartPressed_ = false;
  time->after(0, [this] { receive(); });
}

void LinkPage::start() {
  reopenLater(100);
  isAwaited_ = !error_->visible;  // a refusal came while the button was pressed, and is the answer
}

void LinkPage::startWhenLoaded() {
  if (!isAwaited_) return;
  if (std::any_of(sources.begin(), sources.end(),
                  [](const Source& source) { return bool(source.download); })) {
    plate_->fill = busy;
    return;
  }
  stopWaiting();
  for (Source& source : sources) {
    source.isValid =
        source.isValid && playableText(*game.engine.files, Folder::documents, source.file, source.check);
  }
  if (!std::all_of(sources.begin(), sources.end(), [](const Source& source) { return source.isValid; })) {
    showDownloadError();
    return;
  }
  game.beginAction();
  confirm([this] {
    plate_->fill = busy;
    play();
  });
}

void LinkPage::reportLink() {
  game.engine.device->sendMail({.subject = "I want to report a questionable ORDVANE map",
                                .body = "Here is a link to a ORDVANE map with questionable content:",
                                .html = true,
                                .attachments = {{Folder::resources, "Icon-xxxhdpi.png", "image/png"}}});
}

}  // namespace modes
